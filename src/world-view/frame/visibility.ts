import { findWorldTileAt } from '../../data/tileEnvironment';
import { worldMapSize } from '../../world/gen/tiles';
import { campDisplayName } from '../../world/sim/camps';
import type { Camp, City, MapPoint, WorldEntity, WorldTile } from '../../world/types';

/* Which cities, camps and parties show on the map and the minimap, where, and by what name. */

/** The player has seen the tile on which this stands. */
export const isExplored = (tiles: readonly WorldTile[], { x, y }: MapPoint): boolean =>
  findWorldTileAt(tiles, Math.round(x), Math.round(y), worldMapSize)?.explored === true;

/** National capitals are known from the start, other cities once their tile is explored. */
export const isCityLabelVisible = (city: City, tiles: readonly WorldTile[]): boolean =>
  city.isNationCapital === true || isExplored(tiles, city);

const watchedActions = new Set(['CARAVAN', 'RAID_ASSAULT', 'GARRISON_GUARD']);

/** Caravans and guards of the band's strongholds, and their attackers, show at any distance. */
export const isStrongholdActivityEntity = ({ strongholdId, strongholdAction }: WorldEntity): boolean =>
  Boolean(strongholdId) && watchedActions.has(strongholdAction ?? '');

/** The name of a party on the map. */
export const entityName = ({ strongholdAction, name }: WorldEntity): string =>
  strongholdAction === 'RAID_ASSAULT' ? '⚠ 来袭敌军' : name;

/** A boss at home, or one of his guards: his camp is drawn in his place. */
export const isCampBossEntity = ({ worldAIType, campId, isBossEntity, isCampGuard }: WorldEntity): boolean =>
  worldAIType === 'BOSS_CAMP' && Boolean(campId) && Boolean(isBossEntity || isCampGuard);

/** Where a party is drawn. */
export const actorSubject = (entity: WorldEntity, camp: Camp | undefined): MapPoint =>
  camp && camp.id === entity.campId && isCampBossEntity(entity) ? camp : entity;

/** The name of a camp on the map; a camp without one isn't shown. */
export function getCampMapLabel(camp: Camp, tiles: readonly WorldTile[]): string | undefined {
  if (camp.destroyed || camp.cleared || !isExplored(tiles, camp)) return undefined;
  if (camp.isBoss) return camp.namePool?.find((name) => name.trim()) ?? (camp.bossName?.trim() || undefined);
  return camp.faction === 'NEUTRAL' ? undefined : campDisplayName(camp);
}

export interface BossCampMarker extends MapPoint {
  /** Its boss is alive. */
  readonly isActive: boolean;
}

/** Explored boss camps with unique loot. */
export const bossCampMarkers = (camps: readonly Camp[], tiles: readonly WorldTile[]): BossCampMarker[] =>
  camps
    .filter((camp) => camp.isBoss && camp.uniqueLootIds?.length && isExplored(tiles, camp))
    .map(({ x, y, currentAlive = 0, cleared }) => ({ x, y, isActive: currentAlive > 0 && !cleared }));
