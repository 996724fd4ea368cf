/*
 * Lets the player pick a difficulty from a row of cards that scrolls sideways. Two things are kept
 * apart: the chosen difficulty belongs to the shared choices, while the card in view is local
 * state, read back from the row's scroll offset. Arrows and taps don't set the card in view
 * themselves; they start a scroll, and its events update it.
 */
import { useEffect, useRef, useState } from 'react';
import { difficultyIds, difficultyOptions } from '../../data/difficulty';
import { DifficultyCard } from '../../ui/DifficultyCard';
import type { StepProps } from './useNewGame';
import { Way, Ways } from './Ways';

/** A tap on a card chooses its difficulty; scrolling through the cards doesn't. */
export function DifficultyStep({ choices: { difficulty: chosen, chooseDifficulty, goTo } }: StepProps) {
  const row = useRef<HTMLDivElement>(null);
  // Fixed at the first render by the state's initialiser. A later choice leaves it as it is, so
  // the effect below doesn't run again and cut short the smooth scroll that a tap has started.
  const [first] = useState(() => difficultyIds.indexOf(chosen));
  const [shown, setShown] = useState(first);
  useEffect(() => {
    showCard(row.current!, first, 'instant');
  }, [first]);
  const glideTo = (index: number): void => showCard(row.current!, index, 'smooth');

  return (
    <>
      <section className="step difficulty">
        <div
          ref={row}
          className="carousel strip"
          data-testid="difficulty-carousel"
          onScroll={() => setShown(nearestCard(row.current!))}
        >
          {difficultyOptions.map((option, index) => (
            <button
              key={option.value}
              type="button"
              data-testid={`difficulty-option-${option.value}`}
              aria-pressed={option.value === chosen}
              onClick={() => {
                chooseDifficulty(option.value);
                glideTo(index);
              }}
            >
              <DifficultyCard option={option} isSelected={option.value === chosen} showSelectedBadge />
            </button>
          ))}
        </div>
        <div className="turning">
          <button
            type="button"
            className="btn sign"
            data-testid="difficulty-carousel-prev"
            aria-label="查看上一个难度"
            disabled={shown === 0}
            onClick={() => glideTo(shown - 1)}
          >
            <i className="i i-back" />
          </button>
          <span className="label" data-testid="difficulty-carousel-position">
            {shown + 1} / {difficultyOptions.length} · 左右滑动
          </span>
          <button
            type="button"
            className="btn sign"
            data-testid="difficulty-carousel-next"
            aria-label="查看下一个难度"
            disabled={shown === difficultyOptions.length - 1}
            onClick={() => glideTo(shown + 1)}
          >
            <i className="i i-next" />
          </button>
        </div>
      </section>
      <Ways>
        <Way testId="difficulty-back" onClick={() => goTo('ORIGIN')}>
          返回上一步
        </Way>
        <Way isOn testId="difficulty-continue" onClick={() => goTo('WORLD_SETUP')}>
          继续：地图设置
        </Way>
      </Ways>
    </>
  );
}

/**
 * `offsetLeft` counts from the offset parent, not from the start of the row's content. Callers
 * therefore subtract the first card's value to get a distance that can be compared with
 * `scrollLeft`.
 */
const placeOf = (card: Element | undefined): number => (card as HTMLElement).offsetLeft;

function showCard(row: HTMLElement, index: number, behavior: ScrollBehavior): void {
  void row.scrollTo({ left: placeOf(row.children[index]) - placeOf(row.children[0]), behavior });
}

/**
 * Takes the card whose start is closest to the scroll offset; in a tie the earlier one wins, since
 * `indexOf` returns the first match. With cards starting at 0, 300 and 600 and a scroll of 400,
 * the distances are 400, 100 and 200, so the result is 1.
 */
function nearestCard({ children, scrollLeft }: HTMLElement): number {
  const distances = [...children].map((card) => Math.abs(placeOf(card) - placeOf(children[0]) - scrollLeft));
  return distances.indexOf(Math.min(...distances));
}
