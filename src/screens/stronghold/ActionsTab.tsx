/*
 * Draws the stronghold page for actions on the map: defending, sending or dismissing patrols, and
 * sending caravans. The defence card picks its text and its button from the raid phase and the
 * stronghold's status, while the patrol card compares the patrols on the map with a limit. Most
 * changes go through `perform`, whose callback gets the game to work on, so a click doesn't rely
 * on rendered values for anything that may have moved on. Dismissing patrols is the exception: it
 * asks first, then filters the entity list directly with `update`.
 */
import { useState } from 'react';
import { showToast } from '../../game/toast';
import { update } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import { ConfirmDialog } from '../../ui/ConfirmDialog';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { startStrongholdDefense } from '../../world/stronghold/founding';
import { raidPhaseLabels } from '../../world/stronghold/labels';
import {
  countStrongholdPatrols,
  dispatchStrongholdPatrol,
  getMaxPatrolsPerStronghold,
  getPatrolCost,
  isStrongholdPatrol,
} from '../../world/stronghold/patrols';
import type { StrongholdRaidStatus } from '../../world/stronghold/raidStatus';
import { isLooted } from '../../world/stronghold/stronghold';
import type { Stronghold } from '../../world/stronghold/types';
import { CaravanPicker } from './CaravanPicker';
import { conditionOf } from './condition';
import type { PageProps } from './pages';
import { RepairButton } from './RepairButton';
import { perform, trackRaid, useParty, useRaid, useStronghold } from './strongholdState';

/**
 * The page properties go on to the caravan picker whole, because the chosen city lives with the
 * caller and not in this tab. A looted stronghold closes the picker; the other two cards decide
 * for themselves what to offer.
 */
export function ActionsTab(page: PageProps) {
  const stronghold = useStronghold();
  return (
    <div className="rooms actions">
      <h2>地图行动</h2>
      <DefenceCard />
      <PatrolCard />
      <section className="panel room">
        <h3 className="head">派出商队</h3>
        <p>需要驿站。选择目标城邑，商队安全返回据点后才会建立商路。</p>
        <CaravanPicker {...page} isClosed={isLooted(stronghold)} />
      </section>
    </div>
  );
}

/** A battle must still be won for it: for its founding, for its next rank, or against a siege. */
const isContested = ({ status }: Stronghold): boolean => ['CONTESTED', 'UPGRADING', 'UNDER_SIEGE'].includes(status);

/**
 * Gives the sentence for the current raid phase. Only NONE looks at the status as well: an
 * UPGRADING stronghold with no raid gets the text about its battle, an ACTIVE one the text about
 * routine patrols.
 */
function describeDefence(stronghold: Stronghold, { sourceCampName, repairCost }: StrongholdRaidStatus): string {
  // All five texts are built on each call, whatever the phase, so each must cope with data that
  // belongs to another phase. That is why a missing camp name has a fallback even outside WARNING.
  const texts = {
    NONE: isContested(stronghold) ? '建立或扩建守卫战仍按原有单场任务完成。' : '守卫队会自动巡防；日常据点军情不占用当前委托。',
    WARNING: `${sourceCampName ?? '附近敌营'}正在集结；出发前清除敌营可取消本轮袭击。`,
    MARCHING: '来袭敌军正在地图上向据点行军，可由守卫、巡逻队或玩家截击。',
    RAIDING: '来袭敌军正在掠夺，据点收入减半；仍可在地图上直接截击。',
    RAIDED: `据点停摆，可支付 ${repairCost} 金立即修复，或等待自然恢复。`,
  };
  // The phase itself is the key, so a new raid phase needs a text here.
  return texts[stronghold.raidPhase];
}

/**
 * Offers at most one kind of action at a time. RAIDED gives the repair, the other raid phases give
 * tracking on the map, and NONE gives the defence battle, but only while the stronghold is
 * contested. A peaceful one, say ACTIVE with phase NONE, shows its text and no button.
 */
function DefenceCard() {
  const { activeQuest } = useParty();
  const stronghold = useStronghold();
  const raid = useRaid();
  const { raidPhase, id } = stronghold;
  // Only the id is taken from the render; party and cities come from the game that `perform`
  // passes in. The button calling this is disabled while any quest is active, as the defence
  // battle becomes the quest itself.
  const defend = () => perform(({ party, cities }) => startStrongholdDefense(party, cities, id), '守卫战目标已出现在地图上。');
  return (
    <section className="panel room" data-tone={raidPhase === 'NONE' ? undefined : conditionOf(stronghold).tone}>
      <h3 className="head">{raidPhase === 'NONE' ? '据点防线' : `据点军情 · ${raidPhaseLabels[raidPhase]}`}</h3>
      <p>{describeDefence(stronghold, raid)}</p>
      {raidPhase === 'RAIDED' && (
        <RepairButton>
          支付 <ResourceAmount id="gold">{raid.repairCost}</ResourceAmount> 修复
        </RepairButton>
      )}
      {raidPhase !== 'NONE' && raidPhase !== 'RAIDED' && (
        <button type="button" className="btn main" onClick={() => trackRaid(stronghold)}>
          {raidPhase === 'WARNING' ? '在地图上定位来源敌营' : '在地图上定位袭击队'}
        </button>
      )}
      {raidPhase === 'NONE' && isContested(stronghold) && (
        <>
          {activeQuest && <p className="warn">先处理当前委托。</p>}
          <button type="button" className={activeQuest ? 'btn' : 'btn main'} disabled={activeQuest !== null} onClick={defend}>
            组织守卫
          </button>
        </>
      )}
    </section>
  );
}

/**
 * Counts this stronghold's patrols among the map's entities and compares them with the limit. With
 * a limit of 2, a second patrol disables the button and brings up the advice to dismiss; the limit
 * holds for each stronghold by itself.
 */
function PatrolCard() {
  const { id } = useStronghold();
  const entities = useGame((game) => game.entities);
  const count = countStrongholdPatrols(entities, id);
  const limit = getMaxPatrolsPerStronghold();
  const isFull = count >= limit;
  // The patrols are counted again from the game at the time of the click. Passing the rendered
  // `count` instead could let an outdated number decide about the limit.
  const send = () => perform((game) => dispatchStrongholdPatrol(game.party, id, countStrongholdPatrols(game.entities, id)));
  return (
    <section className="panel room">
      <h3 className="head">派出巡逻</h3>
      <p>
        花费 <ResourceAmount id="gold">{getPatrolCost()}</ResourceAmount> 组织人手，在地图上拦截来袭敌军与普通敌人。
      </p>
      <p>
        当前据点巡逻队：{count} / {limit}
      </p>
      <button type="button" className="btn" disabled={isFull} onClick={send}>
        <span>
          派出巡逻 · <ResourceAmount id="gold">{getPatrolCost()}</ResourceAmount>
        </span>
      </button>
      {isFull && <p className="label">先解散已有巡逻队，才能继续派出。</p>}
      <Dismissal strongholdId={id} count={count} />
    </section>
  );
}

interface DismissalProps {
  readonly strongholdId: string;
  /**
   * Patrols on the map now; zero disables the button, and the number is quoted in the question and
   * in the toast.
   */
  readonly count: number;
}

/**
 * Holds the question and the removal together: the first button only opens the dialog, and nothing
 * changes until `dismiss` runs from its confirmation.
 */
function Dismissal({ strongholdId, count }: DismissalProps) {
  const [isAsking, setIsAsking] = useState(false);
  const dismiss = () => {
    setIsAsking(false);
    // Keeps every entity that is no stronghold patrol, and patrols of other strongholds. Both
    // tests are needed: without the id, dismissing here would clear the patrols of all
    // strongholds. The party isn't touched, so no gold comes back, as the question warns.
    update(({ entities }) => ({
      entities: entities.filter((entity) => !isStrongholdPatrol(entity) || entity.strongholdId !== strongholdId),
    }));
    // `count` still has the value of the render that made this handler, so the toast tells how
    // many there were before the removal and not 0.
    showToast(`已解散当前据点巡逻队 ${count} 支。`);
  };
  return (
    <>
      <button type="button" className="btn grave" disabled={count === 0} onClick={() => setIsAsking(true)}>
        解散当前据点巡逻队
      </button>
      <ConfirmDialog
        open={isAsking}
        title="确认解散巡逻队"
        message={`将解散当前据点巡逻队 ${count} 支。巡逻队将不再拦截袭击与普通敌人，金币不会返还。`}
        confirmText="确认解散"
        onConfirm={dismiss}
        onCancel={() => setIsAsking(false)}
      />
    </>
  );
}
