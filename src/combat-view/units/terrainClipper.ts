import type { Point } from '../board/hexGeometry';
import type { PawnBox, PawnPoint } from './pawnBox';

/*
 * Units are elements over the board's canvas, so a hill in front of a unit would lie under it. Here the parts of a pawn that nearer
 * and higher land covers are cut away.
 */

/** A raised cell as it is seen: its top, and the faces that fall from it towards lower neighbours. */
export interface ClipCell {
  readonly key: string;
  readonly y: number;
  readonly topY: number;
  readonly top: Polygon;
  readonly faces: readonly ClipFace[];
}

export interface ClipFace {
  readonly ax: number;
  readonly ay: number;
  readonly bx: number;
  readonly by: number;
  readonly drop: number;
}

export type Polygon = readonly Point[];

export interface Bounds {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

/** A convex polygon whose inside lies on the positive side of every edge. */
interface Cutter {
  readonly polygon: Polygon;
  readonly rect: Bounds;
}

interface Entry {
  readonly cell: ClipCell;
  readonly cutters: readonly Cutter[];
  readonly rect: Bounds;
}

const epsilon = 1e-7;

export const noClip = 'none';
export const clipAll = 'inset(100%)';

export class PawnTerrainClipper {
  readonly #columnWidth: number;
  /** A pawn is only tested against the cells of the columns that it touches. */
  readonly #columns = new Map<number, Entry[]>();

  constructor(cells: Iterable<ClipCell>, columnWidth: number) {
    this.#columnWidth = columnWidth;
    for (const cell of cells) this.#add(cell);
  }

  #add(cell: ClipCell): void {
    const cutters = [cell.top, ...cell.faces.map(outlineOf)].map(normalizePolygon);
    const rect = polygonBounds(cutters.flatMap(({ polygon }) => polygon));
    const last = this.#columnOf(rect.right);
    for (let column = this.#columnOf(rect.left); column <= last; column++) {
      const entries = this.#columns.get(column);
      if (entries) entries.push({ cell, cutters, rect });
      else this.#columns.set(column, [{ cell, cutters, rect }]);
    }
  }

  readonly #columnOf = (x: number): number => Math.floor(x / this.#columnWidth);

  /**
   * A CSS clip path in the pixels of the pawn's own box. `drawn` is the part of the board that its picture fills; around it there
   * is room to lunge and to float.
   */
  getClipPath(place: PawnPoint, box: PawnBox, drawn: Bounds, explored: ReadonlySet<string>): string {
    const room = box.width;
    const whole: readonly Polygon[] = [
      [
        { x: drawn.left - room, y: drawn.top - room },
        { x: drawn.right + room, y: drawn.top - room },
        { x: drawn.right + room, y: drawn.bottom + room },
        { x: drawn.left - room, y: drawn.bottom + room },
      ],
    ];
    let pieces = whole;
    for (const cutter of this.#covering(place, drawn, explored)) pieces = cut(pieces, cutter);
    if (pieces === whole) return noClip;
    const left = place.x - box.width / 2;
    const top = place.y + box.offsetY - box.height;
    return pieces.length === 0 ? clipAll : `path("${pieces.map((piece) => outlineText(piece, left, top)).join(' ')}")`;
  }

  /** The pieces of land that cover the picture: those of cells that are nearer to the viewer than the pawn's feet, and higher. */
  #covering({ y, groundY }: PawnPoint, drawn: Bounds, explored: ReadonlySet<string>): ReadonlySet<Cutter> {
    const covering = new Set<Cutter>();
    const lift = groundY - y;
    const last = this.#columnOf(drawn.right);
    for (let column = this.#columnOf(drawn.left); column <= last; column++) {
      for (const { cell, cutters, rect } of this.#columns.get(column) ?? []) {
        const isNearer = cell.y > groundY + epsilon;
        const isHigher = cell.y - cell.topY > lift + epsilon;
        if (!isNearer || !isHigher || !boundsOverlap(drawn, rect) || !explored.has(cell.key)) continue;
        for (const cutter of cutters) if (boundsOverlap(drawn, cutter.rect)) covering.add(cutter);
      }
    }
    return covering;
  }
}

/** The very same list when the cutter touches none of the pieces. */
function cut(pieces: readonly Polygon[], cutter: Cutter): readonly Polygon[] {
  const rest = pieces.map((piece) => subtractPolygon(piece, cutter));
  return rest.every((parts, index) => parts.length === 1 && parts[0] === pieces[index]) ? pieces : rest.flat();
}

const outlineOf = ({ ax, ay, bx, by, drop }: ClipFace): Polygon => [
  { x: ax, y: ay },
  { x: bx, y: by },
  { x: bx, y: by + drop },
  { x: ax, y: ay + drop },
];

const inPixels = (value: number): number => Math.round(value * 1000) / 1000;

const outlineText = (polygon: Polygon, left: number, top: number): string =>
  `M${polygon.map(({ x, y }) => `${inPixels(x - left)} ${inPixels(y - top)}`).join(' L')} Z`;

function polygonBounds(points: Polygon): Bounds {
  let [left, right, top, bottom] = [Infinity, -Infinity, Infinity, -Infinity];
  for (const { x, y } of points) {
    left = Math.min(left, x);
    right = Math.max(right, x);
    top = Math.min(top, y);
    bottom = Math.max(bottom, y);
  }
  return { left, right, top, bottom };
}

const boundsOverlap = (a: Bounds, b: Bounds): boolean =>
  a.left < b.right && a.right > b.left && a.top < b.bottom && a.bottom > b.top;

function signedArea(polygon: Polygon): number {
  let sum = 0;
  for (const [index, { x, y }] of polygon.entries()) {
    const next = polygon[(index + 1) % polygon.length]!;
    sum += x * next.y - next.x * y;
  }
  return sum / 2;
}

export function normalizePolygon(points: Polygon): Cutter {
  return { polygon: signedArea(points) < 0 ? points.toReversed() : points, rect: polygonBounds(points) };
}

const isUsable = (polygon: Polygon): boolean => polygon.length >= 3 && Math.abs(signedArea(polygon)) > epsilon;

/** The part of a polygon on one side of the line through a and b: 1 for the inner side, -1 for the outer one. */
function keepSide(polygon: Polygon, a: Point, b: Point, side: 1 | -1): Polygon {
  const sideOf = (point: Point): number => side * ((b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x));
  const kept: Point[] = [];
  for (const [index, point] of polygon.entries()) {
    const next = polygon[(index + 1) % polygon.length]!;
    const [here, there] = [sideOf(point), sideOf(next)];
    if (here >= 0) kept.push(point);
    if (here >= 0 === there >= 0) continue;
    const share = here / (here - there);
    kept.push({ x: point.x + (next.x - point.x) * share, y: point.y + (next.y - point.y) * share });
  }
  return kept;
}

/** What is left of the subject outside the cutter: the subject itself, alone, when they don't meet. */
export function subtractPolygon(subject: Polygon, { polygon: cutter, rect }: Cutter): readonly Polygon[] {
  if (!boundsOverlap(polygonBounds(subject), rect)) return [subject];
  const outside: Polygon[] = [];
  let rest = subject;
  for (const [index, a] of cutter.entries()) {
    const b = cutter[(index + 1) % cutter.length]!;
    const cutOff = keepSide(rest, a, b, -1);
    if (isUsable(cutOff)) outside.push(cutOff);
    rest = keepSide(rest, a, b, 1);
    if (!isUsable(rest)) return [subject];
  }
  return outside;
}
