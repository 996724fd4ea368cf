import { getFootprintCenter } from '../../combat/rules/footprint';
import { hexKey, isBorderSiege } from '../../combat/rules/hex';
import { findSiegeGate } from '../../combat/rules/siegeRam';
import type { CombatState, CombatUnit } from '../../combat/types';
import { clamp } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import { pawnScale, settingsStore, type GameSettings } from '../../platform/settings';
import type { BattleLayout } from '../battleUi';
import { type BoardLand, liftAt } from '../board/cells';
import { hexRadius, hexToPixel, type Point } from '../board/hexGeometry';
import { isBeast } from './pawnLayers';

/** The size of a unit's element, and how far its lower edge lies under the point where the unit stands, both before the zoom. */
export interface PawnBox {
  readonly width: number;
  readonly height: number;
  readonly offsetY: number;
}

const { combatPawnArtScale: artScale, combatPawnArtAnchorYRatio: artAnchor } = uiConfig;
/** How far down these lines of a figure lie on the pawn's canvas, which is 512 units high. */
const canvasLines = { skull: 88, chin: 150, jaw: 192, ground: 302 };
const canvasRing = { width: 146, height: 92 };
/** The same in its magnified picture, as shares of the square that it is laid out in. */
const lineOf = (canvasY: number): number => artAnchor + artScale * (canvasY / 512 - artAnchor);
const groundLine = lineOf(canvasLines.ground);

/** The lower rim of the ring under the feet. Words under a figure begin here. */
export const pawnFoot = (pictureSize: number): number =>
  Math.round(pictureSize * lineOf(canvasLines.ground + canvasRing.height / 2));

/**
 * How far the ring lies inside the square, on each side. Things beside a figure are placed from here; farther out they would seem to be its
 * neighbour's.
 */
export const pawnSide = (pictureSize: number): number =>
  Math.round((pictureSize * (1 - (artScale * canvasRing.width) / 512)) / 2);

const cardHeight = 30;

export const isSiegeMachine = ({ combatRole }: CombatUnit): boolean => combatRole === 'SIEGE_GATE' || combatRole === 'SIEGE_RAM';

/** A gate over several hexes is part of the wall; the board draws it. */
export const isWallGate = ({ combatRole, combatFootprintOffsets = [] }: CombatUnit): boolean =>
  combatRole === 'SIEGE_GATE' && combatFootprintOffsets.length > 1;

/** The side of the square that a figure's picture is laid out in. The fallen keep this size. */
export const pawnPictureSize = (settings: GameSettings = settingsStore.getState()): number =>
  Math.round(uiConfig.combatPawnSimpleSizePx * pawnScale(settings));

/** How large the ring under the feet lies on the board. */
export function figureRing(): { readonly width: number; readonly height: number } {
  const scale = (pawnPictureSize() * artScale) / 512;
  return { width: canvasRing.width * scale, height: canvasRing.height * scale };
}

export function pawnBox(layout: BattleLayout, unit: CombatUnit, settings: GameSettings = settingsStore.getState()): PawnBox {
  if (isWallGate(unit)) {
    const { combatSiegeBorderGateWrapperWidthPx: width, combatSiegeBorderGatePawnHeightPx: height } = uiConfig;
    const above = (uiConfig.combatSiegeBorderGateAnchorTranslateYPercent / 100) * height;
    return { width, height, offsetY: uiConfig.combatSiegeBorderGateAnchorOffsetYPx + height - above };
  }
  if (unit.combatRole === 'SIEGE_GATE') return { width: 220, height: 238, offsetY: uiConfig.combatPawnAnchorYOffsetPx };
  if (unit.combatRole === 'SIEGE_RAM') return { width: 164, height: 144, offsetY: uiConfig.combatPawnAnchorYOffsetPx };
  if (settings.combatUnitDisplayMode === 'card') {
    return { width: Math.max(72, Math.round(84 * layout.compactFontScale)), height: cardHeight, offsetY: cardHeight / 2 };
  }
  const width = pawnPictureSize(settings);
  const height = width + uiConfig.combatPawnRootExtraSimplePx;
  return { width, height, offsetY: height - width * groundLine };
}

/** Where a unit's figure carries texts about it: numbers rise from the head, the block of numbers hangs under the chin. */
export interface Landmarks {
  readonly head: Point;
  readonly block: Point;
}

const landmarksOfMachine: Readonly<Record<string, Landmarks>> = {
  /** Its doors are drawn to the left of the hexes that it stands on. Its hit points are shown on the roof, where they cover no unit. */
  wallGate: { head: { x: -140, y: -90 }, block: { x: -5, y: -195 } },
  SIEGE_GATE: { head: { x: 0, y: -60 }, block: { x: 0, y: 20 } },
  SIEGE_RAM: { head: { x: 0, y: -60 }, block: { x: 0, y: 20 } },
};

/** From the point where the unit stands. */
export function landmarks(unit: CombatUnit, settings: GameSettings = settingsStore.getState()): Landmarks {
  if (isSiegeMachine(unit)) return landmarksOfMachine[isWallGate(unit) ? 'wallGate' : unit.combatRole!]!;
  if (settings.combatUnitDisplayMode === 'card')
    return { head: { x: 0, y: -cardHeight / 2 }, block: { x: 0, y: cardHeight / 2 } };
  const size = pawnPictureSize(settings);
  const at = (canvasY: number): Point => ({ x: 0, y: size * (lineOf(canvasY) - groundLine) });
  return { head: at(canvasLines.skull), block: at(isBeast(unit) ? canvasLines.jaw : canvasLines.chin) };
}

/** Where a unit stands on the board: `y` on top of the land, `groundY` as if it were flat. */
export interface PawnPoint extends Point {
  readonly groundY: number;
}

/** What a figure's magnified picture fills of the board, down to the ring. */
export function pictureBounds({ x, y }: PawnPoint, { width, height, offsetY }: PawnBox) {
  const boxTop = y + offsetY - height;
  const reach = (width * artScale) / 2;
  return {
    left: x - reach,
    right: x + reach,
    top: boxTop + width * artAnchor * (1 - artScale),
    bottom: boxTop + pawnFoot(width),
  };
}

/** The lower on the board, the nearer to the viewer. */
export const pawnZIndex = (groundY: number, offset = 0): number => clamp(Math.floor(groundY) + 1000 + offset, 1, 9999);

const lookThroughGate = 0.42 * hexRadius;

/** Defenders right behind a free-standing gate are drawn a little higher, so that they look over it. */
const standsBehindGate = (state: CombatState, unit: CombatUnit, gate: CombatUnit | undefined): boolean =>
  gate !== undefined &&
  !isBorderSiege(state) &&
  unit.team === 'ENEMY' &&
  !unit.isCombatStructure &&
  unit.combatPos.q === gate.combatPos.q + 1;

export function pawnStand(state: CombatState, unit: CombatUnit, land: BoardLand, gate = findSiegeGate(state)): PawnPoint {
  const { x, y: groundY } = hexToPixel(unit.isCombatStructure ? getFootprintCenter(unit) : unit.combatPos);
  const raise = standsBehindGate(state, unit, gate) ? lookThroughGate : 0;
  return { x, y: groundY - liftAt(land, hexKey(unit.combatPos)) - raise, groundY };
}
