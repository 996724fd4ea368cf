import { findTargetCity, isHandedInAbroad } from '../../world/sim/contracts';
import type { City, MapPoint, Quest } from '../../world/types';

/** Where something lies, seen from the band. */
export interface Bearing {
  /** In whole tiles. */
  readonly distance: number;
  /** Whole degrees clockwise from the east. */
  readonly angle: number;
  readonly direction: string;
}

/** Clockwise from the east; each reaches an eighth of a turn. */
const directions = ['东', '东南', '南', '西南', '西', '西北', '北', '东北'];

/** The map's rows count southwards. */
export function getBearing(from: MapPoint, to: MapPoint): Bearing {
  const degrees = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
  const angle = (degrees + 360) % 360;
  return {
    distance: Math.round(Math.hypot(to.x - from.x, to.y - from.y)),
    angle: Math.round(angle),
    direction: directions[Math.floor((angle + 22.5) / 45) % 8]!,
  };
}

/** Where a delivery, an escort or a siege leads. */
export const findQuestCity = (quest: Quest, cities: readonly City[]): City | undefined =>
  isHandedInAbroad(quest.type) || quest.type === 'SIEGE' ? findTargetCity(quest, cities) : undefined;
