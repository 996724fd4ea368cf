/*
 * Shows one contract on offer and carries out its acceptance. The quote for the current band
 * decides the gold, the button's words and whether the contract is locked or can be taken; a
 * locked one shows a refusal in place of its text, and question marks in place of its gold. A
 * click leads to accept, which takes the contract in the game's state, stores the new world and
 * reports the message, or shows a toast if that fails.
 */
import { getContractQuote, takeContract } from '../../../city/tavern';
import { returnToMap } from '../../../game/cityUpkeep';
import { gameStore, update } from '../../../game/gameStore';
import { onTriggerTip } from '../../../game/tips';
import { showToast } from '../../../game/toast';
import { errorMessageOr } from '../../../platform/errorMessage';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { WholeWords } from '../../../ui/WholeWords';
import { questReputationReward, withCurrentRewards } from '../../../world/sim/contractRewards';
import { questNationEffectsText } from '../../../world/sim/nations';
import type { Quest } from '../../../world/types';
import { tell, useParty } from '../cityState';
import { deadlineOf, patrolKillsOf, questTypeLabel, starsOf } from './contractWords';
import { QuestCheckpointNote, QuestGroupBadge, QuestRewardBadges } from './QuestBadges';

interface Props {
  readonly quest: Quest;
  /**
   * Moves the deadline into the difficulty line, even for a locked contract, and drops the words
   * for having none. The full layout has the deadline beside the button, where a locked contract
   * says that reputation is lacking.
   */
  readonly compact?: boolean;
}

/** A contract on offer. Without the required reputation, the player sees neither its text nor its reward. */
export function Contract({ quest, compact = false }: Props) {
  const party = useParty();
  // The quote depends on the party, so it is made anew at each render. Locked and acceptable are
  // separate answers: isLocked hides the details, while canAccept alone enables the button.
  const { rewardGold, isLocked, canAccept, label } = getContractQuote(party, quest);
  const { requiredReputation } = quest;
  return (
    <article className="panel contract" data-locked={isLocked}>
      <header>
        <span className="mark">{questTypeLabel(quest)}</span>
        <QuestGroupBadge quest={quest} />
        <h3>{quest.title}</h3>
        {requiredReputation ? (
          <span className={`mark end ${isLocked ? 'bad' : 'warn'}`}>
            {isLocked ? `需声望 ${requiredReputation}` : '高级委托'}
          </span>
        ) : null}
      </header>
      <p className="label">
        难度{compact ? ' ' : ': '}
        <span className="warn">{starsOf(quest)}</span>
        {compact && deadlineOf(quest) && ` · ${deadlineOf(quest)}`}
        {!compact && requiredReputation ? ` 需要声望: ${requiredReputation}` : null}
      </p>
      {isLocked ? <p className="tale">「此委托只接受声名远扬的战团。你们……还不够格。」</p> : <Matter quest={quest} />}
      <div className="pay">
        <ResourceAmount id="gold">{isLocked ? '???' : rewardGold}</ResourceAmount>
        {!isLocked && <OtherRewards quest={withCurrentRewards(quest, party)} />}
        {!compact &&
          (isLocked ? <span className="bad">声望不足</span> : <span className="label">{deadlineOf(quest) ?? '无时限'}</span>)}
        <button type="button" className={`btn end ${compact ? 'main' : ''}`} disabled={!canAccept} onClick={() => accept(quest)}>
          {label}
        </button>
      </div>
      {!isLocked && <QuestRewardBadges quest={quest} />}
    </article>
  );
}

/** The reputation and influence that a contract gives. */
const OtherRewards = ({ quest }: { readonly quest: Quest }) => (
  <>
    <ResourceAmount id="reputation">+{questReputationReward(quest)}</ResourceAmount>
    {quest.rewardInfluence ? <span>路线影响 +{quest.rewardInfluence}</span> : null}
  </>
);

/**
 * The text of an unlocked contract. The effects on nations stand inside the same quotation marks
 * as the description, with a space between them only if there are effects to tell.
 */
function Matter({ quest }: { readonly quest: Quest }) {
  const effects = questNationEffectsText(quest);
  return (
    <>
      <p className="tale">
        “{quest.description}
        {effects && ' '}
        <WholeWords>{effects}</WholeWords>”
      </p>
      <QuestCheckpointNote quest={quest} />
      {quest.type === 'PATROL' && (
        <p>
          任务目标：前往指定巡逻路段并击杀 <b>{patrolKillsOf(quest)}</b> 名敌人
        </p>
      )}
    </>
  );
}

/**
 * Reads the state at the moment of the click, not the party that was last rendered. It needs a
 * current city, since the contract is taken from there.
 */
function accept(quest: Quest): void {
  const game = gameStore.getState();
  try {
    const { world, message } = takeContract(game, game.currentCity!, quest.id);
    // The new world is stored only after takeContract has returned. If it throws, this step is
    // skipped and the game stays as it was.
    update(() => world);
    tell(message);
  } catch (error) {
    return showToast(errorMessageOr(error, '无法接受'));
  }
  // The catch branch returns, so the tip and the way back to the map follow only a contract that
  // was really taken.
  onTriggerTip('quest_first_accept');
  // with the contract, the band has set out for the camp
  if (quest.targetCampId) returnToMap();
}
