/*
 * Offers the next supply wagon in a dialog and carries out the purchase. The dialog remembers the
 * wagon level it was opened at, and the upgrade hands that level on together with the party as it
 * is at the click. Success and failure both end in a toast.
 */
import { useState } from 'react';
import { update } from '../../../game/gameStore';
import { showToast } from '../../../game/toast';
import {
  getInventoryCapacity,
  getSupplyWagonUpgrade,
  upgradeSupplyWagon,
  type SupplyWagonUpgrade,
} from '../../../people/inventory';
import { Dialog } from '../../../ui/Dialog';
import { party, useParty } from '../campState';

/** Offers the next larger supply wagon. */
export function SupplyWagonUpgradeButton() {
  const { current, next, canUpgrade } = getSupplyWagonUpgrade(useParty());
  // Doubles as the open flag: `null` means closed, and the test against `null` lets a level of 0
  // count as open.
  const [seenLevel, setSeenLevel] = useState<number | null>(null);
  const close = () => setSeenLevel(null);
  const upgrade = () => {
    close();
    // The offer is drawn only with a level set, so `!` holds here. `close` above doesn't spoil it:
    // this function still sees the value of its own render.
    const { party: upgraded, error } = upgradeSupplyWagon(party(), seenLevel!);
    update(() => ({ party: upgraded }));
    showToast(error ?? `辎重已升级，背包容量提升至 ${getInventoryCapacity(upgraded)} 格。`);
  };
  return (
    <>
      <button type="button" className="btn" disabled={!next} onClick={() => setSeenLevel(current.level)}>
        {next ? '辎重升级' : '辎重满级'}
      </button>
      {next && seenLevel !== null && <Offer next={next} canUpgrade={canUpgrade} onClose={close} onUpgrade={upgrade} />}
    </>
  );
}

interface OfferProps {
  readonly next: NonNullable<SupplyWagonUpgrade['next']>;
  readonly canUpgrade: boolean;
  readonly onClose: () => void;
  readonly onUpgrade: () => void;
}

/**
 * Cancel has the focus at first, so a hasty Enter closes the offer and spends no gold.
 */
const Offer = ({ next: { capacity, goldCost }, canUpgrade, onClose, onUpgrade }: OfferProps) => (
  <Dialog title="辎重升级" className="question" onDismiss={onClose}>
    <p>背包升级至 {capacity} 格</p>
    <p className={canUpgrade ? undefined : 'bad'}>本次花费 {goldCost} 金</p>
    <div className="answers">
      <button type="button" className="btn" autoFocus onClick={onClose}>
        取消
      </button>
      <button type="button" className="btn main" disabled={!canUpgrade} onClick={onUpgrade}>
        {canUpgrade ? '确认升级' : '金币不足'}
      </button>
    </div>
  </Dialog>
);
