/*
 * Plays the state held in `corpsePreview` in the ordinary combat scene, through a host made for
 * this purpose. The end of the battle, a cancel and the button in the bar all lead to
 * `exitCorpsePreview`, and without a state nothing is rendered.
 */
import { useMemo } from 'react';
import { CombatSceneLoader } from '../../combat-view/loading/CombatSceneLoader';
import type { CombatHost } from '../../game/battle';
import { exitCorpsePreview } from '../../game/battleGm';
import { gameStore } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import './gm.css';

/** A battle that doesn't belong to the running game, and changes nothing in the scene that it covers. */
export default function CorpsePreview() {
  const combatState = useGame(({ corpsePreview }) => corpsePreview?.combatState);
  // The scene gets the same host until the state changes. The day is read once and not subscribed
  // to, so a day passing in the game doesn't make a new host.
  const host = useMemo(
    (): CombatHost | undefined =>
      combatState && {
        state: combatState,
        day: gameStore.getState().party.day,
        resources: { medicine: 0, repairSupplies: 0 },
        // Spending is ignored, so the party pays for nothing.
        onSpend: () => undefined,
        onEnd: exitCorpsePreview,
        onCancel: exitCorpsePreview,
        showsTerrainDebug: false,
        mayWinAtOnce: false,
      },
    [combatState],
  );
  return (
    host && (
      <div className="screen corpse-preview">
        <CombatSceneLoader host={host} />
        <div className="panel bar">
          尸体效果预览
          <button type="button" className="btn" onClick={exitCorpsePreview}>
            退出预览
          </button>
        </div>
      </div>
    )
  );
}
