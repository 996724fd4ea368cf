/** A thing in front of a unit turns half transparent, and opaque again when the unit has gone. */
export interface Fade {
  readonly opacity: number;
  readonly target: number;
  readonly updatedAt: number;
}

/** The fade at this moment; undefined for a thing that is opaque and stays so. It starts to move a frame after its target changed. */
export function stepFade(fade: Fade | undefined, target: number, now: number, durationMs: number): Fade | undefined {
  if (!fade && target === 1) return undefined;
  const { opacity, updatedAt } = fade && fade.target === target ? fade : { opacity: fade?.opacity ?? 1, updatedAt: now };
  const step = durationMs > 0 ? Math.max(0, now - updatedAt) / durationMs : 1;
  const distance = target - opacity;
  const next = Math.abs(distance) <= step ? target : opacity + Math.sign(distance) * step;
  return next === 1 && target === 1 ? undefined : { opacity: next, target, updatedAt: now };
}
