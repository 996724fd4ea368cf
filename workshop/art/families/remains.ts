import { C, line } from '../kit';
import { fits } from '../pawn';
import { family } from '../pictures';
import { bodyOf, headOf, patch } from '../standIns';

/** What battle leaves behind, and the net over a caught fighter. */
export const pictures = {
  ...family(
    'assets/combat-pawns/corpses-v1',
    { size: [256, 256], standIn: headOf(C.skinDead, fits.head) },
    {
      head_young_dead: 'the young head, pixel for pixel, eyes closed, mouth open, greyer',
      head_veteran_dead: 'the veteran head likewise',
      head_officer_dead: 'the officer head likewise',
    },
  ),
  ...family(
    'assets/combat-pawns/corpses-v1',
    { size: [512, 512], standIn: patch('#3a1a14', false) },
    {
      'ground-contact': 'round soft dark stain with a little blood, from above',
      body_supine_v1: { shows: 'bare body on its back (no table uses it yet)', standIn: bodyOf(C.hemp) },
      body_side_v1: { shows: 'bare body on its side (no table uses it yet)', standIn: bodyOf(C.hemp) },
    },
  ),
  ...family(
    'assets/combat-pawns/effects',
    {
      size: [512, 512],
      standIn: (page) => {
        for (let i = 0; i < 9; i++) {
          page.ink(line([100 + i * 38, 10], [90 + i * 41, 390]), 5, { hex: C.hemp });
          page.ink(line([100, 10 + i * 44], [410, 20 + i * 44]), 5, { hex: C.hemp });
        }
      },
    },
    {
      'hemp-net-overlay-v1': 'net draped from the brow (y 0) to the ring (y 390), x 90 to 420',
      'hemp-net-break-v1': 'the same net torn open',
    },
  ),
};
