import { type Field, flag, number, readTable, text } from '../../data/table/schema';
import type { TerrainRenderCell } from './cells';
import { facingEdge, hexCorners, type Point } from './hexGeometry';

/* The steps of the land: earth faces towards lower cells, a light rim above, a soft shadow at the foot. */

const colour = (fallback: string): Field<string> => ({
  read: (cell) => (/^#[0-9a-f]{6}$/i.test(cell ?? '') ? cell! : fallback),
});

const rows = readTable(
  'combat_cliff_faces',
  {
    groundType: text(),
    enabled: flag(),
    assetId: text(),
    assetPath: text(),
    redScale: number(1, { min: 0, max: 2 }),
    greenScale: number(1, { min: 0, max: 2 }),
    blueScale: number(1, { min: 0, max: 2 }),
    shadowAlpha: number(0, { min: 0, max: 0.6 }),
    rimColor: text('#b5a575'),
    rimAlpha: number(0, { min: 0, max: 1 }),
    /** In board units, but on the screen never less than `rimMinScreenPx`. */
    rimWidth: number(0, { min: 0, max: 3 }),
    rimMinScreenPx: number(0, { min: 0, max: 3 }),
    contactShadowColor: colour('#000000'),
    contactShadowAlpha: number(0, { min: 0, max: 0.6 }),
    contactShadowWidth: number(0, { min: 0, max: 24 }),
    contactShadowMinScreenPx: number(0, { min: 0, max: 8 }),
    /** Shown while the picture is missing. */
    fallbackColor: text('#776347'),
    textureSpanPx: number(128, { min: 1, max: 1024 }),
  },
  ['groundType', 'assetId', 'assetPath'],
);

export type CliffFaceConfig = (typeof rows)[number];

export const cliffFaceConfigs: ReadonlyMap<string, CliffFaceConfig> = new Map(
  rows.filter(({ enabled }) => enabled).map((config) => [config.groundType, config]),
);

/** The face hangs `drop` deep under the line from a to b, which is the cell's top edge made a little longer. */
export interface CliffFaceQuad {
  readonly ax: number;
  readonly ay: number;
  readonly bx: number;
  readonly by: number;
  readonly drop: number;
  /** Before it was lengthened. */
  readonly edgeLength: number;
}

/** Neighbouring faces overlap by this, so that no gap shows. */
const edgeOverlap = 1.6;
/** Plain faces never hang deeper than so many steps of the land. */
const cappedSteps = 2.35;

/** The face of a cell towards a neighbour; none towards one that isn't lower, and none on the far side, which the cell's own top hides. */
export function cliffFaceQuad(
  cell: Pick<TerrainRenderCell, 'x' | 'y' | 'topY'>,
  neighbour: Point,
  heightDiff: number,
  radius: number,
  yScale: number,
  unit: number,
  uncapped: boolean,
): CliffFaceQuad | null {
  if (heightDiff <= 0) return null;
  const edge = facingEdge({ x: neighbour.x - cell.x, y: neighbour.y - cell.y }, yScale);
  const [from, to] = edgeCorners(edge);
  if ((from.y + to.y) * 0.5 * yScale < -0.05) return null;
  const a = { x: cell.x + radius * from.x, y: cell.topY + radius * from.y * yScale };
  const b = { x: cell.x + radius * to.x, y: cell.topY + radius * to.y * yScale };
  const edgeLength = Math.hypot(b.x - a.x, b.y - a.y) || 1;
  const stretch = { x: ((b.x - a.x) / edgeLength) * edgeOverlap, y: ((b.y - a.y) / edgeLength) * edgeOverlap };
  // two more units reach over the edge of the lower top
  const depth = heightDiff * unit + 2;
  return {
    ax: a.x - stretch.x,
    ay: a.y - stretch.y,
    bx: b.x + stretch.x,
    by: b.y + stretch.y,
    drop: Math.max(unit, uncapped ? depth : Math.min(depth, unit * cappedSteps)),
    edgeLength,
  };
}

const edgeCorners = (edge: number): readonly [Point, Point] => [hexCorners[edge]!, hexCorners[(edge + 1) % 6]!];

/** Paints faces with an earth picture in the colours of each ground; the tinted copies last as long as the battle. */
export class CliffFaceRenderer {
  readonly #tinted = new Map<string, { readonly source: HTMLImageElement; readonly copy: CanvasImageSource }>();
  readonly #failed = new Set<string>();

  texture(picture: HTMLImageElement | undefined, config: CliffFaceConfig): CanvasImageSource | undefined {
    if (!picture) return undefined;
    const known = this.#tinted.get(config.groundType);
    if (known?.source === picture) return known.copy;
    if (this.#failed.has(config.groundType)) return picture;
    try {
      const copy = tint(picture, config);
      if (copy) this.#tinted.set(config.groundType, { source: picture, copy });
      return copy ?? picture;
    } catch {
      this.#failed.add(config.groundType);
      return picture;
    }
  }

  draw(
    context: CanvasRenderingContext2D,
    picture: HTMLImageElement | undefined,
    config: CliffFaceConfig,
    { ax, ay, bx, by, drop }: Omit<CliffFaceQuad, 'edgeLength'>,
  ): void {
    if (drop <= 0 || Math.abs(bx - ax) < 1e-4) return;
    const texture = this.texture(picture, config);
    context.save();
    // from here on the face is the unit square
    context.transform(bx - ax, by - ay, 0, drop, ax, ay);
    context.fillStyle = config.fallbackColor;
    context.fillRect(0, 0, 1, 1);
    if (texture) {
      context.beginPath();
      context.rect(0, 0, 1, 1);
      context.clip();
      const period = config.textureSpanPx;
      const span = period / Math.hypot(bx - ax, by - ay);
      const phase = (((ax % period) + period) % period) / period;
      for (let u = -phase * span; u < 1; u += span) context.drawImage(texture, u, 0, span, 1);
    }
    if (config.shadowAlpha > 0) {
      const shade = context.createLinearGradient(0, 0, 0, 1);
      shade.addColorStop(0, 'rgba(0,0,0,0)');
      shade.addColorStop(1, `rgba(0,0,0,${config.shadowAlpha})`);
      context.fillStyle = shade;
      context.fillRect(0, 0, 1, 1);
    }
    context.restore();
  }
}

function tint(picture: HTMLImageElement, { redScale, greenScale, blueScale }: CliffFaceConfig): CanvasImageSource | undefined {
  const canvas = document.createElement('canvas');
  canvas.width = picture.naturalWidth;
  canvas.height = picture.naturalHeight;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) return undefined;
  context.drawImage(picture, 0, 0);
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height);
  const { data } = pixels;
  if (data.length !== canvas.width * canvas.height * 4) return undefined;
  for (let i = 0; i < data.length; i += 4) {
    data[i]! *= redScale;
    data[i + 1]! *= greenScale;
    data[i + 2]! *= blueScale;
    data[i + 3] = 255;
  }
  context.putImageData(pixels, 0, 0);
  return canvas;
}

/** A band along the edge of a step: light on the higher cell, a shadow on the lower one. */
export interface CliffEdgeStrip {
  readonly neighborKey: string;
  readonly kind: 'rim' | 'shadow';
  readonly ax: number;
  readonly ay: number;
  readonly bx: number;
  readonly by: number;
  /** Into the cell that carries the strip. */
  readonly inwardX: number;
  readonly inwardY: number;
}

type StepCell = Pick<TerrainRenderCell, 'key' | 'x' | 'y' | 'topY' | 'groundHeight'>;

export function cliffEdgeStrip(cell: StepCell, neighbour: StepCell, radius: number, yScale: number): CliffEdgeStrip | null {
  if (cell.groundHeight === neighbour.groundHeight) return null;
  const towards = { x: neighbour.x - cell.x, y: neighbour.y - cell.y };
  const [from, to] = edgeCorners(facingEdge(towards, yScale));
  const kind = cell.groundHeight > neighbour.groundHeight ? 'rim' : 'shadow';
  // a higher neighbour in front stands over this cell: its shadow falls where its own top edge is drawn
  const lift = kind === 'shadow' && towards.y > 0 ? neighbour.topY - neighbour.y - (cell.topY - cell.y) : 0;
  const ax = cell.x + radius * from.x;
  const ay = cell.topY + radius * from.y * yScale + lift;
  const bx = cell.x + radius * to.x;
  const by = cell.topY + radius * to.y * yScale + lift;
  const length = Math.hypot(bx - ax, by - ay);
  if (length === 0) return null;
  const normal = { x: -(by - ay) / length, y: (bx - ax) / length };
  const sign = normal.x * towards.x + normal.y * towards.y > 0 ? -1 : 1;
  return { neighborKey: neighbour.key, kind, ax, ay, bx, by, inwardX: normal.x * sign, inwardY: normal.y * sign };
}

export function drawCliffEdgeStrip(
  context: CanvasRenderingContext2D,
  config: CliffFaceConfig,
  strip: CliffEdgeStrip,
  zoom: number,
): void {
  const isRim = strip.kind === 'rim';
  const alpha = isRim ? config.rimAlpha : config.contactShadowAlpha;
  const width = isRim ? config.rimWidth : config.contactShadowWidth;
  const color = isRim ? config.rimColor : config.contactShadowColor;
  const { ax, ay, bx, by, inwardX, inwardY } = strip;
  const length = Math.hypot(bx - ax, by - ay);
  if (alpha <= 0 || width <= 0 || length === 0) return;
  const band = Math.max(width, (isRim ? config.rimMinScreenPx : config.contactShadowMinScreenPx) / Math.max(0.01, zoom));
  const inward = { x: inwardX * band, y: inwardY * band };
  const along = { x: ((bx - ax) / length) * band, y: ((by - ay) / length) * band };
  const middle = { x: (ax + bx) / 2, y: (ay + by) / 2 };

  context.save();
  context.globalAlpha *= alpha;
  const fade = context.createLinearGradient(middle.x, middle.y, middle.x + inward.x, middle.y + inward.y);
  fade.addColorStop(0, color);
  fade.addColorStop(1, `${color}00`);
  const extra = isRim ? along : { x: 0, y: 0 };
  fillBand(context, fade, { x: ax - extra.x, y: ay - extra.y }, { x: bx + extra.x, y: by + extra.y }, inward);
  if (!isRim) {
    for (const [x, y, sign] of [
      [ax, ay, -1],
      [bx, by, 1],
    ] as const) {
      const cap = context.createRadialGradient(x, y, 0, x, y, band);
      cap.addColorStop(0, color);
      cap.addColorStop(1, `${color}00`);
      fillBand(context, cap, { x, y }, { x: x + along.x * sign, y: y + along.y * sign }, inward);
    }
  }
  context.restore();
}

function fillBand(context: CanvasRenderingContext2D, fill: CanvasGradient, a: Point, b: Point, inward: Point): void {
  context.fillStyle = fill;
  context.beginPath();
  context.moveTo(a.x, a.y);
  context.lineTo(b.x, b.y);
  context.lineTo(b.x + inward.x, b.y + inward.y);
  context.lineTo(a.x + inward.x, a.y + inward.y);
  context.closePath();
  context.fill();
}
