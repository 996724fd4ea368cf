import { rollStoryEvent, type EventTriggerContext } from '../events/trigger';
import type { EventTrigger } from '../events/types';
import { biomeAt, worldMapSize } from '../world/gen/tiles';
import { worldCampConfig } from '../world/sim/camping';
import type { City, Party } from '../world/types';
import { gameStore, update, type Game, type GameView } from './gameStore';
import type { EventResultView } from './storyHandlers';

/** Stories interrupt whatever goes on, and lead back to it. */

/** Where the story that is being told came from, and how far it has been told. */
export interface Story {
  readonly returnView: GameView;
  readonly cityId: string | null;
  /** Before it began. */
  readonly timeScale: Game['timeScale'];
  /** The band was about to pitch its tents. */
  readonly encampsAfterwards: boolean;
  /** What came of the player's choice. */
  readonly result: EventResultView | null;
}

export interface Occasion {
  readonly trigger: EventTrigger;
  readonly returnView: GameView;
  readonly city?: City;
  readonly biome?: string;
  readonly encampsAfterwards?: boolean;
  /** Of the band only these were there. */
  readonly witnesses?: readonly string[];
}

/** Something else has the player's attention. */
const isDistracted = (game: Game): boolean =>
  game.gameMode === 'TUTORIAL' ||
  game.view === 'EVENT' ||
  game.pendingEncounter !== null ||
  game.saveDialogMode !== null ||
  game.ambitionChoiceOpen ||
  game.announcements.length > 0;

/** True when a story begins: the scene is then its own. */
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

export const pitchCamp = (): void =>
  update(() => ({ isEncamped: true, timeScale: worldCampConfig.defaultTimeScale as Game['timeScale'] }));

/** The story is over, and the band where it was. */
export function returnFromStory(): void {
  const { story } = gameStore.getState();
  const returnView = story?.returnView ?? 'WORLD_MAP';
  const isOnMap = returnView === 'WORLD_MAP';
  update(() => ({ story: null, view: returnView, timeScale: isOnMap ? (story?.timeScale ?? 0) : 0 }));
  if (isOnMap && story?.encampsAfterwards) pitchCamp();
}
