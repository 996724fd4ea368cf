export const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));

/** Rounded down, and at least 1: for turns, stacks and points. */
export const atLeastOne = (value: number): number => Math.max(1, Math.floor(value));

export const lerp = (a: number, b: number, t: number): number => a + (b - a) * t;

/** From 0 to 1, gently at both ends. */
export const smoothstep = (t: number): number => t * t * (3 - 2 * t);

/** A bonus with its plus sign. */
export const signedNumber = (value: number): string => (value > 0 ? `+${value}` : String(value));
