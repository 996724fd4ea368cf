/*
 * Takes its price from the raid state and its label from the caller; gold equal to the price is
 * enough, anything less disables the button.
 */
import type { ReactNode } from 'react';
import { repair, useParty, useRaid, useStronghold } from './strongholdState';

/** Repairs a looted stronghold at once. */
export function RepairButton({ children }: { readonly children: ReactNode }) {
  const { gold } = useParty();
  const stronghold = useStronghold();
  const { repairCost } = useRaid();
  return (
    <button type="button" className="btn main" disabled={gold < repairCost} onClick={() => repair(stronghold, repairCost)}>
      <span>{children}</span>
    </button>
  );
}
