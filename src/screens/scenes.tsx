import { lazy, type ComponentType } from 'react';
import { enterScene, type GameView } from '../game/gameStore';
import { openSystemMenu } from '../game/systemMenu';
import { MainMenu } from './menu/MainMenu';

interface Scene {
  readonly Screen: ComponentType;
  /** Fetches the screen's code ahead of its first showing. */
  readonly prefetch?: () => Promise<unknown>;
}

/** A screen whose code is fetched when its scene is first entered, or earlier, when the page has nothing else to do. */
function later(load: () => Promise<{ readonly default: ComponentType }>): Scene {
  return { Screen: lazy(load), prefetch: load };
}

/** Which screen shows which scene. A screen takes no properties: it reads the game with `useGame` and changes it with `update`. */
export const scenes: Partial<Record<GameView, Scene>> = {
  MAIN_MENU: { Screen: Menu },
  PROLOGUE: later(() => import('./prologue/PrologueScene')),
};

function Menu() {
  return (
    <MainMenu
      onNewGame={() => enterScene('PROLOGUE')}
      onOpenSettings={() => openSystemMenu({ initialPage: 'SETTINGS', initialSettingsCategory: 'AUDIO' })}
    />
  );
}
