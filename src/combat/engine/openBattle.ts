import type { RandomSource } from '../../data/random';
import { updateSurroundCounts } from '../rules/footprint';
import { CombatHitRandom, combatHitRandomConfig, type HitRandomPolicy } from '../rules/hitRoll';
import type { CombatState } from '../types';
import {
  buildCombatAutomationFailure,
  type AutomationFailureCode,
  checkAutomationStep,
  chooseChaseByAutomation,
  type CombatAutomation,
  scaleActionDelay,
} from './automation';
import type { BattleServices, CombatResource } from './battle';
import { type BloodAttackLine, initBattleBlood } from './blood';
import { CombatDiagnosticsRecorder, combatDiagnosticsSettings, type CombatDiagnosticPackage } from './diagnostics';
import type { BattleEvent } from './events';
import { createFollowUps } from './followUps';
import { LogBook } from './log';
import { type CombatHandOver, handOverOf, victoryDelayMs } from './outcome';
import { BattleStore, type Presentation } from './store';
import { activeUnit } from './units';

/** The battle's clock and pauses. The game passes real time; a headless run passes time without waiting. */
export interface Pace {
  /** Milliseconds on a clock that only runs forward. */
  readonly now: () => number;
  /** What the calendar's clock showed when this one stood at 0, in milliseconds; records are dated by it. */
  readonly startedAt: number;
  readonly wait: (ms: number) => Promise<void>;
}

/** Each pause is over at once, yet the clock moves on by it, so that what depends on time stays as it would have been. */
export function createInstantPace(): Pace {
  let now = 0;
  return {
    now: () => now,
    startedAt: 0,
    wait: (ms) => {
      now += ms;
      return Promise.resolve();
    },
  };
}

export interface BattleOptions {
  /** A prepared battle: with its ground, its units in place and its order of turns. */
  readonly state: CombatState;
  readonly pace: Pace;
  /** Called once, after the battle is decided and its end has been shown. */
  readonly onEnd: (result: CombatHandOver) => void;
  readonly random?: RandomSource;
  readonly day?: number;
  readonly resources?: Readonly<Partial<Record<CombatResource, number>>>;
  readonly onSpend?: (resource: CombatResource, amount: number) => void;
  readonly speed?: () => number;
  readonly presentation?: Presentation;
  readonly attackLines?: () => readonly BloodAttackLine[];
  /** Every event as it happens, for a printed log. */
  readonly onEvents?: (events: readonly BattleEvent[], state: CombatState) => void;
  readonly trace?: (line: string) => void;
  readonly automation?: CombatAutomation;
  readonly platform?: string;
  readonly userAgent?: string;
}

export interface OpenBattle {
  readonly store: BattleStore;
  readonly automation?: CombatAutomation;
  readonly reportAutomationFailure: (code: AutomationFailureCode, message: string) => void;
  /** Undefined while diagnostics are switched off. */
  readonly buildDiagnosticPackage?: () => CombatDiagnosticPackage;
}

const noAttackLines: readonly BloodAttackLine[] = [];
const fairDice: HitRandomPolicy = {
  ...combatHitRandomConfig,
  prdEnabled: false,
  missReduction: { EASY: 0, NORMAL: 0, HARD: 0, EXPERT: 0 },
};

/** Sets a prepared battle going; `store.open()` then begins its first turn. */
export function openBattle(options: BattleOptions): OpenBattle {
  const { pace, automation, presentation, random = Math.random } = options;
  const calendar = () => pace.startedAt + pace.now();
  const seeded = withSeedAndCounts(options.state, random);
  const hitRoller = new CombatHitRandom(seeded.hitRandomState, automation?.randomSequence ? fairDice : combatHitRandomConfig);
  const initialState = initBattleBlood({ ...seeded, hitRandomState: hitRoller.snapshot() });
  const recorder = combatDiagnosticsSettings.enabled
    ? new CombatDiagnosticsRecorder({
        initialState,
        clock: calendar,
        random,
        replayRandomSequence: automation?.randomSequence,
        replayRandomStartIndex: automation?.randomSequenceStartIndex,
        platform: options.platform,
        userAgent: options.userAgent,
      })
    : undefined;

  let hasFailed = false;
  const reportFailure = (state: CombatState, code: AutomationFailureCode, message: string): void => {
    if (!automation || hasFailed) return;
    hasFailed = true;
    automation.onFailure?.(buildCombatAutomationFailure(state, code, message));
  };

  const draw = recorder ? (label: string) => recorder.random(label) : () => random();
  const services: BattleServices = {
    random: draw,
    rollHit: (state, attacker, target, chance, label, stream) => {
      const check = hitRoller.roll(attacker, target, chance, state.difficulty, label, draw, stream);
      recorder?.recordHitCheck(check);
      return check;
    },
    clock: pace.now,
    day: options.day ?? 0,
    spend: createStores(options),
    record: (state, type, message, data) => recorder?.recordEvent(state, type, message, data),
    trace: options.trace ?? (() => undefined),
    isBusy: () => presentation?.busy ?? false,
    attackLines: options.attackLines ?? (() => noAttackLines),
  };

  const store = new BattleStore(initialState, services, {
    followUps: automation ? [...createFollowUps(), chooseChaseByAutomation(automation)] : createFollowUps(),
    log: new LogBook(calendar),
    wait: (ms) => {
      const delay = scaleActionDelay(ms, options.speed?.() ?? 1, automation);
      return delay > 0 ? pace.wait(delay) : Promise.resolve();
    },
    isHalted: () => hasFailed,
    presentation,
    onEvents: (events, state) => {
      for (const event of events) if (event.type === 'log') recorder?.recordEvent(state, `log.${event.kind}`, event.text);
      options.onEvents?.(events, state);
    },
  });

  const snapshotOf = (state: CombatState): CombatState => ({ ...state, hitRandomState: hitRoller.snapshot() });
  recorder?.recordSnapshot(initialState, 'state-change');
  let isEnding = false;
  store.subscribe(() => {
    const state = store.getState();
    recorder?.recordSnapshot(snapshotOf(state), 'state-change');
    if (automation && !hasFailed) checkAutomationStep(state, automation, reportFailure);
    if (!state.outcome || isEnding) return;
    isEnding = true;
    void handOver(store, options);
  });

  if (recorder && presentation) watchEnemyTurns(store, recorder, pace);

  return {
    store,
    automation,
    reportAutomationFailure: (code, message) => reportFailure(store.getState(), code, message),
    buildDiagnosticPackage: recorder && (() => recorder.buildPackage(snapshotOf(store.getState()))),
  };
}

/** Records an enemy turn in which nothing changes for long. It doesn't end the turn. */
function watchEnemyTurns(store: BattleStore, recorder: CombatDiagnosticsRecorder, pace: Pace): void {
  const thresholdMs = combatDiagnosticsSettings.enemyTurnStuckMs;
  let isWatching = false;
  const watch = async (): Promise<void> => {
    isWatching = true;
    const state = store.getState();
    const unit = activeUnit(state);
    if (unit?.team === 'ENEMY' && !state.routChoicePending && !state.outcome) {
      await pace.wait(thresholdMs);
      if (store.isClosed) return;
      if (store.getState() !== state) return watch();
      const data = { thresholdMs, unitId: unit.id, unitName: unit.name, round: state.round };
      recorder.recordEvent(state, 'ai.turn.stuck', 'Enemy turn exceeded diagnostic watchdog threshold', data);
    }
    isWatching = false;
  };
  store.subscribe(() => {
    if (!isWatching) void watch();
  });
}

/** The last blow's own follow-ups still settle before the result is read; a battle closed meanwhile hands over nothing. */
async function handOver(store: BattleStore, { automation, pace, onEnd }: BattleOptions): Promise<void> {
  const isWatchedVictory = store.getState().outcome?.victory && !automation;
  const delay = isWatchedVictory ? victoryDelayMs() : Math.max(0, automation?.combatEndDelayMs ?? 0);
  await (delay > 0 ? pace.wait(delay) : Promise.resolve());
  if (!store.isClosed) onEnd(handOverOf(store.getState()));
}

function withSeedAndCounts(state: CombatState, random: RandomSource): CombatState {
  const isCounted = state.units.every((unit) => unit.surroundMaxAdjacentEnemiesThisRound !== undefined);
  return {
    ...state,
    units: isCounted ? state.units : updateSurroundCounts(state.units, state),
    terrainSeed: state.terrainSeed ?? Math.floor(random() * 100000),
  };
}

/** Counts down the party's supplies during the battle, and reports each use through `onSpend`. */
function createStores({ resources = {}, onSpend }: BattleOptions): BattleServices['spend'] {
  const left = { medicine: resources.medicine ?? 0, repairSupplies: resources.repairSupplies ?? 0 };
  return (resource, amount) => {
    if (!onSpend || left[resource] < amount) return false;
    left[resource] -= amount;
    onSpend(resource, amount);
    return true;
  };
}
