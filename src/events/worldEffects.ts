/*
 * Applies to the world those effects of a story that reach beyond the band itself. The table at
 * the end maps an effect's type to a handler, which takes the world, the effect's plain fields and
 * the scene, and gives back the next world with a line of text about the change. A handler returns
 * null when fields it needs are missing, so that nothing is changed or reported. Worlds are copied
 * with the changed part replaced, not modified in place. A fight leaves the world as it is and
 * hands its enemy over beside it.
 */
import { createId } from '../data/ids';
import { signedNumber } from '../data/numbers';
import { takeUpContract } from '../world/sim/acceptContract';
import { addCrisisIntervention, addMandate, mandateChanges } from '../world/sim/crises';
import type { CrisisManager } from '../world/sim/crisisTypes';
import { isHostileNation } from '../world/sim/nations';
import { findCity, findNearest, randomBetween, standingAt } from '../world/sim/places';
import { pickAmbushGround } from '../world/sim/towns';
import { changeParty, type World } from '../world/sim/world';
import { worldAITypeForEnemyType } from '../world/stronghold/defence';
import type { City, CityState, Quest, WorldEntity } from '../world/types';
import type { EffectKind, EffectOutcome, EventScene } from './effects';
import { fillEventText } from './texts';

/* What a story does to the world around the band, by type of effect. */

const changeCrisis = (world: World, change: (manager: CrisisManager) => CrisisManager): World =>
  changeParty(world, { ...world.party, crisisManager: change(world.party.crisisManager) });

/**
 * An amount of 0 is treated like a missing one: the outcome is null, so no line reports a change
 * of nothing.
 */
const changeMandate = (world: World, amount: number | undefined): EffectOutcome | null =>
  amount ? { world: changeCrisis(world, (manager) => addMandate(manager, amount)), line: `天命 ${signedNumber(amount)}` } : null;

/**
 * Functions instead of numbers, so that the amount is asked for when an effect is applied and not
 * when this module loads.
 */
const mandateTags: Readonly<Record<string, () => number>> = { good: mandateChanges.goodEvent, evil: mandateChanges.evilEvent };

const intervene: EffectKind = (world, { amount }) =>
  amount
    ? {
        world: changeCrisis(world, (manager) => addCrisisIntervention(manager, amount)),
        line: `干预进度 ${signedNumber(amount)}`,
      }
    : null;

// Contracts

/** The city that will pay the reward: this one, or the nearest that lets the band in. */
function findPaymaster({ cities, party }: World, { cityId }: EventScene): City | undefined {
  const friendly = cities.filter(({ faction }) => !isHostileNation(party, faction));
  // The scene's own city comes first even if its nation is hostile. The last fallback ignores
  // hostility, so a band at odds with every nation still finds a paymaster.
  return findCity(cities, cityId) ?? findNearest(friendly, party) ?? findNearest(cities, party);
}

const startQuest: EffectKind = (world, effect, scene) => {
  const { textValue: type, textValue2: title, textValue3: description } = effect;
  const { numValue2: difficulty, numValue3: rewardGold, amount: daysLeft } = effect;
  const { event, rng } = scene;
  if (!type || !title || !description) return null;
  // Compared with undefined because 0 is a valid number here, whereas an empty text above is
  // refused.
  if (difficulty === undefined || rewardGold === undefined || daysLeft === undefined) return null;
  // A band carries one contract at a time. This returns the unchanged world with a line instead of
  // null, so the refusal can be told.
  if (world.party.activeQuest) return { world, line: '已有契约在身，未能接取新任务' };
  // The names of the participants are written into the texts now, so the contract stays readable
  // when the story is over. Without a city to pay, the source is the plain word "event".
  const quest: Quest = {
    id: createId('evt-quest', { rng }),
    type: type as Quest['type'],
    title: fillEventText(title, event.participants),
    description: fillEventText(description, event.participants),
    difficulty,
    rewardGold,
    sourceCityId: findPaymaster(world, scene)?.id ?? 'event',
    isCompleted: false,
    daysLeft,
  };
  return { world: takeUpContract(world, quest, { rng }), line: `获得契约：${quest.title}` };
};

// Cities

const cityStateLabels: Readonly<Record<CityState, string>> = {
  NORMAL: '平稳',
  WAR: '战乱',
  FAMINE: '饥荒',
  PROSPEROUS: '繁荣',
};

/** How long a city keeps the new state: a following story may refer to it until then. */
const daysOfTrouble = 12;

const changeCities: EffectKind = (world, { textValue, textValue2: cityId, textValue3: biome }, scene) => {
  const state = textValue as CityState;
  // With a city or a biome named, matching either is enough, so naming both changes that city and
  // the whole biome. With neither, only the city of the scene is meant.
  const isMeant = (city: City): boolean =>
    cityId || biome ? city.id === cityId || city.biome === biome : city.id === scene.cityId;
  // Whole days: on day 7.6 the state is kept until day 19.
  const untilDay = Math.floor(world.party.day) + daysOfTrouble;
  const campaignCityEffect = { state, untilDay, sourceId: scene.event.id };
  const cities = world.cities.map((city) => (isMeant(city) ? { ...city, state, campaignCityEffect } : city));
  // A state without a label is shown by its own key.
  return { world: { ...world, cities }, line: `城镇状态：${cityStateLabels[state] ?? state}` };
};

// Parties

const peacefulTypes = ['TRADER', 'ARMY'];

const spawnEntity: EffectKind = (world, effect, { event, rng }) => {
  const { textValue: type, textValue2: name, textValue3: worldAIType, textValue4: faction } = effect;
  if (!type || !name) return null;
  // The place is drawn before the values below from the same rng. Swapping the draws would change
  // what a seeded generator yields.
  const place = pickAmbushGround(world.party, [1.2, 3], world.cities, rng);
  // An explicit faction wins. Otherwise a TRADER or ARMY is neutral, and any other type, such as
  // BANDIT, is hostile.
  const entity: WorldEntity = {
    id: createId('evt-spawn', { rng }),
    name: fillEventText(name, event.participants),
    type,
    faction: faction ?? (peacefulTypes.includes(type) ? 'NEUTRAL' : 'HOSTILE'),
    ...standingAt(place),
    speed: randomBetween(0.58, 0.8, rng),
    aiState: 'WANDER',
    worldAIType: worldAIType ?? worldAITypeForEnemyType(type),
    alertRadius: 4,
    chaseRadius: 8,
    wanderCooldown: randomBetween(0, 4, rng),
    territoryRadius: randomBetween(3, 5, rng),
  };
  return { world: { ...world, entities: [...world.entities, entity] }, line: `附近出现：${entity.name}` };
};

/** The enemy isn't put on the map: the fight begins when the story is over. */
const startCombat: EffectKind = (world, effect, { event, rng }) => {
  const { textValue: enemyName, textValue2: type = 'BANDIT', textValue3: worldAIType } = effect;
  if (!enemyName) return null;
  const name = fillEventText(enemyName, event.participants);
  // It stands where the band stands, with no speed and no radii, since it isn't meant to roam or
  // chase on the map.
  const pendingCombat: WorldEntity = {
    id: createId('evt-combat', { rng }),
    name,
    type,
    faction: 'HOSTILE',
    ...standingAt(world.party),
    speed: 0,
    aiState: 'IDLE',
    worldAIType: worldAIType ?? worldAITypeForEnemyType(type),
    alertRadius: 0,
    chaseRadius: 0,
  };
  return { world, line: `战斗即将开始：${name}`, pendingCombat };
};

/**
 * The keys are the type values written in the stories' effects, so renaming one cuts off the
 * stories that use it.
 */
export const worldEffects: Readonly<Record<string, EffectKind>> = {
  mandate: (world, { amount }) => changeMandate(world, amount),
  // A tag that is missing or not in the table finds no function. The amount is then undefined, and
  // changeMandate returns null.
  mandateTag: (world, { textValue = '' }) => changeMandate(world, mandateTags[textValue]?.()),
  interventionProgress: intervene,
  startQuest,
  cityStateDelta: changeCities,
  spawnEntity,
  startCombat,
};
