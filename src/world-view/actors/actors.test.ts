/*
 * Checks the rules by which a party's figure, a camp's picture and the band's leader are chosen,
 * and the geometry that places figures and names. Figures and camps are looked up in the tables
 * that the modules read, so a changed row can fail a test without any change of code. The geometry
 * uses plain numbers.
 */
import { expect, test } from 'vitest';
import { makeMercenary } from '../../people/testPeople';
import { bossCampDefinitions } from '../../data/bossCamps';
import type { Camp, Party, WorldEntity } from '../../world/types';
import { findCampArt } from './campArt';
import { partyLeaderForMap } from './leader';
import { findFreeLabelBox, fitRectToBox } from './rects';
import { findUnitVisual, unitVisualLayers, unitVisualRules } from './unitVisuals';

// The two `BEAST` rows differ in name alone, so it's the name that picks the tiger.
test.each([
  ['BEAST', '饿狼群', 'beast'],
  ['BEAST', '山中猛虎', 'tiger'],
  ['UNDEAD', '饕魇', 'taoyan'],
  ['FEUDATORY_ARMY', '联军', 'army'],
  ['TRADER', '药材商队', 'trader'],
  ['PIRATE', '水匪', 'human_fallback'],
])('%s %s looks like %s', (type, name, id) =>
  expect(findUnitVisual({ id: 'e', type, name, x: 0, y: 0 } satisfies WorldEntity).id).toBe(id),
);

test('every figure of the table can be put together, without the ring of the battlefield', () => {
  for (const visual of unitVisualRules) {
    const slots = unitVisualLayers(visual).map(({ slot }) => slot);
    expect(slots.length).toBeGreaterThan(0);
    expect(slots).not.toContain('pawn_base');
  }
});

test('every boss camp has a picture of its own, every other camp the one of its kind', () => {
  const camp = (own: Partial<Camp>): Camp => ({ id: 'camp-7', x: 0, y: 0, entityType: 'BANDIT', ...own });
  const homes = bossCampDefinitions.map(({ id, bossCompositionKey }) =>
    findCampArt(camp({ id, bossCompositionKey, isBoss: true })),
  );
  expect(new Set(homes).size).toBe(bossCampDefinitions.length);
  // `undefined` would count as one distinct value in the set above, so a single camp without a
  // picture needs this check.
  expect(homes).not.toContain(undefined);
  expect(findCampArt(camp({ entityType: 'CULT' }))!.id).toBe('normal_cult');
  // A boss whose id and key match no picture gets none: there is no falling back to the picture of
  // his kind.
  expect(findCampArt(camp({ isBoss: true }))).toBeUndefined();
});

test('the band looks like its hero, else like the first member in line who is present', () => {
  const member = (id: string, own = {}) => ({ ...makeMercenary(), id, hp: 50, ...own });
  const leaderOf = (...mercenaries: ReturnType<typeof member>[]) =>
    partyLeaderForMap({ mercenaries, protagonistId: 'hero' } as unknown as Party)?.id;
  const [reserve, second, first] = [
    member('reserve', { formationIndex: null }),
    member('second', { formationIndex: 4 }),
    member('first', { formationIndex: 2 }),
  ];
  expect(leaderOf(reserve, second, first, member('hero', { formationIndex: null }))).toBe('hero');
  expect(leaderOf(reserve, second, first, member('hero', { hp: 0 }))).toBe('first');
  expect(leaderOf(reserve, second, { ...first, stationedStrongholdId: 'home' })).toBe('second');
  // `null` keeps him out of the line, so he is found only by the last resort, `present[0]`.
  expect(leaderOf(reserve)).toBe('reserve');
  expect(leaderOf()).toBeUndefined();
});

test('a figure fills its box and stands on its feet', () => {
  const rect = fitRectToBox(100, 200, 60, 50, { x: 0.25, y: 0.2, width: 0.5, height: 0.7 });
  // The height is the tighter limit: 50 / 0.7 is about 71.4, while the width would allow 60 / 0.5
  // = 120.
  expect(rect.width).toBeCloseTo(50 / 0.7);
  expect(rect.x + rect.width * 0.5).toBeCloseTo(100);
  expect(rect.y + rect.height * 0.9).toBeCloseTo(200);
});

test('names give way downwards, stay on the canvas, and are left out where there is no room', () => {
  const room = { width: 300, height: 100, maxRows: 3, rowGap: 3, padding: 3 };
  const box = { x: 20, y: 40, width: 50, height: 10 };
  expect(findFreeLabelBox(box, [], room)).toEqual(box);
  // One row down is 40 + 10 + 3 = 53. The old box plus its padding ends at 53 too, and touching
  // isn't overlapping.
  expect(findFreeLabelBox(box, [box], room)).toEqual({ ...box, y: 53 });
  expect(findFreeLabelBox({ ...box, x: -10 }, [], room)!.x).toBe(3);
  expect(findFreeLabelBox({ ...box, x: 280 }, [], room)!.x).toBe(247);
  expect(findFreeLabelBox({ ...box, y: 95 }, [], room)).toBeUndefined();
  // The rows start at 40, 53 and 66, all above 73, where the obstacle and its padding end.
  expect(findFreeLabelBox(box, [{ x: 0, y: 0, width: 300, height: 70 }], room)).toBeUndefined();
});
