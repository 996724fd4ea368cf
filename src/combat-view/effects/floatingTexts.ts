/*
 * Holds the text groups of one battle in a store and clears them on time. `show` merges new
 * requests in and sets a single timer for the earliest expiry; when it fires, expired groups go
 * and it is set again for the next. `dispose` ends that cycle.
 */
import { createStore, type StoreApi } from 'zustand/vanilla';
import type { FloatingTextRequest } from '../../combat/engine/events';
import { type FloatingTextGroup, mergeFloatingTextGroups } from './textGroups';

/** The texts that rise over one battle. */
export interface FloatingTextBoard {
  readonly groups: StoreApi<readonly FloatingTextGroup[]>;
  show(requests: readonly FloatingTextRequest[]): void;
  dispose(): void;
}

export function createFloatingTexts(now: () => number = () => performance.now()): FloatingTextBoard {
  const groups = createStore<readonly FloatingTextGroup[]>(() => []);
  let lastId = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const waitForNext = (): void => {
    clearTimeout(timer);
    // Without groups the minimum is Infinity, so no timer is set.
    const next = Math.min(...groups.getState().map(({ expiresAt }) => expiresAt));
    if (Number.isFinite(next)) timer = setTimeout(dropExpired, Math.max(0, Math.ceil(next - now())));
  };
  const dropExpired = (): void => {
    const time = now();
    groups.setState(
      groups.getState().filter(({ expiresAt }) => expiresAt > time),
      true,
    );
    waitForNext();
  };

  return {
    groups,
    show(requests) {
      if (requests.length === 0) return;
      // Ids run on across calls, so no two requests on a board share one.
      const numbered = requests.map((request) => ({ ...request, id: (lastId += 1) }));
      groups.setState(mergeFloatingTextGroups(groups.getState(), numbered, now()), true);
      waitForNext();
    },
    dispose() {
      clearTimeout(timer);
      groups.setState([], true);
    },
  };
}
