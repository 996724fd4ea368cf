import { useGame } from '../../game/useGame';
import { Vista } from '../../ui/PlaceFront';
import { WholeWords } from '../../ui/WholeWords';
import { biomeAt, worldMapSize } from '../../world/gen/tiles';
import { strongholdRankInfo, strongholdStatusHint } from '../../world/stronghold/labels';
import type { Stronghold } from '../../world/stronghold/types';

type Site = Pick<Stronghold, 'x' | 'y' | 'rank' | 'status' | 'raidPhase'>;

/** A picture of the stronghold, which depends on its rank; only its land while it relocates. The caption tells of any trouble first. */
export function HoldVista({ site }: { readonly site: Site }) {
  const tiles = useGame((game) => game.tiles);
  const { picture, description } = strongholdRankInfo(site);
  const { status, raidPhase } = site;
  const isAtPeace = status === 'ACTIVE' && raidPhase === 'NONE';
  return (
    <Vista biome={biomeAt(tiles, site.x, site.y, worldMapSize)} landmark={status === 'RELOCATING' ? undefined : picture}>
      <WholeWords>{isAtPeace ? description : strongholdStatusHint(status, raidPhase)}</WholeWords>
    </Vista>
  );
}
