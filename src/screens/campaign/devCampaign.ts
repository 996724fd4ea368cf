/*
 * Opens the game in a prepared state of the campaign, chosen by the page's address. A world is
 * founded from the seed, one of the `stages` turns its campaign into the wanted scene, and
 * `beginGame` starts with the result. Without `campaign` in the address nothing happens.
 */
import { stringSeededRandom } from '../../data/random';
import { beginGame, update } from '../../game/gameStore';
import { foundWorld } from '../../tools/livingWorld';
import { gmForceFinale, gmTriggerMajorEvent } from '../../world/campaign/gmCampaign';
import { assignMajorEventFront } from '../../world/campaign/majorEvents';
import { getRouteEnding, getRouteStages, majorEvents } from '../../world/campaign/tables';
import type { CampaignState } from '../../world/campaign/types';
import { createNationState } from '../../world/sim/nations';
import { clockAtDay } from '../../world/sim/world';
import type { City, Party } from '../../world/types';

/**
 * For work on the campaign: `/?campaign=1&seed=1` opens its screen during a war over a city. Other values of `campaign`: `peace` (a new
 * game), `choice` (the choice of a route, over the map), `finale`, `ending`. Development builds only.
 */
export function startDevCampaign(): void {
  const asked = new URLSearchParams(location.search);
  const scene = asked.get('campaign');
  if (scene === null) return;
  const seed = asked.get('seed') ?? '1';
  // The random source is made from the seed as well, so the same address repeats the same rolls.
  const world = foundWorld({ seed }, stringSeededRandom(`war ${seed}`));
  const party: Party = { ...world.party, day: 87.4 };
  // A name without a stage of its own falls back to the war, which is how `campaign=1` gets there.
  // `peace` takes this path too, but its result is not used.
  const stage = stages[scene] ?? stages.war!;
  const campaignState = stage({ ...party.campaignState, routeInfluence: { QIN: 34, FEUDATORY: 21, SELF: 12 } }, world.cities);
  const relations = { QIN: 46, ZHAO: -72, WEI: -14, CHU: 82, YAN: 5 };
  // A new game keeps the founded world's own clock, party and relations; the spread below is
  // skipped for it.
  const isNew = scene === 'peace';
  update(() => ({ privacyConsented: true }));
  // The clock and the party's day are both set from `party.day`, so that they agree. What follows
  // `...world` replaces its values, so the order matters. The time scale of 0 keeps the scene from
  // moving on.
  beginGame({
    ...world,
    ...(!isNew && {
      ...clockAtDay(party.day),
      party: { ...party, campaignState, nationState: { ...createNationState(), relations } },
    }),
    timeScale: 0,
    view: scene === 'choice' ? 'WORLD_MAP' : 'CAMPAIGN',
  });
}

type Stage = (state: CampaignState, cities: readonly City[]) => CampaignState;

/**
 * `finale` and `ending` both start from here. They ask the tables for this same route, and all
 * three must change together.
 */
const openFinale = (state: CampaignState): CampaignState => gmForceFinale(state, 'FEUDATORY', 87).campaignState;

const stages: Readonly<Record<string, Stage>> = {
  war(state, cities) {
    // The event begins on day 80 and gets 7.4 elapsed days below, which adds up to the party's
    // day, 87.4.
    const { campaignState } = gmTriggerMajorEvent(state, majorEvents[0]!.id, 80);
    const event = assignMajorEventFront(campaignState.activeMajorEvent!, cities);
    return { ...campaignState, activeMajorEvent: { ...event, daysElapsed: 7.4 } };
  },
  choice: (state) => ({ ...state, pendingRouteChoice: true, pendingFinale: true, suggestedRoute: 'QIN' }),
  finale(state) {
    const finale = openFinale(state);
    // Two completed stages go with a current index of 3, since the index counts from 1.
    const [first, second] = getRouteStages('FEUDATORY').map(({ stageId }) => stageId);
    return { ...finale, finaleState: { ...finale.finaleState!, currentStageIndex: 3, completedStageIds: [first!, second!] } };
  },
  ending(state) {
    const finale = openFinale(state);
    const { title, description } = getRouteEnding('FEUDATORY')!;
    const ended = { ...finale.finaleState!, resolved: true, endingTitle: title, endingDescription: description };
    return { ...finale, finaleState: ended };
  },
};
