import { hexKey } from '../../combat/rules/hex';
import type { Hex, TerrainGrid } from '../../combat/types';
import { remembered } from '../../data/remember';
import type { TerrainVisual } from '../../data/terrainVisuals';
import { uiConfig } from '../../data/uiConfig';
import { fenceVisuals } from '../board/fences';
import { objectVisual } from '../board/objects';

/** A tree, a rock, a tent: one picture, and all hexes that it stands on. */
export interface LandObject {
  /** The cell that carries the picture. */
  readonly key: string;
  readonly visual: TerrainVisual;
  readonly footprint: readonly string[];
}

/** The still pictures of a land's objects by each hex that they stand on. Animated ones are always drawn by the board. */
export const landObjectsByHex = remembered((grid: TerrainGrid): ReadonlyMap<string, readonly LandObject[]> => {
  const hexesOf = new Map<string, string[]>();
  for (const [key, { objectType, multiHexObjectId: id }] of grid)
    if (objectType && id) hexesOf.set(id, [...(hexesOf.get(id) ?? []), key]);

  const byHex = new Map<string, LandObject[]>();
  for (const [key, cell] of grid) {
    const visual = cell.objectType ? (fenceVisuals(grid).get(key) ?? objectVisual(cell)) : null;
    if (!visual?.assetPath || visual.animationColumns * visual.animationRows > 1) continue;
    const footprint = hexesOf.get(cell.multiHexObjectId ?? '') ?? [key];
    for (const hex of footprint) byHex.set(hex, [...(byHex.get(hex) ?? []), { key, visual, footprint }]);
  }
  return byHex;
});

/** The hexes whose objects stand before a unit on this hex. */
export const hexesBefore = ({ q, r }: Hex): string[] =>
  uiConfig.combatTerrainOcclusionHexOffsets.map((offset) => hexKey({ q: q - offset.q, r: r - offset.r }));
