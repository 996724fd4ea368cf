/*
 * Lists the pictures for siege maps: walls, gates, garrison gear and buildings. The drawing itself
 * is done by painters from the land modules; here each one is tied to an id, a description, a size
 * and sometimes a standing point. Each family starts from shared settings, and an entry gives its
 * own size where it differs. One painter often serves several ids, either unchanged, wrapped in
 * mirrored for the opposite direction, or called with different points or a different state.
 */
import {
  barricade,
  brazier,
  burningBrazier,
  chevalDeFrise,
  flagAndSpears,
  guardFlag,
  mirrored,
  musterStage,
  shieldRack,
  shieldWall,
  standingBanner,
  warDrum,
  wavingBanner,
  weaponCart,
  weaponRack,
} from '../land/garrison';
import { gatehouse } from '../land/gatehouse';
import {
  battlement,
  cityWall,
  coveredRam,
  crownPiece,
  footing,
  longWall,
  storehouse,
  wallPiece,
  wallStairs,
} from '../land/ramparts';
import { C, type Painting } from '../kit';
import { family } from '../pictures';
import { block } from '../standIns';

/**
 * Shared settings for loose objects, 256 by 256 unless an entry says otherwise. The two animated
 * entries give 512 by 512 because they hold 2 x 2 frames, which leaves 256 by 256 for each frame,
 * the size of a still object. Changing the size here without changing those sheets would break
 * that match.
 */
const object = { size: [256, 256], standIn: block(C.wood, '械') } as const;
const wall = { size: [512, 512], standIn: block('#9c8663', '墙') } as const;
/**
 * Exactly twice the board's 360 by 420, so gatePainter scales by 840 / 420 = 2 and puts board x
 * 180 at page x 360, the middle. The older gates replace the size with 512 by 512: the scale
 * becomes 512 / 420, about 1.22, and the gate is some 439 wide, which leaves about 37 free on
 * either side. Height alone sets the scale, so a page narrower than 6 : 7 would cut off the sides.
 */
const gate = { size: [720, 840], standIn: block(C.lacquer, '门', 0.9) } as const;

/** The gate is painted in the measures of the board, where it is 360 by 420. */
const gatePainter =
  (isBreached: boolean) =>
  (page: Painting): void =>
    gatehouse(page.measure([180, 0], [page.w / 2, 0], page.h / 420), isBreached);

/**
 * Anchors are fractions of the picture, and both banner entries use [0.3, 0.92], so they should
 * change together. Painters are shared, so an edit to weaponRack shows in the garrison rack and in
 * both directions of the plain one. Wall points must fit the size of their entry: wallPiece uses
 * the full 512, up to 490, while the points for longWall stay within half the size, 760 of 768
 * across for the horizontal wall and 250 of 256 down for the diagonal one.
 */
export const pictures = {
  ...family(
    'assets/maps/combat-siege-objects-v1',
    { ...wall, size: [256, 256] },
    {
      CITY_WALL: { shows: 'piece of city wall', paint: cityWall },
      CITY_WALL_SPAN_V2: { shows: 'span of city wall (old layout)', paint: cityWall },
      SIEGE_BORDER_STAIRS_V4: {
        shows: 'stairs along the wall at their left',
        size: [180, 300],
        paint: wallStairs,
        stands: { scale: 1.179, anchor: [0.422, 0.327] },
      },
      SIEGE_WALL_BATTLEMENT_V1: { shows: 'a row of merlons, bottom-aligned', size: [256, 128], paint: battlement },
      SIEGE_GARRISON_PLATFORM_V2: {
        shows: 'wooden stage of the garrison, six hexes',
        size: [640, 336],
        paint: musterStage,
        stands: { scale: 1.658, anchor: [0.285, 0.54] },
      },
    },
  ),
  ...family('assets/maps/combat-siege-objects-v1', object, {
    SIEGE_GARRISON_SPEAR_RACK_V2: { shows: 'spear rack', paint: weaponRack, stands: { anchor: [0.5, 0.48] } },
    SIEGE_GARRISON_FLAG_V2: { shows: 'flag; its foot at 30 %, 93 %', paint: guardFlag, stands: { anchor: [0.51, 0.485] } },
    SIEGE_GARRISON_FLAG_SPEARS_V2: {
      shows: 'flag with spears; their foot at 36 %, 93 %',
      paint: flagAndSpears,
      stands: { anchor: [0.515, 0.48] },
    },
    SIEGE_GARRISON_OBSTACLE_V2: { shows: 'stakes and sandbags', paint: barricade, stands: { anchor: [0.49, 0.6] } },
    SIEGE_WAR_DRUM_SE: { shows: 'war drum on its stand', paint: warDrum },
    SIEGE_BRAZIER_STATIC: { shows: 'brazier, no flames moving', paint: brazier },
    SIEGE_SPEAR_RACK_NE: { shows: 'spear rack towards the upper right', paint: weaponRack },
    SIEGE_SPEAR_RACK_NW: { shows: 'the same, other direction', paint: mirrored(weaponRack) },
    SIEGE_SHIELD_RACK_NE: { shows: 'shield rack', paint: shieldRack },
    SIEGE_SHIELD_SPEAR_LINE_NE: { shows: 'shields and spears in a row', paint: shieldWall },
    SIEGE_SHIELD_SPEAR_LINE_NW: { shows: 'the same, other direction', paint: mirrored(shieldWall) },
    SIEGE_CHEVAL_DE_FRISE_NE: { shows: 'cheval de frise', paint: chevalDeFrise },
    SIEGE_CHEVAL_DE_FRISE_NW: { shows: 'the same, other direction', paint: mirrored(chevalDeFrise) },
    SIEGE_MILITARY_BANNER_STATIC: { shows: 'military banner', paint: standingBanner, stands: { anchor: [0.3, 0.92] } },
    SIEGE_WHEELED_WEAPON_RACK_NE: { shows: 'weapon rack on wheels', paint: weaponCart },
    SIEGE_WHEELED_WEAPON_RACK_NW: { shows: 'the same, other direction', paint: mirrored(weaponCart) },
    SIEGE_MILITARY_BANNER_LOOP: {
      shows: 'banner waving: 2 x 2 frames, left to right, then down, 180 ms',
      size: [512, 512],
      paint: wavingBanner,
      stands: { anchor: [0.3, 0.92] },
    },
    SIEGE_UNUSED: { shows: 'one picture for all objects that no map places', paint: barricade },
  }),
  ...family('assets/maps/siege-city-interior-v1/military-defense', object, {
    siege_fire_brazier_loop_2x2: {
      shows: 'burning brazier: 2 x 2 frames, 140 ms; foot at 50 %, 96.9 %',
      size: [512, 512],
      paint: burningBrazier,
    },
  }),
  ...family('assets/maps/combat-siege-border-v9', gate, {
    city_gate_closed_left_no_hinge_v9: {
      shows: 'city gate, attackers at its left; the wall runs from top to bottom; ground centre of the passage at 67 %, 79 %',
      paint: gatePainter(false),
    },
    city_gate_breached_left_no_hinge_v9: { shows: 'the same gate broken open, same frame', paint: gatePainter(true) },
  }),
  ...family(
    'assets/maps/combat-siege-v3',
    { ...gate, size: [512, 512] },
    {
      city_gate_closed_v3: { shows: 'older gate, closed', paint: gatePainter(false) },
      city_gate_breached_v3: { shows: 'older gate, broken open', paint: gatePainter(true) },
    },
  ),
  ...family(
    'assets/maps/combat-siege-v1',
    { ...object, size: [512, 424] },
    {
      siege_ram: { shows: 'covered ram, pointing right', paint: coveredRam },
    },
  ),
  // no map places these
  ...family('assets/maps/combat-siege-garrison-v2', object, {
    garrison_armory_3x1_v2: { shows: 'armoury', size: [512, 384], paint: storehouse },
  }),
  ...family('assets/maps/combat-siege-city-block-v1', object, {
    city_block_east_2x8_v1: { shows: 'houses in a row', size: [512, 384], paint: storehouse },
  }),
  // the standard map shows only the last one
  ...family('assets/maps/siege-city-boundary-v1', wall, {
    siege_wall_straight_nw_se: { shows: 'straight wall', paint: wallPiece([20, 290], [480, 460]) },
    siege_wall_straight_ne_sw: { shows: 'straight wall, other direction', paint: wallPiece([30, 460], [490, 290]) },
    siege_wall_corner_inner_s: { shows: 'inner corner', paint: wallPiece([20, 420], [256, 330], [490, 420]) },
    siege_wall_corner_outer_s: { shows: 'outer corner', paint: wallPiece([20, 340], [256, 430], [490, 340]) },
    siege_wall_endcap_se: { shows: 'end of a wall', paint: wallPiece([120, 350], [380, 446]) },
    siege_wall_endcap_sw: { shows: 'end of a wall, other side', paint: wallPiece([130, 446], [390, 350]) },
    siege_wall_battlement_nw_se: { shows: 'battlements', paint: crownPiece([60, 270], [420, 400]) },
    siege_wall_battlement_ne_sw: { shows: 'battlements, other direction', paint: crownPiece([60, 400], [420, 270]) },
    siege_wall_footing_joint: { shows: 'joint between footings', paint: footing },
    siege_wall_horizontal_v4: { shows: 'long horizontal wall', size: [1536, 224], paint: longWall([8, 106], [760, 106]) },
    siege_wall_diagonal_se_v4: {
      shows: 'long wall to the lower right: the one that the standard map shows',
      size: [1024, 512],
      paint: longWall([14, 106], [486, 250]),
    },
  }),
};
