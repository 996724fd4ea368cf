/*
 * Checks both stages of a battle's aftermath on small hand-made worlds: settleWorldAfterBattle,
 * which runs when the fight ends, and closeBattleInWorld, which runs when the player closes the
 * result. The builders put the band and its enemy on the same spot, (5, 5), and a test overrides
 * just the fields that its case turns on. Tests mostly call one stage alone with a quest already
 * in the state they need. The patrol notices need both in order, because the second stage reads
 * the quest that the first has left.
 */
import { describe, expect, test } from 'vitest';
import { roamingBossDefinitions } from '../combat/setup/roamingBosses';
import { makeMercenary, makeParty } from '../people/testPeople';
import { createCrisisManager } from '../world/sim/crises';
import { newGameClock, startOfGame, type World } from '../world/sim/world';
import { makeCity, makeQuest } from '../world/testWorld';
import type { Camp, Party, Quest, WorldEntity } from '../world/types';
import { closeBattleInWorld, settleWorldAfterBattle } from './battleAftermath';

/**
 * One killed and two routed make 3 for a patrol's tally, so a patrol that starts at 2 ends at 5
 * when the victory counts.
 */
const won = { victory: true, isRetreat: false, enemiesKilled: 1, enemiesRouted: 2 };
const lost = { ...won, victory: false };

const enemy: WorldEntity = { id: 'b1', name: '流寇', type: 'BANDIT', faction: 'HOSTILE', x: 5, y: 5 };
/**
 * The day is fractional on purpose: whole-day records must show 8, while a time reckoned from the
 * exact day shows 8.75. A reputation of 9 leaves room to see a loss.
 */
const world = (party: Partial<Party> = {}, own: Partial<World> = {}): World => ({
  ...startOfGame,
  ...newGameClock,
  gameMode: 'STANDARD',
  tiles: [],
  cities: [makeCity()],
  entities: [],
  camps: [],
  party: makeParty({ x: 5, y: 5, day: 8.5, reputation: 9, ...party }),
  ...own,
});
const fought = (entity: Partial<WorldEntity> = {}, own = {}) => ({
  entity: { ...enemy, ...entity },
  defeatedEntityId: 'b1',
  bossId: '',
  bossCampId: '',
  ...own,
});

describe('a victory', () => {
  test('completes the hunt for the beaten party, and no other', () => {
    const hunt = (targetEntityId: string) => world({ activeQuest: makeQuest({ targetEntityId }) });
    const isDone = (before: World, defeatedEntityId: string) =>
      settleWorldAfterBattle(before, fought({}, { defeatedEntityId }), won).party.activeQuest!.isCompleted;
    expect([isDone(hunt('b1'), 'b1'), isDone(hunt('b2'), 'b1'), isDone(hunt(''), '')]).toEqual([true, false, false]);
  });

  // Six kills are required, so a counted victory (2 + 3 = 5) stays below the cap and the full gain
  // can be seen.
  const patrol = { type: 'PATROL', patrolArrived: true, patrolTargetX: 5, patrolTargetY: 5, patrolKillsRequired: 6 } as const;

  // The rows bracket the limit: once the band has arrived, a distance of 2.5 counts and 3 doesn't.
  // Before arrival, 2.5 counts just against the patrol's own enemy, since beating it sets the
  // arrival first. An army on its way to a stronghold is left out even on the very spot.
  test.each([
    ['in place', { x: 5, y: 5 }, {}, 5],
    ['the patrol’s own enemy before the band has arrived', { x: 7.5 }, { isQuestTarget: true }, 5, { patrolArrived: false }],
    ['another enemy before the band has arrived', { x: 7.5 }, {}, 2, { patrolArrived: false }],
    ['a little outside', { x: 7.5, y: 5 }, {}, 5],
    ['too far away', { x: 8, y: 5 }, {}, 2],
    ['against an army on its way to a stronghold', {}, { strongholdAction: 'RAID_ASSAULT' } as const, 2],
  ])('on patrol, whether it counts: %s', (_, place, entity, patrolKillsDone, quest?: Partial<Quest>) => {
    const before = world({ ...place, activeQuest: makeQuest({ ...patrol, ...quest, patrolKillsDone: 2 }) });
    expect(settleWorldAfterBattle(before, fought(entity), won).party.activeQuest).toMatchObject({ patrolKillsDone });
  });

  // In the first row the band stands exactly on the patrol's target and still gets the notice:
  // without patrolArrived, the place alone isn't enough.
  test.each([
    ['on the way there', { patrolArrived: false }, {}, 1],
    ['away from it', {}, { x: 8 }, 1],
    ['in place', {}, {}, 0],
  ])('%s tells a patrol when it doesn’t count', (_, own, place, told) => {
    const before = world({ ...place, activeQuest: makeQuest({ ...patrol, ...own }) });
    // The second stage must get the world returned by the first, where an arrival would already be
    // stored; otherwise a counted victory could be reported as uncounted.
    expect(closeBattleInWorld(settleWorldAfterBattle(before, fought(), won), fought(), won).events).toHaveLength(told);
  });

  test('over a camp’s guard destroys the camp, and removes contracts against it', () => {
    const camp = { id: 'c1', x: 5, y: 5, entityType: 'BANDIT' } as Camp;
    // The second contract names no camp, so it must survive the filter.
    const quests = [makeQuest({ id: 'q1', targetCampId: 'c1' }), makeQuest({ id: 'q2' })];
    const before = world({}, { camps: [camp], cities: [makeCity({ quests })] });
    const after = settleWorldAfterBattle(before, fought({ isCampGuard: true, campId: 'c1' }), won);
    expect(after).toMatchObject({
      camps: [{ destroyed: true, lastSpawnDay: 8 }],
      cities: [{ quests: [{ id: 'q2' }] }],
      party: { ambitionState: { campsDestroyed: 1, battlesWon: 1 } },
    });
  });

  test('over a boss camp raises the mandate more the first time', () => {
    const camp = { id: 'c1', x: 5, y: 5, entityType: 'BANDIT', isBoss: true } as Camp;
    const mandate = ({ party }: World) => party.crisisManager.mandateOfHeaven;
    const start = world({ crisisManager: { ...createCrisisManager(), mandateOfHeaven: 40 } }, { camps: [camp] });
    // The first fall brings the gain for a camp and the gain for a victory. The second starts from
    // the world of the first, where the reward is already claimed, and brings just the latter.
    // Comparing the two differences keeps the test valid when the amounts are tuned.
    const first = settleWorldAfterBattle(start, fought({}, { bossCampId: 'c1' }), won);
    const second = settleWorldAfterBattle(first, fought({}, { bossCampId: 'c1' }), won);
    expect(mandate(first) - mandate(start)).toBeGreaterThan(mandate(second) - mandate(first));
    expect(second.party.ambitionState).toMatchObject({ campsDestroyed: 1, battlesWon: 2 });
  });

  test('over a roaming boss keeps him away for some days', () => {
    const [boss] = roamingBossDefinitions;
    const after = settleWorldAfterBattle(world(), fought({}, { bossId: boss!.bossId }), won);
    // The cooldown counts from day 8, the whole part of 8.5.
    expect(after.bossRespawnCooldowns).toEqual({ [boss!.bossId]: 8 + boss!.cooldownDays });
  });
});

test('a caravan that got away goes home and can’t be caught again at once', () => {
  const trader = { ...enemy, type: 'TRADER', nationId: 'WEI', worldRaidProfileId: 'GRAIN', homeX: 1, homeY: 1 };
  const before = world({ targetX: 5, targetY: 6 }, { entities: [trader] });
  const after = settleWorldAfterBattle(before, fought(trader, { defeatedEntityId: '' }), lost);
  // 8.75 is the exact day 8.5 plus a quarter, not a rounded day. The band's own target is cleared
  // too, so it doesn't go on chasing.
  expect(after).toMatchObject({ party: { targetX: null }, entities: [{ targetX: 1, raidDisengageUntilDay: 8.75 }] });
  // The same caravan is removed from the map when the band wins.
  expect(settleWorldAfterBattle(before, fought(trader), won).entities).toEqual([]);
});

test('a campaign’s fight that is lost costs the contract and reputation', () => {
  const activeQuest = makeQuest({ questGroup: 'STRONGHOLD', targetEntityId: 'b1', strongholdAction: 'FOUNDATION_DEFENSE' });
  const { world: after } = closeBattleInWorld(world({ activeQuest }), fought(), lost);
  // The reputation falls from 9 to 6.
  expect(after.party).toMatchObject({ activeQuest: null, reputation: 6 });
});

test('the target of a hunt is still there after a defeat', () => {
  const camp = { id: 'c1', x: 5, y: 5, entityType: 'BANDIT', faction: 'HOSTILE' } as Camp;
  const atCamp = world({ activeQuest: makeQuest({ targetCampId: 'c1', targetEntityId: 'guard-c1' }) }, { camps: [camp] });
  expect(closeBattleInWorld(atCamp, fought(), lost).world.entities).toMatchObject([{ id: 'guard-c1' }]);
  const outside = world({ activeQuest: makeQuest({ targetEntityId: 'b1', targetEntityName: '流寇' }) });
  const { party, entities } = closeBattleInWorld(outside, fought(), lost).world;
  // The id is compared with the quest's current target instead of 'b1', so the test holds whether
  // or not the returning target gets a new id.
  expect(entities).toMatchObject([{ id: party.activeQuest!.targetEntityId, name: '流寇' }]);
});

test('a garrison that won can be attacked again, but not at once', () => {
  const fort = { ...enemy, speed: 0, isQuestTarget: true };
  const activeQuest = makeQuest({ type: 'SIEGE', targetEntityId: 'b1', targetEntityName: '流寇' });
  const survivor = makeMercenary({ formationIndex: 0 });
  const { party, entities } = closeBattleInWorld(world({ activeQuest, mercenaries: [survivor] }), fought(fort), lost).world;
  expect(entities).toMatchObject([{ id: 'b1', x: 5, y: 5 }]);
  // toBe demands the same object: the siege goes on with its quest untouched, which works because
  // the garrison returns under its old id.
  expect(party.activeQuest).toBe(activeQuest);
  // The band began on top of the garrison, so a distance above 0.6 shows that it was moved away.
  expect(Math.hypot(party.x - 5, party.y - 5)).toBeGreaterThan(0.6);
});

test('a campaign’s siege that is won is settled on the spot, and the city changes hands', () => {
  const siege = { type: 'SIEGE', questGroup: 'MAJOR_EVENT', siegeCaptureCity: true, routeId: 'QIN' } as const;
  // The quest is already completed here, as the first stage would have left it, because turning in
  // is the work of the second stage.
  const activeQuest = makeQuest({ ...siege, targetCityId: 'city-1', isCompleted: true, autoTurnInOnComplete: true });
  const { world: after } = closeBattleInWorld(world({ activeQuest }), fought(), won);
  expect(after).toMatchObject({ party: { activeQuest: null, gold: 1200 }, cities: [{ faction: 'QIN' }] });
});
