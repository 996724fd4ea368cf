import { hexRadius } from '../board/hexGeometry';
import type { GroundSurface } from './surfaceCache';

/** How many hexes, centre to corner, one picture of paving spans. */
const spanHex = 3;

/**
 * Ground made by men: one picture, laid side by side over the whole board and mirrored every second time, so that neither a hex nor a
 * seam shows. It costs no memory, and stays as sharp as its picture.
 */
export class PavedGround implements GroundSurface {
  readonly #pictureOf: () => HTMLImageElement | undefined;
  #slabs: { readonly pattern: CanvasPattern; readonly scale: number } | undefined;

  constructor(pictureOf: () => HTMLImageElement | undefined) {
    this.#pictureOf = pictureOf;
  }

  get pixelsPerHex(): number {
    return this.#slabs ? hexRadius / this.#slabs.scale : 1;
  }

  prepareRegion(): boolean {
    const picture = this.#slabs ? undefined : this.#pictureOf();
    if (picture) this.#slabs = layMirrored(picture);
    return this.#slabs !== undefined;
  }

  draw(context: CanvasRenderingContext2D, x: number, y: number, topY: number, yScale: number): boolean {
    if (!this.prepareRegion()) return false;
    const { pattern, scale } = this.#slabs!;
    // a raised street carries its paving up with it
    pattern.setTransform(new DOMMatrix([scale, 0, 0, scale * yScale, 0, topY - y]));
    context.fillStyle = pattern;
    context.fillRect(x - hexRadius - 1, topY - hexRadius * yScale, 2 * hexRadius + 2, 2 * hexRadius * yScale);
    return true;
  }
}

function layMirrored(picture: HTMLImageElement): { readonly pattern: CanvasPattern; readonly scale: number } | undefined {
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
  const pattern = context.createPattern(canvas, 'repeat');
  return pattern ? { pattern, scale: (spanHex * hexRadius) / width } : undefined;
}
