/*
 * Shows the system menu as one dialog with two faces: a page of commands and a tabbed page of
 * settings. The dialog's component holds the current page and the settings category in its own
 * state and hands them down, while saving, loading and leaving go to functions of the game. Both
 * pages read the game store directly for what depends on the running game.
 */
import { useState } from 'react';
import type { SettingsCategory } from '../../game/gameStore';
import {
  askReturnToMainMenu,
  closeSystemMenu,
  getSaveRefusal,
  openContactDialog,
  openLoadDialog,
  openSaveDialog,
} from '../../game/systemMenu';
import { useGame } from '../../game/useGame';
import { Dialog } from '../../ui/Dialog';
import { Tabs } from '../../ui/Tabs';
import { settingsPages } from './settingsPages';
import './systemMenu.css';

/** Mounted anew at each opening, so that it always begins with the page that was asked for. */
export default function SystemMenu() {
  // The store's value counts only for the first render, as `useState` ignores its argument later.
  // Turning pages therefore changes this state alone, and a later change of the store's value
  // doesn't move an open menu.
  const [page, setPage] = useState(useGame((game) => game.systemMenuInitialPage));
  const [category, setCategory] = useState(useGame((game) => game.systemMenuInitialCategory));
  // as it was opened: the battle may end behind it, and a game can't be saved before its result is closed
  const [isInBattle] = useState(useGame(({ view }) => view === 'COMBAT'));
  const isGameActive = useGame((game) => game.isGameActive);
  const isSettings = page === 'SETTINGS';
  // in a battle the menu is one page of settings that fills the screen, with one way out
  const back = isInBattle ? closeSystemMenu : () => setPage('MENU');
  // In settings, the button 返回 needs a battle or a running game. With neither, only the closing
  // sign remains in the head. In a battle that sign is hidden, and 返回 closes the whole dialog.
  return (
    <Dialog
      title={isSettings ? '设置' : '系统'}
      className="system"
      isFull={isInBattle}
      onDismiss={closeSystemMenu}
      actions={
        <>
          {isSettings && (isInBattle || isGameActive) && (
            <button type="button" className="btn quiet" onClick={back}>
              返回
            </button>
          )}
          {!isInBattle && (
            <button type="button" className="btn quiet sign" aria-label="关闭" onClick={closeSystemMenu}>
              <i className="i i-close" />
            </button>
          )}
        </>
      }
    >
      {isSettings ? (
        <SettingsPage category={category} onTurn={setCategory} />
      ) : (
        <MenuPage onOpenSettings={() => setPage('SETTINGS')} />
      )}
      {isGameActive && (
        <button type="button" className="btn grave" onClick={askReturnToMainMenu}>
          返回主菜单
        </button>
      )}
    </Dialog>
  );
}

function MenuPage({ onOpenSettings }: { readonly onOpenSettings: () => void }) {
  const isGameActive = useGame((game) => game.isGameActive);
  // Null means that nothing stands in the way. Any text is shown to the player and disables
  // loading as well as saving.
  const refusal = useGame(getSaveRefusal);
  return (
    <div className="commands">
      <h3>
        操作 <small className="label">存档、读档与返回主菜单</small>
      </h3>
      {refusal && <p className="well">{refusal}</p>}
      {isGameActive && (
        <button type="button" className="btn" disabled={refusal !== null} onClick={openSaveDialog}>
          存档
        </button>
      )}
      <button type="button" className="btn" disabled={refusal !== null} onClick={openLoadDialog}>
        读档
      </button>
      <button type="button" className="btn" onClick={onOpenSettings}>
        设置
      </button>
      <button type="button" className="btn" onClick={openContactDialog}>
        联系开发者
      </button>
    </div>
  );
}

interface SettingsProps {
  readonly category: SettingsCategory;
  readonly onTurn: (category: SettingsCategory) => void;
}

function SettingsPage({ category, onTurn }: SettingsProps) {
  // The `!` relies on `settingsPages` having an entry for the category. The capital letter of
  // `Page` matters: JSX would take a lowercase name for an HTML tag.
  const { Page } = settingsPages.find(({ id }) => id === category)!;
  return (
    <>
      <Tabs tabs={settingsPages} chosen={category} onChoose={onTurn} />
      <div className="settings scroll" role="tabpanel">
        <Page />
      </div>
    </>
  );
}
