import { getBattlefieldRadius } from '../rules/hex';
import { updateSurroundCounts } from '../rules/footprint';
import { settleSiegeUnits } from '../setup/siegePlacement';
import type { CombatState } from '../types';
import { generateBattlefield } from './generateBattlefield';

/** How many seeds there are for battles that bring none. */
const looseSeeds = 100000;

/** Generates a battle's terrain, unless it has some, and moves the units of a siege off hexes where they can't stand. */
export function prepareCombatState(state: CombatState, random: () => number = Math.random): CombatState {
  const terrainSeed = state.terrainSeed ?? Math.floor(random() * looseSeeds);
  if (state.terrainGrid) return { ...state, terrainSeed };
  const terrainGrid = generateBattlefield({
    terrainType: state.terrainType,
    environment: state.environment,
    encounterKind: state.encounterKind,
    campEntityType: state.campEntityType,
    factionTactics: state.factionTactics,
    units: state.units,
    gridRange: getBattlefieldRadius(state),
    seed: terrainSeed,
    siegeTier: state.siege?.tier,
    siegeLayoutId: state.siege?.layoutId,
  });
  const settled = settleSiegeUnits({ ...state, terrainSeed, terrainGrid });
  return { ...settled, units: updateSurroundCounts(settled.units, settled) };
}
