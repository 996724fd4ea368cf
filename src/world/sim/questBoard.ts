/*
 * Puts together the contracts that a city offers. Campaign and crisis contracts are made anew at
 * each call, while only the ordinary ones are carried over from the old board. The joined list
 * then gets its issuing nations, and hunts are passed on to be aimed at camps.
 */
import { roamingBossNames } from '../../combat/setup/roamingBosses';
import { pickWithRng, type RandomSource } from '../../data/random';
import { buildFinaleStageQuest, buildMajorEventQuests } from '../campaign/campaignContracts';
import type { City, Quest } from '../types';
import { retargetHuntQuestToCamp } from './camps';
import { crisisQuestsOfType } from './crises';
import { findNation } from './nationTable';
import type { World } from './world';

/* The contracts of a tavern: first those of the campaign, then of the crisis, then the city's ordinary ones. */

export type Realm = Pick<World, 'party' | 'cities' | 'camps'>;

/**
 * crisisQuestTemplateId cuts at the next hyphen, so `cq-raid-c1-12` gives `raid`. Template ids
 * must therefore contain no hyphen.
 */
const crisisQuestStart = 'cq-';

export const isCrisisQuest = ({ id }: Quest): boolean => id.startsWith(crisisQuestStart);

/** Ids of these contracts are made of `cq`, the template, the city and the day. */
export const crisisQuestTemplateId = ({ id }: Quest): string => id.slice(crisisQuestStart.length).split('-')[0]!;

/**
 * Crisis contracts are stored without a group and would pass as standard. The check of the id
 * keeps old ones from piling up with each rebuild.
 */
const isOrdinary = (quest: Quest): boolean => (quest.questGroup ?? 'STANDARD') === 'STANDARD' && !isCrisisQuest(quest);

function crisisQuests(city: City, { party }: Realm, day: number, rng: RandomSource): Quest[] {
  const { activeCrisis } = party.crisisManager;
  const template = activeCrisis ? pickWithRng(crisisQuestsOfType(activeCrisis.type), rng) : undefined;
  if (!template) return [];
  const { id, type, title, description, difficulty, rewardGold, daysLimit } = template;
  return [
    {
      id: `${crisisQuestStart}${id}-${city.id}-${day}`,
      type,
      title,
      description,
      difficulty,
      rewardGold,
      sourceCityId: city.id,
      isCompleted: false,
      daysLeft: daysLimit,
    },
  ];
}

export function buildCityQuestBoard(
  quests: readonly Quest[],
  city: City,
  realm: Realm,
  rng: RandomSource = Math.random,
): Quest[] {
  const campaign = realm.party.campaignState;
  // The day is a fraction, but ids need a whole one: 12.7 becomes 12.
  const day = Math.floor(realm.party.day);
  const finale = buildFinaleStageQuest(campaign, city, day, realm.cities);
  const nationId = findNation(city.faction)?.id;
  // A contract of the `SELF` route has no issuer; others keep theirs or take the city's nation.
  // Hunts for roaming bosses are not moved to a camp.
  return [
    ...(finale ? [finale] : []),
    ...buildMajorEventQuests(campaign, city, day, realm.cities),
    ...crisisQuests(city, realm, day, rng),
    ...quests.filter(isOrdinary),
  ]
    .map((quest) => ({ ...quest, issuerNationId: quest.routeId === 'SELF' ? undefined : (quest.issuerNationId ?? nationId) }))
    .map((quest) =>
      roamingBossNames.has(quest.targetEntityName ?? '') ? quest : retargetHuntQuestToCamp(quest, city, realm.camps),
    );
}

export const rebuildQuestBoards = (realm: Realm, rng?: RandomSource): readonly City[] =>
  realm.cities.map((city) => ({ ...city, quests: buildCityQuestBoard(city.quests, city, realm, rng) }));
