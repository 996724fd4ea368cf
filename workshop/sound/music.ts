// The two pieces as text (see score.ts for the signs), and their mix.
import { LEAD, midi, parse, play, type Note, type Part, type Piece } from './score';
import { SR, convolve, filter, random, space, type Sound } from './synth';
import { dot, picture, save } from './measure';

// Menu, map and city. Slow and wide: opening 1-4, theme (flute) 5-12, answer (zither) 13-20,
// middle in a neighbouring mode (low strings; F becomes E) 21-28, return 29-36, close 37-40.
const main: Piece = {
  name: 'main_bgm',
  tempo: 60,
  beats: 4,
  bars: 40,
  seed: 7,
  // Bars count from 1 here. `proof` holds the pitched parts against this list, so an E is reported
  // in bar 20 and accepted from bar 21 to 28, while an F is the reverse.
  mode: (bar) => (bar >= 21 && bar <= 28 ? 'C D E G A' : 'D F G A C'),
  parts: [
    {
      name: 'flute',
      patch: [0, 77],
      touch: 'blow',
      level: 0,
      pan: -0.1,
      room: 0.42,
      band: [180, 7000],
      text: `
      4x r:4 |
      mp D4:1^ A4:3~        | C5:1 A4:.5 G4:.5 A4:2~      | G4:1 F4:.5 G4:.5 C5:1 A4:1  | G4:2.5~v r:1.5 |
      A4:1' D5:2.5~ C5:.5   | A4:1 C5:.5 A4:.5 G4:2~      | F4:1 G4:.5 A4:.5 G4:1 F4:1  | D4:3~v r:1 |
      3x r:4 | p r:2 C5:.75 A4:.25 G4:1v |
      3x r:4 | r:1 A4:.5 C5:.5 D5:2~v |
      2x r:4 | r:2 G5:1.5~ E5:.5 | D5:.5 E5:1.5~v r:2 |
      r:4 | mp r:2 A5:1~ G5:1 | G5:1.5~ E5:.5 C5:1 A4:1v | r:4 |
      mf D4:.5 F4:.5 A4:3~^ | C5:.75 D5:.25 C5:.5 A4:.5 G4:.25 A4:1.75~ | G4:1\` F4:.5 G4:.5 C5:1 D5:1 | A4:2.5~v r:1.5 |
      A4:.5 C5:.5 D5:2~ F5:1' | D5:1 C5:.5 A4:.5 G4:2~    | mp F4:1 G4:.5 A4:.5 G4:1 F4:1 | D4:3.5~v r:.5 |
      r:4 | pp D4:1^ A4:3~v | 2x r:4`,
    },
    {
      name: 'zither',
      patch: [0, 107],
      touch: 'pluck',
      level: -1,
      pan: 0.22,
      room: 0.3,
      text: `
      p r:1 A3:.5 D4:.5 A4:2~ | mp D5:1^ C5:.5 A4:.5 G4:2~ | r:.5 F4:.5 G4:.5 A4:.5 C5:2% | A4:.5 G4:.5 F4:1~ r:2 |
      p r:2 D4:.5 F4:.5 G4:.5 A4:.5 | r:2.5 D5:.5 C5:.5 A4:.5 | C4:1 r:1 F4:.5 A4:.5 C5:1 | r:1 G4:.5 C5:.5 D5:1~ C5:.5 A4:.5 |
      D4+A4:2 F4:.5 A4:.5 D5:1 | r:2 C4:.5 D4:.5 G4:.5 C5:.5 | F4+A4:2 C4:.5 D4:.5 F4:1 | r:1 D4:.5 A4:.5 D5:.5 F5:.5 D5:1~ |
      mf D5:.75^ C5:.25 A4:1 C5:1 D5:1~ | F5:1' D5:.5 C5:.5 A4:2% | C5:.75 D5:.25 C5:.5 A4:.5 G4:1 A4:1^ | F4:.5 G4:1.5~ r:2 |
      D5:.5 F5:.5 G5:1^ F5:.5 D5:.5 C5:1~ | A4:1 C5:.5 D5:.5 C5:2% | A4:.5 G4:.5 F4:.5 G4:.5 A4:1 C5:1\` | D4:1* A4:1 r:2 |
      p G4:.5 C5:.5 D5:.5 E5:.5 D5:.5 C5:.5 G4:1 | G4:.5 D5:.5 E5:.5 G5:.5 E5:.5 D5:.5 G4:1 | E4:.5 G4:.5 C5:.5 D5:.5 C5:.5 A4:.5 G4:1 | E4:.5 A4:.5 C5:.5 E5:.5 D5:.5 C5:.5 A4:1 |
      G4:.5 C5:.5 E5:.5 G5:.5 E5:.5 C5:.5 G4:1 | A4:.5 C5:.5 E5:.5 A5:.5 G5:.5 E5:.5 C5:1 | G4:.5 D5:.5 E5:.5 D5:.5 A4:.5 C5:.5 A4:1 | E4:.5 A4:.5 C5:.5 E5:1.5~ r:1 |
      mp D5:1/ A4:.5 D5:1 A4:.5 C5:.5 D5:.5 | C5:.5 D5:.5 C5:.5 A4:.5 G4:1 r:1 | G4:.5 A4:.5 F4:.5 G4:.5 C5:.5 A4:.5 D5:1 | A4:.5 C5:.5 D5:.5 F5:.5 G5:.5^ F5:.5 D5:.5 C5:.5 |
      mf A4:.5 C5:.5 D5:2% F5:1 | D5:.5 F5:.5 C5:.5 A4:.5 G4:.5 A4:.5 C5:1~ | mp F4:.5 A4:.5 G4:.5 A4:.5 G4:.5 C5:.5 F4:1 | D4:1* A4:.5 D5:.5 F5:.5 A5:.5 D6:1~ |
      r:1 D5:.5 C5:.5 A4:2~ | p G4:1 F4:1~ r:2 | D4:.5 A4:.5 D5:3~ | r:4`,
    },
    {
      name: 'zither low strings',
      patch: [0, 107],
      touch: 'pluck',
      level: -6,
      pan: 0.1,
      room: 0.28,
      text: `
      mp D2+D3:4 | r:2 A2:1 D3:1 | F2:1 C3:3 | D2:1 A2:1 D3:2 |
      D2:1 A2:1 D3:2 | A2:2 D3:2 | F2:1 C3:1 F3:2 | C3:1 G3:3 |
      D2:1 A2:1 D3:2 | C3:1 G3:1 C3:2 | F2:1 C3:1 G2:1 D3:1 | D2:1 A2:1 D3:1 A3:1 |
      mf D2:.5 A2:.5 D3:1 A2:1 D3:1 | F2:.5 C3:.5 F3:1 C3:2 | F2:.5 C3:.5 F3:1 C3:1 G3:1 | G2:.5 D3:.5 G3:1 r:2 |
      G2:.5 D3:.5 G3:1 D3:1 G3:1 | F2:.5 C3:.5 F3:1 C3:2 | C3:.5 G3:.5 C3:1 F2:1 C3:1 | D2:1 A2:1 D3:2 |
      mp C3:2 G3:2 | G2:2 D3:2 | C3:2 G3:2 | A2:2 E3:2 | C3:2 G3:2 | A2:2 E3:2 | G2:2 A2:2 | A2:2 E3:2 |
      mf D2:.5 A2:.5 D3:1 A2:1 D3:1 | D2:.5 A2:.5 D3:1 C3:1 G3:1 | F2:.5 C3:.5 F3:1 D3:1 A3:1 | D2:.5 A2:.5 D3:1 A2:2 |
      D2:.5 A2:.5 D3:1 F2:1 C3:1 | F2:.5 C3:.5 F3:1 C3:1 G3:1 | F2:1 C3:1 G2:1 D3:1 | D2:1 A2:1 D3:2 |
      mp D2:2 A2:2 | F2:1 C3:3 | p D2+A2:4 | r:4`,
    },
    {
      name: 'cello',
      patch: [0, 42],
      touch: 'bow',
      level: -3,
      pan: -0.25,
      room: 0.36,
      band: [60, 3800],
      text: `
      20x r:4 |
      mp G3:3~ C4:1 | D4:3~ E4:1 | G4:2~ E4:1 D4:1 | C4:1 D4:1 A3:2~ |
      C4:1.5 D4:.5 E4:2~ | G4:1 A4:1.5~ G4:.5 E4:1 | D4:1.5 E4:.5 C4:1 A3:1 | A3:3~v r:1 |
      p D3:4~ | F3:2 G3:2 | F3:2 A3:2 | D4:1 C4:1 A3:2~ |
      F3:2 A3:2 | A3:2 C4:2~ | A3:1 C4:1 D4:1 C4:1 | A3:1 F3:1 D3:2~v | 4x r:4`,
    },
    {
      name: 'low strings',
      patch: [0, 49],
      touch: 'bow',
      level: -10,
      pan: 0,
      room: 0.4,
      band: [70, 2400],
      text: `
      2x r:4 | p F2+C3:4 | D3+A3:4 |
      D3+A3:4 | D3+A3:4 | F2+C3:4 | C3+G3:4 | D3+A3:4 | C3+G3:4 | F2+C3:2 G2+D3:2 | D3+A3:4 |
      D3+A3:4 | F2+C3:4 | F2+C3:2 C3+G3:2 | G2+D3:4 | G2+D3:4 | F2+C3:4 | C3+G3:2 F2+C3:2 | D3+A3:4 |
      mp C3+G3:4 | G2+D3:4 | C3+G3:4 | A2+E3:4 | C3+G3:4 | A2+E3:4 | G2+D3:2 A2+E3:2 | A2+E3:4 |
      mf D3+A3:4 | D3+A3:2 C3+G3:2 | F2+C3:2 D3+A3:2 | D3+A3:4 | D3+A3:2 F2+C3:2 | F2+C3:2 C3+G3:2 | F2+C3:2 G2+D3:2 | D3+A3:4 |
      p D3+A3:4 | F2+C3:4 | D3+A3:4 | r:4`,
    },
    {
      name: 'bells',
      patch: [0, 14],
      touch: 'strike',
      level: -9,
      pan: -0.35,
      room: 0.5,
      band: [120, 3000],
      text: `
      mp D4:4 | r:4 | r:2 A3:2 | r:4 | 7x r:4 | r:2 D4:2 | 7x r:4 | r:2 A3:1 D4:1 |
      G3:4 | 2x r:4 | r:2 A3:2 | G3:4 | 2x r:4 | r:2 A3:2 | mf D4:4 | 3x r:4 | A3:4 | 2x r:4 | r:2 D4:2 | r:4 | r:4 | mp A3:2 D4:2 | r:4`,
    },
    {
      name: 'drum',
      patch: [0, 116],
      drumKeys: 44,
      touch: 'strike',
      level: -7,
      pan: 0.05,
      room: 0.4,
      band: [35, 1600],
      text: `
      mp D3:4 | r:4 | D3:1.5 D3:2.5 | r:4 |
      D3:4 | r:4 | r:4 | p r:3 A2:.5 A2:.5 | mp D3:4 | r:4 | r:4 | r:2 A2:1 A2:1 |
      D3:1.5 D3:2.5 | D3:4 | D3:1.5 D3:2.5 | D3:2 A2:2 | D3:1.5 D3:2.5 | D3:4 | D3:1.5 D3:2.5 | r:2 p A2:1 A2:.5 A2:.5 |
      mp D3:4 | r:3 D3:1 | D3:4 | r:3 D3:1 | D3:4 | r:3 D3:1 | D3:4 | p r:2 A2:.5 A2:.5 A2:.5 A2:.5 |
      mf D3:1.5 D3:2.5 | D3:3 A2:1 | D3:1.5 D3:2.5 | D3:2 A2:1 A2:1 | D3:1.5 D3:2.5 | D3:3 A2:1 | D3:1.5 D3:2.5 | D3:4 |
      mp D3:4 | r:4 | D3:1.5 D3:2.5 | r:4`,
    },
  ],
};

// Battle. Drums and a plucked figure drive; the theme comes hard and short in the low brass.
// Drive 1-8, theme 9-16, answer (zither) 17-24, hollow middle a fourth higher 25-32, theme with counter voice 33-40, fragments 41-48.
const combat: Piece = {
  name: 'combat_bgm',
  tempo: 112.5,
  beats: 4,
  bars: 48,
  seed: 11,
  // The bars must match where the parts really change: a note is judged by the bar it starts in,
  // so moving the hollow middle means moving this range too.
  mode: (bar) => (bar >= 25 && bar <= 32 ? 'G Bb C D F' : 'D F G A C'),
  parts: [
    {
      name: 'great drum',
      patch: [0, 116],
      drumKeys: 44,
      touch: 'strike',
      level: -1,
      pan: 0,
      room: 0.2,
      band: [55, 3500],
      text: `
      mf D3:1.5! D3:1.5 D3:1 | D3:1! D3:.5 D3:1 D3:.5 D3:.5 D3:.5 | D3:1.5! D3:1.5 D3:1 | D3:1! D3:1 A2:.5 A2:.5 D3:1 |
      D3:1.5! D3:1.5 D3:1 | D3:1! D3:.5 D3:1 D3:.5 D3:.5 D3:.5 | D3:1.5! D3:1.5 D3:1 | D3:1! D3:1 D3:2% |
      f D3:1.5! D3:1.5 D3:1 | D3:1! D3:.5 D3:1 D3:.5 D3:1 | D3:1.5! D3:1.5 D3:1 | D3:1.5! D3:.5 A2:1 A2:1 |
      D3:1.5! D3:1.5 D3:1 | D3:1! D3:.5 D3:1 D3:.5 D3:1 | D3:1.5! D3:1.5 D3:1 | D3:1! A2:.5 A2:.5 D3:.5 D3:.5 D3:1 |
      mf D3:1! r:1 D3:.5 D3:1.5 | D3:1! D3:1 r:.5 D3:.5 D3:1 | D3:1! r:1 D3:.5 D3:1.5 | D3:1.5! D3:.5 D3:2 |
      D3:1! r:1 D3:.5 D3:1.5 | D3:1! D3:1 r:.5 D3:.5 D3:1 | D3:1! r:1 D3:.5 D3:1.5 | D3:1.5! D3:.5 D3:.5 D3:.5 D3:1 |
      mp D3:4! | D3:2 A2:2 | D3:4! | D3:2 A2:1 A2:1 | D3:4! | D3:2 A2:2 | mf D3:1! D3:1 D3:1 D3:1 | D3:.5 D3:.5 D3:.5 D3:.5 D3:2% |
      f D3:1.5! D3:1.5 D3:1 | D3:1! D3:.5 D3:1 D3:.5 D3:1 | D3:1.5! D3:1.5 D3:1 | D3:1.5! D3:.5 A2:1 A2:1 |
      D3:1.5! D3:1.5 D3:1 | D3:1! D3:.5 D3:1 D3:.5 D3:1 | D3:1.5! D3:1.5 D3:1 | D3:1! A2:.5 A2:.5 D3:.5 D3:.5 D3:1 |
      mf D3:1.5! D3:1.5 D3:1 | D3:2! r:1 D3:1 | D3:1.5! D3:1.5 D3:1 | D3:2! A2:1 A2:1 | D3:1.5! D3:1.5 D3:1 | D3:2! r:1 D3:1 | D3:1.5! D3:1.5 D3:1 | D3:1! r:1 mp D3:1 D3:1`,
    },
    {
      name: 'small drum',
      patch: [0, 117],
      drumKeys: 69,
      touch: 'strike',
      level: -6,
      pan: 0.3,
      room: 0.2,
      band: [70, 3000],
      text: `
      4x r:4 | p r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | . | r:.5 A3:.5 r:1 A3:.5 D4:.5 r:1 | r:2 A3:.5 A3:.5 D4:.5 D4:.5 |
      mp r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:1.5 A3:.5 r:1 A3:.5 D4:.5 | r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:1 D4:.5 A3:.5 r:2 |
      r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:1.5 A3:.5 r:1 A3:.5 D4:.5 | r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:3 D4:.5 A3:.5 |
      r:1 A3:1 r:1 A3:.5 A3:.5 | . | . | r:1 A3:1 D4:.5 D4:.5 A3:1 | r:1 A3:1 r:1 A3:.5 A3:.5 | . | . | r:2 A3:.5 D4:.5 A3:1 |
      6x r:4 | p r:2 A3:1 A3:1 | mp A3:.5 A3:.5 A3:.5 A3:.5 D4:.5 D4:.5 D4:.5 D4:.5 |
      r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:1.5 A3:.5 r:1 A3:.5 D4:.5 | r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:1 D4:.5 A3:.5 r:2 |
      r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:1.5 A3:.5 r:1 A3:.5 D4:.5 | r:.5 A3:.5 r:1 A3:.5 A3:.5 r:1 | r:3 D4:.5 A3:.5 |
      p r:1.5 A3:.5 r:2 | r:3.5 A3:.5 | r:1.5 A3:.5 r:2 | r:2 A3:.5 A3:.5 r:1 | r:1.5 A3:.5 r:2 | r:3.5 A3:.5 | r:1.5 A3:.5 r:2 | r:4`,
    },
    {
      name: 'woodblock',
      patch: [0, 115],
      touch: 'strike',
      level: -17,
      pan: -0.4,
      room: 0.25,
      text: `
      8x r:4 | p r:1 C4:1 r:1 C4:1 | . | . | r:1 C4:1 r:1 C4:.5 C4:.5 | r:1 C4:1 r:1 C4:1 | . | . | r:1 C4:1 r:2 |
      8x r:4 | pp C4:2 C4:2 | . | . | C4:2 C4:1 C4:1 | C4:2 C4:2 | . | C4:1 C4:1 C4:1 C4:1 | r:4 |
      p r:1 C4:1 r:1 C4:1 | . | . | r:1 C4:1 r:1 C4:.5 C4:.5 | r:1 C4:1 r:1 C4:1 | . | . | r:1 C4:1 r:2 | 8x r:4`,
    },
    {
      name: 'cymbal',
      patch: [128, 0],
      touch: 'strike',
      level: -20,
      pan: 0.35,
      room: 0.3,
      band: [300, 9000],
      text: `
      8x r:4 | mp E3:4 | 7x r:4 | p E3:4 | 7x r:4 | E3:4 | 7x r:4 | mp E3:4 | 7x r:4 | p E3:4 | 7x r:4`,
    },
    {
      name: 'plucked figure',
      patch: [0, 107],
      touch: 'pluck',
      level: -5,
      pan: -0.2,
      room: 0.12,
      band: [80, 6000],
      text: `
      mp D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | . | F3:.5! F3:.5 C4:.5 F3:.5! F3:.5 C4:.5 D4:.5 C4:.5 | G3:.5! G3:.5 D4:.5 G3:.5! G3:.5 D4:.5 C4:.5 A3:.5 |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | C3:.5! C3:.5 G3:.5 C3:.5! C3:.5 G3:.5 A3:.5 G3:.5 | F3:.5! F3:.5 C4:.5 F3:.5! F3:.5 C4:.5 D4:.5 C4:.5 | D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 D4:1 |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 G3:.5 A3:.5 | F3:.5! F3:.5 C4:.5 F3:.5! F3:.5 C4:.5 D4:.5 C4:.5 | G3:.5! G3:.5 D4:.5 G3:.5! G3:.5 D4:.5 C4:.5 A3:.5 |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | C3:.5! C3:.5 G3:.5 C3:.5! C3:.5 G3:.5 A3:.5 G3:.5 | F3:.5! F3:.5 C4:.5 F3:.5! G3:.5 C4:.5 D4:.5 C4:.5 | D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 D4:1 |
      mf D4:.5* F4:.5 G4:.5 A4:.5 C5:1^ A4:1 | G4:.5* A4:.5 F4:.5 G4:.5 D4:2% | F4:.5* G4:.5 A4:.5 C5:.5 D5:1^ C5:1 | A4:.5* C5:.5 G4:.5 A4:.5 G4:2% |
      D4:.5* F4:.5 G4:.5 A4:.5 D5:1^ C5:1 | A4:.5* C5:.5 A4:.5 G4:.5 C5:2% | A4:.5* G4:.5 F4:.5 G4:.5 A4:.5 G4:.5 F4:.5 C4:.5 | D4:1* A3:.5 C4:.5 D4:2% |
      mp G3:1 D4:1 r:1 Bb3:1 | G3:1 D4:1 r:2 | F3:1 C4:1 r:1 D4:1 | G3:1 D4:1 r:2 | C3:1 G3:1 r:1 Bb3:1 | C3:1 G3:1 r:2 | D3:.5! D3:.5 F3:.5 D3:.5! D3:.5 F3:.5 G3:.5 F3:.5 | D3:.5! D3:.5 F3:.5 D3:.5! D3:2% |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 G3:.5 A3:.5 | F3:.5! F3:.5 C4:.5 F3:.5! F3:.5 C4:.5 D4:.5 C4:.5 | G3:.5! G3:.5 D4:.5 G3:.5! G3:.5 D4:.5 C4:.5 A3:.5 |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | C3:.5! C3:.5 G3:.5 C3:.5! C3:.5 G3:.5 A3:.5 G3:.5 | F3:.5! F3:.5 C4:.5 F3:.5! G3:.5 C4:.5 D4:.5 C4:.5 | D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 D4:1 |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | D4:1 r:1 D4:1 A3:1 | F3:.5! F3:.5 C4:.5 F3:.5! F3:.5 C4:.5 D4:.5 C4:.5 | G3:1 A3:.5 C4:.5 D4:2% |
      D3:.5! D3:.5 A3:.5 D3:.5! D3:.5 A3:.5 C4:.5 A3:.5 | C4:1 r:1 C4:1 A3:1 | F3:.5! F3:.5 C4:.5 F3:.5! F3:.5 C4:.5 A3:.5 G3:.5 | D3:.5! D3:.5 A3:.5 D3:.5! r:2`,
    },
    {
      name: 'low brass',
      patch: [0, 57],
      touch: 'bow',
      level: -4,
      pan: 0.15,
      room: 0.25,
      band: [60, 2200],
      text: `
      8x r:4 |
      f D3:.75! D3:.25 A3:3 | C4:.75 A3:.25 G3:1 A3:2 | G3:.75 F3:.25 G3:1 C4:1 A3:1 | G3:3 r:1 |
      D3:.75! D3:.25 D4:3 | C4:.75 A3:.25 C4:1 G3:2 | F3:1 G3:.5 A3:.5 G3:1 F3:1 | D3:3 r:1 |
      8x r:4 | 8x r:4 |
      D3:.75! D3:.25 A3:3 | C4:.75 A3:.25 G3:1 A3:2 | G3:.75 F3:.25 G3:1 C4:1 A3:1 | G3:3 r:1 |
      D3:.75! D3:.25 D4:3 | C4:.75 A3:.25 C4:1 G3:2 | F3:1 G3:.5 A3:.5 G3:1 F3:1 | D3:3 r:1 |
      mf D3:.75! D3:.25 A3:2 r:1 | r:4 | F3:.75! F3:.25 C4:2 r:1 | r:4 | D3:.75! D3:.25 A3:2 r:1 | r:4 | mp F3:1 G3:1 F3:2 | D3:3 r:1`,
    },
    {
      name: 'horns',
      patch: [0, 60],
      touch: 'bow',
      level: -6,
      pan: -0.15,
      room: 0.35,
      band: [80, 2500],
      text: `
      12x r:4 | mf D3+A3:4 | C3+G3:4 | C4:4 | D3+A3:3 r:1 | 8x r:4 | 8x r:4 |
      D4:3 C4:1 | C4:2 D4:2 | C4:2 F4:2 | D4:2 C4:1 D4:1 | F3:2 A3:2 | G3:2 C4:2 | A3:2 C4:1 A3:1 | A3:3 r:1 |
      r:4 | mp C4:.75 A3:.25 G3:1 A3:2 | r:4 | G3:.75 A3:.25 C4:1 D4:2 | r:4 | C4:.75 A3:.25 G3:1 A3:2 | r:4 | r:4`,
    },
    {
      name: 'low strings',
      patch: [0, 48],
      touch: 'bow',
      level: -7,
      pan: 0,
      room: 0.22,
      band: [50, 1800],
      text: `
      4x r:4 | mp D2+D3:1.5! D2+D3:1.5 D2+D3:1 | C2+C3:1.5! C2+C3:1.5 C2+C3:1 | F2+C3:1.5! F2+C3:1.5 F2+C3:1 | D2+D3:1.5! D2+D3:2.5 |
      mf D2+D3:1.5! D2+D3:1.5 D2+D3:1 | . | F2+C3:1.5! F2+C3:1.5 F2+C3:1 | G2+G3:1.5! G2+G3:1.5 G2+G3:1 |
      D2+D3:1.5! D2+D3:1.5 D2+D3:1 | C2+C3:1.5! C2+C3:1.5 C2+C3:1 | F2+C3:1.5! F2+C3:1.5 F2+C3:1 | D2+D3:1.5! D2+D3:2.5 |
      mp D2+A2:4 | G2+D3:4 | F2+C3:4 | C2+G2:4 | D2+A2:4 | F2+C3:4 | F2+C3:4 | D2+A2:4 |
      G2+D3:4 | G2+D3:4 | F2+C3:4 | G2+D3:4 | C2+G2:4 | C2+G2:4 | D2+D3:1! D2+D3:1 D2+D3:1 D2+D3:1 | mf D2+D3:4 |
      D2+D3:1.5! D2+D3:1.5 D2+D3:1 | . | F2+C3:1.5! F2+C3:1.5 F2+C3:1 | G2+G3:1.5! G2+G3:1.5 G2+G3:1 |
      D2+D3:1.5! D2+D3:1.5 D2+D3:1 | C2+C3:1.5! C2+C3:1.5 C2+C3:1 | F2+C3:1.5! F2+C3:1.5 F2+C3:1 | D2+D3:1.5! D2+D3:2.5 |
      mp D2+D3:1.5! D2+D3:2.5 | D2+A2:4 | F2+C3:1.5! F2+C3:2.5 | G2+D3:4 | D2+D3:1.5! D2+D3:2.5 | C2+G2:4 | F2+C3:4 | D2+D3:1.5! D2+D3:.5 r:2`,
    },
    {
      name: 'flute',
      patch: [0, 77],
      touch: 'blow',
      level: -6,
      pan: 0.1,
      room: 0.5,
      band: [200, 5000],
      text: `
      24x r:4 | mp G4:2^ Bb4:1 C5:1 | D5:3~v r:1 | C5:.5 D5:.5 F5:2~^ D5:1 | G4:3~v r:1 | C5:2^ Bb4:1 G4:1 | C5:3~v r:1 | 2x r:4 | 16x r:4`,
    },
  ],
};

export const pieces: Piece[] = [main, combat];

// ---------------------------------------------------------------- mix

type Stereo = [Sound, Sound];

/** Loudness of a part's strong moments in dB: nine tenths of its sounding 0.4 s windows are softer. */
function strength([l, r]: Stereo): number {
  // Windows are 0.4 s long and start half a window apart, so a loud moment on one border lies
  // inside the next window. The sample count must be even, or `i` turns fractional and `a[j]`
  // reads undefined.
  const n = Math.round(0.4 * SR);
  const weigh = (x: Sound) => {
    const hi = filter(x, 'high', 1500);
    return filter(
      x.map((v, i) => v + 0.58 * hi[i]),
      'high',
      60,
    );
  };
  // Weighting comes before measuring: adding 0.58 of what lies above 1500 Hz lifts the highs by up
  // to about 4 dB, and the cut at 60 Hz keeps rumble from counting. The two sides are then summed
  // as power, so the result is that of the pair.
  const a = weigh(l),
    b = weigh(r);
  const windows: number[] = [];
  for (let i = 0; i + n <= a.length; i += n / 2) {
    let s = 0;
    for (let j = i; j < i + n; j++) s += a[j] ** 2 + b[j] ** 2;
    // Near-silent windows are left out, so a part that plays in 8 of 48 bars is rated by those 8
    // and not pulled down by its rests.
    if (s / n > 1e-9) windows.push(s / n);
  }
  windows.sort((x, y) => x - y);
  // With 50 windows this takes index 45, which has 45 softer ones below it, so a single outlier
  // doesn't set the level. A part with no sounding window falls back to 1e-9, which is -90 dB,
  // instead of giving NaN.
  return 10 * Math.log10(windows[Math.floor(windows.length * 0.9)] ?? 1e-9);
}

/** Lays what sounds before the first and after the last bar back into the loop, as if it had always been running. */
function wrap(x: Sound, lead: number, length: number): Sound {
  const out = new Float64Array(length);
  // The double remainder keeps the index positive, since % keeps the sign in JavaScript. With lead
  // 3 and length 10, sample 0 goes to 7, sample 3 to 0 and sample 13 to 0 again. Samples are added
  // and not assigned, so a tail lies over what already sounds there. `lead` and `length` must be
  // whole numbers.
  for (let i = 0; i < x.length; i++) out[(((i - lead) % length) + length) % length] += x[i];
  return out;
}

/** Holds loud moments back, both sides alike; slow enough not to be heard working. */
function hold([l, r]: Stereo, over: number, ratio: number): Stereo {
  // The follower starts from silence, so the first moments are held back less than they would be
  // in a running loop. `render` gets round that by passing the piece twice and keeping the second
  // pass.
  let level = 0;
  const g = l.map((_, i) => {
    const p = l[i] ** 2 + r[i] ** 2;
    // Follows the summed power of both sides, with a time constant of 20 ms when it rises and 350
    // ms when it falls. One shared level gives one shared gain, so the stereo picture doesn't
    // shift when one side is louder.
    level += (p - level) * (p > level ? 1 / (0.02 * SR) : 1 / (0.35 * SR));
    const db = 10 * Math.log10(level + 1e-12) - over;
    // At ratio 2 half of the excess is taken away: 6 dB over the threshold gives -3 dB, a factor
    // of about 0.71. Below the threshold the gain is exactly 1. The 1e-12 above keeps the
    // logarithm finite in silence.
    return db > 0 ? 10 ** ((-db * (1 - 1 / ratio)) / 20) : 1;
  });
  return [l.map((v, i) => v * g[i]), r.map((v, i) => v * g[i])];
}

/** Keeps peaks under `top` without clipping: turns down a few milliseconds ahead. Runs round the loop. */
export function limit(sides: Sound[], top: number): Sound[] {
  // `w` is the reach in samples to either side. The sides must be equally long and have at least
  // `w` samples, because the wrapped indices below add `n` once and would go negative in a shorter
  // sound.
  const n = sides[0].length,
    w = 200;
  // The gain each moment needs, taken from the louder side so that both are turned down alike.
  // With `top` 0.5 and a peak of 0.8 it is 0.625; quieter moments get 1. The floor of 1e-9 avoids
  // a division by zero in silence.
  const need = sides[0].map((_, i) => Math.min(1, top / Math.max(1e-9, ...sides.map((x) => Math.abs(x[i])))));
  const low = new Float64Array(n).fill(1);
  // Spreads each needed gain to the 200 samples before and after it, keeping the lowest where
  // several overlap. Samples that need nothing are skipped, so the inner loop costs time only
  // around peaks.
  need.forEach((g, i) => {
    if (g < 1) for (let k = -w; k <= w; k++) low[(i + k + n) % n] = Math.min(low[(i + k + n) % n], g);
  });
  // Starts with the 400 values from -w to w - 1, one short of a full window; the first step below
  // adds the missing one. Negative places are taken from the end of the loop.
  let sum = 0;
  for (let k = -w; k < w; k++) sum += low[(k + n) % n];
  // A moving mean over 401 values turns the steps of `low` into ramps. It can't undo the limit:
  // within `w` of a sample, `low` is nowhere above what that sample needs, so neither is the mean.
  // Adding before and subtracting after keeps the window centred on `i`, and the wrapped indices
  // make the gain run on smoothly over the seam.
  const g = low.map((_, i) => {
    sum += low[(i + w) % n];
    const mean = sum / (2 * w + 1);
    sum -= low[(i - w + n) % n];
    return mean;
  });
  return sides.map((x) => x.map((v, i) => v * g[i]));
}

/** The whole piece as an endless loop of exactly `bars`: two passes are mixed, the second is kept. */
export function render(piece: Piece, only?: string): Stereo {
  // Beats times 60 / tempo give seconds: 40 bars of 4 at 60 make 160 s, and 48 bars at 112.5 make
  // 102.4 s. Rounding to whole samples matters, as this is both an array size and the modulus in
  // `wrap`.
  const length = Math.round((piece.bars * piece.beats * 60 * SR) / piece.tempo);
  // `dry` collects the parts as they are, `wet` the share of each that is sent into the echo. The
  // echo is made once from the sum, not part by part.
  const dry: Stereo = [new Float64Array(length), new Float64Array(length)];
  const wet: Stereo = [new Float64Array(length), new Float64Array(length)];
  for (const part of piece.parts) {
    if (only && part.name !== only) continue;
    // The filters run over the unfolded sound, lead and tail included, so their settling and
    // ringing are folded in with the rest. Filtering after `wrap` would start them cold at the
    // seam. Sample `LEAD * SR` becomes the start of bar 1.
    let [l, r] = play(part, piece).map((x) => {
      const [lo, hi] = part.band ?? [40, 12000];
      return wrap(filter(filter(x, 'high', lo), 'low', hi), LEAD * SR, length);
    }) as Stereo;
    // `level` is relative: first the measured strength is cancelled, then the part is set to
    // `level` - 20 dB. A part measured at -30 with level -6 gets +4 dB, a factor of about 1.58,
    // and lands at -26. Changing a patch or its notes therefore leaves the balance roughly alone.
    const g = 10 ** ((part.level - strength([l, r]) - 20) / 20);
    // Constant-power panning: the squares of the two factors add up to 2 at any `pan` from -1 to
    // 1. In the middle both are 1; at 0.22 they are about 0.81 and 1.16; at -1 the right side is
    // silent.
    const left = Math.cos(((part.pan + 1) * Math.PI) / 4) * Math.SQRT2,
      right = Math.sin(((part.pan + 1) * Math.PI) / 4) * Math.SQRT2;
    for (let i = 0; i < length; i++) {
      dry[0][i] += l[i] * g * left;
      dry[1][i] += r[i] * g * right;
      // The echo share is taken after level and panning, so `room` is a proportion of the part as
      // heard: turning a part down turns its echo down too.
      wet[0][i] += l[i] * g * left * part.room;
      wet[1][i] += r[i] * g * right * part.room;
    }
  }
  const sec = piece.tempo < 90 ? 3.4 : 1.6; // how long it echoes: a wide valley for the slow piece, an open field for the battle
  const both = dry.map((x, side) => {
    // Each side gets its own seed, 97 and 98 for the slow piece, so the two echoes differ and
    // sound wide. The convolution runs past the end of the piece; `wrap` with lead 0 lays that
    // tail over the beginning, where a repeat would have it.
    const echo = wrap(convolve(wet[side], space(random(piece.seed + 90 + side), { sec, dark: 3600 })), 0, length);
    let y = x.map((v, i) => v + echo[i]);
    // Compares the object itself, not its name, so a copy of the battle piece with changed fields
    // would go without this dip.
    if (piece === combat) {
      // softer around 2 kHz, where the effects of a battle are heard
      const band = filter(y, 'band', 2000, 0.6);
      y = y.map((v, i) => v - 0.45 * band[i]);
    }
    // Doubled for the sake of `hold`, whose gain depends on what came before. After one full pass
    // its level has settled, so the second pass begins in the state in which it ends and the gain
    // doesn't jump at the seam.
    const twice = new Float64Array(length * 2);
    twice.set(y);
    twice.set(y, length);
    return twice;
  }) as Stereo;
  // Throws the first pass away and returns `length` samples a side. The threshold of -14 dB
  // applies to the power of both sides together, and ratio 2 halves what goes over it.
  return hold(both, -14, 2).map((x) => x.slice(length)) as Stereo;
}

// ---------------------------------------------------------------- proofreading

const drummed = (p: Part) => p.touch === 'strike' && p.name !== 'bells';

/** Likely mistakes in a score. */
export function proof(piece: Piece): string[] {
  const found: string[] = [];
  // Drums are left out, bells stay in, as `drummed` excepts them by name. The part's name goes
  // with each note because the pair check below needs it.
  const all = piece.parts.filter((p) => !drummed(p)).flatMap((p) => parse(p, piece).map((n) => ({ ...n, part: p.name })));
  // Notes count beats from 0, the message counts bars and beats from 1: at 85.5 with 4 beats a bar
  // it reads "bar 22.2.5".
  const where = (n: Note) => `bar ${Math.floor(n.at / piece.beats) + 1}.${(n.at % piece.beats) + 1}`;
  for (const n of all) {
    const tones = piece
      .mode(Math.floor(n.at / piece.beats) + 1)
      .split(' ')
      .map((t) => midi(t + 4) % 12);
    // Compares pitch classes, so the octave doesn't matter; the 4 added to each name above just
    // makes it a full note that `midi` can read. A note held into a bar with another mode is
    // judged by its first bar alone.
    if (!tones.includes(n.pitch % 12)) found.push(`${where(n)} ${n.part}: ${n.pitch} is not in the mode`);
  }
  for (const a of all)
    for (const b of all) {
      // Comparing the names lets each pair through once and skips notes of the same part, so part
      // names must be unique within a piece. Notes that sound together for less than 0.4 beats are
      // passed over: one from 0 to 3 and one from 2.5 to 4 share 0.5 and are checked.
      if (a.part >= b.part || Math.min(a.at + a.len, b.at + b.len) - Math.max(a.at, b.at) < 0.4) continue;
      const d = Math.abs(a.pitch - b.pitch);
      // Distances are in semitones: seconds and ninths of 1 and 13, the major seventh and the
      // tritone. The message points to the later of the two notes, where the clash begins.
      if (d === 1 || d === 13 || d === 11 || d === 6)
        found.push(`${where(a.at > b.at ? a : b)} ${a.part}/${b.part}: harsh interval of ${d}`);
      // A whole tone is reported only if the later note enters on a beat and both last at least
      // one beat; passing notes are let through.
      if (d === 2 && Math.max(a.at, b.at) % 1 === 0 && Math.min(a.len, b.len) >= 1)
        found.push(`${where(a.at > b.at ? a : b)} ${a.part}/${b.part}: rubbing second`);
    }
  for (const p of piece.parts) {
    const notes = parse(p, piece);
    // Writes each bar as text of start, length and pitch, so equal bars become equal strings.
    // Loudness isn't in it: the same figure played softer still counts as a repeat.
    const bars = Array.from({ length: piece.bars }, (_, b) =>
      notes
        .filter((n) => Math.floor(n.at / piece.beats) === b)
        .map((n) => `${n.at - b * piece.beats}:${n.len}:${n.pitch}`)
        .join(' '),
    );
    let row = 1,
      most = 1;
    bars.forEach((b, i) => {
      // An empty bar is an empty string and resets the count, so long rests aren't reported. Four
      // equal bars in a row give 4 and are reported, three are not.
      row = b && b === bars[i - 1] ? row + 1 : 1;
      most = Math.max(most, row);
    });
    if (most > 3) found.push(`${p.name}: the same bar ${most} times in a row`);
    // Of notes that start together the first is kept, so this is the lowest voice as long as
    // chords are written from the bottom up, as in D3+A3.
    const line = notes.filter((n, i) => !i || n.at > notes[i - 1].at); // lowest voice
    if (p.touch === 'blow' || p.touch === 'bow')
      for (let i = 1; i < line.length; i++) {
        const leap = Math.abs(line[i].pitch - line[i - 1].pitch);
        // Wider than an octave counts only if the next note follows within a tenth of a beat;
        // after a longer rest the player has time to move.
        if (leap > 12 && line[i].at - line[i - 1].at - line[i - 1].len < 0.1)
          found.push(`${where(line[i])} ${p.name}: leap of ${leap}`);
      }
  }
  return found;
}

/** The score as a piano roll: time to the right, pitch upwards, one colour a part, drums at the bottom. */
export function roll(piece: Piece, file: string): void {
  // `low` and `high` are the pitches at the bottom and top of the pitched area. A note beyond them
  // is drawn outside it, so widen them if a score goes further.
  const w = 1560,
    h = 620,
    low = 34,
    high = 88;
  const p = picture(w, h);
  const x = (beat: number) => (beat / (piece.bars * piece.beats)) * w;
  // Taken by the part's place in the piece. The battle uses all nine, so a tenth part needs a
  // tenth colour, or `colours[k].map` throws.
  const colours = [
    [120, 220, 255],
    [255, 190, 80],
    [200, 140, 60],
    [255, 110, 110],
    [120, 130, 190],
    [240, 240, 140],
    [150, 220, 130],
    [220, 120, 230],
    [180, 180, 180],
  ];
  // Bar lines are dotted: every fourth, from the first on, has a dot each 2 pixels and the others
  // one each 6, which shows the four-bar phrases.
  for (let b = 0; b < piece.bars; b++) for (let y = 0; y < h; y += b % 4 ? 6 : 2) dot(p, x(b * piece.beats), y, [70, 70, 80]);
  const drums = piece.parts.filter(drummed);
  piece.parts.forEach((part, k) => {
    for (const n of parse(part, piece)) {
      // Pitch 88 lies at 0 and pitch 34 at 540, with 61 halfway at 270. Drums ignore pitch and get
      // a row each below that: 608 for the first, then 592, 576 and 560.
      const y = drummed(part) ? h - 12 - drums.indexOf(part) * 16 : (1 - (n.pitch - low) / (high - low)) * (h - 80);
      // A drum hit is a fixed 3 pixels, as its written length says little. Other notes end one
      // pixel early, so repeated ones stay apart, but never shrink below 3.
      const len = drummed(part) ? 3 : Math.max(3, x(n.len) - 1);
      // Brightness shows how hard a note is played: force 112 gives the full colour, 56 about 0.73
      // of it, and even the softest keeps 0.45 so that it stays visible.
      for (let i = 0; i < len; i++)
        for (let j = 0; j < 7; j++)
          dot(
            p,
            x(n.at) + i,
            y + j,
            colours[k].map((c) => c * (0.45 + (0.55 * n.force) / 112)),
          );
    }
  });
  // The names stand five to a row, 170 pixels apart. They are passed in the order of the parts,
  // the same order that picks the colours; the title goes to the top right.
  save(
    p,
    file,
    piece.parts
      .map((part, k): [number, number, string] => [8 + (k % 5) * 170, 4 + Math.floor(k / 5) * 18, part.name])
      .concat([[w - 260, 4, `${piece.name}, ${piece.bars} bars`]]),
  );
}
