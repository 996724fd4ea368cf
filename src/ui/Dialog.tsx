import { useId, useRef, type ReactNode } from 'react';
import { useWindow } from './useWindow';

interface Props {
  readonly title: ReactNode;
  /** Its name for assistive technology, where the title alone says too little. */
  readonly label?: string;
  /** The harmless answer: to Escape, the way back and a press beside the dialog. Null where one of its keys must be pressed. */
  readonly onDismiss: (() => void) | null;
  /** Fills the screen: a press on its very edge isn't meant to leave it. */
  readonly isFull?: boolean;
  /** Stand at the right end of the title row. */
  readonly actions?: ReactNode;
  readonly className?: string;
  readonly testId?: string;
  readonly children: ReactNode;
}

/** Something that lies over the whole screen until it is answered or left. */
export function Dialog({ title, label, onDismiss, isFull = false, actions, className = '', testId, children }: Props) {
  const titleId = useId();
  const scrim = useWindow<HTMLDivElement>(onDismiss);
  // a finger that was down before the dialog came doesn't answer it
  const isPressedBeside = useRef(false);
  return (
    <div
      className="scrim"
      onPointerDown={({ target, currentTarget }) => (isPressedBeside.current = !isFull && target === currentTarget)}
      onClick={({ target, currentTarget }) => isPressedBeside.current && target === currentTarget && onDismiss?.()}
      ref={scrim}
    >
      <section
        className={`panel mounted dialog ${isFull ? 'full' : ''} ${className}`}
        role="dialog"
        aria-modal="true"
        aria-label={label}
        aria-labelledby={label ? undefined : titleId}
        data-testid={testId}
      >
        <header className="head">
          <h2 id={titleId}>{title}</h2>
          {actions && <span className="end">{actions}</span>}
        </header>
        {children}
      </section>
    </div>
  );
}
