/*
 * Holds the words that the campaign's panel, introduction and guide show. The first line of the
 * short introduction is also the caption of the panel's picture until an ending's title replaces
 * it, so it must make sense alone.
 */
import type { RouteId } from '../../world/campaign/types';

/* The texts of the campaign's screen. An empty line is a pause. */

export const campaignIntroLines: readonly string[] = [
  '长平之后，天下未定。',
  '你不是史书中的王侯将相，只是一支在乱世里挣命求活的战团。',
  '',
  '每一次天下大事，都会逼你表态。',
  '是替秦廷开路，让统一更快到来；',
  '是替诸侯续命，在归秦车轮之下再争一口气；',
  '还是谁都不信，只为自己夺下一块能活下去的土地。',
];

/**
 * Begins with the short introduction, so an edit there changes both texts.
 */
export const campaignIntroLinesFull: readonly string[] = [
  ...campaignIntroLines,
  '',
  '你接下的每一纸委托，护送的每一车军粮，斩落的每一个目标，都会把战局推向不同方向。',
  '你可以观望，可以下注，也可以反复横跳；',
  '但你每一次选择，都会一点点积成自己的立场，也决定这支战团最终的归宿。',
  '',
  '兴，百姓苦；',
  '亡，百姓苦。',
  '',
  '你无法终结这个乱世，',
  '但你可以决定，自己是归秦、抗秦，还是自立。',
];

/**
 * The record's type demands a text for each route.
 */
export const campaignStanceText: Readonly<Record<RouteId, string>> = {
  QIN: '你已经明显倒向秦廷，这支战团正顺着天下归一的方向前进。',
  FEUDATORY: '你已经替诸侯站稳阵脚，接下来每一战都在为六国余焰续命。',
  SELF: '你已经走上自立之路，战团的地盘与人马将成为最后的依仗。',
};

/** The four terms that the guide explains. */
export const campaignGuide: readonly (readonly [term: string, meaning: string])[] = [
  ['天下归属', '表示秦廷、诸侯、自立三方势力的此消彼长。任一方占比达到 50% 后，战团会锁定对应主路线。'],
  ['天下大事', '当前正在发生的核心事件，会改变战局与特殊委托。'],
  ['路线影响', '记录战团在秦廷、诸侯、自立三条路线上的长期倾向。'],
  ['据点与终局', '声望和金钱达标后，可在据点页主动建立营寨。主路线锁定后，战局会转入对应终局。'],
];
