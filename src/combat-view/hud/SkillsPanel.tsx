/*
 * Shows the action bar on the player's turn and a caption about who acts on other turns, with a
 * button that folds either away. It also provides CollapseButton, which other panels of the HUD
 * use.
 */
import './orders.css';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { useBattle, useBattleUi, useUpdateBattleUi } from '../useBattle';
import { ActionBar } from './ActionBar';
import { whoActs } from './turnOrder';

/** The lower right corner: the player's orders, or whose turn it is instead. */
export function SkillsPanel() {
  // Null stands for the player's turn, so this one value decides between the bar and the caption.
  const caption = useBattle((state) => (isPlayerTurn(state) ? null : whoActs(state)));
  const skillsCollapsed = useBattleUi((ui) => ui.skillsCollapsed);
  const update = useUpdateBattleUi();
  return (
    <div className="skills-panel">
      <CollapseButton
        what="技能面板"
        isCollapsed={skillsCollapsed}
        onToggle={() => update({ skillsCollapsed: !skillsCollapsed })}
      />
      {!skillsCollapsed && (caption === null ? <ActionBar /> : <p className="their-turn">{caption}</p>)}
    </div>
  );
}

interface CollapseProps {
  readonly what: string;
  readonly isCollapsed: boolean;
  readonly onToggle: () => void;
}

/**
 * Keeps no state: the owner passes isCollapsed and changes it in onToggle. The label names what a
 * click will do, so a collapsed panel reads 展开 and an open one 收起, followed by the panel's name.
 */
export function CollapseButton({ what, isCollapsed, onToggle }: CollapseProps) {
  const label = `${isCollapsed ? '展开' : '收起'}${what}`;
  return (
    <button type="button" className="collapse" aria-label={label} title={label} aria-expanded={!isCollapsed} onClick={onToggle}>
      {isCollapsed ? '▶' : '▼'}
    </button>
  );
}
