// Runs a TypeScript program of the game in Node, with the tables and everything else that the build knows.
//   node tools/run.mjs src/tools/field.ts --seed 1
import { createServer } from 'vite';

const [entry, ...args] = process.argv.slice(2);
process.argv = [process.argv[0], entry, ...args];

const server = await createServer({
  server: { middlewareMode: true, hmr: false, ws: false, watch: null },
  appType: 'custom',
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
