/*
 * Draws the whole map small: the land, then places, parties, and last the view's outline and the
 * player's band, each layer over the one before. `Minimap.draw` starts afresh in every frame and
 * keeps only the `LandRaster`, which repaints just what changed. It sets the transform first,
 * since `MinimapPen` and the functions that use it count in unscaled pixels. What is shown at all
 * is decided by the visibility helpers, so unexplored places stay hidden.
 */
import { factionLabels } from '../../world/campaign/tables';
import { worldMapSize } from '../../world/gen/tiles';
import { findNation, getNationRule } from '../../world/sim/nationTable';
import type { City, MapPoint, WorldEntity } from '../../world/types';
import { actorSettings } from '../actors/actorSettings';
import { isInSight } from '../frame/drawParties';
import { bossCampMarkers, isCityLabelVisible, isExplored, isStrongholdActivityEntity } from '../frame/visibility';
import type { MapFrame } from '../mapFrame';
import { raidPhaseColors } from '../markers/raidPhases';
import { fillCircle, fillPolygon, strokePolygon } from '../markers/shapes';
import { LandRaster } from './landRaster';

/** The margin around the land. Lengths in this file are pixels at the ordinary size of letters; on a large window all of it is scaled. */
export const minimapPadding = 2;
const campSize = getNationRule('minimap_camp_size');
const nobodysColor = '#d4a855';

/**
 * A nation's own colour wins, then the one of the faction's label, looked up in capitals, then the
 * common gold.
 */
const colorOf = ({ faction }: City): string =>
  findNation(faction)?.color ?? factionLabels.get(faction.toUpperCase())?.minimapColor ?? nobodysColor;

/**
 * A dot may carry a smaller one on top, its `core`; `drawPeople` walks that chain.
 */
interface Dot {
  /** In pixels, but at least so many tiles. */
  readonly radius: readonly [pixels: number, tiles: number];
  readonly color: string;
  readonly core?: Dot;
}

/** The first that fits. */
function dotOf({ strongholdAction, isBossEntity, isQuestTarget, faction }: WorldEntity): Dot {
  // Stronghold actions are tested before bosses, so a boss on such an errand shows the errand's
  // dot.
  if (strongholdAction === 'RAID_ASSAULT') return { radius: [2.2, 0.85], color: '#fb923c' };
  if (strongholdAction === 'GARRISON_GUARD') return { radius: [2, 0.75], color: '#34d399' };
  if (isBossEntity) {
    const core: Dot = { radius: [1.5, 0.5], color: isQuestTarget ? '#fbbf24' : '#f5d742' };
    return { radius: [2.5, 0.9], color: isQuestTarget ? '#38bdf8' : '#c084fc', core };
  }
  return { radius: [1.5, 0.6], color: faction === 'HOSTILE' ? '#ef4444' : '#94a3b8' };
}

/** Takes positions of the map, and draws in pixels of the minimap. */
class MinimapPen {
  readonly context: CanvasRenderingContext2D;
  /** Pixels a tile. */
  readonly cell: number;

  constructor(context: CanvasRenderingContext2D, side: number) {
    this.context = context;
    // With a side of 204 and a map of 100 tiles, (204 - 4) / 100 gives 2 pixels a tile.
    this.cell = (side - 2 * minimapPadding) / worldMapSize;
  }

  /** Of a tile's corner. */
  place(corner: number): number {
    return minimapPadding + corner * this.cell;
  }

  /**
   * Keeps dots visible on a small minimap and lets them grow on a large one: [2.5, 1.2] gives 2.5
   * at 2 pixels a tile, as 2.4 is less, but 3.6 at 3.
   */
  size([pixels, tiles]: Dot['radius']): number {
    return Math.max(pixels, tiles * this.cell);
  }

  /**
   * Positions name a tile's corner; the half moves the dot to its middle.
   */
  dot({ x, y }: MapPoint, radius: number, color: string): void {
    fillCircle(this.context, this.place(x + 0.5), this.place(y + 0.5), radius, color);
  }

  diamond({ x, y }: MapPoint, radius: number, fill: string, stroke: string, line: number): void {
    const [middleX, middleY] = [this.place(x + 0.5), this.place(y + 0.5)];
    const corners = [
      [0, -1],
      [1, 0],
      [0, 1],
      [-1, 0],
    ].map(([right, down]) => [middleX + right! * radius, middleY + down! * radius] as const);
    fillPolygon(this.context, corners, fill);
    strokePolygon(this.context, corners, stroke, line);
  }
}

/**
 * The minimap in the corner. Its canvas is `view.elements.minimap`, which the panel gives and takes away; the frame calls `draw` as long
 * as it is there.
 */
export class Minimap {
  readonly #land = new LandRaster(worldMapSize);

  draw(canvas: HTMLCanvasElement, frame: MapFrame): void {
    const context = canvas.getContext('2d');
    // With a width of 300, a `labelScale` of 1.5 and a `devicePixelRatio` of 2, the side is 200,
    // the ratio 3 and the canvas 600 pixels wide. A canvas without layout has width 0 and is
    // skipped.
    const side = canvas.clientWidth / frame.labelScale;
    if (!context || side === 0) return;
    const ratio = (devicePixelRatio || 1) * frame.labelScale;
    const pixels = Math.round(side * ratio);
    // Setting the width, even to the same value, clears a canvas and resets its context, so it is
    // done only on a change, and before the transform is set.
    if (canvas.width !== pixels) canvas.width = canvas.height = pixels;
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    context.fillStyle = '#080806';
    context.fillRect(0, 0, side, side);
    this.#land.update(frame.game.tiles);
    const inner = side - 2 * minimapPadding;
    context.imageSmoothingQuality = 'high';
    context.drawImage(this.#land.canvas, minimapPadding, minimapPadding, inner, inner);

    const pen = new MinimapPen(context, side);
    drawPlaces(pen, frame);
    drawPeople(pen, frame);
    drawSight(pen, frame);
    context.strokeStyle = 'rgba(139, 90, 43, 0.6)';
    context.lineWidth = 1;
    // Half a pixel inwards, so that the line, 1 wide, lies wholly within the canvas.
    context.strokeRect(0.5, 0.5, side - 1, side - 1);
  }
}

function drawPlaces(pen: MinimapPen, { game }: MapFrame): void {
  const { tiles, cities, camps, party } = game;
  for (const city of cities) {
    if (!isCityLabelVisible(city, tiles)) continue;
    const radius = pen.size([2.5, 1.2]);
    pen.dot(city, radius + 1.5, 'rgba(200, 170, 100, 0.4)');
    pen.dot(city, radius, colorOf(city));
  }
  // Boss camps are drawn here as diamonds, which is why the loop over `camps` further down passes
  // them over.
  for (const { isActive, ...place } of bossCampMarkers(camps, tiles)) {
    const radius = pen.size([2.8, 0.95]);
    if (isActive) pen.dot(place, radius + 1.4, 'rgba(239, 68, 68, 0.24)');
    if (isActive) pen.diamond(place, radius, 'rgba(127, 29, 29, 0.95)', '#fbbf24', 1);
    else pen.diamond(place, radius, 'rgba(120, 53, 15, 0.72)', '#f59e0b', 1);
    pen.dot(place, pen.size([1.2, 0.42]), isActive ? '#fef08a' : '#fcd34d');
  }
  for (const stronghold of party.campaignState.strongholds) {
    if (!isExplored(tiles, stronghold)) continue;
    const radius = pen.size([3.2, 1.25]);
    const { glow, fill, stroke } = raidPhaseColors(stronghold);
    pen.dot(stronghold, radius + 2, glow);
    pen.diamond(stronghold, radius, fill, stroke, 1.2);
  }
  // Set once for all camps: `fillRect` leaves it alone, whereas a `pen.dot` within the loop would
  // change it.
  pen.context.fillStyle = actorSettings.campLabel;
  for (const camp of camps) {
    if (camp.isBoss || camp.destroyed || camp.faction === 'NEUTRAL' || !isExplored(tiles, camp)) continue;
    const [x, y] = [pen.place(camp.x + 0.5), pen.place(camp.y + 0.5)];
    pen.context.fillRect(x - campSize / 2, y - campSize / 2, campSize, campSize);
  }
}

function drawPeople(pen: MinimapPen, frame: MapFrame): void {
  for (const entity of frame.game.entities) {
    // Parties busy with a stronghold show even when out of sight.
    if (!isStrongholdActivityEntity(entity) && !isInSight(frame, entity)) continue;
    for (let dot: Dot | undefined = dotOf(entity); dot; dot = dot.core) pen.dot(entity, pen.size(dot.radius), dot.color);
  }
}

/** A frame around what the large map shows, and the band. */
function drawSight(pen: MinimapPen, { left, top, width, height, tileSize, game }: MapFrame): void {
  const { context, cell } = pen;
  context.strokeStyle = 'rgba(200, 160, 60, 0.7)';
  context.lineWidth = 1.2;
  // `left` and `top` are in tiles, `width` and `height` in pixels of the large map: 800 pixels
  // with tiles of 40 are 20 tiles, or 40 pixels here at 2 a tile.
  context.strokeRect(pen.place(left), pen.place(top), (width / tileSize) * cell, (height / tileSize) * cell);
  const radius = pen.size([2.5, 1]);
  pen.dot(game.party, radius + 2, game.isEncamped ? 'rgba(249, 115, 22, 0.4)' : 'rgba(255, 255, 255, 0.3)');
  pen.dot(game.party, radius, game.isEncamped ? '#fb923c' : '#ffffff');
}
