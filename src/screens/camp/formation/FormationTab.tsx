/*
 * Shows the battle line and the reserve, and lets the player rearrange them by pressing or
 * dragging. The party in the game's store is the only record of who stands where: a member whose
 * `formationIndex` is null waits in the reserve. Presses and drops go through the functions in
 * `placing`, which change the party, and the new party renders both lists again. The only state
 * kept here is whether the next press swaps.
 */
import './formation.css';
import { useState } from 'react';
import { formationSlotLabel } from '../../../camp/formation';
import { Bust } from '../../../combat-view/units/Bust';
import { getShownRosterMark } from '../../../data/rosterMarks';
import {
  countDeployedMembers,
  formationSlotCount,
  getMaxDeploySize,
  isMemberUnavailable,
  unavailabilityLabel,
} from '../../../people/roster';
import type { Mercenary } from '../../../people/types';
import { RosterMarkBadge } from '../../../ui/RosterMarkBadge';
import { onSecondTap } from '../../../ui/secondTap';
import { useCampLayout } from '../campLayout';
import { pickMember, useMember, useParty } from '../campState';
import { lift, useIsCarried, useIsDropTarget } from '../dragging';
import { deploy, dropOn, moveTo } from './placing';

/** Who stands where in the next battle. */
export function FormationTab() {
  const { mercenaries, maxDeploySize } = useParty();
  const chosen = useMember();
  /** The chosen member changes places with the next one that is pressed. */
  const [isSwapping, setIsSwapping] = useState(false);
  // Any press on a place ends the swapping, whatever comes of it. An occupied place normally just
  // chooses its member. While swapping, or when the place is empty, the chosen member moves there
  // instead. With the member in slot 2 chosen and swapping on, pressing slot 5 calls `moveTo` with
  // 5; without swapping it chooses whoever stands in 5.
  const press = (slot: number, occupant: Mercenary | undefined) => {
    setIsSwapping(false);
    if (occupant && !isSwapping) pickMember(occupant);
    else if (chosen) moveTo(chosen.id, slot);
  };
  return (
    <div className="formation scroll">
      <header className="tools">
        <h3>
          出战{' '}
          <b className="num">
            {countDeployedMembers(mercenaries)}/{getMaxDeploySize(maxDeploySize)}
          </b>
        </h3>
        {chosen && (
          <>
            <button type="button" className="btn" aria-pressed={isSwapping} onClick={() => setIsSwapping(!isSwapping)}>
              换位
            </button>
            {chosen.formationIndex === null ? (
              <button type="button" className="btn" onClick={() => deploy(chosen.id)}>
                上阵
              </button>
            ) : (
              <button type="button" className="btn" onClick={() => moveTo(chosen.id, null)}>
                撤下
              </button>
            )}
          </>
        )}
      </header>
      <div className="line" data-swapping={isSwapping}>
        {Array.from({ length: formationSlotCount }, (_, slot) => {
          // Undefined for an empty slot, which then shows its own label and can't be dragged, but
          // still takes presses and drops.
          const occupant = mercenaries.find(({ formationIndex }) => formationIndex === slot);
          return (
            <LinePlace
              key={slot}
              slot={slot}
              occupant={occupant}
              isChosen={occupant !== undefined && occupant === chosen}
              onPress={() => press(slot, occupant)}
            />
          );
        })}
      </div>
      <Reserve chosen={chosen} />
    </div>
  );
}

/**
 * The kind must match the one given to `useIsDropTarget` below, or the places won't light up under
 * a dragged member.
 */
const loadOf = ({ id, name }: Mercenary) => ({ kind: 'MEMBER', id, name }) as const;

interface PlaceProps {
  readonly slot: number;
  readonly occupant: Mercenary | undefined;
  readonly isChosen: boolean;
  readonly onPress: () => void;
}

/**
 * Pressing and dragging share one button. `lift` treats the pointer as a press until it has moved
 * past the threshold, and it swallows the click that follows a real drag, so a drop doesn't also
 * run `onPress`. The line isn't marked as a scrolling list, so a finger can drag at once without
 * resting first.
 */
function LinePlace({ slot, occupant, isChosen, onPress }: PlaceProps) {
  const { form } = useCampLayout();
  const place = `line ${slot}`;
  const isTarget = useIsDropTarget(place, 'MEMBER');
  const isCarried = useIsCarried(occupant?.id ?? '');
  return (
    <button
      type="button"
      className="line-place"
      data-place={place}
      data-target={isTarget}
      data-carried={isCarried}
      aria-label={`${formationSlotLabel(slot)}：${occupant?.name ?? '空'}`}
      aria-current={isChosen}
      onClick={onPress}
      onPointerDown={(event) =>
        occupant && lift(event, { load: loadOf(occupant), onDrop: (place) => dropOn(occupant.id, place) })
      }
    >
      {occupant ? (
        <>
          <RosterMarkBadge mark={getShownRosterMark(occupant)} dense />
          {occupant.pendingLevelUps > 0 && <i className="grown">▲</i>}
          {form === 'wide' && <Bust person={occupant} />}
          <b>{occupant.name}</b>
          <small>{occupant.background}</small>
        </>
      ) : (
        <span className="label">{formationSlotLabel(slot)}</span>
      )}
    </button>
  );
}

/**
 * The whole section is one drop place, including the gaps between the entries. Dropping a member
 * of the line here takes him out of it, through the same `moveTo` with null that the withdraw
 * button uses. Unlike a move into the line, this raises no tutorial event.
 */
function Reserve({ chosen }: { readonly chosen: Mercenary | undefined }) {
  const { mercenaries, day } = useParty();
  const isTarget = useIsDropTarget('reserve', 'MEMBER');
  // Counts those who are unavailable too, so the number can be higher than that of the members who
  // could be deployed.
  const waiting = mercenaries.filter(({ formationIndex }) => formationIndex === null);
  return (
    <section className="reserve well" data-place="reserve" data-target={isTarget}>
      <header>
        <h3>后备队伍</h3>
        <span className="label end">后备 {waiting.length} 人</span>
      </header>
      {waiting.length === 0 && <p className="label">全员已在战阵中</p>}
      <div className="waiting">
        {waiting.map((member) => (
          <ReserveEntry key={member.id} member={member} day={day} isChosen={member === chosen} />
        ))}
        <span className="newcomer">+ 招募</span>
      </div>
    </section>
  );
}

interface EntryProps {
  readonly member: Mercenary;
  readonly day: number;
  readonly isChosen: boolean;
}

/**
 * An unavailable member can still be chosen, for example to look at his sheet, but he can't be
 * dragged or deployed by a second tap. The reason appears as the entry's tooltip.
 */
function ReserveEntry({ member, day, isChosen }: EntryProps) {
  const { id, name, background, level, pendingLevelUps } = member;
  const absence = unavailabilityLabel(member, day);
  // Guards only the gestures on this entry. The deploy button in the header doesn't consult it and
  // relies on `deployMember`; if that throws, `attempt` shows the reason.
  const isFree = !isMemberUnavailable(member, day);
  const isCarried = useIsCarried(id);
  const { form } = useCampLayout();
  return (
    <button
      type="button"
      className="row"
      data-absent={absence !== null}
      data-carried={isCarried}
      aria-current={isChosen}
      title={absence ?? undefined}
      onClick={(event) => {
        // Each press also chooses the member, so the one deployed by a second tap is the chosen
        // one as well. Choosing him again changes nothing, because `pickMember` returns early for
        // the current member. Dragging from here uses `inList`: a finger must rest on the entry
        // first, so that a quick swipe can still scroll the list, while a mouse drags without
        // waiting.
        if (isFree) onSecondTap(event, () => deploy(id));
        pickMember(member);
      }}
      onPointerDown={(event) =>
        isFree && lift(event, { load: loadOf(member), inList: true, onDrop: (place) => dropOn(id, place) })
      }
    >
      {form === 'wide' && <Bust person={member} />}
      <RosterMarkBadge mark={getShownRosterMark(member)} dense />
      <span className="who">
        <b>{name}</b>
        <small>
          {background} · Lv.{level}
        </small>
      </span>
      {pendingLevelUps > 0 && <i className="grown">可升级{pendingLevelUps}</i>}
    </button>
  );
}
