/*
 * Binds the settlements of the world map to the functions that paint them; no drawing happens
 * here.
 */
import { C } from '../kit';
import { village, walledCity } from '../map/cities';
import { drillGround, smithy, stable } from '../map/outworks';
import { family } from '../pictures';
import { block } from '../standIns';

/**
 * The size of 768 holds for the walled city alone: the village sets 512 and the three outworks
 * 384, so changing the default leaves those as they are.
 */
export const pictures = family(
  'assets/maps/world-modern-strategy-v1',
  { size: [768, 768], standIn: block(C.earth) },
  {
    'city-town-v1': { shows: 'a walled city around its hall; towns and capitals share it', paint: walledCity },
    'city-village-v1': { shows: 'thatched houses and fields behind a low wall', size: [512, 512], paint: village },
    'city-smithy-v1': { shows: '工坊: a kiln beside a shed', size: [384, 384], paint: smithy },
    'city-stable-v1': { shows: '马厩: horses in a pen', size: [384, 384], paint: stable },
    'city-training-v1': { shows: '演武场: targets, arms and a drum', size: [384, 384], paint: drillGround },
  },
);
