/*
 * Draws a member's figure with his equipment slots and bag places, and marks the places that would
 * take the item in hand. That item comes from a running drag or an earlier press; equipRefusal
 * tests it for the slots, fitsBag for the bag. Presses go to pressSlot and pressBag, while
 * hovering is reported through the camp state.
 */
import { equipRefusal, fitsBag } from '../../../camp/equip';
import { Figure } from '../../../combat-view/units/Figure';
import { equipmentSlotLabels } from '../../../data/items/labels';
import { findPartyItem } from '../../../data/items/ownedItems';
import type { EquipmentSlot, ItemInstance } from '../../../data/items/types';
import type { Mercenary } from '../../../people/types';
import { EquipmentSlotButton } from '../../../ui/items/EquipmentSlotButton';
import { useCampLayout } from '../campLayout';
import { show, useCamp, useParty } from '../campState';
import { useDrag } from '../dragging';
import { pressBag, pressSlot } from '../gearDeeds';

/**
 * The grid area named after the slot places each button, so this order decides only the order in
 * the page and thus that of the keyboard focus.
 */
const slots: readonly EquipmentSlot[] = ['helmet', 'armor', 'accessory', 'mainHand', 'offHand'];

/** The item that is being dragged, or that was picked by a press. */
function useItemInHand(): ItemInstance | undefined {
  const heldId = useCamp((camp) => camp.heldItemId);
  // A drag of another kind, such as ROSTER, gives undefined here, so the held item still counts.
  const draggedId = useDrag((drag) => (drag?.load.kind === 'ITEM' ? drag.load.id : undefined));
  const party = useParty();
  // A dragged item outranks one picked earlier, so the marks follow the item that is moving.
  const id = draggedId ?? heldId;
  return id ? findPartyItem(party, id) : undefined;
}

/** The member's figure, and around it the slots of his gear and bag. */
export function MemberGear({ member }: { readonly member: Mercenary }) {
  const { form, isTouch, scale } = useCampLayout();
  const chosen = useCamp((camp) => camp.slot);
  const shownId = useCamp(({ detail }) => detail?.id);
  const inHand = useItemInHand();
  const size = { dense: form === 'compact', compactFontScale: scale };
  // On touch devices no handler is passed, so hovered is not set from here.
  const onHover = isTouch ? undefined : (hovered: ItemInstance | null) => show({ hovered });
  // A two-handed weapon in the main hand locks the off hand. With nothing in hand no place is
  // marked as a target.
  return (
    <div className="kit">
      <h3 className="label worn">当前装备</h3>
      <div className="hero stage">
        <Figure person={member} />
      </div>
      {slots.map((slot) => (
        <span key={slot} data-place={`slot ${slot}`} style={{ gridArea: slot }}>
          <EquipmentSlotButton
            {...size}
            label={equipmentSlotLabels[slot]}
            item={member.equipment[slot]}
            locked={slot === 'offHand' && member.equipment.mainHand?.twoHanded}
            isTarget={inHand && equipRefusal(member, slot, inHand) === undefined}
            isSelected={slot === chosen}
            onHover={onHover}
            onClick={() => pressSlot(slot)}
            testId={`gear-${slot}`}
          />
        </span>
      ))}
      <section className="bag" aria-label="背包">
        <h3 className="label">背包</h3>
        {member.bag.map((item, place) => (
          <span key={place} data-place={`bag ${place}`}>
            <EquipmentSlotButton
              {...size}
              label={`背包${place + 1}`}
              item={item}
              isTarget={inHand && fitsBag(inHand)}
              isSelected={item !== null && item.id === shownId}
              onHover={onHover}
              onClick={() => pressBag(place)}
            />
          </span>
        ))}
      </section>
    </div>
  );
}
