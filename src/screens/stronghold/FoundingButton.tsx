/*
 * A button that founds an outpost at the party's position once the player has confirmed. The
 * conditions are checked at render to enable the button, and again on the click before the
 * question opens. Confirming closes the question and runs the founding through `perform`.
 */
import { useState, type ReactNode } from 'react';
import { showToast } from '../../game/toast';
import { gameStore } from '../../game/gameStore';
import { ConfirmDialog } from '../../ui/ConfirmDialog';
import { canFoundStronghold, foundStronghold } from '../../world/stronghold/founding';
import { perform, useWorld } from './strongholdState';

interface Props {
  readonly isMain?: boolean;
  /**
   * Called after a founding that went through, not when the player cancels or `perform` reports no
   * success.
   */
  readonly onFounded?: () => void;
  readonly children: ReactNode;
}

/** Founds an outpost where the band is, after asking. */
export function FoundingButton({ isMain = false, onFounded, children }: Props) {
  const world = useWorld();
  const { party } = world;
  // This result serves the display: the disabled state, the reason as its tooltip, and the price
  // in the question.
  const { canBuild, reason, requirements } = canFoundStronghold(party, world);
  const [isAsking, setIsAsking] = useState(false);

  const ask = () => {
    // Reads the store directly, since the game may have changed after the render that enabled the
    // button. If founding is no longer possible, the reason appears as a toast and no question
    // opens.
    const now = gameStore.getState();
    const quote = canFoundStronghold(now.party, now);
    if (quote.canBuild) setIsAsking(true);
    else showToast(quote.reason);
  };
  const found = () => {
    // Closes the question first, so it doesn't stay open if the founding is refused.
    setIsAsking(false);
    if (perform((game) => foundStronghold(game.party, game), '前哨已立，守住第一战后开放经营。')) onFounded?.();
  };
  return (
    <>
      <button
        type="button"
        className={isMain ? 'btn main' : 'btn'}
        disabled={!canBuild}
        title={canBuild ? undefined : reason}
        onClick={ask}
      >
        {children}
      </button>
      <ConfirmDialog
        open={isAsking}
        title="确认建立前哨"
        message={`将在当前位置（${Math.floor(party.x)}，${Math.floor(party.y)}）建立前哨，花费 ${requirements.gold} 金，并触发守卫战。`}
        confirmText="建立前哨"
        onConfirm={found}
        onCancel={() => setIsAsking(false)}
      />
    </>
  );
}
