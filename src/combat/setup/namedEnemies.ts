import { optionalText, readTable, text } from '../../data/table/schema';

/** What a party with this name on the world map is, and how it behaves there. */
export interface NamedEnemy {
  readonly name: string;
  readonly enemyType: string;
  readonly worldAIType: string;
  readonly forcedVariantId?: string;
}

const rows = readTable(
  'named_enemies',
  { name: text(), enemyType: text('BANDIT'), worldAIType: optionalText(), forcedVariantId: optionalText() },
  ['name'],
);

export const namedEnemiesByName: ReadonlyMap<string, NamedEnemy> = new Map(
  rows.map((row) => [row.name, { ...row, worldAIType: row.worldAIType ?? row.enemyType }]),
);
