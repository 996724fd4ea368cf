import { existsSync, mkdirSync, readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { Painting } from './kit';
import type { Picture, PictureTable } from './pictures';
import { encodePng, isStandIn } from './png';
import { patch } from './standIns';

const root = new URL('../../', import.meta.url).pathname;
export const tableFolder = `${root}csv`;
export const workshop = `${root}workshop`;
export const publicFile = (path: string): string => `${root}public/${path}`;

/** A page for a file of this size: 512 units on its long side; above 1024 px, one unit for every 2 px. */
function pageFor(path: string, [width, height]: readonly [number, number]): Painting {
  const long = Math.max(width, height);
  const unit = long > 1024 ? 2 : long / 512;
  return new Painting(path, Math.round(width / unit), Math.round(height / unit));
}

export function paintPage(path: string, picture: Picture): Painting {
  const page = pageFor(path, picture.size);
  if (picture.paint) picture.paint(page);
  else picture.standIn(page, picture.shows);
  return page;
}

const standInMark =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><!-- stand-in --><circle cx="12" cy="12" r="8" fill="#94a3b8"/></svg>';

/** Paints one picture into its file under `public/`. A stand-in never takes the place of a real picture. */
export function paintFile(path: string, picture: Picture): void {
  if (!picture.paint && !picture.svg && fileState(path) === 'painted') return;
  const file = publicFile(path);
  mkdirSync(dirname(file), { recursive: true });
  if (path.endsWith('.svg')) return writeFileSync(file, picture.svg ?? standInMark);
  const [width, height] = picture.size;
  const canvas = paintPage(path, picture).picture(width, height);
  const pixels = canvas.getContext('2d').getImageData(0, 0, width, height).data;
  writeFileSync(file, encodePng(pixels, width, height, !picture.paint));
}

/** Every picture, sound, video and font that the game's tables name. */
export function pathsInTables(): string[] {
  const texts = readdirSync(tableFolder)
    .filter((name) => name.endsWith('.csv'))
    .map((name) => readFileSync(`${tableFolder}/${name}`, 'utf8'));
  const paths = texts.flatMap((text) => text.match(/(?<=\/)(assets|images|audio|videos|fonts)\/[\w./-]+\.\w+/g) ?? []);
  return [...new Set(paths)].sort();
}

/** Stand-ins for pictures that only a table names and no family has. */
export const strays = (known: PictureTable): PictureTable =>
  Object.fromEntries(
    pathsInTables()
      .filter((path) => !known[path] && /\.(png|svg)$/.test(path))
      .map((path) => [path, { shows: 'named by a table only', size: [256, 256], standIn: patch('#77706a', false) }]),
  );

export type FileState = 'missing' | 'stand-in' | 'painted';
export function fileState(path: string): FileState {
  const file = publicFile(path);
  if (!existsSync(file)) return 'missing';
  return isStandIn(readFileSync(file)) ? 'stand-in' : 'painted';
}
