import type { WorldTile } from '../../world/types';
import type { WorldCityLayer } from '../cities/cityLayer';
import type { LandPicture, TileWindow } from '../mapFrame';
import type { DrawCommand, LayerStats, MapLayer } from '../mapLayer';

/**
 * What grows and lies on the land: grass, trees, ridges, ruins. Drawn into the still picture only.
 * The frame calls, in this order: `setTiles` always; when the picture is painted `prepare`, `drawGround` (then come the roads), `drawObjects`.
 */
export class WorldDetailLayer implements MapLayer {
  readonly mapSize: number;

  constructor(mapSize: number) {
    this.mapSize = mapSize;
  }

  load(_onChange: () => void): void {}

  /** `hasChanged`: the land is another, not only better known. */
  setTiles(_tiles: readonly WorldTile[], _hasChanged: boolean): void {}

  prepare(_window: TileWindow, _tileSize: number): void {}

  drawGround(_picture: LandPicture, _cities: WorldCityLayer | null): void {}

  /** Everything that stands, from back to front: own things, others' commands, and `drawLandmark` for the tiles that it doesn't handle. */
  drawObjects(
    picture: LandPicture,
    drawLandmark: (tile: WorldTile) => void,
    _cities: WorldCityLayer | null,
    commands: readonly DrawCommand[],
  ): void {
    void picture;
    void drawLandmark;
    for (const { draw } of commands.toSorted((a, b) => a.y - b.y)) draw();
  }

  /** It has a picture for this tile's trees, peaks or ruins: nobody else draws them. */
  handlesLandmark(_tile: WorldTile): boolean {
    return false;
  }

  getStats(): LayerStats {
    return { pending: 0, failures: [] };
  }

  dispose(): void {}
}
