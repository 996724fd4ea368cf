/*
 * Picks one of three views from the load's outcome and the game's state: a full error screen, a
 * small notice, or nothing.
 */
import { resetToMainMenu } from '../game/gameStore';
import { useGame } from '../game/useGame';
import { askAgainNow } from '../platform/patience';
import { loadingScreenConfig as texts } from '../ui/loadingScreenConfig';
import { SceneLoadingScreen } from '../ui/SceneLoadingScreen';

/** Shown while the game's code is loading. `isScene`: the scene that should be on screen is part of it. */
export function MissingGame({ hasFailed, isScene }: { readonly hasFailed: boolean; readonly isScene: boolean }) {
  // Besides a scene, an open system menu or save dialog in the game's state also counts as
  // waiting.
  const isAwaited = useGame(({ systemMenuOpen, saveDialogMode }) => isScene || systemMenuOpen || saveDialogMode !== null);
  if (hasFailed && isScene) {
    return (
      <SceneLoadingScreen
        error
        testId="missing-scene"
        title={texts.sceneErrorTitle}
        status={texts.connectionText}
        onRetry={askAgainNow}
        onBack={resetToMainMenu}
      />
    );
  }
  // A failure gets past this line even if nothing is awaited, so it is still reported in the small
  // notice.
  if (!hasFailed && !isAwaited) return null;
  return (
    <div className="news" role="status">
      <span className="toast">{hasFailed ? texts.connectionText : texts.slowText}</span>
    </div>
  );
}
