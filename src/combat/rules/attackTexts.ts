import type { DamageResult } from '../damage/calculateDamage';
import { combatLogSettings } from '../engine/log';

/* How a blow reads in the log. */

export function formatAttackLog(
  attackerName: string,
  targetName: string,
  weaponName: string,
  abilityName: string,
  damage: DamageResult,
): string {
  const opening = `${attackerName} 使用 ${weaponName}施展${abilityName}，命中${targetName}`;
  if (damage.isStructureDamage) return `${opening}，造成 ${damage.hpDamageDealt} 点结构伤害`;
  const part = formatStruckPart(damage);
  const ending = damage.willKill ? '，目标被击杀' : '';
  return `${opening}${part && `的${part}`}${formatArmorDamageText(damage)}，${formatHpDamageText(damage)}${ending}`;
}

/** Empty for a ram, which has no head or body. */
export function formatStruckPart({ hitLocation, isWithoutParts }: DamageResult): string {
  if (isWithoutParts) return '';
  return hitLocation === 'HEAD' ? '头部' : '身体';
}

export function formatArmorDamageText(damage: DamageResult): string {
  if (!damage.armorType || damage.armorDamageDealt <= 0) return '';
  const part = damage.armorType === 'HELMET' ? '头盔' : '护甲';
  const loss = Math.max(0, damage.oldArmorDurability - damage.newArmorDurability);
  return `，${part}耐久 -${loss}${damage.armorDestroyed ? '（击穿）' : ''}`;
}

export function formatHpDamageText({ hpDamageDealt, armorDirectDamageMitigated }: DamageResult): string {
  const loss = hpDamageDealt > 0 ? `生命 -${hpDamageDealt}` : '生命无损';
  return armorDirectDamageMitigated > 0 ? `${loss}（护甲抵消 ${armorDirectDamageMitigated}）` : loss;
}

export function formatDamageRollDetail(damage: DamageResult): string {
  if (!combatLogSettings.showRollDetails) return '';
  const { hitLocationRoll, hitLocationThreshold, baseDamageRange } = damage;
  const parts = [`伤害骰${damage.baseDamageRoll}/${baseDamageRange[0]}-${baseDamageRange[1]}`];
  if (hitLocationRoll !== undefined && hitLocationThreshold !== undefined) {
    parts.push(`部位骰${hitLocationRoll}/${hitLocationThreshold}`);
  }
  if (damage.isStructureDamage) parts.push(`结构${Math.round((damage.structureDamageMult ?? 1) * 100)}%`);
  return `〔${parts.join('·')}〕`;
}

export const formatHitChanceDetail = ({ baseChance }: { readonly baseChance: number }): string =>
  `〔命中${Math.round(baseChance * 100) / 100}%〕`;

export const formatRollDetail = (label: string, chance: number, roll: number): string =>
  `〔${label.replace(/率$/, '')}${Math.round(chance)}%·骰${roll}〕`;
