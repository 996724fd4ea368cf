import { loadFirst } from '../platform/line';
import { patiently } from '../platform/patience';

/**
 * The battle's pictures by path: loaded ahead by the loader, or at the first request. A picture that can't be loaded is left out, so code
 * that draws it needs something simpler to show.
 */
export class Pictures {
  readonly #loaded = new Map<string, HTMLImageElement>();
  readonly #asked = new Set<string>();
  /** Grows with every picture that arrives late: what was drawn without it is out of date. */
  version = 0;
  onLoad: () => void = () => {};

  /** Adds the pictures that the loader has fetched. */
  add(loaded: ReadonlyMap<string, HTMLImageElement>): void {
    for (const [path, image] of loaded) this.#loaded.set(path, image);
  }

  /** The picture if it is there; asking for one that isn't fetches it, and the board is drawn again when it comes. */
  get(path: string | undefined): HTMLImageElement | undefined {
    if (!path) return undefined;
    const image = this.#loaded.get(path);
    if (!image && !this.#asked.has(path)) void this.#fetch(path);
    return image;
  }

  async #fetch(path: string): Promise<void> {
    this.#asked.add(path);
    try {
      const image = await loadImage(path);
      this.#loaded.set(path, image);
      this.version += 1;
      this.onLoad();
    } catch (error) {
      console.warn('[Combat] Picture left out', error);
    }
  }
}

/** A decoded picture with a size, or a failure that names the path. */
export async function loadImage(path: string, signal?: AbortSignal): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = path;
  try {
    return await loadFirst(waitForCombatImage(image, signal));
  } catch (error) {
    // browsers would give the same hanging download to the next image with this path; and without any path Chromium would keep this one,
    // and all that waits for it, for ever
    image.src = 'data:,';
    throw error;
  }
}

/** Waits while the connection is gone. Fails when the host answers, but the picture can't be loaded. */
export async function waitForCombatImage(image: HTMLImageElement, signal?: AbortSignal): Promise<HTMLImageElement> {
  signal?.throwIfAborted();
  const isAborted = new Promise<never>((_, reject) =>
    signal?.addEventListener('abort', () => reject(signal.reason), { once: true }),
  );
  const path = image.getAttribute('src') ?? '';
  for (let hasFailed = false; ; hasFailed = true) {
    await Promise.race([image.decode().catch(() => undefined), isAborted]);
    if (image.naturalWidth > 0 && image.naturalHeight > 0) return image;
    const wasGone = await Promise.race([waitForHost(signal), isAborted]);
    if (hasFailed && !wasGone) throw new Error(`Combat image unavailable: ${path}`);
    // WebKit never asks again for the address that is already there
    image.removeAttribute('src');
    image.src = path;
  }
}

/**
 * Waits until the host answers; true when it didn't do so at once. It asks for the page itself, since a filter may block a single picture
 * for ever.
 */
async function waitForHost(signal?: AbortSignal): Promise<boolean> {
  let wasGone = false;
  const ask = () => fetch('./', { method: 'HEAD', cache: 'no-store', signal });
  await patiently(ask, () => {
    signal?.throwIfAborted();
    wasGone = true;
  });
  return wasGone;
}
