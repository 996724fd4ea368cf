/*
 * Shows one difficulty as a card: its label and subtitle, then a list of its modifiers with their
 * tones as data attributes for styling.
 */
import type { DifficultyOption } from '../data/difficulty';
import './difficultyCard.css';

interface Props {
  readonly option: DifficultyOption;
  readonly isSelected?: boolean;
  /**
   * Has no effect unless the card is also selected.
   */
  readonly showSelectedBadge?: boolean;
}

/** What a difficulty changes, line by line. */
export function DifficultyCard({ option, isSelected = false, showSelectedBadge = false }: Props) {
  // Modifier labels serve as React keys, so they must differ within one option.
  return (
    <article className="difficulty-card well" data-selected={isSelected}>
      <h3>
        {option.label}
        <small>{option.subtitle}</small>
        {isSelected && showSelectedBadge && (
          <span className="mark good end">
            <i className="i i-check" />
            已选择
          </span>
        )}
      </h3>
      <dl className="tally">
        {option.modifiers.map(({ label, value, labelTone, valueTone }) => (
          <div key={label} data-label-tone={labelTone} data-value-tone={valueTone}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </article>
  );
}
