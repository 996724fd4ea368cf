/*
 * Checks how a finished battle becomes a result: who fell or lived, what was won and which gear
 * comes home. A shared roster of three is the state before the battle, and a default ended battle
 * holds the same people afterwards. Each test overrides only the fields it is about. Fixed random
 * sources make the rolls predictable, so some expectations are exact numbers.
 */
import { describe, expect, it } from 'vitest';
import { stringSeededRandom } from '../../data/random';
import { fighter, foe, gear } from '../testBattle';
import type { CombatUnit } from '../types';
import { buildBattleResult, returnedEquipment, type EndedBattle } from './battleResult';

const band = [
  fighter({ id: 'alive', hp: 90 }),
  fighter({
    id: 'dead',
    hp: 80,
    equipment: { mainHand: gear('w_axe_1'), armor: gear('a_leather', { value: 0 }) },
    bag: [gear('w_sword_1')],
  }),
  fighter({ id: 'fled' }),
];

const inState = (id: string, own: Partial<CombatUnit>): CombatUnit => ({ ...band.find((unit) => unit.id === id)!, ...own });

/**
 * The units stand in another order than the roster, which shows that survivors are reported in
 * unit order and matched to the roster by id.
 */
const ended = (own: Partial<EndedBattle> = {}): EndedBattle => ({
  victory: true,
  playerUnits: [
    inState('fled', { hasEscaped: true, hp: 7 }),
    inState('alive', { hp: 40 }),
    inState('dead', { hp: 0, isDead: true }),
  ],
  enemyUnits: [foe({ isDead: true, killedBy: 'alive' }), foe({ hasEscaped: true }), foe({ morale: 'FLEEING' }), foe()],
  rounds: 8,
  enemyName: '',
  roster: band,
  // High enough that the dead member's roll to cheat death fails.
  rng: () => 0.5,
  ...own,
});

describe('the result of a battle', () => {
  it('tells who fell, who lives and what was won', () => {
    const result = buildBattleResult(ended());
    expect(result).toMatchObject({ victory: true, enemyName: '未知敌人', enemiesKilled: 1, enemiesRouted: 2, adRevivedIds: [] });
    expect(result.casualties.map(({ id }) => id)).toEqual(['dead']);
    expect(result.survivors.map(({ id, hpBefore, hpAfter }) => [id, hpBefore, hpAfter])).toEqual([
      ['fled', 100, 7],
      ['alive', 90, 40],
    ]);
    expect(result.survivors[1]!.xpGained).toBeGreaterThan(result.survivors[0]!.xpGained);
    // All four enemies pay, including those who fled or still stand.
    expect(result.goldReward).toBe(4 * 35);
  });

  it('brings home what the dead carried, somewhat worn, unless its owner comes back', () => {
    const result = buildBattleResult(ended());
    const [axe, ...others] = returnedEquipment(result);
    const { maxDurability } = gear('w_axe_1');
    // The armour has a value of 0, so recovery drops it. Equipment slots come before the bag,
    // which puts the axe first.
    expect(others.map(({ templateId }) => templateId)).toEqual(['w_sword_1']);
    // A roll of 0.5 gives a wear of 0.1 + 0.5 * 0.2 = 0.2, so 80 % is left.
    expect(axe).toMatchObject({ templateId: 'w_axe_1', durability: Math.floor(maxDurability * 0.8) });
    expect(returnedEquipment({ ...result, adRevivedIds: ['dead'] })).toEqual([]);
  });

  it('lets some of the fallen survive, with a permanent injury that they don’t have yet', () => {
    // A roll of 0 is below the chance to cheat death, so the fallen member moves from the
    // casualties to the end of the survivors, and his gear is not recovered separately.
    const lucky = buildBattleResult(ended({ rng: () => 0 }));
    expect(lucky.casualties).toEqual([]);
    expect(lucky.survivors.at(-1)).toMatchObject({ id: 'dead', hpBefore: 80, hpAfter: 1, xpGained: 0, cheatedDeath: true });
    expect(lucky.survivors.at(-1)!.injuryTraitId).toMatch(/^injury_/);
    expect(lucky.recoveredItems).toEqual([]);
  });

  it('gives nothing for a defeat, and lets nobody cheat death in a trial', () => {
    // The same roll of 0 would save him outside a trial.
    const lost = buildBattleResult(ended({ victory: false, isTrial: true, rng: () => 0 }));
    expect(lost).toMatchObject({ lootItems: [], gemMaterialRewards: {}, goldReward: 0, isTrial: true });
    expect(lost.casualties).toHaveLength(1);
    expect(lost.survivors.map(({ xpGained }) => xpGained)).toEqual([0, 0]);
  });

  it('reports only the wounds of this battle', () => {
    const injury = (instanceId: string) => ({
      instanceId,
      templateId: 'temp_dazed',
      initialRecoveryDays: 3,
      remainingRecoveryDays: 3,
      inflictedDay: 1,
    });
    // Both injuries share a template, so only the instance id can tell the new one from the one
    // the roster already had.
    const roster = [{ ...band[0]!, temporaryInjuries: [injury('old')] }];
    const wounded = inState('alive', { temporaryInjuries: [injury('old'), injury('new')] });
    const { survivors } = buildBattleResult(ended({ roster, playerUnits: [wounded], rng: stringSeededRandom('x') }));
    expect(survivors[0]!.temporaryInjuries).toHaveLength(2);
    expect(survivors[0]!.newTemporaryInjuries).toHaveLength(1);
  });
});
