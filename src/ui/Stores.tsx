import { useGame } from '../game/useGame';
import { ResourceAmount } from './ResourceIcon';
import type { ResourceId } from './resources';

type Store = Exclude<ResourceId, 'reputation'>;

const allStores: readonly Store[] = ['gold', 'food', 'medicine', 'repairSupplies'];

/** How much the band has of its resources, or only of those in `ids`. */
export function Stores({ ids = allStores }: { readonly ids?: readonly Store[] }) {
  const party = useGame((game) => game.party);
  return (
    <span className="stores end">
      {ids.map((id) => (
        <ResourceAmount key={id} id={id} className={party[id] > 0 ? id : `${id} spent`}>
          {Math.floor(party[id])}
        </ResourceAmount>
      ))}
    </span>
  );
}
