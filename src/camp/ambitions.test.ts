/*
 * Checks the language of conditions first, then the goals built on it: that each goal in the table
 * can be reached, what an offer contains, and how a goal is chosen, given up, completed and paid.
 * The functions under test return a new state or party, so a test puts each result back into a
 * party before it takes the next step. Where chance plays a part, a test passes its own random
 * source or expects only what holds for every draw.
 */
import { describe, expect, it } from 'vitest';
import { defaultAmbitionState } from '../data/ambitionState';
import { equipmentTemplatesById, isWarBanner } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import { createSeededRandom } from '../data/random';
import { makeMercenary, makeParty } from '../people/testPeople';
import type { AmbitionState, Party } from '../world/types';
import {
  parseAmbitionAvailableCondition,
  parseAmbitionCompleteCondition,
  parseAmbitionProgressFormat,
} from './ambitionConditions';
import {
  ambitionProgressText,
  ambitionRules,
  ambitionStage,
  availableAmbitions,
  cancelAmbition,
  chooseAmbition,
  chooseNoAmbition,
  completeAmbition,
  isAmbitionComplete,
  offerAmbitionChoices,
  payAmbitionReward,
  shouldOfferAmbition,
} from './ambitions';

/**
 * Values in own replace the default gold and mercenaries. The ambition state comes last and is
 * built from state alone, so one passed in own would be lost.
 */
const band = (state: Partial<AmbitionState> = {}, own: Partial<Party> = {}): Party =>
  makeParty({ gold: 100, mercenaries: [makeMercenary()], ...own, ambitionState: { ...defaultAmbitionState, ...state } });
const idsOf = (rules: readonly { readonly id: string }[]) => rules.map(({ id }) => id);

describe('the language of conditions', () => {
  // In "ge_4_and_lt_5" the second part borrows contractsCompleted from the first: 4 passes both, 5
  // fails the second, and the default state fails the first. A truth value is measured as 0 or 1,
  // which is why allMercsArmed can be compared with 0.
  it.each<[string, Partial<AmbitionState>, boolean]>([
    ['completed_first_victory_and_battlesWon_lt_5', { completedIds: ['first_victory'], battlesWon: 4 }, true],
    ['completed_first_victory_and_battlesWon_lt_5', { completedIds: ['first_victory'], battlesWon: 5 }, false],
    ['completed_first_victory_and_battlesWon_lt_5', { battlesWon: 4 }, false],
    ['contractsCompleted_ge_4_and_lt_5', { contractsCompleted: 4 }, true],
    ['contractsCompleted_ge_4_and_lt_5', { contractsCompleted: 5 }, false],
    ['contractsCompleted_ge_4_and_lt_5', {}, false],
    ['allMercsArmed_eq_0', {}, true],
  ])('%s for %j: %s', (text, state, passes) => {
    expect(parseAmbitionAvailableCondition(text)(band(state))).toBe(passes);
  });

  it('leaves a goal open whose conditions can’t be read, and never lets it be reached', () => {
    // Neither the empty text nor the unknown measure "moon" gives a test, so the fallback decides:
    // true for an open goal, false for a reached one.
    expect([parseAmbitionAvailableCondition('')(band()), parseAmbitionCompleteCondition('moon_ge_1')(band())]).toEqual([
      true,
      false,
    ]);
  });

  // Of 7 battles won only 5 are shown, because that measure is capped at its goal, whereas gold
  // runs on to 620 of 500. Day 12.7 is rounded down to 12, and the target keeps its 天 because it
  // is shown as written.
  it.each([
    ['battlesWon/5', '5/5'],
    ['gold/500', '620/500'],
    ['day/30天', '12/30天'],
    ['', undefined],
  ])('shows the progress of "%s" as %s', (format, progress) => {
    const party = band({ battlesWon: 7 }, { gold: 620, day: 12.7 });
    expect(parseAmbitionProgressFormat(format)?.(party)).toBe(progress);
  });

  it('counts gear wherever it is', () => {
    // Plate and blade lie exactly on their thresholds, 230 durability and 400 value, so they just
    // count.
    const plate = { ...equipmentTemplatesById.get('a_cloth')!, maxDurability: 230 };
    const blade = { ...equipmentTemplatesById.get('w_sword_1')!, value: 400 };
    const mercenaries = [makeMercenary({ equipment: { ...emptyEquipment, armor: plate, mainHand: blade }, bag: [blade, null] })];
    // The plate that is worn and the one in the inventory make 2, while the one with 229 falls
    // short. The blade is in a hand, in the bag and in the inventory, which makes 3.
    const party = band({}, { mercenaries, inventory: [plate, blade, { ...plate, maxDurability: 229 }] });
    const reached = ['heavyArmor_ge_2', 'heavyArmor_ge_3', 'qualityWeapons_ge_3', 'allMercsArmed_eq_1'];
    expect(reached.map((text) => parseAmbitionCompleteCondition(text)(party))).toEqual([true, false, true, true]);
  });
});

it('can reach every goal of the table, and offers a new band none that it has reached already', () => {
  const blade = { ...equipmentTemplatesById.get('w_sword_1')!, value: 400 };
  const plate = { ...equipmentTemplatesById.get('a_cloth')!, maxDurability: 230 };
  const veteran = makeMercenary({ level: 9, equipment: { ...emptyEquipment, mainHand: blade } });
  // Spreading the string gives six entries, since cities are measured by the length of their list.
  const deeds = { battlesWon: 99, contractsCompleted: 99, campsDestroyed: 99, citiesVisited: [...'abcdef'] };
  const mercenaries = Array.from({ length: 12 }, () => veteran);
  const inventory = [plate, plate, plate];
  const great = band(deeds, { gold: 99999, reputation: 999, day: 99, mercenaries, inventory });
  expect(ambitionRules.filter(({ checkComplete }) => !checkComplete(great))).toEqual([]);
  // A goal that is open to the default band and also reached by it could be paid as soon as it was
  // chosen.
  expect(ambitionRules.filter(({ checkComplete, checkAvailable }) => checkComplete(band()) && checkAvailable(band()))).toEqual(
    [],
  );
});

describe('an offer', () => {
  it('has three goals of different kinds, those of the band’s stage first', () => {
    // The order within a stage is shuffled, so several seeds are tried instead of relying on one
    // draw.
    for (let seed = 1; seed <= 20; seed++) {
      const { choices, showNoAmbition } = offerAmbitionChoices(band(), createSeededRandom(seed));
      expect(choices.map(({ stage }) => stage)).toEqual([1, 1, 1]);
      expect(new Set(choices.map(({ type }) => type)).size).toBe(3);
      expect(showNoAmbition).toBe(false);
    }
  });

  it('always has the banner once that is open, and counts how often a goal was left out', () => {
    // The new counters are built only from goals that are available now and have a pity limit, so
    // "gone" disappears. The banner drops from 1 to 0 because it is offered.
    const veteran = band({ battlesWon: 5, pityCounters: { obtain_war_banner: 1, gone: 4 } });
    const { choices, updatedPityCounters } = offerAmbitionChoices(veteran);
    expect(choices[0]?.id).toBe('obtain_war_banner');
    expect(updatedPityCounters).toEqual({ obtain_war_banner: 0 });
  });

  it('repeats a kind rather than leave a place empty', () => {
    // With all other goals completed, just these three can fill the three places, even where they
    // share a type.
    const kept = ['gather_500_gold', 'recruit_6', 'train_level_3'];
    const completedIds = idsOf(ambitionRules).filter((id) => !kept.includes(id));
    const { choices, showNoAmbition } = offerAmbitionChoices(band({ completedIds, totalCompleted: 27 }));
    // The order depends on chance here, as no random source is passed. Sorting makes it comparable
    // with kept, which is in alphabetical order already.
    expect(idsOf(choices).sort()).toEqual(kept);
    expect(showNoAmbition).toBe(true);
  });

  // Days or completed goals are each enough for a stage: three goals give stage 2 even on day 1.
  // Day 50 still belongs to stage 2, since stage 3 needs a day beyond it.
  it.each<[Partial<AmbitionState>, number, number]>([
    [{}, 19.9, 1],
    [{ totalCompleted: 3 }, 1, 2],
    [{}, 50, 2],
    [{}, 50.1, 3],
  ])('%j on day %d: stage %d', (state, day, stage) => {
    expect(ambitionStage(band(state, { day }))).toBe(stage);
  });
});

describe('a goal', () => {
  // The band starts with recruit_6 as the goal given up last, a list that chooseAmbition empties.
  const sworn = (id: string, own: Partial<Party> = {}): Party => {
    const party = band({ lastCancelledIds: ['recruit_6'] }, own);
    return { ...party, ambitionState: chooseAmbition(party, id) };
  };

  it('is held until it is reached or given up; the next choice comes a day or two later', () => {
    const party = sworn('gather_500_gold', { day: 3 });
    expect([shouldOfferAmbition(party), isAmbitionComplete(party), ambitionProgressText(party)]).toEqual([
      false,
      false,
      '100/500',
    ]);
    // With a draw of 0.5 the next choice is due on day 3 + 1 + 0.5 = 4.5. Until another choice is
    // made, the goal given up stays out of the available ones.
    const freed = { ...party, ambitionState: cancelAmbition(party, () => 0.5) };
    expect(freed.ambitionState).toMatchObject({ currentAmbition: null, nextSelectionDay: 4.5 });
    expect(idsOf(availableAmbitions(freed))).not.toContain('gather_500_gold');
    expect([4.4, 4.5].map((day) => shouldOfferAmbition({ ...freed, day }))).toEqual([false, true]);
    const next = { ...freed, ambitionState: chooseAmbition(freed, 'recruit_6') };
    expect(completeAmbition(next)).toMatchObject({ completedIds: ['recruit_6'], lastCancelledIds: [], totalCompleted: 1 });
  });

  it('can be put off for a week', () => {
    const party = band({}, { day: 2.5 });
    const resting = { ...party, ambitionState: chooseNoAmbition(party) };
    // Day 2.5 plus 7 days of rest is 9.5, and the offer is due on exactly that day.
    expect([9.4, 9.5].map((day) => shouldOfferAmbition({ ...resting, day }))).toEqual([false, true]);
  });

  it('pays once, by the difficulty', () => {
    expect(payAmbitionReward(sworn('gather_500_gold'))).toBeNull();
    // The 500 gold that reached the goal are not spent; the reward of 30 is added to them.
    const { nextParty, message } = payAmbitionReward(sworn('gather_500_gold', { gold: 500, difficulty: 'EXPERT' }))!;
    expect(nextParty).toMatchObject({ gold: 530, reputation: 100, moraleModifier: 1 });
    expect(message).toBe('目标达成「小有积蓄」！声望 +100，金币 +30');
    // Nothing is paid the second time because the first payment cleared the current goal, although
    // the band still has more than 500 gold.
    expect(payAmbitionReward(nextParty)).toBeNull();
  });

  it('brings the banner, but only the first', () => {
    const party = sworn('obtain_war_banner');
    const victorious = { ...party, ambitionState: { ...party.ambitionState, battlesWon: 8 } };
    const { nextParty, message } = payAmbitionReward(victorious)!;
    expect(nextParty.inventory.filter(isWarBanner)).toHaveLength(1);
    expect(message).toMatch('，获得战团战旗 ×1');
    // Putting the earlier ambition state back makes the same goal payable again, so only the
    // banner already in the inventory prevents a second one.
    const again = payAmbitionReward({ ...nextParty, ambitionState: victorious.ambitionState })!;
    expect(again.nextParty.inventory).toHaveLength(1);
  });
});
