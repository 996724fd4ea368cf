import { paintFile, strays } from './files';
import { loadPictures } from './pictures';

/** What a painter reports: ready for work, or done with a picture. */
export interface Painted {
  path?: string;
  ms?: number;
}
const report = (painted: Painted) => process.send?.(painted);

/** Paints the pictures whose paths it is handed, one after another. */
const known = await loadPictures();
const pictures = { ...known, ...strays(known) };
process.on('message', (path: string) => {
  const begun = performance.now();
  paintFile(path, pictures[path]);
  report({ path, ms: Math.round(performance.now() - begun) });
});
report({});
