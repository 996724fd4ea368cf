// The 35 effects. Each is layered from what happens: the first touch, the bodies that ring, what is left in the air.
// `want` says what such a sound measures like; build.ts compares (see measure.ts for the words).
import {
  type Curve,
  type Layer,
  type Random,
  type Sound,
  SR,
  add,
  bar,
  between,
  blade,
  body,
  decay,
  filter,
  finish,
  gain,
  glide,
  gong,
  grains,
  horn,
  line,
  mix,
  noise,
  plate,
  press,
  pushes,
  random,
  ring,
  room,
  shape,
  silence,
  strike,
  swish,
  tone,
  unit,
  voice,
  wander,
} from './synth';
import type { Want } from './measure';

/**
 * One entry of the table below: how a sound is made and what the finished file must measure like.
 * build.ts measures after encoding, so the ranges have to leave room for what the MP3 changes.
 */
export interface Effect {
  readonly about: string;
  /**
   * Chance must come from r alone. makeEffect seeds it from the name, so an effect comes out the
   * same on the next run; Math.random would break that.
   */
  readonly make: (r: Random) => Sound;
  /**
   * Most measures take a lowest and a highest value, while sec is a single number. build.ts adds
   * top and lead itself, so they do not belong here.
   */
  readonly want: Want;
  /** dB by which it is softer than a blow: what repeats or only leads up to something. The game's limiter leaves about a third of it. */
  readonly under?: number;
}

// ---------------------------------------------------------------- parts that several effects share

/** Weight meeting ground or body: a low note that sinks, and a dull middle that small loudspeakers can carry. */
const thud = (r: Random, low: number, t60: number, drop = 2, middle = 1): Sound =>
  mix(
    [
      0,
      0.8,
      shape(
        tone(t60 * 0.9, glide([0, low * drop], [0.025, low * 1.25], [0.12, low]), -14),
        (t) => Math.min(1, t / 0.002) * decay(t60)(t),
      ),
    ],
    [
      0,
      0.75 * middle,
      unit(
        ring(
          mix([0, 1, strike(1.6)], [0, 0.02, shape(noise(0.03, r), decay(0.03))]),
          body(
            r,
            [1, 1.42, 1.93, 2.5, 3.3, 4.2, 5.6, 7.4].map((k) => k * Math.max(150, low * 2.3)),
            { q: 7, hold: t60 * 0.7, tilt: -1.5, spread: 0.05 },
          ),
          t60,
        ),
      ),
    ],
  );

/** A short burst of noise in a band: slap, crunch, click. */
const slap = (r: Random, f: number, t60: number, q = 0.8): Sound =>
  unit(
    filter(
      shape(noise(t60 * 0.9, r), (t) => Math.min(1, t / 0.0008) * decay(t60)(t)),
      'band',
      f,
      q,
    ),
  );

/** The very first touch of hard things: a few milliseconds without pitch. */
const click = (r: Random, ms = 5, f = 3000): Sound => unit(filter(shape(noise(ms / 500, r), decay(ms / 1000)), 'high', f));

/** Small iron plates on laces: each rings briefly, none together. */
function plates(r: Random, o: { count: number; sec: number; low?: number; hold?: number; late?: number }): Sound {
  // A plate may be struck as late as o.sec and then rings for 0.25 s, so the extra 0.3 s holds its
  // end.
  const out = silence(o.sec + 0.3);
  for (let i = 0; i < o.count; i++) {
    // A plate draws its own pitch, between 0.8 and 1.7 times low: 1520 to 3230 with the default.
    // Without this spread the plates would merge into one bell.
    const low = (o.low ?? 1900) * between(r, 0.8, 1.7);
    const modes = body(r, plate(low, between(r, 1.2, 1.7), 12), {
      q: 500,
      hold: (o.hold ?? 0.07) * between(r, 0.6, 1.4),
      tilt: -2.5,
    });
    // Two strikes for one plate, the second 4 to 12 ms later at half strength, so it rattles
    // instead of ringing cleanly.
    const hit = ring(mix([0, 1, strike(0.12)], [between(r, 0.004, 0.012), 0.5, strike(0.15)]), modes, 0.25);
    // The first plate sits at 0, so the sound begins without a gap. For the others the power
    // crowds the hits towards the start: a draw of 0.5 lands at 0.33 of o.sec with 1.6, but at
    // 0.47 with late 1.1.
    const t = i === 0 ? 0 : o.sec * r() ** (o.late ?? 1.6);
    // The level falls by chance and with time. A plate at the very end gets between 10 ** -0.5 and
    // 10 ** -1.3, about 0.32 to 0.05.
    add(out, unit(hit), Math.round(t * SR), 10 ** (-between(r, 0, 0.8) - (0.5 * t) / o.sec));
  }
  return out;
}

/** Two blades: they touch, chatter, and slide; both ring, damped by the hands. */
function clash(r: Random, o: { low: number; hold: number; chatter?: number; slide?: number; sec: number }): Sound {
  // Gathers whatever excites the blades. The finished push drives both of them, so they answer to
  // the same contacts.
  const touch: Layer[] = [[0, 1, strike(0.09)]];
  let t = 0;
  // t runs on, so a contact follows the one before by 2 to 11 ms. The default four weaken from
  // 0.75 through 0.54 and 0.39 to 0.28, and t is left at the last one, where the slide begins.
  for (let k = 0; k < (o.chatter ?? 4); k++)
    touch.push([(t += between(r, 0.002, 0.011)), 0.75 * 0.72 ** k, strike(between(r, 0.08, 0.2))]);
  if (o.slide) {
    // The half sine starts and ends at zero within o.slide, so the rub sets in and stops without a
    // click.
    const rub = shape(noise(o.slide, r), (u) => 0.02 * Math.sin((Math.PI * u) / o.slide!) * (1 + wander(r, 60)(u)));
    touch.push([t, 1, filter(rub, 'high', 1500)]);
  }
  const push = mix(...touch);
  const one = body(r, blade(o.low), { q: 2600, hold: o.hold, tilt: 0.8, twins: true });
  // The second blade lies 1.31 times higher and holds 0.7 as long: 1310 beside 1000. Two equal
  // blades would be heard as one.
  const two = body(r, blade(o.low * 1.31), { q: 2600, hold: o.hold * 0.7, tilt: 0.4, twins: true });
  return mix([0, 1, unit(ring(push, one, o.sec))], [0, 0.75, unit(ring(push, two, o.sec))], [0, 0.55, click(r, 6, 2500)]);
}

/** Wood struck: few modes, the high ones gone at once. */
function knock(r: Random, o: { low: number; q?: number; hold?: number; flat?: number; ms?: number; sec?: number }): Sound {
  // A value for flat switches from the modes of a bar to those of a plate. The shields of
  // sfx_shieldwall_impact_01 use it, the spear shafts do not; 0 counts as not given.
  const freqs = o.flat ? plate(o.low, o.flat, 16) : bar(o.low);
  return unit(
    ring(strike(o.ms ?? 0.6), body(r, freqs, { q: o.q ?? 35, hold: o.hold ?? 0.2, tilt: -2, spread: 0.03 }), o.sec ?? 0.4),
  );
}

/** Cloth or leather moved by hand: strokes of many small frictions. */
const cloth = (r: Random, sec: number, level: Curve, f: [number, number] = [700, 5200], rate = 900): Sound =>
  unit(grains(sec, r, { rate, f, ms: [3, 14], level, q: 0.7 }));

/** A step in armour, 0.2 s: heel, grit, toe, and the plates that follow the body. */
function step(
  r: Random,
  o: { low?: number; iron?: number; count?: number; toe?: number; grit?: number; pitch?: number } = {},
): Sound {
  // The toe follows the heel by 55 to 80 ms, drawn anew for a step unless o.toe fixes it. Both toe
  // layers share the value, so they stay together.
  const toe = o.toe ?? between(r, 0.055, 0.08);
  // iron scales only the plates and grit only the two layers of grains, so armour and ground can
  // be changed without touching the weight of the heel. With iron 0.5 the plates go from 0.62 to
  // 0.31.
  return mix(
    [0, 0.85, thud(r, o.low ?? 78, 0.11)],
    [0, 0.55, slap(r, 420, 0.05)],
    [0.001, 0.3 * (o.grit ?? 1), unit(grains(0.07, r, { rate: 900, f: [1400, 5500], ms: [1, 4], level: decay(0.09) }))],
    [0.004, 0.62 * (o.iron ?? 1), unit(plates(r, { count: o.count ?? 9, sec: 0.13, low: o.pitch ?? 1900, hold: 0.085 }))],
    [toe, 0.38, slap(r, 650, 0.04)],
    [toe, 0.16 * (o.grit ?? 1), unit(grains(0.05, r, { rate: 700, f: [1800, 6000], ms: [1, 4], level: decay(0.07) }))],
  );
}

/** Bowstring let go: it slaps its rest, hums for a moment, and the limbs knock. */
function twang(r: Random, o: { pitch: number; t60: number; wood: number }): Sound {
  // The string starts 12 percent sharp and settles within 50 ms: a pitch of 128 begins at about
  // 143. The envelope rises over 1 ms so that the start is fast but not a jump.
  const string = shape(
    tone(0.35, glide([0, o.pitch * 1.12], [0.05, o.pitch]), (t) => -5 - 90 * t, 5000),
    (t) => Math.min(1, t / 0.001) * decay(o.t60)(t),
  );
  // The wood answers 2 ms after the string, so string and click are heard as the cause.
  return mix(
    [0, 0.6, unit(string)],
    [0.002, 0.9, knock(r, { low: o.wood, q: 22, hold: 0.12 })],
    [0, 0.5, click(r, 7, 1200)],
    [0.001, 0.5, slap(r, 900, 0.035)],
  );
}

/** Something flies off: the sound sinks and fades as it leaves. */
const leaving = (
  r: Random,
  sec: number,
  from: number,
  to: number,
  o: { thick?: number; flutter?: number; q?: number } = {},
): Sound => {
  // 0 means no flutter and leaves the level steady.
  const beat = o.flutter ?? 0;
  const air = swish(sec, r, {
    speed: glide([0, from], [0.04, from], [sec, to]),
    thick: o.thick ?? 0.006,
    q: o.q ?? 2.2,
    parts: 3,
  });
  // The rise over 15 ms softens the start. Flutter swings the level between full and half, beat
  // times a second; 6.283 is a full turn in radians.
  return unit(shape(air, (t) => Math.min(1, t / 0.015) * (1 - 0.5 * (beat ? 0.5 + 0.5 * Math.sin(6.283 * beat * t) : 0))));
};

/** Rope under load: fibres stick and slip; the note rises with the pull. */
function creak(r: Random, sec: number, o: { rate: Curve; low: number; level: Curve; q?: number }): Sound {
  // The pull is heard in the rate of these pushes. The modes they excite stay where they are for
  // the whole creak.
  const source = pushes(sec, r, o.rate, 0.45, 0.5, o.level);
  // The factors are not whole multiples, so the result sounds like wood or rope and not like a
  // tuned string. With low 420 the first three modes lie at 420, 617 and 895.
  const modes = body(
    r,
    [1, 1.47, 2.13, 2.9, 4.2, 5.6, 7.7].map((k) => k * o.low),
    { q: o.q ?? 9, hold: 0.05, tilt: -1.5 },
  );
  // Gives the modes 0.05 s to ring on after the last push.
  return unit(ring(source, modes, sec + 0.05));
}

// ---------------------------------------------------------------- the effects

const footstep = (about: string, o: Parameters<typeof step>[1]): Effect => ({
  about,
  under: 23,
  // The length given to finish is the one that want.sec asks for. The entries below keep the same
  // pairing, so the two numbers have to be changed together.
  make: (r) => finish(press(step(r, o), 1.3), 0.2),
  want: { sec: 0.2, attack: [0, 20], fade: [40, 170], bright: [500, 3200], low: [0.15, 0.9] },
});

/**
 * The key is the file name in the sfx folder and also the source of the seed, so renaming an entry
 * changes its random details along with its file. Nothing is computed here until make is called.
 */
export const effects: Record<string, Effect> = {
  sfx_footstep_metal_01: footstep('armoured step, firm', {}),
  sfx_footstep_metal_02: footstep('armoured step, higher plates', { low: 86, pitch: 2300, count: 8 }),
  sfx_footstep_metal_03: footstep('armoured step, heavier', { low: 68, pitch: 1600, count: 12, iron: 0.8 }),
  sfx_footstep_metal_04: footstep('armoured step, gritty', { low: 82, grit: 1.7, iron: 0.7, count: 7 }),

  sfx_attack_melee: {
    about: 'blade swung hard, over when the blow lands 30 to 45 ms later',
    under: 14,
    make: (r) => {
      // The speed peaks after 25 ms and is already falling at 50 ms, so the swing is past its
      // height when the blow is heard.
      const air = swish(0.2, r, { speed: line([0, 30], [0.025, 46], [0.05, 34], [0.2, 5]), thick: 0.0065, q: 1.7 });
      // The air itself excites the steel, so the blade swells and fades with the swing instead of
      // sounding like a separate hit.
      const steel = ring(gain(air, 0.02), body(r, blade(1500), { q: 900, hold: 0.12 }), 0.2);
      return finish(mix([0, 1, unit(air)], [0, 0.12, unit(steel)]), 0.2);
    },
    want: { sec: 0.2, attack: [5, 45], fade: [20, 120], bright: [700, 3000], flat: [0.02, 1] },
  },
  sfx_attack_hit: {
    about: 'dull blow on a body',
    // The slaps between 480 and 1100 carry the blow and the thud stays at 0.3, so that little is
    // lost on a phone: the target allows 2 dB. The low pass stands outside press and so also dulls
    // whatever press adds.
    make: (r) =>
      finish(
        filter(
          press(
            mix(
              [0, 0.3, thud(r, 88, 0.16, 2.2, 1.6)],
              [0, 1, slap(r, 620, 0.16)],
              [0.001, 0.7, slap(r, 1100, 0.09)],
              [0.006, 0.25, cloth(r, 0.16, decay(0.18), [450, 2200])],
              [0.05, 0.4, slap(r, 480, 0.12)],
            ),
            3,
          ),
          'low',
          3200,
        ),
        0.32,
      ),
    want: { sec: 0.32, attack: [0, 25], fade: [50, 200], bright: [450, 1700], phone: [0, 2] },
  },
  sfx_attack_miss: {
    about: 'swing that meets only air',
    under: 13,
    // The speed peaks at 34 after 60 ms, lower and later than the 46 after 25 ms in
    // sfx_attack_melee. The range for attack is later and wider to match.
    make: (r) => finish(swish(0.3, r, { speed: line([0, 18], [0.06, 34], [0.11, 29], [0.3, 5]), thick: 0.0095, q: 1.2 }), 0.3),
    want: { sec: 0.3, attack: [20, 120], fade: [60, 230], bright: [350, 1500], flat: [0.02, 1] },
  },
  sfx_attack_critical: {
    about: 'sharp accent of steel over a deep hit',
    // Steel and thud start together: the clash gives the sharp edge, the thud at 58 the share of
    // low sound that the target asks for. room stands outside press, so the echo is not squeezed
    // along with the blow.
    make: (r) =>
      finish(
        room(
          press(
            mix(
              [0, 1.1, clash(r, { low: 1250, hold: 0.9, chatter: 3, slide: 0.07, sec: 1 })],
              [0, 0.85, thud(r, 58, 0.35, 2.8, 1.3)],
              [0, 0.7, slap(r, 380, 0.1)],
              [0, 0.6, click(r, 12, 1500)],
              [0.02, 0.22, unit(plates(r, { count: 9, sec: 0.2 }))],
            ),
            2.2,
          ),
          r,
          { sec: 0.5, wet: 0.14 },
        ),
        0.85,
        0.4,
      ),
    want: { sec: 0.85, attack: [0, 15], fade: [120, 600], bright: [500, 4500], low: [0.1, 0.8] },
  },
  sfx_armor_break: {
    about: 'armour plates burst and scatter',
    // Two groups of plates make burst and scatter: 16 within 0.1 s, then 30 over 0.62 s from 0.05
    // s on. The second uses late 1.1 to spread its hits out, as the target wants at least 5 of
    // them heard apart.
    make: (r) =>
      finish(
        room(
          press(
            mix(
              [0, 0.7, thud(r, 80, 0.15, 2.5)],
              [0, 0.8, slap(r, 1500, 0.06)],
              [0, 0.55, click(r, 10, 2000)],
              [0.002, 1, unit(plates(r, { count: 16, sec: 0.1, low: 1300, hold: 0.16 }))],
              [0.05, 0.75, unit(plates(r, { count: 30, sec: 0.62, low: 2000, hold: 0.11, late: 1.1 }))],
              [0.01, 0.25, unit(grains(0.25, r, { rate: 400, f: [900, 4000], ms: [2, 7], level: decay(0.3) }))],
            ),
            1.7,
          ),
          r,
          { sec: 0.35, wet: 0.1 },
        ),
        0.9,
        0.35,
      ),
    want: { sec: 0.9, attack: [0, 20], fade: [120, 700], bright: [1500, 5500], hits: [5, 60] },
  },
  sfx_heavy_finish: {
    about: 'last heavy blow',
    // The thud enters at only 0.32, but its middle of 2.2 puts the dull part at 1.65 against 0.8
    // for the deep note. That way the weight is still there on a phone, where 3 dB may be lost.
    make: (r) =>
      finish(
        room(
          press(
            mix(
              [0, 0.32, thud(r, 66, 0.4, 3, 2.2)],
              [0, 1.1, slap(r, 560, 0.3)],
              [0, 0.9, slap(r, 1100, 0.16)],
              [0, 0.4, clash(r, { low: 820, hold: 0.35, chatter: 2, sec: 0.6 })],
              [0.03, 0.25, unit(grains(0.18, r, { rate: 300, f: [500, 2600], ms: [3, 9], level: decay(0.25) }))],
              [0.09, 0.4, slap(r, 420, 0.16)],
            ),
            4,
          ),
          r,
          { sec: 0.8, wet: 0.14, dark: 3000 },
        ),
        1.1,
        0.45,
      ),
    want: { sec: 1.1, attack: [0, 30], fade: [150, 700], bright: [400, 2400], phone: [0, 3] },
  },
  sfx_metal_hit_1: {
    about: 'blade on armour, bright',
    // Blades, one large plate, weight, and small plates that rattle 12 ms later. The large plate
    // holds 0.22 against the 0.07 of the small ones, so it gives the hit its body.
    make: (r) =>
      finish(
        press(
          mix(
            [0, 0.9, clash(r, { low: 1350, hold: 0.6, chatter: 2, sec: 0.6 })],
            [0, 0.5, unit(ring(strike(0.15), body(r, plate(620, 1.5, 20), { q: 900, hold: 0.22, tilt: -1 }), 0.4))],
            [0, 0.45, thud(r, 105, 0.08)],
            [0.012, 0.2, unit(plates(r, { count: 7, sec: 0.14 }))],
          ),
          1.6,
        ),
        0.5,
        0.35,
      ),
    want: { sec: 0.5, attack: [0, 12], fade: [40, 350], bright: [1800, 6500], peaks: [6, 200] },
  },
  sfx_metal_hit_2: {
    about: 'blade on armour, deeper',
    // The recipe of sfx_metal_hit_1 set lower: blades from 980 instead of 1350, the large plate
    // from 410 instead of 620, the thud from 90 instead of 105. The range for bright moves down
    // with them.
    make: (r) =>
      finish(
        press(
          mix(
            [0, 0.75, clash(r, { low: 980, hold: 0.5, chatter: 3, sec: 0.6 })],
            [0, 0.7, unit(ring(strike(0.2), body(r, plate(410, 1.3, 22), { q: 900, hold: 0.26, tilt: -1 }), 0.4))],
            [0, 0.5, thud(r, 90, 0.09)],
            [0.015, 0.18, unit(plates(r, { count: 6, sec: 0.16, low: 1600 }))],
          ),
          1.6,
        ),
        0.5,
        0.35,
      ),
    want: { sec: 0.5, attack: [0, 12], fade: [40, 350], bright: [1200, 5000], peaks: [6, 200] },
  },
  sfx_intercept_miss: {
    about: 'parry too late: a quick thin swish',
    under: 16,
    // Faster and thinner than sfx_attack_miss, with a speed of 46 against 34 and thick 0.005
    // against 0.0095, so the expected brightness lies higher. The swish is made 10 ms longer than
    // the final cut.
    make: (r) =>
      finish(swish(0.26, r, { speed: line([0, 18], [0.06, 46], [0.1, 38], [0.25, 7]), thick: 0.005, q: 1.8, parts: 3 }), 0.25),
    want: { sec: 0.25, attack: [20, 110], fade: [40, 160], bright: [900, 3600], flat: [0.02, 1] },
  },
  sfx_intercept_hit: {
    about: 'parry: light steel, then the blade slides off',
    under: 10,
    // Three contacts put the start of the slide 6 to 33 ms after the first touch, and it lasts
    // 0.16 s. The thud is kept short and quiet, so the parry stays lighter than a hit.
    make: (r) =>
      finish(
        press(
          mix([0, 1, clash(r, { low: 1700, hold: 0.5, chatter: 3, slide: 0.16, sec: 0.6 })], [0, 0.25, thud(r, 130, 0.05)]),
          1.4,
        ),
        0.5,
        0.4,
      ),
    want: { sec: 0.5, attack: [0, 40], fade: [50, 400], bright: [2500, 7500], peaks: [6, 200] },
  },
  sfx_morale_break: {
    about: 'a gasp, and the weapon drops',
    make: (r) => {
      // Breath begins at 3.5, against 0.25 in the shout of sfx_morale_flee, so that air outweighs
      // voice. The pitch climbs until 0.12 s and then sinks.
      const gasp = voice(0.3, r, {
        pitch: glide([0, 210], [0.12, 330], [0.3, 260]),
        effort: -13,
        breath: line([0, 3.5], [0.16, 3], [0.3, 1]),
        rough: 0.3,
        formants: [
          [line([0, 500], [0.15, 760]), 150],
          [line([0, 1500], [0.15, 1350]), 180],
          [2600, 250],
          [3600, 350],
        ],
        level: line([0, 0.5], [0.03, 0.7], [0.17, 1], [0.3, 0]),
      });
      const drop: Layer[] = [];
      // Time and strength of the bounces. The gaps shrink from 0.13 over 0.08 and 0.055 to 0.035 s
      // while the level falls to 0.16, as with a thing that comes to rest. Times count from the
      // drop, which the mix below places at 0.3 s, when the gasp ends.
      for (const [t, g] of [
        [0, 1],
        [0.13, 0.62],
        [0.21, 0.4],
        [0.265, 0.25],
        [0.3, 0.16],
      ]) {
        // The pitch of the wood is drawn again at each bounce, so the five do not sound like
        // copies. The steel follows 4 ms later.
        drop.push([t, 0.8 * g, knock(r, { low: between(r, 260, 340), q: 28, hold: 0.14 })]);
        drop.push([t + 0.004, 0.65 * g, clash(r, { low: 1500, hold: 0.16, chatter: 2, sec: 0.35 })]);
        drop.push([t, 0.4 * g, slap(r, 300, 0.05)]);
      }
      return finish(room(mix([0, 0.8, unit(gasp)], [0.3, 0.85, unit(mix(...drop))]), r, { sec: 0.35, wet: 0.1 }), 0.95);
    },
    want: { sec: 0.95, attack: [60, 420], fade: [80, 500], bright: [700, 4500], hits: [3, 12] },
  },
  sfx_morale_flee: {
    about: 'a panicked shout, and feet that run',
    make: (r) => {
      // k changes the pitch but not the formants, so cry(0.87) is a deeper voice shouting the same
      // sound. The mix below sets it 60 ms behind the first, at 0.4.
      const cry = (k: number) =>
        voice(0.62, r, {
          pitch: glide([0, 250 * k], [0.07, 390 * k], [0.3, 430 * k], [0.62, 270 * k]),
          effort: line([0, -7], [0.08, -3.5], [0.62, -8]),
          breath: 0.25,
          rough: line([0, 0.25], [0.3, 0.5], [0.6, 0.8]),
          formants: [
            [line([0, 650], [0.1, 900], [0.62, 720]), 120],
            [line([0, 1150], [0.12, 1450], [0.62, 1250]), 150],
            [2800, 220],
            [3700, 300],
            [4800, 420],
          ],
          level: line([0, 0.2], [0.035, 1], [0.38, 0.85], [0.62, 0]),
        });
      // Steps come about 0.16 s apart while their level falls from 0.5 to 0.23, so the runner
      // moves away.
      const run = mix(...[0.3, 0.47, 0.63, 0.79].map((t, i): Layer => [t, 0.5 - i * 0.09, unit(step(r, { count: 5 }))]));
      return finish(
        room(mix([0, 1, unit(cry(1))], [0.06, 0.4, unit(cry(0.87))], [0, 0.55, run]), r, { sec: 0.5, wet: 0.16, dark: 3000 }),
        1.0,
        0.3,
      );
    },
    want: { sec: 1.0, attack: [15, 350], fade: [150, 700], bright: [600, 2600], pitch: [250, 480] },
  },
  sfx_retreat: {
    about: 'one stroke of a hand gong, and running feet: an order to all, or one man who flees',
    under: 12,
    make: (r) => {
      const stroke = unit(gong(0.9, r, { low: 330, t60: 1.1, bloom: 0.02, sag: 0.012 }));
      // The gaps shrink from 0.16 to 0.13 s and the level falls from 0.4 to 0.16: the runner gets
      // faster and further off. The gong at 0 stays in front.
      const feet = [0.16, 0.32, 0.47, 0.61, 0.74].map((t, i): Layer => [
        t,
        0.4 - 0.06 * i,
        unit(step(r, { count: 5, iron: 0.5 })),
      ]);
      return finish(room(mix([0, 1, stroke], [0, 0.25, thud(r, 120, 0.08)], ...feet), r, { sec: 0.5, wet: 0.1 }), 0.9, 0.4);
    },
    want: { sec: 0.9, attack: [0, 200], fade: [200, 800], bright: [500, 3200], peaks: [5, 400] },
  },
  wolf_hit_bite_growl_050: {
    about: 'struck wolf: it yelps, then growls',
    make: (r) => {
      // The pitch leaps from 620 to 1150 in 45 ms and then drops. The two lowest formants open and
      // close with it, like a mouth.
      const yelp = voice(0.2, r, {
        pitch: glide([0, 620], [0.045, 1150], [0.1, 980], [0.2, 480]),
        effort: -5,
        breath: 0.15,
        rough: line([0, 0.1], [0.2, 0.5]),
        formants: [
          [line([0, 800], [0.05, 1250], [0.2, 700]), 170],
          [line([0, 1900], [0.05, 2300], [0.2, 1700]), 230],
          [3700, 350],
          [5200, 500],
        ],
        level: line([0, 0.3], [0.02, 1], [0.11, 0.8], [0.2, 0]),
      });
      const flap = wander(r, 26);
      const growl = voice(0.72, r, {
        pitch: glide([0, 92], [0.2, 118], [0.72, 78]),
        effort: -4.5,
        breath: 0.55,
        rough: 0.95,
        formants: [
          [line([0, 420], [0.25, 560], [0.72, 380]), 130],
          [1150, 190],
          [2300, 260],
          [3500, 380],
        ],
        // Flap makes the growl flutter on top of its slow swell: at flap 0 the level is 0.72 of
        // the curve, at flap 1 all of it.
        level: (t) => line([0, 0], [0.07, 0.9], [0.3, 1], [0.72, 0])(t) * (0.72 + 0.28 * flap(t)),
      });
      // The growl enters at 0.19 s, just before the yelp ends at 0.2, so there is no gap between
      // them. It lasts until 0.91 s and so fits into 0.92.
      return finish(
        mix([0, 0.95, unit(yelp)], [0, 0.5, thud(r, 85, 0.1)], [0, 0.3, slap(r, 500, 0.05)], [0.19, 0.8, press(growl, 1.6)]),
        0.92,
      );
    },
    want: { sec: 0.92, attack: [10, 500], fade: [60, 800], bright: [400, 2600] },
  },
  sfx_crossbow_reload_belt_handle_02: {
    about: 'crossbow drawn with the belt: leather, string and wood strain, the bronze catch snaps',
    under: 12,
    // Two creaks with rising rate build the strain, and five clicks climb from 700 to 860 in pitch
    // and from 0.34 to 0.54 in level. The catch at 0.7 s must remain the strongest moment, as the
    // target wants the attack between 500 and 800 ms.
    make: (r) =>
      finish(
        mix(
          [0, 0.35, cloth(r, 0.2, line([0, 0.6], [0.05, 1], [0.2, 0]), [500, 3200])],
          [0.05, 0.5, creak(r, 0.6, { rate: glide([0, 34], [0.6, 95]), low: 420, level: line([0, 0.3], [0.5, 1], [0.6, 0.6]) })],
          [0.1, 0.28, creak(r, 0.52, { rate: glide([0, 60], [0.52, 150]), low: 900, level: line([0, 0.2], [0.52, 1]) })],
          ...[0.12, 0.25, 0.37, 0.48, 0.58].map((t, i): Layer => [
            t,
            0.34 + 0.05 * i,
            mix([0, 0.8, knock(r, { low: 700 + 40 * i, q: 18, hold: 0.05 })], [0, 0.4, click(r, 3, 2500)]),
          ]),
          [
            0.7,
            1,
            mix(
              [0, 0.8, knock(r, { low: 380, q: 25, hold: 0.1 })],
              [0, 0.5, click(r, 5, 2000)],
              [0.001, 0.55, unit(ring(strike(0.12), body(r, plate(2300, 1.4, 10), { q: 900, hold: 0.1 }), 0.25))],
              [0.035, 0.4, knock(r, { low: 620, q: 22, hold: 0.07 })],
            ),
          ],
        ),
        0.95,
      ),
    want: { sec: 0.95, attack: [500, 800], fade: [15, 200], bright: [700, 3500], hits: [4, 20] },
  },
  sfx_shieldwall_impact_01: {
    about: 'shields close to a wall',
    make: (r) => {
      // Four shields arrive within 85 ms, at widening gaps of 18, 27 and 40 ms and falling
      // strength. Each draws its own pitch; with one pitch they would sound like a single board
      // struck again.
      const hits = [0, 0.018, 0.045, 0.085].map((t, i): Layer => [
        t,
        [1, 0.8, 0.65, 0.5][i],
        mix(
          [0, 0.7, knock(r, { low: between(r, 165, 230), flat: 1.5, q: 22, hold: 0.16, ms: 1.2 })],
          [0, 0.3, thud(r, between(r, 80, 100), 0.12)],
          [0, 0.8, slap(r, 700, 0.07)],
          [0.003, 0.22, unit(plates(r, { count: 4, sec: 0.05, low: 1500, hold: 0.09 }))],
        ),
      ]);
      // The hits are mixed before press, so they are squeezed together into one impact.
      return finish(room(press(mix(...hits), 1.8), r, { sec: 0.45, wet: 0.14, dark: 2600 }), 0.65, 0.4);
    },
    want: { sec: 0.65, attack: [0, 110], fade: [80, 350], bright: [250, 1800], phone: [0, 4] },
  },
  sfx_spearwall_wood_hit_02: {
    about: 'spear shafts strike wood',
    make: (r) => {
      // The third shaft is a little stronger than the second, which keeps the row from fading
      // evenly like an echo. q 45 and hold 0.22 let the shafts ring longer than the shields, which
      // have 22 and 0.16.
      const hits = [0, 0.014, 0.031, 0.058, 0.09].map((t, i): Layer => [
        t,
        [1, 0.75, 0.8, 0.55, 0.4][i],
        mix(
          [0, 1, knock(r, { low: between(r, 210, 330), q: 45, hold: 0.22 })],
          [0, 0.3, click(r, 4, 1500)],
          [0, 0.3, slap(r, 500, 0.03)],
        ),
      ]);
      return finish(room(press(mix(...hits), 1.5), r, { sec: 0.35, wet: 0.1, dark: 3000 }), 0.5, 0.35);
    },
    want: { sec: 0.5, attack: [0, 40], fade: [40, 250], bright: [300, 2000] },
  },
  sfx_riposte_sword_clash_01: {
    about: 'parried and answered: two clashes',
    // The swish starts at 0.1 s and is fastest at 0.18, so it leads into the second clash at 0.2.
    // That clash is louder and lower than the first, 1180 against 1450. The attack may lie as late
    // as 230 ms, because the peak can fall on either clash.
    make: (r) =>
      finish(
        room(
          press(
            mix(
              [0, 0.75, clash(r, { low: 1450, hold: 0.6, chatter: 4, slide: 0.12, sec: 0.8 })],
              [0.1, 0.3, unit(swish(0.14, r, { speed: line([0, 15], [0.08, 40], [0.14, 20]), thick: 0.006, parts: 3 }))],
              [0.2, 1, clash(r, { low: 1180, hold: 0.8, chatter: 3, sec: 0.8 })],
              [0.2, 0.4, thud(r, 95, 0.1)],
            ),
            1.5,
          ),
          r,
          { sec: 0.4, wet: 0.1 },
        ),
        0.8,
        0.4,
      ),
    want: { sec: 0.8, attack: [0, 230], fade: [60, 500], bright: [2000, 6500], hits: [2, 8], peaks: [8, 200] },
  },
  sfx_swap_cloth_belt_02: {
    about: 'gear changed: cloth, leather, a buckle',
    under: 14,
    // Two strokes of cloth overlap slightly, from 0.2 to 0.24 s, with leather creaking beneath.
    // The buckle comes in two small groups of plates, three at 0.34 s and two at 0.46, after the
    // cloth has covered the start.
    make: (r) =>
      finish(
        mix(
          [0, 0.8, cloth(r, 0.24, line([0, 0.4], [0.06, 1], [0.16, 0.5], [0.24, 0]), [600, 4500])],
          [0.2, 0.7, cloth(r, 0.26, line([0, 0], [0.08, 1], [0.26, 0]), [500, 3600])],
          [0.1, 0.28, creak(r, 0.25, { rate: glide([0, 70], [0.25, 110]), low: 520, level: line([0, 0], [0.1, 1], [0.25, 0]) })],
          [0.34, 0.65, unit(plates(r, { count: 3, sec: 0.05, low: 2500, hold: 0.08 }))],
          [0.34, 0.5, slap(r, 420, 0.05)],
          [0.46, 0.35, unit(plates(r, { count: 2, sec: 0.03, low: 2900, hold: 0.06 }))],
        ),
        0.6,
      ),
    want: { sec: 0.6, attack: [20, 400], fade: [40, 400], bright: [900, 4500] },
  },
  sfx_rotation_footstep_04: {
    about: 'two soldiers change places: three quick steps',
    under: 14,
    // The third step is the heaviest: full level, most plates and the lowest thud. The others at 0
    // and 0.115 s lead up to it, and the target expects at least 3 hits.
    make: (r) =>
      finish(
        press(
          mix(
            [0, 0.75, unit(step(r, { count: 5, iron: 0.5 }))],
            [0.115, 0.65, unit(step(r, { count: 6, iron: 0.5, low: 88 }))],
            [0.24, 1, unit(step(r, { count: 8, iron: 0.6, low: 74 }))],
            [0.04, 0.2, cloth(r, 0.25, line([0, 0], [0.12, 1], [0.25, 0]), [500, 3000])],
          ),
          1.3,
        ),
        0.46,
      ),
    want: { sec: 0.46, attack: [0, 280], fade: [40, 200], bright: [400, 3000], hits: [3, 8] },
  },
  sfx_footwork_step_metal_03: {
    about: 'nimble footwork: a slide and a firm step, plates ring',
    under: 16,
    // The scrape lasts 0.11 s and the step lands at 0.1, so no gap opens between them. The scrape
    // has to stay quieter than the step, since the target places the attack between 60 and 150 ms.
    make: (r) =>
      finish(
        press(
          mix(
            [
              0,
              0.4,
              unit(grains(0.11, r, { rate: 1300, f: [900, 4500], ms: [2, 6], level: line([0, 0.5], [0.05, 1], [0.11, 0]) })),
            ],
            [0.1, 1, unit(step(r, { count: 11, iron: 1.1, pitch: 2100 }))],
            [0.02, 0.25, unit(plates(r, { count: 4, sec: 0.07, hold: 0.05 }))],
          ),
          1.3,
        ),
        0.34,
      ),
    want: { sec: 0.34, attack: [60, 150], fade: [40, 200], bright: [600, 3600] },
  },
  sfx_ghost_howl: {
    about: 'howl of the dead: hollow voices in the wind',
    make: (r) => {
      // k scales the pitch, and late moves the height of pitch and loudness back by that many
      // seconds. late must stay below 0.5, or the level point at 0.4 + late would pass the one at
      // 0.9.
      const howl = (k: number, late: number) =>
        voice(1.5, r, {
          pitch: glide([0, 235 * k], [0.35 + late, 415 * k], [0.85 + late, 380 * k], [1.5, 215 * k]),
          effort: -11,
          breath: 0.3,
          rough: 0.08,
          formants: [
            [line([0, 330], [0.5, 560], [1.5, 320]), 70],
            [line([0, 700], [0.5, 980], [1.5, 680]), 90],
            [2500, 260],
            [3500, 380],
          ],
          level: line([0, 0.25], [0.4 + late, 1], [0.9, 0.85], [1.5, 0.1]),
        });
      // The same noise passes two bands that move along one path, so the wind gets a pitch of its
      // own. It climbs to 1050 at 0.55 s, while the voices are near their height.
      const gust = filter(
        filter(noise(1.5, r), 'band', glide([0, 480], [0.55, 1050], [1.5, 420]), 9),
        'band',
        glide([0, 480], [0.55, 1050], [1.5, 420]),
        3,
      );
      // The second voice is 1.2 percent higher, about 5 more at a pitch of 415, so the two beat
      // slowly against each other. The third at 0.72 lies well below them.
      return finish(
        room(
          mix(
            [0, 1, unit(howl(1, 0))],
            [0, 0.6, unit(howl(1.012, 0.06))],
            [0, 0.45, unit(howl(0.72, 0.1))],
            [0, 0.3, shape(unit(gust), line([0, 0.4], [0.6, 1], [1.5, 0.2]))],
          ),
          r,
          { sec: 1.6, wet: 0.5, dark: 2500 },
        ),
        1.5,
        0.3,
      );
    },
    want: { sec: 1.5, attack: [200, 1100], fade: [200, 1100], bright: [250, 1100], pitch: [200, 450] },
  },
  sfx_bow_shoot_swish_02: {
    about: 'bow let go, arrow away',
    // String and wood come first at full level; the arrow follows after 10 ms at 0.42, so it does
    // not blur the release.
    make: (r) =>
      finish(mix([0, 1, twang(r, { pitch: 128, t60: 0.16, wood: 240 })], [0.01, 0.42, leaving(r, 0.42, 46, 20)]), 0.45),
    want: { sec: 0.45, attack: [0, 15], fade: [30, 250], bright: [400, 3000] },
  },
  sfx_crossbow_shoot_bow: {
    about: 'crossbow: the catch, a hard thump, the bolt gone',
    // The catch is heard alone for 7 ms before string and thump set in together, and the bolt
    // leaves 5 ms after them. A pitch of 88 and wood at 165 make it heavier than the bow with 128
    // and 240.
    make: (r) =>
      finish(
        press(
          mix(
            [0, 0.45, unit(ring(strike(0.12), body(r, plate(2100, 1.4, 8), { q: 900, hold: 0.05 }), 0.15))],
            [0.007, 1, twang(r, { pitch: 88, t60: 0.13, wood: 165 })],
            [0.007, 0.75, thud(r, 72, 0.16)],
            [0.012, 0.3, leaving(r, 0.32, 56, 26)],
          ),
          1.6,
        ),
        0.42,
      ),
    want: { sec: 0.42, attack: [0, 25], fade: [30, 220], bright: [150, 2200], low: [0.2, 0.95] },
  },
  sfx_javelin_throw_swish_03: {
    about: 'javelin thrown: a broad swish that flutters off',
    // The throw is fastest at 0.08 s, and the flying javelin takes over from 0.07 s. Its flutter
    // makes the level pulse 17 times a second.
    make: (r) =>
      finish(
        mix(
          [0, 0.8, unit(swish(0.26, r, { speed: line([0, 12], [0.08, 30], [0.26, 8]), thick: 0.012, q: 1.1 }))],
          [0.07, 0.75, leaving(r, 0.45, 30, 15, { thick: 0.009, flutter: 17, q: 1.5 })],
        ),
        0.5,
      ),
    want: { sec: 0.5, attack: [30, 200], fade: [80, 380], bright: [300, 1800], flat: [0.02, 1] },
  },
  sfx_rally_war_horn: {
    about: 'war horn calls the line together',
    make: (r) => {
      const call = (k: number) => {
        // One wander serves pitch and breath, so it is made once per call. The breath reads it 3 s
        // further on, which keeps the two from moving in step.
        const shake = wander(r, 6),
          note = glide([0, 148 * k], [0.09, 172 * k], [0.6, 175 * k], [1.3, 176 * k], [1.5, 166 * k]);
        // The breath swells twice, to 0.8 at 0.1 s and to full at 1.05 s, so the loudest moment
        // can come late. The target therefore allows an attack of up to 1000 ms.
        const force = line([0, 0.45], [0.1, 0.8], [0.35, 0.7], [1.05, 1], [1.28, 0.85], [1.5, 0]);
        return horn(1.5, r, {
          pitch: (t) => note(t) * (1 + 0.005 * shake(t)),
          breath: (t) => force(t) * (1 + 0.05 * shake(t + 3)),
          brass: 48,
        });
      };
      // A second horn joins 30 ms later at half level and 0.6 percent lower, 174 beside 175, so
      // the call sounds like more than one player.
      return finish(
        room(mix([0, 1, unit(call(1))], [0.03, 0.5, unit(call(0.994))]), r, { sec: 1.1, wet: 0.3, dark: 2600 }),
        1.5,
        0.2,
      );
    },
    want: { sec: 1.5, attack: [20, 1000], fade: [200, 1400], bright: [300, 1600], pitch: [160, 185] },
  },
  net_throw_cloth: {
    about: 'net flies open',
    // The cloth pulses 21 times a second between 0.2 and 1 of its level, like a net flapping. Four
    // slaps from 0.3 s on fall from 1 to 0.55 as the cords open.
    make: (r) =>
      finish(
        mix(
          [
            0,
            0.8,
            unit(swish(0.5, r, { speed: line([0, 10], [0.14, 22], [0.3, 18], [0.5, 5]), thick: 0.014, q: 0.8, parts: 5 })),
          ],
          [
            0,
            0.6,
            shape(
              cloth(r, 0.5, line([0, 0.5], [0.15, 1], [0.5, 0]), [500, 3500], 500),
              (t) => 0.6 + 0.4 * Math.sin(6.283 * 21 * t),
            ),
          ],
          [0.3, 0.22, unit(mix(...[0, 0.03, 0.05, 0.09].map((t): Layer => [t, 1 - 5 * t, slap(r, 700, 0.03)])))],
        ),
        0.55,
      ),
    want: { sec: 0.55, attack: [50, 260], fade: [80, 400], bright: [300, 2500], flat: [0.02, 1] },
  },
  net_struggle_rope: {
    about: 'someone fights the net: ropes jerk',
    make: (r) => {
      // Returns loose layers instead of a finished sound, so the four tugs can be spread into one
      // mix. The slap comes 80 ms after the start, where the creak is strongest.
      const tug = (t: number, g: number): Layer[] => [
        [
          t,
          0.6 * g,
          creak(r, 0.17, {
            rate: glide([0, 45], [0.17, 120]),
            low: between(r, 330, 430),
            level: line([0, 0.4], [0.08, 1], [0.17, 0]),
          }),
        ],
        [t, 0.6 * g, cloth(r, 0.2, line([0, 0.5], [0.05, 1], [0.2, 0]), [500, 3300], 700)],
        [t + 0.08, 0.5 * g, slap(r, 260, 0.06)],
      ];
      // The tugs begin 0.23, 0.19 and 0.18 s apart and differ in strength, so the struggle does
      // not turn into a beat.
      return finish(mix(...tug(0, 0.8), ...tug(0.23, 1), ...tug(0.42, 0.75), ...tug(0.6, 0.9)), 0.85);
    },
    want: { sec: 0.85, attack: [20, 800], fade: [20, 700], bright: [400, 2800], hits: [3, 20] },
  },
  net_rupture_cloth: {
    about: 'the net tears: cords snap ever faster',
    make: (r) => {
      const snap = (t: number, g: number): Layer => [
        t,
        g,
        mix([0, 0.8, slap(r, between(r, 900, 1900), 0.03)], [0, 0.5, click(r, 4, 2500)], [0, 0.4, thud(r, 150, 0.05)]),
      ];
      // The gaps between the snaps shrink from 0.14 over 0.1 to 0.07 s, while the rate of the
      // pushes rises from 60 to 260. The last snap at 0.38 s is the strongest, and so the attack
      // may lie as late as 420 ms.
      return finish(
        press(
          mix(
            [0, 0.34, cloth(r, 0.46, line([0, 0.3], [0.3, 1], [0.46, 0]), [900, 6000], 1600)],
            [0, 0.3, unit(pushes(0.42, r, glide([0, 60], [0.4, 260]), 0.6, 0.15, line([0, 0.4], [0.35, 1], [0.42, 0])))],
            snap(0, 1),
            snap(0.14, 0.9),
            snap(0.24, 1),
            snap(0.31, 1),
            snap(0.38, 1.3),
            [0.4, 0.25, unit(swish(0.2, r, { speed: line([0, 24], [0.05, 24], [0.2, 8]), thick: 0.012, q: 0.9 }))],
          ),
          1.4,
        ),
        0.6,
      );
    },
    want: { sec: 0.6, attack: [0, 420], fade: [30, 500], bright: [1000, 5000], hits: [3, 20] },
  },
  net_escape_fail_tension: {
    about: 'the ropes hold: strain rises, then a dull stop',
    // Both creaks speed up until 0.48 s, exactly when the thud cuts them off. If one is moved, the
    // other must follow, as the target wants the strongest moment between 380 and 600 ms.
    make: (r) =>
      finish(
        mix(
          [0, 0.75, creak(r, 0.5, { rate: glide([0, 32], [0.48, 140]), low: 360, level: line([0, 0.3], [0.45, 1], [0.5, 0.3]) })],
          [0, 0.35, creak(r, 0.48, { rate: glide([0, 50], [0.48, 210]), low: 840, level: line([0, 0.2], [0.48, 1]) })],
          [0, 0.3, cloth(r, 0.45, line([0, 0.4], [0.4, 1], [0.45, 0]), [500, 2800], 500)],
          [0.48, 1, mix([0, 1, thud(r, 80, 0.16)], [0, 0.6, slap(r, 350, 0.07)])],
        ),
        0.72,
      ),
    want: { sec: 0.72, attack: [380, 600], fade: [20, 220], bright: [150, 2200], hits: [1, 20] },
  },
  sfx_attack_ranged: {
    about: 'shot from afar: string, and an arrow passing',
    // The arrow counts for more here than in sfx_bow_shoot_swish_02, 0.75 against 0.42, and swells
    // until 0.1 s of its own time, so that it seems to pass instead of only leaving.
    make: (r) =>
      finish(
        mix(
          [0, 0.8, twang(r, { pitch: 150, t60: 0.1, wood: 300 })],
          [0.02, 0.75, shape(leaving(r, 0.45, 54, 22, { thick: 0.005 }), line([0, 0.35], [0.1, 1], [0.45, 0.1]))],
        ),
        0.5,
      ),
    want: { sec: 0.5, attack: [0, 160], fade: [30, 350], bright: [600, 4000] },
  },
};

/**
 * An FNV-1a hash over the characters of the name. Math.imul keeps the product within 32 bits,
 * which plain multiplication would not, and >>> 0 makes the result unsigned. Equal names give
 * equal seeds.
 */
export const seedOf = (name: string) => [...name].reduce((h, c) => Math.imul(h ^ c.charCodeAt(0), 16777619), 2166136261) >>> 0;
/**
 * A new random source for each call, so a sound does not depend on which others were made before
 * it or on the words given to the build. The name must be a key of effects, or the call throws.
 */
export const makeEffect = (name: string): Sound => effects[name].make(random(seedOf(name)));
