import { clamp } from '../../data/numbers';
import { quietWorld } from '../../data/quietWorld';
import { getWorldRaidProfile } from '../../data/raidProfiles';
import type { City, NationState, Party, Quest, WorldEntity, WorldLayoutId } from '../types';
import { findNation, getNationRule as rule, nationDisplayName, nationList } from './nationTable';
import { findCity, findNearest } from './places';

export * from './nationTable';
export { getWorldRaidProfile, worldRaidProfiles, type WorldRaidProfile } from '../../data/raidProfiles';

/* The band's relations to the seven nations, and its wars with them. */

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

/** A war ends with its major event, or with the finale. */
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

/** A completed contract improves the relation to the nation that issued it, once. Contracts of the SELF route don't. */
export function settleQuestNationRelation(party: Party, quest: Quest, cities: readonly City[]): Party {
  const { settledQuestIds } = party.nationState;
  if (!quest.isCompleted || quest.routeId === 'SELF' || settledQuestIds.includes(quest.id)) return party;
  const issuer = quest.issuerNationId ?? findNation(findCity(cities, quest.sourceCityId)?.faction)?.id;
  if (!issuer) return party;
  const thanked = adjustNationRelation(party, issuer, relationReward(quest));
  return withState(thanked, { settledQuestIds: [...settledQuestIds, quest.id] });
}

/** By accepting a campaign's contract against a nation the band joins the war against it. */
export function recordQuestWar(party: Party, quest: Quest): Party {
  const eventId = warEventOf(quest);
  const { enemyNationId: nationId } = quest;
  if (!nationId || !eventId) return party;
  const { wars } = party.nationState;
  const isJoined = wars.some((war) => war.eventId === eventId && war.nationId === nationId);
  return isJoined ? party : withState(party, { wars: [...wars, { eventId, nationId }] });
}

/** Bad relations recover, up to 0, some days after the band's last hostile act. Days at war don't count. */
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

/** The targets of a contract stay enemies until it is done, even if the war ends before. */
const isQuestEnemy = ({ isQuestTarget, type }: WorldEntity): boolean => isQuestTarget === true && type !== 'TRADER';

/** How much relation a fight costs. Self-defence costs none, nor does an attack on soldiers of a nation at war; one on its traders does. */
export function raidRelationPenalty(party: Party, entity: WorldEntity): number {
  const { nationId, type, pendingPlayerInitiated } = entity;
  if (!findNation(nationId) || pendingPlayerInitiated === false || isQuestEnemy(entity)) return 0;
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

/** By the nation's relation to the band, its parties are hostile, neutral or allied. */
export function entityStanceFromRelation(entity: WorldEntity, party: Party): string | undefined {
  const { nationId, faction } = entity;
  if (!nationId) return faction;
  if (isQuestEnemy(entity) || isHostileNation(party, nationId)) return 'HOSTILE';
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

/** The new owner of a captured city: QIN or SELF on these routes, else its first owner, the issuer or the nearest nation, but never Qin. */
export function resolveSiegeCaptureNation(quest: Partial<Quest>, cities: readonly City[]): string | undefined {
  const { siegeCaptureNationId, routeId, issuerNationId, targetCityId } = quest;
  if (siegeCaptureNationId) return siegeCaptureNationId;
  if (routeId === 'QIN' || routeId === 'SELF') return routeId;
  const target = findCity(cities, targetCityId);
  return [target?.originalNationId, issuerNationId].find(isOtherNation) ?? nearestOtherNation(target, cities);
}

function nearestOtherNation(target: City | undefined, cities: readonly City[]): string | undefined {
  const others = cities.filter(({ faction }) => isOtherNation(findNation(faction)?.id));
  return (target ? findNearest(others, target) : others[0])?.faction;
}

/** Settles what can be won from a nation's party. Traders are named after their goods. */
export function assignWorldRaidProfile(entity: WorldEntity): WorldEntity {
  const profile = getWorldRaidProfile(entity);
  if (!profile) return entity;
  return { ...entity, worldRaidProfileId: profile.id, ...(entity.type === 'TRADER' && { name: profile.name }) };
}
