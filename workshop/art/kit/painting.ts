/*
 * Paints pictures by layering lit forms, ink strokes, hair, fur and plates on one canvas with FINE
 * pixels for each unit, then shrinks the result. A form is lit on a small canvas of its own by
 * lightForm, coloured pixel by pixel and drawn onto the page under the present transform. Later
 * paint covers earlier paint, so the order of calls is the order of layers. Random numbers come
 * from one sequence seeded by the name: adding, dropping or moving a call that draws from it
 * changes the accidents of what follows.
 */
import { createCanvas, type Canvas, type SKRSContext2D } from '@napi-rs/canvas';
import { contourStrokes, strokePath, type Brush } from './brush';
import { C, alpha, hairRamp, ramp, rampHex, rampIndex, type Ramp } from './colour';
import { FINE, lightForm } from './light';
import type { Mat } from './materials';
import { NOISE, tex } from './noise';
import { clamp, lerp, rng, step } from './numbers';
import { along, boxOf, curve, line, path2d, type Box, type Pt, type Shape } from './shapes';

interface InkOptions extends Brush {
  hex?: string;
  alpha?: number;
}
/**
 * lo and hi are places on the colour ramp, shine is the lit stretch between root and tip, and
 * ragged is the largest share a strand may lose at its tip.
 */
interface LockOptions {
  lo?: number;
  hi?: number;
  wave?: number;
  edge?: number;
  shine?: [number, number];
  ragged?: number;
}
interface FurOptions {
  n?: number;
  len?: number;
  width?: number;
  edge?: number;
  curl?: number;
  vary?: number;
}
/**
 * wrap goes from 0 for even columns to 1 for columns spaced as on a cylinder; lap is a share of a
 * row's height.
 */
interface PlateOptions {
  lace?: string;
  wrap?: number;
  lap?: number;
  corner?: number;
}

/** A page and the brushes for it. Everything chainable; the name seeds every accident of the brush. */
export class Painting {
  readonly c: Canvas;
  readonly g: SKRSContext2D;
  readonly rnd: () => number;

  constructor(
    readonly name: string,
    readonly w = 512,
    readonly h = 512,
  ) {
    this.c = createCanvas(w * FINE, h * FINE);
    this.g = this.c.getContext('2d');
    this.g.scale(FINE, FINE);
    this.rnd = rng(name);
  }

  /** Paint in other measures from here on: the point `from` comes to `to`, everything `scale` times as large. */
  measure(from: Pt, to: Pt, scale: number): this {
    // Moving 10 to 100 at scale 3 shifts by 100 - 30 = 70, and 70 + 10 * 3 lands on 100. Repeated
    // calls add up until an enclosing within or inside restores the state.
    this.g.translate(to[0] - from[0] * scale, to[1] - from[1] * scale);
    this.g.scale(scale, scale);
    return this;
  }

  /** Everything painted from here on leans by this angle about the point (0, 0) of the present measures. */
  turn(angle: number): this {
    this.g.rotate(angle);
    return this;
  }

  /** Other measures for one part only. */
  within(from: Pt, to: Pt, scale: number, paint: () => void): this {
    this.g.save();
    this.measure(from, to, scale);
    paint();
    this.g.restore();
    return this;
  }

  /** Everything painted in `paint` stays inside the shape. */
  inside(shape: Shape, paint: () => void): this {
    this.g.save();
    this.g.clip(path2d(shape));
    paint();
    this.g.restore();
    return this;
  }

  /** What the page shows, in the present measures. */
  private seen(): Box {
    const { a, b, c, d, e, f } = this.g.getTransform();
    const area = a * d - b * c;
    // The inverse of the transform, taken at all four corners because a turned page needs a larger
    // box. The scale must not be 0, since area divides here.
    const seen = (x: number, y: number) => [(d * (x - e) - c * (y - f)) / area, (a * (y - f) - b * (x - e)) / area];
    const { width, height } = this.c;
    return boxOf([seen(0, 0), seen(width, 0), seen(0, height), seen(width, height)]);
  }

  /**
   * Takes one number from the shared sequence for each stroke, so two strokes along the same
   * points still differ.
   */
  private stroke(points: Pt[], width: number, brush?: Brush) {
    return strokePath(points, width, this.rnd() * 500, brush);
  }

  /** One form: wash, two-step shade, grain, wear, patina, contour. */
  form(shape: Shape, m: Mat): this {
    // A form far outside the page leaves early: no paint, no contour, and no random numbers taken.
    const lit = lightForm(shape, m, this.seen());
    if (!lit) return this;
    const { w, h, left, top, mask, light, rim, canvas, context } = lit;
    const image = context.createImageData(w, h);
    const out = image.data;
    const { gloss = 0, ragged = 1, wear = 0, patina = 0, streak = 0, speck = 0, tone = 0 } = m;
    const patinaRamp = patina ? ramp(m.patinaHex ?? C.malachite) : m.ramp;
    // Without a given direction the grain runs at 0.65 to 1.15 radians. A material that sets dir
    // draws one random number fewer.
    const dir = m.dir ?? 0.9 + (this.rnd() - 0.5) * 0.5;
    const [cos, sin] = [Math.cos(dir), Math.sin(dir)];
    const [shiftX, shiftY] = [this.rnd() * 400, this.rnd() * 400];
    for (let y = 0; y < h; y++)
      for (let x = 0; x < w; x++) {
        const i = y * w + x;
        if (!mask[i]) continue;
        // The random shift gives each form its own part of the noise tables; otherwise forms in
        // the same place would share their grain.
        const px = left + x / FINE + shiftX;
        const py = top + y / FINE + shiftY;
        const soft = tex(NOISE.soft, px * 1.6, py * 1.6);
        const rough = tex(NOISE.rough, px * 1.3, py * 1.3);
        // Turning the coordinates lays the streaks along dir, and the soft noise added across them
        // makes them wander.
        const grain = tex(NOISE.streak, (px * cos + py * sin) * 0.9, (-px * sin + py * cos) * 1.5 + soft * 9);
        // Noise is added to the light before the thresholds below, so it frays the border between
        // light and shade; ragged 0 leaves only the streaks to do so.
        const t = light[i] + ragged * (soft * 0.05 + rough * 0.03) + grain * streak * 0.22;
        // 0 where the blurred mask is full, rising to 1 where it has dropped to a half or less.
        const edge = clamp((1 - rim[i]) * 2);
        let value = 0.5 + tone + t * 0.2 + soft * 0.03;
        // With no noise, t = -0.2 gives 0.5 - 0.04 - 0.15 = 0.31, t = 0 stays at 0.5, and t = 0.2
        // gives 0.5 + 0.04 + 0.11 = 0.65. The second, deeper shade starts at t = -0.38.
        value -= 0.15 * step(0.1, 0.19, -t) + 0.09 * step(0.38, 0.5, -t);
        value += 0.11 * step(0.12, 0.2, t);
        // Adds a bright light from t = 0.25, darkens the first shade slightly, and lifts the
        // deepest shade again from t = -0.6 as reflected light.
        if (gloss) value += gloss * (0.2 * step(0.25, 0.32, t) - 0.05 * step(0.02, 0.1, -t) + 0.13 * step(0.6, 0.74, -t));
        value -= (m.rim ?? 0) * edge * (0.8 + soft * 0.7);
        value += tex(NOISE.speck, px * 1.1, py * 1.1) * speck * 0.34 + grain * streak * 0.22;
        if (wear) {
          // Edges that face the light scuff first; peaks of the streak noise add scratches inside
          // the form. The sum is capped at 1, so wear 0.5 brightens by at most 0.1.
          const scuffs =
            step(0.5, 0.72, edge * (0.9 + light[i] * 0.6) + rough * 0.42) + 0.8 * step(0.82, 1, grain + rough * 0.35);
          value += wear * 0.2 * Math.min(1, scuffs);
        }
        const k = rampIndex(value);
        // Patina gathers in shade and near edges, because t counts against it and edge for it. The
        // factor 0.85 lets some of the base colour through even at full patina.
        const green = patina * step(0.1, 0.5, soft * 0.7 + rough * 0.55 - t * 0.6 + edge * 0.25 - 0.12) * 0.85;
        const old = green > 0 ? rampIndex(value + 0.04) : 0;
        for (let c = 0; c < 3; c++) out[i * 4 + c] = green > 0 ? lerp(m.ramp[k + c], patinaRamp[old + c], green) : m.ramp[k + c];
        out[i * 4 + 3] = mask[i] * 255 * (m.alpha ?? 1);
      }
    // Replaces the plain silhouette that lightForm left on this canvas. putImageData ignores the
    // transform, so the pixels land one to one; drawImage then brings them into units.
    context.putImageData(image, 0, 0);
    this.g.drawImage(canvas, left, top, w / FINE, h / FINE);
    // The contour comes last, over the edge of the wash; a line of 0 or none leaves it out.
    return m.line ? this.contour(shape, m.line, m.ink) : this;
  }

  /** Lights what is already painted inside a shape as one large body, so that plates, straps and trim belong together. */
  mould(shape: Shape, strength = 1, m: Partial<Mat> = {}): this {
    // lightForm reads only bulge, round and relief, so the ramp is here just to complete the type.
    const lit = lightForm(shape, { ramp: ramp(C.ash), bulge: 1, ...m }, this.seen());
    if (!lit) return this;
    const { w, h, left, top, mask, light, canvas, context } = lit;
    const image = context.createImageData(w, h);
    for (let i = 0; i < w * h; i++) {
      if (!mask[i]) continue;
      const t = light[i] + tex(NOISE.soft, (left + (i % w) / FINE) * 2, (top + ((i / w) | 0) / FINE) * 2) * 0.06;
      const dark = 0.3 * clamp(-t * 1.2) + 0.24 * step(0.12, 0.24, -t) + 0.16 * step(0.42, 0.56, -t);
      const bright = 0.16 * clamp(t * 2) + 0.1 * step(0.14, 0.24, t);
      // Only the stronger of shade and light is laid on, as a tint with that opacity: t = -0.6
      // gives dark 0.216 + 0.24 + 0.16 = 0.616.
      const [r, g, b, a] = dark > bright ? [30, 20, 34, dark] : [255, 238, 200, bright];
      image.data.set([r, g, b, mask[i] * 255 * clamp(a * strength)], i * 4);
    }
    context.putImageData(image, 0, 0);
    this.g.save();
    // Tints only where there is paint already and leaves the bare page bare, even inside the
    // shape.
    this.g.globalCompositeOperation = 'source-atop';
    this.g.drawImage(canvas, left, top, w / FINE, h / FINE);
    this.g.restore();
    return this;
  }

  /** One brush stroke. */
  ink(shape: Shape, width: number, o: InkOptions = {}): this {
    this.g.fillStyle = alpha(o.hex ?? C.ink, o.alpha ?? 0.94);
    this.g.fill(this.stroke(shape.p, width, o));
    return this;
  }

  /** An ink line with a thinner coloured one on it: how ornament is drawn. */
  inlay(shape: Shape, width: number, hex: string, brush: Brush = { head: 0.5, tail: 0.4 }): this {
    // At width 10 the coloured line is 5.4 wide, which leaves about 2.3 of ink showing on each
    // side.
    return this.ink(shape, width, brush).ink(shape, width * 0.54, { ...brush, hex, alpha: 1 });
  }

  contour(shape: Shape, width: number, hex = C.ink): this {
    this.g.fillStyle = alpha(hex, 0.95);
    for (const { points, brush } of contourStrokes(shape)) this.g.fill(this.stroke(points, width, brush));
    return this;
  }

  /** A soft dark or light stroke over what is already painted; width 0 fills the shape. */
  glaze(shape: Shape, width: number, hex: string, a: number, blur = width / 2): this {
    const g = this.g;
    g.save();
    g.globalCompositeOperation = 'source-atop';
    // The filter counts in canvas pixels and ignores the transform, so scale() keeps the softness
    // in proportion when the measures change.
    g.filter = `blur(${(blur * this.scale()) / 2}px)`;
    g.fillStyle = alpha(hex, a);
    // Filling needs a closed shape. With width 0 the default blur is 0 too, so a soft fill must be
    // given its own blur.
    g.fill(shape.closed && !width ? path2d(shape) : this.stroke(shape.p, width, { head: 0.5, tail: 0.4 }));
    g.restore();
    return this;
  }

  /** A soft shadow on the ground, under everything painted later. */
  shadow(x: number, y: number, rx: number, ry: number, a = 0.5): this {
    const g = this.g;
    g.save();
    // At the initial measures ry 40 blurs by 12 pixels, while ry 10 is held at the lower limit of
    // 4.
    g.filter = `blur(${Math.max(4, ry * 0.3) * (this.scale() / FINE)}px)`;
    g.fillStyle = alpha('#17141c', a);
    g.beginPath();
    // A sweep of 7 is more than a full turn of about 6.28, so the ellipse closes.
    g.ellipse(x, y + ry * 0.1, rx, ry, 0, 0, 7);
    g.fill();
    g.restore();
    return this;
  }

  /** Takes paint away inside the shape. */
  cut(shape: Shape): this {
    this.g.save();
    this.g.globalCompositeOperation = 'destination-out';
    this.g.fillStyle = '#000';
    this.g.fill(path2d(shape));
    this.g.restore();
    return this;
  }

  /** Pixels for each unit in the present measures. */
  private scale(): number {
    const { a, b } = this.g.getTransform();
    // The length of one transformed unit along x. It holds under a turn, and speaks for y as well
    // because measure scales both alike.
    return Math.hypot(a, b);
  }

  /** Polished metal: bright slanted bands across a blade, each given as its place along the axis and its width. */
  glint(shape: Shape, axis: Shape, bands: [number, number][], a = 0.5, hex = '#fff0c8'): this {
    return this.inside(shape, () => {
      for (const [t, width] of bands) {
        const { x, y, dir } = along(axis, t);
        // Each band crosses the axis at about 60 degrees and reaches 90 units to either side; the
        // clip trims what lies beyond the shape.
        const [dx, dy] = [Math.cos(dir + 1.05) * 90, Math.sin(dir + 1.05) * 90];
        this.ink(line([x - dx, y - dy], [x + dx, y + dy]), width, { head: 1, tail: 1, rough: 0.5, hex, alpha: a });
      }
    });
  }

  /** One hair: a tapered stroke without raggedness. */
  strand(shape: Shape, width: number, hex: string, a = 1): this {
    return this.ink(shape, width, { hex, alpha: a, head: 0.5, tail: 0.02, rough: 0 });
  }

  /** Hair of any kind: n strands flowing between guide curves (root to tip), edged in ink, with a lit band across them. */
  lock(guides: Shape[], n: number, width: number, colours: Ramp | string, o: LockOptions = {}): this {
    const r = typeof colours === 'string' ? hairRamp(colours) : colours;
    const { lo = 0.2, hi = 0.55, wave = 2, edge = 4, ragged = 0.22, shine } = o;
    const flow = (t: number, from: number, to: number) => {
      // Stopping just below 1 keeps guides[k + 1] in the list, so at least two guides are needed.
      // With three guides, t = 0.75 gives f = 1.5: halfway between the second and the third.
      const f = clamp(t, 0, 0.9999) * (guides.length - 1);
      const k = f | 0;
      const off = this.rnd() * 9;
      const points = Array.from({ length: 13 }, (_, j) => {
        const u = lerp(from, to, j / 12);
        const [a, b] = [along(guides[k], u), along(guides[k + 1], u)];
        // The sway grows with u, so strands stay put at the root and swing most at the tip.
        const sway = wave * Math.sin(u * 6 + off) * u;
        return [lerp(a.x, b.x, f - k) + sway, lerp(a.y, b.y, f - k) + sway * 0.5];
      });
      return curve(points, false).p;
    };
    const fill = (points: Pt[], w: number, hex: string, brush: Brush) => {
      this.g.fillStyle = hex;
      this.g.fill(this.stroke(points, w, brush));
    };
    // One strand falls in each nth of the width, which spreads them without large gaps. All are
    // built before painting, because the ink of every strand must lie below the colour of every
    // strand.
    const strands = Array.from({ length: n }, (_, i) => {
      const t = (i + this.rnd()) / n;
      const p = flow(t, this.rnd() * 0.12, 1 - this.rnd() * ragged);
      return { t, p, w: width * (0.7 + this.rnd() * 0.7), value: this.rnd() };
    });
    const brush = { head: 0.6, tail: 0.05, rough: 0 };
    if (edge) for (const s of strands) fill(s.p, s.w + 2 * edge, C.ink, { ...brush, tail: 0.2 });
    // Strands with a higher value are painted later and end on top. Their colour also depends on
    // t, which lowers it towards the last guide.
    strands.sort((a, b) => a.value - b.value);
    for (const s of strands) fill(s.p, s.w, rampHex(r, lerp(lo, hi, s.value * 0.7 + 0.3 * (1 - s.t))), brush);
    if (!shine) return this;
    for (let i = 0; i < n * 0.5; i++) {
      // Lit strands keep to the first three quarters of the width, so the side near the last guide
      // stays darker.
      const t = this.rnd() * 0.75;
      const hex = alpha(rampHex(r, hi + 0.12 + this.rnd() * 0.14), 0.75);
      const lit = flow(t, shine[0] + this.rnd() * 0.12, shine[1] - this.rnd() * 0.12);
      fill(lit, width * 0.5, hex, { head: 0.05, tail: 0.05, rough: 0 });
    }
    return this;
  }

  /** A furred, needled or thatched form: its wash, then short strands in its own colours along `flow`, ragged at the edge. */
  fur(shape: Shape, m: Mat, flow: (x: number, y: number) => number, o: FurOptions = {}): this {
    const { n = 900, len = 26, width = 6, edge = 4, curl = 0.3, vary = 0.5 } = o;
    const strand = (x: number, y: number, length: number) => {
      const a = flow(x, y) + (this.rnd() - 0.5) * 0.5;
      const b = a + (this.rnd() - 0.5) * 2 * curl;
      // A hair starts 0.35 of its length behind the given point and ends 0.65 beyond it, bending
      // towards b only in its outer part.
      const at = (dir: number, share: number) => [x + Math.cos(dir) * length * share, y + Math.sin(dir) * length * share];
      return curve([at(a, -0.35), at(a, 0.2), at(b, 0.65)], false).p;
    };
    const brush = { head: 0.5, tail: 0.03, rough: 0 };
    const fringe: Pt[][] = [];
    for (let i = 0; i < shape.p.length; i += Math.max(1, Math.round(width / 3.2)))
      fringe.push(strand(shape.p[i][0], shape.p[i][1], len * (0.7 + this.rnd() * 0.5)));
    if (edge) {
      this.contour(shape, edge * 2.4);
      this.g.fillStyle = C.ink;
      for (const s of fringe) this.g.fill(this.stroke(s, width + edge * 2, { ...brush, tail: 0.25 }));
    }
    this.form(shape, { ...m, line: 0 });

    // Copied after the wash and before the hairs, so that hairs take their colour from the wash
    // and not from one another.
    const pixels = this.g.getImageData(0, 0, this.c.width, this.c.height).data;
    const outline = path2d(shape);
    const box = boxOf(shape.p);
    const coat: Pt[][] = [];
    // Random points in the box are kept if they hit the shape. The limit of six tries for each
    // hair ends the search for thin shapes, which may get fewer than n.
    for (let tries = 0; coat.length < n && tries < n * 6; tries++) {
      const x = lerp(box.left, box.right, this.rnd());
      const y = lerp(box.top, box.bottom, this.rnd());
      this.g.save();
      // isPointInPath transforms the path but not the point; with the transform reset, both are in
      // the shape's units.
      this.g.resetTransform();
      const hit = this.g.isPointInPath(outline, x, y);
      this.g.restore();
      if (hit) coat.push(strand(x, y, len * (0.6 + this.rnd() * 0.6)));
    }
    const centre = shape.p.reduce((sum, [x, y]) => [sum[0] + x / shape.p.length, sum[1] + y / shape.p.length], [0, 0]);
    const place = this.g.getTransform();
    for (const [k, s] of [...fringe, ...coat].entries()) {
      // Fringe hairs start near the outline, so their colour is read 5 percent closer to the
      // centre, where the wash is more likely to be found.
      const inwards = k < fringe.length ? 0.05 : 0;
      const x = lerp(s[0][0], centre[0], inwards);
      const y = lerp(s[0][1], centre[1], inwards);
      const row = Math.round(place.b * x + place.d * y + place.f);
      const column = Math.round(place.a * x + place.c * y + place.e);
      const i = (row * this.c.width + column) * 4;
      const f = 1 + (this.rnd() - 0.5) * vary;
      const isInk = pixels[i] + pixels[i + 1] + pixels[i + 2] < 130;
      // Skips hairs that would pick up ink or thin paint. The negated test also catches rows off
      // the page, where the pixel is undefined and every comparison is false.
      if (isInk || !(pixels[i + 3] > 200)) continue;
      this.g.fillStyle = `rgb(${[0, 1, 2].map((c) => clamp(pixels[i + c] * f, 0, 255) | 0).join(',')})`;
      this.g.fill(this.stroke(s, width * (0.7 + this.rnd() * 0.6), brush));
    }
    return this;
  }

  /** Rows of laced plates between an upper and a lower edge; upper rows overlap the lower ones. */
  lamellar(top: Shape, bottom: Shape, rows: number, cols: number, m: Mat, o: PlateOptions = {}): this {
    const { wrap = 0.8, lap = 0.3, corner = 0.3, lace } = o;
    // Narrows the columns towards both sides as on a round body: with wrap 0.8, u = 0.25 moves to
    // about 0.167, while 0, 0.5 and 1 stay.
    const round = (u: number) => lerp(u, 0.5 - Math.cos(u * Math.PI) / 2, wrap);
    const at = (u: number, v: number): Pt => {
      const [a, b] = [along(top, u), along(bottom, u)];
      return [lerp(a.x, b.x, v), lerp(a.y, b.y, v)];
    };
    // The middle plates are painted last, so their contours lie over those of their neighbours.
    // Five columns go in the order 0, 1, 4, 2, 3.
    const outsideIn = Array.from({ length: cols }, (_, i) => i).sort((a, b) => Math.abs(b - cols / 2) - Math.abs(a - cols / 2));
    for (let r = rows - 1; r >= 0; r--) {
      const v0 = r / rows;
      // The lap carries each plate below its row; with 5 rows and lap 0.3 the lowest ends at 1.06,
      // a little past the bottom edge.
      const v1 = (r + 1 + lap) / rows;
      for (const i of outsideIn) {
        const u0 = round(i / cols);
        const u1 = round((i + 1) / cols);
        const e = (u1 - u0) * corner;
        const f = (v1 - v0) * corner * 0.6;
        const j = ((this.rnd() - 0.5) * 0.06) / rows;
        // The two upper corners are marked sharp; the four unmarked points below let the curve
        // round the lower ones.
        const plate = curve([
          [...at(u0, v0), 1],
          [...at(u1, v0), 1],
          at(u1, v1 - f + j),
          at(u1 - e, v1 + j),
          at(u0 + e, v1 + j),
          at(u0, v1 - f + j),
        ]);
        this.form(plate, { ...m, tone: (m.tone ?? 0) + (this.rnd() - 0.5) * 0.09 });
        // Two laces at about a third and two thirds of the plate, each a coloured stroke on a
        // wider ink one.
        for (const k of lace ? [0.32, 0.68] : []) {
          const u = lerp(u0, u1, k);
          this.ink(line(at(u, lerp(v0, v1, 0.16)), at(u, lerp(v0, v1, 0.42))), 6.5, { head: 0.9, tail: 0.9 });
          this.ink(line(at(u, lerp(v0, v1, 0.17)), at(u, lerp(v0, v1, 0.41))), 4, { hex: lace, head: 0.9, tail: 0.8, alpha: 1 });
        }
      }
    }
    return this;
  }

  /** The finished picture in pixels. */
  picture(width: number, height: number): Canvas {
    // The page itself is never resized, so painting can go on afterwards. For a width of 200, 1024
    // is halved once to 512, and the last step does the rest.
    let from = this.c;
    // halving first: a single large step of the scaler would skip pixels
    while (from.width >= width * 4) from = scaled(from, from.width >> 1, from.height >> 1);
    return scaled(from, width, height);
  }
}

function scaled(source: Canvas, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const g = canvas.getContext('2d');
  g.imageSmoothingEnabled = true;
  g.imageSmoothingQuality = 'high';
  g.drawImage(source, 0, 0, width, height);
  return canvas;
}
