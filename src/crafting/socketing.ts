/*
 * Sets a gem from the party's stock into an item that lies in the inventory or is worn by a
 * mercenary. `getSocketQuote` does all the checks and works out the finished item without changing
 * anything, so it can serve as a preview. `socketGem` asks for the same quote and then builds the
 * next party from it. The old party stays as it was, and the caller has to store the new one.
 */
import type { GemInstance, ItemInstance } from '../data/items/types';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';
import {
  gemEffectTotalsOfItems,
  gemFitRefusal,
  gemsById,
  getGemEffectTotals,
  isSocketableItem,
  type GemEffectTotal,
} from './gems';
import { applyDurabilityGems, gemsInSockets } from './sockets';

/* A gem that was set can't be taken out again. Another one in the same socket destroys it. */

export type SocketTarget =
  | { readonly kind: 'INVENTORY'; readonly itemId: string }
  | { readonly kind: 'EQUIPPED'; readonly mercenaryId: string; readonly slot: 'mainHand' | 'armor' | 'helmet' };

const findWearer = (party: Party, target: SocketTarget): Mercenary | undefined =>
  target.kind === 'EQUIPPED' ? party.mercenaries.find(({ id }) => id === target.mercenaryId) : undefined;

/**
 * An unknown id, an unknown mercenary and an empty slot all end as null.
 */
export function findSocketTarget(party: Party, target: SocketTarget): ItemInstance | null {
  const item =
    target.kind === 'INVENTORY'
      ? party.inventory.find(({ id }) => id === target.itemId)
      : findWearer(party, target)?.equipment[target.slot];
  return item ?? null;
}

/**
 * After a refusal `reason` is set and `targetItem`, if there is one, is the item as it stands,
 * without the new gem.
 */
export interface SocketQuote {
  readonly canSocket: boolean;
  readonly reason?: string;
  /** The item as it would be with the gem set. */
  readonly targetItem?: ItemInstance;
  /**
   * Also there when the gem was found but does not fit.
   */
  readonly gem?: GemInstance;
  /** The gem that would be destroyed. */
  readonly replacedGem?: GemInstance | null;
  readonly effectTotal?: GemEffectTotal;
}

/**
 * The checks run from item to socket to gem to fit, and the first that fails gives the reason.
 */
export function getSocketQuote(party: Party, target: SocketTarget, socketIndex: number, gemInstanceId: string): SocketQuote {
  const item = findSocketTarget(party, target);
  if (!item || !isSocketableItem(item)) return { canSocket: false, reason: '未找到可镶嵌装备' };
  // The stored count is brought into 0 to 3, and a missing one counts as 0, which leaves no socket
  // to aim at.
  const sockets = gemsInSockets(item, Math.min(3, Math.max(0, item.socketCount ?? 0)));
  // Empty sockets hold null but still exist as indexes, so `in` accepts them. With two sockets 0
  // and 1 pass, while -1, 2 and 0.5 are refused.
  if (!(socketIndex in sockets)) return { canSocket: false, reason: '未找到目标槽位', targetItem: item };
  const gem = party.gemInventory.find(({ id }) => id === gemInstanceId);
  if (!gem) return { canSocket: false, reason: '未找到成品宝石', targetItem: item };
  const refusal = gemFitRefusal(gem.gemId, item);
  if (refusal !== null) return { canSocket: false, reason: refusal, targetItem: item, gem };

  // `with` copies the list, so the party's own item is untouched. The maximum durability is worked
  // out again from the stored base, which takes away the bonus of a replaced gem.
  const targetItem = applyDurabilityGems({ ...item, socketedGems: sockets.with(socketIndex, gem) });
  const replacedGem = sockets[socketIndex] ?? null;
  return { canSocket: true, targetItem, gem, replacedGem, effectTotal: effectTotalWith(party, target, targetItem, gem) };
}

/**
 * For an item in the inventory the total covers that item alone. For a worn one it covers all the
 * wearer's equipment with the changed item in its slot, because caps apply to the whole outfit.
 */
function effectTotalWith(
  party: Party,
  target: SocketTarget,
  changed: ItemInstance,
  { gemId }: GemInstance,
): GemEffectTotal | undefined {
  const effectType = gemsById.get(gemId)?.effectType ?? '';
  if (target.kind === 'INVENTORY') return gemEffectTotalsOfItems([changed]).get(effectType);
  const wearer = findWearer(party, target);
  return wearer && getGemEffectTotals({ equipment: { ...wearer.equipment, [target.slot]: changed } }).get(effectType);
}

export interface SocketResult {
  readonly nextParty: Party;
  readonly socketedGem: GemInstance;
  readonly destroyedGem: GemInstance | null;
  readonly targetItem: ItemInstance;
}

/** Throws the refusal of the quote. */
export function socketGem(party: Party, target: SocketTarget, socketIndex: number, gemInstanceId: string): SocketResult {
  const { canSocket, reason, targetItem, gem, replacedGem = null } = getSocketQuote(party, target, socketIndex, gemInstanceId);
  // The quote's fields are optional, so item and gem are tested too; after this line the compiler
  // knows both are there.
  if (!canSocket || !targetItem || !gem) throw new Error(reason ?? '无法镶嵌宝石');
  // The gem leaves the stock in the same step that puts the item back, so no party exists that has
  // it in both places.
  const nextParty = {
    ...putBack(party, target, targetItem),
    gemInventory: party.gemInventory.filter(({ id }) => id !== gem.id),
  };
  return { nextParty, socketedGem: gem, destroyedGem: replacedGem, targetItem };
}

/**
 * Expects a target that `findSocketTarget` has found; with an unknown id nothing would be
 * replaced.
 */
function putBack(party: Party, target: SocketTarget, changed: ItemInstance): Party {
  if (target.kind === 'INVENTORY') {
    return { ...party, inventory: party.inventory.map((item) => (item.id === target.itemId ? changed : item)) };
  }
  const dress = (member: Mercenary): Mercenary => ({
    ...member,
    equipment: { ...member.equipment, [target.slot]: changed },
  });
  return {
    ...party,
    mercenaries: party.mercenaries.map((member) => (member.id === target.mercenaryId ? dress(member) : member)),
  };
}
