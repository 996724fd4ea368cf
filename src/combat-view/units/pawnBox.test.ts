import { expect, test } from 'vitest';
import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore, sizes } from '../../platform/settings';
import { pawnBox } from './pawnBox';

const unit = { id: 'a' } as CombatUnit;
const layouts = [0.58, 0.8, 1, 1.08].flatMap((compactFontScale) =>
  [true, false].map((isCompactLandscape) => ({ compactFontScale, isCompactLandscape, isMobile: true, fontScale: 1 })),
);

test('the ring lies around the middle of the hex, whatever the size and whatever hangs under it', () => {
  for (const layout of layouts)
    for (const combatPawnScalePreset of sizes)
      for (const combatUnitDisplayMode of ['pawn', 'status'] as const) {
        const { width, height, offsetY } = pawnBox(layout, unit, {
          ...settingsStore.getState(),
          combatPawnScalePreset,
          combatUnitDisplayMode,
        });
        // the middle of the ring is drawn 302 of 512 units down the canvas, which is magnified around the art's anchor
        const anchor = width * uiConfig.combatPawnArtAnchorYRatio;
        const ring = anchor + uiConfig.combatPawnArtScale * ((302 / 512) * width - anchor);
        expect(offsetY - height + ring).toBeCloseTo(0);
      }
});

test('a phone gets the size that the art was drawn for', () => {
  const [phone] = layouts;
  const { width, height, offsetY } = pawnBox(phone!, unit, {
    ...settingsStore.getState(),
    combatPawnScalePreset: 'M',
    combatUnitDisplayMode: 'pawn',
  });
  expect([width, height, Math.round(offsetY)]).toEqual([64, 84, 50]);
});
