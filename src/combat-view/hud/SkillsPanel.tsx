import './hud.css';
import { useBattleUi, useIsPlayerTurn, useUpdateBattleUi } from '../useBattle';
import { ActionBar } from './ActionBar';

/** The lower right corner: the player's orders, or whose turn it is instead. */
export function SkillsPanel() {
  const isPlayerTurn = useIsPlayerTurn();
  const skillsCollapsed = useBattleUi((ui) => ui.skillsCollapsed);
  const update = useUpdateBattleUi();
  return (
    // a click leaves the keyboard to the battle
    <div className="skills-panel" onMouseDown={(event) => event.preventDefault()}>
      <CollapseButton
        what="技能面板"
        isCollapsed={skillsCollapsed}
        onToggle={() => update({ skillsCollapsed: !skillsCollapsed })}
      />
      {!skillsCollapsed && (isPlayerTurn ? <ActionBar /> : <p className="their-turn">敌军行动</p>)}
    </div>
  );
}

interface CollapseProps {
  readonly what: string;
  readonly isCollapsed: boolean;
  readonly onToggle: () => void;
}

export function CollapseButton({ what, isCollapsed, onToggle }: CollapseProps) {
  const label = `${isCollapsed ? '展开' : '收起'}${what}`;
  return (
    <button type="button" className="collapse" aria-label={label} title={label} aria-expanded={!isCollapsed} onClick={onToggle}>
      {isCollapsed ? '▶' : '▼'}
    </button>
  );
}
