import { readdirSync } from 'node:fs';
import type { Painting } from './kit';
import type { Sprite } from './pawn';

export type Paint = (page: Painting) => unknown;
/** Paints a plain picture until there is a real one. `shows` may be written on it. */
export type StandIn = (page: Painting, shows: string) => unknown;

/** An object of the battlefield: at scale 1 it is about as wide as a hex. */
export interface Stand {
  scale?: number;
  /** The point of the picture, as shares of its sides, that comes to the hex's centre, or to where a map moves it. */
  anchor: readonly [number, number];
}

/** One file of the game. Without `paint` it is still a stand-in. */
export interface Picture {
  /** What it shows, for whoever paints it. */
  shows: string;
  /** Pixels of the file. */
  size: readonly [number, number];
  standIn: StandIn;
  paint?: Paint;
  /** Vector pictures: the whole text of the file. */
  svg?: string;
  /** Where it sits on a pawn, if it does. */
  sprite?: Sprite;
  /** How it stands on the battlefield; without this the table keeps its own numbers. */
  stands?: Stand;
  /** The kind of item that the picture is the icon of. */
  itemType?: string;
}

/** Path under `public/` → picture. */
export type PictureTable = Readonly<Record<string, Picture>>;

type Defaults = Partial<Picture> & Pick<Picture, 'size' | 'standIn'>;
type Entry = Partial<Picture> & Pick<Picture, 'shows'>;

/** Pictures of one folder that have much in common. A name without ending is a PNG. */
export function family(folder: string, defaults: Defaults, entries: Readonly<Record<string, Entry | string>>): PictureTable {
  const pathOf = (name: string) => `${folder}/${name}${name.includes('.') ? '' : '.png'}`;
  return Object.fromEntries(
    Object.entries(entries).map(([name, entry]) => [
      pathOf(name),
      { ...defaults, ...(typeof entry === 'string' ? { shows: entry } : entry) },
    ]),
  );
}

const familiesFolder = new URL('./families/', import.meta.url);

/** Every picture of the game: all tables that the files in `families/` export as `pictures`. */
export async function loadPictures(): Promise<PictureTable> {
  const all: Record<string, Picture> = {};
  for (const file of readdirSync(familiesFolder)
    .filter((name) => name.endsWith('.ts'))
    .sort()) {
    const { pictures }: { pictures: PictureTable } = await import(new URL(file, familiesFolder).href);
    for (const [path, picture] of Object.entries(pictures)) {
      if (all[path]) throw new Error(`${path} is painted by two families, the second is ${file}`);
      all[path] = picture;
    }
  }
  return all;
}

export const itemIdOf = (path: string): string => path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, '');
