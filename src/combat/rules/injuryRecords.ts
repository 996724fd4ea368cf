/*
 * Reads the kinds of temporary and permanent injuries from the data tables and joins a person's
 * stored wounds with their templates. A stored wound holds only its template's id and its days, so
 * severity, multipliers and texts come from the table at each reading. The other queries about a
 * person's wounds build on that join, and so agree on which ones still count.
 */
import { remembered } from '../../data/remember';
import { choice, indexById, list, number, readTable, text } from '../../data/table/schema';
import type { TemporaryInjury } from '../../people/types';
import type { DamageTag, HitLocation } from '../types';

/* The kinds of injuries, and those that a person has. */

export const injurySeverityRank = { LIGHT: 1, MODERATE: 2, SEVERE: 3 } as const;
export type InjurySeverity = keyof typeof injurySeverityRank;

/**
 * The one list of multipliers: the table's columns, the types and the keys below all derive from
 * it. In products 1 means no change, and a factor above 1 for the cost of moving makes it dearer.
 */
const multiplierFields = {
  meleeSkillMult: number(1),
  rangedSkillMult: number(1),
  meleeDefenseMult: number(1),
  rangedDefenseMult: number(1),
  resolveMult: number(1),
  initiativeMult: number(1),
  maxFatigueMult: number(1),
  moveApCostMult: number(1),
};

export type InjuryMultiplier = keyof typeof multiplierFields;
export type InjuryMultipliers = Readonly<Record<InjuryMultiplier, number>>;

/**
 * Object.keys promises only strings, hence the cast.
 */
export const injuryMultiplierKeys = Object.keys(multiplierFields) as InjuryMultiplier[];

/**
 * minDamageRatio is a share of the target's maximum HP, so 0.15 stands for 15 of 100. An injury
 * with the tag ANY fits every type of damage.
 */
export const temporaryInjuryTemplates = readTable(
  'temporary_injuries',
  {
    id: text(),
    name: text(),
    severity: choice<InjurySeverity>(['LIGHT', 'MODERATE', 'SEVERE'], 'LIGHT'),
    hitLocation: choice<HitLocation>(['HEAD', 'BODY'], 'BODY'),
    damageTag: choice<DamageTag | 'ANY'>(['ANY', 'CUT', 'PIERCE', 'BLUNT'], 'ANY'),
    minDamageRatio: number(),
    weight: number(),
    recoveryDaysMin: number(),
    recoveryDaysMax: number(),
    treatmentBaseCost: number(),
    ...multiplierFields,
    description: text(),
  },
  ['id'],
);

export type TemporaryInjuryTemplate = (typeof temporaryInjuryTemplates)[number];

export const temporaryInjuryTemplatesById = indexById(temporaryInjuryTemplates);

/** What a member who survived a deadly blow may keep. Each is a trait. */
export const permanentInjuryTraits = readTable(
  'permanent_injury_traits',
  { traitId: text(), hitLocations: list(), damageTags: list(), weight: number() },
  ['traitId'],
);

export interface ActiveInjury {
  readonly instance: TemporaryInjury;
  readonly template: TemporaryInjuryTemplate;
}

export interface Injured {
  readonly temporaryInjuries: readonly TemporaryInjury[];
}

/**
 * Takes the list and not the unit, so copies of a unit that share one list also ask with the same
 * argument.
 */
const readInjuries = remembered((injuries: readonly TemporaryInjury[]): readonly ActiveInjury[] =>
  injuries.flatMap((instance) => {
    const template = temporaryInjuryTemplatesById.get(instance.templateId);
    // An empty array drops the wound, and the others keep their order.
    return template && instance.remainingRecoveryDays > 0 ? [{ instance, template }] : [];
  }),
);

/** Without healed ones, and those of kinds that no longer exist. */
export const getActiveInjuries = ({ temporaryInjuries }: Injured): readonly ActiveInjury[] => readInjuries(temporaryInjuries);

/**
 * Keeps the order of the active injuries, so an index found in one list holds for the other.
 */
export const getValidTemporaryInjuries = (unit: Injured): readonly TemporaryInjury[] =>
  getActiveInjuries(unit).map(({ instance }) => instance);

/** 0 for the unhurt. */
export const getWorstInjuryRank = (unit: Injured): number =>
  getActiveInjuries(unit).reduce((worst, { template }) => Math.max(worst, injurySeverityRank[template.severity]), 0);

/**
 * True from MODERATE upwards. Light injuries don't count, however many there are.
 */
export const hasSeriousInjury = (unit: Injured): boolean => getWorstInjuryRank(unit) > injurySeverityRank.LIGHT;

export const getInjuryDescription = (templateId: string): string =>
  temporaryInjuryTemplatesById.get(templateId)?.description ?? '';

/**
 * 4.2 becomes 4.5, while 4 stays 4. Negative values end at 0.
 */
export const roundUpToHalfDay = (days: number): number => Math.max(0, Math.ceil(days * 2) / 2);
