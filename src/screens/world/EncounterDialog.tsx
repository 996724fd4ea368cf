/*
 * Shows the meeting with another party and offers the choice between fighting and leaving. The
 * pending encounter in the game store drives it: without one, nothing is drawn.
 * `getRaidRelationImpact` decides which dialog appears, and both get the same callbacks for attack
 * and retreat. The helpers in between choose title and text from the kind of party that was met.
 */
import { useEffect } from 'react';
import { formatCombatEnvironmentLabel } from '../../combat/field/environment';
import { attackEncounter, canLeaveEncounter, cancelEncounter } from '../../game/encounters';
import type { Game } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import { Dialog } from '../../ui/Dialog';
import { nationDisplayName, raidRelationPenalty } from '../../world/sim/nations';
import { getRaidRelationImpact } from '../../world/sim/raidImpact';
import { isRaidArmy } from '../../world/stronghold/raidParties';
import type { WorldEntity } from '../../world/types';
import { Meeting } from './Meeting';
import { prepareBattle } from './prepareBattle';
import { RaidEncounterDialog } from './RaidEncounterDialog';
import { Ways } from './Ways';
import './world.css';

/** Another party has met the band. Time stands still until the player has decided. */
export default function EncounterDialog() {
  const entity = useGame((game) => game.pendingEncounter);
  const party = useGame((game) => game.party);
  const canLeave = useGame((game) => canLeaveEncounter(game.pendingEncounter, game));
  useEffect(() => {
    const leave = (event: KeyboardEvent): void => {
      if (event.key !== 'Escape') return;
      // Besides stopping the browser's own response, this marks the key as used. `closeTopmost` in
      // `wayBack.ts` sends an artificial Escape and learns from the prevented event that something
      // has answered it.
      event.preventDefault();
      cancelEncounter();
    };
    window.addEventListener('keydown', leave);
    return () => window.removeEventListener('keydown', leave);
  }, []);
  // Preparation starts as soon as the party is shown, before the player has decided. What
  // `prepareBattle` returns goes to React as the effect's cleanup, for when the entity changes or
  // the dialog goes.
  useEffect(() => (entity ? prepareBattle(entity) : undefined), [entity]);
  if (!entity) return null;
  const impact = getRaidRelationImpact(party, entity);
  const ways = { entity, canLeave, onAttack: attackEncounter, onLeave: cancelEncounter };
  return impact ? <RaidEncounterDialog {...ways} impact={impact} /> : <HostileEncounter {...ways} />;
}

interface Props {
  readonly entity: WorldEntity;
  readonly canLeave: boolean;
  readonly onAttack: () => void;
  readonly onLeave: () => void;
}

/**
 * Bosses, camp guards and parties with speed 0 count as found where they are, so the texts speak
 * of the band approaching them rather than the reverse.
 */
const isAtHome = ({ isBossEntity, isCampGuard, speed }: WorldEntity): boolean =>
  isBossEntity === true || isCampGuard === true || speed === 0;

const titleOf = (entity: WorldEntity): string => {
  if (isRaidArmy(entity)) return '拦截来袭敌军';
  return `${isAtHome(entity) ? '发现' : '遭遇'} ${entity.name}`;
};

/**
 * The order of the cases matters. The hint of a siege quest aimed at this very party comes first,
 * then the news of a raid, then the texts for parties at home and on the move.
 */
function describe(entity: WorldEntity, canLeave: boolean, { party }: Game): string {
  const { id, name, strongholdId } = entity;
  const { activeQuest: quest } = party;
  if (quest?.type === 'SIEGE' && quest.targetEntityId === id && quest.preparationHint) return quest.preparationHint;
  if (isRaidArmy(entity)) {
    const stronghold = party.campaignState.strongholds.find(({ id }) => id === strongholdId);
    const place = `「${stronghold?.name ?? '你的据点'}」`;
    // Any phase other than `RAIDING`, and also a stronghold that isn't found, gives the text of an
    // army still on its way.
    const deed = stronghold?.raidPhase === 'RAIDING' ? `正在${place}掠夺` : `正向${place}进发`;
    return `这支${name}${deed}。这是据点军情，不是当前委托。`;
  }
  if (isAtHome(entity)) return `你已抵近${name}的腹地，前方的守卫已经发现了你。`;
  return `一支${name}正在逼近${canLeave ? '，确认是否接战' : ''}。`;
}

function HostileEncounter({ entity, canLeave, onAttack, onLeave }: Props) {
  const description = useGame((game) => describe(entity, canLeave, game));
  // Gives `false` for a party that guards no camp and `undefined` when the camp or its champion is
  // missing. Both hide the line below.
  const champion = useGame(({ camps }) => entity.isCampGuard && camps.find(({ id }) => id === entity.campId)?.champion);
  const isOffence = useGame(({ party }) => raidRelationPenalty(party, entity) > 0);
  const { nationId, pendingCombatEnvironment: environment, aiState } = entity;
  // When leaving isn't possible, `onDismiss` is null and a line tells why: a party in `CHASE` has
  // cut off the retreat, and any other state is explained as a tutorial encounter.
  return (
    <Dialog title={titleOf(entity)} className="encounter" testId="encounter-dialog" onDismiss={canLeave ? onLeave : null}>
      <Meeting entity={entity} />
      <p>{description}</p>
      {champion && (
        <p className="champion" data-testid="camp-champion-preview">
          强敌 · {champion.name}
        </p>
      )}
      {nationId && (
        <p>
          所属：{nationDisplayName(nationId)}。{isOffence && '主动交战会恶化与该国的关系。'}
        </p>
      )}
      {environment && <p className="label">{formatCombatEnvironmentLabel(environment)}</p>}
      {!canLeave && <p className="bad">{aiState === 'CHASE' ? '退路已断，唯有一战。' : '教学遭遇需要完成后才能继续。'}</p>}
      <Ways
        canLeave={canLeave}
        leave="撤退"
        attack={isRaidArmy(entity) ? '迎击' : '进攻'}
        onAttack={onAttack}
        onLeave={onLeave}
      />
    </Dialog>
  );
}
