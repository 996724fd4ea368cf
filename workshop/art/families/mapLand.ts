/*
 * Turns the table of silk washes into numbered ground pictures and adds the road and the bare
 * weave.
 */
import { silkWash, washes, weave } from '../land/silk';
import { family, type PictureTable } from '../pictures';
import { filled } from '../standIns';

const folder = 'assets/maps/world-silk-v1';

/**
 * Numbers start at 1: a wash with two variants gives name_1.png and name_2.png. The order of the
 * variants thus decides the file names, and reordering them swaps pictures.
 */
const land: PictureTable = Object.fromEntries(
  Object.entries(washes).flatMap(([name, variants]) =>
    variants.map(([hex, second], index) => [
      `${folder}/${name}_${index + 1}.png`,
      {
        shows: `${name} as a wash on silk`,
        size: [256, 256] as const,
        standIn: filled(hex),
        paint: (page) => silkWash(page, hex, second),
      },
    ]),
  ),
);

export const pictures = {
  ...land,
  ...family(
    folder,
    { size: [256, 256], standIn: filled('#00000000') },
    {
      road: { shows: 'trodden earth of a road, pale', paint: (page) => silkWash(page, '#e6d2a0', '#dcc48e', 0.08) },
      weave: { shows: 'threads of silk, see-through', paint: (page) => weave(page) },
    },
  ),
} satisfies PictureTable;
