/*
 * Checks the price and yield of a lesson, the reasons for refusing one, and what a lesson changes,
 * then how a trait moves the stats of its owner. One mentor of level 6 and one trainee of level 2
 * serve throughout, and the party owns exactly the price of their lesson.
 */
import { afterEach, describe, expect, it, test, vi } from 'vitest';
import { makeMercenary, makeParty } from './testPeople';
import { addTrait, removeTrait } from './traitChanges';
import { getTrainingBlocker, getTrainingQuote, trainMercenary } from './training';

const mentor = makeMercenary({ id: 'mentor', name: '田光', level: 6, traits: ['tough', 'craven'] });
const trainee = makeMercenary({ id: 'trainee', name: '秦舞', level: 2, traits: ['brave', 'clumsy'] });
const party = makeParty({ gold: 1760, mercenaries: [mentor, trainee] });

// Puts the real Math.random back, or the fixed 0 would leak into later tests.
afterEach(() => vi.restoreAllMocks());

describe('a lesson', () => {
  it('costs by level and traits, and teaches by the gap', () => {
    // The gap of 4 levels yields 220 experience. Of the mentor's two traits just tough is on
    // offer, as craven is not a positive one.
    expect(getTrainingQuote(mentor, trainee)).toMatchObject({ cost: 1760, xp: 220, candidateTraitIds: ['tough'] });
    // A lower level has nothing to teach: the negative gap counts as 0.
    expect(getTrainingQuote(trainee, mentor).xp).toBe(0);
  });

  test.each([
    ['nobody chosen', party, mentor, undefined, '未选择导师或学员'],
    ['himself', party, mentor, mentor, '导师和学员不能为同一人'],
    ['a resting trainee', party, mentor, { ...trainee, unavailableUntilDay: 12 }, '秦舞 当前处于休战'],
    ['a garrison', party, { ...mentor, stationedStrongholdId: 's' }, trainee, '田光 当前处于驻扎中'],
    ['a tired mentor', party, { ...mentor, trainingCooldownUntilDay: 12 }, trainee, '田光 正在训练冷却中'],
    ['too little gold', { ...party, gold: 1759 }, mentor, trainee, '金币不足'],
    ['the exact gold', party, mentor, trainee, null],
  ])('with %s', (_case, band, teacher, pupil, refusal) => {
    // Day 11.9 is just before day 12, so rest and cooldown still hold.
    expect(getTrainingBlocker(band, teacher, pupil, 11.9)).toBe(refusal);
  });

  it('passes on experience and, with luck, a trait, then both rest', () => {
    // A draw of 0 passes the chance and then picks the first candidate.
    vi.spyOn(Math, 'random').mockReturnValue(0);
    const { nextParty, inheritedTraitId, traineeLevelsGained } = trainMercenary(party, 'mentor', 'trainee', 11.9);
    const [taught, pupil] = nextParty.mercenaries;
    expect([nextParty.gold, inheritedTraitId, traineeLevelsGained]).toEqual([0, 'tough', 1]);
    // Day 11.9 is rounded down to 11, and four days of cooldown lead to 15.
    expect(taught!.trainingCooldownUntilDay).toBe(15);
    // Of the 220 experience 200 go into level 3 and 20 remain. The 10 hp come from tough.
    expect(pupil).toMatchObject({ level: 3, xp: 20, maxHp: 70, hp: 70, traits: ['brave', 'clumsy', 'tough'] });
    // The gold is gone as well, but the cooldown is checked before the price.
    expect(() => trainMercenary(nextParty, 'mentor', 'trainee', 12)).toThrow('田光 正在训练冷却中');
  });
});

describe('a trait', () => {
  it('brings its stats along and takes them away again', () => {
    // Current and maximum hp move together by 10, so the wound of 10 stays the same both ways.
    const wounded = makeMercenary({ hp: 40, maxHp: 50 });
    const tough = addTrait(wounded, 'tough');
    expect(tough).toMatchObject({ hp: 50, maxHp: 60 });
    expect(removeTrait(tough, 'tough')).toMatchObject({ hp: 40, maxHp: 50, traits: [] });
    expect(addTrait(tough, 'tough')).toBe(tough);
  });

  it('never kills a wounded man', () => {
    // The loss would take the last 3 hp, so the result stops at 1.
    expect(addTrait(makeMercenary({ hp: 3 }), 'injury_deep_scar').hp).toBe(1);
  });
});
