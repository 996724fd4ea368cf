import { hexKey, sameHex } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';
import type { BattleView } from '../battleView';
import { boardLand, liftAt } from '../board/cells';
import { hexToPixel, type Point } from '../board/hexGeometry';
import { visibleHexes } from '../selection';
import { type Landmarks, landmarks, pawnStand } from '../units/pawnBox';
import { combatTextSettings, type TextAnchor } from './textGroups';

/** Texts start at the face; higher up they would cover the man behind. */
const faceOf = ({ head, block }: Landmarks): Point => ({ x: head.x, y: (head.y + block.y) / 2 });

/**
 * Where texts over a hex begin, in pixels of the board area: at the head of the unit that stands or fell there, else at a fixed height
 * above the ground. Undefined while the hex is out of sight.
 */
export function resolveFloatingTextAnchor({ store, ui, camera, elements }: BattleView, hex: Hex): TextAnchor | undefined {
  const state = store.getState();
  const key = hexKey(hex);
  const land = boardLand(state, ui.getState().viewHeightCap);
  if (!elements.board || !visibleHexes(state).has(key) || land.byKey.get(key)?.isCutAway) return undefined;
  const here = state.units.filter((unit) => !unit.hasEscaped && sameHex(unit.combatPos, hex));
  const unit = here.find(({ isDead }) => !isDead) ?? here.at(-1);
  const { x, y } = unit ? pawnStand(state, unit, land) : { ...hexToPixel(hex), y: hexToPixel(hex).y - liftAt(land, key) };
  const head = unit ? faceOf(landmarks(unit)) : { x: 0, y: -combatTextSettings.fallbackHeadOffsetPx };
  const { width, height } = elements.size;
  return {
    x: width / 2 + (x + head.x + camera.pan.x) * camera.zoom,
    y: height / 2 + (y + head.y + camera.pan.y) * camera.zoom,
    width,
    height,
  };
}
