import { indexById, readTable, text, type RecordOf } from './table/schema';

const rosterMarkSchema = {
  id: text(),
  name: text(),
  /** One character, for a mark without a picture. */
  shortLabel: text(),
  icon: text(),
  color: text('#cbd5e1'),
  borderColor: text('rgba(148, 163, 184, 0.45)'),
  backgroundColor: text('rgba(15, 23, 42, 0.45)'),
};

/** A coloured tag that the player pins on a member to tell him apart. */
export type RosterMark = RecordOf<typeof rosterMarkSchema>;

export const rosterMarks: readonly RosterMark[] = readTable('roster_marks', rosterMarkSchema, ['id', 'shortLabel']);
export const rosterMarksById = indexById(rosterMarks);

/** Listed so that the player can choose to have no mark. */
export const noRosterMarkId = 'none';

interface Marked {
  readonly rosterMarkId?: string | null;
}

export const getRosterMark = ({ rosterMarkId }: Marked): RosterMark | undefined =>
  rosterMarksById.get(rosterMarkId ?? noRosterMarkId) ?? rosterMarks[0];

export function getShownRosterMark(member: Marked): RosterMark | undefined {
  const mark = getRosterMark(member);
  return mark?.id === noRosterMarkId ? undefined : mark;
}
