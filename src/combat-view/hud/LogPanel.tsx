/*
 * Shows how many active units each side has, the round, and the latest log lines below. LogPanel
 * reads the counts and the round from the battle, and the collapsed flag from the UI state, which
 * the button in the header flips. The header stays when the panel is collapsed; Lines is then
 * unmounted and no longer reads the log.
 */
import './log.css';
import type { CSSProperties } from 'react';
import type { LogKind } from '../../combat/engine/events';
import { isActiveUnit } from '../../combat/rules/footprint';
import type { CombatUnit, Team } from '../../combat/types';
import { remembered } from '../../data/remember';
import { useBattle, useBattleLog, useBattleUi, useUpdateBattleUi } from '../useBattle';
import { CollapseButton } from './SkillsPanel';

/** The colour of a line, and its icon in the style kit. */
const kinds: Readonly<Record<LogKind, readonly [color: string, sign: string]>> = {
  attack: ['#ef4444', 'blade'],
  move: ['#60a5fa', 'step'],
  morale: ['#fbbf24', 'banner'],
  kill: ['#f59e0b', 'skull'],
  skill: ['#a78bfa', 'star'],
  intercept: ['#f97316', 'spear'],
  info: ['#94a3b8', 'info'],
  flee: ['#f87171', 'breath'],
};

/**
 * Lines are taken from the front of the log, so the log has to be ordered newest first.
 */
const shownLines = 12;

/**
 * Counts the units that isActiveUnit accepts. The enemy number is what remains after the player's:
 * 7 active units with 4 of the player's give 3.
 */
const standing = remembered((units: readonly CombatUnit[]): Readonly<Record<Team, number>> => {
  const active = units.filter(isActiveUnit);
  const own = active.filter(({ team }) => team === 'PLAYER').length;
  return { PLAYER: own, ENEMY: active.length - own };
});

/** How the battle stands, and what has just happened. */
export function LogPanel() {
  const { PLAYER, ENEMY } = useBattle(({ units }) => standing(units));
  const round = useBattle((state) => state.round);
  const logCollapsed = useBattleUi((ui) => ui.logCollapsed);
  const update = useUpdateBattleUi();
  return (
    <section className="log-panel panel" aria-label="战斗日志">
      <header>
        <b>战斗日志</b>
        <span className="count">
          <b className="side">{PLAYER}</b>vs
          <b className="side" data-side="theirs">
            {ENEMY}
          </b>
        </span>
        <span>第{round}回合</span>
        <CollapseButton what="战斗日志" isCollapsed={logCollapsed} onToggle={() => update({ logCollapsed: !logCollapsed })} />
      </header>
      {!logCollapsed && <Lines />}
    </section>
  );
}

function Lines() {
  const log = useBattleLog();
  if (log.length === 0) return <p className="label">战斗开始...</p>;
  return (
    <ol className="scroll">
      {log.slice(0, shownLines).map(({ id, text, type }, age) => {
        // The colour goes to the stylesheet as a custom property, and the sign picks the icon
        // class.
        const [color, sign] = kinds[type];
        return (
          <li
            key={id}
            data-newest={age === 0}
            style={{ '--kind': color, opacity: Math.max(0.3, 1 - age * 0.07) } as CSSProperties}
          >
            <i className={`i i-${sign}`} />
            {text}
          </li>
        );
      })}
    </ol>
  );
}
