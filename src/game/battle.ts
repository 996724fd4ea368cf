import type { CombatAutomation } from '../combat/engine/automation';
import type { CombatResource } from '../combat/engine/battle';
import type { CombatHandOver } from '../combat/engine/outcome';
import { completeBattle, isCampaignLostWithProtagonist } from '../combat/result/completeBattle';
import type { BattleEvent } from '../combat/engine/events';
import { isRouted } from '../combat/result/fates';
import type { CombatStartOptions, StartedCombat } from '../combat/result/handOver';
import { settleBattle } from '../combat/result/settleBattle';
import { getCombatRefusal } from '../combat/result/startCombat';
import type { CombatState } from '../combat/types';
import type { ItemInstance } from '../data/items/types';
import { isMemberUnavailable } from '../people/roster';
import type { Mercenary } from '../people/types';
import { applyRaidRelationPenalty } from '../world/sim/nations';
import { getRaidRelationImpact } from '../world/sim/raidImpact';
import { getStrongholdBonuses } from '../world/stronghold/bonuses';
import type { Party, WorldEntity } from '../world/types';
import { autoSave } from './autoSaving';
import { closeBattleInWorld, settleWorldAfterBattle } from './battleAftermath';
import { registerCombatDiagnosticsProvider } from './combatDiagnostics';
import { gameStore, resetToMainMenu, update, type Game } from './gameStore';
import { tryTriggerStoryEvent } from './stories';
import { onTriggerTip } from './tips';
import { showNews, showToast } from './toast';
import { forgiveLosses, isTutorialBattle, keepCheckpoint, settleTutorialBattle } from './tutorialBattle';
import { onTutorialEvent, type TutorialEvent } from './tutorialEvents';
import { battleAgainst } from './upcomingBattle';
import { tellWorldNews } from './worldNews';

/* Begins battles, hands them to the battle screen, settles their outcome and closes the result. */

/** False when nobody can fight: the player is told, and nothing has changed. */
export function startCombat(
  entity: WorldEntity,
  options?: CombatStartOptions,
  band: Party = gameStore.getState().party,
): boolean {
  const refusal = getCombatRefusal(band);
  if (refusal) {
    showToast(refusal);
    return false;
  }
  void autoSave('combat');
  const isTaught = isTutorialBattle(entity, gameStore.getState());
  update((game) => {
    const started = battleAgainst(game, entity, options, band);
    const isInWorld = game.isGameActive && !options?.preserveParty && !options?.suppressBossWorldSettlement;
    return {
      ...started,
      ...(isInWorld && withRaidPenalty(started, entity)),
      ...(isTaught && keepCheckpoint(game, entity)),
      pendingEncounter: null,
      timeScale: 0,
      isEncamped: false,
      view: 'COMBAT',
    };
  });
  if (isTaught) onTutorialEvent('COMBAT_START');
  return true;
}

/** Lowers the relation to the nation whose party is attacked, and keeps the text that tells so. */
const withRaidPenalty = ({ party, battleHandOver }: StartedCombat, entity: WorldEntity): Partial<Game> => ({
  party: applyRaidRelationPenalty(party, entity),
  battleHandOver: { ...battleHandOver, raidConsequence: getRaidRelationImpact(party, entity)?.consequence },
});

/** All that the battle screen needs of the game. */
export interface CombatHost {
  readonly state: CombatState;
  readonly day: number;
  readonly resources: Readonly<Record<CombatResource, number>>;
  readonly onSpend: (resource: CombatResource, amount: number) => void;
  readonly automation?: CombatAutomation;
  readonly onEnd: (ended: CombatHandOver) => void;
  /** Called when the player cancels the loading of the battle. */
  readonly onCancel: () => void;
  readonly showsTerrainDebug: boolean;
  /** Whether the game master's switch for instant victories applies. */
  readonly mayWinAtOnce: boolean;
  readonly onEvents?: (events: readonly BattleEvent[], state: CombatState) => void;
  /** Called with the function that returns the record of the battle, and with undefined when the screen closes. */
  readonly onDiagnostics?: typeof registerCombatDiagnosticsProvider;
}

/** Read once, when the battle screen opens. */
export function combatHostOf({ combatState, battleHandOver, party }: Game): CombatHost | null {
  if (!combatState) return null;
  const { medicine, repairSupplies, day } = party;
  return {
    state: combatState,
    day,
    resources: { medicine, repairSupplies },
    onSpend: battleHandOver?.preserveParty ? () => undefined : spend,
    automation: battleHandOver?.automation,
    onEnd: endCombat,
    onCancel: cancelCombat,
    showsTerrainDebug: battleHandOver?.terrainDebug ?? false,
    mayWinAtOnce: !battleHandOver?.preserveParty,
    onEvents: onBattleEvents,
    onDiagnostics: registerCombatDiagnosticsProvider,
  };
}

/** Of the battle's events, only tips and steps of the tutorial concern the game outside it. */
function onBattleEvents(events: readonly BattleEvent[], battle: CombatState): void {
  update(({ tutorial }) => (tutorial ? { tutorial: { ...tutorial, battle } } : {}));
  for (const event of events) {
    if (event.type === 'tip') onTriggerTip(event.id);
    if (event.type === 'tutorial') onTutorialEvent(event.id as TutorialEvent);
  }
}

const spend = (resource: CombatResource, amount: number): void =>
  update(({ party }) => ({ party: { ...party, [resource]: Math.max(0, party[resource] - amount) } }));

export function endCombat(ended: CombatHandOver): void {
  const { battleHandOver, party, camps, isGameActive, tutorial } = gameStore.getState();
  if (!battleHandOver) return;
  const settled = settleBattle({ party, camps }, battleHandOver, ended);
  const battleResult = tutorial ? settleTutorialBattle(settled.battleResult) : settled.battleResult;
  const isInWorld = isGameActive && !battleHandOver.preserveParty;
  update((game) => ({
    party: settled.party,
    ...(isInWorld && settleWorldAfterBattle({ ...game, party: settled.party }, battleHandOver, battleResult)),
    battleResult,
    combatState: null,
    view: 'BATTLE_RESULT',
    timeScale: 0,
  }));
  if (ended.victory) onTutorialEvent('COMBAT_VICTORY');
  const witnesses = battleResult.victory ? findWitnesses(party, ended) : [];
  if (isInWorld) tryTriggerStoryEvent({ trigger: 'POST_BATTLE', returnView: 'BATTLE_RESULT', witnesses });
}

/**
 * The members whom a story after a victory may name. There are two: e32 praises a hero who fought to the end, and in e31 a coward has kept
 * out of the fight.
 */
function findWitnesses({ mercenaries, day }: Party, { playerUnits, enemyUnits }: CombatHandOver): string[] {
  const isCoward = ({ traits }: Mercenary): boolean => traits.includes('craven');
  const killers = new Set(enemyUnits.map(({ killedBy }) => killedBy));
  const fighters = playerUnits.filter((unit) => killers.has(unit.id) && !unit.isDead && !isRouted(unit));
  const reserve = mercenaries.filter((member) => member.formationIndex === null && !isMemberUnavailable(member, day));
  return [...fighters.filter((unit) => !isCoward(unit)), ...reserve.filter(isCoward)].map(({ id }) => id);
}

/** Ends the running game. Without one, the game master's battle is closed, and the band that was made for it stays. */
export const cancelCombat = (): void =>
  gameStore.getState().isGameActive
    ? resetToMainMenu()
    : update(() => ({ combatState: null, battleHandOver: null, battleResult: null }));

/** Names the members who have gained a level, because the player must choose their stats in camp. */
function announceLevelUps(before: Party, after: Party): void {
  const levels = new Map(before.mercenaries.map(({ id, level }) => [id, level]));
  const grown = after.mercenaries.filter(({ id, level }) => level > (levels.get(id) ?? level));
  if (grown.length > 0) showNews({ text: `${grown.map(({ name }) => name).join('、')}升级，可在营地加点`, durationMs: 3200 });
}

/** Closes the result with the loot that the player takes along. */
export function closeBattleResult(loot: readonly ItemInstance[]): void {
  const { party, battleResult, battleHandOver, isGameActive, tutorial } = gameStore.getState();
  if (!battleResult) return;
  if (isCampaignLostWithProtagonist(party, battleResult)) return resetToMainMenu();
  const { xpMult } = getStrongholdBonuses(party.campaignState);
  const completed = completeBattle(party, tutorial ? forgiveLosses(battleResult) : battleResult, { loot, xpBonus: xpMult });
  update(() => ({
    party: completed.party,
    battleResult: null,
    battleHandOver: null,
    view: isGameActive ? 'WORLD_MAP' : 'MAIN_MENU',
    timeScale: 0,
  }));
  const { leftBehind } = completed;
  if (leftBehind.length > 0) showToast(`行囊已满，未能带走：${leftBehind.map(({ name }) => name).join('、')}`, 4200);
  if (!isGameActive || battleResult.isTrial || !battleHandOver) return;
  if (!tutorial) announceLevelUps(party, completed.party);
  const { world, events } = closeBattleInWorld(gameStore.getState(), battleHandOver, battleResult);
  update(() => world);
  tellWorldNews(events);
}
