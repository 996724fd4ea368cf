/*
 * Turns the results of morale checks into what the player sees, hears and reads. `settleMorale`
 * first writes the changed units into the battle; `tellMoraleChecks` then records and logs the
 * results together and shows a floating text for each changed unit it can find.
 */
import type { MoraleState } from '../../people/types';
import { applyMoraleResults, formatMoraleChanges, moraleColors, moraleEmoji, type MoraleCheckResult } from '../rules/morale';
import type { CombatUnit } from '../types';
import type { Battle } from './battle';
import { floatingText } from './events';
import { combatLogSettings } from './log';

/**
 * States without an entry change silently.
 */
const moraleSounds: Partial<Record<MoraleState, string>> = { BREAKING: 'morale_break', FLEEING: 'morale_flee' };

export function showMoraleChange(battle: Battle, { previousMorale, newMorale }: MoraleCheckResult, unit: CombatUnit): void {
  if (previousMorale === newMorale) return;
  const flees = newMorale === 'FLEEING';
  const look = { color: moraleColors[newMorale], type: 'morale', size: flees ? 'lg' : 'md' } as const;
  battle.tell({ type: 'texts', texts: [floatingText(flees ? '溃逃!' : moraleEmoji[newMorale], unit.combatPos, look)] });
  const sound = moraleSounds[newMorale];
  if (sound) battle.tell({ type: 'sound', id: sound });
}

/** One line at most for all the checks that one event set off. */
export function logMoraleChecks(battle: Battle, results: readonly MoraleCheckResult[]): void {
  // Each check is recorded, even one that changed nothing; the two settings below affect only the
  // line that the player reads.
  for (const { unitId, unitName, trigger, previousMorale, newMorale, success, roll, randomRoll, difficulty } of results) {
    const data = { unitId, trigger, previousMorale, newMorale, success, roll, randomRoll, difficulty };
    battle.record('morale.check', `${unitName} morale check resolved`, data);
  }
  const text = formatMoraleChanges(results, combatLogSettings.showMoraleUnchanged, combatLogSettings.showRollDetails);
  if (text) battle.log(text, 'morale');
}

/** Applies the checks and those that spread from them, then logs and shows all results. */
export function settleMorale(battle: Battle, checks: readonly (MoraleCheckResult | null)[]): void {
  // Callers may pass null in place of a check. With nothing left, the state stays untouched and no
  // log line is written.
  const results = checks.filter((check) => check !== null);
  if (results.length === 0) return;
  const { updatedUnits, chainResults } = applyMoraleResults(battle.now, results, battle.random);
  battle.change((state) => ({ ...state, units: updatedUnits }));
  // Direct and chained results go in one call, so that a single log line covers both.
  tellMoraleChecks(battle, [...results, ...chainResults]);
}

export function tellMoraleChecks(battle: Battle, results: readonly MoraleCheckResult[]): void {
  logMoraleChecks(battle, results);
  for (const result of results) {
    const unit = battle.unit(result.unitId);
    // A result whose unit is not found is still logged, but there is no position to show its text
    // at.
    if (unit) showMoraleChange(battle, result, unit);
  }
}
