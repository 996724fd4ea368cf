/*
 * Takes strongholds through raids from warning to recovery, and checks the phase in their records,
 * the armies and guards on the map, and the exact notices. The fixtures share one geography:
 * stronghold 's' lies at x 30 and its camp at x 36, so a small shift in x decides who is in reach.
 * Tests that span several days feed the party and entities of one result into the next call,
 * because records and map are only meaningful together. The expected days follow from the fallback
 * settings, such as 3 days of warning and 7 of recovery.
 */
import { describe, expect, test } from 'vitest';
import { makeQuest } from '../testWorld';
import type { Camp, Party, WorldEntity } from '../types';
import {
  advanceStrongholdRaids,
  clearStaleRaidWarnings,
  defeatRaidArmy,
  getStrongholdRaidLocator,
  getStrongholdRaidStatus,
  isRaidSourceCamp,
  pushPartyAwayFromRaid,
  resolveRaidClash,
  resolveRaidEngagements,
} from './raids';
import { makeCamp, makeHold, makeLord } from './testStronghold';
import type { Stronghold } from './types';

const camps = [makeCamp()];
const holdsOf = (party: Party): readonly Stronghold[] => party.campaignState.strongholds;
const phasesOf = (party: Party): string[] => holdsOf(party).map(({ raidPhase }) => raidPhase);
/**
 * By default the army stands at x 31.5, which is 1.5 from the stronghold: on its way, but not
 * close enough to start looting. Overrides are spread last, so a test can replace any field,
 * including the id.
 */
const army = (strength: number, own: Partial<WorldEntity> = {}): WorldEntity => ({
  id: 'army',
  name: '袭寨流寇',
  type: 'BANDIT',
  faction: 'HOSTILE',
  x: 31.5,
  y: 30,
  strength,
  strongholdId: 's',
  strongholdAction: 'RAID_ASSAULT',
  strongholdRaidPhase: 'MARCHING',
  ...own,
});
/**
 * The record names both its camp and its army, so a test can leave out either one on the map and
 * see what the other can restore.
 */
const marching = makeHold({ raidPhase: 'MARCHING', raidSourceCampId: 'camp', raidEntityId: 'army', raidDepartureDay: 10 });

describe('a raid comes', () => {
  test.each([
    ['from a camp near', [makeCamp()], 'WARNING'],
    ['not from a fallen one', [makeCamp({ cleared: true })], 'NONE'],
    ['not from far away', [makeCamp({ x: 40 })], 'NONE'],
    ['not from friends', [makeCamp({ faction: 'NEUTRAL' })], 'NONE'],
    ['not from traders', [makeCamp({ entityType: 'TRADER' })], 'NONE'],
  ])('%s', (_, near, phase) => {
    // Day 10.5 is floored to 10, so a raid due on day 10 starts. With a usable camp the army
    // leaves on 10 + 3 = 13; without one the next attempt is on 10 + 5 = 15.
    const { party } = advanceStrongholdRaids(makeLord([makeHold({ nextRaidDay: 10 })]), near, [], 10.5);
    expect(phasesOf(party)).toEqual([phase]);
    expect(holdsOf(party)[0]).toMatchObject(phase === 'NONE' ? { nextRaidDay: 15 } : { raidDepartureDay: 13 });
  });

  test('not while the band has a contract to defend the stronghold', () => {
    const activeQuest = makeQuest({ questGroup: 'STRONGHOLD', strongholdId: 's', strongholdAction: 'RAID_DEFENSE' });
    const besieged = makeHold({ status: 'UNDER_SIEGE' });
    // An open defence contract keeps the siege as it is, so no raid phase is set.
    expect(phasesOf(advanceStrongholdRaids(makeLord([besieged], { activeQuest }), camps, [], 10).party)).toEqual(['NONE']);
    // Here the same siege has no contract. It turns into a looted stronghold that recovers on day
    // 10 + 7 = 17.
    const forgotten = advanceStrongholdRaids(makeLord([besieged]), camps, [], 10);
    expect(holdsOf(forgotten.party)[0]).toMatchObject({ status: 'ACTIVE', raidPhase: 'RAIDED', raidedUntilDay: 17 });
  });

  test('from one camp against one stronghold at a time', () => {
    // The camp at x 36 is in reach of both strongholds. The first in the list claims it, and the
    // second finds no free camp and stays at NONE.
    const both = [makeHold({ nextRaidDay: 10 }), makeHold({ id: 't', x: 35, nextRaidDay: 10 })];
    expect(phasesOf(advanceStrongholdRaids(makeLord(both), camps, [], 10).party)).toEqual(['WARNING', 'NONE']);
    // With another camp at x 40, 's' still takes its nearest, 6 away, and 't' gets the one that is
    // left.
    const second = makeCamp({ id: 'second', x: 40 });
    expect(phasesOf(advanceStrongholdRaids(makeLord(both), [...camps, second], [], 10).party)).toEqual(['WARNING', 'WARNING']);
  });

  test('no more once its camp has fallen', () => {
    const warned = makeLord([makeHold({ raidPhase: 'WARNING', raidSourceCampId: 'camp', raidDepartureDay: 13 })]);
    const fallen = [makeCamp({ destroyed: true })];
    const cleared = clearStaleRaidWarnings(warned, fallen, 11);
    expect(phasesOf(cleared.party)).toEqual(['NONE']);
    expect(cleared.notices).toEqual(['战团前哨 的袭击预警解除：来源敌营的集结兵力已被清除。']);
    // While the camp stands, the very same party comes back, so callers can rely on the changed
    // flag.
    expect(clearStaleRaidWarnings(warned, camps, 11)).toEqual({ party: warned, notices: [], changed: false });
    expect(phasesOf(advanceStrongholdRaids(warned, fallen, [], 11).party)).toEqual(['NONE']);
  });
});

describe('a saved raid is put in order', () => {
  test('a missing army is placed again, and a surplus one removed', () => {
    const party = makeLord([marching]);
    // The new army starts from the camp at x 36, not from where the lost one may have been, and
    // heads for the stronghold at x 30.
    const rebuilt = advanceStrongholdRaids(party, camps, [], 11).entities.find(({ id }) => id === 'army');
    expect(rebuilt).toMatchObject({ x: 36, targetX: 30, strongholdRaidPhase: 'MARCHING', strength: 65 });
    const stray = army(10, { id: 'stray' });
    // Both armies carry the stronghold's id, but only one has the id in the record, and that one
    // wins although it comes second. Its zero strength and speed count as missing and are filled
    // from a fresh army: 65 and 0.62.
    const { entities } = advanceStrongholdRaids(party, camps, [stray, army(0, { speed: 0 })], 11);
    expect(entities.filter(({ faction }) => faction === 'HOSTILE')).toMatchObject([{ id: 'army', strength: 65, speed: 0.62 }]);
  });

  test('a raid without its camp and its army is called off', () => {
    const { party, notices } = advanceStrongholdRaids(makeLord([marching]), [], [], 11);
    expect(phasesOf(party)).toEqual(['NONE']);
    expect(notices).toEqual(['战团前哨 的行军袭击记录损坏且无法重建，本轮已安全取消。']);
  });

  test('of two raids by the same army from the same camp the first stays', () => {
    // Both records claim the same camp and army. List order decides, so 't' loses its raid and the
    // one army stays with 's'.
    const { party, entities } = advanceStrongholdRaids(
      makeLord([marching, { ...marching, id: 't', x: 35 }]),
      camps,
      [army(65)],
      11,
    );
    expect(phasesOf(party)).toEqual(['MARCHING', 'NONE']);
    expect(entities.filter(({ faction }) => faction === 'HOSTILE')).toHaveLength(1);
  });

  test('and a quiet day changes nothing', () => {
    const first = advanceStrongholdRaids(makeLord([marching]), camps, [], 11);
    // A second pass on the same day must be a no-op, since the day may be advanced more than once
    // before the date changes.
    expect(advanceStrongholdRaids(first.party, camps, first.entities, 11)).toMatchObject({
      ...first,
      notices: [],
      changed: false,
    });
  });
});

describe('raiders on the march', () => {
  const guarded = makeHold({ ...marching, buildingLevels: { PALISADE: 2 }, garrison: 2 });
  const withGuard = (strength: number) => {
    // This first pass posts the guard, which only then is on the map to meet the army on day 11.4.
    const { party, entities } = advanceStrongholdRaids(makeLord([guarded]), camps, [army(strength)], 11);
    return resolveRaidEngagements(party, entities, 11.4);
  };

  test('are stopped by a guard as strong as they are', () => {
    const { party, entities, notices } = withGuard(89);
    expect(phasesOf(party)).toEqual(['NONE']);
    expect(entities.map(({ strongholdAction }) => strongholdAction)).toEqual(['GARRISON_GUARD']);
    expect(notices).toEqual(['战团前哨 的防线击退了来袭敌军。']);
  });

  test('beat a weaker one, who comes back after the raid only', () => {
    const { party, entities } = withGuard(121);
    expect(entities).toMatchObject([{ id: 'army', strength: 68 }]);
    expect(holdsOf(party)[0]).toMatchObject({ raidDefenderDefeated: true, guardRespawnDay: 14 });
    // Day 15 is past the respawn day 14, yet only the army is there: the defeat flag holds the
    // guard back for as long as the raid lasts.
    const later = advanceStrongholdRaids(party, camps, entities, 15);
    expect(later.entities).toHaveLength(1);
    // Beating the army ends the raid and lifts that flag, so the next pass on the same day posts
    // the guard again.
    const beaten = defeatRaidArmy(later.party, later.entities, later.entities[0]!, 15);
    expect(beaten).toMatchObject({ entities: [], notice: '战团前哨 的袭击队已被击退，本轮袭击结束。' });
    expect(advanceStrongholdRaids(beaten.party, camps, [], 15).entities).toMatchObject([{ strongholdAction: 'GARRISON_GUARD' }]);
  });

  test('loot what they reach', () => {
    // At x 30.5 the army is close enough to loot. The raid begins on day 40 and its deadline falls
    // three days later, on 43.
    const raid = resolveRaidEngagements(makeLord([marching]), [army(65, { x: 30.5 })], 40.2);
    expect(holdsOf(raid.party)[0]).toMatchObject({ raidPhase: 'RAIDING', raidDeadlineDay: 43 });
    expect(raid.announcement?.description).toBe('战团前哨 的敌军已经开始掠夺。');
    expect(resolveRaidEngagements(raid.party, raid.entities, 40.3).changed).toBe(false);
    const [hold] = holdsOf(raid.party);
    // From day 41.5 to the deadline 43 it is 1.5 days, shown as 2. An army that has arrived has no
    // estimated arrival.
    expect(getStrongholdRaidStatus(hold!, camps, raid.entities, 41.5)).toMatchObject({
      phaseDaysRemaining: 2,
      estimatedArrivalDays: null,
      repairCost: 300,
      sourceCampName: '黑风寨',
    });
    // The deadline day itself ends the looting. The army leaves the map, and no guard takes its
    // place while the stronghold lies looted until 43 + 7 = 50.
    const gone = advanceStrongholdRaids(raid.party, camps, raid.entities, 43);
    expect(gone.entities).toEqual([]);
    expect(holdsOf(gone.party)[0]).toMatchObject({ raidPhase: 'RAIDED', raidedUntilDay: 50 });
  });

  test('push a beaten band away', () => {
    // The band is moved 1.2 further from the army, from x 33 to 34.2, and loses its travel target
    // so that it does not walk straight back.
    const near = pushPartyAwayFromRaid(makeLord([], { x: 33, targetX: 5 }), [], army(65, { x: 32 }));
    expect(near.party).toMatchObject({ x: 34.2, y: 30, targetX: null });
    // When both stand on one spot there is no direction to flee in, and the band is moved along x.
    const corner = pushPartyAwayFromRaid(makeLord([], { x: 0, y: 0 }), [], army(65, { x: 0, y: 0 }));
    expect(corner.party).toMatchObject({ x: 1.2, y: 0 });
  });
});

test('a patrol of any stronghold can stop them', () => {
  // The patrol belongs to another stronghold and is exactly as strong as the raiders. A tie goes
  // to the defender.
  const patrol: WorldEntity = { ...army(70), id: 'patrol', type: 'ARMY', strongholdId: 'other', strongholdAction: 'PATROL' };
  expect(resolveRaidClash(army(70), patrol).attacker).toBeNull();
  expect(resolveRaidEngagements(makeLord([marching]), [army(65), patrol], 11).entities).toEqual([patrol]);
  // At x 33 the patrol is 1.5 from the army, too far for a fight.
  expect(resolveRaidEngagements(makeLord([marching]), [army(65), { ...patrol, x: 33 }], 11).changed).toBe(false);
});

test('each phase of a raid has its place on the map', () => {
  const at = (own: Partial<Stronghold>, entities: WorldEntity[] = [], near: Camp[] = camps) =>
    getStrongholdRaidLocator(holdsOf(makeLord([{ ...marching, ...own }]))[0]!, near, entities);
  expect(at({ raidPhase: 'WARNING' })).toEqual({ x: 36, y: 30, label: '黑风寨', kind: 'SOURCE_CAMP' });
  expect(at({ raidPhase: 'WARNING' }, [], [])).toBeNull();
  // The army's id differs from the one in the record, so it is found by the stronghold it marches
  // against.
  expect(at({}, [army(65, { id: 'renamed' })])).toMatchObject({ x: 31.5, kind: 'RAID_ARMY' });
  expect(at({ raidPhase: 'RAIDED' })).toMatchObject({ x: 30, kind: 'STRONGHOLD' });
  expect(isRaidSourceCamp(makeCamp({ templateIndex: undefined, currentAlive: 0 }))).toBe(false);
});
