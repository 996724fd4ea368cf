/*
 * Checks what the player's orders leave behind in the view's interface state and in the battle.
 * Each test builds a small battle, wraps it in a view, gives orders through the same functions as
 * the interface, and reads both stores afterwards.
 */
import { expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../combat/testBattle';
import { abilitiesById } from '../data/abilities';
import { endTurn, orderAbility, selectAbility } from './orders';
import { reachableHexes } from './selection';
import { viewOf } from './testView';

const here = { q: 0, r: 0 };

it.each([
  ['a finger', true, null],
  ['a mouse', false, here],
])('after a turn no card about its unit covers the fight; %s points at the same hex or at none', (_, isMobile, hoveredHex) => {
  const view = viewOf(
    battleOf([fighter(), fighter({ id: 'friend', combatPos: { q: 0, r: 1 } }), foe({ combatPos: { q: 3, r: 0 } })]),
  );
  const { layout } = view.ui.getState();
  // All three fields are filled first, so that the nulls expected below can only come from ending
  // the turn.
  view.ui.setState({ layout: { ...layout, isMobile }, hoveredHex: here, lastTappedHex: here, inspectedUnitId: 'fighter' });
  endTurn(view);
  expect(view.ui.getState()).toMatchObject({ hoveredHex, lastTappedHex: null, inspectedUnitId: null });
});

it('an ability that is selected again is shown again', () => {
  const view = viewOf(battleOf([fighter(), foe({ combatPos: { q: 1, r: 0 } })]));
  // Deselecting counts as a selection too: if the counter stands at n after this call, the next
  // one makes it n + 1, though the ability stays null.
  selectAbility(view, null);
  const { timesSelected } = view.ui.getState();
  selectAbility(view, null);
  expect(view.ui.getState().timesSelected).not.toBe(timesSelected);
});

it('a raised spear wall doesn’t stay selected, and its unit can’t walk', () => {
  const view = viewOf(battleOf([fighter(), foe({ combatPos: { q: 4, r: 0 } })]));
  const wall = abilitiesById.get('SPEARWALL')!;
  // Without this check, the zero at the end could also mean that the unit never had anywhere to
  // go.
  expect(reachableHexes(view.store.getState()).size).toBeGreaterThan(0);
  selectAbility(view, wall);
  // Passed as the given ability, it is used at once and needs no hovered hex.
  orderAbility(view, wall);
  expect(view.store.getState().units[0]!.isHalberdWall).toBe(true);
  expect(view.ui.getState().selectedAbility).toBeNull();
  expect(reachableHexes(view.store.getState()).size).toBe(0);
});
