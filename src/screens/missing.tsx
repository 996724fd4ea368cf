import { resetToMainMenu } from '../game/gameStore';
import { loadingScreenConfig as texts } from '../ui/loadingScreenConfig';
import { SceneLoadingScreen } from '../ui/SceneLoadingScreen';

/** What stands in for a screen whose code can't be had at the moment: it comes by itself with the connection. */

export const MissingScene = ({ onRetry }: { readonly onRetry: () => void }) => (
  <SceneLoadingScreen
    error
    testId="missing-scene"
    title={texts.sceneErrorTitle}
    status={texts.connectionText}
    onRetry={onRetry}
    onBack={resetToMainMenu}
  />
);

export const MissingOverlay = () => (
  <div className="news" role="status">
    <span className="toast">{texts.connectionText}</span>
  </div>
);
