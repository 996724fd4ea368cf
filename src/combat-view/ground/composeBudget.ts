/**
 * How long a frame may compose ground. One piece is always allowed, so that it gets done however short the time is. When something is put
 * off, the board asks for another frame.
 */
export class ComposeBudget {
  #limitMs = Infinity;
  #spentMs = 0;
  isDeferring = false;

  begin(limitMs: number): void {
    this.#limitMs = limitMs;
    this.#spentMs = 0;
    this.isDeferring = false;
  }

  /** Undefined when the work has to wait. */
  spend<T>(work: () => T): T | undefined {
    if (this.#spentMs >= this.#limitMs) {
      this.isDeferring = true;
      return undefined;
    }
    const startedAt = performance.now();
    try {
      return work();
    } finally {
      this.#spentMs += performance.now() - startedAt;
    }
  }
}
