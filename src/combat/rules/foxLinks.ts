import { atLeastOne } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import type { CombatState, CombatUnit, Team } from '../types';
import { isActiveUnit } from './footprint';

/*
 * The foxes of Qingqiu have two kinds of links (`Charm` and `Hex` in names): a charmed unit fights for the other side for some
 * rounds, and a unit bound by the nine-tailed boss takes the boss's damage. Both end when the fox that made them falls or leaves.
 */

type Units = readonly CombatUnit[];

export const isNineTailBoss = ({ aiConfig }: Pick<CombatUnit, 'aiConfig'>): boolean =>
  aiConfig?.includes('BOSS_NINE_TAIL') === true;

const isQingqiuUnit = (unit: Pick<CombatUnit, 'aiConfig'>): boolean =>
  isNineTailBoss(unit) || unit.aiConfig?.includes('QINGQIU_CHARMER') === true;

export const isCharmed = ({ qingqiuCharmSourceId, qingqiuCharmTurns = 0 }: CombatUnit): boolean =>
  qingqiuCharmSourceId !== undefined && qingqiuCharmTurns > 0;

export const getOriginalTeam = ({ qingqiuOriginalTeam, team }: CombatUnit): Team => qingqiuOriginalTeam ?? team;

/** Returns the same list when no unit changed. */
function changeEach(units: Units, change: (unit: CombatUnit) => CombatUnit): Units {
  const changed = units.map(change);
  return changed.some((unit, place) => unit !== units[place]) ? changed : units;
}

export interface CharmResistance {
  readonly success: boolean;
  readonly roll: number;
  readonly randomRoll: number;
  readonly difficulty: number;
  readonly effectiveResolve: number;
}

/** `bannerAuraMod` is what the banner takes off the difficulty of a morale check, so 0 or less. Here it is added to resolve. */
export function rollCharmResistance(
  target: Pick<CombatUnit, 'stats'>,
  bannerAuraMod: number,
  difficulty: number,
  random: RandomSource = Math.random,
): CharmResistance {
  const randomRoll = Math.floor(random() * 31);
  const effectiveResolve = Math.max(0, target.stats.resolve + Math.max(0, -Math.floor(bannerAuraMod)));
  const roll = effectiveResolve + randomRoll;
  const needed = atLeastOne(difficulty);
  return { success: roll >= needed, roll, randomRoll, difficulty: needed, effectiveResolve };
}

/** Only units on the player's side can be charmed. A second charm keeps the original team of the first. */
export const charmUnit = (units: Units, sourceId: string, targetId: string, turns: number): Units =>
  changeEach(units, (unit) =>
    unit.id === targetId && isActiveUnit(unit) && unit.team === 'PLAYER'
      ? {
          ...unit,
          team: 'ENEMY',
          qingqiuOriginalTeam: getOriginalTeam(unit),
          qingqiuCharmSourceId: sourceId,
          qingqiuCharmTurns: atLeastOne(turns),
          isShieldWall: false,
          isHalberdWall: false,
          isRiposte: false,
          tauntedById: undefined,
        }
      : unit,
  );

const noCharm = { qingqiuOriginalTeam: undefined, qingqiuCharmSourceId: undefined, qingqiuCharmTurns: 0 };
const noHex = { qingqiuHexSourceId: undefined, qingqiuHexTurns: 0 };

const freeFromCharm = (unit: CombatUnit): CombatUnit => ({ ...unit, ...noCharm, team: unit.qingqiuOriginalTeam ?? 'PLAYER' });
const freeFromHex = (unit: CombatUnit): CombatUnit => ({ ...unit, ...noHex });

const letGo = (boss: CombatUnit): CombatUnit =>
  boss.qingqiuHexTargetId === undefined ? boss : { ...boss, qingqiuHexTargetId: undefined };

export const linkHexTarget = (units: Units, bossId: string, targetId: string, turns: number): Units =>
  changeEach(units, (unit) => {
    if (unit.id === bossId && isNineTailBoss(unit)) return { ...unit, qingqiuHexTargetId: targetId };
    return unit.id === targetId && isActiveUnit(unit)
      ? { ...unit, qingqiuHexSourceId: bossId, qingqiuHexTurns: atLeastOne(turns) }
      : unit;
  });

const isBoundTo = (unit: CombatUnit | undefined, bossId: string): unit is CombatUnit =>
  unit !== undefined && isActiveUnit(unit) && unit.qingqiuHexSourceId === bossId && (unit.qingqiuHexTurns ?? 0) > 0;

/** The unit that takes the boss's damage, if one is bound. */
export function getHexLinkTarget({ units }: Pick<CombatState, 'units'>, boss: CombatUnit): CombatUnit | null {
  if (boss.qingqiuHexTargetId === undefined || !isNineTailBoss(boss)) return null;
  const target = units.find((unit) => unit.id === boss.qingqiuHexTargetId);
  return isBoundTo(target, boss.id) ? target : null;
}

export function breakHexLink(units: Units, bossId: string): Units {
  const boss = units.find((unit) => unit.id === bossId);
  if (boss?.qingqiuHexTargetId === undefined || !isNineTailBoss(boss)) return units;
  return changeEach(units, (unit) => {
    if (unit.id === bossId) return letGo(unit);
    return unit.qingqiuHexSourceId === bossId ? freeFromHex(unit) : unit;
  });
}

/** Ends all charms and bonds of one fox. A unit may be under both. */
const releaseCharmsBy = (units: Units, sourceId: string): Units =>
  changeEach(units, (unit) => {
    if (unit.id === sourceId) return letGo(unit);
    const awake = unit.qingqiuCharmSourceId === sourceId ? freeFromCharm(unit) : unit;
    return awake.qingqiuHexSourceId === sourceId ? freeFromHex(awake) : awake;
  });

const hasLink = (unit: CombatUnit): boolean =>
  unit.qingqiuCharmSourceId !== undefined || unit.qingqiuHexSourceId !== undefined || unit.qingqiuHexTargetId !== undefined;

/** Ends every link whose other end has fallen or left. Runs after every wound, and nearly always finds no link at all. */
export function clearOrphanQingqiuLinks(units: Units): Units {
  if (!units.some(hasLink)) return units;
  const holders = units.filter(isActiveUnit);
  const charmers = new Set(holders.filter(isQingqiuUnit).map((unit) => unit.id));
  const binders = new Set(holders.filter(isNineTailBoss).map((unit) => unit.id));
  const orphaned = new Set(
    units.flatMap(({ qingqiuCharmSourceId: charmer, qingqiuHexSourceId: binder }) => [
      ...(charmer !== undefined && !charmers.has(charmer) ? [charmer] : []),
      ...(binder !== undefined && !binders.has(binder) ? [binder] : []),
    ]),
  );
  const released = [...orphaned].reduce(releaseCharmsBy, units);
  const withoutFallen = changeEach(released, (unit) =>
    unit.qingqiuHexSourceId !== undefined && !isActiveUnit(unit) ? freeFromHex(unit) : unit,
  );
  return changeEach(withoutFallen, (unit) => (getHexLinkTarget({ units: withoutFallen }, unit) ? unit : letGo(unit)));
}

const countDown = (turns: number | undefined): number | undefined => (turns !== undefined && turns > 0 ? turns - 1 : turns);

function passRound(unit: CombatUnit): CombatUnit {
  const isBusy = (unit.qingqiuCharmCooldownTurns ?? 0) > 0 || (unit.qingqiuHexCooldownTurns ?? 0) > 0;
  if (!isBusy && !isCharmed(unit)) return unit;
  const later = {
    ...unit,
    qingqiuCharmCooldownTurns: countDown(unit.qingqiuCharmCooldownTurns),
    qingqiuHexCooldownTurns: countDown(unit.qingqiuHexCooldownTurns),
  };
  if (!isCharmed(unit)) return later;
  const qingqiuCharmTurns = countDown(unit.qingqiuCharmTurns);
  return qingqiuCharmTurns === 0 ? freeFromCharm(later) : { ...later, qingqiuCharmTurns };
}

/** Counts down cooldowns, charms and bonds at the start of a round. */
export function tickQingqiuStatuses(units: Units): Units {
  const aged = changeEach(clearOrphanQingqiuLinks(units), passRound);
  return aged.filter(isNineTailBoss).reduce((list: Units, boss) => {
    const target = getHexLinkTarget({ units: list }, boss);
    if (!target) return list;
    const qingqiuHexTurns = (target.qingqiuHexTurns ?? 0) - 1;
    if (qingqiuHexTurns <= 0) return breakHexLink(list, boss.id);
    return changeEach(list, (unit) => (unit === target ? { ...unit, qingqiuHexTurns } : unit));
  }, aged);
}

/** For the end of a battle: removes all links and gives every unit its original team. */
export const restoreCharmedTeams = (units: Units): Units =>
  changeEach(units, (unit) =>
    hasLink(unit) || unit.qingqiuOriginalTeam !== undefined
      ? { ...unit, ...noCharm, ...noHex, qingqiuHexTargetId: undefined, team: getOriginalTeam(unit) }
      : unit,
  );
