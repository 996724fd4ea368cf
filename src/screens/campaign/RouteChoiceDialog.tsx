/*
 * Lets the player mark one of the routes and then confirm it. A tap on a route changes only the
 * local choice; the game learns of it when the confirming button calls `onChooseRoute`. The dialog
 * gets no handler for dismissal, so that button is its one way out.
 */
import './campaign.css';
import { useState } from 'react';
import { useGame } from '../../game/useGame';
import { onChooseRoute } from '../../game/worldHandlers';
import { Dialog } from '../../ui/Dialog';
import { routeIds, routeNames } from '../../world/campaign/tables';

/** The player must choose the campaign's route. Time stands still until he has. */
export default function RouteChoiceDialog() {
  // `SELF` is marked when the campaign suggests no route; the default applies to undefined only.
  const { routeInfluence, suggestedRoute = 'SELF' } = useGame(({ party }) => party.campaignState);
  // The suggestion is just the starting value. If it changes later, the player's mark stays.
  const [chosen, setChosen] = useState(suggestedRoute);
  return (
    <Dialog title="天下将变，请表明立场" label="表明立场" onDismiss={null} className="stance" testId="route-choice">
      <p>这次表态将确定战团的主线方向。此前的国家关系与地图局势会保留。</p>
      <div className="routes">
        {routeIds.map((route) => (
          <button
            key={route}
            type="button"
            className="plaque"
            data-route={route}
            aria-pressed={route === chosen}
            onClick={() => setChosen(route)}
          >
            <b>{routeNames[route]}</b>
            <small>影响 {routeInfluence[route]}</small>
          </button>
        ))}
      </div>
      <div className="answers sudden">
        <button type="button" className="btn main" onClick={() => onChooseRoute(chosen)}>
          确认立场
        </button>
      </div>
    </Dialog>
  );
}
