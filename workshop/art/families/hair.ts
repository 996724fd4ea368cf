/*
 * Turns the hairstyle table into 256 by 256 pictures keyed tk_hair_ plus the style's name, with
 * underscores shown as spaces.
 */
import { C } from '../kit';
import { HEAD, fits, worn } from '../pawn';
import { hairstyles, longHairstyles } from '../pawns/hairstyles';
import { family } from '../pictures';
import { hairOf } from '../standIns';

const entries = Object.entries(hairstyles).map(([name, paint]) => {
  // One fit serves both the sprite data and the worn page; giving them different fits would
  // misplace the hair.
  const fit = longHairstyles.includes(name) ? fits.longHair : fits.hair;
  const entry = {
    shows: name.replaceAll('_', ' '),
    sprite: { kind: 'part', fit } as const,
    paint: (page: Parameters<typeof paint>[0]) => paint(worn(page, fit, HEAD)),
  };
  return [`tk_hair_${name}`, entry] as const;
});

export const pictures = family(
  'assets/combat-pawns/three-kingdoms-v1',
  { size: [256, 256], standIn: hairOf(C.soot) },
  Object.fromEntries(entries),
);
