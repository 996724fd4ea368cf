import { palisade, ruinedWall } from '../land/fieldWorks';
import { boulderPair, fallenStones, layeredSlabs, snowyBoulder, snowyCrags, splitBoulder, standingStone } from '../land/rocks';
import { bentElm, cypress, pagodaTree, redPine, snowyFir, willow } from '../land/trees';
import { C } from '../kit';
import { family } from '../pictures';
import { block } from '../standIns';

/**
 * Without `as const` TypeScript would widen this to number[] and forget that it holds exactly two
 * values.
 */
const size = [256, 256] as const;
/**
 * Shared by the plain and the snowy boulders, so a change here reaches both asset folders.
 */
const boulder = { size, standIn: block(C.ash, '石', 0.7) };
const tree = { size, standIn: block(C.pine, '木', 0.9) };

/** What stands on open ground; a hex is as wide as the picture at scale 1. */
export const pictures = {
  ...family('assets/maps/combat-layered-hex-v4/objects_256', boulder, {
    BOULDER: { shows: 'a great boulder and a smaller one', paint: boulderPair },
    BOULDER_01: { shows: 'tall stone', paint: standingStone },
    BOULDER_02: { shows: 'flat slabs on each other', paint: layeredSlabs },
    BOULDER_03: { shows: 'boulder split by frost', paint: splitBoulder },
    BOULDER_04: { shows: 'three stones fallen together', paint: fallenStones },
  }),
  ...family('assets/maps/combat-layered-hex-v4/objects_256', tree, {
    LARGE_TREE: { shows: 'old pagoda tree with a broad crown', paint: pagodaTree },
    LARGE_TREE_01: { shows: 'crooked red pine', paint: redPine },
    LARGE_TREE_02: { shows: 'tall old cypress', paint: cypress },
    LARGE_TREE_03: { shows: 'elm bent by the wind', paint: bentElm },
    LARGE_TREE_04: { shows: 'weeping willow', paint: willow },
    COLD_TREE: { shows: 'fir under snow', paint: snowyFir },
  }),
  ...family(
    'assets/maps/combat-layered-hex-v4/objects_256',
    { size, standIn: block(C.ash, '墟', 0.5) },
    {
      RUINS_WALL: { shows: 'broken wall of rammed earth, foot at 75 %', paint: ruinedWall },
      FENCE: { shows: 'palisade over the full width, so that neighbours join; foot at 75 %', paint: palisade },
    },
  ),
  ...family('assets/maps/combat-snow-layered-v1/objects_256', boulder, {
    SNOW_BOULDER_01: { shows: 'boulder under snow', paint: snowyBoulder },
    SNOW_BOULDER_02: { shows: 'pointed stones in snow', paint: snowyCrags },
  }),
};
