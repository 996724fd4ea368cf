import type { CombatState, CombatUnit } from '../types';
import type { Battle, Command } from './battle';
import { combatLogSettings } from './log';
import type { BattleStore, Turn } from './store';
import { beginTurn, findNextInPlay, giveTurn, isOwnUnit, isPlayerTurn, passTurn, startNewRound } from './turnOrder';
import { activeUnit, findUnit, isUnitInPlay, updateUnit } from './units';

/* The player's orders besides moves and abilities. One that doesn't apply does nothing and says nothing. */

/** Whether the player may give an order now: his turn, and no net in the air. */
export const acceptsOrders = (battle: Battle): boolean => isPlayerTurn(battle.view) && !battle.services.isBusy();

export const endTurn: Command = (battle) => battle.change(passTurn);

/** Ends an automatic turn after the animations of nets, unless it is over by then. */
export async function endTurnWhenIdle(store: BattleStore, turn: Turn): Promise<void> {
  await store.whenIdle();
  store.runInTurn(turn, endTurn);
}

export const handleEndTurn: Command = (battle) => {
  if (!acceptsOrders(battle)) return;
  battle.tell({ type: 'tip', id: 'combat_end_turn' });
  endTurn(battle);
};

export const handleWait: Command = (battle) => {
  if (!acceptsOrders(battle)) return;
  const unit = activeUnit(battle.view)!;
  if ((unit.waitCount ?? 0) > 0) return endTurn(battle);
  battle.tell({ type: 'tip', id: 'combat_wait' });
  if (unit.isHalberdWall) battle.log(`🚧 ${unit.name} 通过等待取消了矛墙架势。`);
  battle.change(waitActiveUnit);
};

const postpone = (unit: CombatUnit): CombatUnit => ({ ...unit, waitCount: (unit.waitCount ?? 0) + 1, isHalberdWall: false });

/** The last unit in the order keeps its turn: a wait never starts a round. */
export function waitActiveUnit(state: CombatState): CombatState {
  const waitingId = state.turnOrder[state.currentUnitIndex]!;
  const turnOrder = [...state.turnOrder.filter((id) => id !== waitingId), waitingId];
  const waited = { ...updateUnit(state, waitingId, postpone), turnOrder };
  return giveTurn(waited, findNextInPlay(waited, turnOrder, state.currentUnitIndex).index, waitingId);
}

/**
 * The units that the player can still order to wait or to end their turn in this round, the active one first; none while it isn't
 * his turn. Stunned and fleeing units are left out, because they can recover only in a turn of their own.
 */
export function remainingPlayerTurnIds(state: CombatState): string[] {
  const [activeId, ...laterIds] = state.turnOrder.slice(state.currentUnitIndex);
  if (activeId === undefined || !isOwnUnit(findUnit(state, activeId))) return [];
  const willTakeOrders = (id: string): boolean => {
    const unit = findUnit(state, id);
    return isOwnUnit(unit) && !unit.stunnedTurns && unit.morale !== 'FLEEING';
  };
  return [activeId, ...laterIds.filter(willTakeOrders)];
}

const unwaitedPlayerTurnIds = (state: CombatState): string[] =>
  remainingPlayerTurnIds(state).filter((id) => !findUnit(state, id)!.waitCount);

export const commandWaitAll: Command = (battle) => {
  const candidates = acceptsOrders(battle) ? unwaitedPlayerTurnIds(battle.view) : [];
  if (candidates.length === 0) return;
  battle.tell({ type: 'tip', id: 'combat_wait' });
  if (combatLogSettings.showTurnBatchCommands) battle.log(`一键等待：${candidates.length}名我方单位推迟行动。`);
  battle.change(waitAllPlayerUnits);
};

export function waitAllPlayerUnits(state: CombatState): CombatState {
  const waiting = new Set(unwaitedPlayerTurnIds(state));
  if (waiting.size === 0) return state;
  const activeId = state.turnOrder[state.currentUnitIndex];
  const acted = state.turnOrder.slice(0, state.currentUnitIndex);
  const rest = state.turnOrder.slice(state.currentUnitIndex);
  const turnOrder = [...acted, ...rest.filter((id) => !waiting.has(id)), ...rest.filter((id) => waiting.has(id))];
  const units = state.units.map((unit) => {
    if (!waiting.has(unit.id)) return unit;
    return unit.id === activeId ? postpone(unit) : beginTurn(postpone(unit), state.units);
  });
  return giveTurn({ ...state, units, turnOrder }, findNextInPlay(state, turnOrder, acted.length).index, activeId);
}

export const commandEndAll: Command = (battle) => {
  const remaining = acceptsOrders(battle) ? remainingPlayerTurnIds(battle.view) : [];
  if (remaining.length === 0) return;
  battle.tell({ type: 'tip', id: 'combat_end_turn' });
  if (combatLogSettings.showTurnBatchCommands) battle.log(`一键结束：${remaining.length}名我方单位结束本轮行动。`);
  battle.change(endAllPlayerTurns);
};

export function endAllPlayerTurns(state: CombatState): CombatState {
  const ending = new Set(remainingPlayerTurnIds(state));
  if (ending.size === 0) return state;
  const acted = state.turnOrder.slice(0, state.currentUnitIndex);
  const rest = state.turnOrder.slice(state.currentUnitIndex);
  const turnOrder = [...acted, ...rest.filter((id) => ending.has(id)), ...rest.filter((id) => !ending.has(id))];
  const units = state.units.map((unit) =>
    ending.has(unit.id) ? { ...unit, waitCount: Math.max(1, unit.waitCount ?? 0) } : unit,
  );
  const baseTurnOrder = state.baseTurnOrder ?? state.turnOrder;
  const currentUnitIndex = turnOrder.findIndex(
    (id, place) => place >= acted.length + ending.size && isUnitInPlay(findUnit(state, id)),
  );
  if (currentUnitIndex < 0) return startNewRound(state, units, baseTurnOrder);
  return giveTurn({ ...state, units, baseTurnOrder, turnOrder }, currentUnitIndex, turnOrder[acted.length]);
}

/** From now on every unit of the player's walks to the edge by itself. */
export const orderGeneralRetreat: Command = (battle) => {
  if (!acceptsOrders(battle)) return;
  battle.change((state) => ({ ...state, retreatAllActive: true }));
  battle.tell({ type: 'sound', id: 'retreat' });
  battle.log('全军开始撤退，单位将自动向边缘移动。', 'flee');
};
