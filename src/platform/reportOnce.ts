const told = new Set<string>();

/** For errors of work that runs in every frame. The caller catches them and goes on; the player is shown each of them only once. */
export function reportOnce(error: unknown): void {
  const fault = error instanceof Error ? `${error.name}: ${error.message}` : String(error);
  if (told.has(fault)) return;
  told.add(fault);
  // handled like an uncaught error: the script in index.html shows it
  reportError(error);
}
