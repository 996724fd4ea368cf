import { choice, number, readTable, text, type Field, type RecordOf } from '../data/table/schema';
import type { CombatState } from '../combat/types';
import type { WorldEntity } from '../world/types';
import type { Game } from './gameStore';
import type { TutorialEvent } from './tutorialEvents';

/* The steps of the tutorial, and the action that completes each of them. */

const phrases: Field<readonly string[]> = {
  read: (cell = '') =>
    cell
      .split(';')
      .map((phrase) => phrase.trim())
      .filter(Boolean),
};

const stepSchema = {
  id: text(),
  order: number(),
  completeOn: text() as Field<TutorialEvent>,
  goal: text(),
  hint: text(),
  /** Used with a mouse, where `goal` and `hint` speak of two fingers. */
  mouseGoal: text(),
  mouseHint: text(),
  /** Shown instead of the hint while something else has to be done first. */
  firstHint: text(),
  guideSide: choice(['LEFT', 'RIGHT'], 'RIGHT'),
  keyHighlights: phrases,
  dangerHighlights: phrases,
  /** The buttons to point at, by their texts. */
  pointsAt: phrases,
};
export type TutorialStep = RecordOf<typeof stepSchema>;

export const tutorialSteps: readonly TutorialStep[] = readTable('tutorial_steps', stepSchema, [
  'id',
  'goal',
  'hint',
  'completeOn',
]).sort((a, b) => a.order - b.order);

export interface TutorialProgress {
  /** Index in the list of steps. Its length when the tutorial is over. */
  readonly place: number;
  /** The world before the tutorial's battle, and its enemy. */
  readonly checkpoint: {
    readonly world: Pick<Game, 'party' | 'tiles' | 'camps' | 'entities'>;
    readonly entity: WorldEntity;
  } | null;
  /** The current state of the battle, while one is fought. */
  readonly battle: CombatState | null;
}

export const isTutorialOver = ({ tutorial }: Pick<Game, 'tutorial'>): boolean =>
  tutorial !== null && tutorial.place >= tutorialSteps.length;

export interface HintPart {
  readonly text: string;
  readonly tone: 'DEFAULT' | 'KEY' | 'DANGER';
}

/** Splits a hint into plain and highlighted parts. Where phrases overlap the first one counts, then danger, then the longer one. */
export function splitGuideHighlights(step: Pick<TutorialStep, 'hint' | 'keyHighlights' | 'dangerHighlights'>): HintPart[] {
  const marked = [
    ...step.dangerHighlights.map((phrase): HintPart => ({ text: phrase, tone: 'DANGER' })),
    ...step.keyHighlights.map((phrase): HintPart => ({ text: phrase, tone: 'KEY' })),
  ];
  const parts: HintPart[] = [];
  for (let rest = step.hint; rest !== '';) {
    const next = marked
      .filter(({ text: phrase }) => rest.includes(phrase))
      .sort(
        (a, b) =>
          rest.indexOf(a.text) - rest.indexOf(b.text) ||
          Number(b.tone === 'DANGER') - Number(a.tone === 'DANGER') ||
          b.text.length - a.text.length,
      )[0];
    const start = next ? rest.indexOf(next.text) : rest.length;
    if (start > 0) parts.push({ text: rest.slice(0, start), tone: 'DEFAULT' });
    if (next) parts.push(next);
    rest = rest.slice(start + (next?.text.length ?? 0));
  }
  return parts;
}
