import { getAttackableHexes } from '../../combat/attack/attackable';
import { isAttackAbility } from '../../combat/engine/services';
import { findUnitAtHex, isActiveUnit, unitOccupiesHex } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import type { CombatState, CombatUnit, Hex } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { type BoardLand, boardLand } from '../board/cells';
import { drawnHexRadius, hexRadius, hexYScale, pickRaisedHex, type Point } from '../board/hexGeometry';
import { reachableHexes, visibleHexes } from '../selection';
import { isOnFace, isOnFigure } from '../units/figureShape';
import { type PawnPoint, pawnStand } from '../units/pawnBox';

/** A point of the page as the board has it, before the camera. */
function toBoardPoint({ camera, elements }: BattleView, client: Point): Point | null {
  const box = elements.board?.getBoundingClientRect();
  if (!box) return null;
  return {
    x: (client.x - box.left - box.width / 2) / camera.zoom - camera.pan.x,
    y: (client.y - box.top - box.height / 2) / camera.zoom - camera.pan.y,
  };
}

/** What the player means with a point of the page: a figure before the ground behind it, unless he is asked for free ground. */
export function screenPointToHex(view: BattleView, client: Point): Hex | null {
  const point = toBoardPoint(view, client);
  if (!point) return null;
  const state = view.store.getState();
  const land = boardLand(state, view.ui.getState().viewHeightCap);
  const hex = pickRaisedHex(land.byKey, point, hexRadius, hexYScale, drawnHexRadius, uiConfig.combatHexPickSearchRadius);
  const unit = wantsGround(view, hex) ? undefined : unitAt(view, land, point, hex);
  const meant = unit && !unitOccupiesHex(unit, hex) ? unit.combatPos : hex;
  return land.byKey.get(hexKey(meant))?.isCutAway ? null : meant;
}

function wantsGround({ store, ui }: BattleView, hex: Hex): boolean {
  const { selectedAbility, capture } = ui.getState();
  const walksAnyway = settingsStore.getState().combatClickEmptyHexToMoveWhenSkillSelected;
  const isFree = !findUnitAtHex(store.getState().units, hex);
  return capture !== null || selectedAbility?.targetType === 'GROUND' || (selectedAbility !== null && walksAnyway && isFree);
}

/** Room for a hat or a weapon, in board units. */
const besideFigure = 10;

/** One's own ram is wider than a hex and would hide the one behind it, which may be the way to the gate. */
const hidesGround = ({ combatRole, team }: CombatUnit): boolean => combatRole === 'SIEGE_RAM' && team === 'PLAYER';

/** The nearest figure there; if the ability in hand can't reach it, whoever it can: he on the hex, or one before them. */
function unitAt({ store, ui }: BattleView, land: BoardLand, point: Point, hex: Hex): CombatUnit | undefined {
  const state = store.getState();
  const { layout, selectedAbility } = ui.getState();
  const visible = visibleHexes(state);
  const ground = land.byKey.get(hexKey(hex));
  const isBehindIt = (stand: PawnPoint): boolean =>
    ground !== undefined && ground.y > stand.groundY && ground.y - ground.topY > stand.groundY - stand.y;
  const near = state.units
    .filter((unit) => isActiveUnit(unit) && !hidesGround(unit) && (unit.team === 'PLAYER' || visible.has(hexKey(unit.combatPos))))
    .map((unit) => ({ unit, stand: pawnStand(state, unit, land) }))
    .filter(({ unit, stand }) => !isBehindIt(stand) && isOnFigure(unit, fromStand(point, stand), layout, besideFigure))
    .sort((a, b) => b.stand.groundY - a.stand.groundY);
  const seen = near.find(({ unit, stand }) => isOnFigure(unit, fromStand(point, stand), layout))?.unit;
  const onHex = findUnitAtHex(state.units, hex);
  const meant = seen ?? onHex;
  if (!meant) return undefined;
  if (!selectedAbility) {
    // somebody's chest lies over the middle of the hex behind him: where one could walk, only his face is he
    const isWay = reachableHexes(state).has(hexKey(hex));
    return isWay && !isOnFace(meant, fromStand(point, pawnStand(state, meant, land)), layout) ? undefined : meant;
  }
  const { groundY } = pawnStand(state, meant, land);
  const before = near.filter(({ stand }) => stand.groundY > groundY).map(({ unit }) => unit);
  return [meant, onHex, ...before].find((unit) => unit && isTarget(state, selectedAbility, unit)) ?? meant;
}

const fromStand = ({ x, y }: Point, stand: Point): Point => ({ x: x - stand.x, y: y - stand.y });

const isTarget = (state: CombatState, ability: Ability, unit: CombatUnit): boolean =>
  isAttackAbility(ability)
    ? getAttackableHexes(state, ability).has(hexKey(unit.combatPos))
    : (ability.targetType === 'ENEMY') === (unit.team === 'ENEMY');
