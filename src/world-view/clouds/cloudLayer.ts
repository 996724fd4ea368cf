/*
 * Paints drifting clouds from a single picture. Two things lead to a paint: a changed view, at
 * once, and a slow loop of timer and animation frame. Both advance the same clock by the time
 * since the last paint, so extra paints don't speed up the drift. Nothing is painted until the
 * layer is active, the page visible, and both picture and view are there.
 */
import { loadImage } from '../../combat-view/pictures';
import { keepRecord } from '../../data/sameRecord';
import { recordPerfSample } from '../../platform/performance';
import { computeCloudSprites, worldCloudSettings as settings, type CloudView } from './cloudSprites';

/** Clouds drift on a canvas of their own, above the whole map, with fewer frames a second. The map doesn't wait for their picture. */
export class WorldCloudLayer {
  readonly canvas: HTMLCanvasElement;
  readonly mapSize: number;
  /**
   * Aborting it removes the listener and makes `#isSeen` false for good.
   */
  readonly #closing = new AbortController();
  #image: HTMLImageElement | undefined;
  #view: CloudView | undefined;
  #isActive = false;
  /** How long they have drifted. It stands still while they can't be seen. */
  #seconds = 0;
  #lastPaintMs: number | undefined;
  #timer = 0;
  #frame = 0;

  constructor(canvas: HTMLCanvasElement, mapSize: number) {
    this.canvas = canvas;
    this.mapSize = mapSize;
    // Without a picture, later calls paint nothing.
    if (!settings.enabled) return;
    const { signal } = this.#closing;
    document.addEventListener('visibilitychange', this.#restart, { signal });
    loadImage(settings.assetPath, signal).then(
      (image) => {
        this.#image = image;
        this.#restart();
      },
      () => {},
    );
  }

  /** At the end of every frame of the map. */
  setView(view: CloudView): void {
    if (this.#view && keepRecord(this.#view, view) === this.#view) return;
    this.#view = view;
    this.#paint();
  }

  /** While the map is on screen and ready. */
  setActive(isActive: boolean): void {
    if (isActive === this.#isActive) return;
    this.#isActive = isActive;
    // Needed when turning off too: it cancels the waiting timer, and the next `#drift` ends by
    // itself.
    this.#restart();
  }

  get #isSeen(): boolean {
    return this.#isActive && !document.hidden && !this.#closing.signal.aborted;
  }

  readonly #restart = (): void => {
    clearTimeout(this.#timer);
    cancelAnimationFrame(this.#frame);
    // Forgets the last paint, so a pause adds nothing to the clock.
    this.#lastPaintMs = undefined;
    // one frame later: the one that opens the map is slow already
    this.#frame = requestAnimationFrame(this.#drift);
  };

  readonly #drift = (): void => {
    if (!this.#isSeen || !this.#image) return;
    this.#paint();
    // At 10 frames a second it waits 100 ms, then for the next animation frame.
    this.#timer = window.setTimeout(() => {
      this.#frame = requestAnimationFrame(this.#drift);
    }, 1000 / settings.framesPerSecond);
  };

  #paint(): void {
    const context = this.canvas.getContext('2d');
    const [image, view] = [this.#image, this.#view];
    if (!this.#isSeen || !image || !view || !context) return;
    const startMs = performance.now();
    this.#seconds += (startMs - (this.#lastPaintMs ?? startMs)) / 1000;
    this.#lastPaintMs = startMs;

    const { left, top, tileSize, width, height } = view;
    const ratio = Math.min(devicePixelRatio || 1, settings.maxDevicePixelRatio);
    const [pixelWidth, pixelHeight] = [width, height].map((side) => Math.max(1, Math.ceil(side * ratio))) as [number, number];
    // Setting a canvas's size empties it and resets its context, even if the number is the same,
    // so it is set only on change and before the transform.
    if (this.canvas.width !== pixelWidth) this.canvas.width = pixelWidth;
    if (this.canvas.height !== pixelHeight) this.canvas.height = pixelHeight;
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    context.clearRect(0, 0, width, height);
    context.save();
    context.beginPath();
    // Clouds end at the edge of the world.
    context.rect(-left * tileSize, -top * tileSize, this.mapSize * tileSize, this.mapSize * tileSize);
    context.clip();
    const sprites = computeCloudSprites(view, this.#seconds, image.naturalHeight / image.naturalWidth, this.mapSize);
    for (const cloud of sprites) {
      // Puts the origin at the cloud's middle; a negative x scale mirrors it there. The clip stays
      // where it was set.
      context.setTransform(cloud.flipped ? -ratio : ratio, 0, 0, ratio, cloud.x * ratio, cloud.y * ratio);
      context.globalAlpha = cloud.alpha;
      context.drawImage(image, -cloud.width / 2, -cloud.height / 2, cloud.width, cloud.height);
    }
    context.restore();
    recordPerfSample({
      metric: 'worldMap.clouds.render',
      durationMs: performance.now() - startMs,
      detail: { sprites: sprites.length, width: pixelWidth, height: pixelHeight },
    });
  }

  dispose(): void {
    // First, so that a frame still to come finds `#isSeen` false.
    this.#closing.abort();
    clearTimeout(this.#timer);
    cancelAnimationFrame(this.#frame);
    this.canvas.width = 0;
    this.canvas.height = 0;
  }
}
