import type { MapPoint } from '../world/types';

type Size = Pick<DOMRectReadOnly, 'width' | 'height'>;
export type Box = Size & MapPoint;
/** A part of the page that the player may want to see or press. */
export type Sight = Box & {
  /** How bad it is to cover it. A text has the number of its characters, other things are weighed against that. */
  readonly weight: number;
};

const step = 8;

const common = (from: number, length: number, otherFrom: number, otherLength: number): number =>
  Math.max(0, Math.min(from + length, otherFrom + otherLength) - Math.max(from, otherFrom));

const share = (from: number, length: number, otherFrom: number, otherLength: number): number =>
  otherLength > 0 ? common(from, length, otherFrom, otherLength) / otherLength : 0;

/** The weight of all that a box covers. What is half covered counts half. */
export function hiddenBy({ x, y, width, height }: Box, others: readonly Sight[]): number {
  let sum = 0;
  for (const other of others) {
    const across = share(x, width, other.x, other.width);
    if (across > 0) sum += other.weight * across * share(y, height, other.y, other.height);
  }
  return sum;
}

/** The common part of two boxes. Its width or height is 0 when they have none. */
export function overlap(one: Box, other: Box): Box {
  const x = Math.max(one.x, other.x);
  const y = Math.max(one.y, other.y);
  return {
    x,
    y,
    width: Math.max(0, Math.min(one.x + one.width, other.x + other.width) - x),
    height: Math.max(0, Math.min(one.y + one.height, other.y + other.height) - y),
  };
}

export const isInside = (box: Box, frame: Box): boolean =>
  box.x >= frame.x &&
  box.y >= frame.y &&
  box.x + box.width <= frame.x + frame.width &&
  box.y + box.height <= frame.y + frame.height;

/** The place within the frame where a box covers least. Of equally good places it is the one nearest to `wish`. */
export function findClearPlace(size: Size, frame: Box, others: readonly Sight[], wish: MapPoint): MapPoint {
  let best: MapPoint = { x: wish.x, y: wish.y };
  let least = hiddenBy({ ...size, ...wish }, others);
  let nearest = 0;
  if (least === 0) return best;
  for (let y = frame.y; y <= frame.y + frame.height - size.height; y += step) {
    for (let x = frame.x; x <= frame.x + frame.width - size.width; x += step) {
      const hidden = hiddenBy({ ...size, x, y }, others);
      const distance = Math.hypot(x - wish.x, y - wish.y);
      if (hidden < least || (hidden === least && distance < nearest)) [best, least, nearest] = [{ x, y }, hidden, distance];
    }
  }
  return best;
}
