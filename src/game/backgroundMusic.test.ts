/*
 * Checks the volume as a plain calculation, without playing anything.
 */
import { expect, test } from 'vitest';
import { readStoredSettings } from '../platform/settings';
import { musicVolume } from './backgroundMusic';

test('music is quieter in a battle, and silent with either switch off', () => {
  const settings = { ...readStoredSettings(), bgmVolume: 0.5 };
  expect(musicVolume(settings, 'WORLD_MAP')).toBe(0.5);
  // A multiplier of 0.62 from the settings table; the fallback of 0.7 would give 0.35.
  expect(musicVolume(settings, 'COMBAT')).toBeCloseTo(0.31);
  expect(musicVolume({ ...settings, masterAudioEnabled: false }, 'WORLD_MAP')).toBe(0);
  expect(musicVolume({ ...settings, bgmEnabled: false }, 'WORLD_MAP')).toBe(0);
});
