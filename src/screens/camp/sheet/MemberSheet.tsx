/*
 * Lays out the whole sheet of the selected member, or a hint when nobody is selected. The layout
 * form, the narrow flag and the open tab decide where the stats go and whether item details and
 * the background story appear. Whether the modifiers are listed is read from the shared camp
 * state, which the button in `MemberStats` toggles.
 */
import './sheet.css';
import { useState } from 'react';
import { findTraits } from '../../../data/traits';
import type { Mercenary } from '../../../people/types';
import { useGame } from '../../../game/useGame';
import { TraitName } from '../../../ui/TraitName';
import { useCampLayout } from '../campLayout';
import { show, useCamp, useMember } from '../campState';
import { ItemDetails } from './ItemDetails';
import { MemberGear } from './MemberGear';
import { MemberHead } from './MemberHead';
import { MemberHealth } from './MemberHealth';
import { MemberStats, Modifiers } from './MemberStats';

export function MemberSheet() {
  const member = useMember();
  const { form, isNarrow } = useCampLayout();
  const tab = useCamp((camp) => camp.tab);
  const areModifiersShown = useCamp((camp) => camp.areModifiersShown);
  // Tells an empty band from a mere lack of selection, since the two need different advice:
  // recruit in a town, or pick someone from the list.
  const isDeserted = useGame(({ party }) => party.mercenaries.length === 0);
  const isList = isNarrow || tab === 'FORMATION' || tab === 'LEVELUP';
  /** In the compact form there is only one column beside the figure, and the stats are in it. */
  const hasOneColumn = form === 'compact' && !isList;
  if (!member)
    return (
      <section className="panel sheet nobody">
        <b className="letter">?</b>
        <p>{isDeserted ? '战团已无一人' : `从${form === 'stacked' ? '下方' : '右侧'}名录中选择`}</p>
        <p>{isDeserted ? '到城镇募兵，重整旗鼓' : '一名战友以查看详情'}</p>
      </section>
    );
  // The key makes React build the sheet anew for another member. Without it an open rename dialog
  // or trait would carry over from one member to the next.
  return (
    <section className="panel sheet" data-list={isList} aria-label={member.name} key={member.id}>
      <MemberHead member={member} />
      <MemberGear member={member} />
      {!hasOneColumn && <MemberStats member={member} />}
      <div className="facts scroll">
        {form !== 'stacked' && <ItemDetails />}
        {hasOneColumn && <MemberStats member={member} />}
        <Traits member={member} />
        <MemberHealth member={member} />
        {areModifiersShown && <Modifiers member={member} />}
        {form !== 'compact' && member.backgroundStory && <p className="story">「{member.backgroundStory}」</p>}
      </div>
    </section>
  );
}

function Traits({ member }: { readonly member: Mercenary }) {
  const [openId, setOpenId] = useState<string | null>(null);
  const traits = findTraits(member.traits);
  // An id that this member's traits don't contain finds nothing, and the description is then
  // simply not shown.
  const open = traits.find(({ id }) => id === openId);
  if (traits.length === 0) return null;
  // Pressing the open trait closes it, and pressing another one replaces it, so at most one
  // description is open. The hovered item is cleared in the shared state as well.
  const toggle = (id: string) => {
    setOpenId(id === openId ? null : id);
    show({ hovered: null });
  };
  return (
    <div className="traits">
      {traits.map((trait) => (
        <button
          key={trait.id}
          type="button"
          className="chip"
          data-nature={trait.type}
          aria-pressed={trait.id === openId}
          onClick={() => toggle(trait.id)}
        >
          <TraitName trait={trait} />
        </button>
      ))}
      {open && (
        <p role="status">
          <b>{open.name}</b> {open.description}
        </p>
      )}
    </div>
  );
}
