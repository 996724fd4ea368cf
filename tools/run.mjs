// Runs a TypeScript program of the game in Node, with the tables and everything else that the build knows.
//   node tools/run.mjs src/tools/field.ts --seed 1
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { createServer } from 'vite';
import { root, stop } from './setup.mjs';

const [entry, ...args] = process.argv.slice(2);
if (!entry || !existsSync(join(root, entry)))
  stop(entry ? `There is no ${entry}.` : 'node tools/run.mjs src/tools/field.ts --seed 1');
process.argv = [process.argv[0], entry, ...args];

const server = await createServer({
  server: { middlewareMode: true, hmr: false, ws: false, watch: null },
  appType: 'custom',
  // or it would replace the packages that a running `npm start` has prepared for its pages
  cacheDir: 'node_modules/.vite-tools',
  logLevel: 'error',
});
try {
  await server.ssrLoadModule(`/${entry}`);
} catch (error) {
  console.error(error);
  process.exitCode = 1;
} finally {
  await server.close();
}
