/*
 * Paints helmets as layered shapes on a 512 by 512 page and groups them by the sprite settings
 * they share. A paint function reaches its page through onHead, which fits the page to the head,
 * or through open, which adds hair at the temples first. Within a painting, order is depth: plumes
 * and neck flaps come first, the bowl covers their roots, and bands, rivets and knobs go on top.
 * Coordinates are page units with y growing downward, so a negative y lies high above the brow.
 */
import { C, along, band, cloth, curve, leather, line, mix, oval, ramp, readPoints, ridge, wood, type Mat, type Pt } from '../kit';
import {
  bowlShape,
  browBand,
  browLine,
  brush,
  chinCord,
  coils,
  feather,
  flaps,
  horsetail,
  knob,
  meridian,
  platedFlaps,
  ribs,
  riveted,
  temples,
} from '../arms/helmets';
import { maskedHelmet } from '../arms/mask';
import { lacquered, metals, polished } from '../arms/metals';
import { beastMask, cloudHook } from '../arms/ornaments';
import { gem } from '../arms/parts';
import { stitches } from '../arms/coats';
import { HEAD, fits, worn, type Fit } from '../pawn';
import { coat, stripes } from '../pawns/beasts';
import { family, type Paint } from '../pictures';
import { helmetOf } from '../standIns';

/**
 * Builds the settings for one family of helmets. An entry with a sprite of its own, as
 * h_heavy_iron has in order to add the default:helmet key, writes these fields out again, so a
 * change here has to be repeated there.
 */
const kind = (hex: string, fit: Fit, hideParts = 'hair', fitProfile = 'open_crown') => ({
  size: [512, 512] as const,
  standIn: helmetOf(hex, fit),
  sprite: { kind: 'equipment', fit, hideParts, fitProfile } as const,
});
/**
 * Fills the last two parameters of kind by spreading. Without as const this would be a plain
 * string array, which TypeScript does not let you spread into fixed parameters.
 */
const closed = ['head_neck,hair,beard', 'closed_replace_head'] as const;
const folder = 'assets/combat-pawns/three-kingdoms-v1/helmets';

const { bronze, iron, steel, black, gold } = metals;
/**
 * The fit given here has to match the one given to kind for the same family. The default suits
 * open helmets; the hood, the closed helmet and the mask pass theirs a second time.
 */
const onHead =
  (paint: Paint, fit: Fit = fits.openHelmet): Paint =>
  (page) =>
    paint(worn(page, fit, HEAD));
/** The hair shows at the temples. */
const open = (paint: Paint): Paint =>
  onHead((page) => {
    // Drawn before the helmet so that its rim and flaps lie over the hair.
    temples(page);
    paint(page);
  });

const hide = mix(C.leather, C.rust, 0.25);
const dark = mix(C.leather, C.ink, 0.42);
/**
 * Positions across the bowl, negative to the left of the middle. The padded cap takes both its
 * ribs and its stitches from this list, so they move together.
 */
const seams = [-0.62, 0.08, 0.7];

/** Every helmet takes the hair away: temples or a topknot's opening belong into the picture. */
export const pictures = {
  ...family(folder, kind(C.hemp, fits.openHelmet), {
    h_straw_reinforced: {
      shows: '束草胄: bound straw',
      paint: open((page) => {
        const straw = mix(C.silk, C.ochre, 0.4);
        // The three tufts start together near 250,-20 and fan out upward. They come before the
        // coils, which then cover the place where they meet.
        page.lock(
          [line('250,-20 200,-60 178,-74'), line('252,-20 250,-70 250,-92'), line('254,-20 296,-60 320,-70')],
          26,
          8,
          straw,
          { edge: 5, ragged: 0.5 },
        );
        // The tone switches between -0.03 and 0.04 with the coil's index, so that neighbouring
        // coils can be told apart.
        coils(page, 5, -42, (i) => cloth(straw, { line: 8, tone: i % 2 ? -0.03 : 0.04, streak: 0.3 }), 6);
        // Rows of slanting ties, given as height and half width. The half width shrinks from 168
        // to 108 toward the crown to follow the dome. At a spacing of 25 the lowest row gets 14
        // strokes and the highest gets 9.
        for (const [y, half] of [
          [134, 168],
          [98, 160],
          [62, 140],
          [24, 108],
        ])
          for (let x = -half; x < half; x += 25)
            page.ink(line([254 + x, y + 14], [254 + x + 15, y - 14]), 5, { hex: C.earth, alpha: 0.85, head: 0.8, tail: 0.6 });
        const rim = browLine(10, 6);
        // The half step puts the 22 points in the middle of equal shares of the rim, from 0.023 to
        // 0.977, so no straw starts exactly at an end.
        const ends = Array.from({ length: 22 }, (_, i) => along(rim, (i + 0.5) / 22));
        // Two remainders make the fringe uneven without chance: the tip shifts by -4, 1 or 6
        // sideways and hangs 16 or 25 below the rim. The pattern repeats after six straws.
        for (const [i, { x, y }] of ends.entries())
          page.inlay(line([x, y - 12], [x - 4 + (i % 3) * 5, y + 16 + (i % 2) * 9]), 9, straw, { head: 0.9, tail: 0.3 });
        // Comes after the fringe so that the band lies over the straws it crosses.
        page.form(band(browLine(8, -4), 18), cloth(C.rust, { line: 6.5 }));
      }),
    },
    h_padded_cap: {
      shows: '软革帽: soft padded leather cap',
      paint: open((page) => {
        // The top of -22 is given again to the ribs and the stitch lines below. Change the three
        // together, or the seams will no longer fit the crown.
        const bowl = bowlShape({ top: -22, pointed: 0, wide: 4 });
        page.form(bowl, leather(hide, { line: 10, round: 80, relief: ribs(seams, -12, -22) }));
        // The shift of 0.07 sets the stitches beside the seam instead of on it: the seam at 0.08
        // has its stitches at 0.15.
        for (const share of seams) stitches(page, meridian(share + 0.07, -22), C.silk, 22, 5);
        browBand(page, leather(mix(C.silk, C.earth, 0.3), { line: 8.5 }), 46, 4);
        stitches(page, browLine(2), C.leather, 22, 5);
        page.form(curve('96,172! 62,214 70,262 98,280! 118,236 126,176!'), leather(hide, { line: 9 }));
      }),
    },
    h_hemp_wrap: {
      shows: '葛布轻兜: hemp wound round head and neck',
      paint: open((page) => {
        const hex = mix(C.hemp, C.bone, 0.35);
        // Here relief follows the spread, so these two folds replace any relief that flaps might
        // pass in o.
        flaps(page, (o) =>
          cloth(hex, { ...o, relief: [ridge(-10, 8, '112,170 96,250 104,340'), ridge(-9, 7, '408,170 412,240 408,330')] }),
        );
        page.form(bowlShape({ top: -14, pointed: 0 }), cloth(hex, { line: 9 }));
        // The share of earth rises with the index, from none at 0 to 0.15 at 3, which sets the
        // turns of cloth apart.
        coils(page, 4, -20, (i) => cloth(mix(hex, C.earth, i * 0.05), { line: 8.5, bulge: 0.9 }), 6, 10);
        // The two loose ends start near 96,150 and hang out to the left. They follow the coils
        // because they lie on top of them.
        page.form(curve('96,150! 60,118 40,132 44,160 76,176!'), cloth(hex, { line: 8 }));
        page.form(curve('92,160! 50,186 36,236! 66,232 100,186'), cloth(hex, { line: 8 }));
      }),
    },
    h_cap: {
      shows: '皮弁: leather cap of wedges, topknot and pin',
      paint: open((page) => {
        // The topknot reaches from y -104 to -20, while the bowl's top is given as -46. Painted
        // first, it loses its lower part behind the bowl and seems to come out of it.
        page.form(oval(250, -62, 46, 42), { ramp: ramp('#2f2826'), bulge: 1, line: 10, streak: 0.3 });
        page.form(
          bowlShape({ top: -46, pointed: 0.7 }),
          leather(dark, { line: 10, round: 70, relief: ribs([-0.72, -0.28, 0.2, 0.7], 12, -46) }),
        );
        // Repeats the shares used for the ribs just above, so the rivets run along the seams.
        // Change both lists together.
        for (const share of [-0.72, -0.28, 0.2, 0.7]) riveted(page, meridian(share, -46), 4, 8, bronze, 0.2, 0.86);
        // The pin lies across the front of the cap and rises to the right. The ball that follows
        // is centred 2 units from the pin's left end and hides the cut.
        page.form(band(line('148,-26 250,-44 356,-52'), [12, 16, 11]), bronze.body({ line: 7 }));
        page.form(oval(146, -26, 14, 13), bronze.body({ line: 7 }));
        browBand(page, leather(C.cinnabar, { line: 8.5 }), 32);
        chinCord(page, C.cinnabar);
      }),
    },
    h_wood_reinforced: {
      shows: '木板胄: wooden slats tied together',
      paint: open((page) => {
        // Left and right edges as shares of the half width, in painting order. Neighbours overlap
        // by 0.04, and the middle slat comes last so that it lies over both inner ones.
        const slats = [
          [-0.98, -0.6],
          [0.6, 0.98],
          [-0.64, -0.2],
          [0.22, 0.64],
          [-0.24, 0.26],
        ];
        for (const [from, to] of slats) {
          // Bends the tops into a dome: -34 at the middle, but about 29 at a share of 0.98, where
          // the outermost slats end.
          const height = (share: number) => -34 + share * share * 66;
          const mid = (from + to) / 2;
          // A 1 in third place makes the point a corner, as an exclamation mark does in the string
          // form. The slats are wider at the foot, 172 against 150 per share: the middle one runs
          // from about x 218 to 293 at the top and from 213 to 299 below. Its rounded top rises to
          // -48.
          const slat = curve([
            [254 + from * 172, 150 + from * from * 22, 1],
            [254 + from * 150, height(from), 1],
            [254 + mid * 150, height(mid) - 14],
            [254 + to * 150, height(to), 1],
            [254 + to * 172, 150 + to * to * 20, 1],
          ]);
          // Just the middle slat takes the tone of 0.03. The inner pair have their centres at
          // -0.42 and 0.43, barely past the limit of 0.4, so moving their edges a little could
          // change their tone.
          page.form(slat, wood(mix(C.wood, C.ochre, 0.15), { line: 9, dir: 1.5, tone: Math.abs(mid) > 0.4 ? -0.06 : 0.03 }));
        }
        // Two cords across the slats. The lower one, at y 88, reaches about 10 units further out
        // at both ends, since the helmet widens downward.
        for (const y of [16, 88])
          page.inlay(
            line([94 - (y - 16) * 0.14, y + 26], [170, y + 4], [254, y - 4], [340, y], [414 + (y - 16) * 0.14, y + 20]),
            17,
            C.hemp,
            { head: 1, tail: 1 },
          );
        browBand(page, leather(C.leather, { line: 8.5 }), 32, 6);
      }),
    },
  }),
  ...family(folder, kind(C.hemp, fits.hood), {
    h_hood: {
      shows: '头巾: a square of cloth that binds the hair',
      paint: onHead((page) => {
        const hex = mix(C.rust, C.cinnabar, 0.3);
        // Called by hand because open would use the open helmet's fit, while this picture needs
        // the hood's.
        temples(page);
        // The knot and its two hanging tails come before the crown, which covers the place where
        // they join it.
        page.form(curve('130,96 104,84 90,112 98,144 124,148'), cloth(hex, { line: 10, bulge: 1 }));
        page.form(curve('112,138! 94,176 90,226 100,272! 114,250 118,206 128,160'), cloth(hex, { line: 9 }));
        page.form(curve('114,140! 106,196 110,240 126,262! 132,222 134,176 134,148'), cloth(hex, { line: 9 }));
        // The lower edge, from 407,157 back to 102,162, arches over the forehead and leaves the
        // face free.
        const crown = curve('102,162! 97,98 140,28 244,-4 348,20 402,88 407,157! 340,128 250,120 166,138');
        const folds = [
          ridge(-12, 9, '112,120 190,54 300,20'),
          ridge(-11, 9, '116,134 220,84 372,60'),
          ridge(10, 9, '130,90 210,34 280,14'),
        ];
        page.form(crown, cloth(hex, { line: 10, round: 80, relief: folds }));
        // Follows the crown's lower edge some 8 to 10 units higher. At a width of 34 it hides that
        // edge, so the cloth looks folded over.
        page.form(
          band(line('99,158 166,128 250,112 342,120 409,151'), 34),
          cloth(hex, { line: 9, tone: 0.04, relief: [ridge(-8, 5, '100,158 250,112 412,152')] }),
        );
      }, fits.hood),
    },
  }),
  ...family(folder, kind(C.leather, fits.openHelmet), {
    h_hardened_leather: {
      shows: '硬皮胄: boiled leather, riveted rim and cheek flaps',
      paint: open((page) => {
        flaps(page, (o) => leather(dark, o));
        // The middle rib has a height of 18 and the two side ones -9, so their relief runs in
        // opposite directions.
        page.form(
          bowlShape({ wide: 4 }),
          leather(dark, { line: 10, round: 70, gloss: 0.3, relief: [...ribs([0.04], 18), ...ribs([-0.7, 0.74], -9)] }),
        );
        browBand(page, leather(C.leather, { line: 8.5 }), 36, 4);
        // The rivets need the brow band beneath them, so they come after it.
        riveted(page, browLine(2), 7, 8.5, bronze);
        knob(page, -42, bronze, 26);
      }),
    },
    h_lacquered_leather: {
      shows: '漆皮胄: black lacquer with red clouds',
      paint: open((page) => {
        // Hides the metal named black from the top of the module. Inside this function black is a
        // colour, fit for lacquered but without a body method.
        const black = mix(C.lacquer, C.soot, 0.6);
        flaps(page, (o) => lacquered(black, o), C.cinnabar);
        page.form(bowlShape({ wide: 4, pointed: 0.2 }), lacquered(black, { line: 10, round: 60 }));
        // The hook and its twin differ in the sign of the turn, which makes them curl to opposite
        // sides.
        cloudHook(page, 168, 62, 74, C.cinnabar, -1, 17);
        cloudHook(page, 334, 58, 74, C.cinnabar, 1, 17);
        browBand(page, lacquered(C.cinnabar, { line: 8.5 }), 34, 4);
        knob(page, -42, bronze, 30);
      }),
    },
  }),
  ...family(folder, kind(C.bronze, fits.openHelmet), {
    h_lamellar_cap: {
      shows: '札甲胄: cap and neck guard of small laced plates',
      paint: open((page) => {
        const plate = bronze.body({ line: 5.5, bulge: 0.8, patina: 0.4 });
        platedFlaps(page, plate, C.hemp);
        const bowl = bowlShape({ top: -32, pointed: 0.1, wide: 4 });
        // A leather ground under the plates, so that gaps between them show dark lacquer and not
        // the hair behind.
        page.form(bowl, leather(C.lacquer, { line: 10 }));
        // The rows of plates are laid out more simply than the bowl's outline; clipping to the
        // bowl cuts off what sticks out.
        page.inside(bowl, () =>
          page.lamellar(
            line('130,-30 190,-52 254,-58 320,-52 380,-30'),
            line('74,168 160,146 254,134 346,140 434,164'),
            4,
            8,
            plate,
            { lace: C.hemp, wrap: 0.6 },
          ),
        );
        // The plates have covered the shading and the outline of the leather bowl, so both are put
        // on again over them.
        page.mould(bowl, 1, { round: 70 }).contour(bowl, 10);
        page.form(oval(252, -30, 50, 22), bronze.body({ line: 8 }));
        browBand(page, leather(C.leather, { line: 8.5 }), 30, 4);
      }),
    },
    h_bronze: {
      shows: '青铜胄: cast bronze with round bosses',
      paint: open((page) => {
        // With the spread last, whatever flaps passes in o wins, even over this patina.
        flaps(page, (o) => bronze.body({ patina: 0.7, ...o }));
        page.form(
          bowlShape({ pointed: 0.2, wide: 6 }),
          bronze.body({ line: 10, round: 70, patina: 0.7, relief: ribs([0.04], 20) }),
        );
        // A wide oval with a small one on top makes a boss. The two bosses stand 93 units to
        // either side of x 251.
        for (const x of [158, 344]) {
          page.form(oval(x, 66, 34, 36), bronze.body({ line: 8, tone: 0.05 }));
          page.form(oval(x, 66, 14, 15), bronze.body({ line: 6 }));
        }
        browBand(page, bronze.body({ line: 8.5, tone: 0.04 }), 36, 6);
        knob(page, -42, bronze, 40);
      }),
    },
    h_bronze_plate: {
      shows: '锻青铜胄: forged bronze with a beast’s brow and a short red brush',
      paint: open((page) => {
        // The brush comes first so that the bowl and the knob hide its root.
        brush(page, -70, C.cinnabar, 74, 60);
        platedFlaps(page, bronze.body({ line: 5.5, bulge: 0.8, patina: 0.1 }), C.cinnabar, 4);
        page.form(
          bowlShape({ pointed: 0.6, wide: 6, top: -52 }),
          bronze.body({ line: 10, round: 70, patina: 0.1, tone: 0.05, relief: ribs([-0.7, 0.04, 0.74], 14) }),
        );
        browBand(page, bronze.body({ line: 8.5 }), 34, 6);
        // Has to follow the brow band, because the beast's face is laid over the front of the
        // helmet.
        beastMask(page, 262, 92, 0.95, bronze, C.cinnabar);
        knob(page, -50, bronze, 36);
      }),
    },
    h_bronze_iron_mix: {
      shows: '青铜铁胄: iron plates in a bronze frame',
      paint: open((page) => {
        platedFlaps(page, iron.body({ line: 5.5, bulge: 0.8, patina: 0.2 }), C.azurite, 4, C.ochre);
        page.form(bowlShape({ pointed: 0.5, wide: 6, top: -50 }), iron.body({ line: 10, round: 70 }));
        // The bronze strip and its rivets share one meridian, so they stay in line. The strip
        // widens along it from 18 to 30.
        for (const share of [-0.74, 0.04, 0.78]) {
          const rib = meridian(share, -50);
          page.form(band(rib, [18, 26, 30]), bronze.body({ line: 7.5 }));
          riveted(page, rib, 4, 6.5, bronze, 0.16, 0.84);
        }
        browBand(page, bronze.body({ line: 8.5 }), 40, 6);
        riveted(page, browLine(4), 7, 8, iron);
        knob(page, -48, bronze, 44);
      }),
    },
  }),
  ...family(folder, kind(C.iron, fits.openHelmet, 'hair', 'open_neck_guard'), {
    h_decorated_iron: {
      shows: '雕纹铁胄: clouds and thunder engraved in iron, blue horsehair',
      paint: open((page) => {
        horsetail(page, -84, C.azurite, 0.9);
        platedFlaps(page, iron.body({ line: 5.5, bulge: 0.8, patina: 0.1 }), C.silk, 4, C.azurite);
        page.form(bowlShape({ pointed: 0.7, wide: 6, top: -62 }), iron.body({ line: 10, round: 70, patina: 0.1, tone: 0.04 }));
        // Position, size and direction of the clouds: three larger ones low on the bowl, two
        // smaller ones near the crown. The as const keeps the direction typed as -1 or 1 instead
        // of any number.
        for (const [x, y, size, turn] of [
          [170, 74, 70, -1],
          [262, 62, 66, 1],
          [350, 72, 64, 1],
          [214, 2, 46, -1],
          [298, 0, 46, 1],
        ] as const)
          cloudHook(page, x, y, size, C.silk, turn, 12);
        browBand(page, steel.body({ line: 8.5 }), 36, 6);
        // The stone sits on the brow band and so follows it.
        gem(page, 262, 124, 17, 20, C.azurite, bronze);
        knob(page, -60, bronze, 40);
      }),
    },
    h_heavy_iron: {
      shows: '重型铁胄: heavy iron; also any helmet without a picture of its own',
      paint: open((page) => {
        horsetail(page, -88, C.cinnabar, 1);
        platedFlaps(page, iron.body({ line: 6, bulge: 0.8, patina: 0.2 }), C.ochre, 4, C.cinnabar);
        page.form(
          bowlShape({ pointed: 0.5, wide: 10, top: -60 }),
          iron.body({ line: 11, round: 70, patina: 0.2, relief: ribs([-0.74, 0.04, 0.78], 20, -60, 10) }),
        );
        // Shifted by -0.1 from the shares of the ribs, so the rivets run beside them: at -0.84,
        // -0.06 and 0.68.
        for (const share of [-0.74, 0.04, 0.78]) riveted(page, meridian(share - 0.1, -56, 8), 5, 6.5, iron, 0.14, 0.84);
        browBand(page, bronze.body({ line: 9 }), 44, 10);
        // The nose guard tapers to a point at 272,206. It comes after the brow band, so that it
        // seems fastened to its front.
        page.form(curve('244,108 288,106 288,176 272,206! 254,178'), bronze.body({ line: 8 }));
        knob(page, -58, bronze, 46);
      }),
      sprite: {
        kind: 'equipment',
        fit: fits.openHelmet,
        hideParts: 'hair',
        fitProfile: 'open_neck_guard',
        keys: ['h_heavy_iron', 'default:helmet'],
      },
    },
    h_full_iron: {
      shows: '全覆式铁胄: iron over head, cheeks and neck, only the face open, gilt rims',
      paint: onHead((page) => {
        brush(page, -84, C.cinnabar, 58, 66);
        // One outline for both sides: down the outer left, up along the face to 152,150, straight
        // across to 396,150 and round the right side. The face stays open below that straight
        // line. The string runs over two lines, so points may also be parted by a line break.
        const curtain =
          curve(`70,160! 42,290 34,410! 110,444 196,440! 220,414 172,350 144,270 152,150! 396,150! 402,250 388,340 352,404!
          410,418 462,392! 462,290 436,160!`);
        page.form(curtain, leather(C.lacquer, { line: 10 }));
        const plate = steel.body({ line: 6, bulge: 0.9 });
        // Left and right are laid separately because the curtain is wider on the left, which gets
        // 4 where the right gets 3. The clip keeps the plates off the face.
        page.inside(curtain, () => {
          page.lamellar(line('392,164 416,160 444,168'), line('348,410 410,424 474,394'), 5, 3, plate, {
            lace: C.cinnabar,
            wrap: 0.2,
          });
          page.lamellar(line('62,166 110,160 160,164'), line('24,412 110,452 226,434'), 5, 4, plate, {
            lace: C.cinnabar,
            wrap: 0.2,
          });
        });
        page.mould(curtain, 0.7, { round: 40 }).contour(curtain, 10);
        // The gilt rims trace the inner edges of the curtain. They follow the contour, which would
        // otherwise draw its dark line across the gold.
        page.form(band(line('160,150 146,216 150,280 176,346 226,424'), [16, 24, 28, 24, 16]), gold.body({ line: 7 }));
        page.form(band(line('394,150 402,220 394,300 376,362 354,412'), [14, 20, 22, 20, 14]), gold.body({ line: 7 }));
        page.form(
          bowlShape({ pointed: 0.6, wide: 14, top: -68 }),
          steel.body({ line: 11, round: 70, tone: -0.03, relief: ribs([-0.74, 0.78], 18, -68, 12) }),
        );
        // Stands in for a middle rib: the bowl above has ribs at -0.74 and 0.78 alone.
        page.form(band(meridian(0.04, -66, 6), [20, 28, 34]), gold.body({ line: 8 }));
        browBand(page, gold.body({ line: 9 }), 42, 14);
        beastMask(page, 264, 96, 0.9, gold, C.cinnabar);
        knob(page, -66, gold, 46);
      }),
    },
    h_smith_unique_helmet_1: {
      shows: '天目战胄: an eye of crystal on the brow',
      paint: open((page) => {
        const star = mix(C.azurite, C.bone, 0.3);
        horsetail(page, -112, C.azurite, 0.8);
        // Three blades on either side, mirrored by the sign of side. Higher blades come later, so
        // they lie in front, 10 units further in and darker in tone. On the right the first tip is
        // at 474,80 and the third at 454,-8.
        for (const side of [-1, 1])
          for (const [k, height] of [36, 84, 124].entries()) {
            const x = (offset: number) => 252 + side * (offset - k * 10);
            const blade: Pt[] = [
              [x(140), 168, 1],
              [x(196), 146 - height * 0.3],
              [x(222), 116 - height, 1],
              [x(186), 100 - height * 0.5],
              [x(146), 104, 1],
            ];
            page.form(curve(blade), steel.body({ line: 8, tone: 0.04 - k * 0.08 }));
            // The inlay ends 10 units inward and 12 below the blade's tip, so a margin of steel
            // remains around it.
            page.inlay(line([x(156), 142], [x(192), 122 - height * 0.36], [x(212), 128 - height]), 8, star);
          }
        platedFlaps(page, black.body({ line: 5.5, bulge: 0.9, tone: 0.08 }), star, 4, star);
        page.form(
          bowlShape({ pointed: 0.8, wide: 8, top: -82 }),
          black.body({ line: 11, round: 70, tone: -0.05, relief: ribs([-0.74, 0.78], 16, -82, 8) }),
        );
        // The rays start beside the eye and run outward, full at the head and thin at the tail.
        // The eye comes later and covers what reaches under it.
        for (const ray of ['262,10 258,-30 254,-72', '206,50 160,36 116,60', '318,48 362,34 402,54'])
          page.inlay(line(ray), 15, star, { head: 1, tail: 0.1 });
        knob(page, -80, steel, 50);
        browBand(page, steel.body({ line: 8.5 }), 34, 8);
        // The eye is built from the outside in: steel lid, white, blue iris, pupil and a glint.
        // Every layer is smaller than the one before, so another order would bury the inner ones.
        const eye = curve('184,70! 222,30 262,18 304,30 340,68! 302,102 262,112 222,104');
        page.form(eye, steel.body({ line: 9 }));
        const white = curve('202,70! 232,44 262,36 294,44 322,68! 294,90 262,96 232,92');
        page.form(white, polished(mix(C.bone, star, 0.2), { line: 6 }));
        page.form(oval(262, 67, 27, 29), polished(C.azurite, { line: 6 }));
        page.form(oval(262, 67, 12, 15), { ramp: ramp(C.ink), line: 0, bulge: 0 });
        // The glint sits 8 units left of and 10 above the pupil's centre, which makes the crystal
        // look lit from the upper left.
        page.form(oval(254, 57, 6), { ramp: ramp(C.bone), line: 0, bulge: 0, tone: 0.3 });
      }),
    },
    h_unique_huben: {
      shows: '虎贲盔: a tiger’s head over the brow, two tail feathers',
      paint: open((page) => {
        feather(page, line('184,6 168,-54 138,-112 88,-164'), 66, C.silk, C.soot);
        feather(page, line('324,6 342,-54 372,-112 424,-164'), 66, C.silk, C.soot);
        platedFlaps(page, gold.body({ line: 5.5, bulge: 0.8 }), C.cinnabar, 4, C.cinnabar);
        const hex = mix(C.ochre, C.rust, 0.36);
        // The spread comes last, so a caller can replace even the ramp; the calls here change just
        // line, tone and relief.
        const pelt = (o: Partial<Mat> = {}) =>
          coat(hex, { ramp: ramp(hex, mix(hex, '#4a2018', 0.65), mix(hex, '#ffe6a8', 0.5)), ...o });
        // The ears come before the head, whose fur then hides their lower edges.
        for (const x of [112, 396]) {
          page.form(oval(x, 2, 34, 32), pelt({ line: 10, tone: -0.05 }));
          page.form(oval(x, 6, 16, 15), cloth(C.soot, { line: 0 }));
        }
        const head = bowlShape({ pointed: 0, wide: 14, top: -34 });
        const bones = [
          ridge(16, 14, '150,44 206,34 244,66'),
          ridge(16, 14, '360,44 304,34 266,66'),
          ridge(14, 16, '255,40 255,110'),
        ];
        // The angle points away from 255,110, so the fur spreads from the muzzle: straight up
        // above that point, straight to the side at its own height.
        page.fur(head, pelt({ round: 60, relief: bones, tone: 0.03 }), (x, y) => Math.atan2(y - 110, x - 255), {
          n: 900,
          len: 20,
          width: 6.5,
          edge: 5,
        });
        // Several stripes begin outside the head on purpose. The clip ends them at its outline, so
        // they seem to run on round it.
        page.inside(head, () => {
          page.glaze(oval(204, 112, 44, 24), 0, C.bone, 0.85, 9).glaze(oval(306, 112, 44, 24), 0, C.bone, 0.85, 9);
          stripes(
            page,
            C.soot,
            [
              '255,-40 255,-14 255,14',
              '208,-36 222,-12 236,2',
              '302,-36 288,-12 274,2',
              '160,-24 182,0 206,12',
              '350,-24 328,0 304,12',
            ],
            17,
          );
          // The last three lines mirror the first three about x 255, so matching x values add up
          // to 510, as 70 and 440 do. Move both when you move one.
          stripes(
            page,
            C.soot,
            [
              '70,40 106,54 138,54',
              '62,84 100,92 140,88',
              '66,124 100,126 138,114',
              '440,40 404,54 372,54',
              '448,84 410,92 370,88',
              '444,124 410,126 372,114',
            ],
            16,
          );
        });
        for (const side of [-1, 1]) {
          // Reads offsets from the middle line and mirrors them: 26,84 becomes 281,84 on the right
          // and 229,84 on the left. The corner mark is carried over, with 0 where there is none.
          const at = (points: string) => readPoints(points).map(([x, y, corner]): Pt => [255 + side * x, y, corner ?? 0]);
          page.form(curve(at('26,84! 48,58 88,48! 76,76 50,88')), { ramp: ramp(C.gold, C.ochre, '#ffe9a8'), tone: 0.1, line: 7 });
          page.form(oval(255 + side * 58, 69, 6, 11), { ramp: ramp(C.ink), bulge: 0, line: 0 });
          page.ink(line(at('18,72 50,44 98,34')), 18, { head: 0.9, tail: 0.2 });
          // Two faint whisker lines a side, from 30 to 70 units off the middle.
          for (const y of [98, 110])
            page.ink(line([255 + side * 30, y], [255 + side * 70, y + 3]), 3.4, { hex: C.soot, alpha: 0.7 });
        }
        page.form(
          curve('226,88! 255,80 284,88! 272,110 255,116 238,110'),
          cloth(mix(C.plum, C.soot, 0.4), { line: 7, bulge: 1 }),
        );
        browBand(page, gold.body({ line: 9 }), 32, 12);
        // The fangs hang from y 122 to 186 and follow the brow band, so they lie over it. Three
        // corners make a plain triangle.
        for (const x of [190, 320])
          page.form(
            curve([
              [x - 14, 122, 1],
              [x, 186, 1],
              [x + 14, 122, 1],
            ]),
            polished(C.bone, { line: 6.5 }),
          );
      }),
    },
  }),
  ...family(folder, kind(C.iron, fits.closedHelmet, ...closed), {
    h_iron: {
      shows: '铁面兜鍪: iron mask, only the eyes are seen',
      paint: onHead(
        (page) =>
          maskedHelmet(page, (o) => iron.body({ patina: 0.2, ...o }), {
            trim: bronze.body({ line: 8 }),
            lace: C.cinnabar,
            plate: iron.body({ line: 6, bulge: 0.8 }),
            plume: C.cinnabar,
          }),
        fits.closedHelmet,
      ),
    },
  }),
  ...family(folder, kind(C.cinnabar, fits.mask, ...closed), {
    h_unique_lacquer_face: {
      shows: '赤漆人面胄: human face in red lacquer',
      paint: onHead(
        (page) =>
          maskedHelmet(page, (o) => lacquered(C.cinnabar, o), {
            trim: gold.body({ line: 8 }),
            lace: C.gold,
            plate: lacquered(C.soot, { line: 6 }),
            plume: C.soot,
            painted: true,
          }),
        fits.mask,
      ),
    },
  }),
};
