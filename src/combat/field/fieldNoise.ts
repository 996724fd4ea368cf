import { hexValueNoise, mixSeedWithString } from './fieldHash';
import type { HexDisc } from './hexDisc';

/** Noise of one labelled purpose over the field, 0 to 1. */
export type FieldNoise = (place: number) => number;

export function noiseOver({ q, r }: HexDisc, scale: number, seed: number, label: string): FieldNoise {
  const labelSeed = mixSeedWithString(seed, label);
  return (place) => hexValueNoise(q[place]!, r[place]!, scale, labelSeed);
}
