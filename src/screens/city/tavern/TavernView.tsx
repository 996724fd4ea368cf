/*
 * Shows the tavern's contracts, with a notice about the band's own contract and the means to hand
 * it in or abandon it. TavernView works out once which contracts are on offer and whether a
 * hand-in is due, and passes both to one of two layouts: a single scrolling column, or on compact
 * landscape screens a Board with a list and a detail pane. Notice speaks of an unfinished
 * contract, or of a finished one that must be delivered elsewhere. Accepting and handing in are
 * left to Contract and HandIn.
 */
import './tavern.css';
import { useEffect, useState } from 'react';
import { canHandInHere, getContractQuote, listContracts } from '../../../city/tavern';
import { onTriggerTip } from '../../../game/tips';
import { useGame } from '../../../game/useGame';
import { abandonQuest } from '../../../game/worldHandlers';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { isCompactLandscape, useViewport } from '../../../ui/useViewport';
import { questReputationReward } from '../../../world/sim/contractRewards';
import { isRewardBarred } from '../../../world/sim/contracts';
import type { Quest } from '../../../world/types';
import { useCity, useParty } from '../cityState';
import { Contract } from './Contract';
import { checkpointLine, deadlineOf, questTypeLabel, starsOf } from './contractWords';
import { HandIn } from './HandIn';
import { QuestGroupBadge, QuestRewardBadges } from './QuestBadges';

/**
 * Maps a quest group to the tip that explains it. Another entry here is enough for the effect
 * below to cover another group.
 */
const tipsByGroup = { MAJOR_EVENT: 'city_tavern_major_event', FINALE: 'city_tavern_finale' } as const;

export function TavernView() {
  const city = useCity();
  const isCompact = isCompactLandscape(useViewport());
  const party = useParty();
  const isDue = canHandInHere(party, city);
  // every tavern offers the current stage of the finale, even if the band has accepted it elsewhere
  const ownStage = party.activeQuest?.finaleStageId;
  // The first test keeps ordinary contracts: without an active finale, both ids would be undefined
  // and thus equal, and the comparison alone would drop them. A finale contract is dropped only if
  // its stage is the one that the band has.
  const contracts = listContracts(city).filter(({ finaleStageId }) => !finaleStageId || finaleStageId !== ownStage);
  // Runs again when the city's list of quests is replaced, not at each render. However many quests
  // share a group, its tip is triggered once per run.
  useEffect(() => {
    for (const [group, tip] of Object.entries(tipsByGroup)) {
      if (city.quests.some(({ questGroup }) => questGroup === group)) onTriggerTip(tip);
    }
  }, [city.quests]);
  return isCompact ? (
    <Board contracts={contracts} isDue={isDue} />
  ) : (
    <div className="scroll contracts">
      <Notice isDue={isDue} />
      {isDue && <HandIn />}
      {contracts.map((quest) => (
        <Contract key={quest.id} quest={quest} />
      ))}
      {contracts.length === 0 && (
        <p className="nothing">
          暂无可接委托
          <small>过几日再来看看，也许会有新的任务</small>
        </p>
      )}
    </div>
  );
}

/**
 * For a completed contract that isn't due in this city. Types without an entry are sent back to
 * the city where they were accepted.
 */
const wayToHandIn: Readonly<Record<string, string>> = {
  DELIVERY: '契约已完成，请前往目的地城市交付',
  ESCORT: '商队已抵达，请前往目的地城市交付',
};

/** The heading, and the state of the band's own contract. */
function Notice({ isDue }: { readonly isDue: boolean }) {
  const { activeQuest: quest } = useParty();
  const isBarred = useGame(({ party, cities }) => isRewardBarred(party, cities));
  return (
    <header className="notice">
      <h2>契约公告</h2>
      <p className="label">在此处接取工作，赚取金币与声望</p>
      {quest && !quest.isCompleted && (
        <p className="warn">
          已有在身契约，需先完成当前任务{' '}
          {!quest.noDeadline && (
            <b className={`word ${quest.daysLeft <= 1 ? 'bad' : quest.daysLeft <= 2 ? 'warn' : 'label'}`}>{deadlineOf(quest)}</b>
          )}
          <AbandonButton />
        </p>
      )}
      {quest?.isCompleted && !isDue && (
        <p className="good">
          {wayToHandIn[quest.type] ?? '契约已完成，请返回接取城市交付'} {isBarred && <AbandonButton />}
        </p>
      )}
    </header>
  );
}

/**
 * Shown for an unfinished contract, and for a finished one only if its reward is barred. The 3
 * points in the title are fixed text, not read from the rule that deducts them.
 */
const AbandonButton = () => (
  <button type="button" className="btn grave" title="放弃当前契约（会扣除 3 点声望）" onClick={() => void abandonQuest()}>
    放弃当前契约
  </button>
);

interface BoardProps {
  readonly contracts: readonly Quest[];
  readonly isDue: boolean;
}

/** For low screens: the list of contracts, and the chosen one beside it. */
function Board({ contracts, isDue }: BoardProps) {
  // Holds the id, not the quest, so the choice survives when the list is rebuilt with new objects.
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Before the first choice, or once the chosen contract has left the list, the first one stands
  // in. With an empty list this is undefined and the detail pane stays empty, unless a hand-in is
  // due: that takes the pane whatever is chosen.
  const chosen = contracts.find(({ id }) => id === chosenId) ?? contracts[0];
  return (
    <div className="panes tavern">
      <section className="panel pane">
        <Notice isDue={isDue} />
        <h3 className="label">契约列表</h3>
        <div className="scroll list">
          {contracts.map((quest) => (
            <Entry key={quest.id} quest={quest} isChosen={quest === chosen} onChoose={() => setChosenId(quest.id)} />
          ))}
          {contracts.length === 0 && <p className="nothing">暂无可接委托</p>}
        </div>
      </section>
      <div className="scroll">{isDue ? <HandIn compact /> : chosen && <Contract key={chosen.id} quest={chosen} compact />}</div>
    </div>
  );
}

interface EntryProps {
  readonly quest: Quest;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
}

/**
 * A locked entry can still be chosen. It hides its gold, decisive battle and items, but its
 * difficulty, reputation and deadline stay readable.
 */
function Entry({ quest, isChosen, onChoose }: EntryProps) {
  const { rewardGold, isLocked } = getContractQuote(useParty(), quest);
  // A contract without a deadline gives undefined here, which is filtered out before joining so
  // that no separator is left dangling.
  const facts = [`难度 ${starsOf(quest)}`, `+${questReputationReward(quest)}`, deadlineOf(quest)];
  const checkpoint = checkpointLine(quest, '');
  return (
    <button type="button" className="row contract-entry" aria-current={isChosen} data-locked={isLocked} onClick={onChoose}>
      <span className="line">
        <small className="label">{questTypeLabel(quest)}</small>
        <QuestGroupBadge quest={quest} />
        <b className="title">{quest.title}</b>
        <ResourceAmount id="gold" className="end gold">
          {isLocked ? '???' : rewardGold}
        </ResourceAmount>
      </span>
      <small className="label">{facts.filter(Boolean).join(' · ')}</small>
      {!isLocked && checkpoint && <small className="bad">{checkpoint}</small>}
      {!isLocked && <QuestRewardBadges quest={quest} compact />}
    </button>
  );
}
