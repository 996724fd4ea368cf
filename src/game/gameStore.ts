import { createStore } from 'zustand/vanilla';
import type { BattleHandOver } from '../combat/result/handOver';
import type { BattleResult } from '../combat/result/types';
import type { CombatState } from '../combat/types';
import type { Camp, City, Party, WorldEntity, WorldTile } from '../world/types';
import { hasPrivacyConsent } from '../platform/privacy';
import { defaultParty } from './defaultParty';
import { settle } from './guards';

/** The scene on screen. */
export type GameView =
  | 'MAIN_MENU'
  | 'PROLOGUE'
  | 'ORIGIN_SELECT'
  | 'INTRO_STORY'
  | 'WORLD_MAP'
  | 'CITY'
  | 'CAMP'
  | 'CAMPAIGN'
  | 'STRONGHOLD'
  | 'EVENT'
  | 'COMBAT'
  | 'BATTLE_RESULT';

export type GameMode = 'STANDARD' | 'TUTORIAL';
export type TimeScale = 0 | 1 | 2;
export type SystemMenuPage = 'MENU' | 'SETTINGS';
export type SettingsCategory = 'GAMEPLAY' | 'AUDIO' | 'COMBAT' | 'DISPLAY';

/** Everything that a running game is. */
export interface Game {
  readonly view: GameView;
  readonly gameMode: GameMode;
  readonly isGameActive: boolean;

  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly entities: readonly WorldEntity[];
  readonly camps: readonly Camp[];
  readonly timeScale: TimeScale;
  readonly isEncamped: boolean;
  readonly party: Party;

  readonly currentCity: City | null;
  readonly pendingEncounter: WorldEntity | null;
  /** The battle as it began; its own store keeps its course. */
  readonly combatState: CombatState | null;
  /** From the beginning of a battle until its result is closed. */
  readonly battleHandOver: BattleHandOver | null;
  readonly battleResult: BattleResult | null;

  readonly systemMenuOpen: boolean;
  readonly systemMenuInitialPage: SystemMenuPage;
  readonly systemMenuInitialCategory: SettingsCategory;
  readonly timeScaleBeforeMenu: TimeScale | null;
  readonly returnToMenuConfirmOpen: boolean;
  readonly contactDialogOpen: boolean;
  /** One line of news that passes by itself. */
  readonly toastText: string | null;

  // These outlive a game: the return to the main menu leaves them alone.
  readonly privacyConsented: boolean;
  readonly gmPanelOpen: boolean;
  /** A battle without a game behind it, shown over every scene; with the speed that the world gets back afterwards. */
  readonly corpsePreview: { readonly combatState: CombatState; readonly timeScale: TimeScale } | null;
}

type Lasting = 'privacyConsented' | 'gmPanelOpen' | 'corpsePreview';

const noGame = (): Omit<Game, Lasting> => ({
  view: 'MAIN_MENU',
  gameMode: 'STANDARD',
  isGameActive: false,
  tiles: [],
  cities: [],
  entities: [],
  camps: [],
  timeScale: 0,
  isEncamped: false,
  party: defaultParty,
  currentCity: null,
  pendingEncounter: null,
  combatState: null,
  battleHandOver: null,
  battleResult: null,
  systemMenuOpen: false,
  systemMenuInitialPage: 'MENU',
  systemMenuInitialCategory: 'GAMEPLAY',
  timeScaleBeforeMenu: null,
  returnToMenuConfirmOpen: false,
  contactDialogOpen: false,
  toastText: null,
});

/**
 * The one home of the running game. The world loop, timers and unfinished work read `getState()`, so there is no copy to keep in step;
 * a component reads the slice it shows with `useGame`.
 */
export const gameStore = createStore<Game>(() => ({
  ...noGame(),
  privacyConsented: hasPrivacyConsent(),
  gmPanelOpen: false,
  corpsePreview: null,
}));

/** The only way to change the game: a recipe names what is new. */
export function update(recipe: (game: Game) => Partial<Game>): void {
  gameStore.setState((game) => changed(game, settle(changed(game, recipe(game)))), true);
}

/** The very same record when nothing in it is new. */
const changed = (game: Game, changes: Partial<Game>): Game =>
  Object.entries(changes).every(([cell, value]) => Object.is(game[cell as keyof Game], value)) ? game : { ...game, ...changes };

export const enterScene = (view: GameView): void => update(() => ({ view }));

/** Ends whatever game runs. */
export const resetToMainMenu = (): void => update(noGame);
