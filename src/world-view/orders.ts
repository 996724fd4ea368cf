import { gameStore, type Game } from '../game/gameStore';
import { isPlayerAsked } from '../game/guards';
import { onSetTarget } from '../game/worldHandlers';
import { boundsAround, findCityLayoutAt, isPointInBounds } from '../world/cityFootprints';
import type { MapPoint, WorldEntity } from '../world/types';
import { returnToBand } from './camera';
import { getCampMapLabel, isCampBossEntity, isExplored } from './frame/visibility';
import { toMap, type MapTarget, type ScreenPoint } from './mapFrame';
import type { MapView } from './mapView';

/** A tap on the map, in pixels of the page, sends the band after the party, into the city or stronghold, or to the tile under it. */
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
    layers.cities?.hitTest(place, game.tiles) ??
    findStrongholdAt(game, place) ?? { x: Math.round(place.x), y: Math.round(place.y) };
  march(view, target, target.entityId ?? findCampBossAt(game, target)?.id);
}

/** A tap on a peaceful party within a city's walls means the city; one on the party's name still means the party. */
function cityAround({ layers }: MapView, { entities }: Game, { entityId }: MapTarget): MapTarget | undefined {
  const guest = entityId && entities.find(({ id }) => id === entityId);
  return guest && guest.faction !== 'HOSTILE' ? findCityLayoutAt(guest, layers.cities?.layouts ?? [], 0)?.city : undefined;
}

/** A stronghold's picture is two tiles wide. */
const findStrongholdAt = ({ party, tiles }: Game, place: MapPoint): MapTarget | undefined =>
  party.campaignState.strongholds.find(
    (stronghold) => isPointInBounds(boundsAround(stronghold, 2, 2), place) && isExplored(tiles, stronghold),
  );

/** Who keeps the camp at this place. Bosses stand a tile or two beside their camp: a band sent to the camp itself wouldn't meet them. */
function findCampBossAt({ camps, entities, tiles }: Game, { x, y }: MapPoint): WorldEntity | undefined {
  const camp = camps.find((one) => one.x === x && one.y === y && getCampMapLabel(one, tiles));
  return camp && entities.find((entity) => entity.campId === camp.id && isCampBossEntity(entity));
}

/** The band goes there, and the view goes with it. */
export function march(view: MapView, { x, y }: ScreenPoint, entityId?: string): void {
  onSetTarget(x, y, entityId);
  returnToBand(view.camera);
  view.requestRedraw();
}
