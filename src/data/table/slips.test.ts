/*
 * Looks for slips between the CSV tables and the code that a running game would hide. One test
 * loads the source modules and then checks the tables they read, column by column and cell by
 * cell, against their schemas. The other counts the places where a word stands, with the whole
 * source as one place, and reports a name found in a single one. Both gather readable messages and
 * expect none.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { isMissing, tablesRead } from './schema';
import { rawRows, tableNames } from './tables';

/** Read with the schema of a larger table, whose other columns mean nothing here. */
const leftOut: Readonly<Record<string, readonly string[]>> = {
  enemy_backgrounds: [
    'recruitTier',
    'recruitWeight',
    'preferredCityTypes',
    'preferredBiomes',
    'preferredFacilities',
    'iconAssetPath',
  ],
  combat_pawn_demo_roster: ['perkIds', 'fixedHp', 'fixedResolve', 'startingHpRatio', 'startingFatigue', 'initiativeBonus'],
};

/** Missing columns and invalid cells. A running game says nothing of them and takes the defaults. */
function slipsIn({ name, schema, rows: read }: (typeof tablesRead)[number]): string[] {
  const rows = read();
  return Object.entries(schema).flatMap(([field, { column = field, accepts }]) => {
    // An absent column gives one message here, not one per row. A table without rows has no first
    // row to look at, so it yields nothing.
    if (rows[0] && !(column in rows[0])) return leftOut[name]?.includes(column) ? [] : [`${name} has no column ${column}`];
    const cells = rows.map((row) => row[column]);
    // A schema entry without a check gives undefined, which isn't false, so its cells pass.
    return cells.filter((cell) => !isMissing(cell) && accepts?.(cell) === false).map((cell) => `${name}.${column}: ${cell}`);
  });
}

test('every table has the columns that the game asks for, and a valid value in each filled cell', async () => {
  const modules = import.meta.glob(['/src/**/*.{ts,tsx}', '!**/*.test.*', '!**/*.worker.ts', '!/src/boot/**', '!/src/tools/**']);
  // Modules such as terrainTypes.ts read their tables while they load, so this wait must come
  // before tablesRead is looked at.
  await Promise.all(Object.values(modules).map((load) => load()));
  expect(tablesRead.flatMap(slipsIn)).toEqual([]);
});

/** Words that may stand in one place only: they refer to nothing, or no rule reads them. */
const standAlone: Readonly<Record<string, RegExp>> = {
  ambitions: /_(ge|lt|eq)_\d/,
  attack_motion_profiles: /^SHIELD_BASH$/,
  battle_layout_instances: /BOUNDARY/,
  battle_terrain_profiles: /^ROAMING_/,
  blood_grounds: /WATER$/,
  combat_corpse: /_flag$/,
  crisis_chains: /^WAR_RESOLVED$/,
  event_effects: /^(foundling|ration_locked|treasure_rumor)$/,
  pawn_slot_defaults: /^back_arm$/,
  perk_effects:
    /^(\w+MoveReduce|minMoveCost|heavyInjury\w+|no(HeadCrit|SurroundPenalty)|forceHeadOnBodyHit|durationTurns|moraleCheckOnDmg|max(Targets|UsesPerRound))$/,
  save_archive: /^YLST$/,
  traits: /^[a-z]+$/,
  world_map_tiles: /^([a-z_]+|ES)$/,
  world_marker_rules: /^(player_camp|\w+_ally)$/,
};

test('a name that a table uses is known elsewhere, in the code or in another row', () => {
  const places = new Map<string, number>();
  const note = (words: Iterable<string>) => {
    // The set makes a word count once per call, however often it stands there.
    for (const word of new Set(words)) places.set(word, (places.get(word) ?? 0) + 1);
  };
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((path) => /(?<!\.test)\.tsx?$/.test(path));
  // One call for the whole source: a word in ten files still adds 1. Test files are left out, so a
  // mention there doesn't make a name known.
  note(sources.flatMap((path) => readFileSync(`src/${path}`, 'utf8').match(/\w+/g) ?? []));
  const used: { readonly table: string; readonly column: string; readonly word: string }[] = [];
  for (const table of tableNames) {
    const rows = rawRows(table);
    for (const column of Object.keys(rows[0] ?? {})) {
      const cells = rows.flatMap((row) => row[column] || []);
      // the ids of the rows themselves are defined here, so they needn't be known elsewhere
      const isOwn = /(id|key)$/i.test(column) && new Set(cells).size === cells.length;
      for (const cell of cells) {
        const words = new Set(cell.match(/\w+/g));
        note(words);
        // "steel:2" counts as a name and a text with spaces doesn't. Of its words, the next line
        // takes "steel" and skips "2".
        const isName = !isOwn && /^[A-Za-z]\w+([,;:+=][\w.-]+)*$/.test(cell);
        if (isName) for (const word of words) if (/^[A-Za-z]\w/.test(word)) used.push({ table, column, word });
      }
    }
  }
  // Runs after the last table is noted, because a later one may hold the second place. A count of
  // 1 is the cell itself.
  const unknown = used.filter(({ table, word }) => places.get(word) === 1 && !standAlone[table]?.test(word));
  expect(unknown.map(({ table, column, word }) => `${table}.${column}: ${word}`)).toEqual([]);
});
