/*
 * Searches the raw text of each table for asset paths and looks for them on disk, relative to the
 * directory in which the tests are run.
 */
import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { tableNames, tableText } from './tables';

test('every picture, sound and video that a table names lies in public/', () => {
  const missing = tableNames.flatMap((name) =>
    (tableText(name).match(/\/(?:assets|images|audio|videos)\/[\w./-]+\.\w+/g) ?? [])
      .filter((path) => !existsSync(`public${path}`))
      .map((path) => `${name}: ${path}`),
  );
  expect(missing).toEqual([]);
});
