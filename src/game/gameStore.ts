import { createStore } from 'zustand/vanilla';
import type { BattleHandOver } from '../combat/result/handOver';
import type { BattleResult } from '../combat/result/types';
import type { CombatState } from '../combat/types';
import type { CrisisAnnouncement } from '../world/sim/crisisTypes';
import { newGameClock, startOfGame, type World } from '../world/sim/world';
import type { Announcement, City } from '../world/types';
import { hasPrivacyConsent } from '../platform/privacy';
import type { PickedArchive } from '../platform/saveArchive';
import { defaultParty } from './defaultParty';
import { settle } from './guards';
import type { Introduction, NewGameSelection } from './newGame';
import type { Question } from './questions';
import type { Story } from './stories';
import type { ContextualTip } from './tips';
import type { News } from './toast';
import type { TutorialProgress } from './tutorialSteps';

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

export type SystemMenuPage = 'MENU' | 'SETTINGS';
export type SettingsCategory = 'GAMEPLAY' | 'AUDIO' | 'COMBAT' | 'DISPLAY';

/** The whole state of a running game: the world, the scene on screen, and what waits for the player. */
export interface Game extends World {
  readonly view: GameView;
  readonly isGameActive: boolean;
  /** The real time at which the game was begun or loaded. */
  readonly begunAtMs: number;
  /** Null outside the tutorial. */
  readonly tutorial: TutorialProgress | null;

  /** Choices for a new game, kept until it has begun. */
  readonly pendingNewGameSelection: NewGameSelection | null;
  readonly mapPreparationStatus: 'loading' | 'error' | null;
  readonly introduction: Introduction | null;
  readonly isLoadingSave: boolean;
  /** The map isn't drawn yet; nobody moves on it. */
  readonly worldMapLoading: boolean;

  /** The trailer scenes that the game master has set up on the map: a route, or the siege of a stronghold. */
  readonly gmTrailerRoutePresetId: string | null;
  readonly gmTrailerSiegePresetId: string | null;

  readonly currentCity: City | null;
  /** The page with which the city's screen opens. Read once. */
  readonly cityEntrySubView: string | null;
  readonly cityEntryReforgeItemId: string | null;
  /** Where the camp leads back to. */
  readonly campReturnTarget: 'WORLD_MAP' | 'CITY_MARKET';

  /** The battle as it began; its own store keeps its course. */
  readonly combatState: CombatState | null;
  /** From the beginning of a battle until its result is closed. */
  readonly battleHandOver: BattleHandOver | null;
  readonly battleResult: BattleResult | null;

  readonly systemMenuOpen: boolean;
  readonly systemMenuInitialPage: SystemMenuPage;
  readonly systemMenuInitialCategory: SettingsCategory;
  readonly timeScaleBeforeMenu: World['timeScale'] | null;
  readonly returnToMenuConfirmOpen: boolean;
  readonly contactDialogOpen: boolean;
  readonly saveDialogMode: 'SAVE' | 'LOAD' | null;
  /** A picked file of saves. The player must still confirm its import. */
  readonly pendingArchiveImport: PickedArchive | null;
  readonly question: Question | null;
  readonly ambitionChoiceOpen: boolean;
  /** The story on screen, and the scene to which it returns. */
  readonly story: Story | null;
  /** The first is on screen. */
  readonly announcements: readonly (Announcement | CrisisAnnouncement)[];
  /** The first is on screen. */
  readonly tips: readonly ContextualTip[];
  /** The small news that were shown today. */
  readonly dailyNotices: { readonly day: number; readonly texts: readonly string[] };
  /** The line on screen that disappears by itself. */
  readonly toastText: string | null;
  /** The lines that follow, in order. */
  readonly waitingNews: readonly News[];

  // These outlive a game: the return to the main menu leaves them alone.
  readonly privacyConsented: boolean;
  readonly hasSaveData: boolean;
  readonly saveTransferBusy: boolean;
  /** Counts up whenever a favour was claimed, so that screens read again how many are left. */
  readonly adStatusRevision: number;
  readonly gmPanelOpen: boolean;
  /** A preview battle that is shown over every scene, and the time scale to restore when it closes. */
  readonly corpsePreview: { readonly combatState: CombatState; readonly timeScale: World['timeScale'] } | null;
}

type Lasting = 'privacyConsented' | 'hasSaveData' | 'saveTransferBusy' | 'adStatusRevision' | 'gmPanelOpen' | 'corpsePreview';

const noGame = (): Omit<Game, Lasting> => ({
  ...startOfGame,
  ...newGameClock,
  view: 'MAIN_MENU',
  gameMode: 'STANDARD',
  isGameActive: false,
  begunAtMs: 0,
  tutorial: null,
  tiles: [],
  cities: [],
  entities: [],
  camps: [],
  party: defaultParty,
  pendingNewGameSelection: null,
  mapPreparationStatus: null,
  introduction: null,
  isLoadingSave: false,
  worldMapLoading: false,
  gmTrailerRoutePresetId: null,
  gmTrailerSiegePresetId: null,
  currentCity: null,
  cityEntrySubView: null,
  cityEntryReforgeItemId: null,
  campReturnTarget: 'WORLD_MAP',
  combatState: null,
  battleHandOver: null,
  battleResult: null,
  systemMenuOpen: false,
  systemMenuInitialPage: 'MENU',
  systemMenuInitialCategory: 'GAMEPLAY',
  timeScaleBeforeMenu: null,
  returnToMenuConfirmOpen: false,
  contactDialogOpen: false,
  saveDialogMode: null,
  pendingArchiveImport: null,
  question: null,
  ambitionChoiceOpen: false,
  story: null,
  announcements: [],
  tips: [],
  dailyNotices: { day: -1, texts: [] },
  toastText: null,
  waitingNews: [],
});

/**
 * The one home of the running game. The world loop, timers and unfinished work read `getState()`, so there is no copy to keep in step;
 * a component reads the slice it shows with `useGame`.
 */
export const gameStore = createStore<Game>(() => ({
  ...noGame(),
  privacyConsented: hasPrivacyConsent(),
  hasSaveData: false,
  saveTransferBusy: false,
  adStatusRevision: 0,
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

/** Replaces the running game, if there is one. */
export const beginGame = (game: Partial<Game>): void =>
  update(() => ({ ...noGame(), ...game, isGameActive: true, begunAtMs: Date.now() }));

/** Ends the running game, if there is one. */
export const resetToMainMenu = (): void => update(noGame);
