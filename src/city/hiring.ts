/*
 * Prices a recruit, decides whether the band may take him, and carries out the hire. The quote
 * serves both the screen and the hire itself, so the two can't disagree. Party and city are not
 * changed: the caller must store both returned copies together, or the recruit would be in two
 * places.
 */
import { getLegendaryHeroId } from '../data/names';
import { firstRefusal, refuse } from '../data/refusals';
import { enlist } from '../people/enlist';
import { isRosterFull } from '../people/roster';
import type { Mercenary } from '../people/types';
import { getHiringPrice } from '../people/wages';
import type { City, Party } from '../world/types';

/* Taking somebody from a city into the band. */

export interface HireQuote {
  readonly price: number;
  readonly canHire: boolean;
  readonly reason?: string;
  /** What the button says. */
  readonly label: string;
}

/** Each legendary hero can be in the band only once. */
function isInBand({ mercenaries }: Party, recruit: Mercenary): boolean {
  const heroId = getLegendaryHeroId(recruit);
  // Ordinary recruits have null here. Without the null check, two ordinary people would count as
  // the same hero.
  return heroId !== null && mercenaries.some((member) => getLegendaryHeroId(member) === heroId);
}

export function getHireQuote(party: Party, recruit: Mercenary): HireQuote {
  const price = getHiringPrice(recruit, party);
  const refusal = firstRefusal([
    [isRosterFull(party.mercenaries, party.maxRosterSize), { reason: '随行人数已达上限！', label: '已满' }],
    [isInBand(party, recruit), { reason: `${recruit.name} 已经加入战团`, label: '已在战团' }],
    [party.gold < price, { reason: '金币不足！', label: '金币不足' }],
  ]);
  // The refusal brings its own reason and label; without one, `reason` is absent.
  return { price, canHire: !refusal, ...(refusal ?? { label: '雇佣' }) };
}

export interface HireResult {
  readonly nextParty: Party;
  readonly nextCity: City;
  /**
   * As enlisted, with his new id and his place in the line.
   */
  readonly member: Mercenary;
  readonly message: string;
}

/** Throws the refusal of the quote. */
export function hireRecruit(party: Party, city: City, recruitId: string): HireResult {
  const place = city.recruits.findIndex(({ id }) => id === recruitId);
  // A missing recruit gives place -1, which reads as undefined and is caught below.
  const recruit = city.recruits[place];
  if (!recruit) throw new Error('此人已不在城中');
  const { price, reason } = getHireQuote(party, recruit);
  refuse(reason);
  const { party: joined, member } = enlist(party, recruit);
  return {
    nextParty: { ...joined, gold: party.gold - price },
    nextCity: { ...city, recruits: city.recruits.toSpliced(place, 1) },
    member,
    message: `招募了 ${member.name}，${member.formationIndex === null ? '进入后备' : '已上阵'}`,
  };
}
