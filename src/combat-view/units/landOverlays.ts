/*
 * Keeps elements over the board for the parts of the land that can hide a unit, and moves their
 * fades on with each scene it is given. Occupied hexes are turned into the hexes before them; what
 * stands there heads for a pale opacity, the rest for opaque. Objects change hands with the board
 * through `view.liftedObjects` and go back once opaque, while wall elements stay and are merely
 * hidden. Fades advance only when the returned function is called, so the caller has to go on
 * while it returns true.
 */
import {
  blockingHexes,
  footprintBlocksCells,
  getSiegeWallArtPlacements,
  type SiegeWallArtPlacement,
} from '../../combat/field/siegeWallArt';
import { hexKey } from '../../combat/rules/hex';
import type { CombatState, Hex } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import type { BoardLand, TerrainRenderCell } from '../board/cells';
import { hexToPixel, type Point } from '../board/hexGeometry';
import { spriteWidth } from '../board/sprites';
import { hexesBefore, type LandObject, landObjectsByHex } from './landObjects';
import { type Fade, stepFade } from './occlusionFades';
import { pawnZIndex } from './pawnBox';
import { type Styles, writeStyles } from './writeStyles';

const { combatTerrainOcclusionOpacity: paleOpacity, combatTerrainOcclusionFadeMs: fadeMs } = uiConfig;

interface LandScene {
  readonly now: number;
  readonly state: CombatState;
  readonly land: BoardLand;
  readonly explored: ReadonlySet<string>;
  /** The hexes on which units are seen. */
  readonly occupied: readonly Hex[];
}

interface Overlay {
  readonly element: HTMLElement;
  readonly fade: Fade | undefined;
}

/**
 * A fade that has reached its pale target is kept but asks for no more frames. One that has just
 * changed its target still has its old opacity and counts as fading.
 */
const isFading = ({ fade }: Overlay): boolean => fade !== undefined && fade.opacity !== fade.target;

/**
 * Draws some of the land in the unit layer: objects for as long as they stand in front of a unit, and the outer wall of a city. They turn
 * half transparent while they hide a unit. The returned function tells whether one of them is still fading.
 */
export function createLandOverlays(view: BattleView, layer: HTMLElement): (scene: LandScene) => boolean {
  // These maps outlive a single call: objects go by the key of the cell that carries them, walls
  // by their slot.
  const objects = new Map<string, Overlay>();
  const walls = new Map<string, Overlay>();
  let land: BoardLand | undefined;

  function lift(object: LandObject, cell: TerrainRenderCell): void {
    const element = objectElement(view, object, cell);
    if (!element) return;
    layer.append(element);
    // With no fade yet, the first step gives opacity 1, so the change from board to layer doesn't
    // show.
    objects.set(object.key, { element, fade: undefined });
    view.liftedObjects.add(object.key);
  }

  function putBack(key: string): void {
    objects.get(key)?.element.remove();
    objects.delete(key);
    view.liftedObjects.delete(key);
  }

  function updateObjects(scene: LandScene): void {
    const { byKey, grid } = scene.land;
    // Counted before the clearing below, so that objects put back with the old land are noticed as
    // a change.
    const before = objects.size;
    // Elements are placed from the cells of one land, so another land object drops them all, even
    // in the middle of a fade. A Map allows deleting while its keys are walked.
    if (scene.land !== land) for (const key of objects.keys()) putBack(key);
    land = scene.land;

    const byHex = landObjectsByHex(grid);
    // Keyed by object, because one object can stand on several of these hexes or before several
    // units.
    const hiding = new Map<string, LandObject>();
    for (const hex of scene.occupied.flatMap(hexesBefore))
      for (const object of byHex.get(hex) ?? []) hiding.set(object.key, object);

    let isChanged = objects.size !== before;
    for (const [key, object] of hiding) {
      // Sight is checked only before lifting; an object already lifted stays until its fade ends.
      if (objects.has(key) || !isObjectSeen(scene, object)) continue;
      lift(object, byKey.get(key)!);
      isChanged = true;
    }
    for (const [key, { element, fade: last }] of objects) {
      // An object that hides nobody any more is missing here, gets the target 1 and is put back
      // once it is opaque. Otherwise the paler of its own opacity and the common one wins: 0.6 and
      // 0.4 give 0.4.
      const opacity = hiding.get(key)?.visual.unitOcclusionOpacity;
      const fade = stepFade(last, opacity === undefined ? 1 : Math.min(opacity, paleOpacity), scene.now, fadeMs);
      objects.set(key, { element, fade });
      if (fade) writeStyles(element, { opacity: String(fade.opacity) });
      else {
        putBack(key);
        isChanged = true;
      }
    }
    // the board leaves out the objects that this layer draws, so it must be drawn again in the same frame
    if (isChanged) view.requestRedraw();
  }

  function updateWalls({ now, state, land: { byKey }, explored, occupied }: LandScene): void {
    const placements = getSiegeWallArtPlacements(state.encounterKind, state.campEntityType);
    if (placements.length === 0) return;
    const hidden = new Set(occupied.flatMap(hexesBefore));
    for (const placement of placements) {
      const { slotId } = placement;
      const known = walls.get(slotId);
      const isSeen = footprintBlocksCells(placement, explored) && !byKey.get(hexKey(placement))?.isCutAway;
      // A wall gets its element when it is first seen. Later it is kept through times out of
      // sight, when only its display changes.
      if (!known && !isSeen) continue;
      const element = known?.element ?? wallElement(placement);
      if (!known) layer.append(element);
      const hides = blockingHexes(placement).some((hex) => hidden.has(hexKey(hex)));
      // Out of sight the fade is dropped, so a wall that comes back starts opaque.
      const fade = isSeen ? stepFade(known?.fade, hides ? paleOpacity : 1, now, fadeMs) : undefined;
      walls.set(slotId, { element, fade });
      writeStyles(element, { display: isSeen ? 'block' : 'none', opacity: String(fade?.opacity ?? 1) });
    }
  }

  return (scene) => {
    updateObjects(scene);
    updateWalls(scene);
    return [...objects.values(), ...walls.values()].some(isFading);
  };
}

/**
 * One explored hex of the footprint is enough to show the whole object, but a cut-away carrier
 * cell hides it even if it may be drawn in fog.
 */
const isObjectSeen = ({ land, explored }: LandScene, { key, visual, footprint }: LandObject): boolean =>
  !land.byKey.get(key)?.isCutAway && (visual.renderInFog || footprint.some((hex) => explored.has(hex)));

interface Anchored {
  readonly point: Point;
  readonly width: number;
  readonly height: number;
  readonly anchorX: number;
  readonly anchorY: number;
}

/**
 * Places the box so that its anchor, given in shares of its size, falls on the point: at x 200, a
 * width of 100 and an anchorX of 0.5 give a left edge of 150.
 */
const boxStyles = ({ point, width, height, anchorX, anchorY }: Anchored): Styles => ({
  left: `${point.x - width * anchorX}px`,
  top: `${point.y - height * anchorY}px`,
  width: `${width}px`,
  height: `${height}px`,
});

/** Undefined while the picture is missing: until then the board draws the object. */
function objectElement(
  view: BattleView,
  { key, visual }: LandObject,
  { data, x, y, topY }: TerrainRenderCell,
): HTMLElement | undefined {
  const picture = view.pictures.get(visual.assetPath);
  if (!picture) return undefined;
  // Cloned, because `view.pictures` keeps its own element and appending that one would move it
  // into this layer.
  const element = picture.cloneNode() as HTMLImageElement;
  element.decoding = 'sync';
  element.dataset.terrainObjectKey = key;
  const { objectAnchorX: anchorX, objectAnchorY: anchorY } = visual;
  // A multiplier of 0 counts as 1, like a missing one, and the scale never falls below 0.2.
  const width = spriteWidth(Math.max(0.2, visual.objectScale * (data.objectScaleMultiplier || 1)));
  // Keeps the picture's proportions before the projection: 200 by 300 pixels drawn 100 wide are
  // 150 high, and 75 with a projection scale of 0.5.
  const height = ((width * picture.naturalHeight) / picture.naturalWidth) * visual.objectProjectionScaleY;
  const point = {
    x: x + (data.objectOffsetXPx ?? 0),
    y: topY + visual.objectOffsetY + (data.objectOffsetYPx ?? 0),
  };
  const angle = visual.objectRotationDeg + (data.objectRotationDeg ?? 0);
  const shear = visual.objectProjectionShearY;
  // Shear and rotation both work around the anchor, so the foot of the object stays in place. The
  // depth comes from `y`, not from the raised `topY` that positions the picture.
  writeStyles(element, {
    ...boxStyles({ point, width, height, anchorX, anchorY }),
    'transform-origin': `${anchorX * 100}% ${anchorY * 100}%`,
    transform: angle === 0 && shear === 0 ? 'none' : `rotate(${angle}deg) matrix(1, ${shear}, 0, 1, 0, 0)`,
    'z-index': String(pawnZIndex(y, 3)),
  });
  return element;
}

function wallElement({
  slotId,
  asset,
  depthOffset,
  offsetX,
  offsetY,
  scaleMultiplier,
  ...hex
}: SiegeWallArtPlacement): HTMLElement {
  const { x, y } = hexToPixel(hex);
  // The offsets move the depth too, since the z-index below is taken from this point.
  const point = { x: x + offsetX, y: y + offsetY };
  const side = spriteWidth(asset.scale * scaleMultiplier);
  const element = new Image();
  element.src = asset.assetPath;
  element.dataset.siegeBoundarySlot = slotId;
  writeStyles(element, {
    ...boxStyles({ point, width: side, height: side, anchorX: asset.anchorX, anchorY: asset.anchorY }),
    // the box is a square, whatever the picture's proportions
    'object-fit': 'contain',
    'z-index': String(pawnZIndex(point.y, asset.drawPriority + depthOffset)),
  });
  return element;
}
