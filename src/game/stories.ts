import { worldCampConfig } from '../world/sim/camping';
import { biomeAt, worldMapSize } from '../world/gen/tiles';
import type { City, Party } from '../world/types';
import { gameStore, update, type Game, type GameView } from './gameStore';

/** Stories interrupt whatever goes on, and lead back to it. */

export type StoryTrigger = 'WORLD_TRAVEL' | 'CITY_ENTER' | 'POST_BATTLE' | 'CAMP';

export interface Occasion {
  readonly trigger: StoryTrigger;
  /** Where the story leads back to. */
  readonly returnView: GameView;
  readonly city?: City;
  readonly biome?: string;
  /** Members who can have no part in it: they have just fallen. */
  readonly absent?: readonly string[];
}

export interface Story {
  readonly trigger: StoryTrigger;
  readonly returnView: GameView;
  readonly cityId: string | null;
  readonly biome: string;
  readonly timeScale: number;
  /** The band was about to pitch its tents. */
  readonly encampsAfterwards: boolean;
}

/** Takes the occasion or lets it pass; whoever takes it has put the active event into the party's record. */
type StoryTeller = (occasion: Story & { readonly city: City | null; readonly party: Party }) => boolean;

let teller: StoryTeller | undefined;

export const listenForOccasions = (next: StoryTeller): void => {
  teller = next;
};

/** Something else has the player's attention. */
const isDistracted = (game: Game): boolean =>
  game.gameMode === 'TUTORIAL' ||
  game.view === 'EVENT' ||
  game.pendingEncounter !== null ||
  game.saveDialogMode !== null ||
  game.ambitionChoiceOpen ||
  game.announcements.length > 0;

/** True when a story begins: the scene is then its own. */
export function tryTriggerStoryEvent(
  { trigger, returnView, city, biome, absent = [] }: Occasion,
  encampsAfterwards = false,
): boolean {
  const game = gameStore.getState();
  const isInPlace = game.view === 'WORLD_MAP' || trigger === 'POST_BATTLE';
  if (!teller || !game.isGameActive || !isInPlace || isDistracted(game)) return false;
  const { party, tiles, timeScale } = game;
  const story: Story = {
    trigger,
    returnView,
    cityId: city?.id ?? null,
    biome: biome ?? city?.biome ?? biomeAt(tiles, party.x, party.y, worldMapSize),
    timeScale,
    encampsAfterwards,
  };
  const present = { ...party, mercenaries: party.mercenaries.filter(({ id }) => !absent.includes(id)) };
  if (!teller({ ...story, city: city ?? null, party: present })) return false;
  update(() => ({ story, view: 'EVENT', timeScale: 0 }));
  return true;
}

export const pitchCamp = (): void => update(() => ({ isEncamped: true, timeScale: worldCampConfig.defaultTimeScale }));

/** The story is over, and the band where it was. */
export function returnFromStory(): void {
  const { story } = gameStore.getState();
  const returnView = story?.returnView ?? 'WORLD_MAP';
  const isOnMap = returnView === 'WORLD_MAP';
  update(() => ({ story: null, view: returnView, timeScale: isOnMap ? (story?.timeScale ?? 0) : 0 }));
  if (isOnMap && story?.encampsAfterwards) pitchCamp();
}
