/*
 * Draws one member of the band, with stats, traits and gear, and opens the details of one trait or
 * item at a time. Traits and slots are buttons: a click hands the id to the parent through
 * `onLook`, and the parent answers with a new `lookedAtId`, from which the card finds the detail
 * to show. The card keeps no state of its own.
 */
import { Bust } from '../../combat-view/units/Bust';
import { moraleLabels } from '../../combat/rules/morale';
import { equipmentSlotKeys, equipmentSlotLabels, itemTypeLabel, rarityName, weaponClassLabel } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { findTraits, type Trait } from '../../data/traits';
import { getValuationStat, personStats } from '../../people/mercenary';
import type { Mercenary, RollKey } from '../../people/types';
import { Tally } from '../../ui/Tally';
import { attackStats, itemStats } from '../../ui/items/itemStats';
import { UniqueEffect } from '../../ui/items/UniqueEffect';
import { TraitName } from '../../ui/TraitName';

interface Props {
  readonly member: Mercenary;
  /**
   * Counted from 0 in the band; the member at 0 gets the leader's badge, which is separate from
   * the protagonist's.
   */
  readonly place: number;
  /** The trait or equipment slot whose details are shown, if it is one of this member's. */
  readonly lookedAtId: string | undefined;
  /**
   * Gets a trait's id or a slot's key, also when that detail is open already. Closing it on a
   * second click is up to the receiver.
   */
  readonly onLook: (id: string) => void;
}

/** A member of the starting band. */
export function MemberCard({ member, place, lookedAtId, onLook }: Props) {
  // `formationIndex` is compared with null below, not tested for truth, so position 0 is still
  // shown.
  const { name, background, formationIndex, level, morale, isProtagonist } = member;
  const traits = findTraits(member.traits);
  // Keeps the filled slots, in the order of `equipmentSlotKeys`: an empty slot gives an empty
  // array, which `flatMap` drops. With an item only in the second of three slots, the result is
  // one pair. The slot stays beside its item because the slot is what a click reports.
  const gear = equipmentSlotKeys.flatMap((slot) => {
    const item = member.equipment[slot];
    return item ? [{ slot, item }] : [];
  });
  // This lookup and the next test the same id, and each gives undefined for an id of the other
  // kind. They rely on trait ids differing from slot keys; a value shared by both would open two
  // details at once.
  const trait = traits.find(({ id }) => id === lookedAtId);
  const worn = gear.find(({ slot }) => slot === lookedAtId);
  return (
    <article className="panel member" data-testid={`starting-roster-card-${place}`}>
      <header>
        <Bust person={member} />
        <h3>
          {name} {place === 0 && <span className="badge">首领</span>} {isProtagonist && <span className="badge">主角</span>}
        </h3>
        <p className="label">
          背景：{background}
          {formationIndex !== null && ` · 阵位 ${formationIndex}`}
        </p>
        <p className="standing">
          <b>Lv.{level}</b> {moraleLabels[morale]}
        </p>
      </header>
      <div className="scroll" data-testid={`starting-roster-card-body-${place}`}>
        <dl className="stats">
          {personStats.map(({ stat, roll }) => (
            <div key={stat}>
              <dt className="label">{statLabels[roll]}</dt>
              <dd className="num">{getValuationStat(member, stat)}</dd>
              <span className="talent">{'★'.repeat(member.stars[roll])}</span>
            </div>
          ))}
        </dl>
        <h4 className="label">特质</h4>
        <div className="words">
          {traits.map((own) => (
            <button
              key={own.id}
              type="button"
              className="chip"
              data-tone={own.type}
              aria-pressed={own.id === lookedAtId}
              onClick={() => onLook(own.id)}
            >
              <TraitName trait={own} />
            </button>
          ))}
          {traits.length === 0 && <span className="label">无特质</span>}
        </div>
        {trait && <TraitDetail trait={trait} />}
        <h4 className="label">装备</h4>
        <div className="words">
          {gear.map(({ slot, item }) => (
            <button
              key={slot}
              type="button"
              className="chip"
              data-rarity={item.rarity ?? 'COMMON'}
              aria-pressed={slot === lookedAtId}
              onClick={() => onLook(slot)}
            >
              <small className="label">{equipmentSlotLabels[slot]}</small> <span className="name">{item.name}</span>
            </button>
          ))}
          {gear.length === 0 && <span className="label">无装备</span>}
        </div>
        {worn && <ItemDetail item={worn.item} />}
      </div>
    </article>
  );
}

/**
 * Typed as a full record, so a new `RollKey` without a label fails type checking. It can stand
 * below the component because it is read only during a render, after the module has been
 * evaluated.
 */
const statLabels: Readonly<Record<RollKey, string>> = {
  hp: '生命',
  fatigue: '体力',
  resolve: '意志',
  initiative: '先手',
  meleeSkill: '近战',
  rangedSkill: '远程',
  meleeDefense: '近防',
  rangedDefense: '远防',
};

const TraitDetail = ({ trait: { name, description } }: { readonly trait: Trait }) => (
  <p className="well detail">
    <b>{name}</b> {description}
  </p>
);

function ItemDetail({ item }: { readonly item: ItemInstance }) {
  const { name, type, rarity, description } = item;
  // Undefined for anything but a weapon. `filter(Boolean)` then drops it from the labels below, so
  // no stray dot follows the item's type.
  const weaponClass = type === 'WEAPON' ? weaponClassLabel(item) : undefined;
  return (
    <div className="well detail" data-rarity={rarity ?? 'COMMON'}>
      <p>
        <b className="name">{name}</b>{' '}
        <span className="label">{[itemTypeLabel(type), weaponClass].filter(Boolean).join(' · ')}</span>{' '}
        <span className="grade">{rarityName(rarity)}</span>
      </p>
      {description && <p className="label">「{description}」</p>}
      <UniqueEffect item={item} />
      <Tally rows={[...itemStats(item), ...attackStats(item)]} />
    </div>
  );
}
