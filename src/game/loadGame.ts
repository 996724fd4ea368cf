/*
 * Turns the raw text of a save into a full game state that can replace the running one. parseSave
 * and isOfOlderRules look at the data before it is checked, so the caller can copy the raw text
 * before restoreGame goes on. restoreGame sets the map size, lets readSave check the record and
 * passes it to rebuild, which restores the land, then the cities, the band and the entities, and
 * ends with the scene and the clock. Each stage needs results of the earlier ones, so their order
 * matters. The map size is shared module state, and is put back when reading fails.
 */
import { repairCityFacilities } from '../city/facilities';
import { migrateCitySockets, migratePartySockets } from '../crafting/socketMigration';
import { consumableTemplates, helmetTemplates, shieldTemplates } from '../data/items/catalogue';
import { getSupplyWagonLevel } from '../data/items/supplyWagon';
import type { ItemInstance } from '../data/items/types';
import { pickWithRng, randomIntWithRng } from '../data/random';
import { collectDiscoveredAffixIds } from '../people/discoveredAffixes';
import { blueprintIdOf, mergeMaterialStacks } from '../people/inventory';
import { repairMercenaryIds } from '../people/partyItems';
import { normalizePendingLevelUps } from '../people/levels';
import { applyColossusBonus } from '../people/perkLearning';
import { backgroundPerkVersion, ensurePerkPoints } from '../people/perkMigration';
import { getMaxDeploySize, trimFormationToDeployLimit } from '../people/roster';
import type { Mercenary } from '../people/types';
import { pruneRepairQueue } from '../data/items/repairs';
import { retargetActiveCampaignQuest, retargetCampaignQuest } from '../world/campaign/campaignContracts';
import { normalizeCampaignState } from '../world/campaign/campaignState';
import { applyWorldOutcomesToCities } from '../world/campaign/majorEvents';
import { refreshCityRecruits } from '../world/gen/cityRecruits';
import { pickRandomMarketItems, rollPriceModifier } from '../world/gen/markets';
import { origins, originsById, type Origin } from '../world/gen/origins';
import { migrateRoadConnections } from '../world/gen/roads';
import { assignLegacyNations, assignTileTerritories } from '../world/gen/territory';
import { biomeAt, fillTileEnvironments, setWorldMapSize, worldMapSize } from '../world/gen/tiles';
import { syncCampGuards } from '../world/sim/camps';
import { createCrisisManager } from '../world/sim/crises';
import { assignWorldRaidProfile, findNation, normalizeNationState } from '../world/sim/nations';
import { distanceBetween, findCity } from '../world/sim/places';
import { normalizeCampRoamers, rebindQuestTarget, sanitizeWorldPopulation } from '../world/sim/sanitise';
import { clockAtDay } from '../world/sim/world';
import { completeReturnedCaravans, syncStrongholdCaravans } from '../world/stronghold/caravans';
import { recountGuards } from '../world/stronghold/garrison';
import { advanceStrongholdRaids } from '../world/stronghold/raids';
import type { City, CityType, MapPoint, Party, WorldEntity, WorldTile } from '../world/types';
import { defaultParty } from './defaultParty';
import type { Game } from './gameStore';
import { normalizeSavedItem, normalizeSavedMember } from './savedItems';
import type { SavedParty } from './saved/party';
import { readSave, type SavedGame } from './saved/save';
import type { SavedCity } from './saved/world';
import { savedScenes } from './saving';

/*
 * A save may come from any earlier version, or from a foreign file. Every record in it is rebuilt by today's rules. The running game isn't
 * changed before all of it has been read.
 */

export type LoadedGame = Pick<Game, 'view' | 'tiles' | 'cities' | 'entities' | 'camps' | 'party' | 'currentCity'> &
  ReturnType<typeof clockAtDay>;

/** Whatever `work` throws, the player is told that the save is damaged: nothing else makes it fail. */
function understand<T>(work: () => T): T {
  try {
    return work();
  } catch (cause) {
    // The first error stays reachable as the cause, so the log still shows what failed behind the
    // general message.
    throw new Error('存档已损坏，无法读取。', { cause });
  }
}

/** What is known of a save's shape before `readSave` has checked it. */
interface ParsedSave {
  readonly entities?: { readonly length: number } | null;
  readonly tiles: { readonly length: number };
  readonly party: { readonly mercenaries: readonly { readonly backgroundPerkVersion?: number }[] };
}

/**
 * The cast checks nothing. A text such as "null" parses well and fails at the first property that
 * is read, which is why the later steps run inside `understand` too.
 */
export const parseSave = (raw: string): ParsedSave => understand(() => JSON.parse(raw) as ParsedSave);

/** Whether its members follow older rules for perks. Such a save is copied before it is changed. */
export const isOfOlderRules = (saved: ParsedSave): boolean =>
  understand(() => saved.party.mercenaries.some((member) => member.backgroundPerkVersion !== backgroundPerkVersion));

export function restoreGame(parsed: ParsedSave): LoadedGame {
  // Kept as a plain number, because the imported binding shows the new size as soon as
  // setWorldMapSize has run.
  const sizeBefore = worldMapSize;
  try {
    // Maps are square, so the side is the root of the tile count: 4096 tiles give 64. Missing
    // tiles throw here, inside `understand`, and are reported as damage.
    return understand(() => {
      // coordinates are clamped to the size of the map when they are read
      setWorldMapSize(Math.sqrt(parsed.tiles.length));
      const saved = readSave(parsed);
      // rebuild relies on at least one city: the first one is the band's fallback position. This
      // message only ends up as the cause of the one the player sees.
      if (!saved?.cities.length) throw new Error('A save without a world or a band');
      // The count comes from the parsed data and not from `saved`, so entities that readSave may
      // leave out are part of the difference logged later.
      return rebuild(saved, parsed.entities?.length ?? 0);
    });
  } catch (error) {
    // The running game goes on after a failed load and needs its own map size back. After a
    // success the new size stays.
    setWorldMapSize(sizeBefore);
    throw error;
  }
}

function rebuild(saved: SavedGame, storedEntityCount: number): LoadedGame {
  const land = fillTileEnvironments(migrateRoadConnections(saved.tiles, worldMapSize), worldMapSize);
  const founded = restoreCities(saved.cities, land);
  // One tile with an owner is enough to keep the stored territories. Only land without any owner
  // is divided anew among the cities.
  const tiles = land.some(({ territoryCityId }) => territoryCityId) ? land : assignTileTerritories(land, founded);
  // Raids and recruits count in whole days: 12.7 becomes 12. The party itself keeps the fraction,
  // and the clock is set from that.
  const day = Math.floor(saved.party.day ?? saved.day);

  const people = restoreParty(saved.party, saved.day, founded[0]!);
  // The band is restored before the entities, because its active quest is needed to judge them.
  const entities = sanitizeWorldPopulation(saved.entities, people.activeQuest);
  const removed = storedEntityCount - entities.length;
  if (removed > 0) console.info(`[读档清洗] 移除了 ${removed} 个异常/冗余世界实体`);
  const population = normalizeCampRoamers(saved.camps, entities, people);

  // older versions still counted dismissed members in garrisons
  const manned = recountGuards(people);
  // From here to the raids, each step takes the party and entities as the step before left them.
  // Using an earlier `people` or `population.entities` further down would lose changes, such as
  // those of returned caravans.
  const booked = syncStrongholdCaravans(manned, population.entities);
  const returned = completeReturnedCaravans(booked.party, booked.entities, founded);
  const bound = rebindQuest(returned.party, returned.entities, founded);
  const aimed = retargetActiveCampaignQuest(bound, returned.entities, founded);
  const raided = advanceStrongholdRaids(aimed.party, population.camps, aimed.entities, day);
  const { party } = raided;

  // The saved city is asked, since restoreCity has already turned a missing list into an empty
  // one. An empty list that was saved counts as present and stays empty. The index pairs both
  // lists, so restoreCities must keep their order and length. A refresh day of 0 gives way to the
  // current day, at least 1.
  const peopled = founded.map((city, index) =>
    saved.cities[index]!.recruits ? city : refreshCityRecruits(city, city.lastRecruitRefreshDay || Math.max(1, day), party),
  );
  const cities = applyWorldOutcomesToCities(
    peopled.map((city) => migrateCitySockets(city, socketSeed(party))),
    party.campaignState,
    party.day,
  );
  // Nations are assigned from `cities`, after the world outcomes have been applied to them, and
  // guards are matched to camps last.
  return {
    tiles,
    cities,
    camps: population.camps,
    entities: syncCampGuards(
      raided.entities.map((entity) => assignWorldRaidProfile(assignNation(entity, cities))),
      population.camps,
    ),
    party,
    ...findScene(saved, cities, party),
    ...clockAtDay(party.day),
  };
}

/**
 * The seed depends on the origin alone, so loading the same save again gives the same seed, for
 * the party as for the cities.
 */
const socketSeed = ({ originId }: Pick<Party, 'originId'>): string => `loaded|${originId || 'party'}`;

// Cities

function restoreCities(saved: readonly SavedCity[], tiles: readonly WorldTile[]): readonly City[] {
  const restored = assignLegacyNations(
    saved.map((city) => restoreCity(city, tiles)),
    worldMapSize,
  );
  // Quests need a second pass, because retargeting one looks at the whole list of restored cities.
  // A quest for which nothing comes back is dropped.
  return restored.map((city) => ({
    ...city,
    quests: city.quests.flatMap((quest) => retargetCampaignQuest(quest, city, restored) ?? []),
  }));
}

/**
 * A missing list becomes an empty one, and items that normalizeSavedItem gives nothing for are
 * left out.
 */
const restoreItems = (items: readonly ItemInstance[] = []): ItemInstance[] =>
  items.flatMap((item) => normalizeSavedItem(item) ?? []);

function restoreCity(saved: SavedCity, tiles: readonly WorldTile[]): City {
  // The market day also stands in for a missing recruit day: with a market day of 30 and no
  // recruit day, both become 30. A missing quest day becomes 1 regardless.
  const { lastMarketRefreshDay = 1, recruits = [], quests = [] } = saved;
  return repairCityFacilities({
    ...saved,
    faction: saved.faction ?? '',
    state: saved.state ?? 'NORMAL',
    facilities: saved.facilities ?? [],
    biome: saved.biome || biomeAt(tiles, saved.x, saved.y, worldMapSize),
    priceModifier: saved.priceModifier ?? rollPriceModifier(),
    market: restoreItems(stockUp(saved.market, saved.type)),
    recruits: recruits.map(normalizeSavedMember),
    quests,
    lastMarketRefreshDay,
    lastRecruitRefreshDay: saved.lastRecruitRefreshDay ?? lastMarketRefreshDay,
    lastQuestRefreshDay: saved.lastQuestRefreshDay ?? 1,
  });
}

type Span = readonly [low: number, high: number];

/**
 * The keys are matched against the subType of consumable templates. Each needs at least one match,
 * since `draw` takes for granted that its pick exists.
 */
const supplies: Readonly<Record<CityType, Readonly<Record<string, Span>>>> = {
  CAPITAL: { FOOD: [8, 12], MEDICINE: [4, 6], REPAIR_KIT: [3, 5] },
  TOWN: { FOOD: [6, 9], MEDICINE: [3, 4], REPAIR_KIT: [2, 4] },
  VILLAGE: { FOOD: [5, 7], MEDICINE: [2, 3], REPAIR_KIT: [2, 3] },
};

const draw = (subType: string, [low, high]: Span): ItemInstance[] => {
  const kinds = consumableTemplates.filter((template) => template.subType === subType);
  // Each pick is copied, so two equal items in a market aren't one shared object. The draw isn't
  // seeded: loading the same old save twice can give different stock.
  return Array.from({ length: randomIntWithRng(low, high, Math.random) }, () => ({ ...pickWithRng(kinds, Math.random)! }));
};

/**
 * A consumable without a subType doesn't count, so a market holding only such consumables is still
 * stocked up.
 */
const isOfToday = ({ type, subType }: ItemInstance): boolean =>
  type === 'HELMET' || type === 'SHIELD' || (type === 'CONSUMABLE' && !!subType);

/** Markets of the first versions had no helmets, shields and supplies, so these are added. A market with any of them is newer. */
function stockUp(market: readonly ItemInstance[] = [], cityType: CityType): readonly ItemInstance[] {
  if (market.some(isOfToday)) return market;
  return [
    ...market,
    ...pickRandomMarketItems(helmetTemplates, 2),
    ...pickRandomMarketItems(shieldTemplates, 2),
    ...Object.entries(supplies[cityType]).flatMap(([subType, span]) => draw(subType, span)),
  ];
}

// The band

const originOf = ({ originId, originName }: SavedParty): Origin | undefined =>
  originId ? originsById.get(originId) : origins.find(({ name }) => name === originName?.trim());

function restoreParty(saved: SavedParty, savedDay: number, home: MapPoint): Party {
  // A stored id decides alone: if it is unknown, the name isn't tried and there is no origin. The
  // name, trimmed, is used only when no id is stored.
  const origin = originOf(saved);
  const maxDeploySize = getMaxDeploySize(saved.maxDeploySize, origin?.maxDeploySize);
  const { members, protagonistId } = restoreMembers(saved, origin, maxDeploySize);
  const day = saved.day ?? savedDay;
  const inventory = restoreItems(saved.inventory);
  const isBlueprint = ({ type }: ItemInstance): boolean => type === 'BLUEPRINT';
  // Blueprints in the wagon become unlocked ids and leave the inventory below. With "a" unlocked
  // and blueprints of "a" and "b" in the wagon, the result is "a", "b", without a duplicate.
  const learned = inventory.filter(isBlueprint).map(blueprintIdOf);
  const { things, ...stores } = countStores(saved, inventory);
  const modifiers = origin?.modifiers;

  // A position needs both coordinates. If one is missing, the other is ignored and the band stands
  // at the first city.
  const { x, y } = saved.x === undefined || saved.y === undefined ? home : (saved as MapPoint);

  // Later entries win: defaults, then the save, then the fields rebuilt here. A known origin
  // overrides the saved battle XP multiplier, so a saved 1.5 becomes 1 if the origin sets none.
  // For the move speed only NOMAD_RIDER does so; others keep the saved value, or 1.
  const party: Party = {
    ...defaultParty,
    difficulty: 'EASY',
    crisisManager: createCrisisManager(),
    ...saved,
    x,
    y,
    day,
    ...stores,
    mercenaries: members,
    protagonistId,
    inventory: mergeMaterialStacks(things.filter((item) => !isBlueprint(item))),
    unlockedBlueprintIds: [...new Set([...(saved.unlockedBlueprintIds ?? []), ...learned])],
    inventoryUpgradeLevel: getSupplyWagonLevel(saved as Party),
    nationState: normalizeNationState(saved.nationState, day),
    campaignState: normalizeCampaignState(saved.campaignState),
    originId: saved.originId ?? origin?.id,
    originName: saved.originName ?? origin?.name,
    maxRosterSize: saved.maxRosterSize ?? origin?.maxRosterSize,
    maxDeploySize,
    maxRecruitTier: saved.maxRecruitTier ?? origin?.maxRecruitTier,
    protagonistDeath: saved.protagonistDeath ?? origin?.protagonistDeath ?? false,
    battleXpMultiplier: (origin ? modifiers?.battleXpMultiplier : saved.battleXpMultiplier) ?? 1,
    worldMoveSpeedMultiplier:
      (origin?.id === 'NOMAD_RIDER' ? modifiers?.worldMoveSpeedMultiplier : saved.worldMoveSpeedMultiplier) ?? 1,
  };
  const known = { ...party, discoveredAffixIds: collectDiscoveredAffixIds(party) };
  return pruneRepairQueue(migratePartySockets(known, socketSeed(party)));
}

/** In old saves medicine and repair supplies are items in the wagon. */
function countStores(saved: SavedParty, inventory: readonly ItemInstance[]) {
  // Both counters must be stored for the wagon to be left as it is. Otherwise both are counted
  // from the items.
  if (saved.medicine !== undefined && saved.repairSupplies !== undefined) {
    return { medicine: saved.medicine, repairSupplies: saved.repairSupplies, things: inventory };
  }
  const isOf = (kind: string) => (item: ItemInstance) => item.type === 'CONSUMABLE' && item.subType === kind;
  // The usual value replaces only a missing one: medicines with 15 and without a value give 15 +
  // 20 = 35, while a stored 0 adds nothing.
  const sumOf = (kind: string, usual: number): number =>
    inventory.filter(isOf(kind)).reduce((sum, { effectValue = usual }) => sum + effectValue, 0);
  // What was counted leaves the wagon, or the same stock would exist both as a number and as
  // items.
  return {
    medicine: sumOf('MEDICINE', 20),
    repairSupplies: sumOf('REPAIR_KIT', 50),
    things: inventory.filter((item) => !isOf('MEDICINE')(item) && !isOf('REPAIR_KIT')(item)),
  };
}

const restoreMember = (saved: Mercenary): Mercenary => {
  // Health is capped by the saved maximum, before the steps below run: 80 of 60 becomes 60.
  const alive = { ...saved, hp: Math.min(saved.hp, saved.maxHp) };
  // Read from the inside out: pending level-ups first, then perk points, then the bonus, and the
  // general clean-up last.
  return normalizeSavedMember(applyColossusBonus(ensurePerkPoints(normalizePendingLevelUps(alive))));
};

function restoreMembers(saved: SavedParty, origin: Origin | undefined, deployLimit: number) {
  const restored = saved.mercenaries.map(restoreMember);
  // Ids are repaired before the protagonist is looked for, because he is found again by his id
  // below.
  const unique = repairMercenaryIds(restored);
  // The stored id comes first, then the first member with the flag. The first member of the band
  // is taken only if the origin has protagonistDeath; otherwise there may be no protagonist.
  const protagonistId =
    saved.protagonistId ??
    (unique.find(({ isProtagonist }) => isProtagonist) ?? (origin?.protagonistDeath ? unique[0] : undefined))?.id;
  const crowned = unique.map((member): Mercenary => (member.id === protagonistId ? { ...member, isProtagonist: true } : member));
  // Trimming comes last, so that it sees the final ids and flags.
  return { members: trimFormationToDeployLimit(crowned, deployLimit), protagonistId };
}

function rebindQuest(party: Party, entities: readonly WorldEntity[], cities: readonly City[]): Party {
  const { activeQuest: quest } = party;
  if (!quest) return party;
  const anchors = { sourceCity: findCity(cities, quest.sourceCityId), partyPosition: party };
  return { ...party, activeQuest: rebindQuestTarget(quest, entities, anchors) };
}

// The map

/** Armies belong to the nation that holds their city now, and so do traders without a nation of their own. */
function assignNation(entity: WorldEntity, cities: readonly City[]): WorldEntity {
  const { isQuestTarget, strongholdId, worldAIType, type, linkedCityId } = entity;
  const isTrader = type === 'TRADER';
  // Quest targets and entities of a stronghold keep what they have, even if they are armies or
  // traders.
  if (isQuestTarget || strongholdId || (worldAIType !== 'ARMY' && !isTrader)) return entity;
  const nationId = findNation(findCity(cities, linkedCityId)?.faction)?.id;
  // Without a city, or with a faction that matches no nation, the entity stays as it is. An army
  // of one nation whose city is now held by another changes over; a trader with a nation doesn't.
  return !nationId || (isTrader && entity.nationId) ? entity : { ...entity, nationId };
}

const cityReach = 1.2;

function findScene({ view, currentCityId }: SavedGame, cities: readonly City[], party: Party) {
  // An unknown view, or one that isn't among the saved scenes, opens the map.
  const scene = savedScenes.find((known) => known === view) ?? 'WORLD_MAP';
  if (scene !== 'CITY') return { view: scene, currentCity: null };
  // The stored id is tried first, then the first city in the list nearer than the reach, which
  // needn't be the nearest. A distance of exactly 1.2 is too far.
  const currentCity = findCity(cities, currentCityId) ?? cities.find((city) => distanceBetween(city, party) < cityReach) ?? null;
  // A city view without a city can't be shown, so it falls back to the map.
  return { view: currentCity ? scene : ('WORLD_MAP' as const), currentCity };
}
