/*
 * Reports on the stronghold from top to bottom: its condition, the raid in progress, key figures
 * and the bonuses in effect. Each section reads what it needs through hooks and takes no
 * properties, so they can be moved or removed independently. The raid phase steers most of it: it
 * decides whether the raid report appears, which facts it lists and whether a next raid is
 * announced. Locating the raiders and repairing are the actions offered.
 */
import type { ReactNode } from 'react';
import { ResourceAmount } from '../../ui/ResourceIcon';
import {
  builtBuildingCount,
  formatDayLabel,
  formatEffectValue,
  raidPhaseLabels,
  strongholdRankInfo,
  strongholdRankName,
  strongholdStatusHint,
} from '../../world/stronghold/labels';
import { getStrongholdIncomeSummary } from '../../world/stronghold/income';
import { getStrongholdBonuses, type StrongholdBonuses } from '../../world/stronghold/ranks';
import { isLooted } from '../../world/stronghold/stronghold';
import { strongholdStatFormats } from '../../world/stronghold/tables';
import { conditionOf, relocationDaysLeft } from './condition';
import { useGarrison } from './garrison';
import { RepairButton } from './RepairButton';
import { trackRaid, useCampaign, useParty, useRaid, useRouteText, useStronghold } from './strongholdState';

/**
 * The sections share one scrolling panel; the raid report drops out by itself when there is no
 * raid.
 */
export const InfoTab = () => (
  <div className="rooms single">
    <section className="panel room">
      <div className="scroll texts reports">
        <Condition />
        <RaidReport />
        <Figures />
        <Bonuses />
      </div>
    </section>
  </div>
);

/**
 * The hint is chosen from status and raid phase together, and the tone colours the bulletin to
 * match.
 */
function Condition() {
  const stronghold = useStronghold();
  return (
    <article className="bulletin" data-tone={conditionOf(stronghold).tone}>
      <h2>
        据点状态 <small className="end">主线 {useRouteText()}</small>
      </h2>
      <p>{strongholdStatusHint(stronghold.status, stronghold.raidPhase)}</p>
    </article>
  );
}

function RaidReport() {
  const stronghold = useStronghold();
  const { raidPhase } = stronghold;
  const raid = useRaid();
  const { sourceCampName, guardStrength, raidStrength, estimatedArrivalDays, phaseDaysRemaining } = raid;
  // Must stay below the hook calls. React needs the same hooks in the same order at each render,
  // and the phase can change while the page is open.
  if (raidPhase === 'NONE') return null;
  // After the looting the raiders are gone, so their origin and strength are left out and the
  // repair is offered.
  const haveLeft = raidPhase === 'RAIDED';
  // A marching band is measured by its arrival, every other phase by the days it has left.
  // MARCHING with an estimate of 2 gives 2 天抵达, or ? without an estimate; RAIDING with 1 day left
  // gives 1 天. A null remainder shows as a dash, while 0 still counts as a number.
  const timeLeft =
    raidPhase === 'MARCHING'
      ? `${estimatedArrivalDays ?? '?'} 天抵达`
      : phaseDaysRemaining === null
        ? '-'
        : `${phaseDaysRemaining} 天`;
  return (
    <article className="bulletin" data-tone={conditionOf(stronghold).tone}>
      <h2>
        据点军情 · {raidPhaseLabels[raidPhase]}
        <small className="end">影响半径 {strongholdRankInfo(stronghold).raidRadius} 格</small>
      </h2>
      <ul className="facts">
        {!haveLeft && <li>来源：{sourceCampName ?? '行军部队'}</li>}
        <li>守军：{guardStrength}</li>
        {!haveLeft && <li>敌军：{raidStrength || '集结中'}</li>}
        <li>剩余：{timeLeft}</li>
      </ul>
      <p className="label">世界事件，不占用当前委托；击败来袭敌军不会完成或替换当前委托，只结算正常战利品。</p>
      {(raidPhase === 'MARCHING' || raidPhase === 'RAIDING') && (
        <button type="button" className="btn main" onClick={() => trackRaid(stronghold)}>
          在地图上定位袭击队
        </button>
      )}
      {haveLeft && (
        <RepairButton>
          花费 <ResourceAmount id="gold">{raid.repairCost}</ResourceAmount> 立即修复
        </RepairButton>
      )}
    </article>
  );
}

/**
 * The figures of this one stronghold. Two of them take turns in the same place: the days left of a
 * relocation, or the day of the next raid. The latter is passed as null during a raid, so that no
 * new raid is announced while one is running.
 */
function Figures() {
  const { day } = useParty();
  const stronghold = useStronghold();
  const { entries } = getStrongholdIncomeSummary(useCampaign());
  const { members, places, defence } = useGarrison();
  const { raidPhase, integrity, status, nextRaidDay } = stronghold;
  const { label, tone } = conditionOf(stronghold);
  // A stronghold missing from the campaign's income entries shows as +0.
  const income = entries.find(({ strongholdId }) => strongholdId === stronghold.id)?.income ?? 0;
  const isMoving = status === 'RELOCATING';
  return (
    <dl className="figures">
      <Figure label="等级">{strongholdRankName(stronghold)}</Figure>
      <Figure label="状态">
        <span data-tone={raidPhase === 'NONE' ? undefined : tone}>
          {isLooted(stronghold) && <i className="i i-blood" />} {label}
        </span>
      </Figure>
      <Figure label="完整度">{integrity}</Figure>
      <Figure label="建筑">{builtBuildingCount(stronghold)}</Figure>
      {isMoving ? (
        <Figure label="迁移剩余">{relocationDaysLeft(stronghold, day)} 天</Figure>
      ) : (
        <Figure label="下次袭击">{formatDayLabel(raidPhase === 'NONE' ? nextRaidDay : null)}</Figure>
      )}
      <Figure label="驻扎">
        {members.length} / {places}
      </Figure>
      <Figure label="防卫">{defence}</Figure>
      <Figure label="每日收入">+{income}</Figure>
    </dl>
  );
}

/**
 * A term and its value for the list of definitions above; the value may be plain text or elements.
 */
const Figure = ({ label, children }: { readonly label: string; readonly children: ReactNode }) => (
  <div className="well">
    <dt className="label">{label}</dt>
    <dd>{children}</dd>
  </div>
);

/** What all strongholds together do for the band. */
function Bonuses() {
  // Taken from the whole campaign, so these bonuses don't change with the stronghold being viewed.
  const bonuses = getStrongholdBonuses(useCampaign());
  // Joins each line of the format table with its bonus and keeps those that do something. The
  // table sets the order, and a bonus without a value counts as 0 and is dropped. Negative values
  // are kept only for `percentReduction`: -0.1 stays in that format but vanishes in any other.
  const inEffect = strongholdStatFormats
    .map((line) => ({ ...line, value: bonuses[line.key as keyof StrongholdBonuses] ?? 0 }))
    .filter(({ value, format }) => value > 0 || (format === 'percentReduction' && value < 0));
  return (
    <article className="bonuses">
      <h2>据点加成</h2>
      {inEffect.length === 0 && <p className="label">当前还没有生效中的据点加成。</p>}
      <ul>
        {inEffect.map(({ key, label, format, value }) => (
          <li key={key}>
            {label} <b className="gain">{formatEffectValue(value, format)}</b>
          </li>
        ))}
      </ul>
    </article>
  );
}
