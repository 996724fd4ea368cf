import type { CombatState } from '../combat/types';
import { remembered } from '../data/remember';
import { combatHostOf } from '../game/battle';
import { gameStore } from '../game/gameStore';
import { useGame } from '../game/useGame';
import { CombatSceneLoader } from './loading/CombatSceneLoader';
import { UnattendedBattle } from './loading/UnattendedBattle';

let battles = 0;

/** Made once for each battle, from the game as it is at that moment. Later changes of the game don't reach the battle. */
const openedBattle = remembered((_state: CombatState) => ({
  number: ++battles,
  host: combatHostOf(gameStore.getState())!,
}));

/** The scene COMBAT. A new battle in the game throws the old one away and is prepared from the start. */
export default function CombatScene() {
  const state = useGame(({ combatState }) => combatState);
  if (!state) return null;
  const { number, host } = openedBattle(state);
  const Battle = host.automation?.disableVisualEffects ? UnattendedBattle : CombatSceneLoader;
  return <Battle key={number} host={host} />;
}
