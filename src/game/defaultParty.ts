import { quietWorld } from '../data/quietWorld';
import { defaultMaxDeploySize } from '../people/roster';
import type { Party } from '../world/types';

/** The party held while no game runs; the new game's choices are made on it. */
export const defaultParty: Party = {
  ...quietWorld,
  x: 0,
  y: 0,
  targetX: null,
  targetY: null,
  day: 1,
  gold: 0,
  food: 0,
  medicine: 0,
  repairSupplies: 0,
  reputation: 0,
  moraleModifier: 0,
  mercenaries: [],
  inventory: [],
  inventoryRepairQueueItemIds: [],
  unlockedBlueprintIds: [],
  discoveredAffixIds: [],
  gemMaterialCounts: {},
  gemInventory: [],
  discoveredGemRecipeKeys: [],
  activeQuest: null,
  difficulty: 'NORMAL',
  maxDeploySize: defaultMaxDeploySize,
  protagonistDeath: false,
  battleXpMultiplier: 1,
  recruitCostMultiplier: 1,
  marketBuyPriceMultiplier: 1,
  marketSellPriceMultiplier: 1,
  worldMoveSpeedMultiplier: 1,
  dailyFoodConsumptionMultiplier: 1,
  moraleGainMultiplier: 1,
  shownTips: [],
};
