import { optionalChoice } from '../data/items/fields';
import { clamp } from '../data/numbers';
import { choice, flag, number, optionalNumber, readTable, text } from '../data/table/schema';
import { getValuationStat, personStats, valuationStatKeys } from '../people/mercenary';
import type { Mercenary, ValuationKey } from '../people/types';

/* What a recruit would be best at, for players who don't read eight numbers at a glance. */

const amount = number(0, { min: 0 });

/** One row for each stat that a role asks for. What concerns the whole role is read from its first row. */
const rows = readTable(
  'recruit_role_recommendations',
  {
    roleId: text(),
    label: text(),
    reason: text(),
    priority: number(),
    minScore: amount,
    fallback: flag(),
    stat: optionalChoice<ValuationKey>(valuationStatKeys),
    direction: choice(['HIGH', 'LOW'], 'HIGH'),
    requiredThreshold: optionalNumber(),
    idealValue: amount,
    weight: amount,
    starBonus: amount,
  },
  ['roleId'],
);

type Criterion = (typeof rows)[number] & { readonly stat: ValuationKey };

const isCriterion = (row: (typeof rows)[number]): row is Criterion => row.stat !== undefined;

const roles = [...new Set(rows.map(({ roleId }) => roleId))]
  .map((roleId) => {
    const own = rows.filter((row) => row.roleId === roleId);
    return { ...own[0]!, criteria: own.filter(isCriterion) };
  })
  .sort((a, b) => b.priority - a.priority);

export interface RecruitRole {
  readonly id: string;
  readonly label: string;
  readonly reason: string;
}

type Role = (typeof roles)[number];

const describe = ({ roleId, label, reason }: Role): RecruitRole => ({ id: roleId, label: label || roleId, reason });

const noRole = roles.find(({ fallback }) => fallback);
if (!noRole) throw new Error('recruit_role_recommendations.csv must define one fallback role');

const starsByStat = new Map(personStats.map(({ stat, roll }) => [stat, roll]));

/** Each star adds a bonus, because the stat will grow faster. */
const statWithStars = (recruit: Mercenary, { stat, starBonus }: Criterion): number =>
  getValuationStat(recruit, stat) + recruit.stars[starsByStat.get(stat)!] * starBonus;

function isMet(recruit: Mercenary, criterion: Criterion): boolean {
  const { requiredThreshold: threshold, direction } = criterion;
  if (threshold === undefined) return true;
  const value = statWithStars(recruit, criterion);
  return direction === 'HIGH' ? value >= threshold : value <= threshold;
}

function scoreOf(recruit: Mercenary, criterion: Criterion): number {
  const { idealValue: ideal, direction } = criterion;
  const value = statWithStars(recruit, criterion);
  return ideal === 0 ? 0 : clamp(direction === 'HIGH' ? value / ideal : ideal / Math.max(ideal, value), 0, 1);
}

/** The weighted mean; 0 for a role that weighs nothing. */
function roleScore(recruit: Mercenary, { criteria }: Role): number {
  const weight = criteria.reduce((sum, criterion) => sum + criterion.weight, 0);
  const score = criteria.reduce((sum, criterion) => sum + scoreOf(recruit, criterion) * criterion.weight, 0);
  return weight > 0 ? score / weight : 0;
}

/** Of the roles that fit, the one with the highest priority, not with the best score: good standard-bearers are rarer than archers. */
export function recommendRecruitRole(recruit: Mercenary): RecruitRole {
  const suiting = roles
    .filter((role) => !role.fallback && role.criteria.every((criterion) => isMet(recruit, criterion)))
    .map((role) => ({ role, score: roleScore(recruit, role) }))
    .filter(({ role, score }) => score > 0 && score >= role.minScore)
    .sort((a, b) => b.role.priority - a.role.priority || b.score - a.score);
  return describe(suiting[0]?.role ?? noRole!);
}
