import { parseArgs } from 'node:util';

/** The words and switches that a command was given. `--help` and an unknown switch print the explanation and end the program. */
export function readArguments<Switch extends string>(help: string, switches: readonly Switch[]) {
  const explain = (complaint?: string): never => {
    if (complaint) console.error(`${complaint}\n`);
    console.log(help);
    process.exit(complaint ? 1 : 0);
  };
  const read = () => {
    const options = Object.fromEntries([...switches, 'help'].map((name) => [name, { type: 'boolean' as const }]));
    try {
      return parseArgs({ allowPositionals: true, options });
    } catch (error) {
      return explain((error as Error).message);
    }
  };
  const { values, positionals } = read();
  if (values.help) explain();
  return { values: values as Partial<Record<Switch, boolean>>, words: positionals, explain };
}
