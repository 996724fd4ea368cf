import './city.css';
import { useEffect, useState, type ComponentType } from 'react';
import { canHandInHere } from '../../city/tavern';
import { gameStore, update, type Game } from '../../game/gameStore';
import { forgetTips, onTriggerTip } from '../../game/tips';
import { CityMap } from './CityMap';
import { useCity } from './cityState';
import { GemWorkshopTab } from './gems/GemWorkshopTab';
import { GroomingView } from './GroomingView';
import { HealerView } from './HealerView';
import { firstPage, type Browsing } from './market/browsing';
import { MarketView } from './market/MarketView';
import { RecruitView } from './RecruitView';
import { SmithyPanel } from './smithy/SmithyPanel';
import { StableView } from './StableView';
import { SubViewHeader } from './SubViewHeader';
import { TavernView } from './tavern/TavernView';
import { TrainingView } from './TrainingView';

/** The facilities whose screens take no properties. */
const services: Readonly<Record<string, ComponentType>> = {
  RECRUIT: RecruitView,
  GROOMING: GroomingView,
  TAVERN: TavernView,
  TRAINING: TrainingView,
  GEM_WORKSHOP: GemWorkshopTab,
  STABLE: StableView,
  TEMPLE: HealerView,
};

const openingTips: Readonly<Record<string, string>> = {
  MARKET: 'city_market_open',
  RECRUIT: 'city_recruit_open',
  TAVERN: 'city_tavern_open',
  TRAINING: 'city_training_open',
};

/** A city: its map, or one of its facilities. */
export default function CityScreen() {
  const city = useCity();
  const { subView, open, reforgeItemId } = useSubView();
  const [browsing, setBrowsing] = useState<Browsing>(firstPage);
  const Service = services[subView];
  return (
    <main className="city" data-state={city.state} data-view={subView}>
      {subView === 'MAP' ? (
        <CityMap onOpen={open} />
      ) : (
        <>
          <SubViewHeader facilityId={subView} onBack={() => open('MAP')} />
          {/* the key resets the facility's screen when a ride leads to another city */}
          <div className="facility" key={`${city.id} ${subView}`}>
            {Service && <Service />}
            {subView === 'MARKET' && (
              <MarketView browsing={browsing} onBrowse={setBrowsing} onReforge={(itemId) => open('SMITHY', itemId)} />
            )}
            {subView === 'SMITHY' && <SmithyPanel initialReforgeItemId={reforgeItemId} />}
          </div>
        </>
      )}
    </main>
  );
}

interface Place {
  readonly subView: string;
  /** The smithy opens with this item, as long as the band is in this city. */
  readonly reforgeItemId: string | null;
}

const isRewardDue = ({ party, currentCity }: Game): boolean => currentCity !== null && canHandInHere(party, currentCity);

/** The first page: the one that was asked for, else the tavern if a reward waits there, else the map. */
const entry = (game: Game): Place => ({
  subView: game.cityEntrySubView ?? (isRewardDue(game) ? 'TAVERN' : 'MAP'),
  reforgeItemId: game.cityEntryReforgeItemId,
});

function useSubView() {
  const [{ subView, reforgeItemId }, setPlace] = useState(() => entry(gameStore.getState()));
  const open = (next: string, itemId?: string): void =>
    setPlace((place) => ({ subView: next, reforgeItemId: itemId ?? place.reforgeItemId }));

  // each request is used once. Another may come while this screen is open, because the stable leads from city to city
  useEffect(() => {
    const forgetRequest = () => update(() => ({ cityEntrySubView: null, cityEntryReforgeItemId: null }));
    forgetRequest();
    return gameStore.subscribe((game, before) => {
      if (game.cityEntrySubView) {
        setPlace(entry(game));
        forgetRequest();
      } else if (isRewardDue(game) && !isRewardDue(before)) setPlace((place) => ({ ...place, subView: 'TAVERN' }));
    });
  }, []);

  useEffect(() => {
    const tip = openingTips[subView];
    if (!tip) return undefined;
    onTriggerTip(tip);
    return () => forgetTips(({ id }) => id === tip);
  }, [subView]);
  return { subView, open, reforgeItemId };
}
