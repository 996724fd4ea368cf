/*
 * Shows the card of one item with the actions that suit it: locking, setting gems, and reforging
 * or, for a captive, the captive panel. The item comes from the camp state, and useSocketTarget
 * decides from the held item and the chosen slot where gems would go. Pressing a socket stores its
 * index, which opens the gem dialog, and the party that the dialog returns replaces the one in the
 * game store.
 */
import { useState } from 'react';
import { isSocketableItem } from '../../../crafting/gems';
import { listReforgeableItems } from '../../../crafting/reforge';
import type { SocketTarget } from '../../../crafting/socketing';
import type { ItemInstance } from '../../../data/items/types';
import { canReforgeFromCamp, onReforgeItem } from '../../../game/cityUpkeep';
import { update } from '../../../game/gameStore';
import { isCaptiveItem } from '../../../people/captives';
import { bringIntoView } from '../../../ui/intoView';
import { ItemDetailCard } from '../../../ui/items/ItemDetailCard';
import { GemSocketDialog } from '../../city/gems/GemSocketDialog';
import { useCampLayout } from '../campLayout';
import { handsFree, show, useCamp, useDetail, useMember, useParty } from '../campState';
import { toggleLock } from '../gearDeeds';
import { CaptivePanel } from '../stash/CaptivePanel';
import { HeldItem } from '../stash/HeldItem';

/** The card of the item that was last pressed: in the sheet, or as a drawer over or beside the panel. */
export function ItemDetails({ isDrawer = false }: { readonly isDrawer?: boolean }) {
  const item = useDetail();
  // When the detail carries standIn, the card gets neither a lock handler nor an interaction hint.
  const isStandIn = useCamp(({ detail }) => detail?.standIn !== undefined);
  const { form, scale } = useCampLayout();
  const target = useSocketTarget(item);
  const party = useParty();
  const [socketIndex, setSocketIndex] = useState<number | null>(null);
  // when another member is chosen, the card closes, but the gear stays picked
  if (!item) return isDrawer && <HeldItem />;
  const isCaptive = isCaptiveItem(item);
  // The key builds the section anew for each item, so that the ref calls bringIntoView again when
  // another one is pressed. A drawer sets no ref.
  return (
    <section
      key={item.id}
      className="details"
      data-drawer={isDrawer}
      aria-label={isCaptive ? '道具详情' : '装备详情'}
      ref={isDrawer ? undefined : bringIntoView}
    >
      <header>
        <h3 className="label">{isCaptive ? '道具详情' : '装备详情'}</h3>
        <button type="button" className="btn quiet sign end" aria-label="关闭详情" onClick={() => show(handsFree)}>
          <i className="i i-close" />
        </button>
      </header>
      {isDrawer && <HeldItem />}
      <ItemDetailCard
        item={item}
        dense={form === 'compact'}
        compactFontScale={scale}
        onToggleLock={isStandIn ? undefined : toggleLock}
        onGemSocketClick={target && ((_, index) => setSocketIndex(index))}
        interactionHint={isStandIn ? false : undefined}
        actionSlot={isCaptive ? <CaptivePanel item={item} /> : <ReforgeButton item={item} />}
      />
      {target && socketIndex !== null && (
        <GemSocketDialog
          party={party}
          target={target}
          socketIndex={socketIndex}
          onApply={(nextParty) => update(() => ({ party: nextParty }))}
          onClose={() => setSocketIndex(null)}
        />
      )}
    </section>
  );
}

/** Gems can be set into the picked item, or into the one in the member's chosen slot. */
function useSocketTarget(item: ItemInstance | undefined): SocketTarget | undefined {
  const heldItemId = useCamp((camp) => camp.heldItemId);
  const slot = useCamp((camp) => camp.slot);
  const wearer = useMember();
  if (!item || !isSocketableItem(item) || !item.socketCount) return undefined;
  // The held item is checked first and addressed by its own id, so the chosen slot does not matter
  // for it.
  if (item.id === heldItemId) return { kind: 'INVENTORY', itemId: item.id };
  if (slot !== 'mainHand' && slot !== 'armor' && slot !== 'helmet') return undefined;
  // The item must be the very one in the chosen slot: if the slot holds another, or there is no
  // member, the target is undefined and the card gets no handler for its sockets.
  return wearer?.equipment[slot]?.id === item.id ? { kind: 'EQUIPPED', mercenaryId: wearer.id, slot } : undefined;
}

function ReforgeButton({ item }: { readonly item: ItemInstance }) {
  const party = useParty();
  // The button needs both: reforging must be possible from the camp, and the item must be in the
  // party's list. Its label then depends on pendingReforge, as a waiting result is to be dealt
  // with rather than a new reforge begun.
  if (!canReforgeFromCamp() || !listReforgeableItems(party).some((entry) => entry.item.id === item.id)) return null;
  return (
    <button type="button" className="btn" onClick={() => onReforgeItem(item.id)}>
      {item.pendingReforge ? '处理重铸结果' : '前往铁匠铺重铸'}
    </button>
  );
}
