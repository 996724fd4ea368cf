import { list, readTable, text } from '../../data/table/schema';
import type { CombatTerrainCell } from '../types';

const snowVariants = readTable('snow_object_variants', {
  objectType: text(),
  groundTypes: list(),
  variantIds: list(),
});

const hashText = (value: string): number => {
  let hash = 0;
  for (let i = 0; i < value.length; i++) hash = (Math.imul(hash, 31) + value.charCodeAt(i)) | 0;
  return hash >>> 0;
};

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
  return !variants || variants.includes(id) ? id : (variants[hashText(id) % variants.length] ?? id);
}
