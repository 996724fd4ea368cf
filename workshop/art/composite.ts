/*
 * Builds a pawn from layered pictures and paints it on a canvas. `dressed` turns picture paths
 * into layers, `drawPawn` loads them through the cache behind `image` and paints them from the
 * lowest `zIndex` to the highest, and `canvasWith` gives callers a filled canvas to paint on.
 * Sizes and offsets in a fit are measured on a canvas of 512 units, whatever its width in pixels.
 * `visibleBox` works on a single picture and reads its alpha.
 */
import { createCanvas, loadImage, type Canvas, type Image, type SKRSContext2D } from '@napi-rs/canvas';
import { publicFile } from './files';
import type { Box } from './kit';
import { fits, isBowFit, type Fit } from './pawn';
import type { PictureTable } from './pictures';

export interface Layer {
  path: string;
  fit: Fit;
}

/**
 * Promises are kept here instead of finished pictures, so layers that ask for the same path while
 * it is still loading share one load.
 */
const images = new Map<string, Promise<Image>>();
export function image(path: string): Promise<Image> {
  const known = images.get(path) ?? loadImage(publicFile(path));
  images.set(path, known);
  return known;
}

/** Draws a pawn as the game does. (x, y) is the middle of its canvas, which is `side` pixels wide. */
export async function drawPawn(g: SKRSContext2D, layers: Layer[], x: number, y: number, side: number): Promise<void> {
  const unit = side / 512;
  const loaded = await Promise.all(layers.map(async (layer) => ({ ...layer, picture: await image(layer.path) })));
  g.imageSmoothingQuality = 'high';
  for (const { picture, fit } of loaded.sort((a, b) => a.fit.zIndex - b.fit.zIndex)) {
    // The longer side is fitted to 512 units and the proportions are kept. A picture of 1024 by
    // 512 gets 0.5; at scale 1 and a side of 144 it is drawn 144 by 72 pixels.
    const contain = 512 / Math.max(picture.width, picture.height);
    const [w, h] = [picture.width * contain * fit.scale * unit, picture.height * contain * fit.scale * unit];
    g.drawImage(picture, x + fit.offsetX * unit - w / 2, y + fit.offsetY * unit - h / 2, w, h);
  }
}

/** The box of a picture in which anything can be seen. */
export function visibleBox(picture: Image | Canvas): Box {
  const { width, height } = picture;
  const g = createCanvas(width, height).getContext('2d');
  g.drawImage(picture, 0, 0);
  const { data } = g.getImageData(0, 0, width, height);
  // The box starts inside out, so the first visible pixel sets all four edges. If nothing is
  // visible it is returned that way, with left at the full width and right at 0.
  const box = { left: width, top: height, right: 0, bottom: 0 };
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      // Alpha is the fourth byte of each pixel. Anything under 40 of 255 counts as empty, so a
      // faint haze does not widen the box.
      if (data[(y * width + x) * 4 + 3] < 40) continue;
      box.left = Math.min(box.left, x);
      box.top = Math.min(box.top, y);
      // Right and bottom lie one past the last visible pixel, so right minus left is the width.
      box.right = Math.max(box.right, x + 1);
      box.bottom = Math.max(box.bottom, y + 1);
    }
  return box;
}

const folder = 'assets/combat-pawns/three-kingdoms-v1';
/** The bare man who wears what is to be shown. */
const model: Layer[] = [
  { path: `${folder}/tk_pawn_base_player.png`, fit: fits.ownRing },
  { path: `${folder}/tk_body_base_lean.png`, fit: fits.body },
  { path: `${folder}/head_neck/tk_head_neck_young.png`, fit: fits.head },
  { path: `${folder}/tk_hair_compact_topknot.png`, fit: fits.hair },
];

/** The layers of the model man wearing these pictures, or of a monster on its ring. A picture replaces the man's own in its slot. */
export function dressed(paths: readonly string[], pictures: PictureTable): Layer[] {
  const own = paths.flatMap((path) => {
    const fit = pictures[path]?.sprite?.fit;
    return fit ? [{ path, fit }] : [];
  });
  // Slots decide what gives way: a helmet in a slot the model does not use removes nothing by
  // itself, but its `hideParts` list can still take away the hair, say.
  const slots = new Set(own.map((layer) => layer.fit.slot));
  const hidden = new Set(paths.flatMap((path) => pictures[path]?.sprite?.hideParts?.split(',') ?? []));
  const isMonster = [...slots].some((slot) => slot.startsWith('monster'));
  // A monster keeps nothing of the man but the `pawn_base` layer, and loses that too if it brings
  // or hides that slot.
  const under = model.filter(
    ({ fit }) => !slots.has(fit.slot) && !hidden.has(fit.slot) && (!isMonster || fit.slot === 'pawn_base'),
  );
  // Whatever is held in the main hand brings a fist along, with another picture and fit for a bow.
  const fist = own.flatMap(({ fit }) => {
    if (fit.slot !== 'mainHand') return [];
    const isBow = isBowFit(fit);
    return [{ path: `${folder}/${isBow ? 'fist_bow' : 'fist'}.png`, fit: isBow ? fits.bowFist : fits.fist }];
  });
  // Hiding is applied once more here because `under` was already filtered, but the worn pictures
  // and the fists were not.
  return [...under, ...own, ...fist].filter(({ fit }) => !hidden.has(fit.slot));
}

export const canvasWith = (width: number, height: number, hex = '#74865a') => {
  const canvas = createCanvas(width, height);
  const g = canvas.getContext('2d');
  g.fillStyle = hex;
  g.fillRect(0, 0, width, height);
  g.imageSmoothingQuality = 'high';
  return { canvas, g };
};
