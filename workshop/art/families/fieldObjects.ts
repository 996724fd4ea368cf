import { C } from '../kit';
import { family } from '../pictures';
import { block } from '../standIns';

const size = [256, 256] as const;
const boulder = { size, standIn: block(C.ash, '石', 0.7) };
const tree = { size, standIn: block(C.pine, '木', 0.9) };

/** What stands on open ground; a hex is as wide as the picture at scale 1. */
export const pictures = {
  ...family('assets/maps/combat-layered-hex-v4/objects_256', boulder, {
    BOULDER: 'boulder, anchor at its middle',
    BOULDER_01: 'another boulder',
    BOULDER_02: 'another boulder',
    BOULDER_03: 'another boulder',
    BOULDER_04: 'another boulder',
  }),
  ...family('assets/maps/combat-layered-hex-v4/objects_256', tree, {
    LARGE_TREE: 'large tree, trunk foot at 50 %, 92 %',
    LARGE_TREE_01: 'another tree',
    LARGE_TREE_02: 'another tree',
    LARGE_TREE_03: 'another tree',
    LARGE_TREE_04: 'another tree',
    COLD_TREE: 'snowy conifer, trunk foot at 50 %, 92 %',
  }),
  ...family(
    'assets/maps/combat-layered-hex-v4/objects_256',
    { size, standIn: block(C.ash, '墟', 0.5) },
    {
      RUINS_WALL: 'broken wall, foot at 75 %',
      FENCE: 'fence over the full width, so that neighbours join; foot at 75 %',
    },
  ),
  ...family('assets/maps/combat-snow-layered-v1/objects_256', boulder, {
    SNOW_BOULDER_01: 'boulder under snow, foot at 82 %',
    SNOW_BOULDER_02: 'another',
  }),
};
