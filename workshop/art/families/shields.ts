/*
 * Paints the shields, the folded net carried in the same hand, and a general shield for items that
 * have no picture of their own. Each painter goes through `carried`, so it works in the frame that
 * `onArm` sets up, with 0,0 in the middle of the shield. The usual path is an outline, then `face`
 * with its material and a callback for the decoration, then `rim`, then braces, boss or mask on
 * top. That order matters, since later pieces hide the raw ends of earlier ones. The families
 * differ in the size and colour passed to `kind`, and all are spread into one table.
 */
import { C, band, cloth, curve, leather, line, mix, oval, poly, readPoints, ridge, wood, type Pt } from '../kit';
import { lacquered, metals, polished } from '../arms/metals';
import { beastMask, cloudHook, whirl } from '../arms/ornaments';
import { gem, tassel } from '../arms/parts';
import { boards, boss, brace, face, onArm, rim, scrap, shapes, wicker } from '../arms/shields';
import { fits } from '../pawn';
import { family, type Paint } from '../pictures';
import { shieldOf } from '../standIns';

/**
 * Width and height shape only the `standIn`; the picture itself stays 512 square. Leaving out the
 * height gives equal sides, so `kind(C.wood, 208)` means 208 by 208, while the kite shields pass
 * 224 and 318. `as const` keeps the size a pair and 'equipment' a literal type.
 */
const kind = (hex: string, width: number, height = width) => ({
  size: [512, 512] as const,
  standIn: shieldOf(hex, width, height),
  sprite: { kind: 'equipment', fit: fits.shield } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/shields';

const { bronze, iron, rustyIron, steel, gold } = metals;
/**
 * Takes a painter and returns one that first passes the page through `onArm`. Leaving it off an
 * entry would paint that shield in the frame of the bare page, and its coordinates would no longer
 * fit.
 */
const carried =
  (paint: Paint): Paint =>
  (page) =>
    paint(onArm(page));
/**
 * Shared by the braces of the square shield, the ground of the Chu kite and the rim of the Chu
 * tower shield.
 */
const blackLacquer = mix(C.lacquer, C.soot, 0.6);

export const pictures = {
  ...family(folder, kind(C.wood, 208), {
    s_scrap_shield: {
      shows: '废料盾: scraps of wood and iron',
      paint: carried((page) => {
        // All the points are sharp corners, and no two sides match, which is what makes the shield
        // look pieced together.
        const shape = curve(
          '-118,-96! -70,-128! -8,-112! 40,-134! 104,-104! 122,-30! 108,44! 124,96! 58,128! -12,116! -62,134! -122,92! -106,10!',
        );
        // The boards are laid from -126 to 126, slightly wider than the outline, which runs from
        // -122 to 124, so no bare strip shows at the sides.
        face(page, shape, wood(C.wood), () => boards(page, -126, 126, 5, 150, mix(C.wood, C.ash, 0.3)), 0.5);
        scrap(
          page,
          [
            [-112, -90],
            [-20, -112],
            [-30, -20],
            [-106, -6],
          ],
          rustyIron.body(),
        );
        scrap(
          page,
          [
            [8, -36],
            [110, -52],
            [100, 46],
            [20, 58],
          ],
          iron.body({ patina: 0.8 }),
        );
        scrap(
          page,
          [
            [-90, 38],
            [-4, 30],
            [6, 108],
            [-76, 112],
          ],
          leather(C.leather),
        );
        // The hemp seam runs from edge to edge across the patches, so it has to come after all
        // three of them.
        page.inlay(line('-118,14 -40,20 30,4 114,-62'), 13, C.hemp, { head: 1, tail: 1 });
      }),
    },
    s_makeshift: {
      shows: '破木板: boards of an old door, broken at the top',
      paint: carried((page) => {
        // Only the top is jagged; the bottom is a nearly straight line at 146 to 150, as if the
        // boards had been broken off above.
        const shape = curve(
          '-112,-152! -62,-148! -54,-112! -34,-138! 0,-150! 6,-84! 26,-112! 52,-104! 60,-52! 84,-78! 112,-44! 108,146! -108,150!',
        );
        face(page, shape, wood(C.wood), () => boards(page, -112, 112, 4, 170, mix(C.wood, C.earth, 0.4)), 0.5);
        // The battens slope a little: for y -70 one end is at -64 and the other at -74. A level
        // pair would look too tidy for salvaged wood.
        for (const y of [-70, 84])
          brace(page, [-104, y + 6], [104, y - 4], 32, wood(mix(C.wood, C.soot, 0.35), { line: 7.5, dir: 0.02 }));
        page.form(oval(-26, 22, 20, 20), rustyIron.body({ line: 7 }));
        // The door ring hangs from the iron plate painted just before it: same x, centre 26 lower,
        // and drawn second so that it passes over the plate.
        page.inlay(oval(-26, 48, 20, 24), 13, '#8b8f8e', { head: 1, tail: 1 });
        page.ink(line('-40,-138 -34,-90 -42,-50'), 6).ink(line('84,-70 78,-40 86,0'), 6);
      }),
    },
  }),
  ...family(folder, kind(C.hemp, 190), {
    s_buckler: {
      shows: '藤牌: rattan buckler',
      paint: carried((page) => {
        const shape = shapes.round(126);
        face(page, shape, wood(C.hemp), () => wicker(page, 124, 6, mix(C.ochre, C.silk, 0.4)), 0.9);
        // Comes after the face, because the rim has to cover the cut edge of the wicker, which
        // reaches 124 in an outline of 126.
        rim(page, shape, 20, leather(C.leather));
        page.form(oval(0, 0, 26, 26), leather(C.rust, { line: 8 }));
      }),
    },
  }),
  ...family(folder, kind(C.wood, 238), {
    s_light_wood: {
      shows: '轻木圆盾: light wooden round shield',
      paint: carried((page) => {
        const shape = shapes.round(142);
        face(page, shape, wood(C.wood), () => {
          boards(page, -146, 146, 6, 160, mix(C.wood, C.silk, 0.4));
          // The painted ring belongs to the face callback, after the boards, and at 0.85 opacity
          // it lets some of the grain show through.
          page.ink(oval(0, 0, 92, 95), 15, { hex: C.malachite, alpha: 0.85 });
        });
        rim(page, shape, 24, leather(C.leather), 14);
        boss(page, 36, bronze);
      }),
    },
    s_reinforced_wicker: {
      shows: '铁边藤盾: wicker with an iron rim and cross',
      paint: carried((page) => {
        const shape = shapes.round(142);
        face(page, shape, wood(C.hemp), () => wicker(page, 140, 6, mix(C.ochre, C.hemp, 0.5)), 0.9);
        // The two bars of the cross stop at 126 and 130, short of the radius of 142. The rim and
        // then the boss follow, to cover their ends and the crossing.
        brace(page, [-126, 0], [126, 0], 24, iron.body({ line: 7 }));
        brace(page, [0, -130], [0, 130], 24, iron.body({ line: 7 }));
        rim(page, shape, 26, iron.body(), 12, iron);
        boss(page, 34, iron);
      }),
    },
    s_round: {
      shows: '蒙皮圆盾: round shield covered with hide, whirling clouds',
      paint: carried((page) => {
        const shape = shapes.round(150);
        face(page, shape, leather(mix(C.cinnabar, C.rust, 0.35)), () => whirl(page, 0, 0, 62, 112, 7, C.ochre, 17, 1.03));
        rim(page, shape, 28, bronze.body(), 16);
        boss(page, 46, bronze);
      }),
    },
    s_cavalry_shield: {
      shows: '骑兵盾: horseman’s shield of four lobes, blue lacquer',
      paint: carried((page) => {
        face(page, shapes.lobed, lacquered(C.azurite), () => {
          // The third number turns the hook, -1 on the left and 1 on the right, so the halves
          // mirror each other. `as const` keeps it a literal -1 or 1 instead of any number.
          for (const [x, y, turn] of [
            [-66, -60, -1],
            [66, -60, 1],
            [-66, 66, -1],
            [66, 66, 1],
          ] as const)
            cloudHook(page, x, y, 58, C.bone, turn, 15);
        });
        rim(page, shapes.lobed, 24, bronze.body());
        brace(page, [0, -122], [0, 124], 22, bronze.body({ line: 7 }), bronze);
        boss(page, 38, bronze);
      }),
    },
    s_iron_rimmed: {
      shows: '铁边重圆盾: heavy, iron-rimmed, iron rays',
      paint: carried((page) => {
        const shape = shapes.round(158);
        face(page, shape, wood(C.soot), () => {
          boards(page, -160, 160, 7, 170, mix(C.wood, C.soot, 0.55));
          for (let i = 0; i < 6; i++) {
            // Six rays 60 degrees apart. The added 0.52 is about 30 degrees, so they stand at 30,
            // 90, 150 and so on, and none lies level.
            const a = (i / 6) * Math.PI * 2 + 0.52;
            // A ray starts 40 from the centre, which the boss of 56 painted later hides, and it
            // narrows outwards from 30 to 20.
            page.form(
              band(line([Math.cos(a) * 40, Math.sin(a) * 40], [Math.cos(a) * 150, Math.sin(a) * 150]), [30, 20]),
              iron.body({ line: 7 }),
            );
          }
        });
        rim(page, shape, 38, iron.body(), 18, iron);
        boss(page, 56, iron);
      }),
    },
    s_bronze_clad: {
      shows: '铜面重盾: faced with bronze, a beast’s mask in its middle',
      paint: carried((page) => {
        const shape = shapes.round(160);
        face(page, shape, bronze.body({ patina: 0.5 }), () => {
          // Rings are made slightly taller than wide: 116 across becomes about 119.5 in height.
          // The whirl between ring and rim is given the same 1.03 so that it stays parallel to
          // them.
          for (const r of [116, 104]) page.contour(oval(0, 0, r, r * 1.03), 6.5, bronze.cut);
          whirl(page, 0, 0, 112, 136, 16, '#e0b768', 9, 1.03);
        });
        rim(page, shape, 26, bronze.body({ tone: 0.06 }), 20);
        beastMask(page, 0, 0, 1.5, gold, C.cinnabar);
      }),
    },
    s_unique_xuanwu: {
      shows: '玄武盾: tortoise shell, a snake winding round it',
      paint: carried((page) => {
        page.measure([0, 0], [0, 0], 0.95);
        const shell = curve(
          '0,-186 74,-172 138,-122 166,-40 160,52 118,134 54,184 0,194 -54,184 -118,134 -160,52 -166,-40 -138,-122 -74,-172',
        );
        const green = mix(C.pine, C.malachite, 0.35);
        // One plate of the shell: a hexagon with a smaller one traced inside it. It only paints,
        // and it is called from within the face callback below, so plates near the edge may run
        // past the shell.
        const scute = (x: number, y: number, r: number, tone = 0) => {
          // Corner k lies k times 60 degrees round the centre, flattened to 0.94 in height. For a
          // size of 58, corner 0 is 58 to the right, and corner 1 is 29 to the right and about 47
          // down.
          const corner = (k: number, size: number): Pt => [
            x + Math.cos((k * Math.PI) / 3) * size,
            y + Math.sin((k * Math.PI) / 3) * size * 0.94,
          ];
          page.form(
            poly(...[0, 1, 2, 3, 4, 5].map((k) => corner(k, r))),
            polished(green, { line: 8, tone, bulge: 1, round: r * 0.5, wear: 0.5 }),
          );
          // The inner line uses the same corners at 0.56 of the size, so for 58 it runs at about
          // 32.5 and stays parallel to the edge.
          page.contour(poly(...[0, 1, 2, 3, 4, 5].map((k) => corner(k, r * 0.56))), 5.5, mix(C.gold, C.malachite, 0.3));
        };
        face(page, shell, polished(mix(green, C.ink, 0.4)), () => {
          // Columns are 92 apart and rows 108, a little more than plates of 58 need (87 and about
          // 94), so the dark ground shows as seams. Plates such as the one at -184 lie mostly
          // outside the shell, which ends at 166, and are there to fill its border.
          for (const [x, y] of [
            [-92, -54],
            [92, -54],
            [-92, 54],
            [92, 54],
            [0, -108],
            [0, 108],
            [-92, -162],
            [92, -162],
            [-92, 162],
            [92, 162],
            [-184, 0],
            [184, 0],
            [-184, -108],
            [184, -108],
            [-184, 108],
            [184, 108],
          ])
            scute(x, y, 58, -0.04);
          scute(0, 0, 60, 0.04);
        });
        rim(page, shell, 30, gold.body(), 18, steel);
        // The body's path runs from tail to neck, beginning at (58, 176) and ending at (4, -150),
        // where the head is set. The widths in the band below follow this direction.
        const snake = line('58,176 128,150 104,96 22,104 -72,76 -112,10 -66,-50 18,-44 76,-84 60,-140 4,-150');
        // Thin at the tail with 8, 34 through the middle, 28 at the neck. Reversing the path
        // without reversing these widths would put the thin end at the head.
        const body = band(snake, [8, 26, 32, 34, 34, 34, 32, 28], false);
        // A soft dark copy of the body, laid down first so that the snake seems to lie on the
        // shell and not in it.
        page.glaze(body, 0, C.ink, 0.6, 12);
        page.form(body, polished(mix(C.cinnabar, C.rust, 0.25), { line: 9 }));
        page.inside(body, () => {
          // Short marks across the back at every seventh point of the sampled curve. Starting at 4
          // and stopping 3 before the end keeps tail and neck free: with 40 points the marks fall
          // on 4, 11, 18, 25 and 32.
          for (let i = 4; i < snake.p.length - 3; i += 7)
            page.ink(line(snake.p[i], [snake.p[i][0] + 3, snake.p[i][1] + 4]), 12, { hex: C.ochre, head: 1, tail: 1 });
        });
        // The head comes after the body to cover its blunt end. Eye and tongue are placed on this
        // outline by fixed coordinates, so they have to move with it.
        page.form(
          curve('24,-172 -10,-180 -44,-160 -56,-138! -30,-126 6,-126 28,-142'),
          polished(mix(C.cinnabar, C.rust, 0.25), { line: 9 }),
        );
        page.form(oval(-14, -154, 8, 7), polished(C.gold, { line: 5 }));
        page.inlay(line('-54,-136 -76,-128 -92,-136'), 7, C.cinnabar);
        gem(page, 0, 6, 21, 22, mix(C.malachite, C.bone, 0.4));
      }),
    },
  }),
  ...family(folder, kind(C.lacquer, 240, 270), {
    s_square_shield: {
      shows: '步战方盾: square foot shield, red lacquer',
      paint: carried((page) => {
        face(page, shapes.square, lacquered(mix(C.cinnabar, C.lacquer, 0.22)), () => {
          for (const side of [-1, 1])
            for (const y of [-92, 92]) {
              // Ink 12 wide goes first and the same diamond in ochre 6.5 wide follows, which
              // leaves a dark edge of 2.75 on both sides. For side 1 and y 92 the corners lie at x
              // 22 and 118 and at y 34 and 150.
              page.contour(poly([side * 70, y - 58], [side * 118, y], [side * 70, y + 58], [side * 22, y]), 12, C.ink);
              page.contour(poly([side * 70, y - 58], [side * 118, y], [side * 70, y + 58], [side * 22, y]), 6.5, C.ochre);
              page.form(oval(side * 70, y, 13, 14), cloth(C.ochre, { line: 6 }));
            }
        });
        rim(page, shapes.square, 24, bronze.body(), 16);
        // The upright comes before the crossbar, and the boss comes last to hide the place where
        // they cross.
        brace(page, [0, -152], [0, 156], 30, wood(blackLacquer, { line: 7.5, gloss: 0.4 }), bronze);
        brace(page, [-130, 0], [130, 0], 26, wood(blackLacquer, { line: 7.5, gloss: 0.4 }), bronze);
        boss(page, 40, bronze);
      }),
    },
  }),
  ...family(folder, kind(C.lacquer, 224, 318), {
    s_kite_chu: {
      shows: '楚式鸢盾: kite shield of Chu, a red bird spreading its wings',
      paint: carried((page) => {
        face(page, shapes.kite, lacquered(blackLacquer), () => {
          const red = cloth(mix(C.cinnabar, C.ochre, 0.1), { line: 7.5, bulge: 0.4 });
          for (const side of [-1, 1]) {
            // Reads one wing shape and mirrors it by multiplying x with `side`: 8,-22 becomes
            // -8,-22 on the left. The corner value must be carried over, with 0 where a point has
            // none, or the sharp feather tips would be lost.
            const at = (points: string) => curve(readPoints(points).map(([x, y, corner]): Pt => [side * x, y, corner ?? 0]));
            // Listed from the lowest feather to the highest, so a later one overlaps the one
            // beneath it.
            for (const feather of [
              '8,-22! 40,-10 56,34 42,112! 28,66 8,34',
              '8,-58! 60,-56 92,-10 84,70! 58,20 10,-6',
              '8,-96! 76,-120 122,-84 126,6! 92,-46 12,-42',
            ])
              page.form(at(feather), red);
            page.inlay(line([side * 24, -80], [side * 76, -90], [side * 106, -52]), 9, C.ochre);
            page.inlay(line([side * 24, -38], [side * 56, -32], [side * 74, 10]), 9, C.ochre);
          }
          // The bird's body follows both wings, because it has to cover the feather roots at x 8.
          page.form(curve('0,-158! 24,-134 20,-98 26,-40 18,60 30,144! 0,168! -30,144! -18,60 -26,-40 -20,-98 -24,-134'), red);
          // The last argument moves the boss up to y -112, the breast of the bird. It is set
          // inside the callback, so it is painted before the rim.
          boss(page, 30, bronze, -112);
        });
        rim(page, shapes.kite, 20, bronze.body());
      }),
    },
    s_kite_iron: {
      shows: '铁覆鸢大盾: kite shield faced with iron, a ridge and gilt wings',
      paint: carried((page) => {
        // The one piece here that comes before the face: the shield then hides its top, and the
        // hair hangs out below the point.
        tassel(page, 0, 180, 60, 22, C.cinnabar);
        face(page, shapes.kite, iron.body({ relief: [ridge(26, 20, '0,-200 0,0 0,200')] }), () => {
          // The plate seams dip in the middle, from y - 14 at the sides to y + 12 at the centre,
          // to go with the raised ridge down the axis.
          for (const y of [-96, 20, 110]) page.ink(line([-150, y - 14], [0, y + 12], [150, y - 14]), 7, { hex: iron.cut });
          // `entries` gives the index and the reach, so three quills on each side grow shorter and
          // start lower. For side 1 the first goes from (22, -50) to (112, -128), the last from
          // (22, 10) to (68, -48).
          for (const side of [-1, 1])
            for (const [k, reach] of [112, 92, 68].entries())
              page.inlay(
                line([side * 22, -50 + k * 30], [side * reach * 0.66, -100 + k * 36], [side * reach, -128 + k * 40]),
                15,
                C.gold,
                { head: 0.8, tail: 0.1 },
              );
        });
        rim(page, shapes.kite, 26, gold.body(), 18, iron);
        beastMask(page, 0, -24, 0.9, gold, C.cinnabar);
      }),
    },
  }),
  ...family(folder, kind(C.lacquer, 240, 346), {
    s_tower: {
      shows: '楚式大盾: tower shield of Chu, black and red lacquer',
      paint: carried((page) => {
        face(page, shapes.tower, lacquered(mix(C.azurite, C.indigo, 0.35)), () => {
          for (const side of [-1, 1] as const)
            for (const y of [-128, -20, 92]) {
              cloudHook(page, side * 72, y, 78, C.bone, side, 17);
              // The small hook sits 58 lower and curls the other way. The choice between -1 and 1
              // is written out because `-side` would have the type `number` and lose the literal.
              cloudHook(page, side * 78, y + 58, 42, C.ochre, side === 1 ? -1 : 1, 12);
            }
        });
        rim(page, shapes.tower, 22, lacquered(blackLacquer));
        page.form(band(line('0,-206 0,206'), 28), wood(C.ochre, { line: 7.5, dir: 1.56 }));
        // Four studs, 100 apart, on the upright band just painted; they are 23 in half width
        // against its 14, so they stick out on both sides.
        for (const y of [-150, -50, 50, 150]) page.form(oval(0, y, 23, 21), bronze.body({ line: 7 }));
      }),
    },
    s_tower_iron: {
      shows: '铁覆楚大盾: tower shield faced with iron plates',
      paint: carried((page) => {
        face(page, shapes.tower, iron.body(), () => {
          page.lamellar(
            line('-170,-214 0,-206 170,-214'),
            line('-170,214 0,226 170,214'),
            6,
            5,
            iron.body({ line: 7, bulge: 0.7, patina: 0.15 }),
            { corner: 0.06, lap: 0.08, wrap: 0 },
          );
          // Rivets for the rows of plates laid just above: six rows at a step of 72, from -178 to
          // 182. The plates cover 428 in height, about 71 a row, so a different number of rows
          // needs a new step here.
          for (let row = 0; row < 6; row++)
            for (const x of [-118, -60, 60, 118])
              page.form(oval(x, -178 + row * 72, 8, 7.5), bronze.body({ line: 4.5, tone: 0.08 }));
        });
        rim(page, shapes.tower, 28, bronze.body(), 20, iron);
        page.form(band(line('0,-200 0,200'), 34), bronze.body({ line: 8 }));
        page.form(oval(0, -10, 74, 70), bronze.body({ line: 9 }));
        beastMask(page, 0, -8, 1.06, gold, C.cinnabar);
      }),
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1/nets', kind(C.hemp, 208), {
    n_plain: {
      shows: '麻绳网: folded hemp net in the hand',
      paint: carried((page) => {
        const hex = mix(C.hemp, C.silk, 0.3);
        const bundle = curve('-34,-52! 0,-66 36,-50! 60,-6 84,60 92,124 60,150 20,138 -22,156 -66,140 -86,92 -66,20');
        page.form(bundle, cloth(mix(C.earth, C.soot, 0.3), { line: 9, bulge: 0.8 }));
        page.inside(bundle, () => {
          // Each i gives two cords that start at one point and lean apart, and cords of
          // neighbouring pairs cross to form meshes. For i = 2 both start at (15, -70) and end at
          // (116, 170) and (-16, 170). The factor 0.3 gathers the upper ends towards the fist.
          for (let i = -5; i <= 6; i++) {
            const x = i * 25;
            page.inlay(line([x * 0.3, -70], [x * 0.8 + 20, 30], [x + 66, 170]), 10, hex, { head: 1, tail: 1 });
            page.inlay(line([x * 0.3, -70], [x * 0.8 - 20, 30], [x - 66, 170]), 10, hex, { head: 1, tail: 1 });
          }
        });
        // Shading comes after the cords, so that bundle and cords are rounded as one body. The
        // outline is then traced again over it.
        page.mould(bundle, 0.9, { round: 50 }).contour(bundle, 8);
        for (const [x, y] of [
          [-70, 140],
          [-26, 158],
          [20, 142],
          [62, 152],
          [92, 124],
        ])
          page.form(oval(x, y, 13, 14), iron.body({ line: 6 }));
        // the rope it is thrown by, wound round the fist
        for (const y of [-44, -26, -8])
          page.form(band(line([-40, y + 4], [0, y - 6], [42, y + 2]), 17), leather(C.hemp, { line: 6.5, wear: 0.2 }));
        // The loose end of the rope starts among the windings at the fist and falls down the left
        // side, so it is painted after them.
        page.inlay(line('-38,-30 -78,-20 -96,26 -84,66'), 13, C.hemp, { head: 1, tail: 0.8 });
      }),
      sprite: { kind: 'equipment', fit: fits.shield, keys: ['n_plain', 'default:offHand:NET'] },
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(C.rust, 200), {
    tk_shield_small: {
      shows: 'any shield without a picture of its own',
      paint: carried((page) => {
        // Kept plain on purpose of use: `face` gets no decoration callback here, and the key
        // 'default:offHand' ties the picture to the off hand in general rather than to one item.
        const shape = shapes.round(132);
        face(page, shape, leather(C.rust));
        rim(page, shape, 24, leather(C.leather), 12);
        boss(page, 38, bronze);
      }),
      sprite: { kind: 'equipment', fit: fits.shield, keys: ['default:offHand'] },
    },
  }),
};
