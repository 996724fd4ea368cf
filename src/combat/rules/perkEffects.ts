import { atLeastOne } from '../../data/numbers';
import { getPerkEffectValue } from '../../data/perks';
import type { CombatUnit, HitLocation } from '../types';
import { type Equipped, hasTwoHandedMeleeWeapon } from './equipmentEffects';
import { hexDistance } from './hex';
import { hasSeriousInjury, type Injured } from './injuryRecords';

/* What perks do in a battle. Their numbers stand in the table of perk effects. */

export interface Learned {
  readonly perks?: readonly string[];
}

export const hasPerk = ({ perks }: Learned, perkId: string): boolean => perks !== undefined && perks.includes(perkId);

/** The perk's number, or 0 without the perk. */
const ifHeld = (unit: Learned, perkId: string, effectKey: string): number =>
  hasPerk(unit, perkId) ? getPerkEffectValue(perkId, effectKey) : 0;

export function applyColossus(unit: CombatUnit): CombatUnit {
  if (!hasPerk(unit, 'colossus') || unit.colossusApplied) return unit;
  const bonus = Math.floor(unit.maxHp * getPerkEffectValue('colossus', 'hpMult'));
  return { ...unit, maxHp: unit.maxHp + bonus, hp: Math.min(unit.hp, unit.maxHp) + bonus, colossusApplied: true };
}

export const getFortifiedMindBonus = (unit: Learned & Pick<CombatUnit, 'stats'>): number =>
  Math.floor(unit.stats.resolve * ifHeld(unit, 'fortified_mind', 'resolveMult'));

export function applyFortifiedMind(unit: CombatUnit): CombatUnit {
  const bonus = getFortifiedMindBonus(unit);
  return bonus === 0 ? unit : { ...unit, stats: { ...unit.stats, resolve: unit.stats.resolve + bonus } };
}

/** How heavily armour and helmet weigh on the wearer. */
export const getArmorFatiguePenalty = ({ equipment: { armor, helmet } }: Equipped): number =>
  (armor?.maxFatiguePenalty ?? 0) + (helmet?.maxFatiguePenalty ?? 0);

export function getBrawnyFatigueBonus(unit: Learned & Equipped): number {
  const share = Math.max(ifHeld(unit, 'brawny', 'fatiguePenaltyReduce'), ifHeld(unit, 'bg_labor_load', 'fatiguePenaltyReduce'));
  return Math.max(0, Math.floor(getArmorFatiguePenalty(unit) * share));
}

export function applyBrawny(unit: CombatUnit): CombatUnit {
  const bonus = getBrawnyFatigueBonus(unit);
  return bonus === 0 ? unit : { ...unit, maxFatigue: unit.maxFatigue + bonus };
}

export const getExecutionerMult = (attacker: Learned, target: Injured): number =>
  hasSeriousInjury(target) ? 1 + ifHeld(attacker, 'executioner', 'injuredDmgMult') : 1;

export const getKillingFrenzyMult = (unit: Learned & Pick<CombatUnit, 'killingFrenzyTurns'>): number =>
  (unit.killingFrenzyTurns ?? 0) > 0 ? 1 + ifHeld(unit, 'killing_frenzy', 'dmgMultOnKill') : 1;

export const getOverwhelmStackGain = (attacker: Learned): number => (hasPerk(attacker, 'overwhelm') ? 1 : 0);

/** The damage factor of a unit with so many stacks of being overwhelmed. */
export const getOverwhelmAttackMult = (stacks: number): number =>
  Math.max(0, 1 - Math.max(0, stacks) * getPerkEffectValue('overwhelm', 'targetAtkReduce'));

export function getThrowingMasteryMult(
  attacker: Learned & Equipped & Pick<CombatUnit, 'combatPos'>,
  target: Pick<CombatUnit, 'combatPos'>,
): number {
  if (!hasPerk(attacker, 'throwing_mastery') || attacker.equipment.mainHand?.weaponClass !== 'throw') return 1;
  const distance = hexDistance(attacker.combatPos, target.combatPos);
  if (distance > 2) return 1;
  return getPerkEffectValue('throwing_mastery', distance === 2 ? 'range2DamageMult' : 'range1DamageMult');
}

export function getDuelistArmorIgnore(attacker: Learned & Equipped): number {
  const { mainHand, offHand } = attacker.equipment;
  const duels = mainHand?.type === 'WEAPON' && !mainHand.twoHanded && (!offHand || offHand.type === 'NET');
  return duels ? ifHeld(attacker, 'duelist', 'extraArmorIgnore') : 0;
}

/** While `headHunterActive` is set, the next hit goes to the head. */
export const hasHeadHunter = (unit: Learned): boolean => hasPerk(unit, 'head_hunter');

/** With the perk, a hit on the body makes the next hit go to the head, and a hit on the head ends that. */
export function rememberHitLocation(unit: CombatUnit, location: HitLocation): CombatUnit {
  const headHunterActive = location === 'BODY';
  return hasHeadHunter(unit) && unit.headHunterActive !== headHunterActive ? { ...unit, headHunterActive } : unit;
}

/** Such a hit makes its target check its morale as a heavy blow does, even if it costs 1 HP. */
export const isFearsomeHit = (attacker: Learned, hpDamage: number): boolean => hpDamage >= 1 && hasPerk(attacker, 'fearsome');

const durabilityWorn = ({ equipment: { armor, helmet } }: Equipped): number =>
  (armor?.durability ?? 0) + (helmet?.durability ?? 0);

/** The factor on the damage that armour and helmet take. */
export const getBattleForgedMult = (wearer: Learned & Equipped): number =>
  Math.max(0, 1 - durabilityWorn(wearer) * ifHeld(wearer, 'battle_forged', 'armorDmgReduceRatio') * 0.01);

export function getNimbleDamageMult(unit: Learned & Equipped): number {
  if (!hasPerk(unit, 'nimble')) return 1;
  const nimble = (effectKey: string) => getPerkEffectValue('nimble', effectKey);
  const excess = Math.max(0, getArmorFatiguePenalty(unit) - nimble('fatigueGrace'));
  const clumsiness = excess > 0 ? excess ** nimble('fatiguePenaltyExponent') * nimble('fatiguePenaltyScale') : 0;
  return Math.min(1, Math.max(0, 1 - nimble('maxDmgReduce')) + clumsiness);
}

export const getIndomitableMult = (unit: Pick<CombatUnit, 'isIndomitable'>): number =>
  unit.isIndomitable ? getPerkEffectValue('indomitable', 'damageTakenMult') : 1;

/** With the perk, a hit on the head is no critical hit. */
export const hasSteelBrow = (unit: Learned): boolean => hasPerk(unit, 'steel_brow');

/** Once a battle, a deadly wound leaves the unit alive at `surviveAtHp`. */
export function checkNineLives(
  unit: Learned & Pick<CombatUnit, 'hp' | 'nineLivesUsed'>,
  damage: number,
): { readonly triggered: boolean; readonly adjustedDamage: number } {
  const triggered = hasPerk(unit, 'nine_lives') && !unit.nineLivesUsed && unit.hp > 0 && unit.hp - damage <= 0;
  return { triggered, adjustedDamage: triggered ? unit.hp - getPerkEffectValue('nine_lives', 'surviveAtHp') : damage };
}

export const getBerserkApOnKill = (unit: Learned & Pick<CombatUnit, 'berserkTriggeredThisRound'>): number =>
  unit.berserkTriggeredThisRound ? 0 : ifHeld(unit, 'berserk', 'apOnKill');

/** The defence bonus of a two-handed weapon's bearer after `hits` more hits. */
export function updateReachAdvantage(unit: Learned & Equipped & Pick<CombatUnit, 'reachAdvantageBonus'>, hits: number): number {
  const current = Math.max(0, unit.reachAdvantageBonus ?? 0);
  const gain = hasTwoHandedMeleeWeapon(unit) ? ifHeld(unit, 'reach_advantage', 'defPerHit') : 0;
  if (gain <= 0 || hits <= 0) return current;
  const most = gain * atLeastOne(getPerkEffectValue('reach_advantage', 'maxStacks'));
  return Math.min(current + gain * Math.floor(hits), most);
}

export const applyStudentXp = (experience: number, perks: readonly string[]): number =>
  Math.floor(experience * (1 + ifHeld({ perks }, 'student', 'xpMult')));

type InitiativeBearer = Pick<CombatUnit, 'id' | 'isDead' | 'adrenalineActive'>;

export function moveAdrenalineUnitsFirst(order: readonly string[], units: readonly InitiativeBearer[]): readonly string[] {
  const rushing = new Set(units.filter((unit) => unit.adrenalineActive && !unit.isDead).map((unit) => unit.id));
  if (rushing.size === 0) return order;
  return [...order.filter((id) => rushing.has(id)), ...order.filter((id) => !rushing.has(id))];
}

function countDownShieldBlock({ shieldBlockDamageReduction: status }: CombatUnit): CombatUnit['shieldBlockDamageReduction'] {
  return status && status.remainingTurns > 1 ? { ...status, remainingTurns: status.remainingTurns - 1 } : undefined;
}

/** Ends what lasts for a round. `startNewRound` gives the stances back to all but the first unit to act. */
export const clearRoundFlags = (unit: CombatUnit): CombatUnit => ({
  ...unit,
  berserkTriggeredThisRound: false,
  killingFrenzyTurns: Math.max(0, (unit.killingFrenzyTurns ?? 0) - 1),
  isIndomitable: false,
  overwhelmStacks: 0,
  shieldBlockDamageReduction: countDownShieldBlock(unit),
  twoHandedCleaverChainHits: 0,
  isRiposte: false,
  isShieldWall: false,
});
