import { C, band, curve, line, mix, oval, wood } from '../kit';
import { emberEdge, patterns } from '../arms/blades';
import { metals } from '../arms/metals';
import {
  arrow,
  axe,
  bar,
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
import { leaf, linenRoll, medicineJar, mending, scroll, waterClock } from '../icons/craft';
import { bowl } from '../icons/food';
import { arm, boot, claw, demon, drop, eye, fist, footprint, ghost, heart, maw, rents, wing } from '../icons/flesh';
import { bolt, burst, returning, rush, sweep, waves } from '../icons/motion';
import { EVEN, flat, group, medal, put, type Part } from '../icons/stage';
import {
  banner,
  boulder,
  breastplate,
  breath,
  broken,
  cuirass,
  ding,
  flame,
  gong,
  helmet,
  horn,
  net,
  pennon,
  shield,
  target,
  towerShield,
} from '../icons/war';
import { family } from '../pictures';
import { token } from '../standIns';

/**
 * This red is used for more than drops: it also colours the swings of `cleave` and `bawang-sweep`,
 * the spear shafts and burst of the thrusting icons, and the rents of the tiger. A change here
 * shows in all of them.
 */
const blood = '#c9331f';
/**
 * The cold tone for wind and voices, and also for one of the two arrows in `rotation-skill`, where
 * it has to stand apart from the yellow of the other.
 */
const frost = mix(C.azurite, C.bone, 0.55);
/**
 * The warm tone for the trails of motion behind the golden swords, the great axe and the hooked
 * blade.
 */
const ember = '#f0b04a';
/**
 * Nearly an eighth of a turn, in radians (Math.PI / 4 is about 0.785). As a `turn` it tips an
 * upright weapon towards the upper right. `rush` takes its heading from the right instead, where
 * up is negative, so the same direction is passed there as -RIGHT_UP. Keep the two signs paired,
 * or the trail will not lie along the weapon.
 */
const RIGHT_UP = 0.78;

/**
 * One stride made of two copies of the same print. The second is flipped to serve as the other
 * foot and lies 160 to the right of the first and 106 above it, so the steps lead towards the
 * upper right.
 */
const footprints = group(
  put(footprint(), { x: -76, y: 56, scale: 0.72, turn: 0.3 }),
  put(footprint(), { x: 84, y: -50, scale: 0.72, turn: 0.3, flip: true }),
);
/** A bow bent to its full draw, the arrow on the string. */
const drawnBow: Part = (page) => {
  // The five widths answer to the five points: 46 at the grip (92, 0), 40 at the bends and 26 at
  // the tips, so a point added to the line needs a width as well. The tips lie at x -24 and the
  // grip at 92, which makes the stave bulge to the right.
  page.form(band(line('-24,-196 62,-130 92,0 62,130 -24,196'), [26, 40, 46, 40, 26], false), wood(C.rust, { line: 13 }));
  // The string is drawn in two halves, upper then lower, because at full draw it has a sharp
  // corner where the arrow sits.
  for (const side of [-1, 1]) {
    // Both halves end at (-128, 0), 104 behind the tips, and so meet in one point. They start at
    // 192 and not at 196, just inside the ends of the stave, so that the string seems to be tied
    // to it.
    const string = line([-24, side * 192], [-128, 0]);
    page.inlay(string, 19, C.bone, EVEN);
  }
  // `put` only returns a part, so it must be called with the page at once for anything to appear.
  // The quarter turn lays the upright arrow flat, pointing from the drawn string to the grip, and
  // painting it last brings it in front of both.
  put(arrow, { x: 20, turn: Math.PI / 2, scale: 0.88 })(page);
};
const brushCross: Part = (page) => {
  // Each stroke gets both of its layers before the next one begins. The second stroke therefore
  // crosses the first with its dark edge unbroken; with all the dark layers first, the two reds
  // would run together in the middle.
  for (const points of ['-132,-140 -20,-14 138,136', '136,-142 10,4 -130,142']) {
    // The wide stroke is the border of the narrow one: 86 against 62 leaves 12 on either side.
    // Points, head, tail and roughness are the same for both, and have to stay so, or the border
    // would be thicker in some places than in others.
    page.ink(line(points), 86, { head: 0.7, tail: 0.5, rough: 0.04 });
    page.ink(line(points), 62, { hex: '#e2553a', alpha: 1, head: 0.7, tail: 0.5, rough: 0.04 });
  }
};
/** The sun behind the hills: the day's work is done. */
const sunset: Part = (page) =>
  page.inside(oval(0, 0, 204), () => {
    // The picture is built from back to front. The sun reaches from y -106 to 138, and the hills
    // painted after it cover its lower part, which is what makes it look as if it were setting.
    page.form(oval(0, 16, 122), flat('#e8863a', { line: 13, bulge: 0.3 }));
    // Each pair is the height of a streak of cloud and half its length. The streak rises a little
    // to the right: [-76, 176] runs from (-176, -70) through (0, -76) to (176, -84). That one
    // crosses the sun, while the short one at -120 passes just above it.
    for (const [y, half] of [
      [-120, 80],
      [-76, 176],
    ])
      page.ink(line([-half, y + 6], [0, y], [half, y - 8]), 18, { hex: C.ochre, alpha: 0.9, head: 0.1, tail: 0.1 });
    // The far range. Its sides and foot lie at 230, beyond the clipping circle of 204, so the
    // straight edges of the shape and their outline stay out of sight and only the crest shows.
    page.form(
      curve('-230,60! -130,20 -60,64 30,36 110,80 230,30! 230,230! -230,230!'),
      flat(mix(C.indigo, C.ink, 0.3), { line: 15 }),
    );
    // The near range comes last and its crest is lower, between y 96 and 150, so a strip of the
    // far range stays visible above it. Raising these points would swallow that strip.
    page.form(
      curve('-230,130! -120,96 20,150 120,112 230,140! 230,230! -230,230!'),
      flat(mix(C.pine, C.ink, 0.35), { line: 13 }),
    );
  });
/**
 * Each place is x, y and scale, in that order: [-120, 62, 0.26] sets a drop of about a quarter
 * size to the left and a little below the middle. The result is a single part, so it can stand in
 * a medal beside any other.
 */
const flyingDrops = (...places: [number, number, number][]): Part =>
  group(...places.map(([x, y, scale]) => put(drop(blood), { x, y, scale })));

/** A subject on a round plate, shown at 30 to 66 px. The ground tells what it is for. */
export const pictures = family(
  'assets/icons/combat-abilities',
  { size: [192, 192], standIn: token(C.rust) },
  {
    slash: { shows: '劈砍: a sword and its swing', paint: medal('attack', sweep(-3, -0.1, 176), put(sword(), { turn: 0.5 })) },
    cleave: {
      shows: '放血斩: a sabre and the blood behind it',
      paint: medal(
        'attack',
        sweep(-3, -0.1, 178, 80, blood),
        put(cleaver(), { turn: 0.5 }),
        flyingDrops([-120, 62, 0.26], [128, 92, 0.34]),
      ),
    },
    decapitate: {
      shows: '斩首: a helmet struck off',
      paint: medal(
        'attack',
        put(helmet({ metal: metals.bronze }), { y: -60, scale: 0.74, turn: 0.34 }),
        put(cleaver(), { x: 10, y: 110, turn: 1.4, scale: 0.94 }),
        flyingDrops([-150, 20, 0.24]),
      ),
    },
    riposte: {
      shows: '反击: one blade turns the other aside',
      paint: medal(
        'guard',
        put(sword({ metal: metals.rustyIron, hilt: C.soot, fittings: metals.iron }), { x: 16, turn: -0.8, scale: 0.94 }),
        put(sword(), { x: -16, turn: 0.8 }),
        burst(0, -58, 72),
      ),
    },
    'taie-thrust': {
      shows: '直刺: the broad golden sword, straight ahead',
      paint: medal(
        'attack',
        rush(70, -70, -RIGHT_UP, 260, 96, 30, ember),
        put(sword({ metal: metals.gold, width: 104, hilt: C.malachite }), { turn: RIGHT_UP }),
      ),
    },
    'taie-sweep': {
      shows: '挥砍: the broad golden sword in a wide arc',
      paint: medal(
        'attack',
        sweep(-3.6, 0.5, 182, 78, ember),
        put(sword({ metal: metals.gold, width: 104, hilt: C.malachite }), { turn: -0.5 }),
      ),
    },
    'ganjiang-flame': {
      shows: '焚剑: a sword in flames',
      paint: medal(
        'attack',
        put(flame(), { x: 14, y: -14, scale: 1.02 }),
        put(sword({ metal: metals.darkBronze, pattern: (_, outline) => emberEdge(outline) }), { turn: 0.3, scale: 1.02 }),
      ),
    },
    'moye-shadow': {
      shows: '影刺: a slim blue sword and its shadow',
      paint: medal(
        'wile',
        (page) => {
          // The shadow is the same sword shape at the same turn and width, all in black and
          // shifted to the upper left. It shares its alpha through the canvas context, since the
          // sword itself is given no alpha here.
          page.g.globalAlpha = 0.5;
          put(sword({ metal: metals.black, fittings: metals.black, hilt: C.ink, width: 66 }), { x: -62, y: -26, turn: 0.6 })(
            page,
          );
          // Alpha is a state of the context and not of this one drawing. Without setting it back,
          // the blue sword that follows would be in danger of coming out half transparent as well.
          page.g.globalAlpha = 1;
        },
        put(
          sword({
            metal: metals.steel,
            fittings: metals.steel,
            hilt: C.azurite,
            width: 66,
            // The sword hands two values to its pattern. The water pattern needs only the first,
            // whereas the flaming sword above ignores that one and works from the outline, the
            // second.
            pattern: (tip) => patterns.water(tip, C.azurite),
          }),
          {
            x: 34,
            y: 20,
            turn: 0.6,
          },
        ),
      ),
    },
    'longya-ironcut': {
      shows: '斩铁: a blade goes through an iron bar',
      paint: medal(
        'attack',
        bar([-196, 60], [-40, 22], 66),
        bar([56, 10], [196, -46], 66),
        burst(8, 30, 130),
        put(cleaver({ hilt: C.malachite }), { x: 14, turn: 0.16 }),
      ),
    },
    puncture: {
      shows: '透甲: a dagger finds the gap in the plates',
      paint: medal(
        'attack',
        put(cuirass(metals.bronze, C.cinnabar, 4), { x: -34, y: 34, scale: 0.9 }),
        put(dagger(), { x: 66, y: -62, turn: 3.9, scale: 0.86 }),
      ),
    },
    'jingke-execute': {
      shows: '见血封喉: the dagger that lay in the map',
      paint: medal(
        'attack',
        put(scroll(), { y: 62, scale: 0.96, turn: -0.16 }),
        put(dagger({ hilt: C.cinnabar }), { y: -22, turn: 0.78, scale: 1.02 }),
        flyingDrops([132, 10, 0.3]),
      ),
    },
    chop: {
      shows: '斧劈: an axe coming down',
      paint: medal('attack', sweep(-0.5, -3.5, 180), put(axe(), { turn: -0.3, x: 26, y: 8 })),
    },
    'split-shield': {
      shows: '破盾: an axe in a broken shield',
      paint: medal(
        'attack',
        put(broken(shield(C.azurite, ''), 40), { scale: 0.88, y: 14 }),
        put(axe(), { x: 34, y: -34, turn: 0.1 }),
      ),
    },
    'pangu-cleave': {
      shows: '旋身横斩/开天辟地: a great axe all the way round',
      paint: medal(
        'attack',
        sweep(1.2, -4.6, 194, 70, ember),
        put(greatAxe({ metal: metals.black, hilt: C.gold }), { turn: 0.2, scale: 0.94 }),
      ),
    },
    bash: {
      shows: '重击: a hammer where it lands',
      paint: medal('attack', burst(-56, -66, 168), put(hammer(), { turn: -0.5, x: 10, y: 6 })),
    },
    'destroy-armor': {
      shows: '碎甲: a hammer bursts a breastplate',
      paint: medal(
        'attack',
        put(broken(breastplate(), 18), { x: -20, y: 40, scale: 0.86 }),
        put(hammer({ metal: metals.bronze }), { x: 66, y: -66, turn: -0.7, scale: 0.74 }),
      ),
    },
    'jingang-shatter': {
      shows: '震地碎甲/金刚碎: the ground bursts under a hammer',
      paint: medal(
        'attack',
        burst(0, 112, 214),
        put(hammer({ metal: metals.black, hilt: C.cinnabar }), { y: -20, turn: Math.PI, scale: 1.02 }),
      ),
    },
    'knock-out': {
      shows: '击晕: a club on a helmet, and stars',
      paint: medal(
        'attack',
        put(helmet({ plume: '' }), { x: -34, y: 54, scale: 0.76, turn: -0.14 }),
        put(wolfMace({ metal: metals.bronze }), { x: 72, y: -62, turn: -0.8, scale: 0.8 }),
        burst(-110, -104, 54),
        burst(-24, -150, 36),
      ),
    },
    'leigong-thunder': {
      shows: '铁索乱舞/雷霆万钧: a flail and lightning',
      paint: medal(
        'attack',
        bolt('96,-206! 190,-196! 130,-70! 186,-74! 60,140! 92,-4! 36,4!'),
        put(flail(), { x: -14, y: 10, scale: 0.96 }),
      ),
    },
    punch: { shows: '拳击: a fist', paint: medal('attack', burst(0, -30, 196), put(fist, { y: 14, scale: 0.86 })) },
    thrust: {
      shows: '刺击: a spear thrust forwards',
      paint: medal('attack', rush(64, -64, -RIGHT_UP), put(spear(), { turn: RIGHT_UP, scale: 1.06 })),
    },
    spearwall: {
      shows: '矛墙: spears side by side',
      paint: medal(
        'guard',
        put(spear(), { x: -112, y: 34, turn: -0.16, scale: 0.92 }),
        put(spear(), { x: 112, y: 34, turn: 0.16, scale: 0.92 }),
        put(spear(), { y: -2, scale: 1.02 }),
      ),
    },
    impale: {
      shows: '穿刺: a long point goes through a breastplate',
      paint: medal(
        'attack',
        put(breastplate(metals.bronze), { x: -24, y: 26, scale: 0.84 }),
        put(spear({ hilt: blood }), { x: 66, y: -66, turn: RIGHT_UP, scale: 0.84 }),
        burst(-6, 14, 56, blood),
      ),
    },
    'hook-pull': {
      shows: '钩拽/霸王擒将: a hooked blade draws someone near',
      paint: medal('attack', sweep(-1.1, -4.2, 190, 60, ember), put(dagaxe(), { x: 10, y: 6, turn: 0.24, scale: 1.08 })),
    },
    'bawang-sweep': {
      shows: '横扫千军/裂地横扫: a spear sweeps wide',
      paint: medal(
        'attack',
        sweep(-3.5, 0.34, 188, 84, blood),
        put(spear({ metal: metals.gold, hilt: blood }), { y: 30, turn: 0.9, scale: 0.98 }),
      ),
    },
    shoot: { shows: '射击: a drawn bow', paint: medal('shot', put(drawnBow, { turn: -0.5, scale: 0.94 })) },
    'aimed-shot': {
      shows: '瞄准射击: an arrow and its target',
      paint: medal(
        'shot',
        put(target, { x: 44, y: -40, scale: 0.76 }),
        put(arrow, { x: -40, y: 42, turn: RIGHT_UP, scale: 0.84 }),
      ),
    },
    'yangyouji-snipe': {
      shows: '百步穿杨: an arrow through a willow leaf',
      paint: medal(
        'shot',
        put(leaf('#9cc25a'), { x: 20, y: -16, turn: -0.72, scale: 1.02 }),
        put(arrow, { turn: RIGHT_UP, scale: 1.02 }),
      ),
    },
    reload: {
      shows: '装填: a crossbow and a new bolt',
      paint: medal(
        'shot',
        put(crossbow, { y: 40, turn: -0.3, scale: 0.96 }),
        put(arrow, { x: -34, y: -104, turn: 1.27, scale: 0.62 }),
      ),
    },
    throw: {
      shows: '投掷: a javelin in flight',
      paint: medal('shot', rush(20, -20, -RIGHT_UP, 220, 66, 26), put(javelin(), { turn: RIGHT_UP, scale: 1.02 })),
    },
    'feilian-throw': {
      shows: '疾风掷: the wind carries a javelin',
      paint: medal(
        'shot',
        put(breath(frost), { x: -10, y: 20, scale: 0.98 }),
        put(javelin({ hilt: C.azurite }), { turn: RIGHT_UP, scale: 1.06 }),
      ),
    },
    'rock-throw': {
      shows: '投石: a boulder in flight',
      paint: medal('shot', rush(10, -10, -RIGHT_UP, 220, 96, 34), put(boulder, { x: 48, y: -44, scale: 0.72 })),
    },
    shieldwall: {
      shows: '盾墙: shields overlap',
      paint: medal(
        'guard',
        put(towerShield(C.cinnabar), { x: -104, y: 8, scale: 0.78 }),
        put(towerShield(C.cinnabar), { x: 104, y: 8, scale: 0.78 }),
        put(towerShield(C.cinnabar), { scale: 0.94 }),
      ),
    },
    'knock-back': {
      shows: '推撞: a shield thrust forwards',
      paint: medal(
        'guard',
        rush(40, 0, 0, 250, 86, 38),
        put(shield(), { x: 42, scale: 0.78 }),
        burst(180, -60, 44),
        burst(186, 64, 34),
      ),
    },
    'indomitable-skill': {
      shows: '不屈: a bronze cauldron that nobody lifts',
      paint: medal('guard', put(ding(metals.gold), { y: 6, scale: 0.9 })),
    },
    bite: { shows: "撕咬: a wolf's jaws", paint: medal('attack', put(wolfFace, { scale: 1 })) },
    'qiongqi-pounce': {
      shows: '蛮横冲锋/伏击飞扑/飞扑: a tiger and its claws',
      paint: medal('attack', put(tigerFace, { x: 0, y: -8 }), put(rents(blood, 40), { x: 60, y: 74, scale: 0.56 })),
    },
    'grab-slam': {
      shows: '崩阵摔: a huge hand comes down',
      paint: medal('attack', burst(0, 150, 210), put(claw(mix(C.moss, C.skinDark, 0.4)), { y: -22, scale: 0.92 })),
    },
    'qiongqi-leap': { shows: '凶翼跃: a wing', paint: medal('wile', put(wing(), { x: -22, y: 8, scale: 0.84 })) },
    'devour-corpse': { shows: '噬尸: a maw', paint: medal('wile', put(maw, { scale: 0.96 })) },
    'ghost-howl': {
      shows: '恐鸣/婴啼摄魂: a drowned face cries out',
      paint: medal(
        'wile',
        waves(0, 0, 0, [150, 194], frost),
        waves(0, 0, Math.PI, [150, 194], frost),
        put(ghost, { scale: 0.74 }),
      ),
    },
    'terror-howl': { shows: '怨嚎: a wailing face', paint: medal('wile', put(ghost, { scale: 0.98 })) },
    move: { shows: '移动: footprints', paint: medal('order', footprints) },
    'footwork-skill': {
      shows: '脱身: a step away',
      paint: medal('wile', rush(-20, 30, 0, 190, 74, 40), put(boot(), { x: 44, scale: 0.84, turn: -0.14 })),
    },
    'rotation-skill': {
      shows: '换位: two change places',
      paint: medal('wile', returning(-2.7, -0.5, 136, 62, '#e5c46c'), returning(0.44, 2.64, 136, 62, frost)),
    },
    'swap-weapons': {
      shows: '切换: one weapon down, another up',
      paint: medal('order', put(axe(), { x: 62, turn: 2.8, scale: 0.8 }), put(sword(), { x: -62, turn: 0.16, scale: 0.92 })),
    },
    'recover-skill': { shows: '调息: a deep breath', paint: medal('aid', put(breath('#cfe6c6'), { scale: 0.96 })) },
    'adrenaline-skill': {
      shows: '血激: a heart on fire',
      paint: medal('aid', put(flame(), { y: -30, scale: 0.98 }), put(heart, { y: 44, scale: 0.7 })),
    },
    'taunt-skill': { shows: '挑衅/尾契同伤: a mask that provokes', paint: medal('wile', put(demon, { scale: 0.9 })) },
    'rally-skill': {
      shows: '振军: a war horn',
      paint: medal('aid', waves(40, -20, -0.8, [130, 172], '#ffe9a6', 0.5, 24), put(horn, { x: -34, y: 34, scale: 0.74 })),
    },
    'banner-inspire-skill': { shows: '振奋: a war banner', paint: medal('aid', put(banner(), { scale: 0.94, x: -6 })) },
    'bg-command-order': { shows: "号令: a general's pennon", paint: medal('aid', put(pennon(), { x: 16, scale: 0.92 })) },
    'bg-field-repair': {
      shows: '战地修甲: plates are laced again',
      paint: medal('aid', put(mending, { scale: 0.92 })),
    },
    'bg-field-medic': { shows: '战地处置: a medicine jar', paint: medal('aid', put(medicineJar, { scale: 0.92 })) },
    'bg-bandage': { shows: '包扎: a roll of linen', paint: medal('aid', put(linenRoll, { scale: 0.96 })) },
    'bg-throw-net-hemp-v2': { shows: '投网: a net in flight', paint: medal('shot', put(net(), { scale: 1 })) },
    'bg-escape-net-hemp-v2': {
      shows: '挣脱: an arm breaks out of a net',
      paint: medal('wile', put(net(true), { scale: 1.02 }), put(arm, { x: 30, y: 24, scale: 0.8, turn: 0.2 })),
    },
    'bg-free-ally-hemp-v1': {
      shows: '解网: a knife cuts the meshes',
      paint: medal('aid', put(net(true), { scale: 1.02 }), put(dagger(), { x: 30, y: 0, turn: 0.7, scale: 0.86 })),
    },
    'bg-use-meal': { shows: '食用口粮: a bowl of millet', paint: medal('aid', put(bowl, { scale: 0.94, y: 6 })) },
    'bg-study': { shows: '研习: bamboo slips', paint: medal('aid', put(scroll(), { scale: 0.88 })) },
    wait: { shows: '等待: a water clock', paint: medal('order', put(waterClock, { scale: 0.94 })) },
    'end-turn': { shows: '结束回合: the sun goes down', paint: medal('order', sunset) },
    cancel: { shows: '取消: struck out', paint: medal('order', put(brushCross, {})) },
    'retreat-alt': { shows: '撤退: the gong that calls back', paint: medal('attack', put(gong, { scale: 0.9 })) },
    'detail-toggle': { shows: '详情: an eye', paint: medal('order', put(eye(), { scale: 0.96 })) },
  },
);
