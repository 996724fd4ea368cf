import { combatConstants } from '../../data/combatConstants';
import { combatTerrainTypes, isPassableTerrain } from '../../data/terrainTypes';
import type { CombatTerrainCell, TerrainGrid } from '../types';
import { placesWhere, type HexDisc } from './hexDisc';

/**
 * A battlefield in the making. Its steps lay cells one over the other; a cell itself is never edited.
 * What the searches ask of a cell again and again lies beside it in flat arrays.
 */
export interface FieldDraft {
  readonly disc: HexDisc;
  readonly cells: CombatTerrainCell[];
  /** A unit may stand there. */
  readonly isOpen: Uint8Array;
  /** A unit could stand there if the object were gone. */
  readonly hasOpenGround: Uint8Array;
  readonly groundHeight: Int8Array;
}

/** The terrain type of the ground under an object, for the rules. */
const groundLogicOf = ({ groundLogicType, groundType }: CombatTerrainCell): string => groundLogicType ?? groundType;

export const terrainHeight = (type: string): number => combatTerrainTypes.get(type)?.height ?? 0;

export function layCell(draft: FieldDraft, place: number, cell: CombatTerrainCell): void {
  draft.cells[place] = cell;
  draft.isOpen[place] = Number(isPassableTerrain(cell.type));
  draft.hasOpenGround[place] = Number(isPassableTerrain(groundLogicOf(cell)));
  draft.groundHeight[place] = cell.groundHeight;
}

export function draftField(disc: HexDisc, cellAt: (place: number) => CombatTerrainCell): FieldDraft {
  const draft: FieldDraft = {
    disc,
    cells: [],
    isOpen: new Uint8Array(disc.count),
    hasOpenGround: new Uint8Array(disc.count),
    groundHeight: new Int8Array(disc.count),
  };
  for (let place = 0; place < disc.count; place++) layCell(draft, place, cellAt(place));
  return draft;
}

const voidCell: CombatTerrainCell = { type: '', height: 0, groundType: '', groundHeight: 0 };

/** Makes a draft of a finished field, so that it can be searched. Missing hexes are impassable. */
export const draftOfGrid = (disc: HexDisc, grid: TerrainGrid): FieldDraft =>
  draftField(disc, (place) => grid.get(disc.keys[place]!) ?? voidCell);

export const gridOfDraft = ({ disc, cells }: FieldDraft): TerrainGrid => new Map(disc.keys.map((key, i) => [key, cells[i]!]));

export const bareGround = (groundType: string, height: number, groundLogicType?: string): CombatTerrainCell => ({
  type: groundLogicType ?? groundType,
  height,
  groundType,
  ...(groundLogicType && { groundLogicType }),
  groundHeight: height,
});

export function removeObject(draft: FieldDraft, place: number): void {
  const { groundType, groundHeight, groundLogicType } = draft.cells[place]!;
  layCell(draft, place, bareGround(groundType, groundHeight, groundLogicType));
}

export const isStepTraversable = ({ groundHeight }: FieldDraft, from: number, to: number): boolean =>
  Math.abs(groundHeight[to]! - groundHeight[from]!) <= combatConstants.maxTraversableHeightStep;

/** Open hexes of a few columns within some rows of the middle line. */
export const openPlaces = (draft: FieldDraft, minQ: number, maxQ: number, maxAbsR: number): number[] =>
  placesWhere(draft.disc, (place) => {
    const q = draft.disc.q[place]!;
    return q >= minQ && q <= maxQ && Math.abs(draft.disc.r[place]!) <= maxAbsR && draft.isOpen[place] === 1;
  });
