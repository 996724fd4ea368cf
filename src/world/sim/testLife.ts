/*
 * Builds the worlds, bands, parties, camps and cities that tests start from. Each maker fills in
 * plain defaults and spreads the caller's values last, so those win. makeWorld also sets the map
 * size for the whole module, so a world has to be made before code that reads that size runs.
 */
import { roamingBossDefinitions } from '../../combat/setup/roamingBosses';
import { makeMercenary, makeParty } from '../../people/testPeople';
import { setWorldMapSize } from '../gen/tiles';
import { makeCity, makeTiles } from '../testWorld';
import type { Camp, City, Party, WorldEntity, WorldTile } from '../types';
import { newGameClock, startOfGame, type World } from './world';

/* For tests: a small quiet world, forty tiles a side, in which nothing happens by itself. */

export const smallMap = 40;

export const makeWorld = (own: Partial<World> = {}): World => {
  // The side of a square map: 1600 tiles give 40. The last world made decides it, even for worlds
  // made earlier.
  setWorldMapSize(Math.sqrt((own.tiles ?? quietTiles).length));
  // The Infinity for each boss is a day that never comes, so none of them turns up unasked.
  return {
    ...startOfGame,
    ...newGameClock,
    gameMode: 'STANDARD',
    tiles: quietTiles,
    cities: [],
    entities: [],
    camps: [],
    party: makeBand(),
    timeScale: 1,
    bossRespawnCooldowns: Object.fromEntries(roamingBossDefinitions.map(({ bossId }) => [bossId, Infinity])),
    ...own,
  };
};

/**
 * Only read when makeWorld runs, so it may stand below it.
 */
const quietTiles: readonly WorldTile[] = makeTiles(smallMap);

/**
 * Shared by the bands that are made without mercenaries of their own.
 */
const fighter = makeMercenary({ formationIndex: 0 });

export const makeBand = (own: Partial<Party> = {}): Party =>
  makeParty({ x: 20, y: 20, food: 50, mercenaries: [fighter], ...own });

/** A bandit who waits until a party comes near. */
export const makeEntity = (own: Partial<WorldEntity> = {}): WorldEntity => ({
  id: 'bandit',
  name: '流寇',
  type: 'BANDIT',
  faction: 'HOSTILE',
  x: 5,
  y: 5,
  targetX: null,
  targetY: null,
  homeX: own.x ?? 5,
  homeY: own.y ?? 5,
  speed: 1,
  aiState: 'AMBUSH',
  worldAIType: 'BANDIT',
  alertRadius: 4,
  chaseRadius: 8,
  ...own,
});

export const makeCamp = (own: Partial<Camp> = {}): Camp => ({
  id: 'camp-central-3-0',
  x: 5,
  y: 5,
  templateIndex: 3,
  region: 'CENTRAL',
  entityType: 'BANDIT',
  faction: 'HOSTILE',
  maxAlive: 1,
  currentAlive: 0,
  spawnCooldown: 6,
  lastSpawnDay: 0,
  namePool: ['流寇'],
  destroyed: false,
  ...own,
});

export const cityAt = (id: string, x: number, y: number, own: Partial<City> = {}): City =>
  makeCity({ id, name: id, x, y, type: 'VILLAGE', ...own });
