/*
 * Displays the rewards of a battle that need no choice, in two parts used by both the report and
 * the loot view. Both only read the result.
 */
import type { BattleResult } from '../../combat/result/types';
import { gemMaterialsById } from '../../crafting/gems';
import { GemMaterialIcon } from '../../ui/items/ItemIcon';
import { ResourceAmount } from '../../ui/ResourceIcon';

/* The gold, supplies and gem materials of a victory. They take no room in the stash. */

export function Spoils({ result: { goldReward, resourceRewards = {} } }: { readonly result: BattleResult }) {
  // The fixed list sets the order of display. Supplies that are missing or zero are left out,
  // whereas gold is shown even as +0.
  const supplies = (['food', 'medicine', 'repairSupplies'] as const).filter((id) => (resourceRewards[id] ?? 0) > 0);
  return (
    <p className="spoils">
      <ResourceAmount id="gold" showLabel>
        +{goldReward}
      </ResourceAmount>
      {supplies.map((id) => (
        <ResourceAmount key={id} id={id}>
          +{resourceRewards[id]}
        </ResourceAmount>
      ))}
    </p>
  );
}

export function GemMaterials({ counts }: { readonly counts: BattleResult['gemMaterialRewards'] }) {
  // Without gem materials the whole section is dropped, heading included. An id unknown to the
  // table is shown in place of a name.
  const won = Object.entries(counts);
  if (won.length === 0) return null;
  return (
    <section className="well gems">
      <b>宝石材料</b> <small className="label">自动收入独立宝石库，不占背包</small>
      {won.map(([id, count]) => (
        <span key={id} className="mark">
          <GemMaterialIcon materialId={id} />
          {gemMaterialsById.get(id)?.name ?? id} x{count}
        </span>
      ))}
    </section>
  );
}
