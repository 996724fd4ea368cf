/*
 * Draws the small marks that go with a contract: its group, its item rewards and a note on its
 * decisive battle. The words come from contractWords and the items from getQuestRewardItems for
 * the current party. Each component renders nothing when it has nothing to show, so callers can
 * place them without checking first.
 */
import { getQuestRewardItems } from '../../../city/tavern';
import type { ItemInstance } from '../../../data/items/types';
import { uiConfig } from '../../../data/uiConfig';
import { ItemIcon } from '../../../ui/items/ItemIcon';
import { rem } from '../../../ui/rem';
import type { Quest } from '../../../world/types';
import { useParty } from '../cityState';
import { checkpointLine, questGroupLabel } from './contractWords';

interface Props {
  readonly quest: Quest;
  readonly compact?: boolean;
}

export function QuestGroupBadge({ quest }: Props) {
  const label = questGroupLabel(quest);
  return label ? (
    <span className="group" data-group={quest.questGroup}>
      {label}
    </span>
  ) : null;
}

const extras: Readonly<Record<string, string>> = { BLUEPRINT: '额外图纸', ACCESSORY: '额外饰品' };

/**
 * Takes the label from the item's own type, so an item that is neither a blueprint nor an
 * accessory is still named as a reward.
 */
const extraLabel = ({ type }: ItemInstance): string => extras[type] ?? '额外奖励';

/** The items that a contract gives besides gold. */
export function QuestRewardBadges({ quest, compact = false }: Props) {
  const items = getQuestRewardItems(useParty(), quest);
  if (items.length === 0) return null;
  // One size serves as both width and height, so the icon's frame is square. Compact badges drop
  // the written name and keep it in the title.
  const size = rem(compact ? uiConfig.questRewardIconCompactSizePx : uiConfig.questRewardIconSizePx);
  return (
    <span className="extras" role="group" aria-label="契约物品奖励">
      {items.map((item) => (
        <span key={item.id} className="extra" data-type={item.type} title={item.name}>
          <span style={{ width: size, height: size }}>
            <ItemIcon item={item} />
          </span>
          {!compact && `${extraLabel(item)}：${item.name}`}
        </span>
      ))}
    </span>
  );
}

/** The decisive battle of a contract, how to prepare for it, and what a failure costs. */
export function QuestCheckpointNote({ quest }: Props) {
  const { preparationHint, failureConsequence } = quest;
  const checkpoint = checkpointLine(quest, '敌军：');
  // Any one of the three texts is enough for the box; each missing one just leaves out its line.
  if (!checkpoint && !preparationHint && !failureConsequence) return null;
  return (
    <div className="checkpoint">
      {checkpoint && <b>{checkpoint}</b>}
      {preparationHint && <p>准备：{preparationHint}</p>}
      {failureConsequence && <p>失败：{failureConsequence}</p>}
    </div>
  );
}
