import type { MoraleState } from '../../people/types';
import { type AiAction, type AiActionKey, keyOfAction, wait } from '../ai/context';
import { decideAiAction } from '../ai/decide';
import { getMaxActionsPerTurn } from '../engine/automation';
import type { Battle, Command } from '../engine/battle';
import { endTurnWhenIdle } from '../engine/commands';
import { combatLogSettings } from '../engine/log';
import type { OpenBattle } from '../engine/openBattle';
import type { BattleStore, Turn } from '../engine/store';
import { activeUnit } from '../engine/units';
import { fleeMove } from '../move/flight';
import type { CombatUnit } from '../types';
import { attackTarget, leapTo, strikeFromLeap } from './aiAttack';
import { moveTo } from './aiMove';
import { useSkill } from './aiSkill';
import type { Outcome } from './deed';

const leastAp = 2;
const mostReplans = 2;

/** Plays one turn of a unit that the computer commands: it looks, does one thing, and looks again. */
export async function runAiTurn(battle: OpenBattle, turn: Turn): Promise<void> {
  const { store, automation } = battle;
  const mostActions = getMaxActionsPerTurn(automation);
  const mind = { store, turn, morale: activeUnit(store.getState())!.morale };
  store.runInTurn(turn, note('开始', 'ai.turn.start', 'AI turn started'));
  await store.wait(600);

  const hasStrength = () => store.isCurrent(turn) && activeUnit(store.getState())!.currentAP >= leastAp;
  let actions = 0;
  let refused: readonly AiActionKey[] = [];
  while (hasStrength() && actions < mostActions && refused.length <= mostReplans) {
    await store.wait(500);
    await store.whenIdle();
    const action = store.runInTurn(turn, think(mind, refused)) ?? wait;
    if (action.type === 'WAIT') break;
    if (action.type === 'FLEE') {
      await fleeMove(store, turn);
      break;
    }
    const { refusal, deservesPause } = carryOut(mind, action);
    if (refusal) {
      refused = [...refused, keyOfAction(action)];
      store.runInTurn(turn, noteRefusal(refusal, refused));
      continue;
    }
    actions += 1;
    refused = [];
    if (deservesPause) await store.wait(400);
  }

  const isStuck = actions >= mostActions && store.runInTurn(turn, warnOfLimit(mostActions));
  if (isStuck && automation) return battle.reportAutomationFailure('MAX_ACTIONS_EXCEEDED', isStuck);
  store.runInTurn(turn, note('结束', 'ai.turn.end', `AI turn completed after ${actions} actions`));
  await store.wait(300);
  await endTurnWhenIdle(store, turn);
}

interface Mind {
  readonly store: BattleStore;
  readonly turn: Turn;
  /** A unit plays its turn to the end with the nerves that it began it with. */
  readonly morale: MoraleState;
}

function bodyOf({ turn, morale }: Mind, battle: Battle): CombatUnit {
  const unit = battle.unit(turn.unitId)!;
  return unit.morale === morale ? unit : { ...unit, morale };
}

/** Nothing to do while the player is asked whether to let the enemy run. */
const think =
  (mind: Mind, blockedActions: readonly AiActionKey[]): Command<AiAction> =>
  (battle) => {
    const unit = bodyOf(mind, battle);
    if (battle.view.routChoicePending) return wait;
    const action = decideAiAction(unit, battle.view, { blockedActions, rng: battle.random });
    note('决策', 'ai.decision', `AI decided ${action.type}`, { action: keyOfAction(action) })(battle);
    if (action.type === 'WAIT' && combatLogSettings.showAiWait) battle.log(`${unit.name} 观望形势。`);
    return action;
  };

function carryOut(mind: Mind, action: Exclude<AiAction, { readonly type: 'WAIT' | 'FLEE' }>): Outcome {
  const { store, turn } = mind;
  const act = (deed: (unit: CombatUnit) => Command<Outcome>): Outcome =>
    store.runInTurn(turn, (battle) => deed(bodyOf(mind, battle))(battle)) ?? {};
  switch (action.type) {
    case 'MOVE':
      return act((unit) => moveTo(unit, action));
    case 'ATTACK':
      return act((unit) => attackTarget(unit, action));
    case 'SKILL':
      return act((unit) => useSkill(unit, action));
    case 'LEAP_ATTACK': {
      const landing = act((unit) => leapTo(unit, action));
      return landing.refusal ? landing : act((unit) => strikeFromLeap(unit, action));
    }
  }
}

// For whoever reads the diagnostics or watches the console

const note =
  (tag: string, type: string, message: string, data?: object): Command =>
  (battle) => {
    const { id, name, team, currentAP, fatigue, morale, combatPos } = activeUnit(battle.view)!;
    battle.trace(`[AI${tag}] ${name} ${message}, AP ${currentAP}, (${combatPos.q}, ${combatPos.r})`);
    battle.record(type, `${name} ${message}`, { unitId: id, team, ap: currentAP, fatigue, morale, pos: combatPos, ...data });
  };

const noteRefusal =
  (reason: string, refused: readonly AiActionKey[]): Command =>
  (battle) => {
    const replanCount = refused.length;
    note('重规划', 'ai.replan', `AI action rejected: ${reason}`, { action: refused.at(-1), reason, replanCount })(battle);
    if (replanCount <= mostReplans || !combatLogSettings.showAiWait) return;
    battle.log(`${activeUnit(battle.view)!.name} 连续计划受阻，转为观望。`);
  };

/** The complaint, when a unit has used up its actions but not its strength. */
const warnOfLimit =
  (limit: number): Command<string | undefined> =>
  (battle) => {
    const { name, currentAP } = activeUnit(battle.view)!;
    if (currentAP < leastAp) return undefined;
    const message = `${name} reached maxActionsPerTurn=${limit} with ${currentAP} AP remaining.`;
    battle.trace(`[AI安全] ${message} Ending turn to avoid a stuck AI turn.`);
    return message;
  };
