/*
 * Asks the player whether to attack or leave a party, in words taken mostly from an impact worked
 * out beforehand. It keeps no state and hands the answer back through its two callbacks. canLeave
 * governs three things together: whether the dialog can be dismissed, whether the warning of a
 * cut-off retreat shows, and whether Ways has a button to leave.
 */
import { Dialog } from '../../ui/Dialog';
import { nationDisplayName } from '../../world/sim/nations';
import type { RaidRelationImpact } from '../../world/sim/raidImpact';
import type { WorldEntity } from '../../world/types';
import { Meeting } from './Meeting';
import { Ways } from './Ways';

interface Props {
  readonly entity: WorldEntity;
  readonly impact: RaidRelationImpact;
  readonly canLeave: boolean;
  readonly onAttack: () => void;
  /**
   * Serves the button and a dismissal of the dialog alike, so the two can't differ in effect.
   */
  readonly onLeave: () => void;
}

/** For a nation's traders and soldiers, who aren't enemies: the dialog tells what an attack on them leads to. */
export function RaidEncounterDialog({ entity, impact, canLeave, onAttack, onLeave }: Props) {
  const { profile, consequence, penalty, hostile, actionLabel } = impact;
  const isTrader = profile.targetType === 'TRADER';
  // Strictly false: an entity without this flag doesn't count as forced, and its button reads 放行.
  const isForced = entity.pendingPlayerInitiated === false;
  return (
    <Dialog
      title={isTrader ? profile.name : entity.name}
      className="encounter"
      testId="raid-encounter-dialog"
      onDismiss={canLeave ? onLeave : null}
    >
      <Meeting entity={entity} />
      <p className="label">
        {nationDisplayName(entity.nationId)} · {isTrader ? '商路相逢' : '旌旗在望'}
      </p>
      <p>
        {profile.spoilsLabel} · {profile.guardLabel}
      </p>
      <div className="well consequence">
        <p>{consequence}</p>
        {penalty > 0 && hostile && <p className="bad">拒绝入城 · 巡防军追击</p>}
      </div>
      {!canLeave && <p className="bad">退路已断，唯有一战</p>}
      <Ways canLeave={canLeave} leave={isForced ? '撤离' : '放行'} attack={actionLabel} onAttack={onAttack} onLeave={onLeave} />
    </Dialog>
  );
}
