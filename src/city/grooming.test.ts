/*
 * Checks how looks are stepped through, paid for, refused and drawn at random. The party owns 80
 * gold, exactly the fee, so success leaves 0 and one coin less is refused.
 */
import { expect, it } from 'vitest';
import { headNeckPartPool } from '../data/pawnParts';
import { makeMercenary, makeParty } from '../people/testPeople';
import {
  changeAppearance,
  describeAppearanceOption,
  getAppearanceEditBlocker,
  randomAppearance,
  resolveAppearance,
  stepAppearance,
} from './grooming';

const member = makeMercenary();
const party = makeParty({ gold: 80, mercenaries: [member] });
const look = resolveAppearance(member);
const last = headNeckPartPool.at(-1)!.partId;

it('goes through the faces in a ring', () => {
  const atEnd = { ...look, headNeckId: last };
  expect(describeAppearanceOption(stepAppearance(atEnd, 'headNeck', 1), 'headNeck')).toBe(`脸部 1/${headNeckPartPool.length}`);
  expect(stepAppearance(stepAppearance(atEnd, 'headNeck', 1), 'headNeck', -1)).toEqual(atEnd);
  // A face that isn't in the pool has no neighbours, so a step back enters the ring at its end.
  expect(stepAppearance({ ...look, headNeckId: 'gone' }, 'headNeck', -1).headNeckId).toBe(last);
});

it('changes face and hair alone, for the fee', () => {
  const wanted = stepAppearance(stepAppearance(look, 'hair', 1), 'headNeck', 1);
  // The foreign bodyBaseId is passed in on purpose: the stored look must equal `wanted`, which
  // doesn't have it.
  const { nextParty, message } = changeAppearance(party, 'm1', { ...wanted, bodyBaseId: 'other' });
  expect(nextParty).toMatchObject({ gold: 0, mercenaries: [{ appearance: wanted }] });
  expect(message).toBe('石勇 已整理仪容（-80 金）');
});

// Each row has a single fault, so the order of the checks doesn't matter here.
it.each([
  ['外观未变化', look, 80],
  ['金币不足', stepAppearance(look, 'hair', 1), 79],
  ['无效的脸部部件', { ...look, headNeckId: 'gone' }, 80],
  ['无效的发型部件', { ...look, hairId: undefined }, 80],
])('is refused: %s', (reason, wanted, gold) => {
  expect(getAppearanceEditBlocker({ ...party, gold }, member, wanted)).toBe(reason);
  expect(() => changeAppearance({ ...party, gold }, 'm1', wanted)).toThrow(reason);
});

it('draws a look from what is offered', () => {
  // A number just below 1 picks the last option, and the body stays as it was.
  expect(randomAppearance(look, () => 0.9999)).toMatchObject({ headNeckId: last, bodyId: look.bodyId });
});
