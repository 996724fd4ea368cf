/*
 * Checks who holds ground, and what that does to movement, free attacks, spear walls and shooters,
 * on battles of one to three units. Nearly all cases ask about the hex (1, 0), beside which the
 * shared `guard` stands; what changes is the guard's state, the mover's perks or the weapon in
 * hand. The queries take hex, unit and state as arguments, so each case builds its own battle and
 * none depends on another having run.
 */
import { describe, expect, it } from 'vitest';
import { abilitiesById } from '../../data/abilities';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatTerrainCell, CombatUnit } from '../types';
import {
  checkEnteringZoc,
  checkZocAtPosition,
  consumesSpearwall,
  enemyZocHexes,
  findZocFreeAttackers,
  getRangedEngagementBlock,
  isInEnemyZoc,
} from './zoneOfControl';

const at = (q: number, r: number) => ({ q, r });
const armed = (weapon: string) => ({ equipment: { mainHand: gear(weapon) } });
/**
 * His position plays no part in the zone queries, which read his team and weapon mastery and take
 * the hex as an argument.
 */
const man = fighter({ combatPos: at(5, 0) });
const guard = foe(armed('w_sword_1'));

describe('ground is held', () => {
  // Asks the single-hex query and the board's shaded set together; a case that expects true needs
  // both to agree on (1, 0).
  const holds = (given: Parameters<typeof foe>[0], state = battleOf([man, foe(given)])) =>
    isInEnemyZoc(at(1, 0), man, state) && enemyZocHexes('PLAYER', state).has('1,0');

  it.each([
    ['by a swordsman', armed('w_sword_1'), true],
    ['by bare hands', {}, true],
    ['not by an archer', armed('w_bow_1'), false],
    ['not by a gate', { isCombatStructure: true }, false],
    ['not by the fleeing', { morale: 'FLEEING' as const }, false],
    ['not by those who left', { hasEscaped: true }, false],
    ['not by the dead', { isDead: true }, false],
  ])('%s', (_, given, expected) => {
    expect(holds(given)).toBe(expected);
  });

  it('one level up or down, no further', () => {
    // Only the target hex gets a cell, so the step up from the guard's hex grows with `height`. A
    // hex he can't step to isn't held by him.
    const onLevel = (height: number) => {
      const cell = { type: 'HILLS', height, groundHeight: height } as CombatTerrainCell;
      return holds({}, battleOf([man, guard], { terrainGrid: new Map([['1,0', cell]]) }));
    };
    expect([onLevel(1), onLevel(2)]).toEqual([true, false]);
  });

  it('against all but a master of the dagger', () => {
    const knife = fighter({ perks: ['dagger_mastery'], ...armed('w_dagger_1') });
    expect(isInEnemyZoc(at(1, 0), knife, battleOf([knife, guard]))).toBe(false);
    // The third argument brings in the exemption. Without a unit, the set is the one for the whole
    // side.
    expect(enemyZocHexes('PLAYER', battleOf([knife, guard]), knife).size).toBe(0);
  });
});

it('stops units that come from outside, as long as an enemy has a free attack left', () => {
  const enters = (from: { q: number; r: number }, given: Partial<CombatUnit> = {}) =>
    checkEnteringZoc(man, from, at(1, 0), battleOf([man, { ...guard, ...given }])).enteringEnemyZoC;
  // (2, 0) is free ground, so the guard stops the step. (1, -1) already lies in his zone, so
  // moving on from there isn't stopped.
  expect([enters(at(2, 0)), enters(at(1, -1)), enters(at(2, 0), { hasUsedFreeAttack: true })]).toEqual([true, false, false]);
});

it('only enemies with a free attack left strike at a leaving unit', () => {
  // He stands beside (1, 0) and holds it too; only his spent free attack keeps him out of the
  // result.
  const tired = foe({ id: 'tired', combatPos: at(2, 0), hasUsedFreeAttack: true });
  expect(findZocFreeAttackers(at(1, 0), man, battleOf([man, tired, guard]))).toEqual([guard]);
});

it('footwork needs the perk, 3 action points and enough fatigue left', () => {
  const slips = (given: Partial<CombatUnit>) =>
    checkZocAtPosition(fighter({ perks: ['footwork'], ...given }), at(1, 0), battleOf([guard])).canUseFootwork;
  // The cost is added to the present fatigue and may just reach the maximum. From 86 it would go
  // beyond.
  expect([slips({}), slips({ currentAP: 2 }), slips({ fatigue: 86 }), slips({ perks: [] })]).toEqual([true, false, false, false]);
});

it('a missed attack ends the spear wall, except with one unique spear', () => {
  // With `movementBlocked` false the mover got through, so after a miss the weapon's persist
  // effect alone decides.
  const missed = (weapon: string) => consumesSpearwall({ attacker: foe(armed(weapon)), hit: false, movementBlocked: false });
  expect([missed('w_spear_1'), missed('w_unique_bird_script_spear')]).toEqual([true, false]);
});

describe('a shooter with an enemy beside him', () => {
  it.each([
    ['w_bow_1', 'SHOOT', '弓手被近战贴身，无法射击'],
    ['w_throw_1', 'THROW', '投掷手被近战贴身，无法投掷'],
    ['w_xbow_1', 'RELOAD', '弩手被近战贴身，无法装填'],
    ['w_xbow_1', 'SHOOT', null],
    ['w_bow_1', 'BG_BANDAGE', null],
    ['w_sword_1', 'SLASH', null],
  ])('%s: %s is refused with %s', (weapon, ability, text) => {
    const shooter = fighter({ combatPos: at(1, 0), ...armed(weapon) });
    const refusal = (units: readonly CombatUnit[]) =>
      getRangedEngagementBlock(shooter, abilitiesById.get(ability)!, battleOf(units));
    expect(refusal([shooter, guard])).toBe(text);
    // The same shooter without the guard is refused nothing, so the text above comes from the
    // enemy beside him.
    expect(refusal([shooter])).toBeNull();
  });
});
