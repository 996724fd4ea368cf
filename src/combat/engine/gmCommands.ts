/*
 * Holds two commands that bypass the normal course of a battle: one fells the enemy's soldiers and
 * ends the battle as a victory, the other prepares the running state anew with a different terrain
 * seed.
 */
import { prepareCombatState } from '../field/prepareCombatState';
import { isActiveUnit } from '../rules/footprint';
import { restoreCharmedTeams } from '../rules/foxLinks';
import type { Command } from './battle';
import { finishCombat, isSoldier } from './outcome';

/* What only the game master may order. */

/** Every enemy falls at once. */
export const winAtOnce: Command = (battle) => {
  if (battle.view.outcome) return;
  // Charmed units go back to their own team first, so an enemy fighting for the player falls too
  // and a charmed player unit is spared.
  const units = restoreCharmedTeams(battle.view.units);
  const victor = units.find((unit) => unit.team === 'PLAYER' && isSoldier(unit) && isActiveUnit(unit));
  const enemies = units.filter((unit) => unit.team === 'ENEMY' && isSoldier(unit));
  if (!victor || enemies.length === 0) return;
  const fallen = new Set(enemies);
  battle.change((state) => ({
    ...state,
    round: Math.max(1, state.round),
    units: units.map((unit) =>
      fallen.has(unit) ? { ...unit, isDead: true, hp: 0, killedBy: unit.killedBy ?? victor.id } : unit,
    ),
  }));
  battle.tell(...enemies.map((unit) => ({ type: 'death', hex: unit.combatPos }) as const), { type: 'shake', strength: 'heavy' });
  finishCombat(battle, true);
};

/** Other ground under the same battle. */
export const changeTerrainSeed =
  (seed: number): Command =>
  (battle) => {
    // A seed of 0.7 or -3 becomes 1, and 5.9 becomes 5.
    const terrainSeed = Math.max(1, Math.floor(seed));
    battle.change((state) => prepareCombatState({ ...state, terrainSeed, terrainGrid: undefined }));
  };
