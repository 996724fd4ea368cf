/*
 * Checks the short guidance text against what the active fighter can still do. Each case builds a
 * battle and its view, then passes the current battle and interface state to `guidance`.
 */
import { expect, it } from 'vitest';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import type { CombatUnit } from '../../combat/types';
import { abilitiesById } from '../../data/abilities';
import { viewOf } from '../testView';
import { guidance } from './guidance';

// Each row has a name for the title, the changes to a fresh spearman, and the whole text expected.
// With 3 points he may still move but not strike; with 1 he can do neither.
it.each<[string, Partial<CombatUnit>, string]>([
  ['fresh', {}, '点地面移动 · 选技能攻击'],
  ['short of points for a blow', { currentAP: 3 }, '点地面移动'],
  ['netted', { nettedTurns: 1 }, '选「挣脱」脱身 · 选技能攻击'],
  ['without points', { currentAP: 1 }, '已无余力 · 点「结束」，轮到下一位'],
  ['out of breath, who could still bandage', { fatigue: 1000 }, '选择技能，或点「结束」'],
  ['behind raised spears', { isHalberdWall: true }, '矛墙已架起 · 点「结束」，轮到下一位'],
  ['running', { morale: 'FLEEING' }, '正在逃跑 · 点「结束」，轮到下一位'],
])('a fighter %s is told only what he can do', (_, changes, text) => {
  const spearman = fighter({ equipment: { mainHand: gear('w_spear_1') }, ...changes });
  const { store, ui } = viewOf(battleOf([spearman, foe({ combatPos: { q: 3, r: 0 } })]));
  expect(guidance(store.getState(), ui.getState())).toBe(text);
});

it('behind raised spears no attack is offered, not even a selected one', () => {
  const { store, ui } = viewOf(battleOf([fighter({ isHalberdWall: true }), foe({ combatPos: { q: 1, r: 0 } })]));
  // Set by hand, to show that a selection already made doesn't win over the raised spears.
  ui.setState({ selectedAbility: abilitiesById.get('THRUST')!, attackTargetId: 'foe' });
  expect(guidance(store.getState(), ui.getState())).toContain('矛墙已架起');
});
