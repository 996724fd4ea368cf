import { C, bronze, cloth, edgeBronze, iron, mix, ramp, type Mat } from '../kit';

type Finish = (changes?: Partial<Mat>) => Mat;

/** A metal as it is cast or forged (`body`), ground flat (`edge`), and the lines that are cut into it. */
export interface Metal {
  body: Finish;
  edge: Finish;
  /** Engraved lines, and the light beside them. */
  cut: string;
  shine: string;
  /** How much the ground face mirrors. */
  polish: number;
}

const alike = (base: Metal, body: Partial<Mat>, changes: Partial<Metal> = {}): Metal => ({
  ...base,
  body: (o) => base.body({ ...body, ...o }),
  edge: (o) => base.edge({ ...body, ...o }),
  ...changes,
});

const castBronze: Metal = { body: bronze, edge: edgeBronze, cut: '#4d3423', shine: '#f0d79a', polish: 0.3 };
const forgedIron: Metal = {
  body: iron,
  edge: (o) => iron({ ramp: ramp('#7d858a', '#33373f', '#cdd4d2'), bulge: 0, line: 0, wear: 0.5, patina: 0.1, ...o }),
  cut: '#292b31',
  shine: '#d5dcda',
  polish: 0.22,
};

export const metals = {
  bronze: alike(castBronze, { patina: 0.25 }),
  oldBronze: alike(castBronze, { patina: 1, tone: -0.08, wear: 0.8 }, { polish: 0.12 }),
  /** For what is inlaid with gold. */
  darkBronze: alike(castBronze, { ramp: ramp('#6a4d2c', '#2f2018', '#b08c50'), patina: 0.15 }, { polish: 0.2, cut: '#2a1c14' }),
  iron: forgedIron,
  rustyIron: alike(forgedIron, { patina: 1, tone: -0.06, wear: 0.9 }, { polish: 0.08 }),
  steel: alike(
    forgedIron,
    { ramp: ramp('#a3abaa', '#454d59', '#f1f3e9'), patina: 0, wear: 0.3 },
    { polish: 0.42, shine: '#fbfaf0' },
  ),
  black: alike(
    forgedIron,
    { ramp: ramp('#474c58', '#191a24', '#a3b4c2'), patina: 0, wear: 0.25 },
    { polish: 0.2, cut: '#15151b', shine: '#b9cbd6' },
  ),
  gold: alike(
    castBronze,
    { ramp: ramp(C.gold, '#704618', '#ffeeb4'), patina: 0, wear: 0.3 },
    { polish: 0.5, cut: '#6a4318', shine: '#fff2c4' },
  ),
  /** Not a metal, but ground like one. */
  bone: alike(
    castBronze,
    { ramp: ramp(mix(C.bone, C.hemp, 0.4), mix(C.earth, C.ink, 0.3), C.bone), patina: 0, gloss: 0.2, wear: 0.2 },
    { polish: 0.1, cut: '#6b5238', shine: '#fff6e0' },
  ),
} satisfies Record<string, Metal>;

/** Polished stone, horn and lacquer: smooth, with a soft light. */
export const polished = (hex: string, o: Partial<Mat> = {}): Mat =>
  cloth(hex, { bulge: 1, gloss: 0.7, ragged: 0.4, speck: 0.04, streak: 0.03, line: 6, ...o });
export const jade = (o: Partial<Mat> = {}): Mat => polished(mix(C.malachite, C.bone, 0.42), o);
export const lacquered = (hex: string = C.lacquer, o: Partial<Mat> = {}): Mat => polished(hex, { rim: 0.2, wear: 0.35, ...o });
