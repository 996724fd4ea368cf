import { describe, expect, it } from 'vitest';
import { foe } from '../testBattle';
import { devourCorpse, getDevourStageInfo } from './devour';

describe('devouring', () => {
  it('makes a monster grow twice, then only heals it', () => {
    const first = devourCorpse(foe());
    expect(first).toMatchObject({ previousStage: 1, nextStage: 2, maxHpGained: 35, healed: 0, unit: { hp: 135, maxHp: 135 } });
    const second = devourCorpse(first.unit);
    expect(second.unit).toMatchObject({ maxHp: 182, gorgeStacks: 2 });
    expect(devourCorpse({ ...second.unit, hp: 10 })).toMatchObject({ maxHpGained: 0, healed: 36, unit: { hp: 46 } });
    expect(getDevourStageInfo(2).name).toBe('巨化');
    expect(getDevourStageInfo(2).damageMultiplier).toBeCloseTo(1.36);
  });

  it('adds at least one hit point to the smallest', () => {
    expect(devourCorpse(foe({ hp: 1, maxHp: 2 })).maxHpGained).toBe(1);
  });
});
