import { getTreatmentCost } from '../combat/rules/injuries';
import { firstRefusal, refuse } from '../data/refusals';
import { replaceMember, requireMember } from '../people/members';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';

/* For gold, a city's healer restores hit points and heals temporary injuries. Lasting injuries stay. */

export interface TreatmentQuote {
  /** 0 when there is nothing to heal. */
  readonly cost: number;
  readonly reason?: string;
}

export function getTreatmentQuote(party: Party, member: Mercenary): TreatmentQuote {
  const cost = getTreatmentCost(member);
  const reason = firstRefusal([
    [cost <= 0, '无须治疗'],
    [party.gold < cost, '金币不足！'],
  ]);
  return { cost, reason };
}

export interface Treatment {
  readonly nextParty: Party;
  readonly message: string;
}

/** Throws the refusal of the quote. */
export function healMember(party: Party, memberId: string): Treatment {
  const member = requireMember(party, memberId);
  const { cost, reason } = getTreatmentQuote(party, member);
  refuse(reason);
  const healed = { ...member, hp: member.maxHp, temporaryInjuries: [] };
  const nextParty = replaceMember({ ...party, gold: party.gold - cost }, healed);
  return { nextParty, message: `${member.name} 的生命与临时伤势已全部治愈` };
}
