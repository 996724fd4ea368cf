/*
 * Checks how pawn pictures are chosen and placed, partly on made-up rows and partly on the game's
 * real tables. The cases that name ids or search the catalogue therefore depend on the data too: a
 * changed row can fail them without any change of code.
 */
import { expect, test } from 'vitest';
import { equipmentVisualLayers } from './equipmentSprites';
import { equipmentTemplatesById } from './items/catalogue';
import type { ItemInstance } from './items/types';
import { applyPawnOverride, findPawnOverride } from './pawnPlacement';
import { hairPartPool, pawnParts, pawnPartsById } from './pawnParts';

/**
 * Gives the ids of the layers in their order; the cast lets a test pass only the fields that
 * matter to it.
 */
const spritesOf = (item: Partial<ItemInstance>, slot: string) =>
  equipmentVisualLayers(item as ItemInstance, slot).map(({ itemId }) => itemId);

test('a picture lies where its slot says, and its own row has the last word', () => {
  expect(pawnPartsById.get('tk_pawn_base_player')).toMatchObject({ zIndex: 0, offsetX: 0, offsetY: 35, scale: 0.34 });
  const base = { zIndex: 30, offsetX: 1, offsetY: 2, scale: 1 };
  // Zero is a real value for an override: ?? replaces only null and undefined, while || would
  // bring back the base scale of 1.
  expect(applyPawnOverride(base, { scale: 0 })).toEqual({ ...base, scale: 0 });
});

test('the row of this very picture goes before that of the slot, and that before the general one', () => {
  const row = (scale: number) => ({ scale }) as never;
  const rows = new Map([
    ['part|a||', row(1)],
    ['part|a|hair|', row(2)],
    ['part|a|hair|x.png', row(3)],
  ]);
  const scaleOf = (slot: string, path: string) => findPawnOverride('part', 'a', slot, path, rows)?.scale;
  // For y.png no row names the picture, so the hair row with scale 2 answers; beard has no row at
  // all and falls to the general one.
  expect([scaleOf('hair', 'x.png'), scaleOf('hair', 'y.png'), scaleOf('beard', 'x.png')]).toEqual([3, 2, 1]);
});

test('chance never picks a part without weight, but it can be drawn', () => {
  // The table must keep at least one hair part of weight 0, or there is nothing to test here.
  const rare = pawnParts.find(({ partType, weight }) => partType === 'hair' && weight === 0)!;
  expect(hairPartPool).not.toContain(rare);
  expect(pawnPartsById.get(rare.partId)).toBe(rare);
});

test('every piece of equipment in the catalogue has a picture of its own', () => {
  const slots: Record<string, string> = {
    WEAPON: 'mainHand',
    ARMOR: 'armor',
    HELMET: 'helmet',
    SHIELD: 'offHand',
    NET: 'offHand',
  };
  const worn = [...equipmentTemplatesById.values()].filter(({ type }) => slots[type]);
  // Without this, an empty catalogue would pass the next check unnoticed.
  expect(worn.length).toBeGreaterThan(100);
  // Comparing with an empty list makes a failure print the ids that lack a picture.
  expect(worn.filter((item) => spritesOf(item, slots[item.type]!)[0] !== item.id).map(({ id }) => id)).toEqual([]);
});

test('an unknown thing looks like its kind', () => {
  expect(spritesOf({ id: 's_round-1700000000000-ab12', type: 'SHIELD' }, 'offHand')).toEqual(['s_round']);
  expect(spritesOf({ id: 'x', type: 'WEAPON', weaponClass: 'bow' }, 'mainHand')[0]).toBe('weaponClass:bow');
  expect(spritesOf({ id: 'x', type: 'WEAPON' }, 'mainHand')[0]).toBe('default:mainHand');
  expect(spritesOf({ id: 'x', type: 'NET' }, 'offHand')).toEqual(['default:offHand:NET']);
  expect(spritesOf({ id: 'x', type: 'HELMET' }, 'helmet')).toEqual(['default:helmet']);
});
