/*
 * Holds the controls at the top of the battle and the hint about the next tap. The buttons open
 * nothing themselves: retreat goes through a confirmation, the view button flips a flag that
 * `ViewControls` reads, and settings opens the system menu. The hint slot is a component of its
 * own, because its place differs from that of the buttons.
 */
import { combatActionIcons } from '../../data/actionIcons';
import { openSystemMenu } from '../../game/systemMenu';
import { WholeWords } from '../../ui/WholeWords';
import { confirmTurnAction } from '../hud/confirmTurnAction';
import { retreat } from '../orders';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleUi, useBattleView, useIsPlayerTurn, useUpdateBattleUi } from '../useBattle';
import { guidance } from './guidance';

/** The buttons for retreat, view and settings. */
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
  // Outside the player's turn the slot stays in the document, but empty.
  const isPlayerTurn = useIsPlayerTurn();
  return (
    <div className="hint-slot" data-testid="combat-top-hint-slot">
      {isPlayerTurn && <Hint />}
    </div>
  );
}

function Hint() {
  // The hint of a turn action goes before that of a capture. Either one replaces the general
  // guidance, on every layout.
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
  // Off touch layouts the guidance appears only for a selected ability whose target is the user
  // himself.
  const isAsked = isMobile || ui.selectedAbility?.targetType === 'SELF';
  if (!isAsked) return null;
  return (
    <p className="hint">
      <WholeWords>{guidance(state, ui)}</WholeWords>
    </p>
  );
}

function RetreatButton() {
  const view = useBattleView();
  const isPlayerTurn = useIsPlayerTurn();
  const isRetreating = useBattle((state) => state.retreatAllActive ?? false);
  // During a retreat the button stays even when it isn't the player's turn, disabled and with a
  // label that says so.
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

/**
 * `aria-controls` names the id of the panel in `ViewControls`, so the two must change together.
 * The panel exists only while the flag is set.
 */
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
    // Closes the view panel first, so that it isn't still open when the player comes back from the
    // menu.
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
