/*
 * Moves mercenaries between the party and the stronghold's garrison. Two lists face each other,
 * those free to be stationed and those already here, and a click on a person moves them at once,
 * without a question. Both lists share the `People` component and differ in the people, the hint
 * and the action handed to it. The header sets the garrison's size against its places.
 */
import { Bust } from '../../combat-view/units/Bust';
import type { Mercenary } from '../../people/types';
import { getDailyWage } from '../../people/wages';
import { WholeWords } from '../../ui/WholeWords';
import { recallMercenary, stationMercenary } from '../../world/stronghold/garrison';
import { useGarrison } from './garrison';
import { perform, useParty, useStronghold } from './strongholdState';

export function GarrisonTab() {
  const { mercenaries } = useParty();
  const { id } = useStronghold();
  const { members, places, defence } = useGarrison();
  // Leaves out the protagonist, who can't be stationed, and anyone posted at any stronghold, not
  // just this one.
  const free = mercenaries.filter((member) => !member.stationedStrongholdId && !member.isProtagonist);
  // Works out the wage a mercenary would draw if stationed here, using a copy with the
  // stronghold's id filled in. The member itself stays as it is, so the row can show the present
  // wage beside the hint with the future one.
  const guardWage = (member: Mercenary): number => getDailyWage({ ...member, stationedStrongholdId: id });
  return (
    <div className="rooms garrison">
      <header>
        <h2>驻扎管理</h2>
        <span className="label end">
          驻扎 {members.length} / {places} · 防卫 {defence}
        </span>
      </header>
      <People
        title="可驻扎佣兵"
        people={free}
        hintFor={(member) => `点击驻扎并移出阵位，工资降为 ${guardWage(member)}金/日`}
        nothing="没有可驻扎佣兵。"
        onMove={({ id: memberId, name }) => perform(({ party }) => stationMercenary(party, id, memberId), `${name} 已驻扎`)}
      />
      <People
        title="已驻扎佣兵"
        people={members}
        hintFor={() => '点击召回，回到后备或空阵位'}
        nothing="此据点尚未驻扎佣兵。"
        onMove={({ id: memberId, name }) => perform(({ party }) => recallMercenary(party, id, memberId), `${name} 已归队`)}
      />
    </div>
  );
}

interface PeopleProps {
  readonly title: string;
  readonly people: readonly Mercenary[];
  /**
   * Called for each person, since the hint may depend on them, as the wage after stationing does.
   */
  readonly hintFor: (member: Mercenary) => string;
  readonly nothing: string;
  readonly onMove: (member: Mercenary) => void;
}

/**
 * Knows nothing of garrisons: the whole row is the button, and what a click means is up to
 * `onMove`. The `nothing` text stands in for an empty list.
 */
const People = ({ title, people, hintFor, nothing, onMove }: PeopleProps) => (
  <section className="panel room">
    <h2 className="head">{title}</h2>
    <div className="scroll list">
      {people.map((member) => (
        <button key={member.id} type="button" className="row" onClick={() => onMove(member)}>
          <Bust person={member} />
          <span className="about">
            <span className="name">{member.name}</span>
            <small>
              <WholeWords>{hintFor(member)}</WholeWords>
            </small>
          </span>
          <span className="num end">{getDailyWage(member)}金/日</span>
        </button>
      ))}
      {people.length === 0 && <p className="label">{nothing}</p>}
    </div>
  </section>
);
