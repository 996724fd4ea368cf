import type { CombatUnit } from '../../combat/types';
import type { ItemInstance } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { healthColor } from '../../ui/health';
import { PawnStatusIcons } from '../hud/PawnStatusIcons';
import { TurnBadge } from './UnitBody';
import type { UnitProps } from './unitProps';

interface Props extends Pick<UnitProps, 'unit' | 'isActive' | 'turnIndex'> {
  readonly isCompact: boolean;
  readonly width: number;
}

export const percentOf = (value: number, max: number): number => clamp((value / Math.max(1, max)) * 100, 0, 100);

/** Name, armour and health under a figure. */
export function StatusPanel({ unit, isActive, turnIndex, isCompact, width }: Props) {
  const { hp, maxHp, equipment } = unit;
  const health = percentOf(hp, maxHp);
  return (
    <div
      className="pawn-status"
      data-side={sideOf(unit, isActive)}
      data-testid={`combat-pawn-status-panel-${unit.id}`}
      style={{ width }}
    >
      <div className="pawn-status-name">
        <span>{unit.name}</span>
        {turnIndex !== undefined && <TurnBadge turnIndex={turnIndex} isActive={isActive} />}
      </div>
      <ArmourBar name="头盔" item={equipment.helmet} colour="var(--helmet-fill)" />
      <ArmourBar name="护甲" item={equipment.armor} colour="var(--armour-fill)" />
      <Bar text={String(hp)} percent={health} colour={healthColor(health / 100)} hint={`生命 ${hp}/${maxHp}`} />
      <PawnStatusIcons unit={unit} compact={isCompact} />
    </div>
  );
}

const sideOf = ({ team }: CombatUnit, isActive: boolean): string => (isActive ? 'active' : team === 'ENEMY' ? 'enemy' : 'own');

function ArmourBar({
  name,
  item,
  colour,
}: {
  readonly name: string;
  readonly item: ItemInstance | null;
  readonly colour: string;
}) {
  if (!item) return <Bar text="-" percent={0} colour={colour} hint={`无${name}`} />;
  const { durability, maxDurability } = item;
  return (
    <Bar
      text={String(durability)}
      percent={percentOf(durability, maxDurability)}
      colour={colour}
      hint={`${name} ${durability}/${maxDurability}`}
    />
  );
}

interface BarProps {
  readonly text: string;
  readonly percent: number;
  readonly colour: string;
  readonly hint: string;
}

const Bar = ({ text, percent, colour, hint }: BarProps) => (
  <div className="pawn-status-bar" title={hint}>
    <i style={{ width: `${percent}%`, background: colour }} />
    <b>{text}</b>
  </div>
);
