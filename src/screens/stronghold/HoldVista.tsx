import { useGame } from '../../game/useGame';
import { Vista } from '../../ui/PlaceFront';
import { biomeAt, worldMapSize } from '../../world/gen/tiles';
import { strongholdRankInfo, strongholdStatusHint } from '../../world/stronghold/labels';
import type { Stronghold } from '../../world/stronghold/types';

type Site = Pick<Stronghold, 'x' | 'y' | 'rank' | 'status'>;

/** The band's own ground as its rank has made it. Nothing stands there while it is on the move. */
export function HoldVista({ site }: { readonly site: Site }) {
  const tiles = useGame((game) => game.tiles);
  const { picture, description } = strongholdRankInfo(site);
  const isOnTheMove = site.status === 'RELOCATING';
  return (
    <Vista biome={biomeAt(tiles, site.x, site.y, worldMapSize)} landmark={isOnTheMove ? undefined : picture}>
      {isOnTheMove ? strongholdStatusHint('RELOCATING') : description}
    </Vista>
  );
}
