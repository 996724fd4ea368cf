import { C, band, bump, cloth, curve, leather, line, mix, oval, ridge, stone, type Mat } from '../kit';
import {
  bracers,
  breastShape,
  buckle,
  capShoulders,
  furTrim,
  girdle,
  gorget,
  gown,
  mirrorDisc,
  muscles,
  patch,
  platedShoulders,
  platedTrunk,
  rope,
  sash,
  scarf,
  shoulderTassels,
  stitches,
  straps,
  studded,
  tassets,
  trunk,
  type Plates,
} from '../arms/coats';
import { jade, lacquered, metals, polished } from '../arms/metals';
import { beastMask, cloudHook } from '../arms/ornaments';
import { gem } from '../arms/parts';
import { TORSO, fits, worn, type Fit } from '../pawn';
import { collar } from '../pawns/body';
import { family, type Paint } from '../pictures';
import { armourOf } from '../standIns';

const kind = (hex: string) => ({
  size: [512, 512] as const,
  standIn: armourOf(hex),
  sprite: { kind: 'equipment', fit: fits.armour } as const,
});
/**
 * Paths under this folder are also relied on by the crowd sheets: `writeCrowd` gathers its armour
 * by this prefix, and `dress` finds a piece by its name at the end of the path, such as
 * /a_leather.png.
 */
const folder = 'assets/combat-pawns/three-kingdoms-v1/armor';

/**
 * Iron goes by the name `forged` from here on, while `plates.iron` means rows of plates made of
 * it.
 */
const { bronze, iron: forged, steel, black, gold } = metals;
/**
 * The fit is needed twice, here for painting and in the sprite for wearing, and the two have to
 * agree. Most coats take the default in both places; `a_heavy_bronze_cuirass` names
 * `fits.castArmour` in both. The result is itself a `Paint`, so it can stand wherever a plain
 * painter can.
 */
const coat =
  (paint: Paint, fit: Fit = fits.armour): Paint =>
  (page) =>
    paint(worn(page, fit, TORSO));

const hide = mix(C.leather, C.rust, 0.3);
const darkHide = mix(C.leather, C.ink, 0.42);
/**
 * The options are spread last, so a caller can replace even the line width of 7.
 */
const strap = (o: Partial<Mat> = {}) => leather(darkHide, { line: 7, ...o });

/**
 * Each recipe returns a fresh object, which lets an entry spread it and change one field without
 * touching the others. Rows and columns set the size of the plates, because the sheet is divided
 * by them: fewer of each on the same trunk makes bigger, heavier plates.
 */
const plates = {
  hide: (rows: number, cols: number, hex: string, lace?: string): Plates => ({
    m: leather(hex, { line: 5.5 }),
    rows,
    cols,
    lace,
  }),
  bronze: (rows: number, cols: number, lace: string = C.cinnabar): Plates => ({
    m: bronze.body({ line: 5, bulge: 0.8 }),
    rows,
    cols,
    lace,
  }),
  // Iron is laced in ochre unless told otherwise, bronze and steel in cinnabar. Entries that want
  // another look pass the lace as the third value.
  iron: (rows: number, cols: number, lace: string = C.ochre): Plates => ({
    m: forged.body({ line: 5.5, bulge: 0.8, patina: 0.2, tone: -0.04 }),
    rows,
    cols,
    lace,
  }),
  steel: (rows: number, cols: number, lace: string = C.cinnabar): Plates => ({
    m: steel.body({ line: 5.5, bulge: 0.8, tone: 0.06 }),
    rows,
    cols,
    lace,
  }),
  // Scales take a finished material instead of a colour, so that trunk and shoulders can be given
  // the very same one. They have no lace, and a corner of 0.36 and a lap of 0.5, far more than the
  // 0.1 and 0.14 of the flat plates in `a_unique_jinlv`.
  scales: (rows: number, cols: number, m: Mat): Plates => ({ m, rows, cols, corner: 0.36, lap: 0.5 }),
};

/**
 * The families are spread into one table, so a path that occurred twice would keep only its later
 * entry.
 */
export const pictures = {
  ...family(folder, kind(C.hemp), {
    a_cloth: {
      shows: '粗布衣: coarse mended cloth, a rope for a belt',
      paint: coat((page) => {
        const hex = mix(C.earth, C.hemp, 0.34);
        // The gown goes first because all the rest lies on it. Its hem is a height on the page,
        // where a larger number is lower down: 478 here, 512 for the longest coats.
        gown(page, { hex, hem: 478, flare: 146, frayed: 7, wide: 8, to: 318 });
        patch(page, 208, 432, 50, C.indigo);
        patch(page, 346, 250, 40, mix(C.hemp, C.bone, 0.3), -0.14);
        collar(page, mix(C.earth, C.ink, 0.25), C.hemp, 30);
        rope(page);
      }),
    },
    a_robe: {
      shows: '厚战袍: thick quilted war robe, red collar and hem',
      paint: coat((page) => {
        gown(page, {
          hex: mix(C.indigo, C.azurite, 0.3),
          hem: 500,
          flare: 156,
          thick: 8,
          wide: 14,
          to: 330,
          cuff: C.cinnabar,
          trim: C.cinnabar,
          quilted: true,
        });
        collar(page, C.cinnabar, C.ochre, 38);
        // Two belts at the same height: the cloth is 44 wide and the leather over it 20, which
        // leaves 12 of cloth showing above and below.
        girdle(page, cloth(C.soot, { line: 7 }), 44);
        girdle(page, leather(C.leather, { line: 6 }), 20);
        buckle(page, bronze);
      }),
    },
    a_hemp_vest: {
      shows: '葛布战甲: vest of many layers of hemp, stitched through',
      paint: coat((page) => {
        gown(page, { hex: mix(C.rust, C.earth, 0.5), hem: 470, flare: 140 });
        // The vest ends at 430 and the gown at 470, so 40 units of cloth hang out below. The other
        // coats keep the same rule, with the hem of the body armour above that of the gown.
        const vest = trunk({ hem: 430, flare: 146, thick: 6 });
        page.form(vest, cloth(mix(C.silk, C.hemp, 0.4), { line: 9, round: 50 }));
        page.inside(vest, () => {
          // Fifteen pairs of slanted seams, 46 apart, cross into diamonds. They start well outside
          // the vest so that the slant still fills its corners: for i = -7 the first runs from
          // (-58, 100) to (132, 460). The clip cuts off what lies beyond the edge.
          for (let i = -7; i < 8; i++) {
            page.ink(line([264 + i * 46, 100], [264 + i * 46 + 190, 460]), 4.6, { hex: C.earth, alpha: 0.75, head: 1, tail: 1 });
            page.ink(line([264 + i * 46, 100], [264 + i * 46 - 190, 460]), 4.6, { hex: C.earth, alpha: 0.75, head: 1, tail: 1 });
          }
        });
        // The shading comes after the seams so that it falls on them too. The outline is then
        // drawn again, because the seams run right up to the edge and over its inner side.
        page.mould(vest, 0.8, { round: 100 }).contour(vest, 9);
        // The strip down the front covers the crossing seams in the middle, and the three ties in
        // the next step are laid across it.
        page.form(band(line('264,168 266,260 262,446'), 18), cloth(C.earth, { line: 6 }));
        for (const y of [204, 250, 296]) page.inlay(line([240, y], [264, y + 5], [288, y]), 11, C.hemp, { head: 0.9, tail: 0.9 });
        page.form(band(line('202,98 222,136 266,166 310,136 328,96'), 22), cloth(C.earth, { line: 6.5 }));
        girdle(page, cloth(C.moss, { line: 7 }), 34);
      }),
    },
  }),
  ...family(folder, kind(C.leather), {
    a_padded_leather: {
      shows: '加厚皮袄: padded coat of hide, its fur turned out at collar and hem',
      paint: coat((page) => {
        const hex = mix(C.leather, C.ochre, 0.22);
        // The gown is given a whole material here as well as a colour, which turns it from cloth
        // into hide with a light streak.
        gown(page, { hex, hem: 466, flare: 152, thick: 12, wide: 14, to: 320, m: { ...leather(hex), streak: 0.12 } });
        const fur = mix(C.silk, C.earth, 0.3);
        // Hem, front and collar follow in this order so that the collar covers the upper end of
        // the front strip. Both pass through y 176 near the middle, and there the collar has to be
        // on top.
        furTrim(page, line('118,468 200,484 264,488 330,484 412,466'), 38, fur);
        furTrim(page, line('262,176 270,250 264,340'), 30, fur);
        furTrim(page, line('194,100 212,146 266,176 320,144 340,98'), 44, fur);
        girdle(page, strap(), 32);
        buckle(page, bronze, 368, 18);
      }),
    },
    a_copper_studded: {
      shows: '铜钉皮甲: leather with big copper studs',
      paint: coat((page) => {
        gown(page, { hex: mix(C.malachite, C.earth, 0.55), hem: 478, flare: 142 });
        const vest = trunk({ hem: 440, flare: 142, thick: 4 });
        page.form(vest, leather(hide, { line: 9, round: 70 }));
        // The numbers are the heights of the rows. They go by 44 down to 310 and then jump to 394,
        // since the belt would hide a row at 354 or cut it in half.
        studded(page, vest, [178, 222, 266, 310, 394], 6, 12, bronze);
        // The shoulders are given a function and not a material, because they add options of their
        // own for each piece they paint. Such a function has to pass `o` on, or those options are
        // lost.
        capShoulders(page, (o) => leather(hide, o), { to: 226, trim: C.ochre });
        girdle(page, strap());
        buckle(page, bronze);
        scarf(page, C.hemp, 28);
      }),
    },
    a_leather: {
      shows: '皮甲: one whole ox hide, laced at the breast',
      paint: coat((page) => {
        gown(page, { hex: mix(C.silk, C.hemp, 0.5), hem: 480, flare: 140 });
        const vest = trunk({ hem: 446, flare: 146, thick: 4 });
        page.form(
          vest,
          leather(hide, {
            line: 9,
            round: 70,
            relief: [
              ridge(14, 13, '196,190 206,270 196,340'),
              ridge(-12, 11, '338,190 328,270 338,340'),
              ridge(-10, 8, '214,380 204,450'),
              ridge(10, 8, '316,380 330,450'),
            ],
          }),
        );
        // The dark slit is painted before the laces, which then cross over it.
        page.ink(line('262,176 266,260 262,340'), 8);
        // Each step draws one cross, 42 wide and 16 high. The one at 198 goes from (242, 198) to
        // (284, 214) and back from (284, 198) to (242, 214); with 30 between the steps, 14 of hide
        // shows before the next.
        for (const y of [198, 228, 258, 288])
          page.inlay(line([242, y], [284, y + 16]), 9, C.silk).inlay(line([284, y], [242, y + 16]), 9, C.silk);
        stitches(page, line('152,180 160,260 164,330'), C.silk);
        stitches(page, line('378,176 368,260 364,330'), C.silk);
        capShoulders(page, (o) => leather(hide, o), { to: 250 });
        girdle(page, strap());
        buckle(page, bronze, 368, 18);
      }),
    },
    a_hardened_leather: {
      shows: '硬化皮胸甲: breastplate of boiled leather, black and stiff',
      paint: coat((page) => {
        gown(page, { hex: mix(C.rust, C.cinnabar, 0.35), hem: 480, flare: 142 });
        // `tassets` works out the shapes and leaves the painting to the function it is given. They
        // begin at 352, behind the belt, and are painted before the breastplate, so both cover
        // their upper edges and they seem to hang from under it.
        tassets(5, 352, 438, 146, (shape) => page.form(shape, leather(mix(C.leather, C.ink, 0.3), { line: 7.5 })));
        const shell = breastShape(10);
        page.form(shell, leather(mix(C.leather, C.ink, 0.3), { line: 9, round: 50, gloss: 0.5, relief: muscles }));
        // Here the gloss stands before `...o`, so it is only a default, and an option set by
        // `capShoulders` wins.
        capShoulders(page, (o) => leather(mix(C.leather, C.ink, 0.3), { gloss: 0.4, ...o }), { to: 248, bands: 2 });
        girdle(page, leather(C.leather, { line: 7 }));
        buckle(page, bronze);
        scarf(page, C.cinnabar, 26);
      }),
    },
    a_iron_studded: {
      shows: '铁钉皮甲: dark leather, densely studded with iron',
      paint: coat((page) => {
        gown(page, { hex: C.indigo, hem: 488, flare: 146 });
        const vest = trunk({ hem: 456, flare: 148, thick: 6 });
        page.form(vest, leather(darkHide, { line: 9, round: 70 }));
        // The rows go by 32, with a gap from 328 to 388 for the belt. With nine studs to a row in
        // place of six, and smaller ones, the coat looks much denser than the one with copper
        // studs.
        studded(page, vest, [168, 200, 232, 264, 296, 328, 388, 420], 9, 10, forged);
        capShoulders(page, (o) => forged.body(o), { to: 256, bands: 2 });
        girdle(page, leather(C.leather, { line: 7 }));
        buckle(page, forged);
        scarf(page, C.azurite, 30);
      }),
    },
    a_unique_xipi: {
      shows: '犀皮甲: layered rhinoceros hide with red lacquer, horns at the shoulders',
      paint: coat((page) => {
        const rhino = mix(C.ash, C.soot, 0.45);
        // One source for all the hide of this coat, so that arms, skirt, breast and shoulders
        // match. It is handed over as a function in some places and called with options in others,
        // which is why `o` may be left out.
        const skinOf = (o: Partial<Mat> = {}) => stone(rhino, { speck: 0.3, streak: 0.2, wear: 0.3, ...o });
        gown(page, { hex: mix(C.cinnabar, C.lacquer, 0.3), hem: 498, flare: 150, trim: C.gold });
        bracers(page, skinOf, C.cinnabar);
        tassets(4, 350, 462, 158, (shape) => {
          page.form(shape, skinOf({ line: 8, round: 20 }));
          page.contour(shape, 8);
        });
        const shell = breastShape(16);
        // The first and last of these wrinkles are traced again below in red lacquer, with points
        // a few units away. Move a wrinkle and its red line has to move with it; the middle one
        // has none.
        const wrinkles = [
          ridge(-13, 8, '140,206 200,190 262,204 330,188 390,204'),
          ridge(-13, 8, '146,250 204,236 264,250 326,234 384,248'),
          ridge(-12, 8, '154,296 208,284 264,296 324,282 376,294'),
        ];
        page.form(shell, skinOf({ line: 9, round: 50, relief: wrinkles }));
        page.inside(shell, () => {
          for (const path of ['150,206 204,192 264,206 328,190 380,204', '156,296 208,286 264,298 324,284 372,294'])
            page.inlay(line(path), 11, C.cinnabar);
        });
        page.contour(shell, 9);
        capShoulders(page, skinOf, { to: 286, bands: 3, out: 14, trim: C.cinnabar });
        // Both horns come from one set of points. `x` measures outwards from the middle line at
        // 264, so the tip at x(176) falls on 440 for one side and on 88 for the other. The 1
        // behind a point makes it a corner, as `!` does in the written curves.
        for (const side of [-1, 1]) {
          const x = (offset: number) => 264 + side * offset;
          page.form(
            curve([
              [x(128), 142, 1],
              [x(160), 104],
              [x(176), 52, 1],
              [x(196), 112],
              [x(184), 166, 1],
              [x(156), 172],
            ]),
            polished(mix(C.bone, C.hemp, 0.4), { line: 8 }),
          );
        }
        girdle(page, lacquered(C.cinnabar, { line: 7 }), 36);
        beastMask(page, 266, 366, 0.6, gold, C.cinnabar);
        gorget(page, skinOf({ line: 8 }));
      }),
    },
  }),
  ...family(folder, kind(C.bronze), {
    a_bronze_cuirass: {
      shows: '青铜胸甲: a single plate of bronze on the breast',
      paint: coat((page) => {
        gown(page, { hex: mix(C.moss, C.earth, 0.25), hem: 484, flare: 146, trim: C.earth });
        straps(page, strap());
        page.form(breastShape(-8, 320), bronze.body({ line: 9, round: 50, patina: 0.5, relief: muscles }));
        girdle(page, strap());
        buckle(page, bronze);
        scarf(page, C.hemp, 28);
      }),
    },
    a_bronze_riveted: {
      shows: '铜钉扎甲: plates of hide held by bronze rivets',
      paint: coat((page) => {
        gown(page, { hex: mix(C.malachite, C.pine, 0.3), hem: 492, flare: 146, trim: C.plum });
        // The sheet serves trunk and shoulders alike; the shoulders spread it and set only 3 rows
        // and 3 columns.
        const sheet: Plates = {
          m: leather(mix(C.leather, C.soot, 0.4), { line: 6 }),
          rows: 5,
          cols: 6,
          corner: 0.08,
          lap: 0.16,
          backing: C.soot,
        };
        platedTrunk(page, { hem: 448, flare: 142, thick: 4 }, sheet);
        // The studs are kept to a trunk with the same hem, flare and thickness as the plated one
        // just painted. The two sets of numbers have to be changed together, or the studs will no
        // longer sit within the plates.
        studded(page, trunk({ hem: 448, flare: 142, thick: 4 }), [176, 236, 296, 398], 7, 8.5, bronze, 136);
        platedShoulders(page, { ...sheet, rows: 3, cols: 3 }, { to: 268 });
        girdle(page, strap());
        buckle(page, bronze);
        scarf(page, C.plum, 30);
      }),
    },
    a_lamellar_l: {
      shows: '合甲 (轻): light coat of lacquered hide and thin plates, bare shoulders',
      paint: coat((page) => {
        gown(page, { hex: mix(C.silk, C.bone, 0.2), hem: 494, flare: 148, trim: C.rust, cuff: C.rust });
        platedTrunk(
          page,
          { hem: 438, flare: 140, thick: 2 },
          { m: lacquered(mix(C.rust, C.cinnabar, 0.3), { line: 5.5 }), rows: 6, cols: 9, lace: C.silk },
        );
        straps(page, lacquered(C.soot, { line: 7 }), 44);
        girdle(page, strap());
        buckle(page, bronze);
        scarf(page, C.rust, 28);
      }),
    },
    a_composite_lamellar: {
      shows: '复合扎甲: rows of hide and iron by turns',
      paint: coat((page) => {
        gown(page, { hex: C.plum, hem: 496, flare: 150 });
        // Plates, clip and outline all use this one cut, so the strips of hide end exactly where
        // the iron does.
        const cut = { hem: 460, flare: 146, thick: 6 };
        // The recipe gives the rows and the lace, but its material is replaced by a lighter iron
        // without the patina set there, to stand out from the hide.
        platedTrunk(page, cut, { ...plates.iron(6, 9, C.silk), m: forged.body({ line: 5.5, bulge: 0.8, tone: 0.04 }) });
        page.inside(trunk(cut), () => {
          // Strips of hide are laid over the finished iron. Each is 50 high, from -24 to 26, and
          // they lie 102 apart, so 52 of iron is left between one and the next.
          for (const y of [204, 306, 408]) {
            // The line hangs 21 lower in the middle than at its ends, which carries it round the
            // body instead of straight across.
            const rowOf = (dy: number) =>
              line([112, y - 8 + dy], [188, y + 8 + dy], [264, y + 13 + dy], [340, y + 8 + dy], [416, y - 8 + dy]);
            page.lamellar(rowOf(-24), rowOf(26), 1, 9, leather(hide, { line: 5.5 }), { lace: C.silk });
          }
        });
        page.contour(trunk(cut), 9);
        platedShoulders(page, { ...plates.hide(4, 4, hide, C.silk) }, { to: 284 });
        girdle(page, strap());
        buckle(page, bronze);
        scarf(page, C.ochre, 30);
      }),
    },
    a_heavy_bronze_cuirass: {
      shows: '重型青铜胸甲: thick cast bronze with a beast’s mask',
      paint: coat((page) => {
        gown(page, { hex: C.cinnabar, hem: 498, flare: 152, trim: C.ochre });
        // Like the breastplate these are cast bronze, but with a smaller `round`, as suits such
        // narrow pieces.
        tassets(5, 350, 458, 154, (shape) => page.form(shape, bronze.body({ line: 8, round: 16 })));
        page.form(
          breastShape(18),
          bronze.body({ line: 10, round: 50, patina: 0.3, relief: [ridge(-8, 8, '150,300 264,322 378,298')] }),
        );
        beastMask(page, 266, 248, 1.36, gold, C.cinnabar);
        capShoulders(page, (o) => bronze.body(o), { to: 272, out: 14, bands: 3 });
        girdle(page, leather(C.lacquer, { line: 7 }), 36);
        buckle(page, bronze, 368, 24);
        gorget(page, bronze.body({ line: 8 }));
      }, fits.castArmour),
      sprite: { kind: 'equipment', fit: fits.castArmour },
    },
    a_lamellar_h: {
      shows: '青铜扎甲: bronze plates laced with red',
      paint: coat((page) => {
        gown(page, { hex: C.malachite, hem: 504, flare: 152, trim: C.cinnabar });
        // Trunk and shoulders call the same recipe, 8 by 10 here and 5 by 5 further down, so metal
        // and lace agree while the plates fit each surface.
        platedTrunk(page, { hem: 470, flare: 150, thick: 8 }, plates.bronze(8, 10));
        girdle(page, leather(C.leather, { line: 7 }));
        buckle(page, bronze);
        platedShoulders(page, plates.bronze(5, 5), { to: 306, out: 8, trim: C.cinnabar });
        scarf(page, C.cinnabar);
      }),
    },
    a_reinforced_lamellar: {
      shows: '强化扎甲: bronze lamellae, a second layer of iron over heart and belly',
      paint: coat((page) => {
        gown(page, { hex: C.indigo, hem: 498, flare: 152 });
        platedTrunk(page, { hem: 474, flare: 154, thick: 10 }, plates.bronze(7, 9, C.azurite));
        const heart = curve('180,186! 222,198 266,204 310,198 352,184! 356,250 340,322! 266,336 192,324! 176,250');
        // This dark glaze has the outline of the iron plate that follows. The plate covers its
        // middle, so only what spreads past the edge can be seen, as a shadow on the bronze
        // beneath.
        page.glaze(heart, 0, C.ink, 0.5, 14);
        page.form(heart, forged.body({ line: 9, round: 36 }));
        for (const [x, y] of [
          [196, 206],
          [336, 204],
          [202, 308],
          [328, 306],
        ])
          page.form(oval(x, y, 9), bronze.body({ line: 4.5, tone: 0.08 }));
        mirrorDisc(page, 266, 258, 42, bronze, bronze);
        girdle(page, strap(), 36);
        buckle(page, bronze);
        // The trim may be a metal, as here, or a plain colour, as on the bronze coat before this
        // one.
        platedShoulders(page, plates.bronze(4, 4, C.azurite), { to: 308, out: 12, trim: forged });
        scarf(page, C.azurite);
      }),
    },
  }),
  ...family(folder, kind(C.iron), {
    a_iron_segmented: {
      shows: '铁片甲 (轻): iron bands round the body',
      paint: coat((page) => {
        gown(page, { hex: mix(C.ochre, C.earth, 0.5), hem: 486, flare: 144 });
        const cut = { hem: 424, flare: 134, thick: 4 };
        const vest = trunk(cut);
        page.form(vest, leather(C.soot, { line: 9 }));
        page.inside(vest, () => {
          // The bands are laid from the bottom up, at 408, 362, 316, 270, 224 and 178. Each is 50
          // wide and the step is 46, so every band overlaps the one below by 4 and no leather
          // shows between them. Run the other way, the lower bands would lie on top.
          for (let y = 408; y >= 176; y -= 46)
            page.form(
              band(line([104, y - 14], [190, y + 5], [264, y + 11], [338, y + 5], [424, y - 16]), 50),
              forged.body({ line: 7, tone: 0.02 }),
            );
          // The two leather straps come after the bands, which they seem to hold together, and
          // still inside the clip, so their ends stop at the edge of the vest.
          for (const x of [196, 334]) page.form(band(line([x, 150], [x, 300], [x, 430]), 22), leather(hide, { line: 6 }));
        });
        page.mould(vest, 0.8, { round: 100, bulge: 0.9 }).contour(vest, 9);
        capShoulders(page, (o) => forged.body(o), { to: 246, bands: 3 });
        girdle(page, leather(hide, { line: 7 }));
        buckle(page, forged);
        scarf(page, C.rust, 30);
      }),
    },
    a_iron_cuirass: {
      shows: '铁胸甲: forged breastplate with a ridge',
      paint: coat((page) => {
        gown(page, { hex: mix(C.cinnabar, C.rust, 0.45), hem: 490, flare: 148 });
        tassets(4, 352, 436, 146, (shape) => page.form(shape, forged.body({ line: 7.5, round: 16 })));
        // The relief is set about the middle line at 266: a ridge down it, and a bump 60 to each
        // side, at 206 and 326.
        page.form(
          breastShape(10),
          forged.body({
            line: 10,
            round: 50,
            relief: [ridge(20, 15, '266,170 266,260 266,340'), bump(14, 206, 214, 42, 32), bump(14, 326, 212, 40, 32)],
          }),
        );
        for (const [x, y] of [
          [168, 176],
          [362, 174],
          [184, 318],
          [346, 316],
        ])
          page.form(oval(x, y, 9), bronze.body({ line: 4.5, tone: 0.08 }));
        capShoulders(page, (o) => forged.body(o), { to: 252, out: 8, bands: 2 });
        girdle(page, strap());
        buckle(page, bronze);
        scarf(page, C.soot, 28);
      }),
    },
    a_iron_lamellar: {
      shows: '铁片扎甲: iron plates laced with red, bronze rims',
      paint: coat((page) => {
        gown(page, { hex: C.rust, hem: 504, flare: 154, trim: C.ochre });
        platedTrunk(page, { hem: 474, flare: 152, thick: 8 }, plates.iron(8, 10, C.cinnabar));
        girdle(page, leather(C.leather, { line: 7 }));
        buckle(page, bronze);
        platedShoulders(page, plates.iron(5, 5, C.cinnabar), { to: 312, out: 10, trim: bronze });
        scarf(page, C.indigo);
      }),
    },
    a_heavy_iron_lamellar: {
      shows: '重型铁扎甲: iron from neck to knee, bronze rims',
      paint: coat((page) => {
        gown(page, { hex: C.indigo, hem: 508, flare: 160 });
        bracers(page, (o) => forged.body(o), C.cinnabar);
        // The widest flare and greatest thickness of the iron coats go with only 7 rows and 8
        // columns, which makes the plates large and the coat look heavy.
        platedTrunk(page, { hem: 500, flare: 168, thick: 16 }, plates.iron(7, 8, C.cinnabar));
        // The rim follows the curve of the hem, from 494 at the sides to 516 in the middle, and
        // covers the cut ends of the lowest plates. It therefore has to come after the trunk.
        page.form(band(line('98,494 180,510 264,516 348,510 430,494'), 20), bronze.body({ line: 6.5 }));
        girdle(page, leather(C.lacquer, { line: 7 }), 40);
        beastMask(page, 266, 368, 0.56, bronze, C.cinnabar);
        platedShoulders(page, plates.iron(4, 4, C.cinnabar), { to: 330, out: 24, trim: bronze });
        mirrorDisc(page, 266, 256, 44, forged, bronze);
        gorget(page, forged.body({ line: 8 }));
      }),
    },
    a_iron_scale: {
      shows: '铁鳞甲: iron scales, green scarf',
      paint: coat((page) => {
        gown(page, { hex: C.pine, hem: 504, flare: 154, trim: C.gold });
        bracers(page, (o) => leather(C.lacquer, o), C.gold);
        // One material for trunk and shoulders, so the scales match wherever they meet.
        const m = forged.body({ line: 5.5, bulge: 0.9, tone: 0.02, patina: 0.1 });
        platedTrunk(page, { hem: 476, flare: 154, thick: 10 }, plates.scales(10, 11, m));
        girdle(page, leather(C.lacquer, { line: 7 }), 36);
        buckle(page, gold, 368, 23);
        platedShoulders(page, plates.scales(5, 5, m), { to: 306, out: 16, trim: gold });
        scarf(page, C.malachite, 38);
      }),
    },
  }),
  ...family(folder, kind(C.steel), {
    a_scale: {
      shows: '精铁鱼鳞甲: fine fish scales, gilt shoulders, blue sash',
      paint: coat((page) => {
        gown(page, { hex: C.azurite, hem: 506, flare: 156, trim: C.gold, cuff: C.gold });
        const m = steel.body({ line: 5, bulge: 0.9 });
        platedTrunk(page, { hem: 470, flare: 152, thick: 8 }, plates.scales(11, 12, m));
        girdle(page, cloth(C.azurite, { line: 7 }), 44);
        // The sash is tied after the belt and before the buckle, so that the buckle sits on its
        // knot.
        sash(page, C.azurite, 486);
        buckle(page, gold, 366, 22);
        platedShoulders(page, plates.scales(5, 5, m), { to: 284, out: 12, trim: gold });
        // Small gilt caps over the scaled shoulders. They reach only to 190 where the scales go to
        // 284, so the lower rows stay in view beneath them. Painted earlier, they would vanish
        // under the scales.
        capShoulders(page, (o) => gold.body(o), { to: 190, out: -8 });
        scarf(page, C.azurite, 36);
      }),
    },
    a_steel_scale: {
      shows: '精钢鱼鳞甲: bright steel scales, red silk, a mirror over the heart',
      paint: coat((page) => {
        gown(page, { hex: C.cinnabar, hem: 508, flare: 160, trim: C.gold, cuff: C.gold });
        bracers(page, (o) => steel.body(o), C.cinnabar);
        const m = steel.body({ line: 5.5, bulge: 0.9, tone: 0.09 });
        platedTrunk(page, { hem: 480, flare: 160, thick: 12 }, plates.scales(9, 10, m));
        girdle(page, leather(C.lacquer, { line: 7 }), 40);
        sash(page, C.cinnabar, 492);
        // The mask takes the place of a buckle on this belt, so none is painted.
        beastMask(page, 266, 368, 0.56, gold, C.cinnabar);
        platedShoulders(page, plates.scales(4, 4, m), { to: 316, out: 22, trim: gold });
        mirrorDisc(page, 266, 254, 46, steel);
        shoulderTassels(page, C.cinnabar, 190, 216);
        gorget(page, gold.body({ line: 8 }));
      }),
    },
    a_heavy_steel_lamellar: {
      shows: '重型精钢扎甲: the heaviest steel, beasts’ heads at the shoulders',
      paint: coat((page) => {
        gown(page, { hex: C.plum, hem: 512, flare: 166 });
        bracers(page, (o) => steel.body(o), C.gold);
        platedTrunk(page, { hem: 502, flare: 174, thick: 20 }, plates.steel(7, 8, C.cinnabar));
        page.form(band(line('92,494 178,512 264,518 350,512 436,494'), 22), gold.body({ line: 6.5 }));
        girdle(page, leather(C.lacquer, { line: 7 }), 46);
        platedShoulders(page, plates.steel(4, 4, C.cinnabar), { to: 336, out: 32, trim: gold });
        // One pass for each shoulder. The tilt of the gold plate is multiplied by `side` as well
        // as its place, so the two lean opposite ways like mirror images; the mask then goes on
        // top.
        for (const side of [-1, 1]) {
          page.form(oval(264 + side * 158, 164, 56, 44, side * 0.5), gold.body({ line: 8 }));
          beastMask(page, 264 + side * 160, 166, 0.66, gold, C.cinnabar);
        }
        // The smooth plate is laid over the finished lamellae, and the two hooks and the neck
        // piece over that in turn.
        page.form(breastShape(-34, 318), steel.body({ line: 8, round: 40 }));
        cloudHook(page, 220, 246, 54, C.gold, -1, 12);
        cloudHook(page, 312, 246, 54, C.gold, 1, 12);
        beastMask(page, 266, 366, 0.66, gold, C.cinnabar);
        gorget(page, gold.body({ line: 8 }));
      }),
    },
  }),
  ...family(folder, kind(C.soot), {
    a_smith_unique_armor_1: {
      shows: '玄鳞重铠: black scales, tempered with a dark crystal that shines blue',
      paint: coat((page) => {
        // The blue of the crystal is set once and comes back in the trim, the bracers, the rays
        // and both gems, which ties the coat together.
        const star = mix(C.azurite, C.bone, 0.28);
        gown(page, { hex: mix(C.indigo, C.azurite, 0.3), hem: 512, flare: 166, trim: star });
        bracers(page, (o) => black.body(o), star);
        const m = black.body({ line: 5.5, bulge: 1, tone: 0.12 });
        platedTrunk(page, { hem: 494, flare: 168, thick: 16 }, plates.scales(8, 9, m));
        girdle(page, lacquered(C.soot, { line: 7 }), 42);
        platedShoulders(page, plates.scales(4, 4, m), { to: 326, out: 30, trim: steel });
        // Three spikes on each shoulder, 28 apart and each 18 lower than the last, with the
        // tallest in the middle. For side 1 and k = 1 the base is centred on x 414 at y 152 and
        // the tip is at (424, 90): it leans 10 outwards, and to the left on the other side.
        for (const side of [-1, 1])
          for (const [k, h] of [44, 62, 40].entries()) {
            const x = 264 + side * (122 + k * 28);
            const y = 134 + k * 18;
            page.form(
              curve([
                [x - 15, y + 12, 1],
                [x + side * 10, y - h, 1],
                [x + 15, y + 14, 1],
              ]),
              black.body({ line: 7, tone: 0.06 }),
            );
          }
        gorget(page, black.body({ line: 8 }));
        page.form(breastShape(-26, 316), black.body({ line: 8, round: 40, tone: 0.05 }));
        // All rays start at (264, 250), full at that end and thin at the other. The joint in the
        // middle is covered by the large gem, which for that reason is painted after them.
        for (const ray of [
          '264,250 222,212 176,196',
          '264,250 308,212 350,194',
          '264,250 216,276 178,304',
          '264,250 312,276 350,302',
        ])
          page.inlay(line(ray), 17, star, { head: 1, tail: 0.1 });
        gem(page, 265, 248, 30, 36, star, steel);
        gem(page, 268, 368, 15, 14, star, steel);
      }),
    },
    a_unique_jinlv: {
      shows: '金缕玄甲: black iron plates joined with gold thread, jade discs: fit for a king',
      paint: coat((page) => {
        gown(page, { hex: mix(C.gold, C.ochre, 0.5), hem: 512, flare: 166, trim: C.cinnabar });
        bracers(page, (o) => gold.body(o), C.cinnabar);
        // The gold thread is made in three places: the ink of this material, the lace of the sheet
        // and the gold backing behind its plates. To change its colour, all three have to be
        // changed.
        const m = black.body({ line: 6, bulge: 0.8, ink: mix(C.gold, C.ochre, 0.3), tone: 0.03 });
        const sheet: Plates = { m, rows: 7, cols: 8, lace: '#f0c860', corner: 0.1, lap: 0.14, backing: C.gold };
        platedTrunk(page, { hem: 492, flare: 166, thick: 14 }, sheet);
        page.form(band(line('100,484 180,502 264,508 348,502 428,484'), 20), gold.body({ line: 6.5 }));
        girdle(page, gold.body({ line: 7 }), 42);
        sash(page, C.cinnabar, 496);
        // A jade disc with a gold middle closes the belt where other coats have a buckle. It comes
        // after the sash so that it lies on the knot.
        page.form(oval(268, 366, 30, 28), jade({ line: 7 }));
        page.form(oval(268, 366, 11, 10), gold.body({ line: 5 }));
        platedShoulders(page, { ...sheet, rows: 4, cols: 4 }, { to: 322, out: 28, trim: gold });
        // Gold first and a smaller jade disc on it: 42 by 38 under 28 by 25 leaves a gold rim of
        // 14 at the sides and 13 above and below.
        for (const side of [-1, 1]) {
          page.form(oval(264 + side * 160, 172, 42, 38), gold.body({ line: 8 }));
          page.form(oval(264 + side * 160, 172, 28, 25), jade({ line: 6 }));
        }
        // The disc on the breast is built in the same way, with a rim of 13 all round, and carries
        // the beast's mask as a third layer.
        page.form(oval(266, 246, 56, 57), gold.body({ line: 8 }));
        const disc = oval(266, 246, 43, 44);
        page.form(disc, jade({ line: 6 }));
        beastMask(page, 266, 246, 0.6, gold, C.cinnabar);
        gorget(page, gold.body({ line: 8 }));
      }),
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(C.silk), {
    tk_armor_cloth_light_open: {
      shows: 'any armour without a picture of its own: light open cloth',
      paint: coat((page) => {
        // This picture lies directly in the pawn folder and not under armor, so `writeCrowd` does
        // not pick it as a piece of armour. Its sprite is written out whole, with kind and fit
        // beside the added key.
        gown(page, { hex: mix(C.silk, C.hemp, 0.3), hem: 476, flare: 144, wide: 8 });
        collar(page, C.earth, C.bone, 32);
        girdle(page, strap(), 28);
      }),
      sprite: { kind: 'equipment', fit: fits.armour, keys: ['default:armor'] },
    },
  }),
};
