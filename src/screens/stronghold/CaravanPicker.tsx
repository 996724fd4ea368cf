/*
 * Lets the player pick a city from the caravan offers and dispatch a caravan to it. Offers are
 * worked out afresh from the stronghold and the cities at each render, while the picked city id is
 * held by the caller. The hint explains what stands in the way, or how the caravan pays.
 */
import { useGame } from '../../game/useGame';
import { showToast } from '../../game/toast';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { getBuildingLevel } from '../../world/stronghold/bonuses';
import { dispatchStrongholdCaravan, getCaravanCost, getMaxPendingCaravans } from '../../world/stronghold/caravans';
import { isCaravanLimitReached, listCaravanOffers, type CaravanOffer } from './caravanOffers';
import type { PageProps } from './pages';
import { perform, useStronghold } from './strongholdState';

interface Props extends Pick<PageProps, 'picks' | 'onPick'> {
  /** No caravan can be sent, whatever is chosen. */
  readonly isClosed?: boolean;
}

/**
 * One line for an option: city, days, gold, and a note about the road if the city is linked
 * already.
 */
const describe = ({ city, days, gold, isLinked }: CaravanOffer): string =>
  `${city.name} · 大概${days}天 · 结算${gold}金${isLinked ? ' · 升级道路' : ''}`;

/** Lets the player choose the next caravan's city, and send it. */
export function CaravanPicker({ picks: { caravanCityId }, onPick, isClosed = false }: Props) {
  const cities = useGame((game) => game.cities);
  const stronghold = useStronghold();
  const offers = listCaravanOffers(stronghold, cities);
  // The pick may be unset, or name a city that is no longer on offer. The first offer then takes
  // its place, so the list, the hint and the button agree on one city; with no offers at all
  // `chosen` is undefined.
  const chosen = offers.find(({ city }) => city.id === caravanCityId) ?? offers[0];
  const hasRelayPost = getBuildingLevel(stronghold, 'RELAY_POST') > 0;
  // Disables list and button alike. `isClosed` affects only the button, so a city can still be
  // looked up and picked while sending is barred.
  const isIdle = !hasRelayPost || !chosen;
  const send = () => {
    // The button is already disabled without a city; the check also narrows the type, so that
    // `chosen.city` can be read below.
    if (!chosen) return showToast('没有可派遣的目标城邑。');
    perform((game) => dispatchStrongholdCaravan(game.party, game.cities, stronghold.id, chosen.city.id, game.tiles));
  };

  // The first obstacle wins: a missing relay post is named before a full set of caravans, and that
  // before a lack of cities. With 2 of 2 under way the hint ends in （2/2）.
  const hint = (): string => {
    if (!hasRelayPost) return '需要先建造驿站。';
    const pending = stronghold.pendingCaravanCityIds.length;
    if (isCaravanLimitReached(stronghold)) return `在途商队已达上限（${pending}/${getMaxPendingCaravans()}）。`;
    return chosen ? '商队返回据点后才会按距离结算收益和商路。' : '所有可通商城邑均已连接或已有商队在途。';
  };
  return (
    <div className="caravan">
      <select
        aria-label="目标城邑"
        value={chosen?.city.id ?? ''}
        disabled={isIdle}
        onChange={({ target }) => onPick({ caravanCityId: target.value })}
      >
        {offers.map((offer) => (
          <option key={offer.city.id} value={offer.city.id}>
            {describe(offer)}
          </option>
        ))}
        {offers.length === 0 && <option value="">无可派遣城邑</option>}
      </select>
      <p className="label">
        {hint()}
        <ResourceAmount id="gold" showLabel className="end">
          {getCaravanCost()}
        </ResourceAmount>
      </p>
      <button type="button" className="btn" disabled={isIdle || isClosed} onClick={send}>
        <span>
          派出商队 · <ResourceAmount id="gold">{getCaravanCost()}</ResourceAmount>
        </span>
      </button>
    </div>
  );
}
