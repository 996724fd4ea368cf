import './catalogue';
import '../ui/style';
import { useEffect, useLayoutEffect } from 'react';
import { startBackgroundMusic } from '../game/backgroundMusic';
import type { Game } from '../game/gameStore';
import { findSaves } from '../game/saving';
import { useGame, useSettings } from '../game/useGame';
import { bootMark } from '../platform/bootMark';
import { mendLetters, mendPictures } from '../platform/mending';
import { whenIdle } from '../platform/idle';
import { loadFirst } from '../platform/line';
import { patiently } from '../platform/patience';
import { fontScale } from '../platform/settings';
import { later } from '../ui/later';
import { dropStrayTaps } from '../ui/strayTap';
import { pushStripsByWheel } from '../ui/strips';
import { listenForGmKeys } from './gm/gmKeys';
import { MissingScene } from './missing';
import { overlays, type Overlay } from './overlays';
import { scenes } from './scenes';
import { guardWayBack } from './wayBack';

const WorldMap = later(() => import('../world-view/WorldMapScreen'), MissingScene);

/** The map stays under every scene of a running game; another world gets another one. */
function worldOnMap({ isGameActive, tiles, view }: Game): string | null {
  const isShown = isGameActive && tiles.length > 0 && view !== 'MAIN_MENU';
  return isShown ? `${tiles.length}-${tiles[0]!.worldGeneration?.seed ?? 0}` : null;
}

/** The root screen: one scene, and whatever lies over it. */
export default function App() {
  const view = useGame((game) => game.view);
  const isGameActive = useGame((game) => game.isGameActive);
  const privacyConsented = useGame((game) => game.privacyConsented);
  const isOnMap = useGame((game) => game.view === 'WORLD_MAP' && !game.worldMapLoading);
  const scale = useSettings(fontScale);

  useEffect(() => bootMark('app_mounted'), []);
  useEffect(() => bootMark('view_changed', view), [view]);
  useEffect(() => bootMark('privacy_consent_state', privacyConsented), [privacyConsented]);
  // before the first picture: Chromium keeps measuring containers in the rem that it first saw
  useLayoutEffect(() => document.documentElement.style.setProperty('--ui-font-scale', String(scale)), [scale]);
  useEffect(startBackgroundMusic, []);
  useEffect(mendPictures, []);
  useEffect(mendLetters, []);
  useEffect(() => void findSaves(), []);
  useEffect(() => (isGameActive ? startWorld() : undefined), [isGameActive]);
  useEffect(listenForGmKeys, []);
  useEffect(pushStripsByWheel, []);
  useEffect(dropStrayTaps, []);
  useEffect(guardWayBack, []);
  useEffect(() => whenIdle(prefetchScreens), []);
  useEffect(() => (isOnMap ? whenIdle(makeCampReady) : undefined), [isOnMap]);
  useEffect(openDevScene, []);

  const Screen = scenes[view]?.Screen;
  const world = useGame(worldOnMap);
  return (
    <div className="screen">
      {world && <WorldMap.Screen key={world} />}
      {Screen && <Screen />}
      {overlays.map((overlay) => (
        <OpenOverlay key={overlay.name} {...overlay} />
      ))}
    </div>
  );
}

function OpenOverlay({ isOpen, Screen }: Overlay) {
  return useGame(isOpen) && <Screen />;
}

const loadWorld = () => import('../game/runWorld');
const loadCampMaking = () => import('./camp/prepareCamp');

/** The menu needs nothing of the world. Without a connection it stands still until there is one. */
function startWorld(): () => void {
  let stop: (() => void) | undefined;
  let isOver = false;
  void patiently(loadWorld).then(({ runWorld }) => {
    if (!isOver) stop = runWorld();
  });
  return () => {
    isOver = true;
    stop?.();
  };
}

/** What the menu could do without is fetched while the player looks at it. A failed fetch is tried again on entering. */
function prefetchScreens(): void {
  const screens = [...Object.values(scenes), ...overlays, WorldMap, { prefetch: loadWorld }, { prefetch: loadCampMaking }];
  for (const { prefetch } of screens) if (prefetch) void loadFirst(prefetch()).catch(() => {});
}

const makeCampReady = (): void =>
  void loadCampMaking().then(
    ({ prepareCamp }) => prepareCamp(),
    () => {},
  );

/** Away from every build that a player gets. */
function openDevScene(): void {
  if (!import.meta.env.DEV) return;
  void import('../combat-view/devBattle').then(({ startDevBattle }) => startDevBattle());
  void import('./city/devCity').then(({ startDevCity }) => startDevCity());
  void import('./camp/devCamp').then(({ startDevCamp }) => startDevCamp());
  void import('./event/devEvent').then(({ startDevEvent }) => startDevEvent());
  void import('./campaign/devCampaign').then(({ startDevCampaign }) => startDevCampaign());
  void import('./stronghold/devStronghold').then(({ startDevStronghold }) => startDevStronghold());
  void import('../world-view/devWorld').then(({ startDevWorld }) => startDevWorld());
}
