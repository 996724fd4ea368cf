import type { Camp, Party, WorldEntity } from '../../world/types';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import type { LayerStats, MapLayer } from '../mapLayer';

/** What a tap has found: where to go, and after whom. */
export interface ActorTarget {
  readonly x: number;
  readonly y: number;
  readonly entityId?: string;
}

/**
 * Figures and camps. A frame calls `setPlayer` and `beginFrame`, draws the camps, the way, the parties from north to south and the band,
 * and ends with `drawLabels`. `at` is the middle of the tile. Whoever has no picture yet isn't drawn: false, and the frame paints a
 * simple marker instead.
 */
export class WorldMapActors implements MapLayer {
  load(_onChange: () => void): void {}

  setPlayer(_party: Party): void {}

  beginFrame(_frame: MapFrame): void {}

  /** `entity`: its master stands for the camp, and a tap means him. */
  drawCamp(_frame: MapFrame, _camp: Camp, _at: ScreenPoint, _label: string, _entity?: WorldEntity): boolean {
    return false;
  }

  drawEntity(_frame: MapFrame, _entity: WorldEntity, _at: ScreenPoint): boolean {
    return false;
  }

  drawPlayer(_frame: MapFrame, _at: ScreenPoint): boolean {
    return false;
  }

  drawPath(_frame: MapFrame, _from: ScreenPoint, _to: ScreenPoint, _color?: string): void {}

  drawLabels(_frame: MapFrame): void {}

  /** Who was drawn at this point of the canvas in the last frame. */
  hitTest(_point: ScreenPoint): ActorTarget | null {
    return null;
  }

  getStats(): LayerStats {
    return { pending: 0, failures: [] };
  }

  dispose(): void {}
}
