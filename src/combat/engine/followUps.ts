import { getPerkEffectValue } from '../../data/perks';
import { isActiveUnit } from '../rules/footprint';
import { raiseMorale } from '../rules/flight';
import { hexDistance } from '../rules/hex';
import type { MoraleCheckResult } from '../rules/morale';
import { hasPerk } from '../rules/perkEffects';
import { tickBleeding } from '../rules/statuses';
import { applyDamage } from '../damage/applyDamage';
import type { CombatState, CombatUnit } from '../types';
import type { Command } from './battle';
import { floatingText } from './events';
import { logMoraleChecks, showMoraleChange } from './moraleFeedback';
import { checkCombatOutcome, checkSiege } from './outcome';
import { passTurn } from './turnOrder';
import { activeUnit, isUnitInPlay } from './units';

/**
 * These commands run after every change, in this order, and again until nothing changes any more. So each of them must find
 * nothing left to do after it has run.
 */
export const createFollowUps = (): readonly Command[] => [
  steadyComrade,
  createTips(),
  reportSurroundMorale,
  bleedAtTurnStart,
  checkSiege,
  whenOutcomeMayChange(checkCombatOutcome),
  passLostTurn,
];

const isSteady = ({ morale }: CombatUnit): boolean => morale === 'STEADY' || morale === 'CONFIDENT';

/** Once a battle, a steady unit with `bg_soldier_steady` raises the morale of an ally near it. */
const steadyComrade: Command = (battle) => {
  const unit = activeUnit(battle.view);
  if (!isUnitInPlay(unit) || unit.backgroundSteadyUsed || !isSteady(unit) || !hasPerk(unit, 'bg_soldier_steady')) return;
  const range = getPerkEffectValue('bg_soldier_steady', 'range');
  const comrade = battle.view.units.find(
    (other) =>
      other.id !== unit.id &&
      other.team === unit.team &&
      isActiveUnit(other) &&
      !isSteady(other) &&
      hexDistance(unit.combatPos, other.combatPos) <= range,
  );
  if (!comrade) return;
  const steps = getPerkEffectValue('bg_soldier_steady', 'moraleSteps');
  battle.changeUnit(unit.id, (unit) => ({ ...unit, backgroundSteadyUsed: true }));
  battle.changeUnit(comrade.id, (comrade) => ({ ...comrade, morale: raiseMorale(comrade.morale, steps) }));
  battle.log(`${unit.name} 稳住了 ${comrade.name} 的军心。`, 'skill');
};

/** Moves store the morale checks that they caused in the state; here these are shown and logged. */
const reportSurroundMorale: Command = (battle) => {
  const events = battle.view.pendingSurroundMoraleEvents ?? [];
  if (events.length === 0) return;
  battle.change((state) => ({ ...state, pendingSurroundMoraleEvents: [] }));
  const results = events.map((event): MoraleCheckResult => ({
    unitId: event.targetUnitId,
    unitName: event.targetUnitName,
    previousMorale: event.previousMorale,
    newMorale: event.newMorale,
    trigger: event.isChain ? 'ALLY_FLEEING' : 'SURROUNDED',
    success: event.success,
    roll: event.roll,
    randomRoll: event.randomRoll,
    difficulty: event.difficulty,
  }));
  for (const result of results) {
    const unit = battle.unit(result.unitId);
    if (!unit) continue;
    if (result.previousMorale !== result.newMorale) showMoraleChange(battle, result, unit);
    else battle.tell({ type: 'texts', texts: [floatingText('稳住', unit.combatPos, heldOut)] });
  }
  logMoraleChecks(battle, results);
};
const heldOut = { color: '#94a3b8', type: 'morale', size: 'sm' } as const;

const bleeds = (unit: CombatUnit | undefined, round: number): unit is CombatUnit =>
  isUnitInPlay(unit) &&
  unit.bleedingProcessedRound !== round &&
  (unit.bleedingEffects ?? []).some((effect) => effect.remainingTurns > 0);

/** Bleeding costs HP at the start of a unit's turn, once a round, before anything else happens in the turn. */
const bleedAtTurnStart: Command = (battle) => {
  const { round, routChoicePending, outcome } = battle.view;
  const unit = activeUnit(battle.view);
  if (routChoicePending || outcome || !bleeds(unit, round)) return;
  const effects = unit.bleedingEffects ?? [];
  const { damage, remainingEffects } = tickBleeding(effects);
  battle.changeUnit(unit.id, (unit) => ({ ...unit, bleedingEffects: remainingEffects, bleedingProcessedRound: round }));
  if (damage <= 0) return;
  const sourceId = effects.find((effect) => effect.sourceUnitId)?.sourceUnitId ?? unit.id;
  const look = { color: '#ef4444', type: 'damage', size: 'md' } as const;
  battle.tell({ type: 'texts', texts: [floatingText(`🩸-${damage}`, unit.combatPos, look)] });
  battle.log(`🩸 ${unit.name} 的伤口流血，生命 -${damage}。`, 'skill');
  battle.tell({ type: 'hit', unitId: unit.id });
  const killLine = `💀 ${unit.name} 因流血阵亡！`;
  applyDamage(battle, { targetId: unit.id, damage, sourceId, cause: 'bleed', killLine });
};

/** A unit that falls or leaves in its own turn can't end it any more, so this does. */
const passLostTurn: Command = (battle) => {
  const { view } = battle;
  if (view.outcome || view.routChoicePending || isUnitInPlay(activeUnit(view)) || !view.units.some(isActiveUnit)) return;
  battle.change(passTurn);
};

/** The outcome is judged only when something changed that can decide it. */
function whenOutcomeMayChange(judge: Command): Command {
  let judged: CombatState | undefined;
  return (battle) => {
    const state = battle.view;
    const isSame =
      judged?.units === state.units &&
      judged.round === state.round &&
      judged.retreatAllActive === state.retreatAllActive &&
      judged.routChoicePending === state.routChoicePending;
    judged = state;
    if (!isSame) judge(battle);
  };
}

const armorShare = ({ equipment: { armor } }: CombatUnit): number =>
  armor && armor.maxDurability > 0 ? armor.durability / armor.maxDurability : Number.NaN;

/** Tips for the player when armour is half gone, morale drops, or a unit has no action points left. */
function createTips(): Command {
  let known: readonly CombatUnit[] = [];
  return (battle) => {
    const { units } = battle.view;
    if (units === known) return;
    for (const [place, unit] of units.entries()) {
      const before = known[place];
      if (!before || unit === before || unit.team !== 'PLAYER' || !isActiveUnit(unit)) continue;
      if (armorShare(before) >= 0.5 && armorShare(unit) < 0.5) battle.tell({ type: 'tip', id: 'combat_armor_break' });
      if (isSteady(before) && !isSteady(unit)) battle.tell({ type: 'tip', id: 'combat_morale_change' });
    }
    const active = activeUnit(battle.view);
    const isSpent = active?.team === 'PLAYER' && active.currentAP === 0;
    const wasSpent = known.some((unit) => unit.id === active?.id && unit.currentAP === 0);
    if (isSpent && !wasSpent) battle.tell({ type: 'tip', id: 'combat_ap_zero' });
    known = units;
  };
}
