/*
 * Loads the real pictures of gear, hair, heads and monsters, measures where their ink lies on the
 * pawn's canvas, and compares that with the cuts that figures and portraits are painted from. A
 * new picture or a changed placement that would lose an edge in a painting fails here, and the
 * failure lists the asset paths or part ids concerned.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { armorTemplates, helmetTemplates, shieldTemplates, weaponTemplates } from '../../data/items/catalogue';
import { equipmentVisualLayers } from '../../data/equipmentSprites';
import { hairPartPool, headNeckPartPool, monsterPartByAiConfig } from '../../data/pawnParts';
import type { PawnPlacement } from '../../data/pawnPlacement';
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { partLayerById } from './pawnLayers';
import { figurePainting, portraitPainting } from './pawnPaintings';

type Placed = PawnPlacement & { readonly assetPath: string };
type Box = readonly [left: number, top: number, right: number, bottom: number];

const side = 64;

/** What is visible of a picture, in shares of the pawn's canvas. */
async function inkOf({ assetPath, offsetX, offsetY, scale }: Placed): Promise<Box> {
  const context = createCanvas(side, side).getContext('2d');
  context.drawImage(await loadImage(`public${assetPath}`), 0, 0, side, side);
  const { data } = context.getImageData(0, 0, side, side);
  const inked = Array.from({ length: side * side }, (_, place) => place).filter((place) => data[place * 4 + 3]! > 60);
  const [columns, rows] = [inked.map((place) => place % side), inked.map((place) => Math.floor(place / side))];
  // Scales about the middle of the canvas and then shifts: cell 0 at scale 0.5 and offset 0 lands
  // on 0.25, cell 64 on 0.75. The far edges therefore need the last inked cell plus one.
  const on = (cell: number, offset: number): number => 0.5 + offset / 512 + (cell / side - 0.5) * scale;
  return [
    on(Math.min(...columns), offsetX),
    on(Math.min(...rows), offsetY),
    on(Math.max(...columns) + 1, offsetX),
    on(Math.max(...rows) + 1, offsetY),
  ];
}

const worn = (slot: string, templates: readonly { readonly id: string }[]): Placed[] =>
  templates.flatMap((template) => equipmentVisualLayers(instanceFromTemplate(template as never, template.id), slot));

test('a painted figure keeps its whole weapon, a portrait its whole hair', async () => {
  const headgear = [...headNeckPartPool, ...hairPartPool, ...worn('helmet', helmetTemplates)];
  const gear = [...worn('mainHand', weaponTemplates), ...worn('offHand', shieldTemplates), ...worn('armor', armorTemplates)];
  const [figure, face] = [figurePainting([]).cut, portraitPainting([]).cut];
  const cutOff: string[] = [];
  // Pictures shared by several templates are measured once. Headgear comes last because a later
  // entry replaces an earlier one in the map, and `includes` below finds headgear by identity.
  for (const picture of new Map([...gear, ...headgear].map((each) => [each.assetPath, each])).values()) {
    const [left, top, right, bottom] = await inkOf(picture);
    const isWhole =
      left >= figure.left && top >= figure.top && right <= figure.left + figure.side && bottom <= figure.top + figure.side;
    const isHeadgear = headgear.includes(picture as never);
    // The bottom isn't compared, since a portrait ends at the collar and long hair may hang below
    // it.
    const isFaceWhole = !isHeadgear || (left >= face.left && top >= face.top && right <= face.left + face.side);
    if (!isWhole || !isFaceWhole) cutOff.push(picture.assetPath);
  }
  expect(cutOff).toEqual([]);
});

test('the head of every monster is in its portrait, and all of it in its figure', async () => {
  const beheaded: string[] = [];
  for (const partId of monsterPartByAiConfig.values()) {
    const layer = partLayerById(partId)!;
    const [left, top, right, bottom] = await inkOf(layer);
    const [figure, face] = [figurePainting([layer]).cut, portraitPainting([layer]).cut];
    const isWhole =
      left >= figure.left && top >= figure.top && right <= figure.left + figure.side && bottom <= figure.top + figure.side;
    // The top of a `head` cut is 0.48 × scale above the picture's middle, so the upper two of the
    // 64 rows must be empty. Its right edge is that of the picture itself, and 0.01 allows for
    // rounding. Left and bottom may be cut off.
    if (!isWhole || top < face.top || right > face.left + face.side + 0.01) beheaded.push(partId);
  }
  expect(beheaded).toEqual([]);
});
