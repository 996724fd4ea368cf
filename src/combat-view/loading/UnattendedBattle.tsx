/*
 * Plays a prepared battle in real time and mirrors its state into data attributes. The store's
 * state is copied into React state at each notification, and the attributes are derived from that
 * copy on rendering. Until the first notification they describe the state the host handed over.
 */
import { useEffect, useState } from 'react';
import { openBattle } from '../../combat/engine/openBattle';
import { activeUnit } from '../../combat/engine/units';
import { prepareCombatState } from '../../combat/field/prepareCombatState';
import { isActiveUnit } from '../../combat/rules/footprint';
import { playTurns } from '../../combat/turns/unitTurn';
import type { Team } from '../../combat/types';
import type { CombatHost } from '../../game/battle';
import { realPace } from '../pace';

/** A battle without a screen, for automated runs: its element only carries the state of the battle in attributes. */
export function UnattendedBattle({ host }: { readonly host: CombatHost }) {
  const [state, setState] = useState(host.state);
  useEffect(() => {
    const battle = openBattle({ ...host, state: prepareCombatState(host.state), pace: realPace });
    // Subscribed before the turns are set up and the store opens, so that no change from either is
    // missed.
    battle.store.subscribe(() => setState(battle.store.getState()));
    playTurns(battle);
    battle.store.open();
    // A new host closes the old battle before the next one is opened.
    return () => battle.store.close();
  }, [host]);
  const count = (team: Team): number => state.units.filter((unit) => unit.team === team && isActiveUnit(unit)).length;
  return (
    <div
      data-testid="combat-automation"
      data-round={state.round}
      data-active-unit-id={activeUnit(state)?.id ?? ''}
      data-player-units={count('PLAYER')}
      data-enemy-units={count('ENEMY')}
    />
  );
}
