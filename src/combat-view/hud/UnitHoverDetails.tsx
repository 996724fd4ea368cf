import './hud.css';
import type { CSSProperties } from 'react';
import type { CombatUnit } from '../../combat/types';
import type { ItemInstance } from '../../data/items/types';
import { uiConfig } from '../../data/uiConfig';
import { CombatRosterMarkBadge } from './CombatRosterMarkBadge';
import { weaponName } from './hexFacts';
import { HudIcon } from './HudIcon';
import { PawnStatusIcons } from './PawnStatusIcons';
import { pawnDetailStatuses } from './statuses';
import { gauge, healthColor, rosterMarkOf, unitPerkList, unitRoleLabel } from './unitFacts';

interface Props {
  readonly unit: CombatUnit;
  readonly onOpenCharacterDetail?: () => void;
}

/** One unit in a few lines, inside the tooltip of its hex. */
export function UnitHoverDetails({ unit, onOpenCharacterDetail }: Props) {
  const { helmet, armor, mainHand, offHand } = unit.equipment;
  const isEnemy = unit.team === 'ENEMY';
  const health = gauge(unit.hp, unit.maxHp);
  const color = healthColor(health.share);
  return (
    <div className="unit-details">
      <p className="who">
        <CombatRosterMarkBadge mark={rosterMarkOf(unit)} />
        <b className="side" data-side={isEnemy ? 'theirs' : 'ours'}>
          {unit.name}
        </b>
        {unit.isChampion && <span className="champion">强敌</span>}
        <span className="label">{unitRoleLabel(unit)}</span>
      </p>
      <Worn sign="blood" name="生命" value={unit.hp} max={unit.maxHp} color={color} textColor={color} />
      {helmet && <Durability sign="helm" name="头盔" item={helmet} color="linear-gradient(90deg, #0e7490, #06b6d4)" />}
      {armor && <Durability sign="armour" name="身甲" item={armor} color="linear-gradient(90deg, #64748b, #cbd5e1)" />}
      <p className="warn">
        <i className="i i-blade" /> {weaponName(mainHand)} {mainHand?.damage?.join('-')}
      </p>
      {offHand?.type === 'SHIELD' && (
        <p className="shield">
          <i className="i i-shield" /> 格挡 {offHand.defenseBonus ?? 0} 耐久 {offHand.durability}/{offHand.maxDurability}
        </p>
      )}
      {pawnDetailStatuses(unit).length > 0 && (
        <div className="well">
          <PawnStatusIcons unit={unit} compact className="wrapping" testId={`hex-unit-status-icons-${unit.id}`} />
        </div>
      )}
      {isEnemy && unit.perks.length > 0 && <Perks unit={unit} />}
      {!isEnemy && onOpenCharacterDetail && <DetailTab unit={unit} onOpen={onOpenCharacterDetail} />}
    </div>
  );
}

interface WornProps {
  readonly sign: string;
  readonly name: string;
  readonly value: number;
  readonly max: number;
  readonly color: string;
  readonly textColor?: string;
}

const Worn = ({ sign, name, value, max, color, textColor }: WornProps) => (
  <div className="meter" title={name} style={{ '--c': color, '--v': gauge(value, max).share } as CSSProperties}>
    <i className={`i i-${sign}`} style={{ color: textColor }} />
    <span className="track" />
    <b className="num" style={{ color: textColor }}>
      {value}/{max}
    </b>
  </div>
);

const Durability = ({ item, ...props }: Omit<WornProps, 'value' | 'max'> & { readonly item: ItemInstance }) => (
  <Worn {...props} value={item.durability} max={item.maxDurability} />
);

const Perks = ({ unit }: { readonly unit: CombatUnit }) => (
  <div className="perks">
    <b className="label">专精</b>
    {unitPerkList(unit).map(({ id, name, description, icon }) => (
      <span key={id} className="perk" title={`${name}：${description}`}>
        <HudIcon icon={icon} />
        <span>{name}</span>
      </span>
    ))}
  </div>
);

const { combatTouchTargetMinPx: touch, combatHexUnitDetailActionWidthPx: tabWidth } = uiConfig;
const { combatHexUnitDetailActionHeightPx: tabHeight, combatHexUnitDetailActionBottomPx: tabBottom } = uiConfig;

/** Hangs out of the tooltip's left edge; the finger's share reaches into the box. */
const tabPlace: CSSProperties = {
  width: Math.max(touch, tabWidth),
  height: Math.max(touch, tabHeight),
  bottom: tabBottom,
  right: `calc(100% - ${Math.max(0, touch - tabWidth)}px)`,
};

function DetailTab({ unit, onOpen }: { readonly unit: CombatUnit; readonly onOpen: () => void }) {
  const label = `查看 ${unit.name} 的人物详情`;
  return (
    <button
      type="button"
      className="detail-tab"
      aria-label={label}
      aria-haspopup="dialog"
      title={label}
      data-combat-touch-guard="character-detail-action"
      data-placement="panel-left-bottom"
      data-testid={`combat-hex-unit-open-attributes-${unit.id}`}
      style={tabPlace}
      onClick={(event) => {
        event.stopPropagation();
        onOpen();
      }}
    >
      <span
        className="flap"
        data-surface="hex-unit-detail"
        data-testid={`combat-hex-unit-open-attributes-visual-${unit.id}`}
        style={{ width: tabWidth, height: tabHeight }}
      >
        ‹<span data-testid={`combat-hex-unit-open-attributes-label-${unit.id}`}>详情</span>
      </span>
    </button>
  );
}
