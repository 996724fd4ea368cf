// npm start: installs what is missing, serves the game and prints its address.
// Vite reads what follows `--`: `npm start -- --host` also serves phones nearby, `--port 3000` chooses the port.
import { installPackages, root } from './setup.mjs';

installPackages();

process.chdir(root);
await import('../node_modules/vite/bin/vite.js');
