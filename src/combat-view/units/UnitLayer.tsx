import { type ReactNode, useEffect, useRef } from 'react';
import { activeUnit } from '../../combat/engine/units';
import { isActiveUnit } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { boardLand, liftAt } from '../board/cells';
import { hexToPixel } from '../board/hexGeometry';
import { visibleHexes } from '../selection';
import { useBattle, useBattleView } from '../useBattle';

/** The units on the board. Its children lie above all of them: the canvases of shots and fog. */
export function UnitLayer({ children }: { readonly children: ReactNode }) {
  const view = useBattleView();
  const units = useBattle((state) => state.units);
  const active = useBattle(activeUnit);
  const layer = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const loop = view.frames.join(() => {
      const state = view.store.getState();
      const { pan, zoom } = view.camera;
      const land = boardLand(state.terrainGrid, view.ui.getState().viewHeightCap);
      const visible = visibleHexes(state);
      for (const unit of state.units) {
        const element = view.elements.units.get(unit.id);
        if (!element || !layer.current) continue;
        const key = hexKey(unit.combatPos);
        const { x, y } = hexToPixel(unit.combatPos);
        const left = layer.current.clientWidth / 2 + (x + pan.x) * zoom;
        const top = layer.current.clientHeight / 2 + (y - liftAt(land, key) + pan.y) * zoom;
        element.style.transform = `translate(${left}px, ${top}px) translate(-50%, -80%) scale(${zoom})`;
        element.style.zIndex = String(Math.floor(top) + 1000);
        element.style.visibility = visible.has(key) ? 'visible' : 'hidden';
      }
      return false;
    });
    const unsubscribe = view.store.subscribe(loop.wake);
    return () => {
      unsubscribe();
      loop.leave();
    };
  }, [view]);

  return (
    <div ref={layer} className="unit-layer">
      {units.filter(isActiveUnit).map((unit) => (
        <div
          key={unit.id}
          ref={(element) => {
            if (element) view.elements.units.set(unit.id, element);
            else view.elements.units.delete(unit.id);
            view.requestRedraw();
          }}
          style={{
            position: 'absolute',
            width: 46,
            height: 46,
            borderRadius: '50%',
            display: 'grid',
            placeContent: 'center',
            fontSize: 12,
            color: '#f4ecd8',
            background: unit.team === 'PLAYER' ? '#2d5f7e' : '#8d3427',
            border: unit === active ? '3px solid #fbbf24' : '1px solid #0008',
          }}
        >
          {unit.name.slice(0, 2)}
          <small>{unit.hp}</small>
        </div>
      ))}
      {children}
    </div>
  );
}
