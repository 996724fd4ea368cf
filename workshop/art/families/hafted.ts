import { C, curve, line, mix, oval, wood, type Points } from '../kit';
import {
  axeHead,
  blockHead,
  chain,
  clubShape,
  ironBound,
  lashings,
  melonHead,
  rods,
  spearHead,
  spikes,
  stoneHead,
  studs,
} from '../arms/heads';
import { jade, metals } from '../arms/metals';
import { beastMask, cloudHook } from '../arms/ornaments';
import { bindings, collar, gem, long, oneHanded, pendant, shaft, tassel, wrap } from '../arms/parts';
import { fits, type Fit } from '../pawn';
import { family } from '../pictures';
import { weaponOf } from '../standIns';

const axe: Points = '0,6 -40,0 -46,40 0,32';
const hammer: Points = '-20,0 20,0 20,24 -20,24';
/**
 * Serves the long flails w_flail_4 and w_flail_5 too, since their group passes this outline and
 * not `flail`.
 */
const mace: Points = '-8,0 8,0 10,44 -10,44';
const flail: Points = '-3,0 30,20 34,50 22,52 20,26';

/**
 * The fit is compared by identity, so it has to be the very object held in `fits`; a copy of
 * fits.long would get the one-handed numbers -96 and 26 in place of -150 and 70.
 */
const kind = (hex: string, fit: Fit, head: Points) => ({
  size: [512, 512] as const,
  standIn: weaponOf(hex, fit, fit === fits.long ? -150 : -96, fit === fits.long ? 70 : 26, head),
  sprite: { kind: 'equipment', fit } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

const { bronze, oldBronze, iron, rustyIron, steel, black, gold } = metals;
/**
 * Mixed once so that a haft and a club on it can share the same wood: w_hammer_5 uses this colour
 * for both, as w_mace_2 does with `dark`.
 */
const red = mix(C.wood, C.cinnabar, 0.4);
const dark = mix(C.wood, C.soot, 0.5);

export const pictures = {
  ...family(folder, kind(C.bronze, fits.oneHanded, axe), {
    w_axe_1: {
      shows: '伐木斧: woodcutter’s axe',
      paint: oneHanded((page) => {
        shaft(page, -262, 92, { crooked: 5 });
        axeHead(page, { y: -214, metal: rustyIron, reach: 104, up: 44, down: 64, neck: 26 });
      }),
    },
    w_axe_4: {
      shows: '青铜战斧: bronze hand axe',
      paint: oneHanded((page) => {
        shaft(page, -284, 96);
        axeHead(page, { y: -226, metal: bronze, reach: 122, up: 66, down: 76, neck: 26 });
        bindings(page, [-162, -146], 30, C.cinnabar);
        wrap(page, 40, 84, 26, C.rust);
      }),
    },
    w_axe_3: {
      shows: '铁刃战斧: iron battle axe with a spike behind',
      paint: oneHanded((page) => {
        shaft(page, -300, 100, { hex: dark, foot: iron });
        axeHead(page, { y: -236, metal: iron, reach: 132, up: 92, down: 80, back: 'spike' });
        ironBound(page, [-166]);
        wrap(page, 40, 84, 27, C.cinnabar);
      }),
    },
    w_axe_8: {
      shows: '镂纹精铁斧: fine iron axe with openwork clouds',
      paint: oneHanded((page) => {
        shaft(page, -312, 100, { hex: C.lacquer, glossy: true, foot: gold });
        // Hung before the head and the collar are painted. The collar at -178 then covers the
        // place near -184 where the tassel is tied; painted last, the tassel would lie on top of
        // the collar.
        tassel(page, 8, -184, 70, 22, C.cinnabar);
        axeHead(page, {
          y: -240,
          metal: steel,
          reach: 142,
          up: 108,
          down: 104,
          back: 'spike',
          // `axeHead` calls this with the painting to draw on, so ornaments for the blade use `p`.
          // The hooks sit at -262 and -214, about evenly around the head's y of -240, and their
          // last arguments -1 and 1 turn them opposite ways.
          face: (p) => {
            cloudHook(p, -66, -262, 42, C.gold, -1);
            cloudHook(p, -66, -214, 42, C.gold, 1);
          },
        });
        collar(page, -178, 34, 18, gold.body({ line: 6 }));
        wrap(page, 40, 84, 27, C.indigo);
      }),
    },
  }),
  ...family(folder, kind(C.bronze, fits.long, axe), {
    w_axe_2: {
      shows: '宣花大斧: broad two-handed axe',
      paint: long((page) => {
        shaft(page, -410, 186);
        axeHead(page, { y: -330, metal: oldBronze, reach: 158, up: 108, down: 112, neck: 34 });
        bindings(page, [-256, -240, -224], 30, C.hemp);
      }),
    },
    w_axe_5: {
      shows: '重刃大钺: heavy executioner’s yue with a round hole',
      paint: long((page) => {
        shaft(page, -420, 186, { hex: red, foot: bronze });
        axeHead(page, {
          y: -326,
          metal: bronze,
          reach: 176,
          up: 124,
          down: 124,
          neck: 58,
          back: 'none',
          // The round hole is painted, not cut, so the background doesn't show through it. A
          // bronze oval of 30 by 32 makes the rim and a dark one of 15 by 17 the opening, which
          // leaves a rim 15 wide all round. Both must keep the head's y of -326 to stay centred on
          // the blade.
          face: (p) => {
            p.form(oval(-74, -326, 30, 32), bronze.body({ line: 8, tone: 0.08 }));
            p.form(oval(-74, -326, 15, 17), { ...wood(C.soot), line: 6 });
          },
        });
        // Two pairs of lashings, above and below the head's centre at -326, leave the middle of
        // the neck bare.
        lashings(page, [-372, -350, -300, -278], 50, C.cinnabar);
        wrap(page, 56, 110, 27, C.rust);
      }),
    },
    w_axe_6: {
      shows: '长斧: narrow axe and point on a long haft',
      paint: long((page) => {
        shaft(page, -430, 206, { hex: dark, foot: iron });
        axeHead(page, { y: -352, metal: iron, reach: 122, up: 70, down: 122, back: 'spike', neck: 26 });
        // With its tip at -516 and a length of 96 the point ends at -420, ten units past the top
        // of the haft at -430. That overlap prevents a gap between the two.
        spearHead(page, { tip: -516, length: 96, half: 18, metal: iron, kind: 'lozenge' });
        tassel(page, 4, -296, 64, 24, C.cinnabar);
        ironBound(page, [-296, 90, 120]);
      }),
    },
    w_axe_7: {
      shows: '兽面巨钺: giant yue with a beast’s face',
      paint: long((page) => {
        shaft(page, -438, 194, { hex: C.lacquer, glossy: true, foot: gold });
        axeHead(page, {
          y: -324,
          metal: bronze,
          reach: 204,
          up: 146,
          down: 146,
          neck: 72,
          back: 'none',
          edge: steel,
          face: (p) => beastMask(p, -92, -322, 1.05, gold, C.cinnabar),
        });
        lashings(page, [-384, -262], 52, C.cinnabar);
        // Caps the haft: the ornament spans roughly -462 to -420 and so covers the haft's end at
        // -438. It has to come after `shaft`.
        page.form(curve('-22,-430! 0,-462 22,-430! 0,-420'), gold.body({ line: 6 }));
        tassel(page, 4, -236, 84, 30, C.cinnabar);
        collar(page, -236, 36, 18, gold.body({ line: 6 }));
      }),
    },
    w_longhaft_axe_2: {
      shows: '铜刃长斧: bronze blade tied to a long haft',
      paint: long((page) => {
        shaft(page, -440, 210, { crooked: 4 });
        axeHead(page, { y: -386, metal: oldBronze, reach: 112, up: 60, down: 64, neck: 28, back: 'none' });
        lashings(page, [-428, -344, -328], 42, C.hemp);
      }),
    },
    w_longhaft_axe_1: {
      shows: '断阵长斧: iron axe on an iron-bound haft',
      paint: long((page) => {
        shaft(page, -450, 210, { hex: dark, foot: iron });
        axeHead(page, { y: -382, metal: iron, reach: 150, up: 100, down: 84, back: 'poll' });
        ironBound(page, [-310, -280, 90, 130]);
        tassel(page, 4, -310, 54, 20, C.azurite);
      }),
    },
    w_longhaft_axe_3: {
      shows: '劈山长斧: mountain-splitter, a huge steel crescent',
      paint: long((page) => {
        shaft(page, -456, 210, { hex: C.cinnabar, glossy: true, foot: bronze });
        axeHead(page, {
          y: -366,
          metal: steel,
          reach: 176,
          up: 140,
          down: 136,
          neck: 30,
          back: 'spike',
          face: (p) => cloudHook(p, -84, -366, 52, C.cinnabar, -1),
        });
        // The steel point reaches down to -438, below the haft's top at -456, and therefore hides
        // the cut end of the wood.
        page.form(curve('-16,-448! 0,-500! 16,-448! 0,-438'), steel.body({ line: 6 }));
        tassel(page, 4, -304, 70, 28, C.bone);
        ironBound(page, [-302, 90, 120], 30, bronze);
      }),
    },
    w_unique_pangu: {
      shows: '盘古斧: the axe that parted heaven and earth: rough as rock, light in its cracks',
      paint: long((page) => {
        shaft(page, -452, 202, { hex: mix(C.wood, C.ink, 0.35), width: 30, crooked: 6 });
        const glow = mix(C.ochre, C.bone, 0.3);
        axeHead(page, {
          y: -316,
          metal: black,
          reach: 238,
          up: 176,
          down: 172,
          neck: 64,
          back: 'blade',
          edge: gold,
          socket: 60,
          face: (p) => {
            // The third crack starts at -96,-330, a point of the first, and ends at -90,-290, a
            // point of the second, so the three form one network. Move those shared points
            // together or the branches come apart.
            for (const crack of [
              '-30,-330 -70,-350 -96,-330 -150,-370 -190,-350',
              '-40,-300 -90,-290 -120,-250 -170,-240',
              '-96,-330 -110,-300 -90,-290',
            ]) {
              // The broad red glaze goes down first and the narrow bright line on top of it, 26
              // against 8, so that the crack seems to glow outwards. In the other order the glaze
              // would tint the bright line.
              p.glaze(line(crack), 26, C.cinnabar, 0.8, 12);
              p.ink(line(crack), 8, { hex: glow, head: 0.6, tail: 0.2 });
            }
          },
        });
        // Shares the head's y of -316 and sits on x = 0, so the stone stays in the middle of the
        // socket; move it whenever the head moves.
        gem(page, 0, -316, 17, 19, C.ochre);
        lashings(page, [-398, -236], 66, C.cinnabar);
        bindings(page, [70, 88, 106, 124], 38, C.rust);
      }, -0.17),
    },
  }),
  ...family(folder, kind(C.iron, fits.oneHanded, hammer), {
    w_hammer_1: {
      shows: '石锤: stone tied to a wooden haft',
      paint: oneHanded((page) => {
        shaft(page, -270, 90, { crooked: 6 });
        stoneHead(page, -226);
      }),
    },
    w_hammer_4: {
      shows: '青铜椎: short bronze maul',
      paint: oneHanded((page) => {
        shaft(page, -284, 94);
        // `blockHead` takes a function and not a finished body, so that it can choose the options
        // for the parts it paints while the metal stays the caller's choice.
        blockHead(page, -234, 72, 84, (o) => bronze.body(o));
        // Centred on the block, with the same y, but taller: 98 against 84 lets the collar stand
        // out 7 units above and below. The other block hammers with such a collar keep a margin of
        // 7 or 8.
        collar(page, -234, 38, 98, bronze.body({ line: 7, tone: -0.06 }));
        bindings(page, [-172, -156], 30, C.hemp);
      }),
    },
    w_hammer_2: {
      shows: '四棱铁椎: iron hammer with four ridges',
      paint: oneHanded((page) => {
        shaft(page, -292, 98, { hex: dark });
        blockHead(page, -238, 78, 78, (o) => iron.body(o), iron);
        // Cuts two grooves across the block, 112 units wide. The collar painted next covers their
        // middle, so they show on either side of it.
        for (const y of [-256, -222]) page.ink(line([-56, y], [56, y]), 6, { hex: iron.cut });
        collar(page, -238, 34, 92, iron.body({ line: 7, tone: -0.08 }));
        wrap(page, 40, 86, 27, C.cinnabar);
      }),
    },
    w_hammer_6: {
      shows: '八棱精铁椎: eight-ridged head like a melon, gilt collar',
      paint: oneHanded((page) => {
        shaft(page, -250, 100, { hex: C.lacquer, glossy: true, foot: gold });
        // The haft begins at -250, inside the head, which hides its end. At 136 high around -262
        // the head runs from -330 to -194, and the collars at -334 and -190 close it off just
        // beyond those ends.
        melonHead(page, -262, 78, 136, 5, steel, C.gold);
        collar(page, -190, 50, 20, gold.body({ line: 6 }));
        collar(page, -334, 40, 18, gold.body({ line: 6 }));
        tassel(page, 6, -178, 60, 20, C.cinnabar);
        wrap(page, 40, 84, 27, C.cinnabar);
      }),
    },
    w_unique_pojun: {
      shows: '破军锤: breaker of armies: seven stars on black iron, red horsehair',
      paint: oneHanded((page) => {
        shaft(page, -300, 104, { hex: C.soot, glossy: true, foot: gold });
        tassel(page, 4, -180, 90, 34, C.cinnabar);
        blockHead(page, -256, 98, 118, (o) => black.body(o), gold);
        // One list feeds both the connecting line and the stars, so they can't drift apart. The
        // explicit pair type is needed because TypeScript would otherwise infer number[][].
        const stars: [number, number][] = [
          [-58, -284],
          [-34, -262],
          [-12, -272],
          [8, -250],
          [28, -236],
          [54, -246],
          [50, -276],
        ];
        // Drawn before the stars, so that the gold discs cover the line where it passes through
        // them.
        page.ink(line(...stars), 3.4, { hex: C.bone, alpha: 0.7, head: 1, tail: 1 });
        for (const [x, y] of stars) page.form(oval(x, y, 6.5), gold.body({ line: 3, tone: 0.16 }));
        collar(page, -186, 44, 20, gold.body({ line: 6 }));
        collar(page, -324, 38, 18, gold.body({ line: 6 }));
        wrap(page, 40, 86, 28, C.cinnabar);
      }),
    },
  }),
  ...family(folder, kind(C.iron, fits.long, hammer), {
    w_hammer_3: {
      shows: '裂甲重锤: heavy two-handed hammer',
      paint: long((page) => {
        shaft(page, -400, 186, { hex: dark, foot: iron });
        blockHead(page, -328, 104, 118, (o) => iron.body(o), bronze);
        collar(page, -328, 44, 134, iron.body({ line: 7, tone: -0.08 }));
        studs(page, [-352, -304], 60, 3, 8, bronze);
        wrap(page, 56, 120, 28, C.cinnabar);
      }),
    },
    w_hammer_5: {
      shows: '长棒: club of ten feet, iron rings round its thick end',
      paint: long((page) => {
        shaft(page, -300, 214, { hex: red });
        // Club and haft overlap from -300 to -230, which hides the haft's upper end. Both use
        // `red`, so the join reads as one piece of wood.
        page.form(clubShape(-508, -230, 36, 12), wood(red, { line: 8, dir: 1.55 }));
        // One call has a single width for its rings, hence three calls: 76, 74 and 56 follow the
        // club as it narrows towards the hand.
        ironBound(page, [-486], 76);
        ironBound(page, [-430, -370], 74);
        ironBound(page, [-310], 56);
        // The rows lie midway between the rings: -458 between -486 and -430, -400 between -430 and
        // -370, -340 between -370 and -310. Shift a ring and its neighbouring rows need to follow.
        studs(page, [-458, -400, -340], 27, 3, 8, iron);
        bindings(page, [70, 86, 102], 28, C.soot);
      }),
    },
    w_longhaft_hammer_2: {
      shows: '铜首长椎: bronze head on a long haft',
      paint: long((page) => {
        shaft(page, -440, 210, { crooked: 4 });
        blockHead(page, -400, 62, 80, (o) => oldBronze.body(o));
        collar(page, -400, 36, 94, oldBronze.body({ line: 7 }));
        lashings(page, [-340, -322], 32, C.hemp);
      }),
    },
    w_longhaft_hammer_1: {
      shows: '镇阵长椎: iron head, iron-bound haft',
      paint: long((page) => {
        shaft(page, -450, 210, { hex: dark, foot: iron });
        blockHead(page, -398, 84, 96, (o) => iron.body(o), iron);
        collar(page, -398, 38, 112, iron.body({ line: 7, tone: -0.08 }));
        ironBound(page, [-320, -290, 90, 130]);
        tassel(page, 4, -322, 50, 20, C.azurite);
      }),
    },
    w_longhaft_hammer_3: {
      shows: '摧垒长椎: wall-breaker: a ram’s head of steel and bronze',
      paint: long((page) => {
        shaft(page, -456, 210, { hex: C.cinnabar, glossy: true, foot: bronze });
        tassel(page, 4, -318, 72, 28, C.bone);
        blockHead(page, -392, 108, 120, (o) => steel.body(o), bronze);
        // Painted straight onto the page after the block, since a block hammer has no `face`
        // callback as the axes do. Before the block it would be covered.
        beastMask(page, 0, -388, 0.82, bronze, C.cinnabar);
        ironBound(page, [-314, 90, 120], 32, bronze);
      }),
    },
    w_unique_jingang: {
      shows: '金刚锤: seamless hammer of shining gold',
      paint: long((page) => {
        shaft(page, -300, 206, { hex: C.soot, glossy: true, foot: gold });
        tassel(page, -4, -236, 96, 44, C.cinnabar);
        // Spans 220 around -372, so -482 to -262. The haft's end at -300 vanishes inside it, and
        // the collar at -254 and the gold tip reaching down to -466 cover its two ends.
        melonHead(page, -372, 128, 220, 7, gold);
        gem(page, 0, -372, 24, 28, C.cinnabar);
        collar(page, -254, 76, 26, gold.body({ line: 7 }));
        page.form(curve('-30,-478! -12,-506 0,-524! 12,-506 30,-478! 0,-466'), gold.body({ line: 7 }));
        bindings(page, [70, 88, 106], 30, C.gold);
      }, -0.14),
    },
  }),
  ...family(folder, kind(C.wood, fits.oneHanded, mace), {
    w_mace_3: {
      shows: '枣木短棒: club of jujube wood, as it grew',
      paint: oneHanded((page) => {
        // A single outline serves as head and grip, so there is no `shaft` call; the wood runs
        // unbroken from -294 to 96.
        const club = curve('-14,96! -12,-40 -26,-150 -44,-236 -30,-282 12,-294 42,-268 40,-200 20,-120 14,-20 15,96!');
        page.form(club, wood(mix(C.wood, C.rust, 0.4), { line: 8, dir: 1.5 }));
        // Knots in the wood, an outer and an inner ring from one radius: 13 gives an oval of 13 by
        // 16.9 around one of 5.2 by 6.5.
        for (const [x, y, r] of [
          [-14, -236, 13],
          [16, -186, 9],
          [-8, -130, 8],
        ])
          page.ink(oval(x, y, r, r * 1.3), 4.5, { alpha: 0.7 }).ink(oval(x, y, r * 0.4, r * 0.5), 4, { alpha: 0.7 });
        wrap(page, 44, 88, 32, C.hemp);
      }),
    },
    w_mace_1: {
      shows: '包铁木棒: wooden club clad in iron plate',
      paint: oneHanded((page) => {
        shaft(page, -180, 96, { width: 24 });
        page.form(clubShape(-296, -96, 36, 14), wood(C.wood, { line: 8, dir: 1.55 }));
        // The plate starts 4 units beyond the wood, at -300 against -296, and is wider at the top,
        // 40 against 36, so no wood peeps out round it.
        page.form(clubShape(-300, -176, 40, 33), rustyIron.body({ line: 8, bulge: 0.9 }));
        studs(page, [-278, -196], 30, 3, 6, iron);
      }),
    },
    w_mace_2: {
      shows: '铁箍战棒: war club with iron rings and studs',
      paint: oneHanded((page) => {
        shaft(page, -180, 98, { hex: dark, width: 24 });
        page.form(clubShape(-322, -96, 38, 14), wood(dark, { line: 8, dir: 1.55 }));
        ironBound(page, [-300, -240], 80);
        ironBound(page, [-180], 66);
        studs(page, [-270, -210], 29, 3, 9, iron);
        wrap(page, 40, 84, 28, C.cinnabar);
      }),
    },
    w_mace_4: {
      shows: '铜首短殳: bronze head with ridges and a short point',
      paint: oneHanded((page) => {
        shaft(page, -230, 100, { hex: C.cinnabar, glossy: true, foot: bronze });
        // The point goes on before the ridged head, which starts at -346 and so covers the base of
        // the point down at -330.
        page.form(curve('-18,-330! 0,-396! 18,-330!'), bronze.edge({ line: 7, bulge: 0.5 }));
        melonHead(page, -276, 46, 140, 4, bronze);
        collar(page, -202, 46, 18, bronze.body({ line: 6 }));
        spikes(page, [-304, -258], 42, 22, bronze);
        wrap(page, 40, 84, 27, C.soot);
      }),
    },
    w_mace_5: {
      shows: '错金铁殳: iron mace inlaid with gold, borne at court',
      paint: oneHanded((page) => {
        shaft(page, -230, 102, { hex: C.soot, glossy: true, foot: gold });
        // Kept in a variable because the same outline is painted and then limits the gold hooks,
        // which would otherwise spill over the edge of the mace.
        const head = clubShape(-352, -170, 46, 32);
        page.form(head, black.body({ line: 8 }));
        page.inside(head, () => {
          cloudHook(page, 0, -306, 50, C.gold, 1, 11);
          cloudHook(page, 0, -244, 50, C.gold, -1, 11);
        });
        // The lowest band is narrower, 82 against 98, because the head tapers from 46 to 32 on
        // each side of the axis.
        for (const y of [-342, -276, -208]) collar(page, y, y === -208 ? 82 : 98, 15, gold.body({ line: 6 }));
        collar(page, -172, 74, 20, gold.body({ line: 6 }));
        page.form(curve('-22,-356! -10,-380 0,-396! 10,-380 22,-356!'), gold.body({ line: 6 }));
        tassel(page, 6, -160, 60, 20, C.cinnabar);
        wrap(page, 40, 86, 27, C.cinnabar);
      }),
    },
  }),
  ...family(folder, kind(C.iron, fits.oneHanded, flail), {
    w_flail_3: {
      shows: '打谷连枷: grain flail, a wooden beater on a rope',
      paint: oneHanded((page) => {
        shaft(page, -300, 92, { crooked: 5 });
        page.inlay(line('0,-292 -26,-318 -52,-300 -58,-272'), 10, C.hemp);
        // `clubShape` takes no x and always stands on the axis, so the beater is drawn there and
        // shifted as a whole. Its top lands at -58,-262, ten units below the end of the rope at
        // -58,-272.
        page.within([0, 0], [-58, -262], 1, () => {
          page.form(clubShape(0, 176, 19, 25), wood(red, { line: 8, dir: 1.55 }));
          bindings(page, [16], 42, C.hemp);
        });
      }),
    },
    w_flail_1: {
      shows: '铁连鞭: iron rods linked into a whip',
      paint: oneHanded((page) => {
        wrap(page, -56, 78, 30, C.leather);
        collar(page, -58, 44, 18, iron.body({ line: 6 }));
        // Six joints make five rods, each from one point to the next. The first lies just above
        // the collar at -58; the last, at -184,-250, is covered by the iron tip painted
        // afterwards.
        rods(
          page,
          [
            [0, -64],
            [-4, -150],
            [-30, -230],
            [-80, -290],
            [-146, -300],
            [-184, -250],
          ],
          26,
          iron,
        );
        page.form(curve('-196,-258! -176,-262! -180,-196!'), iron.body({ line: 6 }));
      }),
    },
    w_flail_2: {
      shows: '铁节连枷: an iron-studded beater on a chain',
      paint: oneHanded((page) => {
        shaft(page, -290, 96, { hex: dark, foot: iron });
        collar(page, -282, 34, 26, iron.body({ line: 6 }));
        chain(page, line('0,-296 -24,-330 -64,-330 -86,-300'), 6, iron, 11);
        // Shifted by -180 the beater's -112 to 40 becomes -292 to -140, so it hangs just under the
        // chain's end at -86,-300. The spikes sit in the same block to move with it.
        page.within([0, 0], [-88, -180], 1, () => {
          page.form(clubShape(-112, 40, 22, 28), iron.body({ line: 8 }));
          spikes(page, [-80, -34, 12], 25, 20, iron);
        });
        wrap(page, 40, 84, 27, C.cinnabar);
      }),
    },
    w_unique_leigong: {
      shows: '雷公鞭: the thunder god’s whip of linked drums, lightning between them',
      paint: oneHanded((page) => {
        wrap(page, -58, 80, 31, C.indigo);
        collar(page, -62, 52, 22, gold.body({ line: 6 }));
        const joints = [
          [0, -70],
          [-2, -156],
          [-26, -242],
          [-82, -310],
          [-160, -330],
          [-220, -280],
          [-226, -204],
        ];
        // The bolts are painted before the rods and therefore pass behind them. Even positions in
        // the list get a core of width 11, odd ones 9.
        for (const [i, bolt] of [
          '-30,-110 -64,-150 -44,-160 -86,-206',
          '-110,-262 -104,-222 -126,-226 -120,-176',
          '30,-200 52,-250 36,-254 62,-306',
          '-190,-356 -230,-372 -222,-350 -264,-352',
        ].entries()) {
          page.glaze(line(bolt), 20, C.azurite, 0.9, 10);
          // The text is turned into points in order to add a third value of 1, which the plain
          // pairs lack: '-30,-110' becomes [-30, -110, 1].
          page.inlay(line(bolt.split(' ').map((point) => [...point.split(',').map(Number), 1])), i % 2 ? 9 : 11, '#cfe6f0', {
            head: 0.8,
            tail: 0.1,
          });
        }
        // Gives each rod a bent gold thread by moving its midpoint 7 across and 4 down. From 0,-70
        // to -2,-156 the midpoint is -1,-113, so the thread passes through 6,-109.
        rods(page, joints, 34, black, (from, to) =>
          page.inlay(line(from, [(from[0] + to[0]) / 2 + 7, (from[1] + to[1]) / 2 + 4], to), 9, C.gold),
        );
        page.form(curve('-244,-210! -206,-210! -216,-168 -230,-132! -238,-170'), gold.body({ line: 6 }));
      }),
    },
  }),
  ...family(folder, kind(C.iron, fits.long, mace), {
    w_flail_4: {
      shows: '双头狼牙棒: club with wolf’s teeth at both ends',
      paint: long((page) => {
        shaft(page, -300, 150, { hex: dark, width: 24 });
        page.form(clubShape(-470, -250, 40, 30), iron.body({ line: 8 }));
        spikes(page, [-440, -394, -348, -302], 38, 30, iron);
        // Shifted by -110, the lower club's 210 to 322 becomes 100 to 212 and covers the last 50
        // units of the haft, which ends at 150. The upper club overlaps the other end by the same
        // amount, from -300 to -250.
        page.within([0, 0], [0, -110], 1, () => {
          page.form(clubShape(210, 322, 28, 34), iron.body({ line: 8 }));
          spikes(page, [240, 284], 30, 24, iron);
        });
        bindings(page, [-60, -76, 60], 30, C.cinnabar);
      }),
    },
    w_flail_5: {
      shows: '九节重连枷: nine heavy links with a spiked ball',
      paint: long((page) => {
        shaft(page, -330, 190, { hex: C.lacquer, glossy: true, foot: gold, width: 25 });
        collar(page, -322, 42, 30, gold.body({ line: 6 }));
        rods(
          page,
          [
            [0, -340],
            [-14, -410],
            [-66, -462],
            [-132, -466],
            [-182, -420],
            [-200, -350],
          ],
          30,
          steel,
          (from, to) => page.ink(line(from, to), 6, { hex: C.gold }),
        );
        page.within([0, 0], [-202, -286], 1, () => {
          for (let i = 0; i < 8; i++) {
            // Eight spikes stand an eighth of a turn apart, all turned by 0.2 radians. The first
            // has its tip at angle 0.2 and its base corners at -0.04 and 0.44.
            const a = (i / 8) * Math.PI * 2 + 0.2;
            const at = (r: number, d: number) => [Math.cos(a + d) * r, Math.sin(a + d) * r, 1];
            page.form(curve([at(46, -0.24), at(88, 0), at(46, 0.24)]), steel.body({ line: 6 }));
          }
          // Comes after the spikes on purpose: their bases lie at radius 46, inside the ball's 58
          // by 56, so it hides them and leaves about 30 units of each tip showing.
          page.form(oval(0, 0, 58, 56), steel.body({ line: 8 }));
          page.form(oval(0, 0, 20, 19), gold.body({ line: 6 }));
        });
        tassel(page, 6, -306, 64, 22, C.cinnabar);
        bindings(page, [70, 88, 106], 32, C.cinnabar);
        pendant(page, 10, 130, C.cinnabar, jade({ line: 5 }));
      }),
    },
  }),
};
