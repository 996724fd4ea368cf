/*
 * Keeps a small canvas of the land for the minimap to stretch to its size. Colours go into an
 * `ImageData` held between calls, which is then put on the canvas as a whole.
 */
import type { WorldTile } from '../../world/types';
import { terrainPalette } from '../art/proceduralTiles';
import { getTerrainPresentation } from '../surface/terrainPresentation';

const unknownLand = 0x333333;
const colours = new Map([...terrainPalette].map(([type, { base }]) => [type, Number.parseInt(base.slice(1), 16)]));

/** The explored land, a pixel a tile. Only tiles that are others than before are painted. */
export class LandRaster {
  readonly canvas = document.createElement('canvas');
  readonly #context: CanvasRenderingContext2D | null;
  readonly #pixels: ImageData;
  #tiles: readonly WorldTile[] = [];

  constructor(mapSize: number) {
    this.canvas.width = this.canvas.height = mapSize;
    this.#context = this.canvas.getContext('2d');
    this.#pixels = new ImageData(mapSize, mapSize);
  }

  /**
   * Tiles are compared by identity, so one changed in place goes unnoticed. The list starts empty,
   * hence the first call paints everything.
   */
  update(tiles: readonly WorldTile[]): void {
    if (tiles === this.#tiles) return;
    for (const [index, tile] of tiles.entries()) if (tile !== this.#tiles[index]) this.#paint(index, tile);
    this.#tiles = tiles;
    this.#context?.putImageData(this.#pixels, 0, 0);
  }

  /**
   * Four bytes a tile, row by row. Unexplored land gets opacity 0 and lets the ground beneath
   * show.
   */
  #paint(index: number, tile: WorldTile): void {
    const colour = colours.get(getTerrainPresentation(tile).minimapType) ?? unknownLand;
    const opacity = tile.explored ? 255 : 0;
    this.#pixels.data.set([colour >> 16, (colour >> 8) & 255, colour & 255, opacity], index * 4);
  }
}
