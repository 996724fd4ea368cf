/*
 * Tells what the active contract still asks for, or where to hand it in once it is completed,
 * together with its deadline and rewards. The quest comes from the party and is passed down to the
 * parts, while each part reads positions and cities from the game by itself. Directions are
 * rounded inside the subscriptions, so the card doesn't render for every small step of the band.
 */
import { useShallow } from 'zustand/react/shallow';
import type { Game } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import { abandonQuest } from '../../game/worldHandlers';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { visionRadiusWhenEncamped } from '../../world/sim/camping';
import { questReputationReward } from '../../world/sim/contractRewards';
import {
  canDropQuest,
  findHandInCity,
  isHandedInAbroad,
  isOnPatrolGround,
  isRewardBarred,
  patrolPointOf,
} from '../../world/sim/contracts';
import { gateRefusal } from '../../world/sim/nations';
import { distanceBetween } from '../../world/sim/places';
import type { MapPoint, Quest } from '../../world/types';
import { findHuntTarget } from '../markers/huntTarget';
import { findQuestCity, getBearing, type Bearing } from './compass';

/** The contract that the band holds: what is left to do, where, and for what. */
export function QuestCard() {
  // The card can be rendered without a contract and then shows nothing.
  const quest = useGame(({ party }) => party.activeQuest);
  const canDrop = useGame(({ party, cities }) => canDropQuest(party, cities));
  if (!quest) return null;
  return (
    <div className="facts quest">
      <Deadline quest={quest} />
      <h3 className={quest.isCompleted ? 'good' : 'warn'}>{quest.title}</h3>
      {quest.isCompleted ? <HandIn quest={quest} /> : <Tasks quest={quest} />}
      <footer>
        <Rewards quest={quest} />
        {canDrop && (
          <button
            type="button"
            className="btn grave end"
            title="放弃当前契约（会扣除 3 点声望）"
            onClick={() => void abandonQuest()}
          >
            放弃契约
          </button>
        )}
      </footer>
    </div>
  );
}

interface Props {
  readonly quest: Quest;
}

/**
 * Two days or fewer are urgent, unless the quest has no deadline or is already completed.
 */
const isUrgent = ({ noDeadline, isCompleted, daysLeft }: Quest): boolean => !noDeadline && !isCompleted && daysLeft <= 2;
/**
 * One day or less gives bad, up to two give warn, and three give no class. It looks at the days
 * alone, so callers rule out quests without a deadline first.
 */
const urgencyOf = ({ daysLeft }: Quest): string => (daysLeft <= 1 ? 'bad' : daysLeft <= 2 ? 'warn' : '');

/**
 * The warning line above the title. The rewards repeat the days left for any unfinished quest with
 * a deadline, urgent or not.
 */
function Deadline({ quest }: Props) {
  if (!isUrgent(quest)) return null;
  const text = quest.daysLeft <= 1 ? '⚠ 契约仅剩最后 1 天，请立即完成' : `⚠ 契约剩余 ${quest.daysLeft} 天，请尽快完成`;
  return <p className={urgencyOf(quest)}>{text}</p>;
}

function Rewards({ quest }: Props) {
  const { rewardGold, noDeadline, isCompleted, daysLeft } = quest;
  return (
    <>
      <ResourceAmount id="gold">{rewardGold}</ResourceAmount>
      <ResourceAmount id="reputation">+{questReputationReward(quest)}</ResourceAmount>
      {!isCompleted && !noDeadline && <span className={urgencyOf(quest)}>时限 {daysLeft} 天</span>}
    </>
  );
}

// Done

const deeds: Readonly<Partial<Record<Quest['type'], string>>> = { DELIVERY: '货物已送达', ESCORT: '商队已抵达' };

/**
 * Names the city and points to it when it can be found, else falls back on a general instruction
 * by type of quest. The way disappears at a rounded distance of 0, and a barred reward adds the
 * reason for the refusal at the gate.
 */
function HandIn({ quest }: Props) {
  const city = useGame(({ cities }) => findHandInCity(quest, cities));
  // The city is already looked up above, so the function ignores the game and returns it; the
  // bearing still follows the band, whose position is read on each change.
  const bearing = useBearing(() => city);
  const isBarred = useGame(({ party, cities }) => isRewardBarred(party, cities));
  const place = isHandedInAbroad(quest.type) ? '前往目的地城市酒肆交付以领取报酬' : '返回接取契约的城市交付以领取报酬';
  return (
    <>
      <p className="good">✓ {deeds[quest.type] ?? '目标已消灭'}</p>
      <p>{city ? `前往「${city.name}」酒肆交付以领取报酬` : place}</p>
      {bearing && bearing.distance > 0 && <Way bearing={bearing} />}
      {city && isBarred && <p className="bad">{gateRefusal(city.faction)}</p>}
    </>
  );
}

// Still to be done

function Tasks({ quest }: Props) {
  const { type, targetEntityName, targetCityId, targetCityName } = quest;
  // Hunts and sieges get a compass to the quarry. A siege can show a destination besides, and the
  // name line is left out when the quest has no target name.
  const isFight = type === 'HUNT' || type === 'SIEGE';
  // an outpost belongs to no city: the compass alone leads there
  const namesCity = Boolean(targetCityId ?? targetCityName);
  return (
    <>
      {isFight && targetEntityName && (
        <p>
          {type === 'SIEGE' ? '攻城' : '讨伐'}「{targetEntityName}」
        </p>
      )}
      {isFight && <Quarry isNamed={Boolean(targetEntityName)} />}
      {type === 'PATROL' && <Patrol quest={quest} />}
      {(isHandedInAbroad(type) || (type === 'SIEGE' && namesCity)) && <Destination quest={quest} />}
    </>
  );
}

/** Renders its component again only when the rounded numbers or the direction change. */
const useBearing = (find: (game: Game) => MapPoint | undefined): Bearing | null =>
  useGame(
    useShallow((game) => {
      // Runs inside the subscription, so the place is found anew on each change. A missing place
      // gives null, which hides the direction or shows a substitute text.
      const place = find(game);
      return place ? getBearing(game.party, place) : null;
    }),
  );

const Way = ({ bearing: { direction, distance } }: { readonly bearing: Bearing }) => (
  <p className="fact">
    方向 {direction}
    <b>约 {distance} 格</b>
  </p>
);

/**
 * Points a needle at the target, red when it is within sight and brown otherwise. The needle is
 * drawn pointing up while an angle of 0 means east, so 90 degrees are added: a target in the
 * south, at 90, turns it by 180.
 */
function Quarry({ isNamed }: { readonly isNamed: boolean }) {
  const bearing = useGame(
    useShallow(({ party, entities, cities, isEncamped }) => {
      const quarry = findHuntTarget(party, entities, cities);
      if (!quarry) return null;
      // Uses the exact distance, not the rounded one that is displayed, and the sight radius that
      // applies in or out of camp.
      const isInSight = distanceBetween(party, quarry) <= visionRadiusWhenEncamped(isEncamped);
      // Kept flat, since the shallow comparison looks just one level deep; a nested bearing would
      // be a new object every time.
      return { ...getBearing(party, quarry), isInSight };
    }),
  );
  // No target found: a quest that names one says it is no longer there, and one without a name
  // shows nothing.
  if (!bearing) return isNamed ? <p className="label">目标已不在此地…</p> : null;
  return (
    <p className="fact">
      <svg className="needle" viewBox="0 0 20 20" aria-hidden="true">
        <polygon
          points="10,2 14,14 10,11 6,14"
          fill={bearing.isInSight ? '#ef4444' : '#b45309'}
          opacity="0.9"
          transform={`rotate(${bearing.angle + 90} 10 10)`}
        />
      </svg>
      方向 {bearing.direction}
      <b>约 {bearing.distance} 格</b>
    </p>
  );
}

/**
 * Until the patrol point has been reached, shows the way there. Afterwards it shows the kill
 * count, and if the band has left the ground, a warning with the direction back.
 */
function Patrol({ quest }: Props) {
  const bearing = useBearing(() => patrolPointOf(quest));
  const isThere = useGame(({ party }) => isOnPatrolGround(quest, party));
  // These defaults replace undefined fields, so a patrol without counts reads 0/0.
  const { patrolTargetName = '指定路段', patrolArrived, patrolKillsDone = 0, patrolKillsRequired = 0 } = quest;
  return (
    <>
      <p className="fact">
        <span className="label">巡逻区域</span>
        <b>{patrolTargetName}</b>
      </p>
      {isThere && <p className="good">已抵达区域，开始清剿</p>}
      {patrolArrived && !isThere && (
        <p className="fact">
          <span className="warn">已离开区域，击杀不计进度</span>
          <b>{bearing && `${bearing.direction} · ${bearing.distance} 格`}</b>
        </p>
      )}
      {patrolArrived && (
        <p className="fact">
          <span className="label">击杀进度</span>
          <b>
            {patrolKillsDone}/{patrolKillsRequired}
          </b>
        </p>
      )}
      {!patrolArrived && bearing && <Way bearing={bearing} />}
      {!patrolArrived && <p>目标：先抵达巡逻点</p>}
    </>
  );
}

/**
 * Lists only the types that differ from the delivery label used as the fallback.
 */
const destinationLabels: Readonly<Partial<Record<Quest['type'], string>>> = { ESCORT: '护送目的地', SIEGE: '攻城目标' };

/**
 * Prefers the name of the city found, then the name written in the quest, then a text for an
 * unassigned target. Without a city there is no bearing either, and the locating text stands in
 * for it.
 */
function Destination({ quest }: Props) {
  const city = useGame(({ cities }) => findQuestCity(quest, cities));
  const bearing = useBearing(() => city);
  return (
    <p className="fact">
      <span className="label">{destinationLabels[quest.type] ?? '运送目的地'}</span>
      {city?.name ?? quest.targetCityName ?? '待指派'}
      <b>{bearing ? `${bearing.direction} · ${bearing.distance} 格` : '定位中…'}</b>
    </p>
  );
}
