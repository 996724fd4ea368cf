import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  plugins: [react(), modernFontsOnly()],
  // one page, no routes: a missing file is missing, not the page again
  appType: 'mpa',
  base: './',
  // `assets/` is the game's own, from public/
  build: { assetsDir: 'app', target: ['chrome111', 'ios16'], cssTarget: ['chrome111', 'ios16'], chunkSizeWarningLimit: 1500 },
  worker: { format: 'es' },
  // whole battles and months run in some tests, also on a machine that has other things to do
  test: {
    include: ['src/**/*.test.{ts,tsx}'],
    environment: 'node',
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // the tables are read once for all files of a worker, not once for each
    isolate: false,
    setupFiles: 'src/testSetup.ts',
  },
});

/** The font package names each of its files twice, once in a format that only browsers older than ours read. */
function modernFontsOnly() {
  return {
    name: 'modern-fonts-only',
    enforce: 'pre' as const,
    transform: (code: string, id: string) =>
      id.includes('@fontsource') && id.endsWith('.css') ? code.replace(/, url\([^)]*\.woff\) format\('woff'\)/g, '') : undefined,
  };
}
