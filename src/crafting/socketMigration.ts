/*
 * Brings the sockets, gems and gem stocks of a party or a city in line with the present tables.
 * The two exported walkers go through the item lists and the people, and hand each item down with
 * a path that tells where it lies. Nothing given is changed: the results are new objects built
 * around the old fields.
 */
import type { ItemInstance } from '../data/items/types';
import { stringSeededRandom } from '../data/random';
import type { Mercenary } from '../people/types';
import type { City, Party } from '../world/types';
import { gemMaterialCount, gemRecipesByKey } from './gemCrafting';
import { gemMaterials, getGemParam, normalizeGemInstance } from './gems';
import { assignSockets, socketSourceOf } from './sockets';

/*
 * Runs over every new and every loaded game. An item without a socket count draws it from its path and id,
 * so that the same save always gives the same sockets; an item that has one keeps it.
 */

const migrationVersion = Math.max(1, Math.floor(getGemParam('socketMigrationVersion', 1)));

/**
 * The path is in the seed because two items may bear the same id in different places. It matters
 * for the first draw only, since the count is then stored on the item.
 */
export const migrateItemSockets = (item: ItemInstance, path: string): ItemInstance =>
  assignSockets(item, socketSourceOf(item), stringSeededRandom(`${migrationVersion}|${path}|${item.id}`));

/**
 * Equipment slots other than these three pass through as they are. An empty place stays null, so
 * the bag keeps its length and the indexes that go into the paths.
 */
function migrateMemberSockets(member: Mercenary, path: string): Mercenary {
  const migrate = (item: ItemInstance | null, place: string): ItemInstance | null =>
    item && migrateItemSockets(item, `${path}|${place}`);
  const { mainHand, armor, helmet } = member.equipment;
  return {
    ...member,
    equipment: {
      ...member.equipment,
      mainHand: migrate(mainHand, 'mainHand'),
      armor: migrate(armor, 'armor'),
      helmet: migrate(helmet, 'helmet'),
    },
    bag: member.bag.map((item, index) => migrate(item, `bag|${index}`)),
  };
}

/**
 * Material counts are rebuilt from the table, so an id that is no longer listed drops out. Gems
 * must be normalized before the filter, which removes those that came back as null. Recipe keys
 * lose their duplicates first, then the unknown ones.
 */
export const migratePartySockets = (party: Party, path = 'party'): Party => ({
  ...party,
  inventory: party.inventory.map((item, index) => migrateItemSockets(item, `${path}|inventory|${index}`)),
  mercenaries: party.mercenaries.map((member, index) => migrateMemberSockets(member, `${path}|mercenary|${index}|${member.id}`)),
  gemMaterialCounts: Object.fromEntries(gemMaterials.map(({ id }) => [id, gemMaterialCount(party, id)])),
  gemInventory: party.gemInventory.map(normalizeGemInstance).filter((gem) => gem !== null),
  discoveredGemRecipeKeys: [...new Set(party.discoveredGemRecipeKeys)].filter((key) => gemRecipesByKey.has(key)),
  gemSocketMigrationVersion: migrationVersion,
});

/**
 * The city's id is part of each path, so equal item ids at equal places in two cities still have
 * different seeds.
 */
export const migrateCitySockets = (city: City, path = 'city'): City => ({
  ...city,
  market: city.market.map((item, index) => migrateItemSockets(item, `${path}|${city.id}|market|${index}`)),
  recruits: city.recruits.map((recruit, index) =>
    migrateMemberSockets(recruit, `${path}|${city.id}|recruit|${index}|${recruit.id}`),
  ),
});
