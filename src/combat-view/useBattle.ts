import { createContext, useCallback, useContext, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import type { CombatLogEntry } from '../combat/engine/log';
import { isPlayerTurn } from '../combat/engine/turnOrder';
import { activeUnit } from '../combat/engine/units';
import type { CombatState, CombatUnit } from '../combat/types';
import type { BattleUi } from './battleUi';
import type { BattleView } from './battleView';

export const BattleContext = createContext<BattleView | null>(null);

export function useBattleView(): BattleView {
  const view = useContext(BattleContext);
  if (!view) throw new Error('There is no battle around this component');
  return view;
}

/** A slice of the battle. It must be a record that the state holds or remembers, or a plain value: a new array renders for ever. */
export function useBattle<Slice>(slice: (state: CombatState) => Slice): Slice {
  const { store } = useBattleView();
  const read = () => slice(store.getState());
  return useSyncExternalStore(store.subscribe, read);
}

export const useBattleUi = <Slice>(slice: (ui: BattleUi) => Slice): Slice => useStore(useBattleView().ui, slice);

/** The lines of the log, newest first. */
export function useBattleLog(): readonly CombatLogEntry[] {
  const { store } = useBattleView();
  return useSyncExternalStore(store.subscribe, store.getLog);
}

export const useActiveUnit = (): CombatUnit | undefined => useBattle(activeUnit);
export const useIsPlayerTurn = (): boolean => useBattle(isPlayerTurn);

/** Changes what the player has selected or opened. */
export function useUpdateBattleUi(): (changes: Partial<BattleUi>) => void {
  const { ui } = useBattleView();
  return useCallback((changes: Partial<BattleUi>) => ui.setState(changes), [ui]);
}
