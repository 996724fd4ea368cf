/*
 * Gives each enemy in a stormed city a role, a post and gear to suit it. `placeGarrison` first
 * picks the commander, then the wall archers from those left outside, and then walks through the
 * units once in their given order, handing out posts. Slots of the layout come first, computed
 * hexes after them. Units are told apart by object identity, so the chosen ones must be the very
 * objects in the list. Whoever changes his weapon gets new gear from the same generator and keeps
 * his stats, while the commander's are raised.
 */
import { equipmentTemplatesById } from '../../data/items/catalogue';
import type { Equipment, ItemInstance } from '../../data/items/types';
import { pickWithRng } from '../../data/random';
import type { AiType, CombatUnit, Hex } from '../types';
import type { EncounterPlan, SiegePlan } from './encounterPlan';
import { changeGear, enemyItem, generateEnemyEquipment, inHands, type EnemyGear } from './enemyGear';
import { findSiegeSlot, siegeSlotsOf, slotHex, type SiegeDeploymentSlot } from './siegeSlots';
import { findSiegeCommander, type SiegeCommander, type SiegeTier } from './siegeTiers';

/* Who holds what when a city is stormed: archers the wall, a commander the yard behind it, the others the streets. */

type SiegeEncounter = EncounterPlan & { readonly siege: SiegePlan };
type Post = Pick<SiegeDeploymentSlot, 'q' | 'r' | 'reserveUntilGateBreached'>;

export function placeGarrison(enemies: readonly CombatUnit[], insideCount: number, plan: SiegeEncounter): CombatUnit[] {
  const { layoutId } = plan.siege.tier;
  // The units inside are the last ones of the list. Counting from the length also works for 0,
  // where a slice from -0 would take everybody.
  const inside = new Set(enemies.slice(enemies.length - insideCount));
  const commander = chooseCommander(enemies, inside);
  const wallPosts = wallPostsOf(plan.siege.tier);
  // The smallest of three limits counts: 4 posts, 10 enemies and an archer count of 3 give 3
  // archers. One enemy is held back for the commander, and there are never more archers than
  // posts.
  const archers = chooseWallArchers(
    enemies.filter((unit) => unit !== commander && !inside.has(unit)),
    Math.min(wallPosts.length, Math.max(0, enemies.length - 1), plan.siege.archerCount),
  );

  // How many posts of each kind are gone. `nextPost` counts up as it answers, so it may be called
  // only once for each unit.
  const taken = { wall: 0, yard: 0, inside: 0 };
  const nextPost = (unit: CombatUnit): Post => {
    if (inside.has(unit)) {
      // The counter has already gone up, hence the -1. Spare hexes continue after the yard: with 7
      // yard units placed, the first inside unit without a slot gets index 7. This works because
      // those inside come last in the list.
      return findSiegeSlot(layoutId, 'INTERIOR', taken.inside++) ?? spareHex(taken.yard + taken.inside - 1, plan.siege.tier);
    }
    return findSiegeSlot(layoutId, 'MELEE', taken.yard++) ?? spareHex(taken.yard - 1, plan.siege.tier);
  };
  return enemies.map((unit) => {
    if (unit === commander) return appointCommander(unit, plan);
    if (archers.has(unit)) {
      // A born archer keeps his own gear; only the others are given a bow. The post exists, as the
      // number of archers was limited by the posts.
      const archer = unit.aiType === 'ARCHER' ? unit : rearm(unit, 'ARCHER', '城头弓手', plan);
      return station({ ...archer, combatRole: 'SIEGE_WALL_DEFENDER' }, wallPosts[taken.wall++]!);
    }
    // An archer left over from the wall, or one inside, becomes a foot soldier and gets gear for
    // close combat.
    return station(unit.aiType === 'ARCHER' ? rearm(unit, 'ARMY', '城内守军', plan) : unit, nextPost(unit));
  });
}

const station = (unit: CombatUnit, post: Post): CombatUnit => ({
  ...unit,
  combatPos: slotHex(post),
  siegeReserveUntilGateBreached: post.reserveUntilGateBreached,
});

const openPost = ({ q, r }: Hex): Post => ({ q, r, reserveUntilGateBreached: false });

/** Ranks of five behind the wall, for units without a slot in the layout. */
function spareHex(index: number, { layoutId, wallQ }: SiegeTier): Post {
  // With the wall at q 3, index 7 is in rank 1 and stands at (5, -1), or at (8, -1) in the border
  // layout. Within a rank, every second hex stays free.
  const rank = Math.floor(index / 5);
  return openPost({ q: wallQ + (layoutId === 'SIEGE_BORDER' ? 4 : 1) + rank, r: ((index % 5) - 2) * 2 - rank });
}

function wallPostsOf({ layoutId, wallQ }: SiegeTier): readonly Post[] {
  const slots = siegeSlotsOf(layoutId, 'ARCHER');
  // Without slots in the layout, four posts right behind the wall serve instead, with the middle
  // row left open.
  return slots.length > 0 ? slots : [-4, -2, 2, 4].map((r) => openPost({ q: wallQ + 1, r }));
}

const isLineSoldier = ({ aiType }: CombatUnit): boolean => aiType === 'ARMY' || aiType === 'TANK';

/** The soldier of the line with the most resolve, else whoever has the most. */
function chooseCommander(enemies: readonly CombatUnit[], inside: ReadonlySet<CombatUnit>): CombatUnit | undefined {
  const outside = enemies.filter((unit) => !inside.has(unit));
  // Being a soldier of the line outweighs resolve: ARMY with 40 goes before BERSERKER with 70.
  // Equals keep their order, the list is copied before sorting, and an empty one gives undefined.
  return [...(outside.length > 0 ? outside : enemies)].sort(
    (a, b) => Number(isLineSoldier(b)) - Number(isLineSoldier(a)) || b.stats.resolve - a.stats.resolve,
  )[0];
}

/** Archers first, then others, who get a bow. */
function chooseWallArchers(candidates: readonly CombatUnit[], count: number): ReadonlySet<CombatUnit> {
  const shooters = candidates.filter(({ aiType }) => aiType === 'ARCHER');
  const others = candidates.filter(({ aiType }) => aiType !== 'ARCHER');
  // With five shooters and three posts, the first three go up, and the caller rearms the other
  // two.
  return new Set([...shooters, ...others].slice(0, count));
}

const gearOptions = ({ context, gear, siege }: SiegeEncounter) => ({
  context,
  difficulty: gear.difficulty,
  minimumArmorValue: siege.tier.defenderMinArmorValue,
  minimumHelmetValue: siege.tier.defenderMinHelmetValue,
  equipmentBudgetRule: gear.budgetRule,
});

/**
 * Keeps small budgets usable: a limit of 150 by 0.65 gives 97 and is raised to 120, while 400
 * gives 260.
 */
const leastGearValue = 120;
const gearValue = ({ gear }: SiegeEncounter, factor: number): number =>
  Math.max(leastGearValue, Math.floor(gear.valueLimit * factor));

/** The gear budget of the besiegers' allies, and of defenders who need another weapon for their post. */
export const plainGearValue = (plan: SiegeEncounter): number => gearValue(plan, 0.65);

function rearm(unit: CombatUnit, aiType: AiType, duty: string, plan: SiegeEncounter): CombatUnit {
  // The whole outfit is replaced, not just the weapon, and the bag along with it, so that
  // everything suits the new kind of fighter.
  const gear = generateEnemyEquipment(aiType, plainGearValue(plan), plan.tier, gearOptions(plan));
  return { ...changeGear(unit, inHands(gear)), name: `${duty}·${unit.name}`, aiType, bag: gear.bag };
}

function appointCommander(unit: CombatUnit, plan: SiegeEncounter): CombatUnit {
  const { quest, tier, isFinale } = plan.siege;
  // An empty name falls through to the next one just like a missing one. It is settled before the
  // build, because the preset is looked up by it.
  const name = quest.siegeCommanderName || quest.targetEntityName || '守城主将';
  const post = findSiegeSlot(tier.layoutId, 'COMMANDER', 0) ?? openPost({ q: tier.wallQ + 5, r: 0 });
  return {
    ...station(buildSiegeCommander(unit, name, plan), post),
    name,
    combatRole: 'SIEGE_COMMANDER',
    isBossUnit: isFinale,
    countsForTeamRout: true,
  };
}

function buildSiegeCommander(unit: CombatUnit, name: string, plan: SiegeEncounter): CombatUnit {
  const { commanderHpMultiplier, commanderStatMultiplier, commanderEquipmentValueMultiplier } = plan.siege.tier;
  const preset = findSiegeCommander(name);
  const aiType = preset?.aiType ?? unit.aiType ?? 'ARMY';
  // Gear is issued even to a commander with a preset: it fills in for a main hand, armour or
  // helmet that the table does not supply, and his bag comes from it.
  const issued = generateEnemyEquipment(aiType, gearValue(plan, commanderEquipmentValueMultiplier), plan.tier, gearOptions(plan));
  const maxHp = Math.max(1, Math.round(unit.maxHp * commanderHpMultiplier));
  // Rounds to the nearest, then applies the minimum: 11 by 1.25 gives 14. Initiative is not
  // raised.
  const raised = (value: number, least: number) => Math.max(least, Math.round(value * commanderStatMultiplier));
  const { stats } = unit;
  return {
    ...changeGear(unit, preset ? ownGear(preset, issued, plan) : inHands(issued)),
    aiType,
    bag: issued.bag,
    maxHp,
    hp: maxHp,
    stats: {
      meleeSkill: raised(stats.meleeSkill, 1),
      rangedSkill: raised(stats.rangedSkill, 1),
      meleeDefense: raised(stats.meleeDefense, 0),
      rangedDefense: raised(stats.rangedDefense, 0),
      resolve: raised(stats.resolve, 1),
      initiative: stats.initiative,
    },
    morale: 'CONFIDENT',
  };
}

/** The commander's own gear as the table names it. Its unique pieces always drop. */
function ownGear(preset: SiegeCommander, issued: EnemyGear, { context }: SiegeEncounter): Equipment {
  const own = (id: string): ItemInstance | null => {
    const template = equipmentTemplatesById.get(id);
    // Null for an unknown id is what lets the issued piece step in below.
    if (!template) return null;
    const item = enemyItem(template, context);
    return template.rarity === 'UNIQUE' ? { ...item, guaranteedEquipmentLoot: true } : item;
  };
  const oneOf = (pool: readonly string[]): ItemInstance | null => {
    // Unknown ids are removed before the draw, so they cannot win it. If none is left, no random
    // number is used.
    const known = pool.filter((id) => equipmentTemplatesById.has(id));
    return known.length > 0 ? own(pickWithRng(known, context.rng)!) : null;
  };
  const mainHand = own(preset.mainHandId) ?? issued.mainHand;
  // The off hand has no issued piece to fall back on: an empty pool leaves it empty, and a
  // two-handed weapon skips the draw.
  return inHands({
    mainHand,
    offHand: mainHand?.twoHanded ? null : oneOf(preset.offHandPool),
    armor: oneOf(preset.armorPool) ?? issued.armor,
    helmet: oneOf(preset.helmetPool) ?? issued.helmet,
  });
}
