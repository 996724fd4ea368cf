import { parseAffixSpec, parseMaterialRequirements, type MaterialRequirement } from '../table/subFormats';
import { cell, indexById, list, number, optionalText, readTable, text } from '../table/schema';
import { affixesById } from './affixes';
import { cityType, rarity } from './fields';
import type { ItemAffix, Rarity } from './types';

/** An item that a smith can make: its materials, and what makes it better than the plain item that it is based on. */
export interface BlueprintDefinition {
  readonly id: string;
  readonly name: string;
  readonly resultName: string;
  readonly tier: Rarity;
  readonly baseTemplateId: string;
  readonly mainAffix: ItemAffix | null;
  readonly affixCount: number;
  readonly valueMultiplier: number;
  readonly affixValueMultiplier: number;
  readonly affixTags: readonly string[];
  readonly materialReq: readonly MaterialRequirement[];
  readonly craftFee: number;
  readonly value: number;
  readonly weight: number;
  readonly marketWeight: number;
  readonly description: string;
}

export const blueprints: readonly BlueprintDefinition[] = readTable('blueprints', {
  id: text(),
  name: text(),
  resultName: text(),
  tier: rarity,
  baseTemplateId: text(),
  mainAffix: cell((spec) => parseAffixSpec(spec, affixesById)),
  affixCount: number(),
  valueMultiplier: number(1),
  affixValueMultiplier: number(),
  affixTags: list(),
  materialReq: cell(parseMaterialRequirements),
  craftFee: number(),
  value: number(),
  weight: number(1),
  marketWeight: number(1, { min: 0 }),
  description: text(),
}).map((blueprint) => ({
  ...blueprint,
  tier: blueprint.tier ?? 'COMMON',
  affixValueMultiplier: blueprint.affixValueMultiplier || blueprint.valueMultiplier,
}));

export const blueprintsById = indexById(blueprints);

/** How often the markets of a kind of city have blueprints of a tier, and how many. */
export const blueprintMarketRules = readTable('blueprint_market_rules', {
  cityType,
  tier: rarity,
  chance: number(),
  countMin: number(),
  countMax: number(),
  blueprintId: optionalText(),
});
