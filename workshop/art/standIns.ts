/*
 * Draws simple pictures from flat shapes, most of them outlined in ink. A factory takes a colour,
 * and often a fit or measures, and returns the painter; nothing is drawn until that painter gets
 * its page. Painters for things worn or held call worn or held before they draw. Those that write
 * on the picture go through write, which asks letterFont for the font and so registers it on first
 * use.
 */
import { GlobalFonts } from '@napi-rs/canvas';
import { existsSync, readdirSync } from 'node:fs';
import { C, alpha, curve, line, oval, path2d, readPoints, rect, type Painting, type Points, type Shape } from './kit';
import { HEAD, TORSO, fits, held, worn, type Fit } from './pawn';
import type { StandIn } from './pictures';

/* Plain, readable pictures of the right size, place and colour: the game runs complete before its art is painted. */

const LETTERS = 'Workshop Letters';
/**
 * The closing slash matters, because letterFont appends bare file names to this string.
 */
const fontFolder = new URL('../../node_modules/@fontsource-variable/noto-serif-sc/files/', import.meta.url).pathname;

/** The game's own letters for programs that write on a picture. `fontVariationSettings` says how bold: '"wght" 700'. */
export function letterFont(): string {
  // Registers the files once under one family name; later calls find the name and skip the folder.
  // If the folder does not exist, the text falls back to serif.
  if (!GlobalFonts.has(LETTERS) && existsSync(fontFolder))
    for (const file of readdirSync(fontFolder)) GlobalFonts.registerFromPath(fontFolder + file, LETTERS);
  return `"${LETTERS}", serif`;
}

/**
 * Half of the outline lies outside the shape, as a stroke is centred on the edge. Canvas ignores a
 * lineWidth of 0 and would keep the earlier width, so width 0 has to skip the stroke altogether.
 */
function flat(page: Painting, shape: Shape, hex: string, width = 8): void {
  page.g.fillStyle = hex;
  page.g.fill(path2d(shape));
  page.g.strokeStyle = C.ink;
  page.g.lineWidth = width;
  page.g.lineJoin = 'round';
  if (width) page.g.stroke(path2d(shape));
}

/**
 * x and y are the middle of the text, not its left end, because of the two alignment settings.
 */
function write(page: Painting, text: string, size: number, x = page.w / 2, y = page.h / 2, hex = C.bone): void {
  const { g } = page;
  g.font = `700 ${size}px ${letterFont()}`;
  g.fontVariationSettings = '"wght" 700';
  g.textAlign = 'center';
  g.textBaseline = 'middle';
  g.fillStyle = hex;
  g.fillText(text, x, y);
}

/** A round sign with the first letters of what it stands for. */
export const token =
  (hex: string): StandIn =>
  (page, shows) => {
    flat(page, oval(page.w / 2, page.h / 2, page.w * 0.44, page.h * 0.44), hex, page.w * 0.04);
    const letters = shows.slice(0, 2);
    // Two letters are written smaller than one: on a page 100 wide, one gives size 62 and two give
    // 62 / 1.44, about 43. The 1 also keeps an empty text from dividing by zero.
    write(page, letters, (page.w * 0.62) / Math.max(1, letters.length * 0.72));
  };

export const filled =
  (hex: string): StandIn =>
  (page) =>
    flat(page, rect(0, 0, page.w, page.h), hex, 0);

/** A few strokes or a patch on the ground. */
export const patch =
  (hex: string, upright: boolean): StandIn =>
  (page) => {
    if (!upright) return flat(page, oval(page.w / 2, page.h / 2, page.w * 0.4, page.h * 0.34), alpha(hex, 0.5), 0);
    // Nine strokes fan out upwards: their feet stand 15 apart, from 196 to 316, and their tips 32
    // apart, from 130 to 386.
    for (let i = 0; i < 9; i++) page.strand(line([196 + i * 15, 500], [200 + i * 14, 420], [130 + i * 32, 330]), 12, hex);
  };

/** A block standing on the ground. */
export const block =
  (hex: string, text = '', height = 0.6): StandIn =>
  (page) => {
    // The foot stays at 0.95 of the page whatever the height. With height 0.6 the block runs from
    // 0.35 to 0.95 and its text is centred at 0.65.
    flat(page, rect(page.w * 0.1, page.h * (0.95 - height), page.w * 0.8, page.h * height), hex);
    if (text) write(page, text.slice(0, 2), page.h * height * 0.4, page.w / 2, page.h * (0.95 - height / 2));
  };

/**
 * An unfilled ellipse, 390 by 238 along the middle of its line. Its x is fixed at 256, so centre
 * moves it only up and down.
 */
export const ringOf =
  (hex: string, centre: number): StandIn =>
  (page) => {
    page.g.strokeStyle = hex;
    page.g.lineWidth = 34;
    page.g.stroke(path2d(oval(256, centre, 195, 119)));
  };

export const headOf =
  (hex: string, fit: Fit = fits.head): StandIn =>
  (page) => {
    worn(page, fit, HEAD);
    // Drawn before the oval, which reaches down to 402 and so covers the upper end of this
    // rectangle.
    flat(page, rect(210, 360, 120, 110), hex);
    flat(page, oval(250, 214, 150, 188), hex);
    for (const x of [214, 340]) flat(page, oval(x, 208, 12), C.ink, 0);
  };

export const hairOf =
  (hex: string): StandIn =>
  (page) => {
    worn(page, fits.hair, HEAD);
    flat(page, curve('98,190! 110,80 250,8 392,80 402,176! 330,90 180,96'), hex);
    flat(page, oval(250, -30, 50), hex);
  };

export const bodyOf =
  (hex: string): StandIn =>
  (page) => {
    worn(page, fits.body, TORSO);
    // These begin at 430 and the outline drawn next reaches down to 450, which hides their upper
    // ends.
    for (const x of [190, 300]) flat(page, rect(x, 430, 50, 108), C.earth);
    flat(page, curve('190,112! 70,150 40,380! 120,400! 130,450! 400,450! 410,400! 488,380! 460,150 338,112!'), hex);
  };

export const armourOf =
  (hex: string): StandIn =>
  (page) => {
    worn(page, fits.armour, TORSO);
    // Shares the neck and shoulder numbers of bodyOf. The sides stop at 300 instead of 400, and
    // the middle goes down to 480 instead of 450.
    flat(page, curve('190,112! 70,150 50,290! 120,300! 120,480! 410,480! 410,300! 478,290! 460,150 338,112!'), hex);
  };

export const helmetOf =
  (hex: string, fit: Fit): StandIn =>
  (page) => {
    worn(page, fit, HEAD);
    // Compared by identity, so a copy of fits.closedHelmet with equal values would not get this
    // box over the face.
    if (fit === fits.closedHelmet) flat(page, rect(96, 120, 306, 300), hex);
    flat(page, curve('80,180! 100,60 250,-10 400,60 420,180! 250,140'), hex);
  };

/**
 * Proportion decides the shape: 100 by 130 is above the limit of 120 and becomes a rectangle, 100
 * by 110 an oval.
 */
export const shieldOf =
  (hex: string, width: number, height: number): StandIn =>
  (page) =>
    flat(
      page,
      height > width * 1.2 ? rect(256 - width / 2, 256 - height / 2, width, height) : oval(256, 256, width / 2, height / 2),
      hex,
    );

/** A shaft with a head of the given outline at its top; points in units of the canvas, the hand at (0, 0). */
export const weaponOf =
  (hex: string, fit: Fit, top: number, bottom: number, head: Points): StandIn =>
  (page) => {
    held(page, fit, 'weaponHand', [0, 0], 1);
    // top must be smaller than bottom, since their difference is the length of the shaft.
    flat(page, rect(-2.5, top, 5, bottom - top), C.wood, 2.5);
    // The head is given relative to the upper end of the shaft; adding top to y carries it there,
    // so one outline serves shafts of different lengths.
    flat(page, curve(readPoints(head).map(([x, y]) => [x, y + top, 1])), hex, 2.5);
  };

export const beastOf =
  (hex: string, upright = false): StandIn =>
  (page) => {
    if (upright) return flat(page, curve('180,440! 150,200 256,90 362,200 332,440!'), hex);
    // Legs come first, then the trunk over their upper ends, then the head, as later shapes lie on
    // top.
    for (const x of [110, 190, 300, 380]) flat(page, rect(x, 300, 34, 140), hex);
    flat(page, oval(250, 270, 180, 76), hex);
    flat(page, oval(420, 200, 66, 54), hex);
  };
