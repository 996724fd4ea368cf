import { clamp } from '../../data/numbers';
import { quietWorld } from '../../data/quietWorld';
import { getWorldRaidProfile } from '../../data/raidProfiles';
import type { City, NationState, Party, Quest, WorldEntity, WorldLayoutId } from '../types';
import { findNation, getNationRule as rule, nationDisplayName, nationList } from './nationTable';

export * from './nationTable';
export { getWorldRaidProfile, worldRaidProfiles, type WorldRaidProfile } from '../../data/raidProfiles';

/** How the band stands with the seven nations: what it did for them and to them, and whom it makes war on. */

export const createNationState = (layout: WorldLayoutId = 'CLASSIC', day = 1): NationState => ({
  ...quietWorld.nationState,
  layout,
  lastRecoveryDay: Math.floor(day),
});

const clampRelation = (relation: number): number => clamp(relation, rule('relation_min'), rule('relation_max'));

/** From a save: every nation has a relation, and nobody else. */
export const normalizeNationState = (stored: Partial<NationState> = {}, day = 1): NationState => ({
  ...createNationState('CLASSIC', day),
  ...stored,
  relations: Object.fromEntries(nationList.map(({ id }) => [id, clampRelation(stored.relations?.[id] ?? 0)])),
});

const withState = (party: Party, change: Partial<NationState>): Party => ({
  ...party,
  nationState: { ...party.nationState, ...change },
});

export const getNationRelation = ({ nationState }: Party, nationId: string | null | undefined): number =>
  findNation(nationId) ? (nationState.relations[nationId!] ?? 0) : 0;

export function relationLabel(relation: number): string {
  if (relation <= rule('hostile_threshold')) return '敌对';
  if (relation < 0) return '冷淡';
  if (relation >= rule('trusted_threshold')) return '信赖';
  return relation >= rule('friendly_threshold') ? '友好' : '中立';
}

/** The war that a contract is part of: those of the finale, and of each major event. */
function warEventOf({ questGroup, routeId, majorEventId }: Quest): string | undefined {
  if (questGroup === 'FINALE') return `finale-${routeId}`;
  return questGroup === 'MAJOR_EVENT' ? majorEventId : undefined;
}

/** Wars end with what they are fought over. */
function isWarGoingOn({ campaignState }: Party, eventId: string | undefined): boolean {
  const { activeMajorEvent, finaleState } = campaignState;
  if (eventId !== undefined && eventId === activeMajorEvent?.id) return true;
  return !!finaleState && !finaleState.resolved && eventId === `finale-${finaleState.routeId}`;
}

export function isAtWarWithNation(party: Party, nationId: string | null | undefined): boolean {
  if (!nationId) return false;
  const { activeQuest: quest, nationState } = party;
  if (nationState.wars.some((war) => war.nationId === nationId && isWarGoingOn(party, war.eventId))) return true;
  if (quest?.enemyNationId !== nationId || quest.isCompleted) return false;
  return quest.questGroup === 'FINALE' ? !party.campaignState.finaleState?.resolved : isWarGoingOn(party, warEventOf(quest));
}

export const gateRefusal = (faction: string): string => `${nationDisplayName(faction)}拒绝战团入城，停战后可恢复往来。`;

export const isHostileNation = (party: Party, nationId: string | null | undefined): boolean =>
  findNation(nationId) !== undefined &&
  (isAtWarWithNation(party, nationId) || getNationRelation(party, nationId) <= rule('hostile_threshold'));

export function adjustNationRelation(party: Party, nationId: string, change: number, isHostileAct = false): Party {
  const { relations, lastHostileDays } = party.nationState;
  return withState(party, {
    relations: { ...relations, [nationId]: clampRelation((relations[nationId] ?? 0) + change) },
    ...(isHostileAct && { lastHostileDays: { ...lastHostileDays, [nationId]: Math.floor(party.day) } }),
  });
}

const relationReward = ({ difficulty }: Quest): number => rule('quest_relation_per_difficulty') * difficulty;

/** Thanks for a contract done, once for each. Nobody thanks a band that works for itself. */
export function settleQuestNationRelation(party: Party, quest: Quest, cities: readonly City[]): Party {
  const { settledQuestIds } = party.nationState;
  if (!quest.isCompleted || quest.routeId === 'SELF' || settledQuestIds.includes(quest.id)) return party;
  const issuer = quest.issuerNationId ?? findNation(cities.find(({ id }) => id === quest.sourceCityId)?.faction)?.id;
  if (!issuer) return party;
  const thanked = adjustNationRelation(party, issuer, relationReward(quest));
  return withState(thanked, { settledQuestIds: [...settledQuestIds, quest.id] });
}

/** Whoever takes a campaign's contract against a nation joins the war against it. */
export function recordQuestWar(party: Party, quest: Quest): Party {
  const eventId = warEventOf(quest);
  const { enemyNationId: nationId } = quest;
  if (!nationId || !eventId) return party;
  const { wars } = party.nationState;
  const isJoined = wars.some((war) => war.eventId === eventId && war.nationId === nationId);
  return isJoined ? party : withState(party, { wars: [...wars, { eventId, nationId }] });
}

/** Grudges fade when the band has kept the peace for a while. The days of a war don't count as such. */
export function recoverNationRelations(party: Party, day: number): Party {
  const { relations, lastHostileDays, lastRecoveryDay } = party.nationState;
  const today = Math.floor(day);
  if (today <= lastRecoveryDay) return party;
  const recovered = Object.entries(relations).map(([nationId, relation]) => {
    const peaceSince = Math.max(lastRecoveryDay, (lastHostileDays[nationId] ?? 0) + rule('peace_cooldown_days'));
    const fades = relation < 0 && today > peaceSince && !isAtWarWithNation(party, nationId);
    return [nationId, fades ? Math.min(0, relation + (today - peaceSince) * rule('peace_recovery_per_day')) : relation];
  });
  return withState(party, { relations: Object.fromEntries(recovered), lastRecoveryDay: today });
}

/** Whom the band was hired to fight is its enemy until that is done, whatever becomes of the war. */
const isQuarry = ({ isQuestTarget, type }: WorldEntity): boolean => isQuestTarget === true && type !== 'TRADER';

/** What an attack costs. Defending oneself costs nothing, nor does fighting an enemy's soldiers; his traders are still traders. */
export function raidRelationPenalty(party: Party, entity: WorldEntity): number {
  const { nationId, type, pendingPlayerInitiated } = entity;
  if (!findNation(nationId) || pendingPlayerInitiated === false || isQuarry(entity)) return 0;
  if (type !== 'TRADER' && isAtWarWithNation(party, nationId)) return 0;
  return getWorldRaidProfile(entity)?.relationPenalty ?? rule('attack_relation_penalty');
}

export function applyRaidRelationPenalty(party: Party, entity: WorldEntity): Party {
  const penalty = raidRelationPenalty(party, entity);
  return penalty > 0 ? adjustNationRelation(party, entity.nationId!, -penalty, true) : party;
}

export function relationPriceMultiplier(party: Party, faction: string, kind: 'buy' | 'sell'): number {
  const relation = getNationRelation(party, faction);
  if (relation >= rule('trusted_threshold')) return rule(`trusted_${kind}_multiplier`);
  return relation >= rule('friendly_threshold') ? rule(`friendly_${kind}_multiplier`) : 1;
}

/** A nation's people are to the band what the band is to the nation. */
export function entityStanceFromRelation(entity: WorldEntity, party: Party): string | undefined {
  const { nationId, faction } = entity;
  if (!nationId) return faction;
  if (isQuarry(entity) || isHostileNation(party, nationId)) return 'HOSTILE';
  return getNationRelation(party, nationId) >= rule('friendly_threshold') ? 'ALLY' : 'NEUTRAL';
}

export function questNationEffectsText(quest: Quest): string {
  const { issuerNationId, enemyNationId, siegeCaptureNationId } = quest;
  return [
    issuerNationId && `${nationDisplayName(issuerNationId)}好感 +${relationReward(quest)}`,
    enemyNationId && `将与${nationDisplayName(enemyNationId)}交战`,
    siegeCaptureNationId && `胜利后归属${nationDisplayName(siegeCaptureNationId)}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

const isOtherNation = (id: string | null | undefined): id is string => !!id && id !== 'QIN';

/** To whom a city falls: to the cause it was taken for, else to a nation other than Qin that has a claim, or lies near. */
export function resolveSiegeCaptureNation(quest: Partial<Quest>, cities: readonly City[]): string | undefined {
  const { siegeCaptureNationId, routeId, issuerNationId, targetCityId } = quest;
  if (siegeCaptureNationId) return siegeCaptureNationId;
  if (routeId === 'QIN' || routeId === 'SELF') return routeId;
  const target = cities.find(({ id }) => id === targetCityId);
  return [target?.originalNationId, issuerNationId].find(isOtherNation) ?? nearestOtherNation(target, cities);
}

function nearestOtherNation(target: City | undefined, cities: readonly City[]): string | undefined {
  const distance = ({ x, y }: City): number => (target ? Math.hypot(x - target.x, y - target.y) : 0);
  const others = cities.filter(({ faction }) => isOtherNation(findNation(faction)?.id));
  return others.toSorted((a, b) => distance(a) - distance(b))[0]?.faction;
}

/** Traders are known by what they carry. */
export function assignWorldRaidProfile(entity: WorldEntity): WorldEntity {
  const profile = getWorldRaidProfile(entity);
  if (!profile) return entity;
  return { ...entity, worldRaidProfileId: profile.id, ...(entity.type === 'TRADER' && { name: profile.name }) };
}
