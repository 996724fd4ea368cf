/*
 * Builds ready combat states from two tables of test fighters. The tables are read when the module
 * loads, and each RosterTest carries its rows together with its messages. getRosterTestRefusal
 * should be asked first, because buildRosterTest doesn't check the gear and would leave an unknown
 * piece out. Each row becomes one unit, and the units' initiative then gives the turn order.
 */
import type { AiType, CombatState, CombatUnit } from '../combat/types';
import { getTurnStartAp } from '../data/creatures';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { emptyBag } from '../data/items/labels';
import { stringSeededRandom } from '../data/random';
import {
  choice,
  integer,
  list,
  number,
  optionalNumber,
  optionalText,
  readTable,
  text,
  type RecordOf,
} from '../data/table/schema';
import { generateMercenary } from '../people/generation';
import { putOnFixedGear } from './rosterPresets';

/* Battles between two small groups, each made to try out one thing: how pawns are drawn, how weapons work. */

const rowSchema = {
  /** Also the seed: the same line is the same person in every run. */
  rowId: text(),
  team: choice(['ENEMY', 'PLAYER'], 'PLAYER'),
  name: text(),
  backgroundId: text('FARMER'),
  formationIndex: integer(0, { min: 0 }),
  q: integer(),
  r: integer(),
  aiType: text('BANDIT'),
  mainHandId: text(),
  offHandId: optionalText(),
  armorId: optionalText(),
  helmetId: optionalText(),
  bodyBaseId: text(),
  headNeckId: text(),
  perkIds: list(),
  fixedHp: optionalNumber(),
  fixedResolve: optionalNumber(),
  startingHpRatio: number(1, { min: 0.05, max: 1 }),
  startingFatigue: integer(0, { min: 0 }),
  initiativeBonus: integer(),
};

/**
 * Derived from the schema, so a column added there appears here by itself.
 */
export type GmTestRosterRow = RecordOf<typeof rowSchema>;

const readRoster = (table: string): readonly GmTestRosterRow[] =>
  readTable(table, rowSchema, ['rowId', 'name', 'mainHandId', 'bodyBaseId', 'headNeckId']);

export interface RosterTest {
  /**
   * Goes into the unit ids: row `a` of `pawn-demo` becomes `gm-pawn-demo-a`.
   */
  readonly id: string;
  readonly label: string;
  readonly rows: readonly GmTestRosterRow[];
  /**
   * The refusal given when the table has no rows.
   */
  readonly emptyMessage: string;
  /**
   * The only entry in the combat log when the battle begins.
   */
  readonly openingLine: string;
}

export const pawnArtDemo: RosterTest = {
  id: 'pawn-demo',
  label: '纸娃娃美术 Demo',
  rows: readRoster('combat_pawn_demo_roster'),
  emptyMessage: '纸娃娃 Demo 阵容为空，请检查 combat_pawn_demo_roster.csv',
  openingLine: 'GM 纸娃娃美术 Demo：3 套人物、武器、护甲、头盔、盾牌配置。',
};

export const weaponMechanicsTest: RosterTest = {
  id: 'weapon-test',
  label: '刀锤机制测试',
  rows: readRoster('combat_weapon_test_roster'),
  emptyMessage: '刀锤测试阵容为空，请检查 combat_weapon_test_roster.csv',
  openingLine: 'GM 刀锤机制测试：双方相邻开局，可验证流血、斩首、碎甲、趔趄、累计疲劳与击晕。',
};

/** What is wrong with the test's table, or null. */
export function getRosterTestRefusal({ label, rows, emptyMessage }: RosterTest): string | null {
  // Without this check an empty table would pass, since no rows means no missing gear.
  if (rows.length === 0) return emptyMessage;
  // Ids of all four slots are gathered and made unique, so a piece missing from several rows is
  // named once. Slots without an id are skipped.
  const named = rows.flatMap(({ mainHandId, offHandId, armorId, helmetId }) => [mainHandId, offHandId, armorId, helmetId]);
  const missing = [...new Set(named)].filter((id) => id && !equipmentTemplatesById.has(id));
  return missing.length > 0 ? `${label}装备不存在：${missing.join('、')}` : null;
}

/**
 * Stands in for fixedHp and fixedResolve where a row leaves them out. A 0 in the row counts as
 * given.
 */
const usual = { PLAYER: { hp: 120, resolve: 62 }, ENEMY: { hp: 110, resolve: 56 } };
/**
 * Heavy armour can't push the maximum fatigue below this.
 */
const leastMaxFatigue = 30;

/**
 * The row id seeds the random source, so moving a row changes its initiative through `place` but
 * not the person generated from it.
 */
function buildTestUnit(row: GmTestRosterRow, place: number, testId: string): CombatUnit {
  const id = `gm-${testId}-${row.rowId}`;
  const { team, name, backgroundId, formationIndex, q, r, bodyBaseId, headNeckId } = row;
  const born = generateMercenary(id, {
    name,
    backgroundId,
    formationIndex,
    traits: [],
    fixedHp: row.fixedHp ?? usual[team].hp,
    fixedResolve: row.fixedResolve ?? usual[team].resolve,
    rng: stringSeededRandom(row.rowId),
  });
  const equipment = putOnFixedGear(id, row);
  const burden = (equipment.armor?.maxFatiguePenalty ?? 0) + (equipment.helmet?.maxFatiguePenalty ?? 0);
  // With 100 at birth and penalties of 15 and 5, 80 remain; with penalties of 75 in sum, the floor
  // of 30 applies.
  const maxFatigue = Math.max(leastMaxFatigue, born.maxFatigue - burden);
  // Health is a share of the maximum, rounded down but at least 1: 110 at a ratio of 0.05 gives 5.
  // `place` is the row's position and separates equal initiatives: of two fighters with 100, the
  // one in row 0 keeps 100 and the one in row 3 gets 103 and acts earlier.
  const unit: CombatUnit = {
    ...born,
    appearance: { bodyId: 'body_01', bodyBaseId, headNeckId },
    perks: row.perkIds,
    equipment,
    bag: emptyBag,
    maxFatigue,
    hp: Math.max(1, Math.floor(born.maxHp * row.startingHpRatio)),
    fatigue: Math.min(maxFatigue, row.startingFatigue),
    stats: { ...born.stats, initiative: born.stats.initiative + row.initiativeBonus + place },
    team,
    combatPos: { q, r },
    currentAP: 0,
    crossbowLoaded: true,
    aiType: team === 'ENEMY' ? (row.aiType as AiType) : undefined,
    unitType: 'HUMANOID',
    spawnTier: 0,
  };
  // Action points are worked out from the whole unit, so it is first built with 0 and then copied
  // with the real value.
  return { ...unit, currentAP: getTurnStartAp(unit) };
}

/**
 * Units stay in table order, while turnOrder is a sorted list of their ids, highest initiative
 * first. Those still equal after the bonus keep their table order.
 */
export function buildRosterTest({ id, rows, openingLine }: RosterTest, terrainType: string): CombatState {
  const units = rows.map((row, place) => buildTestUnit(row, place, id));
  return {
    units,
    turnOrder: units.toSorted((a, b) => b.stats.initiative - a.stats.initiative).map((unit) => unit.id),
    currentUnitIndex: 0,
    round: 1,
    combatLog: [openingLine],
    terrainType,
    difficulty: 'NORMAL',
    encounterKind: 'ROAMING',
    campEntityType: 'BANDIT',
    factionTactics: 'BANDIT',
  };
}
