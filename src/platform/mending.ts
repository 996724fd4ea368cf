import { patiently } from './patience';

/* Loads pictures and fonts again that failed because the connection was interrupted. Browsers never do that by themselves. */

/** After so many tries the file is taken for missing. */
const mostTries = 5;

/** False when it has given up. */
async function askAgain(load: () => Promise<unknown>, isWanted: () => boolean = () => true): Promise<boolean> {
  let tries = 0;
  const countTry = (): void => {
    if (navigator.onLine) tries += 1;
    if (tries >= mostTries || !isWanted()) throw new Error('Given up');
  };
  return patiently(load, countTry).then(
    () => true,
    () => false,
  );
}

/** Loads a failed picture again, as long as its element is on the page. Returns a function that ends this. */
export function mendPictures(): () => void {
  const mending = new WeakSet<HTMLImageElement>();
  const mend = ({ target }: Event): void => {
    if (!(target instanceof HTMLImageElement) || mending.has(target)) return;
    mending.add(target);
    void askAgain(
      () => reload(target),
      () => target.isConnected,
    ).then(() => mending.delete(target));
  };
  addEventListener('error', mend, true);
  return () => removeEventListener('error', mend, true);
}

const reload = (picture: HTMLImageElement): Promise<unknown> =>
  new Promise((resolve, reject) => {
    picture.addEventListener('load', resolve, { once: true });
    picture.addEventListener('error', reject, { once: true });
    const path = picture.currentSrc || picture.src;
    // WebKit never asks again for the address that is already there
    picture.removeAttribute('src');
    picture.src = path;
  });

/** Loads failed files of the font again; it has many, each for some letters. Returns a function that ends this. */
export function mendLetters(): () => void {
  const mending = new Set<string>();
  const mend = ({ fontfaces }: FontFaceSetLoadEvent): void => {
    for (const letters of new Set(fontfaces.map(({ unicodeRange }) => withoutBlanks(unicodeRange)))) {
      if (mending.has(letters)) continue;
      mending.add(letters);
      void mendPiece(letters).then(() => mending.delete(letters));
    }
  };
  document.fonts.addEventListener('loadingerror', mend);
  return () => document.fonts.removeEventListener('loadingerror', mend);
}

const withoutBlanks = (text: string): string => text.replace(/\s/g, '').toLowerCase();

async function mendPiece(letters: string): Promise<void> {
  const isPiece = (rule: CSSRule): rule is CSSFontFaceRule =>
    rule instanceof CSSFontFaceRule && withoutBlanks(rule.style.getPropertyValue('unicode-range')) === letters;
  for (const sheet of document.styleSheets) {
    const piece = [...sheet.cssRules].find(isPiece);
    const file = /url\("?([^")]+)/.exec(piece?.style.getPropertyValue('src') ?? '')?.[1];
    if (!piece || !file) continue;
    if (!(await askAgain(() => fetchWhole(new URL(file, sheet.href ?? document.baseURI))))) return;
    // for the browser a rule that is inserted again is a new font, which it loads again
    const place = [...sheet.cssRules].findIndex(isPiece);
    sheet.deleteRule(place);
    sheet.insertRule(piece.cssText, place);
  }
}

async function fetchWhole(address: URL): Promise<void> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${answer.status} ${address.pathname}`);
  await answer.arrayBuffer();
}
