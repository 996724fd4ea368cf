/*
 * Supervises battles that play themselves. After a step, `checkAutomationStep` validates the state
 * and the round limit, then either reports one failure or passes a snapshot to the `onStep`
 * listener. Failures carry the same kind of snapshot, so both can be examined alike. The remaining
 * functions supply what automation decides in a person's place: the action limit, the chase after
 * routed enemies and the length of pauses.
 */
import { uiConfig } from '../../data/uiConfig';
import type { CombatState, CombatUnit } from '../types';
import type { Command } from './battle';
import type { ReplayDraw } from './diagnostics';
import { finishCombat } from './outcome';
import { activeUnit } from './units';
import { validateCombatState } from './validate';

/** How a battle plays itself, for the game master's presets and unattended runs. */
export interface CombatAutomation {
  readonly randomSequence?: readonly ReplayDraw[];
  readonly randomSequenceStartIndex?: number;
  readonly disableVisualEffects?: boolean;
  readonly autoPlayPlayer?: boolean;
  /** Only `false` lets routed enemies go. */
  readonly autoChaseRoutedEnemies?: boolean;
  readonly actionDelayMs?: number;
  readonly combatEndDelayMs?: number;
  readonly maxActionsPerTurn?: number;
  readonly maxRounds?: number;
  readonly onStep?: (step: CombatStep) => void;
  readonly onFailure?: (failure: CombatAutomationFailure) => void;
}

const defaultMaxActionsPerTurn = 3;
const defaultMaxRounds = 200;
const defaultActionDelayMs = 600;

const atLeast = (min: number, value: number): number => Math.max(min, value);

export const getMaxActionsPerTurn = (automation?: CombatAutomation): number =>
  atLeast(1, automation?.maxActionsPerTurn ?? defaultMaxActionsPerTurn);

/**
 * This list drives both the snapshot's type and its contents, so a field added here appears in
 * both.
 */
const snapshotFields = [
  'id',
  'name',
  'team',
  'hp',
  'maxHp',
  'fatigue',
  'maxFatigue',
  'currentAP',
  'isDead',
  'hasEscaped',
  'isHalberdWall',
  'hasUsedFreeAttack',
  'morale',
  'combatPos',
] as const;

export interface CombatStepSnapshot {
  readonly round: number;
  readonly currentUnitIndex: number;
  readonly activeUnitId: string | undefined;
  readonly combatLog: readonly string[];
  readonly units: readonly Pick<CombatUnit, (typeof snapshotFields)[number]>[];
}

export interface CombatStep {
  readonly round: number;
  readonly activeUnitId: string | undefined;
  readonly snapshot: CombatStepSnapshot;
}

/**
 * Units are reduced to new objects with the listed fields, but the log and each `combatPos` are
 * still the state's own objects. The cast is needed because `Object.fromEntries` forgets which
 * keys it was given.
 */
const buildCombatStepSnapshot = (state: CombatState): CombatStepSnapshot => ({
  round: state.round,
  currentUnitIndex: state.currentUnitIndex,
  activeUnitId: activeUnit(state)?.id,
  combatLog: state.combatLog,
  units: state.units.map(
    (unit) => Object.fromEntries(snapshotFields.map((field) => [field, unit[field]])) as CombatStepSnapshot['units'][number],
  ),
});

export type AutomationFailureCode = 'INVALID_STATE' | 'MAX_ROUNDS_EXCEEDED' | 'MAX_ACTIONS_EXCEEDED';

export interface CombatAutomationFailure {
  readonly code: AutomationFailureCode;
  readonly message: string;
  readonly round: number;
  readonly activeUnitId: string | undefined;
  readonly combatLog: readonly string[];
  readonly snapshot: CombatStepSnapshot;
}

export const buildCombatAutomationFailure = (
  state: CombatState,
  code: AutomationFailureCode,
  message: string,
): CombatAutomationFailure => ({
  code,
  message,
  round: state.round,
  activeUnitId: activeUnit(state)?.id,
  combatLog: state.combatLog,
  snapshot: buildCombatStepSnapshot(state),
});

export type FailureReporter = (state: CombatState, code: AutomationFailureCode, message: string) => void;

/** Checks every state of an automatic battle. The first invalid one stops it. */
export function checkAutomationStep(state: CombatState, automation: CombatAutomation, reportFailure: FailureReporter): void {
  // Validation comes first, so `onStep` never receives an invalid state.
  const complaint = validateCombatState(state);
  if (complaint) return reportFailure(state, 'INVALID_STATE', complaint);
  const maxRounds = atLeast(1, automation.maxRounds ?? defaultMaxRounds);
  // The last permitted round may still be played: with the default of 200, the failure comes at
  // round 201.
  if (state.round > maxRounds) {
    return reportFailure(state, 'MAX_ROUNDS_EXCEEDED', `Combat exceeded maxRounds=${maxRounds} at round ${state.round}.`);
  }
  automation.onStep?.({ round: state.round, activeUnitId: activeUnit(state)?.id, snapshot: buildCombatStepSnapshot(state) });
}

/** Decides for the player whether to chase routed enemies. */
export const chooseChaseByAutomation =
  ({ autoChaseRoutedEnemies = true }: CombatAutomation): Command =>
  (battle) => {
    // Does nothing unless the question was already open when the command began, since `view`
    // doesn't change during a command.
    if (!battle.view.routChoicePending) return;
    const choice = autoChaseRoutedEnemies ? 'continue' : 'stop';
    battle.log(`Automation selected to ${choice} chasing routed enemies.`);
    // Going on only clears the question; stopping ends the combat.
    if (autoChaseRoutedEnemies) battle.change((state) => ({ ...state, routChoicePending: false }));
    else finishCombat(battle, true);
  };

/** Pauses follow the battle's speed, but stay long enough to be seen; under automation each is as long as it says. */
export function scaleActionDelay(ms: number, speed: number, automation?: CombatAutomation): number {
  // Under automation neither `ms` nor `speed` counts. A negative delay becomes 0.
  if (automation) return atLeast(0, automation.actionDelayMs ?? defaultActionDelayMs);
  // 600 ms at speed 2 gives 300. A speed of 0.1 is raised to 0.25 and gives 2400, and a speed that
  // is not a finite number counts as 1.
  const delay = Math.round(ms / (Number.isFinite(speed) ? atLeast(0.25, speed) : 1));
  // A pause of 0 stays 0; only real pauses are raised to the minimum.
  return delay <= 0 ? 0 : atLeast(uiConfig.combatSpeedMinDelayMs, delay);
}
