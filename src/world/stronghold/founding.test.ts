/*
 * Checks where and when a stronghold can be founded, the defence that follows, and the limits on
 * raising its rank, building and moving it. The tables of refusals pair a party or stronghold that
 * fails a rule with the exact message, and the quote is compared with the deed so that both give
 * the same reason. Other tests sit right on the limits, repeat a founding to show that it is
 * reproducible, or follow a lost defence into the next attempt.
 */
import { describe, expect, test } from 'vitest';
import { applyCampaignQuestFailure } from '../campaign/campaignContracts';
import { makeCity, makeQuest, makeTiles } from '../testWorld';
import { buildStrongholdDefenseTarget, canFoundStronghold, foundStronghold, startStrongholdDefense } from './founding';
import { getStrongholdRankUpgradeQuote, startStrongholdRankUpgrade, upgradeStrongholdBuilding } from './ranks';
import { getStrongholdRelocationQuote } from './relocation';
import { makeCamp, makeHold, makeLand, makeLord } from './testStronghold';

describe('a stronghold is refused', () => {
  const land = makeLand();
  // It stands far from the site at 30, and its council hall allows a second stronghold, so neither
  // distance nor number gets in the way of the rule being tested.
  const council = makeHold({ x: 90, buildingLevels: { COUNCIL_HALL: 1 } });

  // The first party has no gold either, which shows that the number of strongholds is checked
  // before the price. A second stronghold costs half as much again, 1500, so 1499 falls just
  // short. The capital is 3 tiles away, beyond the least distance of 2.5, and is refused for its
  // wall alone.
  test.each([
    ['a second one without a council', makeLord([makeHold({ x: 90 })], { gold: 0 }), land, '据点数量已达上限 1'],
    ['a band with a contract', makeLord([], { activeQuest: makeQuest() }), land, '先处理当前委托'],
    ['too little reputation', makeLord([], { reputation: 79 }), land, '声望需达到 80'],
    ['the second costs more', makeLord([council], { gold: 1499 }), land, '需要 1500 金'],
    ['a swamp', makeLord([]), makeLand({ tiles: makeTiles(128, () => 'SWAMP') }), '当前地形「沼泽」不能立寨。'],
    [
      'the place that another moves to',
      makeLord([
        {
          ...council,
          status: 'RELOCATING',
          relocationTargetX: 31,
          relocationTargetY: 30,
          relocationCompleteDay: 12,
        },
      ]),
      land,
      '离「战团前哨」太近，需换一处地点再建立据点。',
    ],
    ['a city near', makeLord([]), makeLand({ cities: [makeCity({ x: 32, y: 30 })] }), '离「安邑」太近，需远离城邑再建立据点。'],
    [
      'the wall of a capital, which is wider',
      makeLord([]),
      makeLand({ cities: [makeCity({ x: 33, y: 30, type: 'CAPITAL' })] }),
      '离「安邑」太近，需远离城邑再建立据点。',
    ],
    ['a camp near', makeLord([]), makeLand({ camps: [makeCamp({ x: 31 })] }), '附近敌巢未清，不能在此立寨。'],
  ])('%s', (_, party, world, reason) => {
    expect(canFoundStronghold(party, world)).toMatchObject({ canBuild: false, reason });
    expect(foundStronghold(party, world)).toEqual({ party, announcement: null, error: reason });
  });

  test('but not exactly at the least distances, nor beside a cleared camp', () => {
    // The village is exactly 2.5 tiles away and the other stronghold exactly 2, and both pass
    // because only a smaller distance is refused. The cleared camp is on the very spot.
    const world = makeLand({
      cities: [makeCity({ x: 32.5, y: 30, type: 'VILLAGE' })],
      camps: [makeCamp({ x: 30, cleared: true })],
    });
    // Gold and reputation are also exactly what a second stronghold needs: 1500, and 80 plus 30.
    expect(canFoundStronghold(makeLord([{ ...council, x: 32 }], { gold: 1500, reputation: 110 }), world).canBuild).toBe(true);
  });
});

describe('a defence', () => {
  test('is against an enemy of the band’s route, the same each time', () => {
    const land = makeLand();
    const founded = foundStronghold(makeLord([], {}, { lockedRoute: 'QIN' }), land);
    // The pick is weighted between the two, so either name is right. What must hold is that the
    // same founding gives an equal entity again, as checked below.
    expect(['诸侯袭寨军', '合纵讨寨军']).toContain(founded.defenseEntity?.name);
    expect(founded.defenseEntity).toMatchObject({ type: 'FEUDATORY_ARMY', worldAIType: 'ARMY', faction: 'HOSTILE', targetX: 30 });
    expect(foundStronghold(makeLord([], {}, { lockedRoute: 'QIN' }), land).defenseEntity).toEqual(founded.defenseEntity);
  });

  test('is against raiders who never start near a town', () => {
    const land = makeLand({ cities: [makeCity({ x: 33, y: 30, type: 'VILLAGE' })] });
    // The village is 3 tiles from the stronghold, within reach of the rolled starts, and the day
    // changes the roll. Twenty days therefore try many directions.
    for (let day = 10; day < 30; day++) {
      const { defenseEntity } = foundStronghold(makeLord([], { day }), land);
      expect(Math.hypot(defenseEntity!.x - 33, defenseEntity!.y - 30)).toBeGreaterThan(5);
    }
  });

  test('is easier with walls and a garrison', () => {
    const strengthWith = (own: Parameters<typeof makeHold>[0]): number | undefined => {
      const { stronghold } = makeLord([makeHold(own)]).campaignState;
      // Without cities the start is not shifted, which does not matter here because only the
      // strength is read.
      return buildStrongholdDefenseTarget(stronghold!, makeQuest({ difficulty: 2 }), 10, []).strength;
    };
    // Difficulty 2 gives 45 + 40 = 85. The two men and the palisade together take 30 off.
    expect([strengthWith({}), strengthWith({ buildingLevels: { PALISADE: 2 }, garrison: 2 })]).toEqual([85, 55]);
    // Twenty men alone would take off 120, more than there is, so the strength stops at its lower
    // limit of 25.
    expect(strengthWith({ buildingLevels: { PALISADE: 3 }, garrison: 20 })).toBe(25);
  });

  test.each([
    ['FOUNDATION_DEFENSE', 'CONTESTED', '立寨受挫'],
    ['UPGRADE_DEFENSE', 'ACTIVE', '扩建受挫'],
    ['RAID_DEFENSE', 'UNDER_SIEGE', '据点防卫失利'],
  ] as const)('lost, %s leaves the stronghold %s', (strongholdAction, status, title) => {
    // All three cases begin with the same stronghold in the middle of an upgrade, so the resulting
    // status can only come from the contract's action. Losing 25 from an integrity of 20 stops at
    // 1, though the summary still says -25.
    const party = makeLord([makeHold({ status: 'UPGRADING', pendingRank: 'FORT', integrity: 20 })], {}, { lockedRoute: 'QIN' });
    const quest = makeQuest({ questGroup: 'STRONGHOLD', strongholdId: 's', strongholdAction });
    const { campaignState, announcement } = applyCampaignQuestFailure(party.campaignState, quest, 12);
    expect(campaignState.stronghold).toMatchObject({ status, integrity: 1, rank: 'OUTPOST', pendingRank: null });
    expect(announcement).toMatchObject({ title, effectSummary: '完整度 -25，秦廷影响 -4' });
    // A failed upgrade leaves nothing to defend, while the other two statuses give the band a new
    // contract for the same action.
    const again = startStrongholdDefense({ ...party, campaignState }, []);
    expect(again.error).toBe(status === 'ACTIVE' ? '当前据点没有袭击需要处理。' : undefined);
    expect(again.party.activeQuest?.strongholdAction).toBe(status === 'ACTIVE' ? undefined : strongholdAction);
  });
});

// The third stronghold is contested as well, but being at the highest rank is the reason that is
// reported.
test.each([
  ['too few buildings', makeHold({ buildingLevels: { PALISADE: 1, GRANARY: 1 } }), {}, '需要至少 3 座已建建筑'],
  ['no gold', makeHold({ buildingLevels: { PALISADE: 1, GRANARY: 1, SMITHY: 1 } }), { gold: 1599 }, '需要 1600 金'],
  ['the highest already', makeHold({ rank: 'STRONGHOLD', status: 'CONTESTED' }), {}, '据点已达最高等级'],
  ['raiders near', makeHold({ raidPhase: 'WARNING' }), {}, '袭击预警或遭劫期间不能扩建据点'],
])('no higher rank: %s', (_, hold, own, reason) => {
  const party = makeLord([hold], own);
  expect(getStrongholdRankUpgradeQuote(party).reason).toBe(reason);
  expect(startStrongholdRankUpgrade(party, [])).toEqual({ party, announcement: null, error: reason });
});

// The same palisade of level 1 is refused in an outpost and allowed in a fort, so the limit comes
// from the rank.
test.each([
  ['before the first defence', makeHold({ status: 'CONTESTED' }), '据点尚未稳定，先处理守卫战。'],
  ['as high as an outpost allows', makeHold({ buildingLevels: { PALISADE: 1 } }), '该建筑已达当前据点等级上限。'],
  ['with room to grow', makeHold({ rank: 'FORT', buildingLevels: { PALISADE: 1 } }), undefined],
])('whether a wall can be built: %s', (_, hold, error) => {
  expect(upgradeStrongholdBuilding(makeLord([hold]), 'PALISADE').error).toBe(error);
});

test.each([
  ['OUTPOST', 20, 600, 1],
  ['FORT', 25, 1600, 3],
  ['STRONGHOLD', 51, 5600, 10],
] as const)('a move of an %s over %i tiles', (rank, distance, goldCost, durationDays) => {
  // The band's own position is the destination, so moving the party along y sets the distance.
  const party = makeLord([makeHold({ rank })], { y: 30 + distance });
  expect(getStrongholdRelocationQuote(party, 's', makeLand())).toMatchObject({ canRelocate: true, goldCost, durationDays });
  const caravan = { id: 'c', name: '', type: 'TRADER', x: 0, y: 0, strongholdId: 's', strongholdAction: 'CARAVAN' } as const;
  // The same move was allowed a moment ago, so the caravan on the road is the only thing that
  // stops it.
  expect(getStrongholdRelocationQuote(party, 's', makeLand(), [caravan]).reason).toBe('等待当前据点的商队返回');
});
