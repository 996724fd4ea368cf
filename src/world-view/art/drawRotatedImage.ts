import type { ScreenPoint } from '../mapFrame';
import type { WorldArtImage } from './artImages';

/** Around its middle, turned clockwise; true when there was something to draw. */
export function drawRotatedImage<Config>(
  context: CanvasRenderingContext2D,
  art: WorldArtImage<Config> | undefined,
  { x, y }: ScreenPoint,
  width: number,
  height: number,
  degrees: number,
): boolean {
  if (!art?.image) return false;
  context.save();
  context.translate(x, y);
  context.rotate((degrees * Math.PI) / 180);
  context.drawImage(art.image, -width / 2, -height / 2, width, height);
  context.restore();
  return true;
}
