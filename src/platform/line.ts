/** The order of downloads, for slow connections: first what is on the screen, then what will be needed soon, and last the music. */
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

/** How many pictures are fetched at a time: enough to use the whole connection, few enough not to hold up other requests. */
const lanes = 4;

/** Fetches pictures that will be needed soon, whenever nothing on the screen is being loaded. */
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

/** Puts a picture into the browser's cache. A failure doesn't matter: the picture is requested again where it is shown. */
const fetchPicture = (path: string): Promise<unknown> =>
  new Promise((resolve) => {
    const image = new Image();
    image.fetchPriority = 'low';
    for (const end of ['load', 'error']) image.addEventListener(end, resolve, { once: true });
    image.src = path;
  });
