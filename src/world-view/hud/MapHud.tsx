import './mapHud.css';
import { useGame } from '../../game/useGame';
import { InfoPanel } from './InfoPanel';
import { Ledger } from './Ledger';
import { MinimapPanel } from './MinimapPanel';
import { PlaceKeys } from './PlaceKeys';
import { TrailerBadges } from './TrailerBadges';
import { CampNews, TravelBar } from './TravelBar';

/** Everything that lies over the map. Each part reads what it shows; where it stands is decided in mapHud.css. */
export function MapHud() {
  const isEncamped = useGame((game) => game.isEncamped);
  return (
    <>
      <div className="map-shade" data-encamped={isEncamped} />
      <div className="map-hud">
        <InfoPanel />
        <PlaceKeys />
        <MinimapPanel />
        <Ledger />
        {isEncamped && <CampNews />}
        <TravelBar />
        <TrailerBadges />
      </div>
    </>
  );
}
