/** Endless music without a seam: the files are made to be looped sample by sample, which only decoded sound can do. */

export interface Track {
  readonly source: string;
  /** The length of one round. */
  readonly seconds: number;
}

let context: AudioContext | undefined;
let gain: GainNode | undefined;
let wanted: Track | undefined;
let playing: AudioBufferSourceNode | undefined;

/** Only a tap of the player may start sound in most web views: call it for the first time from there. */
export function playMusic(track: Track): void {
  context ??= new AudioContext({ latencyHint: 'playback' });
  gain ??= connectGain(context);
  // a second refusal is final until the next call
  void context.resume().catch(() => {});
  if (wanted === track) return;
  wanted = track;
  playing?.stop();
  playing = undefined;
  void start(track, context, gain);
}

export function pauseMusic(): void {
  void context?.suspend().catch(() => {});
}

/** Glides from the present volume, whatever it is, to another. */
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

async function start(track: Track, context: AudioContext, output: AudioNode): Promise<void> {
  const buffer = await load(track, context);
  // another track may have been asked for meanwhile; a file that is missing or broken costs that music only
  if (!buffer || wanted !== track) return;
  const source = context.createBufferSource();
  source.buffer = buffer;
  source.loop = true;
  if (buffer.duration > track.seconds + encoderDelay) {
    source.loopStart = loopStart;
    source.loopEnd = loopStart + track.seconds;
  }
  source.connect(output);
  source.start();
  playing = source;
}

/** Decoders that don't skip the encoder's lead-in leave a file this much longer than its music. */
const encoderDelay = 0.06;
const loopStart = 0.05;

async function load(track: Track, context: AudioContext): Promise<AudioBuffer | undefined> {
  try {
    const response = await fetch(track.source);
    return response.ok ? await context.decodeAudioData(await response.arrayBuffer()) : undefined;
  } catch {
    return undefined;
  }
}
