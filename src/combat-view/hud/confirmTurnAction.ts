import { uiConfig } from '../../data/uiConfig';
import type { TurnActionHint } from '../battleUi';
import type { BattleView } from '../battleView';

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

/** Orders that end a turn need two taps: the first only asks, and the second counts as long as the question is shown. */
export function confirmTurnAction(view: BattleView, action: TurnAction, order: (view: BattleView) => void): void {
  if (view.store.isBusy) return;
  if (view.ui.getState().turnActionHint?.asked === action) {
    view.ui.setState({ turnActionHint: null });
    order(view);
  } else showHint(view, { ...questions[action], asked: action });
}
