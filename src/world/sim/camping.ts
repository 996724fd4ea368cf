import { requireCampaignConfig } from '../../data/campaignConfig';
import type { Party } from '../types';
import { isOpen } from './contracts';
import type { World } from './world';

/* Camping on the map: time, healing and repairs go faster, but enemies notice the band from farther away. */

const read = (key: string): number => Math.max(1, requireCampaignConfig(key));

export const worldCampConfig = Object.freeze({
  defaultTimeScale: read('worldCampDefaultTimeScale'),
  timeMultiplier: read('worldCampTimeMultiplier'),
  healMultiplier: read('worldCampHealMultiplier'),
  repairMultiplier: read('worldCampRepairMultiplier'),
  visionRadius: read('worldCampVisionRadius'),
  enemyDetectionMultiplier: read('worldCampEnemyDetectionMultiplier'),
});

/** How far the band sees, in tiles. */
export const worldVisionRadius = 6;

export const visionRadiusWhenEncamped = (isEncamped: boolean): number =>
  isEncamped ? Math.min(worldVisionRadius, worldCampConfig.visionRadius) : worldVisionRadius;

export const scaleTimeWhenEncamped = (timeScale: number, isEncamped: boolean): number =>
  (Number.isFinite(timeScale) ? Math.max(0, timeScale) : 0) * (isEncamped ? worldCampConfig.timeMultiplier : 1);

/** Why the band can't camp here and now; null when it can. */
export function worldCampRefusal({ activeQuest }: Party, gameMode: World['gameMode']): string | null {
  if (gameMode === 'TUTORIAL') return '教学期间暂不能扎营，请先完成当前引导。';
  return isOpen(activeQuest, 'ESCORT') ? '护送途中不能扎营，商队不会停下来等候。' : null;
}
