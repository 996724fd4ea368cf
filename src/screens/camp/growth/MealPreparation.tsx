/*
 * Offers a button that spends food on a meal for the member picked in a list. It renders nothing
 * for a member who cannot cook; otherwise the price, the permission and the reason for a refusal
 * come from getMealQuote, and prepareMeal runs through attempt.
 */
import { canCook, getMealQuote, prepareMeal } from '../../../camp/rosterManagement';
import { findMember } from '../../../people/members';
import type { Mercenary } from '../../../people/types';
import { attempt, show, useCamp, useParty } from '../campState';

/** A member who can cook prepares a meal for somebody's next battle. */
export function MealPreparation({ member }: { readonly member: Mercenary }) {
  const party = useParty();
  const eaterId = useCamp((camp) => camp.eaterId);
  if (!canCook(member)) return null;
  // The cook is the eater until somebody is picked, and again when the stored id no longer matches
  // a member.
  const eater = findMember(party, eaterId) ?? member;
  const { foodCost, canPrepare, reason } = getMealQuote(party, eater);
  return (
    <section className="meal well">
      <label>
        备膳
        <select value={eater.id} onChange={(event) => show({ eaterId: event.target.value })}>
          {party.mercenaries.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </select>
      </label>
      <button type="button" className="btn" disabled={!canPrepare} onClick={() => attempt((band) => prepareMeal(band, eater.id))}>
        消耗 {foodCost} 粮准备口粮
      </button>
      {reason && <small className="label">{reason}</small>}
    </section>
  );
}
