/*
 * Keeps two records in step: the stronghold id that a stationed member carries, and the garrison
 * count that the stronghold carries. The member list is the source of truth, and withGuards
 * derives the count from it whenever a member is stationed, recalled or removed from a garrison.
 * Stationing and recalling run their checks first and hand back the unchanged party with an error
 * at the first one that fails. On success they build a new party, so the one passed in is not
 * altered.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { findFreeFormationSlot } from '../../people/roster';
import type { Mercenary } from '../../people/types';
import type { Party } from '../types';
import { getBuildingLevel } from './bonuses';
import type { PartyChange } from './ranks';
import { findStronghold, isLooted, updateStronghold } from './stronghold';
import { findStrongholdRank } from './tables';
import type { Stronghold } from './types';

/* Members stationed in a stronghold: they defend it, and get half their wage. */

export function strongholdGarrisonCapacity(stronghold: Pick<Stronghold, 'rank' | 'buildingLevels'>): number {
  const setting = getCampaignConfig;
  // The first rank adds nothing. With the default settings, a rank of level 3 and a PALISADE level
  // of 1 give 2 + 2 * 2 + 1 = 7 places.
  const ranksAbove = Math.max(0, findStrongholdRank(stronghold.rank).level - 1);
  // At least one place remains even if the settings are zero or negative.
  return Math.max(
    1,
    setting('strongholdGarrisonBaseCapacity', 2) +
      ranksAbove * setting('strongholdGarrisonPerRankLevel', 2) +
      getBuildingLevel(stronghold, 'PALISADE') * setting('strongholdGarrisonPerPalisadeLevel', 1),
  );
}

const countStationed = (members: readonly Mercenary[], strongholdId: string): number =>
  members.filter(({ stationedStrongholdId }) => stationedStrongholdId === strongholdId).length;

/** Replaces the members of the band, and counts the garrison of this stronghold again. */
function withGuards(party: Party, strongholdId: string, mercenaries: readonly Mercenary[]): Party {
  // Counting from the new list, instead of adding or subtracting one, also corrects a number that
  // had drifted.
  const garrison = countStationed(mercenaries, strongholdId);
  return {
    ...party,
    mercenaries,
    campaignState: updateStronghold(party.campaignState, strongholdId, (stronghold) => ({ ...stronghold, garrison })),
  };
}

/**
 * The member is matched by id, so the order of the list stays the same.
 */
const withMember = (party: Party, strongholdId: string, changed: Mercenary): Party =>
  withGuards(
    party,
    strongholdId,
    party.mercenaries.map((member) => (member.id === changed.id ? changed : member)),
  );

/** Removes a member from the band, and from the garrison in which he is stationed. */
export function removeMember(party: Party, { id, stationedStrongholdId }: Mercenary): Party {
  // The member is dropped by id, so an older copy of him works here. The garrison to recount is
  // read from the argument, however, so its stationedStrongholdId has to be current.
  const mercenaries = party.mercenaries.filter((other) => other.id !== id);
  return stationedStrongholdId ? withGuards(party, stationedStrongholdId, mercenaries) : { ...party, mercenaries };
}

/** Counts all garrisons again, after several members were changed at once. */
export const recountGuards = (party: Party): Party =>
  party.campaignState.strongholds.reduce((now, { id }) => withGuards(now, id, now.mercenaries), party);

/**
 * An empty id gives null without a search.
 */
const findHome = (party: Party, strongholdId: string): Stronghold | null =>
  strongholdId ? findStronghold(party.campaignState, strongholdId) : null;

export function stationMercenary(party: Party, strongholdId: string, memberId: string): PartyChange {
  const stronghold = findHome(party, strongholdId);
  const member = party.mercenaries.find(({ id }) => id === memberId);
  if (!stronghold) return { party, error: '尚未建立据点。' };
  if (stronghold.status !== 'ACTIVE') return { party, error: '据点不稳定，不能驻扎佣兵。' };
  if (isLooted(stronghold)) return { party, error: '据点正在遭劫，不能调整驻军。' };
  if (!member) return { party, error: '找不到该佣兵。' };
  if (member.isProtagonist) return { party, error: '主角不能离队驻扎。' };
  if (member.stationedStrongholdId) return { party, error: '该佣兵已经驻扎。' };
  // The members are counted afresh here, not read from stronghold.garrison. With 4 places, a
  // fourth member gets in and a fifth is refused.
  if (countStationed(party.mercenaries, strongholdId) >= strongholdGarrisonCapacity(stronghold)) {
    return { party, error: '驻扎名额已满。' };
  }
  // He gives up his place in the formation while he is stationed; recallMercenary looks for a new
  // one.
  return { party: withMember(party, strongholdId, { ...member, stationedStrongholdId: strongholdId, formationIndex: null }) };
}

export function recallMercenary(party: Party, strongholdId: string, memberId: string): PartyChange {
  const stronghold = findHome(party, strongholdId);
  const member = party.mercenaries.find(({ id }) => id === memberId);
  if (!stronghold) return { party, error: '尚未建立据点。' };
  // Recalling is less strict than stationing: a stronghold that is UPGRADING or UNDER_SIEGE still
  // lets its members go.
  if (stronghold.status === 'RELOCATING') return { party, error: '据点迁移中，不能调整驻军。' };
  if (isLooted(stronghold)) return { party, error: '据点正在遭劫，不能调整驻军。' };
  // This also catches an unknown member id, because undefined differs from the id of the
  // stronghold that was found.
  if (member?.stationedStrongholdId !== strongholdId) return { party, error: '该佣兵不在此据点驻扎。' };
  // The member himself is left out, so that the search for a free slot looks at the rest of the
  // band only.
  const others = party.mercenaries.filter((other) => other !== member);
  const formationIndex = findFreeFormationSlot(others, party.maxDeploySize);
  return { party: withMember(party, strongholdId, { ...member, stationedStrongholdId: undefined, formationIndex }) };
}
