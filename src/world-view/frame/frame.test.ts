/*
 * Checks the rules that decide what a map frame shows: which window of land is painted, which
 * camps, cities and parties appear and under what name, which icon they get, and when the map may
 * open. Most tests call one function with small made-up data. `drawEntities` runs with a stub in
 * place of the actors, which records whether a party was drawn and named.
 */
import { expect, test } from 'vitest';
import { worldMapSize } from '../../world/gen/tiles';
import { makeCity, makeQuest, makeTiles } from '../../world/testWorld';
import type { Camp, WorldEntity } from '../../world/types';
import { findCampMarkerIcon, findEntityMarkerIcon, findTerrainMarkerIcon, MarkerIconSet } from '../art/markerIcons';
import type { WorldMapActors } from '../actors/mapActors';
import type { MapFrame } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { drawEntities } from './drawParties';
import { terrainCacheWindow, tilesInView } from './landWindow';
import { worldMapPresentationStatus } from './presentation';
import { actorSubject, bossCampMarkers, getCampMapLabel, isCityLabelVisible, isStrongholdActivityEntity } from './visibility';

/**
 * Only columns 0 to 9 are known, so a place at x 20 or 50 lies on unknown land, while the default
 * camp and entity lie on known land.
 */
const tiles = makeTiles(worldMapSize).map((tile) => ({ ...tile, explored: tile.x < 10 }));
const camp = (own: Partial<Camp>): Camp => ({ id: 'camp', x: 3, y: 3, entityType: 'BANDIT', ...own });
const entity = (own: Partial<WorldEntity>): WorldEntity => ({ id: 'e', name: '山贼', type: 'BANDIT', x: 5, y: 5, ...own });

test('small moves need no new picture of the land, and it always covers the view', () => {
  const view = (left: number) => ({ left, top: 7.3, across: 24, down: 12.6 });
  // The window moves in steps: a left edge of 8 and one of 11.9 share a picture, and 12 begins the
  // next.
  expect(terrainCacheWindow(view(8))).toEqual(terrainCacheWindow(view(11.9)));
  expect(terrainCacheWindow(view(12))).not.toEqual(terrainCacheWindow(view(11.9)));
  // Begins left of the world's edge and crosses several steps, because rounding down behaves
  // differently below zero.
  for (let left = -3; left < 9; left += 0.7) {
    const [painted, seen] = [terrainCacheWindow(view(left)), tilesInView(view(left))];
    expect([seen.startX >= painted.startX, seen.endX <= painted.endX, seen.endY <= painted.endY]).toEqual([true, true, true]);
  }
});

// Being neutral hides an ordinary camp but not a boss camp. Blank names are passed over: from ' '
// and '霸王陵' the second is taken, and when all are blank there is no label.
test.each([
  ['an ordinary camp', camp({}), '山贼营地'],
  ['one on unknown land', camp({ x: 20 }), undefined],
  ['a burnt one', camp({ destroyed: true }), undefined],
  ['a peaceful one', camp({ faction: 'NEUTRAL' }), undefined],
  ['a boss camp', camp({ isBoss: true, faction: 'NEUTRAL', namePool: [' ', '霸王陵'] }), '霸王陵'],
  ['a boss camp without a name', camp({ isBoss: true, namePool: [''], bossName: ' ' }), undefined],
])('%s is called %s', (_, place, label) => expect(getCampMapLabel(place, tiles)).toBe(label));

test('capitals, own caravans, bosses in their camps and treasures show on the map', () => {
  expect(isCityLabelVisible(makeCity({ x: 50, y: 3, isNationCapital: true }), tiles)).toBe(true);
  expect(isCityLabelVisible(makeCity({ x: 50, y: 3 }), tiles)).toBe(false);
  expect(isStrongholdActivityEntity(entity({ strongholdId: 's', strongholdAction: 'CARAVAN' }))).toBe(true);
  expect(isStrongholdActivityEntity(entity({ strongholdId: 's', strongholdAction: 'PATROL' }))).toBe(false);
  // A boss is drawn at its camp, here 3, 3, only if `campId` matches that camp; otherwise it stays
  // at its own place, 5, 5.
  const boss = entity({ campId: 'camp', isBossEntity: true, worldAIType: 'BOSS_CAMP' });
  expect(actorSubject(boss, camp({}))).toMatchObject({ x: 3, y: 3 });
  expect(actorSubject({ ...boss, campId: 'other' }, camp({}))).toMatchObject({ x: 5, y: 5 });
  const treasure = camp({ isBoss: true, uniqueLootIds: ['sword'], currentAlive: 1 });
  // Two markers come from three camps: the ordinary one is left out, and the cleared one stays in
  // the list as inactive.
  expect(bossCampMarkers([camp({}), treasure, { ...treasure, cleared: true }], tiles).map(({ isActive }) => isActive)).toEqual([
    true,
    false,
  ]);
});

// The distances lie on both sides of two limits in `drawEntities`: below 0.5 tiles a party counts
// as being with the band and is hidden or moved aside, and below 1 it loses its name. So 0.8 is
// drawn in place without a name, and 1.2 with one.
test.each([
  ['the band hides a caravan that stands on the same spot', {}, 0, 'hidden'],
  ['the caravan that the band escorts is drawn beside it', { id: 'ward' }, 0.1, 'nameless'],
  ['an enemy on the same spot is drawn beside the band', { faction: 'HOSTILE' }, 0.3, 'nameless'],
  ['a caravan next to the band has no name, which would seem to be the band’s', {}, 0.8, 'nameless'],
  ['a caravan more than a tile away has its name', {}, 1.2, 'named'],
])('%s', (_, own, distance, look) => {
  // The escort is matched by id, so only the row with the id 'ward' is the band's own caravan; the
  // other neutral ones are strangers.
  const activeQuest = makeQuest({ type: 'ESCORT', targetEntityId: 'ward' });
  const party = { x: 5, y: 5, activeQuest };
  const game = { party, camps: [], cities: [], entities: [entity({ faction: 'NEUTRAL', ...own, x: 5 + distance })] };
  // The view is 10 tiles wide and sight reaches 6, so even the farthest party, at x 6.2, is in
  // view and in sight. Only the rule about the band can hide one.
  const frame = { left: 0, top: 0, tileSize: 30, width: 300, height: 300, visionRadius: 6, game } as unknown as MapFrame;
  let seen = 'hidden';
  const drawEntity: WorldMapActors['drawEntity'] = (__, ___, ____, isNameless) => {
    seen = isNameless ? 'nameless' : 'named';
    // True says that the party has been drawn; otherwise `drawEntities` would go on to
    // `drawEntityToken`, which needs a real canvas context.
    return true;
  };
  drawEntities(frame, { actors: { drawEntity } } as unknown as MapLayers, 100);
  expect(seen).toBe(look);
});

const icons = new MarkerIconSet();

// The first rows fix the order of precedence: being the quest's target outranks being a boss, and
// a boss has its own icon whatever its type.
test.each([
  [{ isBossEntity: true, isQuestTarget: true, faction: 'HOSTILE' }, 'quest_target'],
  [{ isBossEntity: true, faction: 'HOSTILE' }, 'boss_enemy'],
  [{ type: 'QIN_ARMY', faction: 'ALLY' }, 'qin_army_ally'],
  [{ type: 'PIRATE', faction: 'HOSTILE' }, 'army_enemy'],
  [{ type: 'BEAST', faction: 'NEUTRAL' }, 'trader_caravan'],
])('the icon of %j is %s', (own, markerId) =>
  expect(findEntityMarkerIcon(icons, entity(own), 30)!.config.markerId).toBe(markerId),
);

test('camps have icons only while tiles are large enough; every fourth ruin has one, always the same', () => {
  expect(findCampMarkerIcon(icons, camp({ isBoss: true, entityType: 'BEAST' }), 18)!.config.markerId).toBe('boss_enemy');
  expect(findCampMarkerIcon(icons, camp({ entityType: 'BEAST' }), 18)!.config.markerId).toBe('beast_lair');
  expect(findCampMarkerIcon(icons, camp({}), 17)).toBeUndefined();
  const ruins = makeTiles(40, () => 'RUINS');
  const share = ruins.filter((tile) => findTerrainMarkerIcon(icons, tile, 20)).length / ruins.length;
  // With one digit of precision the share may be off by less than 0.05, so anything between 0.19
  // and 0.29 passes.
  expect(share).toBeCloseTo(0.24, 1);
  expect(ruins.some((tile) => findTerrainMarkerIcon(icons, tile, 19))).toBe(false);
});

test('the map opens when no picture is pending, and reports missing ones once', () => {
  const done = { pending: 0, failures: [] };
  const missing = { pending: 0, failures: ['tree.png'] };
  // Failures in the second list are only tolerated, while one in the first list gives 'error'. An
  // undefined entry, a layer that isn't there, holds nothing up.
  expect(worldMapPresentationStatus('ready', [done, undefined], [missing])).toBe('ready');
  expect(worldMapPresentationStatus('ready', [done, { ...done, pending: 1 }], [done])).toBe('loading');
  expect(worldMapPresentationStatus('loading', [done], [done])).toBe('loading');
  expect(worldMapPresentationStatus('ready', [missing], [done])).toBe('error');
  // The last argument lets the map open in spite of failures, even from the state 'error'.
  expect(worldMapPresentationStatus('error', [missing], [done], true)).toBe('ready');
});
