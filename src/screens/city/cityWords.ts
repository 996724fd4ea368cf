/*
 * Gives each city type the word that players read.
 */
import type { CityType } from '../../world/types';

const typeLabels: Readonly<Record<CityType, string>> = { CAPITAL: '王都', TOWN: '县镇', VILLAGE: '村落' };

export const cityTypeLabel = (type: CityType): string => typeLabels[type];
