import './catalogue';
import '../ui/style';
import { useEffect, useLayoutEffect, useState, type ComponentType } from 'react';
import { startBackgroundMusic } from '../game/backgroundMusic';
import { enterScene, gameStore, resetToMainMenu, update, type GameView } from '../game/gameStore';
import { findSaves } from '../game/saving';
import { openLoadDialog, openSystemMenu } from '../game/systemMenu';
import { useGame, useSettings } from '../game/useGame';
import { bootMark } from '../platform/bootMark';
import { importPatiently } from '../platform/code';
import { loadFirst } from '../platform/line';
import { mendLetters, mendPictures } from '../platform/mending';
import { recordPrivacyConsent } from '../platform/privacy';
import { fontScale } from '../platform/settings';
import { dropStrayTaps } from '../ui/strayTap';
import { pushStripsByWheel } from '../ui/strips';
import { listenForGmKeys } from './gm/gmKeys';
import { MainMenu } from './menu/MainMenu';
import { MissingGame } from './missing';
import { PrivacyConsentGate } from './privacy/PrivacyConsentGate';
import PrologueScene from './prologue/PrologueScene';
import { guardWayBack } from './wayBack';

let play: Promise<typeof import('./Play')> | undefined;
/** All other scenes are in one file, which loads while the player looks at the first ones. */
const loadPlay = (onFailure = () => {}) => (play ??= loadFirst(importPatiently(() => import('./Play'), onFailure)));

const firstScenes: Partial<Record<GameView, ComponentType>> = { MAIN_MENU: Menu, PROLOGUE: PrologueScene };

/** The root of all screens. */
export default function App() {
  const view = useGame((game) => game.view);
  const privacyConsented = useGame((game) => game.privacyConsented);
  const scale = useSettings(fontScale);
  const [Play, setPlay] = useState<ComponentType>();
  const [hasFailed, setFailed] = useState(false);

  useEffect(() => bootMark('app_mounted'), []);
  useEffect(() => bootMark('view_changed', view), [view]);
  useEffect(() => bootMark('privacy_consent_state', privacyConsented), [privacyConsented]);
  // before the first paint: Chromium goes on measuring containers by the first size of a rem
  useLayoutEffect(() => document.documentElement.style.setProperty('--ui-font-scale', String(scale)), [scale]);
  useEffect(startBackgroundMusic, []);
  useEffect(mendPictures, []);
  useEffect(mendLetters, []);
  useEffect(() => void findSaves(), []);
  useEffect(listenForGmKeys, []);
  useEffect(pushStripsByWheel, []);
  useEffect(dropStrayTaps, []);
  useEffect(guardWayBack, []);
  useEffect(() => void loadPlay(() => setFailed(true)).then((code) => setPlay(() => code.default)), []);

  const Screen = firstScenes[view];
  return (
    <div className="screen">
      {Screen && <Screen />}
      {Play ? <Play /> : <MissingGame hasFailed={hasFailed} isScene={!Screen} />}
      {!privacyConsented && <PrivacyConsentGate onAccept={acceptPrivacyPolicy} />}
    </div>
  );
}

function acceptPrivacyPolicy(): void {
  recordPrivacyConsent();
  update(() => ({ privacyConsented: true }));
}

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

/** Leaves the menu at once, so that the player sees that something is loading. If he has gone back meanwhile, no tutorial begins. */
function beginTutorial(): void {
  enterScene('WORLD_MAP');
  void loadPlay().then(({ startTutorial }) => {
    if (gameStore.getState().view === 'WORLD_MAP') startTutorial();
  });
}

/** Drops a band that the game master has made at the menu, but keeps the difficulty that was chosen there. */
function beginNewGame(): void {
  const { difficulty } = gameStore.getState().party;
  resetToMainMenu();
  update(({ party }) => ({ party: { ...party, difficulty } }));
  enterScene('PROLOGUE');
  void loadPlay().then(({ prepareMap }) => prepareMap());
}
