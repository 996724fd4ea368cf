/*
 * Draws one contact sheet for each folder of PNG files, with the pictures cropped to their visible
 * box and scaled into cells of 150 pixels. Folders of icons get strips below the grid that repeat
 * the same files at small sizes. The finished canvas is saved twice, as JPEG in sheets and as PNG
 * in tmp, under a name made from the folder.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { canvasWith, image, visibleBox } from './composite';
import { workshop } from './files';

const SIDE = 150;
const COLUMNS = 10;
/** Icons are seen small: a strip in each of these sizes shows whether they can be told apart. */
const PLAY_SIZES = [48, 30, 16];
const isIcon = (folder: string): boolean => /assets\/(ui|icons|items)/.test(folder);

/** One contact sheet for each folder, so that every picture is seen among others of its kind. */
export async function writeSheets(paths: string[]): Promise<void> {
  const shown = paths.filter((path) => path.endsWith('.png'));
  const folders = new Set(shown.map(dirname));
  for (const folder of ['sheets', 'tmp']) mkdirSync(`${workshop}/${folder}`, { recursive: true });
  for (const folder of folders) {
    const files = shown.filter((path) => dirname(path) === folder);
    const columns = Math.min(COLUMNS, files.length);
    const rows = Math.ceil(files.length / columns);
    // Ten columns are 1500 wide, so size 48 fits floor(1500 / 54) = 27 times. A single file still
    // gives 2, so the divisions by this count do not meet zero.
    const perStrip = (size: number) => Math.floor((columns * SIDE) / (size + 6));
    const strips = isIcon(folder) ? PLAY_SIZES : [];
    const stripHeight = (size: number) => Math.ceil(files.length / perStrip(size)) * (size + 6);
    // The strip loop below must move top by the same stripHeight, or the last strip would leave
    // the canvas.
    const height = strips.reduce((sum, size) => sum + stripHeight(size), rows * SIDE);
    const { canvas, g } = canvasWith(columns * SIDE, height, isIcon(folder) ? '#3c332b' : '#7d7a5c');
    for (const [i, file] of files.entries()) {
      const picture = await image(file);
      const { left, top, right, bottom } = visibleBox(picture);
      const [w, h] = [right - left, bottom - top];
      // Leaves 4 pixels free at the ends of the longer side. The 1 keeps the division finite for
      // an empty box, which the check on w then skips.
      const scale = (SIDE - 8) / Math.max(w, h, 1);
      const x = (i % columns) * SIDE + (SIDE - w * scale) / 2;
      const y = Math.floor(i / columns) * SIDE + (SIDE - h * scale) / 2;
      if (w > 0) g.drawImage(picture, left, top, w, h, x, y, w * scale, h * scale);
    }
    let top = rows * SIDE;
    for (const size of strips) {
      for (const [i, file] of files.entries()) {
        const x = (i % perStrip(size)) * (size + 6);
        const y = top + Math.floor(i / perStrip(size)) * (size + 6);
        g.drawImage(await image(file), x + 3, y + 3, size, size);
      }
      top += stripHeight(size);
    }
    // assets/ui/buttons becomes ui-buttons, so nested folders need no folders of their own in the
    // output.
    const name = folder.replace(/^assets\//, '').replaceAll('/', '-');
    writeFileSync(`${workshop}/sheets/${name}.jpg`, canvas.toBuffer('image/jpeg', 82));
    writeFileSync(`${workshop}/tmp/${name}.png`, canvas.toBuffer('image/png'));
    console.log(`workshop/sheets/${name}.jpg, workshop/tmp/${name}.png`);
  }
}
