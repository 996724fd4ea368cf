/*
 * Shows the party's active crisis with its phase, its days and any progress of the player's
 * intervention, or nothing when there is none.
 */
import type { CSSProperties } from 'react';
import { useGame } from '../../game/useGame';
import { crisisTypes, type CrisisPhase } from '../../world/sim/crises';

const phases: Readonly<Record<CrisisPhase, string>> = { ACTIVE: '爆发', SPREADING: '蔓延', CLIMAX: '高潮', FADING: '消退' };

export function CrisisCard() {
  const crisis = useGame(({ party }) => party.crisisManager.activeCrisis);
  if (!crisis) return null;
  const { type, phase, daysElapsed, duration, playerIntervention } = crisis;
  // Rounded to hundredths and capped at 1, so the bar never overruns: 7 of 30 days give 0.23, and
  // 33 of 30 give 1.
  const share = Math.min(1, Math.round((daysElapsed / duration) * 100) / 100);
  return (
    <div className="facts crisis" data-crisis={type}>
      <h3>
        天灾：{crisisTypes.get(type)?.name ?? type} <span className="phase">{phases[phase] ?? phase}</span>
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
