import { lineIsFree } from './line';
import { patiently } from './patience';

/* Plays music in an endless loop without a gap. The files are decoded for it, because an audio element can't loop to the exact sample. */

export interface Track {
  readonly source: string;
  /** How long the music lasts before it repeats. */
  readonly seconds: number;
}

interface Playing {
  readonly track: Track;
  readonly source: AudioBufferSourceNode;
  readonly fader: GainNode;
}

let context: AudioContext | undefined;
let gain: GainNode | undefined;
let wanted: Track | undefined;
let playing: Playing | undefined;

/** Most web views allow sound only after a tap, so the first call must come from the handler of one. */
export function playMusic(track: Track): void {
  context ??= new AudioContext({ latencyHint: 'playback' });
  gain ??= connectGain(context);
  // refused when no tap came before; the next call tries again
  void context.resume().catch(() => {});
  if (wanted === track) return;
  wanted = track;
  void turnTo(track, context, gain);
}

export function pauseMusic(): void {
  void context?.suspend().catch(() => {});
}

/** Changes the volume, gradually when a duration is given. */
export function setMusicVolume(volume: number, durationMs = 0): void {
  if (!context || !gain) return;
  const now = context.currentTime;
  const level = gain.gain;
  const from = level.value;
  level.cancelScheduledValues(now);
  level.setValueAtTime(durationMs > 0 ? from : volume, now);
  if (durationMs > 0) level.linearRampToValueAtTime(volume, now + durationMs / 1000);
}

function connectGain(context: AudioContext): GainNode {
  const node = context.createGain();
  node.gain.value = 0;
  node.connect(context.destination);
  return node;
}

const fadeSeconds = 0.3;

/** Plays the old track until the new one is loaded. `wanted` may have changed meanwhile, even to and fro, so it is checked again. */
async function turnTo(track: Track, context: AudioContext, output: AudioNode): Promise<void> {
  if (playing?.track === track) return;
  const buffer = await patiently(
    () => load(track, context),
    () => {
      if (wanted !== track) throw new Error('Another piece is wanted');
    },
  ).catch(() => undefined);
  if (!buffer || wanted !== track || playing?.track === track) return;
  if (playing) fadeOut(playing, context);
  playing = start(track, buffer, context, output);
}

function fadeOut({ source, fader }: Playing, { currentTime }: AudioContext): void {
  fader.gain.setValueAtTime(1, currentTime);
  fader.gain.linearRampToValueAtTime(0, currentTime + fadeSeconds);
  source.stop(currentTime + fadeSeconds);
}

function start(track: Track, buffer: AudioBuffer, context: AudioContext, output: AudioNode): Playing {
  const source = context.createBufferSource();
  source.buffer = buffer;
  source.loop = true;
  if (buffer.duration > track.seconds + encoderDelay) {
    source.loopStart = loopStart;
    source.loopEnd = loopStart + track.seconds;
  }
  const fader = context.createGain();
  source.connect(fader).connect(output);
  source.start();
  return { track, source, fader };
}

/** Decoders that don't skip the encoder's lead-in leave a file this much longer than its music. */
const encoderDelay = 0.06;
const loopStart = 0.05;

async function load(track: Track, context: AudioContext): Promise<AudioBuffer> {
  await lineIsFree();
  const response = await fetch(track.source);
  if (!response.ok) throw new Error(`No music: ${track.source}`);
  return context.decodeAudioData(await response.arrayBuffer());
}
