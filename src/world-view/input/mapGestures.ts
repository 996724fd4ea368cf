import { isSecondTap, type Tap } from '../../ui/secondTap';
import { lookAt, type WorldMapCamera } from '../camera';
import type { ScreenPoint } from '../mapFrame';
import { zoomViewportTo, type CanvasRect } from './zoom';

/** A press that wanders farther than this, in pixels, is no tap. */
const tapSlackPx = 5;
/** Tiles across for each notch of the wheel. */
const zoomStepTiles = 2;
/** Zooming by the wheel has ended when no further notch comes within this time. */
const wheelRestMs = 160;

export interface GestureEvents {
  readonly onMove: () => void;
  /** By two fingers or by the wheel. */
  readonly onZoom: () => void;
  readonly onTap: (point: ScreenPoint) => void;
}

const distanceBetween = (a: ScreenPoint, b: ScreenPoint): number => Math.hypot(a.x - b.x, a.y - b.y);
const midpoint = (a: ScreenPoint, b: ScreenPoint): ScreenPoint => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** Fingers and mouse on the map: one drags it, two zoom it, a short touch is an order. Points are in pixels of the page. */
export class MapGestures {
  readonly #camera: WorldMapCamera;
  readonly #measure: () => CanvasRect;
  readonly #events: GestureEvents;
  readonly #pointers = new Map<number, ScreenPoint>();
  #wandered = 0;
  #wheelRest: ReturnType<typeof setTimeout> | undefined;
  #pinch = { distance: 0, viewportWidth: 0 };
  #lastOrder: Tap | undefined;

  constructor(camera: WorldMapCamera, measure: () => CanvasRect, events: GestureEvents) {
    this.#camera = camera;
    this.#measure = measure;
    this.#events = events;
  }

  press(id: number, point: ScreenPoint): void {
    if (this.#pointers.size === 0) this.#wandered = 0;
    this.#pointers.set(id, point);
    this.#hold();
  }

  move(id: number, point: ScreenPoint): void {
    const before = this.#pointers.get(id);
    if (!before) return;
    this.#pointers.set(id, point);
    if (this.#pointers.size === 1) this.#drag(point.x - before.x, point.y - before.y);
    else this.#zoomByFingers();
  }

  release(id: number, timeStamp = performance.now()): void {
    const point = this.#pointers.get(id);
    if (!point) return;
    this.#pointers.delete(id);
    this.#hold();
    if (this.#pointers.size > 0 || this.#wandered > tapSlackPx) return;
    const tap = { timeStamp, clientX: point.x, clientY: point.y };
    // while the land slides back to the band after an order, the second of two quick taps would mean another place
    if (this.#camera.gliding && this.#lastOrder && isSecondTap(this.#lastOrder, tap)) return;
    this.#lastOrder = tap;
    this.#events.onTap(point);
  }

  /** Forgets all fingers, because the system has ended the touch or another scene shows. No order follows. */
  cancel(): void {
    clearTimeout(this.#wheelRest);
    this.#pointers.clear();
    this.#hold();
  }

  turnWheel(delta: number, point: ScreenPoint): void {
    const width = this.#camera.viewportWidth + Math.sign(delta) * zoomStepTiles;
    if (!zoomViewportTo(this.#camera, width, this.#measure(), point)) return;
    clearTimeout(this.#wheelRest);
    this.#wheelRest = setTimeout(() => this.#hold(), wheelRestMs);
    this.#camera.zooming = true;
    this.#events.onMove();
    this.#events.onZoom();
  }

  /** Takes the present fingers as the start of the next drag or zoom, so that adding or lifting one makes no jump. */
  #hold(): void {
    const [first, second] = this.#pointers.values();
    this.#camera.dragging = this.#pointers.size === 1;
    this.#camera.zooming = this.#pointers.size > 1;
    if (first && second) {
      this.#wandered = Infinity;
      this.#pinch = { distance: distanceBetween(first, second), viewportWidth: this.#camera.viewportWidth };
    }
    this.#events.onMove();
  }

  #drag(dx: number, dy: number): void {
    const { centre, viewportWidth } = this.#camera;
    this.#wandered += Math.abs(dx) + Math.abs(dy);
    if (this.#wandered > tapSlackPx) this.#camera.followParty = false;
    const tilesPerPixel = viewportWidth / this.#measure().width;
    lookAt(this.#camera, { x: centre.x - dx * tilesPerPixel, y: centre.y - dy * tilesPerPixel });
    this.#events.onMove();
  }

  #zoomByFingers(): void {
    const [first, second] = this.#pointers.values();
    const distance = distanceBetween(first!, second!);
    if (this.#pinch.distance === 0 || distance === 0) return this.#hold();
    const width = (this.#pinch.viewportWidth * this.#pinch.distance) / distance;
    if (!zoomViewportTo(this.#camera, width, this.#measure(), midpoint(first!, second!))) return;
    this.#events.onMove();
    this.#events.onZoom();
  }
}
