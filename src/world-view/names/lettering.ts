import { LruMap } from '../../data/lruMap';
import { remembered } from '../../data/remember';
import { loadLetters } from '../../platform/letters';
import { pixelRatio } from '../art/pixelRatio';
import { drawStamp } from '../art/stamps';
import type { ScreenPoint } from '../mapFrame';

/** Outlined words on the map. They are written once and stamped in every frame: writing is slow, and the map has many names. */
export interface Lettering {
  readonly text: string;
  /** The letters' height in pixels. */
  readonly size: number;
  readonly color: string;
  /** Before the words: a silhouette on 24 x 24 units, as high as the letters. */
  readonly sign?: string;
  readonly weight?: number;
  readonly outline?: string;
  readonly outlineWidth?: number;
  /** The colour of the board behind the words, and of its rim. */
  readonly plate?: string;
  readonly plateEdge?: string;
}

/** How far the board reaches beyond the words. */
const platePadding = { x: 6, y: 3 };

/** What a sign takes, in heights of a letter. */
const signSpace = 1.2;

interface Stamp {
  readonly canvas: HTMLCanvasElement;
  /** With the board, in pixels of the page; the canvas has a margin around it. */
  readonly width: number;
  readonly height: number;
  readonly margin: number;
}

/** The page's font size on a window that isn't large. */
export const ordinaryLetterPx = 16;

/** Names grow with the letters of the panels: when the player wishes it, and on large windows. */
export const letterScale = (): number =>
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / ordinaryLetterPx;

/** Smaller letters can't be read. */
export const leastLetterPx = 11;

/** In half pixels: a zoom would otherwise write every name anew in every frame. */
export const letterSize = (px: number): number => Math.round(px * 2) / 2;

const stamps = new LruMap<string, Stamp>(512);
const pen = (): CanvasRenderingContext2D => document.createElement('canvas').getContext('2d')!;

const fontOf = ({ size, weight = 700 }: Lettering): string => `${weight} ${size}px "Noto Serif SC", serif`;

/** A frame asks for the same words several times. */
const spell = remembered((lettering: Lettering): string => JSON.stringify(lettering));
const keyOf = (lettering: Lettering): string => spell(lettering) + pixelRatio();

function stampOf(lettering: Lettering): Stamp {
  const key = keyOf(lettering);
  const known = stamps.get(key);
  if (known) return known;
  const stamp = write(lettering, pixelRatio());
  stamps.set(key, stamp);
  // written again when letters that it lacks have arrived
  loadLetters(fontOf(lettering), lettering.text, () => stamps.delete(key));
  return stamp;
}

/** Whether its stamp exists. Making one takes part of a millisecond, drawing it next to nothing. */
export const isWritten = (lettering: Lettering): boolean => stamps.get(keyOf(lettering)) !== undefined;

function write(lettering: Lettering, ratio: number): Stamp {
  const { text, size, color, sign, outline = 'rgba(0, 0, 0, 0.9)', outlineWidth = 3, plate, plateEdge } = lettering;
  const font = fontOf(lettering);
  const context = pen();
  const { canvas } = context;
  context.font = font;
  const padding = plate ? platePadding : { x: 0, y: 0 };
  const indent = padding.x + (sign ? signSpace * size : 0);
  const width = indent + context.measureText(text).width + padding.x;
  const height = letteringHeight(lettering);
  const margin = Math.ceil(outlineWidth) + 1;
  canvas.width = Math.ceil((width + 2 * margin) * ratio);
  canvas.height = Math.ceil((height + 0.25 * size + 2 * margin) * ratio);
  context.setTransform(ratio, 0, 0, ratio, margin * ratio, margin * ratio);
  if (plate) {
    context.roundRect(0, 0, width, height, 3);
    context.fillStyle = plate;
    context.fill();
    context.strokeStyle = plateEdge ?? plate;
    context.stroke();
  }
  context.font = font;
  context.textBaseline = 'top';
  context.lineJoin = 'round';
  context.lineWidth = outlineWidth;
  context.strokeStyle = outline;
  context.strokeText(text, indent, padding.y);
  context.fillStyle = color;
  context.fillText(text, indent, padding.y);
  if (sign) {
    context.translate(padding.x, padding.y);
    context.scale(size / 24, size / 24);
    fillSilhouette(context, new Path2D(sign));
  }
  return { canvas, width, height, margin };
}

const fillSilhouette = (context: CanvasRenderingContext2D, path: Path2D): void => context.fill(path, 'evenodd');

export const letteringHeight = ({ size, plate }: Lettering): number => size + (plate ? 2 * platePadding.y : 0);

/** In pixels of the page, with the board. */
export const letteringSize = (lettering: Lettering): { readonly width: number; readonly height: number } => stampOf(lettering);

/** Centred on `x`, its top at `y`; on whole pixels of the screen, so that the letters stay sharp. */
export function drawLettering(context: CanvasRenderingContext2D, lettering: Lettering, { x, y }: ScreenPoint): void {
  const { canvas, width, margin } = stampOf(lettering);
  drawStamp(context, canvas, x - width / 2 - margin, y - margin);
}
