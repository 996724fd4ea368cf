import { createStore, type StoreApi } from 'zustand/vanilla';
import type { Ability } from '../data/abilities';
import type { CaptureHold } from '../combat/skills/capture';
import type { Hex } from '../combat/types';

/** What the player has in hand, points at and has opened. The battle itself knows nothing of it. */
export interface BattleUi {
  readonly selectedAbility: Ability | null;
  /** How often something was taken in hand since an ability was last used; 0 once the one in hand has been. */
  readonly timesTaken: number;
  /** The enemy held for a throw, waiting for the hex to throw him to. */
  readonly capture: CaptureHold | null;
  /** On touch layouts: the enemy that a first tap chose. The second tap strikes. */
  readonly attackTargetId: string | null;

  /** Under the mouse, or last tapped. */
  readonly hoveredHex: Hex | null;
  readonly lastTappedHex: Hex | null;
  /** The way there is shown while a finger rests on it. */
  readonly touchMovePreviewHex: Hex | null;
  /** On touch layouts: the way there is shown, the second tap walks it. */
  readonly pendingMoveHex: Hex | null;
  /** Waits for its confirming tap, or tells what the next tap does. */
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
  /** Fingers, or a window too narrow for the desktop's panels. */
  readonly isMobile: boolean;
  /** A phone held wide. */
  readonly isCompactLandscape: boolean;
  readonly compactFontScale: number;
  readonly fontScale: number;
}

/** In hand at the start of every turn. */
export const emptyHands = {
  selectedAbility: null,
  timesTaken: 0,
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
