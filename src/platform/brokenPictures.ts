import { patiently } from './patience';

/** Beyond this it isn't the connection: there is no such picture. */
const mostTries = 5;

/** A picture on a page that couldn't be had is asked for again, for as long as somebody looks at its place. */
export function mendPictures(): () => void {
  const mending = new WeakSet<HTMLImageElement>();
  const mend = ({ target }: Event): void => {
    if (!(target instanceof HTMLImageElement) || mending.has(target)) return;
    mending.add(target);
    let tries = 0;
    void patiently(
      () => reload(target),
      () => {
        if (++tries >= mostTries || !target.isConnected) throw new Error('Picture given up');
      },
    )
      .catch(() => {})
      .finally(() => mending.delete(target));
  };
  addEventListener('error', mend, true);
  return () => removeEventListener('error', mend, true);
}

const reload = (picture: HTMLImageElement): Promise<unknown> =>
  new Promise((resolve, reject) => {
    picture.addEventListener('load', resolve, { once: true });
    picture.addEventListener('error', reject, { once: true });
    picture.src = picture.currentSrc || picture.src;
  });
