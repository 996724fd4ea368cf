import { report } from './figures';

// npm run bench [-- words of the figures wanted]
import.meta.glob('./*.bench.ts', { eager: true });
await report(process.argv.slice(2));
