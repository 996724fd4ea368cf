/*
 * Runs in the worker: hands each request to a single handler and posts its replies back, with
 * their buffers in the transfer list.
 */
import { createWorldRasterHandler } from './rasterHandler';
import type { WorldRasterRequest } from './rasterMessages';

const scope = self as unknown as Pick<Worker, 'addEventListener' | 'postMessage'>;
const handleWorldRasterMessage = createWorldRasterHandler((message, transfer) => scope.postMessage(message, [...transfer]));

scope.addEventListener('message', ({ data }: MessageEvent<WorldRasterRequest>) => handleWorldRasterMessage(data));
