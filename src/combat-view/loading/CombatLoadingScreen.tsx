/*
 * Turns a loading phase and two counts into a progress screen, or after a failure into an error
 * with retry and back. It keeps no state of its own. With 9 of 9 steps done the percentage is 90,
 * with 0 of 0 it is 0.
 */
import { SceneLoadingScreen } from '../../ui/SceneLoadingScreen';
import { combatLoadingConfig as config } from '../combatLoading';
import type { LoadingProgress } from './loadBattle';

export type LoadingPhase = 'ASSETS' | 'SCENE' | 'READY' | 'ERROR';

interface Props extends LoadingProgress {
  readonly phase: LoadingPhase;
  readonly onRetry: () => void;
  readonly onBack: () => void;
}

export function CombatLoadingScreen({ phase, completed, total, onRetry, onBack }: Props) {
  const testId = 'combat-loading-screen';
  if (phase === 'ERROR')
    return (
      <SceneLoadingScreen
        testId={testId}
        title={config.errorTitle}
        status={config.errorText}
        error
        onRetry={onRetry}
        onBack={onBack}
      />
    );
  // the first frame of the battle is still to come, so it never says 100
  const percent = Math.min(completed / Math.max(1, total + 1), 1) * 100;
  // Whatever isn't ASSETS by now, READY included, gets the scene text.
  const status = phase === 'ASSETS' ? config.assetsText : config.sceneText;
  return <SceneLoadingScreen testId={testId} title={config.title} status={status} percent={percent} />;
}
