import type { StoreApi } from 'zustand/vanilla';
import { FrameLoops, type FrameLoop } from '../combat-view/frameLoops';
import { gameStore, update, type Game } from '../game/gameStore';
import { lineIsFree } from '../platform/line';
import { settingsStore } from '../platform/settings';
import { worldCitySettings } from '../world/cityFootprints';
import { worldMapSize } from '../world/gen/tiles';
import { actorSettings } from './actors/actorSettings';
import { WorldMapActors } from './actors/mapActors';
import { MarkerIconSet } from './art/markerIcons';
import { TileImageSet } from './art/tileImages';
import { firstCamera, type WorldMapCamera } from './camera';
import { WorldCityLayer } from './cities/cityLayer';
import { WorldCloudLayer } from './clouds/cloudLayer';
import { WorldDetailLayer } from './details/detailLayer';
import { WorldFogLayer } from './fog/fogLayer';
import { MapPainter } from './frame/mapPainter';
import { Silk } from './frame/silk';
import type { MapFrame, TileWindow } from './mapFrame';
import { createMapUi, type MapUi } from './mapUi';
import { Minimap } from './minimap/minimap';
import { RoadAssetSet } from './roads/roadPieces';
import { WorldSurfaceLayer } from './surface/surfaceLayer';
import { worldMapSurfaceSettings } from './surface/surfaceSettings';

/**
 * The world map on the screen: made once for each world, draws nothing while another scene shows, lives until `close`.
 *
 * WHO READS WHAT
 * - The world itself: `gameStore`, in components `useGame((game) => …)`. Never keep a copy of it.
 * - Whether there is a map to look at, what is open: `view.ui` (mapUi.ts), in components `useMapUi`.
 * - What part of the world shows: `view.camera` (camera.ts), moved by input/mapGestures.ts.
 * - What the player orders on the map: orders.ts.
 *
 * WHO DRAWS, from bottom to top:
 *   land picture      frame/landPainter.ts, painted rarely: surface/, details/detailLayer.ts, roads/, cities/cityLayer.ts
 *   map canvas        frame/mapPainter.ts copies that picture and draws over it, frame by frame: borders/, fog/, markers/, actors/mapActors.ts,
 *                     and last of all the names of everything, names/mapNames.ts
 *   cloud canvas      clouds/cloudLayer.ts
 *   panels            hud/MapHud.tsx, a component without properties; the minimap's canvas is drawn by minimap/minimap.ts
 *
 * Positions and sizes: mapFrame.ts. The life of a layer: mapLayer.ts.
 *
 * FRAMES. `view.requestRedraw()` asks for one frame; more follow only while something moves by itself. Nothing moves: nothing runs.
 */
export class MapView {
  readonly ui: StoreApi<MapUi>;
  readonly camera: WorldMapCamera;
  readonly elements: MapElements;
  readonly minimap = new Minimap();
  layers: MapLayers;
  /** Set when the player tries again after an error: from then on the map opens even without the pictures that are missing. */
  mayLackPictures = false;
  /** As it was last drawn. */
  frame: MapFrame | undefined;
  readonly #frames = new FrameLoops();
  readonly #loop: FrameLoop;
  readonly #painter: MapPainter;
  readonly #stops: readonly (() => void)[];

  constructor(elements: Pick<MapElements, 'map' | 'clouds'>) {
    this.elements = { ...elements, minimap: null };
    this.ui = createMapUi(worldMapSurfaceSettings.enabled ? 'loading' : 'ready');
    this.camera = firstCamera(gameStore.getState().party);
    this.layers = this.#openLayers();
    this.#painter = new MapPainter(this);
    this.#loop = this.#frames.join((now) => this.#painter.draw(now));
    this.#stops = [
      gameStore.subscribe(this.#followGame),
      settingsStore.subscribe(this.requestRedraw),
      this.ui.subscribe(this.#tellStatus),
    ];
    this.#tellStatus();
  }

  readonly requestRedraw = (): void => this.#loop.wake();

  /** Loads everything again after an error. */
  reload(): void {
    this.#closeLayers();
    this.layers = this.#openLayers();
    this.#painter.reset();
    this.mayLackPictures = true;
    this.ui.setState({ status: 'loading' });
    this.requestRedraw();
  }

  readonly #followGame = (game: Game, before: Game): void => {
    // time stands still while a save loads, so a party that changes is that of another game
    if (before.isLoadingSave && game.party !== before.party) Object.assign(this.camera, firstCamera(game.party));
    if (game.view !== before.view) {
      this.#painter.reset();
      this.#tellStatus();
    }
    if (drawnFields.some((field) => game[field] !== before[field])) this.requestRedraw();
  };

  /** Time stands still while the map loads; clouds drift only while it can be seen. */
  readonly #tellStatus = (): void => {
    const isActive = gameStore.getState().view === 'WORLD_MAP';
    const isReady = this.ui.getState().status === 'ready';
    update(() => ({ worldMapLoading: isActive && !isReady }));
    this.layers.clouds.setActive(isActive && isReady);
  };

  #openLayers(): MapLayers {
    const isContinuous = worldMapSurfaceSettings.enabled;
    const hasCities = isContinuous && worldCitySettings.enabled;
    const layers = {
      surface: isContinuous ? new WorldSurfaceLayer(worldMapSize) : null,
      fog: isContinuous ? new WorldFogLayer(worldMapSize) : null,
      details: isContinuous ? new WorldDetailLayer(worldMapSize) : null,
      cities: hasCities ? new WorldCityLayer(worldMapSize) : null,
      clouds: new WorldCloudLayer(this.elements.clouds, worldMapSize),
      actors: actorSettings.enabled ? new WorldMapActors() : null,
      tiles: new TileImageSet(),
      roadPieces: new RoadAssetSet(),
      icons: new MarkerIconSet(),
      silk: new Silk(),
    };
    const onLandChange = (where?: TileWindow): void => {
      this.#painter.land.reportChange(where);
      this.requestRedraw();
    };
    const { surface, details, cities, tiles, roadPieces, icons, actors, silk } = layers;
    for (const layer of [surface, details, cities]) layer?.load(onLandChange);
    for (const layer of [icons, actors, silk]) layer?.load(() => this.requestRedraw());
    // the map opens without them
    void lineIsFree().then(() => {
      for (const layer of [tiles, roadPieces]) layer.load(onLandChange);
    });
    return layers;
  }

  #closeLayers(): void {
    for (const layer of Object.values(this.layers)) layer?.dispose();
  }

  close(): void {
    this.#frames.stop();
    for (const stop of this.#stops) stop();
    this.#closeLayers();
    update(() => ({ worldMapLoading: false }));
  }
}

/** The map is drawn again when one of these changes. */
const drawnFields = [
  'view',
  'tiles',
  'cities',
  'camps',
  'entities',
  'party',
  'isEncamped',
  'gmTrailerRoutePresetId',
] as const satisfies readonly (keyof Game)[];

export interface MapElements {
  readonly map: HTMLCanvasElement;
  readonly clouds: HTMLCanvasElement;
  /** There only while the minimap is open; its panel sets it, and asks for a redraw. */
  minimap: HTMLCanvasElement | null;
}

/** Loaded together, and anew when the player says so. What a setting has switched off is null. */
export interface MapLayers {
  readonly surface: WorldSurfaceLayer | null;
  readonly fog: WorldFogLayer | null;
  readonly details: WorldDetailLayer | null;
  readonly cities: WorldCityLayer | null;
  readonly clouds: WorldCloudLayer;
  readonly actors: WorldMapActors | null;
  readonly tiles: TileImageSet;
  readonly roadPieces: RoadAssetSet;
  readonly icons: MarkerIconSet;
  readonly silk: Silk;
}
