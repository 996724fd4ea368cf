/*
 * Hands the stronghold and the raid's repair cost to `repair` on a click, and stays disabled while
 * the band's gold is below that cost.
 */
import type { ReactNode } from 'react';
import { repair, useParty, useRaid, useStronghold } from './strongholdState';

/** Puts right at once what a raid has left. */
export function RepairKey({ children }: { readonly children: ReactNode }) {
  const { gold } = useParty();
  const stronghold = useStronghold();
  const { repairCost } = useRaid();
  return (
    <button type="button" className="btn main" disabled={gold < repairCost} onClick={() => repair(stronghold, repairCost)}>
      <span>{children}</span>
    </button>
  );
}
