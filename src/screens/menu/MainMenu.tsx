/*
 * Shows the main menu, either in full or in the plain form for old iOS web views. The full one
 * starts with a still poster; once that has loaded and the line is free, a landscape screen gets a
 * video, which stays invisible until it can play. Until then, and on upright screens, embers move
 * over the poster. The video starts muted and gets its sound from a later press on the menu.
 */
import { useEffect, useRef, useState, type CSSProperties } from 'react';
import { version } from '../../../package.json';
import { bootMark } from '../../platform/bootMark';
import { lineIsFree } from '../../platform/line';
import { detectIosVersion, isLegacyIosGpuFallback } from '../../platform/webView';
import { loadingScreenConfig } from '../../ui/loadingScreenConfig';
import { isCompactLandscape, openingScale, useViewport } from '../../ui/useViewport';
import { ContactDialog } from './ContactDialog';
import { Embers } from './Embers';
import { LegacySafeMainMenu } from './LegacySafeMainMenu';
import { MainMenuButton } from './MainMenuButton';
import { logo, menuEntries, type MenuActions } from './menuEntries';
import './menu.css';

const { posterSrc, uprightPosterSrc, videoSrc } = loadingScreenConfig;

interface Props extends MenuActions {
  readonly onOpenSettings: () => void;
}

export function MainMenu(props: Props) {
  // Decided once per mount, so the menu can't switch between its two forms while it is shown.
  const [isLegacy] = useState(() => isLegacyIosGpuFallback());
  useEffect(() => {
    const ios = detectIosVersion();
    const iosVersion = ios ? `${ios.major}.${ios.minor}.${ios.patch}` : 'not-ios';
    bootMark('main_menu_mounted', { legacyIosGpuFallback: isLegacy, iosVersion });
    // Marks that the browser got as far as drawing a frame after mounting. It is cancelled on
    // unmount, so the mark can't come from a menu that is gone.
    const frame = requestAnimationFrame(() => bootMark('main_menu_animation_frame', { legacyIosGpuFallback: isLegacy }));
    return () => cancelAnimationFrame(frame);
  }, [isLegacy]);
  return isLegacy ? <LegacySafeMainMenu {...props} /> : <FullMainMenu {...props} />;
}

/**
 * Takes the settings callback out of the props, and the rest goes to menuEntries as the actions of
 * the buttons.
 */
function FullMainMenu({ onOpenSettings, ...actions }: Props) {
  const [isContactOpen, setContactOpen] = useState(false);
  /** The video is large, and on a slow connection would delay the code of the next screens. */
  const [canLoadVideo, setCanLoadVideo] = useState(false);
  // Stays true when the screen is turned upright and the video is removed, which is why the embers
  // test for an upright screen as well.
  const [isVideoPlayable, setVideoPlayable] = useState(false);
  // Turns false when the logo fails to load, and the title is then written as text.
  const [hasLogo, setHasLogo] = useState(true);
  const video = useRef<HTMLVideoElement>(null);
  const viewport = useViewport();
  const isCompact = isCompactLandscape(viewport);
  // A square window doesn't count as upright and may get the video.
  const isUpright = viewport.height > viewport.width;
  const poster = isUpright ? uprightPosterSrc : posterSrc;
  const scale = openingScale(viewport, 0.72, isCompact ? 1 : 1.32);

  /** Browsers allow a video to sound only after a press. If one still refuses, the video stays muted until the next press. */
  const unmute = () => {
    const element = video.current;
    // Does nothing without a video, when it already has sound, or before it can play. The check
    // for muted keeps later presses from starting it over and over.
    if (!element?.muted || !isVideoPlayable) return;
    // The volume is set first, so the sound never starts at full loudness.
    element.volume = 0.28;
    element.muted = false;
    // A browser reports its refusal by rejecting the promise, not by throwing.
    element.play().catch(() => {
      // Has to be muted again before the retry, since browsers let muted videos play without a
      // press.
      element.muted = true;
      // the refusal has paused it
      void element.play().catch(() => {});
    });
  };

  return (
    <main
      className="menu"
      data-compact={isCompact}
      data-webview-render-mode="full"
      style={{ '--scale': scale } as CSSProperties}
      // browsers allow sound from pointerup on, not from pointerdown
      onPointerUp={unmute}
    >
      <img
        className="behind"
        src={poster}
        alt=""
        onLoad={() => {
          bootMark('main_menu_background_loaded');
          // Asked only after the poster has loaded, so the video doesn't compete with it. If the
          // poster fails, no video is requested. Turning the screen loads the other poster and
          // runs this again, which changes nothing once the flag is set.
          void lineIsFree().then(() => setCanLoadVideo(true));
        }}
        onError={() => bootMark('main_menu_background_error', poster)}
      />
      {!isUpright && canLoadVideo && (
        <video
          className="behind"
          ref={video}
          src={videoSrc}
          autoPlay
          loop
          muted
          playsInline
          preload="auto"
          aria-hidden="true"
          // not `display: none`, with which some web views don't load the video
          style={{ opacity: isVideoPlayable ? 1 : 0 }}
          onCanPlay={() => {
            // Makes the video visible, removes the embers on a landscape screen and lets the next
            // press turn on the sound.
            setVideoPlayable(true);
            bootMark('main_menu_video_can_play');
          }}
          onError={() => {
            // Hides the failed video, so the poster shows again and the embers return.
            setVideoPlayable(false);
            bootMark('main_menu_video_error', videoSrc);
          }}
        />
      )}
      <div className="behind shade" />
      {(isUpright || !isVideoPlayable) && <Embers />}
      <div className="column">
        <h1>
          {hasLogo ? (
            <img
              src={logo.source}
              alt={logo.name}
              draggable={false}
              onLoad={() => bootMark('main_menu_logo_loaded')}
              onError={() => {
                setHasLogo(false);
                bootMark('main_menu_logo_error', logo.source);
              }}
            />
          ) : (
            <span className="inscription">烽烟列阵</span>
          )}
        </h1>
        <nav aria-label="开始">
          {menuEntries(actions, () => setContactOpen(true)).map((entry) => (
            <MainMenuButton key={entry.name} {...entry} />
          ))}
        </nav>
      </div>
      <p className="version">版本 {version}</p>
      <button type="button" className="btn sign settings" aria-label="设置" onClick={onOpenSettings}>
        <i className="i i-wheel" />
      </button>
      {isContactOpen && <ContactDialog onClose={() => setContactOpen(false)} />}
    </main>
  );
}
