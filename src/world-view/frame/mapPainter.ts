import { gameStore } from '../../game/gameStore';
import { fontScale, settingsStore } from '../../platform/settings';
import { recordFrameSample, recordPerfSample } from '../../platform/performance';
import { worldMapSize } from '../../world/gen/tiles';
import { visionRadiusWhenEncamped } from '../../world/sim/camping';
import { actorSettings } from '../actors/actorSettings';
import { drawNationBorders } from '../borders/nationBorders';
import { keepWithBand } from '../camera';
import { paintTileFog } from '../fog/tileFog';
import type { MapFrame, TileWindow } from '../mapFrame';
import type { MapView } from '../mapView';
import { drawMapEdgeFrame } from '../markers/mapEdge';
import { worldSeedOf } from '../surface/surfaceLayer';
import { worldMapSurfaceSettings } from '../surface/surfaceSettings';
import { campsShownByTheirPeople, drawBand, drawEntities, drawPatrolPoint, drawWay } from './drawParties';
import { drawCamps, drawCities, drawStrongholds, drawTerrainMarkers } from './drawPlaces';
import { LandPainter } from './landPainter';
import { terrainCacheWindow, type MapExtent } from './landWindow';
import { worldMapPresentationStatus } from './presentation';

/** Draws the map, frame by frame. */
export class MapPainter {
  readonly #view: MapView;
  readonly land = new LandPainter();
  /** Everything must be there before the next frame shows. */
  #mustCheck = true;
  #clock = 0;
  #lastFrameMs: number | undefined;

  constructor(view: MapView) {
    this.#view = view;
  }

  /** The map has been away, or is loaded anew. */
  reset(): void {
    this.#mustCheck = true;
    this.#lastFrameMs = undefined;
  }

  /** True while something moves by itself, and the next frame must follow. */
  draw(nowMs: number): boolean {
    const { camera, elements, layers, ui } = this.#view;
    const frame = this.#begin();
    if (!frame) return false;
    this.#view.frame = frame;
    const startMs = performance.now();
    if (this.#lastFrameMs !== undefined) recordFrameSample('worldMap.canvas.frameGap', nowMs - this.#lastFrameMs);
    this.#lastFrameMs = nowMs;

    const extent = { left: frame.left, top: frame.top, across: camera.viewportWidth, down: frame.height / frame.tileSize };
    const window = terrainCacheWindow(extent);
    if (this.#updateLayers(frame)) this.land.reportChange();
    if (this.#mustCheck && !this.#isComplete(window)) return false;
    const paintedTiles = this.land.update(frame, extent, camera.zooming, layers);
    if (paintedTiles === undefined) {
      ui.setState({ status: 'error' });
      return false;
    }
    const isPulsing = this.#drawLayers(frame, window);
    this.#drawBeside(frame, extent);
    this.#mustCheck = false;
    ui.setState({ status: 'ready' });
    const { entities, camps, cities } = frame.game;
    recordPerfSample({
      metric: 'worldMap.canvas.render',
      durationMs: performance.now() - startMs,
      detail: {
        terrainRebuild: paintedTiles > 0,
        entityCount: entities.length,
        campCount: camps.length,
        cityCount: cities.length,
        minimapVisible: elements.minimap !== null,
        viewportWidth: camera.viewportWidth,
        dpr: devicePixelRatio,
      },
    });
    return isPulsing || camera.gliding;
  }

  /** Nothing without a canvas that has a size, or while another scene shows. */
  #begin(): MapFrame | undefined {
    const { camera, elements, layers } = this.#view;
    const game = gameStore.getState();
    const context = elements.map.getContext('2d');
    const { width, height } = elements.map.getBoundingClientRect();
    if (game.view !== 'WORLD_MAP' || !context || !(width >= 1 && height >= 1)) return undefined;

    const ratio = devicePixelRatio || 1;
    const [pixelWidth, pixelHeight] = [Math.floor(width * ratio), Math.floor(height * ratio)];
    if (elements.map.width !== pixelWidth) elements.map.width = pixelWidth;
    if (elements.map.height !== pixelHeight) elements.map.height = pixelHeight;
    context.setTransform(ratio, 0, 0, ratio, 0, 0);

    keepWithBand(camera, game.party);
    const tileSize = width / camera.viewportWidth;
    return {
      context,
      left: camera.centre.x - camera.viewportWidth / 2,
      top: camera.centre.y - height / tileSize / 2,
      tileSize,
      width,
      height,
      clock: this.#clock,
      labelScale: fontScale(settingsStore.getState()),
      icons: layers.icons,
      game,
      visionRadius: visionRadiusWhenEncamped(game.isEncamped),
    };
  }

  /** True when the land looks otherwise than before. */
  #updateLayers(frame: MapFrame): boolean {
    const { surface, cities, details, actors } = this.#view.layers;
    const { tiles, party, cities: allCities } = frame.game;
    actors?.setPlayer(party);
    actors?.beginFrame(frame);
    const isOtherGround = surface?.setTiles(tiles) ?? false;
    const haveCitiesMoved = cities?.setScene(allCities, tiles, isOtherGround) ?? false;
    details?.setTiles(tiles, isOtherGround);
    if (isOtherGround) this.#mustCheck = true;
    return isOtherGround || haveCitiesMoved;
  }

  #isComplete(window: TileWindow): boolean {
    const { surface, details, cities, icons, actors } = this.#view.layers;
    if (!surface) return true;
    const status = worldMapPresentationStatus(
      surface.prepareViewport(window),
      [details?.getStats(), cities?.getStats()],
      [icons.getStats(), actors?.getStats()],
    );
    this.#view.ui.setState({ status });
    return status === 'ready';
  }

  /** From the ground up. True while something pulses. */
  #drawLayers(frame: MapFrame, window: TileWindow): boolean {
    const { layers } = this.#view;
    const { context, tileSize, width, height, game } = frame;
    // wide pictures reach into the view from outside it
    const margin = (layers.actors ? actorSettings.cullMarginTiles : 1) * tileSize;
    context.fillStyle = worldMapSurfaceSettings.fogColor;
    context.fillRect(0, 0, width, height);
    this.land.copyTo(frame);
    drawNationBorders(frame, window, worldMapSize);
    if (layers.fog) layers.fog.draw(frame);
    else paintTileFog(frame, window, worldMapSize);
    layers.silk.draw(frame);
    drawMapEdgeFrame(frame, worldMapSize);

    drawTerrainMarkers(frame, window, layers);
    drawCamps(frame, layers, campsShownByTheirPeople(frame, layers, margin), margin);
    drawCities(frame, layers);
    drawStrongholds(frame);
    this.#clock += 0.016;

    const isPatrolling = drawPatrolPoint(frame);
    if (layers.actors) drawWay(frame, layers);
    const isHunting = drawEntities(frame, layers, margin);
    drawBand(frame, layers);
    layers.actors?.drawLabels(frame);
    if (!layers.actors) drawWay(frame, layers);
    return isPatrolling || isHunting || game.isEncamped;
  }

  /** The canvases beside and above this one. */
  #drawBeside(frame: MapFrame, { left, top }: MapExtent): void {
    const { elements, minimap, layers } = this.#view;
    if (elements.minimap) minimap.draw(elements.minimap, frame);
    const { tileSize, width, height, game } = frame;
    layers.clouds?.setView({ left, top, tileSize, width, height, seed: worldSeedOf(game.tiles) });
  }
}
