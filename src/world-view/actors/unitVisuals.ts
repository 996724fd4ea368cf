/*
 * Decides which figure of the table stands for a party on the map, and of which pawn layers it is
 * made. The rules are sorted once by priority, and the first that fits both type and name wins;
 * `unitVisualLayers` then turns a rule into one single part or a dressed humanoid. Unknown parts
 * and equipment throw, instead of leaving a figure half made.
 */
import { buildPawnLayers, partLayerById, type PawnLayer, type PawnPerson } from '../../combat-view/units/pawnLayers';
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { emptyEquipment } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { WorldEntity } from '../../world/types';
import { actorSettings } from './actorSettings';

const visualSchema = {
  id: text(),
  // `*` fits all
  entityType: list(),
  /** Parts of the name. */
  nameIncludes: list(),
  /** A monster is one picture; anybody else has a head, and wears something. */
  partId: text(),
  headId: text(),
  hairId: text(),
  armorId: text(),
  mainHandId: text(),
  offHandId: text(),
  /** The figure fits into this box. */
  widthTiles: number(Number.NaN),
  heightTiles: number(Number.NaN),
  priority: number(),
};

/** How a party looks on the map: one figure stands for all of it. */
export type UnitVisual = RecordOf<typeof visualSchema>;

/**
 * `findUnitVisual` takes the first match, so special rules need a higher priority than the ones
 * for everybody. Equal priorities keep the order of the table.
 */
export const unitVisualRules: readonly UnitVisual[] = readTable('world_map_unit_visuals', visualSchema).sort(
  (a, b) => b.priority - a.priority,
);

// NaN fails `widthTiles > 0` as well as `isFinite`, so a size left at NaN stops the module from
// loading.
for (const { id, widthTiles, heightTiles } of unitVisualRules)
  if (!id || !(widthTiles > 0 && widthTiles < Infinity && Number.isFinite(heightTiles)))
    throw new Error(`Invalid world actor art configuration: ${id}`);

/** The last rule fits everybody. */
export const findUnitVisual = ({ type, name }: WorldEntity): UnitVisual =>
  unitVisualRules.find(
    ({ entityType, nameIncludes }) =>
      (entityType.includes('*') || entityType.includes(type)) &&
      nameIncludes.some((fragment) => fragment === '*' || name.includes(fragment)),
  )!;

/**
 * Looks for the word itself: a rule that has only `*` doesn't count here.
 */
export const playerUnitVisual: UnitVisual = unitVisualRules.find(({ entityType }) => entityType.includes('PLAYER'))!;

/**
 * An empty id means an empty slot; only an id that names nothing is an error.
 */
function findVisualEquipment(id: string): ItemInstance | null {
  if (!id) return null;
  const template = equipmentTemplatesById.get(id);
  if (!template) throw new Error(`world_map_unit_visuals.csv: unknown equipment ${id}`);
  return instanceFromTemplate(template, id);
}

/** Fighters on the battlefield stand on a ring that the map has no use for. */
export const figureLayers = (person: PawnPerson): readonly PawnLayer[] =>
  buildPawnLayers(person).filter(({ slot }) => slot !== 'pawn_base');

export function unitVisualLayers(visual: UnitVisual): readonly PawnLayer[] {
  const { id, partId, headId, hairId, armorId, mainHandId, offHandId } = visual;
  if (!partId) {
    const armor = findVisualEquipment(armorId);
    const [mainHand, offHand] = [findVisualEquipment(mainHandId), findVisualEquipment(offHandId)];
    return figureLayers({
      id,
      name: id,
      team: 'ENEMY',
      unitType: 'HUMANOID',
      appearance: { bodyId: '', bodyBaseId: actorSettings.defaultBodyBaseId, headNeckId: headId, hairId },
      equipment: { ...emptyEquipment, armor, mainHand, offHand },
    });
  }
  const layer = partLayerById(partId);
  if (!layer) throw new Error(`world_map_unit_visuals.csv: unknown part ${partId}`);
  // A lone picture needs no place among others, so it gets neutral values. They go into a copy,
  // and the part that was looked up stays as it is.
  return [{ ...layer, zIndex: 0, offsetX: 0, offsetY: 0, scale: 1 }];
}
