import { useEffect, useRef, useState, type CSSProperties, type ReactNode } from 'react';
import { posters } from '../../ui/posters';
import { isCompactLandscape, openingScale, useViewport } from '../../ui/useViewport';
import { isWritten, nextStroke, nothingWritten, writtenLines } from './typing';
import './prologue.css';

const fadeInDelayMs = 100;
const fadeMs = 800;
const skipFadeMs = 400;

type Phase = 'in' | 'visible' | 'out';

interface Props {
  readonly header: ReactNode;
  readonly lines: readonly string[];
  /** Stands below once everything is written. */
  readonly prompt: string;
  readonly onTurn: () => void;
  readonly onSkip: () => void;
}

/** A tap scrolls a long page by this share of its visible height. The last lines stay in view, so that the reader finds his place. */
const scrolledPart = 0.8;

/** Scrolls on to lines below the edge. False when there are none. */
function scrollOn(block: HTMLElement): boolean {
  const { clientHeight, scrollHeight, scrollTop } = block;
  const below = scrollHeight - scrollTop - clientHeight;
  if (below < 5) return false;
  block.scrollBy({ top: below < clientHeight ? below : clientHeight * scrolledPart, behavior: 'smooth' });
  return true;
}

/** A page that writes itself. The first tap finishes it, the next ones show what lies below, the last one turns it. */
export function TypedPage({ header, lines, prompt, onTurn, onSkip }: Props) {
  const [written, setWritten] = useState(nothingWritten);
  const [phase, setPhase] = useState<Phase>('in');
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isSkipped = useRef(false);
  const block = useRef<HTMLDivElement>(null);
  const viewport = useViewport();
  const isUpright = viewport.height > viewport.width;
  const isComplete = isWritten(lines, written);

  useEffect(() => {
    if (phase !== 'in') return undefined;
    const timer = setTimeout(() => setPhase('visible'), fadeInDelayMs);
    return () => clearTimeout(timer);
  }, [phase]);

  useEffect(() => {
    if (phase !== 'visible' || isComplete) return undefined;
    const { afterMs, next } = nextStroke(lines, written);
    const timer = setTimeout(() => setWritten(next), afterMs);
    return () => clearTimeout(timer);
  }, [phase, isComplete, lines, written]);

  // keeps the line that is being written in view
  useEffect(() => {
    if (!isComplete) block.current?.scrollTo({ top: block.current.scrollHeight });
  });

  useEffect(() => () => clearTimeout(leaving.current), []);

  const fadeOut = (durationMs: number, then: () => void) => {
    clearTimeout(leaving.current);
    setPhase('out');
    leaving.current = setTimeout(then, durationMs);
  };
  const tap = () => {
    if (phase === 'out') return;
    if (!isComplete) setWritten({ line: lines.length, letters: 0 });
    else if (!scrollOn(block.current!)) fadeOut(fadeMs, onTurn);
  };

  return (
    <main
      className="prologue poster"
      data-phase={phase}
      data-compact={isCompactLandscape(viewport)}
      style={{ ...posters, '--scale': isUpright ? 1 : openingScale(viewport, 0.58, 1.08) } as CSSProperties}
      onClick={tap}
    >
      <header>{header}</header>
      <div ref={block} className="lines scroll" data-typing={!isComplete}>
        {writtenLines(lines, written).map((line, index) => (
          <p key={index}>{line}</p>
        ))}
      </div>
      <p className="prompt" hidden={!isComplete}>
        {prompt}
      </p>
      <button
        type="button"
        className="btn quiet skip"
        onClick={(event) => {
          event.stopPropagation();
          // further presses don't begin the fade anew
          if (!isSkipped.current) fadeOut(skipFadeMs, onSkip);
          isSkipped.current = true;
        }}
      >
        跳过 →
      </button>
    </main>
  );
}
