import type { MapFrame } from '../mapFrame';

/**
 * The small map in the corner. Its canvas is `view.elements.minimap`, which the panel gives and takes away; the frame calls `draw` as long
 * as it is there. What changes rarely (land, cities) is painted once into a picture of its own.
 */
export class Minimap {
  draw(_canvas: HTMLCanvasElement, _frame: MapFrame): void {}
}
