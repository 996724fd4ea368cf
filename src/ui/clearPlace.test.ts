import { expect, test } from 'vitest';
import { findClearPlace } from './clearPlace';

const phone = { x: 0, y: 0, width: 800, height: 400 };
const box = { width: 200, height: 80 };
const wish = { x: 300, y: 8 };

test('a box stays where it is wanted, makes way for keys, and hides least where they are everywhere', () => {
  expect(findClearPlace(box, phone, [], wish)).toEqual(wish);
  const bar = { x: 0, y: 0, width: 800, height: 60 };
  expect(findClearPlace(box, phone, [bar], wish)).toEqual({ x: 296, y: 64 });
  const everywhere = [bar, { x: 0, y: 60, width: 800, height: 300 }, { x: 0, y: 360, width: 400, height: 40 }];
  const { x, y } = findClearPlace(box, phone, everywhere, wish);
  expect([x >= 400, y]).toEqual([true, 320]);
});
