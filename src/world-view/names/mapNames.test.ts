/*
 * Checks where `MapNames` puts names that compete for room, seen only through `hitTest`: a tap at
 * a point tells whose name lies there, if any. Names must be added and areas kept free before
 * `write`, as only written names answer.
 */
import { beforeEach, expect, test } from 'vitest';
import { StampBudget } from '../art/stamps';
import type { MapFrame, MapTarget } from '../mapFrame';
import { stubCanvases } from '../testCanvas';
import { MapNames, type MapName } from './mapNames';

beforeEach(() => void stubCanvases());

const name = (target: MapTarget, own: Partial<MapName> = {}): MapName => ({
  lines: [{ text: '安邑', size: 14, color: '#fff' }],
  x: 100,
  y: 50,
  rank: 50,
  target,
  ...own,
});

/**
 * Gives just the fields that `MapNames.write` reads, with a new stamp budget each time.
 */
function write(names: MapNames): void {
  const context = { drawImage: () => {} };
  names.write({ context, width: 200, height: 95, newStamps: new StampBudget() } as unknown as MapFrame);
}

const [city, camp, party] = [
  { x: 1, y: 1 },
  { x: 2, y: 2 },
  { x: 3, y: 3, entityId: 'e' },
];

test('the most important name keeps its place, others give way or are left out; each answers a tap', () => {
  const names = new MapNames();
  // All of these want the same spot with equal rank. Sorting keeps their order, so the first camp
  // comes before the party; the city, though added last, precedes both by rank.
  for (const target of [camp, party, camp, camp, camp]) names.add(name(target));
  names.add(name(city, { rank: 100 }));
  write(names);
  expect(names.hitTest({ x: 100, y: 55 })).toBe(city);
  expect(names.hitTest({ x: 100, y: 73 })).toBe(camp);
  expect(names.hitTest({ x: 100, y: 92 })).toBeUndefined();
});

test('only the names of places lie over figures', () => {
  const names = new MapNames();
  names.keepFree({ x: 80, y: 40, width: 40, height: 30 });
  names.add(name(party));
  write(names);
  expect(names.hitTest({ x: 100, y: 50 })).toBeUndefined();
  const others = new MapNames();
  others.keepFree({ x: 80, y: 40, width: 40, height: 30 });
  others.add(name(city, { isOverFigures: true }));
  write(others);
  expect(others.hitTest({ x: 100, y: 55 })).toBe(city);
});

test('no name slips under the band and seems to be its own', () => {
  const band = { x: 80, y: 30, width: 40, height: 30 };
  const names = new MapNames();
  names.keepFree(band);
  names.keepNameless(band);
  names.add(name(party));
  // Starts 6 pixels below the band's lower edge at 60, while the party's name at 50 would overlap
  // it.
  names.add(name(camp, { y: 66 }));
  write(names);
  expect(names.hitTest({ x: 100, y: 70 })).toBe(camp);
  expect(names.hitTest({ x: 100, y: 90 })).toBeUndefined();
});
