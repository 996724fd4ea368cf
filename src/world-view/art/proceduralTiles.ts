/*
 * Paints a tile of land from plain shapes. `paintProceduralTile` builds a `TileBrush`, covers the
 * tile with the colour of its ground and then hands the brush to the painter for the tile's type,
 * if there is one. Painters work in shares of the tile's side, which the brush turns into canvas
 * places, so one painter serves every zoom. Whatever looks random comes from `roll`, a hash of the
 * tile's place and a salt, so no shapes have to be stored between frames.
 */
import type { WorldTile } from '../../world/types';
import type { RoadConnections } from '../../world/gen/roadTiles';
import type { ScreenPoint } from '../mapFrame';
import { getTerrainPresentation } from '../surface/terrainPresentation';
import { tileHash } from './tileHash';

/* Tiles out of a few flat shapes, for land that has no picture. The same tile always looks the same. */

export interface TerrainColours {
  readonly base: string;
  /** Darker shapes. */
  readonly accent: string;
  /** Lighter ones. */
  readonly detail: string;
}

/**
 * Also used for a type that the palette doesn't list.
 */
const plains: TerrainColours = { base: '#c3b684', accent: '#a99c6a', detail: '#8f9a5c' };

/** The colours of the painted land; the minimap shows each type in its `base`. */
export const terrainPalette: ReadonlyMap<string, TerrainColours> = new Map([
  ['PLAINS', plains],
  ['FOREST', { base: '#99a56b', accent: '#5f7048', detail: '#7b8c57' }],
  ['MOUNTAIN', { base: '#8f9a85', accent: '#4f7a74', detail: '#7aa08f' }],
  ['CITY', { base: '#b59b72', accent: '#8b7355', detail: '#d2bb8b' }],
  ['ROAD', { base: '#dfc995', accent: '#b79e6a', detail: '#ecdcae' }],
  ['SWAMP', { base: '#86aca0', accent: '#6d9184', detail: '#a9c4b2' }],
  ['RUINS', { base: '#a39a86', accent: '#7d7566', detail: '#bdb49e' }],
  ['SNOW', { base: '#e6e2d3', accent: '#c9cbc4', detail: '#f3f0e6' }],
  ['DESERT', { base: '#dabb82', accent: '#b9965c', detail: '#e8cf9c' }],
]);

/** A brush for one tile: places and lengths are shares of the tile's side. */
class TileBrush {
  readonly tile: WorldTile;
  readonly colours: TerrainColours;
  readonly #context: CanvasRenderingContext2D;
  readonly #corner: ScreenPoint;
  readonly size: number;

  constructor(context: CanvasRenderingContext2D, tile: WorldTile, corner: ScreenPoint, size: number) {
    this.#context = context;
    this.tile = tile;
    this.#corner = corner;
    this.size = size;
    this.colours = terrainPalette.get(tile.type) ?? plains;
  }

  /** A random fraction, always the same for this tile and salt. */
  roll(salt: number): number {
    // Asking twice with one salt gives the same number twice, and changing a salt redraws that
    // feature on every tile.
    return tileHash(this.tile.x, this.tile.y, salt);
  }

  /** A length in pixels as a share of the tile's side. */
  px(pixels: number): number {
    // The drawing methods multiply by the side again, so the length stays fixed at every zoom: 2
    // pixels on a 40-pixel tile are 0.05, and 0.05 × 40 is 2.
    return pixels / this.size;
  }

  cover(color: string): void {
    const { x, y } = this.#corner;
    this.#context.fillStyle = color;
    // one pixel more, so that neighbours leave no gap
    this.#context.fillRect(x, y, this.size + 1, this.size + 1);
  }

  /**
   * Nothing is clipped: shares below 0 or above 1 land on the neighbouring tiles.
   */
  rect(color: string, x: number, y: number, width: number, height: number): void {
    this.#context.fillStyle = color;
    this.#context.fillRect(this.#x(x), this.#y(y), width * this.size, height * this.size);
  }

  ellipse(color: string, x: number, y: number, radiusX: number, radiusY = radiusX, turn = 0): void {
    this.#context.fillStyle = color;
    this.#context.beginPath();
    this.#context.ellipse(this.#x(x), this.#y(y), radiusX * this.size, radiusY * this.size, turn, 0, 2 * Math.PI);
    this.#context.fill();
  }

  triangle(color: string, ...corners: readonly (readonly [x: number, y: number])[]): void {
    this.#context.fillStyle = color;
    this.#trace(corners);
    this.#context.fill();
  }

  /**
   * `width` is in pixels, unlike the points, so strokes don't thicken with the zoom.
   */
  line(color: string, width: number, ...points: readonly (readonly [x: number, y: number])[]): void {
    this.#context.strokeStyle = color;
    this.#context.lineWidth = width;
    this.#trace(points);
    this.#context.stroke();
  }

  /** Curves: a starting point, then a control point and an end point for each. */
  bow(color: string, width: number, ...points: readonly (readonly [x: number, y: number])[]): void {
    // After the start the points must come in pairs; a lone control point at the end would fail on
    // its missing partner.
    const [start, ...rest] = points;
    this.#context.strokeStyle = color;
    this.#context.lineWidth = width;
    this.#trace([start!]);
    for (let i = 0; i < rest.length; i += 2) {
      const [control, end] = [rest[i]!, rest[i + 1]!];
      this.#context.quadraticCurveTo(this.#x(control[0]), this.#y(control[1]), this.#x(end[0]), this.#y(end[1]));
    }
    this.#context.stroke();
  }

  dashed(draw: () => void): void {
    // The pattern belongs to the context and outlives the stroke, so it is cleared afterwards, or
    // later lines would be dashed too.
    this.#context.setLineDash([3, 5]);
    draw();
    this.#context.setLineDash([]);
  }

  /**
   * On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
   * The path stays open: `fill` closes it by itself, but an outline must repeat its first point.
   */
  #trace(points: readonly (readonly [x: number, y: number])[]): void {
    this.#context.beginPath();
    for (const [x, y] of points) this.#context.lineTo(this.#x(x), this.#y(y));
  }

  #x(share: number): number {
    return this.#corner.x + share * this.size;
  }

  #y(share: number): number {
    return this.#corner.y + share * this.size;
  }
}

const times = (count: number, paint: (index: number) => void): void => {
  for (let index = 0; index < count; index++) paint(index);
};

type PaintTile = (brush: TileBrush, connections: RoadConnections | undefined) => void;

/**
 * Looked up by `tile.type`; a type without a painter shows bare ground. Later shapes cover earlier
 * ones, so a shadow has to be painted before what casts it.
 */
const painters: Readonly<Record<string, PaintTile>> = {
  PLAINS(brush) {
    // `roll` stays below 1, so there are 3 to 6 strokes: 0.1 makes 3, and 0.9 makes 3 + 3.
    times(3 + Math.floor(brush.roll(1) * 4), (i) => {
      const height = 0.08 + brush.roll(3 * i) * 0.06;
      brush.rect(brush.colours.detail, brush.roll(2 * i), brush.roll(2 * i + 1), brush.px(2), height);
    });
  },

  FOREST(brush) {
    const shade = brush.px(2);
    const isCold = brush.tile.environment?.climate === 'COLD';
    times(3 + Math.floor(brush.roll(10) * 3), (i) => {
      const x = 0.15 + brush.roll(4 * i) * 0.7;
      const y = 0.35 + brush.roll(4 * i + 1) * 0.45;
      const size = 0.12 + brush.roll(4 * i + 2) * 0.1;
      if (isCold) {
        const foot = y + 2.5 * size;
        // The tip is at x + size, and the trunk runs from x + 0.7 to x + 1.3 sizes, so it stands
        // centred under it.
        const crown = (off: number) => [
          [x + off, foot + off] as const,
          [x + size + off, y + off] as const,
          [x + 2 * size + off, foot + off] as const,
        ];
        brush.triangle('#1a2a14', ...crown(shade));
        brush.triangle('#2a4a2a', ...crown(0));
        brush.rect('#4a3a2a', x + 0.7 * size, foot, 0.6 * size, 0.8 * size);
        return;
      }
      const radius = 1.2 * size;
      brush.ellipse(brush.colours.accent, x + shade, y + shade, radius);
      brush.ellipse(brush.colours.detail, x, y, radius);
      brush.ellipse('#4d5f3f', x - 0.3 * radius, y - 0.3 * radius, 0.4 * radius);
    });
  },

  MOUNTAIN(brush) {
    const foot = 0.85;
    times(2 + Math.floor(brush.roll(20) * 2), (i) => {
      const left = 0.1 + brush.roll(5 * i) * 0.5;
      const summit = 0.15 + brush.roll(5 * i + 1) * 0.3;
      const width = 0.3 + brush.roll(5 * i + 2) * 0.25;
      brush.triangle(brush.colours.accent, [left, foot], [left + width / 2, summit], [left + width, foot]);
      // The lighter flank lies on the right: with left 0.2 and width 0.4 it runs from the summit
      // at 0.4 to the foot between 0.48 and 0.6.
      brush.triangle(brush.colours.detail, [left + width / 2, summit], [left + width, foot], [left + 0.7 * width, foot]);
    });
  },

  CITY(brush) {
    // The first corner is repeated, since `line` doesn't close its path.
    brush.line('#4a3a2a', 2, [0.1, 0.1], [0.9, 0.1], [0.9, 0.9], [0.1, 0.9], [0.1, 0.1]);
    times(3 + Math.floor(brush.roll(30) * 3), (i) => {
      const x = 0.15 + brush.roll(6 * i) * 0.55;
      const y = 0.3 + brush.roll(6 * i + 1) * 0.45;
      const width = 0.12 + brush.roll(6 * i + 2) * 0.1;
      const height = 0.15 + brush.roll(6 * i + 3) * 0.15;
      const eaves = brush.px(2);
      brush.rect(brush.colours.detail, x, y, width, height);
      brush.triangle('#5a4a3a', [x - eaves, y], [x + width / 2, y - 0.3 * height], [x + width + eaves, y]);
    });
    // Painted last so that no house hides it; its foot at 0.75 + 0.15 = 0.9 meets the lower wall.
    brush.rect('#3a2a1a', 0.4, 0.75, 0.2, 0.15);
  },

  ROAD(brush, connections) {
    const { base, accent } = terrainPalette.get('ROAD')!;
    // One end is enough: a road that only goes north still crosses the whole tile.
    const isVertical = Boolean(connections?.north || connections?.south);
    const isHorizontal = Boolean(connections?.east || connections?.west);
    // One pixel beyond the tile, as in `cover`, so that the strip doesn't break at the seam.
    const whole = 1 + brush.px(1);
    // A road without connections is drawn as a vertical one.
    if (isVertical || !isHorizontal) brush.rect(base, 0.2, 0, 0.6, whole);
    if (isHorizontal) brush.rect(base, 0, 0.2, whole, 0.6);
    // A crossing gets no ruts, which would run through each other.
    if (isVertical && isHorizontal) return;
    brush.dashed(() => {
      for (const rut of [0.35, 0.65])
        if (isHorizontal) brush.line(accent, 1, [0, rut], [1, rut]);
        else brush.line(accent, 1, [rut, 0], [rut, 1]);
    });
  },

  SWAMP(brush) {
    times(2 + Math.floor(brush.roll(40) * 3), (i) => {
      const x = 0.15 + brush.roll(7 * i) * 0.7;
      const y = 0.2 + brush.roll(7 * i + 1) * 0.6;
      const size = 0.08 + brush.roll(7 * i + 2) * 0.1;
      brush.ellipse('#1a2a2a', x, y, 1.5 * size, 0.8 * size);
      brush.ellipse('#3a5555', x - 0.3 * size, y - 0.2 * size, 0.4 * size, 0.2 * size);
    });
    times(5, (i) => {
      const x = 0.1 + brush.roll(8 * i + 50) * 0.8;
      const foot = 0.75;
      const height = 0.25 + brush.roll(8 * i + 52) * 0.15;
      // Tip and bend stray by pixels, not shares: a roll of 0.75 moves the tip one pixel to the
      // right, (0.75 - 0.5) × 4.
      const tipX = x + brush.px((brush.roll(8 * i + 53) - 0.5) * 4);
      const bend = x + brush.px((brush.roll(8 * i + 51) - 0.5) * 6);
      brush.bow('#5a6a4a', 1.5, [x, foot], [bend, foot - 0.6 * height], [tipX, foot - height]);
      brush.ellipse('#8a7a5a', tipX, foot - height - brush.px(2), brush.px(2), brush.px(4));
    });
    if (brush.roll(45) > 0.6) brush.rect('rgba(180, 200, 180, 0.15)', 0, 0.3, 1, 0.4);
  },

  RUINS(brush) {
    // Hides the ground colour that was laid just before.
    brush.cover('#4a5a3a');
    const shade = brush.px(2);
    times(3 + Math.floor(brush.roll(60) * 3), (i) => {
      const x = 0.1 + brush.roll(9 * i) * 0.7;
      const y = 0.3 + brush.roll(9 * i + 1) * 0.5;
      const width = 0.12 + brush.roll(9 * i + 2) * 0.1;
      const height = 0.15 + brush.roll(9 * i + 3) * 0.2;
      brush.rect('#2a2a2a', x + shade, y + shade, width, height);
      brush.rect(i % 2 === 0 ? '#5a5a5a' : '#6a6a5a', x, y, width, height);
      brush.line('#3a3a3a', 0.5, [x + 0.3 * width, y], [x + 0.5 * width, y + height]);
    });
    if (brush.roll(65) > 0.5) {
      brush.ellipse('#7a7a7a', 0.2, 0.6, 0.2, 0.06, 0.3);
      brush.ellipse('#5a5a5a', 0.05, 0.58, 0.05);
    }
    times(3, (i) => brush.rect('#5a6a4a', brush.roll(12 * i + 70), 0.7 + brush.roll(12 * i + 71) * 0.25, shade, 0.1));
  },

  SNOW(brush) {
    const shade = brush.px(2);
    times(3 + Math.floor(brush.roll(70) * 2), (i) => {
      const x = brush.roll(10 * i) * 0.8;
      const y = 0.4 + brush.roll(10 * i + 1) * 0.5;
      const size = 0.15 + brush.roll(10 * i + 2) * 0.1;
      brush.ellipse(brush.colours.accent, x + shade, y + shade, 1.3 * size, 0.5 * size);
      brush.ellipse(brush.colours.detail, x, y, 1.3 * size, 0.5 * size);
    });
    // About three tiles in ten go on to get the two strokes below.
    if (brush.roll(75) <= 0.7) return;
    brush.line('#5a4a3a', 2, [0.5, 0.9], [0.5, 0.5]);
    brush.line('#5a4a3a', 2, [0.4, 0.6], [0.6, 0.55]);
  },

  DESERT(brush) {
    times(4, (i) => {
      // The step of 0.22 exceeds the largest stray of 0.15, so the four lines keep their order:
      // the first stays short of 0.35, and the second begins at 0.42.
      const y = 0.2 + 0.22 * i + brush.roll(11 * i) * 0.15;
      // The middle point lies halfway between the two control points, so the curves join without a
      // kink.
      brush.bow(brush.colours.accent, 1.5, [0, y], [0.25, y - 0.08], [0.5, y], [0.75, y + 0.08], [1, y]);
    });
    if (brush.roll(80) > 0.85) {
      const x = 0.3 + brush.roll(81) * 0.4;
      // Widths are in pixels, heights in shares: the stem runs from x - 2 to x + 2 pixels, and the
      // arms touch it on either side.
      const [two, four, six] = [brush.px(2), brush.px(4), brush.px(6)];
      brush.rect('#5a6a3a', x - two, 0.35, four, 0.2);
      brush.rect('#5a6a3a', x - six, 0.42, four, 0.1);
      brush.rect('#5a6a3a', x + two, 0.4, four, 0.08);
    } else if (brush.roll(82) > 0.9) brush.ellipse('#e8e0d0', 0.5, 0.6, 0.06);
  },
};

/** With its north-west corner at `corner`. */
export function paintProceduralTile(
  context: CanvasRenderingContext2D,
  tile: WorldTile,
  corner: ScreenPoint,
  tileSize: number,
  connections?: RoadConnections,
): void {
  const brush = new TileBrush(context, tile, corner, tileSize);
  // The cover takes the colour of `baseType`, while the shapes on it use those of the tile's own
  // type. A base that the palette doesn't list falls back to the tile's own colours.
  const ground = terrainPalette.get(getTerrainPresentation(tile).baseType) ?? brush.colours;
  brush.cover(ground.base);
  painters[tile.type]?.(brush, connections);
}
