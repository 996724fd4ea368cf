/*
 * Shows the band's current ambition with its progress, the party's reputation and a button to give
 * the ambition up. All of it is selected from the game's state, and without an ambition the card
 * is empty.
 */
import { useShallow } from 'zustand/react/shallow';
import { ambitionProgressText, ambitionTypeInfo, currentAmbitionInfo } from '../../camp/ambitions';
import { useGame } from '../../game/useGame';
import { onCancelAmbition } from '../../game/worldHandlers';
import { ResourceAmount } from '../../ui/ResourceIcon';

export function AmbitionCard() {
  // Compared field by field, so that an equal object built anew causes no new render.
  const ambition = useGame(useShallow(({ party }) => currentAmbitionInfo(party)));
  const progress = useGame(({ party }) => ambitionProgressText(party));
  const reputation = useGame(({ party }) => party.reputation);
  // Stays below the hooks, which React needs called in the same order at every render.
  if (!ambition) return null;
  return (
    <div className="facts">
      <h3>
        <i className={`i i-${ambitionTypeInfo(ambition.type).icon}`} /> {ambition.name}
      </h3>
      <p>{ambition.description}</p>
      {progress && (
        <p className="fact">
          <span className="label">进度</span>
          <b>{progress}</b>
        </p>
      )}
      <footer>
        {reputation > 0 && (
          <ResourceAmount id="reputation" showLabel>
            {reputation}
          </ResourceAmount>
        )}
        <button
          type="button"
          className="btn grave end"
          title="放弃当前志向（会降低全员士气）"
          onClick={() => void onCancelAmbition()}
        >
          放弃志向
        </button>
      </footer>
    </div>
  );
}
