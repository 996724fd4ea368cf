import type { ComponentType } from 'react';
import { enterScene, resetToMainMenu, type GameView } from '../game/gameStore';
import { openSystemMenu } from '../game/systemMenu';
import { later } from '../ui/later';
import { MainMenu } from './menu/MainMenu';

interface Scene {
  readonly Screen: ComponentType;
  readonly prefetch?: () => Promise<unknown>;
}

/** Which screen shows which scene. A screen takes no properties: it reads the game with `useGame` and changes it with `update`. */
export const scenes: Partial<Record<GameView, Scene>> = {
  MAIN_MENU: { Screen: Menu },
  COMBAT: later(() => import('../combat-view/CombatScene')),
  BATTLE_RESULT: later(() => import('./battle-result/BattleResultScene')),
  PROLOGUE: later(() => import('./prologue/PrologueScene')),
};

function Menu() {
  return (
    <MainMenu
      onNewGame={beginNewGame}
      onOpenSettings={() => openSystemMenu({ initialPage: 'SETTINGS', initialSettingsCategory: 'AUDIO' })}
    />
  );
}

/** A band that the game master drew up at the menu has no part in it. */
function beginNewGame(): void {
  resetToMainMenu();
  enterScene('PROLOGUE');
}
