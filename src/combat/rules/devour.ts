import { combatConstants } from '../../data/combatConstants';
import { atLeastOne } from '../../data/numbers';
import type { CombatUnit } from '../types';

export interface DevourStageInfo {
  readonly stage: number;
  readonly stageCount: number;
  readonly name: string;
  readonly damageMultiplier: number;
}

const stageCount = atLeastOne(combatConstants.devourCorpseGrowthStageCount);
const corpsesPerStage = atLeastOne(combatConstants.devourCorpseGrowthStacksPerStage);
const stageNames = ['初生', '暴食', '巨化'];

const getDevourGrowthStage = (gorgeStacks = 0): number =>
  Math.min(stageCount, 1 + Math.floor(Math.max(0, gorgeStacks) / corpsesPerStage));

export function getDevourStageInfo(gorgeStacks = 0): DevourStageInfo {
  const stage = getDevourGrowthStage(gorgeStacks);
  return {
    stage,
    stageCount,
    name: stageNames[stage - 1] ?? `第${stage}阶段`,
    damageMultiplier: 1 + (stage - 1) * combatConstants.devourCorpseGrowthDamageBonusPerStage,
  };
}

export interface Meal {
  readonly unit: CombatUnit;
  readonly previousStage: number;
  readonly nextStage: number;
  readonly maxHpGained: number;
  readonly healed: number;
}

/** Eating a corpse heals, and may raise the growth stage: then maximum HP and HP rise by the same amount. */
export function devourCorpse(unit: CombatUnit): Meal {
  const eaten = Math.max(0, Math.floor(unit.gorgeStacks ?? 0));
  const gorgeStacks = Math.min(Math.max(0, Math.floor(combatConstants.devourCorpseGorgeMaxStacks)), eaten + 1);
  const previousStage = getDevourGrowthStage(eaten);
  const nextStage = getDevourGrowthStage(gorgeStacks);
  let { maxHp } = unit;
  for (let stage = previousStage; stage < nextStage; stage++) {
    maxHp = Math.max(maxHp + 1, Math.floor(maxHp * combatConstants.devourCorpseGrowthHpMultPerStage));
  }
  const maxHpGained = maxHp - unit.maxHp;
  const grownHp = unit.hp + maxHpGained;
  const hp = Math.min(maxHp, grownHp + atLeastOne(maxHp * combatConstants.devourCorpseHealRatio));
  return {
    unit: { ...unit, hp, maxHp, gorgeStacks },
    previousStage,
    nextStage,
    maxHpGained,
    healed: Math.max(0, hp - grownHp),
  };
}
