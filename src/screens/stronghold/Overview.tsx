/*
 * Draws the landing page of the active stronghold: its picture, a button for each entry of the tab
 * table, and a panel for the next rank. No state is kept here; the hooks supply the party and the
 * stronghold, and both components follow them. A tab button hands its id to `onOpen`, and the
 * parent decides what to show. The rank panel asks for a quote at each render to choose its texts
 * and to enable its button, while the upgrade itself goes through `perform`.
 */
import { returnToMap } from '../../game/cityUpkeep';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { builtBuildingCount, strongholdRankName } from '../../world/stronghold/labels';
import { getStrongholdRankUpgradeQuote, startStrongholdRankUpgrade } from '../../world/stronghold/ranks';
import { strongholdPanelTabs } from '../../world/stronghold/tables';
import { Way } from '../../ui/PlaceFront';
import { WholeWords } from '../../ui/WholeWords';
import { conditionOf, isPageClosed } from './condition';
import { Header } from './Header';
import { HoldVista } from './HoldVista';
import { perform, useParty, useRouteText, useStronghold } from './strongholdState';

/** The overview of a stronghold: its picture, the buttons for its pages, and the upgrade to its next rank. */
export function Overview({ onOpen }: { readonly onOpen: (tabId: string) => void }) {
  const stronghold = useStronghold();
  // While a raid phase other than NONE is set, `conditionOf` gives the raid's label in place of
  // the status, so the subtitle can't show both. `useRouteText` is a hook, so this line has to run
  // at each render and can't move behind a condition.
  const subtitle = [strongholdRankName(stronghold), conditionOf(stronghold).label, `主线 ${useRouteText()}`].join(' · ');
  return (
    <main className="stronghold">
      <Header title={stronghold.name} subtitle={subtitle} />
      <div className="front">
        <HoldVista site={stronghold} />
        <nav className="ways" aria-label="据点事务">
          {strongholdPanelTabs.map(({ id, icon, label, desc }) => (
            <Way
              key={id}
              icon={icon}
              label={label}
              desc={desc}
              isClosed={isPageClosed(id, stronghold)}
              onOpen={() => onOpen(id)}
            />
          ))}
          <button type="button" className="btn leave" onClick={returnToMap}>
            <i className="i i-back" />
            <WholeWords>离开据点</WholeWords>
          </button>
        </nav>
        <RankUpgrade />
      </div>
    </main>
  );
}

function RankUpgrade() {
  const party = useParty();
  const stronghold = useStronghold();
  const rank = strongholdRankName(stronghold);
  // A quote without `nextRankConfig` means that there is no higher rank, and the panel then ends
  // in a disabled button.
  const { canUpgrade, obstacle, nextRankConfig: next } = getStrongholdRankUpgradeQuote(party, stronghold.id);
  // The inner `party` is the one `perform` passes in and hides the rendered one, so the upgrade
  // works on the game at the time of the click.
  const upgrade = () => perform(({ party, cities }) => startStrongholdRankUpgrade(party, cities, stronghold.id));
  if (!next) {
    return (
      <section className="panel growth">
        <h2 className="head">
          据点升级 <span className="mark good end">满级</span>
        </h2>
        <p className="name">{rank} · 已满级</p>
        <p className="label">已达到最高据点等级。</p>
        <button type="button" className="btn" disabled>
          已满级
        </button>
      </section>
    );
  }
  const built = builtBuildingCount(stronghold);
  const { name, minBuildings, goldCost, picture, description } = next;
  // This is a fallback: an `obstacle` from the quote is shown in its place. The gold counter
  // rounds down for display but compares the exact amount, so 499.6 against a cost of 500 reads
  // 499/500 and is marked bad, where rounding up would read 500/500.
  const advice = canUpgrade ? '点击后触发扩建守卫战。' : '补齐上方条件后可升级。';
  return (
    <section className="panel growth">
      <h2 className="head">
        据点升级 <span className={`mark end ${canUpgrade ? 'good' : 'warn'}`}>{canUpgrade ? '可升级' : '未满足'}</span>
      </h2>
      <p className="name">
        {rank} → {name}
      </p>
      <p className="counters">
        <span className={built >= minBuildings ? 'good' : 'bad'}>
          建筑 <b className="num">{`${built}/${minBuildings}`}</b>
        </span>
        <ResourceAmount id="gold" showLabel label="金币" className={party.gold >= goldCost ? 'good' : 'bad'}>
          {`${Math.floor(party.gold)}/${goldCost}`}
        </ResourceAmount>
      </p>
      <p className="label">{obstacle ?? advice}</p>
      <figure>
        <img src={picture} alt="" />
        <figcaption className="label">{description}</figcaption>
      </figure>
      <button type="button" className={canUpgrade ? 'btn main' : 'btn'} disabled={!canUpgrade} onClick={upgrade}>
        升级为{name}
      </button>
    </section>
  );
}
