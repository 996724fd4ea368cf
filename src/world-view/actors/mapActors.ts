/*
 * Draws camps, parties, the band and caravan cargo, and remembers where the touchable ones landed.
 * The pictures are kept by table id and load in the background; until one is ready its camp or
 * figure leaves no hit. The methods for camps and figures turn a tile's position into a rectangle,
 * paint it, reserve its visible part through `frame.names` and, where wanted, add a name. `#hits`
 * grows in drawing order, so `hitTest` searches it from the end.
 */
import { combatPawnCompositeKey } from '../../combat-view/units/pawnComposite';
import { itemIconSpriteById } from '../../data/itemIcons';
import { LruMap } from '../../data/lruMap';
import { clamp } from '../../data/numbers';
import type { Mercenary } from '../../people/types';
import { whenLettersArrive } from '../../platform/letters';
import { findNation } from '../../world/sim/nationTable';
import { getWorldRaidProfile, worldRaidProfiles } from '../../world/sim/nations';
import type { Camp, Party, WorldEntity } from '../../world/types';
import { snapToPixel } from '../art/stamps';
import { isInView, type MapFrame, type MapTarget, type ScreenPoint } from '../mapFrame';
import type { LayerStats, MapLayer } from '../mapLayer';
import { entityName } from '../frame/visibility';
import { fillCircle, strokeCircle, strokeLine } from '../markers/shapes';
import { partyLettering } from '../names/mapNames';
import { ActorImage } from './actorImage';
import { actorSettings as settings } from './actorSettings';
import { campArt, findCampArt } from './campArt';
import { drawGroundRing } from './groundRing';
import { partyLeaderForMap } from './leader';
import { anchoredRect, fitRectToBox, isWithin, partOf, type Rect } from './rects';
import {
  figureLayers,
  findUnitVisual,
  playerUnitVisual,
  unitVisualLayers,
  unitVisualRules,
  type UnitVisual,
} from './unitVisuals';

/** A place on the canvas that answers a tap. */
interface ActorHit {
  readonly rect: Rect;
  readonly target: MapTarget;
  readonly padding: number;
  /** Answers only where it is opaque. Without a picture all of `rect` does. */
  readonly image?: ActorImage;
}

type Side = keyof typeof settings.ringColors;
/**
 * A faction other than these two counts as neutral.
 */
const sideOf = ({ faction }: WorldEntity): Side => (faction === 'HOSTILE' ? 'hostile' : faction === 'ALLY' ? 'ally' : 'neutral');

/** What a caravan carries. */
interface CargoBadge {
  readonly image: ActorImage;
  readonly target: MapTarget;
  readonly rect: Rect;
}

/**
 * A quest target ranks like a camp whatever its side. Neutral parties share the rank of allies.
 */
function importanceOf({ isQuestTarget }: WorldEntity, side: Side): number {
  if (isQuestTarget) return settings.labelCampPriority;
  return side === 'hostile' ? settings.labelHostilePriority : settings.labelAllyPriority;
}

/**
 * `|| []` drops profiles without an icon, and the set merges those that share one, so each icon
 * has a single picture.
 */
const cargoIds = [...new Set(worldRaidProfiles.flatMap(({ mapIconItemId }) => mapIconItemId || []))];

function cargoPath(itemId: string): string {
  const sprite = itemIconSpriteById.get(itemId);
  // `actorPaths` calls this while the module loads, so a wrong id stops the start instead of a
  // later frame.
  if (!sprite) throw new Error(`world_raid_profiles.csv: unknown map icon ${itemId}`);
  return sprite.assetPath;
}

/** Every picture that figures, camps and cargo may need. */
export const actorPaths: readonly string[] = [
  ...campArt.map(({ assetPath }) => assetPath),
  ...unitVisualRules.flatMap((visual) => unitVisualLayers(visual).map(({ assetPath }) => assetPath)),
  ...cargoIds.map(cargoPath),
];

const imagesFor = (ids: readonly string[]): ReadonlyMap<string, ActorImage> => new Map(ids.map((id) => [id, new ActorImage()]));

/**
 * Figures and camps. A frame calls `setPlayer` and `beginFrame`, draws the camps, the way, the parties from north to south and the band,
 * and ends with `drawCargo`. `at` is the middle of the tile. What has no picture yet isn't drawn: the method returns false, and the frame
 * paints a simple marker.
 */
export class WorldMapActors implements MapLayer {
  readonly #camps = imagesFor(campArt.map(({ id }) => id));
  readonly #figures = imagesFor(unitVisualRules.map(({ id }) => id));
  readonly #cargo = imagesFor(cargoIds);
  /** Pictures of the band's leader, one for each outfit. */
  readonly #leaders = new LruMap<string, ActorImage>(settings.playerCacheEntries);
  readonly #closing = new AbortController();
  #hits: ActorHit[] = [];
  /**
   * Gathered by `drawEntity` and painted by `drawCargo`, so that no later figure covers them.
   */
  #cargoBadges: CargoBadge[] = [];
  #roster: readonly Mercenary[] | undefined;
  #heroId: string | undefined;
  #leader: Mercenary | undefined;
  /**
   * Reads `#figures`, so it must stay below it: fields are set up from top to bottom. This figure
   * stands in until `setPlayer` finds a leader.
   */
  #player = this.#figures.get(playerUnitVisual.id)!;
  #onChange: () => void = () => {};

  load(onChange: () => void): void {
    this.#onChange = onChange;
    whenLettersArrive(onChange, this.#closing.signal);
    for (const { id, assetPath } of campArt) void this.#camps.get(id)!.load(assetPath, settings.campRasterResolution, onChange);
    for (const visual of unitVisualRules) void this.#figures.get(visual.id)!.loadFigure(unitVisualLayers(visual), onChange);
    for (const [id, image] of this.#cargo) void image.load(cargoPath(id), settings.cargoMarkerRasterPx, onChange);
  }

  /** Costs nothing as long as the band is the same. */
  setPlayer(party: Party): void {
    // Compares the array itself, not its members: a roster changed in place goes unnoticed, so a
    // change has to arrive as a new array.
    if (party.mercenaries === this.#roster && party.protagonistId === this.#heroId) return;
    this.#roster = party.mercenaries;
    this.#heroId = party.protagonistId;
    const leader = partyLeaderForMap(party);
    // Again by identity: new gear shows only when it comes with a new member object.
    if (leader === this.#leader) return;
    this.#leader = leader;
    this.#player = leader ? this.#imageOfLeader(leader) : this.#figures.get(playerUnitVisual.id)!;
  }

  #imageOfLeader(leader: Mercenary): ActorImage {
    const layers = figureLayers({ ...leader, team: 'PLAYER' });
    // The key comes from the layers, not from the person, so two leaders made of the same layers
    // can share a picture.
    const key = combatPawnCompositeKey(layers, settings.compositeResolution);
    const known = this.#leaders.get(key);
    if (known) return known;
    const image = new ActorImage();
    // Stored before it has loaded, so a quick change there and back finds the same picture instead
    // of starting another.
    this.#leaders.set(key, image);
    // Looks up `#onChange` only when called: `load` may come after `setPlayer`, and after
    // `dispose` the call does nothing.
    void image.loadFigure(layers, () => this.#onChange());
    return image;
  }

  beginFrame(): void {
    // Without this the hits of earlier frames would pile up and answer for parties that have moved
    // on.
    this.#hits = [];
    this.#cargoBadges = [];
  }

  /** `entity`: the camp's boss or guard, when he is in sight. A tap on the camp then selects him. */
  drawCamp(frame: MapFrame, camp: Camp, at: ScreenPoint, label: string, entity?: WorldEntity): boolean {
    const { tileSize, names } = frame;
    const art = findCampArt(camp);
    const image = this.#camps.get(art?.id ?? '');
    if (!art || !image?.isLoaded) return false;
    // Without an entity the target is the bare tile, with no `entityId`.
    const target = entity ? targetOf(entity) : { x: camp.x, y: camp.y };
    const width = art.widthTiles * tileSize;
    const rect = anchoredRect(at.x, at.y, width, art.anchorX, art.anchorY);
    this.#drawImage(frame, image, rect);
    this.#hits.push({ rect, target, image, padding: settings.campHitPaddingTiles * tileSize });
    // `top + height` is the lower edge of the visible part. If the offset puts the name at 210 but
    // the picture ends at 215, a padding of 3 moves it to 218.
    const { y: top, height } = partOf(rect, image.ink);
    if (!entity?.hideWorldMapLabel && isInView(frame, at, width / 2))
      names.add({
        lines: [partyLettering(frame, label, settings.campLabel)],
        x: at.x,
        y: Math.max(at.y + art.labelOffsetY * tileSize, top + height + settings.labelPaddingPx),
        rank: settings.labelCampPriority,
        target,
      });
    return true;
  }

  /** `isNameless`: the party is so near to the band that its name and cargo would seem to be the band's. */
  drawEntity(frame: MapFrame, entity: WorldEntity, at: ScreenPoint, isNameless: boolean): boolean {
    const { tileSize, names } = frame;
    const visual = findUnitVisual(entity);
    const image = this.#figures.get(visual.id)!;
    if (!image.isLoaded) return false;
    const side = sideOf(entity);
    const target = targetOf(entity);
    const { rect, footY } = this.#stand(frame, image, visual, at, settings.ringColors[side]);
    // Comes before the check for names: a party without one can still be tapped.
    this.#hits.push({ rect, target, image, padding: settings.hitPaddingTiles * tileSize });
    if (entity.hideWorldMapLabel || isNameless) return true;

    if (entity.type === 'TRADER') this.#addCargo(entity, target, partOf(rect, image.ink), footY, tileSize);
    // The colour of the nation goes before that of the side. The name's place is counted from the
    // foot, so a taller figure doesn't push it away.
    if (isInView(frame, at, rect.width / 2))
      names.add({
        lines: [partyLettering(frame, entityName(entity), findNation(entity.nationId)?.color ?? settings.labelColors[side])],
        x: at.x,
        y: footY + settings.labelGapPx,
        rank: importanceOf(entity, side),
        target,
      });
    return true;
  }

  /** The band has no name on the map, and can't be touched. */
  drawPlayer(frame: MapFrame, at: ScreenPoint): boolean {
    if (!this.#player.isLoaded) return false;
    const { rect } = this.#stand(frame, this.#player, playerUnitVisual, at, settings.playerColor);
    frame.names.keepNameless(partOf(rect, this.#player.ink));
    return true;
  }

  /** A figure on its shadow, a little below the middle of the tile. */
  #stand(
    frame: MapFrame,
    image: ActorImage,
    { widthTiles, heightTiles }: UnitVisual,
    { x, y }: ScreenPoint,
    color: string,
  ): { readonly rect: Rect; readonly footY: number } {
    const { tileSize } = frame;
    const footX = snapToPixel(x);
    const footY = snapToPixel(y + settings.unitGroundOffset * tileSize);
    // Goes first, since the figure has to cover the ring.
    drawGroundRing(frame, { x: footX, y: footY }, color);
    // With 40 px tiles, a box 1.5 tiles high and `ink` 0.75 high, the picture becomes 60 / 0.75 =
    // 80 px, unless the width is the tighter limit.
    const rect = fitRectToBox(footX, footY, widthTiles * tileSize, heightTiles * tileSize, image.ink);
    this.#drawImage(frame, image, rect);
    return { rect, footY };
  }

  #drawImage(frame: MapFrame, image: ActorImage, rect: Rect): void {
    image.draw(frame, rect);
    // Only the visible part is reserved: names may use the transparent margin.
    frame.names.keepFree(partOf(rect, image.ink));
  }

  /** What a caravan carries, beside it. */
  #addCargo(entity: WorldEntity, target: MapTarget, figure: Rect, footY: number, tileSize: number): void {
    const itemId = getWorldRaidProfile(entity)?.mapIconItemId;
    const image = itemId ? this.#cargo.get(itemId) : undefined;
    if (!image?.isLoaded) return;
    const side = clamp(settings.cargoMarkerTileScale * tileSize, settings.cargoMarkerMinPx, settings.cargoMarkerMaxPx);
    const x = figure.x + figure.width + settings.cargoMarkerGapPx;
    // The badge is centred at a share of the figure's height: foot 200, height 60, ratio 0.5 and
    // side 20 give 200 - 30 - 10 = 160, so its middle is at 170.
    const y = footY - figure.height * settings.cargoMarkerHeightRatio - side / 2;
    this.#cargoBadges.push({ image, target, rect: { x, y, width: side, height: side } });
  }

  drawPath({ context, tileSize }: MapFrame, from: ScreenPoint, to: ScreenPoint, color: string = settings.pathColor): void {
    context.save();
    context.globalAlpha = settings.pathAlpha;
    context.setLineDash([settings.pathDashPx, settings.pathGapPx]);
    strokeLine(context, [from.x, from.y], [to.x, to.y], color, settings.pathLinePx);
    // The circle around the goal is solid; dashes left on would break it up.
    context.setLineDash([]);
    strokeCircle(context, to.x, to.y, settings.targetRadiusTiles * tileSize, color, settings.pathLinePx);
    fillCircle(context, to.x, to.y, settings.targetDotTiles * tileSize, color);
    // Also takes back the alpha, which would otherwise fade what is drawn next.
    context.restore();
  }

  /** Above all figures. */
  drawCargo(frame: MapFrame): void {
    const { context, names } = frame;
    const inset = settings.cargoMarkerPaddingPx;
    for (const { image, target, rect } of this.#cargoBadges) {
      const { x, y, width, height } = rect;
      context.fillStyle = settings.cargoMarkerBackground;
      context.fillRect(x, y, width, height);
      context.strokeStyle = settings.cargoMarkerBorder;
      context.lineWidth = settings.cargoMarkerBorderPx;
      context.strokeRect(x, y, width, height);
      image.draw(frame, { x: x + inset, y: y + inset, width: width - 2 * inset, height: height - 2 * inset });
      names.keepFree(rect);
      // Without `image` the whole rectangle answers. Added after the figures, the badge wins a tap
      // where both overlap.
      this.#hits.push({ rect, target, padding: settings.labelPaddingPx });
    }
  }

  /** Who was drawn at this point of the canvas in the last frame; of several the foremost. */
  hitTest({ x, y }: ScreenPoint): MapTarget | null {
    // `isTouched` is asked only inside the padded rectangle, and `?? true` lets a hit without a
    // picture count as it is.
    const hit = this.#hits.findLast(
      ({ rect, padding, image }) => isWithin(rect, x, y, padding) && (image?.isTouched(rect, x, y, padding) ?? true),
    );
    return hit?.target ?? null;
  }

  getStats(): LayerStats {
    // The leader's picture may be in none of the three maps, so it's added under a name of its
    // own.
    const images = [...this.#camps, ...this.#figures, ...this.#cargo, ['leader', this.#player] as const];
    return {
      pending: images.filter(([, image]) => image.isPending).length,
      failures: images.filter(([, image]) => image.isFailed).map(([id]) => id),
    };
  }

  dispose(): void {
    this.#closing.abort();
    this.#onChange = () => {};
    for (const images of [this.#camps, this.#figures, this.#cargo]) for (const image of images.values()) image.close();
    this.#player.close();
    this.#hits = [];
  }
}

const targetOf = ({ x, y, id }: WorldEntity): MapTarget => ({ x, y, entityId: id });
