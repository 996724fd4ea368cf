/*
 * Draws two things that follow the pointer: the name of a dragged load and the card of a hovered
 * item. The name takes its position from the drag store and renders again as the drag moves. The
 * card takes its item from the camp's store but is moved by writing its style directly, so pointer
 * moves cause no render. A drag hides the card, so the two don't show together.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import { itemDisplayName, itemTypeLabel } from '../../data/items/labels';
import { itemTotalValue } from '../../people/inventory';
import { Tally } from '../../ui/Tally';
import { itemStats } from '../../ui/items/itemStats';
import { UniqueEffect } from '../../ui/items/UniqueEffect';
import { useCamp } from './campState';
import { useDrag } from './dragging';

/** The name of the item or member that is being dragged, above the finger that covers it. */
export function CarriedName() {
  const drag = useDrag((drag) => drag);
  return (
    drag && (
      <span
        className="carried"
        style={{ transform: `translate(${drag.x}px, ${drag.y}px) translate(-50%, calc(-100% - 1.25rem))` }}
      >
        {drag.load.name}
      </span>
    )
  );
}

interface Point {
  readonly x: number;
  readonly y: number;
}

/**
 * Keeps the card 20 pixels from the pointer and pulls it back at the right and bottom edges. In a
 * window 1000 wide, a card of 300 goes no further right than 680, even with the pointer at 900.
 * For the height it reserves at least 200 pixels.
 */
function placeBeside(card: HTMLElement, { x, y }: Point): void {
  const left = Math.min(x + 20, window.innerWidth - card.offsetWidth - 20);
  const top = Math.min(y + 20, window.innerHeight - Math.max(200, card.offsetHeight + 8));
  card.style.transform = `translate(${left}px, ${top}px)`;
}

/** Describes the item under the mouse, beside the pointer. Touch screens have the item's card instead. */
export function HoverCard() {
  const item = useCamp((camp) => camp.hovered);
  const isDragging = useDrag((drag) => drag !== null);
  const card = useRef<HTMLElement>(null);
  // Updated even while no card is shown, so a card that opens later already knows where the
  // pointer is.
  const pointer = useRef<Point>({ x: 0, y: 0 });
  useEffect(() => {
    const follow = ({ clientX: x, clientY: y }: PointerEvent) => {
      pointer.current = { x, y };
      if (card.current) placeBeside(card.current, pointer.current);
    };
    window.addEventListener('pointermove', follow);
    return () => window.removeEventListener('pointermove', follow);
  }, []);
  // Has no dependency list on purpose: a new item can change the card's size, and a newly mounted
  // card has no position yet. As a layout effect it places the card before the browser paints, so
  // it isn't seen in the wrong corner.
  useLayoutEffect(() => {
    if (card.current) placeBeside(card.current, pointer.current);
  });
  if (!item || isDragging) return null;
  return (
    <aside className="hover-card" ref={card} data-rarity={item.rarity}>
      <b className="name">{itemDisplayName(item)}</b>
      <p className="label">
        {itemTypeLabel(item.type)}
        <b className="end">{itemTotalValue(item)} 金</b>
      </p>
      {item.description && <p>「{item.description}」</p>}
      <UniqueEffect item={item} />
      <Tally rows={itemStats(item)} />
    </aside>
  );
}
