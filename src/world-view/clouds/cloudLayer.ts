/** What of the world the canvas shows, in tile corners and pixels of the page. */
export interface CloudView {
  readonly left: number;
  readonly top: number;
  readonly tileSize: number;
  readonly width: number;
  readonly height: number;
  readonly seed: number;
}

/** Clouds drift on a canvas of their own, above the whole map, at their own slow pace. The map opens without them. */
export class WorldCloudLayer {
  readonly canvas: HTMLCanvasElement;
  readonly mapSize: number;

  constructor(canvas: HTMLCanvasElement, mapSize: number) {
    this.canvas = canvas;
    this.mapSize = mapSize;
  }

  /** At the end of every frame of the map. */
  setView(_view: CloudView): void {}

  /** While the map is on screen and ready. */
  setActive(_isActive: boolean): void {}

  dispose(): void {}
}
