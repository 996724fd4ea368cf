import type { BattleView } from '../battleView';

export interface Motion {
  readonly durationMs: number;
  /** Negative for one that began a moment ago. */
  readonly delayMs?: number;
  /** Takes its first pose before it starts and keeps its last one until it is stopped. */
  readonly holds?: boolean;
  /** Changes only the opacity, so it plays for players who want no motion, too. */
  readonly isFade?: boolean;
}

/** Moves an element, unless the player wants no motion or the browser can't do it. Returns a function that stops it. */
export function animateElement(
  view: Pick<BattleView, 'isReducedMotion'>,
  element: Element | null | undefined,
  poses: Keyframe[],
  { durationMs, delayMs = 0, holds, isFade }: Motion,
): () => void {
  if (!element?.animate || durationMs <= 0 || (!isFade && view.isReducedMotion())) return () => {};
  const animation = element.animate(poses, { duration: durationMs, delay: delayMs, fill: holds ? 'both' : 'none' });
  return () => animation.cancel();
}
