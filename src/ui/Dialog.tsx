import { useId, useRef, type ReactNode } from 'react';
import { useWindow } from './useWindow';

interface Props {
  readonly title: ReactNode;
  /** Its name for assistive technology, when the title alone says too little. */
  readonly label?: string;
  /** Called by Escape, by going back and by a press beside the dialog. Null when one of its buttons must be pressed. */
  readonly onDismiss: (() => void) | null;
  /** It fills the screen. A press at the screen's edge then doesn't close it. */
  readonly isFull?: boolean;
  /** Stand at the right end of the title row. */
  readonly actions?: ReactNode;
  readonly className?: string;
  readonly testId?: string;
  readonly children: ReactNode;
}

/** A dialog that covers the screen until it is answered or closed. */
export function Dialog({ title, label, onDismiss, isFull = false, actions, className = '', testId, children }: Props) {
  const titleId = useId();
  const scrim = useWindow<HTMLDivElement>(onDismiss);
  // a press that began before the dialog opened must not close it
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
