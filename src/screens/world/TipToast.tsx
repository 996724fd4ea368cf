import { useEffect, useState } from 'react';
import { dismissTip, type ContextualTip } from '../../game/tips';
import { useGame } from '../../game/useGame';
import './world.css';

export default function TipToast() {
  const tip = useGame(({ tips }) => tips[0]);
  return tip && <Tip key={tip.id} tip={tip} />;
}

const fadeMs = 400;

/** Goes by itself after a while, or at a tap. */
function Tip({ tip: { text, durationMs, position } }: { readonly tip: ContextualTip }) {
  const [isLeaving, setIsLeaving] = useState(false);
  useEffect(() => {
    const timer = isLeaving ? setTimeout(dismissTip, fadeMs) : setTimeout(() => setIsLeaving(true), durationMs);
    return () => clearTimeout(timer);
  }, [isLeaving, durationMs]);
  return (
    <div className="advice" role="status" data-position={position} data-leaving={isLeaving} data-testid="tip-toast">
      <button type="button" onClick={() => setIsLeaving(true)}>
        <span className="seal">策</span>
        <span>{text}</span>
        <small>点击关闭</small>
      </button>
    </div>
  );
}
