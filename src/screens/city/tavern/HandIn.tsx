/*
 * Presents the band's active contract for payment and hands it in. Rewards are worked out for the
 * band as it is now, then shown in a full or a compact layout. The button runs handIn, which
 * composes the message, completes the quest and only then reports it.
 */
import { getQuestRewardItems, handInMessage } from '../../../city/tavern';
import { gameStore } from '../../../game/gameStore';
import { onCompleteQuest } from '../../../game/worldHandlers';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { withCurrentRewards, questReputationReward } from '../../../world/sim/contractRewards';
import { isHandedInAbroad } from '../../../world/sim/contracts';
import type { Quest } from '../../../world/types';
import { tell, useParty } from '../cityState';
import { patrolKillsOf } from './contractWords';

/**
 * Only the types that end at a destination have their own thanks. The others fall back to the
 * sentence about a destroyed target.
 */
const thanks: Readonly<Record<string, string>> = {
  DELIVERY: '货物已安全送达，委托人对你的表现非常满意。',
  ESCORT: '商队已安全抵达，委托人对你的表现非常满意。',
};

/** The band's completed contract, in the city that pays for it. */
export function HandIn({ compact = false }: { readonly compact?: boolean }) {
  // Whether the contract is completed, and due in this city, is not checked here. The caller must
  // do so, as TavernView does with isDue; without an active quest nothing is rendered.
  const party = useParty();
  const { activeQuest } = party;
  if (!activeQuest) return null;
  const quest = withCurrentRewards(activeQuest, party);
  return (
    <article className="panel contract hand-in">
      <header>
        <span className="seal">成</span>
        <span className="mark good">任务完成</span>
        <h3>✓ {quest.title}</h3>
      </header>
      <p className="tale">{thanks[quest.type] ?? '目标已消灭，委托人对你的表现非常满意。'}</p>
      {!compact && <Done quest={quest} />}
      <div className="pay">
        {compact && <span className="label">奖励：</span>}
        <ResourceAmount id="gold">+{quest.rewardGold}</ResourceAmount>
        <ResourceAmount id="reputation">+{questReputationReward(quest)}</ResourceAmount>
        {compact ? <Extras quest={quest} /> : quest.rewardInfluence ? <span>路线影响 +{quest.rewardInfluence}</span> : null}
        <button type="button" className="btn main end" onClick={handIn}>
          交付契约
        </button>
      </div>
    </article>
  );
}

/**
 * Tells the items apart by identity: the very object held in rewardItem is called an extra item,
 * and whatever else is listed counts as an accessory. A copy of rewardItem would therefore get the
 * wrong label.
 */
const Extras = ({ quest }: { readonly quest: Quest }) =>
  getQuestRewardItems(useParty(), quest).map((item) => (
    <span key={item.id}>
      {item === quest.rewardItem ? '额外物品' : '额外饰品'}：{item.name}
    </span>
  ));

/**
 * The key type demands a word for each quest type. Deliveries are worded differently here than in
 * questTypeLabel, so the two tables are not interchangeable.
 */
const kinds: Readonly<Record<Quest['type'], string>> = {
  HUNT: '讨伐',
  ESCORT: '护送',
  PATROL: '巡逻',
  DELIVERY: '押运',
  SIEGE: '攻城',
};

/**
 * Facts that don't apply become falsy and are filtered out before joining. A patrol with 3 kills
 * of 5 ends in 清剿: 3/5, and one without a count starts from 0.
 */
function Done({ quest }: { readonly quest: Quest }) {
  const { type, targetEntityName, targetCityName, patrolKillsDone = 0 } = quest;
  // deliveries and escorts had a city as their goal, even if they also name an enemy
  const isAbroad = isHandedInAbroad(type);
  const facts = [
    `类型: ${kinds[type]}`,
    !isAbroad && targetEntityName && `目标:「${targetEntityName}」`,
    isAbroad && `目的地: ${targetCityName || '待指派'}`,
    type === 'PATROL' && `清剿: ${patrolKillsDone}/${patrolKillsOf(quest)}`,
  ];
  return <p className="label">{facts.filter(Boolean).join(' ')}</p>;
}

/** The message is made first: it leaves out blueprints that the band knows, and afterwards it knows this one. */
function handIn(): void {
  // The button exists only while there is an active quest, which is why it can be asserted below.
  // This party is the one from before completion.
  const { party } = gameStore.getState();
  const message = handInMessage(party, party.activeQuest!);
  onCompleteQuest();
  tell(message);
}
