import { isBlank, numericValue, toStringList } from '../../data/table/cells';
import type { RawRow } from '../../data/table/pipeTable';
import { rawRows } from '../../data/table/tables';

/** How thickly things lie on each ground: the rules of the scatter, and what grows beside what. */

const ruleNumbers = {
  /** Expected in one hex, before clusters. */
  densityPerHex: (value) => value >= 0,
  /** The side of the squares that may each hold one. */
  candidateSpacingHex: (value) => value > 0,
  clusterScaleHex: (value) => value > 0,
  /** Below this much noise nothing grows. */
  clearingThreshold: (value) => value >= 0 && value < 1,
  /** The density at the edge of a cluster, and at its heart. */
  sparseMultiplier: (value) => value >= 0,
  denseMultiplier: (value, rule) => value >= rule.sparseMultiplier!,
  densityPower: (value) => value > 0,
  /** Between two of the same layer on the same level. */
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

/** A bad row stops the start, switched off or not: the message names its field. */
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

/** Grass in a thawed patch: children of a decoration lie around it. */
export interface DecorationCompanion {
  readonly id: string;
  readonly parentIds: readonly string[];
  readonly childId: string;
  readonly chance: number;
  readonly countMin: number;
  readonly countMax: number;
  /** Hexes from the parent's middle for each unit of its scale. */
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
