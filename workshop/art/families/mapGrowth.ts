/*
 * Lists the plants, ridges, ruins and clouds scattered over the world map, each with the function
 * that paints it. Two folders are filled from one set of defaults and merged into a single table.
 */
import { C } from '../kit';
import { cloudBank } from '../map/clouds';
import { lonePeaks, rockRidge, snowRidge } from '../map/heights';
import { ruins } from '../map/outworks';
import { broadleaves, duneWaves, flowers, lonePine, pines, reeds, shrubs, snowPines, thorns } from '../map/woods';
import { family } from '../pictures';
import { patch } from '../standIns';

const look = { size: [256, 256] as const, standIn: patch(C.moss, false) };

/**
 * The single fir and the bare peaks have paint functions of their own instead of reusing the group
 * of firs or the ridge.
 */
export const pictures = {
  ...family('assets/maps/world-modern-strategy-v1', look, {
    'world-pine-v2': { shows: 'three pines', paint: pines },
    'world-broadleaf-v3': { shows: 'three trees with round crowns', paint: broadleaves },
    'world-snow-pine-v3': { shows: 'three firs under snow', paint: snowPines },
    'world-shrub-v2': { shows: 'low bushes', paint: shrubs },
    'world-marsh-reeds-v3': { shows: 'reeds and cattails in shallow water', paint: reeds },
    'world-flowers-v2': { shows: 'wild flowers, flat on the ground', paint: flowers },
    'world-dry-scrub-v3': { shows: 'thorn bushes of the desert', paint: thorns },
    'world-sand-dunes-v3': { shows: 'waves of sand, flat on the ground', size: [384, 384], paint: duneWaves },
    'world-rock-ridge-v3': { shows: 'a chain of blue-green peaks, its feet fading', size: [768, 512], paint: rockRidge },
    'world-snow-ridge-v3': { shows: 'a chain of peaks under snow', size: [768, 512], paint: snowRidge },
    'world-ruins-v3': { shows: 'columns and a broken wall', paint: ruins },
    'world-cloud-v1': { shows: 'a bank of cloud', size: [512, 224], paint: cloudBank },
  }),
  ...family('assets/maps/environment-v1', look, {
    cold_pine: { shows: 'a fir under snow, its foot on the lower edge', paint: lonePine },
    rock_peaks: { shows: 'blue-green peaks, without ground', paint: lonePeaks },
  }),
};
