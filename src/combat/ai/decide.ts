/*
 * Chooses one action by trying the urgent matters in a fixed order and leaving the rest to the
 * general choice. Each call builds a fresh context, which the helpers read and don't change. Most
 * helpers answer null when they have nothing to offer, and the chain of ?? then moves on to the
 * next. A refused action is turned into null as well, so it gives way to the next option instead
 * of ending the decision.
 */
import type { Ability } from '../../data/abilities';
import { abilityRange } from '../rules/abilityCosts';
import { getFleeDestination } from '../rules/flight';
import { unitFootprintDistance } from '../rules/footprint';
import { isRangedAttack } from '../rules/hitChance';
import { canBeNetted, isNetted } from '../rules/nets';
import { isHoldingSiegeReserve } from '../rules/siegeRam';
import type { CombatState, CombatUnit } from '../types';
import { selectUtilityAction } from './behaviours/select';
import { findBest } from './best';
import { runBossBehaviorTree } from './bossTrees/run';
import {
  type AiAction,
  type AiContext,
  type AiOptions,
  buildAiContext,
  canAffordAbility,
  isActionBlocked,
  wait,
} from './context';
import { findBestAttack, getTargetThreat } from './targets';

/** What the unit does next. Pure but for the labelled draws of `rng`: the same battle and the same luck give the same answer. */
export function decideAiAction(unit: CombatUnit, state: CombatState, options: AiOptions = {}): AiAction {
  const context = buildAiContext(unit, state, options);
  // Comes before the flight check, so a netted unit doesn't try to run even when its morale is
  // FLEEING.
  if (isNetted(unit)) return unlessBlocked(escapeNet(context), context) ?? attackFromHere(context);
  if (unit.morale === 'FLEEING') return runAway(context);
  // The order is the priority. For a unit of the siege reserve, attackFromHere gives an attack or
  // a wait but not null, so the chain ends there and nothing further down can lead it away from
  // its post.
  return (
    unlessBlocked(freeAlly(context), context) ??
    unlessBlocked(throwNet(context), context) ??
    answerTaunt(context) ??
    (isHoldingSiegeReserve(unit, state) ? attackFromHere(context) : null) ??
    unlessBlocked(runBossBehaviorTree(context), context) ??
    selectUtilityAction(context)
  );
}

const unlessBlocked = (action: AiAction | null, { blockedActions }: AiContext): AiAction | null =>
  action && !isActionBlocked(action, blockedActions) ? action : null;

/**
 * Not knowing the ability and not being able to pay for it look the same to the callers: both give
 * undefined.
 */
function findAffordable({ unit, allAbilities }: AiContext, id: string): Ability | undefined {
  const ability = allAbilities.find((known) => known.id === id);
  return ability && canAffordAbility(unit, ability) ? ability : undefined;
}

function attackFromHere(context: AiContext): AiAction {
  const attack = findBestAttack(context);
  return attack ? { type: 'ATTACK', targetUnitId: attack.target.id, ability: attack.ability } : wait;
}

function runAway({ unit, state }: AiContext): AiAction {
  const targetPos = getFleeDestination(unit, state);
  return targetPos ? { type: 'FLEE', targetPos } : wait;
}

// Nets

function escapeNet(context: AiContext): AiAction | null {
  const ability = findAffordable(context, 'BG_ESCAPE_NET');
  return ability ? { type: 'SKILL', ability } : null;
}

/**
 * Only the far end of the range is tested.
 */
const isInReach = (unit: CombatUnit, other: CombatUnit, { range }: Ability): boolean =>
  unitFootprintDistance(unit, other) <= range[1];

/**
 * Takes the first netted ally in reach, in the order of the state's units, and not the nearest.
 */
function freeAlly(context: AiContext): AiAction | null {
  const { unit, allies } = context;
  const ability = findAffordable(context, 'BG_FREE_ALLY');
  const netted = ability && allies.find((ally) => isNetted(ally) && isInReach(unit, ally, ability));
  return netted ? { type: 'SKILL', ability, targetUnitId: netted.id } : null;
}

/**
 * Enemies that can't be netted or are out of reach are dropped before threat is compared, so a
 * dangerous enemy far away doesn't keep the net from a lesser one close by.
 */
function throwNet(context: AiContext): AiAction | null {
  const { unit, state, enemies } = context;
  const ability = findAffordable(context, 'BG_THROW_NET');
  if (!ability) return null;
  const targets = enemies.filter((enemy) => canBeNetted(enemy) && isInReach(unit, enemy, ability));
  const worst = findBest(targets, (enemy) => getTargetThreat(enemy, unit, state));
  return worst && { type: 'SKILL', ability, targetUnitId: worst.choice.id };
}

// Taunts

/** Attacks the taunter if it can from here. If not, the taunt still counts in the choice of a target. */
function answerTaunt(context: AiContext): AiAction | null {
  const { unit, enemies, attackAbilities } = context;
  // Looked up among the active enemies, so a taunt from someone no longer in the fight has no
  // effect.
  const taunter = unit.tauntedById === undefined ? undefined : enemies.find(({ id }) => id === unit.tauntedById);
  if (!taunter) return null;
  // Searches a copy of the context with the taunter as the sole enemy. Attacks that are not ranged
  // are kept only if they reach two hexes at most.
  const attack = findBestAttack({
    ...context,
    enemies: [taunter],
    attackAbilities: attackAbilities.filter((ability) => isRangedAttack(unit, ability) || abilityRange(unit, ability)[1] <= 2),
  });
  return attack && { type: 'ATTACK', targetUnitId: taunter.id, ability: attack.ability };
}
