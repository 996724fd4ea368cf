import { activeUnit } from '../../combat/engine/units';
import { getUnitFootprintHexes, unitOccupiesHex } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { findSiegeGate, isSiegeGateTransitHex } from '../../combat/rules/siegeRam';
import type { CombatState, CombatUnit, Hex } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { recordFrameSample, recordPerfSample } from '../../platform/performance';
import { type GameSettings, settingsStore } from '../../platform/settings';
import type { BattleLayout } from '../battleUi';
import type { BattleView } from '../battleView';
import type { BattleCamera } from '../input/camera';
import { type BoardLand, boardLand, liftAt } from '../board/cells';
import { hexRadius, hexYScale, pixelToAxial } from '../board/hexGeometry';
import { exploredHexes, visibleHexes } from '../selection';
import { landClipper } from './landClipper';
import { createLandOverlays } from './landOverlays';
import { landmarks, pawnBox, type PawnBox, pictureBounds, type PawnPoint, pawnStand, pawnZIndex } from './pawnBox';
import { type PawnPlace, reprojectPawnMotion, stepPawnMotion } from './pawnMotion';
import { noClip } from './terrainClipper';
import { type Styles, writeStyles } from './writeStyles';

/**
 * When rows of hexes are nearer together on the screen than this many rem, a unit's numbers get one line instead of two: the second would
 * cover the faces of those in front.
 */
const nearRows = 2.45;
const rowHeight = Math.sqrt(3) * hexRadius * hexYScale;

type WindowSize = Pick<DOMRect, 'width' | 'height'>;

export interface UnitLayerElements {
  /** As large as the board's window. */
  readonly layer: HTMLElement;
  /** Carries the camera: what lies in it lies in board units, so that moving the view writes one style. */
  readonly camera: HTMLElement;
  /** For those pieces of the land that stand before a unit. */
  readonly land: HTMLElement;
  /**
   * Carries the camera for the blocks of numbers, which lie above all figures. It is 1rem wide, so that the loop knows how large letters
   * are.
   */
  readonly blocks: HTMLElement;
}

/** What one frame needs to know. */
interface Scene {
  readonly now: number;
  readonly state: CombatState;
  readonly basis: Basis;
  readonly hoveredHex: Hex | null;
  readonly visible: ReadonlySet<string>;
  readonly active: CombatUnit | undefined;
  readonly isInView: (point: PawnPoint, box: PawnBox) => boolean;
  readonly isStillStanding: (unitId: string) => boolean;
}

/** What decides where a unit stands and how it looks there; the very same record for as long as nothing in it changes. */
interface Basis {
  readonly land: BoardLand;
  readonly explored: ReadonlySet<string>;
  readonly gate: CombatUnit | undefined;
  readonly layout: BattleLayout;
  readonly settings: GameSettings;
}

/** Where a unit stands, or walks to. */
interface Stand {
  readonly unit: CombatUnit;
  readonly basis: Basis;
  readonly key: string;
  readonly target: PawnPoint;
  readonly box: PawnBox;
}

/** How a unit was last drawn: the very same record while it stands still, so that nothing has to be written again. */
interface Pawn {
  readonly element: HTMLElement | undefined;
  /** Its numbers, where they are shown. */
  readonly block: HTMLElement | undefined;
  readonly stand: Stand;
  readonly isShown: boolean;
  readonly place: PawnPlace;
  /** Brings it in front of others that are as near to the viewer. */
  readonly depth: number;
  readonly clip: string;
  /** It walks through the broken gate, where units are hidden. */
  readonly isInGateway: boolean;
  /** The hexes that it is seen on. */
  readonly hexes: readonly Hex[];
}

/**
 * Places the units on the board, and makes the land in front of them half transparent. Sleeps while nothing moves. Returns a function that
 * ends it.
 */
export function startPawnLoop(view: BattleView, elements: UnitLayerElements): () => void {
  const pawns = new Map<string, Pawn>();
  const updateLand = createLandOverlays(view, elements.land);
  let basis: Basis | undefined;
  let size: WindowSize = { width: 0, height: 0 };
  let remWidth = 0;
  let lastFrameAt: number | undefined;

  const loop = view.frames.join((now) => {
    const startedAt = performance.now();
    const scene = lookAround(view, size, now, basis);
    const { state, visible } = scene;
    basis = scene.basis;
    const { pan, zoom } = view.camera;
    const transform = `scale(${zoom}) translate(${pan.x}px, ${pan.y}px)`;
    writeStyles(elements.camera, { transform });
    writeStyles(elements.blocks, { transform, '--zoom': String(zoom) });
    elements.blocks.toggleAttribute('data-far', zoom * rowHeight < nearRows * remWidth);

    const held = view.presentation.heldUnits.getState();
    for (const settled of state.units) {
      const unit = held.get(settled.id) ?? settled;
      const before = pawns.get(unit.id);
      const pawn = step(scene, unit, view.elements, before);
      if (pawn === before) continue;
      pawns.set(unit.id, pawn);
      if (pawn.element) writeStyles(pawn.element, stylesOf(pawn));
      if (pawn.block) writeStyles(pawn.block, blockStylesOf(pawn));
    }
    const shown = [...pawns.values()].filter(({ isShown }) => isShown);
    const isFading = updateLand({ now, state, ...basis, occupied: shown.flatMap(({ hexes }) => hexes) });
    const goesOn = isFading || shown.some(({ place }) => place.way);

    const detail = { unitCount: state.units.length, visibleSetSize: visible.size, zoom };
    if (lastFrameAt !== undefined) recordFrameSample('combat.domSync.frameGap', startedAt - lastFrameAt, detail);
    recordPerfSample({
      metric: 'combat.domSync.work',
      durationMs: performance.now() - startedAt,
      detail: {
        ...detail,
        mountedUnitCount: view.elements.units.size,
        visibleUnitCount: shown.length,
        shownTerrainObjectOverlayCount: view.liftedObjects.size,
      },
    });
    lastFrameAt = goesOn ? startedAt : undefined;
    return goesOn;
  });

  // the observer reports the sizes; reading them in a frame would make the page lay itself out once more
  const observer = new ResizeObserver((entries) => {
    for (const { target, contentRect } of entries) {
      if (target === elements.layer) size = contentRect;
      else remWidth = contentRect.width;
    }
    loop.wake();
  });
  observer.observe(elements.layer);
  observer.observe(elements.blocks);
  const unsubscribes = [view.store.subscribe(loop.wake), view.ui.subscribe(loop.wake), settingsStore.subscribe(loop.wake)];
  return () => {
    observer.disconnect();
    for (const unsubscribe of unsubscribes) unsubscribe();
    loop.leave();
  };
}

function lookAround(view: BattleView, size: WindowSize, now: number, before: Basis | undefined): Scene {
  const state = view.store.getState();
  const { layout, viewHeightCap, hoveredHex } = view.ui.getState();
  const basis: Basis = {
    land: boardLand(state, viewHeightCap),
    explored: exploredHexes(state),
    gate: findSiegeGate(state),
    layout,
    settings: settingsStore.getState(),
  };
  return {
    now,
    state,
    basis: before && isSameBasis(before, basis) ? before : basis,
    hoveredHex,
    visible: visibleHexes(state),
    active: activeUnit(state),
    isInView: viewTest(view.camera, size),
    isStillStanding: view.presentation.isStillStanding,
  };
}

const isSameBasis = (a: Basis, b: Basis): boolean => (Object.keys(a) as (keyof Basis)[]).every((name) => a[name] === b[name]);

/** Tells whether a unit's element lies in the window or near it. A window without a size shows everything. */
function viewTest({ pan, zoom }: BattleCamera, { width, height }: WindowSize): Scene['isInView'] {
  if (width <= 0 || height <= 0) return () => true;
  const reachX = (width / 2 + uiConfig.combatUnitViewportOverscanPx) / zoom;
  const reachY = (height / 2 + uiConfig.combatUnitViewportOverscanPx) / zoom;
  return ({ x, y }, box) => {
    const bottom = y + pan.y + box.offsetY;
    return Math.abs(x + pan.x) < reachX + box.width / 2 && bottom > -reachY && bottom - box.height < reachY;
  };
}

function standOf({ state, basis }: Scene, unit: CombatUnit, before: Stand | undefined): Stand {
  if (before?.unit === unit && before.basis === basis) return before;
  const { land, gate, layout, settings } = basis;
  return {
    unit,
    basis,
    key: hexKey(unit.combatPos),
    target: pawnStand(state, unit, land, gate),
    box: pawnBox(layout, unit, settings),
  };
}

/** Units out of sight don't walk: when they show again, they are at their target. */
function step(scene: Scene, unit: CombatUnit, { units, blocks }: BattleView['elements'], before: Pawn | undefined): Pawn {
  const element = units.get(unit.id);
  const block = blocks.get(unit.id);
  const stand = standOf(scene, unit, before?.stand);
  const { target, box } = stand;
  const from = before ? placeOnLand(before, scene.basis.land) : target;
  const isShown = isOnBoard(scene, unit) && isSeen(scene, stand) && (scene.isInView(target, box) || scene.isInView(from, box));
  const place = isShown ? stepPawnMotion(from, target, scene.now) : target;
  const isHovered = scene.hoveredHex !== null && unitOccupiesHex(unit, scene.hoveredHex);
  const depth = unit.id === scene.active?.id ? 2 : isHovered ? 1 : 0;
  const isSame = before?.stand === stand && before.isShown === isShown && before.place === place && before.depth === depth;
  if (isSame && before.element === element && before.block === block) return before;

  const under = hexUnder(place);
  const isInGateway = !unit.isCombatStructure && isSiegeGateTransitHex(scene.state, under);
  return {
    element,
    block,
    stand,
    isShown,
    place,
    depth,
    clip: isShown ? clipOf(stand, place) : noClip,
    isInGateway,
    hexes: isInGateway || unit.isCombatStructure ? [] : getUnitFootprintHexes({ ...unit, combatPos: under }),
  };
}

/** A breached gate stays where it stood; all others leave the board when the blow that fells them has landed. */
const isOnBoard = ({ isStillStanding }: Scene, { id, isDead, hasEscaped, combatRole }: CombatUnit): boolean =>
  !hasEscaped && (!isDead || combatRole === 'SIEGE_GATE' || isStillStanding(id));

const isSeen = ({ visible }: Scene, { unit, key, basis }: Stand): boolean =>
  (unit.team !== 'ENEMY' || visible.has(key)) && !basis.land.byKey.get(key)?.isCutAway;

/** A clip path for the part of a pawn that nearer land doesn't cover. */
function clipOf({ unit, basis: { land, explored, settings }, box }: Stand, place: PawnPlace): string {
  if (unit.isCombatStructure || settings.combatUnitDisplayMode === 'card') return noClip;
  return landClipper(land).getClipPath(place, box, pictureBounds(place, box), explored);
}

/** When the player changes the view height, land is drawn higher or lower, and units that stand or walk on it move with it. */
function placeOnLand({ place, stand: { basis } }: Pawn, land: BoardLand): PawnPlace {
  const before = basis.land;
  if (before === land || before.grid !== land.grid) return place;
  return reprojectPawnMotion(place, (point) => {
    const key = hexKey(hexUnder(point));
    return point.y + liftAt(before, key) - liftAt(land, key);
  });
}

const hexUnder = ({ x, groundY }: PawnPoint): Hex => pixelToAxial({ x, y: groundY }, hexRadius, hexYScale);

function stylesOf({ isShown, place, depth, clip, isInGateway, stand: { box } }: Pawn): Styles {
  if (!isShown) return { display: 'none' };
  return {
    display: 'block',
    visibility: 'visible',
    width: `${box.width}px`,
    height: `${box.height}px`,
    transform: `translate(${place.x - box.width / 2}px, ${place.y + box.offsetY - box.height}px)`,
    'z-index': String(pawnZIndex(place.groundY, depth)),
    opacity: isInGateway ? '0' : '1',
    'clip-path': clip,
  };
}

function blockStylesOf({ isShown, place, isInGateway, stand: { unit, basis } }: Pawn): Styles {
  if (!isShown || isInGateway) return { display: 'none' };
  const { block } = landmarks(unit, basis.settings);
  return {
    display: 'block',
    visibility: 'visible',
    transform: `translate(${place.x + block.x}px, ${place.y + block.y}px)`,
    'z-index': String(pawnZIndex(place.groundY)),
  };
}
