// npm start: installs what is missing, serves the game and prints its address. `npm start -- --host` also serves phones nearby.
import { installPackages, root } from './setup.mjs';

installPackages();

const { createServer } = await import('vite');
const server = await createServer({ root, server: { host: process.argv.includes('--host') } });
await server.listen();
server.printUrls();
