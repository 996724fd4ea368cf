/*
 * Paints a city gate seen at an angle, with a hall on its roof, whole or breached. One projection
 * built from `plan` turns shares along the front (a), shares of the depth (b) and a height into
 * page points, and is handed to each painting step. Later steps cover earlier ones, so the calls
 * run from shadow and walls through door and terrace to banner and rubble. The breached flag swaps
 * the doors for an open passage and also reaches the roof and the banner.
 */
import { C, band, cloth, curve, lerp, line, mix, oval, poly, ridge, type Mat, type Painting, type Pt } from '../kit';
import { metals } from '../arms/metals';
import { beastMask } from '../arms/ornaments';
import { cloud } from './growth';
import { WALL, beam, facing, masonry, merlons, place, tiles, type Place } from './masonry';

/*
 * The city gate in the measures of the board, 360 by 420: the wall runs from top to bottom between x 162 and 320, the attackers come from
 * the left, and the passage lies around (241, 332). What lies lower on the page is covered by the wall in front of it.
 */

const plan = { origin: [48, 292], u: [148, 82], v: [146, -80] };
/** The top of the block, the eaves of the hall on it, its ridge. */
const [TOP, EAVES, RIDGE] = [112, 164, 222];
/**
 * `from` and `to` are shares of the front edge, `height` is in units. The middle of the door (t
 * 0.5, up 0.5) is therefore a = 0.4 at height 40.
 */
const DOOR = { from: 0.16, to: 0.64, height: 80 };

/**
 * Shared by the leaves, the splinters in the frame and the fallen planks, so the wreck keeps the
 * colour of the doors it came from.
 */
const lacquer = mix(C.cinnabar, C.lacquer, 0.45);
const planks = (hex: string, o: Partial<Mat> = {}): Mat => masonry(hex, { streak: 0.4, dir: 1.57, bulge: 0.3, line: 1.8, ...o });
/**
 * A point may carry a third value. Cutting it to two lets it be spread into `oval` without pushing
 * the radius out of its place.
 */
const spot = (point: Pt): [number, number] => [point[0], point[1]];

/**
 * The doorway is filled before its frame, so the beams cover its raw edges. The hall goes in as a
 * callback because it has to be painted halfway through the terrace.
 */
export function gatehouse(page: Painting, isBreached = false): void {
  const at = place(plan);
  page.shadow(184, 326, 146, 44, 0.4);
  block(page, at);
  if (isBreached) openPassage(page, at);
  else closedDoors(page, at);
  doorFrame(page, at);
  roofTerrace(page, at, () => hall(page, at, isBreached));
  hangingBanner(page, at, isBreached);
  if (isBreached) wreckage(page, at);
}

/** Rammed earth behind a skin of bricks, narrower at its top. */
function block(page: Painting, at: Place): void {
  // The top is drawn in to 0.035 and 0.965 of the plan. `roofTerrace` repeats these two numbers by
  // hand, so change them together or the paving no longer meets the walls.
  const lean = 0.035;
  const bricks = { course: 12, brick: 24, width: 1.4 };
  const top = (a: number, b: number): Pt => at(lerp(lean, 1 - lean, a), lerp(lean, 1 - lean, b), TOP);
  facing(page, { ...bricks, corners: [at(1, 0), at(1, 1), top(1, 1), top(1, 0)], tone: -0.15 });
  const face = facing(page, { ...bricks, corners: [at(0, 0), at(1, 0), top(1, 0), top(0, 0)], tone: 0.02 });
  page.mould(face, 0.3, { round: 40 });
  // The outline runs around the silhouette only and skips top(1, 0), which lies inside it; the
  // corner edge rising to that point is inked on its own below.
  page.contour(poly([at(0, 0), at(1, 0), at(1, 1), top(1, 1), top(0, 1), top(0, 0)]), 2.6);
  page.ink(line(at(1, 0), top(1, 0)), 2.2);
}

/** A place on the gate's plane: a share of the door's width and of its height. */
const onDoor = (at: Place) => (t: number, up: number) => at(lerp(DOOR.from, DOOR.to, t), 0, up * DOOR.height);

function doorFrame(page: Painting, at: Place): void {
  const door = onDoor(at);
  // Shares beyond 0 and 1 put the posts beside the opening: t = -0.07 gives a = 0.126, just left
  // of the door's edge at 0.16.
  for (const t of [-0.07, 1.07]) beam(page, door(t, 0), door(t, 1.02), 9, '#5a3b28', 1.8);
  beam(page, door(-0.22, 1.07), door(1.22, 1.07), 12, '#6b472d', 2);
  for (const t of [0.14, 0.38, 0.62, 0.86]) page.form(oval(...spot(door(t, 1.07)), 3.6), metals.bronze.body({ line: 1.4 }));
}

/** Two leaves of lacquered planks, bound and studded with bronze, on each a mask that holds a ring. */
function closedDoors(page: Painting, at: Place): void {
  const door = onDoor(at);
  const panel = (from: number, to: number, low: number, high: number) =>
    poly([door(from, low), door(to, low), door(to, high), door(from, high)]);
  // A dark ground for the whole opening. It shows through the slit between the leaves, from 0.494
  // to 0.506, and around their edges.
  page.form(panel(0, 1, 0, 1), masonry('#2a1c1a', { line: 2 }));
  for (const [from, to] of [
    [0.01, 0.494],
    [0.506, 0.99],
  ]) {
    page.form(panel(from, to, 0.01, 0.99), planks(lacquer));
    for (const t of [0.25, 0.5, 0.75]) {
      const x = lerp(from, to, t);
      page.ink(line(door(x, 0.02), door(x, 0.98)), 1.2, { alpha: 0.7 });
    }
    for (const up of [0.14, 0.42, 0.88]) {
      page.form(band(line(door(from, up), door(to, up)), 6.4), metals.darkBronze.body({ line: 1.3 }));
      for (const t of [0.14, 0.38, 0.62, 0.86])
        page.form(oval(...spot(door(lerp(from, to, t), up)), 1.9), metals.bronze.body({ line: 0.8, patina: 0.1, tone: 0.08 }));
    }
    const [x, y] = door((from + to) / 2, 0.68);
    beastMask(page, x, y - 2, 0.15, metals.bronze);
    const ring = oval(x, y + 9, 4.6, 5.4);
    // The same ring twice: the wide dark stroke stays visible as a rim on both sides of the
    // narrower gold one.
    page.ink(ring, 3, { head: 1, tail: 1 }).ink(ring, 1.6, { hex: '#c79a52', head: 1, tail: 1 });
  }
  page.ink(line(door(0.5, 0), door(0.5, 1)), 2.2);
}

/** The passage lies open: light from the city at its end, splinters of the leaves still in the frame. */
function openPassage(page: Painting, at: Place): void {
  const door = onDoor(at);
  const mouth = poly([door(0, 0), door(1, 0), door(1, 1), door(0, 1)]);
  page.form(mouth, masonry('#2b1e1b', { line: 2, bulge: 0 }));
  // Floor and view reach past the opening, for instance to -0.1 and 1.2, and are cut off at the
  // mouth's outline.
  page.inside(mouth, () => {
    page.form(poly([door(0, -0.1), door(1, -0.1), door(1.2, 0.42), door(0.36, 0.3)]), masonry('#6b5846', { bulge: 0 }));
    page.form(
      poly([door(0.42, 0.3), door(0.84, 0.38), door(0.84, 0.86), door(0.42, 0.8)]),
      masonry('#b39a72', { bulge: 0, tone: 0.02 }),
    );
    page.glaze(line(door(0.2, 0.95), door(1, 0.95)), 30, '#120c0c', 0.6, 14);
  });
  const splinter = (t: number, foot: number, up: number, thick: number, lean: number): void => {
    const [low, high] = [door(t, foot), door(t + lean, up)];
    // The tip strays up to 2.5 units to either side, and the right shoulder sits 4 lower than the
    // left, so the wood looks snapped and not sawn.
    const tip = [high[0] + (page.rnd() - 0.5) * 5, high[1] - 6, 1];
    const outline = [
      [low[0] - thick / 2, low[1], 1],
      [high[0] - thick / 2, high[1], 1],
      tip,
      [high[0] + thick / 2, high[1] + 4, 1],
      [low[0] + thick / 2, low[1] + 1, 1],
    ];
    page.form(curve(outline), planks(lacquer));
  };
  splinter(0.05, 0, 0.8, 8, 0.01);
  splinter(0.16, 0, 0.44, 8, -0.02);
  splinter(0.95, 0, 0.62, 8, 0.01);
  splinter(0.84, 0, 0.24, 8, 0.05);
  page.form(band(line(door(0.01, 0.56), door(0.24, 0.4)), 5.4), metals.darkBronze.body({ line: 1.3 }));
}

/** The paved top of the block, merlons around it, and what stands between them. */
function roofTerrace(page: Painting, at: Place, between: () => void): void {
  const [low, high, thick] = [0.035, 0.965, 0.05];
  const corner = (a: number, b: number): Pt => at(a, b, TOP);
  // Turns a plan axis into the thickness of a merlon. The sign in each row below points towards
  // the middle of the roof: plus u from the edge at a = low, minus u from the one at a = high.
  const way = ([x, y]: Pt, share: number): Pt => [x * share, y * share];
  const row = (from: Pt, to: Pt, deep: Pt) => merlons(page, from, to, 6, 14, deep, WALL, 1.5);
  page.form(poly([corner(low, low), corner(high, low), corner(high, high), corner(low, high)]), masonry('#a58f69', { line: 2 }));
  row(corner(low, low), corner(low, high), way(plan.u, thick));
  row(corner(low, high), corner(high, high), way(plan.v, -thick));
  // The two far rows are already painted and the two near ones follow, so the hall hides the
  // former and is overlapped by the latter.
  between();
  row(corner(high, low), corner(high, high), way(plan.u, -thick));
  row(corner(low, low), corner(high, low), way(plan.v, thick));
}

const tile = mix('#6c6e6c', C.malachite, 0.3);

/** The hall on the gate: lacquered posts, lattices between them, a hipped roof with wide eaves. */
function hall(page: Painting, at: Place, isBreached: boolean): void {
  const [a0, a1, b0, b1] = [0.17, 0.83, 0.17, 0.83];
  const side = (from: Pt, to: Pt, tone: number): void => {
    const on = (t: number, height: number): Pt => [lerp(from[0], to[0], t), lerp(from[1], to[1], t) - height, 1];
    // That is 60 units, 8 above the eaves; the tiles painted later cover the upper edge.
    const wall = EAVES - TOP + 8;
    page.form(poly([on(0, 0), on(1, 0), on(1, wall), on(0, wall)]), masonry('#c2a77d', { tone, line: 2 }));
    for (let bay = 0; bay < 4; bay++) {
      const [left, right] = [(bay + 0.14) / 4, (bay + 0.86) / 4];
      // The two middle bays open almost from the floor, like doors; the outer ones start at 18,
      // like windows.
      const sill = bay === 1 || bay === 2 ? 4 : 18;
      page.form(
        poly([on(left, sill), on(right, sill), on(right, 40), on(left, 40)]),
        masonry('#33211c', { tone, line: 1.4, bulge: 0 }),
      );
      for (const t of [0.25, 0.5, 0.75]) {
        const x = lerp(left, right, t);
        page.ink(line(on(x, sill), on(x, 40)), 1.5, { hex: mix(C.wood, C.cinnabar, 0.4), head: 1, tail: 1 });
      }
    }
    // Four bays need five posts, hence `<=`. The shaded side, with tone -0.15, gets the darker
    // lacquer.
    for (let post = 0; post <= 4; post++)
      beam(page, on(post / 4, 0), on(post / 4, wall), 5.6, mix(C.cinnabar, C.lacquer, tone < -0.1 ? 0.42 : 0.18), 1.4);
    beam(page, on(0, 43), on(1, 43), 5, '#5a3b28', 1.4);
  };
  side(at(a1, b0, TOP), at(a1, b1, TOP), -0.15);
  side(at(a0, b0, TOP), at(a1, b0, TOP), 0);

  const [left, right] = [at(0.3, 0.5, RIDGE), at(0.7, 0.5, RIDGE)];
  // eaves rise a little towards their corners
  const eave = (a: number, b: number): Pt => at(a, b, EAVES + 3);
  const [far, near, back] = [eave(0.02, 0.02), eave(0.98, 0.02), eave(0.98, 0.98)];
  page.glaze(poly([at(a0, b0, EAVES), at(a1, b0, EAVES), at(a1, b0, EAVES - 14), at(a0, b0, EAVES - 14)]), 0, C.ink, 0.5, 4);
  // The ridge ends before the side wall does, so this slope is a triangle: its upper edge is the
  // same point twice.
  tiles(page, [right, right], [near, back], 12, tile, -0.13, 1.5);
  tiles(page, [left, right], [far, near], 15, tile, 0.04, 1.5);
  // After the tiles, which it breaks, but before the ribs, which stay whole across it.
  if (isBreached) hole(page, at);
  const rib = (from: Pt, to: Pt, thick: number) =>
    page.form(band(line(from, to), [thick, thick, thick * 0.9]), masonry(mix(tile, C.soot, 0.3), { bulge: 1, line: 1.8 }));
  rib(right, back, 5);
  rib(left, far, 5.4);
  rib(right, near, 6);
  rib(left, right, 8.6);
  for (const [end, way] of [
    [left, -1],
    [right, 1],
  ] as const) {
    const [x, y] = end;
    // `way` mirrors the horn, so that at either end the same points lean outwards from the ridge.
    const horn = curve([
      [x - way * 5, y + 4, 1],
      [x + way * 4, y + 3],
      [x + way * 8, y - 8],
      [x + way * 2, y - 17, 1],
      [x + way * 1, y - 8],
      [x - way * 5, y - 4, 1],
    ]);
    page.form(horn, masonry(mix(tile, C.soot, 0.2), { bulge: 0.8, line: 1.7 }));
  }
}

/** A stone from a catapult went through the tiles: rafters show. */
function hole(page: Painting, at: Place): void {
  const [x, y] = at(0.46, 0.2, (EAVES + RIDGE) / 2 + 2);
  const gap = curve([
    [x - 26, y - 2, 1],
    [x - 12, y - 15],
    [x + 8, y - 11, 1],
    [x + 27, y + 1],
    [x + 18, y + 15, 1],
    [x - 2, y + 12],
    [x - 15, y + 14, 1],
  ]);
  page.form(gap, masonry('#231816', { bulge: 0, line: 2 }));
  page.inside(gap, () => {
    // The rafters run from 18 above to 18 below the centre, further than the gap reaches; the clip
    // trims them to its edge.
    for (const dx of [-16, -2, 13]) beam(page, [x + dx - 6, y - 18], [x + dx + 5, y + 18], 3.6, '#4d3524', 1.2);
    beam(page, [x - 30, y - 4], [x + 30, y + 12], 4, '#5d402b', 1.2);
  });
  page.glaze(cloud('scorched', x, y, 40, 26, 7, 0.24), 11, C.ink, 0.4, 8);
}

/** A plain strip of cinnabar beside the door. */
function hangingBanner(page: Painting, at: Place, isTorn: boolean): void {
  const on = (a: number, height: number): Pt => at(a, 0, height);
  beam(page, on(0.73, 102), on(0.92, 102), 4, '#5a3b28', 1.4);
  const [left, right] = [0.745, 0.905];
  // Listed from right to left, because the strip's outline arrives from its upper right corner.
  // The other order would make the sides cross.
  const hem: Pt[] = isTorn
    ? [[...on(right, 66)], [...on(0.86, 74)], [...on(0.83, 58)], [...on(0.79, 70)], [...on(left, 46)]]
    : [[...on(right, 42)], [...on((left + right) / 2, 32)], [...on(left, 42)]];
  const folds = [ridge(2.4, 3, on(0.79, 100), on(0.795, 50)), ridge(-2.4, 3, on(0.85, 100), on(0.845, 50))];
  const strip = poly([on(left, 101), on(right, 101), ...hem]);
  page.form(strip, cloth(C.cinnabar, { line: 2, relief: folds, tone: -0.04, bulge: 0.3 }));
  // The gold trim follows the whole hem 6 to 7 units above it; the torn cloth ends higher than
  // that and goes without.
  if (!isTorn)
    page.ink(line(on(left + 0.02, 48), on((left + right) / 2, 39), on(right - 0.02, 48)), 2.2, { hex: C.gold, alpha: 0.9 });
}

/** Planks, bricks and a bronze band before the broken gate. */
function wreckage(page: Painting, at: Place): void {
  for (let i = 0; i < 15; i++) {
    // A negative b lies in front of the wall: the bricks land between -0.02 and -0.22, along a
    // from 0.08 to 0.7.
    const [x, y] = at(0.08 + page.rnd() * 0.62, -0.02 - page.rnd() * 0.2, 0);
    const r = 4 + page.rnd() * 6;
    page.form(
      cloud(`brick ${i}`, x, y, r * 1.3, r, 4, 0.12),
      masonry(mix(WALL, C.ash, page.rnd() * 0.5), { line: 1.5, bulge: 0.7 }),
    );
  }
  // `way` is an angle on the page, not on the plan, and y grows downwards: 48 units at 0.34 end
  // about 45 to the right and 16 lower.
  const fallen = (a: number, b: number, long: number, way: number, hex: string) => {
    const [x, y] = at(a, b, 0);
    beam(page, [x, y], [x + Math.cos(way) * long, y + Math.sin(way) * long], 6.4, hex, 1.7);
  };
  fallen(0.14, -0.1, 48, 0.34, lacquer);
  fallen(0.42, -0.2, 40, -0.2, '#6b472d');
  fallen(0.3, -0.06, 34, 0.9, lacquer);
}
