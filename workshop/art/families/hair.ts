import { C } from '../kit';
import { fits } from '../pawn';
import { family } from '../pictures';
import { hairOf } from '../standIns';

export const pictures = family(
  'assets/combat-pawns/three-kingdoms-v1',
  { size: [256, 256], standIn: hairOf(C.soot), sprite: { kind: 'part', fit: fits.hair } },
  {
    tk_hair_compact_topknot: 'compact topknot',
    tk_hair_warrior_bun: 'bun in a cloth',
    tk_hair_officer_topknot: 'topknot under a small crown',
    tk_hair_compact_knot: 'small knot at the back',
    tk_hair_ribbon_bun: 'bun with a ribbon',
    tk_hair_officer_high: 'high knot',
    tk_hair_loose_tail: 'loose tail',
    tk_hair_bandit_messy: 'messy',
    tk_hair_cropped_cap: 'cropped',
    tk_hair_gray_elder: 'grey, drawn up loosely',
    tk_hair_long_ribbon: 'long, held by a ribbon',
    tk_hair_swept_fringe: 'swept fringe',
    tk_hair_braided_tail: 'braids, as the riders of the north wear them',
    tk_hair_low_knot: 'low knot of a trader',
    tk_hair_thin_topknot: 'thin topknot',
  },
);
