import { clamp } from '../data/numbers';

/** What somebody typed: nothing is 0, and what is no number is the fallback. */
export function parseNumberOr(text: string, fallback: number): number {
  const value = Number(text);
  return Number.isFinite(value) ? value : fallback;
}

export const parseWholeNumber = (text: string, fallback: number, min: number, max = Infinity): number =>
  clamp(Math.floor(parseNumberOr(text, fallback)), min, max);
