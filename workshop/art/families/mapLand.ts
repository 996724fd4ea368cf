import { silkWash, weave } from '../land/silk';
import { family, type PictureTable } from '../pictures';
import { filled } from '../standIns';

const folder = 'assets/maps/world-silk-v1';

/** Each ground is a few washes that lie side by side in large stains. */
const washes: Readonly<Record<string, readonly (readonly [hex: string, second: string])[]>> = {
  plains: [
    ['#d8c294', '#cdb684'],
    ['#bcb981', '#a9ad74'],
    ['#d2bb8b', '#c3b07e'],
    ['#b3b47b', '#c2b985'],
  ],
  forest: [
    ['#9aa56c', '#87975f'],
    ['#a8ab72', '#929d66'],
  ],
  mountain: [
    ['#c4a673', '#b39a6d'],
    ['#a9a27b', '#b7a577'],
  ],
  wetland: [
    ['#8fb0a0', '#7ba092'],
    ['#a3b795', '#8baa99'],
  ],
  snow: [
    ['#e8e3d2', '#dcdccf'],
    ['#dde0d9', '#e9e6da'],
  ],
  desert: [
    ['#dfbf84', '#d2ae70'],
    ['#d4b179', '#e0c48f'],
  ],
};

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
