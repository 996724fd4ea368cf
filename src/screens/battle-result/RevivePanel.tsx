/*
 * Offers to bring back the picked casualty and explains the state of that offer. Pressing the
 * button either opens a question or, if the player has switched that off, starts the rescue at
 * once; both ways end in `run`, which awaits the offer and shows its answer. Whether someone has
 * been rescued is read from the result in the props, not remembered here.
 */
import { useState } from 'react';
import type { BattleCasualty, BattleResult } from '../../combat/result/types';
import { readStored, store } from '../../platform/storage';
import { Dialog } from '../../ui/Dialog';

/** The favour that rescues one of the fallen. `run` returns the text for the player. */
export interface ReviveOffer {
  readonly label: string;
  readonly remainingToday: number;
  readonly dailyLimit: number;
  /** Granted at once, without an ad. */
  readonly isFree: boolean;
  /**
   * An empty text shows no message. The panel treats a rejected promise in the same way.
   */
  readonly run: (memberId: string) => Promise<string>;
}

interface Props {
  readonly offer: ReviveOffer;
  /** Absent when nobody can be rescued any more. */
  readonly candidate?: BattleCasualty;
  readonly result: BattleResult;
  readonly restDay: number;
}

/**
 * Holds the choice not to be asked again. Under another key the question would appear again for
 * everyone who had hidden it.
 */
const confirmHiddenKey = 'yewlark_defeat_revive_confirm_hidden_v1';

export function RevivePanel({ offer, candidate, result, restDay }: Props) {
  const [isAsking, setIsAsking] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const [message, setMessage] = useState('');

  // Closes the question before waiting, so it can't be confirmed twice, and blocks the button
  // until the answer is there.
  async function run(): Promise<void> {
    if (!candidate) return;
    setIsAsking(false);
    setIsBusy(true);
    // A failure becomes an empty text, so that the lines after it still run and the button is
    // released.
    const answer = await offer.run(candidate.id).catch(() => '');
    setIsBusy(false);
    if (answer) setMessage(answer);
  }
  // Anything but the stored text "true", including nothing stored, leads to the question.
  const ask = () => (readStored(confirmHiddenKey) === 'true' ? void run() : setIsAsking(true));
  const busyLabel = offer.isFree ? '救援生效中...' : '广告请求中...';

  return (
    <section className="revive">
      <p>{describe(offer, result, candidate, restDay)}</p>
      {candidate && (
        <button type="button" className="btn" disabled={isBusy} onClick={ask}>
          {isBusy ? busyLabel : offer.isFree ? '直接救援' : '救援'}
        </button>
      )}
      {message && <p role="status">{message}</p>}
      {isAsking && candidate && (
        <ReviveQuestion
          name={candidate.name}
          restDay={restDay}
          isFree={offer.isFree}
          onCancel={() => setIsAsking(false)}
          onConfirm={run}
        />
      )}
    </section>
  );
}

/**
 * The order matters. After the day's last rescue both conditions hold, and the player should read
 * about the rescued member rather than the used-up count.
 */
function describe(offer: ReviveOffer, result: BattleResult, candidate: BattleCasualty | undefined, restDay: number): string {
  if (result.adRevivedIds.length > 0) return `本场已经救回过一名成员，结算后该成员将休战至第 ${restDay} 天。`;
  if (offer.remainingToday <= 0) return `${offer.label || '绝境求生'}今日次数已用尽。`;
  // The last entry is `false` when an ad is needed; the filter drops it before the sentences are
  // joined.
  return [
    `当前救援目标：${candidate?.name ?? '未选择'}。救回后会在结算时休战至第 ${restDay} 天。`,
    `今日剩余 ${offer.remainingToday}/${offer.dailyLimit}。`,
    offer.isFree && '今日免广告已生效，本次将直接救援。',
  ]
    .filter(Boolean)
    .join(' ');
}

interface QuestionProps {
  readonly name: string;
  readonly restDay: number;
  readonly isFree: boolean;
  readonly onCancel: () => void;
  readonly onConfirm: () => void;
}

function ReviveQuestion({ name, restDay, isFree, onCancel, onConfirm }: QuestionProps) {
  const [staysHidden, setStaysHidden] = useState(false);
  const confirm = () => {
    // Stored only on confirming. Cancelling discards the tick, and the question comes again next
    // time.
    if (staysHidden) store(confirmHiddenKey, 'true');
    onConfirm();
  };
  return (
    <Dialog title="救援说明" className="question" onDismiss={onCancel}>
      <p>将救回 {name}，并在结算时以 1 点生命归队。</p>
      <p>不会获得永久重伤，但需休战至第 {restDay} 天，期间不能上场。</p>
      <p>{isFree ? '今日已解锁免广告，本次会直接生效。' : '完整看完激励视频后才会生效。'}</p>
      <button type="button" className="btn quiet" aria-pressed={staysHidden} onClick={() => setStaysHidden(!staysHidden)}>
        {staysHidden && '✓ '}下次不再提示
      </button>
      <div className="answers">
        <button type="button" className="btn" onClick={onCancel}>
          取消
        </button>
        <button type="button" className="btn main" onClick={confirm}>
          继续救援
        </button>
      </div>
    </Dialog>
  );
}
