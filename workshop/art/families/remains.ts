/*
 * Paints what is left after a fight: fallen heads, the stain beneath a corpse, bare bodies and the
 * hemp net. The heads reuse the living faces and override only skin and `dead`, so a change to a
 * rolled face reaches its fallen version as well.
 */
import { C, alpha, mix, oval, type Painting } from '../kit';
import { HEAD, TORSO, fits, worn } from '../pawn';
import { body } from '../pawns/body';
import { head, type Face } from '../pawns/face';
import { rolledFaces } from '../pawns/faces';
import { net } from '../pawns/net';
import { family } from '../pictures';
import { bodyOf, headOf, patch } from '../standIns';

/** The same head on the same spot: only eyes, mouth and colour have changed. */
const fallen = (face: Face) => (page: Painting) =>
  head(worn(page, fits.head, HEAD), { ...face, skin: mix(face.skin ?? C.skin, C.skinDead, 0.55), dead: 'fallen' });

/** A soft dark stain with a little blood, from above. */
function groundContact(page: Painting): void {
  page.g.filter = 'blur(44px)';
  page.g.fillStyle = alpha('#1d1512', 0.85);
  page.g.beginPath();
  // An end angle of 7 is more than a full turn of 6.28, so the canvas draws the closed ellipse.
  page.g.ellipse(256, 256, 168, 168, 0, 0, 7);
  page.g.fill();
  // The filter stays on the context until it is reset; otherwise the blur of 44px would also wash
  // out the spots below.
  page.g.filter = 'none';
  for (let i = 0; i < 9; i++) {
    // With `rnd` between 0 and 1, a spot lies 50 to 140 from the centre and is 16 to 56 large. The
    // farthest therefore reaches 196, inside the half width of 256.
    const a = page.rnd() * 6.28;
    const far = 50 + page.rnd() * 90;
    const size = 16 + page.rnd() * 40;
    page.glaze(oval(256 + Math.cos(a) * far, 256 + Math.sin(a) * far, size, size * 0.7, a), 0, '#5a1612', 0.6, 10);
  }
}

/**
 * Both lying bodies share this one painter.
 */
const bare = (page: Painting) => body(worn(page, fits.body, TORSO), { shirt: C.hemp, trousers: C.earth, trim: C.earth });

/** What battle leaves behind, and the net over a caught fighter. */
export const pictures = {
  ...family(
    'assets/combat-pawns/corpses-v1',
    { size: [256, 256], standIn: headOf(C.skinDead) },
    {
      head_young_dead: { shows: 'the young head, fallen', paint: fallen(rolledFaces.young) },
      head_veteran_dead: { shows: 'the veteran head, fallen', paint: fallen(rolledFaces.veteran) },
      head_officer_dead: { shows: 'the officer head, fallen', paint: fallen(rolledFaces.officer) },
    },
  ),
  ...family(
    'assets/combat-pawns/corpses-v1',
    { size: [512, 512], standIn: bodyOf(C.hemp) },
    {
      'ground-contact': {
        shows: 'what a corpse lies on',
        size: [256, 256],
        standIn: patch('#3a1a14', false),
        paint: groundContact,
      },
      body_supine_v1: { shows: 'bare body (no table uses it yet)', paint: bare },
      body_side_v1: { shows: 'bare body (no table uses it yet)', paint: bare },
    },
  ),
  ...family(
    'assets/combat-pawns/effects',
    { size: [512, 512], standIn: patch(C.hemp, false) },
    {
      'hemp-net-overlay-v1': { shows: 'net over a standing man', paint: (page) => net(page, false) },
      'hemp-net-break-v1': { shows: 'the same net torn open', paint: (page) => net(page, true) },
    },
  ),
};
