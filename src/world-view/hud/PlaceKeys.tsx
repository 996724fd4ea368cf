/*
 * Offers the buttons that leave the map for another scene or open the system menu, built from one
 * table of sign, label and action.
 */
import { update } from '../../game/gameStore';
import { openSystemMenu } from '../../game/systemMenu';
import { enterCamp, enterStronghold } from '../../game/worldHandlers';

/**
 * The wrapped actions drop the click event that the button passes; enterCamp receives it.
 */
const places = [
  { sign: 'tent', label: '营地', enter: enterCamp },
  { sign: 'gate', label: '据点', enter: () => enterStronghold() },
  { sign: 'banner', label: '战局', enter: () => update(() => ({ view: 'CAMPAIGN' })) },
  { sign: 'wheel', label: '系统', enter: () => openSystemMenu() },
] as const;

/** Buttons that lead from the map to the other scenes. */
export const PlaceKeys = () => (
  <nav className="map-places">
    {places.map(({ sign, label, enter }) => (
      <button key={sign} type="button" className="btn" onClick={enter}>
        <i className={`i i-${sign}`} />
        {label}
      </button>
    ))}
  </nav>
);
