import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { dismissTip, type ContextualTip } from '../../game/tips';
import { useGame } from '../../game/useGame';
import { findClearPlace, hiddenBy, type Box } from './clearPlace';
import './world.css';

export default function TipToast() {
  const tip = useGame(({ tips }) => tips[0]);
  return tip && <Tip key={tip.id} tip={tip} />;
}

const fadeMs = 400;

/** Goes by itself after a while, or at a tap. */
function Tip({ tip: { text, durationMs, position } }: { readonly tip: ContextualTip }) {
  const [isLeaving, setIsLeaving] = useState(false);
  const box = useRef<HTMLButtonElement>(null);
  useLayoutEffect(() => keepClear(box.current!, position), [position]);
  useEffect(() => {
    const timer = isLeaving ? setTimeout(dismissTip, fadeMs) : setTimeout(() => setIsLeaving(true), durationMs);
    return () => clearTimeout(timer);
  }, [isLeaving, durationMs]);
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

const lookAgainMs = 250;
const whatMustBeSeen = '.screen :is(button:enabled, input, select, [role=tab], .toast)';
/** A flat box, or one for narrow places. */
const shapes = ['min(90vw, 36rem)', '17rem'];

/** The player acts on while he is told: advice keeps off his keys, also off those of the next screen. */
function keepClear(box: HTMLElement, position: ContextualTip['position']): () => void {
  let place: Box | undefined;
  const look = (): void => {
    const others = [...document.querySelectorAll(whatMustBeSeen)].filter((key) => key !== box).map(boxOf);
    if (place && hiddenBy(place, others) === 0) return;
    const room = boxOf(box.parentElement!);
    const fit = (maxWidth: string) => {
      box.style.maxWidth = maxWidth;
      const { width, height } = boxOf(box);
      const wish = { x: room.x + (room.width - width) / 2, y: position === 'top' ? room.y : room.y + room.height - height };
      const found: Box = { width, height, ...findClearPlace({ width, height }, room, others, wish) };
      return { maxWidth, found, hidden: hiddenBy(found, others) };
    };
    const { maxWidth, found } = shapes.map(fit).reduce((best, other) => (other.hidden < best.hidden ? other : best));
    place = found;
    Object.assign(box.style, { maxWidth, translate: `${found.x - room.x}px ${found.y - room.y}px` });
  };
  look();
  const timer = setInterval(look, lookAgainMs);
  return () => clearInterval(timer);
}

const boxOf = (element: Element): Box => element.getBoundingClientRect();
