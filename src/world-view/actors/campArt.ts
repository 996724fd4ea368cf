import { flag, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { Camp } from '../../world/types';

const campArtSchema = {
  id: text(),
  bossCompositionKey: text(),
  entityType: text(),
  isBoss: flag(),
  assetPath: text(),
  widthTiles: number(Number.NaN),
  /** The point of the picture that stands on the camp's tile, as shares of its sides. */
  anchorX: number(),
  anchorY: number(Number.NaN),
  /** From there down to the name, in tiles. */
  labelOffsetY: number(),
};

export type CampArt = RecordOf<typeof campArtSchema>;

export const campArt: readonly CampArt[] = readTable('world_camp_art', campArtSchema);

for (const { id, widthTiles, anchorY } of campArt)
  if (!id || !(widthTiles > 0 && widthTiles < Infinity && Number.isFinite(anchorY)))
    throw new Error(`Invalid world actor art configuration: ${id}`);

/** Each boss camp has a picture of its own; of the others, each kind of enemy has one. */
export function findCampArt({ id, isBoss = false, bossCompositionKey, entityType }: Camp): CampArt | undefined {
  if (!isBoss) return campArt.find((art) => !art.isBoss && art.entityType === entityType);
  const isHome = (art: CampArt): boolean =>
    art.id === id || (Boolean(bossCompositionKey) && art.bossCompositionKey === bossCompositionKey);
  return campArt.find((art) => art.isBoss && isHome(art));
}
