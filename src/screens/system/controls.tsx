/*
 * Draws the rows from which the settings pages are built. The controls keep no state: the caller
 * passes the current value and gets the wanted one through `onChange`, so a control shows a change
 * only after the caller has rendered it with the new value.
 */
import './controls.css';
import type { ReactNode } from 'react';

/* Rows of settings: the label on the left, the control on the right. */

interface GroupProps {
  readonly title: string;
  readonly note?: string;
  readonly children: ReactNode;
}

export function Group({ title, note, children }: GroupProps) {
  return (
    <section className="settings-group">
      <h3>
        {title} {note && <small>{note}</small>}
      </h3>
      {children}
    </section>
  );
}

interface SwitchProps {
  readonly label: string;
  readonly isOn: boolean;
  /** Has no effect for now, because a switch above it is off. */
  readonly isIdle?: boolean;
  /**
   * Gets the state that the switch should take, not the click event.
   */
  readonly onChange: (isOn: boolean) => void;
}

/**
 * An idle switch is only marked by `data-idle`. It still answers clicks, so the player can set it
 * in advance while the switch above it is off.
 */
export function Switch({ label, isOn, isIdle, onChange }: SwitchProps) {
  return (
    <div className="setting">
      <span>{label}</span>
      <button
        type="button"
        className="switch"
        role="switch"
        aria-checked={isOn}
        aria-label={label}
        data-idle={isIdle}
        onClick={() => onChange(!isOn)}
      />
    </div>
  );
}

interface SliderProps {
  readonly label: string;
  /** 1 is 100 %. */
  readonly value: number;
  readonly min: number;
  readonly max: number;
  /**
   * In the same unit as `value`. It is rounded to whole percents, so 0.05 becomes 5, but anything
   * below 0.005 would become 0.
   */
  readonly step: number;
  readonly disabled?: boolean;
  readonly onChange: (value: number) => void;
}

export function PercentSlider({ label, value, min, max, step, disabled, onChange }: SliderProps) {
  // Rounding removes the noise of floating point: 0.55 * 100 gives 55.00000000000001, which
  // becomes 55. On the way back, a slider moved to 60 reports 60 / 100 = 0.6.
  const percent = (share: number) => Math.round(share * 100);
  return (
    <div className="setting">
      <span>{label}</span>
      <input
        className="range"
        type="range"
        aria-label={label}
        min={percent(min)}
        max={percent(max)}
        step={percent(step)}
        value={percent(value)}
        disabled={disabled}
        onChange={(event) => onChange(event.target.valueAsNumber / 100)}
      />
      <b className="num">{percent(value)}%</b>
    </div>
  );
}

export interface Choice<T> {
  readonly value: T;
  readonly label: string;
  /** Explains the choice, when its label says too little. */
  readonly description?: string;
}

interface ChoicesProps<T> {
  readonly label: string;
  readonly choices: readonly Choice<T>[];
  readonly current: T;
  readonly note?: string;
  readonly onChange: (value: T) => void;
}

/**
 * `T` is limited to strings and numbers because each value also serves as the React key, so values
 * must be unique within a list. When `current` matches no choice, no chip is pressed and the raw
 * value stands in place of its label.
 */
export function Choices<T extends string | number>({ label, choices, current, note, onChange }: ChoicesProps<T>) {
  return (
    <div className="setting wide">
      <span>
        {label}
        <small className="label">
          当前：{choices.find(({ value }) => value === current)?.label ?? current}
          {note && ` · ${note}`}
        </small>
      </span>
      <div className="chips" role="group" aria-label={label}>
        {choices.map(({ value, label, description }) => (
          <button key={value} type="button" className="chip" aria-pressed={value === current} onClick={() => onChange(value)}>
            {label}
            {description && <small>{description}</small>}
          </button>
        ))}
      </div>
    </div>
  );
}
