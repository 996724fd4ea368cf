/*
 * Builds strongholds, a lord, camps and land for the stronghold tests from defaults that fit
 * together, and lets a test override the fields it cares about.
 */
import { makeParty } from '../../people/testPeople';
import { makeCampaign } from '../campaign/testCampaign';
import type { CampaignState } from '../campaign/types';
import { makeCity, makeTiles } from '../testWorld';
import type { Camp, Party } from '../types';
import type { StrongholdWorld } from './founding';
import type { Stronghold } from './types';

/** For tests: an outpost at work at (30, 30) and a rich band beside it. */
export const makeHold = (own: Partial<Stronghold> = {}): Partial<Stronghold> => ({
  id: 's',
  name: '战团前哨',
  x: 30,
  y: 30,
  rank: 'OUTPOST',
  status: 'ACTIVE',
  nextRaidDay: 999,
  ...own,
});

/**
 * The first argument wins over a list in `campaign`. A `campaignState` in `own` replaces the whole
 * campaign, strongholds included, because `own` is spread last.
 */
export const makeLord = (
  strongholds: readonly Partial<Stronghold>[],
  own: Partial<Party> = {},
  campaign: Partial<CampaignState> = {},
): Party =>
  makeParty({
    x: 30,
    y: 30,
    day: 10,
    gold: 20000,
    reputation: 300,
    campaignState: makeCampaign({ ...campaign, strongholds }),
    ...own,
  });

/**
 * Six tiles east of the default stronghold.
 */
export const makeCamp = (own: Partial<Camp> = {}): Camp => ({
  id: 'camp',
  x: 36,
  y: 30,
  entityType: 'BANDIT',
  namePool: ['黑风寨'],
  templateIndex: 3,
  ...own,
});

/** Open land with one city in the east. */
export const makeLand = (own: Partial<StrongholdWorld> = {}): StrongholdWorld => ({
  tiles: makeTiles(128),
  cities: [makeCity({ x: 50, y: 30 })],
  camps: [],
  ...own,
});
