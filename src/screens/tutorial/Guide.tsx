/*
 * Shows the panel for the current tutorial step, with a ring around the button that the step
 * points at. The step comes from the game store, and the kind of pointing device decides between
 * its wordings. After each change of step, `keepClear` is given the panel to place.
 */
import './tutorial.css';
import { useLayoutEffect, useRef } from 'react';
import { useGame } from '../../game/useGame';
import { onTutorialEvent } from '../../game/tutorialEvents';
import { currentTutorialStep, isTutorialStepBlocked } from '../../game/tutorialCurrentStep';
import { splitGuideHighlights } from '../../game/tutorialSteps';
import { keepClear, type Placing } from '../../ui/keepClear';
import { useViewport } from '../../ui/useViewport';
import { sightsOnMap } from '../world/sightsOnMap';
import { Pointer } from './Pointer';

/**
 * Classes for the highlighted parts of a hint. `undefined` leaves the attribute out.
 */
const tones = { DEFAULT: undefined, KEY: 'warn', DANGER: 'bad' } as const;

const margin = 8;

const placing: Placing = {
  // A function, so that the window's size is read at each call. A window of 390 by 800 gives a
  // room of 374 by 784.
  room: () => ({ x: margin, y: margin, width: innerWidth - 2 * margin, height: innerHeight - 2 * margin }),
  maxWidths: ['15rem', '12rem', '18rem'],
  sights: sightsOnMap,
};

/** Tells the player what to do next. Touches go through it to what it covers. */
export default function Guide() {
  const step = useGame(currentTutorialStep);
  const isBlocked = useGame(isTutorialStepBlocked);
  const { isCoarse } = useViewport();
  const panel = useRef<HTMLElement>(null);
  // A layout effect runs before the browser paints. `panel.current` is set whenever there is a
  // step, because the panel is rendered under the same condition.
  useLayoutEffect(() => (step ? keepClear(panel.current!, placing) : undefined), [step]);
  // Must stay below the hooks, which React needs to be called in the same order at each render.
  if (!step) return null;
  const goal = (!isCoarse && step.mouseGoal) || step.goal;
  // A blocked step shows `firstHint` on every device. Otherwise the mouse wording is used if there
  // is one and the pointer isn't coarse, and `hint` if not.
  const hint = isBlocked ? step.firstHint : (!isCoarse && step.mouseHint) || step.hint;
  return (
    <>
      {/* the `key` removes the last step's ring at once */}
      <Pointer key={step.id} names={step.pointsAt} />
      <aside
        ref={panel}
        className="panel tutorial-guide"
        data-side={step.guideSide}
        data-testid="tutorial-guide-panel"
        aria-live="polite"
      >
        <header className="head" data-testid="tutorial-guide-header">
          <h2 data-testid="tutorial-guide-goal">{goal}</h2>
          <small className="end label" data-testid="tutorial-guide-label">
            当前目标
          </small>
        </header>
        <p data-testid="tutorial-step-hint">
          {splitGuideHighlights({ ...step, hint }).map(({ text, tone }, index) => (
            <span key={index} className={tones[tone]} data-highlight-tone={tone}>
              {text}
            </span>
          ))}
        </p>
        {step.completeOn === 'ACKNOWLEDGE' && (
          <button type="button" className="btn" data-testid="tutorial-step-ack" onClick={() => onTutorialEvent('ACKNOWLEDGE')}>
            我知道了，继续
          </button>
        )}
      </aside>
    </>
  );
}
