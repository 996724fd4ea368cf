/*
 * Builds whole sieges from seeded random numbers and checks who takes part, where they stand and
 * what the commander carries. `storm` supplies the state for the siege quests, and the raid builds
 * its own without a quest. The first two tests look at the freshly built state. The placement
 * tests pass it through `prepareCombatState` first, because they judge the hexes against the
 * finished ground.
 */
import { describe, expect, test } from 'vitest';
import { difficultyIds, type DifficultyId } from '../../data/difficulty';
import { stringSeededRandom } from '../../data/random';
import { makeMercenary, makeParty } from '../../people/testPeople';
import type { Quest } from '../../world/types';
import { prepareCombatState } from '../field/prepareCombatState';
import { getUnitFootprintHexes } from '../rules/footprint';
import { hexKey } from '../rules/hex';
import { getSiegeRamLane, isOpenGround } from '../rules/siegeRam';
import type { CombatState, CombatUnit } from '../types';
import { buildCombatState } from './buildCombatState';

/**
 * What a test may vary; anything left out falls back to the defaults of `storm`.
 */
interface Storming {
  readonly tier?: number;
  readonly difficulty?: DifficultyId;
  readonly band?: number;
  readonly quest?: Partial<Quest>;
  readonly questDifficulty?: number;
}

/** A siege on the last days of the world, with the largest garrisons. */
function storm({ tier = 1, difficulty = 'NORMAL', band = 12, quest, questDifficulty }: Storming = {}): CombatState {
  // Each member gets his own formation index, so a band of 12 fills one column of nine and starts
  // a second.
  const mercenaries = Array.from({ length: band }, (_, i) => makeMercenary({ id: `m${i}`, formationIndex: i }));
  const entity = { id: 'city', name: '守军', type: 'QIN_ARMY', x: 0, y: 0 };
  // The seed is made of tier and difficulty, so the same pair draws the same numbers on each run.
  // The quest is spread last and may override the fields before it.
  return buildCombatState(makeParty({ mercenaries, day: 190, difficulty }), [], [], entity, {
    rng: stringSeededRandom(`${tier}${difficulty}`),
    terrainTypeOverride: 'PLAINS',
    encounterKindOverride: 'SIEGE',
    questDifficulty,
    siegeQuest: { id: 'q', type: 'SIEGE', siegeTier: tier, ...quest },
  }).combatState;
}

/**
 * Keeps the order of the units, which the numbered names expected below rely on.
 */
const inRole = ({ units }: CombatState, role: CombatUnit['combatRole']) => units.filter(({ combatRole }) => combatRole === role);

test('a ram, those who push it, allies, a gate, archers above it and a commander behind', () => {
  const state = storm();
  const [ram] = inRole(state, 'SIEGE_RAM');
  const [gate] = inRole(state, 'SIEGE_GATE');
  const engineers = inRole(state, 'SIEGE_ENGINEER');
  // Ram and gate are tied by id, not by position, so the link is checked against the gate found in
  // the same state.
  expect(ram).toMatchObject({ name: '攻城车', maxHp: 260, linkedScenarioUnitId: gate!.id, combatPos: { q: -6, r: 0 } });
  expect(gate).toMatchObject({ team: 'ENEMY', maxHp: 180, combatPos: { q: 3, r: -1 }, aiConfig: ['MORALE_IMMUNE'] });
  // Matching against an array also fixes its length: exactly two engineers, both linked to the
  // scenario in order, with the second checked by name and place.
  expect(engineers).toMatchObject([
    { name: '工程兵1', maxHp: 106, linkedScenarioUnitId: ram!.id },
    { name: '工程兵2', combatPos: { q: -6, r: 1 } },
  ]);
  expect(inRole(state, 'SIEGE_ALLY')).toMatchObject([
    { name: '自立乡勇1', aiType: 'ARMY', team: 'PLAYER', isAiControlled: true },
    { name: '自立乡勇2', aiType: 'TANK', countsForTeamRout: false },
  ]);
  const archers = inRole(state, 'SIEGE_WALL_DEFENDER');
  expect(archers).toHaveLength(3);
  // Holds for defenders who were given a bow for the wall as well as for born archers.
  expect(archers.every(({ equipment, aiType }) => aiType === 'ARCHER' && equipment.mainHand!.twoHanded)).toBe(true);
  // This quest names no commander, so the default title is expected, and without a finale he is no
  // boss. At q 8 he stands five columns behind the gate at q 3.
  expect(inRole(state, 'SIEGE_COMMANDER')).toMatchObject([
    { name: '守城主将', morale: 'CONFIDENT', isBossUnit: false, siegeReserveUntilGateBreached: true, combatPos: { q: 8, r: 0 } },
  ]);
  expect(state.siege!.commanderUnitId).toBe(inRole(state, 'SIEGE_COMMANDER')[0]!.id);
});

test('a commander with a name fights with the gear he is known by', () => {
  // The name is the key to the commander's own gear, so it has to match the table to the letter.
  // The finale is what makes him a boss here.
  const quest: Partial<Quest> = { siegeCommanderName: '合纵重镇主将·赵玄朔', questGroup: 'FINALE', routeId: 'QIN' };
  const state = storm({ tier: 3, quest });
  const [commander] = inRole(state, 'SIEGE_COMMANDER');
  // A null off hand is demanded outright: a shield left over from the issued gear would fail the
  // test.
  expect(commander).toMatchObject({
    name: '合纵重镇主将·赵玄朔',
    isBossUnit: true,
    equipment: {
      mainHand: { templateId: 'w_unique_bawang', guaranteedEquipmentLoot: true },
      offHand: null,
      armor: { templateId: 'a_unique_jinlv' },
    },
  });
  // Finding the eighth name shows that the numbering gets this far and leaves the exact number of
  // allies open.
  expect(inRole(state, 'SIEGE_ALLY').map(({ name }) => name)).toContain('秦军援兵8');
});

describe('everybody has a hex of his own that he can stand on, and the ram its way', () => {
  // Each of the three tiers is paired with every difficulty, since both may change how many units
  // need room.
  const cases = [1, 2, 3].flatMap((tier) => difficultyIds.map((difficulty) => ({ tier, difficulty })));

  test.each(cases)('tier $tier on $difficulty, with a band of 20', ({ tier, difficulty }) => {
    const quest: Partial<Quest> = { questGroup: 'FINALE' };
    const built = storm({ tier, difficulty, band: 20, quest, questDifficulty: 3 });
    const state = prepareCombatState({ ...built, terrainSeed: 5 });
    // Counts all hexes a unit covers, not just its position. If two units share one, the set is
    // smaller than the list.
    const hexes = state.units.flatMap(getUnitFootprintHexes).map(hexKey);
    expect(new Set(hexes).size).toBe(hexes.length);
    const lane = getSiegeRamLane(state);
    // The comparison with 3 is made first, then compared with the team: players must stand west of
    // column 3, enemies in it or beyond.
    const stands = ({ combatPos, team }: CombatUnit) =>
      isOpenGround(state, combatPos) && !lane.has(hexKey(combatPos)) && combatPos.q < 3 === (team === 'PLAYER');
    // Structures are left out, as the gate and the ram may stand where no soldier can.
    const misplaced = state.units.filter((unit) => !unit.isCombatStructure && !stands(unit));
    // Names and hexes are compared instead of a count, so a failure tells who stands wrong and
    // where.
    expect(misplaced.map(({ name, combatPos }) => `${name} ${hexKey(combatPos)}`)).toEqual([]);
  });

  test('raiders of a stronghold, too', () => {
    const mercenaries = Array.from({ length: 12 }, (_, i) => makeMercenary({ id: `m${i}`, formationIndex: i }));
    const raiders = { id: 'raid', name: '山贼', type: 'BANDIT', x: 0, y: 0 };
    // No siege quest is passed, only the kind of encounter, so this covers a siege without quest
    // data.
    const { combatState } = buildCombatState(makeParty({ mercenaries, day: 190 }), [], [], raiders, {
      rng: stringSeededRandom('raid'),
      terrainTypeOverride: 'PLAINS',
      encounterKindOverride: 'SIEGE',
    });
    // The units are taken out for the checks and put back beside the field, because the ground is
    // judged with them on it.
    const { units, ...field } = prepareCombatState({ ...combatState, terrainSeed: 5 });
    expect(units.filter(({ combatPos }) => !isOpenGround({ units, ...field }, combatPos))).toEqual([]);
    expect(new Set(units.map(({ combatPos }) => hexKey(combatPos))).size).toBe(units.length);
  });
});
