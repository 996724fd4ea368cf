/*
 * Builds the combat state for one enemy party and prints its units as a table. The options go
 * through meetEnemy, which makes the entity and its camp or siege, and then buildCombatState,
 * which fills the party. describeUnit turns each unit into a row of text, and layOut aligns the
 * rows under the header. No battle is played.
 */
import { buildCombatState } from '../combat/setup/buildCombatState';
import { enemyCompositions } from '../combat/setup/compositions';
import type { CombatUnit } from '../combat/types';
import { difficultyIds } from '../data/difficulty';
import { perksById } from '../data/perks';
import { stringSeededRandom } from '../data/random';
import { choice, number, optionalNumber, optionalText, text } from '../data/table/schema';
import { defaultParty } from '../game/defaultParty';
import type { Party } from '../world/types';
import { meetEnemy } from './encounter';
import { readOptions } from './options';

const enemies = [...enemyCompositions.keys()];

const given = readOptions(
  `
Prints an enemy party: who comes, how strong, with what, and where he stands.

npm run foes -- --type BANDIT --day 40
npm run foes -- --type BOSS_MINE --day 90 --difficulty EXPERT --seed 7
npm run foes -- --type QIN_ARMY --day 150 --siege 2 --finale
npm run foes -- --type UNDEAD --tier 2 --variant ghost_mix   just as the table has it, without any scaling
npm run foes -- --rebuild                                    writes csv/enemy_compositions.csv anew from csv/src/

--contract 2   a contract's own difficulty, 1 to 3
--camp         the guards of an ordinary camp

Types: ${enemies.join(' ')}
`,
  {
    type: choice(enemies, 'BANDIT'),
    day: number(1),
    difficulty: choice(difficultyIds, 'NORMAL'),
    contract: optionalNumber(),
    tier: optionalNumber(),
    variant: optionalText(),
    siege: optionalNumber(),
    seed: text('1'),
  },
  ['camp', 'finale'],
);

/** In columns of a terminal, where a Chinese character takes two. */
const widthOf = (text: string): number => [...text].reduce((width, char) => width + (char > '\u2000' ? 2 : 1), 0);

/**
 * Needs at least one row, as the first sets the number of columns, and every row must have a cell
 * for each of them. Padding goes by widthOf: under the header name, 山贼头目 takes 8 places, so name
 * gets 4 blanks. Counting characters would find both equally long and add none.
 */
function layOut(rows: readonly (readonly string[])[]): string {
  const widths = rows[0]!.map((_, column) => Math.max(...rows.map((row) => widthOf(row[column]!))));
  return rows
    .map((row) =>
      row
        .map((cell, column) => cell + ' '.repeat(widths[column]! - widthOf(cell)))
        .join('  ')
        .trimEnd(),
    )
    .join('\n');
}

/**
 * One title for each cell of describeUnit, in the same order: a column added to one must be added
 * to the other. first stands over initiative and heart over resolve, where an exclamation mark
 * means that the unit starts CONFIDENT.
 */
const header = ['name', 'kind', 'life', 'melee', 'ranged', 'def', 'first', 'heart', 'place', 'hands', 'armour', 'perks, bag'];

function describeUnit(unit: CombatUnit): string[] {
  const { stats, equipment, combatPos, perks, bag } = unit;
  // Empty hands, missing armour and perk ids that perksById doesn't know vanish here, so that no
  // stray plus sign is left between names.
  const names = (items: readonly ({ readonly name: string } | null | undefined)[]) =>
    items.flatMap((item) => item?.name ?? []).join(' + ');
  return [
    `${unit.name}${unit.isChampion ? '★' : ''}`,
    [unit.aiType, unit.background, unit.combatRole?.replace('SIEGE_', '')].filter(Boolean).join(' '),
    String(unit.maxHp),
    String(stats.meleeSkill),
    String(stats.rangedSkill),
    `${stats.meleeDefense}/${stats.rangedDefense}`,
    String(stats.initiative),
    `${stats.resolve}${unit.morale === 'CONFIDENT' ? '!' : ''}`,
    `${combatPos.q},${combatPos.r}`,
    names([equipment.mainHand, equipment.offHand]),
    names([equipment.armor, equipment.helmet]),
    names([...perks.map((id) => perksById.get(id)), ...bag]),
  ];
}

function describeFoes(): string {
  const { tier } = given;
  // Besides the type, meetEnemy takes camp, siege and finale from the options. Its own options are
  // spread last below, so a siege adds its quest and overrides the encounter kind.
  const { entity, camps, options } = meetEnemy(given.type, given);
  const party: Party = { ...defaultParty, day: given.day, difficulty: given.difficulty };
  // Scaling is switched off only together with a forced tier. The test is for undefined, so a tier
  // of 0 would count as given. The tier that comes back is the one printed, whether it was forced
  // or not.
  const { combatState, tier: actualTier } = buildCombatState(party, [], camps, entity, {
    rng: stringSeededRandom(given.seed),
    terrainTypeOverride: 'PLAINS',
    forcedVariantId: given.variant,
    questDifficulty: given.contract,
    ...(tier === undefined ? {} : { disableScaling: true, forcedTier: tier }),
    ...options,
  });
  const foes = combatState.units.map(describeUnit);
  // The first line of the combat log serves as the title of the table.
  return `${combatState.combatLog[0]}  T${actualTier}, ${combatState.encounterKind}, ${foes.length}\n\n${layOut([header, ...foes])}`;
}

console.log(describeFoes());
