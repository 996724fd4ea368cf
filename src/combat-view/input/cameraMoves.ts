import { activeUnit } from '../../combat/engine/units';
import { getFootprintCenter, isActiveUnit } from '../../combat/rules/footprint';
import { hexDistance, hexKey } from '../../combat/rules/hex';
import { findSiegeGate } from '../../combat/rules/siegeRam';
import { getSiegeTier } from '../../combat/setup/siegeTiers';
import type { CombatUnit, Hex } from '../../combat/types';
import { clamp, lerp, smoothstep } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import { boardLand, liftAt } from '../board/cells';
import { hexToPixel, type Point } from '../board/hexGeometry';
import { enemiesInSight } from '../selection';
import type { Bounds } from '../units/terrainClipper';
import { clampCombatZoom, saveCombatZoom, siegeCameraOffset, victoryCameraPanOffset } from './camera';
import { freeMiddle, measureFreeBoard, shortestMove } from './freeBoard';

function lookAt(view: BattleView, pan: Point): void {
  Object.assign(view.camera.pan, pan);
  view.requestRedraw();
}

/** The newest slide of each view. Only this one moves it. */
const slides = new WeakMap<BattleView, object>();

/** Slides the view there, and stops as soon as something else moves it. */
function slideTo(view: BattleView, pan: Point, durationMs: number): void {
  const from = { ...view.camera.pan };
  const slide = {};
  slides.set(view, slide);
  let last = from;
  let startedAt: number | undefined;
  const loop = view.frames.join((now) => {
    startedAt ??= now;
    const isLeftAlone = slides.get(view) === slide && isAt(view, last);
    const t = view.isReducedMotion() ? 1 : clamp((now - startedAt) / durationMs, 0, 1);
    const share = smoothstep(t);
    last = { x: lerp(from.x, pan.x, share), y: lerp(from.y, pan.y, share) };
    if (isLeftAlone) lookAt(view, last);
    if (isLeftAlone && t < 1) return true;
    loop.leave();
    return false;
  });
}

const isAt = ({ camera }: BattleView, { x, y }: Point): boolean => camera.pan.x === x && camera.pan.y === y;

/** Where the top of a hex is drawn, in board units. */
function placeOf({ store, ui }: BattleView, hex: Hex): Point {
  const { x, y } = hexToPixel(hex);
  const land = boardLand(store.getState(), ui.getState().viewHeightCap);
  return { x, y: y - liftAt(land, hexKey(hex)) };
}

/** The pan that brings a hex to the middle of what no panel covers. */
function panTo(view: BattleView, hex: Hex): Point {
  const place = placeOf(view, hex);
  const middle = freeMiddle(measureFreeBoard(view.elements));
  return { x: middle.x / view.camera.zoom - place.x, y: middle.y / view.camera.zoom - place.y };
}

/** From hat to ring, in board units from the middle of the hex that it stands on. */
const figure: Bounds = { left: -30, right: 30, top: -95, bottom: 25 };

/** The part of the page that a figure on this hex covers, with so many hexes around it. Counted from the middle of the board area. */
function areaOf(view: BattleView, hex: Hex, around = 0): Bounds {
  const { pan, zoom } = view.camera;
  const { x, y } = placeOf(view, hex);
  // the same number of columns to the side and of rows down
  const more = hexToPixel({ q: around, r: around / 2 });
  return {
    left: (x + pan.x + figure.left - more.x) * zoom,
    right: (x + pan.x + figure.right + more.x) * zoom,
    top: (y + pan.y + figure.top - more.y) * zoom,
    bottom: (y + pan.y + figure.bottom + more.y) * zoom,
  };
}

const isStill = (move: Point | null): boolean => move !== null && move.x === 0 && move.y === 0;

export const isInView = (view: BattleView, hex: Hex): boolean =>
  isStill(shortestMove(measureFreeBoard(view.elements), [areaOf(view, hex)]));

/**
 * Moves the view until no panel covers the figure on a hex, nor as many of the others as fit, in their order. Nothing moves when that is so
 * already. Otherwise some ground around the hex is shown, too, if there is room.
 */
export function bringIntoView(view: BattleView, hex: Hex, others: readonly Hex[] = []): void {
  const { camera } = view;
  const board = measureFreeBoard(view.elements);
  const areas = [areaOf(view, hex)];
  for (const other of others) {
    const area = areaOf(view, other);
    if (shortestMove(board, [...areas, area])) areas.push(area);
  }
  if (isStill(shortestMove(board, areas))) {
    slides.delete(view);
    return;
  }
  const moveWith = (around: number): Point | null => shortestMove(board, [areaOf(view, hex, around), ...areas]);
  const move = moveWith(2) ?? moveWith(1) ?? moveWith(0);
  const pan = move ? { x: camera.pan.x + move.x / camera.zoom, y: camera.pan.y + move.y / camera.zoom } : panTo(view, hex);
  slideTo(view, pan, 300);
}

/** In hexes, about the distance at which open battles begin. In a siege, showing all the defenders would move the view in most turns. */
const fightRange = 10;

/** Brings the active unit into view, and as many of the enemies around it as fit, the nearest first. */
export function showFight(view: BattleView): void {
  const state = view.store.getState();
  const unit = activeUnit(state);
  if (!unit) return;
  const distance = (hex: Hex): number => hexDistance(hex, unit.combatPos);
  const foes = enemiesInSight(state).map(({ combatPos }) => combatPos);
  const nearestFirst = foes.filter((hex) => distance(hex) <= fightRange).sort((a, b) => distance(a) - distance(b));
  bringIntoView(view, unit.combatPos, nearestFirst);
}

/** Keeps the active unit in view while the size of the board changes: call this before, and the returned function after. */
export function holdInView(view: BattleView): () => void {
  const unit = activeUnit(view.store.getState());
  const isHeld = unit && view.elements.size.width > 0 && isInView(view, unit.combatPos);
  return () => isHeld && showFight(view);
}

/** Begins a battle with a look at `aim`, and then shows the active unit. Returns a function that cancels the second step. */
export function lookOver(view: BattleView, aim: Hex): () => void {
  const there = panTo(view, aim);
  lookAt(view, there);
  const timer = setTimeout(() => {
    if (isAt(view, there)) showFight(view);
  }, 800);
  return () => clearTimeout(timer);
}

const zoomSettlesMs = 160;
const settling = new WeakMap<BattleView, ReturnType<typeof setTimeout>>();

/** Every change of the zoom that a player makes comes through here. */
export function changeZoom(view: BattleView, wanted: number): void {
  const { camera } = view;
  const zoom = clampCombatZoom(wanted);
  if (zoom !== camera.zoom) {
    view.reportTutorial('COMBAT_ZOOM');
    camera.zoom = zoom;
    camera.isZooming = true;
    clearTimeout(settling.get(view));
    settling.set(
      view,
      setTimeout(() => settle(view), zoomSettlesMs),
    );
  }
  view.requestRedraw();
}

function settle(view: BattleView): void {
  view.camera.isZooming = false;
  saveCombatZoom(view.camera.zoom);
  view.requestRedraw();
}

export function focusCameraOnUnit(view: BattleView, unit: CombatUnit | undefined): void {
  if (unit) lookAt(view, panTo(view, unit.combatPos));
}

/** A siege opens with the gate and the active unit both in view, or where there is no room for both, with the unit. */
export function openSiege(view: BattleView): void {
  const state = view.store.getState();
  const gate = findSiegeGate(state);
  const men = state.units.filter((unit) => unit.team === 'PLAYER' && isActiveUnit(unit) && !unit.isCombatStructure);
  const man = men.find((unit) => unit === activeUnit(state)) ?? men[0];
  if (!gate || !man) return;
  lookAt(view, siegeFrame(view, gate, man));
  if (!isInView(view, gate.combatPos) || !isInView(view, man.combatPos)) focusCameraOnUnit(view, man);
}

function siegeFrame({ store, camera, elements }: BattleView, gate: CombatUnit, man: CombatUnit): Point {
  const between = (from: number, to: number): number => 0.35 * from + 0.65 * to;
  const target = hexToPixel({
    q: between(man.combatPos.q, gate.combatPos.q),
    r: between(man.combatPos.r, gate.combatPos.r),
  });
  const { cameraWallTargetRatio, cameraRightOcclusionRatio } = getSiegeTier(store.getState().siege!.tier);
  const middle = hexToPixel(getFootprintCenter(gate));
  const { width } = elements.size;
  return siegeCameraOffset(width, camera.zoom, middle, target.y, cameraWallTargetRatio, cameraRightOcclusionRatio);
}

/** Moves the camera slowly over a won field. Returns a function that stops it. */
export function panOverVictory(view: BattleView): () => void {
  const { combatVictoryCameraPanDelayMs: delay, combatVictoryCameraPanDurationMs: duration } = uiConfig;
  const from = view.camera.pan.y;
  const distance = uiConfig.combatVictoryCameraPanDistancePx / Math.max(view.camera.zoom, 0.01);
  const startedAt = performance.now();
  const loop = view.frames.join((now) => {
    const elapsed = now - startedAt;
    lookAt(view, { x: view.camera.pan.x, y: from + victoryCameraPanOffset(elapsed, delay, duration, distance) });
    return elapsed < delay + duration;
  });
  return loop.leave;
}
