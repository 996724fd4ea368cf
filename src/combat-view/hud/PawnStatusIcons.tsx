/*
 * Draws a unit's statuses as a row of boxed icons, each with its label as a tooltip and its tone
 * as a data attribute for styling. The caller may pass the statuses; otherwise they are derived
 * from the unit.
 */
import './hud.css';
import type { CSSProperties } from 'react';
import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { HudIcon } from './HudIcon';
import { type CombatStatusEntry, pawnDetailStatuses, statusIcon } from './statuses';

interface Props {
  readonly unit: CombatUnit;
  readonly statuses?: readonly CombatStatusEntry[];
  readonly compact?: boolean;
  readonly className?: string;
  /**
   * Spread after the default gap, so a gap given here wins.
   */
  readonly style?: CSSProperties;
  readonly testId?: string;
}

/** A unit's states as a row of small pictures. */
export function PawnStatusIcons({ unit, statuses = pawnDetailStatuses(unit), compact = false, testId, ...own }: Props) {
  // Leaves out the whole group, so no labelled but empty group is announced.
  if (statuses.length === 0) return null;
  // The other measures follow from this one. A size of 16 gives a box of 18, and an icon written
  // as text gets a font of 14.
  const size = compact ? uiConfig.combatPawnStatusOverviewIconSizeCompactPx : uiConfig.combatPawnStatusOverviewIconSizePx;
  return (
    <div
      className={`pawn-statuses ${own.className ?? ''}`}
      role="group"
      aria-label={`${unit.name} 状态概览`}
      data-testid={testId ?? `combat-pawn-status-icons-${unit.id}`}
      style={{ gap: uiConfig.combatPawnStatusOverviewGapPx, ...own.style }}
    >
      {statuses.map((status) => (
        <span
          key={status.id}
          className="status-box"
          title={status.label}
          data-tone={status.tone}
          data-status-id={status.id}
          style={{ width: size + 2, height: size + 2 }}
        >
          <HudIcon icon={statusIcon(status)} style={{ width: size, height: size, fontSize: size - 2 }} />
        </span>
      ))}
    </div>
  );
}
