/*
 * Follows goods through a city's market: the price asked and paid, the merchant's hints, then
 * buying, selling and the order on the shelf. Most expected numbers can be worked out from the
 * factors in the price functions, each price being rounded down. Purchases and sales return new
 * parties and cities, and the tests pass these on to check what a second attempt does. Goods for
 * sale are told apart by object identity, pieces in the inventory by id.
 */
import { describe, expect, it } from 'vitest';
import { blueprintItems, consumableTemplates, equipmentTemplatesById, tradeGoodTemplates } from '../data/items/catalogue';
import { indexById } from '../data/table/schema';
import type { ItemInstance } from '../data/items/types';
import { makeMercenary, makeParty } from '../people/testPeople';
import { originsById } from '../world/gen/origins';
import { makeCity } from '../world/testWorld';
import type { City, Party } from '../world/types';
import { filterMarketItems } from './marketLists';
import { getBuyPrice, getMarketSellPrice, quoteMarketBuyPrice, quoteMarketSellPrice } from './marketPrices';
import { buyMarketItem, getPurchaseQuote, listBulkSaleTiers, listGoods, sellAllOfRarity, sellInventoryItem } from './trade';
import { getTradePriceIntel, hasTradePriceIntel } from './tradeIntel';

const goods = indexById(tradeGoodTemplates);
const good = (id: string): ItemInstance => goods.get(id)!;
/**
 * Half worn, so its durability ratio is 0.5. With a value of 400 it costs 400 × 1.5 × 0.5 = 300
 * and sells for 400 × 0.5 × 0.5 = 100 in a plain city.
 */
const sword: ItemInstance = { ...equipmentTemplatesById.get('w_sword_1')!, value: 400, durability: 40, maxDurability: 80 };
const haggler = makeMercenary({ perks: ['bg_social_bargain'] });
const trusted = { nationState: { relations: { WEI: 65 } } } as unknown as Partial<Party>;
const merchant = { marketBuyPriceMultiplier: 0.9, marketSellPriceMultiplier: 1.1, originId: 'MERCHANT_CARAVAN' };

describe('prices', () => {
  // Supply acts on both sides alike: steppe horses cost and fetch about 0.6 of the desert price.
  // Salt sells for 220 because the sale is capped at one below the 221 it costs. The captive's
  // wear doesn't count: friendship makes 400 into 360 or 440. A base price of its own replaces
  // value times markup in buying, while selling still starts from the value of 400.
  it.each<[string, ItemInstance, Partial<City>, Partial<Party>, number, number]>([
    ['of horses where nobody breeds them', good('tg_horse'), { biome: 'FAR_SOUTH_DESERT' }, {}, 1609, 1470],
    ['of horses from the steppe', good('tg_horse'), { biome: 'NORTHERN_TUNDRA' }, {}, 965, 882],
    ['of grain in a famine', good('tg_grain'), { biome: 'FAR_SOUTH_DESERT', state: 'FAMINE' }, {}, 993, 362],
    ['for merchants among friends', good('tg_salt'), { state: 'PROSPEROUS' }, { ...merchant, ...trusted }, 221, 220],
    ['of a worn sword', sword, { priceModifier: 1.1 }, {}, 330, 110],
    ['of a captive among friends', { ...sword, type: 'CAPTIVE' }, {}, trusted, 360, 440],
    ['of an item with a base price of its own', { ...sword, durability: 80, marketBaseBuyPrice: 30000 }, {}, {}, 30000, 200],
  ])('%s', (_, item, place, own, buy, sell) => {
    const [city, party] = [makeCity(place), makeParty(own)];
    expect([getBuyPrice(item, city, party), getMarketSellPrice(item, city, party)]).toEqual([buy, sell]);
  });

  it('are better once a day for a band with a haggler on the road, and follow the difficulty', () => {
    const city = makeCity({ priceModifier: 1.1 });
    const tags = (own: Partial<Party>) => {
      const party = makeParty({ mercenaries: [haggler], ...own });
      return [quoteMarketBuyPrice(sword, city, party), quoteMarketSellPrice(sword, city, party)];
    };
    // The last bargain was on day 3 and day 4.5 counts as day 4, so haggling is open. A bonus of
    // 3% turns 330 into 320 and 110 into 113, and the easy difficulty then makes 113 × 1.4 into
    // 158. Rounding happens at both steps.
    expect(tags({ day: 4.5, lastBargainDay: 3, difficulty: 'EASY' })).toEqual([320, 158]);
    // Day 4 is used up, so the plain 330 stands, and only the sale shrinks with the difficulty,
    // from 110 to 66.
    expect(tags({ day: 4.5, lastBargainDay: 4, difficulty: 'EXPERT' })).toEqual([330, 66]);
    // A haggler stationed in a stronghold doesn't travel along, so there is no bonus.
    expect(tags({ mercenaries: [{ ...haggler, stationedStrongholdId: 's' }] })).toEqual([330, 110]);
  });
});

describe('a merchant sees how good a price is', () => {
  const party = makeParty();
  const salt = good('tg_salt');
  // Purchases are measured against a reference price: 273 is about 15% below 322. For sales,
  // profitGold is the offer minus the 300 paid earlier.
  it.each([
    ['BUY', 322, { level: 'NEUTRAL', referenceDeltaPercent: 0, referencePrice: 322 }],
    ['BUY', 273, { level: 'FAVORABLE', referenceDeltaPercent: -15 }],
    ['SELL', 400, { level: 'FAVORABLE', profitGold: 100 }],
    ['SELL', 200, { level: 'UNFAVORABLE', profitGold: -100 }],
  ] as const)('%s for %d', (side, price, intel) => {
    expect(getTradePriceIntel({ ...salt, tradePurchasePrice: 300 }, price, side, party)).toMatchObject(intel);
  });

  it('of trade goods only, and only a merchant', () => {
    expect(getTradePriceIntel(sword, 100, 'BUY', party)).toBeUndefined();
    // This salt has no remembered purchase price, so no profit can be given.
    expect(getTradePriceIntel(salt, 280, 'SELL', party)).not.toHaveProperty('profitGold');
    const { name: originName } = originsById.get(merchant.originId)!;
    // A merchant is recognised by the id of his origin, or by its name when the id is absent.
    expect([merchant, { originName }, {}].map((own) => hasTradePriceIntel(makeParty(own)))).toEqual([true, true, false]);
  });
});

describe('buying', () => {
  const food = consumableTemplates.find(({ subType }) => subType === 'FOOD')!;
  const [plan, knownPlan] = blueprintItems as [ItemInstance, ItemInstance];

  it('takes the very good that was chosen, remembers its price and spends the haggling', () => {
    // Two equal copies, so that only identity can tell which one was bought.
    const horses = [{ ...good('tg_horse') }, { ...good('tg_horse') }];
    const city = makeCity({ market: horses, biome: 'FAR_SOUTH_DESERT' });
    // The horse costs 1609 without haggling, more than the 1600 in the purse. The bargain brings
    // it down to 1560, so the check for gold has to use the haggled price.
    const party = makeParty({ gold: 1600, mercenaries: [haggler], day: 3.2 });
    const { nextParty, nextCity, message } = buyMarketItem(party, city, horses[1]!);
    expect(nextCity.market).toEqual([horses[0]]);
    // The toEqual above would pass with either horse left over; toBe proves that the other one
    // stayed.
    expect(nextCity.market[0]).toBe(horses[0]);
    expect(nextParty).toMatchObject({ gold: 1600 - 1560, lastBargainDay: 3, inventory: [{ tradePurchasePrice: 1560 }] });
    expect(message).toBe('购买了 马匹');
    expect(() => buyMarketItem(nextParty, nextCity, horses[0]!)).toThrow('金币不足！');
  });

  it('turns food into supplies and blueprints into knowledge', () => {
    const city = makeCity({ market: [food, plan] });
    const fed = buyMarketItem(makeParty(), city, food);
    // Food goes straight into the party's supplies and takes no room in the inventory.
    expect(fed.nextParty).toMatchObject({ food: food.effectValue, inventory: [] });
    expect(fed.message).toBe(`购买了 ${food.name}（粮食 +${food.effectValue}）`);
    const taught = buyMarketItem(fed.nextParty, fed.nextCity, plan);
    expect(taught.nextParty.unlockedBlueprintIds).toEqual([plan.id]);
    expect(taught.message).toBe(`习得图谱：${plan.name}`);
  });

  it('is refused with the reason that was shown', () => {
    const full = Array.from({ length: 80 }, (_, i) => ({ ...sword, id: `s${i}` }));
    const city = makeCity({ market: [sword, knownPlan] });
    const party = makeParty({ gold: 99999, inventory: full, unlockedBlueprintIds: [knownPlan.id] });
    // The gold is ample, so money can't be the reason. The last item equals the sword but is
    // another object, and so isn't on the market.
    const reasons = [sword, knownPlan, { ...sword }].map((item) => getPurchaseQuote(party, city, item).reason);
    expect(reasons).toEqual(['背包已满，无法购买该物品！', '已习得该图谱，无需重复购买', '此货已不在市上']);
    expect(() => buyMarketItem(party, city, sword)).toThrow('背包已满，无法购买该物品！');
    // A known blueprint disappears from the goods on show, while the sword stays listed although
    // the bag is full.
    expect(listGoods(party, city)).toEqual([sword]);
  });
});

describe('selling', () => {
  const city = makeCity();
  const blade = (id: string, own: Partial<ItemInstance> = {}): ItemInstance => ({ ...sword, id, rarity: 'COMMON', ...own });
  const inventory = [blade('a'), blade('b', { isLocked: true }), blade('c'), blade('d', { rarity: 'RARE' })];
  // Pieces a and d wait for repair; a sold piece must leave that queue too, or its id would point
  // to nothing.
  const party = makeParty({ gold: 0, inventory, inventoryRepairQueueItemIds: ['a', 'd'], mercenaries: [haggler] });

  it('one piece pays the price that was shown', () => {
    const { nextParty, message } = sellInventoryItem(party, city, 'a');
    // The plain offer of 100 rises by 3% to 103, and the sale uses up the day's bargain.
    expect(nextParty).toMatchObject({ gold: 103, lastBargainDay: 1, inventoryRepairQueueItemIds: ['d'] });
    expect(nextParty.inventory).toEqual(inventory.slice(1));
    expect(message).toBe(`出售了 ${sword.name} (+103)`);
    expect(() => sellInventoryItem(party, city, 'b')).toThrow('装备已锁定，无法出售');
    expect(() => sellInventoryItem(nextParty, city, 'a')).toThrow('该物品已不在背包中');
  });

  it('all pieces of a rarity leaves out locked ones, and doesn’t use up the haggling', () => {
    // Only a and c count: b is locked and d is rare. Without haggling they bring 2 × 100, where
    // two haggled sales would show as 206.
    expect(listBulkSaleTiers(party, city)[0]).toMatchObject({ label: '凡品', count: 2, gold: 200 });
    const { nextParty, message } = sellAllOfRarity(party, city, 'COMMON');
    expect(nextParty.inventory.map(({ id }) => id)).toEqual(['b', 'd']);
    expect(nextParty).toMatchObject({ gold: 200, inventoryRepairQueueItemIds: ['d'] });
    expect(nextParty.lastBargainDay).toBeUndefined();
    expect(message).toBe('已一键卖出凡品装备 2 件 (+200)');
    expect(() => sellAllOfRarity(party, city, 'EPIC')).toThrow('没有可卖出的该品质装备');
  });
});

it('lays out consumables in turn', () => {
  const kinds = ['FOOD', 'FOOD', 'MEDICINE', 'SALVE', 'REPAIR_KIT', 'FOOD'];
  const shelf = kinds.map((subType, i) => ({ ...sword, id: `${subType}${i}`, type: 'CONSUMABLE', subType }) as ItemInstance);
  const ids = filterMarketItems([sword, ...shelf], 'CONSUMABLE').map(({ id }) => id);
  // The first round takes one each of food, medicine and repair kit. The later rounds have just
  // food left, and the salve, whose kind has no filter, comes at the end. The sword is no
  // consumable and drops out.
  expect(ids).toEqual(['FOOD0', 'MEDICINE2', 'REPAIR_KIT4', 'FOOD1', 'FOOD5', 'SALVE3']);
  expect(filterMarketItems(shelf, 'CONSUMABLE', 'MEDICINE')).toEqual([shelf[2]]);
});
