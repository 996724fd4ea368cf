/*
 * Plays a computer unit's turn as a loop that decides on an action, carries it out, and either
 * counts it or remembers its refusal and plans again. Decisions, deeds and notes run as commands
 * through `store.runInTurn`, while `Mind` holds what stays fixed for the turn. The loop stops on a
 * wait, a flight, low AP, the action limit or too many refusals in a row. The turn is then ended
 * once the store is idle, except when automation has to report a unit that hit the limit.
 */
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

/**
 * A unit with less AP than this is not asked for another action: at 1 AP the loop ends.
 */
const leastAp = 2;
/**
 * This many refusals in a row may be followed by another plan. The third makes `refused.length` 3,
 * the test 3 <= 2 fails, and the loop ends.
 */
const mostReplans = 2;

/** Plays one turn of a computer's unit. It decides on one action, carries it out, and decides again. */
export async function runAiTurn(battle: OpenBattle, turn: Turn): Promise<void> {
  const { store, automation } = battle;
  const mostActions = getMaxActionsPerTurn(automation);
  const mind = { store, turn, morale: activeUnit(store.getState())!.morale };
  store.runInTurn(turn, note('开始', 'ai.turn.start', 'AI turn started'));
  await store.wait(600);

  // Asked afresh on each pass, because actions use up AP and the turn may end during a wait.
  // `isCurrent` has to come first, or the AP could be that of another turn's unit.
  const hasStrength = () => store.isCurrent(turn) && activeUnit(store.getState())!.currentAP >= leastAp;
  let actions = 0;
  let refused: readonly AiActionKey[] = [];
  while (hasStrength() && actions < mostActions && refused.length <= mostReplans) {
    await store.wait(500);
    await store.whenIdle();
    // If `runInTurn` yields no action, this counts as a wait and leaves the loop.
    const action = store.runInTurn(turn, think(mind, refused)) ?? wait;
    if (action.type === 'WAIT') {
      store.runInTurn(turn, note('结束', 'ai.turn.end', 'AI turn ended by wait', { actionsPerformed: actions }));
      break;
    }
    if (action.type === 'FLEE') {
      await fleeMove(store, turn);
      break;
    }
    const { refusal, deservesPause } = carryOut(mind, action);
    if (refusal) {
      // The refused key is handed to the next decision as a blocked action. A refusal does not add
      // to `actions`.
      refused = [...refused, keyOfAction(action)];
      store.runInTurn(turn, noteRefusal(refusal, refused));
      continue;
    }
    actions += 1;
    // A success changes the situation, so what was blocked before may be tried again, and the
    // count of refusals starts anew.
    refused = [];
    if (deservesPause) await store.wait(400);
  }

  // Reaching the limit is not enough: `warnOfLimit` must also find AP left to spend. At the limit
  // with 5 AP the unit counts as stuck; with 1 AP the result is undefined and the turn ends
  // normally.
  const isStuck = actions >= mostActions && store.runInTurn(turn, warnOfLimit(mostActions));
  if (isStuck && automation) return battle.reportAutomationFailure('MAX_ACTIONS_EXCEEDED', isStuck);
  store.runInTurn(turn, noteEnd(actions));
  await store.wait(300);
  await endTurnWhenIdle(store, turn);
}

interface Mind {
  readonly store: BattleStore;
  readonly turn: Turn;
  /** At the start of the turn. It counts for the whole turn, even when the unit's morale changes meanwhile. */
  readonly morale: MoraleState;
}

/**
 * The morale is replaced only in a copy; the battle keeps the real one. Changes should therefore
 * start from the unit that `changeUnit` passes in, since storing this copy would bring the old
 * morale back.
 */
function unitOf({ turn, morale }: Mind, battle: Battle): CombatUnit {
  const unit = battle.unit(turn.unitId)!;
  return unit.morale === morale ? unit : { ...unit, morale };
}

/** The unit does nothing while the player is asked whether to chase. */
const think =
  (mind: Mind, blockedActions: readonly AiActionKey[]): Command<AiAction> =>
  (battle) => {
    const unit = unitOf(mind, battle);
    if (battle.view.routChoicePending) return wait;
    const action = decideAiAction(unit, battle.view, { blockedActions, rng: battle.random });
    note('决策', 'ai.decision', `AI decided ${action.type}`, { action: keyOfAction(action) })(battle);
    if (action.type === 'WAIT' && combatLogSettings.showAiWait) battle.log(`${unit.name} 观望形势。`);
    return action;
  };

function carryOut(mind: Mind, action: Exclude<AiAction, { readonly type: 'WAIT' | 'FLEE' }>): Outcome {
  const { store, turn } = mind;
  // The unit is read inside the command, so each deed gets it as it stands then. A leap depends on
  // this: its strike has to start from the hex where the unit landed.
  const act = (deed: (unit: CombatUnit) => Command<Outcome>): Outcome =>
    store.runInTurn(turn, (battle) => deed(unitOf(mind, battle))(battle)) ?? {};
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

// Lines for the diagnostics file and the console

const note =
  (tag: string, type: string, message: string, data?: object): Command =>
  (battle) => {
    // These values come from the battle and not from `Mind`, so the recorded morale is the present
    // one, which can differ from the one used for decisions.
    const { id, name, team, currentAP, fatigue, morale, combatPos } = activeUnit(battle.view)!;
    battle.trace(`[AI${tag}] ${name} ${message}, AP ${currentAP}, (${combatPos.q}, ${combatPos.r})`);
    battle.record(type, `${name} ${message}`, { unitId: id, team, ap: currentAP, fatigue, morale, pos: combatPos, ...data });
  };

const noteEnd =
  (actionsPerformed: number): Command =>
  (battle) => {
    const { currentAP: remainingAP } = activeUnit(battle.view)!;
    note('结束', 'ai.turn.end', 'AI turn completed', { actionsPerformed, remainingAP })(battle);
  };

const noteRefusal =
  (reason: string, refused: readonly AiActionKey[]): Command =>
  (battle) => {
    const replanCount = refused.length;
    note('重规划', 'ai.replan', `AI action rejected: ${reason}`, { action: refused.at(-1), reason, replanCount })(battle);
    // Each refusal has been recorded by now. The players' log gets a line only for the third in a
    // row, the one that ends the loop, and only if the setting allows it.
    if (replanCount <= mostReplans || !combatLogSettings.showAiWait) return;
    battle.log(`${activeUnit(battle.view)!.name} 连续计划受阻，转为观望。`);
  };

/** A message when the unit has used up its number of actions, but not its action points. */
const warnOfLimit =
  (limit: number): Command<string | undefined> =>
  (battle) => {
    const { name, currentAP } = activeUnit(battle.view)!;
    if (currentAP < leastAp) return undefined;
    const message = `${name} reached maxActionsPerTurn=${limit} with ${currentAP} AP remaining.`;
    battle.trace(`[AI安全] ${message} Ending turn to avoid a stuck AI turn.`);
    return message;
  };
