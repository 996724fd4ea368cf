/*
 * Checks in which views the route choice is open, and that choosing closes it and locks the route.
 * Nothing is rendered: the test asks the overlay's own `isOpen` about the state in the store.
 */
import { beforeEach, expect, test } from 'vitest';
import { beginGame, gameStore, type Game } from '../../game/gameStore';
import { stubPage } from '../../game/testGame';
import { onChooseRoute } from '../../game/worldHandlers';
import { makeParty } from '../../people/testPeople';
import { makeCampaign } from '../../world/campaign/testCampaign';
import { overlays } from '../overlays';

const isAsked = (): boolean => overlays.find(({ name }) => name === 'route choice')!.isOpen(gameStore.getState());

// `void` drops the result, because Vitest would run a returned function as cleanup.
beforeEach(() => void stubPage());

test('the choice of a route stays open in every scene but a battle and its result, until it is made', () => {
  const party = makeParty({ campaignState: makeCampaign({ pendingRouteChoice: true }) });
  // Starts a new game on each call, with the choice still pending.
  const asked = (game: Partial<Game>): boolean => {
    beginGame({ party, ...game });
    return isAsked();
  };
  expect(asked({ view: 'COMBAT', combatState: {} as never })).toBe(false);
  expect(asked({ view: 'BATTLE_RESULT', battleResult: {} as never })).toBe(false);
  expect(asked({ view: 'CAMP' })).toBe(true);
  expect(asked({ view: 'WORLD_MAP' })).toBe(true);
  // Acts on the game that the last call of `asked` began, so it must come after it.
  onChooseRoute('SELF');
  expect([isAsked(), gameStore.getState().party.campaignState.lockedRoute]).toEqual([false, 'SELF']);
});
