import { snapToPixel } from '../art/stamps';
import type { MapFrame } from '../mapFrame';

const board = '#2a110e';
const rim = '#b98a42';
const rimPx = 2;

/** The map lies on a board of dark lacquer, and a thin line of gold runs around it. */
export function drawMapEdgeFrame({ context, left, top, tileSize, width, height }: MapFrame, mapSize: number): void {
  const [west, north] = [snapToPixel(-left * tileSize), snapToPixel(-top * tileSize)];
  const [east, south] = [snapToPixel((mapSize - left) * tileSize), snapToPixel((mapSize - top) * tileSize)];
  const isInside = west < 0 && north < 0 && east > width && south > height;
  if (isInside) return;

  const frame = (reach: number, color: string): void => {
    context.beginPath();
    context.rect(-reach, -reach, width + 2 * reach, height + 2 * reach);
    context.rect(west - reach, north - reach, east - west + 2 * reach, south - north + 2 * reach);
    context.fillStyle = color;
    context.fill('evenodd');
  };
  frame(0, rim);
  frame(rimPx, board);
}
