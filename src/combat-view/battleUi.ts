import { createStore, type StoreApi } from 'zustand/vanilla';
import type { Ability } from '../data/abilities';
import type { CaptureHold } from '../combat/skills/capture';
import type { Hex } from '../combat/types';

/** What the player has selected, points at and has opened. The battle's state holds none of it. */
export interface BattleUi {
  readonly selectedAbility: Ability | null;
  /** Counts selections since an ability was last used. The card about the selected ability shows anew with each, and not at 0. */
  readonly timesSelected: number;
  /** The enemy held for a throw, waiting for the hex to throw him to. */
  readonly capture: CaptureHold | null;
  /** On touch layouts: the enemy that a first tap chose. The second tap strikes. */
  readonly attackTargetId: string | null;

  /** Under the mouse, or last tapped. */
  readonly hoveredHex: Hex | null;
  readonly lastTappedHex: Hex | null;
  /** While a finger rests on this hex, the way there is shown. */
  readonly touchMovePreviewHex: Hex | null;
  /** On touch layouts: the hex that a first tap chose. The way there is shown, and a second tap walks it. */
  readonly pendingMoveHex: Hex | null;
  /** A line at the top of the board: a question that another tap confirms, or why an ability can't be used. */
  readonly turnActionHint: TurnActionHint | null;

  readonly inspectedUnitId: string | null;
  readonly attributeInspectorOpen: boolean;
  readonly attributeSummaryVisible: boolean;
  readonly viewControlsOpen: boolean;
  readonly logCollapsed: boolean;
  readonly statsCollapsed: boolean;
  readonly skillsCollapsed: boolean;

  /** Cells above this level are cut away; null shows the land as high as it is. */
  readonly viewHeightCap: number | null;
  readonly shake: 'none' | 'light' | 'heavy';
  /** Struck just now. */
  readonly hitUnitIds: ReadonlySet<string>;
  readonly layout: BattleLayout;
  /** The loading screen is gone: units act, keys count. */
  readonly sceneReady: boolean;
}

export interface TurnActionHint {
  readonly primary: string;
  readonly secondary?: string;
  /** The order that another tap confirms while the hint stands. */
  readonly asked?: string;
}

export interface BattleLayout {
  /** A touch screen, or a window too narrow for the desktop's panels. */
  readonly isMobile: boolean;
  /** A phone held wide. */
  readonly isCompactLandscape: boolean;
  readonly compactFontScale: number;
  readonly fontScale: number;
}

/** Nothing is selected, as at the start of every turn. */
export const emptyHands = {
  selectedAbility: null,
  timesSelected: 0,
  capture: null,
  attackTargetId: null,
  touchMovePreviewHex: null,
  pendingMoveHex: null,
  turnActionHint: null,
} satisfies Partial<BattleUi>;

export const createBattleUi = (): StoreApi<BattleUi> =>
  createStore<BattleUi>(() => ({
    ...emptyHands,
    hoveredHex: null,
    lastTappedHex: null,
    inspectedUnitId: null,
    attributeInspectorOpen: false,
    attributeSummaryVisible: false,
    viewControlsOpen: false,
    logCollapsed: false,
    statsCollapsed: false,
    skillsCollapsed: false,
    viewHeightCap: null,
    shake: 'none',
    hitUnitIds: new Set(),
    layout: { isMobile: false, isCompactLandscape: false, compactFontScale: 1, fontScale: 1 },
    sceneReady: false,
  }));
