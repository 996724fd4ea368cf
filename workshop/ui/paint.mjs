// Writes src/ui/style/paint.css: frames, grain and signs as small inline SVG in custom properties.
//   node workshop/ui/paint.mjs
import { writeFileSync } from 'node:fs';
import { lines, signRules, silhouette, uri } from './svg.mjs';

/**
 * Shared state: each rnd call moves the seed on, so the whole output hangs on the order of calls,
 * and a run with unchanged code gives the same picture. An added or moved call shifts all wear
 * drawn after it. The seed must not be 0, which would stay 0 for good.
 */
let seed = 7;
/**
 * A multiplicative generator: seed 7 becomes 117649, which gives about 0.00005. The product stays
 * below 2^53, so the arithmetic is exact. The fraction lies strictly between 0 and 1. With b below
 * a it still works and runs downwards.
 */
const rnd = (a = 0, b = 1) => a + (b - a) * ((seed = (seed * 16807) % 2147483647) / 2147483647);
/**
 * One decimal keeps the paths short: 3.14 gives 3.1, and 5 stays 5 with no trailing zero.
 */
const f = (n) => String(Math.round(n * 10) / 10);

// Dry-brush grain: short strokes in one direction, light ones and dark ones; strokes over the rim come back on the other side.
function grain(size, n, long, slope, light, dark) {
  // Two path strings, light strokes at index 0 and dark at 1, so that the whole grain needs only
  // two elements.
  const d = ['', ''];
  for (let i = 0; i < n; i++) {
    // Three draws per stroke in this order: x, y, length. The length is between a fifth of long
    // and all of it; even strokes are light, odd ones dark.
    const x = rnd(0, size),
      y = rnd(0, size),
      l = rnd(long * 0.2, long),
      k = i % 2;
    // Strokes run right and up, so they can only leave by the right or top edge; hence copies
    // shifted left and down. At size 260, a stroke from x 240 with length 50 is drawn again from
    // -20 to 30. The unshifted one passes the test in any case; copies that would not show are
    // skipped.
    for (const dx of [0, -size])
      for (const dy of [0, size])
        if (x + dx + l > 0 && y + dy - l * slope < size) d[k] += `M${f(x + dx)} ${f(y + dy)}l${f(l)} ${f(-l * slope)}`;
  }
  // light and dark carry a quote in their middle: the colour closes the stroke attribute, then
  // stroke-opacity opens, and the quote here closes it. A plain colour works too.
  return uri(
    size,
    size,
    `<path d="${d[0]}" stroke="${light}" stroke-width=".8"/><path d="${d[1]}" stroke="${dark}" stroke-width="1.1"/>`,
  );
}

// Frames: nine-slice, sides repeated (round), so that wear keeps its size. Ink rim, worn lacquer band, one thin bronze line
// that thickens, thins and breaks. Mounts as on the item tiles. Light from the upper left.
function frame({ S, slice, cut, inset, band, chip, line, mount = 0, w = 1 }) {
  const rim = '#0c0908',
    side = () => {
      // the four sides as points with wear, drawn as one closed ribbon each
      const out = [],
        len = S - 2 * slice,
        steps = Math.max(3, Math.round(len / 13));
      // Both end points keep the full width w, so the line meets the corner strokes and the next
      // repeat without a step. Between them about one point in six shrinks to a quarter of w or
      // less. For S 260 and slice 20 the length is 220, which makes 17 steps and 18 points.
      for (let i = 0; i <= steps; i++)
        out.push([slice + (len * i) / steps, i === 0 || i === steps ? w : w * (rnd() < 0.17 ? rnd(0, 0.25) : rnd(0.6, 1.25))]);
      return out;
    };
  // Everything is drawn for the top side, u along it and v inwards from the edge, then turned
  // clockwise to top, right, bottom and left. With S 130 the point (12, 3) lands on (12, 3), (127,
  // 12), (118, 127) and (3, 118).
  const turn = [(u, v) => [u, v], (u, v) => [S - v, u], (u, v) => [S - u, S - v], (u, v) => [v, S - u]],
    P = (p) => `${f(p[0])} ${f(p[1])}`;
  // In the order of turn: the top is lightest, the bottom darkest, left and right share the middle
  // tone.
  const tone = [line[0], line[1], line[2], line[1]];
  let ribbons = '',
    corners = '',
    chips = '',
    mounts = '';
  turn.forEach((t, n) => {
    // A fresh side for each turn, so the four wear differently. d is the depth of the bronze
    // line's centre: 4.5 for an inset of 5.
    const s = side(),
      c = cut - 1,
      d = inset - 0.5;
    // Out along the outer edge, back along the inner one. reverse changes s in place, so the
    // forward pass must come first, and s is in reverse order afterwards.
    ribbons += `<path d="M${s.map(([u, k]) => P(t(u, d - k / 2))).join('L')}L${s
      .reverse()
      .map(([u, k]) => P(t(u, d + k / 2)))
      .join('L')}Z" fill="${tone[n]}"/>`;
    // The corner at the start of this side. Its first piece lies along the previous side and so
    // takes that side's tone, index 3 for n = 0; the slanted cut and the rest take this side's.
    // Both ends stop at slice, where the ribbons begin.
    corners += `<path d="M${P(t(d, slice))}L${P(t(d, d + c))}" stroke="${tone[(n + 3) % 4]}" stroke-width="${w}"/><path d="M${P(t(d, d + c))}L${P(t(d + c, d))}L${P(t(slice, d))}" fill="none" stroke="${tone[n]}" stroke-width="${w}"/>`;
    // The count grows with the tile: 4 chips a side at S 130, 7 at 260, 8 at 300.
    for (let i = 0; i < S / 42; i++) {
      const u = rnd(slice, S - slice - 8),
        l = rnd(5, 15),
        e = rnd(1.4, inset * 0.5);
      // Chips start at depth 0.9, so the outermost part of the ink rim stays whole, and they reach
      // at most half the inset.
      chips += `M${P(t(u, 0.9))}L${P(t(u + l * 0.2, e))}L${P(t(u + l * 0.7, e * 0.8))}L${P(t(u + l, 0.9))}Z`;
    }
    if (mount) {
      // One set of tones per corner, from upper left clockwise, brightest first and darkest at the
      // lower right.
      const m = mount,
        [hi, mid, lo] = [
          ['#ecca8c', '#ae8043', '#4a3018'],
          ['#d3ab6b', '#966c37', '#432b16'],
          ['#a8814a', '#6f4c26', '#322010'],
          ['#c2975a', '#875f30', '#3b2613'],
        ][n];
      // The plate must end before slice, or the repeated sides would cut into it: 25 plus half its
      // stroke stays below 28. Its points mirror across the corner's diagonal.
      mounts +=
        `<path d="M${[
          [1, cut + 1],
          [cut + 1, 1],
          [m, 1],
          [m - 4, inset + 1.5],
          [inset + 4.5, inset + 4.5],
          [inset + 1.5, m - 4],
          [1, m],
        ]
          .map((p) => P(t(...p)))
          .join('L')}Z" fill="${mid}" stroke="${rim}" stroke-width="1.2"/>` +
        `<path d="M${[
          [2.6, m - 2],
          [2.6, cut + 2],
          [cut + 2, 2.6],
          [m - 2, 2.6],
        ]
          .map((p) => P(t(...p)))
          .join(
            'L',
          )}" fill="none" stroke="${hi}" stroke-width=".9"/><circle cx="${f(t(inset, inset)[0])}" cy="${f(t(inset, inset)[1])}" r="1.8" fill="${hi}" stroke="${lo}" stroke-width=".9"/>`;
    }
  });
  // An octagon d inside the edge, its corners cut by c. Strokes are centred on it, so d has to be
  // half the stroke width to reach the edge: 0.75 for the 1.5 rim.
  const oct = (d, c) =>
    `M${d + c} ${d}H${S - d - c}L${S - d} ${d + c}V${S - d - c}L${S - d - c} ${S - d}H${d + c}L${d} ${S - d - c}V${d + c}Z`;
  // Paint order matters: band, rim over it, then chips, bronze and mounts. With inset 5 the band
  // covers depth 0 to 6, running under the line. The middle stays transparent.
  return uri(
    S,
    S,
    `<path d="${oct(inset / 2 + 0.5, Math.max(0, cut - 1))}" fill="none" stroke="${band}" stroke-width="${inset + 1}"/><path d="${oct(0.75, cut)}" fill="none" stroke="${rim}" stroke-width="1.5"/>` +
      `<path d="${chips}" fill="${chip}"/>${ribbons}${corners}${mounts}`,
  );
}

// Drifting clouds of lacquer boxes: hooks in a thick and a thin line. Large, for the corners of a screen; small, for heads.
const hook = 'M4 66C8 30 44 12 68 30C86 45 75 70 56 67C41 64 42 47 54 48',
  tail = 'M68 30C82 16 104 14 128 24',
  inner = 'M13 66C18 38 46 22 62 36C74 47 68 60 57 59';
/**
 * Stroke widths scale with each transform: at scale 1.5 the thick line is 4.5 wide, at .62 about
 * 1.9.
 */
const hooks = (list, hex, o) =>
  `<g fill="none" stroke="${hex}" stroke-opacity="${o}" stroke-linecap="round">${list.map((t) => `<g transform="${t}"><path d="${hook}${tail}" stroke-width="3"/><path d="${inner}" stroke-width="1.200"/></g>`).join('')}</g>`;
const cloud = uri(200, 60, hooks(['translate(0 -6) scale(.62)', 'translate(186 62) rotate(180) scale(.62)'], '#a8432e', 0.34));
/**
 * The turned sky is the same picture rotated half round its centre: (x, y) goes to (520 - x, 300 -
 * y). The prefix stands first because the leftmost transform applies last.
 */
const sky = (turn) =>
  uri(
    520,
    300,
    hooks(
      [
        'translate(250 60) scale(1.5)',
        'translate(392 20) rotate(14) scale(1)',
        'translate(150 96) rotate(-8) scale(1)',
        'translate(300 190) rotate(6) scale(1.2)',
        'translate(60 160) rotate(-12) scale(.7)',
        'translate(440 140) rotate(10) scale(.8)',
      ].map((t) => (turn ? 'translate(520 300) rotate(180) ' : '') + t),
      '#8a3322',
      0.3,
    ),
  );

// Signs: silhouettes on a 24 grid, cut like seals, used as masks so that they take the text's colour.
const poly = (pts) => 'M' + pts.map((p) => p.map(f).join(' ')).join('L') + 'Z';
/**
 * r gets the index, so a radius may alternate: the star's ten points at 10.8 and 4.6 make five
 * tips. y runs down, so a start angle of -π/2 puts the first tip at the top.
 */
const round = (n, r, a0 = 0) =>
  Array.from({ length: n }, (_, i) => {
    const a = a0 + (i * 2 * Math.PI) / n;
    return [12 + Math.cos(a) * r(i), 12 + Math.sin(a) * r(i)];
  });
const wheel =
  poly(
    Array.from({ length: 32 }, (_, i) => {
      // Points go in pairs, two far out and two near, so 32 make eight teeth; the half step keeps
      // them off the axes. The inner circle becomes a hole through the even-odd fill.
      const a = ((i + 0.5) * Math.PI) / 16,
        r = (i >> 1) % 2 ? 7.6 : 10.6;
      return [12 + Math.cos(a) * r, 12 + Math.sin(a) * r];
    }),
  ) + 'M12 8.6a3.4 3.4 0 1 0 0 6.8a3.4 3.4 0 1 0 0-6.8Z';
/**
 * Keys become class names, so renaming one renames its rule. In silhouettes, overlapping parts
 * cancel out: the bars of slips therefore run in the gaps between the slats.
 */
const signs = {
  slips: silhouette(
    'M4 2.6h4v4H4zM10 3h4v3.6h-4zM16 2.6h4v4h-4zM4 9h4v6H4zM10 9h4v6h-4zM16 9h4v6h-4zM4 17.4h4v4H4zM10 17.4h4V21h-4zM16 17.4h4v4h-4zM2 7.2h20v1.2H2zM2 15.6h20v1.2H2z',
  ),
  wheel: silhouette(wheel),
  coin: silhouette('M12 1.8a10.2 10.2 0 1 0 0 20.4a10.2 10.2 0 1 0 0-20.4ZM8.6 8.6h6.8v6.8H8.6z'),
  blood: silhouette(
    'M12.4 1.8C14 6.600 19.200 10.400 19.200 15.400A7.200 7 0 0 1 4.800 15.400C4.800 10.600 10.800 7 12.400 1.800ZM8.200 14.800C8 17.600 9.600 19 11.600 19.200C10.200 17.800 9.600 16.400 9.800 14.200Z',
  ),
  armour: silhouette(
    'M7.400 2.600L10 5h4l2.600-2.400L22 6.800L19.200 11L17.600 10.200V21.400H6.400V10.200L4.800 11L2 6.800ZM8.400 11h7.200v1.400H8.400ZM8.400 15h7.200v1.400H8.400Z',
  ),
  helm: silhouette(
    'M12 1.400L13.200 4.200C18 5 20.400 9 20.400 13.200H17.800V21H14.600V14.600H9.400V21H6.200V13.200H3.600C3.600 9 6 5 10.800 4.200Z',
  ),
  breath: lines(
    'M2.600 9.400H13.600C17.200 9.400 17.400 4.200 13.800 4.200C11.800 4.200 11.400 6 12.400 6.800M2.600 13.600H17.800C22 13.600 22 19.800 17.800 19.800C15.600 19.800 15.200 17.800 16.400 17M4.400 17.800H11',
  ),
  step: silhouette('M12 1.600L18.600 12L12 22.400L5.400 12Z'),
  banner: silhouette('M4.400 1.600H6.800V22.400H4.400ZM8 3H21L17.400 7.800L21 12.800H8Z'),
  close: lines('M5.400 5.400L18.600 18.600M18.600 5.400L5.400 18.600', 3),
  back: lines('M14.800 4.600L7.400 12L14.800 19.400', 3),
  next: lines('M9.200 4.600L16.600 12L9.200 19.400', 3),
  check: lines('M4.600 12.800L9.800 18L19.600 6.200', 3.2),
  lock: silhouette(
    'M7 10V7.400C7 .800 17 .800 17 7.400V10H19.200V21.400H4.800V10ZM9.600 10H14.400V7.400C14.400 4.200 9.600 4.200 9.600 7.400Z',
  ),
  star: silhouette(poly(round(10, (i) => (i % 2 ? 4.6 : 10.8), -Math.PI / 2))),
  skull: silhouette(
    'M12 2C6.400 2 3.400 5.800 3.400 10.400C3.400 13.400 4.800 15.200 7 16.400V21.600H17V16.400C19.200 15.200 20.600 13.400 20.600 10.400C20.600 5.800 17.600 2 12 2ZM8.400 8.600A2.100 2.300 0 1 1 8.400 13.200A2.100 2.300 0 1 1 8.400 8.600ZM15.600 8.600A2.100 2.300 0 1 1 15.600 13.200A2.100 2.300 0 1 1 15.600 8.600ZM12 13.400L13.200 16H10.800Z',
  ),
  eye: silhouette(
    'M1.600 12C6.400 4.200 17.600 4.200 22.400 12C17.600 19.800 6.400 19.800 1.600 12ZM12 8.200A3.800 3.800 0 1 0 12 15.800A3.800 3.800 0 1 0 12 8.200Z',
  ),
  sun: silhouette(
    'M12 7.400A4.600 4.600 0 1 0 12 16.600A4.600 4.600 0 1 0 12 7.400ZM11 1.400H13V5.400H11ZM11 18.600H13V22.600H11ZM1.400 11H5.400V13H1.400ZM18.600 11H22.600V13H18.600ZM3.800 5.200L5.200 3.800L8 6.600L6.600 8ZM16 17.400L17.400 16L20.200 18.800L18.800 20.200ZM18.800 3.800L20.200 5.200L17.400 8L16 6.600ZM6.600 16L8 17.400L5.200 20.200L3.800 18.800Z',
  ),
  blade: silhouette(
    'M20.800 1.800L21.800 2.800L21 7.200L11 17.200L13.400 19.400L12 20.800L8.800 18.600L5 22.400L1.800 19.200L5.600 15.400L3.200 12.200L4.600 10.800L7 13.200L16.800 3Z',
  ),
  spear: silhouette('M21.800 2.200L20.600 9.200L17 10.400L4.400 23L1.600 20.200L14 7.600L15 3.800Z'),
  shield: silhouette(
    'M12 1.800L20.600 4.600C21 12.600 18.600 18.800 12 22.400C5.400 18.800 3 12.600 3.400 4.600ZM12 4.600L6 6.600C6 12.200 7.800 16.400 12 19.200Z',
  ),
  people: silhouette(
    'M8.600 3A3.800 4.200 0 1 0 8.600 11.400A3.800 4.200 0 1 0 8.600 3ZM1.600 21C1.600 15.600 4 12.800 8.600 12.800S15.600 15.600 15.600 21ZM16 4.600A3.200 3.600 0 1 1 15 11.600C16.200 9.400 16.200 7 14.600 5ZM17.400 21C17.400 17.400 16.600 14.800 14.800 13.200C19.600 12.400 22.400 15.400 22.400 21Z',
  ),
  tent: silhouette('M12 1.600L22.600 21.400H15.400L12 12.400L8.600 21.400H1.400ZM11.200 1.600H12.800V.400H11.200Z'),
  gate: silhouette(
    'M1.600 21.800V4.200H4V6.400H6.200V4.200H8.600V6.400H10.800V4.200H13.200V6.400H15.400V4.200H17.800V6.400H20V4.200H22.400V21.800H15.800V16.400C15.800 11.400 8.200 11.400 8.200 16.400V21.800Z',
  ),
  pause: silhouette('M5 3.600H9.800V20.400H5ZM14.200 3.600H19V20.400H14.200Z'),
  march: silhouette('M5.400 3L20.400 12L5.400 21Z'),
  hurry: silhouette('M1.800 4L12 12L1.800 20ZM12 4L22.200 12L12 20Z'),
  info: silhouette(
    'M12 1.800A10.200 10.200 0 1 0 12 22.200A10.200 10.200 0 1 0 12 1.800ZM10.600 6H13.600V8.800H10.600ZM9.600 10.600H13.600V16.400H14.800V18.400H9.400V16.400H10.600V12.600H9.600Z',
  ),
};

/**
 * Entries are evaluated from top to bottom and share the seed, so put new grain or frames last to
 * leave the others unchanged. The three frames of 130 have the same measures but different wear.
 */
const out = {
  '--grain': grain(260, 150, 70, 0.09, '#eadfc6" stroke-opacity=".038', '#060404" stroke-opacity=".2'),
  '--brush': grain(160, 120, 60, 0.06, '#ffd9b0" stroke-opacity=".11', '#3c0b05" stroke-opacity=".2'),
  '--cloud': cloud,
  '--sky-1': sky(0),
  '--sky-2': sky(1),
  '--pip': uri(8, 10, `<path d="M4 .2 7.6 5 4 9.8 .4 5Z"/>`),
  '--frame': frame({
    S: 260,
    slice: 20,
    cut: 5,
    inset: 5,
    band: '#24150f',
    chip: '#5a2c1d',
    line: ['#cfa363', '#9c7139', '#7d5a30'],
  }),
  '--frame-mounted': frame({
    S: 300,
    slice: 28,
    cut: 8,
    inset: 7,
    band: '#38180f',
    chip: '#6d3421',
    line: ['#dcb272', '#b07f41', '#8a6233'],
    mount: 25,
    w: 1.3,
  }),
  '--frame-key': frame({
    S: 130,
    slice: 12,
    cut: 4,
    inset: 3,
    band: '#130d0b',
    chip: '#4a2a1e',
    line: ['#b98f52', '#7d5c31', '#664a29'],
  }),
  '--frame-main': frame({
    S: 130,
    slice: 12,
    cut: 4,
    inset: 3,
    band: '#2a0c07',
    chip: '#7a3322',
    line: ['#f0cf98', '#d8a15c', '#b9803f'],
  }),
  '--frame-grave': frame({
    S: 130,
    slice: 12,
    cut: 4,
    inset: 3,
    band: '#130d0b',
    chip: '#4a2a1e',
    line: ['#d9826c', '#b6503c', '#8c3a29'],
  }),
};
// The path is resolved from this module, not the working directory. The folder must exist; an
// existing file is overwritten whole.
writeFileSync(
  new URL('../../src/ui/style/paint.css', import.meta.url),
  `/* Frames, grain and signs. Made by workshop/ui/paint.mjs; change them there. */\n@layer tokens {\n:root {\n${Object.entries(
    out,
  )
    .map(([k, v]) => `  ${k}: ${v};`)
    .join('\n')}\n}\n}\n` + signRules(signs),
);
console.log(
  Object.entries(out)
    .map(([k, v]) => k + ' ' + v.length)
    .join(', '),
  'signs',
  Object.keys(signs).length,
);
