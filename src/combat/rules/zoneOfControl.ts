import { type Ability, abilitiesById } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { getWeaponClass, isRangedWeapon } from '../../data/items/labels';
import type { WeaponClass } from '../../data/items/types';
import { remembered } from '../../data/remember';
import type { CombatState, CombatUnit, Hex, Team } from '../types';
import { getSpearwallPersistEffect } from './equipmentEffects';
import { isActiveUnit } from './footprint';
import { canStepBetweenHexes, hexCodeOf, hexKey, hexNeighbors } from './hex';
import { hasPerk } from './perkEffects';
import { getWeaponMasteryEffects } from './weaponMastery';

/* Units hold the hexes around them: enemies who leave one are struck, and archers there can't shoot. */

export type ZocState = Pick<CombatState, 'units' | 'terrainGrid' | 'siege'>;

const projectsZoc = (unit: CombatUnit): boolean =>
  !unit.isCombatStructure && (combatConstants.rangedWeaponProjectsZoc > 0 || !isRangedWeapon(unit.equipment.mainHand));

const holdsGround = (unit: CombatUnit): boolean => isActiveUnit(unit) && unit.morale !== 'FLEEING' && projectsZoc(unit);

const ignoresZones = (unit: CombatUnit): boolean => getWeaponMasteryEffects(unit).ignoreEnemyZoC === true;

interface HeldHex {
  readonly hex: Hex;
  /** In the order of the state's units. */
  readonly holders: CombatUnit[];
}

/** Every hex that anybody holds, by hex code. */
const heldHexes = remembered((state: ZocState): ReadonlyMap<number, HeldHex> => {
  const held = new Map<number, HeldHex>();
  for (const unit of state.units.filter(holdsGround)) {
    for (const hex of hexNeighbors(unit.combatPos.q, unit.combatPos.r)) {
      if (!canStepBetweenHexes(state, unit.combatPos, hex)) continue;
      const known = held.get(hexCodeOf(hex));
      if (known) known.holders.push(unit);
      else held.set(hexCodeOf(hex), { hex, holders: [unit] });
    }
  }
  return held;
});

const isHeldAgainst = (team: Team, held: HeldHex | undefined): boolean =>
  held !== undefined && held.holders.some((holder) => holder.team !== team);

export const isInEnemyZoc = (hex: Hex, unit: CombatUnit, state: ZocState): boolean =>
  isHeldAgainst(unit.team, heldHexes(state).get(hexCodeOf(hex))) && !ignoresZones(unit);

/** The enemies who can still strike at the unit when it leaves or enters the hex. */
export function findZocFreeAttackers(hex: Hex, unit: CombatUnit, state: ZocState): CombatUnit[] {
  const holders = heldHexes(state).get(hexCodeOf(hex))?.holders ?? [];
  if (holders.length === 0 || ignoresZones(unit)) return [];
  return holders.filter((holder) => holder.team !== unit.team && !holder.hasUsedFreeAttack);
}

const zoneKeys = remembered((state: ZocState): Readonly<Record<Team, ReadonlySet<string>>> => {
  const against = (team: Team) =>
    new Set([...heldHexes(state).values()].filter((held) => isHeldAgainst(team, held)).map(({ hex }) => hexKey(hex)));
  return { PLAYER: against('PLAYER'), ENEMY: against('ENEMY') };
});

/** The hexes held by the side's enemies, as the board shades them. */
export const enemyZocHexes = (viewerTeam: Team, state: ZocState, unit?: CombatUnit | null): ReadonlySet<string> =>
  unit && ignoresZones(unit) ? new Set() : zoneKeys(state)[viewerTeam];

// Leaving and entering

const footwork = abilitiesById.get('FOOTWORK_SKILL')!;

const hasFootwork = (unit: CombatUnit): boolean => hasPerk(unit, 'footwork');

export interface ZocCheck {
  readonly inEnemyZoC: boolean;
  readonly threateningEnemies: readonly CombatUnit[];
  /** The unit can leave without being struck. */
  readonly canUseFootwork: boolean;
  readonly footworkApCost: number;
  readonly footworkFatCost: number;
}

export const checkZocAtPosition = (unit: CombatUnit, hex: Hex, state: ZocState): ZocCheck => ({
  inEnemyZoC: isInEnemyZoc(hex, unit, state),
  threateningEnemies: findZocFreeAttackers(hex, unit, state),
  canUseFootwork: hasFootwork(unit) && unit.currentAP >= footwork.apCost && unit.fatigue + footwork.fatCost <= unit.maxFatigue,
  footworkApCost: footwork.apCost,
  footworkFatCost: footwork.fatCost,
});

/** A unit that starts in a zone isn't stopped again, and enemies without a free attack left stop nobody. */
export function checkEnteringZoc(
  unit: CombatUnit,
  from: Hex,
  to: Hex,
  state: ZocState,
): { enteringEnemyZoC: boolean; threateningEnemies: readonly CombatUnit[] } {
  const threateningEnemies = findZocFreeAttackers(to, unit, state);
  return { enteringEnemyZoC: threateningEnemies.length > 0 && !isInEnemyZoc(from, unit, state), threateningEnemies };
}

// Interceptions

interface Interception {
  readonly attacker: CombatUnit;
  readonly hit: boolean;
  readonly movementBlocked: boolean;
}

export const allowsMovement = ({ movementBlocked }: Pick<Interception, 'movementBlocked'>): boolean => !movementBlocked;

/** A spear wall ends when a unit gets through it. With one unique spear it lasts if the attack missed. */
export const consumesSpearwall = (result: Interception): boolean =>
  allowsMovement(result) && (result.hit || !getSpearwallPersistEffect(result.attacker));

export function isSpearwallActive(unit: CombatUnit): boolean {
  const weaponClass = getWeaponClass(unit.equipment.mainHand);
  return unit.isHalberdWall === true && (weaponClass === 'spear' || weaponClass === 'polearm');
}

// Archers at arm's length

const shotRefusals: Partial<Record<WeaponClass, readonly [isOn: boolean, text: string]>> = {
  bow: [combatConstants.rangedEngagementBlockBowShoot > 0, '弓手被近战贴身，无法射击'],
  throw: [combatConstants.rangedEngagementBlockThrowShoot > 0, '投掷手被近战贴身，无法投掷'],
};
const reloadRefusal = [combatConstants.rangedEngagementBlockCrossbowReload > 0, '弩手被近战贴身，无法装填'] as const;

/** Why a shot or a reload can't be made here, or null. A loaded crossbow always shoots. */
export function getRangedEngagementBlock(
  unit: CombatUnit,
  ability: Pick<Ability, 'id' | 'type'>,
  state: ZocState,
): string | null {
  const weaponClass = getWeaponClass(unit.equipment.mainHand);
  if (!weaponClass) return null;
  const isReload = ability.id === 'RELOAD' && weaponClass === 'crossbow';
  const refusal = isReload ? reloadRefusal : ability.type === 'ATTACK' ? shotRefusals[weaponClass] : undefined;
  return refusal?.[0] && isInEnemyZoc(unit.combatPos, unit, state) ? refusal[1] : null;
}

export const isRangedEngagementBlocked = (unit: CombatUnit, ability: Pick<Ability, 'id' | 'type'>, state: ZocState): boolean =>
  getRangedEngagementBlock(unit, ability, state) !== null;
