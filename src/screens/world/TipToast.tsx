import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { dismissTip, type ContextualTip } from '../../game/tips';
import { useGame } from '../../game/useGame';
import { boxOf, keepClear } from '../../ui/keepClear';
import type { Box } from '../../ui/clearPlace';
import { useIsWindowOpen } from '../../ui/useWindow';
import './world.css';

export default function TipToast() {
  const tip = useGame(({ tips }) => tips[0]);
  return tip && <Tip key={tip.id} tip={tip} />;
}

const fadeMs = 400;

/** Goes by itself once it could be read for a while, or at a tap. */
function Tip({ tip: { text, durationMs, position } }: { readonly tip: ContextualTip }) {
  const [isLeaving, setIsLeaving] = useState(false);
  const box = useRef<HTMLButtonElement>(null);
  useLayoutEffect(() => keepOffKeys(box.current!, position), [position]);
  const isCovered = useIsWindowOpen();
  useEffect(() => {
    if (isCovered) return undefined;
    const timer = isLeaving ? setTimeout(dismissTip, fadeMs) : setTimeout(() => setIsLeaving(true), durationMs);
    return () => clearTimeout(timer);
  }, [isLeaving, isCovered, durationMs]);
  return (
    <div className="advice" role="status" data-leaving={isLeaving} data-testid="tip-toast">
      <button type="button" ref={box} onClick={() => setIsLeaving(true)}>
        <span className="seal">策</span>
        <span>{text}</span>
        <small>点击关闭</small>
      </button>
    </div>
  );
}

/** A flat box, or one for narrow places. */
const maxWidths = ['min(90vw, 36rem)', '17rem'];

const bandPx = 80;

/** There the band stands on its map. */
const middleOf = ({ x, y, width, height }: Box): Box => ({
  x: x + (width - bandPx) / 2,
  y: y + (height - bandPx) / 2,
  width: bandPx,
  height: bandPx,
});

const keepOffKeys = (box: HTMLElement, position: ContextualTip['position']): (() => void) =>
  keepClear(box, {
    maxWidths,
    texts: '.encounter :is(h2, p), .screen :is(h1, .resource-amount)',
    room: () => boxOf(box.parentElement!),
    sights: (room) => [middleOf(room)],
    wish: ({ width, height }, room) => ({
      x: room.x + (room.width - width) / 2,
      y: position === 'top' ? room.y : room.y + room.height - height,
    }),
  });
