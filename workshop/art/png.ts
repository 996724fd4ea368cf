/*
 * Turns RGBA pixels into an indexed PNG. Similar pixels are gathered into heaps, the heaps are
 * split into at most 255 colours, and the dither maps the picture onto those. Index 0 is kept for
 * full transparency, so a palette position is one less than the index in the file; the palette
 * chunks and the dither have to agree on this.
 */
import { crc32, deflateSync } from 'node:zlib';

/*
 * Writes PNG files with a palette of 256 colours, about a quarter of the size of a full one. The palette is found by
 * splitting the picture's colours where they differ most and settling the result; a light dither hides the steps.
 */

const COLOURS = 256;
/**
 * Keyword, zero byte and text, as a PNG text chunk wants them. The same string is searched for
 * later, so changing it would leave files already written unrecognised.
 */
const STAND_IN = 'Comment\0stand-in';

type Colour = [red: number, green: number, blue: number, alpha: number];
/** Pixels of nearly one colour: their mean and their number. */
interface Heap {
  colour: Colour;
  count: number;
}

/**
 * Keeps 4 bits of alpha and 6 of each colour, in separate bit ranges so that keys cannot clash.
 * Reds from 200 to 203 share a bucket, 204 starts the next.
 */
const bucketOf = (r: number, g: number, b: number, a: number): number =>
  ((a >> 4) << 18) | ((r >> 2) << 12) | ((g >> 2) << 6) | (b >> 2);

function gather(pixels: Uint8ClampedArray): Heap[] {
  const sums = new Map<number, number[]>();
  for (let i = 0; i < pixels.length; i += 4) {
    const a = pixels[i + 3];
    if (a === 0) continue;
    const bucket = bucketOf(pixels[i], pixels[i + 1], pixels[i + 2], a);
    let sum = sums.get(bucket);
    if (!sum) sums.set(bucket, (sum = [0, 0, 0, 0, 0]));
    for (let c = 0; c < 4; c++) sum[c] += pixels[i + c];
    sum[4]++;
  }
  return [...sums.values()].map(([r, g, b, a, n]) => ({ colour: [r / n, g / n, b / n, a / n], count: n }));
}

/** How much a difference in each channel is seen. */
const weights = [0.6, 1, 0.45, 0.8];
/** Rare colours count more than by their number: an eye is small, but it is what one looks at. */
const weightOf = ({ colour, count }: Heap): number => Math.sqrt(count) * (0.2 + colour[3] / 255);

/**
 * Needs at least one heap, or the division by the total gives NaN. The spread is a sum, not an
 * average, so a box with many heaps tends to be split earlier.
 */
function meanAndSpread(heaps: Heap[]): { mean: Colour; axis: number; spread: number } {
  const mean: Colour = [0, 0, 0, 0];
  let total = 0;
  for (const heap of heaps) {
    const w = weightOf(heap);
    total += w;
    for (let c = 0; c < 4; c++) mean[c] += heap.colour[c] * w;
  }
  for (let c = 0; c < 4; c++) mean[c] /= total;
  const spreads = weights.map((weight, c) =>
    heaps.reduce((sum, heap) => sum + weightOf(heap) * ((heap.colour[c] - mean[c]) * weight) ** 2, 0),
  );
  const spread = Math.max(...spreads);
  return { mean, axis: spreads.indexOf(spread), spread };
}

const distance = (a: Colour, r: number, g: number, b: number, alpha: number): number =>
  (weights[0] * (a[0] - r)) ** 2 +
  (weights[1] * (a[1] - g)) ** 2 +
  (weights[2] * (a[2] - b)) ** 2 +
  (weights[3] * (a[3] - alpha)) ** 2;

function nearest(palette: Colour[], r: number, g: number, b: number, a: number): number {
  let best = 0;
  let least = Infinity;
  for (let i = 0; i < palette.length; i++) {
    const d = distance(palette[i], r, g, b, a);
    if (d < least) [best, least] = [i, d];
  }
  return best;
}

function findPalette(heaps: Heap[]): Colour[] {
  if (heaps.length === 0) return [];
  let boxes = [{ heaps, ...meanAndSpread(heaps) }];
  // One of the 256 places belongs to transparency. A picture with fewer heaps stops earlier, when
  // even the widest box has no spread left.
  while (boxes.length < COLOURS - 1) {
    const widest = boxes.reduce((a, b) => (b.spread > a.spread ? b : a));
    const { axis, mean } = widest;
    const low = widest.heaps.filter((heap) => heap.colour[axis] <= mean[axis]);
    const high = widest.heaps.filter((heap) => heap.colour[axis] > mean[axis]);
    if (widest.spread === 0 || high.length === 0) break;
    boxes = boxes.filter((box) => box !== widest).concat([low, high].map((part) => ({ heaps: part, ...meanAndSpread(part) })));
  }
  let palette = boxes.map((box) => box.mean);
  // Three rounds of settling: heaps go to their nearest colour, and each colour moves to the mean
  // of its heaps. One that attracts none stays where it is, which avoids a mean of nothing.
  for (let round = 0; round < 3; round++) {
    const groups: Heap[][] = palette.map(() => []);
    for (const heap of heaps) groups[nearest(palette, ...heap.colour)].push(heap);
    palette = palette.map((colour, i) => (groups[i].length ? meanAndSpread(groups[i]).mean : colour));
  }
  return palette.map((colour) => colour.map(Math.round) as Colour);
}

/**
 * The length counts the data alone, while the checksum also covers the type. An empty chunk
 * therefore takes 12 bytes and states a length of 0.
 */
function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const out = Buffer.alloc(body.length + 8);
  out.writeUInt32BE(data.length, 0);
  body.copy(out, 4);
  out.writeUInt32BE(crc32(body), body.length + 4);
  return out;
}

/** Indexes into the palette, row by row; the rounding error of each pixel is handed on to its neighbours. */
function dither(pixels: Uint8ClampedArray, width: number, height: number, palette: Colour[], strength: number): Buffer {
  // One extra byte leads each row: the PNG filter type, left at 0 for no filter.
  const rows = Buffer.alloc((width + 1) * height);
  const known = new Map<number, number>();
  // A spare pixel at both ends lets errors spill past the edges without a check.
  let error = new Float32Array((width + 2) * 3);
  for (let y = 0; y < height; y++) {
    const next = new Float32Array((width + 2) * 3);
    for (let x = 0; x < width; x++) {
      const i = (y * width + x) * 4;
      const a = pixels[i + 3];
      if (a === 0) continue; // index 0 is the transparent one
      const e = (x + 1) * 3;
      const channel = (c: number) => Math.min(255, Math.max(0, Math.round(pixels[i + c] + error[e + c] * strength)));
      const [r, g, b] = [channel(0), channel(1), channel(2)];
      const key = (a << 24) | (r << 16) | (g << 8) | b;
      let index = known.get(key);
      if (index === undefined) known.set(key, (index = nearest(palette, r, g, b, a)));
      rows[y * (width + 1) + 1 + x] = index + 1;
      // Floyd–Steinberg shares: an error of 16 gives 7 to the right, and 3, 5 and 1 to the row
      // below. It is measured from the clamped value, so what lies outside 0 to 255 is not carried
      // on. Alpha is not dithered.
      [r, g, b].forEach((value, c) => {
        const off = value - palette[index][c];
        error[e + 3 + c] += (off * 7) / 16;
        next[e - 3 + c] += (off * 3) / 16;
        next[e + c] += (off * 5) / 16;
        next[e + 3 + c] += off / 16;
      });
    }
    error = next;
  }
  return rows;
}

export function encodePng(pixels: Uint8ClampedArray, width: number, height: number, standIn = false): Buffer {
  // Works on a copy, so the caller's pixels stay as they are while alpha below 6 is cleared to 0.
  const clean = pixels.slice();
  for (let i = 3; i < clean.length; i += 4) if (clean[i] < 6) clean[i] = 0;
  const palette = findPalette(gather(clean));
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 3, 0, 0, 0], 8); // 8 bits, palette
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    ...(standIn ? [chunk('tEXt', Buffer.from(STAND_IN, 'latin1'))] : []),
    chunk('PLTE', Buffer.from([0, 0, 0, ...palette.flatMap(([r, g, b]) => [r, g, b])])),
    chunk('tRNS', Buffer.from([0, ...palette.map(([, , , a]) => a)])),
    chunk('IDAT', deflateSync(dither(clean, width, height, palette, 0.7), { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

/** Whether a file was written as a stand-in. */
export const isStandIn = (file: Buffer): boolean => file.subarray(0, 100).includes(STAND_IN);
