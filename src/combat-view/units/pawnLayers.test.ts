/*
 * Checks which layers buildPawnLayers makes for a person, and in what order, by comparing their
 * slots or source ids. The cases change one plain person through equipment, unit type or id, and
 * use real items from the catalogue, so they depend on its ids and on how those items are drawn.
 */
import { expect, test } from 'vitest';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { emptyEquipment } from '../../data/items/labels';
import type { Equipment } from '../../data/items/types';
import { buildPawnLayers, type PawnPerson, preparePawnUnit } from './pawnLayers';

/**
 * Fills the named slots from the catalogue and leaves the others empty. An unknown id would put
 * undefined into its slot.
 */
const wear = (worn: Partial<Record<keyof Equipment, string>>): Equipment => ({
  ...emptyEquipment,
  ...Object.fromEntries(Object.entries(worn).map(([slot, id]) => [slot, equipmentTemplatesById.get(id)])),
});
const person: PawnPerson = { id: 'a', name: '石勇', team: 'PLAYER', equipment: emptyEquipment };
/**
 * The order of the slots is the order of painting, from the back to the front.
 */
const slotsOf = (changes: Partial<PawnPerson>): string[] => buildPawnLayers({ ...person, ...changes }).map(({ slot }) => slot);

test('layers go from the ring under the feet to the fist over the weapon', () => {
  const equipment = wear({ armor: 'a_cloth', mainHand: 'w_sword_1', offHand: 's_round' });
  expect(slotsOf({ equipment })).toEqual([
    'pawn_base',
    'body_base',
    'armor',
    'head_neck',
    'hair',
    'offHand',
    'mainHand',
    'front_hand',
  ]);
});

test('a helmet covers the hair, a closed one the whole head; without it both are back', () => {
  const open = { ...person, equipment: wear({ helmet: 'h_hood' }) };
  const closed = { ...person, equipment: wear({ helmet: 'h_iron' }) };
  expect(slotsOf(open)).toEqual(['pawn_base', 'body_base', 'head_neck', 'helmetFront']);
  expect(slotsOf(closed)).toEqual(['pawn_base', 'body_base', 'helmetFront']);
  // Hiding the closed helmet must bring back both head and hair, the same layers as for someone
  // who wears none.
  expect(slotsOf(preparePawnUnit(closed, { hideHelmet: true }))).toEqual(['pawn_base', 'body_base', 'head_neck', 'hair']);
});

test('beasts and undead have pictures of their own, and some show no equipment', () => {
  const equipment = wear({ armor: 'a_cloth', helmet: 'h_hood', mainHand: 'w_sword_1' });
  const sourcesOf = (changes: Partial<PawnPerson>) =>
    buildPawnLayers({ ...person, equipment, ...changes }).map(({ sourceId }) => sourceId);
  // The base comes first for each of these kinds, followed by the picture of the monster.
  const base = 'tk_pawn_base_player';
  expect(sourcesOf({ aiType: 'BEAST' })).toEqual([base, 'monster_beast_01']);
  expect(sourcesOf({ unitType: 'BEAST', aiConfig: ['BEAST_TIGER'] })).toEqual([base, 'monster_beast_tiger_01']);
  // The sword's id comes twice because two layers of the armed figure share it as their source.
  expect(sourcesOf({ unitType: 'UNDEAD' })).toEqual([base, 'monster_undead_01', 'a_cloth', 'h_hood', 'w_sword_1', 'w_sword_1']);
  expect(sourcesOf({ unitType: 'UNDEAD', aiConfig: ['TAOYAN_MINION'] })).toEqual([
    base,
    'monster_undead_01',
    'w_sword_1',
    'w_sword_1',
  ]);
  expect(sourcesOf({ unitType: 'UNDEAD', aiConfig: ['GHOST_WAILER'] })).toEqual([base, 'monster_undead_suanyu_01']);
});

test('only shields and nets are seen in the off hand', () => {
  // The dagger is worn in the off hand, yet it must get no layer there.
  expect(slotsOf({ equipment: wear({ offHand: 'w_dagger_1' }) })).not.toContain('offHand');
});

test('a person without a look of their own always gets the same one', () => {
  // The copy is a new object with equal fields, so the look can't hang on the object's identity.
  expect(buildPawnLayers(person)).toEqual(buildPawnLayers({ ...person }));
  const heads = Array.from({ length: 12 }, (_, id) =>
    buildPawnLayers({ ...person, id: `${id}` }).find(({ slot }) => slot === 'head_neck'),
  );
  // Twelve ids must give at least six different heads, which guards against a choice that ignores
  // the id or hardly varies with it.
  expect(new Set(heads.map((head) => head!.sourceId)).size).toBeGreaterThan(5);
});
