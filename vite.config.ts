import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  plugins: [react(), plainFontName()],
  // one page, no routes: a missing file is missing, not the page again
  appType: 'mpa',
  base: './',
  // `assets/` is the game's own, from public/
  build: {
    assetsDir: 'app',
    license: { fileName: 'licences.md' },
    target: ['chrome111', 'ios16'],
    cssTarget: ['chrome111', 'ios16'],
    chunkSizeWarningLimit: 1500,
    // a busy machine is no fault of a plugin
    rolldownOptions: { checks: { pluginTimings: false } },
    // each piece of the font when a letter of it is shown, none with the first style file
    assetsInlineLimit: (path) => (path.endsWith('.woff2') ? false : undefined),
  },
  // whole battles and months run in some tests, also on a machine that has other things to do
  test: {
    include: ['src/**/*.test.{ts,tsx}'],
    environment: 'node',
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 60_000 } },
    // the tables are read once for all files of a worker, not once for each
    isolate: false,
    setupFiles: 'src/testSetup.ts',
  },
});

/** One name for the game's letters, whether they come from here or stand on the player's device. */
function plainFontName() {
  return {
    name: 'plain-font-name',
    enforce: 'pre' as const,
    transform: (code: string, id: string) =>
      id.includes('@fontsource') && id.endsWith('.css')
        ? code.replaceAll("'Noto Serif SC Variable'", "'Noto Serif SC'")
        : undefined,
  };
}
