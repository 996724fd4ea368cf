import { playerVisibleHexes } from '../combat/engine/fog';
import { isPlayerTurn } from '../combat/engine/turnOrder';
import { activeUnit, findUnit } from '../combat/engine/units';
import { type MovePlan, planMove } from '../combat/move/move';
import { getReachableHexes } from '../combat/move/paths';
import { findOtherUnitAtHex, findUnitAtHex, isActiveUnit } from '../combat/rules/footprint';
import { hexKey } from '../combat/rules/hex';
import { captureLandingHexes } from '../combat/skills/capture';
import type { CombatState, CombatUnit, Hex } from '../combat/types';
import { remembered } from '../data/remember';
import type { BattleUi } from './battleUi';

/* What follows from the battle and from what the player points at. Each answer is worked out once for each state. */

const nowhere: ReadonlySet<string> = new Set();

const visibleByUnits = remembered((_units: readonly CombatUnit[]) => new Map<string, ReadonlySet<string>>());

const setOf = remembered((keys: readonly string[]): ReadonlySet<string> => new Set(keys));

export const exploredHexes = ({ exploredHexes }: CombatState): ReadonlySet<string> =>
  exploredHexes ? setOf(exploredHexes) : nowhere;

/** The hexes that the player's side sees now, by key. */
export function visibleHexes(state: CombatState): ReadonlySet<string> {
  const known = visibleByUnits(state.units);
  const field = state.siege?.layoutId ?? '';
  let visible = known.get(field);
  if (!visible) {
    const seen = playerVisibleHexes(state);
    // when the player's last unit has fallen, his side sees nothing more: all explored land stays visible, with the victors on it
    known.set(field, (visible = seen.size > 0 ? seen : exploredHexes(state)));
  }
  return visible;
}

/** Visible enemies, without gates and siege machines. */
export const enemiesInSight = (state: CombatState): readonly CombatUnit[] =>
  state.units.filter(
    (unit) =>
      unit.team === 'ENEMY' && isActiveUnit(unit) && !unit.isCombatStructure && visibleHexes(state).has(hexKey(unit.combatPos)),
  );

/** A unit behind a spear wall stays where it is, and a fleeing one takes no orders. */
const mayWalk = ({ morale, isHalberdWall }: CombatUnit): boolean => morale !== 'FLEEING' && !isHalberdWall;

/** Where the active unit could walk now. */
export const reachableHexes = remembered((state: CombatState): ReadonlySet<string> => {
  const unit = activeUnit(state);
  return unit && isPlayerTurn(state) && mayWalk(unit) ? getReachableHexes(unit, state) : nowhere;
});

const plans = remembered((_state: CombatState) => new Map<string, MovePlan | null>());

/** The hex whose way is shown: a touched one before the one under the mouse. */
export const previewHex = ({ pendingMoveHex, touchMovePreviewHex, hoveredHex }: BattleUi): Hex | null =>
  pendingMoveHex ?? touchMovePreviewHex ?? hoveredHex;

/** The walk of the active unit to the shown hex, as far as it would get; null while an ability is selected. */
export function movePreview(state: CombatState, ui: BattleUi): MovePlan | null {
  const hex = previewHex(ui);
  const unit = activeUnit(state);
  if (!hex || !unit || !mayWalk(unit) || ui.selectedAbility || !isPlayerTurn(state)) return null;
  const known = plans(state);
  const key = hexKey(hex);
  let plan = known.get(key);
  if (plan === undefined) {
    const isPossible = visibleHexes(state).has(key) && !findOtherUnitAtHex(unit, hex, state.units);
    known.set(key, (plan = isPossible ? planMove(unit, hex, state) : null));
  }
  return plan;
}

/** The enemy that a first tap chose, while he can still be struck. */
export function attackTarget(state: CombatState, { attackTargetId }: BattleUi): CombatUnit | undefined {
  const target = attackTargetId === null ? undefined : findUnit(state, attackTargetId);
  return target && isActiveUnit(target) ? target : undefined;
}

/** The enemy that the player aims at, else the unit that he points at. */
export function pointedUnit(state: CombatState, ui: BattleUi): CombatUnit | undefined {
  const { hoveredHex } = ui;
  const looksThere = hoveredHex !== null && visibleHexes(state).has(hexKey(hoveredHex));
  return attackTarget(state, ui) ?? (looksThere ? findUnitAtHex(state.units, hoveredHex) : undefined);
}

/** The hexes that a held enemy can be thrown to. */
export function captureDestinations(state: CombatState, { selectedAbility, capture }: BattleUi): ReadonlySet<string> {
  const unit = activeUnit(state);
  const target = selectedAbility?.id === 'XIANGYU_CAPTURE' && capture ? findUnit(state, capture.targetId) : undefined;
  return unit && target ? new Set(captureLandingHexes(unit, target, state).map(hexKey)) : nowhere;
}
