import { useEffect, useRef, type ReactNode } from 'react';
import { cityFacilitiesById } from '../../../city/facilities';
import { materialItemsById } from '../../../data/items/catalogue';
import { rarityDisplayName } from '../../../data/items/labels';
import type { ItemInstance, ItemTemplate, Rarity } from '../../../data/items/types';
import { stackCount } from '../../../people/inventory';
import { IconGlyph } from '../../../ui/IconGlyph';
import { ItemIcon } from '../../../ui/items/ItemIcon';

/* What the tabs of the smithy have in common. */

const RarityBadge = ({ rarity = 'COMMON' }: { readonly rarity?: Rarity }) => (
  <span className="grade stamp" data-rarity={rarity}>
    {rarityDisplayName(rarity)}
  </span>
);

interface TitleProps {
  readonly item: ItemInstance | ItemTemplate;
  /** For a blueprint's result, whose name and rarity differ from those of its base item. */
  readonly name?: string;
  readonly rarity?: Rarity;
  readonly children?: ReactNode;
}

/** Names the item that is worked on. */
export const Title = ({ item, name = item.name, rarity = item.rarity, children }: TitleProps) => (
  <header className="title" data-rarity={rarity ?? 'COMMON'}>
    <span className="slot">
      <ItemIcon item={item} />
    </span>
    <h2 className="name">{name}</h2>
    <RarityBadge rarity={rarity} />
    {children}
  </header>
);

interface RowProps extends TitleProps {
  readonly isChosen: boolean;
  readonly onChoose: () => void;
  /** Small lines under the name. */
  readonly facts?: ReactNode;
}

export const ItemRow = ({ item, name = item.name, rarity = item.rarity, facts, isChosen, onChoose, children }: RowProps) => (
  <button type="button" className="row" data-rarity={rarity ?? 'COMMON'} aria-current={isChosen} onClick={onChoose}>
    <span className="slot">
      <ItemIcon item={item} />
    </span>
    <span className="who">
      <b className="name">{name}</b>
      {facts}
    </span>
    <span className="end">{children}</span>
  </button>
);

export const materialName = (id: string): string => materialItemsById.get(id)?.name ?? id;

export function MaterialIcon({ id }: { readonly id: string }) {
  const material = materialItemsById.get(id);
  return material ? <ItemIcon item={material} className="material-icon" /> : null;
}

/** A material in the colour of its tier. */
export function MaterialName({ id }: { readonly id: string }) {
  const material = materialItemsById.get(id);
  return (
    <span className="name" data-rarity={material?.materialTier ?? material?.rarity ?? 'COMMON'}>
      <MaterialIcon id={id} />
      {materialName(id)}
    </span>
  );
}

interface BoxProps {
  readonly title: ReactNode;
  readonly note?: ReactNode;
  readonly children: ReactNode;
}

export const Box = ({ title, note, children }: BoxProps) => (
  <section className="well box">
    <h3 className="label">
      {title} {note && <small className="end">{note}</small>}
    </h3>
    {children}
  </section>
);

/** The result of the last action. It stands at the end of the panel, so it is scrolled into view. */
export function Outcome(props: BoxProps) {
  const box = useRef<HTMLDivElement>(null);
  useEffect(() => {
    void box.current!.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, []);
  return (
    <div ref={box} className="outcome">
      <Box {...props} />
    </div>
  );
}

interface NeedProps {
  readonly children: ReactNode;
  readonly owned: number;
  readonly required: number;
}

/** How much the band has of something, and how much is needed. */
export const Need = ({ children, owned, required }: NeedProps) => (
  <p className="need">
    {children}
    <b className={`num ${owned >= required ? 'good' : 'bad'}`}>
      {owned}/{required}
    </b>
  </p>
);

/** The materials that were gained. The same one may be listed twice. */
export const Yield = ({ items }: { readonly items: readonly ItemInstance[] }) =>
  items.map((item) => (
    <p key={item.id} className="need">
      <MaterialName id={item.templateId ?? item.id} />
      <b className="num">x{stackCount(item)}</b>
    </p>
  ));

export const Nothing = ({ children }: { readonly children: ReactNode }) => (
  <section className="panel pane work">
    <p className="nothing">
      <IconGlyph icon={cityFacilitiesById.get('SMITHY')!.icon} size={64} />
      {children}
    </p>
  </section>
);
