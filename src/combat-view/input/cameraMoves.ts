import { getFootprintCenter, isActiveUnit } from '../../combat/rules/footprint';
import { getSiegeTier } from '../../combat/setup/siegeTiers';
import type { CombatUnit, Hex } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import { hexToPixel, type Point } from '../board/hexGeometry';
import { clampCombatZoom, isBorderSiege, saveCombatZoom, siegeCameraOffset, victoryCameraPanOffset } from './camera';

function lookAt(view: BattleView, pan: Point): void {
  Object.assign(view.camera.pan, pan);
  view.requestRedraw();
}

/** To the middle of what no panel covers. */
function centerCameraOnHex(view: BattleView, hex: Hex): void {
  const { x, y } = hexToPixel(hex);
  const covered = view.elements.dock?.offsetHeight ?? 0;
  lookAt(view, { x: -x, y: -y - covered / 2 / view.camera.zoom });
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
  if (unit) centerCameraOnHex(view, unit.combatPos);
}

/** Opens a siege with the band and the gate both in view. */
export function frameSiege(view: BattleView): void {
  const state = view.store.getState();
  const gate = state.units.find(({ id }) => id === state.siege?.gateUnitId);
  if (!isBorderSiege(state) || !gate) return;
  const leader = state.units.find((unit) => unit.team === 'PLAYER' && isActiveUnit(unit) && !unit.isCombatStructure) ?? gate;
  const between = (from: number, to: number): number => 0.35 * from + 0.65 * to;
  const target = hexToPixel({
    q: between(leader.combatPos.q, gate.combatPos.q),
    r: between(leader.combatPos.r, gate.combatPos.r),
  });
  const { cameraWallTargetRatio, cameraRightOcclusionRatio } = getSiegeTier(state.siege!.tier);
  const width = view.elements.board?.clientWidth || window.innerWidth;
  const middle = hexToPixel(getFootprintCenter(gate));
  const { zoom } = view.camera;
  lookAt(view, siegeCameraOffset(width, zoom, middle, target.y, cameraWallTargetRatio, cameraRightOcclusionRatio));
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
