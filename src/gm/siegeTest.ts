/*
 * Makes a battle from the first siege stage of a route. The cities are put in numerical order to
 * find the stage's target, a quest without rewards is written for it, and the enemy and the battle
 * options are then filled from that quest, so that name and type agree in all three. The party
 * only supplies the day and, where there is no city, the place.
 */
import { compareTexts } from '../data/texts';
import { getRouteStages, type RouteStage } from '../world/campaign/tables';
import type { RouteId } from '../world/campaign/types';
import type { City, Party, Quest } from '../world/types';
import { makeEnemy, type GmBattle } from './battles';

/* The first siege of a route, fought at once and without consequences. */

const cityNumber = ({ id }: City): number => Number(/\d+/.exec(id)?.[0] ?? Infinity);

/**
 * Numbers are compared as numbers, so city 2 comes before city 10. Ids without digits count as
 * Infinity and go last. Equality is tested first because Infinity minus Infinity is NaN, which
 * would be no use for sorting.
 */
const byNumber = (one: City, other: City): number => {
  const [a, b] = [cityNumber(one), cityNumber(other)];
  return a === b ? compareTexts(one.id, other.id) : a - b;
};

function orderSiege(stage: RouteStage, source: City | undefined, target: City | undefined): Quest {
  const { routeId, stageId, title, description, difficulty, siegeEnemyType = 'ARMY' } = stage;
  // siegeTier falls back on the stage's difficulty, which must therefore be read on the line
  // before.
  const { siegeTier = difficulty, siegeAllyType, siegeCommanderName, siegeDefenderRouteId } = stage;
  return {
    id: `gm-siege-${routeId}-${stageId}`,
    type: 'SIEGE',
    title: `GM攻城速测·${title}`,
    description,
    difficulty,
    rewardGold: 0,
    rewardReputation: 0,
    sourceCityId: source?.id ?? 'gm-city',
    targetCityId: target?.id,
    targetCityName: target?.name,
    targetEntityName: siegeCommanderName ?? '守城主将',
    targetEnemyType: siegeEnemyType,
    isCompleted: false,
    daysLeft: 999999,
    noDeadline: true,
    questGroup: 'FINALE',
    routeId,
    finaleStageId: stageId,
    siegeTier,
    siegeEnemyType,
    siegeAllyType,
    siegeCommanderName,
    siegeDefenderRouteId,
    siegeCaptureCity: false,
  };
}

/** Where there is no city the band fights for the walls where it stands. Null for a route without a siege. */
export function siegeTestBattle(party: Party, cities: readonly City[], route: RouteId): GmBattle | null {
  const stage = getRouteStages(route).find(({ questType }) => questType === 'SIEGE');
  if (!stage) return null;
  const ordered = cities.toSorted(byNumber);
  // The slot counts from 0 in the sorted order. With five cities, slot 7 falls back on the first;
  // with none, the target stays undefined.
  const target = ordered[stage.targetCitySlot] ?? ordered[0];
  // The source is the first city in the order given, not in the sorted one.
  const siegeQuest = orderSiege(stage, cities[0], target);
  const { targetEntityName: name = '', siegeEnemyType: type = '' } = siegeQuest;
  return {
    entity: makeEnemy(target ?? party, 'siege-target', { name, type, worldAIType: 'ARMY', isQuestTarget: true }),
    options: {
      forcedDay: Math.max(1, Math.floor(party.day)),
      customEnemyType: type,
      customEnemyName: name,
      terrainTypeOverride: 'PLAINS',
      preserveParty: true,
      questDifficulty: stage.difficulty,
      siegeQuest,
    },
  };
}
