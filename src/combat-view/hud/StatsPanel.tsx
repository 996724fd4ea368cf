/*
 * Puts the turn bar above the details of the active unit. Collapsing hides only the part below the
 * header, so the turn order stays in view.
 */
import './people.css';
import { useActiveUnit, useBattleUi, useUpdateBattleUi } from '../useBattle';
import { ActiveUnitPanel } from './ActiveUnitPanel';
import { CollapseButton } from './SkillsPanel';
import { TurnBar } from './TurnBar';

/** The lower left corner: the coming turns, and the one who acts. */
export function StatsPanel() {
  // May be missing; an open panel then shows a short message in place of the details.
  const unit = useActiveUnit();
  const statsCollapsed = useBattleUi((ui) => ui.statsCollapsed);
  const update = useUpdateBattleUi();
  return (
    <div className="stats-panel panel">
      <header>
        <TurnBar />
        <CollapseButton
          what="属性面板"
          isCollapsed={statsCollapsed}
          onToggle={() => update({ statsCollapsed: !statsCollapsed })}
        />
      </header>
      {!statsCollapsed && (unit ? <ActiveUnitPanel unit={unit} /> : <p className="label">暂无可操作单位</p>)}
    </div>
  );
}
