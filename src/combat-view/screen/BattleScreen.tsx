import './battle.css';
import { useEffect, useRef } from 'react';
import type { BattleView } from '../battleView';
import { FloatingTexts } from '../effects/FloatingTexts';
import { ActionBar } from '../hud/ActionBar';
import { ActiveUnitPanel } from '../hud/ActiveUnitPanel';
import { HexTooltip } from '../hud/HexTooltip';
import { HitPreview } from '../hud/HitPreview';
import { LogPanel } from '../hud/LogPanel';
import { TurnBar } from '../hud/TurnBar';
import { UnitDetailPopup } from '../hud/UnitDetailPopup';
import { TouchGuard } from '../TouchGuard';
import { UnitLayer } from '../units/UnitLayer';
import { BattleContext, useBattleUi } from '../useBattle';
import { showBattle } from './showBattle';

interface Props {
  readonly view: BattleView;
  readonly onFirstFrameReady?: () => void;
}

export function BattleScreen({ view, onFirstFrameReady }: Props) {
  return (
    <BattleContext value={view}>
      <Battlefield view={view} onFirstFrameReady={onFirstFrameReady} />
    </BattleContext>
  );
}

function Battlefield({ view, onFirstFrameReady }: Props) {
  const layout = useBattleUi((ui) => ui.layout);
  const board = useRef<HTMLDivElement>(null);
  const land = useRef<HTMLCanvasElement>(null);
  const shots = useRef<HTMLCanvasElement>(null);
  const fog = useRef<HTMLCanvasElement>(null);
  const pills = useRef<HTMLCanvasElement>(null);

  useEffect(() => {
    const canvases = { board: land.current!, shots: shots.current!, fog: fog.current!, pills: pills.current! };
    return showBattle(view, board.current!, canvases, () => onFirstFrameReady?.());
  }, [view, onFirstFrameReady]);

  return (
    <div
      className="battle-screen"
      data-combat-ready="true"
      data-layout={layout.isCompactLandscape ? 'compact' : layout.isMobile ? 'mobile' : 'desktop'}
    >
      <div ref={board} className="board" data-testid="combat-board">
        <canvas ref={land} />
        <UnitLayer>
          <canvas ref={shots} data-testid="combat-blood-overlay" style={{ zIndex: 9000 }} />
          <canvas ref={fog} data-testid="combat-fog-overlay" style={{ zIndex: 10000 }} />
        </UnitLayer>
        <canvas ref={pills} data-testid="combat-attack-preview-overlay" style={{ zIndex: 50 }} />
        <FloatingTexts />
      </div>
      <TouchGuard name="combat-log" className="region log">
        <LogPanel />
      </TouchGuard>
      <TouchGuard name="turns" className="region turns">
        <TurnBar />
      </TouchGuard>
      <TouchGuard name="stats-panel" className="region stats">
        <ActiveUnitPanel />
      </TouchGuard>
      <TouchGuard name="skills" className="region skills">
        <ActionBar />
      </TouchGuard>
      {layout.isMobile ? <HitPreview /> : <HexTooltip />}
      <UnitDetailPopup />
    </div>
  );
}
