/*
 * Renders the units and hands their elements to a loop that moves them. React decides which
 * elements exist and what they show, while each UnitElement registers its div by unit id in
 * view.elements.units for code outside React. The stores are read in UnitLayer and passed down as
 * props, so the memoised elements can skip a render when their own props stay the same. The order
 * of the markup matters, since it puts the figures first, then `children`, then the numbers.
 */
import './pawns.css';
import { type CSSProperties, memo, type ReactNode, useCallback, useEffect, useRef } from 'react';
import { useStore } from 'zustand';
import { activeUnit } from '../../combat/engine/units';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore, type UnitDisplayMode } from '../../platform/settings';
import { useBattle, useBattleUi, useBattleView } from '../useBattle';
import { CombatUnitCard } from './CombatUnitCard';
import { CombatUnitPawn } from './CombatUnitPawn';
import { isSiegeMachine, pawnPictureSize } from './pawnBox';
import { startPawnLoop } from './pawnLoop';
import { SiegeStructurePawn } from './SiegeStructurePawn';
import { hidesTurnOrder, turnIndexOf } from './turnIndex';
import { UnitBlocks } from './UnitBlocks';
import type { UnitProps } from './unitProps';

/** Settings for pawns.css: how a chosen target glows, and how the active unit floats. */
const styleVars = {
  '--yl-combat-attack-confirm-scale': uiConfig.combatAttackConfirmScale,
  '--yl-combat-attack-confirm-duration': `${uiConfig.combatAttackConfirmPulseDurationMs}ms`,
  '--yl-combat-attack-confirm-glow-radius': `${uiConfig.combatAttackConfirmGlowRadiusPx}px`,
  '--yl-combat-attack-confirm-color': `rgba(${uiConfig.combatAttackConfirmGlowRgb}, ${uiConfig.combatAttackConfirmGlowAlpha})`,
  '--yl-combat-attack-confirm-peak-brightness': uiConfig.combatAttackConfirmPeakBrightness,
  '--yl-combat-attack-confirm-peak-saturation': uiConfig.combatAttackConfirmPeakSaturation,
  '--yl-active-unit-float-offset': `-${uiConfig.combatActiveUnitFloatOffsetPx}px`,
  '--yl-active-unit-float-duration': `${uiConfig.combatActiveUnitFloatDurationMs}ms`,
} as CSSProperties;

/** The units on the board. `children` lie above all figures, and under their numbers: the canvases of shots and fog. */
export function UnitLayer({ children }: { readonly children: ReactNode }) {
  const view = useBattleView();
  const state = useBattle((battle) => battle);
  // While a unit has an entry here, that copy is drawn in place of the one in the state.
  const held = useStore(view.presentation.heldUnits);
  const hitUnitIds = useBattleUi((ui) => ui.hitUnitIds);
  const attackTargetId = useBattleUi((ui) => ui.attackTargetId);
  // Selecting the answer instead of the whole UI state spares a render when the UI changes but the
  // answer doesn't.
  const hidesOrder = useBattleUi((ui) => hidesTurnOrder(ui, state));
  const mode = useStore(settingsStore, (settings) => settings.combatUnitDisplayMode);
  const pictureSize = useStore(settingsStore, pawnPictureSize);
  // React fills these four refs before it runs effects, which is why the effect below may use `!`.
  const layer = useRef<HTMLDivElement>(null);
  const camera = useRef<HTMLDivElement>(null);
  const land = useRef<HTMLDivElement>(null);
  const blocks = useRef<HTMLDivElement>(null);

  // What startPawnLoop returns becomes the cleanup, so a new view or an unmount ends the old loop
  // first.
  useEffect(
    () =>
      startPawnLoop(view, {
        layer: layer.current!,
        camera: camera.current!,
        land: land.current!,
        blocks: blocks.current!,
      }),
    [view],
  );

  // Compared by identity with the units of the state, not with held copies; a held copy may be
  // another object, and the acting unit would then lose its mark.
  const active = activeUnit(state);
  // Whether a unit has escaped is also read from the state, so a held copy can't keep its element
  // alive. Outside card mode turnIndex stays undefined, so a change in the turn order alone
  // doesn't redraw the figures.
  return (
    <div ref={layer} className="unit-layer" data-mode={mode} style={styleVars}>
      <div ref={camera} className="unit-camera" data-still={view.host.automation?.disableVisualEffects}>
        {state.units
          .filter(({ hasEscaped }) => !hasEscaped)
          .map((unit) => (
            <UnitElement
              key={unit.id}
              unit={held.get(unit.id) ?? unit}
              mode={mode}
              pictureSize={pictureSize}
              isActive={unit === active}
              isAttackConfirmed={unit.id === attackTargetId}
              isHit={hitUnitIds.has(unit.id)}
              turnIndex={mode === 'card' && !hidesOrder ? turnIndexOf(state, unit) : undefined}
            />
          ))}
        <div ref={land} />
      </div>
      {children}
      <div ref={blocks} className="unit-blocks">
        <UnitBlocks />
      </div>
    </div>
  );
}

interface ElementProps extends UnitProps {
  readonly mode: UnitDisplayMode;
  /**
   * Used by the figure alone; cards and siege machines don't get it.
   */
  readonly pictureSize: number;
}

/** The element that the loop moves. It stays out of sight until it has its place. */
const UnitElement = memo(function UnitElement({ mode, pictureSize, ...props }: ElementProps) {
  const view = useBattleView();
  const { unit } = props;
  // A new function on each render would make React remove and register the element again each
  // time, hence useCallback.
  const register = useCallback(
    (element: HTMLDivElement) => {
      view.elements.units.set(unit.id, element);
      // A newly mounted element has no place yet, so a frame is asked for at once.
      view.requestRedraw();
      // React calls this when the element goes or the callback changes, so the map keeps no
      // element that has left the page.
      return () => void view.elements.units.delete(unit.id);
    },
    [view, unit.id],
  );
  // The check for siege machines comes before the mode, so they look the same in each. Any mode
  // but 'card', 'status' included, shows figures.
  return (
    <div ref={register} className="unit" data-combat-unit-id={unit.id}>
      {isSiegeMachine(unit) ? (
        <SiegeStructurePawn {...props} />
      ) : mode === 'card' ? (
        <CombatUnitCard {...props} />
      ) : (
        <CombatUnitPawn {...props} size={pictureSize} />
      )}
    </div>
  );
});
