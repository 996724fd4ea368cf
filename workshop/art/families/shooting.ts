import { C, band, cloth, curve, iron, leather, line, mix, oval, rect, ridge, stone, wood, type Painting } from '../kit';
import { bow, crossbow, inBowHand } from '../arms/bows';
import { axeHead, lashings, spearHead } from '../arms/heads';
import { jade, lacquered, metals, polished } from '../arms/metals';
import { cloudHook } from '../arms/ornaments';
import { bindings, collar, gem, oneHanded, pendant, shaft, small, tassel } from '../arms/parts';
import { fits, held, type Fit } from '../pawn';
import { family, type Paint } from '../pictures';
import { weaponOf } from '../standIns';

/**
 * Takes the fit first and returns the painter, so kind can bind a fit before there is a page. The
 * bend of the wood lies at 0,0, the same point that is given to held, and the string runs straight
 * at x -20 between the two tips.
 */
const plainBow = (fit: Fit) => (page: Painting) => {
  held(page, fit, 'bowHand', [0, 0], 1);
  page.ink(line('-20,-75 0,0 -20,75'), 8, { hex: C.wood, head: 1, tail: 1 });
  page.ink(line('-20,-75 -20,75'), 2);
};
const kind = (fit: Fit) => ({
  size: [512, 512] as const,
  standIn: plainBow(fit),
  sprite: { kind: 'equipment', fit } as const,
});
const thrown = (fit: Fit) => ({
  size: [512, 512] as const,
  standIn: weaponOf(C.steel, fit, -90, 40, '0,0 7,18 0,28 -7,18'),
  sprite: { kind: 'equipment', fit } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

/**
 * The metal iron is renamed because the kit's iron is imported under that name and is still called
 * directly for the barbed javelin's neck. The metals taken here are objects with a body method.
 */
const { bronze, iron: forged, rustyIron, steel, gold } = metals;
const drawn =
  (paint: Paint, fit: Fit = fits.bow): Paint =>
  (page) =>
    paint(inBowHand(page, fit));
/**
 * Crossbows share fits.bow with the plain bows but pass -0.1 as well, an argument that drawn
 * leaves out. The fit is fixed, so these entries belong in a family made with kind(fits.bow).
 */
const levelled =
  (paint: Paint): Paint =>
  (page) =>
    paint(inBowHand(page, fits.bow, -0.1));
/** Three of the same in one hand. */
const sheaf = (page: Painting, one: () => void) => {
  // The upright one comes last and so lies over the two leaning ones. The leaning angles differ
  // slightly, 0.13 against -0.14, so the sheaf is not quite symmetrical.
  for (const [turn, x] of [
    [0.13, 8],
    [-0.14, -8],
    [0, 0],
  ]) {
    // The turn doubles as a test: 0 is falsy, so the upright one stays at y 0 while both leaning
    // ones move to y 26. A new row with turn 0 would also get no shift in y.
    page.within([0, 0], [x, turn ? 26 : 0], 1, () => {
      page.turn(turn);
      one();
    });
  }
};
/**
 * Paints shaft, vanes and head in that order, so the head callback can cover the top of the shaft
 * at y -190. The callback draws in the same coordinates as the shaft, and sheaf runs the whole of
 * it three times.
 */
const javelin = (page: Painting, hex: string, head: () => void, fletched?: string) => {
  shaft(page, -190, 168, { hex, width: 14 });
  // Without a colour there are no vanes. With one, side mirrors a single outline: it leaves the
  // shaft at x 3, reaches x 22 and ends at y 160, just short of the shaft's end at 168.
  if (fletched)
    for (const side of [-1, 1])
      page.form(
        curve([
          [side * 3, 96, 1],
          [side * 22, 116],
          [side * 20, 160, 1],
          [side * 3, 150, 1],
        ]),
        cloth(fletched, { line: 5 }),
      );
  head();
};

/**
 * The families are spread into one object, so if two of them yield the same property name, the
 * later one silently replaces the earlier. Ids must stay unique across the groups.
 */
export const pictures = {
  ...family(folder, kind(fits.bow), {
    w_bow_3: {
      shows: '桑木短弓: short bow of mulberry wood',
      paint: drawn((page) =>
        bow(page, {
          half: 178,
          depth: 66,
          width: 26,
          limb: wood(mix(C.wood, C.ochre, 0.2), { dir: 1.5 }),
          grip: C.hemp,
          string: C.hemp,
        }),
      ),
    },
    w_bow_1: {
      shows: '猎弓: hunter’s bow with hide and a tuft of fur',
      paint: drawn((page) => {
        bow(page, {
          half: 216,
          depth: 78,
          width: 29,
          limb: wood(mix(C.wood, C.soot, 0.3), { dir: 1.5 }),
          grip: C.leather,
          bindings: [C.hemp, C.hemp],
        });
        // Painted after the bow so that the fur hangs over the limb; y 168 is well inside the half
        // length of 216.
        tassel(page, -52, 168, 54, 12, C.earth);
      }),
    },
    w_bow_2: {
      shows: '角木复弓: bow of horn and wood, its tips bent forward',
      paint: drawn((page) =>
        bow(page, {
          half: 214,
          depth: 92,
          recurve: 36,
          width: 31,
          limb: wood(mix(C.wood, C.cinnabar, 0.35), { dir: 1.5 }),
          back: C.soot,
          grip: C.leather,
          bindings: [C.malachite, C.malachite],
          tips: polished(C.silk),
        }),
      ),
    },
    w_bow_4: {
      shows: '兽筋角弓: horn bow backed with sinew',
      paint: drawn((page) =>
        bow(page, {
          half: 220,
          depth: 104,
          recurve: 56,
          width: 36,
          limb: polished(mix(C.soot, C.azurite, 0.14), { wear: 0.3 }),
          back: C.silk,
          grip: C.cinnabar,
          bindings: [C.silk, C.cinnabar, C.silk],
          tips: bronze.body(),
          string: C.silk,
        }),
      ),
    },
  }),
  ...family(folder, kind(fits.greatBow), {
    w_bow_5: {
      shows: '乌号良弓: great black bow with gold clouds and a red string',
      paint: drawn((page) => {
        // The bow has the largest half length here, 232, and goes with fits.greatBow in the family
        // and in drawn.
        bow(page, {
          half: 232,
          depth: 108,
          recurve: 60,
          width: 38,
          limb: lacquered(mix(C.soot, C.lacquer, 0.3)),
          back: C.gold,
          grip: C.cinnabar,
          bindings: [C.gold, C.cinnabar, C.gold],
          tips: gold.body(),
          string: C.cinnabar,
        });
        pendant(page, -50, 190, C.cinnabar, jade({ line: 5 }));
      }, fits.greatBow),
    },
  }),
  ...family(folder, kind(fits.bow), {
    w_unique_yangyouji: {
      shows: '养由基弓: the master’s bow: white jade and gold, willow leaves on its limbs',
      paint: drawn((page) => {
        bow(page, {
          half: 224,
          depth: 116,
          recurve: 70,
          width: 40,
          limb: polished(mix(C.bone, C.malachite, 0.12)),
          back: C.malachite,
          grip: C.pine,
          bindings: [C.gold, C.gold, C.gold],
          tips: gold.body(),
          string: C.gold,
        });
        // Only y is multiplied by side, so the leaves on the lower limb mirror those on the upper
        // while x stays the same. The first leaf runs from (-24, 96) to (30, 150), the second,
        // nearer the tip, from (-58, 146) to (-8, 196).
        for (const side of [-1, 1]) {
          page.form(
            curve([
              [-24, side * 96, 1],
              [6, side * 112],
              [30, side * 150, 1],
              [-6, side * 134],
            ]),
            cloth(C.malachite, { line: 5.5, bulge: 1 }),
          );
          page.form(
            curve([
              [-58, side * 146, 1],
              [-30, side * 158],
              [-8, side * 196, 1],
              [-42, side * 182],
            ]),
            cloth(C.malachite, { line: 5.5, bulge: 1 }),
          );
        }
        gem(page, 4, -66, 10, 12, C.cinnabar);
        gem(page, 4, 66, 10, 12, C.cinnabar);
      }),
    },
    w_xbow_2: {
      shows: '轻臂弩: light crossbow of plain wood',
      paint: levelled((page) =>
        crossbow(page, {
          span: 104,
          bend: 44,
          arms: wood(C.wood),
          thick: 20,
          stock: wood(C.wood),
          from: -190,
          to: 118,
          metal: rustyIron,
          bolt: bronze,
          bindings: C.hemp,
          string: C.hemp,
        }),
      ),
    },
    w_xbow_1: {
      shows: '秦弩: crossbow of the Qin armouries, bronze lock, red lacquered stock',
      paint: levelled((page) =>
        crossbow(page, {
          span: 128,
          bend: 54,
          arms: wood(mix(C.wood, C.soot, 0.5)),
          thick: 24,
          stock: lacquered(mix(C.cinnabar, C.lacquer, 0.3)),
          metal: bronze,
          bolt: bronze,
          bindings: C.ochre,
        }),
      ),
    },
    w_xbow_3: {
      shows: '蹶张强弩: heavy crossbow with a stirrup for the foot, steel-backed arms',
      paint: levelled((page) => {
        // The stirrup goes first so that the stock, which ends at x 130, covers its inner part.
        // Centred at 134 with a half width of 32, it reaches out to about 166.
        const stirrup = oval(134, 2, 32, 38);
        // The band is open, so the first two entries of the oval's path are repeated at the end to
        // bring it round to its start; without them the ring would show a gap.
        page.form(band({ p: [...stirrup.p, ...stirrup.p.slice(0, 2)], closed: false }, 13, false), forged.body({ line: 6 }));
        crossbow(page, {
          span: 152,
          bend: 66,
          arms: steel.body(),
          thick: 31,
          stock: lacquered(C.soot),
          from: -206,
          to: 130,
          metal: gold,
          bolt: steel,
          bindings: C.cinnabar,
        });
        cloudHook(page, -22, -2, 28, C.gold, 1, 8);
        cloudHook(page, 38, -2, 28, C.gold, 1, 8);
      }),
    },
    w_unique_liannu: {
      shows: '连弩: repeating crossbow with a magazine and a lever',
      paint: levelled((page) => {
        // The lever is painted before the crossbow so that its lower end disappears behind the
        // stock. It widens from 16 to 22 towards the top, where the gold knob sits on its last
        // point.
        page.form(band(line('-150,-10 -176,-76 -150,-150'), [16, 18, 22]), wood(mix(C.wood, C.soot, 0.4), { line: 7 }));
        page.form(oval(-148, -154, 18, 15), gold.body({ line: 6 }));
        crossbow(page, {
          span: 138,
          bend: 52,
          arms: steel.body(),
          thick: 27,
          stock: lacquered(mix(C.pine, C.ink, 0.2)),
          metal: gold,
          bindings: C.gold,
          string: C.cinnabar,
        });
        // The magazine comes after the crossbow and stands on top of the stock. Its trim, hooks
        // and lid are placed by hand against this outline, so moving the box means moving them
        // too.
        const box = curve('-96,-24! -92,-112! 66,-118! 74,-24!');
        page.form(box, lacquered(C.cinnabar, { line: 8, bulge: 0.5 }));
        page.inlay(line('-78,-40 -76,-96 50,-100 56,-40 -72,-40'), 9, C.gold);
        for (const x of [-50, -10, 30]) cloudHook(page, x, -68, 32, C.gold, 1, 8);
        // The lid runs from x -104 to 82 and so juts out 8 beyond the box on both sides, whose
        // widest points are -96 and 74. It also hides the slanting top edge between y -118 and
        // -112.
        page.form(rect(-104, -126, 186, 15), gold.body({ line: 6 }));
        // Starts at x 66, inside the right side of the box, so that no gap shows between them.
        page.form(curve('66,-44! 116,-34! 122,-24 112,-18! 66,-24!'), steel.body({ line: 5 }));
      }),
    },
  }),
  ...family(folder, thrown(fits.small), {
    w_throw_1: {
      shows: '飞蝗石: river stones in a pouch',
      paint: small((page) => {
        const cord = line('-66,66 -44,10 -10,-44 16,-46 44,4 60,66');
        page.inlay(cord, 14, C.hemp, { head: 1, tail: 1 });
        // The middle stone is last and overlaps both neighbours. The pouch is painted after the
        // stones and hides the lower parts of the outer two, which makes them seem to lie inside
        // it.
        for (const [x, y, r, hex] of [
          [-40, 54, 27, C.ash],
          [30, 52, 26, mix(C.ash, C.azurite, 0.25)],
          [-6, 42, 30, mix(C.ash, C.silk, 0.4)],
        ] as const)
          page.form(oval(x, y, r, r * 0.86, 0.3), stone(hex, { line: 7 }));
        const pouch = curve('-70,58! -36,76 0,80 36,76 60,56! 76,98 58,134 4,150 -60,138 -84,100');
        const folds = [ridge(-10, 8, '-44,80 -34,108 -44,138'), ridge(-10, 8, '28,80 24,108 34,138')];
        page.form(pouch, leather(C.leather, { line: 9, relief: folds }));
        page.inlay(line('-74,74 -38,90 0,95 38,90 66,72'), 9, C.hemp);
      }, 0),
    },
  }),
  ...family(folder, thrown(fits.oneHanded), {
    w_throw_5: {
      shows: '削木标枪: javelins of sharpened wood',
      paint: oneHanded((page) =>
        sheaf(page, () => {
          // Shaft and point are one outline, tapering from y -216 to the tip at -262, so javelin
          // with its separate head is not used.
          const pole = curve('0,-262! 9,-216 8,0 9,168! -9,168! -8,0 -9,-216');
          page.form(pole, wood(C.wood, { line: 6, dir: 1.5 }));
          // The dark glaze is 40 wide on a pole of about 18, so it has to be painted inside the
          // outline or it would spill onto the background.
          page.inside(pole, () => page.glaze(line('0,-270 0,-206'), 40, C.ink, 0.6, 18));
        }),
      ),
    },
    w_throw_2: {
      shows: '短标枪: short javelins with small iron heads',
      paint: oneHanded((page) =>
        sheaf(page, () =>
          javelin(
            page,
            C.wood,
            () => {
              spearHead(page, { tip: -266, length: 66, half: 17, metal: rustyIron, kind: 'lozenge' });
            },
            C.hemp,
          ),
        ),
      ),
    },
    w_throw_4: {
      shows: '铜头标枪: javelins with broad bronze heads, red vanes',
      paint: oneHanded((page) =>
        sheaf(page, () =>
          javelin(
            page,
            mix(C.wood, C.cinnabar, 0.4),
            () => {
              spearHead(page, { tip: -284, length: 82, half: 25, metal: bronze });
            },
            C.cinnabar,
          ),
        ),
      ),
    },
    w_throw_3: {
      shows: '短柄飞斧: two throwing axes',
      paint: oneHanded((page) => {
        for (const side of [-1, 1]) {
          page.within([0, 0], [0, 0], 1, () => {
            page.turn(-0.3 * side);
            // The mirroring must follow the turn. In this order the axes lean opposite ways, at
            // -0.3 and 0.3, with their blades mirrored; with the calls swapped, both would lean
            // the same way.
            page.g.scale(side, 1);
            shaft(page, -206, 92, { width: 18, hex: mix(C.wood, C.soot, 0.3) });
            axeHead(page, { y: -160, metal: forged, reach: 92, up: 44, down: 78, neck: 23, back: 'none', socket: 34 });
            bindings(page, [64, 78], 27, C.cinnabar);
          });
        }
      }),
    },
    w_throw_6: {
      shows: '铁锋投矛: javelins with long barbed iron heads',
      paint: oneHanded((page) =>
        sheaf(page, () =>
          javelin(
            page,
            C.soot,
            () => {
              // The iron neck reaches from y -262 to -170, overlapping the shaft's top at -190 by
              // 20. The head then covers its upper end, and the lashing at -180 sits on the
              // overlap.
              page.form(band(line('0,-262 0,-170'), 9), iron({ line: 5 }));
              spearHead(page, { tip: -322, length: 84, half: 27, metal: steel, kind: 'barbed' });
              lashings(page, [-180], 24, C.azurite);
            },
            C.azurite,
          ),
        ),
      ),
    },
    w_throw_7: {
      shows: '流星投矛: falling star: bright steel with a tail of red and gold',
      paint: oneHanded((page) =>
        sheaf(page, () =>
          javelin(
            page,
            C.cinnabar,
            () => {
              tassel(page, 0, -184, 70, 18, C.ochre);
              spearHead(page, { tip: -330, length: 118, half: 27, metal: steel, kind: 'flame', socket: gold });
            },
            C.gold,
          ),
        ),
      ),
    },
    w_unique_feilian_throw: {
      shows: '飞廉投矛: the wind god’s javelin: wings at its head, wind round its shaft',
      paint: oneHanded((page) => {
        shaft(page, -200, 172, { hex: C.azurite, glossy: true, width: 18, foot: gold });
        for (const side of [-1, 1])
          for (const [k, reach] of [92, 72, 50].entries()) {
            // Each feather starts 20 lower and is shorter than the one before: the tips lie at
            // (92, -260), (72, -240) and (50, -220). The colour is picked by the same k, so the
            // reaches and the colours need equal lengths.
            const y = -206 + k * 20;
            page.form(
              curve([
                [side * 6, y, 1],
                [side * reach * 0.6, y - 26],
                [side * reach, y - 54, 1],
                [side * reach * 0.74, y - 4],
                [side * 6, y + 18, 1],
              ]),
              cloth([C.bone, mix(C.azurite, C.bone, 0.5), C.azurite][k], { line: 6.5, bulge: 0.8 }),
            );
          }
        // Painted after the wings, so the head and its socket cover the feather roots wherever
        // they meet near the shaft.
        spearHead(page, { tip: -350, length: 134, half: 31, metal: steel, kind: 'needle', socket: gold });
        gem(page, 0, -196, 12, 13, mix(C.azurite, C.bone, 0.5));
        for (const [x, y, turn] of [
          [-36, -96, 1],
          [38, -128, -1],
          [34, 96, 1],
        ] as const)
          cloudHook(page, x, y, 46, mix(C.azurite, C.bone, 0.6), turn, 10);
        collar(page, 78, 28, 16, gold.body({ line: 5 }));
      }),
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(fits.bow), {
    tk_weapon_bow: {
      shows: 'any bow without a picture of its own',
      paint: drawn((page) =>
        bow(page, { half: 210, depth: 78, width: 28, limb: wood(C.wood, { dir: 1.5 }), grip: C.rust, bindings: [C.hemp] }),
      ),
      sprite: { kind: 'equipment', fit: fits.bow, keys: ['weaponClass:bow', 'weaponClass:crossbow'] },
    },
  }),
};
