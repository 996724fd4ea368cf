/*
 * Brings the canvas of the world map up to date with the game's state and the camera, one call to
 * draw at a time. Each call sets up a frame, tells the layers what changed, paints missing fog and
 * land within a time limit, and then draws everything from the ground up to the names. The status
 * in the ui store steers this: it turns ready only at the end of a full pass, and the result of
 * draw tells the caller whether another frame must follow. While another scene shows, the same
 * call prepares the ground ahead of time.
 */
import { gameStore } from '../../game/gameStore';
import { recordFrameSample, recordPerfSample } from '../../platform/performance';
import { worldMapSize } from '../../world/gen/tiles';
import { visionRadiusWhenEncamped } from '../../world/sim/camping';
import { actorSettings } from '../actors/actorSettings';
import { measurePixelRatio } from '../art/pixelRatio';
import { StampBudget } from '../art/stamps';
import { drawNationBorders } from '../borders/nationBorders';
import { keepWithBand } from '../camera';
import { paintTileFog } from '../fog/tileFog';
import type { MapFrame, TileWindow } from '../mapFrame';
import type { MapView } from '../mapView';
import { drawMapEdgeFrame } from '../markers/mapEdge';
import { letterScale } from '../names/lettering';
import { MapNames } from '../names/mapNames';
import { worldSeedOf } from '../surface/surfaceLayer';
import { worldMapSurfaceSettings } from '../surface/surfaceSettings';
import { campsShownByTheirPeople, drawBand, drawEntities, drawPatrolPoint, drawWay } from './drawParties';
import { drawCamps, drawStrongholds, drawTerrainMarkers, nameCities } from './drawPlaces';
import { LandPainter } from './landPainter';
import { extentOf, terrainCacheWindow, type MapExtent } from './landWindow';
import { worldMapPresentationStatus } from './presentation';

/** How long a frame may paint land and fog that are missing. */
const paintMs = 6;

/** Draws the map, frame by frame. */
export class MapPainter {
  readonly #view: MapView;
  readonly land = new LandPainter();
  /** Before the next frame shows, all pictures must have arrived. */
  #mustCheck = true;
  /**
   * Grows by a fixed 0.016 with each drawing of the layers, whatever time has really passed, and
   * reaches the drawing code through the frame.
   */
  #clock = 0;
  /**
   * Undefined after a reset, so that the time before it isn't recorded as a gap between frames.
   */
  #lastFrameMs: number | undefined;
  /**
   * Set only by frames that run to their end; it labels the gap recorded at the next one.
   */
  #isMoving = false;

  constructor(view: MapView) {
    this.#view = view;
  }

  /** For a map that shows again, or is loaded anew. */
  reset(): void {
    this.#mustCheck = true;
    this.#lastFrameMs = undefined;
  }

  /** True while something moves by itself, and the next frame must follow. */
  draw(nowMs: number): boolean {
    const { camera, ui } = this.#view;
    // Without a frame the result is false: preparing the ground needs no loop of frames.
    const frame = this.#begin();
    if (!frame) {
      this.#prepareGround();
      return false;
    }
    this.#view.frame = frame;
    this.#noteGap(nowMs);
    // The time limit counts from here, so updating and checking the layers uses up some of the
    // milliseconds meant for painting.
    const startMs = performance.now();
    const extent = extentOf(camera, frame.width, frame.height);
    const window = terrainCacheWindow(extent);
    // Must run before the check below, because changed tiles make that check due again.
    if (this.#updateLayers(frame)) this.land.reportChange();
    // The flag is cleared only at the end of a full frame, so a map that is still waiting is
    // checked again at the next call, though false asks for none.
    if (this.#mustCheck && !this.#isComplete(window)) return false;

    const paintedTiles = this.#paintMissing(frame, extent, startMs + paintMs);
    // Read after painting, which may itself have set the error status.
    const { status } = ui.getState();
    if (status === 'error') return false;
    // the loading screen stays until land, figures and names are complete
    if (status === 'loading' && paintedTiles > 0) return true;
    const isPulsing = this.#drawLayers(frame, window, extent);
    // Whether the budget for new stamps ran short shows only once the layers are drawn. While
    // loading, another frame then follows before the map is declared ready.
    if (status === 'loading' && frame.newStamps.isShort) return true;
    this.#isMoving = isPulsing || camera.gliding || paintedTiles > 0 || frame.newStamps.isShort;
    this.#drawBeside(frame, extent);
    this.#mustCheck = false;
    ui.setState({ status: 'ready' });
    this.#noteFrame(frame, performance.now() - startMs, paintedTiles > 0);
    return this.#isMoving;
  }

  #noteGap(nowMs: number): void {
    const detail = { animating: this.#isMoving, sceneDirty: !this.#isMoving };
    if (this.#lastFrameMs !== undefined) recordFrameSample('worldMap.canvas.frameGap', nowMs - this.#lastFrameMs, detail);
    this.#lastFrameMs = nowMs;
  }

  #noteFrame({ game }: MapFrame, durationMs: number, terrainRebuild: boolean): void {
    const detail = {
      terrainRebuild,
      entityCount: game.entities.length,
      campCount: game.camps.length,
      cityCount: game.cities.length,
      minimapVisible: this.#view.elements.minimap !== null,
      viewportWidth: this.#view.camera.viewportWidth,
      dpr: devicePixelRatio,
    };
    recordPerfSample({ metric: 'worldMap.canvas.render', durationMs, detail });
  }

  /** Paints missing fog and land until the time is up; 0 when nothing was missing. */
  #paintMissing(frame: MapFrame, extent: MapExtent, untilMs: number): number {
    const { layers, ui, mayLackPictures } = this.#view;
    // Fog goes first and takes the whole turn: if any was mended, the land waits for the next
    // frame, and the count above 0 makes that frame follow.
    const fogTiles = layers.fog?.mend(frame.game.tiles, untilMs) ?? 0;
    if (fogTiles > 0) return fogTiles;
    const landTiles = this.land.update(frame, extent, layers, untilMs);
    if (landTiles === undefined && !mayLackPictures) ui.setState({ status: 'error' });
    // the far picture can wait until the player sees the near one
    return landTiles || ui.getState().status !== 'ready' ? (landTiles ?? 0) : this.land.updateFar(frame, layers, untilMs);
  }

  /** Painting the ground is the slowest step, so it starts during the prologue. */
  #prepareGround(): void {
    const { camera, layers } = this.#view;
    const { tiles, party, isGameActive } = gameStore.getState();
    if (!isGameActive) return;
    // The camera moves to the band first, since the window prepared below is taken from its
    // centre.
    keepWithBand(camera, party);
    layers.surface?.setTiles(tiles);
    // The size of the page stands in for that of the canvas, which may have none yet.
    layers.surface?.prepareViewport(terrainCacheWindow(extentOf(camera, innerWidth, innerHeight)));
  }

  /** Undefined while another scene shows, or the canvas has no size. */
  #begin(): MapFrame | undefined {
    const { camera, elements, layers } = this.#view;
    const game = gameStore.getState();
    const context = elements.map.getContext('2d');
    const { width, height } = elements.map.getBoundingClientRect();
    // A width of 0 would make extentOf divide by zero.
    if (game.view !== 'WORLD_MAP' || !context || !(width >= 1 && height >= 1)) return undefined;

    const ratio = measurePixelRatio(width, height);
    const [pixelWidth, pixelHeight] = [Math.floor(width * ratio), Math.floor(height * ratio)];
    // Assigning a canvas its size clears it and resets its context, even when the number is the
    // same, so it is done only on a change.
    if (elements.map.width !== pixelWidth) elements.map.width = pixelWidth;
    if (elements.map.height !== pixelHeight) elements.map.height = pixelHeight;
    // Replaces the transform instead of adding to it, so nothing builds up over frames. At 800 by
    // 600 and a ratio of 1.5 the canvas has 1200 by 900 pixels, while all drawing still counts in
    // 800 by 600.
    context.setTransform(ratio, 0, 0, ratio, 0, 0);

    keepWithBand(camera, game.party);
    const { left, top } = extentOf(camera, width, height);
    return {
      context,
      left,
      top,
      tileSize: width / camera.viewportWidth,
      width,
      height,
      isZooming: camera.zooming,
      clock: this.#clock,
      labelScale: letterScale(),
      icons: layers.icons,
      newStamps: new StampBudget(),
      names: new MapNames(),
      game,
      visionRadius: visionRadiusWhenEncamped(game.isEncamped),
    };
  }

  /** True when the land looks otherwise than before. */
  #updateLayers(frame: MapFrame): boolean {
    const { surface, cities, details, actors } = this.#view.layers;
    const { tiles, party, cities: allCities } = frame.game;
    actors?.setPlayer(party);
    actors?.beginFrame();
    // The surface decides whether the ground is new, and its answer is handed on to cities and
    // details. Without a surface only the cities can report a change.
    const isOtherGround = surface?.setTiles(tiles) ?? false;
    const haveCitiesMoved = cities?.setScene(allCities, tiles, isOtherGround) ?? false;
    details?.setTiles(tiles, isOtherGround);
    if (isOtherGround) this.#mustCheck = true;
    return isOtherGround || haveCitiesMoved;
  }

  #isComplete(window: TileWindow): boolean {
    const { layers, ui, mayLackPictures } = this.#view;
    const { surface, details, cities, tiles, icons, actors } = layers;
    // Without a surface nothing is waited for, and the status stays as it is.
    if (!surface) return true;
    const ground = surface.prepareViewport(window);
    // Tile pictures are waited for only while the map isn't open and the surface has failed, since
    // paintLand then needs them for the ground.
    const isOpen = ui.getState().status === 'ready';
    const status = worldMapPresentationStatus(
      ground,
      [details?.getStats(), cities?.getStats()],
      // an open map doesn't close again while icons or the leader's new outfit load
      isOpen ? [] : [icons.getStats(), actors?.getStats(), ground === 'error' ? tiles.getStats() : undefined],
      mayLackPictures,
    );
    // Ready isn't set here but at the end of draw, because land and stamps may still be missing
    // when all pictures have arrived.
    if (status !== 'ready') ui.setState({ status });
    return status === 'ready';
  }

  /** From the ground up. True while something pulses. */
  #drawLayers(frame: MapFrame, window: TileWindow, extent: MapExtent): boolean {
    const { layers } = this.#view;
    const { context, tileSize, width, height, game } = frame;
    // wide pictures reach into the view from outside it
    const margin = (layers.actors ? actorSettings.cullMarginTiles : 1) * tileSize;
    // Land the player doesn't know is left transparent in the land's picture, so this colour shows
    // through there.
    context.fillStyle = worldMapSurfaceSettings.fogColor;
    context.fillRect(0, 0, width, height);
    this.land.copyTo(frame, extent);
    drawNationBorders(frame, window, worldMapSize);
    if (layers.fog) layers.fog.draw(frame);
    else paintTileFog(frame, window, worldMapSize);
    layers.silk.draw(frame);
    drawMapEdgeFrame(frame, worldMapSize);

    drawTerrainMarkers(frame, window, layers);
    drawCamps(frame, layers, campsShownByTheirPeople(frame, layers, margin), margin);
    drawStrongholds(frame);
    this.#clock += 0.016;

    const isPatrolling = drawPatrolPoint(frame);
    // With actors the way lies beneath parties and band; without them it is drawn after both.
    if (layers.actors) drawWay(frame, layers);
    const isHunting = drawEntities(frame, layers, margin);
    drawBand(frame, layers);
    layers.actors?.drawCargo(frame);
    if (!layers.actors) drawWay(frame, layers);
    nameCities(frame, layers);
    // Comes last, so that nothing drawn on this canvas covers the lettering.
    frame.names.write(frame);
    // A resting band alone is enough to keep the frames coming.
    return isPatrolling || isHunting || game.isEncamped;
  }

  /** The canvases of the minimap and of the clouds. */
  #drawBeside(frame: MapFrame, { left, top }: MapExtent): void {
    const { elements, minimap, layers } = this.#view;
    if (elements.minimap) minimap.draw(elements.minimap, frame);
    const { tileSize, width, height, game } = frame;
    layers.clouds.setView({ left, top, tileSize, width, height, seed: worldSeedOf(game.tiles) });
  }
}
