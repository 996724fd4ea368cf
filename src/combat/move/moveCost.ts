/*
 * Prices a walk in action points and fatigue. Each hex is first priced by its ground, then the
 * base cost takes in the unit's perk and affixes, and the full cost lowers fatigue through gear,
 * gems and nearby allies. The path search asks for the base cost one hex at a time and applies
 * only the gear factor, so gems and `bg_trick_gap` don't widen what it finds reachable.
 */
import { getGemEffect } from '../../crafting/gems';
import { getPerkEffectValue } from '../../data/perks';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { gearFatigueFactor, getPathMoveCost, type PathCost } from '../rules/abilityCosts';
import { getUnitAffixTotals } from '../rules/equipmentEffects';
import { isActiveUnit } from '../rules/footprint';
import { cellAt, hexDistance } from '../rules/hex';
import { isNetted } from '../rules/nets';
import { getArmorFatiguePenalty, hasPerk } from '../rules/perkEffects';
import type { CombatState, CombatUnit, Hex, TerrainGrid } from '../types';

const unknownGroundCost = 2;

/**
 * A missing grid, a hex outside it and a terrain type without data all cost 2.
 */
export const terrainMoveCost = (hex: Hex, grid: TerrainGrid | undefined): number =>
  combatTerrainTypes.get(cellAt(grid, hex)?.type ?? '')?.moveCost ?? unknownGroundCost;

export const getPathStepCosts = (path: readonly Hex[], grid: TerrainGrid | undefined): number[] =>
  path.map((hex) => terrainMoveCost(hex, grid));

/** The cost before resistance to fatigue from gear, gems and `bg_trick_gap`. */
export const getBaseMoveCost = (unit: CombatUnit, stepCosts: readonly number[]): PathCost =>
  getPathMoveCost(stepCosts, hasPerk(unit, 'pathfinder'), getUnitAffixTotals(unit).moveCostFlat, unit);

/** The fatigue that `bg_trick_gap` spares a unit in light armour while more allies than enemies are near. */
function gapRelief(unit: CombatUnit, { units }: Pick<CombatState, 'units'>): number {
  const value = (key: string) => getPerkEffectValue('bg_trick_gap', key);
  if (!hasPerk(unit, 'bg_trick_gap') || getArmorFatiguePenalty(unit) > value('maxArmorPenalty')) return 0;
  const range = value('range');
  // Two allies and one enemy in range give 1, so relief applies; a tie gives 0 and none.
  const balance = units
    .filter((other) => other.id !== unit.id && isActiveUnit(other) && hexDistance(other.combatPos, unit.combatPos) <= range)
    .reduce((sum, other) => sum + (other.team === unit.team ? 1 : -1), 0);
  return balance > 0 ? value('moveFatigueReduce') : 0;
}

export const gemFatigueFactor = (unit: CombatUnit): number =>
  Math.max(0, 1 - getGemEffect(unit, 'moveFatigueReductionPct') / 100);

/** The cost of a path; infinite for a netted unit, which can't move. */
export function getMoveCost(unit: CombatUnit, stepCosts: readonly number[], state: Pick<CombatState, 'units'>): PathCost {
  if (isNetted(unit)) return { apCost: Infinity, fatigueCost: 0 };
  const { apCost, fatigueCost } = getBaseMoveCost(unit, stepCosts);
  // Rounded down once, after both factors: 10 fatigue at 0.9 and 0.85 is 7.65, so 7. The flat
  // relief comes off afterwards, unscaled.
  const spared = Math.floor(fatigueCost * gearFatigueFactor(unit) * gemFatigueFactor(unit));
  return { apCost, fatigueCost: Math.max(0, spared - gapRelief(unit, state)) };
}
