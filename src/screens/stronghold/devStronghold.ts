/*
 * Builds a prepared game from the page's address and starts it in the stronghold view with time
 * stopped. A world is founded from the seed, the band is put on open land, and either a named
 * scene or `settle` completes the game. Within `settle` each step takes the party that the step
 * before returned: garrison, patrol, caravan, then raids. Using an older party at one of these
 * steps would lose what the earlier ones did.
 */
import { stringSeededRandom } from '../../data/random';
import { beginGame, update } from '../../game/gameStore';
import { contextualTips } from '../../game/tips';
import { applyGmRichPreset } from '../../gm/richBand';
import { foundWorld } from '../../tools/livingWorld';
import { normalizeCampaignState } from '../../world/campaign/campaignState';
import { distanceBetween, findNearest } from '../../world/sim/places';
import { clockAtDay, type World } from '../../world/sim/world';
import { dispatchStrongholdCaravan } from '../../world/stronghold/caravans';
import { stationMercenary } from '../../world/stronghold/garrison';
import { dispatchStrongholdPatrol } from '../../world/stronghold/patrols';
import { advanceStrongholdRaids, isRaidSourceCamp } from '../../world/stronghold/raids';
import type { Stronghold } from '../../world/stronghold/types';
import type { MapPoint, Party } from '../../world/types';

/**
 * For work on strongholds: `/?stronghold=1&seed=1` opens the first of four without the menu. It is at peace, and has a garrison, a patrol
 * and a caravan on the road. `stronghold=2` opens one to which raiders march, `3` a looted one, `4` one that relocates. With `new` the band
 * has no stronghold yet, with `poor` it can't afford one. Development builds only.
 */
export function startDevStronghold(): void {
  const asked = new URLSearchParams(location.search);
  const scene = asked.get('stronghold');
  if (scene === null) return;
  // Without a seed the text is 1, so a plain address and `seed=1` give the world the same seed.
  const seed = asked.get('seed') ?? '1';
  const world = foundWorld({ seed }, stringSeededRandom(`hold ${seed}`));
  const far = openLand(world);
  // Marking all contextual tips as shown keeps them from counting as new in this game. The day,
  // 64.3, is the one against which the dates in `settle` are set.
  const band: Party = { ...world.party, ...far, day: 64.3, shownTips: [...contextualTips.keys()] };
  const rich: Party = { ...applyGmRichPreset(band), gold: 5200, reputation: 260, medicine: 34, repairSupplies: 28 };
  const scenes: Readonly<Record<string, () => World>> = {
    new: () => ({ ...world, party: rich }),
    poor: () => ({ ...world, party: { ...band, gold: 300, reputation: 25 } }),
  };
  // A name that isn't in the table is read as a number counted from 1, so `stronghold=2` gives
  // place 1, the raided one. Text that is no number gives NaN, which finds no stronghold.
  const game = scenes[scene]?.() ?? settle({ ...world, party: rich }, far, Number(scene) - 1);
  update(() => ({ privacyConsented: true }));
  // The clock is derived from the band's own day, so that the two agree.
  beginGame({ ...game, ...clockAtDay(game.party.day), timeScale: 0, view: 'STRONGHOLD' });
}

/** The place farthest from all cities and camps, because strongholds must keep a distance from them. */
function openLand({ cities, camps }: World): MapPoint {
  // A grid of 40 by 40 places, 2 apart, from 20 to 98 each way; n = 41 gives x 22 and y 22.
  const places = Array.from({ length: 40 * 40 }, (_, n) => ({ x: 20 + (n % 40) * 2, y: 20 + Math.floor(n / 40) * 2 }));
  // The distance to the nearest city or camp. The search below takes the place where this is
  // largest, and the first of equals.
  const room = (place: MapPoint): number =>
    Math.min(...[...cities, ...camps].map((neighbour) => distanceBetween(neighbour, place)));
  return places.reduce((best, place) => (room(place) > room(best) ? place : best));
}

function settle(world: World, { x, y }: MapPoint, activePlace: number): World {
  const camps = world.camps.filter(isRaidSourceCamp);
  // The world must have at least one camp that can send raids, because its id is read below.
  const camp = findNearest(camps, { x, y })!;
  // Nearest first. The peaceful stronghold is linked to places 1 and 2, has a broken link to place
  // 4, and sends its caravan to place 3, so the three uses don't overlap.
  const cityIds = world.cities
    .toSorted((one, other) => distanceBetween(one, { x, y }) - distanceBetween(other, { x, y }))
    .map(({ id }) => id);
  // The places are offsets from the band's position, and the order is that of the numbers in the
  // address. On day 64.3 the raiders have left (63), the looting still lasts (69) and the move has
  // 1.8 days to go (66.1). Stored items are copies of the band's, so they get ids of their own.
  const strongholds: Partial<Stronghold>[] = [
    {
      id: 'peace',
      name: '战团前哨',
      x: x - 4,
      y,
      rank: 'FORT',
      buildingLevels: { PALISADE: 2, GRANARY: 1, RELAY_POST: 2, COUNCIL_HALL: 2 },
      linkedCityIds: cityIds.slice(1, 3),
      interruptedLinkedCityIds: cityIds.slice(4, 5),
      roadLevel: 1,
      nextRaidDay: 81,
      storedFood: 150,
      storedMedicine: 20,
      storageInventory: world.party.inventory
        .filter(({ maxDurability }) => maxDurability > 1)
        .slice(0, 5)
        .map((item) => ({ ...item, id: `stored ${item.id}` })),
    },
    {
      id: 'raid',
      name: '战团前哨 2',
      x: x + 5,
      y: y + 3,
      rank: 'OUTPOST',
      raidPhase: 'MARCHING',
      raidSourceCampId: camp.id,
      raidDepartureDay: 63,
      buildingLevels: { PALISADE: 1 },
    },
    {
      id: 'ruin',
      name: '战团前哨 3',
      x: x - 6,
      y: y - 5,
      rank: 'STRONGHOLD',
      raidPhase: 'RAIDED',
      raidedUntilDay: 69,
      integrity: 62,
      buildingLevels: { PALISADE: 3, DRILL_YARD: 1 },
    },
    {
      id: 'move',
      name: '战团前哨 4',
      x: x + 9,
      y: y - 6,
      status: 'RELOCATING',
      relocationTargetX: x,
      relocationTargetY: y - 7,
      relocationCompleteDay: 66.1,
    },
  ];
  // A place outside the table gives null, so no stronghold is chosen as active.
  const activeStrongholdId = strongholds[activePlace]?.id ?? null;
  const campaignState = normalizeCampaignState({ ...world.party.campaignState, strongholds, activeStrongholdId });
  const lord: Party = { ...world.party, campaignState };

  // Stations the mercenaries at places 4 and 5, so the band needs at least six. Each round reads
  // the list from the party that the round before returned.
  const guarded = [4, 5].reduce((party, place) => stationMercenary(party, 'peace', party.mercenaries[place]!.id).party, lord);
  const patrol = dispatchStrongholdPatrol(guarded, 'peace');
  const caravan = dispatchStrongholdCaravan(patrol.party, world.cities, 'peace', cityIds[3], world.tiles);
  // Either dispatch may come back without an entity, which must not get into the world's list.
  const travellers = [patrol.entity, caravan.entity].filter((entity) => entity !== undefined);
  // The raids advance last, with the patrol and the caravan among the entities; the party and
  // entities returned here are the ones the game starts with.
  const { party, entities } = advanceStrongholdRaids(caravan.party, camps, [...world.entities, ...travellers], lord.day);
  return { ...world, party, entities };
}
