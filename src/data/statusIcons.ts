import { cell, indexById, number, readTable, text } from './table/schema';

const rows = readTable(
  'status_icons',
  {
    id: text(),
    assetPath: text(),
    /** Where there is little room, the highest come first. */
    detailPriority: number(),
    showInPawnDetail: cell((value) => String(value ?? '').trim() !== '0'),
  },
  ['id', 'assetPath'],
);

export type StatusIcon = (typeof rows)[number];

/** Pictures of a unit's states: stances, wounds, morale. */
export const statusIcons: ReadonlyMap<string, StatusIcon> = indexById(rows);
export const statusIconPaths: ReadonlyMap<string, string> = new Map(rows.map(({ id, assetPath }) => [id, assetPath]));
