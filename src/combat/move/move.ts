/*
 * Plans a walk and carries it out. planMove finds the path, cuts it where an enemy's reach halts
 * the unit and prices what remains, without changing the battle. carryOutMove takes such a plan,
 * charges for it, lets the enemies strike and moves the unit only if it gets through.
 * moveActiveUnit is the player's way in and checks the order first; a MoveStyle holds what sounds
 * and reads differently for the computer's units. A plan belongs to the state it was made from and
 * should be carried out before that state changes.
 */
import { abilitiesById } from '../../data/abilities';
import type { Battle, Command } from '../engine/battle';
import { acceptsOrders } from '../engine/commands';
import { isVisibleToPlayer } from '../engine/fog';
import { checkSurroundMorale, reportApShortage, reportFatigueShortage } from '../engine/services';
import { activeUnit, payFor, remainingFatigue } from '../engine/units';
import type { PathCost } from '../rules/abilityCosts';
import { findOtherUnitAtHex } from '../rules/footprint';
import { isNetted } from '../rules/nets';
import { checkZocAtPosition } from '../rules/zoneOfControl';
import type { CombatState, CombatUnit, Hex } from '../types';
import { findSpearWalls, interceptEntering, interceptLeaving, type InterceptionStyle } from './interceptions';
import { getMoveCost, getPathStepCosts } from './moveCost';
import { findMovePath, type PathOptions, traceZocStop, type ZocTrace } from './paths';

/** A walk as it would go: the preview shows it, the order carries it out. */
export interface MovePlan {
  /**
   * The unit as it was when planned; carryOutMove still relies on its old position.
   */
  readonly mover: CombatUnit;
  /**
   * Only the steps up to the halt, not the whole way to the target.
   */
  readonly path: readonly Hex[];
  readonly stop: ZocTrace;
  readonly cost: PathCost;
}

/**
 * Null when there is no path or the unit could not take a single step.
 */
export function planMove(mover: CombatUnit, target: Hex, state: CombatState, options?: PathOptions): MovePlan | null {
  const path = findMovePath(mover, target, state, options);
  if (!path) return null;
  const stop = traceZocStop(mover, path, state);
  if (stop.stepsMoved === 0) return null;
  // Cut before pricing, so steps beyond a halt at an enemy's reach cost nothing.
  const walked = path.slice(0, stop.stepsMoved);
  return { mover, path: walked, stop, cost: getMoveCost(mover, getPathStepCosts(walked, state.terrainGrid), state) };
}

/** What differs between the walks of the player's units and the computer's. */
export interface MoveStyle {
  readonly leaving: InterceptionStyle;
  readonly spearWalls: InterceptionStyle;
  readonly stepVolume: (steps: number) => number;
  /** Routine lines, which the log shows only on request. */
  readonly lines: { readonly plain?: string; readonly leaving?: string; readonly spearWalls?: string };
}

const spearWallDeath = (name: string): string => `${name} 被矛墙截击击杀！`;

const playerMoveStyle: MoveStyle = {
  leaving: { intervalMs: 300, hits: { mark: '⚡', color: '#f97316' }, killLine: (name) => `${name} 被截击击杀！` },
  spearWalls: { intervalMs: 280, hits: { mark: '🚧', color: '#f97316' }, killLine: spearWallDeath },
  // Longer walks sound louder: 1.04 for one step, 1.36 for five, and 1.4 from six on.
  stepVolume: (steps) => Math.min(1.4, 0.96 + 0.08 * steps),
  lines: {},
};

/**
 * Blows follow without a pause. Hits by spear walls show no numbers here, since that style has no
 * `hits`.
 */
export const aiMoveStyle: MoveStyle = {
  leaving: { intervalMs: 0, hits: { mark: '⚡', color: '#3b82f6' } },
  spearWalls: { intervalMs: 0, killLine: spearWallDeath },
  stepVolume: () => 1,
  lines: { plain: '移动。', leaving: '受到截击后继续移动。', spearWalls: '破解矛墙并继续前进。' },
};

interface Walk {
  /**
   * False when the unit was stopped or killed; it has not changed its hex then.
   */
  readonly arrives: boolean;
  /** No enemy's reach was left or entered. */
  readonly isPeaceful?: boolean;
}

/** The whole path is paid, even when the unit is stopped. */
export function carryOutMove(battle: Battle, { mover, path, stop, cost }: MovePlan, style: MoveStyle): Walk {
  battle.changeUnit(mover.id, (unit) => payFor(unit, cost.apCost, cost.fatigueCost));
  // The line is split off, so that callers get only the two flags of Walk.
  const { line, ...walk } = faceInterceptors(battle, mover, stop, style);
  if (!walk.arrives) return walk;
  // Starts from the unit as it is now. Writing back `mover` would undo the payment and the wounds
  // just taken.
  battle.changeUnit(mover.id, (unit) => ({ ...unit, combatPos: stop.finalPos }));
  // `mover` still has the hex it came from, which is passed along as the old position.
  checkSurroundMorale(battle, mover.id, mover.combatPos);
  battle.tell({ type: 'sound', id: 'move_step', volume: style.stepVolume(path.length) });
  if (line) battle.log(`${mover.name} ${line}`, 'move');
  return walk;
}

/** A move that ends by entering an enemy's zone risks only spear walls. Any other risks the enemies whose zone it leaves. */
function faceInterceptors(
  battle: Battle,
  mover: CombatUnit,
  stop: ZocTrace,
  { leaving, spearWalls, lines }: MoveStyle,
): Walk & { readonly line?: string } {
  if (stop.enteredEnemyZoC) {
    const walls = findSpearWalls(stop.threateningEnemies);
    // Told in either style, because it explains why the unit halted there.
    if (walls.length === 0) return { arrives: true, line: '进入敌方控制区后停下。' };
    return { arrives: interceptEntering(battle, mover, walls, stop.finalPos, spearWalls), line: lines.spearWalls };
  }
  const { threateningEnemies } = checkZocAtPosition(mover, mover.combatPos, battle.view);
  // Nobody holds the hex it leaves, so no blow can fall.
  if (threateningEnemies.length === 0) return { arrives: true, isPeaceful: true, line: lines.plain };
  return { arrives: interceptLeaving(battle, mover, leaving), line: lines.leaving };
}

/** The player sends his active unit towards a hex, as far as it gets. */
export const moveActiveUnit =
  (target: Hex): Command =>
  (battle) => {
    const unit = acceptsOrders(battle) ? activeUnit(battle.view) : undefined;
    if (!unit) return;
    if (unit.morale === 'FLEEING') return battle.log(`${unit.name} 正在逃跑，无法控制！`, 'flee');
    if (unit.isHalberdWall) return battle.log(`🚧 ${unit.name} 处于矛墙架势，不能移动。可先使用其他技能解除。`);
    if (isNetted(unit)) return battle.log('先挣脱网具才能脱身。');
    // A hidden or occupied target ends the order without a message.
    const isPossible = isVisibleToPlayer(battle.view, target) && !findOtherUnitAtHex(unit, target, battle.view.units);
    const plan = isPossible ? planMove(unit, target, battle.view) : null;
    if (!plan) return;
    const move = abilitiesById.get('MOVE')!;
    const { apCost, fatigueCost } = plan.cost;
    // The price of this walk replaces the ability's own, so the message names what is really
    // needed.
    if (apCost > unit.currentAP) return reportApShortage(battle, { ...move, apCost }, unit);
    if (fatigueCost > remainingFatigue(unit)) return reportFatigueShortage(battle, move.name, fatigueCost, unit);
    // The tip waits for a walk that arrives; a unit that was stopped or killed doesn't set it off.
    if (carryOutMove(battle, plan, playerMoveStyle).arrives) battle.tell({ type: 'tip', id: 'combat_first_move' });
  };
