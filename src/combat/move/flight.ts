import { abilitiesById } from '../../data/abilities';
import type { Battle, Command } from '../engine/battle';
import type { BattleStore, Turn } from '../engine/store';
import { remainingFatigue } from '../engine/units';
import { findFleePath } from '../rules/flight';
import { isBattlefieldEdgeHex } from '../rules/hex';
import { isNetted } from '../rules/nets';
import { checkZocAtPosition } from '../rules/zoneOfControl';
import { netSkills } from '../skills/netSkills';
import { beginUse, enactSkill } from '../skills/skill';
import type { CombatUnit } from '../types';
import { interceptLeaving } from './interceptions';
import { traceZocStop } from './paths';

/** The texts and sounds of a unit that leaves the field, in flight or on orders. */
interface FlightStyle {
  readonly blocked: string;
  readonly killed: string;
  readonly escapedUnderBlows: string;
  readonly escaped: string;
  /** What is told and heard before the edge is reached; only in flight. */
  readonly ranUnderBlows?: string;
  readonly runVolume?: number;
  readonly runUnderBlowsVolume?: number;
}

const inFright: FlightStyle = {
  blocked: '惊慌失措，逃跑路线被阻挡！',
  killed: '在逃跑时被截击击杀！',
  escapedUnderBlows: '顶着截击冲到边缘，成功逃离战场！',
  ranUnderBlows: '惊慌逃窜，硬吃截击冲了出去！',
  escaped: '趁乱冲到边缘，成功逃离战场！',
  runVolume: 0.75,
  runUnderBlowsVolume: 0.8,
};

const inGoodOrder: FlightStyle = {
  blocked: '撤退路线被阻挡！',
  killed: '在撤退时被截击击杀！',
  escapedUnderBlows: '顶着截击成功撤离战场！',
  escaped: '撤到边缘，成功脱离战场！',
};

const escapeNet = abilitiesById.get('BG_ESCAPE_NET')!;

/** One attempt to escape from a net. False when there is no net, or no action points or fatigue left for it. */
function struggle(battle: Battle, unitId: string): boolean {
  const unit = battle.unit(unitId)!;
  const use = beginUse(battle, unit, escapeNet, unit.combatPos);
  return remainingFatigue(unit) >= use.fatigueCost && enactSkill(netSkills[escapeNet.id]!, use) === null;
}

/** Repeats the attempt until the unit is free or spent or its turn is over, each time after the animation has ended. */
async function tryNetEscape(store: BattleStore, turn: Turn): Promise<void> {
  do await store.whenIdle();
  while (store.runInTurn(turn, (battle) => struggle(battle, turn.unitId)));
}

const runForTheEdge =
  (unitId: string, style: FlightStyle): Command =>
  (battle) => {
    const unit = battle.unit(unitId)!;
    if (isNetted(unit)) return;
    const tell = (text: string) => battle.log(`${unit.name} ${text}`, 'flee');
    const sound = (volume?: number) => battle.tell({ type: 'sound', id: 'retreat', volume });
    const route = findFleePath(unit, battle.view);
    if (!route) return tell(style.blocked);

    const isPursued = route.length > 0 && checkZocAtPosition(unit, unit.combatPos, battle.view).threateningEnemies.length > 0;
    const destination = traceZocStop(unit, route, battle.view).finalPos;
    battle.changeUnit(unitId, (unit) => ({ ...unit, currentAP: 0 }));
    const getsAway = !isPursued || interceptLeaving(battle, unit, pursuit(style));
    if (!getsAway) return;

    const hasEscaped = isBattlefieldEdgeHex(destination, battle.view);
    battle.changeUnit(unitId, (unit: CombatUnit) => ({ ...unit, combatPos: destination, hasEscaped }));
    if (hasEscaped) {
      tell(isPursued ? style.escapedUnderBlows : style.escaped);
      return sound();
    }
    if (isPursued && style.ranUnderBlows) tell(style.ranUnderBlows);
    const volume = isPursued ? style.runUnderBlowsVolume : style.runVolume;
    if (volume) sound(volume);
  };

const pursuit = ({ killed }: FlightStyle) => ({
  intervalMs: 0,
  dodgeIntervalMs: 150,
  killLine: (name: string) => `${name} ${killed}`,
});

async function run(store: BattleStore, turn: Turn, style: FlightStyle): Promise<void> {
  await tryNetEscape(store, turn);
  store.runInTurn(turn, runForTheEdge(turn.unitId, style));
}

/** For a unit that flees because of its morale. */
export const fleeMove = (store: BattleStore, turn: Turn): Promise<void> => run(store, turn, inFright);

/** For a unit that was ordered to retreat. */
export const retreatMove = (store: BattleStore, turn: Turn): Promise<void> => run(store, turn, inGoodOrder);
