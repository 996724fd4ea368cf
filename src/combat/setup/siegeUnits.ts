/*
 * Turns the two sides of a siege into one starting line-up. The players are moved to the
 * attackers' side and the garrison is placed by placeGarrison, while ram, engineers, allies and
 * gate are created here through one shared builder. The attackers' positions come from the slot
 * table where the layout has them, and from a formula otherwise. Links between units are added
 * last, when the ids exist, and the same ids go into the scenario record.
 */
import { combatConstants } from '../../data/combatConstants';
import { emptyEquipment } from '../../data/items/labels';
import { generateMercenary } from '../../people/generation';
import type { AiType, CombatRole, CombatUnit, Hex, SiegeScenario, Team } from '../types';
import type { EncounterPlan, SiegePlan } from './encounterPlan';
import { generateEnemyEquipment, inHands } from './enemyGear';
import { placeGarrison, plainGearValue } from './siegeDefenders';
import { findSiegeSlot, siegeSlotsOf, slotHex } from './siegeSlots';

export interface SiegeLineUp {
  readonly units: readonly CombatUnit[];
  readonly siege: SiegeScenario;
}

/** The storming of a city: the band escorts a ram to the gate, allies at its side, and the garrison waits on the wall and behind it. */
export function lineUpSiege(
  players: readonly CombatUnit[],
  enemies: readonly CombatUnit[],
  insideCount: number,
  plan: EncounterPlan & { readonly siege: SiegePlan },
): SiegeLineUp {
  const { quest, tier, isFinale } = plan.siege;
  const { layoutId, ramStartQ, wallQ } = tier;
  const build = (prefix: string, given: ScenarioUnit) => buildScenarioUnit(prefix, given, plan);
  // Asks for a slot by its slotIndex, so a layout may list part of a group and leave the rest to
  // the formula.
  const placeOf = (role: 'RAM' | 'ENGINEER' | 'ALLY', index: number, otherwise: Hex): Hex =>
    slotHex(findSiegeSlot(layoutId, role, index) ?? otherwise);

  // The players take the PLAYER slots by place in the sorted list, whatever their slotIndex says.
  // Those beyond the last slot keep their r and start three hexes towards lower q: q -2 becomes
  // -5.
  const besiegers = players.map((unit, index) => {
    const { q, r } = unit.combatPos;
    return { ...unit, combatPos: slotHex(siegeSlotsOf(layoutId, 'PLAYER')[index] ?? { q: q - 3, r }) };
  });
  const garrison = placeGarrison(enemies, insideCount, plan);

  const ram = build('siege-ram', {
    name: '攻城车',
    team: 'PLAYER',
    combatPos: placeOf('RAM', 0, { q: ramStartQ, r: 0 }),
    combatRole: 'SIEGE_RAM',
    hp: tier.ramHp,
    aiType: 'TANK',
  });
  const engineers = countUp(tier.engineerCount).map((index) => {
    // Engineers come in pairs, one on each side of row 0: indices 0 to 3 get ranks 1, 1, 2, 2 and
    // so r -1, 1, -2, 2.
    const rank = 1 + Math.floor(index / 2);
    return build(`siege-engineer-${index}`, {
      name: `工程兵${index + 1}`,
      team: 'PLAYER',
      combatPos: placeOf('ENGINEER', index, { q: ramStartQ, r: index % 2 === 0 ? -rank : rank }),
      combatRole: 'SIEGE_ENGINEER',
      hp: Math.max(55, Math.round(70 + plan.tier * 12)),
      aiType: 'BANDIT',
    });
  });
  const allyCount = isFinale ? tier.finaleAllyCount : tier.allyCount;
  // Without slots the allies stand three rows apart around row 0: three of them get r -3, 0 and 3,
  // two get -3 and 0.
  const allies = countUp(allyCount).map((index) =>
    build(`siege-ally-${index}`, {
      name: `${allyNames[quest.routeId ?? 'SELF']}${index + 1}`,
      team: 'PLAYER',
      combatPos: placeOf('ALLY', index, { q: ramStartQ + 3, r: (index - Math.floor(allyCount / 2)) * 3 }),
      combatRole: 'SIEGE_ALLY',
      hp: Math.max(70, Math.round(85 + plan.tier * 15)),
      aiType: index % 2 === 0 ? 'ARMY' : 'TANK',
    }),
  );
  // The gate doesn't look for a slot: its q is that of the wall, and only its r depends on the
  // layout.
  const gate = build('siege-gate', {
    name: '城门',
    team: 'ENEMY',
    combatPos: { q: wallQ, r: layoutId === 'SIEGE_BORDER' ? -1 : 0 },
    combatRole: 'SIEGE_GATE',
    hp: tier.gateHp,
    aiType: 'TANK',
  });

  // The links run from engineer to ram and from ram to gate. If nobody in the garrison has the
  // role SIEGE_COMMANDER, its first unit is taken as commander, and an empty garrison leaves that
  // id ''.
  return {
    units: [
      ...besiegers,
      ...allies,
      ...engineers.map((engineer) => ({ ...engineer, linkedScenarioUnitId: ram.id })),
      { ...ram, linkedScenarioUnitId: gate.id },
      {
        ...gate,
        combatStructureDamageMult: tier.manualDamageMult,
        combatFootprintOffsets: tier.gateFootprintOffsets,
        ...(tier.gateTowerBlockedOffsets.length > 0 ? { combatImpassableOffsets: tier.gateTowerBlockedOffsets } : {}),
      },
      ...garrison,
    ],
    siege: {
      routeId: quest.routeId ?? 'SELF',
      stageId: quest.finaleStageId ?? '',
      tier: tier.tier,
      gateUnitId: gate.id,
      ramUnitId: ram.id,
      engineerUnitIds: engineers.map(({ id }) => id),
      allyUnitIds: allies.map(({ id }) => id),
      commanderUnitId: (garrison.find(({ combatRole }) => combatRole === 'SIEGE_COMMANDER') ?? garrison[0])?.id ?? '',
      ramDamage: tier.ramDamage,
      ramAdvanceDistance: tier.ramAdvanceDistance,
      requiredEngineers: tier.requiredEngineerCount,
      commanderMoraleDifficultyMod: tier.commanderMoraleDifficultyMod,
      layoutId,
    },
  };
}

const allyNames = { QIN: '秦军援兵', FEUDATORY: '诸侯援兵', SELF: '自立乡勇' };

const countUp = (count: number): number[] => Array.from({ length: count }, (_, index) => index);

interface ScenarioUnit {
  readonly name: string;
  readonly team: Team;
  readonly combatPos: Hex;
  readonly combatRole: CombatRole;
  readonly hp: number;
  readonly aiType: AiType;
}

/**
 * Goes over the generated stats of ram and gate, so that no defense rolled for a person carries
 * over to a structure.
 */
const fearless = { resolve: 999, meleeDefense: 0, rangedDefense: 0 };
const helperResolve = 55;

/**
 * Ram and gate are generated as people too, which gives them the fields of a person, and then lose
 * gear and defense. Two tiers meet here: plan.tier is the number that sets gear and spawnTier,
 * siege.tier the table row with the ram's values.
 */
function buildScenarioUnit(prefix: string, given: ScenarioUnit, plan: EncounterPlan & { readonly siege: SiegePlan }): CombatUnit {
  const { context, gear, tier, siege } = plan;
  const isRam = given.combatRole === 'SIEGE_RAM';
  const isStructure = isRam || given.combatRole === 'SIEGE_GATE';
  const person = generateMercenary(context.idFactory(prefix), {
    name: given.name,
    backgroundId: given.combatRole === 'SIEGE_ENGINEER' ? 'LABORER' : undefined,
    traits: [],
    fixedHp: given.hp,
    fixedResolve: isStructure ? fearless.resolve : helperResolve,
    rng: context.rng,
  });
  const equipment = isStructure
    ? emptyEquipment
    : inHands(
        generateEnemyEquipment(given.aiType, plainGearValue(plan), tier, {
          context,
          difficulty: gear.difficulty,
          equipmentBudgetRule: gear.budgetRule,
        }),
      );
  const initiative = isRam ? siege.tier.ramInitiative : person.stats.initiative;
  // The order of the spreads matters: given follows person, so that the name, place, role and HP
  // of the siege win. Of these units only the ram starts with action points.
  return {
    ...person,
    ...given,
    maxHp: given.hp,
    stats: { ...person.stats, ...(isStructure ? fearless : {}), initiative },
    equipment,
    bag: [],
    currentAP: isRam ? combatConstants.turnStartAP : 0,
    crossbowLoaded: true,
    unitType: isStructure ? 'UNDEAD' : 'HUMANOID',
    aiConfig: isStructure ? ['MORALE_IMMUNE'] : [],
    spawnTier: tier,
    isAiControlled: true,
    isScenarioUnit: true,
    isCombatStructure: isStructure,
    countsForTeamRout: false,
  };
}
