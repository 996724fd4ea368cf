import { isBorderSiege } from '../../combat/rules/hex';
import type { CombatState } from '../../combat/types';
import { clamp, smoothstep } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import { readStored, store } from '../../platform/storage';
import type { Point } from '../board/axial';

/** A board point P is drawn at the middle of the board area + (P + pan) × zoom. Changed in place; its readers are the frame loops. */
export interface BattleCamera {
  readonly pan: { x: number; y: number };
  zoom: number;
  /** The player is still changing the zoom: what was drawn at the last one may be stretched meanwhile. */
  isZooming: boolean;
}

const combatZoomStorageKey = 'corvan_combat_zoom';

export const clampCombatZoom = (zoom: number): number =>
  Number.isFinite(zoom) ? clamp(zoom, uiConfig.combatZoomMin, uiConfig.combatZoomMax) : uiConfig.combatZoomDefault;

const storedZoom = (): number | undefined => {
  const stored = readStored(combatZoomStorageKey);
  return stored === null ? undefined : clampCombatZoom(Number.parseFloat(stored));
};

export const saveCombatZoom = (zoom: number): void => store(combatZoomStorageKey, String(clampCombatZoom(zoom)));

/**
 * The default zooms are made for phones. Larger windows begin nearer, so that about as much of the field fills them: with 1.25 at 1080
 * pixels.
 */
const nearnessOf = ({ width, height }: BoardWindow): number =>
  Math.max(1, ((Math.min(width, height) / 1080) * 1.25) / uiConfig.combatZoomDefault);

type BoardWindow = Readonly<Record<'width' | 'height', number>>;

/** From the second row of the band to the enemies at the start of a battle, in board units. */
const battleWidth = 640;

/**
 * A siege begins zoomed out, whatever zoom the player left the last battle with. Until he has chosen one, a narrow window shows both
 * sides.
 */
export function firstCamera(state: CombatState, window: BoardWindow): BattleCamera {
  const zoom = isBorderSiege(state)
    ? uiConfig.combatSiegeZoomDefault * nearnessOf(window)
    : (storedZoom() ?? Math.min(uiConfig.combatZoomDefault * nearnessOf(window), window.width / battleWidth));
  return { pan: { x: 0, y: 0 }, zoom: clampCombatZoom(zoom), isZooming: false };
}

const smallestZoom = 0.0001;

/** The pan that brings the point under one anchor at the old zoom under the other at the new one. Anchors count from the middle. */
export function zoomAnchoredPan(pan: Point, fromAnchor: Point, toAnchor: Point, oldZoom: number, newZoom: number): Point {
  const from = Math.max(smallestZoom, oldZoom);
  const to = Math.max(smallestZoom, newZoom);
  return {
    x: toAnchor.x / to - (fromAnchor.x / from - pan.x),
    y: toAnchor.y / to - (fromAnchor.y / from - pan.y),
  };
}

/** Frames a siege: the gate at a share of the width that stays free on the right, the fight in the middle of the height. */
export function siegeCameraOffset(
  width: number,
  zoom: number,
  gate: Point,
  targetY: number,
  wallRatio: number,
  occlusionRatio: number,
): Point {
  const boardWidth = Math.max(1, width);
  const gateX = boardWidth * (1 - clamp(occlusionRatio, 0, 0.8)) * clamp(wallRatio, 0, 1);
  return { x: (gateX - boardWidth / 2) / Math.max(smallestZoom, zoom) - gate.x, y: -targetY };
}

/** How far a won battle's board has slid, gently at both ends. */
export function victoryCameraPanOffset(elapsed: number, delay: number, duration: number, distance: number): number {
  if (elapsed <= delay || duration <= 0 || distance === 0) return 0;
  return distance * smoothstep(clamp((elapsed - delay) / duration, 0, 1));
}
