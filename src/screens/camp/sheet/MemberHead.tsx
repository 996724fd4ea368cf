/*
 * Draws the top of a member's sheet from the `member` prop, the current party and the camp layout.
 * Local state holds no more than whether the rename dialog is open and the text typed in it. A new
 * mark, a new name and a dismissal each go through `attempt`, and for the last two its result
 * decides what happens next: the dialog closes, or the member is deselected.
 */
import { useState, type CSSProperties, type FormEvent } from 'react';
import { dismissMember, getDismissalQuote, longestName, renameMember, setRosterMark } from '../../../camp/rosterManagement';
import { getRosterMark } from '../../../data/rosterMarks';
import { askPlayer } from '../../../game/questions';
import { getXpForLevel, isMaxLevel } from '../../../people/levels';
import { unavailabilityLabel } from '../../../people/roster';
import type { Mercenary } from '../../../people/types';
import { getDailyWage } from '../../../people/wages';
import { Dialog } from '../../../ui/Dialog';
import { useCampLayout } from '../campLayout';
import { attempt, handsFree, show, useParty } from '../campState';
import { RosterMarkPicker } from './RosterMarkPicker';

interface Props {
  readonly member: Mercenary;
}

/** The member's name, level and wage, with buttons to mark, rename and dismiss him. */
export function MemberHead({ member }: Props) {
  const [isRenaming, setIsRenaming] = useState(false);
  const { day } = useParty();
  const { form } = useCampLayout();
  const { id, name, background, level, xp } = member;
  const absence = unavailabilityLabel(member, day);
  // With 40 xp and a threshold of 100 this reads `40/100` in the compact form and `40/100 经验` in
  // the others. At the top level it is built but not shown, since 已满级 takes its place.
  const progress = `${xp}/${getXpForLevel(level)}${form === 'compact' ? '' : ' 经验'}`;
  return (
    <header className="member-head">
      <RosterMarkPicker
        mark={getRosterMark(member)}
        onChange={(markId) => attempt((party) => setRosterMark(party, id, markId))}
      />
      <div className="title">
        <h2 style={{ '--letters': name.length } as CSSProperties}>{name}</h2>
      </div>
      <p className="standing label">
        <span className="badge" data-standing={member.formationIndex === null ? 'reserve' : 'deployed'}>
          {member.formationIndex === null ? '后备' : '出战'}
        </span>{' '}
        {absence && <span className="badge">{absence}</span>} <span>{background}</span> <span>Lv.{level}</span>{' '}
        <span>({isMaxLevel(level) ? '已满级' : progress})</span> <span>日薪 {getDailyWage(member)}</span>
      </p>
      <button type="button" className="btn" onClick={() => setIsRenaming(true)}>
        改名
      </button>
      <DismissButton member={member} />
      {isRenaming && <RenameDialog member={member} onClose={() => setIsRenaming(false)} />}
    </header>
  );
}

function DismissButton({ member }: Props) {
  // The quote is taken anew on each render, so the fee on the button, the tooltip and the question
  // come from the same state of the party.
  const { fee, canDismiss, reason, question } = getDismissalQuote(useParty(), member);
  const dismiss = async () => {
    // if he can't be dismissed, `attempt` tells why, without a question first
    if (canDismiss && !(await askPlayer(question, { title: '解雇' }))) return;
    // `handsFree` is spread first so that the fields after it win. The dismissed member must not
    // stay selected, and the count of finished level-ups belonged to him.
    if (attempt((party) => dismissMember(party, member.id))) show({ ...handsFree, memberId: null, levelUpsDone: 0 });
  };
  // The button is marked `aria-disabled` and not `disabled`, because a disabled button gets no
  // clicks and `attempt` could then never tell the reason.
  return (
    <button
      type="button"
      className="btn grave"
      aria-disabled={!canDismiss}
      title={reason ?? `解雇 ${member.name}（遣散费 ${fee} 金）`}
      onClick={dismiss}
    >
      解雇(-{fee})
    </button>
  );
}

function RenameDialog({ member, onClose }: Props & { readonly onClose: () => void }) {
  // The dialog is mounted only while it is open, so each opening starts from the present name and
  // drops text that was cancelled before.
  const [text, setText] = useState(member.name);
  const confirm = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    // A name of blanks alone does nothing and leaves the dialog open, as does a refused rename, so
    // the typed text isn't lost. The trimming serves this test only: `renameMember` gets the text
    // as typed.
    if (text.trim() && attempt((party) => renameMember(party, member.id, text))) onClose();
  };
  return (
    <Dialog title="改名" className="question" onDismiss={onClose}>
      <form className="rename" onSubmit={confirm}>
        <label>
          为 {member.name} 设定新名字（最多{longestName}字）
          <input
            value={text}
            maxLength={longestName}
            placeholder="输入姓名..."
            autoFocus
            onChange={(event) => setText(event.target.value)}
          />
        </label>
        <div className="answers">
          <button type="button" className="btn" onClick={onClose}>
            取消
          </button>
          <button type="submit" className="btn main">
            确认
          </button>
        </div>
      </form>
    </Dialog>
  );
}
