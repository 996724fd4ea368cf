/*
 * Checks which sounds a hit produces and when the player agrees to play one. The expected ids and
 * volumes come from the game's own tables, so editing those can change the results here.
 */
import { expect, it } from 'vitest';
import type { CombatUnit } from '../../combat/types';
import { impactSounds } from './impactSounds';
import { createCombatSfxPlayer } from './sfxPlayer';

const wound = {
  isCritical: false,
  armorDestroyed: false,
  willKill: false,
  armorDamageDealt: 0,
  hitLocation: 'BODY',
  isStructureDamage: false,
} as const;
const man = { unitType: 'HUMAN', equipment: { helmet: { id: 'h_hood' }, armor: { id: 'a_scale', materialTheme: 'metal' } } };
/**
 * Writes each sound as "id volume delay", with 0 for a missing delay.
 */
const heard = (target: object, more: Partial<Parameters<typeof impactSounds>[1]> = {}) =>
  impactSounds({ ...man, ...target } as unknown as CombatUnit, { ...wound, ...more }).map(({ id, volume, delayMs = 0 }) =>
    [id, volume, delayMs].join(' '),
  );

it('gives a blow the sounds of what it struck and what it did', () => {
  expect(heard({})).toEqual(['impact_flesh 1 0']);
  expect(heard({}, { armorDamageDealt: 5 })).toEqual(['impact_metal 0.9 0']);
  // The same damage sounds different on the head, because the hood is struck there and not the
  // metal armour.
  expect(heard({}, { armorDamageDealt: 5, hitLocation: 'HEAD' })).toEqual(['impact_cloth 0.95 0']);
  expect(heard({ isCombatStructure: true }, { armorDamageDealt: 5 })).toEqual(['impact_wood 0.9 0']);
  expect(heard({ aiType: 'GHOST' })).toEqual(['impact_cloth 0.65 0']);
  expect(heard({}, { isCritical: true, armorDestroyed: true, willKill: true })).toEqual([
    'impact_flesh 1.12 0',
    'attack_critical 0.3 0',
    'armor_break 0.8 45',
    'kill 0.85 80',
  ]);
  // No attack_critical here: the wolf's own voice takes its place.
  expect(heard({ aiConfig: ['BEAST_WOLF'] }, { isCritical: true })).toEqual(['wolf_hit 1.05 0']);
});

it('repeats a sound only after its cooldown, and plays none at volume 0 or after the battle', () => {
  let [now, volume] = [1000, 0];
  const player = createCombatSfxPlayer({ volume: () => volume, masterMultiplier: 2, now: () => now });
  const kill = () => player.play('kill');
  // Refused for its volume, which doesn't start the cooldown; the next call at the same moment can
  // therefore succeed.
  expect(kill()).toBe(false);
  volume = 0.5;
  expect([kill(), kill()]).toEqual([true, false]);
  now += 120;
  expect(kill()).toBe(true);
  expect(player.play('no such sound')).toBe(false);
  player.dispose();
  // Moves past the cooldown, so that only the disposal can explain the refusal.
  now += 120;
  expect(kill()).toBe(false);
});
