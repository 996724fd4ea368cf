/*
 * Shows how a battle ended: the headline and counts, then the people, the fallen before the
 * survivors, and at the bottom the ways on. The parent hands in the result, the party and the
 * callbacks, and nothing here changes them. The one piece of state is the id of the picked
 * casualty: a tapped row sets it, and the rescue panel gets the person found by it. Two conditions
 * worked out before the markup decide whether that panel appears and whether the rows of the
 * fallen can be tapped.
 */
import { useState, type CSSProperties, type ReactNode } from 'react';
import { Bust } from '../../combat-view/units/Bust';
import { restDayAfter } from '../../combat/result/completeBattle';
import type { BattleCasualty, BattleResult, BattleSurvivor } from '../../combat/result/types';
import { findHandInCity } from '../../world/sim/contracts';
import type { City, Party } from '../../world/types';
import { healthMeter } from '../../ui/health';
import { RevivePanel, type ReviveOffer } from './RevivePanel';
import { GemMaterials, Spoils } from './Spoils';

interface Props {
  readonly result: BattleResult;
  readonly party: Party;
  readonly cities: readonly City[];
  readonly notice?: string;
  readonly finalActionLabel: string;
  /**
   * Absent when this battle offers no rescue, as in the tutorial or a trial; the panel is then
   * left out whatever the outcome.
   */
  readonly revive?: ReviveOffer;
  /**
   * Decides the label of the last button: a plain "continue" when loot comes next, otherwise
   * `finalActionLabel`.
   */
  readonly lootFollows: boolean;
  /** The report lists gold and materials itself, because no choice of loot follows. */
  readonly tellsSpoils: boolean;
  /** Absent when the battle can't be repeated. */
  readonly onRetry?: () => void;
  readonly onContinue: () => void;
}

export function BattleReport({
  result,
  party,
  cities,
  notice,
  finalActionLabel,
  revive,
  lootFollows,
  tellsSpoils,
  onRetry,
  onContinue,
}: Props) {
  const { casualties, survivors, victory, isRetreat } = result;
  // The day can have a fraction, but the texts name a whole day. In the test a party at day 4.6 is
  // told day 7.
  const restDay = Math.floor(restDayAfter(party));
  // A rescued member has left the casualties, so the rescued ids count too. Without them the panel
  // would vanish as soon as the only dead member is saved: 0 casualties + 1 rescued is still more
  // than 0.
  const hasFallen = casualties.length + result.adRevivedIds.length > 0;
  // The panel belongs to a defeat, not to a retreat or a victory. It stays visible when no further
  // rescue is possible, because it then tells the reason.
  const isReviveShown = revive !== undefined && !victory && !isRetreat && hasFallen;
  // One rescue per battle, and only while the daily count lasts. When this is false, the rows of
  // the fallen turn into plain text and the panel gets no candidate, which removes its button.
  const mayRevive = isReviveShown && revive.remainingToday > 0 && result.adRevivedIds.length === 0;
  // Starts with the first of the fallen, so that the rescue button has a target before anything is
  // tapped; undefined when nobody fell.
  const [pickedId, setPickedId] = useState(casualties[0]?.id);
  // The picked id may have left the list after a rescue. Then the first remaining casualty takes
  // its place, or undefined if none remains.
  const picked = casualties.find(({ id }) => id === pickedId) ?? casualties[0];
  // Called for survivors as well, since the id is all it reads. Someone who isn't among the
  // party's mercenaries gets no portrait, and the row is shown without one.
  const faceOf = ({ id }: BattleCasualty) => {
    const person = party.mercenaries.find((member) => member.id === id);
    return person && <Bust person={person} />;
  };
  // The order numbers run on through the whole page: 1 for the counts, from 2 for the fallen, and
  // after them the survivors. With two fallen these have 2 and 3, and the first survivor has 4.
  return (
    <div className="report" data-outcome={victory ? 'victory' : isRetreat ? 'retreat' : 'defeat'}>
      <header className="outcome">
        <Outcome result={result} />
        {victory && party.activeQuest?.isCompleted && <ContractDone party={party} cities={cities} />}
        <p className="stats" style={place(1)}>
          持续 <b className="num">{result.roundsTotal}</b> 回合 · 歼敌 <b className="num">{result.enemiesKilled}</b>
          {result.enemiesRouted > 0 && (
            <>
              {' '}
              · 溃逃 <b className="num">{result.enemiesRouted}</b>
            </>
          )}
        </p>
        {tellsSpoils && <Spoils result={result} />}
        {tellsSpoils && <GemMaterials counts={result.gemMaterialRewards} />}
      </header>
      <section className="panel people">
        <h2 className="head">己方伤亡</h2>
        {/* the key lets the rows come in again when a rescued member has moved to the survivors */}
        <ul className="list scroll" key={casualties.length}>
          {casualties.map((casualty, index) => (
            <li key={casualty.id} style={place(index + 2)}>
              <CasualtyRow
                casualty={casualty}
                face={faceOf(casualty)}
                isPicked={mayRevive && casualty === picked}
                onPick={mayRevive ? () => setPickedId(casualty.id) : undefined}
              />
            </li>
          ))}
          {survivors.map((survivor, index) => (
            <li key={survivor.id} style={place(casualties.length + index + 2)}>
              <SurvivorRow survivor={survivor} face={faceOf(survivor)} isRetreat={isRetreat} restDay={restDay} />
            </li>
          ))}
        </ul>
      </section>
      <footer className="ways">
        {isReviveShown && (
          <RevivePanel offer={revive} candidate={mayRevive ? picked : undefined} result={result} restDay={restDay} />
        )}
        {notice && <p className="notice">{notice}</p>}
        {onRetry && (
          <button type="button" className="btn main" onClick={onRetry}>
            重试教学战斗
          </button>
        )}
        <button type="button" className={`btn ${onRetry ? '' : 'main'}`} onClick={onContinue}>
          {lootFollows ? (
            <>
              继续 <i className="i i-next" />
            </>
          ) : (
            finalActionLabel
          )}
        </button>
      </footer>
    </div>
  );
}

/** Rows come in one after another, in this order. */
const place = (order: number) => ({ '--order': order }) as CSSProperties;

function Outcome({ result: { victory, isRetreat, enemyName } }: { readonly result: BattleResult }) {
  // Victory is tested before retreat, in the same order as for `data-outcome` above, so headline
  // and styling agree. What is neither of the two is a defeat.
  const [sign, title, line] = victory
    ? ['i-blade', '战 斗 胜 利', `击败了 ${enemyName}`]
    : isRetreat
      ? ['i-banner', '成 功 撤 退', `从 ${enemyName} 处安全撤离`]
      : ['i-skull', '全 军 覆 没', `败于 ${enemyName} 之手`];
  return (
    <>
      <i className={`i ${sign}`} />
      <h1 className="inscription">{title}</h1>
      <p>{line}</p>
    </>
  );
}

/** Tells where to hand in the completed contract. Some need no handing in: they are paid when the report is closed. */
function ContractDone({ party: { activeQuest: quest }, cities }: Pick<Props, 'party' | 'cities'>) {
  // Without a quest or a matching city the text falls back to the city where the contract was
  // taken, without a name.
  const city = quest && findHandInCity(quest, cities);
  return (
    <p className="notice">
      <b className="good">✓ 契约目标已完成</b>
      {!quest?.autoTurnInOnComplete && (
        <>
          <br />
          {city ? `前往「${city.name}」交付契约以领取报酬` : '返回接取城市交付契约以领取报酬'}
        </>
      )}
    </p>
  );
}

interface CasualtyProps {
  readonly casualty: BattleCasualty;
  readonly face: ReactNode;
  readonly isPicked: boolean;
  /**
   * Absent when no rescue is possible. The row is then no button, and its label says "fallen"
   * instead of "can be rescued".
   */
  readonly onPick?: () => void;
}

function CasualtyRow({ casualty: { name, background }, face, isPicked, onPick }: CasualtyProps) {
  // Built once, because the same content goes either into a button or into a plain block.
  const facts = (
    <>
      {face}
      <span>
        <b>{name}</b> <span className="mark bad">阵亡</span>
        <small>{background}</small>
      </span>
      <span className="end label">{isPicked ? '已选中' : onPick ? '待救回' : '阵亡'}</span>
    </>
  );
  return onPick ? (
    <button type="button" className="row" aria-current={isPicked} onClick={onPick}>
      {facts}
    </button>
  ) : (
    <div className="row fallen">{facts}</div>
  );
}

interface SurvivorProps {
  readonly survivor: BattleSurvivor;
  readonly face: ReactNode;
  readonly isRetreat: boolean;
  /**
   * Already a whole day. It is shown for members who were rescued or cheated death, the two cases
   * that must rest.
   */
  readonly restDay: number;
}

/**
 * The limit itself still counts as lightly hurt: 18 of 60 is 30 percent and light, 12 of 60 is 20
 * percent and grave.
 */
const gravelyHurtBelowPercent = 30;

function SurvivorRow({ survivor, face, isRetreat, restDay }: SurvivorProps) {
  // Results may lack the list of new injuries, which then counts as empty. Recovery times are
  // shown rounded up to half days: 2.1 days are doubled to 4.2, raised to 5 and halved to 2.5.
  const { name, background, hpAfter, maxHp, xpGained, cheatedDeath, revivedByAd, newTemporaryInjuries = [] } = survivor;
  // Rounded before it is compared with the limit, so 59 of 200, which is 29.5 percent, becomes 30
  // and counts as light.
  const percent = Math.round((hpAfter / maxHp) * 100);
  // An injury makes a member hurt even at full health, and older injuries count like new ones.
  // Such a member gets the health meter and the mark for light wounds, since 100 percent is above
  // the limit.
  const isHurt = hpAfter < maxHp || survivor.temporaryInjuries.length > 0;
  const [fate, tone] = fateOf(survivor, isHurt, percent);
  return (
    <div className="row">
      {face}
      <span className="person">
        <span>
          <b>{name}</b> <span className={`mark ${tone}`}>{fate}</span>
          <small>{background}</small>
        </span>
        {isHurt && (
          <span className="meter hp" style={healthMeter(hpAfter, maxHp)}>
            <i className="i i-blood" />
            <span className="track" />
            <b className="num">
              {hpAfter}
              <small>/{maxHp}</small>
            </b>
          </span>
        )}
        {cheatedDeath && <Wound>永久战伤：{survivor.injuryTraitName ?? '未知'}</Wound>}
        {newTemporaryInjuries.map((injury) => (
          <Wound key={injury.templateId}>
            新增伤势：{injury.name}（{injury.effectText}，约 {Math.ceil(injury.recoveryDays * 2) / 2} 天）
          </Wound>
        ))}
        {(revivedByAd || cheatedDeath) && (
          <span className="label">
            {revivedByAd && '绝境救回，'}结算后休战至第 {restDay} 天
          </span>
        )}
      </span>
      <b className="end num">{isRetreat ? '已撤离' : revivedByAd ? '绝境救回' : `+${xpGained} XP`}</b>
    </div>
  );
}

/**
 * The first match wins, so a rescue or an escape from death hides how much health is left. The
 * percentage matters only for members who are hurt and have neither behind them. Returns the text
 * and the class that colours it.
 */
function fateOf({ revivedByAd, cheatedDeath }: BattleSurvivor, isHurt: boolean, percent: number): [string, string] {
  if (revivedByAd) return ['绝境生还', 'rescued'];
  if (cheatedDeath) return ['死里逃生', 'scarred'];
  if (!isHurt) return ['无恙', 'good'];
  return percent < gravelyHurtBelowPercent ? ['重伤', 'bad'] : ['轻伤', 'warn'];
}

const Wound = ({ children }: { readonly children: ReactNode }) => (
  <span className="label wound">
    <i className="i i-blood" /> {children}
  </span>
);
