/*
 * Shows the first tip of the game's list as a toast. TipToast picks the tip; Tip places its box,
 * counts its time down, fades it and calls dismissTip. Another tip appears once the store has a
 * new first one.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { dismissTip, type ContextualTip } from '../../game/tips';
import { useGame } from '../../game/useGame';
import { boxOf } from '../../ui/sightsOnPage';
import { keepClear } from '../../ui/keepClear';
import { useViewport } from '../../ui/useViewport';
import { WholeWords } from '../../ui/WholeWords';
import { useIsWindowOpen } from '../../ui/useWindow';
import { sightsOnMap } from './sightsOnMap';
import './world.css';

export default function TipToast() {
  const tip = useGame(({ tips }) => tips[0]);
  // The key gives each tip a Tip of its own. Without it the next would inherit isLeaving from the
  // last and begin to fade at once.
  return tip && <Tip key={tip.id} tip={tip} />;
}

const fadeMs = 400;

/** Disappears at a tap, or by itself. Time during which a dialog covers it doesn't count. */
function Tip({ tip: { text, mouseText, durationMs, position } }: { readonly tip: ContextualTip }) {
  const { isCoarse } = useViewport();
  const [isLeaving, setIsLeaving] = useState(false);
  const box = useRef<HTMLButtonElement>(null);
  // A layout effect, so that the box is placed before the browser paints it. What keepClear
  // returns is the cleanup.
  useLayoutEffect(() => placeTip(box.current!, position), [position]);
  // the dialog of an encounter lies below it
  const isMeeting = useGame(({ pendingEncounter }) => pendingEncounter !== null);
  const isCovered = useIsWindowOpen() && !isMeeting;
  // The count starts afresh whenever a dependency changes: a tip of 5000 ms that is covered after
  // 3000 has the full 5000 again once uncovered.
  useEffect(() => {
    if (isCovered) return undefined;
    // Two stages: the first timer only sets isLeaving, which reruns the effect and starts the
    // second, for the fade.
    const timer = isLeaving ? setTimeout(dismissTip, fadeMs) : setTimeout(() => setIsLeaving(true), durationMs);
    return () => clearTimeout(timer);
  }, [isLeaving, isCovered, durationMs]);
  return (
    <div className="advice" role="status" data-leaving={isLeaving} data-testid="tip-toast">
      <button type="button" ref={box} onClick={() => setIsLeaving(true)}>
        <span className="seal">策</span>
        <WholeWords>{(!isCoarse && mouseText) || text}</WholeWords>
        <small>点击关闭</small>
      </button>
    </div>
  );
}

/** The box is wide and flat, or narrower where it would cover too much. */
const maxWidths = ['min(90vw, 36rem)', '17rem'];

const placeTip = (box: HTMLElement, position: ContextualTip['position']): (() => void) =>
  keepClear(box, {
    maxWidths,
    room: () => boxOf(box.parentElement!),
    sights: sightsOnMap,
    // Centred across the room: a box 300 wide in a room of 1000 begins 350 from its left edge.
    wish: ({ width, height }, room) => ({
      x: room.x + (room.width - width) / 2,
      y: position === 'top' ? room.y : room.y + room.height - height,
    }),
  });
