import { combatConstants } from '../../data/combatConstants';
import { remembered } from '../../data/remember';
import type { CombatTerrainCell, Hex } from '../types';

/** Axial coordinates around the centre of the field; the third cube coordinate is −q − r. */
export interface CubePosition {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

/** What the geometry reads of a battle: any record that carries these will do. */
export interface Battlefield {
  readonly siege?: { readonly layoutId: string };
  readonly terrainGrid?: ReadonlyMap<
    string,
    Pick<CombatTerrainCell, 'height'> & Partial<Pick<CombatTerrainCell, 'groundHeight'>>
  >;
}

/** Every rule that scans the neighbours of a hex goes in this order; ties elsewhere depend on it. */
export const hexDirections: readonly Hex[] = [
  { q: 1, r: 0 },
  { q: 1, r: -1 },
  { q: 0, r: -1 },
  { q: -1, r: 0 },
  { q: -1, r: 1 },
  { q: 0, r: 1 },
];

export const hexKey = ({ q, r }: Hex): string => `${q},${r}`;

const codeWidth = 128;

/** A hex as a small whole number, for sets and typed arrays in inner loops. Good up to 63 hexes from the centre. */
export const hexCode = (q: number, r: number): number => (q + codeWidth / 2) * codeWidth + r + codeWidth / 2;
export const hexCodeOf = ({ q, r }: Hex): number => hexCode(q, r);
/** How many places an array indexed by `hexCode` needs. */
export const hexCodeCount = codeWidth * codeWidth;
/** What to add to a hex's code to reach its neighbours, in the order of `hexDirections`. */
export const hexCodeSteps: readonly number[] = hexDirections.map(({ q, r }) => q * codeWidth + r);
export const hexFromCode = (code: number): Hex => ({
  q: Math.floor(code / codeWidth) - codeWidth / 2,
  r: (code % codeWidth) - codeWidth / 2,
});

export const hexDistance = (a: Hex, b: Hex): number =>
  (Math.abs(a.q - b.q) + Math.abs(a.q + a.r - b.q - b.r) + Math.abs(a.r - b.r)) / 2;

export const hexNeighbors = (q: number, r: number): Hex[] => hexDirections.map((step) => ({ q: q + step.q, r: r + step.r }));

export const sameHex = (a: Hex, b: Hex): boolean => a.q === b.q && a.r === b.r;

export const axialToCube = ({ q, r }: Hex): CubePosition => ({ x: q, y: -q - r, z: r });

/** A city behind a wall that runs across the whole field, with one gate in it. */
export const isBorderSiege = ({ siege }: Pick<Battlefield, 'siege'>): boolean => siege?.layoutId === 'SIEGE_BORDER';

export const getBattlefieldRadius = (state: Battlefield): number =>
  isBorderSiege(state) ? combatConstants.siegeGridRange : combatConstants.gridRange;

/** 0 on the outermost ring, negative outside. */
export const distanceToBattlefieldEdge = ({ q, r }: Hex, state: Battlefield): number =>
  getBattlefieldRadius(state) - Math.max(Math.abs(q), Math.abs(r), Math.abs(q + r));

export const isInsideBattlefield = (position: Hex, state: Battlefield): boolean =>
  distanceToBattlefieldEdge(position, state) >= 0;

const discs = new Map<number, readonly Hex[]>();

/** The hexes up to so many steps from the centre, by q, then by r. Ties elsewhere depend on this order. */
export function hexesWithin(radius: number): readonly Hex[] {
  let disc = discs.get(radius);
  if (!disc) {
    const hexes: Hex[] = [];
    for (let q = -radius; q <= radius; q++) {
      for (let r = Math.max(-radius, -q - radius); r <= Math.min(radius, radius - q); r++) hexes.push({ q, r });
    }
    discs.set(radius, (disc = hexes));
  }
  return disc;
}

/** Fleeing units leave the battle from these hexes. */
export const isBattlefieldEdgeHex = (position: Hex, state: Battlefield): boolean =>
  distanceToBattlefieldEdge(position, state) === 0;

const cellsByCode = remembered((grid: ReadonlyMap<string, unknown>): readonly unknown[] => {
  const cells: unknown[] = Array.from({ length: hexCodeCount });
  for (const [key, cell] of grid) {
    const comma = key.indexOf(',');
    cells[hexCode(Number(key.slice(0, comma)), Number(key.slice(comma + 1)))] = cell;
  }
  return cells;
});

/**
 * Finds the cell of a hex without building its text key. Each grid is indexed once,
 * so a grid must never be edited in place.
 */
export const cellAt = <Cell>(grid: ReadonlyMap<string, Cell> | undefined, hex: Hex): Cell | undefined =>
  grid && (cellsByCode(grid)[hexCodeOf(hex)] as Cell | undefined);

/** In a siege the height of the wall counts for a step, elsewhere that of the ground under an object. */
function stepHeight({ siege, terrainGrid }: Battlefield, hex: Hex): number {
  const cell = cellAt(terrainGrid, hex);
  return (siege ? cell?.height : (cell?.groundHeight ?? cell?.height)) ?? 0;
}

export const canStepBetweenHexes = (state: Battlefield, from: Hex, to: Hex): boolean =>
  Math.abs(stepHeight(state, to) - stepHeight(state, from)) <= combatConstants.maxTraversableHeightStep;

/** On siege maps of the older layout units climb any height, as if there were stairs everywhere. */
const movesFreelyAcrossHeights = (state: Battlefield): boolean => state.siege !== undefined && !isBorderSiege(state);

export const canMoveAcrossHeight = (state: Battlefield, from: Hex, to: Hex): boolean =>
  movesFreelyAcrossHeights(state) || canStepBetweenHexes(state, from, to);

/** `ignoreHeight` is for shots. Melee attacks, leaps and sweeps reach only where a unit could step. */
export const canReachAcrossHeight = (state: Battlefield, from: Hex, to: Hex, ignoreHeight = false): boolean =>
  ignoreHeight || canStepBetweenHexes(state, from, to);
