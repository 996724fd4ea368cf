/*
 * Decides for the rock giant and for its companions. The giant tries its blows from the closest to
 * the farthest and moves only if none is possible. A companion strikes what is beside it, else
 * weighs a chase, a retreat to the giant and a plain hunt, in that order; for this it looks up the
 * living giant of its team each time. Bonuses steer its choice towards enemies near the giant.
 */
import { combatConstants } from '../../../data/combatConstants';
import { isActiveUnit } from '../../rules/footprint';
import { hexDistance } from '../../rules/hex';
import type { CombatUnit } from '../../types';
import { type AiContext, wait } from '../context';
import { findBestAttack, findBestPursuitTarget, scoreTarget } from '../targets';
import { againstBackline, approach, type BossTree, closeIn, hunt, strike } from './tree';

/** The rock giant sweeps when several enemies are beside it, else slams one of them, or throws rocks at the back line. */
export const shankuiBoss: BossTree = (context, config) => {
  const { adjacentEnemies, hpPercent } = context;
  const { rockThrowBacklineBias: backline, emergencyHpThreshold } = config;
  // Rocks are not for adjacent enemies, whatever the config says, and the far limit cannot fall
  // below the near one.
  const nearest = Math.max(2, config.rockThrowMinRange);
  const farthest = Math.max(nearest, config.rockThrowMaxRange);
  const preferBackline = (share: number) => againstBackline(Math.floor(backline * share));

  const isCrowded = adjacentEnemies.length >= 2;
  // `||` rather than `??`, because the first part is false, not null, when fewer than two enemies
  // are adjacent. A sweep that finds no target also falls through to the slam.
  const blow =
    (isCrowded && strike(findBestAttack(context, { abilityIds: ['BEAST_SWEEP'], maxDistance: 1 }))) ||
    strike(findBestAttack(context, { abilityIds: ['GRAB_SLAM'], maxDistance: 1, bias: preferBackline(0.35) })) ||
    strike(
      findBestAttack(context, {
        abilityIds: ['ROCK_THROW'],
        minDistance: nearest,
        maxDistance: farthest,
        // With a bias of 20, an archer at 40% HP gets 20 + 12 = 32, a healthy shield bearer
        // stronger in melee gets 0.
        bias: (target) => preferBackline(1)(target) + (target.hp / target.maxHp < 0.5 ? 12 : 0),
      }),
    );
  if (blow) return blow;

  const prey = findBestPursuitTarget(context, preferBackline(0.5));
  if (!prey) return wait;
  // Badly hurt, it keeps at the distance from which it can throw rocks.
  const isHurt = hpPercent <= emergencyHpThreshold;
  // `approach` accepts only good places, so a hurt giant may find none and wait, where a healthy
  // one would still advance.
  return (isHurt ? approach(prey.combatPos, nearest, context) : closeIn(prey.combatPos, context)) ?? wait;
};

/**
 * Undefined once the giant is out of play. Then nobody counts as near it, the bonus is 0 and both
 * steps back to it are skipped, which leaves the chase and the hunt.
 */
const findShankuiBoss = ({ unit, state }: AiContext): CombatUnit | undefined =>
  state.units.find((other) => isActiveUnit(other) && other.team === unit.team && other.aiConfig?.includes('BOSS_SHANKUI'));

/** The giant's companions fight near it, and return to it. */
export const shankuiMinion: BossTree = (context, { packSupportRadius, emergencyHpThreshold }) => {
  const boss = findShankuiBoss(context);
  const isNearBoss = ({ combatPos }: CombatUnit): boolean =>
    boss !== undefined && hexDistance(combatPos, boss.combatPos) <= Math.max(1, packSupportRadius);
  const guardBoss = (target: CombatUnit) => (isNearBoss(target) ? combatConstants.shankuiMinionBossFrontAttackBonus : 0);

  const attack = strike(findBestAttack(context, { maxDistance: 1, bias: guardBoss }));
  if (attack) return attack;
  // Each step yields null if it does not apply or finds no place, and the next is tried; `hunt`
  // always ends in an action.
  return (
    chaseWorthyPrey(context) ??
    (boss && context.hpPercent <= emergencyHpThreshold ? closeIn(boss.combatPos, context) : null) ??
    (boss && packSupportRadius > 0 && hexDistance(context.unit.combatPos, boss.combatPos) > packSupportRadius
      ? returnToBoss(context, boss, isNearBoss)
      : null) ??
    hunt(context, guardBoss)
  );
};

/** Only a target with a very high score draws it away from the boss. */
function chaseWorthyPrey(context: AiContext) {
  const prey = findBestPursuitTarget(context);
  const reluctance = combatConstants.shankuiMinionNonGrabbedTargetPenalty;
  // The penalty is added, so it must be negative to hold the companion back: at -20 with a minimum
  // of 60, the prey has to score above 80.
  const isWorthIt = prey && scoreTarget(prey, context) + reluctance > combatConstants.shankuiMinionGrabbedTargetMinScore;
  return isWorthIt ? closeIn(prey.combatPos, context) : null;
}

function returnToBoss(context: AiContext, boss: CombatUnit, isNearBoss: (target: CombatUnit) => boolean) {
  const { shankuiMinionBossFrontMoveBonus, shankuiMinionBossFarTargetPenalty } = combatConstants;
  // The way back leads to the enemy rated best with the bonus for being near the giant; the
  // giant's own hex is the goal only when there is no prey.
  const assailant = findBestPursuitTarget(context, (target) =>
    isNearBoss(target) ? shankuiMinionBossFrontMoveBonus : shankuiMinionBossFarTargetPenalty,
  );
  return closeIn((assailant ?? boss).combatPos, context);
}
