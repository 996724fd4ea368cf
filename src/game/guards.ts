import type { Game, GameView } from './gameStore';

/** Rules that hold whatever was changed. They run inside every update, so no listener ever sees them broken. */
export const settle = (game: Game): Game =>
  [followOpenCity, leaveEmptyScene, breakCamp, endMenuPause, endTrailerRoute].reduce((now, guard) => guard(now), game);

/** Keeps `currentCity` the same record as its entry in `cities`. */
function followOpenCity(game: Game): Game {
  const { currentCity, cities } = game;
  const now = currentCity && cities.find(({ id }) => id === currentCity.id);
  return !now || now === currentCity ? game : { ...game, currentCity: now };
}

/** The record without which a scene can't be shown. */
const sceneRecords: Partial<Record<GameView, (game: Game) => unknown>> = {
  CITY: ({ currentCity }) => currentCity,
  EVENT: ({ party }) => party.eventState.activeEvent,
  COMBAT: ({ combatState }) => combatState,
  BATTLE_RESULT: ({ battleResult }) => battleResult,
};

function leaveEmptyScene(game: Game): Game {
  const record = sceneRecords[game.view];
  if (!record || record(game)) return game;
  return { ...game, view: game.isGameActive ? 'WORLD_MAP' : 'MAIN_MENU', timeScale: 0 };
}

function breakCamp(game: Game): Game {
  const canStay = game.view === 'WORLD_MAP' && !game.pendingEncounter;
  return canStay || !game.isEncamped ? game : { ...game, isEncamped: false };
}

const askings: readonly ((game: Game) => unknown)[] = [
  (game) => game.systemMenuOpen,
  (game) => game.contactDialogOpen,
  (game) => game.returnToMenuConfirmOpen,
  (game) => game.saveDialogMode,
  (game) => game.pendingArchiveImport,
  (game) => game.question,
  (game) => game.ambitionChoiceOpen,
  (game) => game.announcements.length > 0,
  (game) => game.pendingEncounter,
  ({ party }) => party.campaignState.pendingRouteChoice,
];

/** Something lies over the map that the player must deal with before anything goes on there. */
export const isPlayerAsked = (game: Game): boolean => askings.some((isOpen) => isOpen(game));

/** Time stands still from the opening of the system menu until the last of its dialogs is closed, and only on the map. */
function endMenuPause(game: Game): Game {
  if (game.timeScaleBeforeMenu === null) return game;
  if (game.view !== 'WORLD_MAP') return { ...game, timeScaleBeforeMenu: null, systemMenuOpen: false };
  return isPlayerAsked(game) ? game : { ...game, timeScale: game.timeScaleBeforeMenu, timeScaleBeforeMenu: null };
}

/** The route of a trailer is over when the band has arrived. */
function endTrailerRoute(game: Game): Game {
  const isOver = game.gmTrailerRoutePresetId !== null && game.party.targetX === null;
  return isOver ? { ...game, gmTrailerRoutePresetId: null } : game;
}
