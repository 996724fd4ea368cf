import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { isAttackAbility } from '../../combat/engine/services';
import { activeUnit } from '../../combat/engine/units';
import { abilityRange } from '../../combat/rules/abilityCosts';
import { findUnitAtHex, isActiveUnit, unitOccupiesHex } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { isSelfAbility } from '../../combat/skills/dispatch';
import type { Hex } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { type BoardLand, boardLand } from '../board/cells';
import { drawnHexRadius, hexRadius, hexYScale, pickRaisedHex, type Point } from '../board/hexGeometry';
import { showHint } from '../hud/confirmTurnAction';
import { moveActiveUnit, orderAbility } from '../orders';
import { previewAttack } from '../previewAttack';
import { attackTarget, visibleHexes } from '../selection';
import { pawnBox, pawnStand } from '../units/pawnBox';

/** What a click or a tap on the board does. */

/** A point of the page as the board has it, before the camera. */
function toBoardPoint({ camera, elements }: BattleView, client: Point): Point | null {
  const box = elements.board?.getBoundingClientRect();
  if (!box) return null;
  return {
    x: (client.x - box.left - box.width / 2) / camera.zoom - camera.pan.x,
    y: (client.y - box.top - box.height / 2) / camera.zoom - camera.pan.y,
  };
}

export function screenPointToHex(view: BattleView, client: Point): Hex | null {
  const point = toBoardPoint(view, client);
  if (!point) return null;
  const land = boardLand(view.store.getState().terrainGrid, view.ui.getState().viewHeightCap);
  const hex = pickRaisedHex(land.byKey, point, hexRadius, hexYScale, drawnHexRadius, uiConfig.combatHexPickSearchRadius);
  if (land.byKey.get(hexKey(hex))?.isCutAway) return null;
  return aimsAtEnemies(view) ? (enemyFigureAt(view, land, point, hex) ?? hex) : hex;
}

const aimsAtEnemies = ({ ui }: BattleView): boolean => ui.getState().selectedAbility?.targetType === 'ENEMY';

/** A figure is taller than its hex. With a weapon in hand, its head and shoulders mean the enemy, not the empty ground behind him. */
function enemyFigureAt({ store, ui }: BattleView, land: BoardLand, point: Point, hex: Hex): Hex | undefined {
  const state = store.getState();
  const visible = visibleHexes(state);
  if (findUnitAtHex(state.units, hex)) return undefined;
  const figures = state.units.flatMap((unit) => {
    if (unit.team !== 'ENEMY' || !isActiveUnit(unit) || !visible.has(hexKey(unit.combatPos))) return [];
    const { x, y } = pawnStand(state, unit, land);
    const { width, height, offsetY } = pawnBox(ui.getState().layout, unit);
    const isHit = Math.abs(point.x - x) < width * figureHalfWidth && point.y < y && point.y > y + offsetY - height;
    return isHit ? [{ y, hex: unit.combatPos }] : [];
  });
  return figures.sort((a, b) => b.y - a.y)[0]?.hex;
}
/** Of the width of a pawn's element. */
const figureHalfWidth = 0.25;

/** With a mouse one click is enough: what it will do was in view before it. */
export function handleBoardClick(view: BattleView): void {
  const { hoveredHex, selectedAbility, attributeInspectorOpen } = view.ui.getState();
  if (attributeInspectorOpen) return;
  view.ui.setState({ lastTappedHex: hoveredHex });
  if (movesWithAbilityInHand(view, hoveredHex)) moveActiveUnit(view);
  else if (selectedAbility) aimAt(view, hoveredHex);
  else selectOwnUnitAtHex(view, hoveredHex);
}

/** Uses the ability in hand there. Out of reach nothing happens, and the player is told why. */
function aimAt(view: BattleView, hex: Hex | null): void {
  const state = view.store.getState();
  const unit = activeUnit(state);
  const { selectedAbility: ability } = view.ui.getState();
  const enemy = hex && findUnitAtHex(state.units, hex, ({ team }) => team === 'ENEMY');
  const isTooFar = unit && enemy && isAttackAbility(ability) && !previewAttack(state, unit, enemy, ability!).isInRange;
  if (isTooFar)
    showHint(view, { primary: `够不着${enemy.name}`, secondary: `射程 ${abilityRange(unit, ability!).join('-')} 格` });
  orderAbility(view);
}

export function handleBoardContextMenu(view: BattleView): void {
  if (view.ui.getState().attributeInspectorOpen) return;
  view.ui.setState(({ hoveredHex }) => ({ lastTappedHex: hoveredHex, inspectedUnitId: null }));
  moveActiveUnit(view);
}

/** With fingers a first tap shows what a second one does. */
export function handleBoardTap(view: BattleView, client: Point): void {
  if (view.ui.getState().attributeInspectorOpen) return;
  const hex = screenPointToHex(view, client);
  if (!hex) return;
  view.ui.setState({ hoveredHex: hex, lastTappedHex: hex });

  const state = view.store.getState();
  const unit = activeUnit(state);
  if (!unit || !isPlayerTurn(state) || !visibleHexes(state).has(hexKey(hex))) return;
  const { selectedAbility, capture } = view.ui.getState();
  if (selectedAbility?.id === 'XIANGYU_CAPTURE' && capture) return orderAbility(view);

  const target = attackTarget(state, view.ui.getState());
  view.ui.setState({ attackTargetId: null });
  if (target && unitOccupiesHex(target, hex)) return orderAbility(view);
  if (movesWithAbilityInHand(view, hex)) return moveActiveUnit(view);
  if (!selectedAbility) return tapWithFreeHands(view, hex);
  if (isSelfAbility(selectedAbility)) return;

  const enemy = findUnitAtHex(state.units, hex, ({ team }) => team === 'ENEMY');
  const preview = enemy && selectedAbility.id !== 'XIANGYU_CAPTURE' && previewAttack(state, unit, enemy, selectedAbility);
  if (!preview || !preview.isInRange) return aimAt(view, hex);
  if (preview.refusal) view.store.run((battle) => battle.log(preview.refusal!));
  else view.ui.setState({ attackTargetId: enemy.id });
}

function tapWithFreeHands(view: BattleView, hex: Hex): void {
  if (findUnitAtHex(view.store.getState().units, hex)) return selectOwnUnitAtHex(view, hex);
  view.ui.setState({ inspectedUnitId: null });
  moveActiveUnit(view);
}

function selectOwnUnitAtHex(view: BattleView, hex: Hex | null): void {
  const state = view.store.getState();
  if (!hex || !isPlayerTurn(state)) return;
  const unit = findUnitAtHex(state.units, hex, ({ team }) => team === 'PLAYER');
  view.ui.setState({ inspectedUnitId: unit?.id ?? null, ...(unit && { attributeSummaryVisible: false }) });
}

/** A setting of the player's: a free hex is walked to whatever is in hand, which is laid down for it. */
function movesWithAbilityInHand({ store, ui }: BattleView, hex: Hex | null): boolean {
  const state = store.getState();
  const { selectedAbility, capture } = ui.getState();
  const isWanted =
    settingsStore.getState().combatClickEmptyHexToMoveWhenSkillSelected &&
    hex !== null &&
    selectedAbility !== null &&
    selectedAbility.targetType !== 'GROUND' &&
    !capture &&
    isPlayerTurn(state) &&
    visibleHexes(state).has(hexKey(hex)) &&
    !findUnitAtHex(state.units, hex);
  if (isWanted) ui.setState({ selectedAbility: null, attackTargetId: null });
  return isWanted;
}
