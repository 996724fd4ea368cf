/*
 * Checks against the real tables which of a unit's ids wins and what fills the gaps when no row or
 * no cell answers.
 */
import { describe, expect, it } from 'vitest';
import { getAiBehaviorConfig, getCreatureConfig, getTurnStartAp, isTaoyanUnit } from './creatures';

describe('creatures', () => {
  it('follow the first configuration that is known', () => {
    expect(getCreatureConfig({ aiConfig: ['NOTHING', 'BEAST_WOLF', 'BEAST_ALPHA_WOLF'] })?.aiConfig).toBe('BEAST_WOLF');
    expect(getCreatureConfig({})).toBeNull();
    // The wolf's row sets 12 of its own; an empty id list finds no row and gets the constant, 9.
    expect([getTurnStartAp({ aiConfig: ['BEAST_WOLF'] }), getTurnStartAp({ aiConfig: [] })]).toEqual([12, 9]);
  });

  it('take what their row leaves open from the constants', () => {
    const vulnerability = (id: string) => getAiBehaviorConfig({ aiConfig: [id] })?.vulnerableDamageMult;
    expect([vulnerability('BEAST_TIGER'), vulnerability('BOSS_QIONGQI')]).toEqual([1.15, 1.05]);
  });

  it('eat corpses only in the devourer’s brood', () => {
    expect(['BOSS_TAOYAN', 'TAOYAN_MINION', 'BEAST_WOLF'].map((id) => isTaoyanUnit({ aiConfig: [id] }))).toEqual([
      true,
      true,
      false,
    ]);
  });
});
