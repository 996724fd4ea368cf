/*
 * Plays a turn by fixed priority. A howl comes first, if it is ready and enough enemies are within
 * its radius. With an enemy beside it the unit then strikes or waits, but does not walk away.
 * Otherwise it seeks a hex at its preferred range from the prey, behind its own melee line, and
 * failing that strikes or waits.
 */
import { hexDistance } from '../../rules/hex';
import { canAffordAbility, wait } from '../context';
import { getDepthBehindLine, getFrontLineQ, getMeleeScreenAllies } from '../positions';
import { findBestAttack, findBestPursuitTarget } from '../targets';
import { approach, type BossTree, strike } from './tree';

/** Howls from behind the line of its allies, and attacks only enemies beside it. */
export const ghost: BossTree = (context, { preferredRange, terrorRadius, terrorMinTargets }) => {
  const { unit, enemies, adjacentEnemies, allAbilities } = context;
  // A setting of 0 counts as not set, here and for the howl's radius and number of targets.
  const range = preferredRange || 2;
  const hears = enemies.filter(({ combatPos }) => hexDistance(combatPos, unit.combatPos) <= (terrorRadius || 3));
  const howl = allAbilities.find(({ id }) => id === 'GHOST_HOWL');
  const canHowl = howl && canAffordAbility(unit, howl) && !((unit.terrorCooldownTurns ?? 0) > 0);
  if (canHowl && hears.length >= (terrorMinTargets || 1)) return { type: 'SKILL', ability: howl };

  const touch = strike(
    findBestAttack(context, {
      maxDistance: 1,
      bias: ({ hp, maxHp, morale }) => (hp / maxHp < 0.5 ? 10 : 0) + (morale === 'WAVERING' || morale === 'BREAKING' ? 8 : 0),
    }),
  );
  const prey = adjacentEnemies.length > 0 ? null : findBestPursuitTarget(context);
  if (!prey) return touch ?? wait;
  const screen = getMeleeScreenAllies(context);
  const lineQ = getFrontLineQ(unit.team, screen);
  return (
    approach(prey.combatPos, range, context, {
      // A range of 2 asks for a depth of at least 1, a range of 4 for at least 3. Without melee
      // allies there is no line to measure from, and every hex will do.
      isPositionAllowed: (hex) => screen.length === 0 || getDepthBehindLine(unit.team, hex, lineQ) >= Math.max(1, range - 1),
    }) ??
    touch ??
    wait
  );
};
