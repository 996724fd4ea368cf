import { expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../combat/testBattle';
import { endTurn, selectAbility } from './orders';
import { viewOf } from './testView';

const here = { q: 0, r: 0 };

it.each([
  ['a finger', true, null],
  ['a mouse', false, here],
])('whose turn has ended leaves no card over the fight; %s points as before or nowhere', (_, isMobile, hoveredHex) => {
  const view = viewOf(
    battleOf([fighter(), fighter({ id: 'friend', combatPos: { q: 0, r: 1 } }), foe({ combatPos: { q: 3, r: 0 } })]),
  );
  const { layout } = view.ui.getState();
  view.ui.setState({ layout: { ...layout, isMobile }, hoveredHex: here, lastTappedHex: here, inspectedUnitId: 'fighter' });
  endTurn(view);
  expect(view.ui.getState()).toMatchObject({ hoveredHex, lastTappedHex: null, inspectedUnitId: null });
});

it('what is taken in hand again is shown again', () => {
  const view = viewOf(battleOf([fighter(), foe({ combatPos: { q: 1, r: 0 } })]));
  selectAbility(view, null);
  const { timesTaken } = view.ui.getState();
  selectAbility(view, null);
  expect(view.ui.getState().timesTaken).not.toBe(timesTaken);
});
