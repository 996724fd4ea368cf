import { activeUnit, findUnit, isUnitInPlay } from '../../combat/engine/units';
import { isActiveUnit } from '../../combat/rules/footprint';
import type { CombatState, CombatUnit } from '../../combat/types';

/** One of the coming turns. */
export interface TurnBarEntry {
  readonly unit: CombatUnit;
  /** How many places behind the active unit; places of the fallen count. */
  readonly orderNum: number;
  /** For a row of many; namesakes on one side are numbered. */
  readonly shortName: string;
}

/** In place of the player's orders: what happens while he can't give any. */
export function whoActs(state: CombatState): string {
  if (state.outcome) return '胜负已分';
  if (state.routChoicePending) return '敌军已溃';
  const unit = activeUnit(state);
  if (unit?.team !== 'PLAYER') return '敌军行动';
  if (unit.isAiControlled) return '友军行动';
  return state.retreatAllActive ? '我军撤退' : '无法听令';
}

/** From the active unit around to those who have acted in this round. */
export function turnBarEntries(state: Pick<CombatState, 'units' | 'turnOrder' | 'currentUnitIndex'>): TurnBarEntry[] {
  const { turnOrder, currentUnitIndex, units } = state;
  return turnOrder.flatMap((_, orderNum) => {
    const unit = findUnit(state, turnOrder[(currentUnitIndex + orderNum) % turnOrder.length]);
    return isUnitInPlay(unit) ? [{ unit, orderNum, shortName: shortName(unit, units) }] : [];
  });
}

function shortName({ id, team, name }: CombatUnit, units: readonly CombatUnit[]): string {
  const namesakes = units.filter((other) => isActiveUnit(other) && other.team === team && other.name === name);
  const letters = [...name];
  return namesakes.length > 1
    ? `${letters.slice(0, 2).join('')}${namesakes.findIndex((other) => other.id === id) + 1}`
    : letters.slice(0, 3).join('');
}
