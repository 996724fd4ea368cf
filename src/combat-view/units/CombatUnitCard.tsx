/*
 * Draws a unit as a name plate inside the shared UnitBody, with signs for turn, blow and flight
 * around the name. States reach the stylesheet as data attributes; `|| undefined` leaves an
 * attribute out, where React would write a plain false as "false".
 */
import { getShownRosterMark } from '../../data/rosterMarks';
import { RosterMarkBadge } from '../../ui/RosterMarkBadge';
import { ownName } from '../hud/unitFacts';
import { Fleeing, TurnBadge, UnitBody } from './UnitBody';
import type { UnitProps } from './unitProps';
import { useBlow } from './useBlow';

/** A unit as a small plate with its name. */
export function CombatUnitCard({ unit, isActive, isAttackConfirmed, isHit, turnIndex }: UnitProps) {
  // The attribute and the flash both follow this value, not isHit itself, so they come and go
  // together.
  const isStruck = useBlow(isHit);
  const isFleeing = unit.morale === 'FLEEING';
  // turnIndex is compared with undefined because 0 is a real place, shown as 1.
  return (
    <UnitBody isActive={isActive} isAttackConfirmed={isAttackConfirmed}>
      {turnIndex !== undefined && <TurnBadge turnIndex={turnIndex} isActive={isActive} />}
      <div
        className="unit-card"
        data-side={unit.team === 'ENEMY' ? 'enemy' : 'own'}
        data-active={isActive || undefined}
        data-hit={isStruck || undefined}
        data-fleeing={isFleeing || undefined}
      >
        {unit.team === 'PLAYER' && <RosterMarkBadge mark={getShownRosterMark(unit)} dense />}
        <span>{ownName(unit)}</span>
        {isStruck && <div className="pawn-flash" />}
      </div>
      {isFleeing && <Fleeing />}
    </UnitBody>
  );
}
