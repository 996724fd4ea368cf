/*
 * Draws a roster mark as a small square in the mark's own colours, with its picture or, failing
 * that, its short label.
 */
import { noRosterMarkId, type RosterMark } from '../data/rosterMarks';
import { rem } from './rem';

interface Props {
  readonly mark: RosterMark | undefined;
  readonly dense?: boolean;
  /**
   * Used only when dense. At scale 1 and a window 1000 pixels wide the letters get 9 pixels,
   * within the clamp if a rem is 16.
   */
  readonly compactFontScale?: number;
  /** For the picker, where "none" is a choice like any other. */
  readonly showNone?: boolean;
}

/** The player's own tag on a member. */
export function RosterMarkBadge({ mark, dense = false, compactFontScale = 1, showNone = false }: Props) {
  if (!mark || (mark.id === noRosterMarkId && !showNone)) return null;
  const { name, icon, shortLabel, color, borderColor, backgroundColor } = mark;
  const size = rem(dense ? 16 : 20);
  return (
    <span
      className="roster-mark"
      title={name}
      style={{
        width: size,
        height: size,
        fontSize: dense ? `clamp(0.5rem, ${0.9 * compactFontScale}vw, 0.62rem)` : rem(11),
        color,
        borderColor,
        backgroundColor,
      }}
    >
      {icon ? <img src={icon} alt={name} draggable={false} /> : <b>{shortLabel}</b>}
    </span>
  );
}
