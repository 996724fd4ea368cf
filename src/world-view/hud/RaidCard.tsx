/*
 * Lists the strongholds under raid, one line each with the phase of the raid and, where something
 * can be located, a button that sends the band there.
 */
import { useShallow } from 'zustand/react/shallow';
import { useGame } from '../../game/useGame';
import { raidPhaseLabels } from '../../world/stronghold/labels';
import { getStrongholdRaidLocator } from '../../world/stronghold/raidStatus';
import type { Stronghold } from '../../world/stronghold/types';
import { march } from '../orders';
import { useMapView } from '../useMap';
import { getRaidedStrongholds } from './infoCategories';

/** Which strongholds are in trouble, and the way there. */
export function RaidCard() {
  // Filtering makes a new array each time; comparing its elements keeps the list from rendering
  // again while the same strongholds are raided.
  const strongholds = useGame(useShallow(({ party }) => getRaidedStrongholds(party)));
  return (
    <ul className="raids">
      {strongholds.map((stronghold) => (
        <RaidLine key={stronghold.id} stronghold={stronghold} />
      ))}
    </ul>
  );
}

function RaidLine({ stronghold }: { readonly stronghold: Stronghold }) {
  const view = useMapView();
  // The locator is worked out from the current camps and entities, so the button marches to the
  // latest one. Without a locator there is no button.
  const locator = useGame(useShallow(({ camps, entities }) => getStrongholdRaidLocator(stronghold, camps, entities)));
  const { name, raidPhase } = stronghold;
  return (
    <li>
      <b>{name}</b>
      <span className={raidPhase === 'WARNING' ? 'warn' : 'bad'}>{raidPhaseLabels[raidPhase] ?? raidPhase}</span>
      {locator && (
        <button type="button" className="btn end" onClick={() => march(view, locator)}>
          定位
        </button>
      )}
    </li>
  );
}
