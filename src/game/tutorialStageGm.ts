/*
 * Rebuilds a player's progress by replaying it: from a new tutorial world, the deeds of all stages
 * up to the step's own are applied in order, and then the party is moved to where the scene takes
 * place. Each deed takes a lesson and returns the next one, without changing the one it got. Later
 * deeds build on earlier ones: gear has to be bought before it is worn, and a contract taken
 * before it is completed.
 */
import { equipItem, naturalSlotOf } from '../camp/equip';
import type { ItemInstance } from '../data/items/types';
import { choice, from, optionalText, readRecord, readTable, text, type RecordOf } from '../data/table/schema';
import { enlist } from '../people/enlist';
import { findMember, replaceMember } from '../people/members';
import { addItemWithUniqueId } from '../people/partyItems';
import type { City, Party, WorldEntity } from '../world/types';
import { createTutorialEnemy, createTutorialQuest, secondRow, tutorialArcherId, tutorialConfig } from './tutorialConfig';
import { tutorialSteps, type TutorialStep } from './tutorialSteps';
import { createTutorialWorld, type TutorialWorld } from './tutorialWorld';

/* Builds the tutorial's world as it is when a player reaches a certain step. */

/** How far the player has come, in order. */
const stages = [
  'START',
  'CITY',
  'EQUIPMENT_BOUGHT',
  'RECRUITED',
  'QUEST_VISIBLE',
  'QUEST_ACTIVE',
  'EQUIPPED',
  'FORMATION_READY',
  'BATTLE_WON',
] as const;
type Stage = (typeof stages)[number];

const sceneSchema = {
  id: from('stepId', text()),
  scene: choice(['BATTLE_RESULT', 'COMBAT', 'CAMP', 'CITY', 'WORLD_MAP'], 'WORLD_MAP'),
  stage: from('setupStage', choice<Stage>(stages, 'START')),
  citySubView: optionalText(),
  initialPhase: choice(['REPORT', 'LOOT'], 'REPORT'),
  /** The member whose turn it is when the battle opens. */
  activePartyMemberId: optionalText(),
};

const stepScenes = readTable('tutorial_step_scenes', sceneSchema);
/**
 * A step without a row gets the values of an empty record, so it opens on the world map at START.
 */
const sceneOf = (stepId: string): RecordOf<typeof sceneSchema> =>
  stepScenes.find(({ id }) => id === stepId) ?? readRecord(sceneSchema, {});

export type TutorialGuideStep = TutorialStep & RecordOf<typeof sceneSchema>;
/**
 * The step is spread last so that its own `id` wins. Without a row, the scene's `id` would not be
 * that of the step.
 */
export const tutorialGuideSteps: readonly TutorialGuideStep[] = tutorialSteps.map((step) => ({ ...sceneOf(step.id), ...step }));

/**
 * The parts of the world that deeds may change. Tiles and camps stay as they were created.
 */
interface Lesson {
  readonly city: City;
  readonly party: Party;
  readonly entities: readonly WorldEntity[];
}

const isWorn = ({ type }: ItemInstance): boolean => type === 'ARMOR' || type === 'HELMET';
/**
 * Marks the bought item, so that `wearGear` can find it among the rest of the inventory. An item
 * `x` gets the id `tutorial-purchased-x`.
 */
const boughtId = 'tutorial-purchased';

/**
 * Prefers armour or a helmet, then takes the first item with a natural slot. If the market has
 * neither, the lesson goes on without a purchase.
 */
function buyGear({ city, party, entities }: Lesson): Lesson {
  const item = city.market.find(isWorn) ?? city.market.find(naturalSlotOf);
  if (!item) return { city, party, entities };
  const { inventory } = addItemWithUniqueId(party.inventory, { ...item, id: `${boughtId}-${item.id}` }, party.mercenaries);
  return { entities, party: { ...party, inventory }, city: { ...city, market: city.market.filter((other) => other !== item) } };
}

function hireFirst(lesson: Lesson): Lesson {
  const [recruit, ...recruits] = lesson.city.recruits;
  if (!recruit) return lesson;
  return { ...lesson, party: enlist(lesson.party, recruit).party, city: { ...lesson.city, recruits } };
}

const postContract = (lesson: Lesson): Lesson => ({ ...lesson, city: { ...lesson.city, quests: [createTutorialQuest()] } });

/**
 * Creates the contract anew instead of taking it from the city's list, and links it to the enemy
 * by id, as `sendEnemy` does in play.
 */
function takeContract({ city, party }: Lesson): Lesson {
  const enemy = createTutorialEnemy();
  const activeQuest = { ...createTutorialQuest(), targetEntityId: enemy.id, targetEntityName: enemy.name };
  return { city: { ...city, quests: [] }, party: { ...party, activeQuest }, entities: [enemy] };
}

/**
 * The first member puts the item on. If nothing was bought, the lesson stays as it is.
 */
function wearGear(lesson: Lesson): Lesson {
  const { party } = lesson;
  const item = party.inventory.find(({ id }) => id.startsWith(boughtId));
  const slot = item && naturalSlotOf(item);
  return slot ? { ...lesson, party: equipItem(party, party.mercenaries[0]!.id, slot, item.id) } : lesson;
}

/**
 * Index 9 is enough for FORMATION_CHANGE to count as done. The archer has to be in the party.
 */
function stepBack(lesson: Lesson): Lesson {
  const archer = findMember(lesson.party, tutorialArcherId)!;
  return { ...lesson, party: replaceMember(lesson.party, { ...archer, formationIndex: secondRow }) };
}

/**
 * `isCompleted` is what unblocks QUEST_TURN_IN. The enemy leaves the map, as it has been beaten.
 */
const winFight = ({ city, party }: Lesson): Lesson => ({
  city,
  party: { ...party, activeQuest: party.activeQuest && { ...party.activeQuest, isCompleted: true } },
  entities: [],
});

/** What the player has done to reach each stage. */
const deeds: Partial<Record<Stage, (lesson: Lesson) => Lesson>> = {
  EQUIPMENT_BOUGHT: buyGear,
  RECRUITED: hireFirst,
  QUEST_VISIBLE: postContract,
  QUEST_ACTIVE: takeContract,
  EQUIPPED: wearGear,
  FORMATION_READY: stepBack,
  BATTLE_WON: winFight,
};

/**
 * START is checked first, so it overrides the scene. After the victory, the world map opens at the
 * enemy's place, but a city scene at the city.
 */
function placeOf({ stage, scene }: TutorialGuideStep): Pick<Party, 'x' | 'y'> {
  const { startX, startY, cityX, cityY, enemyX, enemyY } = tutorialConfig;
  if (stage === 'START') return { x: startX, y: startY };
  const isAtEnemy = scene === 'COMBAT' || scene === 'BATTLE_RESULT' || (scene === 'WORLD_MAP' && stage === 'BATTLE_WON');
  return isAtEnemy ? { x: enemyX, y: enemyY } : { x: cityX, y: cityY };
}

export function buildTutorialDebugWorld(step: TutorialGuideStep): TutorialWorld {
  const { tiles, camps, cities, party: beginner } = createTutorialWorld();
  // The step's own stage is included: RECRUITED has index 3, so the slice holds START, CITY,
  // EQUIPMENT_BOUGHT and RECRUITED. The first two have no deed and pass the lesson on unchanged.
  const past = stages.slice(0, stages.indexOf(step.stage) + 1);
  const { city, party, entities } = past.reduce<Lesson>((lesson, stage) => deeds[stage]?.(lesson) ?? lesson, {
    city: cities[0]!,
    party: beginner,
    entities: [],
  });
  // The place is spread after the party, so it replaces the position from the new world.
  return { tiles, camps, cities: [city], entities, party: { ...party, ...placeOf(step) } };
}
