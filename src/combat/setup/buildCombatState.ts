/*
 * Turns a party, its surroundings and one hostile entity into the starting state of a battle.
 * `planEncounter` first settles the tier, difficulty, kind, boss and random source, and the later
 * steps read that plan. Band and enemies are built apart and joined into one list, which then
 * passes through specialist perks, a recorded opening and the surround counts, each step taking
 * the list that the last one returned. The steps share one random source, so an added, dropped or
 * moved draw changes everything drawn after it.
 */
import { combatConstants } from '../../data/combatConstants';
import { terrainTypeFromEnvironment } from '../../data/tileEnvironment';
import { getDeployableMembers } from '../../people/roster';
import type { MoraleState } from '../../people/types';
import type { Camp, Party, WorldEntity, WorldTile } from '../../world/types';
import { buildCombatEnvironment, isLegacyStandaloneTerrainType } from '../field/environment';
import { updateSurroundCounts } from '../rules/footprint';
import { getEffectiveInitiative } from '../rules/hitChance';
import type { CombatEncounter, CombatUnit, EncounterOptions } from '../types';
import { applyCampChampion } from './champions';
import { planEncounter, type EncounterPlan } from './encounterPlan';
import { gatherEnemyParty, type EnemyParty } from './enemyParty';
import { getEnemyEquipmentBudget } from './enemyTiers';
import { buildEnemyCombatUnit } from './enemyUnit';
import { applyOpeningMode, findOpeningMode, orderOpening } from './openings';
import { buildPlayerCombatUnit } from './playerUnit';
import { lineUpSiege, type SiegeLineUp } from './siegeUnits';
import { assignSpecialistPerks } from './specialists';
import { grantEnemyUniqueItem } from './uniqueGear';

/**
 * Builds the battle for an encounter; only its terrain is added later. Random numbers are drawn in a fixed order, so that equal
 * numbers give equal battles: the enemy party, its change in size, each enemy (person, gear, morale), a unique piece, the units
 * of a siege, the specialists, the turn order.
 */
export function buildCombatState(
  party: Party,
  tiles: readonly WorldTile[],
  camps: readonly Camp[],
  entity: WorldEntity,
  options: EncounterOptions = {},
): CombatEncounter {
  const plan = planEncounter(party, camps, entity, options);
  const environment = buildCombatEnvironment(party, tiles, camps, entity, options);
  // Null for an ordinary battle; an opening changes the perks, positions, turn order, round and
  // log below.
  const opening = findOpeningMode(options.openingMode);

  const enemyParty = gatherEnemyParty(plan);
  const enemies = buildEnemies(enemyParty, plan);
  const players = buildPlayers(party, options);
  const { units: gathered, siege } = lineUp(players, enemies, enemyParty, plan);
  // Fixed and recorded battles pass false at the end, as their units should stay as the tables
  // have them.
  const trained = assignSpecialistPerks(gathered, plan.tier, plan.difficulty, plan.context.rng, !plan.isFixed && !opening);
  const placed = opening ? applyOpeningMode(trained, opening) : trained;
  // Must follow the opening, which moves units: counts taken earlier would describe the formation
  // they have left.
  const units = updateSurroundCounts(placed, {});
  const order = orderByInitiative(units, plan);

  // `??` lets a seed of 0 through; only a missing override falls back on the entity's seed.
  const terrainSeed = options.terrainSeedOverride ?? entity.pendingCombatTerrainSeed;
  const { boss } = plan;
  // When settlement is suppressed, the ids of the boss and his camp are returned empty, while the
  // loot ids and the tier remain.
  const isSettled = !options.suppressBossWorldSettlement;
  return {
    combatState: {
      units,
      turnOrder: opening ? orderOpening(order, units, opening) : order,
      currentUnitIndex: 0,
      round: opening ? 2 : 1,
      combatLog: [openingText(plan, opening !== null)],
      terrainType: options.terrainTypeOverride || terrainTypeFromEnvironment(environment),
      environment: isLegacyStandaloneTerrainType(options.terrainTypeOverride) ? undefined : environment,
      difficulty: plan.difficulty,
      terrainSeed: terrainSeed === undefined ? undefined : Math.floor(terrainSeed),
      encounterKind: plan.kind,
      campEntityType: options.campEntityTypeOverride ?? plan.camp?.entityType ?? plan.enemyType,
      campId: plan.camp?.id ?? entity.campId,
      factionTactics: plan.enemyType,
      siege,
    },
    encounterEnemyName: plan.enemyName,
    encounterEnemyType: plan.enemyType,
    bossLootIds: boss.lootIds,
    bossCampId: (isSettled && boss.camp?.id) || '',
    bossId: isSettled && boss.isBossEntity ? boss.id : '',
    tier: plan.tier,
  };
}

function buildEnemies(party: EnemyParty, plan: EncounterPlan): readonly CombatUnit[] {
  const built = party.units.map((place, index) => buildEnemyCombatUnit(place, index, party, plan));
  // `championIndex` counts places in `party.units`, so this list must keep the same order and
  // length. A matching index requires a plan whose camp has a champion.
  const units = built.map((unit, index) =>
    index === party.championIndex ? applyCampChampion(unit, plan.camp!.champion!) : unit,
  );
  const { gear, isFixed, isCampDefense, kind, boss } = plan;
  // One excluded case is enough: a fixed battle, a camp defence, a siege, or a boss who brings
  // loot of his own.
  const mayBearUnique = !isFixed && !isCampDefense && kind !== 'SIEGE' && boss.lootIds.length === 0;
  if (!mayBearUnique) return units;
  // The plan's own budget rule takes precedence over the one for the tier. The champion already
  // has his gear at this point.
  return grantEnemyUniqueItem(units, gear.budgetRule ?? getEnemyEquipmentBudget(plan.tier), plan.difficulty, plan.context);
}

/**
 * Only the sign counts: modifiers of 1 and 5 both give `CONFIDENT`.
 */
const partyMorale = (modifier: number): MoraleState => (modifier > 0 ? 'CONFIDENT' : modifier < 0 ? 'WAVERING' : 'STEADY');

const buildPlayers = ({ mercenaries, day, moraleModifier }: Party, { playerAiOverrides }: EncounterOptions): CombatUnit[] =>
  getDeployableMembers(mercenaries, day).map((member) =>
    buildPlayerCombatUnit(member, partyMorale(moraleModifier), playerAiOverrides?.get(member.id)),
  );

function lineUp(
  players: readonly CombatUnit[],
  enemies: readonly CombatUnit[],
  { baseCount }: EnemyParty,
  plan: EncounterPlan,
): Partial<Pick<SiegeLineUp, 'siege'>> & Pick<SiegeLineUp, 'units'> {
  const { siege } = plan;
  if (!siege) return { units: [...players, ...enemies] };
  // Only enemies beyond the base count can start inside. With a bonus of 4 and a base of 8, eleven
  // enemies put 3 inside, and a party shrunk to 6 puts none there.
  const insideCount = Math.max(0, Math.min(siege.tier.interiorDefenderBonus, enemies.length - baseCount));
  // `siege` is passed again because the check above has narrowed it to a value that is present,
  // which the plan's own type doesn't say.
  return lineUpSiege(players, enemies, insideCount, { ...plan, siege });
}

/** Units with equal initiative keep their order in the list: the band comes before its enemies. */
function orderByInitiative(units: readonly CombatUnit[], { context }: EncounterPlan): string[] {
  // A negative setting counts as no jitter, and then no random numbers are drawn here.
  const jitter = Math.max(0, combatConstants.turnOrderInitiativeRandomness);
  // Each key is drawn once, before sorting. Drawing inside the comparison would make it contradict
  // itself and use a varying number of draws. With a jitter of 5, a unit at 100 that draws 0.9
  // gets 104.5 and goes before one at 103 that draws 0.1 and gets 103.5.
  const keyed = units.map((unit) => ({
    id: unit.id,
    key: getEffectiveInitiative(unit) + (jitter > 0 ? context.rng() * jitter : 0),
  }));
  // `sort` is stable, which is what keeps equal keys in list order.
  return keyed.sort((a, b) => b.key - a.key).map(({ id }) => id);
}

function openingText({ enemyName, isFixed, tier, day, tierLabel }: EncounterPlan, isRecorded: boolean): string {
  // Tested first, since a recorded battle can be a fixed one as well.
  if (isRecorded) return `录制开场：${enemyName} 已与我方接敌，战斗从混战中段开始。`;
  if (isFixed) return `GM战斗开始：${enemyName}（固定 T${tier} 编制）。`;
  // The day may have a fraction: 12.7 is shown as day 12.
  return `与 ${enemyName} 激战开始！（第${Math.floor(day)}天，${tierLabel}难度）`;
}
