import { LruMap } from '../../data/lruMap';
import type { ScreenPoint } from '../mapFrame';
import { drawStamp } from './stamps';

/** Outlined words on the map. They are written once and stamped in every frame: writing is slow, and the map has many names. */
export interface Lettering {
  readonly text: string;
  /** The letters' height in pixels. */
  readonly size: number;
  readonly color: string;
  readonly weight?: number;
  readonly outline?: string;
  readonly outlineWidth?: number;
}

interface Stamp {
  readonly canvas: HTMLCanvasElement;
  /** Of the words alone, in pixels of the page. */
  readonly width: number;
  readonly margin: number;
  /** False while the letters' font is still on its way. */
  readonly isFinal: boolean;
}

/** Smaller letters can't be read. */
export const leastLetterPx = 11;

const stamps = new LruMap<string, Stamp>(512);
const pen = (): CanvasRenderingContext2D => document.createElement('canvas').getContext('2d')!;

const fontOf = ({ size, weight = 700 }: Lettering): string => `${weight} ${size}px "Noto Serif SC", serif`;

function stampOf(lettering: Lettering): Stamp {
  const ratio = devicePixelRatio || 1;
  const key = [...Object.values(lettering), ratio].join('|');
  const known = stamps.get(key);
  if (known?.isFinal) return known;
  const stamp = write(lettering, ratio);
  stamps.set(key, stamp);
  return stamp;
}

function write(lettering: Lettering, ratio: number): Stamp {
  const { text, size, color, outline = 'rgba(0, 0, 0, 0.9)', outlineWidth = 3 } = lettering;
  const font = fontOf(lettering);
  const context = pen();
  const { canvas } = context;
  context.font = font;
  const { width } = context.measureText(text);
  const margin = Math.ceil(outlineWidth) + 1;
  canvas.width = Math.ceil((width + 2 * margin) * ratio);
  canvas.height = Math.ceil((1.25 * size + 2 * margin) * ratio);
  context.setTransform(ratio, 0, 0, ratio, margin * ratio, margin * ratio);
  context.font = font;
  context.textBaseline = 'top';
  context.lineJoin = 'round';
  context.lineWidth = outlineWidth;
  context.strokeStyle = outline;
  context.strokeText(text, 0, 0);
  context.fillStyle = color;
  context.fillText(text, 0, 0);
  const isFinal = document.fonts.check(font, text);
  if (!isFinal) document.fonts.load(font, text).catch(() => {});
  return { canvas, width, margin, isFinal };
}

/** In pixels of the page. */
export const letteringWidth = (lettering: Lettering): number => stampOf(lettering).width;

/** Centred on `x`, the letters' top at `y`; on whole pixels of the screen, so that they stay sharp. */
export function drawLettering(context: CanvasRenderingContext2D, lettering: Lettering, { x, y }: ScreenPoint): void {
  const { canvas, width, margin } = stampOf(lettering);
  drawStamp(context, canvas, x - width / 2 - margin, y - margin);
}

/** Calls back when letters have arrived in which something was already written. */
export const whenLettersArrive = (onChange: () => void, signal: AbortSignal): void =>
  document.fonts.addEventListener('loadingdone', onChange, { signal });
