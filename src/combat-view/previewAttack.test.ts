/*
 * Checks what the player is told before striking, and the risk that an arrow strays, on small
 * battles of two or three units. The local `preview` builds a battle of one attacker and one
 * target and asks `previewAttack`. Tests that need a third unit build their own state and pass it
 * on together with the units it holds.
 */
import { expect, test } from 'vitest';
import { battleOf, fighter, foe, gear } from '../combat/testBattle';
import type { CombatTerrainCell, CombatUnit } from '../combat/types';
import { abilitiesById } from '../data/abilities';
import { strayRisks } from './board/attackPills';
import { previewAttack } from './previewAttack';

const ability = (id: string) => abilitiesById.get(id)!;
const swordsman = fighter({ equipment: { mainHand: gear('w_sword_1') } });
const archer = fighter({ equipment: { mainHand: gear('w_bow_1') } });
const near = foe({ combatPos: { q: 1, r: 0 } });
/**
 * Without arguments the swordsman slashes at a foe one hex away. `previewAttack` remembers its
 * answers by state and by the ids of the units and the ability, so a changed copy of a unit needs
 * a battle of its own, which is built here on every call.
 */
const preview = (attacker = swordsman, target = near, id = 'SLASH', given = {}) =>
  previewAttack(battleOf([attacker, target], given), attacker, target, ability(id));

test('says how likely a blow lands, in the colour of its odds', () => {
  const { isInRange, refusal, chance, chanceText, color } = preview();
  // The chance itself isn't pinned, only that text and colour agree with it. At 100 the text would
  // be 必中 and this line would fail.
  expect({ isInRange, refusal, chanceText }).toEqual({ isInRange: true, refusal: null, chanceText: `${chance}%` });
  // The bounds belong to the better colour: 70 is green, 69 and 40 are yellow, 39 is red.
  expect(color).toBe(chance >= 70 ? '#4ade80' : chance >= 40 ? '#facc15' : '#ef4444');
  expect(preview(swordsman, foe({ combatPos: { q: 3, r: 0 } })).isInRange).toBe(false);
});

test('says why a blow can’t be struck', () => {
  // The attacker stands on height 0 and the target on height 3, which is too steep for a melee
  // blow.
  const wall: CombatTerrainCell = { type: 'PLAINS', groundType: 'PLAINS', height: 3, groundHeight: 3 };
  const flat = { ...wall, height: 0, groundHeight: 0 };
  const terrainGrid = new Map([
    ['0,0', flat],
    ['1,0', wall],
  ]);
  expect(preview(swordsman, near, 'SLASH', { terrainGrid }).refusal).toBe('fighter 与 foe 高差过大，无法发动近战攻击。');
  expect(preview(swordsman, near, 'SPLIT_SHIELD').refusal).toBe('foe 没有可破坏的盾牌。');
  // A shortage is listed as a warning and isn't a refusal.
  expect(preview({ ...swordsman, currentAP: 1 }).warnings).toEqual(['行动点不足']);
});

test('says what the odds don’t tell: who would really be wounded, and that a hook has no room for its catch', () => {
  // The link is written on both units: the fox names the friend, and the friend names the fox and
  // has turns left.
  const fox = { ...near, aiConfig: ['BOSS_NINE_TAIL'], qingqiuHexTargetId: 'friend' };
  const friend = fighter({ id: 'friend', qingqiuHexSourceId: fox.id, qingqiuHexTurns: 2 });
  const state = battleOf([swordsman, fox, friend]);
  expect(previewAttack(state, swordsman, fox, ability('SLASH')).danger).toBe('尾契护身：生命伤害将转移给 friend');
  expect(preview().danger).toBeNull();

  const far = foe({ combatPos: { q: 2, r: 0 } });
  const between = fighter({ id: 'between', combatPos: { q: 1, r: 0 } });
  const hook = (...others: readonly CombatUnit[]) =>
    previewAttack(battleOf([swordsman, far, ...others]), swordsman, far, ability('HOOK_PULL')).danger;
  expect(hook()).toBeNull();
  // The unit between stands on 1,0, the hex that lies between the hooker on 0,0 and his catch on
  // 2,0.
  expect(hook(between)).toBe('落点受阻，整招会落空');
});

test('an arrow may hit a unit beside the target', () => {
  const target = foe({ combatPos: { q: 4, r: 0 } });
  const bystander = fighter({ id: 'bystander', combatPos: { q: 4, r: 1 } });
  const state = battleOf([archer, target, bystander]);
  const risks = strayRisks(state, archer, target, ability('SHOOT'));
  expect([...risks.keys()]).toEqual([bystander]);
  // More than half a percent, so the risk still rounds to at least 1%.
  expect(risks.get(bystander)).toBeGreaterThan(0.005);
  expect(strayRisks(state, swordsman, near, ability('SLASH')).size).toBe(0);
});
