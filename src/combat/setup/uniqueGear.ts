/*
 * Decides by one roll whether an enemy in this battle carries a unique item, and if so which item
 * and who. Items that nobody present could use are removed before the pick, so a successful roll
 * isn't wasted on them. The units come back unchanged if there is no roll, no luck or no suitable
 * item.
 */
import { instanceFromTemplate } from '../../crafting/itemInstances';
import type { DifficultyId } from '../../data/difficulty';
import type { GenerationContext } from '../../data/ids';
import { equipmentTemplatesById, isPlayerObtainable, isWarBanner } from '../../data/items/catalogue';
import { weaponSuitsAiType } from '../../data/items/labels';
import type { ItemTemplate } from '../../data/items/types';
import { pickWithRng } from '../../data/random';
import type { CombatUnit } from '../types';
import { giveGear } from './enemyGear';
import type { EquipmentBudgetRule } from './enemyTiers';

const canEnemyUseItem = ({ unitType, aiType }: CombatUnit, item: ItemTemplate): boolean =>
  unitType === 'HUMANOID' && (item.type !== 'WEAPON' || weaponSuitsAiType(aiType, item));

const gearValue = ({ equipment: { mainHand, offHand, armor, helmet } }: CombatUnit): number =>
  [mainHand, offHand, armor, helmet].reduce((sum, item) => sum + (item?.value ?? 0), 0);

/** Later in the game, one enemy may bear a unique piece. It goes to the best equipped one who can use it, and always drops. */
export function grantEnemyUniqueItem(
  units: readonly CombatUnit[],
  rule: EquipmentBudgetRule,
  difficulty: DifficultyId,
  { rng, idFactory }: Pick<GenerationContext, 'rng' | 'idFactory'>,
): readonly CombatUnit[] {
  const chance = rule.uniqueChanceByDifficulty[difficulty];
  // The roll comes last, so battles where the rule or the difficulty excludes unique items use up
  // no random number.
  if (rule.uniqueMaxPerEncounter === 0 || chance === 0 || rng() >= chance) return units;
  const candidates = rule.uniqueItemIds
    .flatMap((id) => equipmentTemplatesById.get(id) ?? [])
    .filter((item) => item.rarity === 'UNIQUE' && isPlayerObtainable(item) && !isWarBanner(item))
    .filter((item) => units.some((unit) => canEnemyUseItem(unit, item)));
  if (candidates.length === 0) return units;
  const template = pickWithRng(candidates, rng)!;
  // The filter above guarantees at least one user, which reduce needs as it has no start value. On
  // equal gear value the earlier unit wins.
  const receiver = units
    .filter((unit) => canEnemyUseItem(unit, template))
    .reduce((richest, unit) => (gearValue(unit) > gearValue(richest) ? unit : richest));
  const item = { ...instanceFromTemplate(template, idFactory(`enemy-unique-${template.id}`)), guaranteedEquipmentLoot: true };
  // Finds the receiver by identity, so only that unit is replaced.
  return units.map((unit) => (unit === receiver ? giveGear(unit, item) : unit));
}
