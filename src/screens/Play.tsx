import { useEffect } from 'react';
import type { Game } from '../game/gameStore';
import { runWorld } from '../game/runWorld';
import { useGame } from '../game/useGame';
import { whenIdle } from '../platform/idle';
import WorldMapScreen from '../world-view/WorldMapScreen';
import { prepareCamp } from './camp/prepareCamp';
import { overlays, type Overlay } from './overlays';
import { scenes } from './scenes';

export { startTutorial } from '../game/tutorial';
export { prepareMap } from '../world-view/prepareMap';

/** The key of the map, which stays under every scene of a running game; null without one. Another world has another key. */
function worldOnMap({ isGameActive, tiles, view }: Game): string | null {
  const isShown = isGameActive && tiles.length > 0 && view !== 'MAIN_MENU';
  return isShown ? `${tiles.length}-${tiles[0]!.worldGeneration?.seed ?? 0}` : null;
}

/** The running game: the map, a scene over it, and dialogs over both. */
export default function Play() {
  const view = useGame((game) => game.view);
  const isGameActive = useGame((game) => game.isGameActive);
  const isOnMap = useGame((game) => game.view === 'WORLD_MAP' && !game.worldMapLoading);

  useEffect(() => (isGameActive ? runWorld() : undefined), [isGameActive]);
  useEffect(() => (isOnMap ? whenIdle(() => void prepareCamp()) : undefined), [isOnMap]);
  useEffect(() => {
    if (import.meta.env.DEV) void import('./devScenes').then(({ openDevScene }) => openDevScene());
  }, []);

  const Screen = scenes[view];
  const world = useGame(worldOnMap);
  const begunAtMs = useGame((game) => game.begunAtMs);
  return (
    <>
      {world && <WorldMapScreen key={world} />}
      {/* the key closes what was open in a scene when another game is loaded from it */}
      {Screen && <Screen key={begunAtMs} />}
      {overlays.map((overlay) => (
        <OpenOverlay key={overlay.name} {...overlay} />
      ))}
    </>
  );
}

function OpenOverlay({ isOpen, Screen }: Overlay) {
  return useGame(isOpen) && <Screen />;
}
