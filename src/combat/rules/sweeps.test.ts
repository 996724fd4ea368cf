/*
 * Checks which hexes and units the pulling and sweeping rules pick, and by what factor the damage
 * changes. The pull tests put the puller at the origin and compare the hex that comes back. The
 * sweep tests share one ring of six enemies around a fighter; their ids run against the order of
 * the ring, so that sorting by id can be told apart from keeping the order of the list.
 */
import { describe, expect, it } from 'vitest';
import { fighter, foe, gear } from '../testBattle';
import { getHexesBehindAttacker, pullDestination } from './pulls';
import { getCleaverChainDamageMult, getSweepAiBonus, getSweepDamageMult, getSweepTargets, sweepArcHexes } from './sweeps';

const at = (q: number, r: number) => ({ q, r });
const puller = at(0, 0);

describe('a target that is moved', () => {
  it('by a hook comes one step nearer, to the first free hex', () => {
    const target = foe({ combatPos: at(1, 1) });
    // The target at (1, 1) is two hexes away, and both (0, 1) and (1, 0) lie between. A filter
    // that refuses every hex leaves null.
    const free = pullDestination('HOOK_PULL', puller, target, [target]);
    const taken = pullDestination('HOOK_PULL', puller, target, [target, fighter({ combatPos: at(0, 1) })]);
    const filtered = pullDestination('HOOK_PULL', puller, target, [target], () => false);
    expect([free, taken, filtered]).toEqual([at(0, 1), at(1, 0), null]);
  });

  it('by a captor lands behind him, unless it is a boss', () => {
    const target = foe({ combatPos: at(1, 0) });
    expect(getHexesBehindAttacker(puller, target, [target])).toEqual([at(-1, 0), at(-1, 1), at(0, -1)]);
    const boss = { ...target, isBossUnit: true };
    const thrown = (allowed: boolean) => pullDestination('XIANGYU_CAPTURE', puller, boss, [boss], undefined, allowed);
    expect([thrown(false), thrown(true)]).toEqual([null, at(-1, 0)]);
  });
});

describe('a sweep', () => {
  const attacker = fighter();
  // Index 0 at (1, 0) becomes foe-6, and index 5 at (0, 1) becomes foe-1.
  const ring = [at(1, 0), at(1, -1), at(0, -1), at(-1, 0), at(-1, 1), at(0, 1)].map((combatPos, index) =>
    foe({ id: `foe-${6 - index}`, combatPos }),
  );
  const struck = (ability: string, primary = ring[0]!, units = [attacker, ...ring]) =>
    getSweepTargets(attacker, primary, ability, units).map(({ id }) => id);

  it('reaches beside the one aimed at, or all around, the rest in the order of their ids', () => {
    expect(sweepArcHexes(at(0, 0), at(1, 0))).toEqual([at(0, 1), at(1, 0), at(1, -1)]);
    expect(struck('TWO_HANDED_AXE_SWEEP')).toEqual(['foe-6', 'foe-1', 'foe-5']);
    expect(struck('TWO_HANDED_FLAIL_SWEEP')).toEqual(['foe-6', 'foe-1', 'foe-2', 'foe-3', 'foe-4', 'foe-5']);
    // Five are struck besides the one aimed at, so 125 means 25 for each.
    expect(getSweepAiBonus(attacker, ring[0]!, 'TWO_HANDED_FLAIL_SWEEP', ring)).toBe(125);
  });

  it('needs a living enemy to aim at, and spares friends and the fallen', () => {
    expect(struck('TWO_HANDED_AXE_SWEEP', { ...ring[0]!, isDead: true })).toEqual([]);
    expect(struck('TWO_HANDED_AXE_SWEEP', fighter({ id: 'friend' }))).toEqual([]);
    expect(struck('SLASH')).toEqual([]);
    // Index 1 is foe-5 at (1, -1), inside the arc, so its escape leaves two to strike.
    const fallen = ring.map((unit, index) => (index === 1 ? { ...unit, hasEscaped: true } : unit));
    expect(struck('TWO_HANDED_AXE_SWEEP', ring[0], fallen)).toEqual(['foe-6', 'foe-1']);
  });

  it('hits the others less hard', () => {
    expect([0, 1].map((index) => getSweepDamageMult('TWO_HANDED_AXE_SWEEP', index))).toEqual([1, 0.7]);
  });
});

it('a two-handed cleaver deals more damage from its second hit on', () => {
  const force = (given: object, hits: number) =>
    getCleaverChainDamageMult(
      fighter({ twoHandedCleaverChainHits: hits, equipment: { mainHand: gear('w_cleaver_1', given) } }),
      'CLEAVE',
    );
  const great = { twoHanded: true, range: 1 };
  // In turn: no hit yet, one hit, a one-handed cleaver, a reach of 2. Only the second case earns
  // the bonus.
  expect([force(great, 0), force(great, 1), force({ twoHanded: false }, 1), force({ ...great, range: 2 }, 1)]).toEqual([
    1, 1.15, 1, 1,
  ]);
});
