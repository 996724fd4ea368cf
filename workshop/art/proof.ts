/*
 * Paints the chosen pictures again and lays them out as cells on one PNG, each cell striped in
 * three ground colours. A picture with a sprite is drawn worn on a pawn at three sizes and alone
 * at two; another picture is drawn large with a row of smaller copies over its lower edge. The
 * painting loop runs through the whole list before the first cell is drawn.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { canvasWith, drawPawn, dressed, image } from './composite';
import { paintFile, workshop } from './files';
import type { PictureTable } from './pictures';

const GROUNDS = ['#74865a', '#7d6a4e', '#cfd3ce'];
const [WIDTH, HEIGHT, COLUMNS] = [512, 700, 3];

/** Paints the named pictures anew and shows each large, then at its sizes in play; what is worn also on a man. */
export async function proof(paths: string[], pictures: PictureTable): Promise<void> {
  for (const path of paths) paintFile(path, pictures[path]);
  // At least one path is needed: with none, columns is 0 and the row count becomes NaN.
  const columns = Math.min(COLUMNS, paths.length);
  const { canvas, g } = canvasWith(columns * WIDTH, Math.ceil(paths.length / columns) * HEIGHT);
  for (const [i, path] of paths.entries()) {
    const x = (i % columns) * WIDTH;
    const y = Math.floor(i / columns) * HEIGHT;
    GROUNDS.forEach((hex, k) => {
      g.fillStyle = hex;
      // The extra pixel hides the seam, as 512 / 3 is not whole; the next stripe or cell paints
      // over it.
      g.fillRect(x + (k * WIDTH) / 3, y, WIDTH / 3 + 1, HEIGHT);
    });
    const picture = await image(path);
    const draw = (left: number, top: number, side: number) => {
      // Fits the longer edge to side and centres the shorter: 400 by 200 at side 150 becomes 150
      // by 75, moved down 37.5.
      const scale = side / Math.max(picture.width, picture.height);
      const [w, h] = [picture.width * scale, picture.height * scale];
      g.drawImage(picture, left + (side - w) / 2, top + (side - h) / 2, w, h);
    };
    const layers = dressed([path], pictures);
    if (pictures[path].sprite) {
      g.save();
      g.beginPath();
      g.rect(x, y, WIDTH, HEIGHT);
      // Keeps large pawns from spilling into neighbouring cells; restore must lift the clip again.
      g.clip();
      await drawPawn(g, layers, x + 300, y + 300, 800);
      await drawPawn(g, layers, x + 80, y + 610, 256);
      await drawPawn(g, layers, x + 200, y + 610, 144);
      draw(x + 270, y + 540, 150);
      draw(x + 430, y + 600, 72);
      g.restore();
    } else {
      draw(x, y, WIDTH);
      // The reduce carries the left edge along: 16, 160, 248 and 312 from x, with the squares
      // standing on y + 660.
      [128, 72, 48, 24].reduce((left, side) => {
        draw(left, y + 660 - side, side);
        return left + side + 16;
      }, x + 16);
    }
  }
  mkdirSync(`${workshop}/tmp`, { recursive: true });
  writeFileSync(`${workshop}/tmp/proof.png`, canvas.toBuffer('image/png'));
  console.log('workshop/tmp/proof.png');
}
