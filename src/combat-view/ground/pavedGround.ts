import { hexRadius } from '../board/hexGeometry';
import type { GroundSurface } from './surfaceCache';

/** How many hexes, centre to corner, one picture of paving spans. */
const spanHex = 3;

/** The opposite edges of these pictures fit together, so they needn't be mirrored. */
const seamless: ReadonlySet<string> = new Set(['CITY_STREET', 'WALL_WALK']);

/**
 * Paved ground: one picture, repeated over the whole board, and mirrored every second time where it would show a seam. It costs little
 * memory, and stays as sharp as its picture.
 */
export class PavedGround implements GroundSurface {
  readonly #pictureOf: () => HTMLImageElement | undefined;
  readonly #isSeamless: boolean;
  #slabs: Slabs | undefined;

  constructor(id: string, pictureOf: () => HTMLImageElement | undefined) {
    this.#isSeamless = seamless.has(id);
    this.#pictureOf = pictureOf;
  }

  get pixelsPerHex(): number {
    return this.#slabs ? hexRadius / this.#slabs.scale : 1;
  }

  prepareRegion(): boolean {
    const picture = this.#slabs ? undefined : this.#pictureOf();
    if (picture) this.#slabs = this.#isSeamless ? lay(picture, picture) : layMirrored(picture);
    return this.#slabs !== undefined;
  }

  draw(context: CanvasRenderingContext2D, x: number, y: number, topY: number, yScale: number): boolean {
    if (!this.prepareRegion()) return false;
    const { pattern, scale } = this.#slabs!;
    // on a raised cell the pattern lies as much higher as the cell
    pattern.setTransform(new DOMMatrix([scale, 0, 0, scale * yScale, 0, topY - y]));
    context.fillStyle = pattern;
    context.fillRect(x - hexRadius - 1, topY - hexRadius * yScale, 2 * hexRadius + 2, 2 * hexRadius * yScale);
    return true;
  }
}

interface Slabs {
  readonly pattern: CanvasPattern;
  readonly scale: number;
}

function lay(slabs: CanvasImageSource, { naturalWidth }: HTMLImageElement): Slabs | undefined {
  const pattern = document.createElement('canvas').getContext('2d')?.createPattern(slabs, 'repeat');
  return pattern ? { pattern, scale: (spanHex * hexRadius) / naturalWidth } : undefined;
}

function layMirrored(picture: HTMLImageElement): Slabs | undefined {
  const { naturalWidth: width, naturalHeight: height } = picture;
  const canvas = document.createElement('canvas');
  canvas.width = 2 * width;
  canvas.height = 2 * height;
  const context = canvas.getContext('2d');
  if (!context) return undefined;
  for (const [across, down] of [
    [1, 1],
    [-1, 1],
    [1, -1],
    [-1, -1],
  ] as const) {
    context.setTransform(across, 0, 0, down, across < 0 ? 2 * width : 0, down < 0 ? 2 * height : 0);
    context.drawImage(picture, 0, 0);
  }
  return lay(canvas, picture);
}
