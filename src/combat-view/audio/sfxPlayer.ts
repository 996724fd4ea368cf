import { clamp } from '../../data/numbers';
import { type SfxEvent, sfxEvents } from '../../data/soundEvents';

export interface CombatSfxPlayer {
  /** Plays one of the event's samples, unless the same event sounded a moment ago. True when it is played. */
  play(eventId: string, volumeMultiplier?: number): boolean;
  /** Fetches every sample of the table. Does nothing before the player's first touch or key: call it again from there. */
  open(): void;
  /** Stops all sounds and plays no more. */
  dispose(): void;
}

export interface SfxOptions {
  /** How loud the player wants sounds to be, 0 to 1. */
  readonly volume: () => number;
  readonly masterMultiplier: number;
  readonly now: () => number;
}

interface Output {
  readonly context: AudioContext;
  readonly master: GainNode;
}

/** The sounds of one battle: samples with a little chance in their pitch, through one limiter. */
export function createCombatSfxPlayer({ volume, masterMultiplier, now }: SfxOptions): CombatSfxPlayer {
  const samples = new Map<string, Promise<AudioBuffer | undefined>>();
  const playedAt = new Map<string, number>();
  const elements = new Set<HTMLAudioElement>();
  let output: Output | undefined;
  let isDisposed = false;

  const channel = (): Output | undefined => {
    if (output || isDisposed || !mayOpenOutput()) return output;
    output = openOutput();
    for (const { samplePath } of sfxEvents.values()) for (const path of samplePath) void load(path, output);
    return output;
  };

  /** A sample that can't be had is asked for again the next time. */
  const load = (path: string, { context }: Output): Promise<AudioBuffer | undefined> => {
    const known = samples.get(path);
    if (known) return known;
    const sample = fetchSample(path, context);
    samples.set(path, sample);
    void sample.then((buffer) => buffer ?? samples.delete(path));
    return sample;
  };

  const sound = async (event: SfxEvent, loudness: number): Promise<void> => {
    const path = pickSample(event.samplePath);
    if (!path || event.sampleGain <= 0) return;
    const { samplePlaybackRateMin: slowest, samplePlaybackRateMax: fastest } = event;
    const rate = slowest + Math.random() * Math.max(0, fastest - slowest);
    const gain = loudness * Math.max(0.05, event.sampleGain);
    const through = channel();
    const buffer = through && (await load(path, through));
    // a context that still waits for the player's first touch would then play everything at once
    if (isDisposed || (through && through.context.state !== 'running')) return;
    if (buffer) playBuffer(through, buffer, rate, gain);
    else playElement(elements, path, rate, gain);
  };

  return {
    play(eventId, volumeMultiplier = 1) {
      const event = sfxEvents.get(eventId);
      const loudness = clamp(volume(), 0, 1) * masterMultiplier * clamp(volumeMultiplier, 0, 4);
      if (!event || isDisposed || loudness <= 0.001) return false;
      if (now() - (playedAt.get(eventId) ?? -Infinity) < event.cooldownMs) return false;
      playedAt.set(eventId, now());
      void sound(event, loudness);
      return true;
    },
    open() {
      void channel()
        ?.context.resume()
        .catch(() => {});
    },
    dispose() {
      isDisposed = true;
      samples.clear();
      for (const element of elements) silence(element);
      elements.clear();
      void output?.context.close().catch(() => {});
      output = undefined;
    },
  };
}

/** `Math.random` will do: which recording is heard must not draw from the battle's seeded chance. */
const pickSample = (paths: readonly string[]): string | undefined => paths[Math.floor(Math.random() * paths.length)];

/** Browsers refuse a context that is made before the player has touched anything, and complain of it. */
const mayOpenOutput = (): boolean => 'AudioContext' in globalThis && navigator.userActivation?.hasBeenActive !== false;

/** The limiter keeps many blows at once from distorting. */
function openOutput(): Output {
  const context = new AudioContext();
  const master = context.createGain();
  const limiter = context.createDynamicsCompressor();
  limiter.threshold.value = -24;
  limiter.knee.value = 14;
  limiter.ratio.value = 12;
  limiter.attack.value = 0.002;
  limiter.release.value = 0.16;
  master.connect(limiter).connect(context.destination);
  return { context, master };
}

async function fetchSample(path: string, context: AudioContext): Promise<AudioBuffer | undefined> {
  try {
    const response = await fetch(path);
    return response.ok ? await context.decodeAudioData(await response.arrayBuffer()) : undefined;
  } catch {
    return undefined;
  }
}

function playBuffer({ context, master }: Output, buffer: AudioBuffer, rate: number, loudness: number): void {
  const source = context.createBufferSource();
  const gain = context.createGain();
  source.buffer = buffer;
  source.playbackRate.value = rate;
  gain.gain.value = loudness;
  source.connect(gain).connect(master);
  source.addEventListener('ended', () => gain.disconnect());
  source.start();
}

/** For pages without an audio context, and for samples that it can't decode. */
function playElement(elements: Set<HTMLAudioElement>, path: string, rate: number, loudness: number): void {
  if (typeof Audio === 'undefined') return;
  const element = new Audio(path);
  const finish = (): void => {
    if (elements.delete(element)) silence(element);
  };
  element.volume = clamp(loudness, 0, 1);
  element.playbackRate = rate;
  element.addEventListener('ended', finish);
  element.addEventListener('error', finish);
  elements.add(element);
  void element.play().catch(finish);
}

function silence(element: HTMLAudioElement): void {
  element.pause();
  element.removeAttribute('src');
}
