/*
 * Runs reforging in two steps: starting it leaves a pending candidate on the item, and the player
 * then keeps the old item or takes the new one. The right pane follows the item's own data,
 * showing Decision while a candidate exists and Start otherwise, so no separate step is stored
 * here. Both panes call hold before they change the party, which pins the current item by id.
 * Costs, limits and forced choices come from getReforgeQuote, fed with the keep choices held in
 * Start.
 */
import { useState, type ReactNode } from 'react';
import { formatAffixValue } from '../../../combat/rules/equipmentEffects';
import { isSocketableItem } from '../../../crafting/gems';
import {
  getReforgeQuote,
  listReforgeableItems,
  previewPendingReforge,
  resolvePendingReforge,
  startReforge,
  type KeepChoices,
  type ReforgeableItemEntry,
  type ReforgeQuote,
} from '../../../crafting/reforge';
import { affixesById } from '../../../data/items/affixes';
import type { ItemAffix, ItemInstance, ItemType } from '../../../data/items/types';
import { AffixList } from '../../../ui/items/AffixList';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { perform, useCity, useParty } from '../cityState';
import { Box, ItemRow, materialName, Nothing, Title } from './parts';

/**
 * What the 防具 filter counts as armour; an item type not listed here appears under 全部 and, when
 * worn, under 已装备, but not under 防具.
 */
const defensiveTypes: readonly ItemType[] = ['ARMOR', 'HELMET', 'SHIELD'];

/**
 * The state below holds one of these very objects and compares by identity, so the list must stay
 * a constant outside the component.
 */
const filters = [
  { label: '全部', shows: () => true },
  { label: '已装备', shows: ({ isEquipped }: ReforgeableItemEntry) => isEquipped },
  { label: '武器', shows: ({ item }: ReforgeableItemEntry) => item.type === 'WEAPON' },
  { label: '防具', shows: ({ item }: ReforgeableItemEntry) => defensiveTypes.includes(item.type) },
] as const;

export function ReforgeTab({ initialReforgeItemId }: { readonly initialReforgeItemId: string | null }) {
  const entries = listReforgeableItems(useParty());
  const [filter, setFilter] = useState<(typeof filters)[number]>(filters[0]);
  // The prop gives only the first value; a later change of it does not move the choice while the
  // tab stays mounted.
  const [chosenId, setChosenId] = useState(initialReforgeItemId);
  const shown = entries.filter(filter.shows);
  // Looked up among the filtered entries, so a chosen item hidden by the filter gives way to the
  // first one shown. Its id is not cleared, and going back to a fitting filter brings it back.
  const chosen = shown.find(({ item }) => item.id === chosenId) ?? shown[0];
  // Decides which pane appears. Once a reforge has been started the item yields a candidate and
  // Decision replaces Start; after the decision Start is mounted anew with nothing marked to keep.
  const candidate = chosen && previewPendingReforge(chosen.item);
  /** Reforging moves an item in the list. This keeps it chosen, even if it was only shown as the first of the list. */
  const hold = () => setChosenId(chosen!.item.id);
  return (
    <>
      <section className="panel pane stock">
        <div className="chips" role="group" aria-label="筛选">
          {filters.map((each) => (
            <button
              key={each.label}
              type="button"
              className="chip"
              aria-pressed={each === filter}
              onClick={() => setFilter(each)}
            >
              {each.label}
            </button>
          ))}
        </div>
        <div className="scroll list">
          {shown.map((entry) => (
            <Entry key={entry.item.id} entry={entry} isChosen={entry === chosen} onChoose={() => setChosenId(entry.item.id)} />
          ))}
          {shown.length === 0 && <p className="nothing">{entries.length > 0 ? '当前筛选下没有装备' : '暂无可重铸装备'}</p>}
        </div>
      </section>
      {!chosen ? (
        <Nothing>请先选中装备</Nothing>
      ) : candidate ? (
        <Decision item={chosen.item} candidate={candidate} onDecide={hold} />
      ) : (
        <Start key={chosen.item.id} entry={chosen} onStart={hold} />
      )}
    </>
  );
}

/**
 * The name in the affix table goes first, so a renamed affix shows its current name; the name
 * stored on the item serves for ids that the table lacks.
 */
const affixName = ({ id, name }: ItemAffix): string => affixesById.get(id)?.name ?? name;

/**
 * Sums up an item for its list row. With 2 sockets and 1 affix out of 3 slots it reads 2槽 · 1/3词条,
 * followed by the name and value of the first affix.
 */
function describeItemCrafting({ socketCount = 0, affixes = [], type }: ItemInstance, affixSlots: number): string {
  const first = affixes[0];
  // Parts that do not apply are falsy and get filtered out: the socket count for items that cannot
  // have sockets, and the first affix when there is none.
  return [
    isSocketableItem({ type }) && `${socketCount}槽`,
    `${affixes.length}/${affixSlots}词条`,
    first && `${affixName(first)} ${formatAffixValue(first)}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

interface EntryProps {
  readonly entry: ReforgeableItemEntry;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
}

/**
 * The location is left out for the backpack, and is highlighted when the item is equipped. A
 * pending decision takes the place of the reforge count, so unfinished items stand out in the
 * list.
 */
const Entry = ({ entry: { item, affixCount, locationLabel, isEquipped }, isChosen, onChoose }: EntryProps) => (
  <ItemRow
    item={item}
    isChosen={isChosen}
    onChoose={onChoose}
    facts={
      <>
        <small className="label">{describeItemCrafting(item, affixCount)}</small>
        {locationLabel !== '背包' && <small className={isEquipped ? 'warn' : 'label'}>{locationLabel}</small>}
      </>
    }
  >
    {item.pendingReforge ? <b className="warn">待取舍</b> : <small className="label">已重铸 {item.reforgeCount ?? 0} 次</small>}
  </ItemRow>
);

interface DecisionProps {
  readonly item: ItemInstance;
  readonly candidate: ItemInstance;
  readonly onDecide: () => void;
}

/** The player chooses between the old item and the reforged one. The fee is already paid. */
function Decision({ item, candidate, onDecide }: DecisionProps) {
  // The assertion holds as long as a candidate comes only from an item with a pending reforge. The
  // amounts are those recorded with it, not a new quote; a reforge that took no material has no
  // materialId, and that part of the text is dropped.
  const { fee, materialId, materialCount = 0 } = item.pendingReforge!;
  // Returns a handler instead of acting at once, so decide(true) can be given to onClick without
  // running during render.
  const decide = (accept: boolean) => () => {
    // Must pin the item before the party changes. If it was shown only as the first of the list,
    // the reordered list would otherwise put another item in this pane.
    onDecide();
    perform((party) => resolvePendingReforge(party, item.id, accept), '无法处理重铸结果');
  };
  return (
    <section className="panel pane sheet work">
      <Title item={item}>
        <span className="stamp warn">待取舍</span>
      </Title>
      <div className="scroll">
        <p className="label">
          本次已消耗 <ResourceAmount id="gold">{fee}</ResourceAmount>
          {materialId && ` 及 ${materialName(materialId)} × ${materialCount}`}，选择旧装备也不会返还
        </p>
        <div className="weigh">
          <Version title="当前装备" item={item} />
          <Version title="重铸结果" item={candidate} />
        </div>
      </div>
      <footer className="deed">
        <button type="button" className="btn" onClick={decide(false)}>
          保留原装备
        </button>
        <button type="button" className="btn" onClick={decide(true)}>
          采用新结果
        </button>
      </footer>
    </section>
  );
}

/**
 * One side of the comparison. Decision draws the old item and the candidate through this same
 * view, so their sockets and affixes line up.
 */
const Version = ({ title, item }: { readonly title: string; readonly item: ItemInstance }) => (
  <Box title={title}>
    {isSocketableItem(item) && (
      <p className="need">
        宝石槽 <b className="num">{item.socketCount ?? 0}</b>
      </p>
    )}
    {item.affixes?.length ? (
      <AffixList mainAffix={item.mainAffix} affixes={item.affixes} compact />
    ) : (
      <p className="label">没有随机词条</p>
    )}
  </Box>
);

interface StartProps {
  readonly entry: ReforgeableItemEntry;
  readonly onStart: () => void;
}

/** The player chooses what reforging shall keep, and sees what it costs. */
function Start({ entry: { item, locationLabel }, onStart }: StartProps) {
  const party = useParty();
  const { priceModifier } = useCity();
  // Starts with nothing kept. ReforgeTab keys Start by item id, so affix ids picked for one item
  // cannot carry over to another.
  const [keep, setKeep] = useState<KeepChoices>({ preserveSockets: false, preservedAffixIds: [] });
  // Quoted again on each toggle, which is how the fee follows the choices. The assertion expects a
  // quote for every item in the reforgeable list.
  const quote = getReforgeQuote(party, item.id, keep, priceModifier)!;
  const { affixes = [], socketCount = 0, reforgeCount = 0 } = item;
  // preserveSockets is taken from the quote and not from keep, because sockets can be kept by
  // force without the player asking. The chip is then shown as kept and cannot be toggled.
  const { source, affixCount, guaranteedAffixCount, preserveSockets, socketsForced, canStart, reason } = quote;
  const isForged = source === 'FORGED';
  // Forged items have only an upper limit of affixes, while the other source also has a guaranteed
  // minimum, so that number is named just for the latter.
  const kind = isForged
    ? `锻造成品 · 最多 ${affixCount} 条随机词条`
    : `红装 · 保底 ${guaranteedAffixCount} 条、最多 ${affixCount} 条随机词条`;
  // Adds the id if it is missing and removes it if present: with a and b kept, toggling b leaves
  // a, and toggling c gives a, b and c. A new array and object are built so that React sees the
  // change and the quote is renewed.
  const toggleAffix = (id: string) => {
    const kept = keep.preservedAffixIds;
    setKeep({ ...keep, preservedAffixIds: kept.includes(id) ? kept.filter((other) => other !== id) : [...kept, id] });
  };
  const start = () => {
    // Comes before the action for the same reason as in Decision: the item moves in the list once
    // the reforge has started.
    onStart();
    // On success the pending candidate on the item switches the pane. On failure Start stays
    // mounted and the keep choices remain as they were.
    perform((now, city) => startReforge(now, item.id, keep, city.priceModifier), '重铸失败');
  };
  return (
    <section className="panel pane sheet work">
      <Title item={item} />
      <div className="scroll">
        <p className="label">
          {[locationLabel !== '背包' && locationLabel, kind, `已重铸 ${reforgeCount} 次`].filter(Boolean).join(' · ')}
        </p>
        {isSocketableItem(item) && (
          <Keep
            name="保留宝石槽"
            isKept={preserveSockets}
            disabled={socketsForced}
            onToggle={() => setKeep({ ...keep, preserveSockets: !keep.preserveSockets })}
          >
            {preserveSockets ? `已保留 ${socketCount} 槽` : '重新随机'}
          </Keep>
        )}
        {socketsForced && <p className="label">装备已镶嵌宝石，槽位会自动保留</p>}
        <Box title="保留随机词条" note={isForged ? '保留越多，价格越高' : '固定 1 枚玄髓晶，工费随保留项提高'}>
          {affixes.map((affix) => {
            // The highlight comes from the player's own choices, unlike that of the sockets, since
            // no affix is forced here.
            const isKept = keep.preservedAffixIds.includes(affix.id);
            return (
              <Keep key={affix.id} name={affixName(affix)} isKept={isKept} onToggle={() => toggleAffix(affix.id)}>
                {formatAffixValue(affix)} · {isKept ? '已保留' : '重新随机'}
              </Keep>
            );
          })}
          {affixes.length === 0 && <p className="label">当前没有可保留的随机词条</p>}
        </Box>
        {!canStart && reason && <p className="warning">{reason}</p>}
      </div>
      <footer className="deed">
        <StartButton quote={quote} onStart={start} />
      </footer>
    </section>
  );
}

interface KeepProps {
  readonly name: string;
  readonly isKept: boolean;
  readonly disabled?: boolean;
  readonly onToggle: () => void;
  readonly children: ReactNode;
}

/**
 * A toggle whose state is owned by Start. Leaving out disabled means that it can be pressed, as
 * the affix chips do.
 */
const Keep = ({ name, isKept, disabled, onToggle, children }: KeepProps) => (
  <button type="button" className="chip keep" aria-pressed={isKept} disabled={disabled} onClick={onToggle}>
    {name}
    <span className="end">{children}</span>
  </button>
);

/**
 * Puts the price inside the button. Only canStart from the quote disables it; the comparisons with
 * owned gold and material just colour the part that falls short.
 */
function StartButton({ quote, onStart }: { readonly quote: ReforgeQuote; readonly onStart: () => void }) {
  const { gold } = useParty();
  const { canStart, fee, materialId, materialCost, materialOwned } = quote;
  // Without a materialId this is falsy, and both the spoken and the visible cost name gold alone.
  const material = materialId && materialName(materialId);
  // Used in the aria-label, which screen readers read in place of the button's content. A fee of
  // 120 with one material reads 本次费用 120 金币及 1 枚 and then the material's name.
  const cost = `本次费用 ${fee} 金币${material ? `及 ${materialCost} 枚${material}` : ''}`;
  return (
    <button
      type="button"
      className="btn main"
      disabled={!canStart}
      aria-label={`${canStart ? '重铸' : '无法重铸'}，${cost}`}
      onClick={onStart}
    >
      {canStart ? '重 铸' : '无法重铸'}
      <span className="cost">
        <ResourceAmount id="gold" className={gold < fee ? 'bad' : ''}>
          {fee}
        </ResourceAmount>
        {material && (
          <span className={materialOwned < materialCost ? 'bad' : ''}>
            + {material} × {materialCost}
          </span>
        )}
      </span>
    </button>
  );
}
