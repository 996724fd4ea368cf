/*
 * Shows the full sheet of one of the player's units over a backdrop. UnitDetailPopup mounts
 * OpenPopup while the UI flag is set, and OpenPopup picks the unit, collects its rows, statuses
 * and perks, and passes them to AttributeInspector. The window, the backdrop and the inspector all
 * close through closeInspector. It also closes by itself once there is no unit to show.
 */
import './inspector.css';
import { useEffect } from 'react';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit, findUnit, isUnitInPlay } from '../../combat/engine/units';
import { cellAt } from '../../combat/rules/hex';
import type { CombatState, CombatUnit } from '../../combat/types';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { uiConfig } from '../../data/uiConfig';
import { useWindow } from '../../ui/useWindow';
import type { BattleLayout } from '../battleUi';
import { closeInspector } from '../orders';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleUi, useBattleView, useUpdateBattleUi } from '../useBattle';
import { AttributeInspector } from './AttributeInspector';
import { buildStatRows } from './statRows';
import { collectCombatStatuses } from './statuses';
import { unitPerkList } from './unitFacts';

/** One of the player's people in full, over the dimmed board. */
export function UnitDetailPopup() {
  // A separate component, so that the state reads, the window hook and the effect below exist only
  // while the popup is open.
  return useBattleUi((ui) => ui.attributeInspectorOpen) && <OpenPopup />;
}

function OpenPopup() {
  const view = useBattleView();
  const state = useBattle((state) => state);
  const inspectedId = useBattleUi((ui) => ui.inspectedUnitId);
  const isSummaryVisible = useBattleUi((ui) => ui.attributeSummaryVisible);
  const layout = useBattleUi((ui) => ui.layout);
  const update = useUpdateBattleUi();
  // Outside the player's turn there is no unit, whatever id is stored, so the popup closes when
  // the turn passes to the other side.
  const unit = isPlayerTurn(state) ? inspectedUnit(state, inspectedId) : undefined;
  const isOver = unit === undefined;
  const close = () => closeInspector(view);
  const backdrop = useWindow<HTMLDivElement>(close);

  // Closing changes the UI state, which mustn't happen during rendering, so it waits for this
  // effect. Until the flag is cleared, the return below draws nothing.
  useEffect(() => {
    if (isOver) closeInspector(view);
  }, [view, isOver]);

  // Has to come after all the hooks, since React needs them to run in the same order on each
  // render.
  if (!unit) return null;
  return (
    <TouchGuard
      ref={backdrop}
      name="attribute-inspector-backdrop"
      className="inspector-backdrop"
      aria-label="战斗人物详情弹窗"
      data-testid="combat-attribute-inspector-backdrop"
      onClick={(event) => event.target === event.currentTarget && close()}
      onContextMenu={(event) => {
        // The browser's menu is held back on the whole popup, but only a press on the backdrop
        // itself closes it. Events that bubble up from the inspector have another target.
        event.preventDefault();
        if (event.target === event.currentTarget) close();
      }}
    >
      <AttributeInspector
        unit={unit}
        statRows={buildStatRows(unit, state, standsOn(state, unit))}
        statuses={collectCombatStatuses(unit)}
        perks={unitPerkList(unit)}
        isAttributeSummaryVisible={isSummaryVisible}
        widthPx={widthFor(layout)}
        maxHeightRatio={uiConfig.combatAttributeInspectorMaxHeightRatio}
        touchTargetPx={uiConfig.combatTouchTargetMinPx}
        isCompactLandscape={layout.isCompactLandscape}
        onToggleAttributeSummary={() => update({ attributeSummaryVisible: !isSummaryVisible })}
        onClose={close}
      />
    </TouchGuard>
  );
}

/** The unit that the player looks at, or the active one when that has fallen. */
function inspectedUnit(state: CombatState, id: string | null): CombatUnit | undefined {
  // The order of the array is the preference. Both candidates must be in play and on the player's
  // team, so an inspected enemy gives way to the active unit, and if that one fails too the result
  // is undefined.
  return [findUnit(state, id ?? undefined), activeUnit(state)].find((unit) => isUnitInPlay(unit) && unit.team === 'PLAYER');
}

/**
 * Used when no terrain type is found under the unit, so that buildStatRows still gets numbers and
 * adds nothing for the ground.
 */
const flatGround = { meleeAtkMod: 0, meleeDefMod: 0, rangedDefMod: 0 };

const standsOn = (state: CombatState, unit: CombatUnit) =>
  combatTerrainTypes.get(cellAt(state.terrainGrid, unit.combatPos)?.type ?? '') ?? flatGround;

/**
 * Compact landscape is checked first, so it wins when the layout is mobile as well.
 */
function widthFor({ isCompactLandscape, isMobile }: BattleLayout): number {
  if (isCompactLandscape) return uiConfig.combatAttributeInspectorWidthCompactPx;
  return isMobile ? uiConfig.combatAttributeInspectorWidthMobilePx : uiConfig.combatAttributeInspectorWidthPx;
}
