/*
 * Checks that the price and refusal a player is shown for a recruit are the ones the hire then
 * applies, and that the suggested role follows stats and stars. Each hire takes a party and a city
 * and returns new ones, which the next step builds on. The role tests start from one weak set of
 * stats and raise a few at a time.
 */
import { describe, expect, it } from 'vitest';
import { legendaryHeroes } from '../data/names';
import { makeMercenary, makeParty } from '../people/testPeople';
import type { Mercenary } from '../people/types';
import { makeCity } from '../world/testWorld';
import type { Party } from '../world/types';
import { getHireQuote, hireRecruit } from './hiring';
import { recommendRecruitRole } from './recruitRoles';

const recruit = makeMercenary({ id: 'rec-1', name: '季布', hireCost: 100 });
/**
 * `own` is spread last, so a caller can override even the id and the place in the line.
 */
const others = (count: number, own: Partial<Mercenary> = {}) =>
  Array.from({ length: count }, (_, i) => makeMercenary({ id: `m${i}`, formationIndex: i, ...own }));

describe('hiring', () => {
  it('moves the recruit from the city into the band, with an id of his own, for the price shown', () => {
    // A member called rec-1 is already in the band, so the newcomer can't keep his id without a
    // clash. On EXPERT his 100 becomes 140, which leaves 860 of 1000 gold.
    const party = makeParty({ difficulty: 'EXPERT', mercenaries: [{ ...recruit, formationIndex: 0 }] });
    const city = makeCity({ recruits: [makeMercenary({ id: 'rec-0' }), recruit] });
    const { nextParty, nextCity, member, message } = hireRecruit(party, city, 'rec-1');
    expect(getHireQuote(party, recruit)).toMatchObject({ price: 140, label: '雇佣', canHire: true });
    expect(nextParty).toMatchObject({ gold: 860, mercenaries: [{ id: 'rec-1' }, { id: member.id, formationIndex: 1 }] });
    expect(member.id).toMatch(/^rec-1-hire-/);
    expect(nextCity.recruits.map(({ id }) => id)).toEqual(['rec-0']);
    expect(message).toBe('招募了 季布，已上阵');
    expect(() => hireRecruit(nextParty, nextCity, 'rec-1')).toThrow('此人已不在城中');
  });

  it('sends him to the reserve when the line is full', () => {
    const party = makeParty({ mercenaries: others(12) });
    expect(hireRecruit(party, makeCity({ recruits: [recruit] }), 'rec-1').message).toBe('招募了 季布，进入后备');
  });

  const { id: legendaryHeroId } = legendaryHeroes[0]!;
  const legend = { ...recruit, isLegendary: true, legendaryHeroId };
  // The first two bands have no gold either, so these rows also fix the order of the checks: lack
  // of money is reported last. The hero in the band has another id than the recruit and is
  // recognised by his legendaryHeroId.
  it.each<[string, string, Partial<Party>]>([
    ['随行人数已达上限！', '已满', { mercenaries: others(20), gold: 0 }],
    ['季布 已经加入战团', '已在战团', { mercenaries: [{ ...legend, id: 'm' }], gold: 0 }],
    ['金币不足！', '金币不足', { gold: 99 }],
  ])('is refused: %s', (reason, label, own) => {
    const party = makeParty(own);
    expect(getHireQuote(party, legend)).toMatchObject({ canHire: false, reason, label });
    expect(() => hireRecruit(party, makeCity({ recruits: [legend] }), 'rec-1')).toThrow(reason);
  });
});

describe('the role a recruit is made for', () => {
  const plain = { maxHp: 50, maxFatigue: 100 };
  const stats = { meleeSkill: 40, rangedSkill: 30, meleeDefense: 0, rangedDefense: 0, resolve: 30, initiative: 100 };
  const { stars } = recruit;
  it.each([
    ['暂无明确定位', plain, {}],
    ['旗手', { ...plain, maxFatigue: 125 }, { resolve: 75, rangedSkill: 70 }],
    ['神射手', { ...plain, maxFatigue: 125 }, { rangedSkill: 68, initiative: 130 }],
    ['长兵手', { ...plain, maxFatigue: 120 }, { meleeSkill: 62, initiative: 110 }],
    ['盾卫', { maxHp: 80, maxFatigue: 120 }, { meleeSkill: 40, meleeDefense: 15, resolve: 60 }],
  ])('%s', (label, body, own) => {
    expect(recommendRecruitRole(makeMercenary({ ...body, stats: { ...stats, ...own } })).label).toBe(label);
  });

  it('takes his stars into account', () => {
    // With no role's demands met at 50, he gets the fallback. Three stars add three times the
    // row's starBonus, to the threshold check and to the score alike.
    const archer = makeMercenary({ ...plain, stats: { ...stats, rangedSkill: 50 } });
    expect(recommendRecruitRole(archer).id).toBe('fallback');
    expect(recommendRecruitRole({ ...archer, stars: { ...stars, rangedSkill: 3 } }).id).toBe('ranged');
  });
});
