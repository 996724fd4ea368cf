/*
 * Paints single parts that scenes set down by their foot: earthworks, stones, cave mouths, dead
 * wood, bones, carts and horses. Sizes are page units and y grows downward, so heights are
 * subtracted from the foot. The parts hold no state of their own; chance comes from the page,
 * through its random numbers for grass and its name for rocks. Inside a part the order of strokes
 * matters, since later shapes hide the joints of earlier ones.
 */
import { C, alpha, band, cloth, curve, line, mix, oval, poly, ramp, stone, wood, type Painting, type Pt } from '../kit';
import { bone as boneOf } from '../icons/wares';
import { put } from '../icons/stage';
import { cloud, snowLoad } from '../land/growth';
import { masonry } from '../land/masonry';

/* What the dead, the beasts and the old wars left: parts of the places that bands seek out. Each stands on (x, y). */

const GRASS = '#7f8a55';
const even = { head: 1, tail: 1 };

/** A burial mound, grown over; with `steps` it rises in terraces, as for kings. */
export function mound(page: Painting, x: number, y: number, wide: number, high: number, hex = GRASS, steps = 1): void {
  // Terraces are painted from the lowest up, so a higher one overlaps the one beneath. A width of
  // 400, a height of 236 and three steps give half widths of 200, 152 and 104, with feet about 72
  // apart. With one step the factors vanish and a single plain mound remains.
  for (let i = 0; i < steps; i++) {
    const half = (wide / 2) * (1 - (i / steps) * 0.72);
    const foot = y - (i / steps) * high * 0.92;
    // In a stepped mound a terrace is a quarter taller than its share, about 98 in that example
    // against feet 72 apart, so it reaches up behind the next and leaves no gap.
    const rise = (high / steps) * (steps > 1 ? 1.25 : 1);
    const shoulder = steps > 1 ? 0.86 : 0.62;
    const body = curve([
      [x - half, foot, 1],
      [x - half * shoulder, foot - rise * 0.74],
      [x - half * shoulder * 0.6, foot - rise],
      [x + half * shoulder * 0.6, foot - rise],
      [x + half * shoulder, foot - rise * 0.74],
      [x + half, foot, 1],
      [x, foot + half * 0.1],
    ]);
    page.form(body, stone(hex, { line: 5, bulge: 0.7, streak: 0.24, dir: 1.5, round: rise * 0.5, tone: i * 0.03 }));
    page.inside(body, () => {
      for (let k = 0; k < wide / 9; k++) {
        // Blades are strewn over the full box of the terrace, up to 0.9 of its rise; page.inside
        // keeps those beyond the sloping shoulders out of the picture.
        const [bx, by] = [x + (page.rnd() - 0.5) * 2 * half, foot - page.rnd() * rise * 0.9];
        page.ink(line([bx, by], [bx + 3, by - 9]), 3.4, { hex: mix(hex, C.pine, 0.6), alpha: 0.6 });
      }
    });
  }
}

/** A stone tablet on its base. */
export function stele(page: Painting, x: number, y: number, high: number, hex = '#8d8a80'): void {
  const half = high * 0.2;
  page.form(
    curve([
      [x - half, y, 1],
      [x - half, y - high * 0.84],
      [x, y - high],
      [x + half, y - high * 0.84],
      [x + half, y, 1],
    ]),
    masonry(hex, { line: 4, bulge: 0.5 }),
  );
  for (const dx of [-0.3, 0.3])
    page.ink(line([x + dx * half, y - high * 0.76], [x + dx * half, y - high * 0.26]), high * 0.045, { alpha: 0.55, ...even });
  // The base hides the tablet's lower edge and reaches 0.08 of the height below y, so a tablet 150
  // high extends 12 under its foot point.
  page.form(
    poly(
      [x - half * 1.6, y + high * 0.08],
      [x - half * 1.3, y - high * 0.08],
      [x + half * 1.3, y - high * 0.08],
      [x + half * 1.6, y + high * 0.08],
    ),
    masonry(hex, { line: 4, bulge: 0.4, tone: -0.05 }),
  );
}

/** The dark mouth of a cave; a light in it tells that someone is at home. */
export function cave(page: Painting, x: number, y: number, wide: number, high: number, light = ''): void {
  const mouth = curve([
    [x - wide * 0.5, y, 1],
    [x - wide * 0.46, y - high * 0.5],
    [x - wide * 0.2, y - high * 0.94],
    [x + wide * 0.1, y - high],
    [x + wide * 0.42, y - high * 0.6],
    [x + wide * 0.5, y, 1],
  ]);
  page.form(mouth, { ramp: ramp('#241a1c'), bulge: 0, line: 6 });
  // Without a colour the mouth is left dark, which suits a plain gateway.
  if (!light) return;
  page.inside(mouth, () => {
    const { g } = page;
    // The glow starts on the floor at the middle and fades out at 0.6 of the width. The sides are
    // 0.5 away, so a little light, about 0.16 alpha, still reaches them there.
    const glow = g.createRadialGradient(x, y, 0, x, y, wide * 0.6);
    glow.addColorStop(0, alpha(light, 0.95));
    glow.addColorStop(1, alpha(light, 0));
    g.fillStyle = glow;
    g.fillRect(x - wide, y - high, wide * 2, high);
  });
}

/** A tree that has died standing. */
export function deadTree(page: Painting, x: number, y: number, high: number, lean = 0.1, hex = '#4f4238'): void {
  // Turns fractions of the height into page points, adding more lean the higher a point lies, so
  // the limbs bend along with the trunk.
  const at = (side: number, up: number): Pt => [x + (side + lean * up) * high, y - up * high];
  const limbs: readonly (readonly [points: Pt[], width: number])[] = [
    [[at(0, 0), at(0.02, 0.4), at(-0.02, 0.7), at(0.04, 1)], 0.11],
    [[at(0.02, 0.42), at(-0.18, 0.62), at(-0.3, 0.66), at(-0.36, 0.86)], 0.065],
    [[at(0, 0.54), at(0.2, 0.72), at(0.26, 0.9)], 0.06],
    [[at(-0.2, 0.63), at(-0.22, 0.84)], 0.04],
    [[at(0.14, 0.67), at(0.34, 0.7)], 0.04],
  ];
  // All the dark outlines are laid before any of the fills. In a single loop the outline of one
  // limb would cut across the finished wood of another where they join. The extra 5 leaves 2.5
  // showing on each side.
  for (const [points, width] of limbs) page.ink(line(...points), high * width + 5, { head: 1, tail: 0.2 });
  for (const [points, width] of limbs) page.ink(line(...points), high * width, { hex, alpha: 1, head: 1, tail: 0.1 });
}

/**
 * The third number of a place is the turn, not a size; one scale serves the whole list, and an
 * empty list paints nothing.
 */
export function bones(page: Painting, places: readonly (readonly [x: number, y: number, turn: number])[], scale = 0.16): void {
  for (const [x, y, turn] of places) put(boneOf(), { x, y, turn, scale })(page);
}

/** A plain pole or beam between two points. */
export const timber = (page: Painting, from: Pt, to: Pt, thick: number, hex: string = C.wood): Painting =>
  page.form(band(line(from, to), thick), wood(hex, { line: 4.4, dir: Math.atan2(to[1] - from[1], to[0] - from[0]) }));

/** A wheel that has lost its cart. */
export function wheel(page: Painting, x: number, y: number, size: number, squash = 0.8): void {
  const rim = (r: number) => oval(x, y, r * squash, r, 0.2);
  // The rim is reopened so that it is inked as a line. A wider dark stroke goes under a narrower
  // wooden one, and the difference is the outline.
  page.ink({ ...rim(size), closed: false }, size * 0.3, { ...even });
  page.ink({ ...rim(size), closed: false }, size * 0.17, { hex: C.wood, alpha: 1, ...even });
  for (let i = 0; i < 4; i++) {
    // Steps of 0.785, an eighth of a full turn, give four strokes through the middle and so eight
    // spokes. The hub covers their crossing.
    const a = i * 0.785 + 0.3;
    const [dx, dy] = [Math.cos(a) * size * squash, Math.sin(a) * size];
    page.ink(line([x - dx, y - dy], [x + dx, y + dy]), size * 0.12, { hex: '#6b4a2e', ...even });
  }
  page.form(oval(x, y, size * 0.2), wood(C.wood, { line: 3 }));
}

/** A horse seen from its side, `size` units long. */
export function horse(page: Painting, x: number, y: number, size: number, hex: string, facesLeft = false): void {
  // The horse is drawn in units of its own, 320 to its length, with the hooves at y 0. Size 190
  // gives a scale of about 0.59, and a negative x scale turns it to the left. The restore at the
  // end keeps this from affecting later drawing.
  page.g.save();
  page.g.translate(x, y);
  page.g.scale(((facesLeft ? -1 : 1) * size) / 320, size / 320);
  const hide = cloth(hex, { line: 13, bulge: 0.6 });
  // The far pair of legs comes first with its own tone, then the near pair. The body follows and
  // hides where they begin.
  for (const [x0, tone] of [
    [-92, -0.16],
    [74, -0.16],
    [-126, 0],
    [104, 0],
  ])
    page.form(band(line([x0, -130], [x0 + 8, -64], [x0 + 2, 0]), [44, 24, 22]), { ...hide, tone });
  page.lock([line([-140, -196], [-186, -150], [-180, -50]), line([-136, -180], [-160, -130], [-158, -60])], 9, 13, C.soot, {
    edge: 6,
  });
  page.form(
    curve(
      '-146,-196 -60,-204 40,-206 96,-250 128,-316! 150,-338 168,-318! 236,-258 230,-226 196,-220 156,-240 132,-170 92,-112 0,-102 -100,-104 -146,-130',
    ),
    hide,
  );
  // The mane goes over the body, while the tail was painted before it so that its root is covered.
  page.lock([line([140, -326], [84, -270], [40, -200]), line([156, -310], [112, -250], [84, -190])], 10, 13, C.soot, { edge: 6 });
  page.g.restore();
}

/** Loose rocks. */
export function rocks(
  page: Painting,
  places: readonly (readonly [x: number, y: number, size: number])[],
  hex = '#827c74',
  snow = false,
): void {
  for (const [x, y, size] of places) {
    // The key holds the page's name and x but neither y nor size, so two rocks at the same x on
    // one page share it.
    page.form(
      cloud(`${page.name} rock ${x}`, x, y - size * 0.4, size * 0.66, size * 0.5, 4, 0.1),
      masonry(hex, { line: 3.8, bulge: 0.9 }),
    );
    // The middle of the snow line lies at 0.9 of the size above y, which is the rock's top: its
    // centre at 0.4 plus its half height of 0.5.
    if (snow)
      snowLoad(
        page,
        [
          [x - size * 0.5, y - size * 0.5],
          [x, y - size * 0.9],
          [x + size * 0.5, y - size * 0.5],
        ],
        size * 0.3,
        0,
      );
  }
}
