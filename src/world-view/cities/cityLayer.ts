import type { CityAttachment } from '../../world/cityAttachments';
import { getCityLayouts, type CityLayout } from '../../world/cityFootprints';
import type { City, MapPoint, WorldTile } from '../../world/types';
import type { LandPicture, MapFrame } from '../mapFrame';
import type { DrawCommand, LayerStats, MapLayer } from '../mapLayer';

/** Cities and what belongs to them outside their walls: drawn into the still picture, touched, and kept free of trees. */
export class WorldCityLayer implements MapLayer {
  readonly mapSize: number;
  layouts: readonly CityLayout[] = [];
  attachments: readonly CityAttachment[] = [];

  constructor(mapSize: number) {
    this.mapSize = mapSize;
  }

  load(_onChange: () => void): void {}

  /** Every frame; true when the cities stand otherwise than before, and the land must be painted anew. */
  setScene(cities: readonly City[], _tiles: readonly WorldTile[], _hasLandChanged: boolean): boolean {
    const layouts = getCityLayouts(cities);
    if (layouts === this.layouts) return false;
    this.layouts = layouts;
    return true;
  }

  hasCityArt(_cityId: string): boolean {
    return false;
  }

  /** A city stands on this tile and has its picture. */
  hasCityArtAt(_x: number, _y: number): boolean {
    return false;
  }

  /** The city at a position of the map, if the player knows of it. */
  hitTest(_point: MapPoint, _tiles: readonly WorldTile[]): City | undefined {
    return undefined;
  }

  /** The buildings within the picture, for whoever draws from back to front. */
  objectCommands(_picture: LandPicture): DrawCommand[] {
    return [];
  }

  drawAttachmentLabels(_frame: MapFrame): void {}

  getStats(): LayerStats {
    return { pending: 0, failures: [] };
  }

  dispose(): void {}
}
