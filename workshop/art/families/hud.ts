/*
 * Paints the small battle pictures of the interface: morale flags, status icons, a movement marker
 * and the ink stroke behind combat text. Most are put together from icon parts drawn around a
 * centre at 0,0: put moves, turns and scales a part, group joins several, and loose makes the
 * result a painting. The ink stroke is the exception, as it draws straight on the canvas context.
 * Parts are painted in the order given, so later ones cover earlier ones.
 */
import { C, band, cloth, curve, line, oval, ridge, wood, type Painting } from '../kit';
import { metals } from '../arms/metals';
import { arrow, dagger, spear, sword } from '../icons/arms';
import { bullHead } from '../icons/beasts';
import { leaf } from '../icons/craft';
import { joint } from '../icons/food';
import { arm, bruisedEye, claw, demon, dressing, drop, footprint, heart, leg, rents, ribs, skull, wing } from '../icons/flesh';
import { burst, returning } from '../icons/motion';
import { flat, group, loose, put, type Part } from '../icons/stage';
import { banner, breath, broken, ding, helmet, mesh, shield, towerShield } from '../icons/war';
import { family } from '../pictures';
import { patch, token } from '../standIns';

// Flags for morale: the lower it is, the more the pole leans and the cloth droops.

interface Flag {
  hex: string;
  /** How far the pole leans. */
  lean: number;
  /**
   * Outline of the cloth, drawn as if the pole stood upright; the lean is applied afterwards to
   * pole and cloth together.
   */
  sheet: string;
  /**
   * Paths of the creases, also in upright coordinates.
   */
  folds: string[];
  /** Where the pole ends. */
  top?: number;
}
const flag = ({ hex, lean, sheet, folds, top = -216 }: Flag): Part =>
  put(
    (page) => {
      page.form(band(line([-104, top], [-104, 232]), 44), wood(C.wood, { line: 18 }));
      // A pole that ends lower than -200 gets no gold ball. The fleeing flag, with its top at
      // -170, therefore looks snapped off.
      if (top < -200) page.form(oval(-104, top, 36), metals.gold.body({ line: 15 }));
      // Heights alternate between 22 and -22, so a second fold bends the other way from the first.
      const relief = folds.map((fold, i) => ridge(i % 2 ? -22 : 22, 22, fold));
      page.form(curve(sheet), cloth(hex, { line: 20, relief, tone: 0.05 }));
    },
    { turn: lean },
  );

/**
 * The lean grows from 0 for steady to 1.16 for fleeing, with confident and wavering tilted
 * slightly to opposite sides. Fleeing is two parts: a short stump that stays almost upright, then
 * the broken upper piece with its cloth painted over it.
 */
const flags = {
  confident: flag({
    hex: '#22c55e',
    lean: 0.06,
    sheet: '-100,-190! -20,-214 70,-170 236,-216! 170,-120 232,-26! 90,10 0,-40 -100,-10!',
    folds: ['0,-200 0,-40', '90,-170 92,0'],
  }),
  steady: flag({
    hex: '#94a3b8',
    lean: 0,
    sheet: '-120,-178! 196,-178! 196,70! 118,30! 40,86! -40,30! -120,70!',
    folds: ['-20,-170 -20,40', '100,-170 100,40'],
  }),
  wavering: flag({
    hex: '#eab308',
    lean: -0.16,
    sheet: '-100,-190! -20,-170 50,-110 120,-100 196,-40! 130,-10 110,40 120,110! 40,70 -20,0 -100,-20!',
    folds: ['-30,-160 -10,-10', '60,-100 80,70'],
  }),
  breaking: flag({
    hex: '#f97316',
    lean: 0.42,
    sheet: '-104,-190! -10,-196 60,-150! 30,-112! 120,-120 190,-60! 110,-66! 130,0! 40,-40! 20,30! -30,-26 -104,-6!',
    folds: ['-40,-180 -36,-30'],
  }),
  fleeing: group(
    put((page) => page.form(band(line('-104,60 -104,240'), 44), wood(C.wood, { line: 18 })), { turn: 0.1, x: -30 }),
    flag({
      hex: '#ef4444',
      lean: 1.16,
      sheet: '-104,-150! -20,-176 70,-130 190,-160! 120,-90! 200,-40! 70,-30 -10,-60 -104,-10!',
      folds: ['0,-150 0,-50'],
      top: -170,
    }),
  ),
};

// States: seen at 12 to 20 px, so each is one large thing.

const blood = '#d8402a';
/**
 * The usual frame for a single part, enlarged by 1.2 unless told otherwise. Pictures that place
 * several parts on their own call loose directly.
 */
const state = (part: Part, scale = 1.2, x = 0, y = 0) => loose(put(part, { scale, x, y }));
/**
 * The plain sword comes second and so lies over the one with the azurite hilt.
 */
const crossed = group(put(sword({ hilt: C.azurite }), { turn: -0.8 }), put(sword(), { turn: 0.8 }));
/**
 * Two sharp corners at opposite ends and two soft points near the centre give a long slit that is
 * widest in the middle.
 */
const cut: Part = (page) => page.form(curve('160,-190! 40,30 -160,190! -40,-30'), flat(blood, { line: 20, tone: 0.06 }));
const strokeOut: Part = (page) => {
  const way = line('-180,170 180,-170');
  // The same path is inked twice, 84 wide and then 54 in red, which leaves a border of about 15 on
  // either side. The red is fully opaque, so the first stroke does not show through it.
  page
    .ink(way, 84, { head: 0.8, tail: 0.7, rough: 0.03 })
    .ink(way, 54, { hex: blood, alpha: 1, head: 0.8, tail: 0.7, rough: 0.03 });
};

/** The picture is stretched to more than three times the height of its text: the stroke itself keeps to the middle third. */
function brushStroke({ g, w, h, rnd }: Painting): void {
  // Sixty translucent strokes overlap; the dark body of the brush mark comes from their sum.
  for (let i = 0; i < 60; i++) {
    // With rnd between 0 and 1, y stays within 0.34 and 0.66 of the height, or about 87 to 169 on
    // a page 256 high.
    const y = h * (0.5 + (rnd() - 0.5) * 0.32);
    // Is 1 on the centre line and falls to about 0.26 at the outermost strokes. It never reaches
    // 0, so the opacity below stays positive.
    const middle = 1 - Math.abs(y / h - 0.5) * 4.6;
    // Strokes far from the centre line start later and end sooner, which frays the ends. On a
    // width of 512 a central stroke starts between 10 and 113 and ends between 379 and 502. Even
    // in the extreme case the start stays left of the end.
    const [from, to] = [w * (0.02 + rnd() * 0.2 + (1 - middle) * 0.1), w * (0.98 - rnd() * 0.24 - (1 - middle) * 0.12)];
    // Opacity runs from 0.16 to at most 0.46, and the high values occur near the centre line.
    g.strokeStyle = `rgba(20, 14, 13, ${0.16 + 0.3 * middle * rnd()})`;
    g.lineWidth = 5 + rnd() * 13;
    g.lineCap = 'round';
    g.beginPath();
    g.moveTo(from, y + (rnd() - 0.5) * 6);
    // The control point lies 8 pixels above the stroke's height, so the hairs bow slightly upward,
    // while their ends scatter by up to 3 pixels at the start and 5 at the finish.
    g.quadraticCurveTo(w / 2, y - 8, to, y + (rnd() - 0.5) * 10);
    g.stroke();
  }
}

/**
 * The keys within a family name its pictures; netted-v1 and others need quotes because of the
 * hyphen. In spearwall the outer spears get y 60 and the middle one, whose x is 0, gets 20, so its
 * point stands higher. In killing_frenzy and bleeding the drops are placed one by one with their
 * own scale.
 */
export const pictures = {
  ...family(
    'assets/ui/morale-icons',
    { size: [128, 128], standIn: token(C.ash) },
    {
      morale_confident_battle_v3: { shows: '昂: a flag that flies high', paint: loose(flags.confident) },
      morale_steady_battle_v3: { shows: '稳: a flag that hangs straight', paint: loose(flags.steady) },
      morale_wavering_battle_v3: { shows: '摇: a flag that sinks', paint: loose(flags.wavering) },
      morale_breaking_battle_v3: { shows: '溃: a torn flag, its pole leaning', paint: loose(flags.breaking) },
      morale_fleeing_battle_v3: { shows: '逃: a flag that falls from its broken pole', paint: loose(flags.fleeing) },
    },
  ),
  ...family(
    'assets/ui/combat-status-icons',
    { size: [128, 128], standIn: token(C.plum) },
    {
      adrenaline: { shows: '血激: a heart', paint: state(heart) },
      bannerman: { shows: '旗手: a banner', paint: state(banner(), 1.22) },
      fast_adaptation: { shows: '应变: one turns about', paint: state(returning(-3.6, 1.1, 138, 74, '#f0cf6a'), 1.25) },
      gorge: { shows: '饱食: a joint of meat', paint: state(joint) },
      grabbed: { shows: '被擒: a grasping hand', paint: state(claw(C.skin)) },
      head_hunter: {
        shows: '索首: a helmet marked by an arrow',
        paint: loose(put(helmet({ plume: '' }), { y: 60, scale: 1 }), put(arrow, { x: 30, y: -90, turn: 2.7, scale: 0.8 })),
      },
      heavy_injury: { shows: '重伤: a broken heart', paint: state(broken(heart, 34)) },
      temp_dazed: { shows: '眩晕: everything turns', paint: state(breath('#f4d774')) },
      temp_flesh_wound: { shows: '皮肉伤: one cut', paint: state(cut, 1.24) },
      temp_swollen_eye: { shows: '眼肿: a bruised eye', paint: state(bruisedEye, 1.18) },
      temp_arm_trauma: { shows: '臂伤: a bandaged arm', paint: state(group(arm, dressing('-50,70 120,110', 84))) },
      temp_leg_trauma: { shows: '腿伤: a bandaged leg', paint: state(group(leg, dressing('-110,-90 50,-50', 84))) },
      temp_deep_cut: { shows: '深创: rents', paint: state(rents(blood, 66), 1.22) },
      temp_concussion: { shows: '脑震: a cracked skull', paint: state(broken(skull, 22)) },
      temp_cracked_ribs: { shows: '肋裂: a broken rib', paint: state(ribs()) },
      temp_puncture: {
        shows: '穿刺伤: an arrow in a wound',
        paint: loose(burst(-80, 80, 170, blood), put(arrow, { x: 24, y: -24, turn: 3.93, scale: 1.16 })),
      },
      bleeding: {
        shows: '流血: drops of blood',
        paint: loose(put(drop(blood), { x: -56, y: 10, scale: 1.04 }), put(drop(blood), { x: 142, y: 96, scale: 0.62 })),
      },
      indomitable: { shows: '不屈: a cauldron', paint: state(ding(metals.gold), 1.18) },
      killing_frenzy: {
        shows: '杀意: a bloody dagger',
        paint: loose(
          put(dagger({ hilt: C.ink }), { turn: 0.72, scale: 1.3 }),
          put(drop(blood), { x: 150, y: 120, scale: 0.54 }),
          put(drop(blood), { x: -10, y: -150, scale: 0.4 }),
        ),
      },
      one_handed_no_shield: { shows: '单手无盾: a lone sword', paint: loose(put(sword(), { turn: 0.78, scale: 1.4 })) },
      overwhelm: {
        shows: '压制: a broken sword',
        paint: state(broken(put(sword({ metal: metals.iron }), { turn: 0.9, scale: 1.16 }), 22, 0.16), 1.1),
      },
      qiongqi_vulnerable: { shows: '破绽: a broken shield', paint: state(broken(shield(C.ochre, ''), 40)) },
      qiongqi_wing_momentum: { shows: '翼势: a wing', paint: state(wing('#e0653f'), 1.08, -24) },
      reach_advantage: { shows: '兵势: a long spear', paint: loose(put(spear(), { turn: 0.78, scale: 1.46 })) },
      regen_blocked: {
        shows: '止愈: a healing leaf, struck out',
        paint: loose(put(leaf('#7fc06a'), { turn: 0.7, scale: 1.2 }), put(strokeOut, { scale: 1.1, flip: true })),
      },
      riposte: { shows: '反击: crossed blades', paint: state(crossed, 1.28) },
      shieldwall: { shows: '盾墙: a tall shield', paint: state(towerShield(C.azurite), 1.2) },
      spearwall: {
        shows: '矛墙: three points',
        paint: loose(...[-150, 0, 150].map((x) => put(spear(), { x, y: x ? 60 : 20, scale: 1.2 }))),
      },
      stunned: { shows: '击晕: a star before the eyes', paint: state(burst(0, 0, 206, '#f2bd3a', 7), 1.2) },
      taunted: { shows: '受激: an angry bull', paint: state(bullHead, 1.2) },
      taunting: { shows: '挑衅: a mask that provokes', paint: state(demon, 1.2) },
      'netted-v1': { shows: '缚网: meshes', paint: state(mesh, 1.2) },
    },
  ),
  ...family(
    'assets/ui/combat-action-markers',
    { size: [256, 256], standIn: token(C.bone) },
    {
      'move-footprint': {
        shows: 'a pair of footprints, toes up',
        paint: loose(
          put(footprint(), { x: -70, y: 34, scale: 1.04 }),
          put(footprint(), { x: 70, y: -34, scale: 1.04, flip: true }),
        ),
      },
    },
  ),
  ...family(
    'assets/ui',
    { size: [512, 256], standIn: patch(C.ink, false) },
    {
      'combat-text-ink-v1': {
        shows: 'dark brush stroke with feathered ends, stretched behind light text',
        paint: brushStroke,
      },
    },
  ),
};
