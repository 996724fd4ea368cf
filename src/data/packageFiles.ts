/**
 * Pictures, sounds and films are named from the root of the package: `/assets/…`. The package may lie in any folder of its host;
 * a build finds it one folder above its own code.
 */
const root = import.meta.env.PROD ? new URL(/* @vite-ignore */ '..', import.meta.url).pathname.slice(0, -1) : '';

export const packageFile = (path: string): string => root + path;

export const isPackageFile = (text: string): boolean => text.startsWith(packageFile('/assets/'));

/** The same for every path that a table names. */
export const withPackageFiles = (table: string): string =>
  root
    ? table.replace(/(^|[|,])(\/(?:assets|images|videos|audio)\/)/gm, (_, before: string, path: string) => before + root + path)
    : table;
