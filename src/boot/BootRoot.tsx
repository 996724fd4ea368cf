import { useEffect, useState, type ComponentType } from 'react';
import { bootConfig } from '../platform/bootConfig';
import { bootMark } from '../platform/bootMark';
import { readStored, store } from '../platform/storage';
import type { LowVersionWarning } from '../platform/webView';
import { BootErrorBoundary } from './BootErrorBoundary';
import { LowVersionWarningScreen } from './LowVersionWarningScreen';

/** Loading the game reads every table. A broken one throws here, inside the boundary that shows the error. */
function Game() {
  const [App, setApp] = useState<ComponentType>();
  useEffect(() => {
    import('../screens/App').then(
      (code) => setApp(() => code.default),
      // thrown while rendering, where the boundary catches it
      (error: unknown) =>
        setApp(() => {
          throw error;
        }),
    );
  }, []);
  return App ? <App /> : null;
}

export function BootRoot({ warning }: { warning: LowVersionWarning | undefined }) {
  const [isAcknowledged, acknowledge] = useState(() => !warning || readStored(bootConfig.acknowledgeStorageKey) === '1');
  if (warning && !isAcknowledged) {
    const goOn = () => {
      store(bootConfig.acknowledgeStorageKey, '1');
      bootMark('low_version_warning_accepted');
      acknowledge(true);
    };
    return <LowVersionWarningScreen warning={warning} onContinue={goOn} />;
  }
  return (
    <BootErrorBoundary>
      {/* nothing meanwhile: the page's own loading text stays in view */}
      <Game />
    </BootErrorBoundary>
  );
}
