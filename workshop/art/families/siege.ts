import { C } from '../kit';
import { gatehouse } from '../land/gatehouse';
import { family } from '../pictures';
import { block } from '../standIns';

const object = { size: [256, 256], standIn: block(C.wood, '械') } as const;
const wall = { size: [512, 512], standIn: block('#9c8663', '墙') } as const;
const gate = { size: [720, 840], standIn: block(C.lacquer, '门', 0.9) } as const;

export const pictures = {
  ...family(
    'assets/maps/combat-siege-objects-v1',
    { ...wall, size: [256, 256] },
    {
      CITY_WALL: 'piece of city wall',
      CITY_WALL_SPAN_V2: 'span of city wall (old layout)',
      SIEGE_BORDER_STAIRS_V4: 'stairs up to the wall walk',
      SIEGE_WALL_BATTLEMENT_V1: 'a row of merlons, bottom-aligned',
      SIEGE_GARRISON_PLATFORM_V2: 'wooden platform of the garrison',
    },
  ),
  ...family('assets/maps/combat-siege-objects-v1', object, {
    SIEGE_GARRISON_SPEAR_RACK_V2: 'spear rack',
    SIEGE_GARRISON_FLAG_V2: 'flag',
    SIEGE_GARRISON_FLAG_SPEARS_V2: 'flag with spears',
    SIEGE_GARRISON_OBSTACLE_V2: 'obstacle',
    SIEGE_WAR_DRUM_SE: 'war drum on its stand',
    SIEGE_BRAZIER_STATIC: 'brazier, no flames moving',
    SIEGE_SPEAR_RACK_NE: 'spear rack along the upper right edge',
    SIEGE_SPEAR_RACK_NW: 'spear rack along the upper left edge',
    SIEGE_SHIELD_RACK_NE: 'shield rack',
    SIEGE_SHIELD_SPEAR_LINE_NE: 'shields and spears in a row',
    SIEGE_SHIELD_SPEAR_LINE_NW: 'the same, other direction',
    SIEGE_CHEVAL_DE_FRISE_NE: 'cheval de frise',
    SIEGE_CHEVAL_DE_FRISE_NW: 'the same, other direction',
    SIEGE_MILITARY_BANNER_STATIC: 'military banner',
    SIEGE_WHEELED_WEAPON_RACK_NE: 'weapon rack on wheels',
    SIEGE_WHEELED_WEAPON_RACK_NW: 'the same, other direction',
    SIEGE_MILITARY_BANNER_LOOP: { shows: 'banner waving: 2 x 2 frames, left to right, then down, 180 ms', size: [512, 512] },
    SIEGE_UNUSED: 'one picture for all objects that no map places',
  }),
  ...family('assets/maps/siege-city-interior-v1/military-defense', object, {
    siege_fire_brazier_loop_2x2: { shows: 'burning brazier: 2 x 2 frames, 140 ms; foot at 50 %, 96.9 %', size: [512, 512] },
  }),
  ...family('assets/maps/combat-siege-border-v9', gate, {
    city_gate_closed_left_no_hinge_v9: {
      shows: 'city gate, attackers at its left; the wall runs from top to bottom; ground centre of the passage at 67 %, 79 %',
      paint: (page) => gatehouse(page.measure([0, 0], [0, 0], page.h / 420)),
    },
    city_gate_breached_left_no_hinge_v9: {
      shows: 'the same gate broken open, same frame',
      paint: (page) => gatehouse(page.measure([0, 0], [0, 0], page.h / 420), true),
    },
  }),
  ...family(
    'assets/maps/combat-siege-v3',
    { ...gate, size: [512, 512] },
    {
      city_gate_closed_v3: 'older gate, closed',
      city_gate_breached_v3: 'older gate, broken open',
    },
  ),
  ...family('assets/maps/combat-siege-v1', { ...object, size: [512, 424] }, { siege_ram: 'covered ram, pointing right' }),
  ...family('assets/maps/siege-city-boundary-v1', wall, {
    siege_wall_straight_nw_se: 'straight wall',
    siege_wall_straight_ne_sw: 'straight wall, other direction',
    siege_wall_corner_inner_s: 'inner corner',
    siege_wall_corner_outer_s: 'outer corner',
    siege_wall_endcap_se: 'end of a wall',
    siege_wall_endcap_sw: 'end of a wall, other side',
    siege_wall_battlement_nw_se: 'battlements',
    siege_wall_battlement_ne_sw: 'battlements, other direction',
    siege_wall_footing_joint: 'joint between footings',
    siege_wall_horizontal_v4: { shows: 'long horizontal wall', size: [1536, 224] },
    siege_wall_diagonal_se_v4: { shows: 'diagonal wall: the one that the standard map shows', size: [1024, 512] },
  }),
};
