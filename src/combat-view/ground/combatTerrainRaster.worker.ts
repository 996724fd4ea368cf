/*
 * Answers raster requests inside a worker: one handler takes every message and posts results back,
 * handing over the listed transferables instead of copying them.
 */
import type { RasterRequest } from './rasterMessages';
import { createRasterHandler } from './rasterHandler';

const scope = self as unknown as Pick<Worker, 'addEventListener' | 'postMessage'>;
const handleCombatRasterMessage = createRasterHandler((message, transfer) => scope.postMessage(message, [...transfer]));

scope.addEventListener('message', ({ data }: MessageEvent<RasterRequest>) => handleCombatRasterMessage(data));
