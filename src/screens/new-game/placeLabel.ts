/*
 * Finds a place for a label around a point. Six boxes are pushed inside the bounds, the area that
 * each shares with the occupied boxes is added up, and the smallest sum wins.
 */
import { clamp } from '../../data/numbers';
import type { MapPoint } from '../../world/types';

export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/**
 * Each side is cut off at zero first, since two negative sides would multiply to a positive area.
 */
const overlap = (a: Box, b: Box): number =>
  Math.max(0, Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x)) *
  Math.max(0, Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y));

export const grow = ({ x, y, width, height }: Box, by: number): Box => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
});

/** Places a label beside its point and inside the map, where it covers least of `occupied`. */
export function placeLabel(
  { x, y }: MapPoint,
  { width, height }: Pick<Box, 'width' | 'height'>,
  offset: number,
  within: { readonly from: number; readonly to: number },
  occupied: readonly Box[],
): Box {
  // Their order is the preference: among equal sums, indexOf takes the earliest.
  const corners: readonly (readonly [x: number, y: number])[] = [
    [x - width / 2, y + offset],
    [x - width / 2, y - offset - height],
    [x + offset, y - height / 2],
    [x - offset - width, y - height / 2],
    [x - width, y + offset],
    [x, y - offset - height],
  ];
  // The inner max keeps the upper limit from falling below `from` when the label is larger than
  // the bounds.
  const inside = (value: number, size: number): number => clamp(value, within.from, Math.max(within.from, within.to - size));
  const boxes = corners.map(([left, top]) => ({ x: inside(left, width), y: inside(top, height), width, height }));
  const hidden = boxes.map((box) => occupied.reduce((sum, other) => sum + overlap(box, other), 0));
  return boxes[hidden.indexOf(Math.min(...hidden))]!;
}
