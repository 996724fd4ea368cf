/*
 * Renders a full-screen cover on the document body, with a title, a status and either a progress
 * bar or, after an error, buttons. The caller owns the progress and the error and passes them in
 * anew; the only state kept here is whether the background video is shown. Sizes, colours and
 * times come from the configuration and reach the stylesheet as custom properties.
 */
import { useId, useState, type CSSProperties } from 'react';
import { createPortal } from 'react-dom';
import { clamp } from '../data/numbers';
import { isLegacyIosGpuFallback } from '../platform/webView';
import { loadingScreenConfig as config } from './loadingScreenConfig';
import { posters } from './posters';
import './sceneLoading.css';
import { useWindow } from './useWindow';

interface Props {
  readonly title: string;
  readonly status: string;
  /** 0 to 100; undefined while it isn't known. */
  readonly percent?: number;
  /**
   * Swaps the bar for the buttons, hides the percentage and turns the dialog into an alert.
   */
  readonly error?: boolean;
  readonly testId?: string;
  /**
   * Each button appears only if its callback is given; with neither, an error leaves the player no
   * way out from here.
   */
  readonly onRetry?: () => void;
  readonly onBack?: () => void;
}

/**
 * Built once, as nothing in it depends on props. The cast is needed because React's style type
 * doesn't know custom properties. For `--slide`, an indicator 25% wide has 75% of the track left
 * to cross, which is three times its own width: 300%. The posters come last and would win over an
 * equal key.
 */
const look = {
  '--background': config.background,
  '--shade': config.shade,
  '--title-color': config.titleColor,
  '--text-color': config.textColor,
  '--accent': config.accentColor,
  '--track': config.trackColor,
  '--width': `${config.panelWidthRem}rem`,
  '--padding': `${config.paddingPx}px`,
  '--bottom': `${config.panelBottomVh}vh`,
  '--title-size': `${config.titleSizeRem}rem`,
  '--body-size': `${config.bodySizeRem}rem`,
  '--bar': `${config.barHeightPx}px`,
  '--button': `${config.buttonMinHeightPx}px`,
  '--gap': `${config.gapPx}px`,
  '--indicator': `${config.indicatorWidthPercent}%`,
  // in percent of the indicator's own width, as `translateX` counts
  '--slide': `${((100 - config.indicatorWidthPercent) / config.indicatorWidthPercent) * 100}%`,
  '--indicator-time': `${config.indicatorDurationMs}ms`,
  zIndex: config.overlayZIndex,
  ...posters,
} as CSSProperties;

/** Covers everything while the map or a battle is prepared. When that fails, it lets the player try again or go back. */
export function SceneLoadingScreen(props: Props) {
  const { title, status, error = false, testId = 'scene-loading-screen', onRetry, onBack } = props;
  // Rounded down, so 99.9 shows as 99 and 100 appears only when it is reached; 104 becomes 100.
  // Undefined is kept, as it selects the bar without a known length.
  const percent = props.percent === undefined ? undefined : clamp(Math.floor(props.percent), 0, 100);
  // The platform is asked once, at the first render. A video that fails to load is removed and not
  // tried again while the screen stays mounted.
  const [hasVideo, setHasVideo] = useState(() => !isLegacyIosGpuFallback());
  const titleId = useId();
  const screen = useWindow<HTMLDivElement>();
  // The portal takes the screen out of its parent's layout, so no ancestor can clip it or hold it
  // in a lower layer.
  return createPortal(
    <div
      ref={screen}
      className="scene-loading poster"
      style={look}
      role={error ? 'alertdialog' : 'dialog'}
      aria-modal="true"
      aria-labelledby={titleId}
      data-testid={testId}
      data-scene-loading-screen=""
      data-combat-touch-guard="loading"
    >
      {hasVideo && (
        <video
          src={config.videoSrc}
          autoPlay
          loop
          muted
          playsInline
          preload="auto"
          disablePictureInPicture
          tabIndex={-1}
          aria-hidden="true"
          onError={() => setHasVideo(false)}
        />
      )}
      <div className="shade" />
      <section>
        <h2 id={titleId}>{title}</h2>
        <p aria-live={error ? undefined : 'polite'}>
          {status}
          {percent !== undefined && !error && ` · ${percent}%`}
        </p>
        {error ? (
          <div className="ways">
            {onRetry && (
              <button type="button" onClick={onRetry} autoFocus>
                {config.retryText}
              </button>
            )}
            {onBack && (
              <button type="button" onClick={onBack}>
                {config.backText}
              </button>
            )}
          </div>
        ) : (
          <div
            className="bar"
            role="progressbar"
            aria-labelledby={titleId}
            aria-valuemin={0}
            aria-valuemax={100}
            aria-valuenow={percent}
          >
            {percent === undefined ? <span className="unknown" /> : <span style={{ width: `${percent}%` }} />}
          </div>
        )}
      </section>
    </div>,
    document.body,
  );
}
