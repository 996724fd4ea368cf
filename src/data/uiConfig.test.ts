/*
 * Checks that the fields of the UI configuration have keys in the real table, and that small
 * made-up tables with bad values still give a usable configuration.
 */
import { expect, it } from 'vitest';
import { parseCatalogTable } from './table/pipeTable';
import { SettingsTable } from './table/settings';
import { rawRows } from './table/tables';
import { readUiConfig, uiConfig, uiConfigKey, type UiConfig } from './uiConfig';

// Without this a misspelt key would go unnoticed, because the field would quietly keep its
// default.
it('finds every field in the table', () => {
  const keys = new Set(rawRows('ui_config').map((row) => row.key));
  expect(Object.keys(uiConfig).filter((field) => !keys.has(uiConfigKey(field)))).toEqual([]);
});

// The zoom case has its bounds the wrong way round: they are swapped to 0.4 and 2, and the default
// of 5 is then cut to 2. In the last case the first of two rows with the same key counts: 12 is
// cut to 10, while the later 4 would have stayed 4.
it.each<[rows: string[], expected: Partial<UiConfig>]>([
  [[], { combatZoomDefault: 0.8, combatSpeedLevels: [1, 2, 4], gmKeyboardSequence: 'KTRW' }],
  [
    ['combat_zoom_min|2', 'combat_zoom_max|0.4', 'combat_zoom_default|5'],
    { combatZoomMin: 0.4, combatZoomMax: 2, combatZoomDefault: 2 },
  ],
  [
    ['combat_skill_icon_scale_min|0.65', 'combat_skill_icon_scale_max|1.4', 'combat_skill_icon_scale_default|3'],
    { combatSkillIconScaleDefault: 1.4 },
  ],
  [['combat_speed_levels|2,0,x'], { combatSpeedLevels: [2] }],
  [['combat_speed_levels|0'], { combatSpeedLevels: [1, 2, 4] }],
  [['combat_round_marquee_accent_rgb|300 20 -5'], { combatRoundMarqueeAccentRgb: '255, 20, 0' }],
  [['combat_pawn_scale_default|m'], { combatPawnScaleDefault: 'M' }],
  [['gm_keyboard_sequence|abc'], { gmKeyboardSequence: 'ABC' }],
  [['gm_keyboard_sequence|abcdefghijklmnopq'], { gmKeyboardSequence: 'KTRW' }],
  [['combat_skills_per_row|2.6'], { combatSkillsPerRow: 3 }],
  [['combat_skills_per_row|12', 'combat_skills_per_row|4'], { combatSkillsPerRow: 10 }],
])('reads %j', (rows, expected) => {
  // The header stands in front even when a case has no rows, so the first case reads an empty
  // table and gets the defaults.
  const settings = new SettingsTable(parseCatalogTable(['key|value', ...rows].join('\n')));
  expect(readUiConfig(settings)).toMatchObject(expected);
});
