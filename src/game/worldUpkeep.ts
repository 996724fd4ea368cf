import { payAmbitionReward, shouldOfferAmbition } from '../camp/ambitions';
import { refreshExploredCampChampions } from '../combat/setup/champions';
import { worldMapSize } from '../world/gen/tiles';
import { revealTilesInRadius } from '../world/exploration';
import { worldVisionRadius } from '../world/sim/camping';
import { syncCampGuards } from '../world/sim/camps';
import { isOpen, resolveEscortArrival } from '../world/sim/contracts';
import { finishEscort } from '../world/sim/guidance';
import { entityStanceFromRelation, gateRefusal, isHostileNation } from '../world/sim/nations';
import { completeReturnedCaravans, syncStrongholdCaravans } from '../world/stronghold/caravans';
import type { MapPoint } from '../world/types';
import { gameStore, update, type Game, type GameView } from './gameStore';
import { isPlayerAsked } from './guards';
import { forgetTips, onTriggerTip } from './tips';
import { showNews } from './toast';
import { onTutorialEvent } from './tutorialEvents';

/* Runs after every change of the game, and does what follows from it: land is explored, caravans return, tips and ambitions appear. */

/** Returns the same record when nothing follows. */
type Consequence = (game: Game, before: Game) => Game;

const isSameTile = (a: MapPoint, b: MapPoint): boolean =>
  Math.floor(a.x) === Math.floor(b.x) && Math.floor(a.y) === Math.floor(b.y);

const lookAround: Consequence = (game, before) => {
  if (before.isGameActive && isSameTile(game.party, before.party) && game.tiles.length === before.tiles.length) return game;
  const tiles = revealTilesInRadius(game.tiles, worldMapSize, game.party, worldVisionRadius);
  return tiles === game.tiles ? game : { ...game, tiles };
};

/** The champion of a camp becomes known as soon as the camp is explored. */
const recogniseChampions: Consequence = (game, before) => {
  const { tiles, party } = game;
  if (game.gameMode !== 'STANDARD' || (tiles === before.tiles && game.camps === before.camps)) return game;
  const camps = refreshExploredCampChampions(game.camps, tiles, worldMapSize, party.day, party.difficulty);
  return camps === game.camps ? game : { ...game, camps, entities: syncCampGuards(game.entities, camps) };
};

const bookCaravans: Consequence = (game) => {
  const { view, gameMode, party, entities, cities } = game;
  if (gameMode !== 'STANDARD' || (view !== 'WORLD_MAP' && view !== 'STRONGHOLD')) return game;
  const returned = completeReturnedCaravans(party, entities, cities);
  const booked = syncStrongholdCaravans(returned.party, returned.entities);
  if (!returned.changed && !booked.changed) return game;
  return {
    ...game,
    party: booked.party,
    entities: booked.entities,
    announcements: [...game.announcements, ...returned.announcements],
    timeScale: returned.announcements.length > 0 ? 0 : game.timeScale,
  };
};

const leaveHostileCity: Consequence = (game) => {
  const { view, currentCity, party } = game;
  if (view !== 'CITY' || !currentCity || !isHostileNation(party, currentCity.faction)) return game;
  return { ...game, view: 'WORLD_MAP', currentCity: null, timeScale: 0 };
};

/** Completes an escort when the band is in its target city, however it came there. */
const deliverCaravan: Consequence = (game) => {
  const { view, currentCity: city, party, entities, cities } = game;
  if (view !== 'CITY' || !city || !isOpen(party.activeQuest, 'ESCORT')) return game;
  const { arrived } = resolveEscortArrival(party.activeQuest, entities, cities, city.x, city.y);
  return arrived ? { ...game, ...finishEscort(game) } : game;
};

const consequences: readonly Consequence[] = [lookAround, recogniseChampions, bookCaravans, leaveHostileCity, deliverCaravan];

/** Tells a band why it has to leave the city: it came by stable, or took a contract that joins a war against it. */
function tellOfWar({ view: now, party }: Game, { view, currentCity }: Game): void {
  const faction = view === 'CITY' && now !== 'CITY' && currentCity?.faction;
  if (!faction || !isHostileNation(party, faction)) return;
  showNews({ text: gateRefusal(faction), durationMs: 3200 });
}

function rewardAmbition({ gameMode, party }: Game): void {
  const reward = gameMode === 'STANDARD' ? payAmbitionReward(party) : null;
  if (!reward) return;
  update(() => ({ party: reward.nextParty }));
  showNews({ text: reward.message, durationMs: 4000 });
}

// Tips

const sceneTips: Partial<Record<GameView, string>> = {
  WORLD_MAP: 'world_map_intro',
  COMBAT: 'combat_first_start',
  CITY: 'city_first_enter',
  CAMP: 'squad_first_open',
};

const foodPerHead = 3;

function advise(game: Game, before: Game): void {
  const { view, party } = game;
  const hasEntered = view !== before.view || !before.isGameActive;
  if (hasEntered) forgetTips(({ scene }) => scene !== '' && scene !== view);
  const tip = hasEntered && sceneTips[view];
  if (tip) onTriggerTip(tip);
  if (hasEntered && view === 'CITY') onTutorialEvent('CITY_ENTER');
  const met = before.pendingEncounter ? null : game.pendingEncounter;
  if (met && entityStanceFromRelation(met, party) === 'HOSTILE') onTriggerTip('world_map_enemy_nearby');
  const isLow = ({ food, mercenaries }: Game['party']): boolean => food <= mercenaries.length * foodPerHead;
  if (!hasEntered && view === 'WORLD_MAP' && party.food > 0 && isLow(party) && !isLow(before.party)) {
    onTriggerTip('world_map_food_low');
  }
}

// Ambitions are offered when the band has stood still for a moment

const restMs = 800;
let rest: ReturnType<typeof setTimeout> | undefined;

/** Whether days are passing. The state tells it reliably: on a slow machine the next frame may take longer than `restMs`. */
const isOnTheWay = ({ timeScale, isEncamped, party }: Game): boolean => timeScale > 0 && (isEncamped || party.targetX !== null);

const mayOfferAmbition = (game: Game): boolean =>
  game.isGameActive &&
  game.gameMode === 'STANDARD' &&
  game.view === 'WORLD_MAP' &&
  !isPlayerAsked(game) &&
  !isOnTheWay(game) &&
  shouldOfferAmbition(game.party);

function offerAmbition(game: Game, before: Game): void {
  const isResting = mayOfferAmbition(game);
  if (isResting && rest !== undefined && game.party.day === before.party.day) return;
  clearTimeout(rest);
  rest = isResting ? setTimeout(() => update(() => ({ ambitionChoiceOpen: true })), restMs) : undefined;
}

/** Reads the present state, because other listeners may have changed the game since this call was triggered. */
function follow(_told: Game, before: Game): void {
  if (!gameStore.getState().isGameActive) return clearTimeout(rest);
  update((game) => consequences.reduce((now, consequence) => consequence(now, before), game));
  advise(gameStore.getState(), before);
  tellOfWar(gameStore.getState(), before);
  rewardAmbition(gameStore.getState());
  offerAmbition(gameStore.getState(), before);
}

export function keepWorldInStep(): () => void {
  const game = gameStore.getState();
  follow(game, { ...game, isGameActive: false, view: 'MAIN_MENU' });
  return gameStore.subscribe(follow);
}
