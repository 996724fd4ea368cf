/*
 * Paints a sheet of silk that shows another picture as an ink drawing. The picture is first
 * painted on a page of its own and recoloured pixel by pixel, then cropped to what is visible,
 * fitted to the silk and turned. Rollers and seal come last, so they lie over the sheet.
 */
import { createCanvas, type Canvas } from '@napi-rs/canvas';
import { visibleBox } from '../composite';
import { C, Painting, band, cloth, curve, line, mix, oval, wood } from '../kit';
import { metals } from '../arms/metals';
import type { Paint } from '../pictures';
import { flat, type Part } from './stage';

/** A finished picture drawn anew with a fine brush: what is dark in it becomes ink, what is bright stays bare. */
function inkDrawing(name: string, paint: Paint): Canvas {
  const page = new Painting(name);
  paint(page);
  const { width, height } = page.c;
  const pixels = page.g.getImageData(0, 0, width, height);
  const { data } = pixels;
  for (let i = 0; i < data.length; i += 4) {
    const light = (data[i] * 0.3 + data[i + 1] * 0.59 + data[i + 2] * 0.11) / 255;
    // Alpha falls as light rises: below about 0.14 a pixel keeps its full alpha, at 0.5 it keeps
    // 0.39, and from about 0.64 the floor of 0.16 holds. Multiplying leaves empty pixels empty.
    data[i + 3] *= Math.min(1, Math.max(0.16, 1.24 - light * 1.7));
    data[i] = 42;
    data[i + 1] = 34;
    data[i + 2] = 44;
  }
  const canvas = createCanvas(width, height);
  canvas.getContext('2d').putImageData(pixels, 0, 0);
  return canvas;
}

/** A sheet of silk with the drawing of a thing on it; rollers and seal tell how rare it is. */
export const blueprint =
  (name: string, drawn: Paint, rank: string, turn = 0): Part =>
  (page) => {
    const sheet = curve('-150,-170! 0,-164 150,-170! 156,0 150,170! 0,176 -150,170! -144,0');
    page.form(sheet, cloth(mix(C.silk, C.bone, 0.3), { line: 15, streak: 0.14 }));
    page.inside(sheet, () => {
      for (const x of [-128, 130]) page.ink(line([x, -180], [x, 180]), 12, { hex: rank, alpha: 0.9, head: 1, tail: 1 });
      const drawing = inkDrawing(name, drawn);
      const { left, top, right, bottom } = visibleBox(drawing);
      const [w, h] = [right - left, bottom - top];
      // Height and width of the box after the turn, so the fit into 300 by 236 holds at any angle.
      // A picture 200 wide and 400 high gets min(0.75, 1.18) = 0.75 unturned, and 236 / 400 = 0.59
      // at a quarter turn.
      const reach = Math.abs(Math.cos(turn)) * h + Math.abs(Math.sin(turn)) * w;
      const across = Math.abs(Math.sin(turn)) * h + Math.abs(Math.cos(turn)) * w;
      const scale = Math.min(300 / reach, 236 / across);
      page.g.rotate(turn);
      page.g.drawImage(drawing, left, top, w, h, (-w * scale) / 2, (-h * scale) / 2, w * scale, h * scale);
    });
    for (const y of [-176, 176]) {
      page.form(band(line([-186, y], [186, y]), 50), wood(mix(rank, C.wood, 0.35), { line: 14 }));
      for (const x of [-190, 190]) page.form(oval(x, y, 20, 31), metals.gold.body({ line: 12 }));
    }
    page.form(oval(96, 116, 34, 32), flat(C.cinnabar, { line: 10, bulge: 0.4 }));
  };
