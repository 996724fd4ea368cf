import { applyDailyHealing } from '../../combat/rules/healing';
import { getRepairQueue, isDamaged, pruneRepairQueue } from '../../data/items/repairs';
import type { ItemInstance } from '../../data/items/types';
import { getPerkEffectValue } from '../../data/perks';
import type { RandomSource } from '../../data/random';
import type { Mercenary } from '../../people/types';
import { getStrongholdBonuses } from '../stronghold/bonuses';
import type { Party } from '../types';
import { worldCampConfig } from './camping';
import { crisisFoodMultiplier } from './crises';

/* Every half day the band eats, heals and mends its gear. */

const foodPerMember = 1.5;

/** What the band eats twice a day. */
export function getHalfDayFood(party: Party): number {
  const active = party.mercenaries.filter(({ stationedStrongholdId }) => !stationedStrongholdId);
  const { dailyFoodConsumptionMultiplier = 1, campaignState, crisisManager } = party;
  const share =
    dailyFoodConsumptionMultiplier *
    crisisFoodMultiplier(crisisManager.activeCrisis) *
    Math.max(0.3, 1 + getStrongholdBonuses(campaignState).foodMult);
  const hasThriftyCook = active.some(({ perks }) => perks.includes('bg_supply_save'));
  const saved = hasThriftyCook ? getPerkEffectValue('bg_supply_save', 'foodSave') : 0;
  return Math.max(0, Math.ceil(active.length * foodPerMember * share) - saved);
}

const eat = (party: Party): Party => ({ ...party, food: Math.max(0, party.food - getHalfDayFood(party)) });

function heal(party: Party, isEncamped: boolean, rng: RandomSource): Party {
  const multiplier = isEncamped ? worldCampConfig.healMultiplier : 1;
  const { mercenaries, medicineRemaining } = applyDailyHealing(party.mercenaries, party.medicine, {
    isStarving: party.food <= 0,
    strongholdHealBonus: getStrongholdBonuses(party.campaignState).healBonus,
    hpHealMultiplier: multiplier,
    injuryRecoveryMultiplier: multiplier,
    rng,
  });
  return { ...party, mercenaries, medicine: medicineRemaining };
}

/** The next half day takes the last of the food: nobody heals then, and everybody loses hit points. */
export const isStarving = (party: Party): boolean => party.food <= getHalfDayFood(party);

/** The repair supplies that one item takes in half a day. */
export const repairCost = 3;
const repairPoints = 10;
const repairedSlots = ['armor', 'helmet', 'offHand', 'mainHand'] as const;

const hasCraftReady = ({ perks, backgroundCraftReady }: Mercenary): boolean =>
  backgroundCraftReady === true && perks.includes('bg_craft_save');

/** The durability that one item gains in half a day. */
export function getRepairPoints({ campaignState }: Party, isEncamped = false): number {
  const campFactor = isEncamped ? worldCampConfig.repairMultiplier : 1;
  return Math.max(1, Math.round(repairPoints * (1 + getStrongholdBonuses(campaignState).repairMult) * campFactor));
}

/** Repairs worn gear in roster order, then the queue of the wagon. With a craftsman the first repair after a battle is cheaper. */
function mend(party: Party, isEncamped: boolean): Party {
  const points = getRepairPoints(party, isEncamped);
  let { repairSupplies } = party;
  let isCraftReady = party.mercenaries.some(hasCraftReady);

  const repair = (item: ItemInstance): ItemInstance => {
    const saving = isCraftReady ? getPerkEffectValue('bg_craft_save', 'supplySave') : 0;
    const cost = Math.max(1, repairCost - saving);
    if (!isDamaged(item) || repairSupplies < cost) return item;
    repairSupplies -= cost;
    isCraftReady = false;
    return { ...item, durability: Math.min(item.maxDurability, item.durability + points) };
  };
  const repairGear = (member: Mercenary): Mercenary =>
    repairedSlots.reduce((now, slot) => {
      const item = now.equipment[slot];
      const repaired = item && repair(item);
      return repaired === item ? now : { ...now, equipment: { ...now.equipment, [slot]: repaired } };
    }, member);

  const mended = party.mercenaries.map(repairGear);
  const queue = new Set(getRepairQueue(party));
  const inventory = party.inventory.map((item) => (queue.has(item.id) ? repair(item) : item));
  const isCraftUsed = !isCraftReady && party.mercenaries.some(hasCraftReady);
  const mercenaries = isCraftUsed ? mended.map((member) => ({ ...member, backgroundCraftReady: false })) : mended;
  return pruneRepairQueue({ ...party, repairSupplies, mercenaries, inventory });
}

const capHp = (member: Mercenary): Mercenary => (member.hp > member.maxHp ? { ...member, hp: member.maxHp } : member);

/** A band that was out of food at any time starts its next battle with low morale. */
export function applyHalfDayUpkeep(party: Party, halfDays: number, isEncamped: boolean, rng: RandomSource = Math.random): Party {
  let now: Party = { ...party, mercenaries: party.mercenaries.map(capHp) };
  let hasStarved = false;
  for (let half = 0; half < halfDays; half++) {
    now = mend(heal(eat(now), isEncamped, rng), isEncamped);
    hasStarved ||= now.food <= 0;
  }
  return hasStarved ? { ...now, moraleModifier: -1 } : now;
}
