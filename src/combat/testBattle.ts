/*
 * Builds items, units, a battle state and services from defaults, and runs a command on them.
 * Equipment from `gear` goes into `fighter` or `foe`, `battleOf` puts those units into a state,
 * and `enact` runs a command on that state with the services from `servicesFor`. Given values are
 * spread over the defaults, so a test names only what it is about.
 */
import { findItemTemplate } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import type { ItemInstance } from '../data/items/types';
import { Battle, type BattleServices, type Command } from './engine/battle';
import type { BattleEvent } from './engine/events';
import { CombatHitRandom } from './rules/hitRoll';
import type { CombatState, CombatUnit } from './types';

/* Plain units and battles for tests: name what the test is about, leave out the rest. */

export function gear(templateId: string, given: Partial<ItemInstance> = {}): ItemInstance {
  const template = findItemTemplate({ id: templateId });
  // Fails at once on an unknown id, instead of handing the test an item without its fields.
  if (!template) throw new Error(`No equipment is called ${templateId}`);
  // Two pieces from the same template get the same id, `<templateId>-test`, unless `given` brings
  // another. Set an `id` when a test has to tell them apart.
  return { ...template, id: `${templateId}-test`, templateId, ...given };
}

/**
 * `stats` and `equipment` are made partial one level deeper, so a test can give one stat and keep
 * the other defaults.
 */
type GivenUnit = Partial<Omit<CombatUnit, 'stats' | 'equipment'>> & {
  readonly stats?: Partial<CombatUnit['stats']>;
  readonly equipment?: Partial<CombatUnit['equipment']>;
};

/** Steady, bare-handed, unhurt and rested; 50 in every skill, 10 in defence. */
export function fighter({ stats, equipment, ...given }: GivenUnit = {}): CombatUnit {
  // The name follows the id unless it is given too. Units made without an id or a position share
  // the id `fighter` and the hex (0, 0), so a test with several of them must set both.
  const id = given.id ?? 'fighter';
  return {
    id,
    name: id,
    backgroundId: 'FARMER',
    background: '农夫',
    backgroundStory: '',
    appearance: { bodyId: 'body_01' },
    level: 1,
    xp: 0,
    hp: 100,
    maxHp: 100,
    fatigue: 0,
    maxFatigue: 100,
    morale: 'STEADY',
    stars: { hp: 0, fatigue: 0, resolve: 0, initiative: 0, meleeSkill: 0, rangedSkill: 0, meleeDefense: 0, rangedDefense: 0 },
    traits: [],
    perks: [],
    perkPoints: 0,
    pendingLevelUps: 0,
    pendingLevelUpRolls: [],
    levelUpAllocations: [],
    temporaryInjuries: [],
    bag: [null, null, null, null],
    salary: 0,
    hireCost: 30,
    formationIndex: 0,
    team: 'PLAYER',
    combatPos: { q: 0, r: 0 },
    currentAP: 9,
    ...given,
    stats: { meleeSkill: 50, rangedSkill: 50, meleeDefense: 10, rangedDefense: 10, resolve: 50, initiative: 100, ...stats },
    equipment: { ...emptyEquipment, ...equipment },
  };
}

/**
 * The given fields come last, so they can replace even the id and the team.
 */
export const foe = (given: GivenUnit = {}): CombatUnit => fighter({ id: 'foe', team: 'ENEMY', ...given });

/** Open ground, first round; the units act in the order given. */
export const battleOf = (units: readonly CombatUnit[], given: Partial<CombatState> = {}): CombatState => ({
  units,
  turnOrder: units.map((unit) => unit.id),
  currentUnitIndex: 0,
  round: 1,
  combatLog: [],
  terrainType: 'PLAINS',
  difficulty: 'EXPERT',
  ...given,
});

/** Runs a command without a store. */
export function enact(
  state: CombatState,
  services: BattleServices,
  command: Command,
): { state: CombatState; events: BattleEvent[] } {
  const battle = new Battle(state, services);
  command(battle);
  // `now` is read after the command has run, so that it includes the command's changes.
  return { state: battle.now, events: battle.events };
}

/** Every draw is `luck`, supplies never run out, and nothing is recorded. */
export function servicesFor(luck = 0.5, given: Partial<BattleServices> = {}): BattleServices {
  // A `random` in `given` also feeds `rollHit` below; `luck` then has no effect.
  const random = given.random ?? (() => luck);
  return {
    random,
    // Each roll gets a new `CombatHitRandom`, so nothing that object keeps is carried over from
    // one roll to the next.
    rollHit: (state, attacker, target, chance, label, stream) =>
      new CombatHitRandom().roll(attacker, target, chance, state.difficulty, label, random, stream),
    clock: () => 0,
    day: 1,
    spend: () => true,
    record: () => undefined,
    trace: () => undefined,
    isBusy: () => false,
    attackLines: () => [],
    ...given,
  };
}
