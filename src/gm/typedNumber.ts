import { clamp } from '../data/numbers';

/** A number that was typed: 0 for an empty text, the fallback for a text that is no number. */
export function parseNumberOr(text: string, fallback: number): number {
  const value = Number(text);
  return Number.isFinite(value) ? value : fallback;
}

export const parseWholeNumber = (text: string, fallback: number, min: number, max = Infinity): number =>
  clamp(Math.floor(parseNumberOr(text, fallback)), min, max);
