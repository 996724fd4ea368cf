/*
 * Turns battle events into sounds, texts, body motions and drawn shots. `play` takes the events
 * in; the drawing methods later read what it left in the director, together with the blood and
 * corpses of the battle state. Shots are shared and mutable: handlers set a shot's material while
 * the events are gone through, and callbacks read it at contact, so a later event can still change
 * what an earlier one sounds like. Only nets make the presentation busy; blows don't hold up
 * anyone who awaits `whenIdle`.
 */
import type { BattleEvent, BattleEventOf } from '../../combat/engine/events';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { sameHex } from '../../combat/rules/hex';
import type { CombatUnit, Hex } from '../../combat/types';
import { audioMixSettings, duckCombatMusic } from '../../game/backgroundMusic';
import { settingsStore, soundVolume } from '../../platform/settings';
import { impactSounds } from '../audio/impactSounds';
import { createCombatSfxPlayer } from '../audio/sfxPlayer';
import type { BattlePresentation, BattleView } from '../battleView';
import type { TerrainRenderCell } from '../board/cells';
import type { BoardFrame } from '../board/frame';
import { AttackMotionDirector, type AttackShot, type DirectorClock } from './attackDirector';
import { blowAnswered, blowBefore, blowOf, type ShotEvent } from './blowOrder';
import { BodyMotions } from './bodyMotions';
import { drawCorpses } from './corpses';
import { type BloodTime, drawBloodBursts, drawCellBlood } from './drawBlood';
import { drawAttackShot } from './drawShot';
import { bringIntoView } from '../input/cameraMoves';
import { createFloatingTexts } from './floatingTexts';
import { defaultMotionProfile, getAttackMotionProfile, impactMaterial, resolveImpactMaterial } from './motionTables';
import { NetPresentation } from './netPresentation';
import { textsByHex } from './textGroups';
import { UnitsAsSeen } from './unitsAsSeen';

const pageClock: DirectorClock = {
  // The page's own clock never runs backwards, so a change of the system time can't disturb a
  // blow.
  now: () => performance.now(),
  after: (ms, callback) => {
    const timer = setTimeout(callback, ms);
    return () => clearTimeout(timer);
  },
};

/**
 * Read anew at each call. A shot keeps the speed it was made with, so effects tied to one use
 * `shot.speed` where they can.
 */
const battleSpeed = (): number => settingsStore.getState().combatSpeedMultiplier;

export const createPresentation = (view: BattleView): BattlePresentation => new CombatPresentation(view);

/** What performing an event needs to know about the events around it. */
interface Moment {
  /** The blow that the event belongs to. The event shows at its contact. */
  readonly blow: (hex?: Hex) => AttackShot | undefined;
  /**
   * Found by place in the list alone, for sounds that have no hex.
   */
  readonly blowBefore: AttackShot | undefined;
  /**
   * At battle speed 1, and used only when the event has no blow to wait for.
   */
  readonly delayMs: number;
}

/**
 * Shows what the engine tells. A command's events come at once: its blows are made first, and everything else then waits for the
 * contact of the blow that it belongs to. See `blowOrder.ts` for which that is, and `attackDirector.ts` for when.
 */
class CombatPresentation implements BattlePresentation {
  readonly #view: BattleView;
  readonly #director = new AttackMotionDirector(pageClock);
  readonly #bodies: BodyMotions;
  readonly #seen: UnitsAsSeen;
  readonly #nets: NetPresentation;
  readonly #texts = createFloatingTexts();
  readonly #sfx = createCombatSfxPlayer({
    // A function, so that the player can ask for the present setting instead of keeping the one
    // from the start.
    volume: () => soundVolume(settingsStore.getState()),
    masterMultiplier: audioMixSettings.sfxMasterMultiplier,
    now: pageClock.now,
  });
  /**
   * One signal takes all the page's listeners away on disposal.
   */
  readonly #leaving = new AbortController();

  /**
   * Cancels the timer that ends a shake; does nothing until there has been one.
   */
  #calmBoard = (): void => {};

  constructor(view: BattleView) {
    this.#view = view;
    // Fields are set before the constructor's body runs, so the director is ready here and the
    // helpers share its timing.
    this.#bodies = new BodyMotions(view, this.#director);
    this.#seen = new UnitsAsSeen(view, this.#director);
    this.isStillStanding = this.#seen.isStanding;
    this.heldUnits = this.#seen.held;
    this.#nets = new NetPresentation(view, { play: this.playSound, show: this.#texts.show });
    // Tried at once, and again at each key press or release of the pointer, since browsers may
    // refuse sound until the player has acted.
    this.#sfx.open();
    const { signal } = this.#leaving;
    // browsers allow sound from pointerup on, not from pointerdown
    addEventListener('pointerup', this.#sfx.open, { signal, passive: true });
    addEventListener('keydown', this.#sfx.open, { signal });
    // a hidden page draws no frames, so blows would pile up
    document.addEventListener('visibilitychange', () => document.hidden && this.#director.landAll(), { signal });
  }

  readonly texts = this.#texts.groups;

  get busy(): boolean {
    return this.#nets.busy;
  }

  whenIdle(): Promise<void> {
    return this.#nets.whenIdle();
  }

  /** An error while showing events is reported, and doesn't stop the battle. */
  play(events: readonly BattleEvent[]): void {
    try {
      this.#show(events);
    } catch (error) {
      reportError(error);
    }
  }

  readonly playSound = (eventId: string, volume?: number): void => {
    // A sound that the player turns down leaves the music as it is.
    if (document.hidden || !this.#sfx.play(eventId, volume)) return;
    // Steps lower the music only from `loudSteps` on: at a multiplier of 2 they don't, at 2.5 they
    // do. Other sounds do so at any multiplier.
    if (eventId !== 'move_step' || audioMixSettings.sfxMasterMultiplier >= loudSteps) duckCombatMusic();
  };

  readonly isStillStanding: BattlePresentation['isStillStanding'];
  readonly heldUnits: BattlePresentation['heldUnits'];

  attackLines() {
    return this.#director.shots.map(({ order: { from, to }, startTime }) => ({
      fromQ: from.q,
      fromR: from.r,
      toQ: to.q,
      toR: to.r,
      startTime,
    }));
  }

  drawRemains(context: CanvasRenderingContext2D, cell: TerrainRenderCell, { state }: BoardFrame): boolean {
    // The blood is drawn first, so corpses lie on top of it. Only the blood decides the result:
    // corpses don't count as moving.
    const isMoving = drawCellBlood(context, state.blood, cell, this.#view.pictures, pageClock.now(), this.#bloodTime);
    drawCorpses(context, this.#view, state, cell, this.isStillStanding);
    return isMoving;
  }

  drawShots(context: CanvasRenderingContext2D, frame: BoardFrame): boolean {
    const { state, land, visible, explored } = frame;
    this.#director.sampleFrame();
    const now = pageClock.now();
    // Bursts of blood need explored ground that isn't cut away. The shots below ask for more:
    // their target must be visible now.
    const inSight = new Map(
      frame.cells.filter(({ key, isCutAway }) => explored.has(key) && !isCutAway).map((cell) => [cell.key, cell]),
    );
    const isBleeding = drawBloodBursts(context, state.blood, inSight, this.#view.pictures, now, this.#bloodTime);
    for (const shot of this.#director.shots) {
      const [from, to] = [shot.order.from, shot.order.to].map(({ q, r }) => land.byKey.get(`${q},${r}`));
      // Only the target's hex has to be visible, so a shot out of unseen ground is drawn when it
      // comes down in sight, but one into unseen ground isn't.
      if (!from || !to || from.isCutAway || to.isCutAway || !visible.has(to.key)) continue;
      drawAttackShot(context, shot, now, { x: from.x, y: from.topY }, { x: to.x, y: to.topY });
    }
    // Shots that were skipped above count too, so this stays true while the only ones left are out
    // of sight.
    return isBleeding || this.#director.shots.length > 0;
  }

  commitFrame(): void {
    this.#director.commitFrame();
  }

  dispose(): void {
    this.#leaving.abort();
    this.#seen.dispose();
    // Otherwise the timer of a shake could still write to the view's state after disposal.
    this.#calmBoard();
    this.#director.dispose();
    this.#nets.dispose();
    this.#texts.dispose();
    this.#sfx.dispose();
  }

  /**
   * An arrow function, so it keeps `this` when handed to the drawing functions.
   */
  readonly #bloodTime: BloodTime = (hex, bornAt) => this.#director.bloodTime(hex, bornAt);

  #show(events: readonly BattleEvent[]): void {
    // Keyed by the event objects themselves, so a lookup works only with the very object from
    // `events`, not with a copy.
    const shots = new Map<ShotEvent, AttackShot>();
    // Made in order, each seeing those before it: a riposte finds the shot it answers only if that
    // one comes earlier in the list.
    for (const event of events) if (event.type === 'shot') shots.set(event, this.#shoot(event, events, shots));
    const shotOf = (event: ShotEvent | undefined): AttackShot | undefined => event && shots.get(event);
    const struck = new Map<string, AttackShot>();
    // A unit struck twice keeps the later shot, since `set` overwrites the earlier.
    for (const [{ target }, shot] of shots) if (target) struck.set(target.id, shot);
    this.#seen.expect({ byTarget: struck, last: [...shots.values()].at(-1) });
    for (const [place, event] of events.entries()) {
      // TypeScript can't tie an event's type to the parameter of its handler, hence the cast.
      // Types without a handler, such as `attackStart`, are passed over.
      const perform = this.#acts[event.type] as ((event: BattleEvent, moment: Moment) => void) | undefined;
      perform?.(event, {
        // Looks among this command's blows first. Failing that, and if there is a hex, the
        // director is asked for a blow it expects there.
        blow: (hex) => shotOf(blowOf(events, place, hex)) ?? (hex && this.#director.expected(hex)),
        blowBefore: shotOf(blowBefore(events, place)),
        delayMs: event.delayMs ?? 0,
      });
    }
    // Comes after the loop, when the effects already hang on their shots. On a hidden page all
    // blows land at once.
    if (document.hidden) this.#director.landAll();
    else this.#director.limitShots();
    if (shots.size > 0) this.#view.requestRedraw();
    // The camera goes to the first blow alone, however many the command has.
    const [blow] = shots.keys();
    if (blow) this.#follow(blow);
  }

  /** Moves the camera to the blows of others. The player already looks where he strikes. */
  #follow({ to }: ShotEvent): void {
    const isTheirs = !isPlayerTurn(this.#view.store.getState());
    if (isTheirs && settingsStore.getState().combatFollowPlayerUnit) bringIntoView(this.#view, to);
  }

  #shoot(event: ShotEvent, events: readonly BattleEvent[], shots: ReadonlyMap<ShotEvent, AttackShot>): AttackShot {
    const { from, to, attacker, target, result, delayMs } = event;
    // The shot's own ability comes first. Without one, the first `attackStart` of the same
    // attacker in this command supplies it.
    const declared = events.find((other) => other.type === 'attackStart' && other.attacker.id === attacker.id);
    const ability = event.ability ?? (declared as BattleEventOf<'attackStart'> | undefined)?.ability;
    const answered = blowAnswered(events, event);
    const profile = getAttackMotionProfile(attacker.equipment.mainHand, ability);
    const answers = answered && shots.get(answered);
    const shot = this.#director.shot({ from, to, profile, speed: battleSpeed(), delayMs, answers });
    // Without a result the shot keeps the material it was made with, until a handler such as `hit`
    // changes it.
    if (result) {
      shot.material = resolveImpactMaterial(target, result);
      shot.hitLocation = result.hitLocation;
      shot.critical = result.isCritical;
    }
    this.#bodies.lunge(shot, attacker.id);
    // the swing of a riposte has a sound event of its own
    if (!answers) this.#director.on('release', shot, () => this.playSound(profile.startEvent));
    return shot;
  }

  /**
   * Handlers run as soon as the events come; only the callbacks that they pass on wait for the
   * contact.
   */
  readonly #acts: { readonly [Type in BattleEvent['type']]?: (event: BattleEventOf<Type>, moment: Moment) => void } = {
    impact: ({ target, result }, moment) => {
      for (const { id, volume, delayMs = 0 } of impactSounds(target, result)) {
        this.#atContact(moment, target.combatPos, () => this.playSound(id, volume), delayMs);
      }
    },

    shieldImpact: ({ target, isAudible }, moment) => {
      const shot = moment.blow(target.combatPos);
      // Only a shot aimed at this very hex turns into a blow on the shield. It is marked now and
      // not at contact, so that the callbacks of `miss` and `dodge` find it whichever event came
      // first.
      if (shot && sameHex(shot.order.to, target.combatPos)) shot.material = 'shield';
      if (isAudible) this.#atContact(moment, target.combatPos, () => this.#playMaterial('shield'));
    },

    miss: ({ target, volume }, moment) =>
      this.#atContact(moment, target.combatPos, (shot) =>
        shot?.material === 'shield' ? this.#playMaterial('shield') : this.#playMaterial('miss', volume),
      ),

    hit: ({ unitId }, moment) => {
      const unit = this.#unit(unitId);
      const shot = unit && moment.blow(unit.combatPos);
      // A unit that is no longer in the battle's state shows no reaction.
      if (!unit) return;
      // a push has no damage result and so counted as a miss until now, but it does strike
      if (shot?.material === 'miss' && sameHex(shot.order.to, unit.combatPos)) shot.material = resolveImpactMaterial(unit);
      this.#atContact(moment, unit.combatPos, (landed) => this.#strike(unitId, landed));
    },

    dodge: ({ unitId, from, to }, moment) =>
      this.#atContact(moment, to, (shot) => {
        // A blow that met the shield is felt and not dodged: the unit recoils instead of stepping
        // aside.
        if (shot?.material === 'shield') return this.#strike(unitId, shot);
        const profile = shot?.order.profile ?? defaultMotionProfile;
        this.#bodies.dodge(unitId, from, to, profile, shot?.speed ?? battleSpeed());
      }),

    texts: ({ texts }, moment) => {
      for (const together of textsByHex(texts)) {
        // The texts of a group share a hex, so the first gives the place for all; its x and y are
        // used as q and r.
        const { x, y } = together[0]!;
        this.#atContact(moment, { q: x, r: y }, () => this.#texts.show(together));
      }
    },

    /** A sound without a hex belongs to the blow before it. */
    sound: ({ id, volume, contact }, moment) => {
      const play = (): void => this.playSound(id, volume);
      // Without a contact hex the sound falls on the contact of the blow before it, and its own
      // delay is dropped. With no such blow the delay counts: 300 ms at speed 2 become 150.
      if (contact) this.#atContact(moment, contact, play);
      else this.#director.effect(moment.blowBefore, play, moment.blowBefore ? 0 : moment.delayMs / battleSpeed());
    },

    death: ({ hex }, moment) =>
      this.#atContact(moment, hex, () => {
        // The time is taken at contact, so the effect starts when the blow lands and not when the
        // event arrives.
        this.#view.deathEffects.push({ ...hex, startTime: pageClock.now() });
        this.#view.requestRedraw();
      }),

    shake: ({ strength }, moment) => this.#atContact(moment, undefined, () => this.#shake(strength)),

    // A net keeps its own time and waits for no blow. Its errors come after `play` has returned,
    // out of reach of the catch there, so they are reported here.
    net: (event) => void this.#nets.present(event).catch(reportError),
  };

  /** At the contact of the blow that the event belongs to, or `offsetMs` later. Without such a blow, after the event's own delay. */
  #atContact(moment: Moment, hex: Hex | undefined, callback: (shot?: AttackShot) => void, offsetMs = 0): void {
    const shot = moment.blow(hex);
    // Without a shot both delays are added and scaled here: (50 + 100) / 2 = 75 ms. With one, the
    // offset is handed on as it is and the event's own delay is ignored.
    const offset = shot ? offsetMs : (offsetMs + moment.delayMs) / battleSpeed();
    this.#director.effect(shot, () => callback(shot), offset);
  }

  #playMaterial(id: string, volume?: number): void {
    const material = impactMaterial(id);
    // A given volume of 0 is kept; only a missing one is taken from the table.
    this.playSound(material.eventId, volume ?? material.volume);
  }

  #strike(unitId: string, shot: AttackShot | undefined): void {
    const speed = shot?.speed ?? battleSpeed();
    this.#bodies.recoil(unitId, shot, shot?.order.profile ?? defaultMotionProfile, speed);
    const material = impactMaterial(shot?.material ?? 'flesh');
    // Compared after the lookup, so an id that isn't in the table, which counts as flesh, flashes
    // too.
    if (material.id !== 'flesh') return;
    this.#markHit(unitId, true);
    // 120 ms at speed 2 give a flash of 60. At speed 8 they would give 15, so the shortest flash
    // of 34 applies.
    const flashMs = Math.max(shortestFlashMs, material.durationMs / speed);
    this.#director.at(pageClock.now() + flashMs, () => this.#markHit(unitId, false));
  }

  #markHit(unitId: string, isHit: boolean): void {
    // A new set instead of a changed one, so that readers who compare by reference notice. The
    // unit is taken out first and then added again if it is hit.
    this.#view.ui.setState(({ hitUnitIds }) => {
      const others = [...hitUnitIds].filter((id) => id !== unitId);
      return { hitUnitIds: new Set(isHit ? [...others, unitId] : others) };
    });
  }

  #shake(shake: 'light' | 'heavy'): void {
    // The timer of the last shake would end this one early: a heavy shake 200 ms after a light one
    // would stop after 100 ms instead of 500.
    this.#calmBoard();
    this.#view.ui.setState({ shake });
    const timer = setTimeout(() => this.#view.ui.setState({ shake: 'none' }), shakeMs[shake]);
    this.#calmBoard = () => clearTimeout(timer);
  }

  #unit(unitId: string): CombatUnit | undefined {
    return this.#view.store.getState().units.find(({ id }) => id === unitId);
  }
}

/**
 * Real milliseconds: unlike the flash of a hit, a shake isn't shortened by the battle speed.
 */
const shakeMs = { light: 300, heavy: 500 } as const;
/** Two frames at 60 a second. In a fast battle a shorter flash can't be seen. */
const shortestFlashMs = 34;
/** From this master volume on steps are loud enough to lower the music. */
const loudSteps = 2.5;
