/** A thing that stands before a unit turns pale, and comes back when the unit has gone. */
export interface Fade {
  readonly opacity: number;
  readonly target: number;
  readonly updatedAt: number;
}

/** The fade as it stands now; none for a thing that is whole and stays so. It starts to move a frame after its target changed. */
export function stepFade(fade: Fade | undefined, target: number, now: number, durationMs: number): Fade | undefined {
  if (!fade && target === 1) return undefined;
  const { opacity, updatedAt } = fade && fade.target === target ? fade : { opacity: fade?.opacity ?? 1, updatedAt: now };
  const step = durationMs > 0 ? Math.max(0, now - updatedAt) / durationMs : 1;
  const distance = target - opacity;
  const next = Math.abs(distance) <= step ? target : opacity + Math.sign(distance) * step;
  return next === 1 && target === 1 ? undefined : { opacity: next, target, updatedAt: now };
}
