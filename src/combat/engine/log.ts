/*
 * Reads the log's display settings and turns battle events into lines for the panel.
 * `LogBook.write` filters the log events, tidies their text, drops quick repeats and puts what
 * remains on top of two lists: its own entries with ids and times, and the plain strings that the
 * caller holds.
 */
import { clamp } from '../../data/numbers';
import { from, number, type Field } from '../../data/table/schema';
import { readSettings } from '../../data/table/settings';
import type { BattleEvent, LogKind } from './events';

const rounded = (fallback: number, min: number, max: number): Field<number> => ({
  // Rounding comes before the limits, so 0.4 for `max_entries` becomes 0 and is then raised to 1.
  read: (cell) => clamp(Math.round(number(fallback).read(cell)), min, max),
});

const switches: Readonly<Record<string, boolean>> = { true: true, '1': true, false: false, '0': false };
/**
 * A missing or unknown cell takes the fallback; case and outer spaces don't matter.
 */
const onOff = (fallback: boolean): Field<boolean> => ({ read: (cell) => switches[cell?.trim().toLowerCase() ?? ''] ?? fallback });

export const combatLogSettings = readSettings('combat_log_display_settings', {
  maxEntries: from('max_entries', rounded(12, 1, 100)),
  duplicateWindowMs: from('duplicate_window_ms', rounded(800, 0, 10000)),
  showRoutineMovement: from('show_routine_movement', onOff(false)),
  showAiWait: from('show_ai_wait', onOff(false)),
  showTurnBatchCommands: from('show_turn_batch_commands', onOff(false)),
  showMoraleUnchanged: from('show_morale_unchanged', onOff(false)),
  showRollDetails: from('show_roll_details', onOff(false)),
  stripLeadingIcons: from('strip_leading_icons', onOff(true)),
});

/** A line of the log panel. */
export interface CombatLogEntry {
  readonly id: number;
  readonly text: string;
  readonly type: LogKind;
  readonly timestamp: number;
}

/**
 * The variation selector and the joiner are included so that no invisible rest of an emoji stays
 * behind. Digits are not in this class, so a line that starts with a number keeps it.
 */
const leadingIcons = /^(?:[\p{Extended_Pictographic}\u{FE0F}\u{200D}]+\s*)+/u;

const tidy = (text: string): string => {
  const trimmed = text.trim();
  return combatLogSettings.stripLeadingIcons ? trimmed.replace(leadingIcons, '').trim() : trimmed;
};

/** Decides which lines the player gets to read, newest first, and keeps the last few. */
export class LogBook {
  readonly #clock: () => number;
  #last: CombatLogEntry | undefined;
  #entries: readonly CombatLogEntry[] = [];
  #count = 0;

  constructor(clock: () => number) {
    this.#clock = clock;
  }

  get entries(): readonly CombatLogEntry[] {
    return this.#entries;
  }

  /** The battle's own log with the new lines on top; the same list when none was let through. */
  write(lines: readonly string[], events: readonly BattleEvent[]): readonly string[] {
    const accepted = events.flatMap((event) => (event.type === 'log' ? this.#accept(event.text, event.kind) : []));
    if (accepted.length === 0) return lines;
    accepted.reverse();
    this.#entries = [...accepted, ...this.#entries].slice(0, combatLogSettings.maxEntries);
    return [...accepted.map((entry) => entry.text), ...lines].slice(0, combatLogSettings.maxEntries);
  }

  #accept(raw: string, type: LogKind): CombatLogEntry[] {
    if (type === 'move' && !combatLogSettings.showRoutineMovement) return [];
    const text = tidy(raw);
    // A line made of icons alone is empty by now and is dropped.
    if (text === '') return [];
    const timestamp = this.#clock();
    const last = this.#last;
    const isRepeated =
      last?.text === text && last.type === type && timestamp - last.timestamp <= combatLogSettings.duplicateWindowMs;
    // A dropped repeat doesn't renew the time: with a window of 800 ms, the same line at 0, 500
    // and 900 passes at 0 and 900. The comparison is with the last accepted line alone, so A, B, A
    // passes in full.
    if (isRepeated) return [];
    this.#last = { id: ++this.#count, text, type, timestamp };
    return [this.#last];
  }
}
