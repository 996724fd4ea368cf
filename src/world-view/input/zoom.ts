import { clamp } from '../../data/numbers';
import { clampViewportWidth, lookAt, type WorldMapCamera } from '../camera';
import type { ScreenPoint } from '../mapFrame';

/** The canvas on the page. */
export type CanvasRect = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;

/** Shows so many tiles across; the land under the anchor stays under it. False when nothing changed. */
export function zoomViewportTo(camera: WorldMapCamera, wishedWidth: number, rect: CanvasRect, anchor: ScreenPoint): boolean {
  const width = clampViewportWidth(wishedWidth);
  if (!Number.isFinite(width) || width === camera.viewportWidth || !(rect.width > 0 && rect.height > 0)) return false;
  // how far the anchor is from the middle, in widths of the canvas
  const acrossFromMiddle = clamp((anchor.x - rect.left) / rect.width, 0, 1) - 0.5;
  const downFromMiddle = (clamp((anchor.y - rect.top) / rect.height, 0, 1) - 0.5) * (rect.height / rect.width);
  const growth = width - camera.viewportWidth;
  camera.followParty = false;
  camera.viewportWidth = width;
  lookAt(camera, {
    x: camera.centre.x - acrossFromMiddle * growth,
    y: camera.centre.y - downFromMiddle * growth,
  });
  return true;
}
