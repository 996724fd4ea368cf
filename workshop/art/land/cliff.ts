import { NOISE, alpha, clamp, curve, lerp, mix, ramp, rampIndex, step, tex, type Painting } from '../kit';

/**
 * The face of an earth bank. It repeats from left to right and is stretched over drops of very different height, so everything in it
 * may be pulled tall: a turfy lip, courses of earth, roots and stones, a dark foot.
 */
export function earthBank(page: Painting): void {
  const { c, g, w, h } = page;
  const image = g.createImageData(c.width, c.height);
  const [earth, loam] = [ramp('#a58560'), ramp('#8d7253')];
  for (let y = 0; y < c.height; y++)
    for (let x = 0; x < c.width; x++) {
      const [u, v] = [x / 2, y / c.height];
      // the noise repeats every 512 units, as wide as the page
      const wave = tex(NOISE.soft, u, 40) * 0.06;
      const course = tex(NOISE.streak, u * 0.5, (v + wave) * 170);
      const clod = tex(NOISE.soft, u * 2, v * 420);
      const lip = step(0.13, 0.02, v + tex(NOISE.rough, u * 2, 9) * 0.05);
      const value = 0.53 + course * 0.07 + clod * 0.035 + lip * 0.13 - step(0.35, 1, v) * 0.13;
      const k = rampIndex(value);
      const share = clamp(0.5 + tex(NOISE.soft, u, v * 300 + 90));
      const i = (y * c.width + x) * 4;
      for (let channel = 0; channel < 3; channel++) image.data[i + channel] = lerp(earth[k + channel], loam[k + channel], share);
      image.data[i + 3] = 255;
    }
  g.putImageData(image, 0, 0);

  /** Painted twice where it crosses the seam. */
  const everywhere = (x: number, reach: number, paint: () => void): void => {
    for (const shift of [0, x < reach ? w : 0, x > w - reach ? -w : 0].filter((value, i, all) => all.indexOf(value) === i))
      page.within([0, 0], [shift, 0], 1, paint);
  };
  // gullies part the bank into buttresses, each with a lit shoulder
  for (let i = 0; i < 10; i++) {
    const x = (i + 0.2 + page.rnd() * 0.6) * (w / 10);
    const [top, wide, lean] = [h * (0.1 + page.rnd() * 0.2), 20 + page.rnd() * 22, (page.rnd() - 0.5) * 30];
    const gully = curve([
      [x, top, 1],
      [x + wide * 0.4, h * 0.5],
      [x + lean + wide, h + 8, 1],
      [x + lean - wide, h + 8, 1],
      [x - wide * 0.3, h * 0.5],
    ]);
    const shoulder = curve(
      [
        [x + 8, top - 6],
        [x + wide * 0.4 + 12, h * 0.46],
        [x + lean + wide + 14, h * 0.86],
      ],
      false,
    );
    everywhere(x, 110, () => {
      page.glaze(gully, 0, '#3b2a20', 0.32, 6);
      page.glaze(shoulder, 15, '#d8bd92', 0.24, 6);
    });
  }
  for (let i = 0; i < 11; i++) {
    const [x, y, size] = [page.rnd() * w, h * (0.3 + page.rnd() * 0.62), 13 + page.rnd() * 17];
    const tall = size * 2.3;
    const stone = curve([
      [x - size, y],
      [x - size * 0.5, y - tall * 0.7],
      [x + size * 0.6, y - tall * 0.6],
      [x + size, y + 2],
      [x, y + tall * 0.5],
    ]);
    const hex = mix('#a8957a', '#857a6a', page.rnd());
    everywhere(x, 50, () => {
      page.glaze(stone, 9, '#2e211a', 0.42, 5);
      page.glaze(stone, 0, hex, 0.95, 1.5);
      page.glaze(
        curve([
          [x - size * 0.8, y + 3],
          [x + size * 0.9, y + 4],
          [x, y + tall * 0.5],
        ]),
        0,
        '#3b2a20',
        0.5,
        4,
      );
    });
  }
  for (let i = 0; i < 8; i++) {
    const [x, long] = [page.rnd() * w, h * (0.16 + page.rnd() * 0.34)];
    const sway = (page.rnd() - 0.5) * 30;
    const root = curve(
      [
        [x, 0],
        [x + sway * 0.2, long * 0.5],
        [x + sway, long],
      ],
      false,
    );
    everywhere(x, 40, () => page.ink(root, 10, { hex: '#5f4732', alpha: 0.55, head: 0.8, tail: 0.05 }));
  }
  const foot = g.createLinearGradient(0, h * 0.6, 0, h);
  foot.addColorStop(0, alpha('#2b1f1a', 0));
  foot.addColorStop(1, alpha('#2b1f1a', 0.4));
  g.fillStyle = foot;
  g.fillRect(0, h * 0.6, w, h * 0.4);
}
