/** A ref for what has just appeared: the page scrolls only if a part of it can't be seen. */
export const bringIntoView = (element: HTMLElement | null): void => element?.scrollIntoView({ block: 'nearest' });
