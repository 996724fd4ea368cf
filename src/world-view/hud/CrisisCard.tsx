import type { CSSProperties } from 'react';
import { useGame } from '../../game/useGame';
import type { CrisisKind, CrisisPhase } from '../../world/sim/crisisTypes';

const names: Readonly<Record<CrisisKind, string>> = {
  WAR: '诸侯伐交',
  NOMAD_INVASION: '胡人南下',
  DROUGHT: '大旱蝗灾',
  PLAGUE: '瘟疫横行',
  CULT_UPRISING: '邪教蜂起',
};

const phases: Readonly<Record<CrisisPhase, string>> = { ACTIVE: '爆发', SPREADING: '蔓延', CLIMAX: '高潮', FADING: '消退' };

export function CrisisCard() {
  const crisis = useGame(({ party }) => party.crisisManager.activeCrisis);
  if (!crisis) return null;
  const { type, phase, daysElapsed, duration, playerIntervention } = crisis;
  const share = Math.min(1, Math.round((daysElapsed / duration) * 100) / 100);
  return (
    <div className="facts crisis" data-crisis={type}>
      <h3>
        天灾：{names[type] ?? type} <span className="phase">{phases[phase] ?? phase}</span>
      </h3>
      <p className="fact">
        <span className="label">进程</span>
        <b>
          {daysElapsed}/{duration}天
        </b>
      </p>
      <i className="course" style={{ '--v': share } as CSSProperties} />
      {playerIntervention > 0 && (
        <p className="fact">
          <span className="label">干预进度</span>
          <b>{playerIntervention}%</b>
        </p>
      )}
    </div>
  );
}
