/*
 * Draws the coming turns as a strip of buttons. TurnBar builds the entries from the units, the
 * turn order and the current index, and each TurnOrderItem draws one of them. A click moves the
 * camera to that unit and leaves the turn itself alone. Order number 0 marks the active unit, and
 * larger numbers fade.
 */
import './people.css';
import { type CSSProperties, memo, useLayoutEffect, useMemo, useRef } from 'react';
import { healthColor } from '../../ui/health';
import { focusCameraOnUnit } from '../input/cameraMoves';
import { Portrait } from '../units/Bust';
import { structurePicture } from '../units/SiegeStructurePawn';
import { useBattle, useBattleView } from '../useBattle';
import { CombatRosterMarkBadge } from './CombatRosterMarkBadge';
import { turnBarEntries, type TurnBarEntry } from './turnOrder';
import { shareOf } from './Gauge';
import { rosterMarkOf } from './unitFacts';

/** Who acts next, the active unit first. */
export function TurnBar() {
  const units = useBattle((state) => state.units);
  const turnOrder = useBattle((state) => state.turnOrder);
  const currentUnitIndex = useBattle((state) => state.currentUnitIndex);
  // Built again only when one of these three changes, so other changes in the battle don't rebuild
  // the list.
  const entries = useMemo(() => turnBarEntries({ units, turnOrder, currentUnitIndex }), [units, turnOrder, currentUnitIndex]);
  return (
    <ol className="turn-bar strip" aria-label="行动次序">
      {entries.map((entry) => (
        <TurnOrderItem key={entry.unit.id} {...entry} />
      ))}
    </ol>
  );
}

/**
 * Memo compares the spread fields one by one, so an item is skipped when its unit, number and
 * short name are the same as before. The opacity drops by 0.08 a place: the third in line gets
 * 0.76, and from the eighth on it stays at 0.4.
 */
const TurnOrderItem = memo(function TurnOrderItem({ unit, orderNum, shortName }: TurnBarEntry) {
  const view = useBattleView();
  const isActive = orderNum === 0;
  // The share drives both the length of the health bar and its colour, through the custom
  // properties below.
  const health = shareOf(unit.hp, unit.maxHp);
  const item = useRef<HTMLLIElement>(null);
  // a new turn shows the bar from its start
  useLayoutEffect(() => {
    // Runs before the browser paints, so the strip isn't seen at its old position first. The
    // parent is the list that TurnBar draws, so the item has to remain its direct child.
    if (isActive) item.current!.parentElement!.scrollLeft = 0;
  }, [isActive]);
  return (
    <li ref={item}>
      <button
        type="button"
        className="turn"
        title={`点击聚焦到 ${unit.name}`}
        aria-current={isActive || undefined}
        data-side={unit.team === 'ENEMY' ? 'theirs' : 'ours'}
        data-testid={`combat-turn-${unit.id}`}
        style={{ '--v': health, '--c': healthColor(health), opacity: Math.max(0.4, 1 - orderNum * 0.08) } as CSSProperties}
        onClick={() => focusCameraOnUnit(view, unit)}
      >
        <span className="bust">
          {unit.isCombatStructure ? <img src={structurePicture(unit)} alt="" draggable={false} /> : <Portrait person={unit} />}
        </span>
        <b className="place">{isActive ? '▶' : orderNum}</b>
        <CombatRosterMarkBadge mark={rosterMarkOf(unit)} size="xs" />
        <span className="short">{shortName}</span>
        <i className="health" />
      </button>
    </li>
  );
});
