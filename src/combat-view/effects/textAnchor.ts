import { isActiveUnit } from '../../combat/rules/footprint';
import { hexKey, sameHex } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { boardLand, liftAt } from '../board/cells';
import { hexToPixel } from '../board/hexGeometry';
import { visibleHexes } from '../selection';
import { combatTextSettings, type TextAnchor } from './textGroups';

/** Where texts over a hex begin, in pixels of the board: over the head of whoever is seen there, else so high above the ground. */
export function resolveFloatingTextAnchor({ store, ui, camera, elements }: BattleView, hex: Hex): TextAnchor | undefined {
  const { board } = elements;
  const state = store.getState();
  const key = hexKey(hex);
  const land = boardLand(state.terrainGrid, ui.getState().viewHeightCap);
  if (!board || !visibleHexes(state).has(key) || land.byKey.get(key)?.isCutAway) return undefined;
  const area = board.getBoundingClientRect();
  const { width, height } = area;
  const { x, y } = hexToPixel(hex);
  const head = y - liftAt(land, key) - combatTextSettings.fallbackHeadOffsetPx;
  const aboveHex = {
    x: width / 2 + (x + camera.pan.x) * camera.zoom,
    y: height / 2 + (head + camera.pan.y) * camera.zoom,
    width,
    height,
  };
  const unit = state.units.find((unit) => isActiveUnit(unit) && sameHex(unit.combatPos, hex));
  const box = unit && elements.units.get(unit.id)?.getBoundingClientRect();
  if (!box || box.width === 0) return aboveHex;
  const top = box.top - area.top;
  // a figure is taller than its element, a card is not
  const isCard = settingsStore.getState().combatUnitDisplayMode === 'card';
  return { ...aboveHex, x: box.left - area.left + box.width / 2, y: isCard ? top : Math.min(top, aboveHex.y) };
}
