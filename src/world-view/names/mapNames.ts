import { clamp } from '../../data/numbers';
import { actorSettings as settings } from '../actors/actorSettings';
import { findFreeLabelBox, isWithin, overlaps, type Rect } from '../actors/rects';
import type { MapFrame, MapTarget, ScreenPoint } from '../mapFrame';
import { drawLettering, isWritten, letterSize, letteringSize, type Lettering } from './lettering';

export interface MapName extends ScreenPoint {
  /** One below the other. The middle of the first one's upper edge should come to (x, y). */
  readonly lines: readonly Lettering[];
  /** Names with a higher rank get their place first. */
  readonly rank: number;
  /** What a tap on it selects. */
  readonly target: MapTarget;
  /** The names of places, and the mark of the contract's target, may cover figures. */
  readonly isOverFigures?: boolean;
}

export const namePlate = { plate: 'rgba(10, 8, 5, 0.75)', plateEdge: 'rgba(180, 140, 80, 0.3)' };

/** Places rank above parties and camps, whose ranks are in the table `world_map_actor_settings`. */
export const nameRanks = { huntTarget: 130, stronghold: 120, CAPITAL: 110, TOWN: 100, VILLAGE: 90 } as const;

/** How parties and camps are written. */
export const partyLettering = ({ tileSize, labelScale }: MapFrame, text: string, color: string): Lettering => ({
  text,
  color,
  size: letterSize(clamp(settings.labelTileScale * tileSize, settings.labelMinPx, settings.labelMaxPx) * labelScale),
  weight: settings.labelWeight,
  outline: settings.labelOutline,
  outlineWidth: settings.labelOutlinePx,
  ...namePlate,
});

/** All names of one frame, written last of all: none covers another, and those that find no room are left out. */
export class MapNames {
  readonly #wanted: MapName[] = [];
  readonly #figures: Rect[] = [];
  #band: Rect | undefined;
  readonly #written: { readonly rect: Rect; readonly target: MapTarget }[] = [];

  add(name: MapName): void {
    this.#wanted.push(name);
  }

  /** Keeps names off a figure, except those with `isOverFigures`. */
  keepFree(rect: Rect): void {
    this.#figures.push(rect);
  }

  /** The band has no name. One that would overlap its figure is left out, not moved: beside the band it would seem to be the band's. */
  keepNameless(band: Rect): void {
    this.#band = band;
  }

  write({ context, width, height, newStamps }: MapFrame): void {
    const room = {
      width,
      height,
      maxRows: settings.labelMaxRows,
      rowGap: settings.labelRowGapPx,
      padding: settings.labelPaddingPx,
    };
    const names: Rect[] = [];
    for (const { lines, x, y, target, isOverFigures } of this.#wanted.toSorted((a, b) => b.rank - a.rank)) {
      // a name that is too much for this frame follows in the next
      if (!lines.every(isWritten) && !newStamps.take()) continue;
      const sizes = lines.map(letteringSize);
      const box = {
        width: Math.max(...sizes.map((size) => size.width)),
        height: sizes.reduce((sum, size) => sum + size.height, 0),
      };
      const wished = { ...box, x: x - box.width / 2, y };
      if (this.#band && !isOverFigures && overlaps(wished, this.#band, settings.labelPaddingPx)) continue;
      const rect = findFreeLabelBox(wished, isOverFigures ? names : [...names, ...this.#figures], room);
      if (!rect) continue;
      let top = rect.y;
      for (const [index, line] of lines.entries()) {
        drawLettering(context, line, { x: rect.x + rect.width / 2, y: top });
        top += sizes[index]!.height;
      }
      names.push(rect);
      this.#written.push({ rect, target });
    }
  }

  hitTest({ x, y }: ScreenPoint): MapTarget | undefined {
    return this.#written.find(({ rect }) => isWithin(rect, x, y, settings.labelPaddingPx))?.target;
  }
}
