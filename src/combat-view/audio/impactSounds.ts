/*
 * Turns the result of a hit into a list of sounds with volumes and delays, without playing them.
 * The struck target's material gives the basic sound, unless a rule from the routing table gives
 * the creature its own voice. Sounds for broken armour and for a death are added on top in either
 * case.
 */
import type { DamageResult } from '../../combat/damage/calculateDamage';
import type { CombatUnit } from '../../combat/types';
import { choice, flag, list, number, optionalNumber, optionalText, readTable, text } from '../../data/table/schema';
import { combatPresentationSettings as settings, impactMaterial, resolveImpactMaterial } from '../effects/motionTables';

export interface Sound {
  readonly id: string;
  readonly volume: number;
  /** After the contact, at speed 1. */
  readonly delayMs?: number;
}

/**
 * In a rule's unitType or aiType this matches whatever the unit has, even nothing.
 */
const anyone = '*';

/** Some creatures cry out in their own voice, whatever strikes them. The highest priority decides. */
const rules = readTable(
  'sfx_routing',
  {
    enabled: flag(true),
    trigger: choice(['attack_impact'], 'attack_impact'),
    unitType: text(anyone),
    aiType: text(anyone),
    aiConfig: list(),
    normalEventId: text(),
    criticalEventId: optionalText(),
    normalVolumeMultiplier: number(1),
    criticalVolumeMultiplier: optionalNumber(),
    priority: number(),
  },
  ['trigger', 'normalEventId'],
)
  .filter(({ enabled }) => enabled)
  .sort((a, b) => b.priority - a.priority);

type Struck = Pick<CombatUnit, 'unitType' | 'aiType' | 'aiConfig'>;

const matches = (rule: string, value: string | undefined): boolean => rule === anyone || rule === value;

function ownVoice({ unitType, aiType, aiConfig = [] }: Struck, isCritical: boolean): Sound | undefined {
  // Rules are sorted by falling priority, so the first match is the strongest; equal priorities
  // keep the order of the table. An empty aiConfig in a rule asks for nothing, while a filled one
  // needs just one id in common with the unit.
  const rule = rules.find(
    (rule) =>
      matches(rule.unitType, unitType) &&
      matches(rule.aiType, aiType) &&
      (rule.aiConfig.length === 0 || rule.aiConfig.some((id) => aiConfig.includes(id))),
  );
  if (!rule) return undefined;
  // A rule without critical values uses its normal sound and volume for critical blows too.
  const { normalEventId, criticalEventId = normalEventId, normalVolumeMultiplier: normal } = rule;
  return isCritical
    ? { id: criticalEventId, volume: rule.criticalVolumeMultiplier ?? normal }
    : { id: normalEventId, volume: normal };
}

type Wound = Pick<
  DamageResult,
  'isCritical' | 'armorDestroyed' | 'willKill' | 'armorDamageDealt' | 'hitLocation' | 'isStructureDamage'
>;

/** The sounds of a hit: of the material that it strikes, of a critical blow, of breaking armour, of a death. */
export function impactSounds(target: CombatUnit, result: Wound): readonly Sound[] {
  const { isCritical, armorDestroyed, willKill } = result;
  const material = impactMaterial(resolveImpactMaterial(target, result));
  const voice = ownVoice(target, isCritical);
  // Applies to the material's sound only. A voice brings its own volume.
  const volume = material.volume * (isCritical ? settings.criticalVolumeMultiplier : 1);
  // A voice replaces both the material's sound and the critical accent, so a critical blow on such
  // a creature gives one sound where others give two.
  return [
    voice ?? { id: material.eventId, volume },
    ...(isCritical && !voice ? [{ id: 'attack_critical', volume: settings.criticalAccentVolume }] : []),
    ...(armorDestroyed ? [{ id: 'armor_break', volume: settings.armorBreakVolume, delayMs: settings.armorBreakDelayMs }] : []),
    ...(willKill ? [{ id: 'kill', volume: settings.killVolume, delayMs: settings.killDelayMs }] : []),
  ];
}
