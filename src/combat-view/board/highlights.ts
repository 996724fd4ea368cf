/*
 * Decides which marks each visible hex gets and paints them on the ground. `readMarks` first
 * condenses the battle state and the player's selection into one `Marks` object per frame.
 * `drawHighlights` then tests each cell against the `highlights` table and paints the entries that
 * hold, in table order. Entries are independent of each other except for that order, which settles
 * what covers what.
 */
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import { abilityRange } from '../../combat/rules/abilityCosts';
import { hexDistance, hexKey } from '../../combat/rules/hex';
import { getSiegeRamLane } from '../../combat/rules/siegeRam';
import { enemyZocHexes } from '../../combat/rules/zoneOfControl';
import type { CombatState, Hex } from '../../combat/types';
import { remembered } from '../../data/remember';
import { isPassableTerrain } from '../../data/terrainTypes';
import { uiConfig } from '../../data/uiConfig';
import { captureDestinations, movePreview, reachableHexes } from '../selection';
import { behindHills } from './boardArt';
import { type TerrainRenderCell, liftAt } from './cells';
import { fillHex, strokeHex } from './drawCell';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, hexRadius, hexToPixel } from './hexGeometry';
import { objectVisual } from './objects';

/* Marks on the ground: where the active unit can go and strike, what is impassable, which hexes an enemy threatens. */

/** What decides in one frame which marks a cell gets. */
interface Marks {
  readonly frame: BoardFrame;
  readonly reachable: ReadonlySet<string>;
  /**
   * In walking order, which the footprints need to find the hex before each step; `pathKeys` holds
   * the same hexes for quick lookups.
   */
  readonly path: readonly Hex[];
  readonly pathKeys: ReadonlySet<string>;
  readonly showsFootprints: boolean;
  readonly ramLane: ReadonlySet<string>;
  readonly landings: ReadonlySet<string>;
  /** In hexes, of the selected ability. */
  readonly attackRange: readonly [number, number] | null;
  readonly zone: ReadonlySet<string>;
  readonly hoveredKey: string | null;
}

/**
 * Stands in wherever a mark doesn't apply, so that the table can call `has` without checking for
 * null.
 */
const nowhere: ReadonlySet<string> = new Set();
const ramLane = remembered((state: CombatState): ReadonlySet<string> => (state.siege ? getSiegeRamLane(state) : nowhere));
/** On the player's turn, the hexes in which enemies threaten the active unit: leaving one provokes a free attack. */
const enemyZone = remembered((state: CombatState): ReadonlySet<string> => {
  const unit = activeUnit(state);
  return unit && isPlayerTurn(state) ? enemyZocHexes(unit.team, state, unit) : nowhere;
});

function readMarks(frame: BoardFrame): Marks {
  const { state, ui, activeUnit: unit } = frame;
  const { selectedAbility, capture } = ui;
  // While an ability is selected, neither the reachable hexes nor the hovered hex are marked.
  const isFree = selectedAbility === null;
  const path = movePreview(state, ui)?.path ?? [];
  // A range is shown only for an ability aimed at enemies, on the player's turn and with no
  // capture under way. As `unit` is part of the condition, a range that isn't null implies an
  // active unit.
  const aims = frame.isPlayerTurn && unit && selectedAbility?.targetType === 'ENEMY' && !capture;
  return {
    frame,
    reachable: isFree ? reachableHexes(state) : nowhere,
    path,
    pathKeys: new Set(path.map(hexKey)),
    showsFootprints: ui.pendingMoveHex !== null || ui.touchMovePreviewHex !== null,
    ramLane: ramLane(state),
    landings: captureDestinations(state, ui),
    attackRange: aims ? abilityRange(unit, selectedAbility) : null,
    zone: enemyZone(state),
    hoveredKey: isFree && ui.hoveredHex ? hexKey(ui.hoveredHex) : null,
  };
}

interface Highlight {
  readonly holds: (cell: TerrainRenderCell, marks: Marks) => boolean;
  readonly draw: (context: BoardContext, cell: TerrainRenderCell, marks: Marks) => void;
}

interface Look {
  /** How much smaller than the hex. */
  readonly inset: number;
  readonly fill?: string;
  readonly stroke?: string;
  readonly width?: number;
}

/**
 * Turns a look into a draw function. It runs once per table entry, when the module loads, so the
 * configured colours and widths are fixed from then on. A look without fill or stroke skips that
 * part.
 */
const painted =
  ({ inset, fill, stroke, width = 1 }: Look): Highlight['draw'] =>
  (context, cell) => {
    if (fill) fillHex(context, cell, R - inset, fill);
    if (stroke) strokeHex(context, cell, R - inset, stroke, width);
  };

/**
 * An alpha of 0 gives undefined rather than an invisible colour, so `painted` leaves out the call
 * altogether. Setting an alpha to 0 in the configuration thus switches that part of a mark off.
 */
const rgba = (rgb: string, alpha: number): string | undefined => (alpha > 0 ? `rgba(${rgb}, ${alpha})` : undefined);

const reachableLook = {
  inset: 2,
  fill: rgba(uiConfig.combatReachableMoveOverlayFillRgb, uiConfig.combatReachableMoveOverlayFillAlpha),
  stroke: rgba(uiConfig.combatReachableMoveOverlayStrokeRgb, uiConfig.combatReachableMoveOverlayStrokeAlpha),
  width: uiConfig.combatReachableMoveOverlayStrokeWidthPx,
};

/**
 * Both conditions count: a `CITY_WALL` object on passable terrain is no wall here, and can still
 * be marked as threatened.
 */
const isWall = ({ data }: TerrainRenderCell): boolean => data.objectType === 'CITY_WALL' && !isPassableTerrain(data.type);

/**
 * Both ends belong to the range: with [2, 4], distances 2 and 4 are marked, 1 and 5 aren't. The
 * active unit can be read without a check because `readMarks` sets a range only when there is one.
 */
function isInAttackRange({ q, r }: TerrainRenderCell, { attackRange, frame }: Marks): boolean {
  if (!attackRange) return false;
  const distance = hexDistance(frame.activeUnit!.combatPos, { q, r });
  return distance >= attackRange[0] && distance <= attackRange[1];
}

/** Drawn in this order, so that later ones lie on top. */
const highlights: readonly Highlight[] = [
  { holds: ({ key }, { reachable }) => reachable.has(key), draw: painted(reachableLook) },
  {
    holds: ({ key }, { pathKeys }) => pathKeys.has(key),
    draw: painted({
      inset: 6,
      fill: rgba(uiConfig.combatMovePathOverlayFillRgb, uiConfig.combatMovePathOverlayFillAlpha),
      stroke: rgba(uiConfig.combatMovePathOverlayStrokeRgb, uiConfig.combatMovePathOverlayStrokeAlpha),
      width: uiConfig.combatMovePathOverlayStrokeWidthPx,
    }),
  },
  {
    holds: ({ key }, marks) => marks.ramLane.has(key),
    draw: painted({
      inset: 3,
      fill: rgba(uiConfig.combatSiegeRamLaneOverlayRgb, uiConfig.combatSiegeRamLaneOverlayFillAlpha),
      stroke: rgba(uiConfig.combatSiegeRamLaneOverlayRgb, uiConfig.combatSiegeRamLaneOverlayStrokeAlpha),
      width: uiConfig.combatSiegeRamLaneOverlayStrokeWidthPx,
    }),
  },
  {
    // An object without a known look hides nothing, so its impassable hex gets the cross.
    holds: (cell) =>
      showsImpassableMarker(
        isPassableTerrain(cell.data.type),
        isWall(cell),
        objectVisual(cell.data)?.hideImpassableMarker ?? false,
      ),
    draw: drawImpassableCross,
  },
  {
    // The same look as a reachable hex, with a stroke one unit wider to tell it apart.
    holds: ({ key }, { landings }) => landings.has(key),
    draw: painted({ ...reachableLook, width: reachableLook.width + 1 }),
  },
  {
    // Must come just before the coloured range: this black stroke is wider by the extra width and
    // shows as a rim around the coloured one. An extra width of 2 leaves 1 on each side.
    holds: (cell, marks) => uiConfig.combatAttackRangeOverlayUnderlayAlpha > 0 && isInAttackRange(cell, marks),
    draw: painted({
      inset: 2,
      stroke: rgba('0, 0, 0', uiConfig.combatAttackRangeOverlayUnderlayAlpha),
      width: uiConfig.combatAttackRangeOverlayStrokeWidthPx + uiConfig.combatAttackRangeOverlayUnderlayExtraWidthPx,
    }),
  },
  {
    holds: isInAttackRange,
    draw: painted({
      inset: 2,
      fill: rgba(uiConfig.combatAttackRangeOverlayFillRgb, uiConfig.combatAttackRangeOverlayFillAlpha),
      stroke: rgba(uiConfig.combatAttackRangeOverlayStrokeRgb, uiConfig.combatAttackRangeOverlayStrokeAlpha),
      width: uiConfig.combatAttackRangeOverlayStrokeWidthPx,
    }),
  },
  {
    holds: (cell, { zone }) => zone.has(cell.key) && !isWall(cell),
    draw: painted({ inset: 4, fill: 'rgba(249, 115, 22, 0.08)', stroke: 'rgba(249, 115, 22, 0.6)', width: 1.5 }),
  },
  {
    // the active unit's own hex, as a warning that leaving it provokes a free attack
    holds: ({ key }, { zone, frame }) => zone.has(key) && hexKey(frame.activeUnit!.combatPos) === key,
    draw: (context, cell) => {
      // The dash pattern stays on the context until it is changed. Without the reset after the
      // stroke, marks drawn later on this cell, such as the hovered outline, would be dashed too.
      context.setLineDash([4, 4]);
      strokeHex(context, cell, R, 'rgba(239, 68, 68, 0.9)', 2);
      context.setLineDash([]);
    },
  },
  {
    // With nothing hovered the key is null, which equals no cell's key.
    holds: ({ key }, { hoveredKey }) => key === hoveredKey,
    draw: painted({
      inset: 2,
      stroke: rgba('255, 255, 255', uiConfig.combatTerrainGridLightAlpha),
      width: uiConfig.combatTerrainGridLineWidthPx,
    }),
  },
  { holds: ({ key }, { showsFootprints, pathKeys }) => showsFootprints && pathKeys.has(key), draw: drawFootprint },
];

/** The marks of all cells in sight. */
export function drawHighlights(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): void {
  // Read once for the whole frame, since the path and the sets are the same for every cell.
  const marks = readMarks(frame);
  for (const cell of cells) {
    if (!frame.visible.has(cell.key) || cell.isCutAway) continue;
    // Filtering first spares cells without marks the `behindHills` call, and lets all marks of one
    // cell share a single call.
    const shown = highlights.filter(({ holds }) => holds(cell, marks));
    if (shown.length === 0) continue;
    behindHills(context, cell, frame.land, () => {
      for (const { draw } of shown) draw(context, cell, marks);
    });
  }
}

/** City walls and objects that are plainly impassable need no cross. */
const showsImpassableMarker = (isPassable: boolean, isCityWall: boolean, visualHidesMarker: boolean): boolean =>
  !isPassable && !isCityWall && !visualHidesMarker;

function drawImpassableCross(context: BoardContext, cell: TerrainRenderCell): void {
  const { x, topY } = cell;
  // Both diagonals start from the raised top, not from the ground position, so the cross stays on
  // the hex at any height.
  const arm = 0.35 * R;
  fillHex(context, cell, R - 2, 'rgba(0,0,0,0.15)');
  context.setLineDash([3, 3]);
  context.strokeStyle = 'rgba(200,60,60,0.35)';
  context.lineWidth = 1.5;
  context.beginPath();
  context.moveTo(x - arm, topY - arm);
  context.lineTo(x + arm, topY + arm);
  context.moveTo(x + arm, topY - arm);
  context.lineTo(x - arm, topY + arm);
  context.stroke();
  context.setLineDash([]);
}

/** A footprint for each hex of the path, pointing the way the unit goes. */
function drawFootprint(context: BoardContext, cell: TerrainRenderCell, { frame, path }: Marks): void {
  const picture = frame.view.pictures.get(uiConfig.combatMoveFootprintAssetPath);
  if (!picture || !frame.activeUnit) return;
  const step = path.findIndex((hex) => hexKey(hex) === cell.key);
  // For the first hex of the path `path[-1]` is undefined, so the direction is taken from where
  // the unit stands.
  const previous = path[step - 1] ?? frame.activeUnit.combatPos;
  const from = hexToPixel(previous);
  // Lifted like the cell it leads to. With flat positions a step up or down a hill would point in
  // a direction other than the one seen on the board.
  const fromY = from.y - liftAt(frame.land, hexKey(previous));
  const size = hexRadius * uiConfig.combatMoveFootprintMarkerSizeRatio;
  context.save();
  context.globalAlpha = uiConfig.combatMoveFootprintMarkerAlpha;
  context.translate(cell.x, cell.topY + hexRadius * 0.04);
  // `atan2` gives 0 for a step to the right, while the picture is taken to point up, hence the
  // extra quarter turn. A step straight down gives 90° + 90° = 180°, the picture upside down. The
  // rotation must follow the translation so that it turns around the footprint's own centre.
  context.rotate(Math.atan2(cell.topY - fromY, cell.x - from.x) + Math.PI / 2);
  context.drawImage(picture, -size / 2, -size / 2, size, size);
  context.restore();
}
