/*
 * Mounts the map's two canvases and ties the life of one `MapView` to them. After the first render
 * an effect creates the view, connects input, size and status to it, and puts it into state, which
 * lets the HUD appear. Status flows back from the view's own store and decides whether the loading
 * screen lies on top. Leaving the map only hides the element; the view is closed on unmount.
 */
import { useEffect, useRef, useState } from 'react';
import { resetToMainMenu } from '../game/gameStore';
import { useGame } from '../game/useGame';
import { loadingScreenConfig as texts } from '../ui/loadingScreenConfig';
import { SceneLoadingScreen } from '../ui/SceneLoadingScreen';
import { MapHud } from './hud/MapHud';
import { listenToMap } from './input/listen';
import type { MapStatus } from './mapUi';
import { MapView } from './mapView';
import { MapContext } from './useMap';
import './worldMap.css';

/** The map of the running game. It stays while other scenes lie over it, so that coming back costs nothing. */
export default function WorldMapScreen() {
  const map = useRef<HTMLCanvasElement>(null);
  const clouds = useRef<HTMLCanvasElement>(null);
  const isActive = useGame(({ view }) => view === 'WORLD_MAP');
  const [view, setView] = useState<MapView | null>(null);
  const [status, setStatus] = useState<MapStatus>('loading');

  useEffect(() => {
    // Both canvases are rendered unconditionally, so their refs are set by the time this effect
    // runs.
    const opened = new MapView({ map: map.current!, clouds: clouds.current! });
    const showStatus = (): void => setStatus(opened.ui.getState().status);
    const stops = [opened.ui.subscribe(showStatus), listenToMap(opened), watchSize(map.current!, opened.requestRedraw)];
    // The subscription reports only later changes, so the present status is read once by hand.
    showStatus();
    setView(opened);
    return () => {
      // Input, status and size are disconnected first, so that none of them reaches a view that is
      // already closed.
      for (const stop of stops) stop();
      opened.close();
    };
  }, []);

  return (
    <div className="world-map" hidden={!isActive} data-world-map-active={isActive} data-world-map-presentation={status}>
      <canvas ref={map} />
      <canvas ref={clouds} className="clouds" />
      {view && (
        <MapContext value={view}>
          <MapHud />
        </MapContext>
      )}
      {view && isActive && status !== 'ready' && <MapLoading hasFailed={status === 'error'} onRetry={() => view.reload()} />}
    </div>
  );
}

function watchSize(element: HTMLElement, onResize: () => void): () => void {
  // An observer also reports once when it starts to observe, so a redraw is requested even if the
  // size never changes.
  const watcher = new ResizeObserver(onResize);
  watcher.observe(element);
  return () => watcher.disconnect();
}

/** Lies over the map until all of it is there. */
const MapLoading = ({ hasFailed, onRetry }: { readonly hasFailed: boolean; readonly onRetry: () => void }) => (
  <SceneLoadingScreen
    title={hasFailed ? texts.mapErrorTitle : texts.mapTitle}
    status={hasFailed ? texts.mapErrorText : texts.mapText}
    error={hasFailed}
    onRetry={onRetry}
    onBack={resetToMainMenu}
  />
);
