import { isBlank, numericValue, toStringList } from '../../data/table/cells';
import type { RawRow } from '../../data/table/pipeTable';
import { rawRows } from '../../data/table/tables';

/* The tables for grass, stones and the like on the ground: how densely they are scattered, and which grow beside others. */

const ruleNumbers = {
  /** How many are expected in one hex, before clusters change that. */
  densityPerHex: (value) => value >= 0,
  /** The field is divided into squares with this side. Each may hold one decoration. */
  candidateSpacingHex: (value) => value > 0,
  clusterScaleHex: (value) => value > 0,
  /** The noise that makes the clusters goes from 0 to 1. Up to this value nothing grows. */
  clearingThreshold: (value) => value >= 0 && value < 1,
  /** The density at the edge of a cluster, and at its heart. */
  sparseMultiplier: (value) => value >= 0,
  denseMultiplier: (value, rule) => value >= rule.sparseMultiplier!,
  densityPower: (value) => value > 0,
  /** The least distance between two of the same layer on the same level. */
  minSpacingHex: (value) => value >= 0,
  scaleMultiplierMin: (value) => value > 0,
  scaleMultiplierMax: (value, rule) => value >= rule.scaleMultiplierMin!,
  footprintRadiusPerScale: (value) => value > 0,
} satisfies Record<string, (value: number, rule: Readonly<Record<string, number>>) => boolean>;

type RuleNumber = keyof typeof ruleNumbers;

export interface DecorationScatterRule extends Readonly<Record<RuleNumber, number>> {
  readonly id: string;
  readonly enabled: boolean;
  readonly groundType: string;
  readonly placementLayer: string;
}

const upper = (cell: string | undefined): string => (cell ?? '').trim().toUpperCase();

/** A bad row throws an error that names its field, even when the row is disabled. */
export function parseDecorationScatterRules(rows: readonly RawRow[]): DecorationScatterRule[] {
  const taken = new Set<string>();
  const isNew = (name: string): boolean => !taken.has(name) && taken.add(name) !== undefined;
  return rows.map((row) => {
    const id = (row.id ?? '').trim();
    const [enabled, groundType, placementLayer] = [upper(row.enabled), upper(row.groundType), upper(row.placementLayer)];
    const numbers: Record<string, number> = {};
    for (const name of Object.keys(ruleNumbers)) numbers[name] = row[name]?.trim() ? numericValue(row[name]) : Number.NaN;

    const fault = [
      [enabled === 'TRUE' || enabled === 'FALSE', 'enabled'],
      [id !== '' && isNew(`id ${id}`), 'id (missing or duplicate)'],
      [groundType !== '', 'groundType'],
      [placementLayer === 'PATCH' || placementLayer === 'MICRO', 'placementLayer'],
      [isNew(`${groundType} ${placementLayer}`), 'groundType/placementLayer (duplicate)'],
      ...Object.keys(ruleNumbers).map((name) => [Number.isFinite(numbers[name]), name] as const),
      ...Object.entries(ruleNumbers).map(([name, isSound]) => [isSound(numbers[name]!, numbers), name] as const),
    ].find(([isSound]) => !isSound);
    if (fault) throw new Error(`combat_decoration_scatter.csv: invalid ${fault[1]} for ${id || '(missing id)'}`);
    return { id, enabled: enabled === 'TRUE', groundType, placementLayer, ...(numbers as Record<RuleNumber, number>) };
  });
}

/** Decorations that are placed around another one, such as grass in a thawed patch. */
export interface DecorationCompanion {
  readonly id: string;
  readonly parentIds: readonly string[];
  readonly childId: string;
  readonly chance: number;
  readonly countMin: number;
  readonly countMax: number;
  /** The distance from the parent's middle, in radii of a hex, is this times the parent's scale. */
  readonly radiusPerScaleMin: number;
  readonly radiusPerScaleMax: number;
}

export function parseDecorationCompanions(rows: readonly RawRow[]): DecorationCompanion[] {
  return rows.map((row) => {
    const number = (name: string): number => (isBlank(row[name]) ? Number.NaN : numericValue(row[name]));
    const companion: DecorationCompanion = {
      id: row.id ?? '',
      parentIds: toStringList((row.parentIds ?? '').split(',')),
      childId: row.childId ?? '',
      chance: number('chance'),
      countMin: number('countMin'),
      countMax: number('countMax'),
      radiusPerScaleMin: number('radiusPerScaleMin'),
      radiusPerScaleMax: number('radiusPerScaleMax'),
    };
    const { id, parentIds, childId, chance, countMin, countMax, radiusPerScaleMin, radiusPerScaleMax } = companion;
    const isSound =
      id !== '' &&
      parentIds.length > 0 &&
      childId !== '' &&
      chance >= 0 &&
      chance <= 1 &&
      Number.isInteger(countMin) &&
      Number.isInteger(countMax) &&
      countMin >= 0 &&
      countMin <= countMax &&
      radiusPerScaleMin >= 0 &&
      radiusPerScaleMin <= radiusPerScaleMax;
    if (!isSound) throw new Error('Invalid combat_decoration_companions.csv');
    return companion;
  });
}

export const decorationScatterRules = parseDecorationScatterRules(rawRows('combat_decoration_scatter'));
export const decorationCompanions = parseDecorationCompanions(rawRows('combat_decoration_companions'));
