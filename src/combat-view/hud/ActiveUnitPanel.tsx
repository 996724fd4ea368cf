import './hud.css';
import { type CSSProperties, useState } from 'react';
import { getTurnStartAp } from '../../data/creatures';
import type { CombatUnit } from '../../combat/types';
import { moraleColors, moraleLabels } from '../../combat/rules/morale';
import { remainingFatigue } from '../../combat/engine/units';
import { useBattle, useBattleUi } from '../useBattle';
import { type ActionCost, actionCostPreview } from './abilityBar';
import { CombatRosterMarkBadge } from './CombatRosterMarkBadge';
import { HudIcon } from './HudIcon';
import { collectCombatStatuses, moraleStatusEntry, statusIcon } from './statuses';
import { type Gauge, gauge, healthColor, rosterMarkOf } from './unitFacts';

/** The unit whose turn it is, and what the order in the player's hand would take out of it. */
export function ActiveUnitPanel({ unit }: { readonly unit: CombatUnit }) {
  const isCompact = useBattleUi((ui) => ui.layout.isCompactLandscape);
  const { apCost, fatigueCost } = useActionCost();
  const { helmet, armor } = unit.equipment;
  const health = gauge(unit.hp, unit.maxHp);
  const breath = gauge(remainingFatigue(unit), unit.maxFatigue);
  return (
    <section className="active-unit" aria-label={unit.name}>
      <header>
        <CombatRosterMarkBadge mark={rosterMarkOf(unit)} size={isCompact ? 'sm' : 'md'} />
        <b className="who" title={unit.name}>
          {unit.name}
        </b>
        <MoraleBadge unit={unit} />
        <ActionPoints unit={unit} cost={apCost} />
      </header>
      <div className="gauges">
        <Bar sign="helm" name="头盔" gauge={gauge(helmet?.durability, helmet?.maxDurability)} color="#0e7490, #06b6d4" />
        <Bar sign="armour" name="身甲" gauge={gauge(armor?.durability, armor?.maxDurability)} color="#64748b, #cbd5e1" />
        <Bar sign="blood" name="生命" gauge={health} color={`${healthColor(health.share)}, ${healthColor(health.share)}`} />
        <Bar sign="breath" name="体力" gauge={breath} color="#0d9488, #2dd4bf" cost={fatigueCost} />
      </div>
      <StatusStrip key={unit.id} unit={unit} />
    </section>
  );
}

/** As two numbers, so that pointing at another hex of the same price renders nothing. */
function useActionCost(): Partial<ActionCost> {
  const state = useBattle((state) => state);
  const apCost = useBattleUi((ui) => actionCostPreview(state, ui)?.apCost);
  const fatigueCost = useBattleUi((ui) => actionCostPreview(state, ui)?.fatigueCost);
  return { apCost, fatigueCost };
}

function MoraleBadge({ unit: { morale } }: { readonly unit: CombatUnit }) {
  const status = moraleStatusEntry(morale);
  return (
    <>
      <span className="morale" title={status.label} style={{ '--morale': moraleColors[morale] } as CSSProperties}>
        <HudIcon icon={statusIcon(status)} />
        {moraleLabels[morale]}
      </span>
      {morale === 'FLEEING' && <b className="uncontrolled">无法控制!</b>}
    </>
  );
}

function ActionPoints({ unit, cost }: { readonly unit: CombatUnit; readonly cost: number | undefined }) {
  const { currentAP } = unit;
  const most = getTurnStartAp(unit);
  const pips = { '--n': currentAP, '--of': Math.max(most, currentAP), '--use': Math.min(cost ?? 0, currentAP) } as CSSProperties;
  return (
    <span className="action-points" data-spent={currentAP <= 0}>
      <span className="pips" style={pips} aria-hidden="true" />
      行动点 {currentAP}
      {cost !== undefined && `→${Math.max(0, currentAP - cost)}`}/{most}
    </span>
  );
}

interface BarProps {
  readonly sign: string;
  readonly name: string;
  readonly gauge: Gauge;
  /** From left to right. */
  readonly color: string;
  /** What an action would take; it is marked off the right end. */
  readonly cost?: number;
}

function Bar({ sign, name, gauge: { value, max, share }, color, cost }: BarProps) {
  const left = cost === undefined ? value : Math.max(0, value - cost);
  const style = {
    '--c': `linear-gradient(90deg, ${color})`,
    '--v': share,
    '--lose': gauge(value - left, max).share,
  } as CSSProperties;
  return (
    <div className="meter" role="meter" aria-label={name} aria-valuenow={value} aria-valuemax={max} title={name} style={style}>
      <i className={`i i-${sign}`} />
      <span className="track" />
      <b className="num">
        {value}
        {cost !== undefined && `→${left}`}
        <small>/{max}</small>
      </b>
    </div>
  );
}

/** All that the unit is in; a tap says what one of them means. */
function StatusStrip({ unit }: { readonly unit: CombatUnit }) {
  const [selectedId, setSelectedId] = useState<string>();
  const statuses = collectCombatStatuses(unit);
  if (statuses.length === 0) return null;
  const selected = statuses.find(({ id }) => id === selectedId);
  return (
    <div className="status-strip">
      {selected && (
        <p className="status-meaning" data-tone={selected.tone} role="status">
          {selected.label}
          {selected.badge && !selected.label.includes(selected.badge) && <b>{selected.badge}</b>}
        </p>
      )}
      <div className="signs">
        {statuses.map((status) => (
          <button
            key={status.id}
            type="button"
            className="status-box"
            data-tone={status.tone}
            title={status.label}
            aria-label={status.label}
            aria-pressed={status === selected}
            onClick={() => setSelectedId(status === selected ? undefined : status.id)}
          >
            <HudIcon icon={statusIcon(status)} />
          </button>
        ))}
      </div>
    </div>
  );
}
