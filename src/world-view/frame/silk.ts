import { packageFile } from '../../data/packageFiles';
import { ArtImages } from '../art/artImages';
import type { MapFrame } from '../mapFrame';

export const weavePath = packageFile('/assets/maps/world-silk-v1/weave.png');
const weave = { assetPath: weavePath };

/** The weave of the silk on which the map seems to be painted, laid over land and fog. */
export class Silk extends ArtImages<typeof weave> {
  #pattern: CanvasPattern | null = null;

  constructor() {
    super([weave]);
  }

  /** One pixel of the picture for one of the screen; the threads move with the land. */
  draw({ context, left, top, tileSize, width, height }: MapFrame): void {
    const image = this.all[0]!.image;
    this.#pattern ??= image ? context.createPattern(image, 'repeat') : null;
    if (!this.#pattern || !image) return;
    const thread = 1 / context.getTransform().a;
    const snap = (place: number): number => Math.round(place / thread) * thread;
    this.#pattern.setTransform(new DOMMatrix([thread, 0, 0, thread, snap(-left * tileSize), snap(-top * tileSize)]));
    context.fillStyle = this.#pattern;
    context.fillRect(0, 0, width, height);
  }
}
