/*
 * Reads the presentation tables once at load and answers two questions about a blow from them: how
 * it moves and what it strikes. The motion comes from the ability or weapon. The material is first
 * resolved to an id from the struck unit and the damage result, and that id is then looked up for
 * its sound, colours and sparks. Weapons, armour and material ids without a row of their own fall
 * back to a default.
 */
import { unitBleeds } from '../../combat/engine/blood';
import type { DamageResult } from '../../combat/damage/calculateDamage';
import type { CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import type { ItemInstance } from '../../data/items/types';
import { choice, indexById, list, number, readTable, text } from '../../data/table/schema';
import { requireAmounts, settingsTable } from '../../data/table/settings';

/* How blows move, what they strike, and how both look and sound. Times in milliseconds at battle speed 1. */

const complaint = 'combat_presentation_settings: invalid ';

const amounts = requireAmounts(
  'combat_presentation_settings',
  [
    'minimumSpeed',
    'maximumSpeed',
    'torsoHeightPx',
    'headHeightExtraPx',
    'impactMatchWindowMs',
    'historyMs',
    'maxHistory',
    'maxVisibleAttacks',
    'criticalVolumeMultiplier',
    'criticalAccentVolume',
    'armorBreakDelayMs',
    'armorBreakVolume',
    'killDelayMs',
    'killVolume',
    'recoilPeakRatio',
    'recoilHoldRatio',
    'attackPeakScale',
    'recoilRotationDeg',
    'missTravelRatio',
    'trailTipWidthRatio',
    'sparkSpreadRadians',
    'sparkStartRadiusPx',
    'flashRadiusPx',
    'flightArcRatio',
    'corpseHoldMs',
    'dodgeDistancePx',
    'dodgeTiltDeg',
    'dodgePeakRatio',
  ],
  complaint,
);

export const combatPresentationSettings = {
  ...amounts,
  defaultProfile: settingsTable('combat_presentation_settings').readConfigText('defaultProfile', ''),
};

/**
 * `as const` keeps the names as literal types instead of widening them to string.
 */
const shapes = ['slash', 'heavy', 'thrust', 'arrow', 'javelin', 'rock'] as const;

/**
 * Order matters: lookups take the first profile that matches, so of two that list the same weapon
 * class the earlier one wins.
 */
const attackMotionProfiles = readTable('attack_motion_profiles', {
  id: text(),
  weaponClasses: list(),
  abilityIds: list(),
  shape: choice(shapes, 'slash'),
  windupMs: number(),
  travelMs: number(),
  travelPerHexMs: number(),
  maxTravelMs: number(),
  recoveryMs: number(),
  trailMs: number(),
  backPx: number(),
  lungePx: number(),
  recoilPx: number(),
  tiltDeg: number(),
  arcRadiusPx: number(),
  trailWidthPx: number(),
  projectileLengthPx: number(),
  color: text(),
  startEvent: text(),
});
export type AttackMotionProfile = (typeof attackMotionProfiles)[number];

/**
 * Checked once at load, so that getAttackMotionProfile can end in a profile that surely exists.
 */
function readDefaultProfile(): AttackMotionProfile {
  const profile = attackMotionProfiles.find(({ id }) => id === combatPresentationSettings.defaultProfile);
  if (!profile) throw new Error(`${complaint}defaultProfile`);
  return profile;
}
export const defaultMotionProfile = readDefaultProfile();

/** The ability's own motion if it has one, else that of the weapon. */
export const getAttackMotionProfile = (
  weapon?: Pick<ItemInstance, 'weaponClass'> | null,
  ability?: Pick<Ability, 'id'>,
): AttackMotionProfile =>
  (ability && attackMotionProfiles.find(({ abilityIds }) => abilityIds.includes(ability.id))) ??
  attackMotionProfiles.find(({ weaponClasses }) => weaponClasses.includes(weapon?.weaponClass ?? '')) ??
  defaultMotionProfile;

const materials = readTable('impact_materials', {
  id: text(),
  eventId: text(),
  volume: number(),
  color: text(),
  sparkCount: number(),
  sparkLengthPx: number(),
  durationMs: number(),
  recoilScale: number(),
  flashColor: text(),
  flashOpacity: number(),
});
export type ImpactMaterial = (typeof materials)[number];
const materialsById = indexById(materials);

/** A material that isn't in the table counts as flesh. */
export const impactMaterial = (id: string): ImpactMaterial => materialsById.get(id) ?? materialsById.get('flesh')!;

/**
 * matchType says what matchValue is compared with: an item's id or its theme. For a default rule
 * matchValue isn't looked at.
 */
const armorRules = readTable('armor_material_rules', { matchType: text(), matchValue: text(), material: text() });

/**
 * The narrowest rule wins, whatever the order of the rows: this very item, then its theme, then
 * the default. Without a piece neither of the first two matches, so the default decides.
 */
function armorMaterial(piece: ItemInstance | null): string {
  // A piece made from a template is matched by the template's id, not by its own.
  const pieceId = piece && (piece.templateId ?? piece.id);
  const rule =
    armorRules.find(({ matchType, matchValue }) => matchType === 'item' && matchValue === pieceId) ??
    armorRules.find(({ matchType, matchValue }) => matchType === 'theme' && matchValue === piece?.materialTheme) ??
    armorRules.find(({ matchType }) => matchType === 'default');
  return rule?.material ?? 'metal';
}

/**
 * Some of these fields aren't read here: the unit is handed on to unitBleeds.
 */
type Struck = Pick<CombatUnit, 'equipment' | 'isCombatStructure' | 'hasEscaped' | 'aiType' | 'aiConfig' | 'unitType'>;
type Wound = Pick<DamageResult, 'armorDamageDealt' | 'hitLocation' | 'isStructureDamage'>;

/** The material that a blow on this unit strikes. */
export function resolveImpactMaterial(unit?: Struck, result?: Wound): string {
  // Comes first, so a structure is wood even if the result reports armour damage.
  if (unit?.isCombatStructure || result?.isStructureDamage) return 'wood';
  if (unit && result && result.armorDamageDealt > 0) {
    // Any armour damage makes the armour sound, even if the body is hurt too. Only HEAD leads to
    // the helmet; other hit locations count as body armour.
    return armorMaterial(result.hitLocation === 'HEAD' ? unit.equipment.helmet : unit.equipment.armor);
  }
  // Without a unit the answer is flesh.
  return unit && !unitBleeds(unit) ? 'spirit' : 'flesh';
}
