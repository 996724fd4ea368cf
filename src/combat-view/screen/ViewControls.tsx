/*
 * Draws the panel that sets how the battlefield looks. It is shown while `viewControlsOpen` is set
 * and closes on a click or right click on the layer around it. The height of the land is kept in
 * this battle's interface state, whereas the unit display and the grid go into the player's
 * settings.
 */
import type { CSSProperties } from 'react';
import { clamp } from '../../data/numbers';
import { uiConfig } from '../../data/uiConfig';
import { useSettings } from '../../game/useGame';
import { changeSettings, type UnitDisplayMode, unitDisplayModes } from '../../platform/settings';
import { boardLand } from '../board/cells';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleUi, useBattleView, useUpdateBattleUi } from '../useBattle';

/**
 * The `Record` type makes the compiler ask for a label when a mode is added.
 */
const modeLabels: Readonly<Record<UnitDisplayMode, string>> = { pawn: '纯贴图', status: '状态', card: '卡片' };

/** How the board is looked at: how much of the land's height, of each unit, and the grid. */
export function ViewControls() {
  const isOpen = useBattleUi((ui) => ui.viewControlsOpen);
  const isCompact = useBattleUi((ui) => ui.layout.isCompactLandscape);
  const update = useUpdateBattleUi();
  if (!isOpen) return null;
  const close = (): void => update({ viewControlsOpen: false });
  // Passed to the styles as custom properties, which need the cast. Only the compact layout has
  // its own sizes; other mobile layouts use the common ones.
  const sizes = {
    '--row': `${isCompact ? uiConfig.combatViewControlsHeightCompactPx : uiConfig.combatViewControlsHeightPx}px`,
    '--widest': `${isCompact ? uiConfig.combatViewControlsMaxWidthCompactPx : uiConfig.combatViewControlsMaxWidthPx}px`,
  } as CSSProperties;
  return (
    <>
      <TouchGuard
        name="view-controls-dismiss"
        className="view-controls-dismiss"
        aria-label="收起视图控制栏"
        onClick={close}
        onContextMenu={(event) => {
          // Keeps the browser's own menu from opening on the right click that closes the panel.
          event.preventDefault();
          close();
        }}
      />
      <TouchGuard
        name="top-controls"
        id="combat-view-controls"
        data-testid="combat-view-controls"
        className="view-controls panel"
        role="group"
        aria-label="视图控制栏"
        style={sizes}
      >
        <TerrainHeight />
        <DisplayMode />
        <Grid />
      </TouchGuard>
    </>
  );
}

/**
 * Lowers or raises the height up to which the land is drawn. With a highest point of 5 and a step
 * of 2, going down gives 3, 1 and 0, since −1 is clamped; going up from there gives 2, 4 and then
 * 5, which is full height again.
 */
function TerrainHeight() {
  const { ui } = useBattleView();
  const highest = useBattle((state) => boardLand(state).maxViewHeight);
  const cap = useBattleUi((ui) => ui.viewHeightCap);
  // No cap means full height, and a cap above the highest point counts as full too.
  const level = Math.min(cap ?? highest, highest);
  // On flat land the highest point is 0, so level 0 is also full: the text is 全高 and not 平面, and
  // all three buttons are disabled.
  const isFull = level === highest;
  const show = (wanted: number): void => {
    const next = clamp(wanted, 0, highest);
    // Full height is stored as null, not as a number, so it stays full whatever the highest point
    // is. The pointed hex, the pending move and the chosen target are dropped in the same update,
    // so none of them outlasts the view in which it was picked.
    ui.setState({
      viewHeightCap: next === highest ? null : next,
      touchMovePreviewHex: null,
      pendingMoveHex: null,
      attackTargetId: null,
      hoveredHex: null,
    });
  };
  const step = uiConfig.combatTerrainViewHeightStep;
  return (
    <div role="group" aria-label="地形显示高度">
      <span className="label">地形</span>
      <button
        type="button"
        aria-label="降低地形显示高度"
        title="降低地形显示高度"
        disabled={level === 0}
        onClick={() => show(level - step)}
      >
        −
      </button>
      <output aria-live="polite">{isFull ? '全高' : level === 0 ? '平面' : `${level}层`}</output>
      <button
        type="button"
        aria-label="升高地形显示高度"
        title="升高地形显示高度"
        disabled={isFull}
        onClick={() => show(level + step)}
      >
        ＋
      </button>
      <button type="button" aria-label="恢复地形全高" disabled={isFull} onClick={() => show(highest)}>
        恢复
      </button>
    </div>
  );
}

function DisplayMode() {
  const mode = useSettings((settings) => settings.combatUnitDisplayMode);
  // After the last mode the remainder is 0 and the first follows. A mode that isn't in the list
  // has index −1 and leads to the first as well.
  const next = unitDisplayModes[(unitDisplayModes.indexOf(mode) + 1) % unitDisplayModes.length]!;
  return (
    <button
      type="button"
      title={`点击切到${modeLabels[next]}`}
      aria-label={`切换详情，当前${modeLabels[mode]}`}
      onClick={() => changeSettings({ combatUnitDisplayMode: next })}
    >
      人物·{modeLabels[mode]}
    </button>
  );
}

/**
 * `aria-pressed` tells the state, so the label stays the same whether the grid is on or off.
 */
function Grid() {
  const isVisible = useSettings((settings) => settings.combatGridVisible);
  return (
    <button
      type="button"
      aria-label="显示战场网格"
      aria-pressed={isVisible}
      onClick={() => changeSettings({ combatGridVisible: !isVisible })}
    >
      网格·{isVisible ? '开' : '关'}
    </button>
  );
}
