/*
 * Pairs a mentor with a trainee from the band, previews the lesson and starts it. The view keeps
 * just the two ids and looks the members up in the party on each render, so lists, figures and
 * numbers follow the party after a lesson. Both lists are the same component, given a render
 * function for the facts that matter on its side. The preview asks for a refusal and a quote
 * separately: the first governs the button, the second fills the table.
 */
import './people.css';
import { useRef, useState, type ReactNode, type Ref } from 'react';
import { getTrainingRefusal, startTraining } from '../../city/training';
import { Bust } from '../../combat-view/units/Bust';
import { Figure } from '../../combat-view/units/Figure';
import { findTraits } from '../../data/traits';
import { findMember } from '../../people/members';
import { unavailabilityLabel } from '../../people/roster';
import { getTrainingQuote, trainingCooldownLabel } from '../../people/training';
import type { Mercenary } from '../../people/types';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { perform, useCity, useParty } from './cityState';
import { Tally } from '../../ui/Tally';
import { TraitName } from '../../ui/TraitName';

export function TrainingView() {
  const party = useParty();
  const [mentorId, setMentorId] = useState<string | null>(null);
  const [traineeId, setTraineeId] = useState<string | null>(null);
  const mentor = findMember(party, mentorId);
  const trainee = findMember(party, traineeId);
  // Roll sets this on the section of the trainee list, so that choosing a mentor can scroll to it.
  const trainees = useRef<HTMLElement>(null);
  // With a trainee already chosen the page stays where it is, since the next step is no longer in
  // that list. The nearest option also leaves it unmoved when the list is fully in view.
  const chooseMentor = (id: string) => {
    setMentorId(id);
    // on a phone held tall, the second list lies below the screen's edge
    if (!trainee) trainees.current!.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  };
  return (
    <div className="panes training">
      <p className="intro">
        <b>老带新训练</b> <span className="label">支付高额训练费，让老兵带新人快速成长，并有机会传承正面特质</span>
      </p>
      <Roll title="导师名录" hint="任意可用成员都可担任导师" chosen={mentor} onChoose={chooseMentor}>
        {({ stats }) => (
          <>
            <span>近战 {stats.meleeSkill}</span>
            <span>胆识 {stats.resolve}</span>
          </>
        )}
      </Roll>
      <Roll ref={trainees} title="学员名录" hint="训练收益取决于导师等级差" chosen={trainee} onChoose={setTraineeId}>
        {({ hp, maxHp, xp }) => (
          <>
            <span>
              生命 {hp}/{maxHp}
            </span>
            <span>经验 {xp}</span>
          </>
        )}
      </Roll>
      <Lesson mentor={mentor} trainee={trainee} />
    </div>
  );
}

interface RollProps {
  /**
   * An ordinary prop here, passed on to the section element; only the trainee list is given one.
   */
  readonly ref?: Ref<HTMLElement>;
  readonly title: string;
  readonly hint: string;
  /**
   * Compared with the rows by identity, so it must be an object from the same party, not a copy.
   */
  readonly chosen: Mercenary | undefined;
  readonly onChoose: (id: string) => void;
  /** The numbers that matter for the choice. */
  readonly children: (member: Mercenary) => ReactNode;
}

function Roll({ ref, title, hint, chosen, onChoose, children }: RollProps) {
  const { mercenaries, day } = useParty();
  return (
    <section className="panel pane people" ref={ref}>
      <header className="head">
        <h2>{title}</h2>
      </header>
      <p className="label">{hint}</p>
      <div className="scroll list">
        {mercenaries.map((member) => {
          // The training cooldown takes precedence; the general reason for absence is asked for
          // only when there is none. The label only informs: the row stays clickable, and whether
          // the lesson may start is settled in Lesson.
          const absence = trainingCooldownLabel(member, day) ?? unavailabilityLabel(member, day);
          return (
            <button
              key={member.id}
              type="button"
              className="row"
              aria-current={member === chosen}
              onClick={() => onChoose(member.id)}
            >
              <Bust person={member} />
              <span className="who">
                <span className="line">
                  <b>{member.name}</b>
                  <span className={`end mark ${absence ? 'bad' : 'good'}`}>{absence ?? '可训练'}</span>
                </span>
                <small className="label">
                  {member.background} · Lv.{member.level}
                </small>
                <small className="facts">{children(member)}</small>
              </span>
            </button>
          );
        })}
      </div>
    </section>
  );
}

/**
 * Either side may be undefined. The pane is rendered from the start and shows each figure as it is
 * chosen, but data-open becomes true only once both are there.
 */
interface LessonProps {
  readonly mentor: Mercenary | undefined;
  readonly trainee: Mercenary | undefined;
}

function Lesson({ mentor, trainee }: LessonProps) {
  // Asked on every render, with null for a side not yet chosen; undefined means that training may
  // start. The rule has to refuse an incomplete pair, because the start button asserts that both
  // members exist.
  const refusal = getTrainingRefusal(useCity(), useParty(), mentor?.id ?? null, trainee?.id ?? null);
  // A member is an object or undefined, so this chain gives undefined or a quote, never false or
  // 0. The rows and data-open below depend on that.
  const quote = mentor && trainee && getTrainingQuote(mentor, trainee);
  // Without a quote the last four values are undefined, and the table shows -- in their place. The
  // chance is a fraction: 0.35 is multiplied by 100 and shown as 35%.
  const rows: readonly (readonly [label: string, value: ReactNode])[] = [
    ['导师', mentor?.name ?? '未选择'],
    ['学员', trainee?.name ?? '未选择'],
    ['训练费用', quote && <ResourceAmount id="gold">{quote.cost}</ResourceAmount>],
    ['训练经验', quote && `${quote.xp} XP`],
    ['双方冷却', quote && `${quote.cooldownDays} 天`],
    ['特质传承概率', quote && `${Math.round(quote.inheritChance * 100)}%`],
  ];
  return (
    <section className="panel pane sheet lesson" data-open={quote !== undefined}>
      <header className="head">
        <h2>训练预览</h2>
      </header>
      <div className="stage">
        {mentor && <Figure person={mentor} className="mentor" />}
        {trainee && <Figure person={trainee} className="trainee" />}
      </div>
      <div className="scroll">
        <Tally rows={rows.map(([label, value]) => [label, value ?? '--'])} />
        <h3 className="label">候选正面特质</h3>
        <p className="traits">
          {findTraits(quote?.candidateTraitIds ?? []).map((trait) => (
            <span key={trait.id} className="mark good">
              <TraitName trait={trait} />
            </span>
          ))}
          {!quote?.candidateTraitIds.length && '当前没有可传承的正面特质'}
        </p>
      </div>
      <footer className="deed">
        <p className="status">
          <span className="label">训练状态</span> <b className={refusal ? 'bad' : 'good'}>{refusal ?? '可以开始训练'}</b>
        </p>
        <button
          type="button"
          className="btn main"
          disabled={refusal !== undefined}
          onClick={() => perform((party, city) => startTraining(city, party, mentor!.id, trainee!.id), '训练失败')}
        >
          开始训练
        </button>
      </footer>
    </section>
  );
}
