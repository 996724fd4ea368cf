/*
 * Starts the tutorial at a chosen step: a world that fits the step becomes the running game, and
 * then the step's scene is opened. This order is needed because the openings read the city, the
 * enemy and the party from the store. City and battle open through `enterCity` and `startCombat`,
 * while the result of a battle is made up here.
 */
import type { BattleResult } from '../combat/result/types';
import type { CombatState } from '../combat/types';
import type { Party } from '../world/types';
import { startCombat } from './battle';
import { enterCity } from './cityUpkeep';
import { beginGame, gameStore, update } from './gameStore';
import { showToast } from './toast';
import { createTutorialEnemy, tutorialConfig } from './tutorialConfig';
import { buildTutorialDebugWorld, tutorialGuideSteps, type TutorialGuideStep } from './tutorialStageGm';
import { createTutorialLoot } from './tutorialWorld';

/** For the game master: starts the tutorial at any of its steps. It replaces the running game. */
export function onJumpToTutorialCheckpoint(stepId: string): void {
  // An unknown id gives -1 and so no step, which ends the call before the running game is
  // replaced. Otherwise the index also serves as the tutorial's progress, as both lists of steps
  // have the same order.
  const place = tutorialGuideSteps.findIndex(({ id }) => id === stepId);
  const step = tutorialGuideSteps[place];
  if (!step) return showToast('未找到对应的教程调试步骤');
  beginGame({
    ...buildTutorialDebugWorld(step),
    gameMode: 'TUTORIAL',
    tutorial: { place, checkpoint: null, battle: null },
    view: 'WORLD_MAP',
    gmPanelOpen: false,
  });
  openings[step.scene](step);
}

const openings: Record<TutorialGuideStep['scene'], (step: TutorialGuideStep) => void> = {
  WORLD_MAP: () => undefined,
  CAMP: () => update(() => ({ view: 'CAMP' })),
  CITY: ({ citySubView }) => enterCity(gameStore.getState().cities[0]!, { subView: citySubView }),
  COMBAT: ({ activePartyMemberId }) => {
    // Stages before QUEST_ACTIVE, and BATTLE_WON, leave no entity on the map. The new enemy has
    // the same id, so the battle still counts as the tutorial's.
    startCombat(gameStore.getState().entities[0] ?? createTutorialEnemy());
    update(({ combatState }) => ({ combatState: combatState && goFirst(combatState, activePartyMemberId) }));
  },
  BATTLE_RESULT: (step) =>
    update(({ party }) => ({ battleResult: wonTutorialBattle(party, step), entities: [], view: 'BATTLE_RESULT' })),
};

/**
 * With the order a, b, c and the unit c, the result is c, a, b. An id that isn't in the order
 * changes nothing.
 */
const goFirst = (state: CombatState, unitId = ''): CombatState =>
  state.turnOrder.includes(unitId) ? { ...state, turnOrder: [unitId, ...state.turnOrder.filter((id) => id !== unitId)] } : state;

/**
 * A member with 40 of 50 hit points is reported as having gone from 50 to 40. The time in
 * `resultId` tells repeated jumps to the same step apart.
 */
const wonTutorialBattle = ({ mercenaries }: Party, { id, initialPhase }: TutorialGuideStep): BattleResult => ({
  resultId: `tutorial-debug-${id}-${Date.now()}`,
  victory: true,
  isRetreat: false,
  isTrial: false,
  isReported: initialPhase === 'LOOT',
  roundsTotal: 2,
  enemyName: tutorialConfig.enemyName,
  casualties: [],
  survivors: mercenaries.map(({ id: memberId, name, background, hp, maxHp, temporaryInjuries }) => ({
    id: memberId,
    name,
    background,
    temporaryInjuries,
    hpBefore: maxHp,
    hpAfter: hp,
    maxHp,
    xpGained: 80,
  })),
  enemiesKilled: 2,
  enemiesRouted: 0,
  recoveredItems: [],
  lootItems: createTutorialLoot(),
  gemMaterialRewards: {},
  goldReward: 120,
  adRevivedIds: [],
});
