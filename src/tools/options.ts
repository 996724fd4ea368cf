import { parseArgs } from 'node:util';
import { readRecord, type RecordOf, type Schema } from '../data/table/schema';

/**
 * Reads the options of a command like a row of a table. `--help` prints the explanation and ends the program. So does an option or a
 * value that the command doesn't know: a default in its place would quietly give the answer to another question.
 */
export function readOptions<S extends Schema, Switch extends string = never>(
  help: string,
  schema: S,
  switches: readonly Switch[] = [],
): RecordOf<S> & Readonly<Partial<Record<Switch, boolean>>> {
  const explain = (complaint?: string): never => {
    if (complaint) console.error(`${complaint}\n`);
    console.log(help.trim());
    process.exit(complaint ? 1 : 0);
  };
  const given = parse(Object.keys(schema), [...switches, 'help'], explain);
  if (given.help) explain();
  for (const [name, { accepts }] of Object.entries(schema)) {
    const word = given[name];
    if (typeof word === 'string' && accepts?.(word) === false) explain(`--${name} can't be ${word}.`);
  }
  return { ...given, ...readRecord(schema, given as Readonly<Record<string, string | undefined>>) } as ReturnType<
    typeof readOptions<S, Switch>
  >;
}

function parse(words: readonly string[], switches: readonly string[], explain: (complaint: string) => never) {
  const options = {
    ...Object.fromEntries(words.map((name) => [name, { type: 'string' as const }])),
    ...Object.fromEntries(switches.map((name) => [name, { type: 'boolean' as const }])),
  };
  try {
    return parseArgs({ options }).values;
  } catch (error) {
    return explain((error as Error).message);
  }
}
