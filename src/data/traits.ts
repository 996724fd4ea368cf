import { choice, indexById, number, readTable, text, type RecordOf } from './table/schema';

const modifierSchema = {
  hpMod: number(),
  fatigueMod: number(),
  resolveMod: number(),
  meleeSkillMod: number(),
  rangedSkillMod: number(),
  meleeDefMod: number(),
  rangedDefMod: number(),
  initMod: number(),
};

const traitSchema = {
  id: text(),
  name: text(),
  /** One of the drawn signs of traits. */
  icon: text(),
  type: choice(['positive', 'negative'], 'negative'),
  description: text(),
  ...modifierSchema,
};

export type TraitModifiers = RecordOf<typeof modifierSchema>;
/** A lasting quirk that shifts its bearer's stats by fixed amounts. */
export type Trait = RecordOf<typeof traitSchema>;

export const traitsById: ReadonlyMap<string, Trait> = indexById(readTable('traits', traitSchema));

/** Ids that the catalogue doesn't know are left out. */
export const findTraits = (ids: readonly string[]): Trait[] => ids.flatMap((id) => traitsById.get(id) ?? []);

/** A lasting injury of a fighter who barely survived a battle. New characters never have one. */
export const isInjuryTrait = (traitId: string): boolean => traitId.startsWith('injury_');

const traits = [...traitsById.values()];
export const positiveTraits: readonly Trait[] = traits.filter(({ type }) => type === 'positive');
export const negativeTraits: readonly Trait[] = traits.filter(({ id, type }) => type === 'negative' && !isInjuryTrait(id));

const modifierKeys = Object.keys(modifierSchema) as (keyof TraitModifiers)[];

/** Traits that the catalogue doesn't know add nothing. */
export function sumTraitModifiers(traitIds: readonly string[]): TraitModifiers {
  const known = findTraits(traitIds);
  const sums = modifierKeys.map((key) => [key, known.reduce((total, trait) => total + trait[key], 0)]);
  return Object.fromEntries(sums) as TraitModifiers;
}
