import { clamp } from '../../data/numbers';
import { getPerkEffectValue } from '../../data/perks';
import { number, readTable, text } from '../../data/table/schema';
import type { CombatUnit } from '../types';
import { isRouted } from './fates';

/* How much experience a beaten enemy is worth, and how it is shared. */

const xpBaseByAiType: Readonly<Record<string, number>> = {
  BANDIT: 40,
  ARCHER: 38,
  SKIRMISHER: 38,
  ARMY: 50,
  TANK: 55,
  BERSERKER: 60,
  BEAST: 35,
};

/** By the enemy's tier; the last one serves all higher tiers too. */
const xpTierFactors = [0.8, 1, 1.25, 1.5];
const undeadXpFactor = 1.1;
const bossXpFactor = 1.35;
const gearValuePerXp = 120;
const maxGearXp = 20;
const killerXpShare = 0.2;
const quickBattle = { rounds: 8, bonusPerRound: 0.04, maxFactor: 1.3 };

const enemyXpMultipliers: ReadonlyMap<string, number> = new Map(
  readTable('enemy_xp_multipliers', { aiConfig: text(), multiplier: number(1) }, ['aiConfig']).map((row) => [
    row.aiConfig,
    row.multiplier,
  ]),
);

/** The multiplier of these beasts counts twice; of several, that of the first in this list. */
const prizedBeasts = ['BEAST_TIGER', 'BEAST_ALPHA_WOLF', 'BEAST_BOAR'];

function kindFactor({ aiConfig = [], isBossUnit }: CombatUnit): number {
  const multiplierOf = (id: string | undefined): number => enemyXpMultipliers.get(id ?? '') ?? 1;
  const prize = multiplierOf(prizedBeasts.find((id) => aiConfig.includes(id)));
  const best = Math.max(1, ...aiConfig.map(multiplierOf));
  return prize * (best === 1 && isBossUnit ? bossXpFactor : best);
}

export function getEnemyXpValue(enemy: CombatUnit): number {
  const base = xpBaseByAiType[enemy.aiType ?? 'BANDIT'] ?? xpBaseByAiType.BANDIT!;
  const tier = clamp(Math.floor(enemy.spawnTier ?? 0), 0, xpTierFactors.length - 1);
  const undead = enemy.unitType === 'UNDEAD' ? undeadXpFactor : 1;
  const { mainHand, offHand, armor, helmet } = enemy.equipment;
  const gearValue = [mainHand, offHand, armor, helmet].reduce((sum, item) => sum + (item?.value ?? 0), 0);
  const gearXp = Math.min(maxGearXp, Math.floor(gearValue / gearValuePerXp));
  return Math.max(1, Math.round(base * xpTierFactors[tier]! * undead * kindFactor(enemy) + gearXp));
}

export const quickBattleXpFactor = (rounds: number): number =>
  rounds <= 0 ? 1 : Math.min(quickBattle.maxFactor, 1 + Math.max(0, quickBattle.rounds - rounds) * quickBattle.bonusPerRound);

/** Killed or driven off: both give experience. */
const isBeaten = (enemy: CombatUnit): boolean => enemy.isDead === true || isRouted(enemy);

/** By unit id. The killer takes a share of his own; the rest is split to the last point. */
export function splitBattleXp(
  survivors: readonly CombatUnit[],
  enemies: readonly CombatUnit[],
  rounds: number,
  poolMultiplier: number,
): ReadonlyMap<string, number> {
  const shares = new Map(survivors.map(({ id }) => [id, 0]));
  const give = (id: string, xp: number): unknown => shares.set(id, shares.get(id)! + xp);
  const poolFactor = Math.max(0, poolMultiplier) * quickBattleXpFactor(rounds);
  if (survivors.length === 0) return shares;

  for (const enemy of enemies.filter(isBeaten)) {
    const worth = Math.floor(getEnemyXpValue(enemy) * poolFactor);
    const killer = enemy.killedBy !== undefined && shares.has(enemy.killedBy) ? enemy.killedBy : null;
    const killerXp = killer === null ? 0 : Math.floor(worth * killerXpShare);
    if (killer !== null) give(killer, killerXp);
    const rest = worth - killerXp;
    const leftOver = rest % survivors.length;
    survivors.forEach(({ id }, i) => give(id, Math.floor(rest / survivors.length) + (i < leftOver ? 1 : 0)));
  }
  return shares;
}

/** The origin's factor counts for the whole band, or for its protagonist alone when it has one. */
export const battleXpPoolFactor = (multiplier: number | undefined, protagonistId?: string): number =>
  protagonistId ? 1 : (multiplier ?? 1);

export const protagonistXpFactor = (multiplier: number | undefined, protagonistId: string | undefined, unitId: string): number =>
  protagonistId && unitId === protagonistId ? (multiplier ?? 1) : 1;

const isAlive = ({ isDead, hp }: CombatUnit): boolean => !isDead && hp > 0;

/** More experience while an ally of a higher level with `bg_study_teach` is alive. */
export function mentorXpFactor(unit: CombatUnit, playerUnits: readonly CombatUnit[]): number {
  if (!isAlive(unit) || !playerUnits.some(({ id }) => id === unit.id)) return 1;
  const hasMentor = playerUnits.some(
    (other) =>
      other.id !== unit.id &&
      other.team === unit.team &&
      isAlive(other) &&
      other.level > unit.level &&
      other.perks.includes('bg_study_teach'),
  );
  return hasMentor ? 1 + getPerkEffectValue('bg_study_teach', 'xpMult') : 1;
}
