/*
 * Checks where a tap sends the band. Each case starts from a reset store with one camp, its boss
 * and one stronghold, turns a map position into page pixels for `giveOrder`, and reads the target
 * and the tracked entity back from the store.
 */
import { beforeEach, expect, test } from 'vitest';
import { gameStore, resetToMainMenu, update } from '../game/gameStore';
import { worldMapSize } from '../world/gen/tiles';
import type { Stronghold } from '../world/stronghold/types';
import { makeTiles } from '../world/testWorld';
import type { WorldEntity } from '../world/types';
import { firstCamera } from './camera';
import type { MapView } from './mapView';
import { giveOrder } from './orders';

const tileSize = 40;
/**
 * With no name hit and no actor or city layer, taps fall through to the stronghold search and then
 * to rounding.
 */
const view = {
  frame: { left: 0, top: 0, tileSize, names: { hitTest: () => undefined } },
  layers: { actors: null, cities: null },
  elements: { map: { getBoundingClientRect: () => ({ left: 0, top: 0 }) } },
  camera: firstCamera({ x: 2, y: 2 }),
  requestRedraw: () => {},
} as unknown as MapView;

const boss = { id: 'boss', name: '荆轲', campId: 'tomb', isBossEntity: true, worldAIType: 'BOSS_CAMP', x: 9.4, y: 8.7 };

beforeEach(() => {
  resetToMainMenu();
  // `giveOrder` ignores taps outside WORLD_MAP, and a stronghold on unexplored land isn't found.
  update(({ party }) => ({
    view: 'WORLD_MAP',
    tiles: makeTiles(worldMapSize).map((tile) => ({ ...tile, explored: true })),
    camps: [{ id: 'tomb', x: 8, y: 8, entityType: 'BANDIT', isBoss: true, bossName: '荆轲' }],
    entities: [{ ...boss, type: 'BANDIT' } as WorldEntity],
    party: {
      ...party,
      campaignState: { ...party.campaignState, strongholds: [{ id: 'home', x: 15, y: 15 } as Stronghold] },
    },
  }));
});

// The stronghold at 15, 15 reaches from 14 to 16: 14.2 is inside, while 13.8 is outside and rounds
// to 14.
test.each([
  ['the towers of a stronghold into it', { x: 14.2, y: 15.3 }, { x: 15, y: 15 }, null],
  ['the land beside it to that land', { x: 13.8, y: 15.3 }, { x: 14, y: 15 }, null],
  ['a camp to its boss, who stands beside it', { x: 8.2, y: 7.9 }, { x: 8, y: 8 }, 'boss'],
])('a tap on %s', (_, place, { x, y }, trackedEntityId) => {
  giveOrder(view, { x: (place.x + 0.5) * tileSize, y: (place.y + 0.5) * tileSize });
  expect(gameStore.getState()).toMatchObject({ trackedEntityId, party: { targetX: x, targetY: y } });
});
