import { requireNumbers } from '../../data/table/settings';

/** The numbers of wounds and healing; the game doesn't start without one of them. */
export const injuryRules = requireNumbers(
  'injury_rules',
  [
    'maxActiveTemporaryInjuries',
    'cripplingStrikesThresholdMult',
    'cheatedDeathChance',
    'cheatedDeathRestDays',
    'medicineCostPerHalfDay',
    'medicineHpHealPerHalfDay',
    'medicineRecoveryBonus',
    'strongholdRecoveryBonusPerHealPoint',
    'maxStrongholdRecoveryBonus',
    'maxCombinedRecoveryBonus',
    'baseRecoveryDaysPerHalfDay',
    'cityMissingHpCost',
  ],
  '[injury] Missing numeric rule: ',
);
