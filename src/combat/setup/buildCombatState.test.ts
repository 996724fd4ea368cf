/*
 * Builds complete encounters and checks their size, names, strength, gear, positions and turn
 * order. Nearly all cases go through `meet`, which supplies a fixed seed and terrain, so that a
 * case states only the entity, party, options or camps it is about. Expected names and numbers
 * come from the real data tables, so editing a composition, a weapon or a difficulty can change
 * them. Rules that must hold whatever the dice say are tried on many seeds, days or difficulties.
 */
import { describe, expect, test, vi } from 'vitest';
import { getCreatureConfig } from '../../data/creatures';
import type { DifficultyId } from '../../data/difficulty';
import { stringSeededRandom } from '../../data/random';
import { makeMercenary, makeParty } from '../../people/testPeople';
import type { Camp, Party, WorldEntity } from '../../world/types';
import { distanceToBattlefieldEdge, hexKey } from '../rules/hex';
import { gear } from '../testBattle';
import type { CombatUnit, EncounterOptions } from '../types';
import { buildCombatState } from './buildCombatState';
import { enemyCompositions } from './compositions';
import { formationHex } from './playerUnit';

/**
 * The name 来敌 turns up again in the log line expected of a recorded opening.
 */
const entityOf = (type: string, given: Partial<WorldEntity> = {}): WorldEntity => ({
  id: 'foes',
  name: '来敌',
  type,
  x: 1,
  y: 0,
  ...given,
});

/**
 * Ids and formation places count up together from `m0`, and the turn order tests rely on these
 * ids. A `mercenaries` list in `given` replaces the generated one.
 */
const bandOf = (size: number, given: Partial<Party> = {}): Party =>
  makeParty({ mercenaries: Array.from({ length: size }, (_, i) => makeMercenary({ id: `m${i}`, formationIndex: i })), ...given });

function meet(entity: WorldEntity, party: Party = bandOf(3), options: EncounterOptions = {}, camps: readonly Camp[] = []) {
  // Each call starts the seeded sequence afresh, so two equal meetings draw the same numbers. The
  // options come last and can replace both the seed and the terrain.
  const given = { rng: stringSeededRandom('battle'), terrainTypeOverride: 'PLAINS', ...options };
  const encounter = buildCombatState(party, [], camps, entity, given);
  // Filtering keeps the order of the state's units, so `enemies[0]` is the first enemy in the
  // list.
  const enemies = encounter.combatState.units.filter(({ team }) => team === 'ENEMY');
  return { ...encounter, state: encounter.combatState, enemies, names: enemies.map(({ name }) => name) };
}

const on = (difficulty: DifficultyId, day: number) => bandOf(3, { difficulty, day });

test('the same random numbers give the same battle, whatever the time', () => {
  const at = (time: number) => {
    // The clock differs between the two builds, so an id or a seed taken from the time would make
    // them unequal.
    vi.setSystemTime(time);
    return meet(entityOf('NOMAD'), on('EXPERT', 150)).combatState;
  };
  expect(at(1000)).toEqual(at(2000));
  // Gives the following tests the real clock back.
  vi.useRealTimers();
});

test('every kind of enemy can be fought on every difficulty and at any time, and all stand on the field', () => {
  // The keys come from the table itself, so a newly added kind of enemy is covered without a
  // change here.
  for (const type of [...enemyCompositions.keys(), 'UNKNOWN']) {
    const isBossEntity = type.startsWith('BOSS');
    const camp: Camp = { id: 'c', x: 0, y: 0, entityType: type, isBoss: isBossEntity, bossCompositionKey: type };
    // The `campId` must equal the id of the camp above, as it links the guard to it.
    const guard = { campId: 'c', isCampGuard: true, isBossEntity, speed: 0, worldAIType: 'BOSS_CAMP' };
    for (const day of [1, 60, 110, 190, 300]) {
      const { enemies, state } = meet(entityOf(type, guard), on('EXPERT', day), { questDifficulty: 3 }, [camp]);
      // A negative distance to the edge means that the hex lies outside the battlefield.
      const misplaced = enemies.filter(({ combatPos }) => distanceToBattlefieldEdge(combatPos, state) < 0);
      const unarmed = enemies.filter(({ equipment }) => !equipment.mainHand);
      // Offenders are listed as text, so that a failure names the type, the day and the unit.
      expect([...misplaced, ...unarmed].map(({ name }) => `${type} ${day}: ${name}`)).toEqual([]);
      // Two enemies on one hex would share a key and make the set smaller than the list.
      expect(new Set(enemies.map(({ combatPos }) => hexKey(combatPos))).size).toBe(enemies.length);
    }
  }
});

describe('how many come', () => {
  const bossCamp: Camp = {
    id: 'c',
    x: 0,
    y: 0,
    entityType: 'BANDIT',
    isBoss: true,
    bossCompositionKey: 'BOSS_FORGE',
    uniqueLootIds: ['w_unique_ganjiang'],
  };
  // The type is plain `BANDIT`, like the camp's; the leaders expected below come with the camp's
  // `bossCompositionKey`.
  const bossGuard = entityOf('BANDIT', { campId: 'c', isCampGuard: true, isBossEntity: true, speed: 0 });

  // Columns are the title, the difficulty, the difficulty of the contract and the expected number
  // of enemies. The first two rows have no contract.
  test.each<[string, DifficultyId, number | undefined, number]>([
    ['four on NORMAL are three', 'NORMAL', undefined, 3],
    ['and four on HARD', 'HARD', undefined, 4],
    ['a hard contract on EXPERT brings more', 'EXPERT', 3, 8],
  ])('%s', (_, difficulty, questDifficulty, count) => {
    expect(meet(entityOf('BANDIT'), on(difficulty, 1), { questDifficulty }).enemies).toHaveLength(count);
  });

  test('the guards of an ordinary camp are a fifth more', () => {
    const camp: Camp = { id: 'c', x: 0, y: 0, entityType: 'BANDIT' };
    const guard = entityOf('BANDIT', { campId: 'c', isCampGuard: true, speed: 0, worldAIType: 'BOSS_CAMP' });
    const { enemies, state } = meet(guard, on('HARD', 100), {}, [camp]);
    expect(state).toMatchObject({ encounterKind: 'CAMP', campId: 'c', campEntityType: 'BANDIT' });
    // 8 × 1.1 × 1.2 is 10.56, which rounds to 11; the factor 1.2 is the guards' extra fifth.
    expect(enemies).toHaveLength(Math.round(8 * 1.1 * 1.2));
  });

  test('leaders of a legendary camp are never doubled or left out', () => {
    // EASY and EXPERT pull the party size in opposite directions, so a leader could be lost on one
    // and copied on the other.
    for (const difficulty of ['EASY', 'EXPERT'] as const) {
      const { names, enemies, bossLootIds, bossCampId } = meet(bossGuard, on(difficulty, 300), {}, [bossCamp]);
      expect(names.filter((name) => name === '铸剑宗师' || name === '铸剑守卫长')).toHaveLength(2);
      // The whole retinue carries the mark, not only its two leaders.
      expect(enemies.every(({ isBossUnit }) => isBossUnit)).toBe(true);
      // The loot is the camp's own `uniqueLootIds`, passed through to the encounter.
      expect([bossLootIds, bossCampId]).toEqual([['w_unique_ganjiang'], 'c']);
    }
  });

  test('a great monster comes exactly once', () => {
    // This entity has no camp: the boss is known from the entity's own fields alone.
    const shankui = entityOf('BEAST', { isBossEntity: true, bossId: 'BOSS_SHANKUI', bossCompositionKey: 'BOSS_SHANKUI' });
    for (const difficulty of ['EASY', 'EXPERT'] as const) {
      const { names, bossId } = meet(shankui, on(difficulty, 100));
      expect(names.filter((name) => name === '山魁')).toHaveLength(1);
      expect(bossId).toBe('BOSS_SHANKUI');
    }
  });
});

describe('a leader', () => {
  const chiefs = (names: readonly string[], chief: string) => names.filter((name) => name === chief).length;
  // Twenty seeds, since a single one could keep or spare the leader by luck.
  const seeds = Array.from({ length: 20 }, (_, seed) => ({ rng: stringSeededRandom(`leader ${seed}`) }));

  test('of a roaming party is always in it', () => {
    // Without a `campId` this is a roaming party, so no camp can supply the composition.
    const finale = entityOf('QIN_ARMY', {
      isBossEntity: true,
      bossId: 'FINALE_FEUD_FINAL',
      bossCompositionKey: 'FINALE_FEUD_FINAL',
    });
    for (const dice of seeds) expect(chiefs(meet(finale, on('EASY', 200), dice).names, '秦军东出主将')).toBe(1);
  });

  test('is never doubled, however large his party is', () => {
    for (const dice of seeds) {
      // The seeded `rng` in `dice` replaces the default one of `meet`.
      const { names } = meet(entityOf('BANDIT'), on('EXPERT', 60), { questDifficulty: 3, ...dice });
      // Eleven enemies with one 山贼头目 among them: the party has grown, but its leader hasn't been
      // copied.
      expect([names.length, chiefs(names, '山贼头目')]).toEqual([11, 1]);
    }
  });
});

describe('how strong they are', () => {
  test('a wolf fights with its own teeth, which deal less damage on EASY', () => {
    const wolf = meet(entityOf('BEAST'), on('EASY', 1)).enemies.find(({ name }) => name === '野狼')!;
    expect(wolf.equipment).toMatchObject({ mainHand: { name: '狼牙', damage: [22, 33] }, offHand: null, armor: null });
    // The action points are compared with the creature's own configuration, so retuning the wolf
    // there doesn't break this case.
    expect(wolf).toMatchObject({ currentAP: getCreatureConfig(wolf)!.turnStartAP, unitType: 'BEAST', aiType: 'BEAST' });
  });

  test('a fixed battle is as the table has it', () => {
    // EXPERT on day 300 would otherwise swell the party. With scaling off and the tier forced,
    // neither has a say in the names below.
    const { names, enemies, state, tier } = meet(entityOf('BANDIT'), on('EXPERT', 300), {
      disableScaling: true,
      forcedTier: 1,
      customEnemyName: '陪练',
      forcedEnemyWeaponId: 'w_pole_4',
    });
    expect(names).toEqual(['山贼头目', '山贼盾兵', '山贼', '山贼', '山贼射手', '山贼掷手']);
    // The forced weapon replaces everybody's main hand, and a fixed battle hands out no specialist
    // perks.
    expect(enemies.every(({ equipment, perks }) => equipment.mainHand!.templateId === 'w_pole_4' && perks.length === 0)).toBe(
      true,
    );
    // Even 山贼盾兵 has an empty off hand when the weapon is forced.
    expect(enemies.every(({ equipment }) => equipment.offHand === null)).toBe(true);
    expect(tier).toBe(1);
    // The log shows the custom name and the forced tier instead of the day and the difficulty.
    expect(state.combatLog).toEqual(['GM战斗开始：陪练（固定 T1 编制）。']);
  });

  test('a camp of an ordinary kind fights with its champion in its ranks', () => {
    // The champion's `composition` is an entry taken from the real table, so it has the shape that
    // the builder expects.
    const place = enemyCompositions.get('BANDIT')![2]![0]!.units[0]!;
    const champion = {
      name: '血刃·赵甲',
      composition: place,
      equipment: gear('w_unique_taie'),
      extraPerkIds: ['colossus'],
      hpMultiplier: 1.5,
      hitMultiplier: 1.2,
      defenseMultiplier: 1.2,
    };
    const camp: Camp = { id: 'c', x: 0, y: 0, entityType: 'BANDIT', champion };
    const guard = entityOf('BANDIT', { campId: 'c', isCampGuard: true, speed: 0, worldAIType: 'BOSS_CAMP' });
    const champions = meet(guard, on('HARD', 100), {}, [camp]).enemies.filter(({ isChampion }) => isChampion);
    // `colossusApplied` shows that the extra perk took effect and wasn't merely listed. The
    // champion's gear is also kept as loot.
    expect(champions).toMatchObject([{ name: '血刃·赵甲', colossusApplied: true, championEquipmentLoot: champion.equipment }]);
    // The same camp id without `isCampGuard` isn't enough: the champion appears only among the
    // camp's guards.
    const isElsewhere = meet(entityOf('BANDIT', { campId: 'c' }), on('HARD', 100), {}, [camp]).enemies;
    expect(isElsewhere.some(({ isChampion }) => isChampion)).toBe(false);
  });
});

describe('the band', () => {
  // Fields a band of one. The band comes before the enemies in the state's units, so the first
  // unit is this member.
  const fielded = (member: Parameters<typeof makeMercenary>[0], party: Partial<Party> = {}): CombatUnit =>
    meet(entityOf('BANDIT'), makeParty({ mercenaries: [makeMercenary({ formationIndex: 0, ...member })], ...party })).state
      .units[0]!;

  test('stands in columns of nine', () => {
    // Places 0 to 8 fill the first column from r -3 to r 5. Place 10 is the second one of the next
    // column, at q -3.
    expect([0, 8, 10].map(formationHex)).toEqual([
      { q: -2, r: -3 },
      { q: -2, r: 5 },
      { q: -3, r: -1 },
    ]);
  });

  test('only those who can fight take the field', () => {
    // The first is given no place in the formation; the second has one but is stationed at a
    // stronghold.
    const mercenaries = [
      makeMercenary({ id: 'reserve' }),
      makeMercenary({ id: 'garrison', formationIndex: 0, stationedStrongholdId: 's' }),
      makeMercenary({ id: 'ready', formationIndex: 1 }),
    ];
    const { state } = meet(entityOf('BANDIT'), makeParty({ mercenaries }));
    expect(state.units.filter(({ team }) => team === 'PLAYER').map(({ id }) => id)).toEqual(['ready']);
  });

  test('gear costs maximum fatigue, a perk adds to it and to HP, and only an unhurt member starts with the added HP', () => {
    const armed = { mainHand: gear('w_sword_1'), armor: gear('a_leather'), offHand: gear('s_round') };
    const member = makeMercenary({});
    // The sword isn't part of the sum: only armour and shield are expected to lower the maximum
    // here.
    const weight = (armed.armor.maxFatiguePenalty ?? 0) + (armed.offHand.fatigueCost ?? 0);
    const worker = { perks: ['bg_labor_body'], equipment: { ...member.equipment, ...armed } };
    expect(fielded(worker)).toMatchObject({ maxHp: 64, hp: 64, maxFatigue: 100 - weight + 4 });
    // The perk raises the maximum for a hurt member too, but he stays at 59. Otherwise going into
    // battle would heal him.
    expect(fielded({ ...worker, hp: 59 })).toMatchObject({ maxHp: 64, hp: 59 });
  });

  // The sign of the modifier picks the morale, and in the last row the perk lifts it by one step.
  test.each<[number, string[], string]>([
    [1, [], 'CONFIDENT'],
    [0, [], 'STEADY'],
    [-1, [], 'WAVERING'],
    [-1, ['bg_command_self'], 'STEADY'],
  ])('a party morale of %d with %j starts a member %s', (moraleModifier, perks, morale) => {
    expect(fielded({ perks }, { moraleModifier }).morale).toBe(morale);
  });

  test('with equal initiative the band acts first', () => {
    const { state } = meet(entityOf('BANDIT'), bandOf(3));
    const quickness = new Map(state.units.map(({ id, stats }) => [id, stats.initiative]));
    const order = state.turnOrder.map((id) => quickness.get(id)!);
    // Compares plain initiative, so it relies on `turnOrderInitiativeRandomness` not being large
    // enough to swap units.
    expect(order).toEqual([...order].sort((a, b) => b - a));
    // The band's initiative is 105. Whoever shares it must come after `m0`, `m1` and `m2`, who
    // keep their order.
    expect(state.turnOrder.filter((id) => quickness.get(id) === 105).slice(0, 3)).toEqual(['m0', 'm1', 'm2']);
  });
});

describe('a recorded opening', () => {
  const fixed = { disableScaling: true, forcedTier: 3 };

  test('begins in the middle of the fight', () => {
    // The band has six members because the opening places and wounds particular ones. The spaces
    // around the mode's name must not keep it from being found.
    const { state, enemies } = meet(entityOf('BANDIT'), bandOf(6), {
      ...fixed,
      forcedVariantId: 'qa_taunt_surround',
      openingMode: ' qa_taunt_surround ',
    });
    expect(state).toMatchObject({ round: 2, combatLog: ['录制开场：来敌 已与我方接敌，战斗从混战中段开始。'] });
    expect(state.turnOrder.slice(0, 2)).toEqual(['m0', enemies[0]!.id]);
    // The band fills the first six places of the list, so this is its fifth member, already
    // wounded and moved out of formation.
    expect(state.units[4]).toMatchObject({ hp: 3, morale: 'WAVERING', combatPos: { q: -1, r: 1 } });
    // The count must come from the positions after the opening has moved the units, with six of
    // the band around this enemy.
    expect(enemies[0]!.surroundMaxAdjacentEnemiesThisRound).toBe(6);
  });

  test('without a turn order of its own begins with an enemy beside the band', () => {
    const { state, enemies } = meet(entityOf('QIN_ARMY'), bandOf(12), {
      ...fixed,
      forcedVariantId: 'trailer_qin_advance',
      openingMode: 'QIN_ADVANCE',
    });
    expect(state.turnOrder[0]).toBe(enemies[0]!.id);
  });

  test('that doesn’t exist changes nothing', () => {
    // An unknown name isn't an error. The battle starts in round 1, where a recorded opening would
    // start in round 2.
    const { state } = meet(entityOf('BANDIT'), bandOf(2), { ...fixed, openingMode: 'NO_SUCH_MODE' });
    expect(state.round).toBe(1);
  });
});
