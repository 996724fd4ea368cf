import type { RandomSource } from '../data/random';
import { applyEventEffects } from '../events/effects';
import { getEventTemplates, instantiateEvent } from '../events/templates';
import { acceptContract } from '../world/sim/acceptContract';
import { advanceWorld, type World } from '../world/sim/worldLoop';
import type { City, Quest } from '../world/types';
import { carryOn, pursueContract, restIn } from './livingWorld';

/* Can a band that sets out at once keep every contract? Each is tried in a copy of the world, up to its reward. */

export interface Trial {
  readonly title: string;
  /** What became of it; absent when it was kept. */
  readonly failure?: string;
}

const contractsKept = ({ party }: World): number => party.ambitionState.contractsCompleted;

/** For contracts without a deadline, and for a band that stands before a closed gate. */
const longestTrialDays = 60;
const mostMomentsADay = 200;

/** Null when it was kept. */
function pursueToTheEnd(sent: World, rng: RandomSource): string | null {
  const { activeQuest, day: firstDay } = sent.party;
  let now = sent;
  for (let moment = 0; moment < longestTrialDays * mostMomentsADay; moment++) {
    const { world: next, events } = advanceWorld(pursueContract(carryOn(now)), 0.1, rng);
    const reached = events.find((event) => event.type === 'cityReached')?.city;
    now = carryOn(reached ? restIn(next, reached, rng) : next);
    if (contractsKept(now) > contractsKept(sent)) return null;
    const days = now.party.day - firstDay;
    if (!now.party.activeQuest) return `lost after ${Math.round(days)} of ${activeQuest?.daysLeft} days`;
    if (days > longestTrialDays) break;
  }
  return now.party.activeQuest?.isCompleted ? 'done, but never paid' : 'never done';
}

/** Puts the band into the city, without a contract and with enough reputation for any. */
const arriveAt = (world: World, { x, y }: City): World => ({
  ...world,
  party: { ...world.party, x, y, targetX: null, targetY: null, activeQuest: null, reputation: 1000 },
  pendingEncounter: null,
  trackedEntityId: null,
  isEncamped: false,
});

function tryOffer(world: World, offer: Quest, city: City, rng: RandomSource): Trial {
  const { world: sent, refusal } = acceptContract(arriveAt(world, city), offer, city, { rng });
  return { title: offer.title, failure: refusal ?? pursueToTheEnd(sent, rng) ?? undefined };
}

const stories = getEventTemplates().flatMap((story) =>
  story.choices
    .flatMap(({ effects, onSuccessEffects, onFailEffects }) => [...effects, ...onSuccessEffects, ...onFailEffects])
    .filter(({ type }) => type === 'startQuest')
    .map((effect) => ({ event: instantiateEvent(story, []), effect })),
);

/** Story events hand out contracts, too, whatever the band's reputation. */
const tryStories = (world: World, city: City, rng: RandomSource): Trial[] =>
  stories.map(({ event, effect }) => {
    const { world: sent } = applyEventEffects(arriveAt(world, city), [effect], { event, rng, cityId: city.id });
    return { title: event.title, failure: pursueToTheEnd(sent, rng) ?? undefined };
  });

/** Tries each contract that the city offers today, and each that a story could bring there. */
export const tryContracts = (world: World, city: City, rng: RandomSource): Trial[] => [
  ...city.quests.map((offer) => tryOffer(world, offer, city, rng)),
  ...tryStories(world, city, rng),
];
