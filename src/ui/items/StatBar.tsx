/*
 * Draws a stat as a line of text above a bar. The base value and the sum of the adjustments make
 * the number shown, and that number over `maxPossible` makes the length of the bar. Lengths,
 * colours and font scale go to the stylesheet as custom properties. Whether the explanation is
 * open is the one thing the component remembers.
 */
import './items.css';
import { type CSSProperties, useId, useState } from 'react';
import { clamp, signedNumber } from '../../data/numbers';

export interface StatAdjustment {
  readonly label: string;
  readonly value: number;
}

interface Props {
  readonly label: string;
  readonly val: number;
  /** At this value the bar is full. */
  readonly maxPossible: number;
  readonly stars?: number;
  /**
   * Not yet contained in `val`; a caller that has already added them would see them counted twice.
   */
  readonly adjustments?: readonly StatAdjustment[];
  readonly description?: string;
  readonly colorBar?: string;
  readonly colorText?: string;
  readonly dense?: boolean;
  readonly compactFontScale?: number;
  readonly testId?: string;
}

/** One stat of a person: its talent as stars, its value with all temporary changes, and on request an explanation. */
export function StatBar(props: Props) {
  const { label, val, maxPossible, stars = 0, adjustments = [], description, colorBar, colorText, testId } = props;
  const { dense = false, compactFontScale = 1 } = props;
  const [isExplained, setExplained] = useState(false);
  // Ties the button to the paragraph it opens. Many bars can stand on one page, so a fixed id
  // would clash.
  const explanationId = useId();
  // Adjustments that cancel out, such as +5 and -5, give 0, and then neither the sum nor its list
  // of causes is shown.
  const adjustment = adjustments.reduce((sum, { value }) => sum + value, 0);
  const value = val + adjustment;
  // Just the bar is clamped, not the number: 60 of 50 reads 60 beside a full bar. The cast is
  // needed because `CSSProperties` doesn't know custom properties.
  const style = {
    '--v': clamp(value / maxPossible, 0, 1),
    '--bar': colorBar,
    '--number': colorText,
    '--compact': compactFontScale,
  } as CSSProperties;
  return (
    <div className="stat-bar" data-dense={dense} title={description} style={style}>
      <div className="line">
        <span className="label">{label}</span>
        {description && (
          <button
            type="button"
            className="ask"
            aria-label={`${label}属性说明`}
            title={description}
            aria-expanded={isExplained}
            aria-controls={explanationId}
            onClick={() => setExplained(!isExplained)}
          >
            ?
          </button>
        )}
        <span className="end">
          {stars > 0 && <span className="talent">{'★'.repeat(stars)}</span>}
          <b className="num" data-testid={testId}>
            {value}
          </b>
          {adjustment !== 0 && (
            <small
              className={adjustment > 0 ? 'gain' : 'loss'}
              title={adjustments.map((each) => `${each.label} ${signedNumber(each.value)}`).join(' / ')}
            >
              {signedNumber(adjustment)}
            </small>
          )}
        </span>
      </div>
      <span className="track" />
      {isExplained && (
        <p id={explanationId} className="explanation">
          {description}
        </p>
      )}
    </div>
  );
}
