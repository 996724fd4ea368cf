/*
 * Decides who has to check morale, how hard the check is and what comes of it. The functions for a
 * death, a heavy blow or a kill pick the units and hand them to rollMoraleCheck, which sets
 * resolve plus a random roll against a base difficulty plus the weight of the situation. Nothing
 * here changes a unit or the state: results are only reported, and newMorale takes effect when the
 * caller applies it. The blow or death itself must already show in the units passed in.
 */
import { combatConstants } from '../../data/combatConstants';
import { getPerkEffectValue } from '../../data/perks';
import type { MoraleState } from '../../people/types';
import type { BattleRandom, CombatState, CombatUnit } from '../types';
import { countAdjacentAllies, countAdjacentEnemies, isActiveUnit } from './footprint';
import { hexDistance } from './hex';
import { getMoraleEffects, getMoraleIndex, moraleFromIndex } from './moraleStates';
import { hasPerk } from './perkEffects';

export type MoraleTrigger =
  | 'ALLY_DEATH'
  | 'HEAVY_DAMAGE'
  | 'MASS_CASUALTY'
  | 'ALLY_FLEEING'
  | 'TURN_START'
  | 'ENEMY_KILLED'
  | 'TERROR'
  | 'COMMANDER_DEATH'
  | 'SURROUNDED';

export interface MoraleCheckResult {
  readonly unitId: string;
  readonly unitName: string;
  readonly previousMorale: MoraleState;
  readonly newMorale: MoraleState;
  readonly trigger: MoraleTrigger;
  /**
   * Success isn't the same as a change: a passed ALLY_DEATH check leaves morale alone, a passed
   * ENEMY_KILLED check can raise it, and a unit already fleeing fails without falling. Compare
   * previousMorale with newMorale to see a change.
   */
  readonly success: boolean;
  /** Resolve plus the random roll; 999 for units immune to fear. */
  readonly roll: number;
  readonly randomRoll: number;
  /** 0 where nothing was rolled. */
  readonly difficulty: number;
}

export interface MoraleContext {
  /** For a SURROUNDED check: the enemy whose move caused it. */
  readonly sourceUnit?: CombatUnit;
}

export const platformRandom: BattleRandom = () => Math.random();

/** Gates and rams have no morale, and nobody checks his when they are destroyed. */
export const hasMorale = (unit: CombatUnit): boolean => !unit.isCombatStructure;

/**
 * Such units still count for others as allies, enemies and casualties; only their own rolls are
 * left out.
 */
export const isMoraleImmune = (unit: Pick<CombatUnit, 'unitType' | 'aiConfig'>): boolean =>
  unit.unitType === 'UNDEAD' || unit.aiConfig?.includes('MORALE_IMMUNE') === true;

// What weighs on a unit

/** The units with morale, with the allies and the enemies of one of them. */
interface Company {
  /**
   * Includes the dead and those who left, which the casualty share needs; the other two lists hold
   * active units only.
   */
  readonly everyone: readonly CombatUnit[];
  readonly allies: readonly CombatUnit[];
  readonly enemies: readonly CombatUnit[];
}

function companyOf(unit: CombatUnit, state: CombatState): Company {
  const everyone = state.units.filter(hasMorale);
  const active = everyone.filter(isActiveUnit);
  return {
    everyone,
    allies: active.filter((other) => other.team === unit.team && other.id !== unit.id),
    enemies: active.filter((other) => other.team !== unit.team),
  };
}

function outnumberedMod({ allies, enemies }: Company): number {
  // The allies leave out the unit itself, so 1 is added: five enemies against a unit with one ally
  // are an excess of 3.
  const excess = enemies.length - (allies.length + 1);
  return excess > 0 ? Math.min(combatConstants.moraleOutnumberModMax, excess * combatConstants.moraleOutnumberModPerUnit) : 0;
}

/**
 * Math.max turns an empty list into a share of 0 instead of NaN.
 */
const deadShare = (members: readonly CombatUnit[]): number =>
  members.filter((member) => member.isDead).length / Math.max(1, members.length);

const casualtyMod = (unit: CombatUnit, { everyone }: Company): number =>
  Math.floor(deadShare(everyone.filter((other) => other.team === unit.team)) * combatConstants.moraleCasualtyRateMod);

function woundMod({ hp, maxHp }: CombatUnit): number {
  // The quarter goes first, since it lies within the half as well. The borders belong to the
  // milder case: 15 of 60 HP gets the half's mod, 30 of 60 none.
  if (hp / maxHp < 0.25) return combatConstants.moraleLowHpQuarterMod;
  return hp / maxHp < 0.5 ? combatConstants.moraleLowHpHalfMod : 0;
}

/**
 * Grows with each fleeing ally in the radius, without an upper limit.
 */
const nearbyFlightMod = (unit: CombatUnit, { allies }: Company): number =>
  combatConstants.moraleNearbyFleeingMod *
  allies.filter((ally) => ally.morale === 'FLEEING' && isWithin(combatConstants.moraleChainFearRadius, ally, unit)).length;

const isWithin = (radius: number, a: CombatUnit, b: CombatUnit): boolean => hexDistance(a.combatPos, b.combatPos) <= radius;

/**
 * The Record type demands an entry for each trigger, so a new one doesn't compile until its weight
 * is set.
 */
const triggerMods: Readonly<Record<MoraleTrigger, (state: CombatState, context: MoraleContext) => number>> = {
  ALLY_DEATH: () => combatConstants.moraleTriggerAllyDeathMod,
  HEAVY_DAMAGE: () => combatConstants.moraleTriggerHeavyDamageMod,
  MASS_CASUALTY: () => combatConstants.moraleTriggerMassCasualtyMod,
  ALLY_FLEEING: () => combatConstants.moraleTriggerAllyFleeingMod,
  TURN_START: () => combatConstants.moraleTriggerTurnStartMod,
  ENEMY_KILLED: () => combatConstants.moraleTriggerEnemyKilledMod,
  TERROR: () => combatConstants.moraleTriggerTerrorMod,
  // Without a siege it adds nothing, and a negative mod can't make the check easier.
  COMMANDER_DEATH: ({ siege }) => Math.max(0, siege?.commanderMoraleDifficultyMod ?? 0),
  SURROUNDED: (_, { sourceUnit }) => combatConstants.moraleTriggerSurroundedMod + getSurroundThreatMod(sourceUnit),
};

/** A boss or a strong unit makes a SURROUNDED check harder than a weak one does. */
function getSurroundThreatMod(source?: CombatUnit): number {
  if (!source) return combatConstants.moraleSurroundThreatNormalMod;
  if (source.isBossUnit) return combatConstants.moraleSurroundThreatBossMod;
  // Strength is asked before weakness, so a high level outweighs a low spawn tier. A unit without
  // a spawn tier is judged by level alone and never counts as weak.
  const { spawnTier, level } = source;
  const isVeteran = spawnTier !== undefined && spawnTier >= combatConstants.moraleSurroundStrongMinSpawnTier;
  if (isVeteran || level >= combatConstants.moraleSurroundStrongMinLevel) return combatConstants.moraleSurroundThreatStrongMod;
  return spawnTier !== undefined && spawnTier <= combatConstants.moraleSurroundWeakMaxSpawnTier
    ? combatConstants.moraleSurroundThreatWeakMod
    : combatConstants.moraleSurroundThreatNormalMod;
}

/** What a war banner nearby takes off the difficulty, so 0 or less. The bannerman with the most resolve counts. */
export function getBannerAuraMoraleMod(unit: CombatUnit, state: Pick<CombatState, 'units'>): number {
  if (unit.team !== 'PLAYER' || !isActiveUnit(unit)) return 0;
  // The unit itself isn't left out, so a bannerman gains from his own banner.
  const comforts = state.units
    .filter((other) => other.isBannerman && other.team === 'PLAYER' && isActiveUnit(other))
    .filter((bannerman) => isWithin(combatConstants.moraleBannerAuraRadius, bannerman, unit))
    .map(({ stats }) => Math.floor(Math.max(0, stats.resolve) * combatConstants.moraleBannerAuraResolveRatio));
  // The 0 inside Math.max covers an empty list, which would give −Infinity, and subtracting from 0
  // avoids a −0.
  return 0 - Math.max(0, ...comforts);
}

/** These checks can only raise morale. Adjacent units don't count for them. */
const isHopeful = (trigger: MoraleTrigger): boolean => trigger === 'TURN_START' || trigger === 'ENEMY_KILLED';

/**
 * Enemies beside a unit press only from the second on, up to a maximum. The mod for allies is
 * negative, so there Math.max is the limit: it keeps the relief from growing further.
 */
function pressedMod(unit: CombatUnit, state: CombatState, { everyone }: Company): number {
  const enemies = countAdjacentEnemies(unit, everyone, state);
  const allies = countAdjacentAllies(unit, everyone, state);
  return (
    Math.min(
      combatConstants.moraleAdjacentEnemyModMax,
      Math.max(0, enemies - 1) * combatConstants.moraleAdjacentEnemyModPerExtra,
    ) + Math.max(combatConstants.moraleAdjacentAllyModMax, allies * combatConstants.moraleAdjacentAllyModPerUnit)
  );
}

/** What the situation adds to the base difficulty. */
export function computeMoraleDifficulty(
  unit: CombatUnit,
  state: CombatState,
  trigger: MoraleTrigger,
  context: MoraleContext = {},
): number {
  const company = companyOf(unit, state);
  return (
    outnumberedMod(company) +
    casualtyMod(unit, company) +
    woundMod(unit) +
    nearbyFlightMod(unit, company) +
    triggerMods[trigger](state, context) +
    getBannerAuraMoraleMod(unit, state) +
    (isHopeful(trigger) ? 0 : pressedMod(unit, state, company))
  );
}

// The check

function resolveOf(unit: CombatUnit, state: CombatState, trigger: MoraleTrigger): number {
  const commandsHimself = hasPerk(unit, 'bg_command_self') ? getPerkEffectValue('bg_command_self', 'resolveBonus') : 0;
  // Counts for heavy blows only, and once, however many menacing enemies are in range.
  const menace =
    trigger === 'HEAVY_DAMAGE' && isMenaced(unit, state) ? getPerkEffectValue('bg_menace_presence', 'resolvePenalty') : 0;
  const gorged = (unit.gorgeStacks ?? 0) * combatConstants.moraleGorgeResolveBonusPerStack;
  const enemyBonus = unit.team === 'ENEMY' ? combatConstants.moraleEnemyResolveBonus : 0;
  return unit.stats.resolve + commandsHimself - menace + gorged + enemyBonus;
}

const isMenaced = (unit: CombatUnit, { units }: CombatState): boolean =>
  units.some(
    (other) =>
      other.team !== unit.team &&
      isActiveUnit(other) &&
      hasPerk(other, 'bg_menace_presence') &&
      isWithin(getPerkEffectValue('bg_menace_presence', 'range'), other, unit),
  );

/**
 * `shortfall` is difficulty minus roll, so 0 or less is a success. Hopeful triggers don't lower
 * morale on a failure, and the others don't raise it on a success.
 */
function moraleAfter(unit: CombatUnit, trigger: MoraleTrigger, shortfall: number): MoraleState {
  const success = shortfall <= 0;
  const index = getMoraleIndex(unit.morale);
  // A rallied unit jumps over BREAKING to WAVERING; one that isn't fleeing gains nothing here.
  if (trigger === 'TURN_START') return success && unit.morale === 'FLEEING' ? 'WAVERING' : unit.morale;
  if (trigger === 'ENEMY_KILLED') return success && index > 0 ? moraleFromIndex(index - 1) : unit.morale;
  if (success) return unit.morale;
  // With a margin of 20, a shortfall of 20 costs one step and 21 costs two. From BREAKING, two
  // steps may lead past the end of the ladder, which moraleFromIndex has to cope with.
  const drop = shortfall > combatConstants.moraleFailMarginDoubleDrop ? 2 : 1;
  return moraleFromIndex(
    index + (trigger === 'SURROUNDED' ? Math.min(drop, combatConstants.moraleSurroundFailMaxDropSteps) : drop),
  );
}

type Outcome = Partial<Omit<MoraleCheckResult, 'unitId' | 'unitName' | 'previousMorale' | 'trigger'>>;

/**
 * The defaults describe a passed check without a draw or a change. `outcome` is spread last so
 * that its values win.
 */
const resultFor = (unit: CombatUnit, trigger: MoraleTrigger, outcome: Outcome): MoraleCheckResult => ({
  unitId: unit.id,
  unitName: unit.name,
  previousMorale: unit.morale,
  newMorale: unit.morale,
  trigger,
  success: true,
  roll: 0,
  randomRoll: 0,
  difficulty: 0,
  ...outcome,
});

/** A roll equal to the difficulty succeeds. */
export function rollMoraleCheck(
  unit: CombatUnit,
  state: CombatState,
  trigger: MoraleTrigger,
  random: BattleRandom = platformRandom,
  context: MoraleContext = {},
): MoraleCheckResult {
  // Immunity is asked before flight, and both return before the draw, so these units don't move a
  // seeded sequence on.
  if (isMoraleImmune(unit)) return resultFor(unit, trigger, { roll: 999 });
  if (unit.morale === 'FLEEING' && !isHopeful(trigger)) return resultFor(unit, trigger, { success: false });

  const resolve = resolveOf(unit, state, trigger);
  // A draw from 0 up to but not including 1 gives 0 to 30.
  const randomRoll = Math.floor(random(`morale.${trigger}`) * 31);
  const roll = resolve + randomRoll;
  const difficulty = combatConstants.moraleBaseCheckDifficulty + computeMoraleDifficulty(unit, state, trigger, context);
  return resultFor(unit, trigger, {
    newMorale: moraleAfter(unit, trigger, difficulty - roll),
    success: roll >= difficulty,
    roll,
    randomRoll,
    difficulty,
  });
}

// Who has to check

export function checkAllyDeathMorale(
  deadUnit: CombatUnit,
  state: CombatState,
  random: BattleRandom = platformRandom,
): MoraleCheckResult[] {
  if (!hasMorale(deadUnit)) return [];
  // Keeps the dead and those who left, because the share of dead is measured on the whole side.
  // The state has to show deadUnit as dead already, or he isn't counted.
  const side = state.units.filter((unit) => unit.team === deadUnit.team && hasMorale(unit));
  const isMassacre = deadShare(side) >= combatConstants.moraleMassCasualtyThreshold;
  return side
    .filter((unit) => unit.id !== deadUnit.id && isActiveUnit(unit))
    .flatMap((unit) => {
      const isWitness = isWithin(combatConstants.moraleAllyDeathRadius, unit, deadUnit);
      if (!isWitness && !isMassacre) return [];
      // Nearness goes before massacre: a close ally rolls for ALLY_DEATH even when the threshold
      // is reached. All roll against the same state, so one man's fall doesn't weigh on the next.
      return [rollMoraleCheck(unit, state, isWitness ? 'ALLY_DEATH' : 'MASS_CASUALTY', random)];
    });
}

const heavyDamageThresholds = [combatConstants.moraleHeavyDamageThresholdHigh, combatConstants.moraleHeavyDamageThresholdLow];

/** `unit` is as it is after the blow. One blow causes one check, even when HP fall below both thresholds. */
export function checkHeavyDamageMorale(
  unit: CombatUnit,
  hpBeforeHit: number,
  state: CombatState,
  random: BattleRandom = platformRandom,
): MoraleCheckResult | null {
  // The blow has to cross the threshold: HP that were below it before, or that land exactly on it,
  // cause nothing.
  const fellBelow = (threshold: number) => hpBeforeHit / unit.maxHp >= threshold && unit.hp / unit.maxHp < threshold;
  return heavyDamageThresholds.some(fellBelow) ? rollMoraleCheck(unit, state, 'HEAVY_DAMAGE', random) : null;
}

/** A steady killer always becomes confident. Those with lower morale roll for it. */
export function checkEnemyKilledMorale(
  killer: CombatUnit,
  state: CombatState,
  random: BattleRandom = platformRandom,
): MoraleCheckResult | null {
  if (killer.morale === 'CONFIDENT') return null;
  // Settled before rollMoraleCheck, so it holds for units immune to fear as well, and the roll of
  // 100 isn't drawn.
  if (killer.morale === 'STEADY') return resultFor(killer, 'ENEMY_KILLED', { newMorale: 'CONFIDENT', roll: 100 });
  return rollMoraleCheck(killer, state, 'ENEMY_KILLED', random);
}

/** Panic may cost a unit its turn. */
export function rollMoraleSkipAction(
  unit: Pick<CombatUnit, 'morale'>,
  random: BattleRandom = platformRandom,
): { shouldSkip: boolean; roll: number; chance: number } {
  const chance = getMoraleEffects(unit.morale).skipActionChance;
  if (chance <= 0) return { shouldSkip: false, roll: 0, chance };
  const roll = Math.floor(random('morale.skipAction') * 100) + 1;
  // Rolls run from 1 to 100. Rounding mends products such as 0.29 × 100, which comes out just
  // under 29 and would rob the roll of 29 of its effect.
  return { shouldSkip: roll <= Math.round(chance * 100), roll, chance };
}
