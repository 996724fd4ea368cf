import { valueNoise } from '../../data/noise';
import { axialToPixel, roundAxial } from '../board/axial';

/*
 * How grounds blend where two kinds meet on the same level: every hex pulls its own ground towards its middle, and noise frays the border.
 * This file also runs in a worker, so it uses neither the page nor the tables.
 */

export interface GroundTransitionSettings {
  readonly enabled: boolean;
  /** How far from its centre a hex still pulls. */
  readonly supportRadiusHex: number;
  readonly edgeWarpHex: number;
  readonly edgeNoiseScaleHex: number;
  /** Samples along the side of a hex's square. */
  readonly maskSamples: number;
  readonly maxTilePixels: number;
  /** The cache has room for so many tiles of the largest size. */
  readonly cacheTiles: number;
  readonly cacheUsageRatio: number;
}

export interface TransitionCell {
  readonly groundType: string;
  readonly groundHeight: number;
}

/** Every hex of the battlefield by its key. */
export type TransitionTerrain = readonly (readonly [key: string, cell: TransitionCell])[];

/** A hex whose ground runs into that of its neighbours. */
export interface BlendedHex {
  readonly q: number;
  readonly r: number;
  /** All kinds of ground that meet here, in alphabetical order. */
  readonly materials: readonly string[];
}

/** The hex itself and its neighbours. */
const around = [
  [0, 0],
  [1, 0],
  [1, -1],
  [0, -1],
  [-1, 0],
  [-1, 1],
  [0, 1],
] as const;

export class HexTransitionField {
  readonly terrain: TransitionTerrain;
  /** `#material` names each kind of ground by its place in this list. */
  readonly types: readonly string[];
  readonly #minQ: number;
  readonly #minR: number;
  readonly #columns: number;
  readonly #rows: number;
  /** −1 where there is no hex, or one whose ground never blends. */
  readonly #material: Int8Array;
  readonly #heights: Float64Array;
  readonly #centersX: Float64Array;
  readonly #centersY: Float64Array;

  constructor(terrain: TransitionTerrain, supportedTypes: readonly string[]) {
    this.terrain = terrain;
    this.types = supportedTypes;
    const cells = terrain.map(([key, cell]) => {
      const [q, r] = key.split(',').map(Number) as [number, number];
      return { q, r, ...cell };
    });
    const [allQ, allR] = [cells.map(({ q }) => q), cells.map(({ r }) => r)];
    this.#minQ = Math.min(0, ...allQ);
    this.#minR = Math.min(0, ...allR);
    this.#columns = Math.max(0, ...allQ) - this.#minQ + 1;
    this.#rows = Math.max(0, ...allR) - this.#minR + 1;
    const slots = this.#columns * this.#rows;
    this.#material = new Int8Array(slots).fill(-1);
    this.#heights = new Float64Array(slots);
    this.#centersX = new Float64Array(slots);
    this.#centersY = new Float64Array(slots);
    for (const { q, r, groundType, groundHeight } of cells) {
      const slot = this.#slotOf(q, r);
      const { x, y } = axialToPixel({ q, r }, 1, 1);
      this.#material[slot] = this.types.indexOf(groundType);
      this.#heights[slot] = groundHeight;
      this.#centersX[slot] = x;
      this.#centersY[slot] = y;
    }
  }

  /** −1 off the field. */
  #slotOf(q: number, r: number): number {
    const [column, row] = [q - this.#minQ, r - this.#minR];
    const isInside = column >= 0 && column < this.#columns && row >= 0 && row < this.#rows;
    return isInside ? column * this.#rows + row : -1;
  }

  /** The hexes that need a blend: beside them lies other ground on their own level. */
  *blendedHexes(): Generator<BlendedHex> {
    for (let slot = 0; slot < this.#material.length; slot++) {
      if (this.#material[slot]! < 0) continue;
      const [q, r] = [Math.floor(slot / this.#rows) + this.#minQ, (slot % this.#rows) + this.#minR];
      const met = new Set<string>();
      for (const [dq, dr] of around) {
        const near = this.#slotOf(q + dq, r + dr);
        if (near >= 0 && this.#material[near]! >= 0 && this.#heights[near] === this.#heights[slot])
          met.add(this.types[this.#material[near]!]!);
      }
      if (met.size > 1) yield { q, r, materials: [...met].sort() };
    }
  }

  groundOf(q: number, r: number): TransitionCell | undefined {
    const slot = this.#slotOf(q, r);
    const material = slot < 0 ? -1 : this.#material[slot]!;
    return material < 0 ? undefined : { groundType: this.types[material]!, groundHeight: this.#heights[slot]! };
  }

  /** How strong each kind of ground is at a point, in hexes from the middle of the field: a weight for each type, 1 altogether. */
  sampleInto(
    { supportRadiusHex, edgeWarpHex, edgeNoiseScaleHex }: GroundTransitionSettings,
    seed: number,
    x: number,
    y: number,
    height: number,
    weights: Float64Array,
  ): void {
    weights.fill(0);
    const [noiseX, noiseY] = [x / edgeNoiseScaleHex, y / edgeNoiseScaleHex];
    const warpedX = x + (valueNoise(noiseX, noiseY, seed ^ 401) - 0.5) * edgeWarpHex * 2;
    const warpedY = y + (valueNoise(noiseX, noiseY, seed ^ 409) - 0.5) * edgeWarpHex * 2;
    const { q, r } = roundAxial((2 / 3) * warpedX, (-1 / 3) * warpedX + (Math.sqrt(3) / 3) * warpedY);
    let total = 0;
    for (const [dq, dr] of around) {
      const slot = this.#slotOf(q + dq, r + dr);
      if (slot < 0 || this.#material[slot]! < 0 || this.#heights[slot] !== height) continue;
      const distance = Math.hypot(warpedX - this.#centersX[slot]!, warpedY - this.#centersY[slot]!);
      const pull = Math.max(0, 1 - distance / supportRadiusHex) ** 2;
      weights[this.#material[slot]!]! += pull;
      total += pull;
    }
    if (total > 0) for (let i = 0; i < weights.length; i++) weights[i]! /= total;
  }
}

/**
 * For each kind of ground that meets in a hex, what of the hex's square shows it. Pixels of which only the alpha is set; at every pixel
 * the alphas add up to 255. Where no ground pulls, the hex's own shows.
 */
export function buildTransitionMasks(
  field: HexTransitionField,
  settings: GroundTransitionSettings,
  seed: number,
  { q, r, materials }: BlendedHex,
): Uint8ClampedArray<ArrayBuffer>[] {
  const samples = settings.maskSamples;
  const masks = materials.map(() => new Uint8ClampedArray(samples * samples * 4));
  const places = materials.map((type) => field.types.indexOf(type));
  const weights = new Float64Array(field.types.length);
  const centre = axialToPixel({ q, r }, 1, 1);
  const own = field.groundOf(q, r)!;
  const ownMask = masks[materials.indexOf(own.groundType)]!;

  for (let sample = 0; sample < samples * samples; sample++) {
    const x = centre.x + (((sample % samples) + 0.5) / samples) * 2 - 1;
    const y = centre.y + ((Math.floor(sample / samples) + 0.5) / samples) * 2 - 1;
    field.sampleInto(settings, seed, x, y, own.groundHeight, weights);
    const alpha = sample * 4 + 3;
    const total = places.reduce((sum, place) => sum + weights[place]!, 0);
    if (total === 0) {
      ownMask[alpha] = 255;
      continue;
    }
    let rest = 255;
    const last = places.findLastIndex((place) => weights[place]! > 0);
    for (let i = 0; i <= last; i++) {
      const share = i === last ? rest : Math.min(rest, Math.round((weights[places[i]!]! / total) * 255));
      masks[i]![alpha] = share;
      rest -= share;
    }
  }
  return masks;
}
