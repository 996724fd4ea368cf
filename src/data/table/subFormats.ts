/*
 * Turns cells that hold a small notation of their own into typed values. Each parser first brings
 * the cell into one shape, a list or a text, then splits it and converts the numbers. Unusable
 * materials, hexes and heights are dropped without an error, so a result may be shorter than its
 * cell; an unreadable affix value becomes 0 instead.
 */
import { numericValue, textOrEmpty, toStringList } from './cells';
import type { PipeTableCell } from './pipeTable';

/* The small formats that some cells carry inside them. */

export interface MaterialRequirement {
  readonly materialId: string;
  readonly count: number;
}

/** "steel_ingot:2,iron_ingot:3" */
export const parseMaterialRequirements = (cell: PipeTableCell): MaterialRequirement[] =>
  toStringList(cell)
    .map((item) => {
      // A piece without a colon gets an empty count, which the filter below removes.
      const [id = '', count = ''] = item.split(':');
      return { materialId: id.trim(), count: numericValue(count) };
    })
    .filter(({ materialId, count }) => materialId !== '' && Number.isFinite(count) && count > 0);

export type AffixValueType = 'percent' | 'flat';

/** "+12%" or "-5" */
export function parseAffixValue(text: string): { value: number; valueType: AffixValueType } {
  const trimmed = text.trim();
  // With a text as its pattern, replace takes out the first match only, so a second sign makes the
  // number unreadable.
  const value = numericValue(trimmed.replace('%', '').replace('+', '').trim());
  return { value: Number.isFinite(value) ? value : 0, valueType: trimmed.endsWith('%') ? 'percent' : 'flat' };
}

export interface AffixNaming {
  readonly name: string;
  readonly type?: AffixValueType;
  readonly tag?: string;
  readonly description?: string;
}

export interface AffixSpec {
  readonly id: string;
  readonly name: string;
  readonly value: number;
  readonly valueType: AffixValueType;
  readonly tag?: string;
  readonly description?: string;
}

/** "crit_rate:+8%"; the affix's own kind of value wins over the suffix. */
export function parseAffixSpec(cell: PipeTableCell, affixes: ReadonlyMap<string, AffixNaming>): AffixSpec | null {
  // A cell that the reader has already turned into a number or a list can't hold an id with its
  // value.
  if (typeof cell !== 'string') return null;
  const [id = '', valueText = ''] = cell.split(':').map((piece) => piece.trim());
  // This check comes before the value is parsed: "crit" alone gives null, whereas "crit:much"
  // gives an affix with the value 0.
  if (id === '' || valueText === '') return null;
  const { value, valueType } = parseAffixValue(valueText);
  const affix = affixes.get(id);
  // An empty name in the catalogue also gives way to the id. The kind of value falls back to the
  // suffix just when the catalogue states none: "+8%" on a flat affix stays flat 8.
  return {
    id,
    name: affix?.name || id,
    value,
    valueType: affix?.type ?? valueType,
    tag: affix?.tag,
    description: affix?.description,
  };
}

/** "0,0;0,1" */
export const parseHexOffsets = (cell: PipeTableCell): { q: number; r: number }[] =>
  textOrEmpty(cell)
    .split(';')
    .map((pair) => pair.trim())
    .filter((pair) => pair !== '')
    .map((pair) => {
      const [q, r] = pair.split(',');
      // Adding 0 turns a negative zero into a plain one: -0.5 is cut to -0, and -0 + 0 is 0.
      return { q: Math.trunc(numericValue(q)) + 0, r: Math.trunc(numericValue(r)) + 0 };
    })
    .filter(({ q, r }) => Number.isFinite(q) && Number.isFinite(r));

/** "1;2"; an empty piece counts as 0. */
export const parseHeightList = (cell: PipeTableCell): number[] =>
  textOrEmpty(cell).split(';').map(numericValue).filter(Number.isFinite);
