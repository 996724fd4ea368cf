import type { RandomSource } from '../../data/random';
import type { Announcement, Camp, City, MapPoint, Party, WorldEntity, WorldTile } from '../types';
import type { CrisisAnnouncement } from './crisisTypes';

/** All that lives on the map, and the clock by which it lives. */
export interface World {
  readonly gameMode: 'STANDARD' | 'TUTORIAL';
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly entities: readonly WorldEntity[];
  readonly camps: readonly Camp[];
  readonly party: Party;

  /** 0: time stands still. */
  readonly timeScale: number;
  readonly isEncamped: boolean;
  /** Whom the band has met; nothing moves until it has decided what to do. */
  readonly pendingEncounter: WorldEntity | null;
  /** The party that the band follows. */
  readonly trackedEntityId: string | null;
  /** Where it goes after its target. */
  readonly pendingWaypoints: readonly MapPoint[];

  // Up to when the rounds of days and half days have been run.
  readonly lastDailyTickDay: number;
  readonly lastHalfDayIndex: number;
  readonly lastCrisisTickDay: number;
  readonly lastCampaignTickDay: number;

  /** By boss: he doesn't come back before that day. */
  readonly bossRespawnCooldowns: Readonly<Record<string, number>>;
  /** By patrol contract: when its last foe was sent. */
  readonly patrolRespawnDays: Readonly<Record<string, number>>;
}

/** What there is to tell of a moment. Nobody has to listen. */
export type WorldEvent =
  | { readonly type: 'toast'; readonly text: string; readonly durationMs: number }
  /** Why the band can't go where it was sent. */
  | { readonly type: 'refusal'; readonly text: string }
  /** Small news of the day, told together. */
  | { readonly type: 'notices'; readonly texts: readonly string[]; readonly day: number }
  | { readonly type: 'crisis'; readonly announcement: CrisisAnnouncement }
  | { readonly type: 'campaign'; readonly announcement: Announcement }
  | { readonly type: 'encounter'; readonly entity: WorldEntity }
  | { readonly type: 'cityReached'; readonly city: City }
  | { readonly type: 'strongholdReached'; readonly strongholdId: string }
  /** A new day begins on the road: time for a story. */
  | { readonly type: 'dayOnTheRoad'; readonly biome: string }
  /** Far from the band one party has made an end of another. */
  | { readonly type: 'clash'; readonly winner: WorldEntity; readonly loser: WorldEntity };

/** One moment of the world's time. */
export interface Moment {
  /** How much of it passes, in seconds at speed 1. */
  readonly seconds: number;
  /** Whether the calendar goes on with it; while the band just stands there, it doesn't. */
  readonly isDated: boolean;
  readonly rng: RandomSource;
  readonly tell: (event: WorldEvent) => void;
}

/** One thing that happens. The very same world when nothing does. */
export type WorldStep = (world: World, moment: Moment) => World;

export const startOfGame = {
  timeScale: 0,
  isEncamped: false,
  pendingEncounter: null,
  trackedEntityId: null,
  pendingWaypoints: [],
  bossRespawnCooldowns: {},
  patrolRespawnDays: {},
} as const satisfies Partial<World>;

type WorldClock = Pick<World, 'lastDailyTickDay' | 'lastHalfDayIndex' | 'lastCrisisTickDay' | 'lastCampaignTickDay'>;

/** The first upkeep of a new game comes with its second day. */
export const newGameClock: WorldClock = {
  lastDailyTickDay: 1,
  lastHalfDayIndex: 3,
  lastCrisisTickDay: 1,
  lastCampaignTickDay: 1,
};

/** Nothing that a saved game has had is due again. */
export const clockAtDay = (day: number): WorldClock => ({
  lastDailyTickDay: Math.floor(day),
  lastHalfDayIndex: Math.floor(day * 2),
  lastCrisisTickDay: Math.floor(day),
  lastCampaignTickDay: Math.floor(day),
});

export const changeParty = (world: World, party: Party): World => (party === world.party ? world : { ...world, party });

export function tellCampaign({ tell }: Moment, announcement: Announcement | null | undefined): boolean {
  if (announcement) tell({ type: 'campaign', announcement });
  return !!announcement;
}
