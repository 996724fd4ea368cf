import { gameStore } from '../../game/gameStore';
import { visionRadiusWhenEncamped } from '../../world/sim/camping';
import type { MapFrame } from '../mapFrame';
import { toScreen } from '../mapFrame';
import type { MapView } from '../mapView';
import { drawCityNamePlate, drawEntityToken, drawPartyMarker } from '../markers/markers';

/** One frame of the map, layer over layer. */
export class MapPainter {
  readonly #view: MapView;
  #clock = 0;

  constructor(view: MapView) {
    this.#view = view;
  }

  draw(): boolean {
    const { elements, camera, layers, minimap } = this.#view;
    const context = elements.map.getContext('2d');
    const { width, height } = elements.map.getBoundingClientRect();
    if (!context || width === 0 || height === 0) return false;
    elements.map.width = Math.floor(width * devicePixelRatio);
    elements.map.height = Math.floor(height * devicePixelRatio);
    context.setTransform(devicePixelRatio, 0, 0, devicePixelRatio, 0, 0);
    const game = gameStore.getState();
    if (camera.followParty) camera.centre = game.party;
    const tileSize = width / camera.viewportWidth;
    const frame: MapFrame = {
      context,
      left: camera.centre.x - camera.viewportWidth / 2,
      top: camera.centre.y - height / tileSize / 2,
      tileSize,
      width,
      height,
      clock: (this.#clock += 0.016),
      labelScale: 1,
      icons: layers.icons,
      game,
      visionRadius: visionRadiusWhenEncamped(game.isEncamped),
    };
    context.fillStyle = '#c9b184';
    context.fillRect(0, 0, width, height);
    layers.actors.setPlayer(game.party);
    layers.actors.beginFrame(frame);
    for (const city of game.cities) {
      const at = toScreen(frame, city);
      drawCityNamePlate(frame, city, at.x, at.y - tileSize / 2);
    }
    for (const entity of game.entities) {
      const at = toScreen(frame, entity);
      if (!layers.actors.drawEntity(frame, entity, at)) drawEntityToken(frame, entity, at);
    }
    const band = toScreen(frame, game.party);
    if (!layers.actors.drawPlayer(frame, band)) drawPartyMarker(frame, band);
    layers.actors.drawLabels(frame);
    if (elements.minimap) minimap.draw(elements.minimap, frame);
    return false;
  }
}
