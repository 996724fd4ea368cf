const told = new Set<string>();

/** For work that comes back with every frame: whoever catches its faults keeps the frames coming, and the player reads of each fault once. */
export function reportOnce(error: unknown): void {
  const fault = error instanceof Error ? `${error.name}: ${error.message}` : String(error);
  if (told.has(fault)) return;
  told.add(fault);
  // as if nobody had caught it: the page's own box shows it
  reportError(error);
}
