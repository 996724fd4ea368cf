import { clamp } from '../../data/numbers';
import { quietWorld } from '../../data/quietWorld';
import type { RandomSource } from '../../data/random';
import { requireNumbers } from '../../data/table/settings';
import type { CrisisManager } from './crisisTypes';
import { randomBetween } from './places';

/* The mandate of heaven, from 0 to 100: the lower it is, the more often crises begin. */

export const crisisConfig = requireNumbers(
  'mandate_settings',
  [
    'initialMandate',
    'dailyDecayBase',
    'dailyDecayLate',
    'lateDecayStartDay',
    'battleWinBonus',
    'questCompleteMin',
    'questCompleteMax',
    'goodEventBonus',
    'evilEventPenalty',
    'killTraderPenalty',
    'destroyCampBonus',
    'crisisDailyDecay',
    'crisisTriggerThreshold',
    'crisisHighRiskThreshold',
    'crisisTriggerChanceBase',
    'crisisTriggerChanceHigh',
    'respiteBonusForIntervention',
    'crisisResolveBonus',
  ],
  'mandate_settings.csv: invalid ',
);

export const createCrisisManager = (): CrisisManager => ({
  ...quietWorld.crisisManager,
  mandateOfHeaven: crisisConfig.initialMandate,
});

export const addMandate = (manager: CrisisManager, amount: number): CrisisManager => ({
  ...manager,
  mandateOfHeaven: clamp(manager.mandateOfHeaven + amount, 0, 100),
});

/** The mandate sinks a little every day, faster late in the game and during a crisis. */
export function decayMandate(manager: CrisisManager, day: number): CrisisManager {
  const { lateDecayStartDay, dailyDecayLate, dailyDecayBase, crisisDailyDecay } = crisisConfig;
  const tiring = day >= lateDecayStartDay ? dailyDecayLate : dailyDecayBase;
  return addMandate(manager, -(tiring + (manager.activeCrisis ? crisisDailyDecay : 0)));
}

/** How much deeds of the band change the mandate. */
export const mandateChanges = {
  battleWin: () => crisisConfig.battleWinBonus,
  questComplete: (rng: RandomSource = Math.random) =>
    randomBetween(crisisConfig.questCompleteMin, crisisConfig.questCompleteMax, rng),
  goodEvent: () => crisisConfig.goodEventBonus,
  evilEvent: () => -crisisConfig.evilEventPenalty,
  killTrader: () => -crisisConfig.killTraderPenalty,
  destroyCamp: () => crisisConfig.destroyCampBonus,
} as const;
