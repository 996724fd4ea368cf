/*
 * Plays two stories through the stronghold functions together with the campaign and the world
 * loop. The first takes one party from founding through building, trade, looting and repair to a
 * move; each step starts from the party that the last one left, so their order matters. The second
 * lets raiders march in the running world and compares their arrival with the announced one.
 */
import { expect, test } from 'vitest';
import { applyCampaignQuestCompletion } from '../campaign/campaignContracts';
import { advanceCampaignDay } from '../campaign/dailyTick';
import { makeWorld } from '../sim/testLife';
import { advanceWorld, clockAtDay } from '../sim/worldLoop';
import type { Party, WorldEntity } from '../types';
import { completeReturnedCaravans, dispatchStrongholdCaravan, syncStrongholdCaravans } from './caravans';
import { foundStronghold, startStrongholdDefense } from './founding';
import { getStrongholdIncomeSummary } from './income';
import { advanceStrongholdRaids, getStrongholdRaidStatus, repairRaidedStronghold, resolveRaidEngagements } from './raids';
import { getStrongholdBonuses, startStrongholdRankUpgrade, upgradeStrongholdBuilding } from './ranks';
import { relocateStronghold } from './relocation';
import { makeCamp, makeHold, makeLand, makeLord } from './testStronghold';
import type { Stronghold } from './types';

/** Stands in for movement on the map: raiders reach their target at once. */
const arrive = (entity: WorldEntity): WorldEntity =>
  entity.strongholdAction === 'RAID_ASSAULT'
    ? { ...entity, x: entity.targetX ?? entity.x, y: entity.targetY ?? entity.y }
    : entity;

/**
 * Needs a party with an active stronghold, so call it only after the founding.
 */
const holdOf = (party: Party): Stronghold => party.campaignState.stronghold!;

/**
 * Skips the fight: the contract is marked as completed and handed to the campaign, which applies
 * the outcome to the stronghold. The party must have an active contract.
 */
const winContract = (party: Party): Party => {
  const quest = { ...party.activeQuest!, isCompleted: true };
  return {
    ...party,
    activeQuest: null,
    campaignState: applyCampaignQuestCompletion(party.campaignState, quest, party.day).campaignState,
  };
};

test('a stronghold is founded, extended, looted, repaired and moved', () => {
  // The camp lies at (36, 30), six tiles from the stronghold, and is the one that raids it later.
  const land = makeLand({ camps: [makeCamp()] });
  const founded = foundStronghold(makeLord([]), land);
  expect(founded.error).toBeUndefined();
  expect(holdOf(founded.party)).toMatchObject({ id: 'stronghold-30-30-10', status: 'CONTESTED', integrity: 80 });
  // The lord starts with 20000 gold, so the founding costs 1000.
  expect(founded.party).toMatchObject({ gold: 19000, activeQuest: { strongholdAction: 'FOUNDATION_DEFENSE' } });
  // The contract must point at the very enemy that was made with it.
  expect(founded.defenseEntity?.id).toBe(founded.party.activeQuest?.targetEntityId);
  expect(founded.party.campaignState.routeInfluence.SELF).toBe(8);

  let party = winContract(founded.party);
  // The won defense lifts the integrity from 80 to 95.
  expect(holdOf(party)).toMatchObject({ status: 'ACTIVE', underSiege: false, integrity: 95 });
  for (const building of ['RELAY_POST', 'GRANARY', 'COUNCIL_HALL']) party = upgradeStrongholdBuilding(party, building).party;
  expect(getStrongholdBonuses(party.campaignState)).toMatchObject({ foodMult: -0.05, moveMult: 0.03, influenceMult: 0.1 });

  const growing = startStrongholdRankUpgrade(party, []);
  expect(growing.party.activeQuest?.difficulty).toBe(2);
  // The granary still stands, but its bonus rests while the extension is undefended.
  expect(getStrongholdBonuses(growing.party.campaignState).foodMult).toBe(0);
  // if the contract to defend the extension was lost, the band can get a new one
  party = winContract(startStrongholdDefense({ ...growing.party, activeQuest: null }, []).party);
  expect(holdOf(party)).toMatchObject({ rank: 'FORT', level: 2, status: 'ACTIVE', integrity: 100 });

  const sent = dispatchStrongholdCaravan(party, land.cities);
  expect(sent.error).toBeUndefined();
  // Nothing walks on a map in this story, so the caravan is put on its way home by hand.
  const caravan: WorldEntity = { ...sent.entity!, strongholdCaravanPhase: 'RETURNING' };
  // The caravan is still among the entities, so the sync has nothing to correct.
  expect(syncStrongholdCaravans(sent.party, [caravan]).changed).toBe(false);
  const traded = completeReturnedCaravans(sent.party, [caravan], land.cities);
  // Reckoned from the gold before the caravan left: 80 laid out and 360 brought in, a gain of 280.
  expect(traded.party.gold).toBe(party.gold - 80 + 360);
  expect(getStrongholdIncomeSummary(traded.party.campaignState).totalIncome).toBe(50);

  // guards are taken off the map, so the next raid loots the stronghold
  party = traded.party;
  let entities: readonly WorldEntity[] = traded.entities;
  // A Set keeps the order in which values were first added, so the checks below cover the order of
  // the phases and incomes as well as their values.
  const phases = new Set<string>();
  const incomes = new Set<number>();
  // Read once before the loop, since the end of a raid would set a new day and push the loop's
  // limit away.
  const { nextRaidDay } = holdOf(party);
  while (party.day < nextRaidDay + 8) {
    party = { ...party, day: party.day + 1 };
    const raid = advanceStrongholdRaids(party, land.camps, entities, party.day);
    // Armies are dropped and raiders set on their target before fights are resolved, so the
    // raiders find nobody in their way.
    const fight = resolveRaidEngagements(
      raid.party,
      raid.entities.filter((entity) => entity.type !== 'ARMY').map(arrive),
      party.day,
    );
    ({ party, entities } = fight);
    phases.add(holdOf(party).raidPhase);
    incomes.add(getStrongholdIncomeSummary(party.campaignState).totalIncome);
  }
  // MARCHING is missing because raiders arrive in the same pass in which they set out, and the
  // phase is noted only after that.
  expect([...phases]).toEqual(['NONE', 'WARNING', 'RAIDING', 'RAIDED']);
  expect([...incomes]).toEqual([50, 25, 0]);
  // The stronghold is still RAIDED here, so the move is refused until the repair below.
  expect(relocateStronghold(party, undefined, land).error).toBe('当前有袭击预警或据点尚未恢复');
  const repaired = repairRaidedStronghold(party, holdOf(party).id, party.day);
  expect(repaired.cost).toBe(600);

  // the map calls this place 29, 55, although the stronghold will stand on the nearest tile
  const away = { ...repaired.party, x: 29.9, y: 55 };
  const moving = relocateStronghold(away, undefined, land, entities);
  expect(moving.announcement?.description).toContain('将迁往（29，55）');
  expect(moving.announcement?.effectSummary).toBe('花费 1600 金，预计耗时 3 天');
  expect(getStrongholdIncomeSummary(moving.party.campaignState).totalIncome).toBe(0);
  // One call for the day of arrival is enough: three days after the start, as announced.
  const arrival = advanceCampaignDay(moving.party.campaignState, away.day + 3);
  // The rank moves along, but the roads don't: the linked city goes over to the interrupted ones.
  expect(arrival.campaignState.stronghold).toMatchObject({
    x: 30,
    y: 55,
    status: 'ACTIVE',
    rank: 'FORT',
    linkedCityIds: [],
    interruptedLinkedCityIds: ['city-1'],
    roadLevel: 0,
  });
});

test.each([
  ['walks', () => true],
  ['mostly stands', (moment: number) => moment % 10 === 0],
])('raiders arrive after the two days that were announced, while the band %s', (_, isWalking) => {
  const camps = [makeCamp({ x: 18 })];
  // The raid begins in the middle of a march without a raiding entity, so the call below has to
  // supply the raiders. Day 10.1 makes the test cover a start that isn't on a whole day.
  const lord = makeLord([makeHold({ raidPhase: 'MARCHING', raidSourceCampId: 'camp' })], { x: 20, y: 5, day: 10.1 });
  const { party, entities } = advanceStrongholdRaids(lord, camps, [], lord.day);
  expect(getStrongholdRaidStatus(holdOf(party), camps, entities, party.day).estimatedArrivalDays).toBe(2);

  let world = makeWorld({ party, camps, entities, ...clockAtDay(party.day) });
  // The limit ends the loop if the raiders never arrive; the phase check below then fails instead
  // of the test hanging.
  for (let moment = 0; holdOf(world.party).raidPhase === 'MARCHING' && moment < 5000; moment++) {
    // The band walks to and fro between x = 35 and x = 5, turning after 50 moments. A null x
    // leaves it without a target for that moment.
    const [targetX, targetY] = [isWalking(moment) ? (moment % 100 < 50 ? 35 : 5) : null, 5];
    // The fixed step and the constant 0.5 in place of a random number make the run repeatable.
    ({ world } = advanceWorld({ ...world, party: { ...world.party, targetX, targetY }, timeScale: 1 }, 0.1, () => 0.5));
  }
  expect(holdOf(world.party).raidPhase).toBe('RAIDING');
  // Rounded up, as a march of 1.3 days still counts as two. More than one day and up to two will
  // pass.
  expect(Math.ceil(world.party.day - party.day)).toBe(2);
});
