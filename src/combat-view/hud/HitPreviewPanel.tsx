import './hud.css';
import { type CSSProperties, type ReactNode, useId, useState } from 'react';
import { uiConfig } from '../../data/uiConfig';
import { TouchGuard } from '../TouchGuard';

interface Props {
  readonly title: string;
  readonly chanceText: string;
  readonly chanceColor: string;
  readonly compact: boolean;
  readonly atLeft: boolean;
  readonly shieldDamage?: number;
  readonly warnings: readonly string[];
  /** Shown when the box is opened. */
  readonly children: ReactNode;
}

const sizes = {
  '--closed': `${uiConfig.combatHitPreviewCollapsedWidthPx / 16}rem`,
  '--open': `${uiConfig.combatHitPreviewWidthPx / 16}rem`,
  '--least': `${uiConfig.combatHitPreviewSummaryMinHeightPx / 16}rem`,
  maxHeight: `${uiConfig.combatHitPreviewMaxHeightPercent}%`,
} as CSSProperties;

/** What the second tap on an enemy would do; a tap on the box says why. */
export function HitPreviewPanel({ title, chanceText, chanceColor, compact, atLeft, shieldDamage, warnings, children }: Props) {
  const [isOpen, setOpen] = useState(false);
  const detailsId = useId();
  return (
    <TouchGuard
      name="hit-preview"
      className="hit-preview panel"
      data-combat-hit-preview="true"
      data-compact={compact}
      data-left={atLeft}
      data-open={isOpen}
      style={sizes}
      onClick={() => setOpen(true)}
    >
      <div className="summary">
        <b className="title" title={title}>
          {title}
        </b>
        <p>
          <span className="label">命中率</span>
          <b className="odds" style={{ color: chanceColor }}>
            {chanceText}
          </b>
        </p>
        {shieldDamage !== undefined && <p>盾耐久 −{shieldDamage}</p>}
      </div>
      {isOpen && (
        <div id={detailsId} className="details scroll">
          {children}
        </div>
      )}
      <footer>
        {warnings.length > 0 && (
          <span role="status" className="warn">
            {warnings.join(' · ')}
          </span>
        )}
        <button
          type="button"
          aria-label={isOpen ? '收起命中明细' : '展开命中明细'}
          aria-expanded={isOpen}
          aria-controls={detailsId}
          onClick={(event) => {
            event.stopPropagation();
            setOpen(!isOpen);
          }}
        >
          {isOpen ? '收起 ▴' : '明细 ▾'}
        </button>
      </footer>
    </TouchGuard>
  );
}
