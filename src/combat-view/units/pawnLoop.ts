import { activeUnit } from '../../combat/engine/units';
import { getUnitFootprintHexes, unitOccupiesHex } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { isSiegeGateTransitHex } from '../../combat/rules/siegeRam';
import type { CombatState, CombatUnit, Hex } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { recordFrameSample, recordPerfSample } from '../../platform/performance';
import { type GameSettings, settingsStore } from '../../platform/settings';
import type { BattleUi } from '../battleUi';
import type { BattleView } from '../battleView';
import { type BoardLand, boardLand, liftAt } from '../board/cells';
import { hexRadius, hexYScale, pixelToAxial } from '../board/hexGeometry';
import { exploredHexes, visibleHexes } from '../selection';
import { landClipper } from './landClipper';
import { createLandOverlays } from './landOverlays';
import { findSiegeGate, pawnBox, type PawnBox, pawnFoot, type PawnPoint, pawnStand, pawnZIndex } from './pawnBox';
import { type PawnPlace, reprojectPawnMotion, stepPawnMotion } from './pawnMotion';
import { clipAll, noClip } from './terrainClipper';
import { type Styles, writeStyles } from './writeStyles';

export interface UnitLayerElements {
  /** Carries the camera: what lies in it lies in board units, so that moving the view writes one style. */
  readonly camera: HTMLElement;
  /** For those pieces of the land that stand before a unit. */
  readonly land: HTMLElement;
}

/** What one frame goes by. */
interface Scene {
  readonly now: number;
  readonly state: CombatState;
  readonly ui: BattleUi;
  readonly settings: GameSettings;
  readonly land: BoardLand;
  readonly visible: ReadonlySet<string>;
  readonly explored: ReadonlySet<string>;
  readonly active: CombatUnit | undefined;
  readonly gate: CombatUnit | undefined;
  readonly isInView: (point: PawnPoint, box: PawnBox) => boolean;
  readonly isStillStanding: (unitId: string) => boolean;
}

/** How a unit was last seen. */
interface Pawn {
  readonly isShown: boolean;
  readonly box: PawnBox;
  readonly place: PawnPlace;
  readonly clip: string;
  readonly land: BoardLand;
  readonly explored: ReadonlySet<string>;
}

/** Places the units on the board, and lets the land before them turn pale. Sleeps while nothing moves. Returns what ends it. */
export function startPawnLoop(view: BattleView, elements: UnitLayerElements): () => void {
  const pawns = new Map<string, Pawn>();
  const updateLand = createLandOverlays(view, elements.land);
  let lastFrameAt: number | undefined;

  const loop = view.frames.join((now) => {
    const startedAt = performance.now();
    const scene = lookAround(view, now);
    const { pan, zoom } = view.camera;
    writeStyles(elements.camera, { transform: `scale(${zoom}) translate(${pan.x}px, ${pan.y}px)` });

    const occupied: Hex[] = [];
    let isMoving = false;
    let visibleUnitCount = 0;
    for (const unit of scene.state.units) {
      const pawn = step(scene, unit, pawns.get(unit.id));
      pawns.set(unit.id, pawn);
      const element = view.elements.units.get(unit.id);
      if (!element) continue;
      if (!pawn.isShown) {
        writeStyles(element, { display: 'none' });
        continue;
      }
      visibleUnitCount += 1;
      isMoving ||= pawn.place.way !== undefined;
      const under = hexUnder(pawn.place);
      const isInGateway = !unit.isCombatStructure && isSiegeGateTransitHex(scene.state, under);
      writeStyles(element, pawnStyles(scene, unit, pawn, isInGateway));
      if (!isInGateway && !unit.isCombatStructure) occupied.push(...getUnitFootprintHexes({ ...unit, combatPos: under }));
    }
    const isFading = updateLand({ ...scene, occupied });

    const detail = { unitCount: scene.state.units.length, visibleUnitCount, visibleSetSize: scene.visible.size, zoom };
    if (lastFrameAt !== undefined) recordFrameSample('combat.domSync.frameGap', startedAt - lastFrameAt, detail);
    recordPerfSample({ metric: 'combat.domSync.work', durationMs: performance.now() - startedAt, detail });
    const goesOn = isMoving || isFading;
    lastFrameAt = goesOn ? startedAt : undefined;
    return goesOn;
  });

  const unsubscribes = [view.store.subscribe(loop.wake), view.ui.subscribe(loop.wake), settingsStore.subscribe(loop.wake)];
  return () => {
    for (const unsubscribe of unsubscribes) unsubscribe();
    loop.leave();
  };
}

function lookAround(view: BattleView, now: number): Scene {
  const state = view.store.getState();
  const ui = view.ui.getState();
  return {
    now,
    state,
    ui,
    settings: settingsStore.getState(),
    land: boardLand(state.terrainGrid, ui.viewHeightCap),
    visible: visibleHexes(state),
    explored: exploredHexes(state),
    active: activeUnit(state),
    gate: findSiegeGate(state),
    isInView: viewTest(view),
    isStillStanding: view.presentation.isStillStanding,
  };
}

/** Tells whether a unit's element lies in the board's window or near it. A board without a size shows everything. */
function viewTest({ camera: { pan, zoom }, elements: { board } }: BattleView): Scene['isInView'] {
  const width = board?.clientWidth ?? 0;
  const height = board?.clientHeight ?? 0;
  if (width <= 0 || height <= 0) return () => true;
  const reachX = (width / 2 + uiConfig.combatUnitViewportOverscanPx) / zoom;
  const reachY = (height / 2 + uiConfig.combatUnitViewportOverscanPx) / zoom;
  return ({ x, y }, box) => {
    const bottom = y + pan.y + box.offsetY;
    return Math.abs(x + pan.x) < reachX + box.width / 2 && bottom > -reachY && bottom - box.height < reachY;
  };
}

/** A breached gate stays where it stood; all others leave the board when the blow that fells them has landed. */
const isOnBoard = ({ isStillStanding }: Scene, { id, isDead, hasEscaped, combatRole }: CombatUnit): boolean =>
  !hasEscaped && (!isDead || combatRole === 'SIEGE_GATE' || isStillStanding(id));

function isSeen({ visible, land }: Scene, { team, combatPos }: CombatUnit): boolean {
  const key = hexKey(combatPos);
  return (team !== 'ENEMY' || visible.has(key)) && !land.byKey.get(key)?.isCutAway;
}

/** Who isn't seen doesn't walk: he is where he went when he is seen again. */
function step(scene: Scene, unit: CombatUnit, before: Pawn | undefined): Pawn {
  const { now, state, ui, settings, land, explored, gate, isInView } = scene;
  const target = pawnStand(state, unit, land, gate);
  const box = pawnBox(ui.layout, unit, settings);
  const from = before && placeOnLand(before, land);
  const isShown =
    isOnBoard(scene, unit) && isSeen(scene, unit) && (isInView(target, box) || (from !== undefined && isInView(from, box)));
  if (!isShown) return { isShown, box, place: target, clip: noClip, land, explored };
  const place = stepPawnMotion(from ?? target, target, now);
  return { isShown, box, place, clip: clipPawn(scene, unit, place, box, before), land, explored };
}

/** What nearer land leaves of a pawn. It covers the figure, never the numbers under it. */
function clipPawn({ settings, land, explored }: Scene, unit: CombatUnit, place: PawnPlace, box: PawnBox, before?: Pawn): string {
  const mode = settings.combatUnitDisplayMode;
  if (unit.isCombatStructure || mode === 'card') return noClip;
  const isSame = before?.isShown && before.place === place && before.land === land && before.explored === explored;
  if (isSame && before.box.width === box.width && before.box.height === box.height) return before.clip;
  const clip = landClipper(land).getClipPath(place, box, uiConfig.combatPawnArtScale, explored);
  if (clip === noClip || mode === 'pawn') return clip;
  const panel = `M0 ${pawnFoot(box.width)} H${box.width} V${2 * box.height} H0 Z`;
  return clip === clipAll ? `path("${panel}")` : clip.replace('path("', `path("${panel} `);
}

/** The land is shown higher or lower than a frame ago, and takes along who stands or walks on it. */
function placeOnLand({ place, land: before }: Pawn, land: BoardLand): PawnPlace {
  if (before === land || before.grid !== land.grid) return place;
  return reprojectPawnMotion(place, (point) => {
    const key = hexKey(hexUnder(point));
    return point.y + liftAt(before, key) - liftAt(land, key);
  });
}

const hexUnder = ({ x, groundY }: PawnPoint): Hex => pixelToAxial({ x, y: groundY }, hexRadius, hexYScale);

function pawnStyles({ active, ui }: Scene, unit: CombatUnit, { place, box, clip }: Pawn, isInGateway: boolean): Styles {
  const isHovered = ui.hoveredHex !== null && unitOccupiesHex(unit, ui.hoveredHex);
  return {
    display: 'block',
    visibility: 'visible',
    width: `${box.width}px`,
    height: `${box.height}px`,
    transform: `translate(${place.x - box.width / 2}px, ${place.y + box.offsetY - box.height}px)`,
    'z-index': String(pawnZIndex(place.groundY, unit === active ? 2 : isHovered ? 1 : 0)),
    opacity: isInGateway ? '0' : '1',
    'clip-path': clip,
  };
}
