import { defineConfig } from 'vitest/config';

/** A player's path through the production build, in a real browser. `npm run build` first, then `npx vitest --config e2e/vitest.config.ts`. */
export default defineConfig({
  test: {
    include: ['e2e/**/*.e2e.ts'],
    globalSetup: 'e2e/serveBuild.ts',
    // each browser keeps two cores busy
    maxWorkers: '50%',
    testTimeout: 300_000,
    hookTimeout: 180_000,
    expect: { poll: { timeout: 60_000 } },
  },
});
