/*
 * Turns one place of an enemy composition into a unit ready to fight. A generated person gets
 * either the body and natural weapon of a creature or gear bought within the plan's limits. The
 * result is then shaped by the behaviour in `aiConfig`, if there is one, and last by the strength
 * factor of the encounter. Each step returns a new object and works on the numbers of the step
 * before, so their order changes the result. Person, gear and morale draw on the random source and
 * ids of one shared context, so another order of calls gives other enemies for the same seed.
 */
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, getCreatureConfig, type AiBehaviorConfig, type CreatureConfig } from '../../data/creatures';
import type { GenerationContext } from '../../data/ids';
import { emptyBag, emptyEquipment } from '../../data/items/labels';
import type { Equipment, ItemInstance } from '../../data/items/types';
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { generateMercenary } from '../../people/generation';
import { equipmentFatiguePenalty } from '../../people/mercenary';
import type { Mercenary, MoraleState } from '../../people/types';
import type { AiType, CombatUnit } from '../types';
import type { EnemyCompositionUnit } from './compositions';
import type { EncounterPlan } from './encounterPlan';
import { generateEnemyEquipment, inHands } from './enemyGear';
import type { EnemyParty } from './enemyParty';
import { maxEnemyTier } from './enemyTiers';

/** Makes a unit for a place in the party: a person or a beast with gear, strength for the day, and a position. */
export function buildEnemyCombatUnit(
  place: EnemyCompositionUnit,
  index: number,
  party: EnemyParty,
  plan: EncounterPlan,
): CombatUnit {
  const { context } = plan;
  const behavior = getAiBehaviorConfig(place);
  const creature = getCreatureConfig(place);
  // An empty list of traits is passed only where the behaviour says so outright. A place without
  // behaviour, or without that flag, passes undefined and leaves the traits to the generator.
  const person = generateMercenary(context.idFactory(`enemy-unit-${index}`), {
    name: place.name,
    backgroundId: place.bg,
    backgroundSource: 'ENEMY',
    traits: behavior?.inheritRandomTraits === false ? [] : undefined,
    rng: context.rng,
  });
  const born = creature ? growCreature(person, creature, index, plan) : armEnemy(person, place.aiType, party, plan);
  // Training comes before strengthening, and each rounds down on its own: 60 hit points with an
  // hpMult of 1.2 become 72, and a factor of 1.5 then makes 108.
  const grown = strengthen(behavior ? trainForKind(born, behavior) : born, statFactor(plan));
  // The fatigue penalty is taken from the final equipment and cannot push the maximum below 0.
  // Rows follow the index around the middle of the party: with six units, r runs from -5 to 0.
  return {
    ...grown,
    perks: [...place.perkIds],
    maxFatigue: Math.max(0, grown.maxFatigue - equipmentFatiguePenalty(grown.equipment)),
    morale: rollMorale(place.aiType, plan),
    team: 'ENEMY',
    combatPos: { q: enemyColumn, r: index - Math.floor(party.units.length / 2) - 2 },
    currentAP: creature?.turnStartAP ?? combatConstants.turnStartAP,
    crossbowLoaded: true,
    aiType: place.aiType,
    unitType: place.unitType,
    aiConfig: place.aiConfig,
    spawnTier: plan.tier,
    isBossUnit: plan.boss.isBossEntity,
  };
}

/**
 * The whole party starts in this column, so only the index keeps two of its units apart.
 */
const enemyColumn = 5;

/**
 * Rounds down, also below zero: 47 by 1.3 gives 61, but -3 by 1.3 gives -4.
 */
const scaled = (value: number, factor: number): number => Math.floor(value * factor);

/** The stats of a creature, and a natural weapon instead of gear. */
function growCreature(
  person: Mercenary,
  creature: CreatureConfig,
  index: number,
  { context, statMultiplier }: EncounterPlan,
): Mercenary {
  // Both defences stay as generated, because the spread keeps what the creature has no multiplier
  // for. Hit points are filled to the new maximum.
  const { stats } = person;
  const maxHp = scaled(person.maxHp, creature.hpMult);
  return {
    ...person,
    maxHp,
    hp: maxHp,
    stats: {
      ...stats,
      meleeSkill: scaled(stats.meleeSkill, creature.meleeSkillMult),
      initiative: scaled(stats.initiative, creature.initiativeMult),
      resolve: scaled(stats.resolve, creature.resolveMult),
      rangedSkill: scaled(stats.rangedSkill, creature.rangedSkillMult),
    },
    equipment: { ...emptyEquipment, mainHand: naturalWeapon(creature, index, context, statMultiplier) },
    bag: emptyBag,
  };
}

/**
 * The strength of the encounter has to go into the damage here, since `strengthen` does not touch
 * equipment. With a strength of 1.25, damage of 10 to 18 becomes 12 to 22.
 */
const naturalWeapon = (
  creature: CreatureConfig,
  index: number,
  { idFactory }: GenerationContext,
  strength: number,
): ItemInstance => ({
  id: idFactory(`enemy-natural-weapon-${index}`),
  name: creature.weaponName,
  description: creature.weaponDesc,
  type: 'WEAPON',
  value: 0,
  weight: 0,
  durability: 999,
  maxDurability: 999,
  damage: [scaled(creature.dmgMin, strength), scaled(creature.dmgMax, strength)],
  armorPen: creature.armorPen,
  armorDmg: creature.armorDmg,
  fatigueCost: creature.fatCost,
  range: 1,
  hitChanceMod: creature.hitMod,
  grantedAbilities: creature.grantedAbilities,
});

/**
 * Raises what a boss may spend on gear: a limit of 1000 becomes 1300.
 */
const bossValueFactor = 1.3;

function armEnemy(person: Mercenary, aiType: AiType, { topTier }: EnemyParty, plan: EncounterPlan): Mercenary {
  const { context, gear, boss, tier, siege } = plan;
  // A boss below the party's top tier gets gear one tier above his own, so tier 2 under a top tier
  // of 3 asks for 3. A boss who is at the top already takes the plan's equipment tier like the
  // rest.
  const isUpgraded = boss.isBossEntity && tier < topTier;
  const equipmentTier = Math.min(maxEnemyTier, isUpgraded ? tier + 1 : gear.equipmentTier);
  // The budget rule goes along only if it was written for the tier really used, with fractions
  // rounded up: 1.5 needs a rule for tier 2. An upgraded boss therefore drops a rule meant for a
  // lower tier.
  const { bag, ...worn } = generateEnemyEquipment(
    aiType,
    boss.isBossEntity ? scaled(gear.valueLimit, bossValueFactor) : gear.valueLimit,
    equipmentTier,
    {
      context,
      difficulty: gear.difficulty,
      minimumArmorValue: siege?.tier.defenderMinArmorValue,
      minimumHelmetValue: siege?.tier.defenderMinHelmetValue,
      equipmentBudgetRule: gear.budgetRule?.tier === Math.ceil(equipmentTier) ? gear.budgetRule : undefined,
    },
  );
  // A forced weapon replaces only the generated main hand; armour and bag still come from the
  // generation above. `inHands` runs afterwards so that it sees the weapon actually carried.
  const weapon = gear.forcedWeapon;
  const mainHand = weapon ? instanceFromTemplate(weapon, context.idFactory(`enemy-forced-weapon-${weapon.id}`)) : worn.mainHand;
  return { ...person, equipment: inHands({ ...worn, mainHand }), bag };
}

/** Adjusts stats and weapon damage to the unit's behaviour in `aiConfig`. */
function trainForKind(unit: Mercenary, kind: AiBehaviorConfig): Mercenary {
  const { stats, equipment } = unit;
  // Hit points, skills, initiative and resolve end at 1 or more, defences at 0 or more, however
  // harsh the behaviour is: a defence of 5 with a bonus of -10 ends at 0.
  const maxHp = Math.max(1, scaled(unit.maxHp, kind.hpMult));
  return {
    ...unit,
    maxHp,
    hp: maxHp,
    stats: {
      meleeSkill: Math.max(1, scaled(stats.meleeSkill, kind.meleeSkillMult)),
      rangedSkill: Math.max(1, scaled(stats.rangedSkill, kind.rangedSkillMult)),
      meleeDefense: Math.max(0, stats.meleeDefense + kind.meleeDefenseBonus),
      rangedDefense: Math.max(0, stats.rangedDefense + kind.rangedDefenseBonus),
      initiative: Math.max(1, stats.initiative + kind.initiativeBonus),
      resolve: Math.max(1, stats.resolve + kind.resolveBonus),
    },
    equipment: withWeaponDamage(equipment, kind.weaponDamageMult),
  };
}

function withWeaponDamage(equipment: Equipment, factor: number): Equipment {
  // Items without damage, and empty hands, pass unchanged. Both ends of the range stay at 1 or
  // more: 3 to 7 by 0.25 becomes 1 to 1. The item is copied, so the one passed in keeps its
  // damage.
  const weaken = (item: ItemInstance | null) =>
    item?.damage
      ? { ...item, damage: [Math.max(1, scaled(item.damage[0], factor)), Math.max(1, scaled(item.damage[1], factor))] as const }
      : item;
  return { ...equipment, mainHand: weaken(equipment.mainHand), offHand: weaken(equipment.offHand) };
}

const bossStats = { least: 1.3, factor: 1.08 };

function statFactor({ statMultiplier, boss }: EncounterPlan): number {
  // The minimum matters for weak encounters: a multiplier of 1.1 would give a boss 1.188, so he
  // gets 1.3, while 1.5 gives 1.62. The composition's own multiplier comes after it and can go
  // below: 1.3 by 0.9 is 1.17.
  const factor = boss.isBossEntity ? Math.max(bossStats.least, statMultiplier * bossStats.factor) : statMultiplier;
  return factor * (boss.composition?.statMultiplier ?? 1);
}

/** Never lowers stats, and leaves initiative alone. */
function strengthen(unit: Mercenary, factor: number): Mercenary {
  // A factor of 0.8 returns the very same unit, so weak encounters do not undo the minimums set in
  // training.
  if (factor <= 1) return unit;
  const { stats } = unit;
  // Rounding down can swallow a small gain: a defence of 3 by 1.2 stays 3.
  const maxHp = scaled(unit.maxHp, factor);
  return {
    ...unit,
    maxHp,
    hp: maxHp,
    stats: {
      meleeSkill: scaled(stats.meleeSkill, factor),
      rangedSkill: scaled(stats.rangedSkill, factor),
      meleeDefense: scaled(stats.meleeDefense, factor),
      rangedDefense: scaled(stats.rangedDefense, factor),
      resolve: scaled(stats.resolve, factor),
      initiative: stats.initiative,
    },
  };
}

/** By tier; 0 for higher tiers. */
const confidenceByTier = [0, 0.15, 0.3, 0.5];
const drilledConfidence = 0.2;
const bossConfidence = 0.25;
const maxConfidence = 0.9;

function rollMorale(aiType: AiType, { tier, boss, context }: EncounterPlan): MoraleState {
  // Returns before the random source is asked, so a berserker uses up no draw.
  if (aiType === 'BERSERKER') return 'CONFIDENT';
  const drilled = aiType === 'ARMY' || aiType === 'TANK' ? drilledConfidence : 0;
  // The shares add up before the cap: an ARMY boss of tier 3 has 0.5 + 0.2 + 0.25 = 0.95 and is
  // held at 0.9. At tier 0, without drill or boss, the chance is 0 and the unit is STEADY.
  const chance = (confidenceByTier[tier] ?? 0) + drilled + (boss.isBossEntity ? bossConfidence : 0);
  return context.rng() < Math.min(maxConfidence, chance) ? 'CONFIDENT' : 'STEADY';
}
