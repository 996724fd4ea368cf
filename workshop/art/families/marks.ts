import { C } from '../kit';
import { family } from '../pictures';
import { token } from '../standIns';

/** A glyph in its colour. Holes are cut by drawing them within the outline. */
const mark = (name: string, hex: string, path: string) => ({
  shows: name,
  svg: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path fill="${hex}" fill-rule="evenodd" d="${path}"/></svg>\n`,
});

/** One bold glyph each, readable at 12 px. An SVG in an image cannot take the text's colour, so it is baked in. */
export const pictures = family(
  'assets/roster-marks',
  { size: [24, 24], standIn: token(C.ash) },
  {
    'none.svg': mark('无: an empty ring', '#94a3b8', 'M12 3.5a8.5 8.5 0 1 0 .1 0ZM12 7.4a4.6 4.6 0 1 1-.1 0Z'),
    'melee.svg': mark(
      '近战: a sword',
      '#f59e0b',
      'M22.5 1.5 21 8.2 11.6 17.2l2.2 2.3-2 2-3.1-3-3.9 4-3.3-3.3 4-3.9-3-3.1 2-2 2.3 2.2L17.8 3Z',
    ),
    'tank.svg': mark(
      '肉盾: a shield',
      '#38bdf8',
      'M12 1.2c3 1.8 6 2.5 9.2 2.6.3 9-2.4 15.2-9.2 19-6.8-3.8-9.5-10-9.2-19C6 3.7 9 3 12 1.2Z',
    ),
    'ranged.svg': mark(
      '远程: a bow and its arrow',
      '#34d399',
      'M22.8 1.2 20.6 9.6 18.3 7.6 16 9.9c3 4.1 2 9.3-2.7 12.9L1.2 10.7C4.8 6 10 5 14.1 8L16.4 5.7 14.4 3.4ZM11.7 10.4C9.4 9 7.2 9.2 5.4 10.7l2.9 2.9ZM13.6 12.3 10.4 15.7l2.9 2.9c1.5-1.8 1.7-4 .3-6.3Z',
    ),
    'polearm.svg': mark(
      '长杆: a halberd',
      '#a78bfa',
      'M12.5.8 16 6.6 14.3 9.4V11c2.9-.2 4.7-1.3 6.3-3.5 1 5-1.6 8.6-6.3 8.8V23.2h-3.6V13.8H3.4L2.8 10.6l7.9-.9L9 6.6Z',
    ),
    'breaker.svg': mark('破甲: a hammer', '#f97316', 'M2.5 2h19v3.2l-1.6.8v2.5l1.6.9v3H14V23h-4V12.4H2.5v-3l1.6-.9V6l-1.6-.8Z'),
    'support.svg': mark(
      '辅助: a gourd of medicine',
      '#f0abfc',
      'M10.2.8h3.8l-.4 2.3c3.3 1.3 4 4.6 1.6 7 8.5 2.9 7 13.1-3.2 13.1S.3 13 8.8 10.1C6.4 7.7 7.1 4.4 10.4 3.1Z',
    ),
    'banner.svg': mark(
      '旗手: a banner',
      '#facc15',
      'M3 1h3.6v1.8C11.3 1 15 5 22.5 2.6L19.3 8.4l3.2 5.4C15 16.2 11.3 12.2 6.6 14V23.2H3Z',
    ),
    'captain.svg': mark(
      "核心: a commander's helmet",
      '#fb7185',
      'M10.4 4.6C10.4 2 12.6.6 17 1.2 15.4 2.2 14.6 3.3 14.4 4.9 18.7 6 21.3 9.2 21.3 13.6h1.2v3.2h-2.3v6h-5v-6H8.8v6h-5v-6H1.5v-3.2h1.2C2.7 9 5.6 5.5 10.4 4.6Z',
    ),
    'reserve.svg': mark(
      '替补: the moon',
      '#64748b',
      'M15.5 1.8C9.7 4.6 8.8 13.7 21.8 16.7 17.9 23 9.6 24 4.7 18.8-.7 12.9 3.3 1.8 15.5 1.8Z',
    ),
  },
);
