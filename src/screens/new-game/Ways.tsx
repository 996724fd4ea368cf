import type { ReactNode } from 'react';

/** The buttons that lead to the step before and to the next one. */
export const Ways = ({ children }: { readonly children: ReactNode }) => <nav className="ways">{children}</nav>;

interface WayProps {
  readonly isOn?: boolean;
  readonly testId?: string;
  readonly disabled?: boolean;
  readonly onClick: () => void;
  readonly children: ReactNode;
}

export const Way = ({ isOn = false, testId, children, ...button }: WayProps) => (
  <button type="button" className={isOn ? 'btn main end' : 'btn quiet'} data-testid={testId} {...button}>
    {children}
  </button>
);
