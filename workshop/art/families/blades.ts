/*
 * Paints the bladed weapons that pawns hold: swords, sabres, blades on long hafts and daggers. The
 * drawing shares one set of weapon coordinates, with the hand near the origin, the blade rising
 * into negative y and the pommel at positive y. Most entries pass a recipe of metal, guard, grip
 * and pommel to sword or sabre, while the long-hafted ones stack shaft, blade and fittings
 * themselves, so their call order decides what covers what. A wrapper such as oneHanded, long or
 * small then takes the painter for a fit. That wrapper has to agree with the fit given to kind for
 * the same group, since the sprite data comes from kind.
 */
import { C, band, cloth, curve, leather, line, mix, wood, type Pt } from '../kit';
import { fits, type Fit } from '../pawn';
import {
  backLine,
  backRings,
  emberEdge,
  grips,
  guards,
  outlines,
  patterns,
  pommels,
  sabre,
  sabreBlade,
  sheen,
  sword,
} from '../arms/blades';
import { jade, lacquered, metals, polished } from '../arms/metals';
import { bindings, collar, gem, held, long, oneHanded, pendant, shaft, small, tassel } from '../arms/parts';
import { family, type Paint } from '../pictures';
import { weaponOf } from '../standIns';

/**
 * Five points of a simple blade, with the point at the origin and the body running down to y =
 * length. The shoulders sit one width below the point, so a wider blade also gets a longer taper.
 * For example blade(112, 14) gives [-7,112], [-7,14], [0,0], [7,14], [7,112]. A length below the
 * width would put the shoulders beneath the base.
 */
const blade = (length: number, width: number): Pt[] => [
  [-width / 2, length],
  [-width / 2, width],
  [0, 0],
  [width / 2, width],
  [width / 2, length],
];
const kind = (fit: Fit, length: number, width: number) => ({
  size: [512, 512] as const,
  standIn: weaponOf(C.steel, fit, -length, fit === fits.long ? 70 : 18, blade(length - 8, width)),
  sprite: { kind: 'equipment', fit } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

const { bronze, oldBronze, iron, rustyIron, steel, black, gold, bone } = metals;
/**
 * Bone with a little malachite mixed in, made once and shared by the fittings of w_sword_4,
 * w_unique_zhanlu and w_unique_taie. Changing it recolours all three.
 */
const whiteJade = polished(mix(C.bone, C.malachite, 0.14));
/**
 * Painter for the fallback blade at the end of pictures. It is left unwrapped here, and the entry
 * there applies oneHanded, so wrapping it here as well would apply the fit twice.
 */
const plainSword: Paint = (page) =>
  sword(page, {
    length: 316,
    metal: bronze,
    guard: guards.wings(bronze, 42),
    grip: grips.cord(C.rust),
    pommel: pommels.disc(bronze),
  });

export const pictures = {
  ...family(folder, kind(fits.oneHanded, 120, 14), {
    w_sword_0: {
      shows: '残锋短剑: old bronze sword, its broken tip ground anew',
      paint: oneHanded((page) =>
        sword(page, {
          length: 206,
          width: 52,
          metal: oldBronze,
          outline: outlines.broken,
          guard: guards.bar(oldBronze, 32),
          grip: grips.cord(C.hemp),
          pommel: pommels.none,
          nicks: [
            [-1, -196, 12],
            [1, -120, 10],
          ],
        }),
      ),
    },
    w_sword_5: {
      shows: '青铜短剑: plain short bronze sword',
      paint: oneHanded((page) =>
        sword(page, {
          length: 226,
          width: 60,
          metal: bronze,
          outline: outlines.waisted,
          guard: guards.bar(bronze, 38),
          grip: grips.cord(C.earth),
          pommel: pommels.disc(bronze, 22),
        }),
      ),
    },
    w_sword_1: {
      shows: '锈蚀铁剑: rusted iron sword',
      sprite: { kind: 'equipment', fit: fits.rustySword },
      paint: held(fits.rustySword, (page) =>
        sword(page, {
          length: 320,
          width: 48,
          metal: rustyIron,
          guard: guards.bar(rustyIron, 44),
          grip: grips.cord(C.leather),
          pommel: pommels.disc(rustyIron, 23),
          nicks: [
            [1, -254, 11],
            [-1, -176, 9],
          ],
        }),
      ),
    },
    w_sword_2: {
      shows: '青铜长剑: long polished bronze sword with cast chevrons',
      paint: oneHanded((page) =>
        sword(page, {
          length: 352,
          width: 52,
          metal: bronze,
          outline: outlines.waisted,
          // A pattern is a function that receives the y of the blade's point and returns a
          // painter. Working from tip keeps the decoration attached to the point when length
          // changes.
          pattern: (tip) => patterns.chevrons(tip, bronze.cut),
          guard: guards.wings(bronze, 50),
          grip: grips.cord(C.cinnabar),
          pommel: pommels.disc(bronze, 28),
        }),
      ),
    },
    w_sword_3: {
      shows: '错金铁剑: iron sword with lozenges of inlaid gold, jade pommel',
      paint: oneHanded((page) =>
        sword(page, {
          length: 344,
          width: 54,
          metal: iron,
          midrib: false,
          // The midrib is switched off above so that the inlay has the middle of the blade to
          // itself.
          pattern: (tip) => patterns.lozenges(tip, C.gold),
          guard: guards.wings(gold, 50),
          grip: grips.cord(C.indigo),
          pommel: pommels.stone(jade()),
        }),
      ),
    },
    w_sword_4: {
      shows: '龙纹玉具剑: bright steel, a gold dragon on the blade, fittings of jade',
      paint: oneHanded((page) =>
        sword(page, {
          length: 352,
          width: 58,
          metal: steel,
          midrib: false,
          // Up is negative, so tip - 16 moves the dragon 16 units towards the point, whereas the
          // tip + n used by other patterns moves down the blade.
          pattern: (tip) => patterns.dragon(tip - 16, C.gold),
          guard: guards.stone(whiteJade, 54),
          grip: grips.cord(C.cinnabar),
          pommel: pommels.stone(whiteJade, 30),
          extra: (p) => pendant(p, 18, 70, C.cinnabar, jade({ line: 5 })),
        }),
      ),
    },
    w_smith_unique_sword_1: {
      shows: '天玄剑: black blade with star points',
      paint: oneHanded((page) =>
        sword(page, {
          length: 356,
          width: 60,
          metal: black,
          midrib: false,
          // Two layers need a painter that runs both in turn. The sheen goes down first, so the
          // stars are drawn over it and keep their pale colour.
          pattern: (tip, outline) => (p) => {
            sheen(outline, C.azurite, 0.8)(p);
            patterns.stars(tip - 20, '#dcecf2')(p);
          },
          guard: guards.wings(black, 58),
          grip: grips.cord(C.indigo),
          pommel: pommels.disc(black, 28),
          extra: (p) => gem(p, 0, -56, 11, 13, mix(C.azurite, C.bone, 0.4), steel),
        }),
      ),
    },
    w_unique_ganjiang: {
      shows: '干将: tortoise pattern, ember edge',
      paint: oneHanded((page) =>
        sword(page, {
          length: 354,
          width: 64,
          metal: black,
          midrib: false,
          // The shell pattern is placed from the tip, but the ember edge needs the outline because
          // it follows the blade's contour. It comes second, so the shell pattern cannot cover it.
          pattern: (tip, outline) => (p) => {
            patterns.shell(tip - 10, C.ochre)(p);
            emberEdge(outline)(p);
          },
          guard: guards.wings(gold, 58),
          grip: grips.cord(C.rust),
          pommel: pommels.disc(gold, 29),
          extra: (p) => gem(p, 0, -56, 10, 12, C.cinnabar),
        }),
      ),
    },
    w_unique_moye: {
      shows: '莫邪: slim, water pattern',
      paint: oneHanded((page) =>
        sword(page, {
          length: 350,
          width: 40,
          metal: steel,
          midrib: false,
          // The sheen is laid before the water lines so that they stay crisp on top of it.
          pattern: (tip, outline) => (p) => {
            sheen(outline, C.azurite, 0.55, 14)(p);
            patterns.water(tip - 50, C.azurite)(p);
          },
          guard: guards.stone(jade(), 40),
          grip: grips.cord(C.azurite),
          pommel: pommels.stone(jade(), 23),
          extra: (p) => {
            pendant(p, 12, 70, C.azurite, jade({ line: 5 }));
          },
        }),
      ),
    },
    w_unique_chunjun: {
      shows: '纯钧: ornate, lotus sheen',
      paint: oneHanded((page) =>
        sword(page, {
          length: 346,
          width: 58,
          metal: gold,
          outline: outlines.waisted,
          // The lozenges follow the sheen for the same reason as the stars on 天玄剑: in the other
          // order the pink would tint them.
          pattern: (tip, outline) => (p) => {
            sheen(outline, mix(C.cinnabar, C.bone, 0.5), 0.6, 26)(p);
            patterns.lozenges(tip, mix(C.malachite, C.ink, 0.2), 13, 28)(p);
          },
          guard: guards.petals(gold, mix(C.cinnabar, C.bone, 0.45)),
          grip: grips.bare(jade()),
          pommel: pommels.stone(polished(mix(C.cinnabar, C.bone, 0.45)), 28),
          extra: (p) => tassel(p, 4, 80, 66, 18, C.malachite),
        }),
      ),
    },
    w_unique_zhanlu: {
      shows: '湛卢: dark, plain, noble',
      paint: oneHanded((page) =>
        sword(page, {
          length: 352,
          width: 68,
          metal: black,
          guard: guards.stone(whiteJade, 50),
          grip: grips.bare(lacquered(C.soot)),
          pommel: pommels.stone(whiteJade, 28),
        }),
      ),
    },
  }),
  ...family(folder, kind(fits.long, 150, 24), {
    w_sword_6: {
      shows: '双手长铗: long iron sword for two hands',
      paint: long((page) =>
        sword(page, {
          length: 452,
          width: 56,
          metal: iron,
          guard: guards.bar(bronze, 56),
          grip: grips.cord(C.soot, 128),
          // The pommel painters draw around y = 58, which suits a one-handed grip. Here that
          // anchor is carried to y = 128, the length of this grip, and enlarged by 1.05, so a
          // point at y = 68 lands at 138.5. Change the grip's length and this target must change
          // with it.
          pommel: (p) => p.within([0, 58], [0, 128], 1.05, () => pommels.ring(iron, 22)(p)),
        }),
      ),
    },
    w_unique_taie: {
      shows: '太阿: broad two-handed sword of kings',
      paint: long((page) =>
        sword(page, {
          length: 456,
          width: 96,
          metal: steel,
          midrib: false,
          outline: outlines.waisted,
          pattern: (tip, outline) => (p) => {
            sheen(outline, C.gold, 0.7, 26)(p);
            patterns.dragon(tip, C.gold, 54)(p);
          },
          // The wings are enlarged by half about the guard's anchor to suit a blade 96 wide, so
          // their 54 becomes 81. The gem is drawn outside the scaled block, keeping its own 15 by
          // 18 size, and after the wings, so it sits on top of them.
          guard: (p) => {
            p.within([0, -50], [0, -54], 1.5, () => guards.wings(gold, 54)(p));
            gem(p, 0, -62, 15, 18, C.cinnabar);
          },
          grip: grips.cord(C.cinnabar, 130, 30),
          // The target y of 130 repeats the grip length given above; the two belong together.
          pommel: (p) => p.within([0, 58], [0, 130], 1.1, () => pommels.stone(whiteJade, 30)(p)),
          extra: (p) => tassel(p, 6, 168, 70, 24, C.cinnabar),
        }),
      ),
    },
  }),
  ...family(folder, kind(fits.oneHanded, 100, 20), {
    w_cleaver_1: {
      shows: '柴刀: woodcutter’s knife',
      paint: oneHanded((page) =>
        sabre(page, {
          length: 186,
          width: 58,
          metal: rustyIron,
          belly: 0.24,
          tip: 'chop',
          grip: grips.bare(wood(C.wood), 64, 30),
          guard: (p) => collar(p, -46, 36, 16, rustyIron.body({ line: 6 })),
          pommel: pommels.none,
        }),
      ),
    },
    w_cleaver_2: {
      shows: '环首刀: ring-pommel sabre',
      paint: oneHanded((page) =>
        sabre(page, {
          length: 330,
          width: 44,
          metal: iron,
          grip: grips.cord(C.leather),
          guard: (p) => collar(p, -48, 44, 14, iron.body({ line: 6 })),
          pommel: pommels.ring(iron, 24),
        }),
      ),
    },
    w_cleaver_4: {
      shows: '厚脊铁刀: broad sabre with a thick back',
      paint: oneHanded((page) =>
        sabre(page, {
          length: 286,
          width: 66,
          metal: iron,
          belly: 0.3,
          bend: 14,
          tip: 'sweep',
          // The line runs from 70 below the point down to y = -60, near the guard. Its x values
          // are positive because the back of the sabre lies on that side.
          pattern: (tip) => backLine([22, tip + 70], [18, -60], C.rust, 9),
          grip: grips.cord(C.cinnabar),
          guard: guards.bar(bronze, 40),
          pommel: pommels.ring(bronze, 22),
        }),
      ),
    },
    w_cleaver_3: {
      shows: '百炼环首刀: sabre of folded steel, gilt ring',
      paint: oneHanded((page) =>
        sabre(page, {
          length: 352,
          width: 48,
          metal: steel,
          pattern: (tip) => patterns.folds(tip + 20, mix(C.steel, C.ink, 0.4)),
          grip: grips.cord(C.indigo),
          guard: guards.bar(gold, 34),
          pommel: pommels.ring(gold, 27),
          extra: (p) => tassel(p, 8, 100, 42, 15, C.cinnabar),
        }),
      ),
    },
  }),
  ...family(folder, kind(fits.long, 150, 22), {
    w_cleaver_5: {
      shows: '双手斩马刀: great horse-cutting sabre with rings in its back',
      paint: long((page) =>
        sabre(page, {
          length: 440,
          width: 84,
          metal: steel,
          belly: 0.14,
          bend: 20,
          tip: 'slant',
          // The x moves from 34 near the point to 28 near the guard, leaning with the bend of the
          // blade. The rings in extra lean the same way, from 58 down to 50, and their y values
          // are fixed, so a new length or bend means placing them again.
          pattern: (tip) => backLine([34, tip + 90], [28, -70], C.gold, 10),
          grip: grips.cord(C.cinnabar, 126, 30),
          guard: guards.bar(gold, 54),
          pommel: (p) => p.within([0, 58], [0, 124], 1.2, () => pommels.ring(gold, 25)(p)),
          extra: backRings(
            [
              [58, -400],
              [54, -330],
              [50, -260],
            ],
            gold,
          ),
        }),
      ),
    },
    w_longhaft_cleaver_2: {
      shows: '铜环长刀: ring sabre of bronze on a long haft',
      paint: long((page) => {
        // The haft goes first and reaches up to -250, 10 units past the blade's foot at -240, so
        // the blade overlaps it and no gap shows. The bindings come last to wrap that joint.
        shaft(page, -250, 196, { hex: C.wood });
        sabreBlade(page, { length: 236, width: 56, metal: bronze, foot: -240, belly: 0.1 });
        bindings(page, [-250, -234, -218], 30, C.hemp);
        // At scale 1 this is a plain shift of 210 - 82 = 128 downwards. What the ring painter
        // draws at y = 58 lands at 186, close to the haft's end at 196.
        page.within([0, 82], [0, 210], 1, () => pommels.ring(bronze, 22)(page));
      }),
    },
    w_longhaft_cleaver_1: {
      shows: '断马长刀: horse-cutter, iron-bound haft',
      paint: long((page) => {
        shaft(page, -236, 200, { hex: mix(C.wood, C.soot, 0.45), foot: iron });
        sabreBlade(page, { length: 264, width: 70, metal: iron, foot: -224, belly: 0.22, bend: 16, tip: 'sweep' });
        collar(page, -216, 40, 28, iron.body({ line: 6 }));
        // Iron bands in two pairs, leaving the haft bare between -110 and 90.
        for (const y of [-160, -110, 90, 140]) collar(page, y, 28, 15, iron.body({ line: 5 }));
      }),
    },
    w_longhaft_cleaver_3: {
      shows: '裂云长刀: cloud-splitter, long steel blade, tassel',
      paint: long((page) => {
        // Haft, tassel, blade, collar: each covers part of the one before. The tassel therefore
        // hangs behind the blade, and the collar hides the joint where the haft's top at -226
        // passes the blade's foot at -212.
        shaft(page, -226, 200, { hex: C.cinnabar, glossy: true, foot: bronze });
        tassel(page, 0, -200, 80, 34, C.bone);
        sabreBlade(page, {
          length: 288,
          width: 86,
          metal: steel,
          foot: -212,
          belly: 0.28,
          bend: 26,
          tip: 'sweep',
          pattern: (tip) => backLine([38, tip + 80], [28, -230], C.cinnabar, 11),
        });
        collar(page, -204, 50, 30, bronze.body({ line: 6 }));
        bindings(page, [70, 86, 102], 28, C.soot);
      }),
    },
    w_unique_longya: {
      shows: '龙牙刀: a dragon’s tooth in a golden mouth',
      paint: long((page) => {
        shaft(page, -216, 206, { hex: mix(C.pine, C.ink, 0.3), glossy: true, foot: gold });
        tassel(page, -4, -176, 84, 44, C.cinnabar);
        sabreBlade(page, {
          length: 300,
          width: 92,
          metal: steel,
          foot: -206,
          belly: 0.34,
          bend: 46,
          tip: 'sweep',
          teeth: 4,
          // The points run from the tip to the foot and drift from x = 74 to 40 along the strong
          // bend. They stay in order only while tip is above -410, since tip + 30 has to come
          // before -380; a much shorter blade would make the line double back.
          pattern: (tip) => (p) => p.glaze(line([74, tip + 30], [50, -380], [40, -210]), 56, C.malachite, 0.8, 14),
        });
        // The golden mouth is drawn after haft, tassel and blade because it has to grip the
        // blade's foot at -206. It spans roughly -252 to -154, covering the joint from both sides.
        // The engraved line and the gem that follow lie on this shape and must stay after it.
        page.form(
          curve('-62,-214! -20,-226 26,-226 70,-252! 76,-206 52,-190 34,-164 0,-154 -30,-168 -44,-190'),
          gold.body({ line: 7 }),
        );
        page.ink(line('-50,-206 -10,-200 30,-206 62,-232'), 5, { hex: gold.cut });
        gem(page, 20, -186, 8, 8, C.cinnabar);
        bindings(page, [70, 86, 102], 28, C.gold);
      }),
    },
  }),
  ...family(folder, kind(fits.small, 62, 12), {
    w_dagger_1: {
      shows: '骨匕: bone dagger',
      paint: small((page) => {
        sword(page, {
          length: 124,
          width: 40,
          metal: bone,
          outline: outlines.broken,
          midrib: false,
          guard: guards.none,
          grip: grips.bare(bone.body(), 52, 30),
          pommel: (p) => p.form(curve('-15,44! -28,60 -22,80 -4,74 14,84 30,66 15,44!'), bone.body({ line: 7 })),
        });
        // Leather straps over the finished dagger, each slanting by 5 units from left to right.
        // The first two are 12 apart and 11 wide, so they sit almost edge to edge where blade
        // meets grip; the third holds the other end near the pommel.
        for (const y of [-58, -46, 40]) page.form(band(line([-19, y - 2], [19, y + 3]), 11), leather(C.leather, { line: 4.5 }));
      }),
    },
    w_dagger_2: {
      shows: '青铜匕首: small bronze dagger',
      paint: small((page) =>
        sword(page, {
          length: 136,
          width: 46,
          metal: bronze,
          outline: outlines.waisted,
          guard: guards.wings(bronze, 34),
          grip: grips.cord(C.hemp, 54),
          pommel: pommels.disc(bronze, 22),
        }),
      ),
    },
    w_dagger_4: {
      shows: '淬锋铁匕: iron dagger with a hardened edge',
      paint: small((page) =>
        sabre(page, {
          length: 150,
          width: 42,
          metal: iron,
          tip: 'sweep',
          bend: -12,
          belly: 0.1,
          guard: guards.bar(iron, 32),
          grip: grips.cord(C.cinnabar, 54),
          pommel: pommels.ring(iron, 19),
        }),
      ),
    },
    w_dagger_3: {
      shows: '错金短匕: slender steel inlaid with gold',
      paint: small((page) =>
        sword(page, {
          length: 156,
          width: 38,
          metal: steel,
          midrib: false,
          pattern: (tip) => patterns.lozenges(tip - 20, C.gold, 9, 24),
          guard: guards.wings(gold, 34),
          grip: grips.bare(lacquered(C.soot), 54, 27),
          pommel: pommels.stone(jade(), 22),
        }),
      ),
    },
    w_unique_jingke: {
      shows: '荆轲匕: the assassin’s dagger, its edge green with poison, a strip of the map around its grip',
      paint: small((page) =>
        sword(page, {
          length: 160,
          width: 44,
          metal: black,
          // Only the outline matters to the poisoned edge, so the tip is ignored.
          pattern: (_, outline) => sheen(outline, '#a8c25a', 0.9, 20),
          guard: guards.bar(gold, 36),
          grip: grips.cord(C.silk, 54),
          pommel: pommels.disc(gold, 22),
          // One strip shape serves both as the silk and as the clip for the ink, so the map's
          // lines cannot spill past the cloth even where they run close to its border. The four
          // widths pair with the four points of the line, narrowing the strip from 26 to 20 at
          // both ends. The silk has to be painted before the ink.
          extra: (p) => {
            const strip = band(line('14,50 44,66 36,92 62,116'), [20, 26, 26, 20]);
            p.form(strip, cloth(C.silk, { line: 6 }));
            p.inside(strip, () => {
              p.ink(line('22,50 50,70 40,96 66,116'), 4, { hex: C.cinnabar }).ink(line('30,70 50,92'), 3, { hex: C.azurite });
            });
          },
        }),
      ),
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(fits.oneHanded, 120, 14), {
    tk_weapon_sword: {
      shows: 'any blade without a picture of its own',
      paint: oneHanded(plainSword),
      sprite: {
        kind: 'equipment',
        fit: fits.oneHanded,
        keys: ['weaponClass:sword', 'weaponClass:dagger', 'weaponClass:cleaver', 'weaponClass:throw', 'default:mainHand'],
      },
    },
  }),
};
