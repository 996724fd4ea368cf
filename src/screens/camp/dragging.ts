import { useEffect, type PointerEvent as ReactPointerEvent, type RefObject } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { uiConfig } from '../../data/uiConfig';

/*
 * Drags items and members, with the mouse or a finger. Elements on which they can be dropped have a `data-place`, whose value
 * `onDrop` gets.
 */

interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Load {
  readonly kind: 'ITEM' | 'MEMBER' | 'ROSTER';
  readonly id: string;
  readonly name: string;
}

interface Drag extends Point {
  readonly load: Load;
  /** The `data-place` under the pointer. */
  readonly over: string | null;
}

const dragStore = createStore<{ readonly drag: Drag | null }>(() => ({ drag: null }));

export const useDrag = <T>(slice: (drag: Drag | null) => T): T => useStore(dragStore, ({ drag }) => slice(drag));
export const useIsCarried = (id: string): boolean => useDrag((drag) => drag?.load.id === id);
export const useIsDropTarget = (place: string, kind: Load['kind']): boolean =>
  useDrag((drag) => drag?.load.kind === kind && drag.over === place);

const placeAt = ({ x, y }: Point): string | null =>
  document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-place]')?.dataset.place ?? null;

interface Grip {
  readonly load: Load;
  /** The element is in a list that scrolls. A finger must then rest on it for `restMs` before it can be dragged. */
  readonly inList?: boolean;
  readonly onMove?: (point: Point) => void;
  readonly onDrop: (place: string | null, point: Point) => void;
  /** Called when the system interrupts the drag. Without it, an interrupted drag does nothing. */
  readonly onCancel?: (point: Point) => void;
  /** Called when the pointer is up again, whatever came of it. */
  readonly onEnd?: () => void;
}

const restMs = 280;
let isLifting = false;

const pointOf = ({ clientX: x, clientY: y }: { readonly clientX: number; readonly clientY: number }): Point => ({ x, y });

/** To be called on `pointerdown`. It counts as a press, not a drag, until the pointer has moved some pixels. */
export function lift(event: ReactPointerEvent, { load, inList = false, onMove, onDrop, onCancel, onEnd }: Grip): void {
  if (!event.isPrimary || event.button !== 0) return;
  const { pointerId, pointerType } = event;
  const start = pointOf(event);
  const mustRest = inList && pointerType !== 'mouse';
  const listening = new AbortController();
  const { signal } = listening;
  isLifting = !mustRest;
  const resting = mustRest ? setTimeout(() => carry(start), restMs) : undefined;

  const carry = (point: Point): void => {
    isLifting = true;
    dragStore.setState({ drag: { ...point, load, over: placeAt(point) } });
    onMove?.(point);
  };
  const isFar = ({ x, y }: Point): boolean =>
    Math.max(Math.abs(x - start.x), Math.abs(y - start.y)) > uiConfig.rosterReorderTouchThresholdPx;
  const end = (): void => {
    clearTimeout(resting);
    listening.abort();
    isLifting = false;
    dragStore.setState({ drag: null });
    onEnd?.();
  };
  const move = (event: PointerEvent): void => {
    if (event.pointerId !== pointerId) return;
    const point = pointOf(event);
    const isCarried = dragStore.getState().drag !== null;
    if (!isCarried && !isFar(point)) return;
    if (isCarried || !mustRest) carry(point);
    else end();
  };
  const release = (event: PointerEvent): void => {
    if (event.pointerId !== pointerId) return;
    const point = pointOf(event);
    const isCarried = dragStore.getState().drag !== null;
    if (isCarried) {
      swallowClick();
      onDrop(placeAt(point), point);
    }
    end();
  };
  window.addEventListener('pointermove', move, { signal });
  window.addEventListener('pointerup', release, { signal });
  const cancel = (event: PointerEvent): void => {
    if (event.pointerId !== pointerId) return;
    const { drag } = dragStore.getState();
    if (drag) onCancel?.(drag);
    end();
  };
  window.addEventListener('pointercancel', cancel, { signal });
}

/** After a drag the browser sends a click as well, which mustn't count. */
function swallowClick(): void {
  const swallow = (event: Event) => event.stopPropagation();
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}

/** Keeps the page from scrolling during a drag. Only listeners that are there before the touch begins can do that. */
export function useNoScrollWhileDragging(ground: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const hold = (event: Event) => isLifting && event.cancelable && event.preventDefault();
    const element = ground.current!;
    element.addEventListener('touchmove', hold, { passive: false });
    element.addEventListener('contextmenu', hold);
    return () => {
      element.removeEventListener('touchmove', hold);
      element.removeEventListener('contextmenu', hold);
    };
  }, [ground]);
}
