import { C, along, bronze, cloth, curve, line, mix, oval, path2d, type Painting, type Pt, type Shape } from '../kit';

const [RX, RY] = [212, 136];

/** A point of the ring: its angle, and its distance from the middle as a share of the outer edge. */
const at = (cy: number, angle: number, share = 1): Pt => [256 + Math.cos(angle) * RX * share, cy + Math.sin(angle) * RY * share];
const ellipse = (cy: number, share: number) => oval(256, cy, RX * share, RY * share);

/** Foes are told by shape as well as by colour: points stand out from their ring. */
function thorn(cy: number, angle: number): Shape {
  const half = 0.12;
  return curve([
    [...at(cy, angle - half, 0.9), 1],
    [...at(cy, angle, 1.17), 1],
    [...at(cy, angle + half, 0.9), 1],
  ]);
}

/** The foot of a board piece: enamel between two bronze rims, open in the middle. */
export function ring(page: Painting, enamel: string, cy: number, thorns: boolean): void {
  page.shadow(256, cy + 10, RX - 4, RY - 2, 0.55);
  const foot = ellipse(cy + 12, 0.99);
  page.form(foot, bronze({ tone: -0.24, line: 9, bulge: 0.2 }));
  if (thorns)
    for (let i = 0; i < 8; i++)
      page.form(thorn(cy, (i / 8) * Math.PI * 2 + Math.PI / 8), bronze({ line: 7, patina: 0.2, tone: 0.04 }));
  page.form(ellipse(cy, 1), bronze({ round: 12, bulge: 1, line: 8, patina: 0.3 }));
  page.form(ellipse(cy, 0.94), cloth(enamel, { round: 16, bulge: 0.6, speck: 0.12, wear: 0.4, streak: 0.1, tone: 0.1, line: 5 }));
  const steps = thorns ? 16 : 20;
  for (let i = 0; i < steps; i++) {
    const a = (i / steps) * Math.PI * 2;
    const hex = mix(C.bone, enamel, 0.25);
    const hook = thorns
      ? line(at(cy, a - 0.1, 0.82), at(cy, a, 0.9), at(cy, a + 0.1, 0.82))
      : line(at(cy, a, 0.8), at(cy, a, 0.89), at(cy, a + 0.17, 0.89), at(cy, a + 0.17, 0.84), at(cy, a + 0.09, 0.84));
    page.ink(hook, 5.5, { hex, head: 0.9, tail: 0.7 });
  }
  page.form(ellipse(cy, 0.765), bronze({ round: 8, line: 6, patina: 0.3 }));
  const opening = ellipse(cy, 0.71);
  page.cut(opening);
  page.g.fillStyle = '#1b171670';
  page.g.fill(path2d(opening));
  page.contour(opening, 7);
}

/** The hand that closes over a grip, wrapped in leather: it fits any sleeve and any skin, the dead included. */
export function fist(page: Painting, turn: 1 | -1): void {
  const glove = { line: 26, wear: 0.3 };
  page.g.translate(256, 256);
  page.g.scale(turn, 1);
  page.g.translate(-256, -256);
  const hand = curve('150,150 300,120 390,180 400,300 330,390 190,380 130,290');
  page.form(hand, { ...bronze(), ramp: cloth('#8a5c3a').ramp, gloss: 0, patina: 0, wear: 0.3, line: 26 });
  const fingers = line('176,176 166,240 170,300 190,350');
  for (const t of [0.02, 0.34, 0.66, 0.98]) {
    const { x, y } = along(fingers, t);
    page.form(
      curve([
        [x - 50, y - 24],
        [x + 60, y - 32],
        [x + 110, y - 10],
        [x + 104, y + 22],
        [x + 40, y + 28],
        [x - 48, y + 24],
      ]),
      {
        ...cloth(C.skin, { bulge: 0.9, rim: 0.2 }),
        line: glove.line * 0.7,
      },
    );
  }
}
