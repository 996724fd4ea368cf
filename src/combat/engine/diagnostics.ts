/*
 * Keeps the newest events, random draws, hit checks and states of a battle and writes them out as
 * one package of plain data. The draws made through the recorder are numbered by a cursor, which
 * also marks snapshots and hit checks, so that each can be matched with its place in the random
 * sequence. Given a recorded sequence, the recorder hands out those values instead of fresh ones.
 * States are collected by reference during the battle and serialized only by `buildPackage`.
 */
import type { RandomSource } from '../../data/random';
import { clamp } from '../../data/numbers';
import { settingsTable } from '../../data/table/settings';
import { twoDigits } from '../../data/texts';
import type { HitCheck } from '../rules/hitRoll';
import type { CombatState, CombatTerrainCell, TerrainGrid } from '../types';
import { activeUnit } from './units';

/* A bounded memory of a battle, from which it can be exported and played again draw by draw. */

function readDiagnosticsSettings() {
  const table = settingsTable('combat_log_export_settings');
  // Rounds before it clamps: a `snapshotHistoryLimit` of 23.6 gives 24, and 1 gives 2. The lower
  // bounds keep the history limits above zero, which `History` needs.
  const whole = (key: string, fallback: number, min: number, max: number) =>
    clamp(Math.round(table.readConfigNumber(key, fallback)), min, max);
  return Object.freeze({
    enabled: table.readConfigBoolean('enabled', true),
    eventHistoryLimit: whole('eventHistoryLimit', 240, 20, 2000),
    snapshotHistoryLimit: whole('snapshotHistoryLimit', 24, 2, 200),
    randomTraceLimit: whole('randomTraceLimit', 5000, 100, 50000),
    fileNamePrefix: table.readConfigText('fileNamePrefix', '') || 'yewlark-combat-log',
    enemyTurnStuckMs: whole('enemyTurnStuckMs', 10000, 1000, 120000),
  });
}

/**
 * Read once when the module loads, so a later change of the table has no effect here.
 */
export const combatDiagnosticsSettings = readDiagnosticsSettings();

export interface ReplayDraw {
  readonly index: number;
  readonly value: number;
}

export interface RandomTraceEntry extends ReplayDraw {
  readonly label: string;
  readonly replayed?: true;
}

export interface DiagnosticEvent {
  /**
   * Counts from 1 and goes on when old events are dropped: after 300 events with a limit of 240,
   * the first one left has the id 61.
   */
  readonly id: number;
  readonly time: number;
  readonly round: number;
  readonly activeUnitId: string | undefined;
  readonly type: string;
  readonly message: string;
  readonly data?: unknown;
}

interface Snapshot<State> {
  readonly id: number;
  readonly time: number;
  readonly reason: 'state-change' | 'export';
  readonly round: number;
  readonly activeUnitId: string | undefined;
  /**
   * The index of the next draw after this state, and so the start index for a replay from here.
   */
  readonly randomCursor: number;
  readonly state: State;
}

export type SerializedCell = { readonly key: string } & Partial<CombatTerrainCell>;
export type SerializedState = Omit<CombatState, 'terrainGrid'> & { readonly terrainGrid?: readonly SerializedCell[] };

export interface CombatDiagnosticPackage {
  readonly format: 'YL_COMBAT_DIAGNOSTIC';
  readonly version: 1;
  readonly exportedAt: number;
  readonly appVersion: string;
  readonly platform: string;
  readonly userAgent?: string;
  readonly config: DiagnosticsConfig;
  readonly current: { readonly round: number; readonly activeUnitId: string | undefined; readonly randomCursor: number };
  readonly initialState: SerializedState;
  readonly currentState: SerializedState;
  readonly replaySnapshot: Snapshot<SerializedState>;
  readonly snapshots: readonly Snapshot<SerializedState>[];
  readonly events: readonly DiagnosticEvent[];
  readonly randomTrace: readonly RandomTraceEntry[];
  readonly hitChecks: readonly (HitCheck & { readonly randomIndex: number })[];
}

type DiagnosticsConfig = Pick<
  typeof combatDiagnosticsSettings,
  'eventHistoryLimit' | 'snapshotHistoryLimit' | 'randomTraceLimit' | 'enemyTurnStuckMs'
>;

export interface DiagnosticsOptions {
  readonly initialState: CombatState;
  readonly clock: () => number;
  readonly random?: RandomSource;
  readonly replayRandomSequence?: readonly ReplayDraw[];
  readonly replayRandomStartIndex?: number;
  readonly appVersion?: string;
  readonly platform?: string;
  readonly userAgent?: string;
}

const deepCloneJson = <T>(value: T): T => JSON.parse(JSON.stringify(value)) as T;

/**
 * Leaves out undefined and empty fields only; 0, false and null stay.
 */
const withoutBlanks = (cell: CombatTerrainCell): Partial<CombatTerrainCell> =>
  Object.fromEntries(Object.entries(cell).filter(([, value]) => value !== undefined && value !== ''));

const serializeTerrainGrid = (grid: TerrainGrid): SerializedCell[] =>
  [...grid].map(([key, cell]) => ({ key, ...withoutBlanks(cell) }));

/**
 * The grid is written separately, because a JSON round trip would turn a Map into an empty object.
 * A state without a grid gets no such key.
 */
export function serializeStateForDiagnostics({ terrainGrid, ...state }: CombatState): SerializedState {
  return { ...deepCloneJson(state), ...(terrainGrid && { terrainGrid: serializeTerrainGrid(terrainGrid) }) };
}

/** The newest entries of a history. It drops the old ones in batches, so that adding stays cheap. */
class History<T> {
  #entries: T[] = [];
  readonly #limit: number;

  constructor(limit: number) {
    this.#limit = limit;
  }

  /**
   * With a limit of 24 the list grows to 47 entries, and the 48th cuts it back to the newest 24.
   */
  add(entry: T): void {
    this.#entries.push(entry);
    if (this.#entries.length >= 2 * this.#limit) this.#entries = this.toArray();
  }

  /**
   * Up to twice the limit may be held, so the cut is needed here too. A limit of 0 would return
   * everything, because `slice(-0)` starts at the front.
   */
  toArray(): T[] {
    return this.#entries.slice(-this.#limit);
  }
}

export class CombatDiagnosticsRecorder {
  readonly config: DiagnosticsConfig;
  readonly #options: DiagnosticsOptions;
  readonly #replay: ReadonlyMap<number, number> | undefined;
  readonly #events: History<DiagnosticEvent>;
  readonly #randomTrace: History<RandomTraceEntry>;
  readonly #hitChecks: History<HitCheck & { readonly randomIndex: number }>;
  /** States are never edited, so they can be kept as they are and written out only when the file is exported. */
  readonly #snapshots: History<Snapshot<CombatState>>;
  #randomCursor: number;
  #eventId = 0;
  #snapshotId = 0;

  constructor(options: DiagnosticsOptions) {
    const { eventHistoryLimit, snapshotHistoryLimit, randomTraceLimit, enemyTurnStuckMs } = combatDiagnosticsSettings;
    this.config = { eventHistoryLimit, snapshotHistoryLimit, randomTraceLimit, enemyTurnStuckMs };
    this.#options = options;
    // Stays undefined without a sequence, which means fresh draws. An empty sequence still makes a
    // replay, and its first draw throws.
    this.#replay =
      options.replayRandomSequence && new Map(options.replayRandomSequence.map(({ index, value }) => [index, value]));
    this.#randomCursor = Math.max(0, Math.floor(options.replayRandomStartIndex ?? 0));
    this.#events = new History(eventHistoryLimit);
    this.#randomTrace = new History(randomTraceLimit);
    this.#hitChecks = new History(randomTraceLimit);
    this.#snapshots = new History(snapshotHistoryLimit);
  }

  getRandomCursor(): number {
    return this.#randomCursor;
  }

  /**
   * A replay looks values up by index and doesn't compare labels, so the battle has to draw in the
   * same order as before. With draws 0 to 2 recorded, the fourth call throws at index 3; a fresh
   * number there would let the replay drift unnoticed.
   */
  random(label: string): number {
    const index = this.#randomCursor++;
    const recorded = this.#replay?.get(index);
    if (this.#replay && recorded === undefined) {
      throw new Error(`Combat replay random sequence exhausted at index ${index} (${label})`);
    }
    // A recorded 0 is a real draw, hence `??` and the comparisons with undefined.
    const value = recorded ?? (this.#options.random ?? Math.random)();
    this.#randomTrace.add(recorded === undefined ? { index, label, value } : { index, label, value, replayed: true });
    return value;
  }

  /**
   * `data` is held as it is and copied only by `buildPackage`, so a change to it before then would
   * show in the export.
   */
  recordEvent(state: CombatState, type: string, message: string, data?: object): void {
    this.#events.add({
      id: ++this.#eventId,
      time: this.#options.clock(),
      round: state.round,
      activeUnitId: activeUnit(state)?.id,
      type,
      message,
      ...(data && { data }),
    });
  }

  /**
   * Call it right after the draw it belongs to, before another one: the cursor already points to
   * the next. After draw 7 the cursor is 8, and the check gets 7.
   */
  recordHitCheck(check: HitCheck): void {
    this.#hitChecks.add({ ...check, randomIndex: this.#randomCursor - 1 });
  }

  recordSnapshot(state: CombatState, reason: Snapshot<CombatState>['reason']): void {
    this.#snapshots.add({
      id: ++this.#snapshotId,
      time: this.#options.clock(),
      reason,
      round: state.round,
      activeUnitId: activeUnit(state)?.id,
      randomCursor: this.#randomCursor,
      state,
    });
  }

  buildPackage(state: CombatState): CombatDiagnosticPackage {
    // `replaySnapshot` needs at least one snapshot. One made here stays in the history, so a
    // second export finds it and adds none.
    if (this.#snapshots.toArray().length === 0) this.recordSnapshot(state, 'export');
    const snapshots = this.#snapshots
      .toArray()
      .map((snapshot) => ({ ...snapshot, state: serializeStateForDiagnostics(snapshot.state) }));
    const { appVersion = '1.0.0', platform = 'unknown', userAgent, initialState, clock } = this.#options;
    return {
      format: 'YL_COMBAT_DIAGNOSTIC',
      version: 1,
      exportedAt: clock(),
      appVersion,
      platform,
      ...(userAgent && { userAgent }),
      config: this.config,
      current: { round: state.round, activeUnitId: activeUnit(state)?.id, randomCursor: this.#randomCursor },
      initialState: serializeStateForDiagnostics(initialState),
      currentState: serializeStateForDiagnostics(state),
      replaySnapshot: snapshots.at(-1)!,
      snapshots,
      events: deepCloneJson(this.#events.toArray()),
      randomTrace: this.#randomTrace.toArray(),
      hitChecks: this.#hitChecks.toArray(),
    };
  }
}

export function combatLogFileName(date = new Date()): string {
  // Months count from 0 in `Date`: March is 2 and becomes 03. Day and time are local, and 9:07:03
  // gives 090703.
  const day = [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('');
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join('');
  return `${combatDiagnosticsSettings.fileNamePrefix}-${day}-${time}.ylcombatlog.json`;
}
