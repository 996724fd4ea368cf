/*
 * Lets the player spend the chosen member's pending level-ups, or roll confirmed ones back. Picked
 * stats are collected in local state and go to confirmLevelUp only when the set is full. The camp
 * state's levelUpsDone numbers the level-up in the heading: a confirmation raises it, and a reset
 * of the shown member sets it back to 0. Both favours take their remaining uses from useAdStatus
 * and are disabled at zero.
 */
import './growth.css';
import { useState } from 'react';
import { confirmLevelUp, listLevelUpChoices, toggleLevelUpStat, type LevelUpChoice } from '../../../camp/levelUps';
import { signedNumber } from '../../../data/numbers';
import { onUseLevelUpRerollAd, onUseLevelUpResetAd } from '../../../game/placements';
import { askPlayer } from '../../../game/questions';
import { showToast } from '../../../game/toast';
import { useAdStatus } from '../../../game/useAdStatus';
import { statsPerLevelUp } from '../../../people/levels';
import type { Mercenary, RollKey } from '../../../people/types';
import { attempt, camp, show, useCamp, useMember } from '../campState';
import { leftToday, tell } from './favours';

/** For every new level the player raises three of the eight stats. */
export function LevelUpTab() {
  const member = useMember();
  if (!member) return <p className="nothing">请先选择一名战友</p>;
  // An empty list switches to the notice, but the reset stays on offer there, because allocations
  // confirmed earlier can still be rolled back.
  const choices = listLevelUpChoices(member);
  return (
    <div className="level-up scroll">
      {choices.length > 0 ? (
        <Gains member={member} choices={choices} />
      ) : (
        <>
          <p className="nothing">
            <b>当前角色暂无可分配升级点</b>
            战斗后获得经验并升级可进入此面板
          </p>
          <div className="favours">
            <ResetButton member={member} />
          </div>
          {member.levelUpAllocations.length === 0 && <p className="label">没有可回滚的加点记录</p>}
        </>
      )}
    </div>
  );
}

function Gains({ member, choices }: { readonly member: Mercenary; readonly choices: readonly LevelUpChoice[] }) {
  const [chosen, setChosen] = useState<readonly RollKey[]>([]);
  const done = useCamp((camp) => camp.levelUpsDone);
  const isFull = chosen.length === statsPerLevelUp;
  const confirm = () => {
    // A refused attempt returns here, so the picks stay for another try. On success they must be
    // emptied, or the same stats would already be marked for the next pending level.
    if (!attempt((party) => confirmLevelUp(party, member.id, chosen))) return;
    setChosen([]);
    show({ levelUpsDone: done + 1 });
  };
  return (
    <>
      <header>
        <h3>升级加点</h3>
        <b>
          第 {done + 1} 次升级（剩余 {member.pendingLevelUps} 次）
        </b>
        <p className="label">请选择 {statsPerLevelUp} 项属性并确认</p>
      </header>
      <div className="favours">
        <RerollButton memberId={member.id} />
        <ResetButton member={member} onReset={() => setChosen([])} />
      </div>
      <div className="gains">
        {choices.map((choice) => (
          <Gain
            key={choice.key}
            choice={choice}
            isChosen={chosen.includes(choice.key)}
            isOpen={!isFull}
            onPress={() => setChosen(toggleLevelUpStat(chosen, choice.key))}
          />
        ))}
      </div>
      <footer>
        <span>
          已选择{' '}
          <b className="num">
            {chosen.length}/{statsPerLevelUp}
          </b>
        </span>
        <button type="button" className="btn main" disabled={!isFull} onClick={confirm}>
          确认加点
        </button>
      </footer>
    </>
  );
}

interface GainProps {
  readonly choice: LevelUpChoice;
  readonly isChosen: boolean;
  /** Another stat may still be chosen. */
  readonly isOpen: boolean;
  readonly onPress: () => void;
}

/**
 * A chosen card stays enabled when the set is full, so that it can be pressed again to free a
 * place; the others wait until then. Two stars are drawn as ★★☆, since padEnd fills up to three
 * characters.
 */
const Gain = ({ choice, isChosen, isOpen, onPress }: GainProps) => (
  <button type="button" className="gain-card" aria-pressed={isChosen} disabled={!isChosen && !isOpen} onClick={onPress}>
    <span>{choice.label}</span>
    <b className="gain">+{choice.gain}</b>
    <small className="label">
      当前: {choice.current}
      {choice.adjustment !== 0 && ` (${signedNumber(choice.adjustment)})`}
    </small>
    <small className="talent" aria-label={`${choice.stars} 星`}>
      {'★'.repeat(choice.stars).padEnd(3, '☆')}
    </small>
  </button>
);

function RerollButton({ memberId }: { readonly memberId: string }) {
  const status = useAdStatus('LEVELUP_REROLL');
  return (
    <button
      type="button"
      className="btn"
      disabled={status.remainingToday <= 0}
      onClick={() => showToast(onUseLevelUpRerollAd(memberId), 2200)}
    >
      刷新(今日免广告) {leftToday(status)}
    </button>
  );
}

function ResetButton({ member, onReset }: { readonly member: Mercenary; readonly onReset?: () => void }) {
  const status = useAdStatus('LEVELUP_ATTRIBUTE_RESET');
  const count = member.levelUpAllocations.length;
  const reset = async () => {
    const question = `将回滚 ${member.name} 已确认的 ${count} 次升级加点，并返还为待分配次数。`;
    if (!(await askPlayer(question, { title: '确认重置加点', confirmText: '重置加点' }))) return;
    tell(onUseLevelUpResetAd(member.id));
    // Without pending level-ups there are no picks to clear, so the tab leaves onReset out in that
    // case.
    onReset?.();
    // The player's answer was awaited, so the camp state is read anew: another member may be
    // chosen by now, and his count must stay. A null memberId means that nobody was chosen
    // explicitly, and it counts as a match too.
    if (camp().memberId === member.id || camp().memberId === null) show({ levelUpsDone: 0 });
  };
  return (
    <button type="button" className="btn" disabled={count === 0 || status.remainingToday <= 0} onClick={reset}>
      重置已加点(今日免广告) {leftToday(status)}
    </button>
  );
}
