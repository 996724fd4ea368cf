/*
 * Builds complete people, level-up rolls and parties with plain defaults, so that a test names
 * just the values it is about. Overrides are spread last and replace whole fields: passing stats
 * with one entry loses the other five. The defaults have no traits, no perks and no slot in the
 * formation, which means that a new person stands in the reserve.
 */
import { emptyEquipment } from '../data/items/labels';
import { quietWorld } from '../data/quietWorld';
import type { Party } from '../world/types';
import type { LevelUpRoll, Mercenary } from './types';

/** For tests: a plain farmer without a past, and a band for him. */
export const makeMercenary = (own: Partial<Mercenary> = {}): Mercenary => ({
  id: 'm1',
  name: '石勇',
  backgroundId: 'FARMER',
  background: '农夫',
  backgroundStory: '',
  appearance: { bodyId: 'body_01' },
  level: 1,
  xp: 0,
  hp: 60,
  maxHp: 60,
  fatigue: 0,
  maxFatigue: 100,
  morale: 'STEADY',
  stats: { meleeSkill: 52, rangedSkill: 42, meleeDefense: 3, rangedDefense: 3, resolve: 40, initiative: 105 },
  stars: { hp: 0, fatigue: 0, resolve: 0, initiative: 0, meleeSkill: 0, rangedSkill: 0, meleeDefense: 0, rangedDefense: 0 },
  traits: [],
  perks: [],
  paidPerkIds: [],
  perkPoints: 0,
  backgroundPerkVersion: 3,
  pendingLevelUps: 0,
  pendingLevelUpRolls: [],
  levelUpAllocations: [],
  temporaryInjuries: [],
  equipment: emptyEquipment,
  bag: [null, null, null, null],
  salary: 10,
  hireCost: 300,
  formationIndex: null,
  ...own,
});

/**
 * The same gain for each of the eight stats, so a test can tell at once where a number came from.
 */
export const makeRoll = (gain: number): LevelUpRoll => ({
  hp: gain,
  fatigue: gain,
  resolve: gain,
  initiative: gain,
  meleeSkill: gain,
  rangedSkill: gain,
  meleeDefense: gain,
  rangedDefense: gain,
});

/**
 * The world defaults come first, the fields below override them, and the caller's own values win
 * over both. The party has no members until some are passed in.
 */
export const makeParty = (own: Partial<Party> = {}): Party => ({
  ...quietWorld,
  x: 0,
  y: 0,
  targetX: null,
  targetY: null,
  day: 1,
  gold: 1000,
  food: 0,
  medicine: 0,
  repairSupplies: 0,
  reputation: 0,
  moraleModifier: 0,
  mercenaries: [],
  inventory: [],
  gemMaterialCounts: {},
  gemInventory: [],
  discoveredGemRecipeKeys: [],
  activeQuest: null,
  difficulty: 'NORMAL',
  ...own,
});
