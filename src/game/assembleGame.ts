/*
 * Assembles the state of a new game from the player's choices and a map that was generated
 * beforehand. Camps and roaming parties come first, then the band, and the cities last, because
 * their hunts are aimed at the camps and their recruits are refreshed with the band at hand. The
 * band starts from the default party, is overlaid with what its origin brings, and then takes in
 * its members one after another.
 */
import { migrateCitySockets, migratePartySockets } from '../crafting/socketMigration';
import { roamingBossNames } from '../combat/setup/roamingBosses';
import type { DifficultyId } from '../data/difficulty';
import { reassignEquipmentIds } from '../people/partyItems';
import { getMaxDeploySize } from '../people/roster';
import type { Mercenary } from '../people/types';
import { createCampaignState } from '../world/campaign/campaignState';
import { refreshCityRecruits } from '../world/gen/cityRecruits';
import type { Origin } from '../world/gen/origins';
import { retargetHuntQuestToCamp } from '../world/sim/camps';
import { createCrisisManager } from '../world/sim/crises';
import { createNationState } from '../world/sim/nations';
import { generateInitialEntities, generateWorldCamps } from '../world/sim/population';
import { newGameClock } from '../world/sim/world';
import type { Camp, City, MapPoint, Party, PreviewWorld, Quest, WorldLayoutId } from '../world/types';
import { defaultParty } from './defaultParty';
import type { Game } from './gameStore';

/* Makes a new game of the player's choices. */

export interface Beginning {
  readonly origin: Origin;
  /** Of the band's leader. */
  readonly name: string;
  /**
   * The order matters: the first member becomes the protagonist if the origin has protagonistDeath
   * set.
   */
  readonly roster: readonly Mercenary[];
  readonly difficulty: DifficultyId;
}

const startingMedicine = 40;
const startingRepairSupplies = 50;

export type NewGame = Pick<Game, 'tiles' | 'cities' | 'entities' | 'camps' | 'party'> & typeof newGameClock;

export function startNewGame(beginning: Beginning, map: PreviewWorld, startCity: City): NewGame {
  const { origin } = beginning;
  const { camps, entities } = generateInitialEntities(map.cities, map.tiles, generateWorldCamps(map.tiles, map.cities));
  const party = foundBand(beginning, startCity, map.layout);
  const openCity = (city: City): City => {
    const quests = city.quests.map((quest) => aimAtCamp(quest, city, camps));
    // The sockets are migrated last, so that whatever the refresh brings into the city goes
    // through the migration as well.
    return migrateCitySockets(refreshCityRecruits({ ...city, quests }, 1, party), `new-game|${origin.id}`);
  };
  return { tiles: map.tiles, cities: map.cities.map(openCity), entities, camps, party, ...newGameClock };
}

/** Turns ordinary hunts against the nearest camp. Those for roaming bosses stay as they are. */
const aimAtCamp = (quest: Quest, city: City, camps: readonly Camp[]): Quest =>
  roamingBossNames.has(quest.targetEntityName ?? '') ? quest : retargetHuntQuestToCamp(quest, city, camps);

/** Without members, gold or a place; the world around it is as on the first day of a game. */
export const newParty = (layout: WorldLayoutId): Party => ({
  ...defaultParty,
  nationState: createNationState(layout),
  crisisManager: createCrisisManager(),
  campaignState: createCampaignState(),
});

function foundBand({ origin, name, roster, difficulty }: Beginning, { x, y }: MapPoint, layout: WorldLayoutId): Party {
  // Taken out of the modifiers because the party calls this value moraleModifier. The other
  // modifiers are copied under their own names.
  const { initialMoraleModifier = 0, ...modifiers } = origin.modifiers;
  // Spreading a key that holds undefined would overwrite the default party's value, so such keys
  // are removed first.
  const given = Object.fromEntries(Object.entries(modifiers).filter(([, value]) => value !== undefined));
  // Stays false or undefined when the origin has no protagonistDeath or the roster is empty.
  // Spreading that below adds no key.
  const protagonistId = origin.protagonistDeath && roster[0]?.id;
  // Later entries win: the defaults give way to the origin's modifiers, and both give way to the
  // fields written out here.
  const band: Party = {
    ...newParty(layout),
    ...given,
    x,
    y,
    gold: origin.gold,
    food: origin.food,
    medicine: startingMedicine,
    repairSupplies: startingRepairSupplies,
    moraleModifier: initialMoraleModifier,
    difficulty,
    originId: origin.id,
    originName: origin.name,
    maxRosterSize: origin.maxRosterSize,
    maxDeploySize: getMaxDeploySize(origin.maxDeploySize),
    maxRecruitTier: origin.maxRecruitTier,
    protagonistDeath: origin.protagonistDeath ?? false,
    ...(protagonistId && { protagonistId }),
  };
  // Members join one by one because the equipment ids of each are reassigned against the party so
  // far. Handing every member the empty band would hide the items of those who joined before him.
  const equipped = roster.reduce<Party>((party, member) => {
    const joined = reassignEquipmentIds(party, member);
    // Without a protagonist no member's id matches, and nobody gets the mark.
    const isProtagonist = member.id === protagonistId;
    return { ...party, mercenaries: [...party.mercenaries, isProtagonist ? { ...joined, isProtagonist } : joined] };
  }, band);
  // Done after the last member has joined, so that everyone's equipment is included.
  return migratePartySockets(equipped, `new-game|${origin.id}|${name}`);
}
