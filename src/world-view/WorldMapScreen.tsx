import { useEffect, useRef, useState } from 'react';
import { useGame } from '../game/useGame';
import { MapHud } from './hud/MapHud';
import { MapView } from './mapView';
import { MapContext } from './useMap';
import './worldMap.css';

/** The map of the running game. It stays while other scenes lie over it, so that coming back costs nothing. */
export default function WorldMapScreen() {
  const isActive = useGame(({ view }) => view === 'WORLD_MAP');
  const map = useRef<HTMLCanvasElement>(null);
  const clouds = useRef<HTMLCanvasElement>(null);
  const [view, setView] = useState<MapView | null>(null);

  useEffect(() => {
    const opened = new MapView({ map: map.current!, clouds: clouds.current! });
    setView(opened);
    return () => opened.close();
  }, []);

  return (
    <div className="world-map" hidden={!isActive} data-world-map-presentation={'ready'}>
      <canvas ref={map} />
      <canvas ref={clouds} className="clouds" />
      {view && (
        <MapContext value={view}>
          <MapHud />
        </MapContext>
      )}
    </div>
  );
}
