import { useEffect, useState, type ComponentType } from 'react';

export interface Later {
  readonly Screen: ComponentType;
  /** Fetches the code ahead of its first showing. */
  readonly prefetch: () => Promise<unknown>;
}

/**
 * A screen whose code is fetched when it is first shown, or earlier. One that is already there shows at once:
 * React's own lazy components hold it back for a third of a second.
 */
export function later(load: () => Promise<{ readonly default: ComponentType }>): Later {
  let Loaded: ComponentType | undefined;
  const prefetch = async () => {
    Loaded ??= (await load()).default;
  };
  function Screen() {
    const [state, setState] = useState<{ readonly error?: unknown }>();
    useEffect(() => {
      if (!Loaded)
        prefetch().then(
          () => setState({}),
          (error) => setState({ error }),
        );
    }, []);
    if (state && 'error' in state) throw state.error;
    return Loaded ? <Loaded /> : null;
  }
  return { Screen, prefetch };
}
