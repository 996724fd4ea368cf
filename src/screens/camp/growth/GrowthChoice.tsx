import { chooseGrowthStat, listGrowthChoices } from '../../../camp/levelUps';
import type { Mercenary } from '../../../people/types';
import { attempt } from '../campState';

/** The perk `bg_survive_growth` raises one of the stats with the fewest stars. The player chooses which. */
export function GrowthChoice({ member }: { readonly member: Mercenary }) {
  const choices = listGrowthChoices(member);
  if (choices.length === 0) return null;
  return (
    <section className="growth-choice well">
      <p>成材：选择一项最低资质补弱</p>
      {choices.map(({ key, label }) => (
        <button
          key={key}
          type="button"
          className="btn"
          onClick={() => attempt((party) => chooseGrowthStat(party, member.id, key))}
        >
          {label}
        </button>
      ))}
    </section>
  );
}
