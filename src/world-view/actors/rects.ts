import { clamp } from '../../data/numbers';

/** On the canvas, in pixels of the page. */
export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export const wholePicture: Rect = { x: 0, y: 0, width: 1, height: 1 };

/** A square whose point (anchorX, anchorY), in shares of its side, comes to (x, y). */
export const anchoredRect = (x: number, y: number, side: number, anchorX: number, anchorY: number): Rect => ({
  x: x - side * anchorX,
  y: y - side * anchorY,
  width: side,
  height: side,
});

/** The square picture whose visible part, `ink`, fills a box and stands with the middle of its foot on (x, y). */
export function fitRectToBox(x: number, y: number, boxWidth: number, boxHeight: number, ink: Rect): Rect {
  const side = Math.min(boxWidth / ink.width, boxHeight / ink.height);
  return anchoredRect(x, y, side, ink.x + ink.width / 2, ink.y + ink.height);
}

/** A part of a picture, given in shares of its sides. */
export const partOf = ({ x, y, width, height }: Rect, part: Rect): Rect => ({
  x: x + width * part.x,
  y: y + height * part.y,
  width: width * part.width,
  height: height * part.height,
});

export const isWithin = (rect: Rect, x: number, y: number, padding: number): boolean =>
  x >= rect.x - padding && y >= rect.y - padding && x <= rect.x + rect.width + padding && y <= rect.y + rect.height + padding;

export const overlaps = (a: Rect, b: Rect, padding: number): boolean =>
  a.x < b.x + b.width + padding &&
  a.x + a.width + padding > b.x &&
  a.y < b.y + b.height + padding &&
  a.y + a.height + padding > b.y;

interface LabelRoom {
  /** Of the canvas. */
  readonly width: number;
  readonly height: number;
  readonly maxRows: number;
  readonly rowGap: number;
  readonly padding: number;
}

/** The first row, from the wanted one down, in which the label overlaps none of `placed`. */
export function findFreeLabelBox(box: Rect, placed: readonly Rect[], room: LabelRoom): Rect | undefined {
  const { width, height, maxRows, rowGap, padding } = room;
  const x = clamp(box.x, padding, Math.max(padding, width - box.width - padding));
  for (let row = 0; row < maxRows; row++) {
    const candidate = { ...box, x, y: box.y + row * (box.height + rowGap) };
    const isOnCanvas = candidate.y >= 0 && candidate.y + box.height <= height;
    if (isOnCanvas && !placed.some((other) => overlaps(candidate, other, padding))) return candidate;
  }
  return undefined;
}
