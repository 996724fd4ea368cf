/*
 * Shows a version warning, with the current and the recommended version, and a button that hands
 * control back to the caller through onContinue. It keeps no state of its own, so the caller
 * decides when it goes away.
 */
import { useEffect } from 'react';
import { bootMark } from '../platform/bootMark';
import type { LowVersionWarning } from '../platform/webView';
import './boot.css';

interface Props {
  readonly warning: LowVersionWarning;
  readonly onContinue: () => void;
}

export function LowVersionWarningScreen({ warning, onContinue }: Props) {
  const { platform, title, message, footer, currentVersion, recommendedVersion } = warning;
  // Runs once the screen has been mounted, and again only if one of the three values changes; a
  // new warning object with equal values sends no second mark.
  useEffect(
    () => bootMark('low_version_warning_presented', { platform, currentVersion, recommendedVersion }),
    [platform, currentVersion, recommendedVersion],
  );
  return (
    <main className="boot-notice" data-testid="low-version-warning-screen" data-platform={platform}>
      <section>
        <small>兼容性提示</small>
        <h1>{title}</h1>
        <p>{message}</p>
        <dl>
          <div>
            <dt>当前版本</dt>
            <dd data-testid="low-version-current">{currentVersion}</dd>
          </div>
          <div>
            <dt>建议版本</dt>
            <dd data-testid="low-version-recommended">{recommendedVersion}</dd>
          </div>
        </dl>
        {footer && <p>{footer}</p>}
        <button type="button" data-testid="low-version-continue" onClick={onContinue}>
          继续游戏
        </button>
      </section>
    </main>
  );
}
