/*
 * Replaces an object's picture id where a table row matches its type and ground; otherwise the id
 * stays.
 */
import { stringHash31 } from '../../data/random';
import { list, readTable, text } from '../../data/table/schema';
import type { CombatTerrainCell } from '../types';

const snowVariants = readTable('snow_object_variants', {
  objectType: text(),
  groundTypes: list(),
  variantIds: list(),
});

/** The picture of what stands on a hex: rocks and trees look different under snow. */
export function pickObjectVariant({
  objectLayerId,
  objectType,
  multiHexObjectId,
  groundType,
  groundLogicType = '',
}: CombatTerrainCell): string | undefined {
  const id = objectLayerId ?? objectType;
  if (!id || multiHexObjectId) return id;
  const variants = snowVariants.find(
    (row) => row.objectType === objectType && (row.groundTypes.includes(groundType) || row.groundTypes.includes(groundLogicType)),
  )?.variantIds;
  // An id that is already a variant is kept. `>>> 0` makes the hash non-negative, as a negative
  // remainder would index nothing.
  return !variants || variants.includes(id) ? id : (variants[(stringHash31(id) >>> 0) % variants.length] ?? id);
}
