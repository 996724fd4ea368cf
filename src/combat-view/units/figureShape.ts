import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import type { BattleLayout } from '../battleUi';
import type { Point } from '../board/hexGeometry';
import { isSiegeMachine, isWallGate, pawnBox, pawnPictureSize } from './pawnBox';
import { monsterOf } from './pawnLayers';
import type { Bounds } from './terrainClipper';

export type FigurePart = 'face' | 'body';

const box = (halfWidth: number, top: number, bottom = 0): Bounds => ({ left: -halfWidth, right: halfWidth, top, bottom });

const machines = {
  /** The doors and the wall around them. The rest of the gatehouse stands behind the wall walk. */
  wallGate: { left: -195, right: -70, top: -140, bottom: 10 },
  machine: box(65, -95, 20),
} satisfies Record<string, Bounds>;

/** What a unit's picture covers, from the point where it stands; its weapon and the ring on the ground don't count. */
function shapeOf(unit: CombatUnit, layout: BattleLayout): Partial<Record<FigurePart, Bounds>> {
  if (isSiegeMachine(unit)) return { body: isWallGate(unit) ? machines.wallGate : machines.machine };
  const settings = settingsStore.getState();
  if (settings.combatUnitDisplayMode === 'card') {
    const { width, height } = pawnBox(layout, unit, settings);
    return { face: box(width / 2, -height / 2, height / 2) };
  }
  const side = pawnPictureSize(settings) * uiConfig.combatPawnArtScale;
  const monster = monsterOf(unit);
  if (!monster) return { face: box(0.06 * side, -0.42 * side, -0.3 * side), body: box(0.13 * side, -0.3 * side) };
  // each kind is painted at a scale of its own
  const size = side * monster.scale;
  return { face: box(0.27 * size, -0.8 * size, -0.56 * size), body: box(0.45 * size, -0.8 * size) };
}

const isInside = ({ x, y }: Point, bounds: Bounds | undefined): boolean =>
  bounds !== undefined && x > bounds.left && x < bounds.right && y > bounds.top && y < bounds.bottom;

/** The part of a unit's figure that lies at a point, counted from where the unit stands. */
export function figurePartAt(unit: CombatUnit, point: Point, layout: BattleLayout): FigurePart | undefined {
  const { face, body } = shapeOf(unit, layout);
  return isInside(point, face) ? 'face' : isInside(point, body) ? 'body' : undefined;
}
