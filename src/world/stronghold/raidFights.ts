/*
 * Decides what becomes of each raiding army on the march. The armies are handled one after
 * another, and each passes on a Field: the strongholds, entities and messages as they stand after
 * it. An army meets the defenders in reach, strongest first, until one stops it; if none does and
 * it is close enough, it starts looting. Steps copy the Field instead of changing it, and an
 * untouched Field is returned as the same object, which is how a moment without events is
 * recognised. Victories and defeats of the band itself are handled separately.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { worldMapSize } from '../gen/tiles';
import { clampToTiles, distanceBetween, isWithin } from '../sim/places';
import type { Announcement, Party, WorldEntity } from '../types';
import { isStrongholdPatrol } from './patrols';
import { isGarrisonGuard, isRaidArmy, parkRaidArmy } from './raidParties';
import { replaceStrongholds, resetStrongholdRaid } from './stronghold';
import type { Stronghold } from './types';

/* What happens to raiders on the march: fights with guards, patrols and the band, and their arrival at the stronghold. */

type Entities = readonly WorldEntity[];

export interface RaidClash {
  /** With the strength that it has left; null when it was beaten. */
  readonly attacker: WorldEntity | null;
  /**
   * Null when it was lost. A defender that wins keeps its full strength.
   */
  readonly defender: WorldEntity | null;
  readonly defenderLost: boolean;
}

/**
 * A missing strength counts as 1, and so does a strength of zero or less.
 */
const strengthOf = ({ strength = 1 }: WorldEntity): number => Math.max(1, strength);

/** A defender at least as strong as the raiders stops them. A weaker one is lost, and weakens them. */
export function resolveRaidClash(attacker: WorldEntity, defender: WorldEntity): RaidClash {
  // A tie goes to the defender.
  if (strengthOf(defender) >= strengthOf(attacker)) return { attacker: null, defender, defenderLost: false };
  const share = getCampaignConfig('strongholdRaidDefenseDamageMultiplier', 0.6);
  // With the default share, raiders of 65 against a guard of 50 go on with 65 - 50 * 0.6 = 35.
  // They keep at least 1, so a victory never removes them.
  const strength = Math.max(1, Math.round(strengthOf(attacker) - strengthOf(defender) * share));
  return { attacker: { ...attacker, strength }, defender: null, defenderLost: true };
}

/**
 * The state handed from army to army. `looted` holds the names of strongholds where looting began
 * in this pass.
 */
interface Field {
  readonly strongholds: readonly Stronghold[];
  readonly entities: Entities;
  readonly notices: readonly string[];
  readonly looted: readonly string[];
}

/**
 * An army that already loots has phase RAIDING and is left alone here.
 */
const isMarching = (entity: WorldEntity): boolean => isRaidArmy(entity) && entity.strongholdRaidPhase === 'MARCHING';

function canIntercept(entity: WorldEntity, army: WorldEntity, home: Stronghold): boolean {
  // A patrol fights any army that it meets, even one on its way to another stronghold.
  if (isStrongholdPatrol(entity)) return isWithin(entity, army, 0.8);
  // A guard defends only its own stronghold, and no longer takes part once the guard has been
  // beaten in this raid.
  if (!isGarrisonGuard(entity) || entity.strongholdId !== home.id || home.raidDefenderDefeated) return false;
  // The guard also engages when the army is within 2 of the stronghold, wherever the guard itself
  // stands.
  return isWithin(entity, army, 1) || isWithin(army, home, 2);
}

const withHome = (field: Field, home: Stronghold): Field => ({
  ...field,
  strongholds: field.strongholds.map((stronghold) => (stronghold.id === home.id ? home : stronghold)),
});

const without = (field: Field, gone: WorldEntity): Field => ({
  ...field,
  entities: field.entities.filter(({ id }) => id !== gone.id),
});

const tell = (field: Field, notice: string): Field => ({ ...field, notices: [...field.notices, notice] });

const withArmy = (field: Field, army: WorldEntity): Field => ({
  ...field,
  entities: field.entities.map((entity) => (entity.id === army.id ? army : entity)),
});

/** The guard won't come back before the raid is over. */
function loseDefender(field: Field, defender: WorldEntity, home: Stronghold, strength: number, today: number): Field {
  const lost = without(field, defender);
  // Losing a patrol removes only the entity; the stronghold keeps its guard and its record.
  if (!isGarrisonGuard(defender)) return tell(lost, `一支巡逻队拦截失败，来袭敌军剩余强度 ${strength}。`);
  const restDays = Math.max(1, Math.floor(getCampaignConfig('strongholdGuardRespawnDays', 3)));
  // The flag makes canIntercept turn down the guard for this raid. Beaten on day 10, with 3 days
  // of rest, it is due again on day 13.
  const exposed = { ...home, raidDefenderDefeated: true, guardEntityId: undefined, guardRespawnDay: today + restDays };
  return tell(withHome(lost, exposed), `${home.name} 守卫队败退，来袭敌军剩余强度 ${strength}。`);
}

function startLooting(field: Field, army: WorldEntity, home: Stronghold, today: number): Field {
  const lootingDays = Math.max(1, Math.floor(getCampaignConfig('strongholdRaidLootingDays', 3)));
  // The phase changes on the stronghold here and on the army in parkRaidArmy. Both must change
  // together, since an army is advanced only while both say MARCHING. Looting that starts on day
  // 10 has its deadline on day 13 by default.
  const raided = withHome(field, { ...home, raidPhase: 'RAIDING', raidDeadlineDay: today + lootingDays });
  return { ...withArmy(raided, parkRaidArmy(army, home)), looted: [...field.looted, home.name] };
}

function advance(start: Field, army: WorldEntity, today: number): Field {
  // Looks the stronghold up in a given Field. A lost guard replaces the stronghold object, so
  // later steps must fetch it again; writing back the first one would undo that loss.
  const homeIn = ({ strongholds }: Field): Stronghold | undefined => strongholds.find(({ id }) => id === army.strongholdId);
  const home = homeIn(start);
  // Returning the same Field tells the caller that nothing happened.
  if (home?.raidPhase !== 'MARCHING') return start;
  // With the strongest first, a defender that can stop the army does so before weaker ones are
  // lost.
  const defenders = start.entities
    .filter((entity) => canIntercept(entity, army, home))
    .sort((one, other) => strengthOf(other) - strengthOf(one));
  let field = start;
  let raiders = army;
  for (const defender of defenders) {
    const { attacker } = resolveRaidClash(raiders, defender);
    if (!attacker) {
      // The winning defender stays on the map. Defenders exist in this list only if in reach, so
      // those lost earlier in the loop were weaker than the army but stronger than or equal to
      // this one.
      const safe = withHome(without(field, army), resetStrongholdRaid(homeIn(field)!, today));
      return tell(safe, `${home.name} 的防线击退了来袭敌军。`);
    }
    // The weakened army meets the next defender: 65 against 50 leaves 35, which then falls to a
    // second defender of 40.
    raiders = attacker;
    field = loseDefender(field, defender, homeIn(field)!, strengthOf(raiders), today);
  }
  const arrivalRadius = Math.max(0.1, getCampaignConfig('strongholdRaidArrivalRadius', 0.6));
  // Reached only when no defender has stopped the army, so it can be weakened and arrive in the
  // same moment.
  if (isWithin(raiders, home, arrivalRadius)) return startLooting(field, raiders, homeIn(field)!, today);
  // Without a fight the Field is still the one passed in. After a fight the army's lower strength
  // has to be written back.
  return raiders === army ? field : withArmy(field, raiders);
}

export interface RaidEngagements {
  readonly party: Party;
  readonly entities: Entities;
  readonly notices: readonly string[];
  readonly announcement: Announcement | null;
  /**
   * False means that party and entities are the very objects passed in.
   */
  readonly changed: boolean;
}

/** Called every moment, after all parties have moved. */
export function resolveRaidEngagements(party: Party, entities: Entities, day: number): RaidEngagements {
  const armies = entities.filter(isMarching);
  const calm = { party, entities, notices: [], announcement: null, changed: false };
  if (armies.length === 0) return calm;
  const start: Field = { strongholds: party.campaignState.strongholds, entities, notices: [], looted: [] };
  // Each army sees what the ones before it left behind, so a patrol lost to the first can't stop
  // the second.
  const field = armies.reduce((now, army) => advance(now, army, Math.floor(day)), start);
  // This comparison works only because advance hands back the same object when nothing happens.
  if (field === start) return calm;
  return {
    party: replaceStrongholds(party, field.strongholds),
    entities: field.entities,
    notices: field.notices,
    announcement: field.looted.length > 0 ? announceLooting(field.looted) : null,
    changed: true,
  };
}

const announceLooting = (names: readonly string[]): Announcement => ({
  title: '据点防线失守',
  description: `${names.join('、')} 的敌军已经开始掠夺。`,
  effectSummary: '掠夺持续 3 天，期间收入降至 50%；玩家仍可赶赴地图截击。',
  hint: '若未及时击退，掠夺结束后据点将进入 7 天“遭劫”状态。',
});

/** The band has beaten the raiders: the raid is over, on the march or in the stronghold. */
export function defeatRaidArmy(
  party: Party,
  entities: Entities,
  beaten: WorldEntity,
  day: number,
): { readonly party: Party; readonly entities: Entities; readonly notice: string | null } {
  if (!isRaidArmy(beaten) || !beaten.strongholdId) return { party, entities, notice: null };
  const { strongholds } = party.campaignState;
  const remaining = entities.filter(({ id }) => id !== beaten.id);
  const home = strongholds.find(({ id }) => id === beaten.strongholdId);
  // Without its stronghold the army still leaves the map, but there is no raid to end and nothing
  // to report.
  if (!home) return { party, entities: remaining, notice: null };
  // The phase isn't checked, so this ends a raid during the march and during looting alike.
  const safe = strongholds.map((stronghold) => (stronghold === home ? resetStrongholdRaid(home, day) : stronghold));
  return {
    party: replaceStrongholds(party, safe),
    entities: remaining,
    notice: `${home.name} 的袭击队已被击退，本轮袭击结束。`,
  };
}

const escapeDistance = 1.2;

/** A beaten band gets away, so that it isn't attacked again where it stands. */
export function pushPartyAwayFromRaid(
  party: Party,
  entities: Entities,
  army: WorldEntity,
): { readonly party: Party; readonly entities: Entities } {
  if (!isRaidArmy(army)) return { party, entities };
  const distance = distanceBetween(party, army);
  // Used when both stand on the same spot, where there is no direction to flee in and dividing by
  // the distance would fail. The band then moves along x towards the middle of the map.
  const inland = army.x < worldMapSize / 2 ? 1 : -1;
  // Otherwise a unit vector that points away from the army. At an offset of 3 and 4 the distance
  // is 5, which gives 0.6 and 0.8, and so a step of 0.72 and 0.96.
  const [dx, dy] = distance < 0.001 ? [inland, 0] : [(party.x - army.x) / distance, (party.y - army.y) / distance];
  const place = clampToTiles({ x: party.x + dx * escapeDistance, y: party.y + dy * escapeDistance });
  // The old target is dropped, so the band doesn't go on walking towards it.
  return { party: { ...party, ...place, targetX: null, targetY: null }, entities };
}
