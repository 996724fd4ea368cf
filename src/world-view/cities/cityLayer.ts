import { cityAttachmentKinds, placeCityAttachments, type CityAttachment } from '../../world/cityAttachments';
import {
  boundsOverlap,
  cityLayoutConfigs,
  findCityLayoutAt,
  getCityLayouts,
  growBounds,
  isPointInBounds,
  worldCitySettings as settings,
  type Bounds,
  type CityLayout,
} from '../../world/cityFootprints';
import type { City, MapPoint, WorldTile } from '../../world/types';
import { ArtImages } from '../art/artImages';
import { isCityLabelVisible, isExplored } from '../frame/visibility';
import { toScreen, type LandPicture, type MapFrame } from '../mapFrame';
import type { DrawCommand, LayerStats, MapLayer } from '../mapLayer';

export const cityPaths = [...new Set([...cityLayoutConfigs.values(), ...cityAttachmentKinds].map(({ assetPath }) => assetPath))];

/** Roofs and towers rise above the ground under a city, so cities below the picture's edge may reach into it. */
const overhangTiles = 3;

/** Everything about the cities that their look depends on. */
const sceneOf = (cities: readonly City[]): string =>
  cities.map(({ id, x, y, type, name, facilities }) => [id, x, y, type, name, facilities.join(',')].join(':')).join(';');

/** Cities and their buildings outside the walls: draws them into the land picture, finds them under a tap, keeps their ground free of trees. */
export class WorldCityLayer implements MapLayer {
  readonly mapSize: number;
  layouts: readonly CityLayout[] = [];
  attachments: readonly CityAttachment[] = [];
  readonly #art = new ArtImages(cityPaths.map((assetPath) => ({ assetPath })));
  #cities: readonly City[] | undefined;
  #scene: string | undefined;

  constructor(mapSize: number) {
    this.mapSize = mapSize;
  }

  load(onChange: () => void): void {
    this.#art.load(onChange);
  }

  #imageOf({ assetPath }: { readonly assetPath: string }): HTMLImageElement | undefined {
    return this.#art.all[cityPaths.indexOf(assetPath)]!.image;
  }

  /** Called every frame; true when the cities look different, and the land must be painted again. */
  setScene(cities: readonly City[], tiles: readonly WorldTile[], hasLandChanged: boolean): boolean {
    if (cities === this.#cities && !hasLandChanged) return false;
    this.#cities = cities;
    const scene = sceneOf(cities);
    if (scene === this.#scene && !hasLandChanged) return false;
    this.#scene = scene;
    this.layouts = getCityLayouts(cities);
    this.attachments = placeCityAttachments(this.layouts, tiles, this.mapSize);
    return true;
  }

  hasCityArt(cityId: string): boolean {
    return this.layouts.some((layout) => layout.city.id === cityId && this.#imageOf(layout.config));
  }

  /** A city stands on this tile and has its picture. */
  hasCityArtAt(x: number, y: number): boolean {
    return this.layouts.some(({ city, config }) => city.x === x && city.y === y && this.#imageOf(config));
  }

  /** Whether a thing of this radius at this point would overlap a city or its buildings. */
  excludesDetail(point: MapPoint, radius: number): boolean {
    const covers = ({ bounds }: { readonly bounds: Bounds }): boolean => isPointInBounds(bounds, point, radius);
    return this.layouts.some(covers) || this.attachments.some(covers);
  }

  excludesLandmark(tile: WorldTile): boolean {
    return this.excludesDetail(tile, settings.navigationPadding);
  }

  /** The city at a position of the map, if the player knows of it. */
  hitTest(point: MapPoint, tiles: readonly WorldTile[]): City | undefined {
    const outside = this.attachments.find(({ bounds }) => isPointInBounds(bounds, point, settings.clickPadding));
    const layout = findCityLayoutAt(point, this.layouts) ?? this.layouts.find(({ city }) => city.id === outside?.cityId);
    return layout && isCityLabelVisible(layout.city, tiles) ? layout.city : undefined;
  }

  /** The buildings within the picture, to be drawn from back to front with other things. */
  objectCommands(picture: LandPicture): DrawCommand[] {
    const { startX, startY, endX, endY } = picture;
    const window = growBounds({ left: startX, top: startY, right: endX + 1, bottom: endY + 1 }, overhangTiles);
    const isNear = (bounds: Bounds): boolean => boundsOverlap(bounds, window);
    const cities = this.layouts
      .filter(({ bounds }) => isNear(bounds))
      .map(({ city, config, bounds }) => this.#stand(picture, city, config, config.anchorY, bounds.bottom));
    const buildings = this.attachments
      .filter(({ bounds }) => isNear(bounds))
      .map(({ point, config }) => this.#stand(picture, point, config, settings.attachmentAnchorY, point.y));
    return [...cities, ...buildings].flat();
  }

  /** `anchorY`, a share of the picture's height, comes to the point. Things with a greater `foot` are drawn in front. */
  #stand(
    { context, startX, startY, tileSize }: LandPicture,
    { x, y }: MapPoint,
    config: { readonly assetPath: string; readonly drawWidthTiles: number },
    anchorY: number,
    foot: number,
  ): DrawCommand[] {
    const image = this.#imageOf(config);
    if (!image) return [];
    const width = config.drawWidthTiles * tileSize;
    const height = (width * image.naturalHeight) / image.naturalWidth;
    const left = (x + 0.5 - startX) * tileSize - width / 2;
    const top = (y + 0.5 - startY) * tileSize - height * anchorY;
    return [{ y: foot + 0.5, draw: () => context.drawImage(image, left, top, width, height) }];
  }

  drawAttachmentLabels(frame: MapFrame): void {
    const { context, tileSize, width, height, labelScale, game } = frame;
    if (!settings.attachmentLabelsEnabled || tileSize < settings.attachmentLabelMinTilePx) return;
    context.save();
    context.font = `${settings.attachmentLabelFontPx * labelScale}px serif`;
    context.textAlign = 'center';
    context.textBaseline = 'top';
    context.lineJoin = 'round';
    context.lineWidth = settings.attachmentLabelOutlinePx;
    context.strokeStyle = settings.attachmentLabelOutlineColor;
    context.fillStyle = settings.attachmentLabelColor;
    for (const { cityId, config, point, bounds } of this.attachments) {
      const city = this.layouts.find((layout) => layout.city.id === cityId)?.city;
      const isKnown = city && isExplored(game.tiles, city) && isExplored(game.tiles, point);
      const { x, y } = toScreen(frame, { x: point.x, y: bounds.bottom });
      if (!isKnown || !this.#imageOf(config) || x < 0 || y < 0 || x > width || y > height) continue;
      context.strokeText(config.label, x, y);
      context.fillText(config.label, x, y);
    }
    context.restore();
  }

  getStats(): LayerStats {
    return this.#art.getStats();
  }

  dispose(): void {
    this.#art.dispose();
  }
}
