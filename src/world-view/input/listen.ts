/*
 * Connects the map element's pointer and wheel events to one gesture recogniser, which moves the
 * camera and reports taps as orders. It runs until the returned function is called, which ends the
 * store subscription, the listeners and any gesture under way.
 */
import { gameStore } from '../../game/gameStore';
import { onTutorialEvent } from '../../game/tutorialEvents';
import type { MapView } from '../mapView';
import { giveOrder } from '../orders';
import { MapGestures } from './mapGestures';

/** Hands the canvas's touches, mouse and wheel to the map. Returns how to stop. */
export function listenToMap(view: MapView): () => void {
  const { map } = view.elements;
  const gestures = new MapGestures(view.camera, () => map.getBoundingClientRect(), {
    onMove: view.requestRedraw,
    onZoom: () => onTutorialEvent('MAP_PINCH_ZOOM'),
    onTap: (point) => giveOrder(view, point),
  });
  const pointOf = ({ clientX, clientY }: MouseEvent) => ({ x: clientX, y: clientY });
  const listening = new AbortController();
  // One signal removes all the listeners together. They are registered as not passive, because the
  // wheel handler has to prevent scrolling.
  const on = <Type extends keyof HTMLElementEventMap>(type: Type, listener: (event: HTMLElementEventMap[Type]) => void): void =>
    map.addEventListener(type, listener, { signal: listening.signal, passive: false });

  on('pointerdown', (event) => {
    // Secondary mouse buttons start no gesture. For the rest, capturing the pointer lets its moves
    // and release arrive even outside the map.
    if (event.button !== 0) return;
    map.setPointerCapture(event.pointerId);
    gestures.press(event.pointerId, pointOf(event));
  });
  on('pointermove', (event) => gestures.move(event.pointerId, pointOf(event)));
  on('pointerup', (event) => gestures.release(event.pointerId, event.timeStamp));
  on('pointercancel', () => gestures.cancel());
  // without a listener for clicks, browsers give a tap on the map to a button up to 8 px away
  on('click', () => {});
  on('wheel', (event) => {
    event.preventDefault();
    event.stopPropagation();
    gestures.turnWheel(event.deltaY, pointOf(event));
  });
  // A gesture begun in one scene must not carry on in the next, so a change of view cancels it.
  const unsubscribe = gameStore.subscribe((game, before) => {
    if (game.view !== before.view) gestures.cancel();
  });
  return () => {
    unsubscribe();
    listening.abort();
    gestures.cancel();
  };
}
