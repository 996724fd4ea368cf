/*
 * Builds the state that a tutorial game starts with, and separately the loot of its battle, out of
 * the values in the tutorial config. createTutorialWorld first resets the shared map size, because
 * the tile builder reads it for both the number of tiles and their coordinates. City and party are
 * then put together on their own, and neither depends on the other. Members and recruits get
 * random generators with fixed seeds, while stock and price modifier are rolled without one.
 */
import { instanceFromTemplate } from '../crafting/itemInstances';
import { armorTemplates, helmetTemplates, shieldTemplates, weaponTemplates } from '../data/items/catalogue';
import type { ItemInstance } from '../data/items/types';
import { createLcgRandom } from '../data/random';
import { generateMercenary } from '../people/generation';
import { reassignEquipmentIds } from '../people/partyItems';
import type { Mercenary } from '../people/types';
import { generateMarketStock, rollPriceModifier } from '../world/gen/markets';
import { defaultWorldMapSize, setWorldMapSize, worldMapSize } from '../world/gen/tiles';
import { createCrisisManager } from '../world/sim/crises';
import type { City, Party, WorldTile } from '../world/types';
import { defaultParty } from './defaultParty';
import type { Game } from './gameStore';
import { tutorialArcherId, tutorialCityId, tutorialConfig as config } from './tutorialConfig';

/* One city, one road and three members. Only the goods of the market differ from game to game. */

const firstSight = 4.8;

/**
 * City wins over road, and road over plains, so a city on the road's row still gets its own tile.
 * The road may run either way: with the start at x 9 and the enemy at x 5 it covers 5 to 9, and
 * the explored strip 4 to 10 in the three rows around it.
 */
function tutorialTileAt(x: number, y: number): WorldTile {
  const { startX, startY, cityX, cityY, enemyX } = config;
  const [west, east] = [Math.min(startX, enemyX), Math.max(startX, enemyX)];
  const isCity = x === cityX && y === cityY;
  const isRoad = y === startY && x >= west && x <= east;
  const isAlongRoad = Math.abs(y - startY) <= 1 && x >= west - 1 && x <= east + 1;
  const type = isCity ? 'CITY' : isRoad ? 'ROAD' : 'PLAINS';
  // Besides the strip along the road, a circle around the start is known: a tile 4 across and 2
  // down is about 4.47 away and explored, one 5 across is not.
  return { x, y, type, height: 0, explored: isAlongRoad || Math.hypot(x - startX, y - startY) <= firstSight };
}

/**
 * Tiles lie row by row, so index = y * size + x. On a map 40 wide, index 85 is x 5, y 2.
 */
const buildTutorialTiles = (): WorldTile[] =>
  Array.from({ length: worldMapSize ** 2 }, (_, index) => tutorialTileAt(index % worldMapSize, Math.floor(index / worldMapSize)));

const createTutorialRecruits = (): Mercenary[] =>
  config.recruitBackgrounds.map((backgroundId, index) =>
    generateMercenary(`tutorial-recruit-${index}`, { backgroundId, rng: createLcgRandom(700 + index) }),
  );

function createTutorialCity(): City {
  const site = { type: config.cityType, biome: config.cityBiome, state: config.cityState };
  return {
    ...site,
    id: tutorialCityId,
    name: config.cityName,
    x: config.cityX,
    y: config.cityY,
    faction: config.cityFaction,
    facilities: config.cityFacilities,
    market: generateMarketStock(site),
    recruits: createTutorialRecruits(),
    quests: [],
    lastMarketRefreshDay: 1,
    lastRecruitRefreshDay: 1,
    lastQuestRefreshDay: 1,
    priceModifier: rollPriceModifier(),
  };
}

/**
 * The place in this list decides both id and seed: the first is tutorial-party-0 with seed 100,
 * the third tutorial-party-2 with seed 300. Reordering the rows gives the members other ids, and
 * giveArcherHerFace finds its member by id.
 */
const createTutorialMembers = (): Mercenary[] =>
  [
    [config.leaderName, config.leaderBg, config.leaderWeaponId, config.leaderFormationIndex] as const,
    [config.allyOneName, config.allyOneBg, config.allyOneWeaponId, config.allyOneFormationIndex] as const,
    [config.allyTwoName, config.allyTwoBg, config.allyTwoWeaponId, config.allyTwoFormationIndex] as const,
  ].map(([name, backgroundId, forcedStartingWeaponId, formationIndex], index) =>
    generateMercenary(`tutorial-party-${index}`, {
      name,
      backgroundId,
      forcedStartingWeaponId,
      formationIndex,
      rng: createLcgRandom(100 * (index + 1)),
    }),
  );

/** The generated head has a white beard. */
const giveArcherHerFace = (member: Mercenary): Mercenary =>
  member.id === tutorialArcherId ? { ...member, appearance: { ...member.appearance, headNeckId: config.allyTwoHeadId } } : member;

function createTutorialParty(): Party {
  const band: Party = {
    ...defaultParty,
    x: config.startX,
    y: config.startY,
    gold: config.gold,
    food: config.food,
    medicine: config.medicine,
    repairSupplies: config.repairSupplies,
    difficulty: config.difficulty,
    crisisManager: createCrisisManager(),
  };
  // Members join one by one, because reassignEquipmentIds is given the band as it stands so far,
  // including the equipment of those who joined before.
  return createTutorialMembers()
    .map(giveArcherHerFace)
    .reduce<Party>(
      (party, member) => ({ ...party, mercenaries: [...party.mercenaries, reassignEquipmentIds(party, member)] }),
      band,
    );
}

export type TutorialWorld = Pick<Game, 'tiles' | 'cities' | 'entities' | 'camps' | 'party'>;

export function createTutorialWorld(): TutorialWorld {
  // the map of a save that was loaded before may be too small for the city
  setWorldMapSize(defaultWorldMapSize);
  return {
    tiles: buildTutorialTiles(),
    cities: [createTutorialCity()],
    entities: [],
    camps: [],
    party: createTutorialParty(),
  };
}

const lootable = [weaponTemplates, armorTemplates, helmetTemplates, shieldTemplates].flat();

/**
 * The index in the id keeps two pieces of the same template apart. An id without a template
 * throws, so no shortened list is ever returned.
 */
export const createTutorialLoot = (): ItemInstance[] =>
  config.battleLootItemIds.map((itemId, index) => {
    const template = lootable.find(({ id }) => id === itemId);
    if (!template) throw new Error(`Unknown tutorial loot item '${itemId}'.`);
    return instanceFromTemplate(template, `tutorial-loot-${index}-${itemId}`);
  });
