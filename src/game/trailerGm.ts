/*
 * Turns a trailer's preset into a scene on the world map. A planner first looks for a fitting
 * place in the current world; if it finds none, a text says so and the game stays as it was.
 * Otherwise path, actors and strongholds go through one shared step, which builds the whole change
 * for a single update of the store. A separate function plays the story or major event that
 * belongs to a route.
 */
import { gmTrailerRoutePresets, type GmTrailerMarker } from '../data/presets';
import { placeBeside, revealTilesAlong, type Path } from '../gm/trailerPath';
import { planTrailerJunction } from '../gm/trailerRoute';
import { planTrailerSiegeRing } from '../gm/trailerSiege';
import { gmTrailerSiegePresets, type GmTrailerRouteSequence } from '../gm/trailers';
import { clampWorldCoord, standingAt } from '../world/sim/places';
import { normalizeStronghold, withStrongholds } from '../world/stronghold/stronghold';
import type { Stronghold } from '../world/stronghold/types';
import type { MapPoint, Party, WorldEntity } from '../world/types';
import { gameStore, update, type Game } from './gameStore';
import { onTriggerEvent } from './storyHandlers';
import { onGMLockCampaignRoute, onGMStartMajorEvent, onMap } from './worldGm';

/* Sets up the map for trailers. The band moves when the game master starts time. The functions return a text with the result. */

interface Setting {
  readonly revealRadius: number;
  readonly clearHostiles: boolean;
  readonly clearActiveQuest: boolean;
}

interface Scene {
  /** Where the band stands, and where it is to go. */
  readonly path: Path;
  readonly actors: readonly WorldEntity[];
  readonly strongholds: readonly Partial<Stronghold>[];
  /** The strongholds of earlier trailers, which are removed. */
  readonly isRemoved: (strongholdId: string) => boolean;
}

/**
 * The prefixes are the only mark by which a trailer's stronghold is found again, so the ids built
 * below must keep them.
 */
const isOfRoute = (id: string): boolean => id.startsWith('gm-trailer-route-');
const isOfSiege = (id: string): boolean => id.startsWith('gm-trailer-siege-');

/**
 * Drops the old strongholds before adding the new, so that preparing the same preset twice doesn't
 * leave two with one id.
 */
function settleStrongholds(party: Party, { strongholds, isRemoved }: Scene): Party {
  const campaign = party.campaignState;
  const kept = campaign.strongholds.filter(({ id }) => !isRemoved(id));
  const built = strongholds.map((stronghold) => normalizeStronghold({ ...stronghold, lastVisitedDay: Math.floor(party.day) }));
  return { ...party, campaignState: withStrongholds(campaign, [...kept, ...built]) };
}

/**
 * Changes nothing itself: the caller hands the result to `update`. Both preset ids are cleared
 * here, so the caller must set its own after spreading this, and at most one is set.
 */
function stage({ party, tiles, entities }: Game, setting: Setting, scene: Scene): Partial<Game> {
  // Of four points the first is where the band stands, the second its target, and the last two
  // wait as waypoints. A path of one point leaves no target, so the band stays where it is.
  const [start, target, ...pendingWaypoints] = scene.path;
  // Actors of earlier trailers go whatever the setting says; other hostile entities go only with
  // `clearHostiles`.
  const isGone = ({ isGmTrailerMarker, isGmTrailerSiegeEnemy, faction }: WorldEntity): boolean =>
    isGmTrailerMarker || isGmTrailerSiegeEnemy || (setting.clearHostiles && faction === 'HOSTILE');
  return {
    ...onMap,
    party: {
      ...settleStrongholds(party, scene),
      x: start!.x,
      y: start!.y,
      targetX: target?.x ?? null,
      targetY: target?.y ?? null,
      activeQuest: setting.clearActiveQuest ? null : party.activeQuest,
    },
    pendingWaypoints,
    trackedEntityId: null,
    isEncamped: false,
    tiles: revealTilesAlong(tiles, scene.path, setting.revealRadius),
    entities: [...entities.filter((entity) => !isGone(entity)), ...scene.actors],
    gmTrailerRoutePresetId: null,
    gmTrailerSiegePresetId: null,
    gmPanelOpen: false,
  };
}

/**
 * A side offset near the edge could lead off the map, hence the clamping.
 */
const besidePath = (path: Path, distance: number, sideOffset: number): MapPoint => {
  const { x, y } = placeBeside(path, distance, sideOffset);
  return { x: clampWorldCoord(x), y: clampWorldCoord(y) };
};

/** Stands by the way, and neither moves nor fights the band. */
function placeArmy(id: string, { name, type, faction, distance, sideOffset }: GmTrailerMarker, path: Path): WorldEntity {
  const place = standingAt(besidePath(path, distance, sideOffset));
  // Spread last below, so that no earlier field can set the army moving.
  const stillness = { speed: 0, aiState: 'IDLE', alertRadius: 0, chaseRadius: 0 };
  return { id, name, type, faction, worldAIType: 'ARMY', isGmTrailerMarker: true, ...place, ...stillness };
}

const placeStronghold = (presetId: string, { name, distance, sideOffset }: GmTrailerMarker, path: Path): Partial<Stronghold> => ({
  id: `gm-trailer-route-stronghold-${presetId}`,
  name,
  ...besidePath(path, distance, sideOffset),
});

export function onPrepareWorldTrailerRoute(presetId: string): string {
  const preset = gmTrailerRoutePresets.find(({ id }) => id === presetId);
  if (!preset) return '未找到大地图预告配置';
  // The routes are planned together and this preset's plan is picked from the result. Null covers
  // both a failed plan and one without this preset.
  const plan = planTrailerJunction(gmTrailerRoutePresets, gameStore.getState())?.get(presetId);
  if (!plan) return '当前地图无法找到符合条件的预告路线';
  const path = [plan.start, ...plan.waypoints];
  const actors = preset.armies.map((army, place) => placeArmy(`gm-trailer-route-marker-${presetId}-${place + 1}`, army, path));
  const strongholds = preset.stronghold ? [placeStronghold(presetId, preset.stronghold, path)] : [];
  update((game) => ({
    ...stage(game, preset, { path, actors, strongholds, isRemoved: isOfRoute }),
    gmTrailerRoutePresetId: presetId,
  }));
  return `共同岔口已就位：${preset.badgeText}`;
}

export function onPrepareWorldTrailerSiege(presetId: string): string {
  const preset = gmTrailerSiegePresets.find(({ id }) => id === presetId);
  if (!preset) return '未找到据点围攻预告配置';
  const ring = planTrailerSiegeRing(preset, gameStore.getState(), gameStore.getState().party);
  if (!ring) return '当前地图无法找到能完整容纳包围圈的据点位置';
  const { center, entities: actors } = ring;
  const besieged: Partial<Stronghold> = {
    id: `gm-trailer-siege-stronghold-${presetId}`,
    name: preset.strongholdName,
    ...center,
    status: 'UNDER_SIEGE',
    underSiege: true,
  };
  // A siege clears the strongholds of route trailers as well as those of earlier sieges.
  const isRemoved = (id: string): boolean => isOfRoute(id) || isOfSiege(id);
  // The path is the centre alone: the band is put there without a target, and the land around it
  // is revealed.
  update((game) => ({
    ...stage(game, preset, { path: [center], actors, strongholds: [besieged], isRemoved }),
    gmTrailerSiegePresetId: presetId,
  }));
  return `据点围攻已就位：共 ${actors.length} 路敌军；回地图点 1× 开始合围`;
}

/** Shows the story or major event of a route's trailer. The route is locked without an announcement of its own. */
export function playTrailerPresentation({ label, routeId, majorEventType, eventId }: GmTrailerRouteSequence): string {
  // A story takes precedence over a major event, and returns before any route is locked.
  if (eventId) return onTriggerEvent(eventId, { allowInTutorial: true });
  if (!majorEventType) return `路线表现配置不完整：${label}`;
  // Taken before the route is locked and put back afterwards, which drops what the locking
  // announced. This must happen before the major event starts, or its own announcements would be
  // lost too.
  const { announcements } = gameStore.getState();
  onGMLockCampaignRoute(routeId);
  update(() => ({ announcements, gmPanelOpen: false }));
  return onGMStartMajorEvent(majorEventType);
}
