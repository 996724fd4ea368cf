/*
 * Checks the daily business of a stronghold: caravans, road income, patrols, the garrison and the
 * storehouse. The tests build a party around one prepared stronghold and feed the party returned
 * by one call into the next, so gold, lists and counts are checked as they add up over several
 * steps. Refusals are told apart by their exact message, which also pins down which rule answers.
 * The parties start with 20000 gold, and the sums below are reckoned from that.
 */
import { describe, expect, test } from 'vitest';
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { equipmentTemplatesById, materialItemsById } from '../../data/items/catalogue';
import { makeMercenary } from '../../people/testPeople';
import { makeCity } from '../testWorld';
import type { Party, WorldEntity } from '../types';
import {
  dispatchStrongholdCaravan,
  interceptStrongholdCaravan,
  returnStrongholdCaravan,
  syncStrongholdCaravans,
} from './caravans';
import { removeMember, recallMercenary, stationMercenary } from './garrison';
import { getStrongholdIncomeSummary } from './income';
import { countStrongholdPatrols, dispatchStrongholdPatrol } from './patrols';
import { depositStrongholdItem, depositStrongholdSupply, withdrawStrongholdItem, withdrawStrongholdSupply } from './storage';
import { makeHold, makeLord } from './testStronghold';
import type { Stronghold } from './types';

/**
 * The assertion hides a missing stronghold from the type checker, so this suits only parties that
 * were built with one.
 */
const holdOf = (party: Party): Stronghold => party.campaignState.stronghold!;
const near = makeCity({ id: 'near', name: '近邑', x: 40, y: 30 });
const far = makeCity({ id: 'far', name: '远邑', x: 60, y: 30 });
/**
 * The farther city stands first on purpose: when the nearer one is chosen, list order cannot be
 * the reason. The city `here` is the one that counts as too close to trade with.
 */
const cities = [far, near, makeCity({ id: 'here', x: 30.5, y: 30 })];

describe('a caravan', () => {
  // `own` is spread last, so a case that passes its own `buildingLevels` would replace the relay
  // post.
  const relay = (level: number, own: Partial<Stronghold> = {}): Partial<Stronghold> =>
    makeHold({ buildingLevels: { RELAY_POST: level }, ...own });

  // The fourth case shows that the post's level limits the road: with post and road both at 1
  // there is nothing left to raise, while a post of level 2 lets the same road be improved further
  // down.
  test.each([
    ['no relay post', makeHold(), undefined, '需要先建造驿站。'],
    ['one is on the road', relay(1, { pendingCaravanCityIds: ['far'] }), undefined, '已有商队在路上。'],
    ['the city is next door', relay(1), 'here', '附近没有可通商城邑。'],
    ['the road is as good as it gets', relay(1, { linkedCityIds: ['near'], roadLevel: 1 }), 'near', '该城邑已建立商路。'],
    ['a raid', relay(1, { raidPhase: 'RAIDING' }), undefined, '据点正在遭到掠夺或尚未修复，不能派出商队。'],
  ])('stays at home: %s', (_, hold, cityId, error) => {
    const party = makeLord([hold]);
    // Comparing the whole party shows that a refusal takes no gold and leaves no city pending.
    expect(dispatchStrongholdCaravan(party, cities, 's', cityId)).toEqual({ party, error });
  });

  // With a post of level 1 the linked city is passed over for the unlinked one, though it is
  // nearer. Once both are linked, the nearer one is chosen for road work. The reward is 480 either
  // way.
  test.each([
    ['a new market first', relay(1, { linkedCityIds: ['near'], roadLevel: 1 }), 'far', 480],
    ['then a better road', relay(2, { linkedCityIds: ['near', 'far'], roadLevel: 1 }), 'near', 480],
  ])('chooses %s', (_, hold, destinationCityId, strongholdRewardGold) => {
    expect(dispatchStrongholdCaravan(makeLord([hold]), cities).entity).toMatchObject({ destinationCityId, strongholdRewardGold });
  });

  test('raises the road of a known market', () => {
    const sent = dispatchStrongholdCaravan(makeLord([relay(2, { linkedCityIds: ['near', 'far'], roadLevel: 1 })]), cities);
    const back = returnStrongholdCaravan(sent.party, sent.entity!, cities);
    expect(holdOf(back.party)).toMatchObject({ roadLevel: 2, pendingCaravanCityIds: [], linkedCityIds: ['near', 'far'] });
    expect(back.announcement?.effectSummary).toBe('获得 480 金，道路等级更新至 2。');
    // The 80 are paid on departure and the 480 on return, which leaves 20400.
    expect(back.party.gold).toBe(20000 - 80 + 480);
    // If the destination no longer exists, there is no reward and no announcement, but the pending
    // entry must still go, or the stronghold could not send another caravan.
    const nowhere = returnStrongholdCaravan(sent.party, sent.entity!, []);
    expect([nowhere.party.gold, nowhere.announcement, holdOf(nowhere.party).pendingCaravanCityIds]).toEqual([
      19920,
      undefined,
      [],
    ]);
  });

  // A robbery costs the 80 that were paid on departure and nothing more. The city is not linked,
  // yet the pending entry is cleared.
  test('robbed on its way makes room for the next one', () => {
    const sent = dispatchStrongholdCaravan(makeLord([relay(1)]), cities);
    const robbed = interceptStrongholdCaravan(sent.party, sent.entity!, cities);
    expect(holdOf(robbed.party)).toMatchObject({ pendingCaravanCityIds: [], linkedCityIds: [] });
    expect(robbed.announcement?.title).toBe('商队遇袭');
    expect(robbed.party.gold).toBe(19920);
  });

  test('of an old save gets its phase, and its city becomes the pending one', () => {
    // It has a linked city but neither a phase nor a destination, and the stronghold below waits
    // for a city that no caravan is heading to.
    const lost: WorldEntity = {
      id: 'c',
      name: '',
      type: 'TRADER',
      x: 35,
      y: 30,
      homeX: 30,
      homeY: 30,
      targetX: 40,
      targetY: 30,
      strongholdId: 's',
      strongholdAction: 'CARAVAN',
      linkedCityId: 'near',
    };
    // The caravans on the map decide: the pending `far` is dropped and replaced by the city of the
    // caravan that exists.
    const synced = syncStrongholdCaravans(makeLord([relay(1, { pendingCaravanCityIds: ['far'] })]), [lost]);
    expect(holdOf(synced.party).pendingCaravanCityIds).toEqual(['near']);
    expect(synced.entities).toMatchObject([{ strongholdCaravanPhase: 'OUTBOUND' }]);
    // A second pass over its own result must change nothing, so syncing can be repeated without
    // harm to the state.
    expect(syncStrongholdCaravans(synced.party, synced.entities)).toEqual({ ...synced, changed: false });
  });
});

// A raid in progress halves the income, and 32.5 is rounded up to 33. A looted or still contested
// stronghold earns nothing.
test.each([
  ['in peace', {}, 65],
  ['during a raid', { raidPhase: 'RAIDING' }, 33],
  ['after it was looted', { raidPhase: 'RAIDED' }, 0],
  ['before its first defence', { status: 'CONTESTED' }, 0],
] as const)('the income of a road of level 2: %s', (_, own, income) => {
  // The city is listed twice to show that duplicates are counted once, hence the `linkedCityCount`
  // of 1 below.
  const hold = makeHold({ linkedCityIds: ['near', 'near'], roadLevel: 2, ...own });
  expect(getStrongholdIncomeSummary(makeLord([hold]).campaignState)).toMatchObject({
    totalIncome: income,
    entries: [{ linkedCityCount: 1, income }],
  });
});

test('a stronghold has one patrol at a time', () => {
  // The stronghold stands close to the map's edge: the first point lies 3 tiles east at 5, but 3
  // tiles west would be -1, so that point is held at 1. The patrol costs 120 gold.
  const sent = dispatchStrongholdPatrol(makeLord([makeHold({ x: 2 })]), 's', 0);
  expect(sent.party.gold).toBe(19880);
  expect(sent.entity?.patrolPoints?.map(({ x }) => x)).toEqual([5, 2, 1, 2]);
  // The number of patrols already out is handed in by the caller, so it has to be counted from the
  // entities before each dispatch.
  const out = countStrongholdPatrols([sent.entity!], 's');
  expect(dispatchStrongholdPatrol(sent.party, 's', out).error).toBe('当前据点巡逻队已达上限（1/1），请先解散已有巡逻队。');
});

describe('the garrison', () => {
  const leader = makeMercenary({ id: 'leader', isProtagonist: true, formationIndex: 0 });
  const others = ['a', 'b', 'c'].map((id, place) => makeMercenary({ id, formationIndex: place + 1 }));
  const party = makeLord([makeHold()], { mercenaries: [leader, ...others], maxDeploySize: 3 });

  test('takes two men into an outpost, and never the leader', () => {
    const full = ['a', 'b'].reduce((now, id) => stationMercenary(now, 's', id).party, party);
    expect(holdOf(full).garrison).toBe(2);
    expect(stationMercenary(full, 's', 'c').error).toBe('驻扎名额已满。');
    expect(stationMercenary(full, 's', 'a').error).toBe('该佣兵已经驻扎。');
    expect(stationMercenary(party, 's', 'leader').error).toBe('主角不能离队驻扎。');
    // The man keeps his place in the list while away. On return he gets the lowest free formation
    // index, which is 1, since the leader holds 0 and `c` holds 3.
    const back = recallMercenary(full, 's', 'b').party;
    expect(back.mercenaries[2]).toMatchObject({ stationedStrongholdId: undefined, formationIndex: 1 });
    expect(holdOf(back).garrison).toBe(1);
    // With only two places to deploy, the leader and `c` already fill them, so the returning man
    // joins without a formation index.
    const crowded = { ...full, maxDeploySize: 2 };
    expect(recallMercenary(crowded, 's', 'b').party.mercenaries[2]!.formationIndex).toBeNull();
  });

  test('is counted again when a member leaves the band', () => {
    const full = ['a', 'b'].reduce((now, id) => stationMercenary(now, 's', id).party, party);
    const left = removeMember(full, full.mercenaries[1]!);
    expect([left.mercenaries.map(({ id }) => id), holdOf(left).garrison]).toEqual([['leader', 'b', 'c'], 1]);
    // The man who leaves here was not stationed, so the garrison stays at 1.
    expect(holdOf(removeMember(left, left.mercenaries[2]!)).garrison).toBe(1);
  });

  // A contested stronghold takes no new men but lets the stationed ones go, hence the undefined
  // error. During a raid neither is allowed.
  test.each([
    ['a contested place', { status: 'CONTESTED' }, '据点不稳定，不能驻扎佣兵。', undefined],
    ['a looted one', { raidPhase: 'RAIDING' }, '据点正在遭劫，不能调整驻军。', '据点正在遭劫，不能调整驻军。'],
  ] as const)('whether it can be changed in %s', (_, own, stationing, recalling) => {
    const stationed = makeMercenary({ id: 'd', stationedStrongholdId: 's' });
    const troubled = makeLord([makeHold(own)], { mercenaries: [leader, ...others, stationed] });
    expect(stationMercenary(troubled, 's', 'a').error).toBe(stationing);
    expect(recallMercenary(troubled, 's', 'd').error).toBe(recalling);
  });
});

describe('the storehouse', () => {
  const axe = (id: string) => instanceFromTemplate(equipmentTemplatesById.get('w_longhaft_axe_2')!, id);
  // Twelve pieces are exactly what this storehouse holds, so the next piece of gear is one too
  // many.
  const stored = Array.from({ length: 12 }, (_, place) => axe(`old-${place}`));

  test('takes no gear when it is full, but still materials', () => {
    const hold = makeHold({ storageInventory: stored });
    const inventory = [axe('axe'), instanceFromTemplate(materialItemsById.get('iron_ingot')!, 'iron')];
    const party = makeLord([hold], { inventory, inventoryRepairQueueItemIds: ['iron', 'axe'] });
    expect(depositStrongholdItem(party, 's', 'axe').error).toBe('据点仓库已满。');
    // The ingot goes in as the thirteenth item, because the limit stops gear but not materials.
    // Its id must also leave the repair queue, which would otherwise point to an item the band no
    // longer carries.
    const lighter = depositStrongholdItem(party, 's', 'iron').party;
    expect(lighter.inventory.map(({ id }) => id)).toEqual(['axe']);
    expect(lighter.inventoryRepairQueueItemIds).toEqual(['axe']);
    expect(holdOf(lighter).storageInventory).toHaveLength(13);
    const back = withdrawStrongholdItem(lighter, 's', 'iron').party;
    expect(back.inventory.map(({ id }) => id)).toEqual(['axe', 'iron']);
    expect(holdOf(back).storageInventory).toHaveLength(12);
  });

  test('moves supplies by fixed steps, or what is left', () => {
    // The contested status is deliberate: supplies can be moved even before the first defence is
    // won.
    const party = makeLord([makeHold({ status: 'CONTESTED' })], { food: 80 });
    const first = depositStrongholdSupply(party, 's', 'food').party;
    const second = depositStrongholdSupply(first, 's', 'food').party;
    // The first step moves 50 of the 80, and the second only the 30 that are left.
    expect([first.food, second.food, holdOf(second).storedFood]).toEqual([30, 0, 80]);
    expect(depositStrongholdSupply(second, 's', 'food').error).toBe('没有可存入的补给。');
    // Asking for more than is stored gives what there is, here 80 of the 500.
    expect(withdrawStrongholdSupply(second, 's', 'food', 500).party.food).toBe(80);
    expect(withdrawStrongholdSupply(second, 's', 'medicine').error).toBe('据点没有可取出的补给。');
  });
});
