/*
 * Shows what the stronghold earns from trade: its income, road level and linked cities, with
 * interrupted routes and caravans under way below. The stronghold stores its cities as three lists
 * of ids, which are matched here against the game's cities to get names, types and states. The
 * caravan picker sits in the same panel and shares its picked city with the caller through the
 * page properties. Nothing is changed here directly.
 */
import { useGame } from '../../game/useGame';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { cityStateLabel } from '../../world/campaign/tables';
import { getStrongholdIncomeSummary } from '../../world/stronghold/income';
import type { City } from '../../world/types';
import { CaravanPicker } from './CaravanPicker';
import type { PageProps } from './pages';
import { useCampaign, useStronghold } from './strongholdState';
import { cityTypeLabel } from '../city/cityWords';

/**
 * For the sections that need just the names, as in 甲、乙.
 */
const namesOf = (cities: readonly City[]): string => cities.map(({ name }) => name).join('、');

export function EconomyTab(page: PageProps) {
  const cities = useGame((game) => game.cities);
  const { id, roadLevel, linkedCityIds, pendingCaravanCityIds, interruptedLinkedCityIds } = useStronghold();
  // The summary covers the whole campaign. The header shows its total, and the first figure only
  // the entry of this stronghold; a stronghold without an entry counts as earning 0.
  const { totalIncome, entries } = getStrongholdIncomeSummary(useCampaign());
  // Filters the cities instead of looking up each id, so the result follows the order of the
  // game's cities and an id without a city drops out. For cities a, b, c and the ids c, a it gives
  // a, c.
  const among = (ids: readonly string[]): City[] => cities.filter((city) => ids.includes(city.id));
  const linked = among(linkedCityIds);
  // Kept apart from `linked` because these routes need a new caravan before they pay again, as the
  // panel tells the player. The section appears only if there are any, and so does that of the
  // caravans under way.
  const interrupted = among(interruptedLinkedCityIds);
  const pending = among(pendingCaravanCityIds);
  return (
    <div className="rooms economy">
      <section className="panel room">
        <header className="head">
          <h2>道路与商路</h2>
          <ResourceAmount id="gold" showLabel className="end">
            +{totalIncome}/日
          </ResourceAmount>
        </header>
        <dl className="figures">
          <div className="well">
            <dt className="label">当前据点收入</dt>
            <dd>
              <ResourceAmount id="gold">
                +{entries.find(({ strongholdId }) => strongholdId === id)?.income ?? 0}/日
              </ResourceAmount>
            </dd>
          </div>
          <div className="well">
            <dt className="label">道路等级</dt>
            <dd>{roadLevel}</dd>
          </div>
          <div className="well">
            <dt className="label">连接城邑</dt>
            <dd>{linkedCityIds.length}</dd>
          </div>
        </dl>
      </section>
      <section className="panel room">
        <h2 className="head">商路名录</h2>
        <CaravanPicker {...page} />
        <div className="scroll texts">
          <ul className="list">
            {linked.map(({ id: cityId, name, type, state }) => (
              <li key={cityId} className="row">
                <b>{name}</b>
                <span className="label end">
                  {cityTypeLabel(type)} · {cityStateLabel(state)}
                </span>
              </li>
            ))}
          </ul>
          {linked.length === 0 && <p className="label">尚未建立商路。选择城邑并派出商队，安全返回据点后开始产生每日收入。</p>}
          {interrupted.length > 0 && (
            <article>
              <h3>迁移中断的商路</h3>
              <p>{namesOf(interrupted)}</p>
              <p className="label">重新派出商队并安全返回后恢复收入。</p>
            </article>
          )}
          {pending.length > 0 && (
            <article>
              <h3>在途商队</h3>
              <p>{namesOf(pending)}</p>
            </article>
          )}
        </div>
      </section>
    </div>
  );
}
