import { parseRawRows, type RawRow } from '../data/table/pipeTable';

/*
 * The table of enemy parties names every single fighter. People write three short lists instead: who there is (`enemy_cast`), who rides
 * together (`enemy_parties`: "山贼头目, 山贼*2") and which leaders roam the world (`enemy_roamers`). This makes the table from the lists.
 */

export interface EnemyTableSources {
  readonly cast: string;
  readonly parties: string;
  readonly roamers: string;
}

const castColumns = ['name', 'bg', 'aiType', 'type', 'aiConfig'];
const roamingColumns = [
  'roamingMinDay',
  'roamingCooldownDays',
  'roamingSpeedMin',
  'roamingSpeedMax',
  'roamingAlertRadius',
  'roamingChaseRadius',
  'roamingTerritoryRadius',
  'roamingWorldAIType',
  'roamingEntityType',
];
const columns = [
  'enemyType',
  'tier',
  'slotIndex',
  ...castColumns,
  ...roamingColumns,
  'variantId',
  'variantWeight',
  'perkIds',
  'forcedOnly',
];

/** "山贼头目, 山贼*2" → three names. */
const namesIn = (party: string): string[] =>
  party.split(',').flatMap((entry) => {
    const [name = '', count = '1'] = entry.trim().split('*');
    return Array.from({ length: Number(count) }, () => name);
  });

export function composeEnemyTable({ cast, parties, roamers }: EnemyTableSources): string {
  const people = new Map(parseRawRows(cast).map((person) => [person.name, person]));
  const roaming = new Map(parseRawRows(roamers).map((roamer) => [roamer.enemyType, roamer]));
  const rows = parseRawRows(parties).flatMap(({ party = '', enemyType, tier, variantId, variantWeight, forcedOnly }) =>
    namesIn(party).map((name, slotIndex): RawRow => {
      const person = people.get(name);
      if (!person) throw new Error(`enemy_cast.csv: nobody is called "${name}" (${enemyType} tier ${tier})`);
      const roamer = roaming.get(enemyType);
      // Only the first row of a type says how its leader roams.
      roaming.delete(enemyType);
      return { ...roamer, ...person, enemyType, tier, slotIndex: String(slotIndex), variantId, variantWeight, forcedOnly };
    }),
  );
  const lines = rows.map((row) => columns.map((column) => row[column] ?? '').join('|'));
  return `${[columns.join('|'), ...lines].join('\n')}\n`;
}
