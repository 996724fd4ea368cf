/*
 * Paints a wide plate from one notched outline used at two insets: the bronze frame at 0, then the
 * lacquer bed at 9 on top of it. Positions are measured from the page's own edges and middle, but
 * the ornaments keep fixed sizes, so a much narrower page would crowd them. Studs and rivets come
 * last, over frame and bed.
 */
import { C, bronze, cloth, curve, line, mix, oval, poly, ramp, type Painting, type Pt } from '../kit';
import { lacquered, metals } from '../arms/metals';
import { cloudHook } from '../arms/ornaments';
import { rivet } from '../arms/parts';

/** The plate under a button of the menu: lacquer in a bronze frame, calm in the middle, where the words stand. */
export function menuPlate(page: Painting): void {
  const { w, h } = page;
  const outline = (inset: number) => {
    const [top, foot, left, right, notch] = [10 + inset, h - 10 - inset, 12 + inset, w - 12 - inset, 30 - inset * 0.3];
    const side = (x: number, way: 1 | -1): Pt[] => [
      [x + way * notch, top, 1],
      [x + way * notch * 0.9, top + notch * 0.8, 1],
      [x, top + notch, 1],
      [x, h / 2],
      [x, foot - notch, 1],
      [x + way * notch * 0.9, foot - notch * 0.8, 1],
      [x + way * notch, foot, 1],
    ];
    // The right side runs downwards and the left one is reversed to run upwards, so the outline
    // closes without crossing itself.
    return curve([...side(right, -1), ...side(left, 1).toReversed()]);
  };
  page.form(outline(0), bronze({ line: 5, round: 7, patina: 0.4, wear: 0.9 }));
  const bed = outline(9);
  page.form(
    bed,
    lacquered(mix(C.lacquer, C.cinnabar, 0.16), {
      line: 4,
      round: 12,
      bulge: 0.3,
      streak: 0.1,
      dir: 0.05,
      wear: 0,
      ragged: 0.15,
    }),
  );
  page.inside(bed, () => {
    for (let i = 0; i < 26; i++) {
      const y = h * (0.14 + page.rnd() * 0.72);
      const x = w * page.rnd() * 0.7;
      // Nine of the 26 strokes are cinnabar, where i divides by 3; the rest are ink.
      page.ink(line([x, y], [x + w * 0.12, y + page.rnd() * 4 - 2], [x + w * (0.2 + page.rnd() * 0.2), y]), 2.4, {
        hex: i % 3 ? C.ink : C.cinnabar,
        alpha: 0.3,
      });
    }
    for (const way of [-1, 1] as const) {
      // Measures x from the left edge for -1 and from the right for 1: at(86) is 86 or w - 86.
      const at = (x: number) => w / 2 + way * (w / 2 - x);
      cloudHook(page, at(86), h * 0.35, 36, C.gold, way === 1 ? -1 : 1, 8);
      cloudHook(page, at(86), h * 0.65, -36, C.gold, way, 8);
      page.inlay(line([at(118), h * 0.5], [at(190), h * 0.5 - 1], [at(260), h * 0.5]), 7, C.gold, { head: 0.9, tail: 0.05 });
    }
  });
  for (const x of [44, w - 44]) {
    page.form(poly([x, h / 2 - 20], [x + 15, h / 2], [x, h / 2 + 20], [x - 15, h / 2]), metals.gold.body({ line: 4 }));
    page.form(oval(x, h / 2, 6), { ...cloth(C.cinnabar, { line: 2.5 }), ramp: ramp(C.cinnabar) });
  }
  for (const x of [70, w - 70]) for (const y of [15, h - 15]) rivet(page, x, y, 3.6, metals.gold);
}
