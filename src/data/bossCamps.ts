import { list, number, readTable, text } from './table/schema';

/** The legendary camps: where on the map each may lie, who holds it, and the treasures he guards. */
export const bossCampDefinitions = readTable(
  'boss_camps',
  {
    id: text(),
    name: text(),
    region: text(),
    preferredTerrain: list(),
    /** The band of latitude, as shares of the map's height. */
    yRangeMin: number(),
    yRangeMax: number(),
    uniqueLootIds: list(),
    bossCompositionKey: text(),
    spawnCooldown: number(),
    bossName: text(),
  },
  ['id'],
).map((camp) => ({ ...camp, bossName: camp.bossName || camp.name }));
