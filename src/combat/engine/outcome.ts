/*
 * Judges when a battle ends and builds the result it hands over. `checkCombatOutcome` counts each
 * side by original team and either finishes the battle or, when the enemy is routed but not gone,
 * opens a choice that `chaseRoutedEnemies` or `stopChase` closes. `checkSiege` adds a siege's own
 * way to lose. The ends decided here go through `finishCombat`, while `routAnnounced` and
 * `routChoicePending` carry the choice from one call to the next.
 */
import { uiConfig } from '../../data/uiConfig';
import { isActiveUnit } from '../rules/footprint';
import { isTeamRouted } from '../rules/flight';
import { getOriginalTeam, restoreCharmedTeams } from '../rules/foxLinks';
import { applyCommanderDeathMorale, moraleLabels } from '../rules/morale';
import { areSiegeEngineersDown } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Team } from '../types';
import type { Battle, Command } from './battle';
import { findUnit } from './units';

/* When a battle is over, and what it hands over. */

const countsForRout = (unit: CombatUnit): boolean => unit.countsForTeamRout !== false;

/**
 * False without a siege and also when the gate unit can't be found, so the gate then doesn't hold
 * back a victory.
 */
const isGateStanding = (state: CombatState): boolean => {
  const gate = state.siege && findUnit(state, state.siege.gateUnitId);
  return gate !== undefined && !gate.isDead;
};

/** Charmed units fight for the other side but are judged with their own. */
const ofOwnSide = (state: CombatState, team: Team): CombatUnit[] => state.units.filter((unit) => getOriginalTeam(unit) === team);

/**
 * True for an empty side as well, and for one whose remaining active units are all left out of the
 * rout count.
 */
const isGone = (side: readonly CombatUnit[]): boolean => !side.some((unit) => countsForRout(unit) && isActiveUnit(unit));

function countsText(side: readonly CombatUnit[], isRouted: boolean): string {
  const dead = side.filter((unit) => unit.isDead).length;
  // A unit that is both dead and escaped counts as dead, so it isn't tallied twice.
  const escaped = side.filter((unit) => unit.hasEscaped && !unit.isDead).length;
  const left = side.filter(isActiveUnit).length;
  return `${side.length}总/${dead}亡/${escaped}逃/${left}存 溃逃:${isRouted}`;
}

/** A retreat counts only if at least one unit has escaped. */
const hasRetreated = (state: CombatState): boolean =>
  state.retreatAllActive === true && ofOwnSide(state, 'PLAYER').some((unit) => unit.hasEscaped && isSoldier(unit));

/** The first outcome stands; later calls do nothing. */
export function finishCombat(battle: Battle, victory: boolean, isRetreat = false): void {
  if (battle.now.outcome) return;
  battle.change((state) => ({ ...state, outcome: { victory, isRetreat }, routChoicePending: false }));
  battle.tell({ type: 'end', victory, isRetreat });
}

export const checkCombatOutcome: Command = (battle) => {
  const state = battle.now;
  // Before round 1 nothing is judged, so a side with no active units isn't yet taken as beaten.
  if (state.outcome || state.round < 1) return;
  const players = ofOwnSide(state, 'PLAYER');
  const enemies = ofOwnSide(state, 'ENEMY');
  const gateStands = isGateStanding(state);
  const enemyRouted = isTeamRouted('ENEMY', restored(state));
  // While the gate stands, felling all the defenders doesn't win the battle, and the check further
  // down holds back the rout choice too.
  const enemiesGone = !gateStands && isGone(enemies);
  const playersGone = isGone(players);
  const counts = `敌: ${countsText(enemies, enemyRouted)} 全灭:${enemiesGone}`;
  battle.trace(`[胜负判定] ${counts} | 己: ${countsText(players, isTeamRouted('PLAYER', restored(state)))}`);

  // Once the enemy is no longer routed, the flag is cleared so that a later rout is announced
  // again.
  if (!enemyRouted && state.routAnnounced) battle.change((state) => ({ ...state, routAnnounced: false }));
  // The enemy side is looked at first, so if both sides are gone at once the player wins.
  if (enemiesGone) return finishCombat(battle, true);
  if (playersGone) return finishCombat(battle, false, hasRetreated(state));
  if (gateStands || !enemyRouted || state.routAnnounced) return;
  // Both flags are needed: the choice ends when the player answers, but `routAnnounced` stays set,
  // so a chase isn't interrupted by the same question on the next check.
  battle.change((state) => ({ ...state, routAnnounced: true, routChoicePending: true }));
  battle.log('敌军全体溃逃！你可以选择继续追击，或就地收兵。');
  battle.tell({ type: 'rout' });
};

/**
 * Without a charmed unit this is the same state object, which spares a copy on each check.
 */
const restored = (state: CombatState): CombatState =>
  state.units.some((unit) => unit.qingqiuOriginalTeam) ? { ...state, units: restoreCharmedTeams(state.units) } : state;

export const chaseRoutedEnemies: Command = (battle) => {
  if (!battle.view.routChoicePending) return;
  battle.change((state) => ({ ...state, routChoicePending: false }));
  battle.log('你下令继续追击溃敌！');
};

export const stopChase: Command = (battle) => {
  if (!battle.view.routChoicePending) return;
  battle.log('你下令停止追击，战斗结束。');
  // This also clears the pending choice, so it needs no change of its own here.
  finishCombat(battle, true);
};

/** In a siege: the death of the commander shakes the defenders, and an assault without engineers is lost. */
export const checkSiege: Command = (battle) => {
  const state = battle.now;
  if (!state.siege || state.outcome) return;
  // In the run that handles the commander's death the engineers aren't checked; that waits for the
  // next run, when the flag leads to the other branch.
  if (!state.commanderDeathHandled && findUnit(state, state.siege.commanderUnitId)?.isDead) {
    const morale = applyCommanderDeathMorale(state, battle.random);
    // The flag is set even when there are no results. Otherwise the next run would find the same
    // death again and apply its morale effect once more.
    battle.change(() => ({ ...morale.state, commanderDeathHandled: true }));
    if (morale.results.length === 0) return;
    battle.log('⚑ 守城主将阵亡，守军军心大乱！', 'morale');
    for (const { unitName, previousMorale, newMorale } of morale.results) {
      if (previousMorale !== newMorale) battle.log(`${unitName} 士气跌至${moraleLabels[newMorale]}。`, 'morale');
    }
  } else if (areSiegeEngineersDown(state)) {
    battle.log('⚠ 工程队在破门前全灭，本轮攻城被迫停止。', 'morale');
    finishCombat(battle, false);
  }
};

/**
 * A unit without the flag counts as a soldier.
 */
export const isSoldier = (unit: CombatUnit): boolean => !unit.isScenarioUnit;

/** What a finished battle hands over: each unit in its original team, without those that only belong to the scenario. */
export interface CombatHandOver {
  readonly victory: boolean;
  readonly isRetreat: boolean;
  readonly playerUnits: readonly CombatUnit[];
  readonly enemyUnits: readonly CombatUnit[];
  readonly rounds: number;
}

export function handOverOf(state: CombatState): CombatHandOver {
  const units = restoreCharmedTeams(state.units).filter(isSoldier);
  // A state without an outcome hands over `victory: false` and `isRetreat: false`, which reads
  // like a plain defeat, so the battle should be decided before this is called.
  return {
    victory: state.outcome?.victory ?? false,
    isRetreat: state.outcome?.isRetreat ?? false,
    playerUnits: units.filter((unit) => unit.team === 'PLAYER'),
    enemyUnits: units.filter((unit) => unit.team === 'ENEMY'),
    rounds: state.round,
  };
}

/** The pause after a victory, for the camera to show it. */
export const victoryDelayMs = (): number =>
  Math.max(uiConfig.combatVictoryEndDelayMs, uiConfig.combatVictoryCameraPanDelayMs + uiConfig.combatVictoryCameraPanDurationMs);
