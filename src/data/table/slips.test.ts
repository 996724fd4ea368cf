import { expect, test } from 'vitest';
import { isMissing, tablesRead } from './schema';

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

/** What the author of a table would want to hear, and a running game keeps to itself. */
function slipsIn({ name, schema, rows: read }: (typeof tablesRead)[number]): string[] {
  const rows = read();
  return Object.entries(schema).flatMap(([field, { column = field, accepts }]) => {
    if (rows[0] && !(column in rows[0])) return leftOut[name]?.includes(column) ? [] : [`${name} has no column ${column}`];
    const cells = rows.map((row) => row[column]);
    return cells.filter((cell) => !isMissing(cell) && accepts?.(cell) === false).map((cell) => `${name}.${column}: ${cell}`);
  });
}

test('every table has the columns that the game asks for, and says something in each filled cell', async () => {
  const modules = import.meta.glob(['/src/**/*.{ts,tsx}', '!**/*.test.*', '!**/*.worker.ts', '!/src/boot/**', '!/src/tools/**']);
  await Promise.all(Object.values(modules).map((load) => load()));
  expect(tablesRead.flatMap(slipsIn)).toEqual([]);
});
