import { parseAffixSpec, parseMaterialRequirements } from '../table/subFormats';
import { cell, indexById, list, number, optionalText, readTable, text } from '../table/schema';
import { affixesById } from './affixes';
import { cityType, rarity } from './fields';

export const blueprints = readTable('blueprints', {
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

/** An item that a smith can make: its materials, and what makes it better than the plain item that it is based on. */
export type BlueprintDefinition = Readonly<(typeof blueprints)[number]>;

export const blueprintsById = indexById<BlueprintDefinition>(blueprints);

/** How often the markets of a kind of city have blueprints of a tier, and how many. */
export const blueprintMarketRules = readTable('blueprint_market_rules', {
  cityType,
  tier: rarity,
  chance: number(),
  countMin: number(),
  countMax: number(),
  blueprintId: optionalText(),
});
