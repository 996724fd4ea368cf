import type { Announcement } from '../types';

export type CrisisKind = 'WAR' | 'NOMAD_INVASION' | 'DROUGHT' | 'PLAGUE' | 'CULT_UPRISING';
export type CrisisPhase = 'ACTIVE' | 'SPREADING' | 'CLIMAX' | 'FADING';

/** The mandate of heaven, the present crisis if there is one, and the record of earlier ones. */
export interface CrisisManager {
  readonly activeCrisis: Crisis | null;
  /** 0 to 100. */
  readonly mandateOfHeaven: number;
  /** Every crisis so far, oldest first. */
  readonly crisisHistory: readonly CrisisKind[];
  readonly totalCrisisResolved: number;
  readonly respiteDaysLeft: number;
  readonly lastCrisisType: CrisisKind | null;
}

export interface Crisis {
  readonly id: string;
  readonly type: CrisisKind;
  readonly phase: CrisisPhase;
  readonly originBiome: string;
  /** In the order in which it reached them, with its severity from 0 to 100. */
  readonly affectedBiomes: readonly { readonly biome: string; readonly severity: number }[];
  readonly startDay: number;
  readonly duration: number;
  readonly daysElapsed: number;
  /** What the band did against it; 100 ends it. */
  readonly playerIntervention: number;
  readonly chainTriggered: boolean;
}

export interface CrisisAnnouncement extends Announcement {
  readonly crisisType: CrisisKind;
  readonly phase: CrisisPhase | 'ENDED';
}
