/*
 * Checks the camp's operations on a band: battle places, roster dragging, level-ups and perks,
 * dismissal, names, marks, meals and repairs. Each group builds a small party and compares the
 * party that an operation returns, or the refusal that it throws. The operations return new
 * parties instead of changing the one they get, so the tests of a group can share one fixture.
 * Where `toBe` is used on a party, the very same object must come back, as a sign that nothing was
 * changed.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import type { ItemInstance } from '../data/items/types';
import { makeMercenary, makeParty, makeRoll } from '../people/testPeople';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';
import { deployMember, formationSlotLabel, moveToFormationSlot, reorderRoster } from './formation';
import {
  confirmLevelUp,
  getPerkQuote,
  learnPerk,
  listBackgroundPerks,
  listLevelUpChoices,
  publicPerkTiers,
  toggleLevelUpStat,
} from './levelUps';
import { findRosterDropTarget, rosterAutoScrollSpeed } from './rosterDrag';
import {
  dismissMember,
  getDismissalQuote,
  getMealQuote,
  prepareMeal,
  renameMember,
  setRosterMark,
  toggleRepairQueue,
} from './rosterManagement';

/**
 * Shows everybody's place at once, so a swap that forgets one of the two members fails the
 * comparison.
 */
const places = ({ mercenaries }: Party) => Object.fromEntries(mercenaries.map(({ id, formationIndex }) => [id, formationIndex]));
/**
 * `own` comes last and can override anything set before it; without a place the member is in the
 * reserve.
 */
const member = (id: string, formationIndex: number | null = null, own: Partial<Mercenary> = {}) =>
  makeMercenary({ id, name: id, formationIndex, ...own });

describe('the line of battle', () => {
  // The line is full from the start: a and b fill both places and c waits in the reserve.
  const party = makeParty({ maxDeploySize: 2, day: 3, mercenaries: [member('a', 0), member('b', 5), member('c')] });

  it('lets two members change places, and takes no more than its limit', () => {
    expect(places(moveToFormationSlot(party, 'a', 5))).toEqual({ a: 5, b: 0, c: null });
    // From the reserve into a full line works here because a leaves as c enters, so the number of
    // fighters stays at two.
    expect(places(moveToFormationSlot(party, 'c', 0))).toEqual({ a: null, b: 5, c: 0 });
    expect(places(moveToFormationSlot(party, 'a', 26))).toEqual({ a: 26, b: 5, c: null });
    expect(moveToFormationSlot(party, 'a', 0)).toBe(party);
    // Place 7 is empty, but c would be the third of two.
    expect(() => moveToFormationSlot(party, 'c', 7)).toThrow('上阵人数已满');
    expect(() => deployMember(party, 'c')).toThrow('上阵人数已满');
  });

  it('takes no member who is resting, but lets him leave', () => {
    const tired = { unavailableUntilDay: 5, unavailableReason: '养伤' };
    const roster = makeParty({ day: 3, mercenaries: [member('a', 0, tired), member('b', null, tired), member('c')] });
    // Unavailable until day 5 on day 3 makes the 2 days of the message.
    expect(() => moveToFormationSlot(roster, 'b', 1)).toThrow('b 养伤 2 天，不能上阵');
    // The reserve is accepted before availability is looked at.
    expect(places(moveToFormationSlot(roster, 'a', null))).toEqual({ a: null, b: null, c: null });
    // The resting a still holds place 0, so the first free one is 1.
    expect(places(deployMember(roster, 'c'))).toEqual({ a: 0, b: null, c: 1 });
  });

  it('is named by row and column', () => {
    // Takes both sides of the border between the first two lines, and both ends of the whole
    // range.
    expect([0, 8, 9, 26].map(formationSlotLabel)).toEqual(['前1', '前9', '中1', '后9']);
  });

  // The third row drops a member on himself and the fourth on somebody who isn't there; both must
  // leave the order alone.
  it.each([
    ['a', 'c', true, 'bca'],
    ['c', 'a', false, 'cab'],
    ['a', 'a', true, 'abc'],
    ['a', 'gone', true, 'abc'],
  ])('%s dropped at %s', (dragged, target, after, order) => {
    expect(
      reorderRoster(party, dragged, target, after)
        .mercenaries.map(({ id }) => id)
        .join(''),
    ).toBe(order);
  });
});

describe('dragging along the roster', () => {
  // The middles lie at 50, 150 and 250. The pointer at 100 is equally far from a and b; the tie
  // goes to the box further left, and 100 is past its middle, hence after a.
  const boxes = ['a', 'b', 'c'].map((charId, i) => ({ charId, left: i * 100, width: 100 }));
  it.each([
    [-20, { charId: 'a', insertAfter: false }],
    [100, { charId: 'a', insertAfter: true }],
    [140, { charId: 'b', insertAfter: false }],
    [999, { charId: 'c', insertAfter: true }],
  ])('at %d', (x, target) => {
    expect(findRosterDropTarget(x, boxes)).toEqual(target);
  });

  // 600 pixels of content in a bar of 400 can scroll from 0 to 200. With an edge of 72, the
  // pointer at 36 is halfway into the left zone, so it gets half of 720, leftwards. At 400 it is
  // fully inside the right zone and gets all of it. With `scrollLeft` at 0 or 200 there is nothing
  // left in that direction, so the speed is 0.
  const bar = { left: 0, width: 400, scrollLeft: 50, scrollWidth: 600 };
  it.each([
    [36, bar, -360],
    [36, { ...bar, scrollLeft: 0 }, 0],
    [200, bar, 0],
    [400, bar, 720],
    [400, { ...bar, scrollLeft: 200 }, 0],
  ])('scrolls at %d by %j: %d', (x, track, speed) => {
    expect(rosterAutoScrollSpeed(x, track, 72, 720)).toBe(speed);
  });
});

describe('growing', () => {
  // Only `hp` rolls 3 and the rest roll 1, so a gain read from the wrong stat would show.
  const grown = member('m', null, {
    pendingLevelUps: 1,
    pendingLevelUpRolls: [{ ...makeRoll(1), hp: 3 }],
    level: 7,
    perkPoints: 1,
  });
  const party = makeParty({ mercenaries: [grown] });

  it('spends a level on three gains', () => {
    const chosen = (['hp', 'fatigue', 'meleeSkill', 'resolve'] as const).reduce<readonly (keyof Mercenary['stars'])[]>(
      toggleLevelUpStat,
      [],
    );
    // The fourth press, on `resolve`, finds no room and is ignored.
    expect(chosen).toEqual(['hp', 'fatigue', 'meleeSkill']);
    expect(listLevelUpChoices(grown)[0]).toMatchObject({ label: '生命值', gain: 3, current: 60 });
    const [after] = confirmLevelUp(party, 'm', chosen).mercenaries;
    // Health rises from 60 to 63 in both the maximum and the present value. `fatigue` counts what
    // is spent, so it stays 0 while its maximum grows.
    expect(after).toMatchObject({
      maxHp: 63,
      hp: 63,
      maxFatigue: 101,
      fatigue: 0,
      stats: { meleeSkill: 53 },
      pendingLevelUps: 0,
    });
    expect(listLevelUpChoices(after!)).toEqual([]);
    // Uses the untouched `party`, where a level-up still waits, so the refusal comes from the
    // number of stats chosen.
    expect(() => confirmLevelUp(party, 'm', ['hp'])).toThrow('请选择 3 项属性并确认');
  });

  it('opens perks by level, background and points', () => {
    // Perks in each public tier, lowest tier first. Adding or moving a public perk in the data
    // changes these counts.
    expect(publicPerkTiers.map(({ perks }) => perks.length)).toEqual([8, 6, 8, 12, 5, 4, 4]);
    const [section] = listBackgroundPerks(grown);
    const [base, advanced] = section!.perks;
    // Locked means that even unlimited points wouldn't help: the base perk is missing.
    expect(getPerkQuote(grown, advanced.perk.id)).toMatchObject({ isLocked: true, status: `先学习${base.perk.name}基础` });
    const taught = learnPerk(party, 'm', base.perk.id);
    expect(getPerkQuote(taught.mercenaries[0]!, base.perk.id)).toMatchObject({
      isLearned: true,
      status: '已习得',
      canLearn: false,
    });
    // The only point went into the base perk. The advanced one is now held back by points alone
    // and so no longer counts as locked.
    expect(getPerkQuote(taught.mercenaries[0]!, advanced.perk.id)).toMatchObject({ isLocked: false, status: '无可用技能点' });
    expect(() => learnPerk(taught, 'm', advanced.perk.id)).toThrow('无可用技能点');
  });
});

describe('in camp', () => {
  // Keeps the template's own id as the id of the piece, which lets the tests below name gear by
  // its template.
  const gear = (id: string): ItemInstance => ({ ...equipmentTemplatesById.get(id)!, templateId: id });
  const axeman = member('axe', 0, {
    salary: 12,
    equipment: { ...emptyEquipment, mainHand: gear('w_axe_2') },
    bag: [null, gear('n_plain'), null, null],
  });
  // The gold is exactly the fee for the axeman, three times his salary of 12. The half day shows
  // that meals are counted by whole days.
  const party = makeParty({ gold: 36, food: 2, day: 4.5, mercenaries: [axeman, member('b')] });

  it('a dismissed member is paid, and his gear stays', () => {
    const left = dismissMember(party, 'axe');
    // What he wore comes before what was in his bag.
    expect(left).toMatchObject({ gold: 0, mercenaries: [{ id: 'b' }], inventory: [{ id: 'w_axe_2' }, { id: 'n_plain' }] });
    // Now b is alone, and that reason is reported ahead of the empty purse.
    expect(() => dismissMember(left, 'b')).toThrow('至少保留 1 名成员');
  });

  it.each<[string, Partial<Party>]>([
    ['主角不可解雇', { protagonistId: 'axe' }],
    ['主角不可解雇', { protagonistDeath: true }],
    ['金币不足（需要 36 金）', { gold: 35 }],
  ])('a dismissal is refused: %s', (reason, own) => {
    expect(getDismissalQuote({ ...party, ...own }, axeman)).toMatchObject({ fee: 36, canDismiss: false, reason });
  });

  // The last name has nine code units, as its final character takes two. The cut at eight splits
  // that character, and the remaining half must go as well.
  it.each([
    ['  荆轲  ', '荆轲'],
    ['一二三四五六七八九', '一二三四五六七八'],
    ['一二三四五六七𠮷', '一二三四五六七'],
  ])('"%s" becomes %s', (text, name) => {
    expect(renameMember(party, 'b', text).mercenaries[1]!.name).toBe(name);
  });

  it('a name needs letters, a mark can be taken off', () => {
    expect(() => renameMember(party, 'b', '  ')).toThrow('请输入姓名');
    const marked = setRosterMark(party, 'b', 'tank');
    expect([marked, setRosterMark(marked, 'b', 'none')].map((band) => band.mercenaries[1]!.rosterMarkId)).toEqual([
      'tank',
      undefined,
    ]);
  });

  it('one meal a day is cooked ahead', () => {
    expect(getMealQuote(party, axeman).reason).toBe('队中无人擅长备膳');
    // The cook and the eater are different members: one cook serves the whole band.
    const kitchen = { ...party, mercenaries: [axeman, member('b', null, { perks: ['bg_supply_meal'] })] };
    const fed = prepareMeal(kitchen, 'axe');
    expect(fed).toMatchObject({ food: 0, lastMealPreparedDay: 4, mercenaries: [{ preparedMeal: true }, {}] });
    // Food is raised to 9 because a shortage is checked first and would hide the refusal meant
    // here.
    expect(() => prepareMeal({ ...fed, food: 9 }, 'b')).toThrow('今日已备过口粮');
    // A new day lifts the daily limit, which leaves the uneaten meal as the only obstacle.
    expect(() => prepareMeal({ ...fed, food: 9, day: 5 }, 'axe')).toThrow('axe 身上还有口粮');
  });

  it('only what is damaged waits for repair', () => {
    const worn = { ...gear('a_cloth'), durability: 1 };
    // The queue starts with the id of a piece that is no longer in the wagon; the next toggle must
    // drop it.
    const wagon = { ...party, inventory: [worn, gear('w_sword_1')], inventoryRepairQueueItemIds: ['sold'] };
    const queued = toggleRepairQueue(wagon, worn);
    expect(queued.inventoryRepairQueueItemIds).toEqual(['a_cloth']);
    expect(toggleRepairQueue(queued, worn).inventoryRepairQueueItemIds).toEqual([]);
    expect(toggleRepairQueue(wagon, wagon.inventory[1]!)).toBe(wagon);
  });
});
