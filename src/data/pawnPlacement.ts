import { number, optionalNumber, readTable, text, type RecordOf } from './table/schema';

const slotSchema = { slot: text(), zIndex: number(), offsetX: number(), offsetY: number(), scale: number(1) };

const overrideSchema = {
  kind: text(),
  id: text(),
  slot: text(),
  assetPath: text(),
  zIndex: optionalNumber(),
  offsetX: optionalNumber(),
  offsetY: optionalNumber(),
  scale: optionalNumber(),
};

/**
 * Where a picture lies on the square canvas of a pawn, in 512ths of its side: fitted into the square, moved from the middle to the
 * right and down, then scaled about its own middle. A higher `zIndex` covers a lower one.
 */
export type PawnPlacement = Omit<RecordOf<typeof slotSchema>, 'slot'>;
type Override = RecordOf<typeof overrideSchema>;

const slotDefaults = new Map(readTable('pawn_slot_defaults', slotSchema, ['slot']).map((row) => [row.slot, row]));
const unplaced: PawnPlacement = { zIndex: 0, offsetX: 0, offsetY: 0, scale: 1 };

const keyOf = (kind: string, id: string, slot: string, assetPath: string): string => `${kind}|${id}|${slot}|${assetPath}`;

const overrides: ReadonlyMap<string, Override> = new Map(
  readTable('pawn_layer_overrides', overrideSchema, ['kind', 'id']).map((row) => [
    keyOf(row.kind, row.id, row.slot, row.assetPath),
    row,
  ]),
);

/** A row for this very picture goes before one for the slot, and that before one for the whole part or item. */
export const findPawnOverride = (
  kind: string,
  id: string,
  slot: string,
  assetPath: string,
  rows: ReadonlyMap<string, Override> = overrides,
): Override | undefined =>
  rows.get(keyOf(kind, id, slot, assetPath)) ?? rows.get(keyOf(kind, id, slot, '')) ?? rows.get(keyOf(kind, id, '', ''));

export const applyPawnOverride = (base: PawnPlacement, override: Partial<PawnPlacement> | undefined): PawnPlacement => ({
  zIndex: override?.zIndex ?? base.zIndex,
  offsetX: override?.offsetX ?? base.offsetX,
  offsetY: override?.offsetY ?? base.offsetY,
  scale: override?.scale ?? base.scale,
});

export const placePawnPicture = (kind: 'part' | 'equipment', id: string, slot: string, assetPath: string): PawnPlacement =>
  applyPawnOverride(slotDefaults.get(slot) ?? unplaced, findPawnOverride(kind, id, slot, assetPath));
