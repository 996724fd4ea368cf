/*
 * Shows up to two badges, one for a trailer's route and one for its siege, by matching the ids in
 * the game state against the preset lists.
 */
import { gmTrailerRoutePresets } from '../../data/presets';
import { useGame } from '../../game/useGame';
import { gmTrailerSiegePresets } from '../../gm/trailers';

/** Names the trailer scenes that the game master has set up on the map. */
export function TrailerBadges() {
  // An id that matches no preset gives undefined and thus no badge. Otherwise the preset object
  // itself is returned, so its identity stays the same between reads.
  const route = useGame(({ gmTrailerRoutePresetId }) => gmTrailerRoutePresets.find(({ id }) => id === gmTrailerRoutePresetId));
  const siege = useGame(({ gmTrailerSiegePresetId }) => gmTrailerSiegePresets.find(({ id }) => id === gmTrailerSiegePresetId));
  return (
    <div className="map-badges">
      {route && <Badge title="路线选择" text={route.badgeText} color={route.pathColor} />}
      {siege && <Badge title="据点防守" text={siege.badgeText} color={siege.badgeColor} />}
    </div>
  );
}

const Badge = ({ title, text, color }: { readonly title: string; readonly text: string; readonly color: string }) => (
  <p style={{ color, borderColor: color }}>
    <b>{title}</b> {text}
  </p>
);
