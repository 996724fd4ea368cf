/*
 * Shows the active unit's name, morale, action points, gauges and states, together with the price
 * of the order being prepared. The cost preview is computed from the battle state and the UI
 * state, then split: action points go to the header, fatigue to the last gauge. Both costs are
 * undefined when there is nothing to preview, and the numbers are then drawn without an arrow. The
 * strip of states keeps its own selection, which is dropped when the unit changes because the
 * unit's id is its key.
 */
import './people.css';
import { type CSSProperties, useState } from 'react';
import { getTurnStartAp } from '../../data/creatures';
import type { CombatUnit } from '../../combat/types';
import { moraleColors, moraleLabels } from '../../combat/rules/morale';
import { remainingFatigue } from '../../combat/engine/units';
import { useBattle, useBattleUi } from '../useBattle';
import { type ActionCost, actionCostPreview } from './abilityBar';
import { CombatRosterMarkBadge } from './CombatRosterMarkBadge';
import { Gauge } from './Gauge';
import { HudIcon } from './HudIcon';
import { collectCombatStatuses, moraleStatusEntry, statusIcon } from './statuses';
import { ownName, rosterMarkOf } from './unitFacts';

/** The unit whose turn it is, and what the selected order would cost it. */
export function ActiveUnitPanel({ unit }: { readonly unit: CombatUnit }) {
  const isCompact = useBattleUi((ui) => ui.layout.isCompactLandscape);
  const { apCost, fatigueCost } = useActionCost();
  const { helmet, armor } = unit.equipment;
  return (
    <section className="active-unit" aria-label={unit.name}>
      <header>
        <CombatRosterMarkBadge mark={rosterMarkOf(unit)} size={isCompact ? 'sm' : 'md'} />
        <b className="who" title={unit.name}>
          {ownName(unit)}
        </b>
        <MoraleBadge unit={unit} />
        <ActionPoints unit={unit} cost={apCost} />
      </header>
      <div className="gauges">
        <Gauge kind="helmet" value={helmet?.durability} max={helmet?.maxDurability} />
        <Gauge kind="armour" value={armor?.durability} max={armor?.maxDurability} />
        <Gauge kind="hp" value={unit.hp} max={unit.maxHp} />
        <Gauge kind="fatigue" value={remainingFatigue(unit)} max={unit.maxFatigue} cost={fatigueCost} />
      </div>
      <StatusStrip key={unit.id} unit={unit} />
    </section>
  );
}

/** Two numbers instead of one record, so that pointing at another hex with the same cost renders nothing. */
function useActionCost(): Partial<ActionCost> {
  const state = useBattle((state) => state);
  // The preview is worked out once for each number, so that each selector returns a plain value
  // that compares equal when the cost is unchanged. A record built anew each time would not.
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
  // The row is as long as the larger of the two values, so points above the usual start still fit:
  // 11 points with a usual 9 give a length of 11. The marked part can't exceed what the unit has:
  // with 4 points and a cost of 6, 4 are marked and the text reads 4→0/9.
  const pips = { '--n': currentAP, '--of': Math.max(most, currentAP), '--use': Math.min(cost ?? 0, currentAP) } as CSSProperties;
  return (
    <span className="action-points" data-spent={currentAP <= 0}>
      <span className="pips" style={pips} aria-hidden="true" />
      行动点 {currentAP}
      {cost !== undefined && `→${Math.max(0, currentAP - cost)}`}/{most}
    </span>
  );
}

/** All states of the unit. A tap on one tells what it means. */
function StatusStrip({ unit }: { readonly unit: CombatUnit }) {
  // Declared before the early return below, since hooks must run in the same order on every
  // render, also when the unit has no states.
  const [selectedId, setSelectedId] = useState<string>();
  const statuses = collectCombatStatuses(unit);
  if (statuses.length === 0) return null;
  // Looked up in the current list instead of being stored whole, so the explanation disappears
  // with its state and its label stays up to date. The id is kept, so a state that comes back
  // under the same id opens again.
  const selected = statuses.find(({ id }) => id === selectedId);
  return (
    <div className="status-strip">
      {selected && (
        <p className="status-meaning" data-tone={selected.tone} role="status">
          {selected.label}
          {selected.badge && !selected.label.includes(selected.badge) && <b>{selected.badge}</b>}
        </p>
      )}
      <div className="signs strip">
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
