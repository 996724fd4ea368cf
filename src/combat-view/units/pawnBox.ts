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

/** The size of a unit's element, and how far its lower edge lies under the point where the unit stands, both before the zoom. */
export interface PawnBox {
  readonly width: number;
  readonly height: number;
  readonly offsetY: number;
}

const { combatPawnArtScale: artScale, combatPawnArtAnchorYRatio: artAnchor } = uiConfig;
/** The line on which every figure stands: on the 512 units of the pawn's canvas, and in its magnified picture. */
const canvasGroundLine = 302 / 512;
const groundLine = artAnchor + artScale * (canvasGroundLine - artAnchor);

/** The lower rim of the ring under the feet; what belongs to a figure hangs from here. */
const ringFoot = groundLine + (artScale * 46) / 512;
export const pawnFoot = (pictureSize: number): number => Math.round(pictureSize * ringFoot);

const cardHeight = 30;

export const isSiegeMachine = ({ combatRole }: CombatUnit): boolean => combatRole === 'SIEGE_GATE' || combatRole === 'SIEGE_RAM';

/** A gate over several hexes is part of the wall; the board draws it. */
export const isWallGate = ({ combatRole, combatFootprintOffsets = [] }: CombatUnit): boolean =>
  combatRole === 'SIEGE_GATE' && combatFootprintOffsets.length > 1;

/** Figures grow with the letters only so far: larger ones would hide whoever stands in the next row behind them. */
const largestFigureScale = 0.74;

/** The side of the square that a figure's picture is laid out in. The fallen keep this size. */
export const pawnPictureSize = ({ compactFontScale }: BattleLayout, settings: GameSettings = settingsStore.getState()): number =>
  Math.max(
    40,
    Math.round(uiConfig.combatPawnSimpleSizePx * Math.min(compactFontScale, largestFigureScale) * pawnScale(settings)),
  );

/** Room under the picture: for the status panel, or for a word. */
function roomBelow({ compactFontScale, isCompactLandscape }: BattleLayout, showsStatus: boolean): number {
  const icon = isCompactLandscape
    ? uiConfig.combatPawnStatusOverviewIconSizeCompactPx
    : uiConfig.combatPawnStatusOverviewIconSizePx;
  const statusRow = icon + 4 + uiConfig.combatPawnStatusOverviewGapPx;
  const panel = showsStatus ? (isCompactLandscape ? 68 : 76) + statusRow : 0;
  return Math.round(Math.max(uiConfig.combatPawnRootExtraSimplePx, panel) * compactFontScale);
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
  const width = pawnPictureSize(layout, settings);
  const height = width + roomBelow(layout, settings.combatUnitDisplayMode === 'status');
  return { width, height, offsetY: height - width * groundLine };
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
