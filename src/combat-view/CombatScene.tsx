import type { CombatState } from '../combat/types';
import { remembered } from '../data/remember';
import { combatHostOf } from '../game/battle';
import { gameStore } from '../game/gameStore';
import { useGame } from '../game/useGame';
import { CombatSceneLoader } from './loading/CombatSceneLoader';
import { UnattendedBattle } from './loading/UnattendedBattle';

let battles = 0;

/** The game is asked once for each battle; what becomes of it meanwhile is none of the battle's business. */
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
