/*
 * Carries out the player's orders on the world map: speed and marching, camping and places,
 * contracts, the campaign route and ambitions. Handlers read the game store, let functions of the
 * world simulation work out the new party or cities, and write the result back with update, mostly
 * followed by a toast or an announcement. Changes that concern cities go through changeRealm,
 * which stops time. Handlers that ask the player first are asynchronous, so the game may have
 * changed by the time the answer comes.
 */
import { cancelAmbition, chooseAmbition, chooseNoAmbition, currentAmbitionInfo } from '../camp/ambitions';
import { applyCampaignQuestFailure } from '../world/campaign/campaignContracts';
import { chooseCampaignRoute } from '../world/campaign/routes';
import { worldCampRefusal } from '../world/sim/camping';
import { completeQuest } from '../world/sim/contractRewards';
import { canDropQuest, dismissContracted, dropQuest, isOpen } from '../world/sim/contracts';
import { isCampaignQuest, updateCities } from '../world/sim/dailyTick';
import { clampToTiles } from '../world/sim/places';
import { clearTarget, headTo } from '../world/sim/travel';
import { setActiveStronghold } from '../world/stronghold/stronghold';
import type { AmbitionState, Party } from '../world/types';
import { gameStore, update } from './gameStore';
import { askPlayer } from './questions';
import { pitchCamp, tryTriggerStoryEvent } from './stories';
import { showToast } from './toast';
import { onTutorialEvent } from './tutorialEvents';
import { announce } from './worldNews';

/* What the player does on the map. */

/** No day passes while the band just stands there. A player who starts time then is told what to do. */
export function setTimeScale(timeScale: 0 | 1 | 2): void {
  // The speed is set in any case; the messages below only inform and hold nothing back.
  update(() => ({ timeScale }));
  const { party, isEncamped, trackedEntityId, gameMode } = gameStore.getState();
  if (timeScale === 0 && isOpen(party.activeQuest, 'ESCORT')) showToast('护送途中不能停步，商队不会停下来等候。');
  // During an escort the band follows its caravan without needing a target of its own, so it
  // counts as moving.
  const isOnItsWay = party.targetX !== null || trackedEntityId !== null || isOpen(party.activeQuest, 'ESCORT');
  if (timeScale > 0 && !isEncamped && !isOnItsWay && gameMode === 'STANDARD') showToast('战团未动，日子不走：请行军或扎营');
}

const noTrailer = { gmTrailerRoutePresetId: null, gmTrailerSiegePresetId: null };

/** Sends the band to a place, or after a party. During an escort it keeps following its caravan. */
export function onSetTarget(x: number, y: number, entityId: string | null = null): void {
  if (isOpen(gameStore.getState().party.activeQuest, 'ESCORT')) {
    update(() => ({ trackedEntityId: entityId }));
    return showToast('护送途中战团只随商队而行。');
  }
  // A click at (20.4, 20.7) means tile (20, 20), and one beyond the edge is moved onto the map. An
  // order also breaks camp and drops older waypoints. Time that stood still starts at 1, while a
  // speed of 2 is kept.
  update(({ party, timeScale }) => {
    const target = clampToTiles({ x: Math.floor(x), y: Math.floor(y) });
    return {
      ...noTrailer,
      trackedEntityId: entityId,
      pendingWaypoints: [],
      isEncamped: false,
      party: headTo(party, target),
      timeScale: timeScale || 1,
    };
  });
}

// Places

export function enterCamp(): void {
  // Set before the story is tried, because a story may lead into the camp by itself and the way
  // back must be known by then.
  update(() => ({ campReturnTarget: 'WORLD_MAP' }));
  if (!tryTriggerStoryEvent({ trigger: 'CAMP', returnView: 'CAMP' })) update(() => ({ view: 'CAMP' }));
}

export const enterStronghold = (strongholdId?: string): void =>
  update(({ party }) => ({ view: 'STRONGHOLD', party: strongholdId ? setActiveStronghold(party, strongholdId) : party }));

/** Begins or ends camping on the map. */
export function toggleEncamp(): void {
  const { isEncamped, party, gameMode } = gameStore.getState();
  if (isEncamped) return update(() => ({ isEncamped: false, timeScale: 0 }));
  const refusal = worldCampRefusal(party, gameMode);
  if (refusal) return showToast(refusal);
  // The march ends before a story can begin, so that no old target draws the band away from its
  // camp afterwards.
  update(() => ({ ...noTrailer, pendingWaypoints: [], trackedEntityId: null, party: clearTarget(party) }));
  // If a story comes first, it is told to set up the camp when it ends; otherwise the camp is
  // pitched at once.
  if (!tryTriggerStoryEvent({ trigger: 'CAMP', returnView: 'WORLD_MAP', encampsAfterwards: true })) pitchCamp();
}

/** Changes the party in a way that concerns all cities, and brings their states and contracts up to date. */
export const changeRealm = (change: Partial<Party>): void =>
  update(({ party: before, cities, camps }) => {
    // The cities are worked out from the party after the change, and both are stored in one
    // update, so nobody sees new relations with old contracts. Nested objects in the change
    // replace the old ones whole.
    const party = { ...before, ...change };
    return { party, cities: updateCities({ party, cities, camps }), timeScale: 0 };
  });

// Contracts

/** Called in the city that pays the reward. */
export function onCompleteQuest(): void {
  const turnedIn = completeQuest(gameStore.getState());
  if (!turnedIn) return;
  const { party, cities, announcement } = turnedIn;
  update(() => ({ party, cities }));
  announce(announcement);
  onTutorialEvent('QUEST_TURN_IN');
}

export async function abandonQuest(): Promise<void> {
  const asked = gameStore.getState();
  const { activeQuest: quest } = asked.party;
  if (!quest || !canDropQuest(asked.party, asked.cities)) return;
  const question = `确定要放弃当前契约「${quest.title}」吗？这会判定任务失败并扣除 3 点声望。`;
  if (!(await askPlayer(question, { title: '放弃契约' }))) return;
  // Read again, because the question may have stood open while the game went on. If the contract
  // is another one by now, or can no longer be dropped, the answer counts for nothing.
  const { party, cities, patrolRespawnDays, timeScale } = gameStore.getState();
  if (party.activeQuest?.id !== quest.id || !canDropQuest(party, cities)) return;
  // False for an ordinary contract, and spreading false below adds nothing. For a campaign
  // contract the failed state is worked out while the contract is still at hand, and is spread
  // last so that it prevails.
  const failure = isCampaignQuest(quest) && applyCampaignQuestFailure(party.campaignState, quest, Math.floor(party.day));
  const { [quest.id]: _forgotten, ...otherPatrols } = patrolRespawnDays;
  changeRealm({ ...dropQuest(party), ...(failure && { campaignState: failure.campaignState }) });
  // Runs after the contract has left the party, which dismissContracted is given in that state. It
  // also restores the speed read before changeRealm set it to 0.
  update((game) => ({ entities: dismissContracted(game.entities, game.party), patrolRespawnDays: otherPatrols, timeScale }));
  showToast(`放弃契约「${quest.title}」：声望 -3`);
  if (failure) announce(failure.announcement);
}

// The campaign

export function onChooseRoute(routeId: string): void {
  const campaignState = chooseCampaignRoute(gameStore.getState().party.campaignState, routeId);
  changeRealm({ campaignState });
  if (campaignState.finaleState) showToast('前往任一城邑酒肆接取终局第一环。');
}

// Ambitions

const settleAmbition = (ambitionState: AmbitionState): void =>
  update(({ party }) => ({ party: { ...party, ambitionState }, ambitionChoiceOpen: false, timeScale: 0 }));

export const onSelectAmbition = (id: string): void => settleAmbition(chooseAmbition(gameStore.getState().party, id));
export const onSelectNoAmbition = (): void => settleAmbition(chooseNoAmbition(gameStore.getState().party));

/**
 * Touches only the counters, so unlike a choice it neither closes the dialog nor stops time.
 */
export const onPityUpdate = (pityCounters: AmbitionState['pityCounters']): void =>
  update(({ party }) => ({ party: { ...party, ambitionState: { ...party.ambitionState, pityCounters } } }));

export async function onCancelAmbition(): Promise<void> {
  // Read before the ambition is cancelled, since the toast at the end still has to name it.
  const ambition = currentAmbitionInfo(gameStore.getState().party);
  if (!(await askPlayer('确定要放弃当前的志向吗？这会降低全员士气。', { title: '放弃志向' }))) return;
  update(({ party }) => ({ party: { ...party, ambitionState: cancelAmbition(party), moraleModifier: -1 } }));
  if (ambition) showToast(`放弃了「${ambition.name}」，全员士气低落……`, 3000);
}
