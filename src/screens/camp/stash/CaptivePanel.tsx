/*
 * Presents a captive held as an item and settles his fate. The two buttons are made from the
 * `fates` table, and both run through `settle`: ask the player, apply the decision to the party,
 * then update the selection and report the outcome. Recruiting and releasing therefore differ only
 * in their table entries.
 */
import { letCaptiveGo, takeCaptiveIn, type CaptiveDecision } from '../../../camp/rosterManagement';
import { itemDisplayName } from '../../../data/items/labels';
import { findTraits } from '../../../data/traits';
import { askPlayer } from '../../../game/questions';
import { showToast } from '../../../game/toast';
import type { CaptiveItem } from '../../../people/captives';
import { itemTotalValue } from '../../../people/inventory';
import { getDisplayedStat } from '../../../camp/statBreakdown';
import type { RollKey } from '../../../people/types';
import type { Party } from '../../../world/types';
import { attempt, handsFree, show } from '../campState';
import { TraitName } from '../../../ui/TraitName';

/**
 * The order here is the order on screen. Each key serves twice, for the displayed value and for
 * the talent stars beside it.
 */
const stats: readonly (readonly [key: RollKey, label: string])[] = [
  ['hp', '生命'],
  ['fatigue', '体力'],
  ['meleeSkill', '近战'],
  ['rangedSkill', '远程'],
  ['meleeDefense', '近防'],
  ['rangedDefense', '远防'],
  ['resolve', '胆识'],
  ['initiative', '先手'],
];

/**
 * All that sets one fate apart from another. `decide` must return the next party along with the
 * message, since `settle` uses both.
 */
interface Fate {
  readonly title: string;
  readonly confirmText: string;
  readonly question: (name: string, background: string) => string;
  readonly decide: (party: Party, itemId: string) => CaptiveDecision;
}

/**
 * The keys are also the button labels, and their order is the order of the buttons.
 */
const fates: Readonly<Record<'收编' | '释放', Fate>> = {
  收编: {
    title: '确认收编俘虏',
    confirmText: '确认收编',
    question: (name, background) => `确认收编 ${name}（${background}）？他会立即随行。`,
    decide: takeCaptiveIn,
  },
  释放: {
    title: '确认释放俘虏',
    confirmText: '确认释放',
    question: (name) => `确认释放 ${name}？释放后不会获得奖励，也无法撤销。`,
    decide: letCaptiveGo,
  },
};

/**
 * A refusal ends it before anything has changed.
 */
async function settle(item: CaptiveItem, { title, confirmText, question, decide }: Fate): Promise<void> {
  if (!(await askPlayer(question(itemDisplayName(item), item.captive.character.background), { title, confirmText }))) return;
  // `attempt` is handed only the next party, so the rest of the decision is kept out here for the
  // steps after it.
  let decision: CaptiveDecision | undefined;
  attempt((party) => {
    // The captive is looked up by id in the party that `attempt` passes in, because time has gone
    // by while the question was open.
    decision = decide(party, item.id);
    return decision.nextParty;
  });
  // Still unset if `decide` threw or was never run, and then there is no outcome to report.
  if (!decision) return;
  const { recruited, message } = decision;
  // A recruit is selected at once on the `FORMATION` tab, with his level-up count at 0. After a
  // release `recruited` is empty, the inner spread adds nothing, and the selection of members and
  // the tab stay as they were.
  show({ ...handsFree, ...(recruited && { memberId: recruited.id, levelUpsDone: 0, tab: 'FORMATION' }) });
  showToast(message, 2600);
}

/** A captive's stats and traits, and the buttons to recruit or release him. */
export function CaptivePanel({ item }: { readonly item: CaptiveItem }) {
  const { character } = item.captive;
  return (
    <section className="captive">
      <div className="answers">
        {Object.entries(fates).map(([label, fate]) => (
          <button key={label} type="button" className="btn" onClick={() => settle(item, fate)}>
            {label}
          </button>
        ))}
      </div>
      <p>
        俘虏：<b>{character.name}</b> <span className="label">{character.background}</span>
        <span className="end">
          价值 <b className="num">{itemTotalValue(item)}</b>
        </span>
      </p>
      <dl>
        {stats.map(([key, label]) => (
          <div key={key}>
            <dt>{label}</dt>
            <dd className="num">{getDisplayedStat(character, key)}</dd>
            <dd className="talent">{'★'.repeat(character.stars[key])}</dd>
          </div>
        ))}
      </dl>
      <p className="marks">
        {character.traits.length === 0 && <span className="label">无特质</span>}
        {findTraits(character.traits).map((trait) => (
          <span key={trait.id} className="badge" data-nature={trait.type}>
            <TraitName trait={trait} />
          </span>
        ))}
      </p>
    </section>
  );
}
