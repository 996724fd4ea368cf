import { gameStore, update, type Game } from '../../game/gameStore';
import { showToast } from '../../game/toast';
import { useGame } from '../../game/useGame';
import { announce } from '../../game/worldNews';
import { routeNames } from '../../world/campaign/tables';
import type { CampaignState } from '../../world/campaign/types';
import { headTo } from '../../world/sim/travel';
import { getStrongholdRaidLocator, getStrongholdRaidStatus, repairRaidedStronghold } from '../../world/stronghold/raids';
import type { StrongholdRaidStatus } from '../../world/stronghold/raidStatus';
import type { Stronghold } from '../../world/stronghold/types';
import type { Announcement, MapPoint, Party, WorldEntity } from '../../world/types';

/* What all pages of the stronghold share: how they read the game, and how they change it. */

export const useParty = (): Party => useGame(({ party }) => party);
export const useCampaign = (): CampaignState => useParty().campaignState;

/** The chosen stronghold. Only for components that are shown when there is one. */
export const useStronghold = (): Stronghold => useCampaign().stronghold!;

export function useRouteText(): string {
  const { lockedRoute } = useCampaign();
  return lockedRoute ? routeNames[lockedRoute] : '未锁定';
}

/** For rules that need the whole world. */
export const useWorld = (): Game => useGame((game) => game);

export function useRaid(): StrongholdRaidStatus {
  const { camps, entities, party } = useWorld();
  return getStrongholdRaidStatus(useStronghold(), camps, entities, party.day);
}

interface Outcome {
  readonly party: Party;
  readonly error?: string;
  /** A party that the change puts on the map. */
  readonly entity?: WorldEntity;
  readonly defenseEntity?: WorldEntity;
  readonly announcement?: Announcement | null;
}

/** Applies a change to the game. If a rule refuses it, the player is told the reason and the answer is false. */
export function perform(deed: (game: Game) => Outcome, success?: string): boolean {
  const { party, error, entity, defenseEntity, announcement } = deed(gameStore.getState());
  if (error) {
    showToast(error);
    return false;
  }
  const newcomer = defenseEntity ?? entity;
  update(({ entities }) => ({
    party,
    entities: newcomer ? [...entities.filter(({ id }) => id !== newcomer.id), newcomer] : entities,
  }));
  announce(announcement);
  if (success) showToast(success);
  return true;
}

export const repair = ({ id, name }: Stronghold, cost: number): boolean =>
  perform(({ party }) => repairRaidedStronghold(party, id, Math.floor(party.day)), `${name} 已花费 ${cost} 金完成修复。`);

const setOutFor = (point: MapPoint): void =>
  update(({ party }) => ({
    party: headTo(party, { x: point.x, y: point.y }),
    pendingWaypoints: [],
    trackedEntityId: null,
    view: 'WORLD_MAP',
    timeScale: 0,
  }));

/** Sends the band to the raiders, or to their camp while they gather there. It sets out when the player starts time. */
export function trackRaid(stronghold: Stronghold): void {
  const { camps, entities } = gameStore.getState();
  const locator = getStrongholdRaidLocator(stronghold, camps, entities);
  const isGathering = stronghold.raidPhase === 'WARNING';
  if (locator) setOutFor(locator);
  else showToast(isGathering ? '敌军仍在集结，尚未形成行军队伍。' : '当前没有可定位的来袭敌军。');
}
