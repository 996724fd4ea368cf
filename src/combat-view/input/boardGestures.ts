import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { hexKey, sameHex } from '../../combat/rules/hex';
import { clamp } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import type { Point } from '../board/hexGeometry';
import { reachableHexes } from '../selection';
import { isInsideTouchGuard } from '../TouchGuard';
import { handleBoardClick, handleBoardContextMenu, handleBoardTap } from './boardTap';
import { clampCombatZoom, zoomAnchoredPan } from './camera';
import { changeZoom } from './cameraMoves';
import { fromMiddle, screenPointToHex } from './pointing';

interface Press {
  readonly start: Point;
  /** By the event's own time: a busy page may hear of it late. */
  readonly startedAt: number;
  readonly pan: Point;
  /** The farthest that the pointer has been from where it came down. */
  travelled: number;
  /** False for the finger that is left of a pinch: when it lifts, that is no tap. */
  readonly canTap: boolean;
}

interface Pinch {
  readonly distance: number;
  readonly middle: Point;
  readonly zoom: number;
  readonly pan: Point;
}

const distanceBetween = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y);
const pointOf = ({ clientX, clientY }: MouseEvent): Point => ({ x: clientX, y: clientY });
const { combatMoveHoldCancelDistancePx: slack } = uiConfig;
/** The change of the zoom for each unit of `deltaY`. */
const wheelZoom = 0.0015;

/**
 * Turns what mouse and fingers do on the board into camera moves, hovering, taps and clicks. Returns a function that removes its listeners.
 */
export function attachBoardGestures(view: BattleView, board: HTMLElement): () => void {
  const fingers = new Map<number, Point>();
  let press: Press | null = null;
  let pinch: Pinch | null = null;
  let holdTimer = 0;

  const { ui, camera } = view;
  const isBlocked = (event: Event): boolean => ui.getState().attributeInspectorOpen || isInsideTouchGuard(event.target);

  const beginPress = (start: Point, startedAt: number, canTap: boolean): void => {
    press = { start, startedAt, pan: { ...camera.pan }, travelled: 0, canTap };
  };

  /** Ends the preview of a way. True when there was one: lifting the finger then counts as a tap, however long it was held. */
  const endHold = (): boolean => {
    clearTimeout(holdTimer);
    const wasShown = ui.getState().touchMovePreviewHex !== null;
    if (wasShown) ui.setState({ touchMovePreviewHex: null });
    return wasShown;
  };

  const startHold = (point: Point): void => {
    endHold();
    const state = view.store.getState();
    const hex = screenPointToHex(view, point);
    if (!hex || ui.getState().selectedAbility || !isPlayerTurn(state) || !reachableHexes(state).has(hexKey(hex))) return;
    holdTimer = window.setTimeout(() => {
      if (!pinch && press && press.travelled < slack) ui.setState({ hoveredHex: hex, touchMovePreviewHex: hex });
    }, uiConfig.combatMoveHoldPreviewMs);
  };

  const pan = (current: Press, point: Point): void => {
    camera.pan.x = current.pan.x + (point.x - current.start.x) / camera.zoom;
    camera.pan.y = current.pan.y + (point.y - current.start.y) / camera.zoom;
    view.requestRedraw();
  };

  const twoFingers = (): readonly [Point, Point] | null => {
    const [a, b] = fingers.values();
    return a && b ? [a, b] : null;
  };

  const beginPinch = ([a, b]: readonly [Point, Point]): void => {
    endHold();
    ui.setState({ pendingMoveHex: null });
    press = null;
    pinch = { distance: distanceBetween(a, b), middle: middleOf(a, b), zoom: camera.zoom, pan: { ...camera.pan } };
  };

  const movePinch = ({ distance, middle, zoom, pan }: Pinch, [a, b]: readonly [Point, Point]): void => {
    const next = clampCombatZoom((zoom * distanceBetween(a, b)) / Math.max(1, distance));
    const moved = zoomAnchoredPan(pan, fromMiddle(board, middle), fromMiddle(board, middleOf(a, b)), zoom, next);
    Object.assign(camera.pan, moved);
    changeZoom(view, next);
  };

  const onPointerDown = (event: PointerEvent): void => {
    if (isBlocked(event) || (event.pointerType === 'mouse' && event.button !== 0)) return;
    // the element under the finger may be removed before the finger is lifted
    board.setPointerCapture(event.pointerId);
    const point = pointOf(event);
    fingers.set(event.pointerId, point);
    const pair = twoFingers();
    if (pair) return beginPinch(pair);
    beginPress(point, event.timeStamp, true);
    if (event.pointerType !== 'mouse') startHold(point);
  };

  const onPointerMove = (event: PointerEvent): void => {
    const point = pointOf(event);
    if (!fingers.has(event.pointerId)) {
      if (event.pointerType === 'mouse' && !isBlocked(event)) hover(view, point);
      return;
    }
    fingers.set(event.pointerId, point);
    const pair = twoFingers();
    if (pinch && pair) return movePinch(pinch, pair);
    if (!press) return;
    press.travelled = Math.max(press.travelled, distanceBetween(press.start, point));
    if (press.travelled <= slack) return;
    endHold();
    if (ui.getState().pendingMoveHex) ui.setState({ pendingMoveHex: null });
    pan(press, point);
  };

  const onPointerUp = (event: PointerEvent): void => {
    if (!fingers.delete(event.pointerId)) return;
    const wasHeld = endHold();
    const ended = press;
    press = null;
    if (pinch) {
      pinch = null;
      // the finger that stays goes on as a pan, but two fingers that lift one after the other are no tap
      const [left] = fingers.values();
      if (left) beginPress(left, event.timeStamp, false);
      return;
    }
    if (event.type === 'pointercancel' || !ended?.canTap || ended.travelled > slack || isBlocked(event)) return;
    const isMouse = event.pointerType === 'mouse';
    const isQuick = event.timeStamp - ended.startedAt < uiConfig.combatMoveQuickTapMaxMs;
    if (isMouse && !ui.getState().layout.isMobile) {
      hover(view, ended.start);
      handleBoardClick(view);
    } else if (isMouse || wasHeld || isQuick) handleBoardTap(view, ended.start);
  };

  const onPointerLeave = (event: PointerEvent): void => {
    if (event.pointerType === 'mouse' && !fingers.has(event.pointerId)) ui.setState({ hoveredHex: null });
  };

  /** Keeps the browser from adding a click, which a box that the tap has just opened under the finger would take. */
  const onTouchEnd = (event: TouchEvent): void => {
    if (event.cancelable && !isInsideTouchGuard(event.target)) event.preventDefault();
  };

  const onContextMenu = (event: MouseEvent): void => {
    event.preventDefault();
    // a long press of a finger fires this event, too
    if (isBlocked(event) || ui.getState().layout.isMobile || fingers.size > 0) return;
    const point = pointOf(event);
    // a right click walks, whatever is selected
    hover(view, point, null);
    handleBoardContextMenu(view);
    // and the board goes on showing what a left click would do
    hover(view, point);
  };

  const onWheel = (event: WheelEvent): void => {
    event.preventDefault();
    if (isBlocked(event)) return;
    const limit = 2.5 * uiConfig.combatZoomStep;
    zoomAt(view, board, pointOf(event), camera.zoom + clamp(-event.deltaY * wheelZoom, -limit, limit));
  };

  const handlers: readonly (readonly [string, (event: never) => void])[] = [
    ['pointerdown', onPointerDown],
    ['pointermove', onPointerMove],
    ['pointerup', onPointerUp],
    ['pointercancel', onPointerUp],
    ['pointerleave', onPointerLeave],
    ['touchend', onTouchEnd],
    // without a listener for clicks, the browser takes a finger's tap up to 8 px beside a key for a tap on that key
    ['click', () => undefined],
    ['contextmenu', onContextMenu],
    ['wheel', onWheel],
  ];
  for (const [type, handler] of handlers) board.addEventListener(type, handler as EventListener, { passive: false });
  return () => {
    clearTimeout(holdTimer);
    for (const [type, handler] of handlers) board.removeEventListener(type, handler as EventListener);
  };
}

const middleOf = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

function zoomAt(view: BattleView, board: HTMLElement, point: Point, wanted: number): void {
  const zoom = clampCombatZoom(wanted);
  if (zoom === view.camera.zoom) return;
  const anchor = fromMiddle(board, point);
  Object.assign(view.camera.pan, zoomAnchoredPan(view.camera.pan, anchor, anchor, view.camera.zoom, zoom));
  changeZoom(view, zoom);
}

function hover(view: BattleView, point: Point, ability?: null): void {
  const hex = screenPointToHex(view, point, ability);
  const { hoveredHex } = view.ui.getState();
  const isSame = hex === hoveredHex || (hex !== null && hoveredHex !== null && sameHex(hex, hoveredHex));
  if (!isSame) view.ui.setState({ hoveredHex: hex });
}
