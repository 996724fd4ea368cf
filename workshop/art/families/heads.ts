/*
 * Paints faces as head sprites for three folders, sending every one through the same fit and the
 * same head painter.
 */
import { C } from '../kit';
import { HEAD, fits, worn } from '../pawn';
import { family, type Paint } from '../pictures';
import { head, type Face } from '../pawns/face';
import { namedFaces, rolledFaces } from '../pawns/faces';
import { headOf } from '../standIns';

const portrait = { size: [256, 256], standIn: headOf(C.skin), sprite: { kind: 'part', fit: fits.head } } as const;
/**
 * Takes the face first and the page later, so tables can be built before anything is painted.
 */
const paintFace =
  (face: Face): Paint =>
  (page) =>
    head(worn(page, fits.head, HEAD), face);
const tableOf = (faces: Record<string, Face>, prefix: string) =>
  Object.fromEntries(
    Object.entries(faces).map(([name, face]) => [prefix + name, { shows: name.replaceAll('_', ' '), paint: paintFace(face) }]),
  );

/**
 * namedFaces is spread last, so it wins where a name is in both tables. Changing rolledFaces.young
 * also repaints demo_head_young and head_neck_01.
 */
export const pictures = {
  ...family(
    'assets/combat-pawns/three-kingdoms-v1/head_neck',
    portrait,
    tableOf({ ...rolledFaces, ...namedFaces }, 'tk_head_neck_'),
  ),
  ...family('assets/combat-pawns/national-demo', portrait, {
    demo_head_young: { shows: 'young', paint: paintFace(rolledFaces.young) },
    demo_head_veteran: { shows: 'veteran', paint: paintFace(rolledFaces.veteran) },
    demo_head_officer: { shows: 'officer', paint: paintFace(rolledFaces.officer) },
  }),
  ...family('assets/combat-pawns/placeholders', portrait, {
    head_neck_01: { shows: 'plain head', paint: paintFace(rolledFaces.young) },
  }),
};
