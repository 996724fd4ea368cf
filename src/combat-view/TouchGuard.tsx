import type { ComponentPropsWithRef } from 'react';

/** Whether an event began on a panel that keeps it from the board. */
export const isInsideTouchGuard = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest('[data-combat-touch-guard]') !== null;

/** A panel over the board: what is pressed, dragged or scrolled on it never reaches the hexes below. */
export function TouchGuard({ name, ...props }: ComponentPropsWithRef<'div'> & { readonly name: string }) {
  return <div data-combat-touch-guard={name} {...props} />;
}
