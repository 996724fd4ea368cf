import { number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { CombatUnit } from '../types';

const schema = {
  aiType: text(),
  /** For a hex in an enemy's zone of control, and for each enemy who can still strike there. */
  zocBasePenalty: number(),
  zocThreatPenalty: number(),
  lowHpPenalty: number(),
  /** For each step of morale below steady. */
  lowMoralePenalty: number(),
  /** What each ally beside the hex takes off the penalty. */
  allySupportReduction: number(),
  /** What being beside the target takes off it. */
  engageBonus: number(),
  /** How much worse than staying an advance may look. */
  fallbackAdvanceTolerance: number(),
  /** The share of hit points and the morale index from which a unit avoids danger. */
  emergencyHpThreshold: number(),
  emergencyMoraleIndex: number(),
};

/** How much danger a kind of fighter puts up with. */
export type AiRiskProfile = RecordOf<typeof schema>;

const profiles = new Map(readTable('ai_risk_profiles', schema, ['aiType']).map((profile) => [profile.aiType, profile]));

export const getRiskProfile = ({ aiType }: Pick<CombatUnit, 'aiType'>): AiRiskProfile =>
  profiles.get(aiType ?? '') ?? profiles.get('BANDIT')!;
