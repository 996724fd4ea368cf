import { requireNumbers } from '../../data/table/settings';

/** The numbers of injuries and healing. The game doesn't start when one of them is missing. */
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
