import type { MapFrame } from '../mapFrame';
import { strokeLine } from './shapes';

const shade = 'rgba(5, 5, 5, 0.45)';

/** The end of the world: darkness beyond it, and a border that breathes. */
export function drawMapEdgeFrame({ context, left, top, tileSize, width, height, clock }: MapFrame, mapSize: number): void {
  const [west, north] = [-left * tileSize, -top * tileSize];
  const [east, south] = [west + mapSize * tileSize, north + mapSize * tileSize];
  const isInside = west < 0 && north < 0 && east > width && south > height;
  if (isInside) return;

  const [above, below] = [Math.max(0, north), Math.min(height, south)];
  context.fillStyle = shade;
  if (north > 0) context.fillRect(0, 0, width, north);
  if (south < height) context.fillRect(0, south, width, height - south);
  if (west > 0) context.fillRect(0, above, west, below - above);
  if (east < width) context.fillRect(east, above, width - east, below - above);

  const strength = 0.4 + 0.15 * Math.sin(1.5 * clock);
  context.save();
  context.strokeStyle = `rgba(180, 130, 50, ${strength})`;
  context.lineWidth = 2;
  context.setLineDash([8, 6]);
  context.strokeRect(west, north, east - west, south - north);
  context.setLineDash([]);
  context.lineCap = 'round';
  const length = Math.max(8, 0.8 * tileSize);
  for (const [x, inX] of [
    [west, length],
    [east, -length],
  ] as const)
    for (const [y, inY] of [
      [north, length],
      [south, -length],
    ] as const)
      strokeLine(
        context,
        [
          [x + inX, y],
          [x, y],
          [x, y + inY],
        ],
        `rgba(200, 150, 60, ${strength + 0.15})`,
        2.5,
      );
  context.restore();
}
