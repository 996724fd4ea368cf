import { gameStore, type Game } from '../game/gameStore';
import { isPlayerAsked } from '../game/guards';
import { onSetTarget } from '../game/worldHandlers';
import { findCityLayoutAt } from '../world/cityFootprints';
import { returnToBand } from './camera';
import { toMap, type MapTarget, type ScreenPoint } from './mapFrame';
import type { MapView } from './mapView';

/** A tap on the map, in pixels of the page, sends the band after the party, into the city or to the tile under it. */
export function giveOrder(view: MapView, point: ScreenPoint): void {
  const { frame, layers, elements } = view;
  const game = gameStore.getState();
  // a dialog may have opened while the finger rested on the map
  if (!frame || game.view !== 'WORLD_MAP' || isPlayerAsked(game)) return;
  const { left, top } = elements.map.getBoundingClientRect();
  const onCanvas = { x: point.x - left, y: point.y - top };
  const actor = layers.actors?.hitTest(onCanvas);
  const place = toMap(frame, onCanvas);
  const target: MapTarget = frame.names.hitTest(onCanvas) ??
    (actor && (cityAround(view, game, actor) ?? actor)) ??
    layers.cities?.hitTest(place, game.tiles) ?? { x: Math.round(place.x), y: Math.round(place.y) };
  march(view, target, target.entityId);
}

/** A tap on a peaceful party within a city's walls means the city; one on the party's name still means the party. */
function cityAround({ layers }: MapView, { entities }: Game, { entityId }: MapTarget): MapTarget | undefined {
  const guest = entityId && entities.find(({ id }) => id === entityId);
  return guest && guest.faction !== 'HOSTILE' ? findCityLayoutAt(guest, layers.cities?.layouts ?? [], 0)?.city : undefined;
}

/** The band goes there, and the view goes with it. */
export function march(view: MapView, { x, y }: ScreenPoint, entityId?: string): void {
  onSetTarget(x, y, entityId);
  returnToBand(view.camera);
  view.requestRedraw();
}
