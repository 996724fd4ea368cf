/*
 * Reads the `combat_sfx` table once, on import, and keys its events by `eventId`. Rows with an
 * empty id are dropped, and a later row with the same id replaces an earlier one.
 */
import { list, number, readTable, text, type RecordOf } from './table/schema';

const sfxEventSchema = {
  eventId: text(),
  /** One of these is played, picked by chance. */
  samplePath: list(),
  sampleGain: number(0, { min: 0 }),
  samplePlaybackRateMin: number(1, { min: 0.25 }),
  samplePlaybackRateMax: number(1, { min: 0.25 }),
  cooldownMs: number(0, { min: 0 }),
};

export type SfxEvent = RecordOf<typeof sfxEventSchema>;

export const sfxEvents: ReadonlyMap<string, SfxEvent> = new Map(
  readTable('combat_sfx', sfxEventSchema, ['eventId']).map((event) => [event.eventId, event]),
);
