import { integer, list, number, readTable, text } from '../../data/table/schema';

const bossCompositions = readTable(
  'boss_compositions',
  {
    compositionKey: text(),
    enemyCountMultiplier: number(1, { min: 1 }),
    minimumExtraEnemies: integer(0, { min: 0 }),
    statMultiplier: number(1, { min: 1 }),
    /** The leaders: neither left out of a small party nor doubled in a large one. */
    protectedNames: list(),
  },
  ['compositionKey'],
);

/** How much larger and stronger the retinue of a legendary camp is. */
export type BossComposition = (typeof bossCompositions)[number];

export const getBossComposition = (key: string): BossComposition | undefined =>
  bossCompositions.find(({ compositionKey }) => compositionKey === key);
