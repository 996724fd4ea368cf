import { useEffect, useState } from 'react';
import { prepareCombatState } from '../combat/field/prepareCombatState';
import { combatHostOf } from '../game/battle';
import { gameStore } from '../game/gameStore';
import { useGame } from '../game/useGame';
import { BattleView } from './battleView';
import { BattleScreen } from './screen/BattleScreen';

/** The scene COMBAT: makes the view of the battle that the game holds, and shows it. */
export default function CombatScene() {
  const state = useGame((game) => game.combatState);
  const [view, setView] = useState<BattleView>();
  useEffect(() => {
    const host = combatHostOf(gameStore.getState());
    if (!host) return;
    const opened = new BattleView({ ...host, state: prepareCombatState(host.state) });
    setView(opened);
    opened.open();
    return () => opened.close();
  }, [state]);
  return view && <BattleScreen key={view.store.getState().terrainSeed} view={view} />;
}
