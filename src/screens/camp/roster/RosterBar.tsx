/*
 * Draws the party as a strip of entries and lets the player reorder it, by dragging or with two
 * shift buttons. In the normal mode a press chooses a member; in ordering mode it only picks the
 * one that the shift buttons move. A drag runs through the callbacks that carry hands to lift:
 * each move marks the drop side and feeds the edge scroller, and letting go works out the target
 * once more and passes it to reorder. The shift buttons end in the same reorder.
 */
import './roster.css';
import { useEffect, useRef, useState } from 'react';
import { reorderRoster } from '../../../camp/formation';
import { findRosterDropTarget, type RosterDropTarget } from '../../../camp/rosterDrag';
import { Bust } from '../../../combat-view/units/Bust';
import { getShownRosterMark } from '../../../data/rosterMarks';
import type { Mercenary } from '../../../people/types';
import { healthMeter } from '../../../ui/health';
import { RosterMarkBadge } from '../../../ui/RosterMarkBadge';
import { attempt, chooseMember, member, party, show, useMember, useParty } from '../campState';
import { lift, useIsCarried } from '../dragging';
import { createEdgeScroller, type EdgeScroller } from './edgeScrolling';

/** All members, in an order that the player can change. */
export function RosterBar() {
  const { mercenaries } = useParty();
  const chosen = useMember();
  const [isOrdering, setIsOrdering] = useState(false);
  const [pickedId, setPickedId] = useState<string | null>(null);
  const { list, target, carry } = useRosterOrder();
  // Until an entry is pressed in ordering mode, the shown member is the one to shift. The pick is
  // cleared on each toggle, so a later round starts from the shown member again.
  const picked = pickedId ?? chosen?.id;
  const toggle = () => {
    setIsOrdering(!isOrdering);
    setPickedId(null);
  };
  return (
    <nav className="roster-bar" data-ordering={isOrdering} aria-label="名册">
      <div className="tools">
        <button type="button" className="btn" aria-pressed={isOrdering} onClick={toggle}>
          {isOrdering ? '完成' : '调整'}
        </button>
        {isOrdering && picked && <Shifts memberId={picked} />}
      </div>
      {isOrdering && <small className="label">拖动人物换顺序</small>}
      <div className="members strip" ref={list}>
        {mercenaries.map((member) => (
          <RosterEntry
            key={member.id}
            member={member}
            isOrdering={isOrdering}
            isChosen={member.id === (isOrdering ? picked : chosen?.id)}
            dropSide={target?.charId === member.id ? (target.insertAfter ? 'right' : 'left') : undefined}
            onPress={() => (isOrdering ? setPickedId(member.id) : chooseMember(member))}
            onPointerDown={isOrdering ? (event) => lift(event, carry(member)) : undefined}
          />
        ))}
      </div>
    </nav>
  );
}

/**
 * The boxes are measured at each call, because scrolling moves them under the pointer. They are in
 * viewport coordinates, so x must be too, and the scroll offset must not be added.
 */
function findTarget(list: HTMLElement, x: number): RosterDropTarget | null {
  const boxes = [...list.querySelectorAll<HTMLElement>('[data-member]')].map((entry) => {
    const { left, width } = entry.getBoundingClientRect();
    return { charId: entry.dataset.member!, left, width };
  });
  return findRosterDropTarget(x, boxes);
}

/** The shown member is chosen first: without a choice the first one is shown, and that may now be another. */
function reorder(id: string, { charId, insertAfter }: RosterDropTarget): void {
  show({ memberId: member()!.id });
  attempt((party) => reorderRoster(party, id, charId, insertAfter));
}

function useRosterOrder() {
  const list = useRef<HTMLDivElement>(null);
  const [target, setTarget] = useState<RosterDropTarget | null>(null);
  const scroller = useRef<EdgeScroller>(undefined);
  // The scroller is made once, when the list is in the page. It reports x after the list has
  // moved, since a resting pointer sends no move events while other entries slide under it. The
  // cleanup ends a running frame when the bar goes away.
  useEffect(() => {
    const entries = list.current!;
    scroller.current = createEdgeScroller(entries, (x) => setTarget(findTarget(entries, x)));
    return () => scroller.current!.stop();
  }, []);
  const letGo = (id: string, x: number) => {
    // The target is measured again at the final x instead of taken from state, which holds the
    // value of an earlier render.
    const beside = findTarget(list.current!, x);
    if (beside) reorder(id, beside);
  };
  const carry = ({ id, name }: Mercenary) => ({
    load: { kind: 'ROSTER', id, name } as const,
    onMove: ({ x }: { readonly x: number }) => {
      setTarget(findTarget(list.current!, x));
      scroller.current!.follow(x);
    },
    // The drop place is ignored: only x decides, so the pointer may be above or below the strip.
    onDrop: (_: string | null, { x }: { readonly x: number }) => letGo(id, x),
    // A cancelled drag is handled like a drop: the member goes to the target found at the last x,
    // if there is one.
    onCancel: ({ x }: { readonly x: number }) => letGo(id, x),
    onEnd: () => {
      scroller.current!.stop();
      setTarget(null);
    },
  });
  return { list, target, carry };
}

/** Buttons that move a member to the left or right, instead of dragging. */
function Shifts({ memberId }: { readonly memberId: string }) {
  const { mercenaries } = useParty();
  const place = mercenaries.findIndex(({ id }) => id === memberId);
  const shift = (step: -1 | 1) => {
    // The party is read at the moment of the press. For place 2 and step 1 the neighbour is at
    // index 3 and the member goes behind it; for step -1 it is at index 1 and he goes before it.
    // Past either end the neighbour is undefined and nothing happens.
    const neighbour = party().mercenaries[place + step];
    if (neighbour) reorder(memberId, { charId: neighbour.id, insertAfter: step > 0 });
  };
  return (
    <>
      <button type="button" className="btn sign" aria-label="前移" disabled={place <= 0} onClick={() => shift(-1)}>
        <i className="i i-back" />
      </button>
      <button
        type="button"
        className="btn sign"
        aria-label="后移"
        disabled={place === mercenaries.length - 1}
        onClick={() => shift(1)}
      >
        <i className="i i-next" />
      </button>
    </>
  );
}

interface EntryProps {
  readonly member: Mercenary;
  readonly isOrdering: boolean;
  readonly isChosen: boolean;
  /** The side on which the dragged member would stand. */
  readonly dropSide?: 'left' | 'right';
  readonly onPress: () => void;
  readonly onPointerDown?: (event: React.PointerEvent) => void;
}

function RosterEntry({ member, isOrdering, isChosen, dropSide, onPress, onPointerDown }: EntryProps) {
  const { id, name, formationIndex, pendingLevelUps, hp, maxHp } = member;
  const isCarried = useIsCarried(id);
  const entry = useRef<HTMLButtonElement>(null);
  // Brings the entry into view when it becomes the chosen one, also if the choice was made
  // elsewhere; nearest leaves the strip alone when the entry is already visible.
  useEffect(() => {
    if (isChosen) entry.current!.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }, [isChosen]);
  return (
    <button
      ref={entry}
      type="button"
      className="row"
      data-member={id}
      data-deployed={formationIndex !== null}
      data-drop={dropSide}
      data-carried={isCarried}
      aria-current={isChosen}
      title={isOrdering ? '拖动调整底栏顺序' : '选择角色'}
      onClick={onPress}
      onPointerDown={onPointerDown}
    >
      <Bust person={member} />
      <RosterMarkBadge mark={getShownRosterMark(member)} dense />
      <span className="named">
        <b>{name}</b>
        <small>
          {formationIndex === null && <span>[备]</span>}
          {pendingLevelUps > 0 && <span className="grown">[升{pendingLevelUps}]</span>}
        </small>
        <span className="meter hp" style={healthMeter(hp, maxHp)}>
          <span className="track" />
        </span>
      </span>
    </button>
  );
}
