import { hexKey } from '../../combat/rules/hex';
import { remembered } from '../../data/remember';
import { uiConfig } from '../../data/uiConfig';
import type { BoardFrame } from './frame';
import { drawnHexRadius as R, hexRadius, hexToPixel, hexYScale, pixelToAxial, type Point } from './hexGeometry';
import { shade } from './shade';

/* Things near unexplored land are darkened like the ground under them. */

/** The colour of unexplored land and of everything outside the field; with `alpha`, for darkening other things. */
export const dark = (alpha = 1): string => shade(uiConfig.combatFogUnexploredColor, 1, alpha);

/** The darkness at a distance from the middle of an unexplored hex, in radii of a hex. */
export const dusk: readonly (readonly [distance: number, darkness: number])[] = [
  [0.92, 1],
  [1.2, 0.68],
  [1.55, 0.28],
  [2, 0],
];

function duskAt(distance: number): number {
  const next = dusk.findIndex(([farther]) => distance < farther);
  if (next <= 0) return next === 0 ? 1 : 0;
  const [[from, dark], [to, light]] = [dusk[next - 1]!, dusk[next]!];
  return dark + ((light - dark) * (distance - from)) / (to - from);
}

/** The darkness at a point on flat ground, from 0 to 1. */
export function darknessAt(explored: ReadonlySet<string>, { x, y }: Point): number {
  const here = pixelToAxial({ x, y }, hexRadius, hexYScale);
  let light = 1;
  for (let dq = -2; dq <= 2; dq++) {
    for (let dr = Math.max(-2, -dq - 2); dr <= Math.min(2, -dq + 2); dr++) {
      const hex = { q: here.q + dq, r: here.r + dr };
      if (explored.has(hexKey(hex))) continue;
      const place = hexToPixel(hex);
      light *= 1 - duskAt(Math.hypot(place.x - x, (place.y - y) / hexYScale) / R);
    }
  }
  return 1 - light;
}

const darknessByCell = remembered((_explored: ReadonlySet<string>) => new Map<string, number>());

/** The same for the middle of a cell. It is remembered, because every frame may ask for it. */
export function darknessOf(explored: ReadonlySet<string>, cell: Point & { readonly key: string }): number {
  const known = darknessByCell(explored);
  let darkness = known.get(cell.key);
  if (darkness === undefined) known.set(cell.key, (darkness = darknessAt(explored, cell)));
  return darkness;
}

/** A thing's left end and width, and the `y` of the ground that it stands on. */
export interface Standing {
  readonly key: string;
  readonly left: number;
  readonly width: number;
  readonly y: number;
  /** Frames side by side in its picture. */
  readonly columns?: number;
}

/** The darkness is taken at these shares of a thing's width. */
const shares = [0, 0.2, 0.4, 0.6, 0.8, 1];
const shadesByThing = remembered((_explored: ReadonlySet<string>) => new Map<string, readonly number[]>());

function shadesOn(explored: ReadonlySet<string>, { key, left, width, y }: Standing): readonly number[] {
  const known = shadesByThing(explored);
  let shades = known.get(key);
  if (!shades) known.set(key, (shades = shares.map((share) => darknessAt(explored, { x: left + share * width, y }))));
  return shades;
}

/** A darkened copy of a thing's picture. It is painted again only when the darkness around the thing changes. */
export interface DimmedPicture {
  readonly of: HTMLImageElement;
  readonly shades: string;
  readonly canvas: HTMLCanvasElement;
}

export function dimmed({ explored, art }: BoardFrame, picture: HTMLImageElement, thing: Standing): CanvasImageSource {
  const shades = shadesOn(explored, thing);
  if (shades.every((shade) => shade < 0.02)) return picture;
  const look = shades.map((shade) => shade.toFixed(2)).join();
  const known = art.dimmed.get(thing.key);
  if (known?.of === picture && known.shades === look) return known.canvas;
  const canvas = known?.canvas ?? document.createElement('canvas');
  const { naturalWidth: width, naturalHeight: height } = picture;
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) return picture;
  context.drawImage(picture, 0, 0);
  const frameWidth = width / (thing.columns ?? 1);
  const gradient = context.createLinearGradient(0, 0, frameWidth, 0);
  for (const [index, shade] of shades.entries()) gradient.addColorStop(shares[index]!, dark(shade));
  context.globalCompositeOperation = 'source-atop';
  context.fillStyle = gradient;
  for (let left = 0; left < width; left += frameWidth, context.translate(frameWidth, 0))
    context.fillRect(0, 0, frameWidth, height);
  art.dimmed.set(thing.key, { of: picture, shades: look, canvas });
  return canvas;
}
