/*
 * Moves each stronghold's raid on by at most one phase per call and then makes the map agree with
 * the result. A pass first notes in a RaidDay which stronghold owns which camp and army, then
 * turns every record into a RaidStep through the function for its phase. Guards are chosen from
 * the records after these steps, and armies and guards together replace the old ones on the map.
 * Order in the stronghold list matters, since the first to name a camp or army keeps it. Unchanged
 * records and lists keep their identity, and the changed flag is read from that.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { keepList, keepRecord } from '../../data/sameRecord';
import { findNearest, isWithin } from '../sim/places';
import type { Camp, Party, WorldEntity } from '../types';
import { hasOpenStrongholdDefense } from './defence';
import {
  buildGarrisonGuardEntity,
  buildRaidArmyEntity,
  getRaidSourceCampName,
  isGarrisonGuard,
  isRaidArmy,
  isRaidSourceCamp,
  parkRaidArmy,
  raidTravelSpeed,
} from './raidParties';
import { getStrongholdRaidRadius, isLooted, replaceStrongholds, resetStrongholdRaid } from './stronghold';
import type { RaidPhase, Stronghold } from './types';

export * from './raidFights';
export * from './raidParties';
export * from './raidStatus';

/*
 * The raids on strongholds, day by day: a camp musters, its army marches, loots and leaves a ruin that recovers.
 * The strongholds' records decide. Armies and guards on the map are brought in line with them, whatever a save held.
 */

const wholeDays = (setting: string, fallback: number, least = 1): number =>
  Math.max(least, Math.floor(getCampaignConfig(setting, fallback)));

/**
 * Zero is allowed here, unlike for the other durations. The army then leaves on the next pass,
 * because a stronghold takes only one step per pass.
 */
const warningDays = (): number => wholeDays('strongholdRaidWarningDays', 3, 0);
const raidedDays = (): number => wholeDays('strongholdRaidedDurationDays', 7);

interface RaidDay {
  readonly party: Party;
  readonly camps: readonly Camp[];
  readonly today: number;
  /** Each camp raids one stronghold at a time, each army loots one: the first that names it. */
  readonly campOwners: Map<string, string>;
  /**
   * Unlike the owners of the camps, which grow as new raids begin during the pass, these are fixed
   * before the first step.
   */
  readonly armyOwners: ReadonlyMap<string, string>;
  readonly armies: readonly WorldEntity[];
}

/** A stronghold after the day, the one army that is on its way to it or in it, and what there is to tell. */
interface RaidStep {
  readonly stronghold: Stronghold;
  /**
   * Left out when no army should be on the map for this stronghold; any that is there is then
   * removed.
   */
  readonly army?: WorldEntity;
  readonly notice?: string;
}

const hasSourceCamp = ({ raidPhase }: Stronghold): boolean => ['WARNING', 'MARCHING', 'RAIDING'].includes(raidPhase);

/**
 * Maps each claimed id to the first stronghold that names it. If 's' and 't' both claim 'camp',
 * the result is camp → 's', and 't' can later see that it is not the owner. Records without a
 * claim are skipped.
 */
function firstOwners(
  strongholds: readonly Stronghold[],
  claimOf: (stronghold: Stronghold) => string | undefined,
): Map<string, string> {
  const owners = new Map<string, string>();
  for (const stronghold of strongholds) {
    const claim = claimOf(stronghold);
    if (claim && !owners.has(claim)) owners.set(claim, stronghold.id);
  }
  return owners;
}

const sourceCamp = ({ raidSourceCampId }: Stronghold, { camps }: RaidDay): Camp | undefined =>
  camps.find(({ id }) => id === raidSourceCampId);

/**
 * A camp that no one has claimed, or a record that names none, falls back to the stronghold's own
 * id and so counts as no conflict.
 */
const isCampOfAnother = ({ id, raidSourceCampId = '' }: Stronghold, { campOwners }: RaidDay): boolean =>
  (campOwners.get(raidSourceCampId) ?? id) !== id;

/**
 * A claim in a record outweighs the stronghold id that the army carries, so an army claimed
 * elsewhere is not taken. Among its own the stronghold prefers the recorded one and otherwise
 * takes the first, which lets a raid survive a changed id.
 */
function findArmy({ id, raidEntityId }: Stronghold, { armies, armyOwners }: RaidDay): WorldEntity | undefined {
  const own = armies.filter((army) => (armyOwners.get(army.id) ?? army.strongholdId) === id);
  return own.find((army) => army.id === raidEntityId) ?? own[0];
}

/** The army as the record says it should be. What it lacks it takes from one that the camp would send. */
function alignArmy(army: WorldEntity, stronghold: Stronghold, day: RaidDay): WorldEntity {
  // For a record without a departure day today stands in, so that a comparable army can still be
  // built.
  const { id, x, y, raidPhase, raidSourceCampId, raidDepartureDay = day.today } = stronghold;
  const camp = sourceCamp(stronghold, day);
  const fresh = camp && buildRaidArmyEntity(stronghold, camp, raidDepartureDay);
  // Later spreads win: the fresh army only fills gaps, the army on the map keeps its id and
  // position, and the fields that tie it to this raid are forced. A strength of 0 counts as
  // missing, with 1 as the last resort when the camp is gone.
  const aligned: WorldEntity = {
    ...fresh,
    ...army,
    faction: 'HOSTILE',
    strongholdId: id,
    strongholdAction: 'RAID_ASSAULT',
    strongholdRaidSourceCampId: raidSourceCampId,
    strength: army.strength || fresh?.strength || 1,
  };
  const marching: WorldEntity = {
    ...aligned,
    targetX: x,
    targetY: y,
    speed: army.speed || fresh?.speed || raidTravelSpeed(),
    aiState: 'TRAVEL',
    strongholdRaidPhase: 'MARCHING',
  };
  // A looting army is parked and gets no target, while a marching one is sent to the stronghold
  // again. An army that was already right stays the same object.
  return keepRecord(army, raidPhase === 'RAIDING' ? parkRaidArmy(aligned, stronghold) : marching);
}

/**
 * Needs only that the camp is still listed, not that it could start a new raid: an army that has
 * left does not depend on the camp's later fate. The recorded id is used again so that record and
 * map agree.
 */
function rebuildArmy(stronghold: Stronghold, day: RaidDay): WorldEntity | undefined {
  const camp = sourceCamp(stronghold, day);
  if (!camp) return undefined;
  const army = buildRaidArmyEntity(stronghold, camp, stronghold.raidDepartureDay ?? day.today);
  const named = { ...army, id: stronghold.raidEntityId ?? army.id };
  return stronghold.raidPhase === 'RAIDING' ? parkRaidArmy(named, stronghold) : named;
}

/** What happens to a stronghold in each phase, once a day. */
const raidSteps: Readonly<Record<RaidPhase, (stronghold: Stronghold, day: RaidDay) => RaidStep>> = {
  NONE(stronghold, day) {
    // Only an ACTIVE stronghold can be raided, so one that is moving or being extended is passed
    // over even when its day has come.
    const isDue = stronghold.status === 'ACTIVE' && day.today >= stronghold.nextRaidDay;
    if (!isDue || hasOpenStrongholdDefense(day.party, stronghold.id)) return { stronghold };
    const radius = getStrongholdRaidRadius(stronghold);
    const inReach = day.camps.filter(
      (camp) => isRaidSourceCamp(camp) && !day.campOwners.has(camp.id) && isWithin(camp, stronghold, radius),
    );
    const camp = findNearest(inReach, stronghold);
    // Without a camp in reach the date moves on, so the search is not repeated daily: on day 10
    // the next try is set for day 15.
    if (!camp) return { stronghold: { ...stronghold, nextRaidDay: day.today + wholeDays('strongholdRaidNoSourceRetryDays', 5) } };
    // Claimed at once, as strongholds later in this same pass must find the camp taken.
    day.campOwners.set(camp.id, stronghold.id);
    return {
      stronghold: {
        ...stronghold,
        raidPhase: 'WARNING',
        raidSourceCampId: camp.id,
        raidWarningDay: day.today,
        raidDepartureDay: day.today + warningDays(),
        raidDefenderDefeated: false,
      },
      notice: `${stronghold.name} 收到军情：${getRaidSourceCampName(camp)} 正在集结，预计 ${warningDays()} 天后出兵。`,
    };
  },

  WARNING(stronghold, day) {
    const { name } = stronghold;
    const camp = sourceCamp(stronghold, day);
    // The camp may have vanished, lost its power to raid, or belong to an earlier stronghold in
    // the list. In each case no army has left yet, so a reset of the record is enough.
    if (!camp || !isRaidSourceCamp(camp) || isCampOfAnother(stronghold, day)) {
      const notice = `${name} 的袭击预警解除：来源敌营已被清除或无法继续发兵。`;
      return { stronghold: resetStrongholdRaid(stronghold, day.today), notice };
    }
    if (day.today < (stronghold.raidDepartureDay ?? 0)) return { stronghold };
    const army = buildRaidArmyEntity(stronghold, camp, day.today);
    // The planned departure day is overwritten with the real one, which can be later when days
    // were skipped.
    return {
      stronghold: { ...stronghold, raidPhase: 'MARCHING', raidEntityId: army.id, raidDepartureDay: day.today },
      army,
      notice: `${getRaidSourceCampName(camp)} 的敌军已经出发，正向 ${name} 行军。`,
    };
  },

  MARCHING(stronghold, day) {
    const cancelled = cancelDuplicate(stronghold, day);
    if (cancelled) return cancelled;
    const army = findArmy(stronghold, day);
    const marching = army ? alignArmy(army, stronghold, day) : rebuildArmy(stronghold, day);
    // The army found may have another id than the record, so the id is written back; the next pass
    // then finds it directly.
    if (marching) return { stronghold: { ...stronghold, raidEntityId: marching.id }, army: marching };
    const notice = `${stronghold.name} 的行军袭击记录损坏且无法重建，本轮已安全取消。`;
    return { stronghold: resetStrongholdRaid(stronghold, day.today), notice };
  },

  RAIDING(stronghold, day) {
    // Tested before anything about duplicates or armies, so a raid whose time is up always ends in
    // RAIDED. A missing deadline counts as 0 and ends the raid at once.
    if (day.today >= (stronghold.raidDeadlineDay ?? 0)) {
      return {
        stronghold: {
          ...stronghold,
          raidPhase: 'RAIDED',
          raidEntityId: undefined,
          raidDeadlineDay: undefined,
          raidedUntilDay: day.today + raidedDays(),
        },
        notice: `${stronghold.name} 遭到洗劫，收入和建筑加成停用 ${raidedDays()} 天。`,
      };
    }
    const cancelled = cancelDuplicate(stronghold, day);
    if (cancelled) return cancelled;
    const found = findArmy(stronghold, day);
    const army = found ? alignArmy(found, stronghold, day) : rebuildArmy(stronghold, day);
    // Unlike on the march, a raid without army and camp is not called off here: the looting goes
    // on until its deadline.
    return { stronghold: army ? { ...stronghold, raidEntityId: army.id } : stronghold, army };
  },

  RAIDED(stronghold, day) {
    if (day.today < (stronghold.raidedUntilDay ?? 0)) return { stronghold };
    const notice = `${stronghold.name} 已完成自然修复，重新投入运转。`;
    return { stronghold: resetStrongholdRaid(stronghold, day.today), notice };
  },
};

function cancelDuplicate(stronghold: Stronghold, day: RaidDay): RaidStep | null {
  if (!isCampOfAnother(stronghold, day)) return null;
  return { stronghold: resetStrongholdRaid(stronghold, day.today), notice: `${stronghold.name} 的重复袭击记录已清理。` };
}

/** A siege for which there is no contract any more. The stronghold then counts as looted, and recovers after some days. */
const isForgottenSiege = ({ id, status, raidPhase }: Stronghold, party: Party): boolean =>
  status === 'UNDER_SIEGE' && raidPhase === 'NONE' && !hasOpenStrongholdDefense(party, id);

function advanceRaid(stronghold: Stronghold, day: RaidDay): RaidStep {
  if (isForgottenSiege(stronghold, day.party)) {
    // The stronghold goes straight to RAIDED and skips the phase functions this time. On day 10
    // with 7 days it recovers on day 17.
    const days = raidedDays();
    return {
      stronghold: {
        ...stronghold,
        status: 'ACTIVE',
        underSiege: false,
        raidPhase: 'RAIDED',
        raidedUntilDay: day.today + days,
      },
      notice: `${stronghold.name} 的旧围城状态已迁移为“遭劫”，将在 ${days} 天后自然恢复。`,
    };
  }
  const { id, raidEntityId = '' } = stronghold;
  // Two strongholds must not steer one army. The later one forgets the id and then looks for an
  // army of its own, while the first keeps its army.
  const isArmyOfAnother = (day.armyOwners.get(raidEntityId) ?? id) !== id;
  const own = isArmyOfAnother ? { ...stronghold, raidEntityId: undefined } : stronghold;
  const step = raidSteps[own.raidPhase](own, day);
  return { ...step, stronghold: keepRecord(stronghold, step.stronghold) };
}

function needsGuard(stronghold: Stronghold, today: number): boolean {
  const { status, raidDefenderDefeated, guardRespawnDay = 0 } = stronghold;
  // The defeat flag and the respawn day are separate conditions: after a lost fight the guard
  // stays away until both the raid is over and the day has come.
  return status === 'ACTIVE' && !isLooted(stronghold) && !raidDefenderDefeated && today >= guardRespawnDay;
}

/** The guard that the stronghold should have today. One that is on the map already keeps its place, but gets today's strength. */
function postGuard(stronghold: Stronghold, entities: readonly WorldEntity[], today: number): WorldEntity | undefined {
  if (!needsGuard(stronghold, today)) return undefined;
  const fresh = buildGarrisonGuardEntity(stronghold, today);
  const present = entities.find((entity) => isGarrisonGuard(entity) && entity.strongholdId === stronghold.id);
  if (!present) return fresh;
  const { id, x, y, targetX, targetY, patrolIndex } = present;
  // Patrol points belong to a place. If the stronghold has moved since the guard was posted, the
  // old points are dropped for fresh ones.
  const isAtHome = present.homeX === fresh.homeX && present.homeY === fresh.homeY;
  const patrolPoints = (isAtHome && present.patrolPoints) || fresh.patrolPoints;
  // Present, fresh, then position: the order lets fresh values such as strength win, without the
  // guard jumping home or changing its id.
  return keepRecord(present, { ...present, ...fresh, id, x, y, targetX, targetY, patrolIndex, patrolPoints });
}

/** Puts these raiders and guards on the map, and removes all others. */
function replaceActors(entities: readonly WorldEntity[], actors: readonly WorldEntity[]): readonly WorldEntity[] {
  // Each actor is taken out when its entity is met, so what is left over is new and goes to the
  // end of the list. A second raider or guard with the same id finds no actor any more and is
  // removed.
  const waiting = new Map(actors.map((actor) => [actor.id, actor]));
  const kept = entities.flatMap((entity) => {
    const actor = waiting.get(entity.id);
    waiting.delete(entity.id);
    return actor ?? (isRaidArmy(entity) || isGarrisonGuard(entity) ? [] : entity);
  });
  return keepList(entities, [...kept, ...waiting.values()]);
}

export interface RaidChange {
  readonly party: Party;
  readonly entities: readonly WorldEntity[];
  readonly notices: readonly string[];
  readonly changed: boolean;
}

export function advanceStrongholdRaids(
  party: Party,
  camps: readonly Camp[],
  entities: readonly WorldEntity[],
  day: number,
): RaidChange {
  // Owners are read from the records as they were before the pass, so no step can change who came
  // first.
  const before = party.campaignState.strongholds;
  const today = Math.floor(day);
  const isOn = getCampaignConfig('strongholdPeriodicRaidsEnabled', 1) > 0;
  const raidDay: RaidDay = {
    party,
    camps,
    today,
    campOwners: firstOwners(before, (stronghold) => (hasSourceCamp(stronghold) ? stronghold.raidSourceCampId : undefined)),
    armyOwners: firstOwners(before, ({ raidEntityId }) => raidEntityId),
    armies: entities.filter(isRaidArmy),
  };
  const steps = before.map((stronghold) => (isOn ? advanceRaid(stronghold, raidDay) : endRaid(stronghold, party, today)));
  // Uses the record after its step, so a stronghold that is looted today loses its guard today.
  const guards = steps.map(({ stronghold }) => (isOn ? postGuard(stronghold, entities, today) : undefined));
  // Written for every stronghold, also as undefined, so that no record keeps the id of a guard
  // that has left the map.
  const strongholds = keepList(
    before,
    steps.map(({ stronghold }, place) => keepRecord(stronghold, { ...stronghold, guardEntityId: guards[place]?.id })),
  );
  // With raids switched off this list is empty, and the armies and guards still on the map are all
  // removed.
  const actors = [...steps.map(({ army }) => army), ...guards].filter((actor) => actor !== undefined);
  const onTheMap = replaceActors(entities, actors);
  return {
    party: strongholds === before ? party : replaceStrongholds(party, strongholds),
    entities: onTheMap,
    notices: steps.flatMap(({ notice }) => notice ?? []),
    changed: strongholds !== before || onTheMap !== entities,
  };
}

/** Ends a raid in progress when raids are switched off in the settings. */
function endRaid(stronghold: Stronghold, party: Party, today: number): RaidStep {
  // Ended without a notice. A siege that has lost its contract is ended too, although its raid
  // phase is NONE.
  const isRaided = stronghold.raidPhase !== 'NONE' || isForgottenSiege(stronghold, party);
  return { stronghold: isRaided ? resetStrongholdRaid(stronghold, today, false) : stronghold };
}

/** After a camp was cleared: cancels the raids that it prepared. */
export function clearStaleRaidWarnings(party: Party, camps: readonly Camp[], day: number): Omit<RaidChange, 'entities'> {
  const before = party.campaignState.strongholds;
  // Armies already on the march are left alone; only a raid still in its warning phase depends on
  // the camp. A camp that is no longer listed counts like one that cannot raid.
  const isStale = ({ raidPhase, raidSourceCampId }: Stronghold): boolean =>
    raidPhase === 'WARNING' && !camps.some((camp) => camp.id === raidSourceCampId && isRaidSourceCamp(camp));
  const stale = before.filter(isStale);
  if (stale.length === 0) return { party, notices: [], changed: false };
  const strongholds = before.map((stronghold) =>
    stale.includes(stronghold) ? resetStrongholdRaid(stronghold, day) : stronghold,
  );
  return {
    party: replaceStrongholds(party, strongholds),
    notices: stale.map(({ name }) => `${name} 的袭击预警解除：来源敌营的集结兵力已被清除。`),
    changed: true,
  };
}
