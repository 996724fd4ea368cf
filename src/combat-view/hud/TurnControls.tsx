/*
 * Offers the buttons for cancelling, waiting and ending the turn. Cancel acts on a plain click.
 * The other two go through HeldControl, which tells a tap from a long press: a tap goes to
 * confirmTurnAction, which gets the order to confirm, and a long press calls the order for the
 * whole side directly.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import type { CombatUnit } from '../../combat/types';
import { abilitiesById } from '../../data/abilities';
import { combatActionIcons } from '../../data/actionIcons';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import { endAll, endTurn, selectAbility, waitAll, waitTurn } from '../orders';
import { useBattleUi, useBattleView } from '../useBattle';
import { confirmTurnAction } from './confirmTurnAction';
import { HudIcon } from './HudIcon';

/** The buttons that cancel the selection, wait, and end the turn. */
export function TurnControls({ unit }: { readonly unit: CombatUnit }) {
  const view = useBattleView();
  const hasAbilityInHand = useBattleUi((ui) => ui.selectedAbility !== null);
  // A missing count is taken as zero. After one wait the button is dimmed and its words change,
  // but it still takes taps and long presses.
  const hasWaited = (unit.waitCount ?? 0) >= 1;
  const cancelHint = hasAbilityInHand ? '取消当前技能选择' : '当前没有待取消的技能';
  return (
    <div className="turn-controls">
      <button
        type="button"
        className="turn-control"
        title={cancelHint}
        aria-label={cancelHint}
        disabled={!hasAbilityInHand}
        onClick={() => cancelSelection(view)}
      >
        <Face icon={combatActionIcons.get('CANCEL') ?? '×'}>取消</Face>
      </button>
      <HeldControl
        title={hasWaited ? '等待已使用；双击结束当前单位' : '等待（双击确认，长按全部等待）'}
        isDim={hasWaited}
        onTap={() => confirmTurnAction(view, 'wait', waitTurn)}
        onHold={() => waitAll(view)}
      >
        <Face icon={combatActionIcons.get('WAIT') ?? abilitiesById.get('WAIT')?.icon ?? '⏳'}>
          {hasWaited ? '等待已用' : '等待'}
        </Face>
      </HeldControl>
      <HeldControl
        title="结束回合（双击确认，长按结束我方本轮）"
        onTap={() => confirmTurnAction(view, 'end', endTurn)}
        onHold={() => endAll(view)}
      >
        <Face icon={combatActionIcons.get('END_TURN') ?? '⏭'}>结束</Face>
      </HeldControl>
    </div>
  );
}

/**
 * Reports the step to the tutorial and then clears the ability in hand. The button is disabled
 * while there is none.
 */
function cancelSelection(view: BattleView): void {
  view.reportTutorial('COMBAT_CANCEL_ACTION');
  selectAbility(view, null);
}

const Face = ({ icon, children }: { readonly icon: string; readonly children: ReactNode }) => (
  <>
    <HudIcon icon={icon} />
    <span className="caption">{children}</span>
  </>
);

interface HeldProps {
  readonly title: string;
  readonly isDim?: boolean;
  readonly onTap: () => void;
  /** After a long press, in place of the tap. */
  readonly onHold: () => void;
  readonly children: ReactNode;
}

/**
 * Pressing starts a timer, and lifting, leaving or cancelling stops it. If it runs out first,
 * onHold is called while the finger is still down. A keyboard click comes without a press and so
 * starts no timer.
 */
function HeldControl({ title, isDim = false, onTap, onHold, children }: HeldProps) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // A ref and not state, since the click handler must see the newest value and a change needs no
  // new drawing.
  const wasHeld = useRef(false);
  const release = () => clearTimeout(timer.current);
  // Stops a pending timer when the button goes away, so onHold isn't called for a control that is
  // no longer shown.
  useEffect(() => () => clearTimeout(timer.current), []);
  return (
    <button
      type="button"
      className="turn-control"
      title={title}
      aria-label={title}
      data-dim={isDim}
      onPointerDown={() => {
        // Clears what an earlier press may have left, so that two timers never run at once.
        // Clearing an undefined timer does nothing.
        release();
        wasHeld.current = false;
        timer.current = setTimeout(() => {
          // Set before onHold, so the mark is in place whatever that call does.
          wasHeld.current = true;
          onHold();
        }, uiConfig.combatWaitLongPressEndAllMs);
      }}
      onPointerUp={release}
      onPointerLeave={release}
      onPointerCancel={release}
      onContextMenu={(event) => event.preventDefault()}
      onClick={() => {
        // The browser sends a click after the finger lifts, even after a long press. Without this
        // check one long press would count as a hold and a tap.
        if (!wasHeld.current) onTap();
        wasHeld.current = false;
      }}
    >
      {children}
    </button>
  );
}
