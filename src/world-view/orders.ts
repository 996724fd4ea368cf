import { gameStore } from '../game/gameStore';
import { onSetTarget } from '../game/worldHandlers';
import { returnToBand } from './camera';
import { toMap, type ScreenPoint } from './mapFrame';
import type { MapView } from './mapView';

/** A tap on the map, in pixels of the page: after whoever is there, into the city, or to the tile. */
export function giveOrder(view: MapView, point: ScreenPoint): void {
  const { frame, layers, elements } = view;
  if (!frame) return;
  const { left, top } = elements.map.getBoundingClientRect();
  const onCanvas = { x: point.x - left, y: point.y - top };
  const actor = layers.actors?.hitTest(onCanvas);
  const place = toMap(frame, onCanvas);
  const city = layers.cities?.hitTest(place, gameStore.getState().tiles);
  const target = actor ?? city ?? { x: Math.round(place.x), y: Math.round(place.y) };
  march(view, target, actor?.entityId);
}

/** The band goes there, and the view goes with it. */
export function march(view: MapView, { x, y }: ScreenPoint, entityId?: string): void {
  onSetTarget(x, y, entityId);
  returnToBand(view.camera);
  view.requestRedraw();
}
