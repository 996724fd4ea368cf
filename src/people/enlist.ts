import { createHireId } from '../data/ids';
import type { Party } from '../world/types';
import { reassignEquipmentIds } from './partyItems';
import { migrateBackgroundPerks } from './perkMigration';
import { findFreeFormationSlot } from './roster';
import type { Mercenary } from './types';

export interface Enlisted {
  readonly party: Party;
  readonly member: Mercenary;
}

/**
 * Everybody joins the band through this function: hired people, captives, the tutorial's and events' people, and the first roster.
 * The newcomer gets an id of his own, and so does every piece he carries, because generated gear has the id of its template.
 */
export function enlist(party: Party, newcomer: Mercenary): Enlisted {
  const takenIds = new Set(party.mercenaries.map(({ id }) => id));
  const member = reassignEquipmentIds(party, {
    ...migrateBackgroundPerks(newcomer),
    id: freeId(newcomer.id, takenIds),
    formationIndex: findFreeFormationSlot(party.mercenaries, party.maxDeploySize),
  });
  return { member, party: { ...party, mercenaries: [...party.mercenaries, member] } };
}

const freeId = (id: string, takenIds: ReadonlySet<string>): string =>
  id !== '' && !takenIds.has(id) ? id : freeId(createHireId(id), takenIds);
