import { useState } from 'react';
import { bootConfig } from '../platform/bootConfig';
import { bootMark } from '../platform/bootMark';
import { readStored, store } from '../platform/storage';
import type { LowVersionWarning } from '../platform/webView';
import { later } from '../ui/later';
import { BootErrorBoundary } from './BootErrorBoundary';
import { LowVersionWarningScreen } from './LowVersionWarningScreen';

/** Loading the game reads every table: a broken one fails here, inside the boundary that can say so. */
const { Screen: Game } = later(() => import('../screens/App'));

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
