import { useEffect, type PointerEvent as ReactPointerEvent, type RefObject } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { uiConfig } from '../../data/uiConfig';

/**
 * Things and people are carried by mouse and finger alike. A place that takes them says its name in `data-place`; whoever lifts
 * something decides what letting go there means.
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
  /** The place under the pointer. */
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
  /** In a list that scrolls under the finger, which lifts only what it rests on. */
  readonly inList?: boolean;
  readonly onMove?: (point: Point) => void;
  readonly onDrop: (place: string | null, point: Point) => void;
  /** The system took the pointer away; without an answer nothing was moved. */
  readonly onCancel?: (point: Point) => void;
  /** However it ended. */
  readonly onEnd?: () => void;
}

const restMs = 280;
let isLifting = false;

const pointOf = ({ clientX: x, clientY: y }: { readonly clientX: number; readonly clientY: number }): Point => ({ x, y });

/** For `onPointerDown`. It stays a press until the pointer has moved for good. */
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

/** What was carried has not been pressed as well. */
function swallowClick(): void {
  const swallow = (event: Event) => event.stopPropagation();
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}

/** Keeps the page from scrolling away under what is carried. Browsers ask only listeners that were there before the touch. */
export function useSteadyGround(ground: RefObject<HTMLElement | null>): void {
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
