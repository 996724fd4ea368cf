import { useId, type ReactNode } from 'react';

interface Props {
  readonly title: ReactNode;
  /** A press beside the dialog, or Escape in it; absent where it must be answered. */
  readonly onDismiss?: () => void;
  /** Stand at the right end of the title row. */
  readonly actions?: ReactNode;
  readonly className?: string;
  readonly testId?: string;
  readonly children: ReactNode;
}

/** Something that lies over the whole screen until it is answered or left. */
export function Dialog({ title, onDismiss, actions, className = '', testId, children }: Props) {
  const titleId = useId();
  return (
    <div
      className="scrim"
      onClick={(event) => event.target === event.currentTarget && onDismiss?.()}
      onKeyDown={(event) => event.key === 'Escape' && onDismiss?.()}
    >
      <section
        className={`panel mounted dialog ${className}`}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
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
