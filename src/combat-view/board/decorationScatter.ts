/*
 * Strews decorations over a battlefield and lists for each cell which of them to draw there. The
 * grid becomes a survey of cell centres and free cells, on which each enabled rule sows candidates
 * square by square. These compete for room in the order of a drawn priority; then companions grow
 * beside the accepted ones and pass through the same spacing check, which remembers what it let
 * in. The survivors are sorted for drawing and entered under the cells their circles touch. All
 * chance comes from hashes of seeds, ids and square numbers, so no draw depends on how many came
 * before it.
 */
import { type GroundDecoration, groundDecorations } from '../../combat/field/groundSurfaces';
import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import type { CombatTerrainCell, Hex, TerrainGrid } from '../../combat/types';
import { clamp, lerp, smoothstep } from '../../data/numbers';
import { compareTexts } from '../../data/texts';
import { axialToPixel, hexCorners, pixelToAxial } from './hexGeometry';
import { decorationCompanions, type DecorationScatterRule, decorationScatterRules } from './decorationTables';

/* Grass, pebbles, cracks and drifts: strewn in clusters, never evenly, and the same for the same battlefield and seed. */

/** A tuft, stone or drift. Lengths are in radii of a hex: `xHex` × 45 is its place on the board. */
export interface PlacedDecoration {
  /**
   * Built from the seed, the rule and the square; a companion adds its own id and number to its
   * parent's. It settles ties in sorting and seeds the companions, so changing its form changes
   * what grows.
   */
  readonly id: string;
  readonly config: GroundDecoration;
  /** The cell under its middle, whose height lifts it. */
  readonly anchorKey: string;
  readonly xHex: number;
  readonly yHex: number;
  readonly groundHeight: number;
  readonly scale: number;
  readonly opacity: number;
  readonly rotationDeg: number;
  /**
   * Decides which cells list the decoration. The distance to others comes from `minSpacingHex`
   * instead.
   */
  readonly footprintRadiusHex: number;
}

/** What lies on the ground, by the key of each cell that shows a part of it, in the order of drawing. */
export type DecorationLayout = ReadonlyMap<string, readonly PlacedDecoration[]>;

/**
 * A cell with its centre in radii of a hex, the same unit as `xHex` and `yHex`, so the two can be
 * subtracted directly.
 */
interface Ground extends Hex {
  readonly key: string;
  readonly x: number;
  readonly y: number;
  readonly cell: CombatTerrainCell;
  /** Nothing stands on it. */
  readonly isFree: boolean;
}

type Land = ReadonlyMap<string, Ground>;

/**
 * Keeps the rule beside the decoration, because spacing compares the rules of both neighbours.
 */
interface Candidate {
  readonly rule: DecorationScatterRule;
  readonly placed: PlacedDecoration;
}

const halfHeight = Math.sqrt(3) / 2;
const hexArea = (3 * Math.sqrt(3)) / 2;

export function scatterGroundDecorations(grid: TerrainGrid, seed: number): DecorationLayout {
  const land = surveyLand(grid);
  // The drawn priority mixes the rules, so none takes all the room first. The id settles ties,
  // which keeps the result independent of the order of rows.
  const candidates = decorationScatterRules
    .filter(({ enabled, densityPerHex }) => enabled && densityPerHex > 0)
    .flatMap((rule) => sow(rule, land, seed))
    .sort((a, b) => a.priority - b.priority || compareTexts(a.placed.id, b.placed.id));

  const accepted: PlacedDecoration[] = [];
  const isFarFromOthers = createSpacing(candidates);
  const offer = (candidate: Candidate): void => {
    if (isFarFromOthers(candidate)) accepted.push(candidate.placed);
  };
  candidates.forEach(offer);
  // Companions are grown from the finished list before any of them is offered, so they have none
  // of their own and never take room from a sown candidate.
  const children = accepted.flatMap((parent) => growCompanions(parent, land, seed));
  children.forEach(offer);

  // Patches come first and so lie underneath; within each group, things further down the board are
  // drawn later. The cell lists below inherit this order, so the sort must precede them.
  accepted.sort(
    (a, b) =>
      Number(b.config.placementLayer === 'PATCH') - Number(a.config.placementLayer === 'PATCH') ||
      a.yHex - b.yHex ||
      a.xHex - b.xHex ||
      compareTexts(a.id, b.id),
  );
  const layout = new Map<string, PlacedDecoration[]>();
  for (const placed of accepted) {
    for (const key of decorationFootprintCells(placed, land)) {
      const list = layout.get(key);
      if (list) list.push(placed);
      else layout.set(key, [placed]);
    }
  }
  return layout;
}

function surveyLand(grid: TerrainGrid): Land {
  const land = new Map<string, Ground>();
  for (const [key, cell] of grid) {
    const [q, r] = key.split(',').map(Number) as [number, number];
    land.set(key, { key, q, r, ...axialToPixel({ q, r }, 1, 1), cell, isFree: !cell.objectType && !cell.multiHexObjectId });
  }
  return land;
}

const groundUnder = (land: Land, x: number, y: number): Ground | undefined => land.get(hexKey(pixelToAxial({ x, y }, 1, 1)));

/** Makes one try in every square that touches ground of the rule. */
function sow(rule: DecorationScatterRule, land: Land, seed: number) {
  // Sorted by id so that the weighted choice below doesn't change when rows are moved.
  const choices = groundDecorations
    .filter(({ weight, placementLayer, groundTypes }) => {
      return weight > 0 && placementLayer === rule.placementLayer && groundTypes.includes(rule.groundType);
    })
    .sort((a, b) => compareTexts(a.id, b.id));
  if (choices.length === 0) return [];
  const totalWeight = choices.reduce((sum, { weight }) => sum + weight, 0);
  const pointSeed = decorationSeed(seed, `points:${rule.id}`);
  // Seeded by ground rather than by rule: patches and small things on one ground read the same
  // noise, and their clusters coincide if their `clusterScaleHex` is equal.
  const densitySeed = decorationSeed(seed, `density:${rule.groundType}`);
  const spacing = rule.candidateSpacingHex;
  // Turns a density per hex into a chance per square. With a side of 0.5 it is 0.25 / 2.598 =
  // 0.096, so a density of 2 gives a chance of 0.19 before clustering.
  const squareInHexes = spacing ** 2 / hexArea;

  const sown: (Candidate & { readonly priority: number })[] = [];
  for (const [column, row] of squaresOn(rule, land)) {
    // Each property has a channel of its own. Using one twice would tie two properties together,
    // such as size and rotation.
    const draw = (channel: number): number => decorationHash01(column, row, pointSeed, channel);
    const [xHex, yHex] = [(column + draw(1)) * spacing, (row + draw(2)) * spacing];
    const anchor = groundUnder(land, xHex, yHex);
    // A square may reach past the cell that brought it in, so the drawn point itself has to be
    // checked.
    if (!anchor?.isFree || anchor.cell.groundType !== rule.groundType) continue;
    const chance = rule.densityPerHex * squareInHexes * decorationClusterMultiplier(xHex, yHex, rule, densitySeed);
    if (draw(3) >= Math.min(1, chance)) continue;

    // Walks through the weights until the drawn amount is used up. With weights 3 and 1 and a draw
    // of 0.8, 3.2 becomes 0.2 and then -0.8, which picks the second. The last choice catches a
    // remainder left by rounding.
    let rest = draw(4) * totalWeight;
    const config = choices.find(({ weight }) => (rest -= weight) < 0) ?? choices.at(-1)!;
    const scale =
      lerp(config.scaleMin, config.scaleMax, draw(5)) * lerp(rule.scaleMultiplierMin, rule.scaleMultiplierMax, draw(6));
    const placed = {
      id: `${seed | 0}:${rule.id}:${column},${row}`,
      config,
      anchorKey: anchor.key,
      xHex,
      yHex,
      groundHeight: anchor.cell.groundHeight,
      scale,
      opacity: clamp(lerp(config.opacityMin, config.opacityMax, draw(7)), 0, 1),
      rotationDeg: lerp(config.rotationMinDeg, config.rotationMaxDeg, draw(8)),
      footprintRadiusHex: scale * rule.footprintRadiusPerScale,
    };
    sown.push({ rule, placed, priority: draw(9) });
  }
  return sown;
}

/**
 * Collects the squares under the bounding box of each free cell of the ground. The map drops
 * repeats, since neighbouring cells share squares and a square may have only one try. With a side
 * of 0.5, a cell at the origin gives columns -2 to 2 and rows -2 to 1.
 */
function squaresOn({ groundType, candidateSpacingHex: spacing }: DecorationScatterRule, land: Land) {
  const squares = new Map<string, readonly [column: number, row: number]>();
  const squareAt = (place: number): number => Math.floor(place / spacing);
  for (const { x, y, cell, isFree } of land.values()) {
    if (!isFree || cell.groundType !== groundType) continue;
    for (let column = squareAt(x - 1); column <= squareAt(x + 1); column++) {
      for (let row = squareAt(y - halfHeight); row <= squareAt(y + halfHeight); row++)
        squares.set(`${column},${row}`, [column, row]);
    }
  }
  return squares.values();
}

/** Returns a function that accepts a candidate unless it is too near to one accepted before. */
function createSpacing(candidates: readonly Candidate[]): (candidate: Candidate) => boolean {
  // Buckets are as wide as the largest spacing, so a rival that is too near lies in the same
  // bucket or one next to it. The 0 covers an empty list, for which the maximum would be
  // -Infinity.
  const widest = Math.max(0, ...candidates.map(({ rule }) => rule.minSpacingHex));
  const buckets = new Map<string, Candidate[]>();
  return (candidate) => {
    // Without any spacing there is nothing to compare, and the division below would be by zero.
    if (widest === 0) return true;
    const { rule, placed } = candidate;
    const [column, row] = [Math.floor(placed.xHex / widest), Math.floor(placed.yHex / widest)];
    // Layer and level are part of the key, so a patch never keeps a pebble away, nor does anything
    // on another level.
    const bucketKey = (dx: number, dy: number): string =>
      `${placed.config.placementLayer}:${placed.groundHeight}:${column + dx},${row + dy}`;
    // The stricter of the two rules counts: spacings of 0.4 and 0.7 demand 0.7. Exactly that
    // distance is allowed.
    const isTooNear = (other: Candidate): boolean =>
      Math.hypot(other.placed.xHex - placed.xHex, other.placed.yHex - placed.yHex) <
      Math.max(other.rule.minSpacingHex, rule.minSpacingHex);
    for (const dx of [-1, 0, 1]) for (const dy of [-1, 0, 1]) if (buckets.get(bucketKey(dx, dy))?.some(isTooNear)) return false;
    const own = buckets.get(bucketKey(0, 0));
    // Only accepted candidates are remembered, so a refused one blocks nobody. Asking therefore
    // changes the state: offer each candidate once.
    if (own) own.push(candidate);
    else buckets.set(bucketKey(0, 0), [candidate]);
    return true;
  };
}

function growCompanions(parent: PlacedDecoration, land: Land, seed: number): Candidate[] {
  const { groundType = '' } = land.get(parent.anchorKey)!.cell;
  return decorationCompanions
    .filter(({ parentIds }) => parentIds.includes(parent.config.id))
    .flatMap((companion) => {
      const config = groundDecorations.find(({ id }) => id === companion.childId);
      // A companion borrows spacing and footprint from the enabled rule for its ground and layer.
      // Where there is none, it doesn't grow.
      const rule = decorationScatterRules.find((rule) => {
        return rule.enabled && rule.groundType === groundType && rule.placementLayer === config?.placementLayer;
      });
      if (!config?.groundTypes.includes(groundType) || !rule) return [];
      const ownSeed = decorationSeed(seed, `${parent.id}:${companion.id}`);
      const draw = (child: number, channel: number): number => decorationHash01(child, 0, ownSeed, channel);
      if (draw(0, 0) >= companion.chance) return [];
      // Both ends are possible. From 2 to 4 with a draw of 0.7 gives 2 + floor(2.1) = 4; a draw
      // stays below 1, so 5 can't occur.
      const count = companion.countMin + Math.floor(draw(0, 1) * (companion.countMax - companion.countMin + 1));
      return Array.from({ length: count }, (_, child): Candidate[] => {
        const angle = draw(child, 2) * 2 * Math.PI;
        // For radii 0.2 to 0.8, a draw of 0.5 and a parent scale of 1.5, the distance is 0.75.
        // Drawing the distance evenly makes companions denser towards the middle.
        const distance = lerp(companion.radiusPerScaleMin, companion.radiusPerScaleMax, draw(child, 3)) * parent.scale;
        const [xHex, yHex] = [parent.xHex + distance * Math.cos(angle), parent.yHex + distance * Math.sin(angle)];
        const anchor = groundUnder(land, xHex, yHex);
        const isSameGround = anchor?.cell.groundType === groundType && anchor.cell.groundHeight === parent.groundHeight;
        // A companion that lands badly is dropped and not drawn again, so fewer than `count` may
        // grow.
        if (!anchor?.isFree || !isSameGround) return [];
        const scale = lerp(config.scaleMin, config.scaleMax, draw(child, 4));
        const placed = {
          id: `${parent.id}:${companion.id}:${child}`,
          config,
          anchorKey: anchor.key,
          xHex,
          yHex,
          groundHeight: parent.groundHeight,
          scale,
          opacity: lerp(config.opacityMin, config.opacityMax, draw(child, 6)),
          rotationDeg: lerp(config.rotationMinDeg, config.rotationMaxDeg, draw(child, 7)),
          footprintRadiusHex: scale * rule.footprintRadiusPerScale,
        };
        return [{ rule, placed }];
      }).flat();
    });
}

/** The cells that show a part of the decoration. It doesn't continue over a step, onto another ground or under an object. */
function decorationFootprintCells(placed: PlacedDecoration, land: Land): string[] {
  const anchor = land.get(placed.anchorKey)!;
  const seen = new Set([anchor.key]);
  const queue = [anchor];
  const covered: string[] = [];
  // The queue grows while it is walked, spreading outwards from the anchor. Cells are marked as
  // seen when queued, so none is entered twice.
  for (const ground of queue) {
    const { key, q, r, cell, isFree } = ground;
    const isAlike = isFree && cell.groundType === anchor.cell.groundType && cell.groundHeight === placed.groundHeight;
    // A cell that fails isn't expanded, so what lies behind it can only be reached by a way round.
    if (!isAlike || !decorationOverlapsCell(placed, ground)) continue;
    covered.push(key);
    for (const hex of hexNeighbors(q, r)) {
      const next = land.get(hexKey(hex));
      if (!next || seen.has(next.key)) continue;
      seen.add(next.key);
      queue.push(next);
    }
  }
  return covered;
}

type Spread = Pick<PlacedDecoration, 'xHex' | 'yHex' | 'footprintRadiusHex'>;

/** Whether a circle on the plane touches a hex of size 1. */
export function decorationOverlapsCell(
  { xHex, yHex, footprintRadiusHex: radius }: Spread,
  cell: Pick<Ground, 'x' | 'y'>,
): boolean {
  const [x, y] = [xHex - cell.x, yHex - cell.y];
  // A cheap test with the bounding box, widened by the radius, spares most far cells the edge
  // distances.
  if (Math.abs(x) > 1 + radius || Math.abs(y) > halfHeight + radius) return false;
  // Symmetry folds the point into one quarter. The corner at (0.5, 0.866) gives 0.5 + 0.5 = 1,
  // exactly on the border. This test is needed because a small circle in the middle reaches no
  // edge.
  const isInside = Math.abs(y) <= halfHeight && Math.abs(x) + Math.abs(y) / Math.sqrt(3) <= 1;
  return isInside || hexCorners.some((corner, i) => distanceToEdge(x, y, corner, hexCorners[(i + 1) % 6]!) <= radius);
}

function distanceToEdge(x: number, y: number, a: { x: number; y: number }, b: { x: number; y: number }): number {
  const [edgeX, edgeY] = [b.x - a.x, b.y - a.y];
  // The position of the nearest point along the edge, from 0 at `a` to 1 at `b`. Clamping keeps it
  // on the edge: from (0, 0) to (2, 0), the point (3, 1) gives 1.5, cut to 1, and a distance of
  // 1.41.
  const along = clamp(((x - a.x) * edgeX + (y - a.y) * edgeY) / (edgeX ** 2 + edgeY ** 2), 0, 1);
  return Math.hypot(x - a.x - along * edgeX, y - a.y - along * edgeY);
}

/** A fraction in [0, 1) for a place, a seed and a purpose (`channel`). The ground's noise has a function of its own. */
export function decorationHash01(x: number, y: number, seed: number, channel: number): number {
  // `Math.imul` keeps products within 32 bits, where plain multiplication would lose low digits.
  // It also drops fractions, so places must be whole numbers to be told apart.
  let hash = seed ^ Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ Math.imul(channel, 83492791);
  hash = Math.imul(hash ^ (hash >>> 13), 1274126177);
  // The shift by 0 makes the hash unsigned; otherwise half of the results would be negative.
  // Dividing by 2 to the 32nd keeps it below 1.
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967296;
}

/** Mixes a text into a seed. */
export function decorationSeed(seed: number, text: string): number {
  let hash = seed | 0;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16777619);
  return hash;
}

/** The factor of the density at a point: 0 in a clearing, largest in the middle of a cluster. */
function decorationClusterMultiplier(x: number, y: number, rule: DecorationScatterRule, densitySeed: number): number {
  const [u, v] = [x / rule.clusterScaleHex, y / rule.clusterScaleHex];
  const [left, top] = [Math.floor(u), Math.floor(v)];
  // Noise on a lattice with a side of `clusterScaleHex`: each corner has a fixed value, and a
  // point blends the four around it. A larger scale makes broader clusters.
  const noiseAt = (dx: number, dy: number): number => decorationHash01(left + dx, top + dy, densitySeed, 0);
  const across = smoothstep(u - left);
  const noise = lerp(lerp(noiseAt(0, 0), noiseAt(1, 0), across), lerp(noiseAt(0, 1), noiseAt(1, 1), across), smoothstep(v - top));
  if (noise <= rule.clearingThreshold) return 0;
  // Stretches what lies above the threshold to 0 to 1. With threshold 0.4 and noise 0.7 the depth
  // is 0.5; power 2 makes it 0.25, and multipliers 0.5 and 2.5 give 1. The table keeps the
  // threshold below 1, so the divisor isn't zero.
  const depth = (noise - rule.clearingThreshold) / (1 - rule.clearingThreshold);
  return lerp(rule.sparseMultiplier, rule.denseMultiplier, depth ** rule.densityPower);
}
