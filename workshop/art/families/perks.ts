/*
 * Builds the table of perk icons: under its perk key, an entry holds a `shows` caption and a
 * `paint` function. `family` receives the asset folder, then settings for the whole table (192 by
 * 192 and an indigo token as `standIn`), then the entries. A picture is composed rather than drawn
 * here: imported motifs go through `put`, which takes offset, scale, turn and flip, and `plaque`
 * joins the placed parts under a named kind such as 'guard' or 'wile'. The small helpers at the
 * top are run while the table is being built, so the colours and angles they use must be
 * initialised above it. Painting itself waits until a `paint` function is given a page.
 */
import { C, mix } from '../kit';
import { metals } from '../arms/metals';
import {
  arrow,
  axe,
  bow,
  cleaver,
  crossbow,
  dagaxe,
  dagger,
  flail,
  greatAxe,
  hammer,
  javelin,
  spear,
  sword,
  wolfMace,
} from '../icons/arms';
import { tigerFace, wolfFace } from '../icons/beasts';
import { campfire, sprout } from '../icons/belongings';
import { leaf, linenRoll, medicineJar, mending, scroll } from '../icons/craft';
import { bowl, jue, sack } from '../icons/food';
import { bone, ingots } from '../icons/wares';
import { arm, boot, claw, demon, dressing, drop, eye, fist, footprint, heart, mask, skull } from '../icons/flesh';
import { feather, mountain, tunic } from '../icons/keepsakes';
import { burst, returning, rush, sweep, waves } from '../icons/motion';
import { group, plaque, put, type Part } from '../icons/stage';
import { hoe, scales, seal, writingBrush, yoke } from '../icons/tools';
import {
  breastplate,
  breath,
  broken,
  chain,
  cuirass,
  ding,
  drum,
  flame,
  helmet,
  horn,
  mesh,
  net,
  pennon,
  shield,
  target,
  towerShield,
} from '../icons/war';
import { family } from '../pictures';
import { token } from '../standIns';

/**
 * Shared by the burst behind the broken bone in `crippling_strikes` and by both drops in
 * `executioner`, so a change here recolours all three. The reds of `killing_frenzy` are written
 * out in that entry and do not follow this one.
 */
const blood = '#c9331f';
/**
 * The gold of the sweep that `mastery` lays behind a weapon, and also of the turning arrow in
 * `fast_adaptation` and the streak in `duelist`. Changing it therefore touches twelve mastery
 * pictures and two others at once. The paler gold in `rotation` is a literal of its own and stays
 * as it is.
 */
const glow = '#f0c04a';
/**
 * Mixed once at load from two palette colours, so it follows the palette when azurite or bone
 * changes. `rotation` is its one user: there it colours the second arc, against a gold first arc,
 * so that the two can be told apart at small sizes. Those arcs are the same shape half a turn
 * apart: -2.7 and -0.5 plus 3.14 give 0.44 and 2.64, so move both pairs of numbers together.
 */
const frost = mix(C.azurite, C.bone, 0.55);
/**
 * An angle in radians, close to 45 degrees (a quarter of 3.14 is 0.785). It is the default turn in
 * `mastery`: sword, spear, mace, cleaver, dagger and javelin take it, while the other six pass
 * their own, such as 0.3 for the dagger-axe or -0.6 for the crossbow. `executioner` uses it
 * directly. `duelist` uses it twice, once as the sword's turn and once negated for the streak, so
 * the two keep matching slants when the number changes. It has to stand above the table, because
 * `mastery` reads this constant as soon as the first mastery entry is built.
 */
const UP_RIGHT = 0.78;

/** A weapon that its bearer has mastered, in a ring of gold. */
const mastery = (weapon: Part, turn = UP_RIGHT, scale = 1.12) =>
  plaque('order', sweep(-5.2, 0.9, 196, 44, glow), put(weapon, { turn, scale }));
/** Three points at the same foe. */
const fromAllSides = group(
  ...[0, 2.09, 4.19].map((turn) => put((page) => put(dagger(), { y: 112, scale: 0.6 })(page), { turn })),
);
/**
 * Makes a pair of footprints from one motif: the second is flipped, which turns a left foot into a
 * right one, and both keep the same scale and the same slight turn so that they belong to one
 * walker. The offsets put them 152 apart across and 94 apart in height, with the second higher,
 * since y grows downwards. The result is a single grouped part, so a caller can hand it to
 * `plaque` like any other motif. The colour is left to the caller; `bg_trick_gap` passes bone.
 */
const steps = (hex: string) =>
  group(
    put(footprint(hex), { x: -76, y: 50, scale: 0.74, turn: 0.2 }),
    put(footprint(hex), { x: 76, y: -44, scale: 0.74, turn: 0.2, flip: true }),
  );

/** Framed and painted, shown from 10 px in battle to 96 px in camp. */
export const pictures = family(
  'assets/ui/perk-icons/painted-framed-v1',
  { size: [192, 192], standIn: token(C.indigo) },
  {
    colossus: { shows: '强体: a mighty arm', paint: plaque('guard', put(arm, { scale: 1.08, y: 10, turn: 0.1 })) },
    nine_lives: {
      shows: '命不该绝: a heart that was mended',
      paint: plaque('aid', put(group(heart, dressing('-176,10 0,60 176,20', 64)), { scale: 0.94 })),
    },
    recover: { shows: '调息: a deep breath', paint: plaque('aid', put(breath('#cfe6c6'), {})) },
    adrenaline: {
      shows: '血勇: a heart on fire',
      paint: plaque('aid', put(flame(), { y: -30 }), put(heart, { y: 44, scale: 0.72 })),
    },
    pathfinder: { shows: '识途: mountains', paint: plaque('shot', put(mountain, { scale: 0.92 })) },
    fast_adaptation: {
      shows: '临机应变: one turns about',
      paint: plaque('wile', put(returning(-3.6, 1.1, 138, 70, glow), { scale: 1.1 })),
    },
    crippling_strikes: {
      shows: '致残击: a broken bone',
      paint: plaque(
        'attack',
        burst(0, 0, 120, blood),
        put(broken(put(bone(), { turn: 1.57 }), 24, 0.2), { turn: -0.6, scale: 1.02 }),
      ),
    },
    student: { shows: '学徒: bamboo slips', paint: plaque('craft', put(scroll(), { scale: 0.92 })) },
    dodge: { shows: '身法: light as a feather', paint: plaque('wile', put(feather(), { scale: 0.96 })) },
    fortified_mind: { shows: '定胆: an unmoved face of bronze', paint: plaque('guard', put(mask(C.azurite), {})) },
    steel_brow: {
      shows: '铁额: a blow glances off a helmet',
      paint: plaque('guard', put(helmet({ plume: '' }), { y: 24, scale: 0.98 }), burst(104, -96, 72)),
    },
    quick_hands: {
      shows: '利手: one weapon down, another up',
      paint: plaque('wile', put(axe(), { x: 70, turn: 2.8, scale: 0.86 }), put(sword(), { x: -64, turn: 0.16, scale: 0.98 })),
    },
    executioner: {
      shows: '补刀手: a bloody blade',
      paint: plaque(
        'attack',
        put(cleaver(), { turn: UP_RIGHT, scale: 1.06 }),
        put(drop(blood), { x: 116, y: 110, scale: 0.4 }),
        put(drop(blood), { x: 40, y: 150, scale: 0.26 }),
      ),
    },
    bullseye: {
      shows: '靶心: an arrow in the middle',
      paint: plaque('shot', put(target, { scale: 0.92 }), put(arrow, { x: 66, y: -66, turn: 3.93, scale: 0.86 })),
    },
    backstabber: { shows: '合围: from all sides', paint: plaque('attack', fromAllSides) },
    anticipation: {
      shows: '预判: an eye on the arrow',
      paint: plaque('guard', put(eye(C.azurite), { y: 50, scale: 0.92 }), put(arrow, { y: -94, turn: 1.72, scale: 0.84 })),
    },
    shield_expert: { shows: '盾法精通: a shield', paint: plaque('guard', put(shield(), {})) },
    brawny: { shows: '负重者: a heavy breastplate', paint: plaque('guard', put(breastplate(), {})) },
    relentless: { shows: '不息: a drum that never stops', paint: plaque('attack', put(drum, { scale: 0.9 })) },
    rotation: {
      shows: '换位: two change places',
      paint: plaque('wile', returning(-2.7, -0.5, 140, 62, '#e5c46c'), returning(0.44, 2.64, 140, 62, frost)),
    },
    rally: {
      shows: '振军: a war horn',
      paint: plaque('aid', waves(44, -24, -0.8, [130, 174], '#ffe9a6', 0.5, 24), put(horn, { x: -30, y: 30, scale: 0.78 })),
    },
    taunt: { shows: '挑衅: a mask that provokes', paint: plaque('wile', put(demon, { scale: 0.96 })) },

    sword_mastery: { shows: '剑术精通', paint: mastery(sword()) },
    spear_mastery: { shows: '枪术精通', paint: mastery(spear()) },
    polearm_mastery: { shows: '长兵精通', paint: mastery(dagaxe({ metal: metals.steel }), 0.3) },
    axe_mastery: { shows: '斧钺精通', paint: mastery(axe(), 0.4) },
    hammer_mastery: { shows: '重锤精通', paint: mastery(hammer(), 0.6, 1.02) },
    mace_mastery: { shows: '锤棒精通', paint: mastery(wolfMace()) },
    flail_mastery: { shows: '连枷精通', paint: mastery(flail(), 0.1, 0.98) },
    cleaver_mastery: { shows: '斩刀精通', paint: mastery(cleaver()) },
    dagger_mastery: { shows: '匕首精通', paint: mastery(dagger()) },
    bow_mastery: { shows: '弓术精通', paint: mastery(bow(), 0.5) },
    crossbow_mastery: { shows: '弩术精通', paint: mastery(crossbow, -0.6, 0.98) },
    throwing_mastery: { shows: '投掷精通', paint: mastery(javelin()) },

    lone_wolf: { shows: '独胆: a wolf', paint: plaque('order', put(wolfFace, { scale: 1.04 })) },
    underdog: {
      shows: '破围: a fist bursts its chain',
      paint: plaque('guard', put(chain(true), { y: 30, scale: 1.1 }), burst(0, 20, 150), put(fist, { scale: 0.74, y: 16 })),
    },
    footwork: {
      shows: '脱身: a step away',
      paint: plaque('wile', rush(-20, 30, 0, 190, 74, 40), put(boot(), { x: 40, scale: 0.88, turn: -0.14 })),
    },
    overwhelm: {
      shows: '压制: a broken blade',
      paint: plaque(
        'attack',
        burst(0, 0, 130),
        put(broken(put(sword({ metal: metals.iron }), { turn: 1.57, scale: 1.06 }), 26, 0.3), {}),
      ),
    },
    reach_advantage: {
      shows: '兵势: long arms crossed',
      paint: plaque('attack', put(spear(), { turn: -0.7, scale: 1.02 }), put(dagaxe(), { turn: 0.66, scale: 1.02, flip: true })),
    },
    nimble: { shows: '轻甲流: a light coat', paint: plaque('wile', put(tunic(), { scale: 0.96 })) },
    battle_forged: { shows: '重甲流: a coat of plates', paint: plaque('guard', put(cuirass(metals.iron, C.gold), {})) },
    berserk: {
      shows: '狂战: an axe in flames',
      paint: plaque(
        'attack',
        put(flame(), { scale: 1.04 }),
        put(greatAxe({ metal: metals.black }), { x: 16, turn: 0.3, scale: 0.96 }),
      ),
    },
    head_hunter: { shows: '索首: a skull', paint: plaque('attack', put(skull, { scale: 0.94 })) },
    killing_frenzy: {
      shows: '杀意: a burning eye',
      paint: plaque('attack', put(flame('#c23a22'), { y: -34 }), put(eye('#d8402a'), { y: 40, scale: 0.96 })),
    },
    duelist: {
      shows: '独胆宗师: one sword, no shield',
      paint: plaque(
        'attack',
        rush(40, -40, -UP_RIGHT, 240, 92, 26, glow),
        put(sword({ metal: metals.steel }), { turn: UP_RIGHT, scale: 1.12 }),
      ),
    },
    fearsome: { shows: '威压: a staring mask', paint: plaque('attack', put(mask('#f0a83a'), {})) },
    indomitable: {
      shows: '不屈: a cauldron that nobody lifts',
      paint: plaque('guard', put(ding(metals.gold), { y: 4, scale: 0.92 })),
    },

    bg_labor_body: { shows: '劳作体魄: a hoe', paint: plaque('craft', put(hoe, { scale: 0.96 })) },
    bg_labor_load: { shows: '习重: baskets on a pole', paint: plaque('craft', put(yoke, { scale: 0.92 })) },
    bg_formation_together: {
      shows: '并肩: shield beside shield',
      paint: plaque(
        'guard',
        put(towerShield(C.cinnabar), { x: -84, scale: 0.9 }),
        put(towerShield(C.malachite), { x: 84, scale: 0.9 }),
      ),
    },
    bg_formation_guard: {
      shows: '守阵: spears over a shield',
      paint: plaque(
        'guard',
        put(spear(), { x: -110, y: -10, turn: -0.1 }),
        put(spear(), { x: 110, y: -10, turn: 0.1 }),
        put(shield(C.malachite), { y: 66, scale: 0.72 }),
      ),
    },
    bg_soldier_steady: { shows: "稳军: a veteran's helmet", paint: plaque('aid', put(helmet(), { scale: 0.94, y: 6 })) },
    bg_soldier_read: {
      shows: '识招: an eye on the blade',
      paint: plaque('attack', put(sword(), { y: -60, turn: 1.57, scale: 0.98 }), put(eye(C.ochre), { y: 62, scale: 0.84 })),
    },
    bg_hunt_net: { shows: '善网: a cast net', paint: plaque('shot', put(net(), { scale: 1 })) },
    bg_hunt_drag: {
      shows: '牵网: a hand in the meshes',
      paint: plaque('shot', put(mesh, { scale: 1 }), put(fist, { y: 26, scale: 0.72 })),
    },
    bg_trick_feint: {
      shows: '佯攻: which of the two blades strikes?',
      paint: plaque('wile', (page) => {
        // This entry gives `plaque` a function of its own instead of two `put` parts, because the
        // opacity has to change between the two swords. `globalAlpha` belongs to the canvas
        // context and not to one shape, so it must be set before the first sword is painted, and
        // it stays in force until it is set again.
        page.g.globalAlpha = 0.55;
        // `put` only returns a painter; the trailing `(page)` is what runs it here, and without
        // that call nothing would appear. Blade, fittings and hilt are all given dark colours, so
        // at 0.55 opacity this sword reads as the shadow of the other. Its placing mirrors the
        // real one: x -40 and turn -0.5 against x 40 and turn 0.5, at the same scale of 1.02.
        // Change the two calls together to keep the feint symmetrical.
        put(sword({ metal: metals.black, fittings: metals.black, hilt: C.ink }), { x: -40, turn: -0.5, scale: 1.02 })(page);
        // Puts full opacity back by hand. Without this line the real sword would be as faint as
        // the shadow, and so would whatever is painted later on the same context. It sets a plain
        // 1 and does not restore an earlier value, so it relies on the painting having started out
        // fully opaque.
        page.g.globalAlpha = 1;
        // Painted second, so it lies over the shadow wherever the two blades cross. It passes no
        // materials, which leaves the sword in its default colours and makes it the one the eye
        // takes for real.
        put(sword(), { x: 40, turn: 0.5, scale: 1.02 })(page);
      }),
    },
    bg_trick_gap: { shows: '乘隙: steps', paint: plaque('wile', steps(C.bone)) },
    bg_menace_presence: { shows: '凶势: a tiger', paint: plaque('attack', put(tigerFace, { scale: 1.02 })) },
    bg_menace_weak: { shows: '欺弱: a claw', paint: plaque('attack', put(claw(), { scale: 0.98 })) },
    bg_command_self: { shows: '自持: a seal of office', paint: plaque('aid', put(seal(), { scale: 0.92 })) },
    bg_command_order: { shows: "号令: a general's pennon", paint: plaque('aid', put(pennon(), { x: 16, scale: 0.94 })) },
    bg_craft_save: { shows: '节料: bars of iron', paint: plaque('craft', put(ingots(), { scale: 0.94 })) },
    bg_craft_field: { shows: '战地修甲: plates are laced again', paint: plaque('craft', put(mending, { scale: 0.96 })) },
    bg_medic_bandage: { shows: '熟手包扎: a roll of linen', paint: plaque('shot', put(linenRoll, {})) },
    bg_medic_field: { shows: '战地处置: a medicine jar', paint: plaque('shot', put(medicineJar, { scale: 0.96 })) },
    bg_wild_rest: { shows: '野息: a camp fire', paint: plaque('shot', put(campfire, { scale: 0.96 })) },
    bg_wild_breathe: {
      shows: '缓息: breath and leaves',
      paint: plaque('shot', put(breath('#cfe6c6'), { scale: 1 }), put(leaf('#93c06a'), { x: 20, y: 10, turn: 0.6, scale: 0.56 })),
    },
    bg_study_teach: { shows: '传习: a writing brush', paint: plaque('craft', put(writingBrush, { scale: 0.96 })) },
    bg_study_practice: {
      shows: '研习: brush and slips',
      paint: plaque('craft', put(scroll(), { scale: 0.86, y: 20 }), put(writingBrush, { x: 40, y: -30, scale: 0.74 })),
    },
    bg_social_bargain: { shows: '议价: scales', paint: plaque('craft', put(scales, { scale: 0.94 })) },
    bg_social_remedy: { shows: '周旋: a cup of wine', paint: plaque('craft', put(jue, { scale: 0.9 })) },
    bg_survive_escape: {
      shows: '惜命: a burst chain',
      paint: plaque('wile', put(burst(0, 0, 90), {}), put(chain(true), { turn: -0.5, scale: 1.2 })),
    },
    bg_survive_growth: { shows: '成材: a seedling in the rock', paint: plaque('shot', put(sprout, { scale: 0.94 })) },
    bg_supply_save: { shows: '节用: a sack of grain', paint: plaque('craft', put(sack(), { scale: 0.94 })) },
    bg_supply_meal: { shows: '备膳: a bowl of millet', paint: plaque('craft', put(bowl, { scale: 0.96 })) },
  },
);
