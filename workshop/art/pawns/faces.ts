/*
 * Describes faces as records of settings: skin, proportions such as jaw and eye, an optional
 * beard, and marks, a function that paints extras onto the page. Skin tones and hair colours come
 * first because the records read them while the module loads. The rolled faces are written out
 * here, and the named ones are built from them through after, so editing a rolled face also
 * changes its variants wherever they do not override that setting. The satisfies checks hold every
 * record to Face yet keep the exact keys, which is what lets after accept only existing models.
 */
import { C, curve, line, mix, oval, skin } from '../kit';
import { all, eyeCloth, paintStrokes, pocks, scar, stain, stubble, type Face } from './face';

const pale = C.skinPale;
/**
 * Also an ingredient of another tone: frontier mixes it with dark, so a change here moves that
 * face's skin as well as the ruddy ones.
 */
const ruddy = mix(C.skin, C.cinnabar, 0.2);
const tanned = mix(C.skin, C.skinDark, 0.6);
/**
 * Starts from C.skinDark, where ruddy, tanned and sallow start from C.skin. Adjusting C.skin
 * therefore shifts those three and leaves this one where it is.
 */
const dark = mix(C.skinDark, C.rust, 0.32);
const sallow = mix(C.skin, C.ochre, 0.35);
const ashen = mix(C.skinPale, C.ash, 0.3);

const black = '#2b2422';
/**
 * The same value is written out again in compactKnot among the hairstyles, so beards in this brown
 * match that knot only while both are changed together.
 */
const brown = '#4a3426';
const grizzled = '#6f675f';
/**
 * Colours beards directly and brows through grown. The two faces that spread grown also have a
 * beard in this grey, so brows and beard stay matched when it changes.
 */
const grey = '#97918a';
const white = '#d3ccbe';
/**
 * Meant to be spread into a face. Later keys win in an object literal, so a browHex or scalp
 * written before the spread would be lost, while one written after it would hold. Settings such as
 * brow and browTilt are untouched: new_gray_elder keeps its brow of 1.1.
 */
const grown = { browHex: grey, scalp: '#8d877e', scalpAlpha: 0.45 };
/**
 * The paler counterpart of grown, with scalpAlpha at 0.3 instead of 0.45. Both faces that spread
 * it give their beard the same white.
 */
const aged = { browHex: white, scalp: '#b8b0a4', scalpAlpha: 0.3 };

/** Faces that new characters roll. Each has one thing that can be told from afar. */
export const rolledFaces = {
  young: { browTilt: 1, mouth: -1, jaw: 0.93, eye: 1.12, brow: 0.9 },
  veteran: {
    skin: tanned,
    jaw: 1.08,
    hollow: 0.5,
    age: 0.6,
    brow: 1.2,
    eye: 0.8,
    browTilt: 8,
    beard: { hex: grizzled, len: 2, full: 0.9 },
  },
  officer: {
    jaw: 1.06,
    age: 0.25,
    brow: 1.35,
    browTilt: 10,
    mouth: -6,
    beard: { hex: black, full: -1, moustache: 1.5, droop: 22 },
  },
  scout: {
    skin: tanned,
    cheeks: 0.95,
    jaw: 0.82,
    long: 8,
    eye: 1.3,
    hollow: 0.6,
    marks: paintStrokes(C.soot, '176,242 214,250 246,242', '322,242 348,248 376,238'),
  },
  broad_guard: { skin: ruddy, cheeks: 1.05, jaw: 1.22, neck: 1.2, brow: 1.4, nose: 1.25, hollow: 0, marks: stubble(1.3) },
  scarred: {
    skin: C.skin,
    jaw: 1.02,
    brow: 1.2,
    browTilt: 9,
    marks: all(stubble(0.6), scar('170,224 206,268 238,300 262,352')),
  },
  frontier: {
    skin: mix(ruddy, dark, 0.35),
    eye: 0.62,
    age: 0.5,
    slant: 4,
    beard: { hex: brown, len: 4, full: 1, moustache: 0 },
    marks: all(stain(186, 270, 40, 24, C.cinnabar, 0.34, 16), stain(364, 266, 22, 22, C.cinnabar, 0.32, 14)),
  },
  scholar: {
    skin: pale,
    cheeks: 0.96,
    jaw: 0.86,
    long: 4,
    brow: 0.7,
    browTilt: -2,
    hollow: 0.5,
    beard: { hex: black, len: 16, full: 0.02, moustache: 0.6, droop: 10 },
  },
  heavy_brow: { skin: sallow, brow: 2.3, browTilt: 9, eye: 0.78, nose: 1.3, jaw: 1.08, marks: stubble(0.5) },
  elder: {
    skin: pale,
    age: 1,
    hollow: 0.9,
    lid: 1,
    eye: 0.85,
    brow: 1.3,
    browTilt: -2,
    ...aged,
    beard: { hex: white, len: 56, full: 0.9, droop: 60 },
  },
  southern: {
    skin: dark,
    cheeks: 1.05,
    jaw: 1.06,
    long: -8,
    hollow: -0.8,
    nose: 1.35,
    lips: 1.4,
    eye: 1.15,
    browTilt: 0,
    marks: paintStrokes(C.indigo, '160,262 196,270 230,262', '164,290 198,298 230,290', '284,372 286,384 288,396'),
  },
  rough_stern: { skin: tanned, hollow: 0.9, jaw: 1.1, brow: 1.5, browTilt: 13, mouth: -10, eye: 0.8, marks: stubble(1.7) },
  new_scarred_veteran: {
    skin: ruddy,
    age: 0.7,
    jaw: 1.08,
    browTilt: 8,
    ...grown,
    beard: { hex: grey, len: 0, full: 1 },
    marks: eyeCloth(C.lacquer),
  },
  new_refined_strategist: {
    skin: pale,
    cheeks: 0.95,
    jaw: 0.86,
    long: 6,
    browTilt: 3,
    slant: 5,
    eye: 0.9,
    beard: { hex: black, len: 84, full: 0.16, moustache: 0.7, droop: 74 },
  },
  new_noble_commander: {
    skin: pale,
    jaw: 1.04,
    brow: 1.3,
    browTilt: 8,
    slant: 4,
    beard: { hex: brown, len: -4, full: 0.2, moustache: 1.1, droop: -6 },
  },
  new_bearded_officer: {
    skin: C.skin,
    jaw: 1.12,
    cheeks: 1.03,
    brow: 1.6,
    browTilt: 8,
    beard: { hex: black, len: 44, full: 1, moustache: 1.4, droop: 30 },
  },
  new_young_warrior: {
    jaw: 0.96,
    eye: 1.15,
    browTilt: 7,
    brow: 1.1,
    marks: paintStrokes(C.cinnabar, '164,250 210,258 262,244', '316,246 348,254 384,242'),
  },
  new_sly_bandit: {
    skin: sallow,
    cheeks: 0.96,
    jaw: 0.84,
    eye: 0.6,
    slant: 10,
    smirk: 11,
    browTilt: 10,
    hollow: 0.8,
    beard: { hex: black, full: -1, moustache: 0.5, droop: 46 },
  },
  new_gray_elder: {
    skin: tanned,
    age: 0.9,
    hollow: 1.1,
    lid: 1,
    brow: 1.1,
    ...grown,
    beard: { hex: grey, len: 30, full: 0.5, droop: 44 },
  },
  new_official_warrior: {
    skin: ruddy,
    cheeks: 1.04,
    jaw: 1.12,
    hollow: -0.6,
    brow: 1.3,
    beard: { hex: brown, full: -1, moustache: 1.5, droop: 74 },
  },
  new_taoist_face: {
    skin: pale,
    cheeks: 0.95,
    jaw: 0.88,
    long: 8,
    age: 0.6,
    browTilt: -8,
    brow: 1.4,
    ...aged,
    beard: { hex: white, len: 92, full: 0, moustache: 0.5, droop: 60 },
  },
  weird_gaunt: {
    skin: ashen,
    cheeks: 0.93,
    jaw: 0.8,
    long: 16,
    hollow: 2,
    eye: 1.1,
    lid: 0.6,
    age: 0.4,
    browTilt: -4,
    marks: all(stain(212, 226, 40, 18, C.plum, 0.55), stain(342, 226, 30, 16, C.plum, 0.5)),
  },
  weird_flatnose: { skin: dark, nose: 1.7, noseLen: -14, lips: 1.3, cheeks: 1.04, jaw: 1.08, brow: 1.2, marks: stubble(0.7) },
  weird_crooked: {
    skin: C.skin,
    bend: 15,
    smirk: -13,
    mouth: 4,
    jaw: 0.96,
    slant: -6,
    browTilt: -3,
    marks: all(stubble(0.8, brown), scar('310,312 326,346 322,384')),
  },
  weird_pocked: { skin: ruddy, hollow: 0.4, jaw: 1.04, brow: 0.9, marks: pocks(60) },
  weird_jowls: {
    skin: pale,
    cheeks: 1.06,
    jaw: 1.24,
    hollow: -2,
    lips: 1.1,
    mouth: -11,
    lid: 0.8,
    eye: 0.8,
    brow: 0.8,
    neck: 1.25,
    nose: 1.2,
  },
  weird_scarred: {
    skin: tanned,
    jaw: 1.04,
    browTilt: 10,
    marks: all(scar('184,120 214,176 226,262 220,316'), scar('386,216 346,262 312,312'), scar('226,372 262,352 296,384')),
  },
  weird_bulbous: {
    skin: ruddy,
    nose: 2,
    hollow: -0.8,
    browTilt: -3,
    mouth: 2,
    marks: stain(298, 270, 30, 30, C.cinnabar, 0.5, 16),
    beard: { hex: brown, len: -4, full: 0.6, moustache: 0 },
  },
  weird_bigears: { skin: C.skin, ears: 1.45, cheeks: 0.98, jaw: 0.9, eye: 1.25, browTilt: -3, mouth: 1 },
  weird_blockhead: {
    skin: tanned,
    cheeks: 1.07,
    jaw: 1.26,
    long: -14,
    neck: 1.3,
    brow: 1.9,
    browTilt: 3,
    eye: 0.68,
    hollow: 0,
    nose: 1.3,
    marks: stubble(0.9),
  },
  weird_hooknose: {
    skin: sallow,
    hook: 13,
    noseLen: 12,
    nose: 0.95,
    cheeks: 0.96,
    jaw: 0.9,
    long: 6,
    hollow: 0.8,
    browTilt: 8,
    beard: { hex: black, len: 8, full: 0.05, moustache: 0 },
  },
  weird_brokennose: {
    skin: C.skin,
    bend: -12,
    jaw: 1.1,
    brow: 1.2,
    // Accepts place as well as page because the stubble painter is handed both. The other inline
    // marks work from page alone.
    marks: (page, place) => {
      // Stubble goes down first so that the strip across the nose lies over it. The first call
      // builds a painter with strength 1, and the second pair of brackets runs it at once.
      stubble(1)(page, place);
      // The strip sits at fixed coordinates, from x 226 to 366, and does not read bend or nose. If
      // those settings change, its points have to be moved by hand.
      page.form(curve('226,228! 296,218 366,230! 362,256! 298,250 230,254!'), { ...skin(C.bone), line: 7, bulge: 0.5 });
    },
  },
  weird_smirk: {
    skin: pale,
    smirk: 15,
    mouth: 2,
    slant: 5,
    browTilt: -6,
    jaw: 0.95,
    brow: 1.2,
    beard: { hex: brown, len: -6, full: 0, moustache: 0.9, droop: -16 },
  },
  weird_underbite: {
    skin: dark,
    jaw: 1.16,
    long: 16,
    lips: 1.2,
    mouth: -10,
    brow: 1.5,
    browTilt: 11,
    marks: (page) => {
      // Draws two teeth, one for each centre. For x = 264 the base runs from 256 to 272 at y 344
      // and the tip stands at y 322, which is higher because y grows downwards. Like the strip on
      // the broken nose, they do not follow the mouth or long settings.
      for (const x of [264, 312])
        page.form(
          curve([
            [x - 8, 344, 1],
            [x, 322, 1],
            [x + 8, 344, 1],
          ]),
          { ...skin(C.silk), line: 4 },
        );
    },
  },
  weird_bony: { skin: ashen, hollow: 1.5, cheeks: 1.02, jaw: 0.82, age: 0.8, eye: 0.9, brow: 0.5, scalpAlpha: 0.25 },
  weird_swollen: {
    skin: C.skin,
    jaw: 1.05,
    hollow: -0.6,
    browTilt: 4,
    marks: (page) => {
      // The swelling must come before the ink stroke. That stroke runs from x 180 to 248, centred
      // on the same x of 214, and would be covered if the oval were painted after it.
      page.form(oval(214, 208, 44, 30), { ...skin(mix(C.skin, C.plum, 0.55)), line: 0, bulge: 1 });
      page.ink(line('180,212 214,220 248,212'), 9, { head: 0.5, tail: 0.4 });
      // Elsewhere stain is handed over as a marks painter, to be run later. Here a painter is
      // already running, so the result has to be called with page on the spot.
      stain(246, 344, 18, 14, C.cinnabar, 0.7)(page);
    },
  },
  weird_sleepy: {
    skin: sallow,
    eye: 0.45,
    lid: 1.4,
    browTilt: -10,
    brow: 0.9,
    mouth: -5,
    cheeks: 1.03,
    hollow: -0.5,
    beard: { hex: brown, len: -8, full: 0.3, moustache: 0.5, droop: 0 },
  },
} satisfies Record<string, Face>;

/**
 * Copies the model and lays the changes over it, one level deep. Numbers that are not mentioned
 * survive: recruit keeps young's jaw of 0.93 and eye of 1.12. A beard is replaced whole, so
 * weathered_veteran must repeat hex, len and full, and aristocrat loses the len of -4 its model
 * had. Marks are replaced too, not combined: rough_slim has stubble in place of scout's paint. An
 * explicit undefined also counts as a change, which is how rough_grin drops its beard. The model
 * itself is not altered.
 */
const after = (model: keyof typeof rolledFaces, changes: Face): Face => ({ ...rolledFaces[model], ...changes });

/** Faces that no new character rolls, each a variant of one that is; a record that names one still shows it. */
export const namedFaces = {
  recruit: after('young', { skin: tanned, ears: 1.2 }),
  stern_soldier: after('rough_stern', { skin: C.skin, beard: { hex: black, full: -1, droop: 10 } }),
  weathered_veteran: after('veteran', { skin: dark, beard: { hex: grey, len: 12, full: 1 } }),
  aristocrat: after('new_noble_commander', { jaw: 0.92, brow: 0.9, beard: { hex: black, full: -1, moustache: 0.5, droop: 0 } }),
  rough_broad: after('broad_guard', { skin: tanned, browTilt: 10 }),
  rough_worried: after('young', { skin: sallow, browTilt: -10, age: 0.4, marks: stubble(0.8) }),
  rough_hardjaw: after('weird_blockhead', { long: 4, skin: ruddy }),
  rough_elder: after('new_gray_elder', { skin: dark }),
  rough_pocked: after('weird_pocked', { skin: tanned, brow: 1.4 }),
  rough_grin: after('weird_smirk', { skin: tanned, beard: undefined, marks: stubble(1) }),
  rough_scarred: after('scarred', { skin: dark, hollow: 0.8 }),
  rough_plain: after('young', { jaw: 1.05, marks: stubble(0.5) }),
  rough_slim: after('scout', { skin: pale, marks: stubble(0.7) }),
  rough_bloated: after('weird_jowls', { skin: ruddy, marks: stubble(0.8) }),
  rough_ragged: after('weird_gaunt', { skin: dark, beard: { hex: brown, len: 20, full: 0.7 } }),
} satisfies Record<string, Face>;
