import { memo, useCallback } from 'react';
import { useStore } from 'zustand';
import { activeUnit } from '../../combat/engine/units';
import type { CombatUnit } from '../../combat/types';
import { settingsStore } from '../../platform/settings';
import { type AttackPreview, shownOdds } from '../previewAttack';
import { pointedUnit } from '../selection';
import { useBattle, useBattleUi, useBattleView } from '../useBattle';
import { isSiegeMachine } from './pawnBox';
import { isBeast } from './pawnLayers';
import { MachinePanel, StatusPanel } from './StatusPanel';
import { hidesTurnOrder, turnIndexOf } from './turnIndex';

/** The numbers of units, above all figures: of all units in the view 状态, else of the one pointed at; of siege machines always. */
export function UnitBlocks() {
  const view = useBattleView();
  const state = useBattle((battle) => battle);
  const held = useStore(view.presentation.heldUnits);
  const ui = useBattleUi((all) => all);
  const showsAll = useStore(settingsStore, ({ combatUnitDisplayMode }) => combatUnitDisplayMode === 'status');
  const pointed = pointedUnit(state, ui);
  const odds = shownOdds(state, ui);
  return state.units
    .map((unit) => held.get(unit.id) ?? unit)
    .filter((unit) => isSiegeMachine(unit) || (!unit.isDead && (showsAll || unit.id === pointed?.id)))
    .map((unit) => (
      <UnitBlock
        key={unit.id}
        unit={unit}
        isActive={unit.id === activeUnit(state)?.id}
        isPointedAt={unit.id === pointed?.id}
        turnIndex={hidesTurnOrder(ui, state) ? undefined : turnIndexOf(state, unit)}
        odds={odds.get(unit.id)}
      />
    ));
}

export interface UnitBlockProps {
  readonly unit: CombatUnit;
  readonly isActive: boolean;
  /** Its block shows everything, and lies in front of all others. */
  readonly isPointedAt: boolean;
  /** Turns until it acts; absent while `hidesTurnOrder`. */
  readonly turnIndex: number | undefined;
  /** The odds of the selected attack on this unit. */
  readonly odds: AttackPreview | undefined;
}

/** The element that the loop moves along with the unit. */
const UnitBlock = memo(function UnitBlock(props: UnitBlockProps) {
  const view = useBattleView();
  const { id } = props.unit;
  const register = useCallback(
    (element: HTMLDivElement) => {
      view.elements.blocks.set(id, element);
      view.requestRedraw();
      return () => void view.elements.blocks.delete(id);
    },
    [view, id],
  );
  return (
    <div
      ref={register}
      className="unit-block"
      data-full={props.isPointedAt || undefined}
      data-low={isBeast(props.unit) || undefined}
    >
      {isSiegeMachine(props.unit) ? <MachinePanel {...props} /> : <StatusPanel {...props} />}
    </div>
  );
});
