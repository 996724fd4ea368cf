import { isAttackAbility } from '../../combat/engine/services';
import { activeUnit } from '../../combat/engine/units';
import type { CombatState } from '../../combat/types';
import { combatActionIcons } from '../../data/actionIcons';
import { openSystemMenu } from '../../game/systemMenu';
import type { BattleUi } from '../battleUi';
import { abilityRefusal, barAbilities, swapItem } from '../hud/abilityBar';
import { confirmTurnAction } from '../hud/confirmTurnAction';
import { retreat } from '../orders';
import { attackTarget, reachableHexes } from '../selection';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleUi, useBattleView, useIsPlayerTurn, useUpdateBattleUi } from '../useBattle';

/** The orders that concern the whole battle. */
export const TopBar = () => (
  <header className="place-top" data-testid="combat-top-bar">
    <TouchGuard name="top-controls" className="top-controls">
      <RetreatButton />
      <ViewButton />
      <SettingsButton />
    </TouchGuard>
  </header>
);

/** What the next tap does: at the top of the board, or above the panels on a phone held tall. */
export function HintSlot() {
  const isPlayerTurn = useIsPlayerTurn();
  return (
    <div className="hint-slot" data-testid="combat-top-hint-slot">
      {isPlayerTurn && <Hint />}
    </div>
  );
}

function Hint() {
  const hint = useBattleUi((ui) => ui.turnActionHint ?? ui.capture?.hint);
  const isMobile = useBattleUi((ui) => ui.layout.isMobile);
  const state = useBattle((state) => state);
  const ui = useBattleUi((ui) => ui);
  if (hint)
    return (
      <p className="hint asked" role="status">
        ⚑ {hint.primary}
        {hint.secondary && <small>{hint.secondary}</small>}
      </p>
    );
  const isAsked = isMobile || ui.selectedAbility?.targetType === 'SELF';
  return isAsked ? <p className="hint">{guidance(state, ui)}</p> : null;
}

/** One line for fingers: what they can do now. */
function guidance(state: CombatState, ui: BattleUi): string {
  const { selectedAbility, pendingMoveHex } = ui;
  const target = attackTarget(state, ui);
  if (selectedAbility && target) return `再次点击 ${target.name} 攻击，或点击右下方取消按钮取消`;
  if (selectedAbility?.targetType === 'SELF') return '再次点击技能确认，或点击右下方取消按钮取消';
  if (isAttackAbility(selectedAbility)) return '点击敌人查看命中信息，再次点击同一敌人确认攻击';
  if (selectedAbility) return '点击高亮目标直接施放，或点击右下方取消按钮取消';
  if (pendingMoveHex) return '再次点击脚印终点确认移动，或点击其他格重新选择';
  return canAct(state) ? '点地面移动 · 选技能攻击' : '行动点已尽 · 点「结束」，轮到下一位';
}

function canAct(state: CombatState): boolean {
  const unit = activeUnit(state);
  if (!unit || reachableHexes(state).size > 0) return true;
  // another weapon costs nothing, but leads to nothing by itself
  return barAbilities(state, unit).some(
    ({ ability }) => !swapItem(unit, ability) && abilityRefusal(state, unit, ability) === null,
  );
}

function RetreatButton() {
  const view = useBattleView();
  const isPlayerTurn = useIsPlayerTurn();
  const isRetreating = useBattle((state) => state.retreatAllActive ?? false);
  if (!isPlayerTurn && !isRetreating) return null;
  return (
    <button
      type="button"
      className="top-control grave"
      disabled={isRetreating}
      title={isRetreating ? '撤退进行中' : '全军撤退'}
      onClick={() => confirmTurnAction(view, 'retreat', retreat)}
    >
      <img src={combatActionIcons.get('RETREAT')} alt="" draggable={false} />
      {isRetreating ? '撤退中' : '撤退'}
    </button>
  );
}

function ViewButton() {
  const isOpen = useBattleUi((ui) => ui.viewControlsOpen);
  const update = useUpdateBattleUi();
  return (
    <button
      type="button"
      className="top-control"
      title="视图"
      aria-label="视图"
      aria-expanded={isOpen}
      aria-controls="combat-view-controls"
      onClick={() => update({ viewControlsOpen: !isOpen })}
    >
      <img src={combatActionIcons.get('DETAIL_TOGGLE')} alt="" draggable={false} />
      视图
    </button>
  );
}

function SettingsButton() {
  const view = useBattleView();
  const update = useUpdateBattleUi();
  const open = (): void => {
    update({ viewControlsOpen: false });
    view.reportTutorial('COMBAT_SETTINGS_OPEN');
    openSystemMenu({ initialPage: 'SETTINGS', initialSettingsCategory: 'COMBAT' });
  };
  return (
    <button type="button" className="top-control" title="系统设置" aria-label="打开系统设置" onClick={open}>
      <i className="i i-wheel" />
      设置
    </button>
  );
}
