/*
 * Takes the world through a new day as a chain of steps, each of which gets the world the last one
 * returned. `passDays` starts the chain only when the whole part of the band's day has passed
 * `lastDailyTickDay`. Accounts, crisis and campaign each record the day they were last settled,
 * and the steps before the accounts still see the old one. What the player should know goes out
 * through `tell`, while the steps return the changed world.
 */
import type { RandomSource } from '../../data/random';
import { getDailyWages } from '../../people/wages';
import { applyCampaignQuestFailure } from '../campaign/campaignContracts';
import { advanceCampaignDay } from '../campaign/dailyTick';
import { applyCampaignCityStates, collectSelfOutcomeSupplies, spawnCampaignReinforcements } from '../campaign/majorEvents';
import { biomeAt, worldMapSize } from '../gen/tiles';
import { getStrongholdIncomeSummary } from '../stronghold/income';
import { advanceStrongholdRaids } from '../stronghold/raids';
import type { City, Party, Quest } from '../types';
import { dropQuest } from './contracts';
import { applyCrisisCityStates, decayMandate, tickCrisisManager } from './crises';
import { recoverNationRelations } from './nations';
import { replaceLostParty } from './population';
import { rebuildQuestBoards, type Realm } from './questBoard';
import { tellCampaign, type Moment, type World, type WorldStep } from './world';

/* The steps of each new day; `daySteps` holds their order. */

const today = ({ party }: World): number => Math.floor(party.day);

/** A band that can't pay starts its next battle with low morale. */
function payWages(party: Party, days: number, { tell }: Moment): Party {
  // Wages and stronghold income cover the same number of days, and the income counts before the
  // band is judged unable to pay. With 100 gold, an income of 20 and wages of 150 the purse of 120
  // is too small: the gold drops to 0 and morale to -1.
  const wages = getDailyWages(party.mercenaries) * days;
  const purse = party.gold + getStrongholdIncomeSummary(party.campaignState).totalIncome * days;
  if (purse >= wages) return { ...party, gold: purse - wages };
  if (party.mercenaries.length > 0) tell({ type: 'toast', text: '军饷不足：全员士气受挫（下次战斗动摇）', durationMs: 3000 });
  return { ...party, gold: 0, moraleModifier: -1 };
}

/**
 * Failing a quest of these groups also changes the campaign, not just the band's contract.
 */
export const isCampaignQuest = ({ questGroup }: Quest): boolean => questGroup === 'STRONGHOLD' || questGroup === 'FINALE';

/**
 * Leaves quests that are completed or have no deadline alone. With 3 days left, one day makes it
 * 2, and a quest that comes to 0 or below fails at once.
 */
function countDeadline(party: Party, days: number, moment: Moment): Party {
  const { activeQuest: quest } = party;
  if (!quest || quest.isCompleted || quest.noDeadline) return party;
  const daysLeft = quest.daysLeft - days;
  if (daysLeft > 0) return { ...party, activeQuest: { ...quest, daysLeft } };
  const failed = dropQuest(party);
  moment.tell({ type: 'toast', text: `契约失败「${quest.title}」：已超时（声望 -3）`, durationMs: 4000 });
  if (!isCampaignQuest(quest)) return failed;
  // Works on the campaign state from before the quest was dropped, and its result replaces the one
  // in `failed`.
  const { campaignState, announcement } = applyCampaignQuestFailure(party.campaignState, quest, Math.floor(party.day));
  tellCampaign(moment, announcement);
  return { ...failed, campaignState };
}

/** A rescued member rests in the reserve. The player is told when that is over, because nobody joins the formation by himself. */
const remindOfRested: WorldStep = (world, { tell }) => {
  // Only members whose rest ended after the last settled day and no later than today are named. If
  // day 4 was settled and it is now day 6, that means 5 and 6, so nobody is named twice or missed
  // when days are skipped.
  const day = today(world);
  const rested = world.party.mercenaries.filter(
    ({ formationIndex, unavailableUntilDay: until = 0 }) =>
      formationIndex === null && until > world.lastDailyTickDay && until <= day,
  );
  const names = rested.map(({ name }) => name).join('、');
  if (names) tell({ type: 'notices', texts: [`${names}休战期满，可在营地重新上阵`], day });
  return world;
};

/** Without this notice the player couldn't tell why his members lose hit points. */
const warnOfHunger: WorldStep = (world, { tell }) => {
  const { food, mercenaries } = world.party;
  // Repeated on each new day for as long as the food is gone. An empty band gets no warning.
  const isStarving = food <= 0 && mercenaries.length > 0;
  if (isStarving) tell({ type: 'notices', texts: ['断粮：成员掉血并停止恢复，下次战斗动摇'], day: today(world) });
  return world;
};

const settleAccounts: WorldStep = (world, moment) => {
  // Can be more than 1 when time has jumped. Wages, income and the deadline are then settled for
  // all these days together.
  const days = today(world) - world.lastDailyTickDay;
  const paid = payWages(world.party, days, moment);
  return { ...world, party: countDeadline(paid, days, moment), lastDailyTickDay: today(world) };
};

/**
 * Crises belong to the STANDARD mode. The step keeps its own day, `lastCrisisTickDay`, so it can't
 * run twice on one day.
 */
const passCrisisDay: WorldStep = (world, { rng, tell }) => {
  const { party, cities } = world;
  if (world.gameMode !== 'STANDARD' || today(world) <= world.lastCrisisTickDay) return world;
  const before = party.crisisManager;
  // The mandate decays before the tick, so today's loss already counts when the tick compares it
  // with the thresholds.
  const { crisisManager, announcement } = tickCrisisManager(decayMandate(before, party.day), party.day, party.difficulty, rng);
  if (announcement) tell({ type: 'crisis', announcement });
  // The crisis of the day before counts as well: on the day one ends, its cities must still be
  // visited once to get their normal state back.
  const isFelt = crisisManager.activeCrisis ?? before.activeCrisis;
  // An announcement stops time, so that the player can read it before the world goes on.
  return {
    ...world,
    timeScale: announcement ? 0 : world.timeScale,
    party: { ...party, crisisManager },
    cities: isFelt ? applyCrisisCityStates(cities, crisisManager.activeCrisis) : cities,
    lastCrisisTickDay: today(world),
  };
};

/** Advances the campaign, then the raids on the band's strongholds. */
const passCampaignDay: WorldStep = (world, moment) => {
  if (world.gameMode !== 'STANDARD' || today(world) <= world.lastCampaignTickDay) return world;
  const day = today(world);
  const party = recoverNationRelations(world.party, day);
  // The state before the advance is kept, because the supplies are worked out from both the old
  // and the new one.
  const before = party.campaignState;
  const { campaignState, announcement } = advanceCampaignDay(before, party.day, party.difficulty, world.cities);
  const isTold = tellCampaign(moment, announcement);
  // `campaignState` is written last, so the advanced state wins over the one the party still
  // carries.
  const supplied = { ...collectSelfOutcomeSupplies(party, before, campaignState), campaignState };

  // The cities get their new states before the reinforcements and the contracts, since both are
  // worked out from them.
  const cities = setCityStates(world.cities, supplied);
  const reinforced = spawnCampaignReinforcements(world.entities, cities, campaignState, party.day);
  const raids = advanceStrongholdRaids(supplied, world.camps, reinforced, day);
  if (raids.notices.length > 0) moment.tell({ type: 'notices', texts: raids.notices, day });
  return {
    ...world,
    timeScale: isTold ? 0 : world.timeScale,
    party: raids.party,
    entities: raids.entities,
    cities: rebuildQuestBoards({ party: supplied, cities, camps: world.camps }, moment.rng),
    lastCampaignTickDay: day,
  };
};

/** Sets the state of every city: first by the crisis, then by the campaign, which overrides it. */
export function setCityStates(cities: readonly City[], party: Party): readonly City[] {
  // The inner call resets each city to the crisis state or NORMAL, which also clears what the
  // campaign had set earlier. The campaign then has to be applied again on top, so the two calls
  // can't be swapped.
  const campaign = party.campaignState;
  const crisis = party.crisisManager.activeCrisis;
  return applyCampaignCityStates(applyCrisisCityStates(cities, crisis), campaign.activeMajorEvent, campaign, party.day);
}

/** Brings the states and the contracts of all cities up to date. */
export const updateCities = (realm: Realm, rng?: RandomSource): readonly City[] =>
  rebuildQuestBoards({ ...realm, cities: setCityStates(realm.cities, realm.party) }, rng);

const refillRoads: WorldStep = (world, { rng }) => {
  const { entities, cities, tiles, party, gameMode } = world;
  return gameMode === 'STANDARD' ? { ...world, entities: replaceLostParty(entities, cities, tiles, party, rng) } : world;
};

const announceDayOnTheRoad: WorldStep = (world, { tell }) => {
  const { party, tiles } = world;
  // A band without a target is not on the road, so nothing is told.
  if (party.targetX !== null) tell({ type: 'dayOnTheRoad', biome: biomeAt(tiles, party.x, party.y, worldMapSize) });
  return world;
};

/**
 * The order matters. `remindOfRested` needs the old `lastDailyTickDay`, which `settleAccounts`
 * overwrites. The crisis comes before the campaign, which sets the city states again from the
 * day's new crisis.
 */
const daySteps: readonly WorldStep[] = [
  remindOfRested,
  warnOfHunger,
  settleAccounts,
  passCrisisDay,
  passCampaignDay,
  refillRoads,
  announceDayOnTheRoad,
];

/**
 * Returns the same world when no new day has begun, so it can be called at any time.
 */
export const passDays: WorldStep = (world, moment) =>
  today(world) > world.lastDailyTickDay ? daySteps.reduce((now, step) => step(now, moment), world) : world;
