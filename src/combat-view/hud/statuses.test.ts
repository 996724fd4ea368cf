/*
 * Checks which statuses a unit shows, with what badge, in what order and with what picture. The
 * table compares ids and badges from `collectCombatStatuses`, while the last test covers the
 * selection for a pawn and its icons.
 */
import { expect, test } from 'vitest';
import { fighter, foe } from '../../combat/testBattle';
import type { CombatUnit } from '../../combat/types';
import { collectCombatStatuses, moraleStatusEntry, pawnDetailStatuses, statusIcon } from './statuses';

const short = (unit: CombatUnit) => collectCombatStatuses(unit).map(({ id, badge }) => (badge ? `${id} ${badge}` : id));
const injury = (templateId: string) => ({
  instanceId: templateId,
  templateId,
  initialRecoveryDays: 3,
  remainingRecoveryDays: 3,
  inflictedDay: 1,
});

// Some rows hold the edge cases. Only the bleeding with turns left counts, hence −5 and not −12.
// The injury 'gone' has no entry to show and is passed over. A stagger until round 0 still shows,
// so its presence decides, not its size. The corpse eater starts at 1 of 3.
test.each<[string, Partial<CombatUnit>, string[]]>([
  ['nothing', {}, []],
  ['a taunt hides the old mark', { tauntedById: 'x', taunting: true }, ['taunted']],
  ['counters below one', { stunnedTurns: 0, overwhelmStacks: 0, reachAdvantageBonus: 0 }, []],
  [
    'turns and stacks',
    { killingFrenzyTurns: 2, overwhelmStacks: 3, stunnedTurns: 1 },
    ['killing_frenzy 2T', 'overwhelm 3', 'stunned 1T'],
  ],
  ['a net on the living', { nettedTurns: 1 }, ['netted']],
  ['no net on the dead, but bleeding', { nettedTurns: 1, hp: 0, bleedingEffects: [bleed(5, 1), bleed(7, 0)] }, ['bleeding -5']],
  [
    'wounds in their order',
    { temporaryInjuries: [injury('temp_dazed'), injury('gone'), injury('temp_deep_cut')] },
    ['temp_dazed', 'temp_deep_cut'],
  ],
  ['a stagger as long as the battle records it', { staggeredUntilRound: 0 }, ['staggered 慢']],
  ['a corpse eater that hasn’t eaten yet', { aiConfig: ['TAOYAN_MINION'] }, ['gorge 1/3']],
])('%s', (_, given, expected) => {
  expect(short(fighter(given))).toEqual(expected);
});

/**
 * Has to remain a function declaration: the table above calls it while the module loads, which
 * works only because declarations are hoisted.
 */
function bleed(damagePerTurn: number, remainingTurns: number) {
  return { sourceUnitId: 'x', damagePerTurn, remainingTurns };
}

// The fields are given in another order than the expected one, so the ranking can't come from the
// unit itself. Only the stagger, last in the list, has an icon that isn't a path under `/assets/`.
test('a pawn shows the gravest states first, and an emoji where there is no picture', () => {
  const unit = foe({ isShieldWall: true, stunnedTurns: 1, fastAdaptationStacks: 1, staggeredUntilRound: 2 });
  const shown = pawnDetailStatuses(unit);
  expect(shown.map(({ id }) => id)).toEqual(['stunned', 'shieldwall', 'fast_adaptation', 'staggered']);
  expect(shown.map(statusIcon).map((icon) => icon.startsWith('/assets/'))).toEqual([true, true, true, false]);
  expect(statusIcon(moraleStatusEntry('FLEEING'))).toContain('morale_fleeing');
});
