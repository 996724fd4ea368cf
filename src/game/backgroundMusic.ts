/*
 * Chooses the music and its volume by the game's view, the audio settings and the visibility of
 * the page. Changes in these lead to followGame, which pauses, or picks the track and sets the
 * volume. Battle sounds lower the volume for a moment through a flag that presentVolume reads. All
 * state lives in this module, so starting twice without stopping would add every listener twice.
 */
import { clamp } from '../data/numbers';
import { packageFile } from '../data/packageFiles';
import { settingsTable } from '../data/table/settings';
import { pauseMusic, playMusic, setMusicVolume, type Track } from '../platform/musicPlayer';
import { settingsStore, type GameSettings } from '../platform/settings';
import { gameStore, type GameView } from './gameStore';

const mix = settingsTable('audio_mix');
const read = mix.readConfigNumber;

export const audioMixSettings = {
  sfxMasterMultiplier: read('sfx_master_multiplier', 2),
  combatBgmBaseMultiplier: read('combat_bgm_base_multiplier', 0.7),
  combatBgmDuckMultiplier: read('combat_bgm_duck_multiplier', 0.35),
  combatBgmDuckAttackMs: read('combat_bgm_duck_attack_ms', 12),
  combatBgmDuckHoldMs: read('combat_bgm_duck_hold_ms', 90),
  combatBgmDuckReleaseMs: read('combat_bgm_duck_release_ms', 220),
};

const worldMusic: Track = { source: packageFile('/audio/main_bgm.mp3'), seconds: 160 };
const combatMusic: Track = { source: packageFile('/audio/combat_bgm.mp3'), seconds: 102.4 };

/**
 * Clamped because a multiplier from the table may be above 1.
 */
export const musicVolume = (settings: GameSettings, view: GameView): number =>
  settings.masterAudioEnabled && settings.bgmEnabled
    ? clamp(settings.bgmVolume * (view === 'COMBAT' ? audioMixSettings.combatBgmBaseMultiplier : 1), 0, 1)
    : 0;

let isPageVisible = true;
/** Web views refuse sound until the player has tapped once. */
let hasTapped = false;
/**
 * Kept as a flag so that a volume computed for another reason during the dip, such as a moved
 * slider, stays lowered too.
 */
let isDucked = false;
let holdTimer: ReturnType<typeof setTimeout> | undefined;

function presentVolume(): number {
  const volume = musicVolume(settingsStore.getState(), gameStore.getState().view);
  return isDucked ? volume * audioMixSettings.combatBgmDuckMultiplier : volume;
}

function isWanted(): boolean {
  const { masterAudioEnabled, bgmEnabled } = settingsStore.getState();
  return masterAudioEnabled && bgmEnabled && isPageVisible;
}

function followGame(): void {
  // Comes before the check for a tap, because pausing needs no permission from the web view.
  if (!isWanted()) return pauseMusic();
  // Nothing is lost by leaving here: the first tap calls this function again.
  if (!hasTapped) return;
  playMusic(gameStore.getState().view === 'COMBAT' ? combatMusic : worldMusic);
  setMusicVolume(presentVolume());
}

/** Lowers the battle's music for as long as its sounds follow each other. */
export function duckCombatMusic(): void {
  if (gameStore.getState().view !== 'COMBAT' || !isWanted()) return;
  isDucked = true;
  setMusicVolume(presentVolume(), audioMixSettings.combatBgmDuckAttackMs);
  // Each sound restarts the wait. With a hold of 90 ms, sounds at 0 and 60 ms let the music rise
  // at 150 ms, not at 90.
  clearTimeout(holdTimer);
  // The flag must fall before the volume is computed, or the music would "rise" to its lowered
  // level. The view is read again as well, since the battle may have ended meanwhile.
  holdTimer = setTimeout(() => {
    isDucked = false;
    setMusicVolume(presentVolume(), audioMixSettings.combatBgmDuckReleaseMs);
  }, audioMixSettings.combatBgmDuckHoldMs);
}

/** Plays music as long as the page lives, by its scene, its settings and whether it is visible. */
export function startBackgroundMusic(): () => void {
  // One signal removes all the listeners below at once.
  const leaving = new AbortController();
  const on = (target: EventTarget, event: string, listener: () => void) =>
    target.addEventListener(event, listener, { signal: leaving.signal });
  const show = (isVisible: boolean) => () => {
    isPageVisible = isVisible;
    followGame();
  };
  // Run once right away, since the page may already be hidden and no event would tell.
  show(document.visibilityState !== 'hidden')();
  on(document, 'visibilitychange', () => show(document.visibilityState !== 'hidden')());
  // Native app shells send resume and pause to the document.
  on(document, 'resume', show(true));
  on(document, 'pause', show(false));
  on(window, 'pageshow', show(true));
  on(window, 'pagehide', show(false));
  const firstTap = () => {
    hasTapped = true;
    followGame();
  };
  // captured, because a screen may stop the event on its way
  window.addEventListener('click', firstTap, { once: true, capture: true, signal: leaving.signal });
  const unsubscribe = [
    settingsStore.subscribe(followGame),
    gameStore.subscribe(({ view }, before) => {
      // The store also changes for reasons that don't concern the music; only another view can
      // call for another track.
      if (view !== before.view) followGame();
    }),
  ];
  return () => {
    leaving.abort();
    clearTimeout(holdTimer);
    for (const stop of unsubscribe) stop();
    pauseMusic();
  };
}
