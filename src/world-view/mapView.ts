import type { StoreApi } from 'zustand/vanilla';
import { FrameLoops, type FrameLoop } from '../combat-view/frameLoops';
import { gameStore } from '../game/gameStore';
import { worldMapSize } from '../world/gen/tiles';
import { WorldMapActors } from './actors/mapActors';
import { MarkerIconSet } from './art/markerIcons';
import { firstCamera, type WorldMapCamera } from './camera';
import { WorldCityLayer } from './cities/cityLayer';
import { WorldCloudLayer } from './clouds/cloudLayer';
import { WorldDetailLayer } from './details/detailLayer';
import { MapPainter } from './frame/mapPainter';
import { createMapUi, type MapUi } from './mapUi';
import { Minimap } from './minimap/minimap';

/**
 * The world map as it is seen: made once for each world, asleep while another scene shows, alive until `close`.
 *
 * WHO READS WHAT
 * - The world itself: `gameStore`, in components `useGame((game) => …)`. Never keep a copy of it.
 * - Whether there is a map to look at, what is open: `view.ui` (mapUi.ts), in components `useMapUi`.
 * - Where one looks: `view.camera` (camera.ts), moved by input/mapInput.ts.
 * - What the player orders on the map: orders.ts.
 *
 * WHO DRAWS, from bottom to top:
 *   land picture      frame/landPicture.ts, painted rarely: surface/, details/detailLayer.ts, roads/, cities/cityLayer.ts
 *   map canvas        frame/mapPainter.ts copies that picture and draws over it, frame by frame: borders/, fog/, markers/, actors/mapActors.ts
 *   cloud canvas      clouds/cloudLayer.ts
 *   panels            hud/MapHud.tsx, a component without properties; the small map's canvas is drawn by minimap/minimap.ts
 *
 * Positions and sizes: mapFrame.ts. The life of a layer: mapLayer.ts.
 *
 * FRAMES. `view.requestRedraw()` asks for one frame; more follow only while something moves. Nothing moves: nothing runs.
 */
export class MapView {
  readonly ui: StoreApi<MapUi>;
  readonly camera: WorldMapCamera;
  readonly elements: MapElements;
  readonly minimap = new Minimap();
  layers: MapLayers;
  readonly #frames = new FrameLoops();
  readonly #loop: FrameLoop;
  readonly #painter: MapPainter;

  constructor(elements: Pick<MapElements, 'map' | 'clouds'>) {
    this.elements = { ...elements, minimap: null };
    this.ui = createMapUi('loading');
    this.camera = firstCamera(gameStore.getState().party);
    this.layers = this.#openLayers();
    this.#painter = new MapPainter(this);
    this.#loop = this.#frames.join(() => this.#painter.draw());
  }

  readonly requestRedraw = (): void => this.#loop.wake();

  #openLayers(): MapLayers {
    const layers = {
      details: new WorldDetailLayer(worldMapSize),
      cities: new WorldCityLayer(worldMapSize),
      clouds: new WorldCloudLayer(this.elements.clouds, worldMapSize),
      actors: new WorldMapActors(),
      icons: new MarkerIconSet(),
    };
    for (const layer of [layers.details, layers.cities, layers.actors, layers.icons]) layer.load(() => this.requestRedraw());
    return layers;
  }

  close(): void {
    this.#frames.stop();
    for (const layer of Object.values(this.layers)) layer.dispose();
  }
}

export interface MapElements {
  readonly map: HTMLCanvasElement;
  readonly clouds: HTMLCanvasElement;
  /** There only while the small map is open; its panel sets it, and asks for a redraw. */
  minimap: HTMLCanvasElement | null;
}

/** Loaded together, and anew when the player says so. */
export interface MapLayers {
  readonly details: WorldDetailLayer;
  readonly cities: WorldCityLayer;
  readonly clouds: WorldCloudLayer;
  readonly actors: WorldMapActors;
  readonly icons: MarkerIconSet;
}
