/*
 * Plays a net event as a timed scene of action, result and pause, and lets others await the moment
 * when no scene is running. `present` builds a NetScene, which hangs the net into the target's
 * effect layer, and `#perform` leads it through its poses between waits; the scene itself keeps no
 * time. Waits and the scene's removal are registered as pending clean-ups, so disposal can cut
 * them short and the awaiting code still runs to its end.
 */
import { scaleActionDelay } from '../../combat/engine/automation';
import { type BattleEventOf, floatingText, type FloatingTextRequest } from '../../combat/engine/events';
import type { CombatUnit } from '../../combat/types';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import type { Point } from '../board/hexGeometry';
import { animateElement } from './animateElement';
import { type NetAction, netPhaseKeyframes, netPicturePlace, netPresentationById, nettedOverlay } from './netMotion';

type NetEvent = BattleEventOf<'net'>;

export interface NetVoice {
  readonly play: (eventId: string) => void;
  readonly show: (texts: readonly FloatingTextRequest[]) => void;
}

/** Nets thrown, torn and cut. Unlike blows they hold up the battle: nobody acts until the net has settled. */
export class NetPresentation {
  readonly #view: BattleView;
  readonly #voice: NetVoice;
  /** Functions that end what is under way: motions stop, and waits are over at once. */
  readonly #pending = new Set<() => void>();
  /**
   * A count and not a flag, since scenes may overlap: the first to end must not report idle while
   * a second still plays.
   */
  #running = 0;
  #isDisposed = false;
  /**
   * Resolvers given out by whenIdle, called together when the count reaches zero or on disposal.
   */
  #waiters: (() => void)[] = [];

  constructor(view: BattleView, voice: NetVoice) {
    this.#view = view;
    this.#voice = voice;
  }

  get busy(): boolean {
    return this.#running > 0;
  }

  /**
   * After disposal it resolves at once, even if a scene is still on its way to its end.
   */
  whenIdle(): Promise<void> {
    if (!this.busy || this.#isDisposed) return Promise.resolve();
    return new Promise((resolve) => this.#waiters.push(resolve));
  }

  async present(event: NetEvent): Promise<void> {
    if (this.#isDisposed) return;
    this.#running += 1;
    const scene = new NetScene(this.#view, event);
    // From here on `dispose` can remove the scene while #perform is still waiting.
    const end = this.#owned(() => scene.clear());
    try {
      await this.#perform(event, scene);
    } finally {
      // Runs after an error too, or the net would stay on the target and `busy` would never end.
      // After a normal run the scene is already cleared, and clearing it again changes nothing.
      end();
      this.#running -= 1;
      if (!this.busy) for (const resolve of this.#waiters.splice(0)) resolve();
    }
  }

  /**
   * Scenes whose waits are cut short still go through their remaining steps. With the flag set
   * they play no sound, show no text and pass further waits at once.
   */
  dispose(): void {
    this.#isDisposed = true;
    // Each stop deletes itself from the set during the loop, which a Set allows.
    for (const stop of this.#pending) stop();
    for (const resolve of this.#waiters.splice(0)) resolve();
  }

  async #perform({ action, actor, target, success }: NetEvent, scene: NetScene): Promise<void> {
    const net = netPresentationById.get(action)!;
    const delay = (ms: number): number =>
      scaleActionDelay(ms, settingsStore.getState().combatSpeedMultiplier, this.#view.host.automation);
    // Scaled once at the start, so a change of speed during the scene affects only the closing
    // pause, which is scaled when it is due.
    const [windup, act, settle] = [delay(net.windupMs), delay(net.actionMs), delay(net.resultMs)];
    // When a unit is freed, the start label stands over the one who frees it, otherwise over the
    // target. It has the failure colour whatever the outcome will be.
    this.#say(action === 'free' ? actor : target, net.startLabel, net.failureColor);
    if (action === 'throw') {
      // The thrower's motion spans both stages: with 200 and 300 ms it lasts 500, and the net
      // appears after 200. The other actions don't wait for the wind-up and begin their struggle
      // at once.
      scene.moveActor('throw_actor', windup + act);
      await this.#wait(windup);
      this.#play(net.startSfx);
      scene.fly(net, act);
    } else {
      this.#play(net.startSfx);
      scene.struggle(action, act);
    }
    await this.#wait(act);
    this.#play(success ? net.successSfx : net.failureSfx);
    this.#say(target, success ? net.successLabel : net.failureLabel, success ? net.successColor : net.failureColor);
    scene.settle(net, success, settle);
    await this.#wait(settle);
    // Cleared before the redraw, so that the pause passes with nothing of the scene left on the
    // target.
    scene.clear();
    this.#view.requestRedraw();
    await this.#wait(delay(net.pauseMs));
  }

  #play(eventId: string): void {
    if (eventId && !this.#isDisposed) this.#voice.play(eventId);
  }

  #say({ combatPos }: CombatUnit, label: string, color: string): void {
    if (label && !this.#isDisposed) this.#voice.show([floatingText(label, combatPos, { color, type: 'morale', size: 'md' })]);
  }

  #wait(ms: number): Promise<void> {
    if (ms <= 0 || this.#isDisposed) return Promise.resolve();
    return new Promise((resolve) => {
      // Both the timer's callback and the stop for `dispose`: whichever comes first clears the
      // timer and resolves. `timer` is declared below, but is read only when this runs, and by
      // then it is set.
      const finish = this.#owned(() => {
        clearTimeout(timer);
        resolve();
      });
      const timer = setTimeout(finish, ms);
    });
  }

  /** Returns a function that runs the clean-up once: when it is called, or else when all is disposed of. */
  #owned(cleanUp: () => void): () => void {
    const run = (): void => {
      // `delete` is true only the first time, which makes further calls do nothing.
      if (this.#pending.delete(run)) cleanUp();
    };
    this.#pending.add(run);
    return run;
  }
}

const layerOf = (element: HTMLElement | undefined): HTMLElement | null =>
  element?.querySelector<HTMLElement>('[data-combat-net-effect-layer]') ?? null;

const middleOf = (element: Element): Point => {
  // Measured in the viewport with all transforms applied, so these are screen pixels and not
  // layout pixels.
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
};

/** The elements that one net action moves. Units that aren't on the screen are left out. */
class NetScene {
  readonly #view: BattleView;
  readonly #actor: HTMLElement | undefined;
  readonly #target: HTMLElement | undefined;
  readonly #direction: number;
  readonly #axis: Point;
  readonly #holder: HTMLElement | undefined;
  readonly #motionBox: HTMLElement | undefined;
  readonly #picture: HTMLImageElement | undefined;
  #motions: (() => void)[] = [];

  constructor(view: BattleView, { action, actor, target }: NetEvent) {
    // A hidden element counts as absent, just like a missing one.
    const shown = ({ id }: CombatUnit): HTMLElement | undefined => {
      const element = view.elements.units.get(id);
      return element && element.style.display !== 'none' ? element : undefined;
    };
    this.#view = view;
    this.#actor = shown(actor);
    this.#target = shown(target);
    // Judged by q alone; with equal q the direction is to the right.
    this.#direction = actor.combatPos.q <= target.combatPos.q ? 1 : -1;
    this.#axis = this.#findAxis();
    const layer = layerOf(this.#target);
    // Direction and axis are set before this return, so the actor can still move when there is no
    // layer to hold a net.
    if (!this.#target || !layer) return;
    this.#target.dataset.combatNetPending = 'true';
    const holder = document.createElement('div');
    // A box of its own for the motion: an animated transform would replace the mirroring and scale
    // that the holder carries.
    const box = document.createElement('div');
    const picture = new Image();
    holder.className = 'net';
    Object.assign(holder.dataset, { combatNetEffect: 'true', combatNetAction: action, combatNetStage: 'action' });
    Object.assign(holder.style, {
      zIndex: String(nettedOverlay.zIndex),
      opacity: String(nettedOverlay.opacity),
      transform: `${this.#isMirrored(layer) ? 'scaleX(-1) ' : ''}scale(${this.#artScale(layer)})`,
      transformOrigin: layer.dataset.artOrigin ?? '',
    });
    Object.assign(picture.style, netPicturePlace);
    picture.src = netPresentationById.get(action)!.assetPath;
    box.append(picture);
    holder.append(box);
    layer.append(holder);
    [this.#holder, this.#motionBox, this.#picture] = [holder, box, picture];
    // Hidden through the wind-up, until `fly` shows it.
    if (action === 'throw') holder.style.visibility = 'hidden';
  }

  moveActor(phase: string, durationMs: number): void {
    const course = { width: this.#width, direction: this.#direction, axis: this.#axis };
    // Moves the first child, so the transform of the unit's own element is left alone.
    this.#move(this.#actor?.firstElementChild, netPhaseKeyframes(phase, course), durationMs);
  }

  /** From the thrower's hands onto the target, in an arc. */
  fly({ arcPx }: NetAction, durationMs: number): void {
    const [from, to] = [layerOf(this.#actor), layerOf(this.#target)];
    if (!this.#holder || !to) return;
    // not mirrored, since the net would fly in the wrong direction
    this.#holder.style.transform = `scale(${this.#artScale(to)})`;
    this.#holder.style.visibility = 'visible';
    // Screen pixels for each pixel inside the holder. A layer 64 px wide that shows as 96 is
    // enlarged by 1.5; with an art scale of 2 that makes 3, so a gap of 300 on the screen is a
    // travel of 100.
    const unit = (to.getBoundingClientRect().width / Math.max(1, to.offsetWidth)) * this.#artScale(to);
    // Without a visible thrower the flight starts at the target, so the travel is zero and only
    // the rest of the pose moves the net.
    const [start, end] = [middleOf(from ?? to), middleOf(to)];
    const travel = { x: (end.x - start.x) / unit, y: (end.y - start.y) / unit };
    // Puts the net back at the thrower; a pose with travelRatio 1 cancels this and lies on the
    // target. `translate` adds to the animated transform, while a shift within `transform` would
    // be replaced by it.
    this.#motionBox!.style.translate = `${-travel.x}px ${-travel.y}px`;
    const course = { width: this.#width, direction: this.#direction, travel, arc: arcPx };
    this.#move(this.#motionBox, netPhaseKeyframes('flight', course), durationMs);
  }

  struggle(action: 'escape' | 'free', durationMs: number): void {
    this.moveActor(`${action}_actor`, durationMs);
    // A mirrored holder turns x about for everything inside it, and this factor cancels that:
    // direction -1 becomes 1, which the mirror shows as leftwards again.
    const side = this.#mirrored;
    // When freed, the net moves along the line between the two units. In an escape the axis stays
    // undefined, so the motion is level.
    const axis = action === 'free' ? { x: this.#axis.x * side, y: this.#axis.y } : undefined;
    const course = { width: this.#width, direction: this.#direction * side, axis };
    this.#move(this.#motionBox, netPhaseKeyframes(`${action}_net`, course), durationMs);
  }

  settle({ id, resultAssetPath }: NetAction, success: boolean, durationMs: number): void {
    // Ends the actor's motion as well as the net's.
    this.#stop();
    if (!this.#holder || !this.#motionBox) return;
    // The settling poses have no travel, so with the shift of the flight still set they would play
    // at the thrower's place.
    this.#motionBox.style.translate = '';
    this.#holder.dataset.combatNetStage = success ? 'success' : 'failure';
    if (success && resultAssetPath) this.#picture!.src = resultAssetPath;
    // Success depends on the action: a thrown net arrives, any other breaks. All failures share
    // one phase.
    const phase = success ? (id === 'throw' ? 'arrival' : 'break') : 'fail';
    this.#move(this.#motionBox, netPhaseKeyframes(phase, { width: this.#width, direction: this.#direction }), durationMs);
  }

  clear(): void {
    this.#stop();
    this.#holder?.remove();
    if (this.#target) delete this.#target.dataset.combatNetPending;
  }

  get #width(): number {
    // Layout width, without transforms, because the holder scales the poses itself. A width of 0
    // falls through to the next choice, and 1 keeps the poses finite.
    return layerOf(this.#target)?.offsetWidth || this.#target?.offsetWidth || 1;
  }

  get #mirrored(): number {
    const layer = layerOf(this.#target);
    return layer && this.#isMirrored(layer) ? -1 : 1;
  }

  #isMirrored(layer: HTMLElement): boolean {
    return layer.dataset.flip === 'true';
  }

  #artScale(layer: HTMLElement): number {
    // A missing, unreadable or zero scale counts as 1.
    return Number(layer.dataset.artScale) || 1;
  }

  /**
   * A direction of length 1 on the screen: from (100, 100) to (130, 140) the distance is 50 and
   * the axis (0.6, 0.8). If a unit isn't shown or both middles coincide, it is level.
   */
  #findAxis(): Point {
    const forwards = { x: this.#direction, y: 0 };
    if (!this.#actor || !this.#target) return forwards;
    const [from, to] = [middleOf(this.#actor), middleOf(this.#target)];
    const distance = Math.hypot(to.x - from.x, to.y - from.y);
    return distance > 0 ? { x: (to.x - from.x) / distance, y: (to.y - from.y) / distance } : forwards;
  }

  #move(element: Element | null | undefined, poses: Keyframe[], durationMs: number): void {
    this.#motions.push(animateElement(this.#view, element, poses, { durationMs, holds: true }));
  }

  #stop(): void {
    for (const stop of this.#motions.splice(0)) stop();
  }
}
