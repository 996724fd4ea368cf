import type { Hex } from '../../combat/types';
import type { BattleView } from '../battleView';
import { axialToPixel, hexYScale, type Point } from '../board/hexGeometry';
import { animateElement } from './animateElement';
import type { AttackMotionDirector, AttackShot } from './attackDirector';
import { combatPresentationSettings as settings, type AttackMotionProfile, impactMaterial } from './motionTables';

/* How figures move in a blow: they draw back, strike, recoil, dodge. Only the figure inside a unit's element moves, not the element. */

/** A vector of this length from one hex towards another. */
function hexMotionVector(from: Hex, to: Hex, length: number, yScale = 1): Point {
  const [start, end] = [axialToPixel(from, 1, yScale), axialToPixel(to, 1, yScale)];
  const [x, y] = [end.x - start.x, end.y - start.y];
  const distance = Math.hypot(x, y);
  return distance <= Number.EPSILON || length <= 0 ? { x: 0, y: 0 } : { x: (x / distance) * length, y: (y / distance) * length };
}

const pose = ({ x, y }: Point, tilt = 0, scale = 1, offset?: number): Keyframe => ({
  transform: `translate(${x}px, ${y}px) rotate(${tilt}deg) scale(${scale})`,
  ...(offset !== undefined && { offset }),
});
const rest = (offset?: number): Keyframe => pose({ x: 0, y: 0 }, 0, 1, offset);

const directed = (shot: AttackShot, length: number): Point => hexMotionVector(shot.order.from, shot.order.to, length, hexYScale);

export class BodyMotions {
  readonly #view: BattleView;
  readonly #director: AttackMotionDirector;
  /** When each attacker lunged last: a sweep over three enemies is one lunge. */
  readonly #lungedAt = new Map<string, number>();

  constructor(view: BattleView, director: AttackMotionDirector) {
    this.#view = view;
    this.#director = director;
  }

  /** Back, forward with the release, home with the contact. */
  lunge(shot: AttackShot, attackerId: string): void {
    const { windupMs, recoveryMs, backPx, lungePx, tiltDeg } = shot.order.profile;
    const { x, y } = directed(shot, backPx);
    const back = pose({ x: 0 - x, y: 0 - y }, -tiltDeg);
    const peak = pose(directed(shot, lungePx), tiltDeg, settings.attackPeakScale);
    const move = (poses: Keyframe[], durationMs: number, holds: boolean) => this.#move(attackerId, poses, durationMs, holds);
    let stop = (): void => {};
    let isLunging = false;
    this.#director.on('start', shot, () => {
      const before = this.#lungedAt.get(attackerId) ?? -Infinity;
      isLunging = shot.startTime - before > settings.impactMatchWindowMs / shot.speed;
      if (!isLunging) return;
      this.#lungedAt.set(attackerId, shot.startTime);
      stop = move([rest(), back], windupMs / shot.speed, true);
    });
    this.#director.on('release', shot, () => {
      stop();
      if (isLunging) stop = move([back, peak], shot.impactAt - shot.releaseAt, true);
    });
    this.#director.on('contact', shot, () => {
      stop();
      if (isLunging) move([peak, rest()], recoveryMs / shot.speed, false);
    });
  }

  /** The struck body is thrown back and holds there for a moment. */
  recoil(unitId: string, shot: AttackShot | undefined, profile: AttackMotionProfile, speed: number): void {
    const { recoilScale } = impactMaterial(shot?.material ?? 'flesh');
    const away = shot ? directed(shot, profile.recoilPx * recoilScale) : { x: 0, y: 0 };
    const tilt = settings.recoilRotationDeg * recoilScale * (away.x >= 0 ? 1 : -1);
    const struck = (offset: number) => pose(away, tilt, 1, offset);
    const poses = [rest(0), struck(settings.recoilPeakRatio), struck(settings.recoilHoldRatio), rest(1)];
    this.#move(unitId, poses, profile.recoveryMs / speed, false);
  }

  dodge(unitId: string, from: Hex, to: Hex, profile: AttackMotionProfile, speed: number): void {
    const side = from.q <= to.q ? 1 : -1;
    const aside = pose({ x: side * settings.dodgeDistancePx, y: 0 }, side * settings.dodgeTiltDeg, 1, settings.dodgePeakRatio);
    this.#move(unitId, [rest(0), aside, rest(1)], profile.recoveryMs / speed, false);
  }

  /** The body is the first thing in a unit's element, so its motion adds to the place that the board gives the unit. */
  #move(unitId: string, poses: Keyframe[], durationMs: number, holds: boolean): () => void {
    const body = this.#view.elements.units.get(unitId)?.firstElementChild;
    const stop = animateElement(this.#view, body, poses, { durationMs, holds });
    return holds ? this.#director.own(stop) : stop;
  }
}
