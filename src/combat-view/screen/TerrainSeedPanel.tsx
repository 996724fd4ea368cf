/*
 * Shows how the current battlefield came out for its seed and lets a tester switch to another
 * seed. The description is made from the grid and the state's own settings, and the buttons run
 * `changeTerrainSeed` on the store, after which the panel reads the new state.
 */
import { changeTerrainSeed } from '../../combat/engine/gmCommands';
import { describeBattlefieldLayout } from '../../combat/field/generateBattlefield';
import { getBattlefieldRadius } from '../../combat/rules/hex';
import type { CombatState } from '../../combat/types';
import { remembered } from '../../data/remember';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleView } from '../useBattle';

/**
 * Gathers the conditions of the battle in the form that `describeBattlefieldLayout` takes, with
 * the finished grid beside them. A battle without an encounter kind counts as ROAMING, and one
 * without a siege passes `undefined` for tier and layout.
 */
const describe = remembered(
  (grid: NonNullable<CombatState['terrainGrid']>) => (state: CombatState) =>
    describeBattlefieldLayout(
      {
        terrainType: state.terrainType,
        environment: state.environment,
        encounterKind: state.encounterKind ?? 'ROAMING',
        campEntityType: state.campEntityType,
        factionTactics: state.factionTactics,
        units: state.units,
        gridRange: getBattlefieldRadius(state),
        seed: state.terrainSeed,
        siegeTier: state.siege?.tier,
        siegeLayoutId: state.siege?.layoutId,
      },
      grid,
    ),
);

/** For testing battlefields: describes the one of this seed, and shows those of others. */
export function TerrainSeedPanel() {
  const { store } = useBattleView();
  const state = useBattle((state) => state);
  // Without a grid there is nothing to describe. The hooks stand above, so they still run.
  if (!state.terrainGrid) return null;
  const { layoutId, layoutDescription, independentAssaultLanes, requiredAssaultLanes, summary } = describe(state.terrainGrid)(
    state,
  );
  // A state without a seed is shown as seed 1, so its next one is 2.
  const seed = state.terrainSeed ?? 1;
  // Returns a click handler for a seed that is known at render. The random button calls that
  // handler inside its own, so its number, from 1 to 999999, is drawn at the click and not at each
  // render.
  const show = (next: number) => (): void => store.run(changeTerrainSeed(next));
  return (
    <TouchGuard name="terrain-debug" className="terrain-seed panel">
      <p>
        <b className="good">GM 地形</b> 种子 {seed} {layoutId}{' '}
        <span className={independentAssaultLanes >= requiredAssaultLanes ? 'good' : 'bad'}>
          路线 {independentAssaultLanes}/{requiredAssaultLanes}
        </span>{' '}
        围栏 {summary.fenceCells} 障碍 {(summary.objectPct * 100).toFixed(1)}%
      </p>
      <p>
        <button type="button" onClick={show(seed - 1)}>
          上一种子
        </button>
        <button type="button" onClick={show(seed + 1)}>
          下一种子
        </button>
        <button type="button" onClick={() => show(1 + Math.floor(Math.random() * 999999))()}>
          随机
        </button>
        <span title={layoutDescription}>{layoutDescription}</span>
      </p>
    </TouchGuard>
  );
}
