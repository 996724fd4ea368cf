export interface Rated<T> {
  readonly choice: T;
  readonly score: number;
}

/** The highest rated, and of equals the first; null when nothing is rated above `floor`. */
export function findBest<T>(candidates: Iterable<T>, rate: (candidate: T) => number, floor = -Infinity): Rated<T> | null {
  let best: Rated<T> | null = null;
  for (const choice of candidates) {
    const score = rate(choice);
    if (score > (best?.score ?? floor)) best = { choice, score };
  }
  return best;
}
