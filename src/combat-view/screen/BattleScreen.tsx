/*
 * Puts the battle's screen together: the board with its canvases and units, the panels over it,
 * and the two dialogs after them. The view arrives as a prop and goes into a context, from which
 * the parts read the battle and the interface state through hooks. The layout decides which panels
 * are present and, by its name, where the skills stand. React only places the canvases: once they
 * are mounted, an effect hands them to `showBattle` along with the board and the panels' element.
 */
import './battle.css';
import '../hud/hud.css';
import { type CSSProperties, type RefObject, useEffect, useRef } from 'react';
import { uiConfig } from '../../data/uiConfig';
import type { BattleLayout } from '../battleUi';
import type { BattleView } from '../battleView';
import { leavesCorpse } from '../effects/corpseSpec';
import { FloatingTexts } from '../effects/FloatingTexts';
import { HexTooltip } from '../hud/HexTooltip';
import { HitPreview } from '../hud/HitPreview';
import { LogPanel } from '../hud/LogPanel';
import { SkillsPanel } from '../hud/SkillsPanel';
import { StatsPanel } from '../hud/StatsPanel';
import { TouchedHex } from '../hud/TouchedHex';
import { UnitDetailPopup } from '../hud/UnitDetailPopup';
import { movePreview } from '../selection';
import { TouchGuard } from '../TouchGuard';
import { UnitLayer } from '../units/UnitLayer';
import { BattleContext, useBattle, useBattleUi } from '../useBattle';
import { ChaseChoice } from './ChaseChoice';
import { RoundMarquee } from './RoundMarquee';
import { SelectedSkillCard } from './SelectedSkillCard';
import { showBattle } from './showBattle';
import { TerrainSeedPanel } from './TerrainSeedPanel';
import { HintSlot, TopBar } from './TopBar';
import { ViewControls } from './ViewControls';

interface Props {
  readonly view: BattleView;
}

/** The battle's screen: the board, and over it the panels in their places. */
export function BattleScreen({ view }: Props) {
  return (
    <BattleContext value={view}>
      <Battlefield view={view} />
    </BattleContext>
  );
}

/**
 * Apart from `BattleScreen` because its hooks read the context, and a component can't read from a
 * provider that it renders itself.
 */
function Battlefield({ view }: Props) {
  const layout = useBattleUi((ui) => ui.layout);
  // Filled by the panels' element below but used by `Board`, whose effect needs it. React attaches
  // all refs of a commit before it runs such effects, so it is set by then although `Board` comes
  // first.
  const hud = useRef<HTMLDivElement>(null);
  // Only `undefined` means that the fight goes on; any other outcome marks the screen as ending.
  const isEnding = useBattle(({ outcome }) => outcome !== undefined);
  return (
    <div className="battle-screen" data-layout={layoutName(layout)} data-combat-ending={isEnding} style={skillsPlace(layout)}>
      <Board view={view} hud={hud} />
      {/* keeps the focus where it is, so that a button clicked here doesn't take the battle's keys */}
      <div ref={hud} className="battle-hud" onMouseDown={(event) => event.preventDefault()}>
        <TouchGuard name="combat-log" className="place-log">
          <LogPanel />
        </TouchGuard>
        <TopBar />
        {!layout.isMobile && <HexTooltip />}
        <RoundMarquee />
        <div className="place-dock">
          {layout.isMobile && <TouchedHex />}
          <HintSlot />
          <TouchGuard name="stats-panel" className="place-stats">
            <StatsPanel />
          </TouchGuard>
          <TouchGuard name="skills" className="place-skills">
            <SkillsPanel />
            <SelectedSkillCard />
            {layout.isMobile && <HitPreview />}
          </TouchGuard>
        </div>
        <ViewControls />
        {view.host.showsTerrainDebug && <TerrainSeedPanel />}
      </div>
      <ChaseChoice />
      <UnitDetailPopup />
    </div>
  );
}

/**
 * Holds the drawing surfaces. In the document the land comes first, then shots and fog inside the
 * unit layer, then the pills and the floating texts.
 */
function Board({ view, hud }: Props & { readonly hud: RefObject<HTMLElement | null> }) {
  const shake = useBattleUi((ui) => ui.shake);
  const state = useBattle((battle) => battle);
  // The path is worked out only while a hex is previewed or a move is pending; otherwise, or when
  // no move is found, the count is 0. The selector uses `state` from the line above, so that has
  // to be read first.
  const markers = useBattleUi((ui) =>
    ui.touchMovePreviewHex || ui.pendingMoveHex ? (movePreview(state, ui)?.path.length ?? 0) : 0,
  );
  const board = useRef<HTMLDivElement>(null);
  const land = useRef<HTMLCanvasElement>(null);
  const shots = useRef<HTMLCanvasElement>(null);
  const fog = useRef<HTMLCanvasElement>(null);
  const pills = useRef<HTMLCanvasElement>(null);

  // All these elements are rendered without conditions, so the refs can't be null here. The
  // battle's state is left out of the dependencies on purpose of the code's shape: a new state
  // renders this component again but doesn't start `showBattle` anew, which only another view
  // does. What `showBattle` returns is the effect's cleanup.
  useEffect(
    () =>
      showBattle(view, board.current!, hud.current!, {
        board: land.current!,
        shots: shots.current!,
        fog: fog.current!,
        pills: pills.current!,
      }),
    [view, hud],
  );

  // Things drawn on a canvas have no elements of their own, so the numbers of corpses and move
  // markers stand in the document as data attributes.
  return (
    <div ref={board} className="board" data-testid="combat-board" data-shake={shake}>
      <canvas
        ref={land}
        data-combat-corpse-count={state.units.filter(leavesCorpse).length}
        data-combat-move-marker-count={markers}
      />
      <UnitLayer>
        <canvas ref={shots} className="shots" data-testid="combat-blood-overlay" />
        <canvas ref={fog} className="fog" data-testid="combat-fog-overlay" />
      </UnitLayer>
      <canvas ref={pills} className="pills" data-testid="combat-attack-preview-overlay" />
      <FloatingTexts />
    </div>
  );
}

type LayoutName = 'desktop' | 'mobile' | 'compact';

/**
 * Compact wins when both flags are set. The panels in `Battlefield` ask for `isMobile` itself, so
 * such a layout has the name "compact" and still gets the touch panels.
 */
const layoutName = ({ isCompactLandscape, isMobile }: BattleLayout): LayoutName =>
  isCompactLandscape ? 'compact' : isMobile ? 'mobile' : 'desktop';

/**
 * Worked out once, when the module loads, so later changes to `uiConfig` wouldn't reach it. It
 * calls `skillsVariables` before the line that declares it, which works because function
 * declarations are hoisted; an arrow function in a `const` would throw here.
 */
const skillsPlaces: Readonly<Record<LayoutName, CSSProperties>> = {
  desktop: skillsVariables(
    uiConfig.combatSkillsPanelBottomPx,
    uiConfig.combatSkillsPanelRightPx,
    uiConfig.combatSkillsPanelWidthRem,
  ),
  mobile: skillsVariables(
    uiConfig.combatSkillsPanelBottomMobilePx,
    uiConfig.combatSkillsPanelRightMobilePx,
    uiConfig.combatSkillsPanelWidthMobileRem,
  ),
  compact: skillsVariables(
    uiConfig.combatSkillsPanelBottomCompactPx,
    uiConfig.combatSkillsPanelRightCompactPx,
    uiConfig.combatSkillsPanelWidthCompactRem,
  ),
};

/**
 * Position and width differ by layout, while the two gaps are shared by all three. A bottom of 12
 * becomes "12px" and a width of 20 becomes "20rem". The cast is needed because `CSSProperties`
 * doesn't know custom properties.
 */
function skillsVariables(bottomPx: number, rightPx: number, widthRem: number): CSSProperties {
  return {
    '--skills-bottom': `${bottomPx}px`,
    '--skills-right': `${rightPx}px`,
    '--skills-width': `${widthRem}rem`,
    '--skills-gap': `${uiConfig.combatSkillsPanelGapRem}rem`,
    '--controls-gap': `${uiConfig.combatTurnControlGapRem}rem`,
  } as CSSProperties;
}

/**
 * Gives the same object each time for the same layout name, as the styles are looked up and not
 * built anew.
 */
const skillsPlace = (layout: BattleLayout): CSSProperties => skillsPlaces[layoutName(layout)];
