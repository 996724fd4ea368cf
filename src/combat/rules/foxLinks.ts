import { atLeastOne } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import type { CombatState, CombatUnit, Team } from '../types';
import { isActiveUnit } from './footprint';

/**
 * The foxes of Qingqiu hold people in two ways: a charmed unit fights for the other side for a while, and a unit bound by the
 * nine-tailed boss bleeds in its place. Both links name each other's ends, and neither outlives its holder.
 */

type Units = readonly CombatUnit[];

export const isNineTailBoss = ({ aiConfig }: Pick<CombatUnit, 'aiConfig'>): boolean =>
  aiConfig?.includes('BOSS_NINE_TAIL') === true;

const isQingqiuUnit = (unit: Pick<CombatUnit, 'aiConfig'>): boolean =>
  isNineTailBoss(unit) || unit.aiConfig?.includes('QINGQIU_CHARMER') === true;

export const isCharmed = ({ qingqiuCharmSourceId, qingqiuCharmTurns = 0 }: CombatUnit): boolean =>
  qingqiuCharmSourceId !== undefined && qingqiuCharmTurns > 0;

export const getOriginalTeam = ({ qingqiuOriginalTeam, team }: CombatUnit): Team => qingqiuOriginalTeam ?? team;

/** The same list when the change left everybody as he was. */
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

/** `bannerAuraMod` is what the banner takes off a morale check, so 0 or less: here it strengthens the will instead. */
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

/** Only the player's people can be turned. Charmed anew, one still remembers whose side he was on at first. */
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

/** Who takes the boss's wounds. */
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

/** Everything that one fox holds is free, those who were both charmed and bound included. */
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

/** A new round begins: cooldowns, charms and bonds are a round older. */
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

/** The battle is over: everybody is who he was. */
export const restoreCharmedTeams = (units: Units): Units =>
  changeEach(units, (unit) =>
    hasLink(unit) || unit.qingqiuOriginalTeam !== undefined
      ? { ...unit, ...noCharm, ...noHex, qingqiuHexTargetId: undefined, team: getOriginalTeam(unit) }
      : unit,
  );
