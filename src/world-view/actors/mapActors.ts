import { combatPawnCompositeKey } from '../../combat-view/units/pawnComposite';
import { itemIconSpriteById } from '../../data/itemIcons';
import { LruMap } from '../../data/lruMap';
import { clamp } from '../../data/numbers';
import type { Mercenary } from '../../people/types';
import { findNation } from '../../world/sim/nationTable';
import { getWorldRaidProfile, worldRaidProfiles } from '../../world/sim/nations';
import type { Camp, Party, WorldEntity } from '../../world/types';
import { whenLettersArrive } from '../art/lettering';
import { snapToPixel } from '../art/stamps';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import type { LayerStats, MapLayer } from '../mapLayer';
import { ActorImage } from './actorImage';
import { ActorLabels } from './actorLabels';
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

/** What a tap has found: where to go, and after whom. */
export interface ActorTarget {
  readonly x: number;
  readonly y: number;
  readonly entityId?: string;
}

/** A place on the canvas that answers a tap. */
export interface ActorHit {
  readonly rect: Rect;
  readonly target: ActorTarget;
  readonly padding: number;
  /** Only where it is opaque; without a picture everywhere. */
  readonly image?: ActorImage;
}

type Side = keyof typeof settings.ringColors;
const sideOf = ({ faction }: WorldEntity): Side => (faction === 'HOSTILE' ? 'hostile' : faction === 'ALLY' ? 'ally' : 'neutral');

const nameOf = ({ strongholdAction, name }: WorldEntity): string => (strongholdAction === 'RAID_ASSAULT' ? '⚠ 来袭敌军' : name);

function importanceOf({ isQuestTarget }: WorldEntity, side: Side): number {
  if (isQuestTarget) return settings.labelCampPriority;
  return side === 'hostile' ? settings.labelHostilePriority : settings.labelAllyPriority;
}

const cargoIds = [...new Set(worldRaidProfiles.flatMap(({ mapIconItemId }) => mapIconItemId || []))];

function cargoPath(itemId: string): string {
  const sprite = itemIconSpriteById.get(itemId);
  if (!sprite) throw new Error(`world_raid_profiles.csv: unknown map icon ${itemId}`);
  return sprite.assetPath;
}

const imagesFor = (ids: readonly string[]): ReadonlyMap<string, ActorImage> => new Map(ids.map((id) => [id, new ActorImage()]));

/**
 * Figures and camps. A frame calls `setPlayer` and `beginFrame`, draws the camps, the way, the parties from north to south and the band,
 * and ends with `drawLabels`. `at` is the middle of the tile. Whoever has no picture yet isn't drawn: false, and the frame paints a
 * simple marker instead.
 */
export class WorldMapActors implements MapLayer {
  readonly #camps = imagesFor(campArt.map(({ id }) => id));
  readonly #figures = imagesFor(unitVisualRules.map(({ id }) => id));
  readonly #cargo = imagesFor(cargoIds);
  /** The band's leaders as they were dressed. */
  readonly #leaders = new LruMap<string, ActorImage>(settings.playerCacheEntries);
  readonly #closing = new AbortController();
  readonly #labels = new ActorLabels();
  #hits: ActorHit[] = [];
  #roster: readonly Mercenary[] | undefined;
  #heroId: string | undefined;
  #leader: Mercenary | undefined;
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
    if (party.mercenaries === this.#roster && party.protagonistId === this.#heroId) return;
    this.#roster = party.mercenaries;
    this.#heroId = party.protagonistId;
    const leader = partyLeaderForMap(party);
    if (leader === this.#leader) return;
    this.#leader = leader;
    this.#player = leader ? this.#imageOfLeader(leader) : this.#figures.get(playerUnitVisual.id)!;
  }

  #imageOfLeader(leader: Mercenary): ActorImage {
    const layers = figureLayers({ ...leader, team: 'PLAYER' });
    const key = combatPawnCompositeKey(layers, settings.compositeResolution);
    const known = this.#leaders.get(key);
    if (known) return known;
    const image = new ActorImage();
    this.#leaders.set(key, image);
    void image.loadFigure(layers, () => this.#onChange());
    return image;
  }

  beginFrame(frame: MapFrame): void {
    this.#hits = [];
    this.#labels.begin(frame);
  }

  /** `entity`: its master stands for the camp, and a tap means him. */
  drawCamp({ context, tileSize }: MapFrame, camp: Camp, at: ScreenPoint, label: string, entity?: WorldEntity): boolean {
    const art = findCampArt(camp);
    const image = this.#camps.get(art?.id ?? '');
    if (!art || !image?.isLoaded) return false;
    const target = entity ? targetOf(entity) : { x: camp.x, y: camp.y };
    const rect = anchoredRect(at.x, at.y, art.widthTiles * tileSize, art.anchorX, art.anchorY);
    this.#drawImage(context, image, rect);
    this.#hits.push({ rect, target, image, padding: settings.campHitPaddingTiles * tileSize });
    if (!entity?.hideWorldMapLabel)
      this.#labels.add({
        text: label,
        x: at.x,
        y: at.y + art.labelOffsetY * tileSize,
        color: settings.campLabel,
        priority: settings.labelCampPriority,
        target,
      });
    return true;
  }

  drawEntity({ context, tileSize }: MapFrame, entity: WorldEntity, at: ScreenPoint): boolean {
    const visual = findUnitVisual(entity);
    const image = this.#figures.get(visual.id)!;
    if (!image.isLoaded) return false;
    const side = sideOf(entity);
    const target = targetOf(entity);
    const { rect, footY } = this.#stand(context, image, visual, at, tileSize, settings.ringColors[side]);
    this.#hits.push({ rect, target, image, padding: settings.hitPaddingTiles * tileSize });
    if (entity.hideWorldMapLabel) return true;

    if (entity.type === 'TRADER') this.#addCargo(entity, target, partOf(rect, image.ink), footY, tileSize);
    this.#labels.add({
      text: nameOf(entity),
      x: at.x,
      y: footY + settings.labelGapPx,
      color: findNation(entity.nationId)?.color ?? settings.labelColors[side],
      priority: importanceOf(entity, side),
      target,
    });
    return true;
  }

  /** The band has no name on the map, and can't be touched. */
  drawPlayer({ context, tileSize }: MapFrame, at: ScreenPoint): boolean {
    if (!this.#player.isLoaded) return false;
    this.#stand(context, this.#player, playerUnitVisual, at, tileSize, settings.playerColor);
    return true;
  }

  /** A figure on its shadow, a little below the middle of the tile. */
  #stand(
    context: CanvasRenderingContext2D,
    image: ActorImage,
    { widthTiles, heightTiles }: UnitVisual,
    { x, y }: ScreenPoint,
    tileSize: number,
    color: string,
  ): { readonly rect: Rect; readonly footY: number } {
    const footX = snapToPixel(x);
    const footY = snapToPixel(y + settings.unitGroundOffset * tileSize);
    drawGroundRing(context, { x: footX, y: footY }, tileSize, color);
    const rect = fitRectToBox(footX, footY, widthTiles * tileSize, heightTiles * tileSize, image.ink);
    this.#drawImage(context, image, rect);
    return { rect, footY };
  }

  #drawImage(context: CanvasRenderingContext2D, image: ActorImage, rect: Rect): void {
    image.draw(context, rect);
    this.#labels.keepFree(partOf(rect, image.ink));
  }

  /** What a caravan carries, beside it. */
  #addCargo(entity: WorldEntity, target: ActorTarget, figure: Rect, footY: number, tileSize: number): void {
    const itemId = getWorldRaidProfile(entity)?.mapIconItemId;
    const image = itemId ? this.#cargo.get(itemId) : undefined;
    if (!image?.isLoaded) return;
    const side = clamp(settings.cargoMarkerTileScale * tileSize, settings.cargoMarkerMinPx, settings.cargoMarkerMaxPx);
    const x = figure.x + figure.width + settings.cargoMarkerGapPx;
    const y = footY - figure.height * settings.cargoMarkerHeightRatio - side / 2;
    this.#labels.addCargo({ image, target, rect: { x, y, width: side, height: side } });
  }

  drawPath({ context, tileSize }: MapFrame, from: ScreenPoint, to: ScreenPoint, color: string = settings.pathColor): void {
    context.save();
    context.globalAlpha = settings.pathAlpha;
    context.strokeStyle = context.fillStyle = color;
    context.lineWidth = settings.pathLinePx;
    context.setLineDash([settings.pathDashPx, settings.pathGapPx]);
    context.beginPath();
    context.moveTo(from.x, from.y);
    context.lineTo(to.x, to.y);
    context.stroke();
    context.setLineDash([]);
    context.beginPath();
    context.arc(to.x, to.y, settings.targetRadiusTiles * tileSize, 0, 2 * Math.PI);
    context.stroke();
    context.beginPath();
    context.arc(to.x, to.y, settings.targetDotTiles * tileSize, 0, 2 * Math.PI);
    context.fill();
    context.restore();
  }

  drawLabels({ context }: MapFrame): void {
    this.#hits.push(...this.#labels.draw(context));
  }

  /** Who was drawn at this point of the canvas in the last frame; of several the foremost. */
  hitTest({ x, y }: ScreenPoint): ActorTarget | null {
    const hit = this.#hits.findLast(
      ({ rect, padding, image }) => isWithin(rect, x, y, padding) && (image?.isTouched(rect, x, y, padding) ?? true),
    );
    return hit?.target ?? null;
  }

  getStats(): LayerStats {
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

const targetOf = ({ x, y, id }: WorldEntity): ActorTarget => ({ x, y, entityId: id });
