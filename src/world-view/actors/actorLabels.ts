/*
 * Collects the names and cargo markers of one frame, then paints them in `draw` and returns their
 * places for taps. `begin` must come first, since it sets the font size and empties the lists;
 * `keepFree` and the two add methods fill them afterwards. Cargo is painted before names, and each
 * painted box joins `#taken`, which later names must avoid. A figure counts as an obstacle only if
 * `keepFree` was called for it before `draw`.
 */
import { clamp } from '../../data/numbers';
import { drawLettering, letteringWidth, type Lettering } from '../art/lettering';
import type { MapFrame } from '../mapFrame';
import type { ActorImage } from './actorImage';
import { actorSettings as settings } from './actorSettings';
import type { ActorHit, ActorTarget } from './mapActors';
import { findFreeLabelBox, type Rect } from './rects';

interface ActorLabel {
  readonly text: string;
  /** The middle of its top. */
  readonly x: number;
  readonly y: number;
  readonly color: string;
  /** The most important ones find their place first. */
  readonly priority: number;
  readonly target: ActorTarget;
}

interface CargoMarker {
  readonly image: ActorImage;
  readonly target: ActorTarget;
  readonly rect: Rect;
}

/** The names of one frame: none covers a figure or another name, and those that find no room are left out. */
export class ActorLabels {
  #canvas = { width: 0, height: 0 };
  #fontSize = 0;
  #labels: ActorLabel[] = [];
  #cargo: CargoMarker[] = [];
  #taken: Rect[] = [];

  begin({ width, height, tileSize, labelScale }: MapFrame): void {
    this.#canvas = { width, height };
    // whole sizes, so that a zoom doesn't write every name anew in every frame
    const size = clamp(settings.labelTileScale * tileSize, settings.labelMinPx, settings.labelMaxPx) * labelScale;
    // Steps of half a pixel: 12.3 becomes 12.5. The two limits apply before `labelScale`, so the
    // result can lie outside them.
    this.#fontSize = Math.round(size * 2) / 2;
    this.#labels = [];
    this.#cargo = [];
    this.#taken = [];
  }

  keepFree(rect: Rect): void {
    this.#taken.push(rect);
  }

  add(label: ActorLabel): void {
    this.#labels.push(label);
  }

  addCargo(marker: CargoMarker): void {
    this.#cargo.push(marker);
  }

  /** Returns what can be touched. */
  draw(context: CanvasRenderingContext2D): ActorHit[] {
    // `map` runs to its end here, so the cargo boxes are in `#taken` before the first name looks
    // for room. Cargo itself isn't moved.
    const cargo = this.#cargo.map((marker) => this.#drawCargo(context, marker));
    // Equal priorities keep the order in which they were added, because the sort is stable. A name
    // without room drops out of the hits through `?? []`.
    const names = this.#labels
      .toSorted((a, b) => b.priority - a.priority)
      .flatMap((label) => this.#drawName(context, label) ?? []);
    return [...cargo, ...names];
  }

  #drawCargo(context: CanvasRenderingContext2D, { image, target, rect }: CargoMarker): ActorHit {
    const { x, y, width, height } = rect;
    const inset = settings.cargoMarkerPaddingPx;
    context.fillStyle = settings.cargoMarkerBackground;
    context.fillRect(x, y, width, height);
    context.strokeStyle = settings.cargoMarkerBorder;
    context.lineWidth = settings.cargoMarkerBorderPx;
    context.strokeRect(x, y, width, height);
    image.draw(context, { x: x + inset, y: y + inset, width: width - 2 * inset, height: height - 2 * inset });
    this.keepFree(rect);
    return { rect, target, padding: settings.labelPaddingPx };
  }

  #drawName(context: CanvasRenderingContext2D, { text, x, y, color, target }: ActorLabel): ActorHit | undefined {
    const lettering: Lettering = {
      text,
      color,
      size: this.#fontSize,
      weight: settings.labelWeight,
      outline: settings.labelOutline,
      outlineWidth: settings.labelOutlinePx,
    };
    const width = letteringWidth(lettering);
    // `x` is the middle, so a 40 px wide name at 100 starts at 80.
    const wished = { x: x - width / 2, y, width, height: this.#fontSize };
    const rect = findFreeLabelBox(wished, this.#taken, {
      ...this.#canvas,
      maxRows: settings.labelMaxRows,
      rowGap: settings.labelRowGapPx,
      padding: settings.labelPaddingPx,
    });
    if (!rect) return undefined;
    // The box may have been moved sideways or down, so the middle is taken anew from `rect`, not
    // from `x`.
    drawLettering(context, lettering, { x: rect.x + width / 2, y: rect.y });
    this.keepFree(rect);
    return { rect, target, padding: settings.labelPaddingPx };
  }
}
