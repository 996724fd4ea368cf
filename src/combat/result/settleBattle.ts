/*
 * Joins the report of a finished battle with the rewards tied to the enemy's place in the world,
 * and brings the band home. The base result is built first, then the cargo or camp stockpile is
 * looked up, and gold, supplies and loot are merged into the result. Supplies and the state of the
 * survivors go straight into the returned party, whereas gold and loot are only recorded. A trial
 * still gets a result, but its party passes through unchanged.
 */
import { getIncomeMultiplier } from '../../data/difficulty';
import { consumableTemplates } from '../../data/items/catalogue';
import { pickWithRng, type RandomSource } from '../../data/random';
import type { Party } from '../../world/types';
import type { CombatHandOver } from '../engine/outcome';
import { getPartyGoldBonusPct } from '../rules/equipmentEffects';
import { computeBattleGoldReward, rollCampStockpileReward, type BattleRewardBundle } from '../setup/campRewards';
import { buildBattleResult } from './battleResult';
import type { BattleHandOver, Realm } from './handOver';
import { markGuaranteedRaidLoot, rollRaidCargo } from './raid';
import { syncRoster } from './rosterSync';
import type { BattleResult, ResourceRewards } from './types';

/**
 * Both parts are needed to go on: `completeBattle` takes this party and this result together.
 */
export interface SettledBattle {
  readonly party: Party;
  readonly battleResult: BattleResult;
}

/**
 * Runs when a battle is over: builds its result, and applies what needs no choice of the player. Loot, experience and the dead
 * wait for `completeBattle`. The consequences for the world are settled elsewhere, from the same hand-over and result.
 */
export function settleBattle(
  { party, camps }: Pick<Realm, 'party' | 'camps'>,
  handOver: BattleHandOver,
  ended: CombatHandOver,
  rng: RandomSource = Math.random,
): SettledBattle {
  const { victory, isRetreat, playerUnits, enemyUnits } = ended;
  const { entity, preserveParty: isTrial, preBattleRoster: roster } = handOver;
  const isWon = victory && !isRetreat;
  // `ended` is spread first so that the marked enemies below replace its own. Marking has to come
  // before the result is built, since the result is made from these units.
  const result = buildBattleResult({
    ...ended,
    enemyUnits: isWon && !isTrial ? markGuaranteedRaidLoot(entity, party.day, enemyUnits) : enemyUnits,
    enemyName: handOver.enemyName,
    roster,
    bossLootIds: handOver.bossLootIds,
    battleXpMultiplier: party.battleXpMultiplier,
    protagonistId: party.protagonistId,
    originId: party.originId,
    isTrial,
    rng,
  });
  // Raid cargo takes precedence, and the camp stockpile is asked only when the cargo is null. A
  // trial or a battle without an entity gets neither.
  const bundle =
    entity && !isTrial
      ? (rollRaidCargo(entity, victory, isRetreat, party.day) ??
        rollCampStockpileReward(entity, camps, party.day, victory, isRetreat))
      : null;
  // A trial skips the call altogether, so it neither finds supplies nor draws from `rng` here.
  const supplies = isTrial ? {} : collectSupplies(bundle, victory, rng);
  const goldBonus = getPartyGoldBonusPct(playerUnits, roster);
  // The fields after the spread replace those of the base result, and `result.goldReward` serves
  // as input for the final sum. Loot from the enemies comes first, then that of the bundle.
  const battleResult: BattleResult = {
    ...result,
    goldReward: computeBattleGoldReward(result.goldReward, bundle, goldBonus, getIncomeMultiplier(party.difficulty)),
    resourceRewards: supplies,
    lootItems: [...result.lootItems, ...(bundle?.lootItems ?? [])],
  };
  // For a trial the very same party object is returned, not a copy.
  return { battleResult, party: isTrial ? party : bringHome(party, ended, supplies) };
}

/**
 * Leaves gold alone: it is paid when the result is closed, and adding it here as well would pay it
 * twice.
 */
const bringHome = (party: Party, { playerUnits }: CombatHandOver, supplies: ResourceRewards): Party => ({
  ...party,
  mercenaries: syncRoster(party.mercenaries, playerUnits),
  food: party.food + (supplies.food ?? 0),
  medicine: party.medicine + (supplies.medicine ?? 0),
  repairSupplies: party.repairSupplies + (supplies.repairSupplies ?? 0),
});

const spareSuppliesChance = 0.15;
const storeOf: Readonly<Record<string, keyof ResourceRewards>> = {
  MEDICINE: 'medicine',
  REPAIR_KIT: 'repairSupplies',
  FOOD: 'food',
};

/** The supplies that came with the cargo or the camp. Other victories sometimes bring one consumable. */
function collectSupplies(bundle: BattleRewardBundle | null, victory: boolean, rng: RandomSource): ResourceRewards {
  // A bundle settles the matter even if its amounts are all zero, so it is never topped up with a
  // spare consumable.
  if (bundle) return bundle.resourceRewards;
  // A defeat returns before drawing. After a victory a draw of 0.14 finds something and 0.15 does
  // not.
  if (!victory || rng() >= spareSuppliesChance) return {};
  const find = pickWithRng(consumableTemplates, rng);
  const store = storeOf[find?.subType ?? ''];
  // A consumable whose subtype has no store brings nothing. Otherwise its effect value is the
  // amount gained: a medicine worth 10 adds 10 medicine.
  return store ? { [store]: Math.max(0, find?.effectValue ?? 0) } : {};
}
