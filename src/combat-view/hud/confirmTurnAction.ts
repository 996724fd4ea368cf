import { uiConfig } from '../../data/uiConfig';
import type { TurnActionHint } from '../battleUi';
import type { BattleView } from '../battleView';

/** Within this time a second tap means the first one too. */
export const doubleTapMs = 420;

export type TurnAction = 'wait' | 'end' | 'retreat';

const questions: Readonly<Record<TurnAction, TurnActionHint>> = {
  wait: { primary: '再次点击等待以确认', secondary: '长按可一键全部等待' },
  end: { primary: '再次点击结束回合以确认', secondary: '长按可一键结束我方本轮' },
  retreat: { primary: '再次点击撤退以确认' },
};

/** A line at the top of the board, gone after a moment unless another has taken its place. */
export function showHint({ ui }: BattleView, turnActionHint: TurnActionHint): void {
  ui.setState({ turnActionHint });
  setTimeout(() => {
    if (ui.getState().turnActionHint === turnActionHint) ui.setState({ turnActionHint: null });
  }, uiConfig.combatTurnActionConfirmHintDurationMs);
}

/** Orders that give the turn away need two taps: the first only asks. */
export function confirmTurnAction(view: BattleView, action: TurnAction, order: (view: BattleView) => void): void {
  if (view.store.isBusy) return;
  const time = performance.now();
  const asked = view.ui.getState().turnActionHint?.asked;
  if (asked?.action === action && time - asked.time <= doubleTapMs) {
    view.ui.setState({ turnActionHint: null });
    order(view);
  } else showHint(view, { ...questions[action], asked: { action, time } });
}
