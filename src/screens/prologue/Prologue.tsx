import { useEffect, useRef, useState, type CSSProperties } from 'react';
import { isCompactLandscape, openingScale, useViewport } from '../../ui/useViewport';
import { prologuePages } from './pages';
import { isWritten, nextStroke, nothingWritten, writtenLines } from './typing';
import './prologue.css';

const fadeInDelayMs = 100;
const fadeMs = 800;
const skipFadeMs = 400;

type Phase = 'in' | 'visible' | 'out';

export function Prologue({ onComplete }: { readonly onComplete: () => void }) {
  const [page, setPage] = useState(0);
  const [written, setWritten] = useState(nothingWritten);
  const [phase, setPhase] = useState<Phase>('in');
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  const block = useRef<HTMLDivElement>(null);
  const viewport = useViewport();
  const { title, lines } = prologuePages[page]!;
  const isComplete = isWritten(lines, written);
  const isLastPage = page === prologuePages.length - 1;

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

  // the hand that writes is always in view
  useEffect(() => {
    if (!isComplete) block.current?.scrollTo({ top: block.current.scrollHeight });
  });

  useEffect(() => () => clearTimeout(leaving.current), []);

  const fadeOut = (durationMs: number, then: () => void) => {
    clearTimeout(leaving.current);
    setPhase('out');
    leaving.current = setTimeout(then, durationMs);
  };
  const turnPage = () => {
    setPage(page + 1);
    setWritten(nothingWritten);
    setPhase('in');
  };
  const tap = () => {
    if (phase === 'out') return;
    if (!isComplete) setWritten({ line: lines.length, letters: 0 });
    else fadeOut(fadeMs, isLastPage ? onComplete : turnPage);
  };

  return (
    <main
      className="prologue"
      data-phase={phase}
      data-compact={isCompactLandscape(viewport)}
      style={{ '--scale': openingScale(viewport, 0.58, 1.08) } as CSSProperties}
      onClick={tap}
    >
      <header>
        <h1>{title}</h1>
        <ol aria-label={`第 ${page + 1} 页，共 ${prologuePages.length} 页`}>
          {prologuePages.map((each, index) => (
            <li key={each.title} data-place={index === page ? 'here' : index < page ? 'before' : 'after'} />
          ))}
        </ol>
      </header>
      <div ref={block} className="lines scroll" data-typing={!isComplete} onClick={(event) => event.stopPropagation()}>
        {writtenLines(lines, written).map((line, index) => (
          <p key={index}>{line}</p>
        ))}
      </div>
      <p className="prompt" hidden={!isComplete}>
        {isLastPage ? '— 点击开始你的征途 —' : '— 点击继续 —'}
      </p>
      <button
        type="button"
        className="btn quiet skip"
        onClick={(event) => {
          event.stopPropagation();
          fadeOut(skipFadeMs, onComplete);
        }}
      >
        跳过 →
      </button>
    </main>
  );
}
