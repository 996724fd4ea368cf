import type { ComponentType } from 'react';
import { enterScene, gameStore, resetToMainMenu, update, type GameView } from '../game/gameStore';
import { openLoadDialog, openSystemMenu } from '../game/systemMenu';
import { useGame } from '../game/useGame';
import { later } from '../ui/later';
import { patiently } from '../platform/patience';
import { MainMenu } from './menu/MainMenu';
import { MissingScene } from './missing';

interface Scene {
  readonly Screen: ComponentType;
  readonly prefetch?: () => Promise<unknown>;
}

/** Which screen shows which scene. A screen takes no properties: it reads the game with `useGame` and changes it with `update`. */
export const scenes: Partial<Record<GameView, Scene>> = {
  MAIN_MENU: { Screen: Menu },
  CITY: later(() => import('./city/CityScreen'), MissingScene),
  CAMP: later(() => import('./camp/SquadScreen'), MissingScene),
  EVENT: later(() => import('./event/EventScene'), MissingScene),
  CAMPAIGN: later(() => import('./campaign/CampaignPanel'), MissingScene),
  STRONGHOLD: later(() => import('./stronghold/StrongholdScreen'), MissingScene),
  COMBAT: later(() => import('../combat-view/CombatScene'), MissingScene),
  BATTLE_RESULT: later(() => import('./battle-result/BattleResultScene'), MissingScene),
  PROLOGUE: later(() => import('./prologue/PrologueScene'), MissingScene),
  ORIGIN_SELECT: later(() => import('./new-game/NewGameScene'), MissingScene),
  INTRO_STORY: later(() => import('./prologue/IntroStoryScene'), MissingScene),
};

function Menu() {
  const hasSaveData = useGame((game) => game.hasSaveData);
  return (
    <MainMenu
      onStartTutorial={beginTutorial}
      onNewGame={beginNewGame}
      onLoadGame={hasSaveData ? openLoadDialog : undefined}
      onOpenSettings={() => openSystemMenu({ initialPage: 'SETTINGS', initialSettingsCategory: 'AUDIO' })}
    />
  );
}

/** A band that the game master drew up at the menu has no part in it; the difficulty chosen there has. */
function beginNewGame(): void {
  const { difficulty } = gameStore.getState().party;
  resetToMainMenu();
  update(({ party }) => ({ party: { ...party, difficulty } }));
  enterScene('PROLOGUE');
  makeMapReady();
}

const makeMapReady = (): void =>
  void import('../world-view/prepareMap').then(
    ({ prepareMap }) => prepareMap(),
    () => {},
  );

function beginTutorial(): void {
  void patiently(() => import('../game/tutorial')).then(({ startTutorial }) => startTutorial());
}
