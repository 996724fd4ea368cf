import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import type { BattleLayout } from '../battleUi';
import type { Point } from '../board/hexGeometry';
import { isSiegeMachine, isWallGate, landmarks, pawnBox, pawnPictureSize } from './pawnBox';
import { isBeast } from './pawnLayers';
import type { Bounds } from './terrainClipper';

/** What a unit's picture covers, from the point where it stands; its weapon and the ring on the ground don't count. */

const machines = {
  /** The doors and the wall around them; the rest of the house stands behind the walk on the wall. */
  wallGate: { left: -195, right: -70, top: -140, bottom: 10 },
  machine: { left: -65, right: 65, top: -95, bottom: 20 },
} satisfies Record<string, Bounds>;

/** Of the side of a figure's picture: from the middle to the side of its head and of its body. */
const manHalfWidths = [0.06, 0.1] as const;
const beastHalfWidths = [0.17, 0.17] as const;

function partsOf(unit: CombatUnit, layout: BattleLayout): readonly Bounds[] {
  if (isSiegeMachine(unit)) return [isWallGate(unit) ? machines.wallGate : machines.machine];
  const settings = settingsStore.getState();
  if (settings.combatUnitDisplayMode === 'card') {
    const { width, height } = pawnBox(layout, unit, settings);
    return [{ left: -width / 2, right: width / 2, top: -height / 2, bottom: height / 2 }];
  }
  const { head, block: chin } = landmarks(unit, settings);
  const side = pawnPictureSize(settings) * uiConfig.combatPawnArtScale;
  const [face, body] = (isBeast(unit) ? beastHalfWidths : manHalfWidths).map((share) => share * side) as [number, number];
  return [
    { left: -face, right: face, top: head.y, bottom: chin.y },
    { left: -body, right: body, top: chin.y, bottom: 0 },
  ];
}

const isOn =
  ({ x, y }: Point, margin = 0) =>
  ({ left, right, top, bottom }: Bounds): boolean =>
    x > left - margin && x < right + margin && y > top - margin && y < bottom;

/** With room for hat and weapon, if `margin` says so. */
export const isOnFigure = (unit: CombatUnit, point: Point, layout: BattleLayout, margin = 0): boolean =>
  partsOf(unit, layout).some(isOn(point, margin));

/** What has no face counts as a whole. */
export const isOnFace = (unit: CombatUnit, point: Point, layout: BattleLayout): boolean =>
  partsOf(unit, layout).slice(0, 1).some(isOn(point));
