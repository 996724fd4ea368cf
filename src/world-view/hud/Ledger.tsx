/*
 * Lists the day, the stores and the daily costs along the foot of the map. Values are rounded or
 * reduced to numbers inside the subscriptions, so small changes in the running game don't render
 * the line again.
 */
import { useGame } from '../../game/useGame';
import { getDailyWages } from '../../people/wages';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { getHalfDayFood } from '../../world/sim/upkeep';

/** What day it is, what the band has and what a day costs it. */
export function Ledger() {
  const day = useGame(({ party }) => Math.floor(party.day));
  const wages = useGame(({ party }) => getDailyWages(party.mercenaries));
  // Food is reckoned by the half day, so a day takes twice that amount.
  const eaten = useGame(({ party }) => 2 * getHalfDayFood(party));
  return (
    <footer className="map-ledger">
      <b>第 {day} 天</b>
      <Store id="gold" cost={wages > 0 ? `-${wages}` : ''} />
      <Store id="food" cost={eaten > 0 ? `-${eaten}/日` : ''} />
      <Store id="medicine" isNeeded />
      <Store id="repairSupplies" isNeeded />
      <Store id="reputation" />
    </footer>
  );
}

interface StoreProps {
  readonly id: 'gold' | 'food' | 'medicine' | 'repairSupplies' | 'reputation';
  readonly cost?: string;
  /** Marked when nothing is left of it. */
  readonly isNeeded?: boolean;
}

function Store({ id, cost, isNeeded = false }: StoreProps) {
  // The id is also the name of the party's field. Rounding down comes before the check for nothing
  // left, so 0.6 shows as 0 and is marked when needed.
  const amount = useGame(({ party }) => Math.floor(party[id]));
  return (
    <ResourceAmount id={id} className={isNeeded && amount === 0 ? 'none' : ''}>
      {amount}
      {cost && <small> {cost}</small>}
    </ResourceAmount>
  );
}
