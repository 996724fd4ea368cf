import { rollStoryEvent, type EventTriggerContext } from '../events/trigger';
import type { EventTrigger } from '../events/types';
import { biomeAt, worldMapSize } from '../world/gen/tiles';
import { worldCampConfig } from '../world/sim/camping';
import type { City, Party } from '../world/types';
import { gameStore, update, type Game, type GameView } from './gameStore';
import type { EventResultView } from './storyHandlers';

/* Begins stories, and returns to the scene that they interrupted. */

/** Where the story on screen leads back to, and the result of its choice. */
export interface Story {
  readonly returnView: GameView;
  readonly cityId: string | null;
  /** The speed of time before the story. */
  readonly timeScale: Game['timeScale'];
  /** The story began when the band was about to camp, so it camps afterwards. */
  readonly encampsAfterwards: boolean;
  /** Null until the player has chosen. */
  readonly result: EventResultView | null;
}

export interface Occasion {
  readonly trigger: EventTrigger;
  readonly returnView: GameView;
  readonly city?: City;
  readonly biome?: string;
  readonly encampsAfterwards?: boolean;
  /** The only members who may take part. Absent: the whole band. */
  readonly witnesses?: readonly string[];
}

/** Whether something else is waiting for the player. */
const isDistracted = (game: Game): boolean =>
  game.gameMode === 'TUTORIAL' ||
  game.view === 'EVENT' ||
  game.pendingEncounter !== null ||
  game.saveDialogMode !== null ||
  game.ambitionChoiceOpen ||
  game.party.campaignState.pendingRouteChoice === true ||
  game.announcements.length > 0;

/** True when a story begins. It is then the scene on screen. */
export function tryTriggerStoryEvent(occasion: Occasion): boolean {
  const { trigger, returnView, city, encampsAfterwards = false, witnesses } = occasion;
  const game = gameStore.getState();
  const isInPlace = game.view === 'WORLD_MAP' || trigger === 'POST_BATTLE';
  if (!game.isGameActive || !isInPlace || isDistracted(game)) return false;
  const { party, timeScale } = game;
  const { event, state } = rollStoryEvent({ ...contextOf(game, occasion), party: onlyWith(party, witnesses) }, party.eventState);
  if (!event) return false;
  const story: Story = { returnView, cityId: city?.id ?? null, timeScale, encampsAfterwards, result: null };
  update(() => ({ story, party: { ...party, eventState: state }, view: 'EVENT', timeScale: 0 }));
  return true;
}

/** The land around the band. */
export const biomeHere = ({ tiles, party }: Game): string => biomeAt(tiles, party.x, party.y, worldMapSize);

const contextOf = (game: Game, { trigger, city, biome = city?.biome }: Occasion): EventTriggerContext => ({
  trigger,
  party: game.party,
  city,
  biome: biome ?? biomeHere(game),
});

const onlyWith = (party: Party, witnesses?: readonly string[]): Party =>
  witnesses ? { ...party, mercenaries: party.mercenaries.filter(({ id }) => witnesses.includes(id)) } : party;

export const pitchCamp = (): void => update(() => ({ isEncamped: true, timeScale: worldCampConfig.defaultTimeScale }));

/** Ends the story, and returns to the scene that it interrupted. */
export function returnFromStory(): void {
  const { story } = gameStore.getState();
  const returnView = story?.returnView ?? 'WORLD_MAP';
  const isOnMap = returnView === 'WORLD_MAP';
  update(() => ({ story: null, view: returnView, timeScale: isOnMap ? (story?.timeScale ?? 0) : 0 }));
  if (isOnMap && story?.encampsAfterwards) pitchCamp();
}
