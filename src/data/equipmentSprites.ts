import type { ItemInstance } from './items/types';
import { placePawnPicture, type PawnPlacement } from './pawnPlacement';
import { list, readTable, text, type RecordOf } from './table/schema';

const spriteSchema = {
  /** A template's id, or a name for all things of a kind ("weaponClass:sword", "default:armor"). */
  itemId: text(),
  slot: text('mainHand'),
  assetPath: text(),
  /** Types of body parts that it covers. */
  hideParts: list(),
};

/** A piece of equipment as a pawn wears it. */
export type EquipmentSprite = RecordOf<typeof spriteSchema> & PawnPlacement;

const sprites: readonly EquipmentSprite[] = readTable('pawn_equipment_sprites', spriteSchema, ['itemId', 'assetPath']).map(
  (sprite) => ({ ...sprite, ...placePawnPicture('equipment', sprite.itemId, sprite.slot, sprite.assetPath) }),
);

/** Some things are more than one picture: a weapon, and the fist that closes around it. */
const equipmentSpritesByItemId: ReadonlyMap<string, readonly EquipmentSprite[]> = new Map(
  sprites.map(({ itemId }) => [itemId, sprites.filter((sprite) => sprite.itemId === itemId)]),
);
/** The picture of the thing itself. */
export const equipmentSpriteByItemId: ReadonlyMap<string, EquipmentSprite> = new Map(
  [...equipmentSpritesByItemId].map(([itemId, [first]]) => [itemId, first!]),
);

/** Older saves make an item's id from its template's and this suffix. */
export const instanceSuffix = /-\d{10,}(-[a-z0-9]+)?$/i;

/** The pictures of a worn thing: its own, else those of its kind. */
export function equipmentVisualLayers(item: ItemInstance | null, slot: string): readonly EquipmentSprite[] {
  if (!item) return [];
  const { id, templateId = '', type, combatClass, weaponClass } = item;
  const keys = [
    templateId,
    id,
    id.replace(instanceSuffix, ''),
    slot === 'mainHand' ? `weaponClass:${combatClass ?? weaponClass}` : '',
    `default:${slot}:${type}`,
    `default:${slot}`,
  ];
  for (const key of keys) {
    const found = equipmentSpritesByItemId.get(key);
    if (found) return found;
  }
  return [];
}
