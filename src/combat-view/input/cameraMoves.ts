import { activeUnit } from '../../combat/engine/units';
import { getFootprintCenter, isActiveUnit } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { findSiegeGate } from '../../combat/rules/siegeRam';
import { getSiegeTier } from '../../combat/setup/siegeTiers';
import type { CombatUnit, Hex } from '../../combat/types';
import { clamp, lerp, smoothstep } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import { boardLand, liftAt } from '../board/cells';
import { hexRadius, hexToPixel, type Point } from '../board/hexGeometry';
import { clampCombatZoom, saveCombatZoom, siegeCameraOffset, victoryCameraPanOffset } from './camera';

function lookAt(view: BattleView, pan: Point): void {
  Object.assign(view.camera.pan, pan);
  view.requestRedraw();
}

/** Slides there. Whoever moves the board meanwhile keeps it. */
function slideTo(view: BattleView, pan: Point, durationMs: number): void {
  const from = { ...view.camera.pan };
  let last = from;
  let startedAt: number | undefined;
  const loop = view.frames.join((now) => {
    startedAt ??= now;
    const isLeftAlone = isAt(view, last);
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

/**
 * What panels cover of the board's height. A phone held tall has them across its whole width: log and buttons above, the dock below.
 * Held wide, the orders cover the right half of what lies below.
 */
function coveredHeights({ elements, ui }: BattleView): { readonly above: number; readonly below: number } {
  const { dock } = elements;
  if (dock && dock.offsetHeight > 0) return { above: 92, below: dock.offsetHeight };
  if (!ui.getState().layout.isCompactLandscape) return { above: 0, below: 0 };
  const orders = dock?.querySelector<HTMLElement>('.place-skills');
  return { above: 40, below: (orders?.offsetHeight ?? 0) / 2 };
}

/** On top of the land. */
function placeOf({ store, ui }: BattleView, hex: Hex): Point {
  const { x, y } = hexToPixel(hex);
  const land = boardLand(store.getState(), ui.getState().viewHeightCap);
  return { x, y: y - liftAt(land, hexKey(hex)) };
}

/** The pan that brings a hex to the middle of what no panel covers. */
function panTo(view: BattleView, hex: Hex): Point {
  const { x, y } = placeOf(view, hex);
  const { above, below } = coveredHeights(view);
  return { x: -x, y: -y + (above - below) / 2 / view.camera.zoom };
}

/** How far the board would have to move for the hex to have so much free board around it, in board units. */
function missingPan(view: BattleView, hex: Hex, margin: number): Point {
  const { camera, elements } = view;
  const { above, below } = coveredHeights(view);
  const { x, y } = placeOf(view, hex);
  const halfWidth = elements.size.width / 2 / camera.zoom - margin;
  const halfHeight = elements.size.height / 2 / camera.zoom - margin;
  const at = { x: x + camera.pan.x, y: y + camera.pan.y };
  return {
    x: clamp(at.x, -halfWidth, halfWidth) - at.x,
    y: clamp(at.y, -halfHeight + above / camera.zoom, halfHeight - below / camera.zoom) - at.y,
  };
}

export function isInView(view: BattleView, hex: Hex): boolean {
  const { x, y } = missingPan(view, hex, hexRadius);
  return x === 0 && y === 0;
}

/** So that nothing happens where nobody sees it. */
export function bringIntoView(view: BattleView, hex: Hex): void {
  if (isInView(view, hex)) return;
  const { x, y } = missingPan(view, hex, 2.5 * hexRadius);
  slideTo(view, { x: view.camera.pan.x + x, y: view.camera.pan.y + y }, 200);
}

/** For when the window changes: whoever acts stays in the picture, if he was in it. */
export function holdInView(view: BattleView): () => void {
  const unit = activeUnit(view.store.getState());
  if (!unit || view.elements.size.width === 0 || !isInView(view, unit.combatPos)) return () => {};
  return () => bringIntoView(view, unit.combatPos);
}

/** The first look of a battle: what it is about, then whoever may act. Returns what ends it. */
export function lookOver(view: BattleView, aim: Hex, own: Hex): () => void {
  const there = panTo(view, aim);
  lookAt(view, there);
  const timer = setTimeout(() => {
    if (isAt(view, there)) slideTo(view, panTo(view, own), 500);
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

/** A siege opens with the gate and the man on turn both in the picture; where that is too small for both, with the man. */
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

/** The last look over a won field. Returns what stops it. */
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
