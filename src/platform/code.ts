import { patiently } from './patience';

/**
 * Imports a file of code, and retries until it is there. Firefox never requests a module again that once failed to load, and WebKit not
 * always, so a retry uses another address, such as `Play.js?try=2`. Only the build knows the first one: it is read from the source of
 * `load`. This works for one last file: all that it imports must have been loaded before, and no other file may import it.
 */
export function importPatiently<Code>(load: () => Promise<Code>, onFailure: () => void): Promise<Code> {
  const [, file] = /import\(["'`](.+?)["'`]\)/.exec(String(load))!;
  const address = new URL(file!, import.meta.url);
  let tries = 0;
  const importNext = () => (tries === 0 ? load() : import(/* @vite-ignore */ `${address}?try=${tries}`));
  return patiently(importNext, (error) => {
    console.warn('Code could not be loaded', error);
    // only the first address brings the style sheet, which browsers do request again
    if (!/preload CSS/.test(String(error))) tries += 1;
    onFailure();
  });
}
