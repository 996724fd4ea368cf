import { hexDistance, sameHex } from '../../combat/rules/hex';
import type { Hex, HitLocation } from '../../combat/types';
import { clamp } from '../../data/numbers';
import { type AttackMotionProfile, combatPresentationSettings as settings } from './motionTables';

/** When a blow begins, leaves hand or string, strikes, and is over. */
export interface AttackTiming {
  readonly speed: number;
  startTime: number;
  releaseAt: number;
  impactAt: number;
  endAt: number;
}

export function getAttackTiming(
  { windupMs, travelMs, travelPerHexMs, maxTravelMs, recoveryMs, trailMs }: AttackMotionProfile,
  distance: number,
  wantedSpeed: number,
  startTime: number,
): AttackTiming {
  const speed = clamp(wantedSpeed || 1, settings.minimumSpeed, settings.maximumSpeed);
  const travel = Math.min(maxTravelMs, travelMs + Math.max(0, distance - 1) * travelPerHexMs);
  const releaseAt = startTime + windupMs / speed;
  const impactAt = releaseAt + travel / speed;
  return { speed, startTime, releaseAt, impactAt, endAt: impactAt + Math.max(recoveryMs, trailMs) / speed };
}

export interface ShotOrder {
  readonly from: Hex;
  readonly to: Hex;
  readonly profile: AttackMotionProfile;
  readonly speed: number;
  readonly attackerId?: string;
  /** Begins so many milliseconds later, at speed 1. */
  readonly delayMs?: number;
  /** The blow that this one answers: it begins when that one has landed. */
  readonly answers?: AttackShot;
}

/** One blow or missile. Its times are postponed when a frame is late, so that none of its phases is skipped. */
export interface AttackShot extends AttackTiming {
  readonly order: ShotOrder;
  /** When the battle decided it. */
  readonly createdAt: number;
  phase: 'waiting' | 'windup' | 'flight' | 'landed';
  /** What it strikes: an impact material. */
  material: string;
  hitLocation: HitLocation;
  critical: boolean;
}

export interface DirectorClock {
  readonly now: () => number;
  /** Returns a function that cancels it. */
  readonly after: (ms: number, callback: () => void) => () => void;
}

type Phase = 'start' | 'release' | 'contact';
type Callback = (shot: AttackShot) => void;

/**
 * The rules decide a blow at once; this class gives it its course in time. Everything that shows the blow's effect waits for its
 * contact, so that numbers, sound, flash and recoil come together at every speed.
 *
 * Frames drive it: a blow begins with the end of a drawn frame, and is released and lands in later ones. When no frames come, blows that
 * would pile up land at once.
 */
export class AttackMotionDirector {
  /** Under way or about to begin, oldest first. */
  shots: readonly AttackShot[] = [];
  readonly #clock: DirectorClock;
  readonly #callbacks = new Map<AttackShot, Record<Phase, Callback[]>>();
  /** Clean-ups that `dispose` has to run. */
  readonly #owned = new Set<() => void>();
  /** Recent shots, landed ones too: `bloodTime` finds the blow of a stain among them. */
  #history: readonly AttackShot[] = [];
  #isDisposed = false;

  constructor(clock: DirectorClock) {
    this.#clock = clock;
  }

  shot(order: ShotOrder): AttackShot {
    const now = this.#clock.now();
    const shot: AttackShot = {
      order,
      createdAt: now,
      ...getAttackTiming(order.profile, hexDistance(order.from, order.to), order.speed, now),
      phase: 'waiting',
      material: 'miss',
      hitLocation: 'BODY',
      critical: false,
    };
    if (this.#isDisposed) return shot;
    this.#callbacks.set(shot, { start: [], release: [], contact: [] });
    this.shots = [...this.shots, shot];
    this.#history = [...this.#history.filter(({ createdAt }) => now - createdAt < settings.historyMs), shot].slice(
      -settings.maxHistory,
    );
    return shot;
  }

  /** Runs at that moment of the shot; at once when it has passed. */
  on(phase: Phase, shot: AttackShot, callback: Callback): void {
    const waiting = this.#callbacks.get(shot);
    if (waiting) waiting[phase].push(callback);
    else if (!this.#isDisposed) callback(shot);
  }

  /** Runs at the contact of the shot, or `offsetMs` later. Without a shot, the time counts from now. */
  effect(shot: AttackShot | undefined, callback: () => void, offsetMs = 0): void {
    if (!shot) return this.at(this.#clock.now() + offsetMs, callback);
    this.on('contact', shot, () => this.at(this.#clock.now() + offsetMs / shot.speed, callback));
  }

  /**
   * For an event whose own command has no blow, the shot that it waits for: one on its way to the hex, else the last that has yet to begin.
   */
  expected(hex: Hex): AttackShot | undefined {
    return (
      this.shots.findLast(({ phase, order }) => phase !== 'landed' && sameHex(order.to, hex)) ??
      this.shots.findLast(({ phase }) => phase === 'waiting')
    );
  }

  /** Called after each drawn frame. Shots that were waiting for it begin now. */
  commitFrame(): void {
    for (const shot of this.shots) if (shot.phase === 'waiting' && !this.#isHeldBack(shot)) this.#begin(shot);
  }

  /** Called in each frame. A shot advances by one phase at most, so that its release and its contact are both seen. */
  sampleFrame(): void {
    const now = this.#clock.now();
    for (const shot of this.shots) {
      if (shot.phase === 'windup' && now >= shot.releaseAt) this.#release(shot, now);
      else if (shot.phase === 'flight' && now >= shot.impactAt) this.#land(shot, now);
    }
    const isUnderWay = ({ phase, endAt }: AttackShot): boolean => phase !== 'landed' || now < endAt;
    if (!this.shots.every(isUnderWay)) this.shots = this.shots.filter(isUnderWay);
  }

  /** While there are more shots than `limit`, the oldest lands at once. */
  limitShots(limit = settings.maxVisibleAttacks): void {
    while (this.shots.length > limit) {
      const [oldest] = this.shots;
      this.shots = this.shots.slice(1);
      this.#finish(oldest!);
    }
  }

  /** For a hidden page: every shot lands at once. */
  landAll(): void {
    this.limitShots(0);
  }

  at(time: number, callback: () => void): void {
    if (this.#isDisposed) return;
    const delay = time - this.#clock.now();
    if (delay <= 0) return callback();
    const callOff = this.#clock.after(delay, () => {
      this.#owned.delete(callOff);
      callback();
    });
    this.#owned.add(callOff);
  }

  /** Returns a function that runs the clean-up now; else `dispose` does. */
  own(cleanUp: () => void): () => void {
    const run = (): void => {
      if (this.#owned.delete(run)) cleanUp();
    };
    this.#owned.add(run);
    return run;
  }

  /** From when on a stain shows: from the contact of the blow that caused it. Infinity until that is known. */
  bloodTime(hex: Hex, bornAt: number): number {
    if (bornAt < 0) return bornAt;
    let blow: AttackShot | undefined;
    for (const shot of this.#history) {
      const distance = Math.abs(shot.createdAt - bornAt);
      if (!sameHex(shot.order.to, hex) || distance > settings.impactMatchWindowMs) continue;
      if (!blow || distance < Math.abs(blow.createdAt - bornAt)) blow = shot;
    }
    if (!blow) return bornAt;
    return blow.phase === 'landed' ? Math.max(bornAt, blow.impactAt) : Infinity;
  }

  dispose(): void {
    this.#isDisposed = true;
    this.shots = [];
    this.#history = [];
    this.#callbacks.clear();
    const owned = [...this.#owned];
    for (const stop of owned) stop();
    this.#owned.clear();
  }

  #isHeldBack({ order: { answers, delayMs = 0 }, createdAt, speed }: AttackShot): boolean {
    return (answers !== undefined && answers.phase !== 'landed') || this.#clock.now() < createdAt + delayMs / speed;
  }

  #begin(shot: AttackShot): void {
    const shift = this.#clock.now() - shot.startTime;
    shot.startTime += shift;
    shot.releaseAt += shift;
    postpone(shot, shift);
    shot.phase = 'windup';
    this.#tell('start', shot);
  }

  #release(shot: AttackShot, now: number): void {
    const lateness = Math.max(0, now - shot.releaseAt);
    shot.releaseAt += lateness;
    postpone(shot, lateness);
    shot.phase = 'flight';
    this.#tell('release', shot);
  }

  #land(shot: AttackShot, now: number): void {
    postpone(shot, Math.max(0, now - shot.impactAt));
    shot.phase = 'landed';
    const callbacks = this.#callbacks.get(shot)?.contact ?? [];
    this.#callbacks.delete(shot);
    for (const callback of callbacks) callback(shot);
  }

  /** Takes the shot through all its remaining phases at once. */
  #finish(shot: AttackShot): void {
    const now = this.#clock.now();
    if (shot.phase === 'waiting') this.#begin(shot);
    if (shot.phase === 'windup') this.#release(shot, now);
    if (shot.phase !== 'flight') return;
    shot.impactAt = now;
    this.#land(shot, now);
  }

  #tell(phase: 'start' | 'release', shot: AttackShot): void {
    const callbacks = this.#callbacks.get(shot)?.[phase].splice(0) ?? [];
    for (const callback of callbacks) callback(shot);
  }
}

function postpone(shot: AttackShot, ms: number): void {
  shot.impactAt += ms;
  shot.endAt += ms;
}
