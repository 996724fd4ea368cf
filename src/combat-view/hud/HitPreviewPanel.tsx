/*
 * Draws the box that sums up a prepared attack, with details that open on demand. The caller
 * supplies all the facts; the box itself keeps just whether it is open. A tap anywhere on the box
 * opens it, while the button in the footer opens or closes it. The position comes from
 * useClearPlace, which gets the allowed places and the units to keep in view.
 */
import './orderCards.css';
import { type CSSProperties, type ReactNode, useId, useState } from 'react';
import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { TouchGuard } from '../TouchGuard';
import { useBattleUi } from '../useBattle';
import { useClearPlace } from './useClearPlace';

interface Props {
  readonly title: string;
  /** Units that the box must not hide: the second tap has to reach the target. */
  readonly people: readonly CombatUnit[];
  readonly chanceText: string;
  readonly chanceColor: string;
  readonly shieldDamage?: number;
  /** A warning that the odds don't tell, such as who would be wounded instead. */
  readonly danger?: string | null;
  readonly warnings: readonly string[];
  /** Shown when the box is opened. */
  readonly children: ReactNode;
}

/**
 * The pixel settings are divided by 16 to become rem, so 240 would give 15rem and the box grows
 * with the root font size. The greatest height is a percentage of the container's height instead.
 * The cast is needed because CSSProperties doesn't know custom properties.
 */
const sizes = {
  '--closed': `${uiConfig.combatHitPreviewCollapsedWidthPx / 16}rem`,
  '--open': `${uiConfig.combatHitPreviewWidthPx / 16}rem`,
  '--least': `${uiConfig.combatHitPreviewSummaryMinHeightPx / 16}rem`,
  '--highest': `${uiConfig.combatHitPreviewMaxHeightPercent}cqh`,
} as CSSProperties;

/**
 * Kept outside the component so that useClearPlace gets the same array on each render.
 */
const places = ['orders', 'top'];

/** What the second tap on an enemy would do; a tap on the box says why. */
export function HitPreviewPanel({ title, people, chanceText, chanceColor, shieldDamage, danger, warnings, children }: Props) {
  const [isOpen, setOpen] = useState(false);
  // Matters only while the box is closed: it is then laid out as a row except in compact
  // landscape. An open box has data-row set in both cases.
  const isHeldWide = useBattleUi((ui) => ui.layout.isCompactLandscape);
  // Ties the button to the details through aria-controls. The details element is in the page only
  // while the box is open.
  const detailsId = useId();
  const box = useClearPlace<HTMLDivElement>(places, people);
  return (
    <TouchGuard
      ref={box}
      name="hit-preview"
      className="order-card hit-preview panel"
      data-combat-hit-preview="true"
      data-open={isOpen}
      data-row={isOpen || !isHeldWide}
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
      </div>
      {shieldDamage !== undefined && <p>盾耐久 −{shieldDamage}</p>}
      {danger && <b className="bad">{danger}</b>}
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
            // Without this the click would go on to the box, whose own handler calls setOpen(true)
            // after the call below, so the button could never close it.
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
