/*
 * Shows the full sheet of the selected item and the button that trades it. The parent supplies the
 * quote and carries out the trade, so this code only displays the price and decides whether the
 * button can be pressed. Sections that do not fit the item are left out: some are skipped by a
 * condition in the main component, while the sockets and the reforge button check for themselves
 * and return null. Trade goods and captives get sections of their own, fed from the city, the
 * party or the captive's record.
 */
import type { ReactNode } from 'react';
import { hasFacility } from '../../../city/facilities';
import { getTradeSupply, partyPriceFactor, type TradeSide } from '../../../city/marketPrices';
import type { TradeQuote } from '../../../city/trade';
import { getTradePriceIntel, hasTradePriceIntel } from '../../../city/tradeIntel';
import { formatGemEffectValue, gemDisplayName, isSocketableItem, socketedGemNames } from '../../../crafting/gems';
import { listReforgeableItems } from '../../../crafting/reforge';
import { getWeaponClassLabel, getWeaponTags, itemDisplayName, itemTypeLabel } from '../../../data/items/labels';
import { isLockedGear } from '../../../data/items/locks';
import type { ItemInstance } from '../../../data/items/types';
import { findTraits } from '../../../data/traits';
import { isCaptiveItem } from '../../../people/captives';
import { itemTotalValue, itemTotalWeight } from '../../../people/inventory';
import type { Mercenary } from '../../../people/types';
import { AffixList } from '../../../ui/items/AffixList';
import { GemMaterialIcon, ItemIcon } from '../../../ui/items/ItemIcon';
import { UniqueEffect } from '../../../ui/items/UniqueEffect';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { TraitName } from '../../../ui/TraitName';
import { getMarketState } from '../../../world/gen/tradeTables';
import { useCity, useParty } from '../cityState';
import { itemMeasures, Measure } from './Measures';
import { describePriceIntel, marketRarity, praiseOf, tradeSupplyLabel } from './marketWords';

interface Props {
  readonly item: ItemInstance;
  readonly side: TradeSide;
  /**
   * Must belong to the same item and side as the other props, since price, button state and button
   * label are all taken from it.
   */
  readonly quote: TradeQuote;
  readonly onTrade: () => void;
  /**
   * Gets only the id, so the receiver has to look the item up again.
   */
  readonly onReforge: (itemId: string) => void;
}

/** The details of the chosen item, and the button that buys or sells it. */
export function MarketItemDetail({ item, side, quote, onTrade, onReforge }: Props) {
  const { price, canTrade } = quote;
  // Checked apart from canTrade, so that a locked item gets its own mark in the header and its own
  // button label.
  const isLocked = side === 'SELL' && isLockedGear(item);
  const praise = praiseOf(item);
  const weaponClass = getWeaponClassLabel(item);
  // False when buying or when the sale is not possible, so the warning about losing gems appears
  // only when a sale could really take them.
  const gems = side === 'SELL' && canTrade && socketedGemNames([item]);
  return (
    <section className="panel pane good-detail" data-rarity={marketRarity(item)} aria-label={itemDisplayName(item)}>
      <header>
        <span className="slot big">
          <ItemIcon item={item} />
        </span>
        <h2 className="name">{itemDisplayName(item)}</h2>
        <p className="kind">
          {praise && <b className="grade">{praise}</b>} {itemTypeLabel(item.type)}
          {weaponClass && ` · 类别 ${weaponClass}`}
          {getWeaponTags(item).map((tag) => ` · ${tag}`)}
          {isLocked && <b className="bad"> 已锁定</b>}
        </p>
      </header>
      <div className="scroll">
        <dl className="tally">
          <Row label={side === 'BUY' ? '购入价' : '售出价'}>
            <ResourceAmount id="gold" className={canTrade ? '' : 'bad'}>
              {price}
            </ResourceAmount>
          </Row>
          <Row label="基础价值">{itemTotalValue(item)}</Row>
          <Row label="重量">{itemTotalWeight(item)}</Row>
        </dl>
        <div className="measures">
          {itemMeasures(item).map((measure) => (
            <Measure key={measure.label} {...measure} />
          ))}
        </div>
        {item.description && (
          <section>
            <h3 className="label">描述</h3>
            <p className="tale">“{item.description}”</p>
          </section>
        )}
        <UniqueEffect item={item} />
        <AffixList mainAffix={item.mainAffix} affixes={item.affixes} />
        <Sockets item={item} />
        {item.type === 'TRADE_GOOD' && <TradeFacts item={item} side={side} price={price} />}
        {isCaptiveItem(item) && <Captive person={item.captive.character} />}
      </div>
      <footer className="deed">
        {gems && <p className="warning">镶嵌的 {gems} 会一并卖出</p>}
        {side === 'SELL' && <ReforgeButton item={item} onReforge={onReforge} />}
        <button type="button" className="btn main" disabled={isLocked || !canTrade} onClick={onTrade}>
          {tradeLabel(side, quote, isLocked, useParty().gold)}
        </button>
      </footer>
    </section>
  );
}

/**
 * Picks the button's text, and the order of the checks decides which obstacle is named. The lock
 * comes first, then the sale, so the two later lines deal with buying only. With 80 gold and a
 * price of 100 the text is 金币不足（需 100）, even if the quote has a reason of its own.
 */
function tradeLabel(side: TradeSide, { price, reason }: TradeQuote, isLocked: boolean, gold: number): string {
  if (isLocked) return '已锁定，无法出售';
  if (side === 'SELL') return `出 售 — ${price}`;
  if (gold < price) return `金币不足（需 ${price}）`;
  // Reached only when the gold suffices, so a reason given here is some other obstacle. Without
  // one the normal label with the price is shown.
  return reason ?? `购 买 — ${price}`;
}

const Row = ({ label, children }: { readonly label: string; readonly children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
);

/**
 * The two socket fields are taken out with defaults, so an item that lacks them counts as having
 * no sockets and no gems. The remaining `item` no longer carries these fields and serves only for
 * the check of its kind.
 */
function Sockets({ item: { socketCount = 0, socketedGems = [], ...item } }: { readonly item: ItemInstance }) {
  // An item of a socketable kind but with no sockets shows nothing, rather than a heading with
  // 0/0.
  if (!isSocketableItem(item) || socketCount <= 0) return null;
  return (
    <section>
      <h3 className="label">
        宝石槽{' '}
        <b className="num">
          {socketedGems.filter(Boolean).length}/{socketCount}
        </b>
      </h3>
      {Array.from({ length: socketCount }, (_, index) => {
        // The rows follow socketCount and not the list of gems, which may be shorter or have gaps.
        // With three sockets and one gem in the first place, the heading says 1/3 and the rows are
        // the gem, then 槽位 2 · 空 and 槽位 3 · 空. A gem keeps the place it has in the list.
        const gem = socketedGems[index];
        return gem ? (
          <p key={index} className="socket">
            <GemMaterialIcon gemId={gem.gemId} /> {gemDisplayName(gem)} <b>{formatGemEffectValue(gem.gemId, gem.value)}</b>
          </p>
        ) : (
          <p key={index} className="label">
            槽位 {index + 1} · 空
          </p>
        );
      })}
    </section>
  );
}

/**
 * Looked up by supply type. A type without an entry gives undefined, which React renders as
 * nothing, so a new type needs its own line here to get advice.
 */
const advice: Readonly<Record<string, string>> = {
  PRODUCE: '本地货源充足，适合低价收购后转运他城。',
  DEMAND: '本地稀缺，适合将此货物运来高价出售。',
  NORMAL: '本地供需平衡，利润空间相对有限。',
};

/**
 * Two decimals at all times, so that factors line up: 1 becomes x1.00 and 1.255 or 0.9 are cut to
 * the same width.
 */
const times = (factor: number): string => `x${factor.toFixed(2)}`;

interface TradeFactsProps {
  readonly item: ItemInstance;
  readonly side: TradeSide;
  /**
   * The quoted price, handed down so that the hint judges the same number that the sheet shows.
   */
  readonly price: number;
}

/**
 * Explains what moves the price of a trade good: local supply, the state of the city and the
 * party's own factor. It displays these factors and does not compute the price from them.
 */
function TradeFacts({ item, side, price }: TradeFactsProps) {
  const city = useCity();
  const party = useParty();
  // A good without a supply entry in this city counts as balanced with a factor of 1, so the rows
  // still have something to show.
  const { supplyType = 'NORMAL', priceMult = 1 } = getTradeSupply(city, item) ?? {};
  const { buyMult, sellMult, description } = getMarketState(city.state);
  // Both sides are fetched whatever the current side is, because the row shows them together. It
  // is hidden when both are exactly 1, as there is no bonus to report.
  const [buys, sells] = [partyPriceFactor(party, 'BUY'), partyPriceFactor(party, 'SELL')];
  // Without price intel this is undefined and the paragraph with the hint disappears, while the
  // factors above it remain visible.
  const intel = hasTradePriceIntel(party) ? getTradePriceIntel(item, price, side, party) : undefined;
  const hint = intel && describePriceIntel(intel, item, price);
  return (
    <section>
      <h3 className="label">贸易信息</h3>
      <dl className="tally">
        <Row label="本地供需">{tradeSupplyLabel(supplyType)}</Row>
        <Row label="地区价格系数">{times(priceMult)}</Row>
        <Row label="城市状态影响">
          买入 {times(buyMult)} / 卖出 {times(sellMult)}
        </Row>
        {(buys !== 1 || sells !== 1) && (
          <Row label="战团贸易加成">
            买入 {times(buys)} / 卖出 {times(sells)}
          </Row>
        )}
      </dl>
      {hint && (
        <p>
          <b className={hint.tone}>{hint.text}</b> <small className="label">{hint.explanation}</small>
        </p>
      )}
      <p className="label">
        {description}。{advice[supplyType]}
      </p>
    </section>
  );
}

/**
 * Reads the captive's stored figures as they are; health and fatigue are the maximum values, not
 * the current ones. An empty list of traits gets a text of its own so that the paragraph is not
 * blank.
 */
function Captive({ person }: { readonly person: Mercenary }) {
  const { name, background, maxHp, maxFatigue, stats, traits } = person;
  return (
    <section>
      <h3 className="label">俘虏信息</h3>
      <dl className="tally pairs">
        <Row label="姓名">{name}</Row>
        <Row label="背景">{background}</Row>
        <Row label="生命">{maxHp}</Row>
        <Row label="体力">{maxFatigue}</Row>
        <Row label="近战">{stats.meleeSkill}</Row>
        <Row label="远程">{stats.rangedSkill}</Row>
        <Row label="近防">{stats.meleeDefense}</Row>
        <Row label="远防">{stats.rangedDefense}</Row>
      </dl>
      <p>
        {findTraits(traits).map((trait) => (
          <TraitName key={trait.id} trait={trait} />
        ))}
        {traits.length === 0 && '无特质'}
      </p>
    </section>
  );
}

/** Leads to the smithy of the same city. */
function ReforgeButton({ item, onReforge }: Pick<Props, 'item' | 'onReforge'>) {
  const party = useParty();
  // useCity stands first in the condition, so both hooks run on each render before any return, as
  // React requires. The button then needs a smithy in this city and an entry with the same id
  // among the items the party can reforge.
  if (!hasFacility(useCity(), 'SMITHY') || !listReforgeableItems(party).some((entry) => entry.item.id === item.id)) return null;
  return (
    <button type="button" className="btn" onClick={() => onReforge(item.id)}>
      {item.pendingReforge ? '处理重铸结果' : '重 铸'}
    </button>
  );
}
