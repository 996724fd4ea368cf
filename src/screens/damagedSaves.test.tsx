import type { ComponentType } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { quietWorld } from '../data/quietWorld';
import { stringSeededRandom } from '../data/random';
import { ambitionRules, chooseAmbition } from '../camp/ambitions';
import { fillEventSlots } from '../events/participants';
import { findEventTemplate, instantiateEvent } from '../events/templates';
import type { EventState } from '../events/types';
import { enterCity } from '../game/cityUpkeep';
import { beginGame, gameStore, update } from '../game/gameStore';
import { parseSave, restoreGame } from '../game/loadGame';
import { readSave } from '../game/saved/save';
import { buildSavePayload } from '../game/saving';
import { closePage, stubPage } from '../game/testGame';
import { keepWorldInStep } from '../game/worldUpkeep';
import { headTo } from '../world/sim/travel';
import { createCrisisManager } from '../world/sim/crises';
import type { Crisis } from '../world/sim/crisisTypes';
import { advanceWorld, type World } from '../world/sim/worldLoop';
import type { MapPoint, Party, WorldEntity } from '../world/types';
import CampaignPanel from './campaign/CampaignPanel';
import { startDevCampaign } from './campaign/devCampaign';
import { startDevCamp } from './camp/devCamp';
import SquadScreen from './camp/SquadScreen';
import CityScreen from './city/CityScreen';
import EventScene from './event/EventScene';
import { startDevStronghold } from './stronghold/devStronghold';
import StrongholdScreen from './stronghold/StrongholdScreen';

/*
 * Any field of a save may be damaged: the save is mended, and the game goes on with it. The test damages all fields of a game at once, each
 * in the first place where it occurs.
 */

/** The game has only a corner of the world, to be quick; but the camp's wounds and captives, four strongholds, a war and a plague. */
const side = 92;
const isInCorner = ({ x, y }: MapPoint): boolean => x < side - 1 && y < side - 1;
const staysInCorner = (entity: WorldEntity): boolean =>
  [entity, { x: entity.targetX ?? 0, y: entity.targetY ?? 0 }, ...(entity.escortRoute ?? [])].every(isInCorner);

const bandOf = (scene: string, open: () => void): Party => {
  vi.stubGlobal('location', { search: `?${scene}&seed=1` });
  open();
  return gameStore.getState().party;
};

const plague: Crisis = {
  id: 'plague',
  type: 'PLAGUE',
  phase: 'SPREADING',
  originBiome: 'CENTRAL_PLAINS',
  affectedBiomes: [{ biome: 'CENTRAL_PLAINS', severity: 40 }],
  startDay: 60,
  duration: 20,
  daysElapsed: 4,
  playerIntervention: 10,
  chainTriggered: false,
};

/** A story that isn't finished, so that it is shown again after loading. */
function beginStory({ mercenaries }: Pick<Party, 'mercenaries'>): EventState {
  const template = findEventTemplate('e11')!;
  const activeEvent = instantiateEvent(template, fillEventSlots(template, mercenaries)!);
  return { ...quietWorld.eventState, seenIds: ['e1'], lastSeenById: { e1: 12 }, chainFlags: ['e4'], activeEvent };
}

function playALot(): string {
  const { mercenaries, inventory, gemInventory } = bandOf('camp=1', startDevCamp);
  const { campaignState: war, nationState } = bandOf('campaign=1', startDevCampaign);
  const { campaignState } = bandOf('stronghold=1', startDevStronghold);
  update(({ tiles, cities, entities, camps, party }) => ({
    tiles: tiles.filter(({ x, y }) => x < side && y < side).map((tile) => ({ ...tile, explored: true })),
    cities: cities.filter(isInCorner),
    entities: entities.filter(staysInCorner),
    camps: camps.filter(isInCorner),
    party: {
      ...party,
      mercenaries,
      inventory,
      gemInventory,
      nationState,
      activeQuest: cities[0]!.quests[0]!,
      campaignState: { ...campaignState, activeMajorEvent: war.activeMajorEvent },
      crisisManager: { ...createCrisisManager(), activeCrisis: plague, crisisHistory: ['PLAGUE'] },
      ambitionState: { ...chooseAmbition(party, ambitionRules[0]!.id), citiesVisited: ['city-1'] },
      eventState: beginStory({ mercenaries }),
    },
  }));
  return JSON.stringify(buildSavePayload());
}

let sound: string;
beforeAll(() => {
  stubPage();
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  gameStore.getInitialState = gameStore.getState;
  sound = playALot();
});
afterAll(closePage);

test('a sound save is read as it is', () => {
  const saved = parseSave(sound);
  expect(readSave(saved)).toBe(saved);
});

type Path = readonly (string | number)[];

interface Field {
  readonly path: Path;
  /** 0 for plain values. Objects and lists are damaged in other saves, one for each depth, because the fields in them are lost too. */
  readonly depth: number;
}

/** The first place of each field: that of `party.mercenaries[].stats.resolve` is in the first member, whom the screens show. */
function fieldsOf(value: unknown, name = '', path: Path = [], found = new Map<string, Field>()): Map<string, Field> {
  if (typeof value !== 'object' || value === null) return found;
  for (const [key, entry] of Object.entries(value)) {
    const field = Array.isArray(value) ? `${name}[]` : `${name}.${key}`;
    const isHolder = typeof entry === 'object' && entry !== null;
    if (!found.has(field)) found.set(field, { path: [...path, key], depth: isHolder ? path.length + 1 : 0 });
    if (isHolder) fieldsOf(entry, field, [...path, key], found);
  }
  return found;
}

/** Fields that can't be mended: without the land, the cities' names and places, or the band there is no game. */
const isVital = (field: string): boolean =>
  /^(\.tiles(\[\](\.[xy])?)?|\.cities(\[\](\.(id|name|x|y))?)?|\.party(\.mercenaries(\[\])?)?)$/.test(field);

function damaged(paths: readonly Path[], wrong: unknown): string {
  const save = JSON.parse(sound);
  for (const path of paths) {
    const owner = path.slice(0, -1).reduce((value, key) => value[key], save);
    owner[path.at(-1)!] = wrong;
  }
  return JSON.stringify(save);
}

const damages: Readonly<Record<string, unknown>> = {
  gone: undefined,
  null: null,
  text: '坏',
  object: {},
  list: [],
  huge: 1e308,
  negative: -77,
  fraction: 2.5,
  blank: ' ',
};

/** Lets a day pass, in which the band comes to a city. */
function live(): void {
  keepWorldInStep()();
  const game = gameStore.getState();
  const city = game.cities[0]!;
  const rng = stringSeededRandom('a day');
  let world: World = { ...game, party: headTo({ ...game.party, x: city.x - 1, y: city.y }, city) };
  for (let moment = 0; world.party.day < game.party.day + 1.05; moment++) {
    expect(moment).toBeLessThan(2000);
    const isEncamped = world.party.targetX === null;
    ({ world } = advanceWorld({ ...world, isEncamped, timeScale: 2, pendingEncounter: null }, 0.1, rng));
  }
  update(() => ({ ...world, timeScale: 0 }));
}

const textOf = (Screen: ComponentType): string => renderToStaticMarkup(<Screen />).replace(/<[^>]+>/g, ' ');

/** The texts of the screens. */
const lookAround = (): string =>
  [SquadScreen, CampaignPanel, StrongholdScreen, EventScene].map(textOf).join('') +
  ['MARKET', 'RECRUIT', 'TAVERN']
    .map((subView) => {
      enterCity(gameStore.getState().cities[0]!, { subView });
      return textOf(CityScreen);
    })
    .join('');

test.each(Object.entries(damages))('any field may be damaged (%s)', (_, wrong) => {
  const fields = [...fieldsOf(JSON.parse(sound))].flatMap(([name, field]) => (isVital(name) ? [] : [field]));
  for (const depth of new Set(fields.map((field) => field.depth))) {
    const paths = fields.flatMap((field) => (field.depth === depth ? [field.path] : []));
    beginGame(restoreGame(parseSave(damaged(paths, wrong))));
    live();
    expect(/.{0,40}(NaN|undefined|Infinity|e\+\d).{0,40}/.exec(lookAround())?.[0]).toBeUndefined();
  }
});
