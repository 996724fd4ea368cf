import { getAttackableHexes } from '../../combat/attack/attackable';
import { isAttackAbility } from '../../combat/engine/services';
import { findUnitAtHex, isActiveUnit } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { appliesTo } from '../../combat/skills/dispatch';
import type { CombatUnit, Hex } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { boardLand } from '../board/cells';
import { drawnHexRadius, hexRadius, hexToPixel, hexYScale, pickRaisedHex, type Point } from '../board/hexGeometry';
import { captureDestinations, reachableHexes, visibleHexes } from '../selection';
import { type FigurePart, figurePartAt } from '../units/figureShape';
import { isWallGate, pawnStand } from '../units/pawnBox';

/** A point of the page, counted from the middle of the board area. */
export function fromMiddle(board: HTMLElement, { x, y }: Point): Point {
  const box = board.getBoundingClientRect();
  return { x: x - box.left - box.width / 2, y: y - box.top - box.height / 2 };
}

/** Something that lies under a point of the page. */
interface Thing {
  readonly part: FigurePart | 'ground';
  readonly hex: Hex;
  /** The unit whose figure it is, or that stands on the ground there. */
  readonly unit: CombatUnit | undefined;
  /** The larger, the nearer to the viewer. */
  readonly groundY: number;
}

/**
 * The hex that the player means by a point of the page. Several things may lie there: it is that of the nearest one on which the skill in
 * hand can be used, else of the nearest one to which the order with this ability applies, else of the nearest one.
 */
export function screenPointToHex(view: BattleView, client: Point, ability = view.ui.getState().selectedAbility): Hex | null {
  const { board } = view.elements;
  if (!board) return null;
  const { zoom, pan } = view.camera;
  const { x, y } = fromMiddle(board, client);
  const things = thingsAt(view, { x: x / zoom - pan.x, y: y / zoom - pan.y });
  const meant = things.filter(takesOrder(view, ability));
  const usable = ability && meant.find(({ hex }) => view.store.ask(appliesTo(ability, hex)));
  // whoever stands before a wall's doors is drawn over them
  const person = things.find(({ unit }) => unit && !isWallGate(unit));
  return (usable ?? meant[0] ?? person ?? things[0])?.hex ?? null;
}

/** From the nearest thing to the ground. Things behind that ground are hidden by it and left out. */
function thingsAt({ store, ui }: BattleView, point: Point): readonly Thing[] {
  const state = store.getState();
  const { layout, viewHeightCap } = ui.getState();
  const land = boardLand(state, viewHeightCap);
  const visible = visibleHexes(state);
  const figures = state.units
    .filter((unit) => isActiveUnit(unit) && (unit.team === 'PLAYER' || visible.has(hexKey(unit.combatPos))))
    .flatMap((unit): Thing[] => {
      const { x, y, groundY } = pawnStand(state, unit, land);
      const part = figurePartAt(unit, { x: point.x - x, y: point.y - y }, layout);
      return part ? [{ part, hex: unit.combatPos, unit, groundY }] : [];
    });
  const hex = pickRaisedHex(land.byKey, point, hexRadius, hexYScale, drawnHexRadius, uiConfig.combatHexPickSearchRadius);
  const ground: Thing = { part: 'ground', hex, unit: findUnitAtHex(state.units, hex), groundY: hexToPixel(hex).y };
  return [...figures, ground]
    .filter((thing) => thing.groundY >= ground.groundY && !land.byKey.get(hexKey(thing.hex))?.isCutAway)
    .sort((a, b) => b.groundY - a.groundY);
}

/** Without an ability, a hex can be walked to, and a unit looked at if the point is on its face. */
function takesOrder({ store, ui }: BattleView, ability: Ability | null): (thing: Thing) => boolean {
  const state = store.getState();
  const { capture } = ui.getState();
  const canWalk = ({ hex }: Thing): boolean => reachableHexes(state).has(hexKey(hex));
  if (!ability) return (thing) => thing.part === 'face' || canWalk(thing);
  const canUse = ({ hex, unit }: Thing): boolean => {
    if (capture) return captureDestinations(state, ui.getState()).has(hexKey(hex));
    if (ability.targetType === 'GROUND') return !unit;
    if (isAttackAbility(ability)) return unit !== undefined && getAttackableHexes(state, ability).has(hexKey(unit.combatPos));
    return unit?.team === (ability.targetType === 'ENEMY' ? 'ENEMY' : 'PLAYER');
  };
  const walksAnyway = settingsStore.getState().combatClickEmptyHexToMoveWhenSkillSelected;
  return (thing) => canUse(thing) || (walksAnyway && canWalk(thing));
}
