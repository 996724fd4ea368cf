/*
 * Holds the explanation of each personal stat that the interface can show, together with the value
 * that fills its bar. The record is keyed by `RollKey`, so a key added there without an entry here
 * fails type checking.
 */
import type { RollKey } from '../../people/types';

interface StatGuide {
  /** At this value its bar is full. */
  readonly scale: number;
  readonly description: string;
}

/** Explains each stat of a person. */
export const statGuide: Readonly<Record<RollKey, StatGuide>> = {
  hp: { scale: 120, description: '角色可承受的伤害。归零后将倒地濒死。' },
  fatigue: { scale: 150, description: '决定可持续作战能力。技能、移动和装备负重都会消耗体力。' },
  resolve: { scale: 100, description: '影响士气检定与恐惧抗性。越高越不容易溃逃。' },
  initiative: { scale: 160, description: '影响回合出手先后与部分技能效果。越高越容易抢先行动。' },
  meleeSkill: { scale: 100, description: '决定近战攻击命中率。数值越高，近战更稳定。' },
  rangedSkill: { scale: 100, description: '决定远程攻击命中率。弓弩与投掷武器主要受此影响。' },
  meleeDefense: { scale: 50, description: '降低敌方近战命中率。贴身缠斗时尤为关键。' },
  rangedDefense: { scale: 50, description: '降低敌方远程命中率。对抗弓弩火力时生存更高。' },
};
