/*
 * Loads two trade tables once, when the module is first imported, and turns their rows into maps
 * for lookup. Supply is found through a biome and then a good, either of which may be absent.
 * Market states have a neutral entry to fall back on, so that lookup gives a result for every
 * state.
 */
import { number, readTable, text, type RecordOf } from '../../data/table/schema';

/* Which goods each biome produces or needs, and how a city's state changes its prices and stock. */

const supplySchema = {
  biome: text(),
  goodId: text(),
  /** PRODUCE, NORMAL or DEMAND. */
  supplyType: text('NORMAL'),
  priceMult: number(1),
  stockMin: number(),
  stockMax: number(),
};

export type TradeSupplyEntry = RecordOf<typeof supplySchema>;

const supplyRows = readTable('biome_trade_supply', supplySchema, ['biome', 'goodId']);

/** By biome, then by good. */
export const biomeTradeSupply: ReadonlyMap<string, ReadonlyMap<string, TradeSupplyEntry>> = new Map(
  [...new Set(supplyRows.map(({ biome }) => biome))].map((biome) => [
    biome,
    new Map(supplyRows.filter((row) => row.biome === biome).map((row) => [row.goodId, row])),
  ]),
);

const marketStateSchema = { state: text(), buyMult: number(1), sellMult: number(1), stockMult: number(1), description: text() };

export type MarketStateModifiers = RecordOf<typeof marketStateSchema>;

const calm: MarketStateModifiers = { state: 'NORMAL', buyMult: 1, sellMult: 1, stockMult: 1, description: '供需平稳' };

/**
 * The built-in calm row comes first because a later row with the same key replaces it: a NORMAL
 * row in the table wins.
 */
export const marketStateModifiers: ReadonlyMap<string, MarketStateModifiers> = new Map(
  [calm, ...readTable('market_states', marketStateSchema, ['state'])].map((row) => [row.state, row]),
);

/**
 * An undefined or unknown state gets the NORMAL row, which exists even if the table is empty.
 */
export const getMarketState = (state: string | undefined): MarketStateModifiers =>
  marketStateModifiers.get(state ?? '') ?? marketStateModifiers.get('NORMAL')!;
