/*
 * Gathers the road overlays and the ground tiles of the world map. The roads are listed by hand,
 * while the tiles follow whatever squares holds.
 */
import { C } from '../kit';
import { junction, roadCurve, roadEnd, roadStraight, roadWear } from '../map/roads';
import { squares } from '../map/squares';
import { family } from '../pictures';
import { filled, patch } from '../standIns';

const folder = 'assets/maps/world-modern-strategy-v1';
/**
 * Makes a description out of a key, replacing every underscore: a_b_c becomes a b c.
 */
const named = (name: string): string => name.replaceAll('_', ' ');

/**
 * A new square becomes a tile without any change here, with its key as both file name and
 * description. The two clearings come from one factory called with 7 and 5; the other road entries
 * are paint functions already.
 */
export const pictures = {
  ...family(
    `${folder}/road-overlay-minimal-v1`,
    { size: [256, 256], standIn: patch(C.silk, false) },
    {
      road_straight: { shows: 'a road from the northern to the southern edge', paint: roadStraight },
      road_curve_gentle: { shows: 'a road from the eastern to the southern edge', paint: roadCurve },
      road_end_cap: { shows: 'a road from the middle to the southern edge', paint: roadEnd },
      junction_clearing_a: { shows: 'a round patch where roads meet', paint: junction(7) },
      junction_clearing_b: { shows: 'another patch where roads meet', paint: junction(5) },
      road_decor_overlay: { shows: 'ruts and gravel', paint: roadWear },
    },
  ),
  ...family(
    `${folder}/tiles_256`,
    { size: [256, 256], standIn: filled('#c2b987') },
    Object.fromEntries(Object.entries(squares).map(([name, paint]) => [name, { shows: named(name), paint }])),
  ),
};
