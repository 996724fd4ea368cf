/*
 * Checks the life of a contract from acceptance through escort arrival to payment or giving up.
 * Contracts are accepted in a small world of three cities with a random source that returns one
 * fixed number, so places and ambushes are repeatable. Tests that need closed cities, other
 * terrain or camps spread their changes over that shared world and leave it untouched for the
 * rest.
 */
import { describe, expect, test } from 'vitest';
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { createCampaignState } from '../campaign/campaignState';
import { buildMajorEvent } from '../campaign/majorEvents';
import { majorEvents } from '../campaign/tables';
import type { CampaignState } from '../campaign/types';
import { makeQuest, makeTiles } from '../testWorld';
import type { Party, Quest } from '../types';
import { acceptContract } from './acceptContract';
import { withCurrentRewards, completeQuest, questReputationReward, questRewardSummary } from './contractRewards';
import { canDropQuest, isEscortCaravanAtDestination, resolveEscortArrival } from './contracts';
import { createCrisisManager, startCrisis } from './crises';
import { escortAmbushPosition } from './escortAmbush';
import { createNationState } from './nations';
import { cityAt, makeBand, makeCamp, makeEntity, makeWorld, smallMap } from './testLife';

/**
 * Home and the next city share the row y 20, 22 tiles apart, which keeps the distances below easy
 * to work out.
 */
const cities = [cityAt('安邑', 8, 20, { faction: 'WEI' }), cityAt('大梁', 30, 20, { faction: 'WEI' }), cityAt('邯郸', 34, 38)];
/**
 * The cast tells the type checker that both cities exist; plain destructuring of an array may not
 * promise that.
 */
const [home, next] = cities as [(typeof cities)[0], (typeof cities)[0]];
const world = makeWorld({ cities, party: makeBand({ x: home.x, y: home.y }) });
/**
 * The fixed id lets tests predict ids built from it. Own values go last, so they can replace the
 * id and the source city.
 */
const offer = (own: Partial<Quest>) => makeQuest({ id: 'q', sourceCityId: home.id, ...own });

/**
 * Every random draw gives the same number. After a refusal the quest may be null despite its type,
 * so tests of refusals look at the world and the refusal instead.
 */
const accept = (own: Partial<Quest>, draw = 0.5, where = world) => {
  const { world: after, refusal } = acceptContract(where, offer(own), home, { rng: () => draw });
  return { quest: after.party.activeQuest!, entities: after.entities, refusal, after };
};

describe('a contract is taken', () => {
  test('a hunted party appears outside the city; for the name of a roaming boss it is that boss', () => {
    const { quest, entities } = accept({ type: 'HUNT', targetEntityName: '流寇头目' });
    expect(entities).toMatchObject([{ id: quest.targetEntityId, name: '流寇头目', isQuestTarget: true, faction: 'HOSTILE' }]);
    // Measures the distance alone, so the direction in which the party appears doesn't matter.
    expect(Math.hypot(entities[0]!.x - home.x, entities[0]!.y - home.y)).toBeCloseTo(5.5);
    expect(accept({ type: 'HUNT', targetEntityName: '山魁' }).entities[0]).toMatchObject({
      isBossEntity: true,
      bossId: 'BOSS_SHANKUI',
    });
    // Without a name in the offer, acceptance has to fill one in.
    expect(accept({ type: 'HUNT', targetEntityName: undefined }).quest.targetEntityName).toBeTruthy();
  });

  test('a patrol has its place, its radius and its enemies', () => {
    const { quest, entities } = accept({ type: 'PATROL', difficulty: 3, targetEntityName: '流寇' }, 0);
    expect(quest).toMatchObject({
      patrolKillsRequired: 8,
      patrolKillsDone: 0,
      patrolArrived: false,
      patrolTargetName: '安邑东侧官道',
    });
    expect(quest.patrolRadius).toBeCloseTo(2.4);
    // enemies don't come within sight of a town, so a new town nearby moves the place
    const crowded = { ...world, cities: [...cities, cityAt('城外', quest.patrolTargetX! + 6, quest.patrolTargetY!)] };
    // The draw is still 0, so it is the added town, 6 tiles east of the first place, that moves
    // the patrol.
    expect(accept({ type: 'PATROL', difficulty: 3 }, 0, crowded).quest.patrolTargetX).not.toBe(quest.patrolTargetX);
    // Two enemies are placed, and both have the patrol's place as their home, not the city.
    expect(entities.map(({ homeX }) => homeX)).toEqual([quest.patrolTargetX, quest.patrolTargetX]);
  });

  test('a patrol surrounded by mountains is placed east of the city', () => {
    const tiles = makeTiles(smallMap, () => 'MOUNTAIN');
    // With mountains everywhere no place suits, and the fallback is 5 tiles east of home: from (8,
    // 20) to (13, 20).
    const { quest } = accept({ type: 'PATROL' }, 0.3, { ...world, tiles });
    expect([quest.patrolTargetX, quest.patrolTargetY]).toEqual([home.x + 5, home.y]);
  });

  test('a caravan sets out to the next city, sometimes with ambushers on its way', () => {
    // At difficulty 3 a draw of 0.7 brings ambushers and 0.76 doesn't, so the limit lies between
    // the two.
    const { quest, entities } = accept({ type: 'ESCORT', difficulty: 3 }, 0.7);
    expect(quest).toMatchObject({ targetCityId: '大梁', targetCityName: '大梁', targetEntityId: entities[0]!.id });
    // The caravan comes first in the list and the ambushers follow; other tests here pick them by
    // that order.
    expect(entities.map(({ aiState }) => aiState)).toEqual(['TRAVEL', 'AMBUSH', 'AMBUSH']);
    expect(accept({ type: 'ESCORT', difficulty: 3 }, 0.76).entities).toHaveLength(1);
  });

  test('ambushers lie on both sides of the road, each on its own stretch', () => {
    const way = { route: [{ x: 30, y: 20 }], from: home, to: next };
    const places = [0, 1].map((index) => escortAmbushPosition(way, index, 2, () => 0));
    // The road runs along y 20, so 22.5 and 17.5 are 2.5 tiles to either side of it. The second
    // ambusher waits about 4.4 tiles further on.
    expect(places.map(({ x, y }) => [x, y].map((value) => Math.round(value * 10) / 10))).toEqual([
      [17.5, 22.5],
      [21.9, 17.5],
    ]);
  });

  test('ambushers keep away from towns on the way', () => {
    // The destination is fixed, or the town added below could become the nearest city and change
    // the whole route.
    const escort = { type: 'ESCORT', difficulty: 3, targetCityId: next.id } as const;
    const [, ambusher] = accept(escort, 0.7).entities;
    // The town is put exactly where the ambusher stood, which forces a different place for the
    // same draw.
    const town = cityAt('驿亭', ambusher!.x, ambusher!.y);
    const [, moved] = accept(escort, 0.7, { ...world, cities: [...cities, town] }).entities;
    expect(Math.hypot(moved!.x - town.x, moved!.y - town.y)).toBeGreaterThan(5);
  });

  test('goods go to a city that lets the band in', () => {
    const nationState = { ...createNationState(), relations: { ZHAO: -60 } };
    const near = cityAt('晋阳', 12, 20, { faction: 'ZHAO' });
    const where = { ...world, cities: [...cities, near], party: makeBand({ nationState }) };
    // The closed city is nearest, 4 tiles from home, yet it is passed over for one 22 tiles away.
    expect(accept({ type: 'DELIVERY' }, 0.5, where).quest.targetCityId).toBe('大梁');
    // A destination named in the offer is kept, even though a nearer open city exists.
    expect(accept({ type: 'DELIVERY', targetCityId: '邯郸' }, 0.5, where).quest.targetCityName).toBe('邯郸');
  });

  test('one to a city that is closed to the band is refused', () => {
    const party = makeBand({ nationState: { ...createNationState(), relations: { ZHAO: -60 } } });
    // Home stays in a friendly nation, so the refusal can only come from the destination.
    const where = { ...world, cities: [home, { ...next, faction: 'ZHAO' }], party };
    // These are the two types that are paid at their destination; a closed city there could never
    // hand over the reward.
    for (const type of ['DELIVERY', 'ESCORT'] as const)
      expect(accept({ type, targetCityId: next.id }, 0.5, where)).toMatchObject({
        after: where,
        refusal: '赵国拒绝战团入城，停战后可恢复往来。',
      });
  });

  test('a caravan goes to the city that is nearest by road, not by air', () => {
    const [near, far] = [cityAt('山后', 8, 28, { faction: 'WEI' }), next];
    // The city behind the mountains is 8 tiles away by air, but its road goes east to x 39, down
    // to y 28 and back: 31 + 8 + 31 = 70 tiles. The other city is 22 tiles along the straight
    // road.
    const tiles = makeTiles(smallMap, (x, y) => (y === 20 || x === 39 || (y === 28 && x >= 8) ? 'ROAD' : 'MOUNTAIN'));
    expect(accept({ type: 'ESCORT' }, 0.9, { ...world, cities: [home, near, far], tiles }).quest.targetCityId).toBe(far.id);
  });

  test('a besieged city has one garrison, however often it is attacked', () => {
    const siege = { type: 'SIEGE', targetCityId: next.id, siegeEnemyType: 'ARMY' } as const;
    const { quest, after } = accept(siege);
    // The garrison's id is made from the contract's id and the city's, so the same siege yields
    // the same id again.
    expect(quest).toMatchObject({ targetEntityId: 'siege-target-q-大梁', targetEntityName: '大梁守军', targetEnemyType: 'ARMY' });
    // Accepts the siege again in the world that already holds its garrison; a second one must not
    // appear.
    expect(accept(siege, 0.5, after).entities).toHaveLength(1);
    expect(accept({ type: 'SIEGE' }).quest.targetEntityName).toBe('外围军寨守军');
  });

  test('one against a camp sends the band there at once; a destroyed camp is refused', () => {
    const camp = makeCamp();
    const { after } = accept({ targetCampId: camp.id }, 0.5, { ...world, camps: [camp] });
    // No party is placed for a camp contract. The band's travel target is set instead, and time
    // stops.
    expect(after).toMatchObject({ timeScale: 0, entities: [], party: { targetX: 5, targetY: 5, activeQuest: { id: 'q' } } });
    const burnt = { ...world, camps: [{ ...camp, destroyed: true }] };
    expect(accept({ targetCampId: camp.id }, 0.5, burnt)).toMatchObject({
      after: burnt,
      refusal: '目标营地已被清除，请选择其他委托',
    });
  });

  test('one in the city of a hostile nation is refused', () => {
    // Here the nation of the city that offers the contract is hostile, not that of a destination.
    const party = makeBand({ nationState: { ...createNationState(), relations: { WEI: -50 } } });
    const hostile = { ...world, party };
    expect(accept({}, 0.5, hostile)).toMatchObject({ after: hostile, refusal: '当前无法接受该国委托' });
  });
});

describe('an escort', () => {
  // The destination is at (30, 20) and the caravan starts 10 tiles short of it.
  const quest = offer({ type: 'ESCORT', targetCityId: next.id, targetEntityId: 't' });
  const caravan = makeEntity({ id: 't', type: 'TRADER', x: 20, y: 20 });
  // Moves the band along y 20. The caravan stays where it is unless other entities are passed.
  const reasonAt = (x: number, entities = [caravan]) => resolveEscortArrival(quest, entities, cities, x, 20).reason;

  test('ends when the caravan is there, or the band', () => {
    expect(reasonAt(20)).toBeUndefined();
    // At x 29 the band is 1 tile from the city, within the arrival distance of 1.25.
    expect(reasonAt(29)).toBe('PARTY_AT_DESTINATION');
    // A lost caravan doesn't stop the band from arriving; only the reason differs.
    expect(reasonAt(29, [])).toBe('TARGET_MISSING_PARTY_AT_DESTINATION');
    // The band is still 10 tiles away, so the caravan's own arrival is enough.
    expect(reasonAt(20, [{ ...caravan, x: 29 }])).toBe('ENTITY_ARRIVED');
  });

  test('ends within 0.45 tiles of the end of its route', () => {
    const route = [home, { x: 20.4, y: 20 }];
    // The caravan is too far from the city for the arrival distance, which leaves the route rule
    // to decide.
    const isThere = (escortRouteIndex: number, escortRoute = route) =>
      isEscortCaravanAtDestination(quest, { ...caravan, escortRoute, escortRouteIndex }, next);
    // In order: 0.4 tiles from the end on the last stretch counts; the same place on an earlier
    // stretch doesn't; 0.5 tiles is too far; an index past the last point counts at any distance.
    expect([isThere(1), isThere(0), isThere(1, [home, { x: 20.5, y: 20 }]), isThere(2)]).toEqual([true, false, false, true]);
  });
});

describe('a reward', () => {
  test('is summed up in one line', () => {
    expect(questRewardSummary(makeQuest({ rewardGold: 300, rewardReputation: 8 }))).toBe('300 金币，声望 +8');
    const ofWar = makeQuest({ rewardGold: 320, rewardReputation: 8, rewardInfluence: 10, rewardQinProgress: -1 });
    expect(questRewardSummary(ofWar)).toBe('320 金币，声望 +8，路线影响 +10，秦势压力 -1');
    // A reward of 0 means that none is set, so the table's value for the type and difficulty
    // applies.
    expect(questReputationReward(makeQuest({ type: 'PATROL', difficulty: 2, rewardReputation: 0 }))).toBe(8);
  });

  test('is shown as it will be given: without influence once the event is over', () => {
    const quest = makeQuest({ questGroup: 'MAJOR_EVENT', routeId: 'QIN', rewardInfluence: 10, rewardQinProgress: 1 });
    const activeMajorEvent = buildMajorEvent(majorEvents[0]!, 1);
    // Leaves the contract's own numbers the same and varies only the campaign, so any difference
    // comes from the event.
    const gains = (campaignState: CampaignState) => {
      const { rewardInfluence, rewardQinProgress } = withCurrentRewards(quest, makeBand({ campaignState }));
      return [rewardInfluence, rewardQinProgress];
    };
    // The contract promises 10 and 1, but without an active event the trial completion changes
    // nothing.
    expect(gains(createCampaignState())).toEqual([0, 0]);
    expect(gains({ ...createCampaignState(), activeMajorEvent })).toEqual([10, 1]);
  });

  // Hands in a completed contract with every draw at 0. Values for the band go last and may
  // replace even the contract.
  const turnIn = (own: Partial<Quest>, band: Partial<Party> = {}) =>
    completeQuest(
      { cities, camps: [], party: makeBand({ activeQuest: offer({ isCompleted: true, ...own }), ...band }) },
      () => 0,
    );

  test('is paid once, also into a full wagon', () => {
    const sword = instanceFromTemplate(equipmentTemplatesById.get('w_sword_1')!, 'reward');
    // Each copy needs its own id, or the 500 swords would all be the same item.
    const inventory = Array.from({ length: 500 }, (_, place) => ({ ...sword, id: `${place}` }));
    const { party } = turnIn({ rewardItem: sword }, { inventory, gold: 5 })!;
    expect(party).toMatchObject({ gold: 205, reputation: 5, activeQuest: null, ambitionState: { contractsCompleted: 1 } });
    // The reward is added as item 501 instead of being lost.
    expect(party.inventory).toHaveLength(501);
    // Hands in the party that was just paid: its contract is gone, so there is no second reward.
    expect(completeQuest({ cities, camps: [], party })).toBeNull();
  });

  test('of a contract against a crisis also raises the mandate and the band’s intervention', () => {
    const { crisisManager } = startCrisis({ ...createCrisisManager(), mandateOfHeaven: 40 }, 'PLAGUE', 'NORMAL', 1);
    // The id marks this as a contract against a crisis and names its template. An ordinary id
    // would raise the mandate but not the intervention.
    const { party } = turnIn({ id: 'cq-cq7-安邑-3' }, { crisisManager })!;
    // The mandate goes from 40 to 49 by two gains together: the one for any contract and the one
    // for the crisis.
    expect(party.crisisManager).toMatchObject({ mandateOfHeaven: 49, activeCrisis: { playerIntervention: 20 } });
  });
});

// Each row gives the wording, the state of the contract, the relation to the paying city's nation
// and whether it can be given up. The last two rows differ only in that relation.
test.each([
  ['to be done', { isCompleted: false }, 0, true],
  ['done', { isCompleted: true }, 0, false],
  ['done for a city that is closed by now', { isCompleted: true }, -60, true],
])('whether a contract that is %s can be given up', (_, own, relation, canDrop) => {
  const nationState = { ...createNationState(), relations: { WEI: relation } };
  expect(canDropQuest(makeBand({ activeQuest: offer(own), nationState }), cities)).toBe(canDrop);
});
