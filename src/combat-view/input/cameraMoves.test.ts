import { expect, test } from 'vitest';
import { battleOf, fighter, foe } from '../../combat/testBattle';
import { hexToPixel } from '../board/hexGeometry';
import { viewOf } from '../testView';
import { isInView, openSiege } from './cameraMoves';

const man = { q: -6, r: 2 };
const gate = foe({ id: 'gate', combatRole: 'SIEGE_GATE', isCombatStructure: true, combatPos: { q: 3, r: -1 } });
const siege = { layoutId: 'SIEGE_BORDER', gateUnitId: 'gate', tier: 1 } as never;

const siegeIn = (width: number, height: number) => {
  const view = viewOf(battleOf([fighter({ combatPos: man }), gate], { siege }));
  view.elements.size = { width, height };
  view.camera.zoom = 0.58;
  openSiege(view);
  return view;
};

test('a siege opens with the gate at its place when the active unit fits in beside it', () => {
  const view = siegeIn(1440, 900);
  expect(isInView(view, man)).toBe(true);
  expect(720 + (hexToPixel(gate.combatPos).x + view.camera.pan.x) * 0.58).toBeCloseTo(1440 * 0.84 * 0.45);
});

test('on a phone it opens on the active unit', () => {
  const view = siegeIn(390, 844);
  expect([isInView(view, man), isInView(view, gate.combatPos)]).toEqual([true, false]);
});
