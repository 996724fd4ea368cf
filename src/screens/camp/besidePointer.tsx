import { useEffect, useLayoutEffect, useRef } from 'react';
import { getUniqueItemEffect } from '../../combat/rules/equipmentEffects';
import { itemDisplayName, itemTypeLabel } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { percentText } from '../../data/texts';
import { itemTotalValue } from '../../people/inventory';
import { useCamp } from './campState';
import { useDrag } from './dragging';

/** The name of whoever or whatever is being carried. */
export function CarriedName() {
  const drag = useDrag((drag) => drag);
  return (
    drag && (
      <span className="carried" style={{ transform: `translate(${drag.x + 12}px, ${drag.y + 12}px)` }}>
        {drag.load.name}
      </span>
    )
  );
}

function numbersOf(item: ItemInstance): [label: string, value: string][] {
  const { damage, armorPen, armorDmg, durability, maxDurability, fatigueCost, maxFatiguePenalty } = item;
  const rows: [string, string | false | undefined | null | 0][] = [
    ['基础杀伤', damage && `${damage[0]} - ${damage[1]}`],
    ['穿甲能力', armorPen && percentText(armorPen)],
    ['破甲效率', armorDmg && percentText(armorDmg)],
    ['护甲耐久', maxDurability > 1 && `${durability} / ${maxDurability}`],
    [item.type === 'SHIELD' ? '最大体力' : '体力消耗', fatigueCost && `-${fatigueCost}`],
    ['负重惩罚', maxFatiguePenalty && `-${maxFatiguePenalty}`],
    ['近战防御', item.defenseBonus && `+${item.defenseBonus}`],
    ['远程防御', item.rangedBonus && `+${item.rangedBonus}`],
  ];
  return rows.flatMap(([label, value]) => (value ? [[label, value]] : []));
}

interface Point {
  readonly x: number;
  readonly y: number;
}

function placeBeside(card: HTMLElement, { x, y }: Point): void {
  const left = Math.min(x + 20, window.innerWidth - 300);
  const top = Math.min(y + 20, window.innerHeight - Math.max(200, card.offsetHeight + 8));
  card.style.transform = `translate(${left}px, ${top}px)`;
}

/** What lies under the mouse, told beside it. A finger gets the same from the card in the sheet. */
export function HoverCard() {
  const item = useCamp((camp) => camp.hovered);
  const isDragging = useDrag((drag) => drag !== null);
  const card = useRef<HTMLElement>(null);
  const pointer = useRef<Point>({ x: 0, y: 0 });
  useEffect(() => {
    const follow = ({ clientX: x, clientY: y }: PointerEvent) => {
      pointer.current = { x, y };
      if (card.current) placeBeside(card.current, pointer.current);
    };
    window.addEventListener('pointermove', follow);
    return () => window.removeEventListener('pointermove', follow);
  }, []);
  useLayoutEffect(() => {
    if (card.current) placeBeside(card.current, pointer.current);
  });
  if (!item || isDragging) return null;
  const effect = item.rarity === 'UNIQUE' ? getUniqueItemEffect(item) : null;
  return (
    <aside className="hover-card" ref={card} data-rarity={item.rarity}>
      <b className="name">{itemDisplayName(item)}</b>
      <p className="label">
        {itemTypeLabel(item.type)}
        <b className="end">{itemTotalValue(item)} 金</b>
      </p>
      {item.description && <p>「{item.description}」</p>}
      {effect && (
        <p>
          <b className="bad">【{effect.name}】</b>
          {effect.description}
        </p>
      )}
      <dl className="tally">
        {numbersOf(item).map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </aside>
  );
}
