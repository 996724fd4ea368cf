/*
 * Writes out one unit for a tooltip: who it is, gauges for health and worn armour, weapon, shield,
 * statuses and perks. Parts with nothing to show are left out. Enemies get their perks listed
 * here, while the player's units can get a tab that opens the full sheet. Statuses, Perks and
 * DetailTab each draw one of these parts from the same unit.
 */
import './hexBox.css';
import type { CSSProperties } from 'react';
import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { CombatRosterMarkBadge } from './CombatRosterMarkBadge';
import { Gauge } from './Gauge';
import { HudIcon } from './HudIcon';
import { pawnDetailStatuses, statusIcon, statusWords } from './statuses';
import { rosterMarkOf, unitPerkList, unitRoleLabel, unitWeaponName } from './unitFacts';

interface Props {
  readonly unit: CombatUnit;
  /**
   * Without this callback there is no tab. An enemy gets none even when it is given.
   */
  readonly onOpenCharacterDetail?: () => void;
}

/**
 * One unit in a few lines, inside the tooltip of its hex. Taps may go through the tooltip, so everything is written out instead of being
 * explained on a tap.
 */
export function UnitHoverDetails({ unit, onOpenCharacterDetail }: Props) {
  // Each slot may be empty. An empty helmet or armour slot drops its gauge instead of showing an
  // empty one, and the shield line needs an off-hand item of type SHIELD.
  const { helmet, armor, mainHand, offHand } = unit.equipment;
  // Anyone who isn't on the ENEMY team is shown as ours.
  const isEnemy = unit.team === 'ENEMY';
  // The whole weapon line depends on this name. The damage is joined with a dash, so a pair of 30
  // and 40 reads "30-40"; if the main hand has no damage, the name stands alone.
  const weapon = unitWeaponName(unit);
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
      <Gauge kind="hp" value={unit.hp} max={unit.maxHp} />
      {helmet && <Gauge kind="helmet" value={helmet.durability} max={helmet.maxDurability} />}
      {armor && <Gauge kind="armour" value={armor.durability} max={armor.maxDurability} />}
      {weapon && (
        <p className="warn">
          <i className="i i-blade" /> {weapon} {mainHand?.damage?.join('-')}
        </p>
      )}
      {offHand?.type === 'SHIELD' && (
        <p className="shield">
          <i className="i i-shield" /> 格挡 {offHand.defenseBonus ?? 0} 耐久 {offHand.durability}/{offHand.maxDurability}
        </p>
      )}
      <Statuses unit={unit} />
      {isEnemy && unit.perks.length > 0 && <Perks unit={unit} />}
      {!isEnemy && onOpenCharacterDetail && <DetailTab unit={unit} onOpen={onOpenCharacterDetail} />}
    </div>
  );
}

/**
 * Uses the same list as the status icons on a pawn, but adds the words beside each picture. A unit
 * without statuses gets no list at all.
 */
function Statuses({ unit }: { readonly unit: CombatUnit }) {
  const statuses = pawnDetailStatuses(unit);
  if (statuses.length === 0) return null;
  return (
    <ul className="well words" aria-label={`${unit.name} 状态概览`} data-testid={`hex-unit-status-icons-${unit.id}`}>
      {statuses.map((status) => (
        <li key={status.id} data-status-id={status.id}>
          <span className="status-box" data-tone={status.tone}>
            <HudIcon icon={statusIcon(status)} />
          </span>
          <span>{statusWords(status)}</span>
        </li>
      ))}
    </ul>
  );
}

/**
 * The caller checks that the unit has perks, so the heading doesn't stand over an empty list. The
 * names and descriptions come from unitPerkList, not from unit.perks itself.
 */
const Perks = ({ unit }: { readonly unit: CombatUnit }) => (
  <div className="perks">
    <b className="label">专精</b>
    <ul className="words">
      {unitPerkList(unit).map(({ id, name, description, icon }) => (
        <li key={id}>
          <HudIcon icon={icon} />
          <span>
            <b>{name}</b>：{description}
          </span>
        </li>
      ))}
    </ul>
  </div>
);

/**
 * Read once when the module loads, so a later change to these settings wouldn't reach the tab.
 */
const { combatTouchTargetMinPx: touch, combatHexUnitDetailActionWidthPx: tabWidth } = uiConfig;
const { combatHexUnitDetailActionHeightPx: tabHeight, combatHexUnitDetailActionBottomPx: tabBottom } = uiConfig;

/** The tab hangs out of the box's edge. The area that takes taps is larger than the visible tab, and reaches into the box. */
const tabPlace = {
  '--tab-width': `${tabWidth}px`,
  '--tab-height': `${tabHeight}px`,
  '--tab-bottom': `${tabBottom}px`,
  '--finger': `${touch}px`,
} as CSSProperties;

/**
 * The button is the area that takes taps, and the flap inside it is the visible part. Its label
 * names the unit, since the word on the flap alone wouldn't tell whose details open.
 */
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
        // Keeps the click from reaching handlers on the elements around the tab, so that one tap
        // does no more than open the details.
        event.stopPropagation();
        onOpen();
      }}
    >
      <span className="flap" data-surface="hex-unit-detail" data-testid={`combat-hex-unit-open-attributes-visual-${unit.id}`}>
        ‹<span data-testid={`combat-hex-unit-open-attributes-label-${unit.id}`}>详情</span>
      </span>
    </button>
  );
}
