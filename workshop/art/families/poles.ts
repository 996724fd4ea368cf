/*
 * Paints hafted weapons: spears, dagger-axes, halberds, a pole sabre and a war banner, and one
 * general picture for weapon classes. Each painter is wrapped in `long` and works on one upright
 * axis, where the point lies at negative y and the foot of the shaft at positive y. Painting runs
 * from back to front: mostly shaft first, then hair or cloth, then the head, then bindings and
 * ornaments that cover the joints. Because of this, the heights in one entry depend on each other,
 * and moving a head means moving its tassel, collar and pattern too. `kind` supplies the settings
 * that a family shares, and the families are spread into one table.
 */
import { C, band, cloth, curve, line, mix, oval, ridge, wood, type Points } from '../kit';
import { backLine, patterns, sabreBlade, sheen } from '../arms/blades';
import { beak, crescent, ironBound, lashings, spearHead } from '../arms/heads';
import { metals } from '../arms/metals';
import { beastMask } from '../arms/ornaments';
import { bindings, collar, gem, long, shaft, tassel } from '../arms/parts';
import { fits } from '../pawn';
import { family } from '../pictures';
import { weaponOf } from '../standIns';

/**
 * Outline of the head for the `standIn` of spears: a lozenge 18 wide and 36 long, widest at y 22,
 * symmetrical about x 0. The general picture at the end of the table uses it as well.
 */
const spear: Points = '0,0 9,22 0,36 -9,22';
/**
 * Lopsided on purpose, unlike the lozenge above: it reaches 46 to the left and only 6 to the
 * right. The whole second family takes it, and that includes the sabre and the banner.
 */
const hook: Points = '0,0 6,26 2,44 -46,34 -4,26';

/**
 * Settings for a whole family, in which only the outline of the `standIn` head varies. `as const`
 * keeps `size` a pair and 'equipment' a literal type; without it they would widen to `number[]`
 * and `string`. An entry may bring a `sprite` of its own, as the last one does.
 */
const kind = (head: Points) => ({
  size: [512, 512] as const,
  standIn: weaponOf(C.bronze, fits.long, -160, 70, head),
  sprite: { kind: 'equipment', fit: fits.long } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

const { bronze, oldBronze, darkBronze, iron, steel, black, gold } = metals;
/**
 * Shaft colour of the long line spear and of the bronze dagger-axe.
 */
const red = mix(C.wood, C.cinnabar, 0.45);
/**
 * Shaft colour of the broad iron leaf, the iron halberd and the banner pole.
 */
const dark = mix(C.wood, C.soot, 0.5);

/**
 * The spreads run in order, so if a key occurred twice the later entry would silently replace the
 * earlier one. Keep keys unique across all the families here.
 */
export const pictures = {
  ...family(folder, kind(spear), {
    w_spear_4: {
      shows: '削尖木矛: sharpened pole, its tip hardened in fire',
      paint: long((page) => {
        // Kept in a constant because it serves twice: as the shape of the wood and as the limit
        // for the scorching. There is no separate head; the pole itself narrows to its point at y
        // -420.
        const pole = curve('0,-420! 12,-366 13,-200 11,0 14,206! -12,206! -14,40 -9,-160 -13,-366');
        page.form(pole, wood(C.wood, { line: 7, dir: 1.5 }));
        // The scorch is a soft stroke 60 wide on a pole only about 25 wide, and it starts at -430,
        // above the tip. Confining it to the outline keeps the dark from spilling beside the wood.
        page.inside(pole, () => page.glaze(line('0,-430 0,-330'), 60, C.ink, 0.7, 26));
        page
          .ink(line('-8,-352 2,-372 9,-350'), 4.5)
          .ink(oval(1, -230, 5, 8), 4, { alpha: 0.7 })
          .ink(oval(-3, 96, 5, 8), 4, { alpha: 0.7 });
        lashings(page, [-40, -26, 34, 48], 32, C.hemp);
      }),
    },
    w_spear_1: {
      shows: '铁头短矛: short spear with a small iron head',
      paint: long((page) => {
        shaft(page, -330, 196, { crooked: 4 });
        // Tip and length must agree with the shaft: from -436 a length of 107 reaches -329, and
        // the shaft begins at -330, so head and wood just meet. The same sum is worth doing
        // whenever either number changes.
        spearHead(page, { tip: -436, length: 107, half: 30, metal: iron, kind: 'lozenge' });
        lashings(page, [-300, -286], 30, C.hemp);
      }),
    },
    w_spear_2: {
      shows: '青铜矛: bronze head on a shaft of laid bamboo',
      paint: long((page) => {
        shaft(page, -376, 206, { hex: mix(C.wood, C.ochre, 0.35), foot: bronze });
        for (const y of [-250, -150, 80, 140]) bindings(page, [y], 26, C.rust, 10);
        spearHead(page, { tip: -510, length: 144, half: 40, metal: bronze });
        bindings(page, [-330, -314], 30, C.cinnabar);
      }),
    },
    w_spear_3: {
      shows: '阔叶铁矛: broad iron leaf, red horsehair',
      paint: long((page) => {
        shaft(page, -366, 206, { hex: dark, foot: iron });
        // Comes before the head, so the iron lies over the hair wherever they meet and the tassel
        // seems to hang from beneath it.
        tassel(page, 0, -330, 84, 34, C.cinnabar);
        spearHead(page, { tip: -508, length: 160, half: 55, metal: iron });
      }),
    },
    w_spear_5: {
      shows: '长阵矛: long line spear with a crossbar and a pennant',
      paint: long((page) => {
        shaft(page, -396, 222, { hex: red, foot: bronze });
        // A swallow-tailed pennant. Its straight edge stands at x -8 along the shaft from y -350
        // to -284, the tails end near x -120, and the notch between them is cut back to -84.
        const pennant = curve('-8,-350! -60,-352 -118,-330! -84,-308 -122,-276! -62,-290 -8,-284!');
        page.form(
          pennant,
          cloth(C.azurite, {
            line: 8,
            relief: [ridge(9, 8, '-40,-352 -50,-318 -40,-286'), ridge(-8, 7, '-72,-350 -80,-316 -72,-288')],
          }),
        );
        spearHead(page, { tip: -522, length: 130, half: 30, metal: steel, kind: 'needle' });
        // The crossbar sits exactly where the blade ends: -522 plus 130 is -392. It is painted
        // after the head so that it covers this joint, and it is thickest in the middle, 18
        // against 12 at the ends.
        page.form(band(line('-40,-392 0,-384 40,-392'), [12, 18, 12]), bronze.body({ line: 6 }));
        // These three heights span the pennant's straight edge, -350 to -286, so the bindings look
        // like the ties that hold it. They have to follow the cloth to lie on top of it.
        bindings(page, [-350, -318, -286], 28, C.cinnabar);
      }),
    },
    w_spear_6: {
      shows: '点钢长枪: steel-pointed lance, white horsehair, gilt collar',
      paint: long((page) => {
        shaft(page, -370, 222, { hex: C.cinnabar, glossy: true, foot: gold });
        tassel(page, 0, -338, 104, 42, C.bone);
        spearHead(page, {
          tip: -522,
          length: 150,
          half: 32,
          metal: steel,
          kind: 'flame',
          socket: gold,
        });
        bindings(page, [70, 86, 102], 28, C.gold);
      }),
    },
    w_spear_7: {
      shows: '错银利矛: short sharp spear, silver clouds inlaid in dark iron',
      paint: long((page) => {
        shaft(page, -300, 190, { hex: C.indigo, glossy: true, foot: steel });
        tassel(page, 0, -268, 76, 32, C.azurite);
        spearHead(page, {
          tip: -478,
          length: 170,
          half: 42,
          metal: black,
          kind: 'lozenge',
          midrib: false,
          pattern: (p) => {
            // Three chevrons, 32 apart, all within the blade, which runs from -478 to -308. For y
            // -424 the stroke goes from (-20, -412) up to (0, -434) and down again to (20, -412).
            for (const y of [-424, -392, -360])
              p.ink(line([-20, y + 12], [0, y - 10], [20, y + 12]), 6, { hex: '#e8ece4', alpha: 1 });
            // A silver line along the axis takes the place of the midrib, which is switched off
            // for this head so that the inlay has an even ground.
            p.ink(line('0,-450 0,-330'), 5, { hex: '#e8ece4', alpha: 1 });
          },
          socket: steel,
        });
        bindings(page, [-190, -172, 80, 96], 28, steel.shine);
      }),
    },
    w_unique_bawang: {
      shows: '霸王枪: the overlord’s lance, iron throughout, a tiger’s mouth below the blade',
      paint: long((page) => {
        shaft(page, -380, 224, { hex: C.soot, glossy: true, foot: gold, width: 27 });
        tassel(page, -4, -292, 112, 54, C.cinnabar);
        spearHead(page, {
          tip: -522,
          length: 190,
          half: 54,
          metal: steel,
          kind: 'flame',
          // `sheen` returns a painter, hence the second call with `p`. Its outline repeats the
          // blade's own measures, tip -522 and half width 54, so it must be changed along with
          // them.
          pattern: (p) => sheen(curve('0,-522 54,-430 0,-340 -54,-430'), C.gold, 0.4, 18)(p),
          socket: gold,
        });
        // Follows both tassel and head, because the mask at y -318 has to cover the foot of the
        // blade, which ends at -332, and the top of the hair.
        beastMask(page, 0, -318, 0.72, gold, C.cinnabar);
        ironBound(page, [-170, -140, 80, 110, 140], 36, gold);
      }, -0.09),
    },
    w_unique_bird_script_spear: {
      shows: '鸟篆王矛: a king’s spear with gold signs like birds',
      paint: long((page) => {
        shaft(page, -320, 204, { hex: C.pine, glossy: true, foot: gold });
        tassel(page, 0, -274, 90, 38, C.malachite);
        spearHead(page, {
          tip: -510,
          length: 206,
          half: 50,
          metal: darkBronze,
          midrib: false,
          pattern: (p) => p.within([0, -200], [0, -398], 1.55, () => patterns.birdScript(-250, C.gold, 31)(p)),
          socket: gold,
        });
        gem(page, 0, -290, 9, 10, C.malachite);
        bindings(page, [-196, -178, 80, 96], 28, C.gold);
      }),
    },
  }),
  ...family(folder, kind(hook), {
    w_pole_4: {
      shows: '旧铜戈: old dagger-axe, blunt and green',
      paint: long((page) => {
        shaft(page, -428, 206, { crooked: 5 });
        beak(page, -390, 122, oldBronze, { neck: 80, tang: 44 });
      }),
    },
    w_pole_1: {
      shows: '青铜戈: bronze dagger-axe',
      paint: long((page) => {
        shaft(page, -444, 212, { hex: red, foot: bronze });
        beak(page, -396, 156, bronze, { neck: 104, tang: 58 });
        collar(page, -440, 32, 22, bronze.body({ line: 6 }));
        tassel(page, 42, -384, 50, 12, C.cinnabar);
      }),
    },
    w_pole_2: {
      shows: '卜字铁戟: iron halberd like the sign 卜',
      paint: long((page) => {
        shaft(page, -380, 214, { hex: dark, foot: iron });
        spearHead(page, { tip: -520, length: 132, half: 24, metal: iron, kind: 'needle' });
        beak(page, -362, 146, iron, { neck: 84, tang: 0 });
        tassel(page, 4, -270, 60, 22, C.cinnabar);
      }),
    },
    w_pole_5: {
      shows: '双钩铁戟: halberd with two hooks',
      paint: long((page) => {
        shaft(page, -384, 216, { hex: C.lacquer, glossy: true, foot: bronze });
        spearHead(page, { tip: -522, length: 130, half: 30, metal: steel, kind: 'lozenge' });
        // Both hooks are given almost the same height, -360 and -366; what separates them is this
        // shift of the frame by 110 down the shaft. The smaller one comes first, so the larger
        // lies on top where they touch.
        page.within([0, 0], [0, 110], 1, () => beak(page, -360, 112, steel, { neck: 56, tang: 0, hook: true }));
        beak(page, -366, 158, steel, { neck: 84, tang: 46, hook: true });
        tassel(page, 4, -186, 76, 26, C.azurite);
        ironBound(page, [-186, 90, 120], 30, bronze);
      }),
    },
    w_pole_3: {
      shows: '长柄大刀: great sabre on a pole, gilt collar, red horsehair',
      paint: long((page) => {
        shaft(page, -240, 220, { hex: C.cinnabar, glossy: true, foot: gold });
        tassel(page, -2, -196, 92, 40, C.cinnabar);
        // The spur on the back of the blade. Its root at x 40 is meant to vanish under the blade,
        // so it has to be painted before it.
        page.form(curve('40,-410! 80,-424 118,-462! 108,-404 84,-372 40,-366!'), steel.edge({ line: 7, tone: 0.05 }));
        sabreBlade(page, {
          length: 300,
          width: 96,
          metal: steel,
          foot: -216,
          belly: 0.46,
          bend: 30,
          tip: 'sweep',
          pattern: (tip) => (p) => {
            // The gold line starts 96 below the tip that `sabreBlade` hands over, so it follows
            // the tip if the length changes. Its lower end is fixed at -236 and does not follow.
            backLine([44, tip + 96], [32, -236], C.gold, 11)(p);
          },
        });
        // The gilt collar covers the joint: the blade's foot lies at -216, and this shape spans
        // -236 to -172.
        page.form(curve('-52,-218! 0,-236 56,-218! 44,-186 0,-172 -40,-186'), gold.body({ line: 7 }));
        bindings(page, [70, 86, 102], 28, C.soot);
      }),
    },
    w_unique_xiangyu: {
      shows: '项羽戟: the hegemon’s halberd, two crescents, its hooks like claws',
      paint: long((page) => {
        shaft(page, -390, 222, { hex: C.soot, glossy: true, foot: gold, width: 24 });
        tassel(page, -4, -246, 112, 50, C.cinnabar);
        // The two crescents share one height and open to opposite sides, 1 and -1. The gold one is
        // smaller, 92 by 70 against 158 by 118, and the gem at the same -340 later hides the point
        // where they meet.
        crescent(page, -340, 1, 92, 70, gold);
        crescent(page, -340, -1, 158, 118, steel);
        spearHead(page, { tip: -523, length: 158, half: 46, metal: steel, kind: 'flame', socket: gold });
        gem(page, 0, -340, 15, 17, C.cinnabar);
        ironBound(page, [-256, -150, 90, 120], 34, gold);
      }, -0.1),
    },
    w_banner_warflag: {
      shows: '战团战旗: pole with a plain red banner and a blade',
      paint: long((page) => {
        shaft(page, -410, 222, { hex: dark, foot: bronze });
        // The flag hangs to the left of the pole. Its inner edge runs at x -6 from -392 to -184,
        // and the lower edge is cut into uneven points.
        const flag = curve(
          '-6,-392! -90,-402 -170,-388 -226,-396! -218,-330 -234,-262 -222,-196! -190,-214 -168,-178! -120,-200 -84,-176! -48,-196 -6,-184!',
        );
        page.form(
          flag,
          cloth(C.cinnabar, {
            line: 9,
            round: 40,
            relief: [
              ridge(15, 14, '-56,-398 -70,-300 -50,-190'),
              ridge(-13, 13, '-104,-396 -120,-290 -104,-190'),
              ridge(14, 14, '-160,-392 -176,-290 -164,-190'),
            ],
          }),
        );
        // The ochre border follows the top and the outer edge closely, so it is held inside the
        // cloth to keep a wide stroke from crossing the ragged outline.
        page.inside(flag, () => {
          page.ink(line('-20,-374 -90,-384 -170,-370 -212,-376 -204,-320 -218,-262 -210,-222'), 9, {
            hex: C.ochre,
            head: 0.8,
            tail: 0.6,
            alpha: 0.9,
          });
        });
        // These must follow the cloth: the four heights lie within its inner edge, and the leather
        // ties are seen passing over it.
        lashings(page, [-384, -330, -264, -200], 32, C.leather);
        spearHead(page, { tip: -522, length: 110, half: 32, metal: steel, kind: 'leaf', socket: bronze });
        tassel(page, 8, -396, 64, 16, C.bone);
        bindings(page, [70, 86, 102], 28, C.ochre);
      }),
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(spear), {
    tk_weapon_spear: {
      shows: 'any hafted weapon without a picture of its own',
      paint: long((page) => {
        // Left plain because one picture serves several weapon classes: its `sprite` builds keys
        // such as 'weaponClass:axe' from five class names.
        shaft(page, -370, 206);
        spearHead(page, { tip: -490, length: 128, half: 35, metal: iron });
        bindings(page, [-324, -308], 30, C.cinnabar);
      }),
      sprite: {
        kind: 'equipment',
        fit: fits.long,
        keys: ['spear', 'polearm', 'axe', 'hammer', 'mace'].map((name) => `weaponClass:${name}`),
      },
    },
  }),
};
