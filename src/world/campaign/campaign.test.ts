/*
 * Plays whole campaigns, one for each route, and checks how they end. `play` repeats a simple day:
 * `passDay` advances the campaign and applies its effects to cities, entities and supplies, then
 * `serve` completes at most one offered contract of the route. Every step returns a new `War`, and
 * `told` gathers the announcements along the way for the final checks.
 */
import { expect, test } from 'vitest';
import { makeParty } from '../../people/testPeople';
import { resolveSiegeCaptureNation } from '../sim/nations';
import type { Announcement, City, Party, Quest, WorldEntity } from '../types';
import { applyCampaignQuestCompletion, buildFinaleStageQuest, buildMajorEventQuests } from './campaignContracts';
import { advanceCampaignDay } from './dailyTick';
import { applyCampaignCityStates, collectSelfOutcomeSupplies, spawnCampaignReinforcements } from './majorEvents';
import { chooseCampaignRoute } from './routes';
import { makeCampaign, makeRealm } from './testCampaign';
import type { CampaignState, RouteId } from './types';

interface War {
  readonly party: Party;
  readonly cities: readonly City[];
  readonly entities: readonly WorldEntity[];
  readonly told: readonly Announcement[];
}

const withCampaign = (war: War, campaignState: CampaignState, announcement: Announcement | null): War => ({
  ...war,
  party: { ...war.party, campaignState },
  told: announcement ? [...war.told, announcement] : war.told,
});

function passDay(war: War): War {
  const party = { ...war.party, day: war.party.day + 1 };
  // The earlier state is kept because the supplies are worked out from the difference between it
  // and the new one. Cities are updated before reinforcements, which are placed by the changed
  // cities.
  const before = party.campaignState;
  const { campaignState, announcement } = advanceCampaignDay(before, party.day, party.difficulty, war.cities);
  const cities = applyCampaignCityStates(war.cities, campaignState.activeMajorEvent, campaignState, party.day);
  const entities = spawnCampaignReinforcements(war.entities, cities, campaignState, party.day);
  const supplied = collectSelfOutcomeSupplies(party, before, campaignState);
  return withCampaign({ ...war, party: supplied, cities, entities }, campaignState, announcement);
}

function complete(war: War, quest: Quest): War {
  const { campaignState, announcement } = applyCampaignQuestCompletion(war.party.campaignState, quest, war.party.day);
  // Only a siege contract has a captor. Where none is found, the cities stay as they were.
  const captor = quest.siegeCaptureCity ? resolveSiegeCaptureNation(quest, war.cities) : undefined;
  const cities = captor
    ? war.cities.map((city) => (city.id === quest.targetCityId ? { ...city, faction: captor } : city))
    : war.cities;
  return withCampaign({ ...war, cities }, campaignState, announcement);
}

/** A band that takes every contract of its route, wherever one is offered. */
function serve(war: War, route: RouteId): War {
  const { day } = war.party;
  const offered = war.cities.flatMap((city) => [
    buildFinaleStageQuest(war.party.campaignState, city, day, war.cities) ?? [],
    ...buildMajorEventQuests(war.party.campaignState, city, day, war.cities),
  ]);
  // `flatMap` removes one level only, so a city without a finale contract still leaves an empty
  // array behind; `flat` clears those away.
  const quest = offered.flat().find(({ routeId }) => routeId === route);
  return quest ? complete(war, quest) : war;
}

function play(route: RouteId): War {
  let war: War = {
    party: makeParty({ campaignState: makeCampaign() }),
    cities: makeRealm(),
    entities: [],
    told: [],
  };
  // The limit of 400 days stops a war that never resolves; the checks on the finale then fail
  // instead of the test hanging.
  while (!war.party.campaignState.finaleState?.resolved && war.party.day < 400) {
    const campaign = war.party.campaignState;
    // Choosing a route takes no day: the loop comes round again with the choice made. The
    // campaign's own suggestion is accepted, so the test also shows that serving a route leads to
    // its being suggested.
    war = campaign.pendingRouteChoice
      ? withCampaign(war, chooseCampaignRoute(campaign, campaign.suggestedRoute!), null)
      : serve(passDay(war), route);
  }
  return war;
}

// Each row gives the route, the title of its ending, the number of different cities captured in
// the finale, and the cities that SELF holds at the end.
test.each([
  ['QIN', '秦廷封爵', 3, 0],
  ['FEUDATORY', '诸侯余烈', 3, 0],
  ['SELF', '割据一隅', 4, 4],
] as const)('a band that serves %s sees the war to its end', (route, ending, sieges, ownCities) => {
  const { party, cities, told } = play(route);
  const { lockedRoute, finaleState, majorEventHistory: events, worldOutcomes, qinProgress } = party.campaignState;

  expect(events.length).toBeGreaterThanOrEqual(3);
  expect(events.length).toBeLessThanOrEqual(6);
  // The same event may return later, but not twice running. The first is compared with
  // `undefined`, so it passes.
  expect(events.every((type, place) => type !== events[place - 1])).toBe(true);
  expect(worldOutcomes.map(({ routeId }) => routeId)).toEqual(events.map(() => route));

  expect(lockedRoute).toBe(route);
  expect(finaleState).toMatchObject({ routeId: route, resolved: true, endingTitle: ending });
  expect(new Set(finaleState!.capturedCityIds).size).toBe(sieges);
  expect(cities.filter(({ faction }) => faction === 'SELF')).toHaveLength(ownCities);
  // Progress must end above 45 for QIN, below it for FEUDATORY and exactly on it for SELF.
  expect(Math.sign(qinProgress - 45)).toBe({ QIN: 1, FEUDATORY: -1, SELF: 0 }[route]);
  expect(party.food > 0).toBe(route === 'SELF');
  expect(told.map(({ title }) => title)).toEqual(expect.arrayContaining(['天下将定', ending]));
  // Each major event must be announced under this heading exactly once, so the counts have to
  // match.
  expect(told.filter(({ title }) => title.startsWith('天下大事'))).toHaveLength(events.length);
});
