/*
 * Finds the tree named in the unit's behaviour config and calls it with the context and that
 * config.
 */
import { type BossBehaviorTree, getAiBehaviorConfig } from '../../../data/creatures';
import type { AiAction, AiContext } from '../context';
import { ghost } from './ghost';
import { qingqiu } from './qingqiu';
import { qiongqi } from './qiongqi';
import { shankuiBoss, shankuiMinion } from './shankui';
import { taoyan } from './taoyan';
import type { BossTree } from './tree';

/**
 * The type demands an entry for each tree name, so a new name without one does not compile. Both
 * TAOYAN names share a tree and can differ only through their config.
 */
const trees: Readonly<Record<BossBehaviorTree, BossTree>> = {
  SHANKUI_BOSS: shankuiBoss,
  SHANKUI_MINION: shankuiMinion,
  TAOYAN: taoyan,
  TAOYAN_MINION: taoyan,
  GHOST: ghost,
  QIONGQI: qiongqi,
  QINGQIU: qingqiu,
};

/** Null for everybody who has no tree. */
export function runBossBehaviorTree(context: AiContext): AiAction | null {
  const config = getAiBehaviorConfig(context.unit);
  return config?.behaviorTree ? trees[config.behaviorTree](context, config) : null;
}
