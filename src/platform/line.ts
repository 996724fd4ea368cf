/** For some the line is narrow: first comes what the player looks at, then what he will see next, and last what he hears. */
const inSight = new Set<Promise<unknown>>();
const ahead = new Set<Promise<unknown>>();

export const loadFirst = <T>(load: Promise<T>): Promise<T> => enter(inSight, load);

function enter<T>(queue: Set<Promise<unknown>>, load: Promise<T>): Promise<T> {
  const settled: Promise<unknown> = load.then(
    () => queue.delete(settled),
    () => queue.delete(settled),
  );
  queue.add(settled);
  return load;
}

async function haveEnded(...queues: readonly Set<Promise<unknown>>[]): Promise<void> {
  while (queues.some(({ size }) => size > 0)) await Promise.all(queues.flatMap((queue) => [...queue]));
}

export const lineIsFree = (): Promise<void> => haveEnded(inSight, ahead);

/** Enough for the answers not to wait for the questions, and few enough for whatever else is asked for. */
const lanes = 4;

/** Fetches pictures that will be asked for soon, whenever nobody waits for others. */
export async function fetchAhead(paths: readonly string[]): Promise<void> {
  const left = paths.values();
  const fetchInTurn = async (): Promise<void> => {
    for (const path of left) {
      await haveEnded(inSight);
      await fetchPicture(path);
    }
  };
  await enter(ahead, Promise.all(Array.from({ length: lanes }, fetchInTurn)));
}

/** Into the browser's store. Whoever then needs it deals with a failure. */
const fetchPicture = (path: string): Promise<unknown> =>
  new Promise((resolve) => {
    const image = new Image();
    image.fetchPriority = 'low';
    for (const end of ['load', 'error']) image.addEventListener(end, resolve, { once: true });
    image.src = path;
  });
