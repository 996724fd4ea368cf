import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  plugins: [react(), plainFontName()],
  // so that the server answers 404 for a missing file, instead of sending the page
  appType: 'mpa',
  base: './',
  // `assets/` is the game's own, from public/
  build: {
    assetsDir: 'app',
    license: { fileName: 'licences.md' },
    target: ['chrome111', 'ios16'],
    cssTarget: ['chrome111', 'ios16'],
    chunkSizeWarningLimit: 1500,
    // no warnings about slow plugins: the reason is usually a busy machine
    rolldownOptions: { checks: { pluginTimings: false } },
    // font files stay files: each is loaded only when one of its letters is shown
    assetsInlineLimit: (path) => (path.endsWith('.woff2') ? false : undefined),
  },
  // long limits, because some tests play whole battles and months, also on a busy machine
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

/** Gives the font of the package the name that it has when it is installed on a device, so that styles need only one name. */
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
