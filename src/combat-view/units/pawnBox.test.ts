import { expect, test } from 'vitest';
import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore, sizes } from '../../platform/settings';
import { createBattleUi } from '../battleUi';
import { pawnBox } from './pawnBox';

const unit = { id: 'a' } as CombatUnit;
const { layout } = createBattleUi().getState();

test('the ring lies around the middle of the hex, whatever the size', () => {
  for (const combatPawnScalePreset of sizes) {
    const { width, height, offsetY } = pawnBox(layout, unit, { ...settingsStore.getState(), combatPawnScalePreset });
    // the middle of the ring is drawn 302 of 512 units down the canvas, which is magnified around the art's anchor
    const anchor = width * uiConfig.combatPawnArtAnchorYRatio;
    const ring = anchor + uiConfig.combatPawnArtScale * ((302 / 512) * width - anchor);
    expect(offsetY - height + ring).toBeCloseTo(0);
  }
});
