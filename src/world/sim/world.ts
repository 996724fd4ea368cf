import type { RandomSource } from '../../data/random';
import type { Announcement, Camp, City, MapPoint, Party, WorldEntity, WorldTile } from '../types';
import type { CrisisAnnouncement } from './crisisTypes';

/** The map with everything on it, and its clock. */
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
  /** The party that the band has met. Nothing moves until the player has decided what to do. */
  readonly pendingEncounter: WorldEntity | null;
  /** The party that the band follows. */
  readonly trackedEntityId: string | null;
  /** The places to which it goes after its target, in order. */
  readonly pendingWaypoints: readonly MapPoint[];

  // The last day, or half day, for which each regular step has run.
  readonly lastDailyTickDay: number;
  readonly lastHalfDayIndex: number;
  readonly lastCrisisTickDay: number;
  readonly lastCampaignTickDay: number;

  /** By boss: he doesn't come back before that day. */
  readonly bossRespawnCooldowns: Readonly<Record<string, number>>;
  /** By patrol contract: the day on which its last enemy was placed. */
  readonly patrolRespawnDays: Readonly<Record<string, number>>;
}

/** Something that happened and may be shown to the player. The world goes on the same without it. */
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
  /** Out of the band's sight one party has beaten another. */
  | { readonly type: 'clash'; readonly winner: WorldEntity; readonly loser: WorldEntity };

/** One moment of the world's time. */
export interface Moment {
  /** How much of it passes, in seconds at speed 1. */
  readonly seconds: number;
  /** Whether the calendar goes on too. It doesn't while the band just stands there. */
  readonly isDated: boolean;
  readonly rng: RandomSource;
  readonly tell: (event: WorldEvent) => void;
}

/** One step of the simulation. Returns the same world when nothing changes. */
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

/** For a loaded game: no step runs again for a day that the game has had. */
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
