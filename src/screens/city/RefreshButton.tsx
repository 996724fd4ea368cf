import type { AdPlacementId } from '../../game/adUsage';
import { useAdStatus } from '../../game/useAdStatus';
import { tell } from './cityState';

interface Props {
  readonly placement: AdPlacementId;
  /** Returns the text for the player. */
  readonly refresh: () => string;
}

/** Brings new recruits or goods, some times a day. */
export function RefreshButton({ placement, refresh }: Props) {
  const { remainingToday, dailyLimit } = useAdStatus(placement);
  return (
    <button type="button" className="btn refresh" disabled={remainingToday <= 0} onClick={() => tell(refresh())}>
      刷新(今日免广告){' '}
      <b className="num">
        {remainingToday}/{dailyLimit}
      </b>
    </button>
  );
}
