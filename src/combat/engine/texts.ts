import { formatHitChanceDetail, formatRollDetail } from '../rules/attackTexts';
import type { HitCheck } from '../rules/hitRoll';
import type { CombatUnit } from '../types';
import { combatLogSettings } from './log';

/** The rolls in brackets at the end of a log line; empty while `showRollDetails` is off. */
export const rollDetailText = (label: string, chance: number, roll: number): string =>
  combatLogSettings.showRollDetails ? formatRollDetail(label, chance, roll) : '';

export const hitChanceDetailText = (check: Pick<HitCheck, 'baseChance'>): string =>
  combatLogSettings.showRollDetails ? formatHitChanceDetail(check) : '';

export const weaponNameOf = ({ equipment }: Pick<CombatUnit, 'equipment'>): string => equipment.mainHand?.name ?? '徒手';
