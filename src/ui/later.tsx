import { useEffect, useReducer, useState, type ComponentType } from 'react';
import { patiently } from '../platform/patience';

export interface Later {
  readonly Screen: ComponentType;
  /** Fetches the code ahead of its first showing. */
  readonly prefetch: () => Promise<unknown>;
}

/**
 * A screen whose code is fetched when it is first shown, or earlier. One that is already there shows at once:
 * React's own lazy components hold it back for a third of a second.
 * While the code can't be had, `Missing` is shown and it is asked for again; without one the failure is thrown.
 */
export function later(
  load: () => Promise<{ readonly default: ComponentType }>,
  Missing?: ComponentType<{ readonly onRetry: () => void }>,
): Later {
  let Loaded: ComponentType | undefined;
  const prefetch = async () => {
    Loaded ??= (await load()).default;
  };
  function Screen() {
    const [failure, setFailure] = useState<{ readonly error: unknown }>();
    const [, show] = useReducer((times: number) => times + 1, 0);
    const fail = (error: unknown): void => setFailure({ error });
    useEffect(() => {
      if (!Loaded) (Missing ? patiently(prefetch, fail) : prefetch()).then(show, fail);
    }, []);
    if (Loaded) return <Loaded />;
    if (failure && !Missing) throw failure.error;
    return failure && Missing ? <Missing onRetry={() => void prefetch().then(show, fail)} /> : null;
  }
  return { Screen, prefetch };
}
