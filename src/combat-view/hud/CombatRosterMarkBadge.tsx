import type { RosterMark } from '../../data/rosterMarks';

const sizes = { xs: '0.75rem', sm: '1rem', md: '1.25rem' } as const;

interface Props {
  readonly mark: RosterMark | undefined;
  readonly size?: keyof typeof sizes;
  readonly className?: string;
}

/** The player's own tag on a member, small enough to stand beside a name in battle. */
export function CombatRosterMarkBadge({ mark, size = 'sm', className = '' }: Props) {
  if (!mark) return null;
  const { name, icon, shortLabel, color, borderColor, backgroundColor } = mark;
  return (
    <span
      className={`roster-mark ${className}`}
      title={name}
      style={{ width: sizes[size], height: sizes[size], fontSize: '0.6rem', color, borderColor, backgroundColor }}
    >
      {icon ? <img src={icon} alt={name} draggable={false} style={{ pointerEvents: 'none' }} /> : <b>{shortLabel}</b>}
    </span>
  );
}
