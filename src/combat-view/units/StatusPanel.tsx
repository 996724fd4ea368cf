/*
 * Shows the numbers of units as small panels, one kind for siege machines and one for all other
 * units. Both draw their measures through Bar, which hands the filled share and the colour to the
 * stylesheet as `--v` and `--c`, and both take their side from sideOf. Nothing is stored here:
 * what is shown follows from the props and the configuration.
 */
import type { CSSProperties } from 'react';
import type { CombatUnit } from '../../combat/types';
import type { ItemInstance } from '../../data/items/types';
import { healthColor } from '../../ui/health';
import { HudIcon } from '../hud/HudIcon';
import { PawnStatusIcons } from '../hud/PawnStatusIcons';
import { pawnDetailStatuses, statusIcon } from '../hud/statuses';
import { ownName } from '../hud/unitFacts';
import { pawnMoraleFlag } from './MoraleFlag';
import { TurnBadge } from './UnitBody';
import type { UnitBlockProps } from './UnitBlocks';

/** Beside a face there is room for so many signs. */
const signsBesideFace = 2;

/** Name, armour and health. In a crowd it is as low as the gap between two faces, and only the gravest states are beside the face. */
export function StatusPanel({ unit, isActive, isPointedAt, turnIndex, odds }: UnitBlockProps) {
  const { hp, maxHp, equipment } = unit;
  // Unless the unit is pointed at, only the first two entries are shown, so the order of this list
  // decides which signs survive in a crowd.
  const statuses = pawnDetailStatuses(unit);
  // The same function chooses the flag on the figure, so panel and figure show the same morale.
  const morale = pawnMoraleFlag(unit);
  // Odds take the place of the turn number, so at most one number stands beside the name.
  return (
    <div className="status-panel" data-side={sideOf(unit, isActive)} data-testid={`combat-pawn-status-panel-${unit.id}`}>
      <div className="status-name">
        <span>{ownName(unit)}</span>
        {odds && (
          <b className="status-odds" style={{ color: odds.color }}>
            {odds.chanceText}
          </b>
        )}
        {!odds && turnIndex !== undefined && <TurnBadge turnIndex={turnIndex} isActive={isActive} />}
      </div>
      <div className="status-bars">
        <GearBar name="头盔" item={equipment.helmet} colour="var(--helmet-fill)" />
        <GearBar name="护甲" item={equipment.armor} colour="var(--armour-fill)" />
        <Bar value={hp} max={maxHp} colour={healthColor(hp / Math.max(1, maxHp))} hint={`生命 ${hp}/${maxHp}`} />
      </div>
      <PawnStatusIcons unit={unit} compact statuses={isPointedAt ? statuses : statuses.slice(0, signsBesideFace)} />
      {morale && (
        <span className="status-morale" role="img" aria-label={morale.label}>
          <HudIcon icon={statusIcon(morale)} />
        </span>
      )}
    </div>
  );
}

/** The health of a gate or a ram. It has no number for the turn order, which would be taken for its health. */
export function MachinePanel({ unit }: UnitBlockProps) {
  const { name, hp, maxHp, isDead, combatRole } = unit;
  // A fallen gate keeps a label; for a fallen ram the expression is false, which React draws as
  // nothing.
  if (isDead) return combatRole === 'SIEGE_GATE' && <b className="machine-panel breached">城门已破</b>;
  return (
    <div className="machine-panel" data-side={sideOf(unit, false)}>
      <span>{name}</span>
      <Bar value={hp} max={maxHp} colour={healthColor(hp / Math.max(1, maxHp))} hint={`${name} ${hp}/${maxHp}`} />
    </div>
  );
}

/**
 * Being active outranks the team: an acting enemy gets 'active'. MachinePanel passes false and so
 * always shows the team.
 */
const sideOf = ({ team }: CombatUnit, isActive: boolean): string => (isActive ? 'active' : team === 'ENEMY' ? 'enemy' : 'own');

interface GearProps {
  readonly name: string;
  readonly item: ItemInstance | null;
  readonly colour: string;
}

function GearBar({ name, item, colour }: GearProps) {
  // Leaving out value and max makes Bar show a dash, which tells an empty slot from a worn-out
  // item at 0.
  if (!item) return <Bar colour={colour} hint={`无${name}`} />;
  const { durability, maxDurability } = item;
  return <Bar value={durability} max={maxDurability} colour={colour} hint={`${name} ${durability}/${maxDurability}`} />;
}

interface BarProps {
  readonly value?: number;
  readonly max?: number;
  readonly colour: string;
  readonly hint: string;
}

/**
 * The divisor is at least 1, so a missing or zero max can't divide by zero: no item gives 0 / 1 =
 * 0, and 30 of 60 gives 0.5.
 */
const Bar = ({ value, max = 0, colour, hint }: BarProps) => (
  <b className="status-bar" title={hint} style={{ '--v': (value ?? 0) / Math.max(1, max), '--c': colour } as CSSProperties}>
    <i />
    {value ?? '-'}
  </b>
);
