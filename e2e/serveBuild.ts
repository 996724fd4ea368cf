import { preview } from 'vite';
import type { TestProject } from 'vitest/node';
import { findChromium, noChromium } from '../tools/chromium.mjs';

declare module 'vitest' {
  interface ProvidedContext {
    address: string;
    chromium: string;
  }
}

/** The game must work in any folder of its host, also in one whose name has to be encoded. */
const base = '/games/烽烟/';

/** Serves the build (`dist/`, or the one that BUILD_FOLDER names) on a free port for as long as the tests run. */
export default async function serveBuild(project: TestProject) {
  const chromium = await findChromium();
  if (!chromium) throw new Error(noChromium);
  project.provide('chromium', chromium);
  const server = await preview({
    base,
    build: { outDir: process.env.BUILD_FOLDER ?? 'dist' },
    logLevel: 'error',
    preview: { port: 0, host: '127.0.0.1' },
  });
  project.provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
