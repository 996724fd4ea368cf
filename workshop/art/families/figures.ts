import { C, mix, type Painting } from '../kit';
import { TORSO, fits, worn } from '../pawn';
import { body, type Clothes } from '../pawns/body';
import { fist, ring } from '../pawns/ring';
import { family } from '../pictures';
import { bodyOf, ringOf, token } from '../standIns';

const part = (fit: (typeof fits)[keyof typeof fits]) => ({ kind: 'part', fit }) as const;
const folder = 'assets/combat-pawns/three-kingdoms-v1';
const grip = { size: [128, 128], standIn: token(C.skin) } as const;
const man = (clothes: Clothes) => ({
  size: [512, 512] as const,
  standIn: bodyOf(clothes.shirt),
  paint: (page: Painting) => body(worn(page, fits.body, TORSO), clothes),
});
/**
 * Default for three groups: an entry without clothes of its own, such as body_base_01, falls back
 * on this man. That is why front_hand_01 must bring an empty paint function.
 */
const lean = man({ shirt: C.hemp, trousers: C.earth, trim: mix(C.hemp, C.earth, 0.5) });

/** What every pawn stands on, wears under everything else and holds with. */
export const pictures = {
  ...family(
    folder,
    { size: [256, 256], standIn: ringOf(C.azurite, 288) },
    {
      tk_pawn_base_player: {
        shows: 'smooth blue ring of our side',
        sprite: part(fits.ownRing),
        paint: (page) => ring(page, C.azurite, 288, false),
      },
      tk_pawn_base_enemy: {
        shows: 'thorned red ring of their side',
        sprite: part(fits.foeRing),
        paint: (page) => ring(page, C.cinnabar, 297, true),
      },
    },
  ),
  ...family(folder, grip, {
    fist: { shows: 'hand closed over a grip', paint: (page) => fist(page, 1) },
    fist_bow: { shows: 'hand closed over a bow', paint: (page) => fist(page, -1) },
  }),
  ...family(folder, lean, {
    tk_body_base_lean: { shows: 'lean man in undershirt and trousers, hands free', size: [1024, 1024], sprite: part(fits.body) },
  }),
  ...family('assets/combat-pawns/national-demo', lean, {
    demo_body_light: { shows: 'light cloth', ...man({ shirt: C.silk, trousers: C.hemp, trim: C.moss }) },
    demo_body_medium: { shows: 'brown cloth', ...man({ shirt: C.earth, trousers: C.soot, trim: C.rust }) },
    demo_body_heavy: { shows: 'dark cloth', ...man({ shirt: C.indigo, trousers: C.soot, trim: C.cinnabar }) },
  }),
  ...family('assets/combat-pawns/placeholders', lean, {
    body_base_01: 'plain',
    body_01: 'plain',
    body_02: { shows: 'grey cloth', ...man({ shirt: C.ash, trousers: C.earth, trim: C.soot }) },
    front_hand_01: { shows: 'nothing: fully transparent', size: [32, 32], paint: () => {} },
  }),
};
