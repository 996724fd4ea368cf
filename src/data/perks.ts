import { resolveBackgroundId, type BackgroundBearer } from './backgrounds';
import { indexById, integer, number, optionalNumber, readTable, text, type RecordOf } from './table/schema';

const perkSchema = { id: text(), name: text(), tier: integer(1), icon: text(), description: text() };
/** `tier` is the lowest level at which the perk can be learned. */
export type Perk = RecordOf<typeof perkSchema>;

const perkGroupSchema = {
  id: text(),
  name: text(),
  basePerkId: text(),
  advancedPerkId: text(),
  purpose: text(),
  legacyBasePerkId: text(),
};
/** A base and an advanced perk that a background opens together. */
export type PerkGroup = RecordOf<typeof perkGroupSchema>;

const backgroundPerkGroupSchema = { backgroundId: text(), primaryGroupId: text(), secondaryGroupId: text() };
export type BackgroundPerkGroups = RecordOf<typeof backgroundPerkGroupSchema>;

export const perksById: ReadonlyMap<string, Perk> = indexById(readTable('perks', perkSchema));
export const perkGroupsById: ReadonlyMap<string, PerkGroup> = indexById(readTable('perk_groups', perkGroupSchema));
const backgroundPerkGroups: ReadonlyMap<string, BackgroundPerkGroups> = new Map(
  readTable('background_perk_groups', backgroundPerkGroupSchema).map((row) => [row.backgroundId, row]),
);

/** The perks that only certain backgrounds can learn. */
export const backgroundPerkIds: ReadonlySet<string> = new Set(
  [...perkGroupsById.values()]
    .flatMap(({ basePerkId, advancedPerkId }) => [basePerkId, advancedPerkId])
    .filter((id) => id.startsWith('bg_')),
);

/** What an ally can lend a unit that studies him, in the order in which it is looked for. */
export const borrowablePerkIds: readonly string[] = readTable('borrowable_perk_priorities', {
  perkId: text(),
  priority: number(),
})
  .sort((one, other) => one.priority - other.priority)
  .map(({ perkId }) => perkId);

const perkEffects = new Map<string, Map<string, number>>();
for (const row of readTable('perk_effects', { perkId: text(), effectKey: text(), value: optionalNumber() })) {
  if (row.value === undefined) continue;
  if (!perkEffects.has(row.perkId)) perkEffects.set(row.perkId, new Map());
  perkEffects.get(row.perkId)!.set(row.effectKey, row.value);
}

/** A number that tunes a perk; whether anybody holds the perk is the caller's question. */
export const getPerkEffectValue = (perkId: string, effectKey: string, fallback = 0): number =>
  perkEffects.get(perkId)?.get(effectKey) ?? fallback;

/** Every perk costs the same. */
export const getPerkPointCost = (_perkId: string): number => 1;

export function getBackgroundPerkGroups(member: BackgroundBearer): { primary: PerkGroup; secondary: PerkGroup } | null {
  const groups = backgroundPerkGroups.get(resolveBackgroundId(member) ?? '');
  const primary = perkGroupsById.get(groups?.primaryGroupId ?? '');
  const secondary = perkGroupsById.get(groups?.secondaryGroupId ?? '');
  return primary && secondary ? { primary, secondary } : null;
}
