import { C, oval, skin, type Painting } from '../kit';
import { fits } from '../pawn';
import { family } from '../pictures';
import { bodyOf, ringOf } from '../standIns';

const part = (fit: (typeof fits)[keyof typeof fits]) => ({ kind: 'part', fit }) as const;

const fist = (page: Painting) => page.form(oval(256, 256, 130, 130), skin(C.skin, { line: 24 }));

/** What every pawn stands on and wears under everything else. */
export const pictures = {
  ...family(
    'assets/combat-pawns/three-kingdoms-v1',
    { size: [512, 512], standIn: bodyOf(C.hemp) },
    {
      tk_pawn_base_player: { shows: 'blue ring of our side', standIn: ringOf(C.azurite, 288), sprite: part(fits.ownRing) },
      tk_pawn_base_enemy: { shows: 'red ring of their side', standIn: ringOf(C.cinnabar, 297), sprite: part(fits.foeRing) },
      fist: { shows: 'hand closed over a grip', size: [128, 128], standIn: fist },
      fist_bow: { shows: 'hand closed over a bow', size: [128, 128], standIn: fist },
      tk_body_base_lean: { shows: 'lean man in undershirt and trousers, hands free', size: [1024, 1024] },
    },
  ),
  ...family(
    'assets/combat-pawns/national-demo',
    { size: [512, 512], standIn: bodyOf(C.hemp) },
    {
      demo_body_light: 'the lean body, light cloth',
      demo_body_medium: 'the lean body, brown cloth',
      demo_body_heavy: 'the lean body, dark cloth',
    },
  ),
  ...family(
    'assets/combat-pawns/placeholders',
    { size: [512, 512], standIn: bodyOf(C.hemp) },
    {
      body_base_01: 'the lean body, plain',
      body_01: 'the lean body, plain',
      body_02: 'the lean body, darker',
      front_hand_01: { shows: 'nothing: fully transparent', size: [32, 32], standIn: () => {} },
    },
  ),
};
