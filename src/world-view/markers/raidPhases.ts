/*
 * Looks up four colours for a raid's phase in one constant table. The `Record` type demands an
 * entry for each phase, so a phase added to the union doesn't compile until it has colours here.
 * Callers get the table's own object, not a copy.
 */
import type { RaidPhase, Stronghold } from '../../world/stronghold/types';

interface RaidPhaseColours {
  readonly fill: string;
  readonly stroke: string;
  readonly text: string;
  readonly glow: string;
}

const phases: Readonly<Record<RaidPhase, RaidPhaseColours>> = {
  NONE: { fill: '#064e3b', stroke: '#34d399', text: '#6ee7b7', glow: 'rgba(16, 185, 129, 0.25)' },
  WARNING: { fill: '#78350f', stroke: '#f59e0b', text: '#fcd34d', glow: 'rgba(245, 158, 11, 0.28)' },
  MARCHING: { fill: '#7c2d12', stroke: '#fb923c', text: '#fdba74', glow: 'rgba(249, 115, 22, 0.3)' },
  RAIDING: { fill: '#7f1d1d', stroke: '#ef4444', text: '#fca5a5', glow: 'rgba(239, 68, 68, 0.34)' },
  RAIDED: { fill: '#3f1d2e', stroke: '#a855f7', text: '#d8b4fe', glow: 'rgba(168, 85, 247, 0.28)' },
};

/** A stronghold's colours tell how far a raid on it has come. */
export const raidPhaseColors = ({ raidPhase }: Pick<Stronghold, 'raidPhase'>): RaidPhaseColours => phases[raidPhase];
