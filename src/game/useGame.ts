import { useStore } from 'zustand';
import { settingsStore, type GameSettings } from '../platform/settings';
import { gameStore, type Game } from './gameStore';

/** The slice of the game that a component shows. The component renders again only when that slice changes. */
export const useGame = <T>(slice: (game: Game) => T): T => useStore(gameStore, slice);

export const useSettings = <T>(slice: (settings: GameSettings) => T): T => useStore(settingsStore, slice);
