import type { CombatState, CombatUnit } from '../../combat/types';
import { hexKey } from '../../combat/rules/hex';
import { remembered } from '../../data/remember';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import type { TerrainRenderCell } from '../board/cells';
import { pawnPictureSize } from '../units/pawnBox';
import { corpseComposite } from './corpseComposer';
import { buildCorpseSpec, leavesCorpse } from './corpseSpec';

const fallenByCell = remembered((units: CombatState['units']): ReadonlyMap<string, readonly CombatUnit[]> => {
  const cells = new Map<string, CombatUnit[]>();
  for (const unit of units.filter(leavesCorpse)) {
    const key = hexKey(unit.combatPos);
    cells.set(key, [...(cells.get(key) ?? []), unit]);
  }
  return cells;
});

const specOf = remembered(buildCorpseSpec);

/** A figure's picture is laid out in this square on the board, alive or dead. */
const artSize = (): number => pawnPictureSize() * uiConfig.combatPawnArtScale;

/** Has the picture made before it is needed. Resolves when it is there, or can't be had. */
export async function prepareCorpse(view: BattleView, unit: CombatUnit): Promise<void> {
  const spec = specOf(unit);
  if (spec) await corpseComposite(spec, artSize(), view.requestRedraw).promise;
}

/** Draws the corpses on a cell; none while one of the dead is still shown standing. */
export function drawCorpses(
  context: CanvasRenderingContext2D,
  view: BattleView,
  { units }: CombatState,
  { key, x, topY }: TerrainRenderCell,
  isStanding: (unitId: string) => boolean,
): void {
  const fallen = fallenByCell(units).get(key);
  if (!fallen || fallen.some(({ id }) => isStanding(id))) return;
  const size = artSize();
  for (const unit of fallen) {
    const spec = specOf(unit);
    const picture = spec && corpseComposite(spec, size, view.requestRedraw).canvas;
    if (picture) context.drawImage(picture, x - size / 2, topY - size / 2, size, size);
  }
}
