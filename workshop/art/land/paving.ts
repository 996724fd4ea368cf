import { C, alpha, curve, line, mix, stone, type Painting, type Pt } from '../kit';
import { dabs, settle, wash } from './grounds';

/*
 * Ground made by men, shown as sharp as it is: stones may have joints, but no ink and little contrast. Stones go on over the page's edges,
 * so the board can lay these pictures side by side; earth it lays mirrored.
 */

/** Paints a thing as often as it shows, when the page is one of many that lie side by side. */
function everywhere(page: Painting, shape: readonly Pt[], paint: (copy: Pt[]) => void): void {
  const [xs, ys] = [0, 1].map((axis) => shape.map((point) => point[axis]!));
  for (const down of [-page.h, 0, page.h])
    for (const across of [-page.w, 0, page.w]) {
      const isSeen = Math.max(...xs) + across > -12 && Math.min(...xs) + across < page.w + 12;
      if (isSeen && Math.max(...ys) + down > -12 && Math.min(...ys) + down < page.h + 12)
        paint(shape.map(([x, y, ...corner]): Pt => [x + across, y + down, ...corner] as Pt));
    }
}

interface Courses {
  hex: string;
  joint: string;
  /** Height of a course, and how long its stones are at least and at most. */
  height: number;
  length: [number, number];
  /** How far stones differ in tone. */
  vary: number;
}

/** Stones in courses, each as long as the page. */
function courses(page: Painting, { hex, joint, height, length, vary }: Courses): void {
  const rows = Math.round(page.h / height);
  const step = page.h / rows;
  for (let row = 0; row < rows; row++) {
    const top = row * step;
    const lengths: number[] = [];
    for (let rest = page.w; rest > 0; rest -= lengths.at(-1)!) lengths.push(length[0] + page.rnd() * (length[1] - length[0]));
    const stretch = page.w / lengths.reduce((sum, long) => sum + long, 0);
    let x = page.rnd() * page.w;
    for (const long of lengths.map((own) => own * stretch)) {
      const wobble = (): number => (page.rnd() - 0.5) * 7;
      const corner = (px: number, py: number): Pt => [px + wobble(), py + wobble()];
      const [left, right, low] = [x + 5, x + long - 5, top + step - 5];
      const outline: Pt[] = [
        [...corner(left, top + 5), 1],
        corner((left + right) / 2, top + 4),
        [...corner(right, top + 5), 1],
        corner(right + 1, (top + low) / 2),
        [...corner(right, low), 1],
        corner((left + right) / 2, low + 1),
        [...corner(left, low), 1],
        corner(left - 1, (top + low) / 2),
      ] as Pt[];
      const tone = (page.rnd() - 0.5) * vary;
      const own = mix(hex, page.rnd() < 0.5 ? '#8f7458' : '#7f7b74', page.rnd() * 0.3);
      everywhere(page, outline, (copy) => {
        page.glaze(curve(copy), 9, joint, 0.5, 5);
        page.form(
          curve(copy),
          stone(own, { line: 0, tone, bulge: 0.16, round: 16, speck: 0.1, streak: 0.1, rim: 0.1, ragged: 0.5 }),
        );
      });
      x += long;
    }
  }
}

/** The page parted among points that lie in a loose grid, an even number of rows down: each gets all that is nearest to it. */
function cells(page: Painting, across: number, down: number): Pt[][] {
  const [stepX, stepY] = [page.w / across, page.h / down];
  const own: Pt[] = [];
  for (let row = 0; row < down; row++)
    for (let column = 0; column < across; column++)
      own.push([
        (column + 0.5 + (row & 1 ? 0.25 : -0.25) + (page.rnd() - 0.5) * 0.5) * stepX,
        (row + 0.5 + (page.rnd() - 0.5) * 0.36) * stepY,
      ]);
  const sides = [0, -1, 1];
  const seeds = sides.flatMap((y) => sides.flatMap((x) => own.map((at): Pt => [at[0] + x * page.w, at[1] + y * page.h])));
  return own.map((_, i) => {
    const seed = seeds[i]!;
    let cell: Pt[] = [
      [-2, -2],
      [2, -2],
      [2, 2],
      [-2, 2],
    ].map(([x, y]) => [seed[0] + x * stepX, seed[1] + y * stepY]);
    for (const other of seeds) {
      if (other === seed || Math.abs(other[0] - seed[0]) > 3 * stepX || Math.abs(other[1] - seed[1]) > 3 * stepY) continue;
      cell = nearerTo(seed, other, cell);
    }
    return cell;
  });
}

/** What of a polygon lies nearer to one point than to another. */
function nearerTo([x, y]: Pt, [u, v]: Pt, polygon: Pt[]): Pt[] {
  const beyond = ([px, py]: Pt) => (px - (x + u) / 2) * (u - x) + (py - (y + v) / 2) * (v - y);
  return polygon.flatMap((to, i) => {
    const from = polygon.at(i - 1)!;
    const [a, b] = [beyond(from), beyond(to)];
    const t = a / (a - b);
    const cut: Pt[] = a > 0 !== b > 0 ? [[from[0] + (to[0] - from[0]) * t, from[1] + (to[1] - from[1]) * t]] : [];
    return b > 0 ? cut : [...cut, to];
  });
}

/** The main street: large flagstones of any shape, the joints filled with brick earth. */
export function flagstones(page: Painting, hex: string): void {
  wash(page, '#77634f', '#6f6152', 1.4, 1.4);
  for (const cell of cells(page, 4, 6)) {
    const [x, y] = [0, 1].map((axis) => cell.reduce((sum, point) => sum + point[axis], 0) / cell.length);
    const inset = cell.map(([px, py]) => {
      const share = 1 - 8 / Math.hypot(px - x, py - y);
      return [x + (px - x) * share, y + (py - y) * share, 1] as Pt;
    });
    const own = mix(hex, page.rnd() < 0.4 ? '#8f7458' : '#7f7b74', page.rnd() * 0.34);
    const tone = (page.rnd() - 0.5) * 0.07;
    everywhere(page, inset, (copy) => {
      page.glaze(curve(copy), 8, '#4d3f34', 0.4, 6);
      page.form(
        curve(copy),
        stone(own, { line: 0, tone, bulge: 0.14, round: 16, speck: 0.1, streak: 0.1, rim: 0.08, ragged: 0.5 }),
      );
    });
  }
  worn(page, 0.3);
  settle(page, hex, 1.6);
}

/** The walk on the wall: old setts, worn hollow. */
export function setts(page: Painting, hex: string): void {
  wash(page, '#8a7253', '#937a58', 1.4, 1.4);
  courses(page, { hex, joint: '#6b553d', height: 74, length: [72, 150], vary: 0.06 });
  worn(page, 0.4);
  settle(page, hex, 1.4);
}

/** Feet have polished the middle and left sand in the corners. */
function worn(page: Painting, strength: number): void {
  for (let i = 0; i < 12; i++) {
    const [x, y, r] = [page.rnd() * page.w, page.rnd() * page.h, 40 + page.rnd() * 60];
    const hollow: Pt[] = [
      [x - r * 1.5, y],
      [x, y - r * 0.6],
      [x + r * 1.5, y],
      [x, y + r * 0.6],
    ];
    everywhere(page, hollow, (copy) => page.glaze(curve(copy), 0, i % 2 ? '#b89d77' : '#5d4c3e', strength * 0.5, 30));
  }
}

/** Rammed earth of a yard: trodden, swept, the marks of the rammers still there. */
export function rammedYard(page: Painting, hex: string): void {
  wash(page, hex, mix(hex, '#7a6a58', 0.4), 1.2, 1.4, 0.05);
  dabs(page, { count: 340, length: 100, width: 42, spread: 0.4, vary: 0.035, hues: ['#9a8062', '#6d5442'], lean: 0.1 });
  for (let i = 0; i < 46; i++) {
    const [x, y, r] = [page.rnd() * page.w, page.rnd() * page.h, 17 + page.rnd() * 12];
    const rim = curve([
      [x - r, y],
      [x, y - r * 0.9],
      [x + r, y],
      [x, y + r * 0.9],
    ]);
    page
      .glaze(rim, 5, '#4a382b', 0.08, 5)
      .glaze(line([x - r * 0.7, y + r * 0.8], [x, y + r], [x + r * 0.7, y + r * 0.8]), 5, '#c9ae88', 0.1, 5);
  }
  settle(page, hex, 2);
}

/** The field before the walls: cart tracks in clay, sparse grass between them. */
export function trackedMud(page: Painting, hex: string): void {
  wash(page, hex, mix(hex, '#7d6f48', 0.5), 1.2, 1.5, 0.05);
  dabs(page, { count: 360, length: 90, width: 34, spread: 0.5, vary: 0.06, hues: ['#7d6a45', '#9a9858'], lean: 0.2 });
  for (const y of [90, 176, 360, 440]) {
    const way = line(
      [-20, y + page.rnd() * 20],
      [150, y + page.rnd() * 24],
      [340, y - page.rnd() * 20],
      [540, y + page.rnd() * 10],
    );
    page.glaze(way, 34, '#5d4d33', 0.2, 22).glaze({ ...way, p: way.p.map(([px, py]) => [px, py + 22]) }, 14, '#c2b482', 0.14, 12);
  }
  for (let i = 0; i < 80; i++) {
    const [x, y] = [page.rnd() * page.w, page.rnd() * page.h];
    for (const fan of [-0.6, 0, 0.6])
      page.ink(line([x, y], [x + fan * 20, y - 24]), 9, {
        hex: ['#6f7a40', '#8f9450', '#5d6a38'][i % 3],
        alpha: 0.55,
        tail: 0.05,
      });
  }
  settle(page, hex, 2.4);
}

/** Rubble that drains a wall's foot. */
export function rubble(page: Painting, hex: string): void {
  wash(page, mix(hex, '#4d443a', 0.2), mix(hex, '#5b5046', 0.2), 1.4, 1.4);
  const lumps = Array.from({ length: 260 }, () => [
    page.rnd() * (page.w + 40) - 20,
    page.rnd() * (page.h + 40) - 20,
    15 + page.rnd() ** 2 * 34,
  ]);
  for (const [x, y, r] of lumps) {
    const turn = page.rnd() * 3;
    const points = Array.from({ length: 5 }, (_, i): Pt => {
      const way = turn + (i / 5) * 6.283;
      const reach = r * (0.85 + page.rnd() * 0.3);
      return [x + Math.cos(way) * reach, y + Math.sin(way) * reach * 0.9, i % 2];
    });
    const shape = curve(points);
    const own = mix(hex, ['#8f8474', '#6d675f', '#9a8a72'][Math.floor(page.rnd() * 3)], 0.5);
    page.glaze(shape, 7, '#4d443a', 0.3, 5);
    page.form(
      shape,
      stone(own, { line: 0, bulge: 0.26, round: r * 0.5, tone: (page.rnd() - 0.5) * 0.08, speck: 0.1, rim: 0.08 }),
    );
  }
  page.g.fillStyle = alpha(C.earth, 0.24);
  page.g.fillRect(0, 0, page.w, page.h);
  settle(page, hex, 2);
}
