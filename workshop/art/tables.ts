/*
 * Writes the pipe-separated tables that tell which sprite or icon belongs to which id and how it
 * is placed. Sprites are first expanded into rows, with a second row for the hand on a weapon, and
 * the layer and equipment tables pick their columns from those rows. Icons come straight from the
 * pictures that have an item type. The trims are measured on the image files, so these must be
 * painted beforehand. The terrain table alone is updated in place instead of being written anew.
 */
import { loadImage } from '@napi-rs/canvas';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { visibleBox } from './composite';
import { publicFile, tableFolder } from './files';
import { fits, isBowFit, type Fit } from './pawn';
import { itemIdOf, type Picture, type PictureTable } from './pictures';

/* The tables that follow the art: which picture belongs to what, and where it sits. */

type Cell = string | number;
/**
 * Cells are joined without quoting, so no value may contain a bar or a line break.
 */
function writeTable(name: string, columns: string[], rows: Cell[][]): void {
  const lines = [columns, ...rows].map((row) => row.join('|'));
  writeFileSync(`${tableFolder}/${name}.csv`, `${lines.join('\n')}\n`);
}

/**
 * What both sprite tables draw on. The fit stays whole here, because fistOf still has to look at
 * its slot.
 */
interface SpriteRow {
  kind: 'part' | 'equipment';
  id: string;
  path: string;
  fit: Fit;
  hideParts: string;
  fitProfile: string;
}

/** A hand closes over every grip: a second sprite of each weapon. */
function fistOf(row: SpriteRow): SpriteRow[] {
  // Compares slots, not fits, so other fits that share the slot of oneHanded get a hand too.
  if (row.fit.slot !== fits.oneHanded.slot) return [];
  const isBow = isBowFit(row.fit);
  const path = `assets/combat-pawns/three-kingdoms-v1/${isBow ? 'fist_bow' : 'fist'}.png`;
  // Id, kind and hideParts are kept, so the hand belongs to the same item as its weapon.
  return [{ ...row, path, fit: isBow ? fits.bowFist : fits.fist }];
}

function spriteRows(path: string, { sprite }: Picture): SpriteRow[] {
  if (!sprite) return [];
  const { kind, fit, hideParts = '', fitProfile = '', keys = [itemIdOf(path)] } = sprite;
  // One picture may serve several ids. Two keys on a weapon in the one-handed slot give four rows:
  // weapon and hand for each key.
  return keys.flatMap((id) => {
    const row = { kind, id, path, fit, hideParts, fitProfile };
    return [row, ...fistOf(row)];
  });
}

/** The visible box of a picture, and the shift in percent that brings its middle to the picture's middle. */
async function trimRow(path: string): Promise<Cell[][]> {
  // An empty list leaves the picture out of the table; the same happens below when nothing in it
  // is visible.
  if (!existsSync(publicFile(path))) return [];
  const picture = await loadImage(publicFile(path));
  const { width, height } = picture;
  const { left, top, right, bottom } = visibleBox(picture);
  if (right <= left) return [];
  const [x, y] = [(left + right) / 2, (top + bottom) / 2];
  // With side 200 and middle 80 the shift is (100 - 80) / 200 * 100 = 10 percent. Number drops the
  // zeros that toFixed appends.
  const shift = (middle: number, side: number) => Number((((side / 2 - middle) / side) * 100).toFixed(4));
  return [[`/${path}`, shift(x, width), shift(y, height), right - left, bottom - top, x, y]];
}

/** Fills in how objects stand; the other columns of that table are written by hand. */
function writeStands(pictures: PictureTable): void {
  const file = `${tableFolder}/combat_terrain_visuals.csv`;
  const [head, ...rows] = readFileSync(file, 'utf8').trimEnd().split('\n');
  // Cells are found by column name, so the columns may change order but not their names.
  const columns = head.split('|');
  const written = rows.map((row) => {
    const cells = row.split('|');
    // The table writes paths with a leading slash and pictures is keyed without it.
    const stand = pictures[cells[columns.indexOf('assetPath')].slice(1)]?.stands;
    if (!stand) return row;
    const { scale = 1, anchor } = stand;
    const values: Record<string, Cell> = { objectScale: scale, objectAnchorX: anchor[0], objectAnchorY: anchor[1] };
    // A column without a new value keeps its cell. Unlike ||, ?? also lets an anchor of 0 through.
    return cells.map((cell, i) => values[columns[i]] ?? cell).join('|');
  });
  writeFileSync(file, `${[head, ...written].join('\n')}\n`);
}

export async function writeTables(pictures: PictureTable): Promise<void> {
  const entries = Object.entries(pictures);
  const rows = entries.flatMap(([path, picture]) => spriteRows(path, picture));
  const equipment = rows.filter((row) => row.kind === 'equipment');
  const icons = entries.filter(([, picture]) => picture.itemType);

  writeTable(
    'pawn_layer_overrides',
    ['kind', 'id', 'slot', 'assetPath', 'zIndex', 'offsetX', 'offsetY', 'scale'],
    rows.map(({ kind, id, path, fit }) => [kind, id, fit.slot, `/${path}`, fit.zIndex, fit.offsetX, fit.offsetY, fit.scale]),
  );
  writeTable(
    'pawn_equipment_sprites',
    ['itemId', 'slot', 'assetPath', 'hideParts', 'fitProfile'],
    equipment.map(({ id, path, fit, hideParts, fitProfile }) => [id, fit.slot, `/${path}`, hideParts, fitProfile]),
  );
  writeTable(
    'item_icons',
    ['itemId', 'itemType', 'assetPath', 'scale'],
    icons.map(([path, picture]) => [itemIdOf(path), picture.itemType ?? '', `/${path}`, 1]),
  );
  writeStands(pictures);
  // Several ids can share a sprite and weapons share a hand, so without the Set a path would get
  // more than one trim row.
  const shownAsItems = [...new Set([...equipment.map((row) => row.path), ...icons.map(([path]) => path)])];
  writeTable(
    'sprite_trims',
    ['assetPath', 'translateX', 'translateY', 'visibleWidth', 'visibleHeight', 'centerX', 'centerY'],
    (await Promise.all(shownAsItems.map(trimRow))).flat(),
  );
}
