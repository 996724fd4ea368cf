import { choice, readTable, text } from '../../data/table/schema';
import { hexDistance } from '../rules/hex';
import type { CombatState, CombatUnit, Hex } from '../types';
import type { AiContext } from './context';

/** How a kind of enemy party fights: it changes the scores that hexes and targets have for all its units. */
export interface FactionTactic {
  readonly positionModifier?: (hex: Hex, score: number, context: AiContext) => number;
  readonly targetModifier?: (target: CombatUnit, score: number, context: AiContext) => number;
}

const countBeside = (hex: Hex, units: readonly CombatUnit[]): number =>
  units.filter(({ combatPos }) => hexDistance(combatPos, hex) === 1).length;

const standsInLine = ({ aiType }: CombatUnit): boolean => aiType === 'ARMY' || aiType === 'TANK';

const scentsBlood = (factor: number) => (target: CombatUnit, score: number) =>
  target.hp / target.maxHp < 0.5 ? score * factor : score;

const factionTactics = {
  none: {},

  /** Soldiers stand side by side, and several attack one target. */
  formation: {
    positionModifier: (hex, score, { unit, allies }) => (standsInLine(unit) ? score + 15 * countBeside(hex, allies) : score),
    targetModifier: (target, score, { allies }) => score * (1 + 0.2 * countBeside(target.combatPos, allies)),
  },

  /** Units go to targets that others of their side stand beside. */
  swarm: {
    positionModifier: (hex, score, { enemies, allies }) => {
      const prey = enemies.find(({ combatPos }) => hexDistance(combatPos, hex) === 1 && countBeside(combatPos, allies) > 0);
      return prey ? score + 20 * countBeside(prey.combatPos, allies) : score;
    },
    targetModifier: (target, score, { allies }) => score * (1 + 0.3 * countBeside(target.combatPos, allies)),
  },

  /** Units keep away from most enemies, and go for isolated ones. */
  harass: {
    positionModifier: (hex, score, { enemies }) => {
      if (enemies.length === 0) return score;
      const total = enemies.reduce((sum, { combatPos }) => sum + hexDistance(combatPos, hex), 0);
      return score + (3 * total) / enemies.length;
    },
    targetModifier: (target, score, { enemies }) => {
      const hasCompany = enemies.some(({ id, combatPos }) => id !== target.id && hexDistance(combatPos, target.combatPos) <= 2);
      return hasCompany ? score : score * 1.25;
    },
  },

  aggressive: { targetModifier: scentsBlood(1.2) },

  cult: {
    positionModifier: (hex, score, { unit, allies }) => score + (standsInLine(unit) ? 8 : 3) * countBeside(hex, allies),
    targetModifier: scentsBlood(1.15),
  },
} satisfies Record<string, FactionTactic>;

type TacticId = keyof typeof factionTactics;

const tacticsByEnemyType: ReadonlyMap<string, TacticId> = new Map(
  readTable('faction_tactics', {
    enemyType: text(),
    tactic: choice<TacticId>(Object.keys(factionTactics) as TacticId[], 'none'),
  }).map(({ enemyType, tactic }) => [enemyType, tactic]),
);

/** Only enemies use tactics, not the player's units. */
export const getFactionTactic = (
  { team }: Pick<CombatUnit, 'team'>,
  { factionTactics: enemyType = '' }: Pick<CombatState, 'factionTactics'>,
): FactionTactic => factionTactics[(team === 'ENEMY' && tacticsByEnemyType.get(enemyType)) || 'none'];
