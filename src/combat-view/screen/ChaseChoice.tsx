/*
 * Shows a dialog while the battle waits for the choice between chasing and stopping, and runs the
 * matching command on the store. The dialog exists only while the choice is pending, so each new
 * question starts with fresh guards. A click counts when three things hold: the waiting time is
 * over, the press behind it began after that time, and nothing has been chosen yet.
 */
import { type SyntheticEvent, useEffect, useRef, useState } from 'react';
import { chaseRoutedEnemies, stopChase } from '../../combat/engine/outcome';
import { uiConfig } from '../../data/uiConfig';
import { useWindow } from '../../ui/useWindow';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleView } from '../useBattle';

/** Asks whether to chase the enemies when all of them flee. */
export function ChaseChoice() {
  const { store } = useBattleView();
  const isPending = useBattle((state) => state.routChoicePending ?? false);
  return isPending && <ChaseChoiceDialog onChase={() => store.run(chaseRoutedEnemies)} onStop={() => store.run(stopChase)} />;
}

interface Props {
  readonly onChase: () => void;
  readonly onStop: () => void;
}

/** It opens in the middle of a fight, so a press that began before it could be read doesn't count. */
function ChaseChoiceDialog({ onChase, onStop }: Props) {
  // State and not a ref, since the buttons must render again when the wait is over.
  const [isOpenToInput, setOpenToInput] = useState(false);
  // Starts as true, so a click without a press noted before it is ignored.
  const startedEarly = useRef(true);
  // A ref changes at once, so a second click is stopped even before React renders again.
  const hasChosen = useRef(false);
  const backdrop = useWindow<HTMLDivElement>();
  useEffect(() => {
    const timer = setTimeout(() => setOpenToInput(true), uiConfig.combatChaseChoiceInputGuardMs);
    return () => clearTimeout(timer);
  }, []);

  // Runs in the capture phase, before the buttons get the event. If the wait is 500 ms, a press at
  // 450 and a release at 550 give a click after the wait, but the press was noted as early and the
  // click is dropped.
  const notePress = (event: SyntheticEvent): void => {
    event.stopPropagation();
    startedEarly.current = !isOpenToInput;
  };
  const choose = (act: () => void) => (): void => {
    // The buttons are only `aria-disabled`, which doesn't stop clicks, so this check has to.
    if (!isOpenToInput || startedEarly.current || hasChosen.current) return;
    hasChosen.current = true;
    act();
  };
  return (
    <TouchGuard
      ref={backdrop}
      name="chase-choice"
      className="scrim chase-choice"
      onPointerDownCapture={notePress}
      onKeyDownCapture={notePress}
    >
      <section className="panel mounted dialog" role="dialog" aria-modal="true" aria-label="敌军已溃">
        <h2>敌军已溃</h2>
        <p>敌人已全员溃逃，是否继续追击并争取更多击杀？</p>
        <div className="ways">
          <button type="button" className="btn" aria-disabled={!isOpenToInput} onClick={choose(onStop)}>
            就地收兵
          </button>
          <button type="button" className="btn main" aria-disabled={!isOpenToInput} onClick={choose(onChase)}>
            继续追击
          </button>
        </div>
      </section>
    </TouchGuard>
  );
}
