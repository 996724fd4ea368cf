import { isWaitAbility, weaponSwapSlot } from '../../combat/engine/services';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit, remainingFatigue } from '../../combat/engine/units';
import { abilityRange, getAbilityApCost, getAbilityFatigueCost } from '../../combat/rules/abilityCosts';
import { hasCrossbow, isCrossbowLoaded } from '../../combat/rules/crossbow';
import { isActiveUnit, unitFootprintDistance } from '../../combat/rules/footprint';
import { hexDistance } from '../../combat/rules/hex';
import { isNetted } from '../../combat/rules/nets';
import { getUnitAbilities } from '../../combat/rules/unitAbilities';
import { getRangedEngagementBlock } from '../../combat/rules/zoneOfControl';
import type { CombatState, CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import type { ItemInstance } from '../../data/items/types';
import type { BattleUi } from '../battleUi';
import { movePreview } from '../selection';

/* The facts behind the action bar: its abilities, their costs, and why one can't be used. */

export interface BarAbility {
  readonly ability: Ability;
  /** The number key that selects it. */
  readonly key: number;
}

/** The abilities with a button of their own, in the order of their keys. */
export const barAbilities = (state: CombatState, unit: CombatUnit): BarAbility[] =>
  getUnitAbilities(unit)
    .filter((ability) => ability.id !== 'MOVE' && !isWaitAbility(ability))
    .map((ability, index) => ({ ability, key: index + 1 }))
    .filter(({ ability }) => ability.id !== 'BG_FREE_ALLY' || isNettedAllyNear(state, unit, ability));

const isNettedAllyNear = ({ units }: CombatState, unit: CombatUnit, ability: Ability): boolean =>
  units.some(
    (ally) =>
      ally.id !== unit.id &&
      ally.team === unit.team &&
      isActiveUnit(ally) &&
      isNetted(ally) &&
      unitFootprintDistance(unit, ally) <= abilityRange(unit, ability)[1],
  );

/** What a swap would take out of the bag. */
export function swapItem({ bag }: CombatUnit, ability: Ability): ItemInstance | null {
  const slot = weaponSwapSlot(ability);
  return slot === null ? null : (bag[slot] ?? null);
}

export function abilityLabel(unit: CombatUnit, ability: Ability): string {
  const item = swapItem(unit, ability);
  return item ? `切换·${item.name}` : ability.name;
}

/** A raised spear wall is lowered by the same ability. */
export const lowersSpears = (unit: CombatUnit, ability: Ability): boolean =>
  ability.id === 'SPEARWALL' && unit.isHalberdWall === true;

/** Why the ability can't be selected now; null when it can. */
export function abilityRefusal(state: CombatState, unit: CombatUnit, ability: Ability): string | null {
  if (lowersSpears(unit, ability)) return null;
  const { id } = ability;
  const isReady = hasCrossbow(unit) && isCrossbowLoaded(unit);
  const engagement = getRangedEngagementBlock(unit, ability, state);
  const apCost = getAbilityApCost(unit, ability);
  const fatigueCost = getAbilityFatigueCost(unit, ability);
  const ladder: readonly (readonly [boolean, string | null])[] = [
    [swapItem(unit, ability)?.type === 'SHIELD' && unit.equipment.mainHand?.twoHanded === true, '双手武器无法使用盾牌'],
    [id === 'SPEARWALL' && isEnemyAdjacent(state, unit), '附近有敌人时无法架起矛墙'],
    [
      (id === 'SHIELDWALL' && unit.isShieldWall === true) || (id === 'RIPOSTE' && unit.isRiposte === true),
      '该姿态已生效，无法重复释放',
    ],
    [id === 'RELOAD' && (!hasCrossbow(unit) || isReady), '当前无需装填'],
    [id === 'SHOOT' && hasCrossbow(unit) && !isReady, '弩未装填，先使用装填'],
    [engagement !== null, engagement],
    [unit.currentAP < apCost, `行动点不足（需要 ${apCost}）`],
    [remainingFatigue(unit) < fatigueCost, `体力不足（需要 ${fatigueCost}）`],
  ];
  return ladder.find(([applies]) => applies)?.[1] ?? null;
}

const isEnemyAdjacent = ({ units }: CombatState, unit: CombatUnit): boolean =>
  units.some((other) => other.team === 'ENEMY' && isActiveUnit(other) && hexDistance(other.combatPos, unit.combatPos) === 1);

export interface ActionCost {
  readonly apCost: number;
  readonly fatigueCost: number;
}

/** The cost of the selected ability, or without one that of the previewed walk. */
export function actionCostPreview(state: CombatState, ui: BattleUi): ActionCost | null {
  const unit = activeUnit(state);
  const ability = ui.selectedAbility;
  if (!unit || !isPlayerTurn(state)) return null;
  if (!ability || ability.id === 'MOVE') return payable(movePreview(state, { ...ui, selectedAbility: null })?.cost);
  return { apCost: getAbilityApCost(unit, ability), fatigueCost: getAbilityFatigueCost(unit, ability) };
}

/** A netted unit can't walk, so its cost is infinite. */
const payable = (cost: ActionCost | undefined): ActionCost | null => (cost && Number.isFinite(cost.apCost) ? cost : null);
