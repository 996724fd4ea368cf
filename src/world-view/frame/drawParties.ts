import { gmTrailerRoutePresets } from '../../data/presets';
import { campDisplayName } from '../../world/sim/camps';
import { isEscortedCaravan, isOpen, patrolPointOf } from '../../world/sim/contracts';
import { distanceBetween } from '../../world/sim/places';
import type { Camp, WorldEntity } from '../../world/types';
import { isInView, toScreen, type MapFrame } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { findHuntTarget } from '../markers/huntTarget';
import { drawEncampedMarker, drawHuntTargetPulse, drawPartyMarker, drawTravelLine } from '../markers/band';
import { strokeCircle } from '../markers/shapes';
import { drawEntityToken } from '../markers/tokens';
import { actorSubject, isCampBossEntity, isStrongholdActivityEntity } from './visibility';

/* Parties on the map and their ways, drawn above everything that stands still. */

export const isInSight = ({ game, visionRadius }: MapFrame, entity: WorldEntity): boolean =>
  distanceBetween(game.party, entity) <= visionRadius;

const findCamp = ({ camps }: MapFrame['game'], entity: WorldEntity): Camp | undefined =>
  isCampBossEntity(entity) ? camps.find(({ id }) => id === entity.campId) : undefined;

/** Camps whose boss or guard is on screen. That party is drawn as its camp, so the camp must not be drawn again. */
export function campsShownByTheirPeople(frame: MapFrame, { actors }: MapLayers, margin: number): ReadonlySet<string> {
  const shown = new Set<string>();
  for (const entity of frame.game.entities) {
    const { isBossEntity, isCampGuard, campId } = entity;
    if (!campId || !(isBossEntity || isCampGuard) || !isInSight(frame, entity)) continue;
    const place = actors ? actorSubject(entity, findCamp(frame.game, entity)) : entity;
    if (isInView(frame, toScreen(frame, place), margin)) shown.add(campId);
  }
  return shown;
}

/** The place that a patrol must reach; true while it is on screen, and pulses. */
export function drawPatrolPoint(frame: MapFrame): boolean {
  const { context, game, tileSize, clock } = frame;
  const { activeQuest: quest } = game.party;
  const point = isOpen(quest, 'PATROL') ? patrolPointOf(quest) : undefined;
  if (!quest || !point) return false;
  const at = toScreen(frame, point);
  if (!isInView(frame, at, tileSize)) return false;
  const color = quest.patrolArrived ? 'rgba(34, 197, 94, 0.9)' : 'rgba(245, 158, 11, 0.9)';
  context.save();
  strokeCircle(context, at.x, at.y, tileSize * 0.35 * (0.8 + 0.2 * Math.sin(3 * clock)), color, 2);
  context.globalAlpha = 0.7;
  context.setLineDash([4, 4]);
  strokeCircle(context, at.x, at.y, tileSize * 0.7, color, 2);
  context.restore();
  return true;
}

/** So near to the band that one can't tell the two apart. */
const isWithBand = ({ game }: MapFrame, entity: WorldEntity): boolean => distanceBetween(game.party, entity) < 0.5;

/** The band hides a party that stands on the same spot, unless it is an enemy or the caravan that the band escorts. */
const isBehindBand = (frame: MapFrame, entity: WorldEntity): boolean =>
  isWithBand(frame, entity) && entity.faction !== 'HOSTILE' && !isEscortedCaravan(frame.game.party.activeQuest, entity);

const asideTiles = 0.75;

/** From north to south. True while the target of the contract is on screen: its mark pulses. */
export function drawEntities(frame: MapFrame, { actors }: MapLayers, margin: number): boolean {
  const { game } = frame;
  const huntTarget = findHuntTarget(game.party, game.entities, game.cities);
  let isPulsing = false;
  const draw = (entity: WorldEntity): void => {
    const camp = findCamp(game, entity);
    const at = toScreen(frame, actors ? actorSubject(entity, camp) : entity);
    if (!isInView(frame, at, margin) || (!camp && isBehindBand(frame, entity))) return;
    if (entity === huntTarget) {
      drawHuntTargetPulse(frame, at, { x: entity.x, y: entity.y, entityId: entity.id });
      isPulsing = true;
    }
    if (camp && actors?.drawCamp(frame, camp, at, labelOf(camp, entity), entity)) return;
    // a name so near would seem to be that of the band
    const isNameless = distanceBetween(game.party, entity) < 1;
    const place = isWithBand(frame, entity) ? { ...at, x: at.x - asideTiles * frame.tileSize } : at;
    if (camp || !actors?.drawEntity(frame, entity, place, isNameless)) drawEntityToken(frame, entity, place, isNameless);
  };
  const inSight = game.entities.filter((entity) => isStrongholdActivityEntity(entity) || isInSight(frame, entity));
  for (const entity of actors ? inSight.toSorted((a, b) => a.y - b.y) : inSight) draw(entity);
  return isPulsing;
}

const labelOf = (camp: Camp, entity: WorldEntity): string =>
  camp.isBoss ? (camp.namePool?.[0] ?? entity.name) : campDisplayName(camp);

/** In camp, or as the figure of its leader. */
export function drawBand(frame: MapFrame, { actors }: MapLayers): void {
  const at = toScreen(frame, frame.game.party);
  const isInCamp = frame.game.isEncamped && drawEncampedMarker(frame, at);
  if (!isInCamp && !actors?.drawPlayer(frame, at)) drawPartyMarker(frame, at);
}

/** From the band to where it is going. It has a colour of its own while the game master shows a route for a trailer. */
export function drawWay(frame: MapFrame, { actors }: MapLayers): void {
  const { party, gmTrailerRoutePresetId } = frame.game;
  const { targetX, targetY } = party;
  if (targetX === null || targetY === null) return;
  const [from, to] = [toScreen(frame, party), toScreen(frame, { x: targetX, y: targetY })];
  const color = gmTrailerRoutePresets.find(({ id }) => id === gmTrailerRoutePresetId)?.pathColor;
  if (actors) actors.drawPath(frame, from, to, color);
  else drawTravelLine(frame, from, to, color);
}
