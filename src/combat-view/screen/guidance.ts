/*
 * Picks one hint for the acting unit by early returns, and their order decides which text wins
 * when several apply. States that forbid action come first, then a chosen ability, then a pending
 * move. When nothing is chosen, waysToAct lists what is still open, from the reachable hexes and
 * the usable abilities of the bar.
 */
import { isAttackAbility } from '../../combat/engine/services';
import { activeUnit } from '../../combat/engine/units';
import type { CombatState } from '../../combat/types';
import type { BattleUi } from '../battleUi';
import { abilityRefusal, barAbilities, swapItem } from '../hud/abilityBar';
import { attackTarget, reachableHexes } from '../selection';

const goOn = '点「结束」，轮到下一位';

/** One line for touch layouts: what the player can do now. */
export function guidance(state: CombatState, ui: BattleUi): string {
  const { selectedAbility, pendingMoveHex } = ui;
  const { morale, isHalberdWall } = activeUnit(state)!;
  const isAttack = isAttackAbility(selectedAbility);
  const target = attackTarget(state, ui);
  if (morale === 'FLEEING') return `正在逃跑 · ${goOn}`;
  // An ability that is no attack passes this check and gets its own hint below.
  if (isHalberdWall && (!selectedAbility || isAttack)) return `矛墙已架起 · ${goOn}`;
  if (selectedAbility && target) return `再次点击 ${target.name} 攻击，或点击右下方取消按钮取消`;
  if (selectedAbility?.targetType === 'SELF') return '再次点击技能确认，或点击右下方取消按钮取消';
  if (isAttack) return '点击敌人查看命中信息，再次点击同一敌人确认攻击';
  if (selectedAbility) return '点击高亮目标直接施放，或点击右下方取消按钮取消';
  if (pendingMoveHex) return '再次点击脚印终点确认移动，或点击其他格重新选择';
  // waysToAct gives an empty string when nothing is left, and `||` then turns it into the closing
  // text.
  return waysToAct(state) || `已无余力 · ${goOn}`;
}

function waysToAct(state: CombatState): string {
  const unit = activeUnit(state)!;
  const usable = barAbilities(state, unit)
    .map(({ ability }) => ability)
    // swapping weapons isn't worth a hint
    .filter((ability) => !swapItem(unit, ability) && abilityRefusal(state, unit, ability) === null);
  const ways: readonly (readonly [boolean, string])[] = [
    [reachableHexes(state).size > 0, '点地面移动'],
    [usable.some(({ id }) => id === 'BG_ESCAPE_NET'), '选「挣脱」脱身'],
    [usable.some(isAttackAbility), '选技能攻击'],
  ];
  const open = ways.flatMap(([isOpen, text]) => (isOpen ? [text] : []));
  // With a walk and an attack open this gives 「点地面移动 · 选技能攻击」; the general text is for usable
  // abilities that fit none of the three ways.
  return open.length === 0 && usable.length > 0 ? '选择技能，或点「结束」' : open.join(' · ');
}
