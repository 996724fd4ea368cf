import type { StoreApi } from 'zustand/vanilla';
import { settingsStore } from '../platform/settings';
import type { BloodAttackLine } from '../combat/engine/blood';
import { winAtOnce } from '../combat/engine/gmCommands';
import { openBattle, type OpenBattle } from '../combat/engine/openBattle';
import type { BattleStore, Presentation } from '../combat/engine/store';
import { playTurns } from '../combat/turns/unitTurn';
import type { Hex } from '../combat/types';
import type { CombatHost } from '../game/battle';
import { createPresentation } from './effects/presentation';
import type { FloatingTextGroup } from './effects/textGroups';
import type { HeldUnits } from './effects/unitsAsSeen';
import { type Ground, createGround } from './ground/ground';
import type { BoardFrame } from './board/frame';
import type { TerrainRenderCell } from './board/cells';
import { type BattleCamera, firstCamera } from './input/camera';
import { type BattleUi, createBattleUi } from './battleUi';
import { FrameLoops } from './frameLoops';
import { realPace } from './pace';
import { Pictures } from './pictures';

/**
 * The battle as the player sees it: made once for each battle, handed down by React context (`useBattle.ts`), alive until `close`.
 *
 * WHO READS WHAT
 * - The battle itself: `view.store` (engine/store.ts). In components `useBattle((state) => …)`, which renders again when the slice
 *   is another. Never keep a copy of the state.
 * - What the player has selected, points at and has opened: `view.ui` (battleUi.ts), in components `useBattleUi((ui) => …)`.
 * - What follows from both (way to the hovered hex, who can be struck, costs): selection.ts, `previewAttack.ts`.
 * - What the player orders: orders.ts. Buttons, keys and taps all call the same functions.
 * - The camera is no state of React's: loops read `view.camera` each frame, and code that moves it must call `requestRedraw`.
 *
 * WHO DRAWS, from bottom to top:
 *   board canvas          board/boardLoop.ts and drawLand.ts, on a ground that `GroundPicture` keeps (ground/ground.ts paints it);
 *                         blood and corpses by `BattlePresentation.drawRemains`
 *   fog                   board/fog.ts
 *   unit layer            units/UnitLayer.tsx; sizes by units/pawnBox.ts
 *   blood and shots       `BattlePresentation.drawShots`
 *   names and numbers     units/UnitBlocks.tsx
 *   hit chances           board/attackPills.ts
 *   floating texts        effects/FloatingTexts.tsx
 *   panels                hud/*.tsx, components without properties; screen/BattleScreen.tsx places them. A panel that takes input
 *                         sits in `<TouchGuard name="…">`, or gestures reach the board under it.
 *
 * FRAMES. `view.frames.join(draw)` gives a loop its frame: `draw(now)` runs once after each `wake()` and again as long as it returns
 * true. All loops share one animation frame, in the order in which they joined. While nothing moves, nothing runs.
 */
export class BattleView {
  readonly ui: StoreApi<BattleUi>;
  readonly camera: BattleCamera;
  readonly frames = new FrameLoops();
  readonly pictures: Pictures;
  readonly elements: BoardElements = {
    board: null,
    size: { width: 0, height: 0 },
    hud: null,
    units: new Map(),
    blocks: new Map(),
  };
  /** Keys of cells whose object the unit layer draws, because it stands in front of a unit. The board leaves it out. */
  readonly liftedObjects = new Set<string>();
  /** Rings over those who fell a moment ago; the board canvas drops them when they have faded. */
  readonly deathEffects: DeathEffect[] = [];
  readonly isReducedMotion: () => boolean = () =>
    matchMedia('(prefers-reduced-motion: reduce)').matches ||
    document.documentElement.classList.contains('yl-legacy-ios-gpu-safe');
  readonly presentation: BattlePresentation;
  readonly ground: Ground;
  readonly store: BattleStore;
  readonly host: CombatHost;
  /** Resolves when the board has been drawn completely for the first time. */
  readonly firstFrame: Promise<void>;
  reportFirstFrame: () => void = () => {};
  readonly #battle: OpenBattle;
  #unsubscribe: () => void = () => {};

  /** `host.state` must be prepared, with its battlefield. The battle begins with `open`. */
  constructor(host: CombatHost, pictures = new Pictures(), ground = createGround(pictures)) {
    this.host = host;
    this.firstFrame = new Promise((resolve) => (this.reportFirstFrame = resolve));
    this.pictures = pictures;
    this.pictures.onLoad = this.requestRedraw;
    this.ui = createBattleUi();
    this.camera = firstCamera(host.state, { width: innerWidth, height: innerHeight });
    // the presentation may keep the view, but the store doesn't exist before the presentation does
    this.presentation = createPresentation(this);
    this.#battle = openBattle({
      ...host,
      pace: realPace,
      trace: (line) => console.debug(line),
      speed: () => settingsStore.getState().combatSpeedMultiplier,
      presentation: this.presentation,
      attackLines: () => this.presentation.attackLines(),
      platform: navigator.platform || 'web',
      userAgent: navigator.userAgent,
    });
    this.store = this.#battle.store;
    host.onDiagnostics?.(this.#battle.buildDiagnosticPackage);
    this.ground = ground;
    ground.onDelivery = this.requestRedraw;
  }

  /** Begins the battle, when the loading screen has gone. */
  open(): void {
    this.ui.setState({ sceneReady: true });
    playTurns(this.#battle);
    this.store.open();
    this.#winIfEnabled();
    this.#unsubscribe = settingsStore.subscribe(this.#winIfEnabled);
  }

  readonly #winIfEnabled = (): void => {
    if (this.host.mayWinAtOnce && settingsStore.getState().gmAutoVictoryEnabled) this.store.run(winAtOnce);
  };

  /** Everything on the board is drawn anew in the next frame. */
  readonly requestRedraw = (): void => this.frames.wakeAll();

  /** Tells the tutorial what the player has done. */
  readonly reportTutorial = (event: string): void => this.store.run((battle) => battle.tell({ type: 'tutorial', id: event }));

  close(): void {
    this.#unsubscribe();
    this.host.onDiagnostics?.(undefined);
    this.store.close();
    this.frames.stop();
    this.presentation.dispose();
    this.ground.dispose();
  }
}

export interface BoardElements {
  /** The area that holds the canvases, the units and the texts; its middle is what the camera looks at. */
  board: HTMLElement | null;
  /** Of the board area, in pixels of the page: asking the element itself in every frame would lay out the page each time. */
  size: { readonly width: number; readonly height: number };
  /** The panels over it. */
  hud: HTMLElement | null;
  readonly units: Map<string, HTMLElement>;
  /** Names and numbers of units, above all figures. */
  readonly blocks: Map<string, HTMLElement>;
}

export interface DeathEffect extends Hex {
  readonly startTime: number;
}

/** How blows are shown. `play` gets the engine's events (combat/engine/events.ts). */
export interface BattlePresentation extends Presentation {
  /**
   * Draws the blood and the corpses of one cell. The context is in board units and clipped to the visible part of the hex. True while
   * something moves.
   */
  drawRemains(context: CanvasRenderingContext2D, cell: TerrainRenderCell, frame: BoardFrame): boolean;
  /** Draws sprays of blood and shots under way, above all pawns, in board units. True while something moves. */
  drawShots(context: CanvasRenderingContext2D, frame: BoardFrame): boolean;
  /** Called after each drawn frame: what was queued since the last one starts now. */
  commitFrame(): void;
  /** The texts that rise over the board at this moment. */
  readonly texts: StoreApi<readonly FloatingTextGroup[]>;
  /** Whether a dead unit is still shown standing, because the blow that killed it hasn't landed yet. */
  readonly isStillStanding: (unitId: string) => boolean;
  /** Units as they were before a blow that hasn't landed yet. The board shows these. */
  readonly heldUnits: StoreApi<HeldUnits>;
  /** Plays a sound at once, by its event id. */
  playSound(eventId: string, volume?: number): void;
  attackLines(): readonly BloodAttackLine[];
  dispose(): void;
}
