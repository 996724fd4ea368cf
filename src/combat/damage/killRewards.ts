import { getTurnStartAp } from '../../data/creatures';
import type { Battle } from '../engine/battle';
import { isOwnUnit } from '../engine/turnOrder';
import { activeUnit } from '../engine/units';
import { getBerserkApOnKill, hasPerk } from '../rules/perkEffects';
import type { CombatState, CombatUnit } from '../types';

/** Action points gained now are of use only to the active unit, and to one whose turn goes on after a wait. */
const keepsHisPoints = (state: CombatState, { id, waitCount = 0 }: CombatUnit): boolean =>
  activeUnit(state)?.id === id || (waitCount > 0 && state.turnOrder.indexOf(id) > state.currentUnitIndex);

const frenzyTurns = 2;

/** Never more than a turn begins with. */
export const regainPoints = (unit: CombatUnit, ap: number): CombatUnit => ({
  ...unit,
  currentAP: Math.max(unit.currentAP, Math.min(getTurnStartAp(unit), unit.currentAP + ap)),
});

/** Only the player's own units are rewarded. */
export function rewardKill(battle: Battle, killerId: string): void {
  const killer = battle.unit(killerId);
  if (!isOwnUnit(killer)) return;
  const hasRoom = killer.currentAP < getTurnStartAp(killer);
  const ap = hasRoom && keepsHisPoints(battle.now, killer) ? getBerserkApOnKill(killer) : 0;
  if (ap > 0) {
    battle.changeUnit(killerId, (unit) => ({ ...regainPoints(unit, ap), berserkTriggeredThisRound: true }));
    battle.log(`😡 ${killer.name} 狂战发动！回复 ${ap} 点行动点！`, 'skill');
  }
  if (!hasPerk(killer, 'killing_frenzy') || killer.killingFrenzyTurns === frenzyTurns) return;
  battle.changeUnit(killerId, (unit) => ({ ...unit, killingFrenzyTurns: frenzyTurns }));
  battle.log(`🩸 ${killer.name} 杀意激发！伤害提升25%，持续2回合！`, 'skill');
}
