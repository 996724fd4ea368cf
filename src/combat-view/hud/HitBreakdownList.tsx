/*
 * Draws a hit chance breakdown as a definition list. The rows come from hitBreakdownRows: the
 * first stands alone at the top, and the rest are split by sign into a group of gains and a group
 * of losses. The limits come separately from hitNotes and close the list. A row worth exactly zero
 * passes neither filter, so it isn't shown.
 */
import './orderCards.css';
import type { HitChanceBreakdown } from '../../combat/rules/hitChance';
import { uiConfig } from '../../data/uiConfig';
import { type HitBreakdownRow, hitBreakdownRows, hitNotes } from './hitBreakdown';

interface Props {
  readonly breakdown: HitChanceBreakdown;
  /** The chance that something on the way catches the shot, from 0 to 1. */
  readonly obstructionBlockChance?: number;
}

/** The attacker's skill, what helps, what hinders, and the limits that changed the sum. */
export function HitBreakdownList({ breakdown, obstructionBlockChance = 0 }: Props) {
  // Relies on hitBreakdownRows putting the skill first. If there are no rows, skill is undefined
  // and its block is left out.
  const [skill, ...others] = hitBreakdownRows(breakdown);
  const notes = hitNotes(breakdown, obstructionBlockChance);
  return (
    <dl
      className="hit-breakdown"
      aria-label="命中率明细"
      style={{ fontSize: `max(${uiConfig.combatHitPreviewFontSizePx / 16}rem, 11px)` }}
    >
      {skill && (
        <div className="skill" data-hit-modifier={skill.key}>
          <dt>{skill.label}</dt>
          <dd>{skill.value}</dd>
        </div>
      )}
      <Modifiers rows={others.filter(({ value }) => value > 0)} />
      <Modifiers rows={others.filter(({ value }) => value < 0)} />
      {notes.length > 0 && (
        <div className="notes">
          {notes.map(({ label, value }) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </div>
      )}
    </dl>
  );
}

/**
 * Draws nothing for an empty group, so no blank block is left between the others. The sign is
 * written by hand: 15 becomes "+15", and -10 is negated and becomes "−10". Zero would be styled as
 * a loss, which is why the caller filters it out first.
 */
function Modifiers({ rows }: { readonly rows: readonly HitBreakdownRow[] }) {
  if (rows.length === 0) return null;
  return (
    <div className="modifiers">
      {rows.map(({ key, label, value }) => (
        <div key={key} data-hit-modifier={key}>
          <dt>{label}</dt>
          <dd className={value > 0 ? 'gain' : 'loss'}>{value > 0 ? `+${value}` : `−${-value}`}</dd>
        </div>
      ))}
    </div>
  );
}
