import type { CombatAutomation } from '../combat/engine/automation';
import type { CombatResource } from '../combat/engine/battle';
import type { CombatHandOver } from '../combat/engine/outcome';
import { completeBattle, isCampaignLostWithProtagonist } from '../combat/result/completeBattle';
import type { CombatStartOptions } from '../combat/result/handOver';
import { settleBattle } from '../combat/result/settleBattle';
import { getCombatRefusal, startCombat as buildCombat } from '../combat/result/startCombat';
import type { CombatState } from '../combat/types';
import type { ItemInstance } from '../data/items/types';
import type { Party, WorldEntity } from '../world/types';
import { gameStore, resetToMainMenu, update, type Game } from './gameStore';
import { showToast } from './toast';

/** A battle's way through the game: begun, fought, settled, closed. */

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
  update((game) => ({
    ...buildCombat(game, entity, options, band),
    pendingEncounter: null,
    timeScale: 0,
    isEncamped: false,
    view: 'COMBAT',
  }));
  return true;
}

/** All that the battle screen needs of the game. */
export interface CombatHost {
  readonly state: CombatState;
  readonly day: number;
  readonly resources: Readonly<Record<CombatResource, number>>;
  readonly onSpend: (resource: CombatResource, amount: number) => void;
  readonly automation?: CombatAutomation;
  readonly onEnd: (ended: CombatHandOver) => void;
  /** The player doesn't wait for the loading to end. */
  readonly onCancel: () => void;
  readonly showsTerrainDebug: boolean;
  /** The game master's switch for victories at once holds here. */
  readonly mayWinAtOnce: boolean;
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
  };
}

const spend = (resource: CombatResource, amount: number): void =>
  update(({ party }) => ({ party: { ...party, [resource]: Math.max(0, party[resource] - amount) } }));

export function endCombat(ended: CombatHandOver): void {
  const { battleHandOver, party, camps } = gameStore.getState();
  if (!battleHandOver) return;
  const settled = settleBattle({ party, camps }, battleHandOver, ended);
  update(() => ({ ...settled, combatState: null, view: 'BATTLE_RESULT', timeScale: 0 }));
}

/** Without a game behind it a battle leads back to the menu, and the band that was drawn up for it stays. */
export const cancelCombat = (): void =>
  gameStore.getState().isGameActive ? resetToMainMenu() : update(() => ({ combatState: null, battleHandOver: null }));

/** Closes the result with the loot that the player takes along. */
export function closeBattleResult(loot: readonly ItemInstance[]): void {
  const { party, battleResult, isGameActive } = gameStore.getState();
  if (!battleResult) return;
  if (isCampaignLostWithProtagonist(party, battleResult)) return resetToMainMenu();
  const completed = completeBattle(party, battleResult, { loot });
  update(() => ({
    party: completed.party,
    battleResult: null,
    battleHandOver: null,
    view: isGameActive ? 'WORLD_MAP' : 'MAIN_MENU',
    timeScale: 0,
  }));
  const { leftBehind } = completed;
  if (leftBehind.length > 0) showToast(`行囊已满，未能带走：${leftBehind.map(({ name }) => name).join('、')}`, 4200);
}
