/*
 * Lets the player pick a gem for one socket of one item and hands the resulting party to the
 * caller. The gems that fit are grouped into stacks and narrowed by quality, then by kind; one of
 * the stacks shown counts as chosen, if there are any. A quote for it decides whether the button
 * works and how much of the effect would be wasted, and waste leads to a further question. The
 * dialog does not write to the game itself, so onApply has to keep the new party.
 */
import './gems.css';
import { useState, type ReactNode } from 'react';
import {
  formatGemEffectValue,
  gemDefinitions,
  gemDisplayName,
  gemFits,
  gemQualities,
  gemQualityName,
  gemsById,
  groupGemStacks,
  sumStackCounts,
  type GemStack,
} from '../../../crafting/gems';
import { findSocketTarget, getSocketQuote, socketGem, type SocketTarget } from '../../../crafting/socketing';
import { ConfirmDialog } from '../../../ui/ConfirmDialog';
import { Dialog } from '../../../ui/Dialog';
import { GemMaterialIcon } from '../../../ui/items/ItemIcon';
import type { Party } from '../../../world/types';

interface Props {
  readonly party: Party;
  readonly target: SocketTarget;
  /** From 0. */
  readonly socketIndex: number;
  /**
   * Gets the party with the gem set, and the id of the item as the result gives it. It is called
   * before onClose.
   */
  readonly onApply: (party: Party, itemId: string) => void;
  readonly onClose: () => void;
}

/**
 * Means no restriction in both filters. It shares their values with the ids of qualities and gem
 * kinds, so none of those may be the same string.
 */
const all = 'ALL';

/** Sets one of the band's gems into a socket. A gem that was there is destroyed. */
export function GemSocketDialog({ party, target, socketIndex, onApply, onClose }: Props) {
  const [quality, setQuality] = useState(all);
  const [kind, setKind] = useState(all);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const [picking, setPicking] = useState<'QUALITY' | 'TYPE' | null>(null);
  const [isAsking, setIsAsking] = useState(false);

  const item = findSocketTarget(party, target);
  // This return stands below the hooks because React needs the same hooks to run on every render.
  // Nothing is drawn for an item that is not found or an index outside its sockets: with 2
  // sockets, 0 and 1 pass and 2 does not. A missing socketCount counts as 0.
  if (!item || socketIndex < 0 || socketIndex >= (item.socketCount ?? 0)) return null;

  // Fit is tested before grouping, so the counter and both pickers count only gems that this item
  // can take.
  const stacks = groupGemStacks(party.gemInventory.filter(({ gemId }) => gemFits(gemId, item)));
  // Kept apart from the kind filter because the kind picker counts its options within the chosen
  // quality.
  const ofQuality = stacks.filter(({ gem }) => quality === all || gem.qualityId === quality);
  // Here gemId is the kind, while gem.id tells the stacks apart. With kind at ALL nothing matches,
  // so the fallback below serves for no filter as well as for a kind that has run out.
  const ofKind = ofQuality.filter(({ gem }) => gem.gemId === kind);
  // when no gem of the chosen kind is left, all kinds are shown
  const shown = ofKind.length > 0 ? ofKind : ofQuality;
  // A choice that the filters hide, or that is used up, gives way to the first stack shown. This
  // is undefined only when no stack is shown; then there is no quote and the button stays
  // disabled.
  const chosen = shown.find(({ gem }) => gem.id === chosenId) ?? shown[0];
  const quote = chosen && getSocketQuote(party, target, socketIndex, chosen.gem.id);
  // A gem already in the socket changes the wording from setting to replacing and brings up the
  // warning that it will be lost.
  const occupant = item.socketedGems?.[socketIndex];
  // The empty object lets both be read while there is no quote or no total; wasted is then 0 and
  // no question is asked.
  const { wasted = 0, effect } = quote?.effectTotal ?? {};

  // Runs straight from the button when nothing is wasted, otherwise from the confirmation. Both
  // ways start at a button that needs a quote with canSocket, and a quote needs a chosen gem,
  // which is what the assertion rests on.
  const set = () => {
    setIsAsking(false);
    const { nextParty, targetItem } = socketGem(party, target, socketIndex, chosen!.gem.id);
    onApply(nextParty, targetItem.id);
    onClose();
  };
  const qualityLabel = quality === all ? '全部品质' : gemQualityName(quality);
  // Follows what is on screen, not the stored kind: once that kind has run out, the label reads as
  // all kinds, and the picker marks ALL as current in the same way.
  const kindLabel = ofKind.length > 0 ? gemsById.get(kind)!.name : '全部种类';

  return (
    <Dialog
      title={item.name}
      onDismiss={onClose}
      className="socketing"
      actions={
        <button type="button" className="btn quiet sign" aria-label="关闭镶嵌" onClick={onClose}>
          <i className="i i-close" />
        </button>
      }
    >
      {stacks.length > 0 && (
        <div className="filters">
          <FilterButton caption="品质" label={qualityLabel} onOpen={() => setPicking('QUALITY')} />
          <FilterButton caption="种类" label={kindLabel} onOpen={() => setPicking('TYPE')} />
          <b className="num end">
            {sumStackCounts(shown)} / {sumStackCounts(stacks)}
          </b>
          <button
            type="button"
            className="btn quiet"
            disabled={quality === all && kind === all}
            onClick={() => {
              // The chosen gem is left alone, so one that the filters had hidden is chosen again
              // when the full list shows it.
              setQuality(all);
              setKind(all);
            }}
          >
            重置
          </button>
        </div>
      )}
      <div className="scroll gem-grid">
        {shown.map((stack) => (
          <GemCard key={stack.gem.id} stack={stack} isChosen={stack === chosen} onChoose={() => setChosenId(stack.gem.id)} />
        ))}
        {stacks.length === 0 && <p className="nothing">没有适用于这件装备的宝石</p>}
      </div>
      <footer>
        {occupant && <p className="warning">原有的 {gemDisplayName(occupant)} 会毁去</p>}
        {wasted > 0 && <p className="warning">⚠ 超出累计生效上限的 {wasted} 点不生效</p>}
        <button
          type="button"
          className="btn main"
          disabled={!quote?.canSocket}
          onClick={() => (wasted > 0 ? setIsAsking(true) : set())}
        >
          {occupant ? '替 换' : '镶 嵌'}
        </button>
      </footer>
      {picking === 'QUALITY' && (
        <FilterPicker
          title="选择品质"
          note="选择后会重置种类筛选"
          closeLabel="关闭品质筛选"
          current={quality}
          options={[
            { id: all, label: '全部品质', count: sumStackCounts(stacks) },
            ...gemQualities.map(({ id, name }) => ({
              id,
              label: name,
              count: sumStackCounts(stacks.filter(({ gem }) => gem.qualityId === id)),
            })),
          ]}
          onPick={(id) => {
            // The kind was picked from the gems of the former quality, so it starts over, as the
            // picker's note announces.
            setQuality(id);
            setKind(all);
          }}
          onClose={() => setPicking(null)}
        />
      )}
      {picking === 'TYPE' && (
        <FilterPicker
          title="选择种类"
          note={`当前品质：${qualityLabel}`}
          closeLabel="关闭种类筛选"
          current={ofKind.length > 0 ? kind : all}
          options={[
            { id: all, label: '全部种类', count: sumStackCounts(ofQuality) },
            ...gemDefinitions.map(({ id, name }) => ({
              id,
              label: name,
              count: sumStackCounts(ofQuality.filter(({ gem }) => gem.gemId === id)),
              icon: <GemMaterialIcon gemId={id} />,
            })),
          ]}
          onPick={setKind}
          onClose={() => setPicking(null)}
        />
      )}
      <ConfirmDialog
        open={isAsking}
        title="确认镶嵌"
        message={`${effect?.name}会超过累计生效上限，超出的${wasted}点不生效。`}
        confirmText={occupant ? '确认替换' : '仍然镶嵌'}
        onConfirm={set}
        onCancel={() => setIsAsking(false)}
      />
    </Dialog>
  );
}

interface FilterButtonProps {
  readonly caption: string;
  readonly label: string;
  readonly onOpen: () => void;
}

/**
 * The spoken label joins the caption and the current value, so that it tells both what the button
 * filters and how it is set.
 */
const FilterButton = ({ caption, label, onOpen }: FilterButtonProps) => (
  <button type="button" className="chip" aria-label={`${caption}筛选：${label}`} onClick={onOpen}>
    <small className="label">{caption}</small> {label} ▾
  </button>
);

interface CardProps {
  readonly stack: GemStack;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
}

/**
 * The count appears from 2 upwards; a single gem shows no x1.
 */
const GemCard = ({ stack: { gem, count }, isChosen, onChoose }: CardProps) => (
  <button type="button" className="card gem" aria-current={isChosen} data-quality={gem.qualityId} onClick={onChoose}>
    <GemMaterialIcon gemId={gem.gemId} />
    <span className="who">
      <b>
        {gemDisplayName(gem)} {count > 1 && <small>x{count}</small>}
      </b>
      <b className="gain">{formatGemEffectValue(gem.gemId, gem.value)}</b>
      <small className="label">{gemsById.get(gem.gemId)?.description}</small>
    </span>
  </button>
);

interface Option {
  /**
   * The value handed to onPick: ALL, or the id of a quality or a gem kind.
   */
  readonly id: string;
  readonly label: string;
  /**
   * Adds up the counts of the matching stacks, so stacks of 3 and 2 give 5.
   */
  readonly count: number;
  /**
   * Without an icon the row shows 全 for ALL, or else the first character of its label.
   */
  readonly icon?: ReactNode;
}

interface PickerProps {
  readonly title: string;
  readonly note: string;
  readonly closeLabel: string;
  readonly current: string;
  /** Those with a count of 0 are left out. */
  readonly options: readonly Option[];
  readonly onPick: (id: string) => void;
  readonly onClose: () => void;
}

/**
 * ALL is exempt from the rule on empty options and stays even at 0, so a filter can be lifted at
 * any time. The current option takes the focus when the picker opens.
 */
function FilterPicker({ title, note, closeLabel, current, options, onPick, onClose }: PickerProps) {
  return (
    <Dialog
      title={title}
      onDismiss={onClose}
      className="picker"
      actions={
        <button type="button" className="btn quiet" aria-label={closeLabel} onClick={onClose}>
          关闭
        </button>
      }
    >
      <p className="label">{note}</p>
      <div className="list">
        {options
          .filter(({ id, count }) => id === all || count > 0)
          .map(({ id, label, count, icon }) => (
            <button
              key={id}
              type="button"
              className="row"
              aria-current={id === current}
              aria-label={`${title}：${label}`}
              autoFocus={id === current}
              onClick={() => {
                // The picker closes itself after a pick, so onPick has only to store the value.
                onPick(id);
                onClose();
              }}
            >
              {icon ?? <span className="slot">{id === all ? '全' : label[0]}</span>}
              <span className="who">
                <b>{label}</b>
                <small className="label">持有 {count}</small>
              </span>
              <span className={`end ${id === current ? 'good' : 'label'}`}>{id === current ? '已选' : '选择'}</span>
            </button>
          ))}
      </div>
    </Dialog>
  );
}
