/*
 * Checks the timing of blows and the director that plays them, on a clock made by hand. Time moves
 * only when a test sets `now` or calls `frame`, which fires the timers that are due and then
 * drives the director as a drawn frame would. Callbacks write their name and the time into `told`,
 * so one list proves both order and moment.
 */
import { beforeEach, expect, it } from 'vitest';
import { AttackMotionDirector, type AttackShot, getAttackTiming, type ShotOrder } from './attackDirector';
import { getAttackMotionProfile } from './motionTables';

const sword = getAttackMotionProfile({ weaponClass: 'sword' });
const bow = getAttackMotionProfile({ weaponClass: 'bow' });

let now: number;
let timers: { at: number; callback: () => void }[];
let director: AttackMotionDirector;
let told: string[];

const tell = (what: string) => (): void => void told.push(`${what}@${now}`);
const strike = (order: Partial<ShotOrder> = {}): AttackShot =>
  director.shot({ from: { q: 0, r: 0 }, to: { q: 1, r: 0 }, profile: sword, speed: 1, ...order });

beforeEach(() => {
  now = 1000;
  timers = [];
  told = [];
  director = new AttackMotionDirector({
    now: () => now,
    after: (ms, callback) => {
      const timer = { at: now + ms, callback };
      timers.push(timer);
      return () => void timers.splice(timers.indexOf(timer), 1);
    },
  });
});

/** Time passes, with one drawn frame at its end. */
function frame(ms: number): void {
  now += ms;
  // `filter` makes a copy, so timers can be removed during the loop. A callback is told the time
  // at the end of the frame, not the time it was due.
  for (const timer of timers.filter(({ at }) => at <= now)) {
    timers.splice(timers.indexOf(timer), 1);
    timer.callback();
  }
  // Sampling comes before committing: a shot that begins in this frame can't be released before
  // the next one.
  director.sampleFrame();
  director.commitFrame();
}

it('lets arrows fly longer over longer distances, up to a limit, and keeps the speed within its bounds', () => {
  const travel = (distance: number, speed = 1) => {
    const { releaseAt, impactAt } = getAttackTiming(bow, distance, speed, 0);
    return impactAt - releaseAt;
  };
  // The bow takes 40 ms for the first hex and 30 for each further one: 40 + 4 × 30 = 160. Nine
  // hexes would need 280 and are cut to 260.
  expect([1, 5, 9].map((distance) => travel(distance))).toEqual([40, 160, 260]);
  expect(getAttackTiming(sword, 1, 0, 0)).toMatchObject({ speed: 1, releaseAt: 70, impactAt: 105, endAt: 255 });
  // NaN, like the 0 above, counts as no speed given and becomes 1; 0.1 and 10 are clamped to the
  // bounds.
  expect([Number.NaN, 0.1, 10].map((speed) => getAttackTiming(sword, 1, speed, 0).speed)).toEqual([1, 0.25, 4]);
});

it('begins a blow with a drawn frame, and shows its effects at its contact, in the order in which they were added', () => {
  const shot = strike();
  director.on('start', shot, tell('start'));
  director.on('release', shot, tell('release'));
  director.effect(shot, tell('sound'));
  director.effect(shot, tell('number'));
  director.effect(shot, tell('breaking armour'), 45);
  // The blow begins at 1016 with the first frame, not at 1000 when it was ordered. Release follows
  // 70 ms later and contact after another 35. The last effect is due at 1166, so the frame at 1165
  // must not show it yet.
  for (const ms of [16, 70, 35, 44, 1]) frame(ms);
  expect(told).toEqual(['start@1016', 'release@1086', 'sound@1121', 'number@1121', 'breaking armour@1166']);
});

it('postpones the rest of a blow when a frame is late, and never releases and lands it in the same frame', () => {
  const shot = strike({ speed: 2 });
  director.on('release', shot, tell('release'));
  director.effect(shot, tell('contact'));
  director.effect(shot, tell('end of him'), 80);
  frame(0);
  // At speed 2 the release was due at 1035. It happens at 1500, and the contact moves along to
  // 1517.5: the frame at 1517 is too early, the one at 1518 lands it. The offset of 80 is halved
  // to 40.
  frame(500);
  frame(17);
  frame(1);
  frame(40);
  expect(told).toEqual(['release@1500', 'contact@1518', 'end of him@1558']);
});

it('lets a riposte begin when the blow has landed, and the next of several strikes after its pause', () => {
  const blow = strike();
  const answer = strike({ from: { q: 1, r: 0 }, to: { q: 0, r: 0 }, answers: blow });
  const later = strike({ delayMs: 300 });
  for (const [name, shot] of Object.entries({ blow, answer, later })) director.effect(shot, tell(name));
  // The blow begins at 1005 and lands at 1110. The answer begins in that same frame and needs 105
  // ms as well. The third waits until 1300, counted from its order, and lands at 1405.
  for (let i = 0; i < 100; i++) frame(5);
  expect(told).toEqual(['blow@1110', 'answer@1215', 'later@1405']);
});

it('lands the oldest blows at once when there are too many, and all of them when the page is hidden', () => {
  const shots = Array.from({ length: 34 }, (_, place) => strike({ to: { q: place, r: 0 } }));
  for (const [place, shot] of shots.entries()) director.effect(shot, tell(`blow ${place}`));
  director.limitShots();
  // No frame has been drawn: the two oldest of 34 go through all their phases at once, leaving 32.
  expect(told).toEqual(['blow 0@1000', 'blow 1@1000']);
  expect(director.shots).toHaveLength(32);
  director.landAll();
  expect(told).toHaveLength(34);
  expect(director.shots).toHaveLength(0);
  frame(1000);
  expect(told).toHaveLength(34);
});

it('lets blood wait for the blow that shed it', () => {
  const hex = { q: 1, r: 0 };
  expect(director.bloodTime(hex, -300)).toBe(-300);
  expect(director.bloodTime(hex, 1000)).toBe(1000);
  strike();
  now = 1050;
  expect(director.bloodTime(hex, 1050)).toBe(Infinity);
  expect(director.bloodTime({ q: 2, r: 0 }, 1050)).toBe(1050);
  // The blow begins at 1050, is released 10 ms late at 1130 and lands 5 ms late at 1170. The stain
  // takes that postponed contact, not the planned one.
  for (const ms of [0, 80, 40]) frame(ms);
  expect(director.bloodTime(hex, 1050)).toBe(1170);
});

it('finds the blow that an event on a hex waits for: one on its way there, else one that has yet to begin', () => {
  const blow = strike();
  expect(director.expected({ q: 1, r: 0 })).toBe(blow);
  // Nothing is aimed at this hex, but the blow hasn't begun, so it is the fallback. After the
  // first frame it no longer is.
  expect(director.expected({ q: 5, r: 5 })).toBe(blow);
  frame(0);
  expect(director.expected({ q: 1, r: 0 })).toBe(blow);
  expect(director.expected({ q: 5, r: 5 })).toBeUndefined();
  frame(80);
  frame(40);
  // The landed shot stays in `shots` until its recovery is over, yet nothing waits for it any
  // more.
  expect(director.expected({ q: 1, r: 0 })).toBeUndefined();
});

it('runs no callback once disposed of, and cleans up', () => {
  director.effect(strike(), tell('contact'));
  director.effect(undefined, tell('later'), 50);
  director.own(tell('clean-up'));
  // Running the clean-up early also takes it off the list, so `dispose` doesn't repeat it. The
  // timer for `later` is cancelled, and effects added afterwards are dropped.
  director.own(tell('done before'))();
  director.dispose();
  director.effect(strike(), tell('contact'));
  director.effect(undefined, tell('at once'));
  for (const ms of [0, 100, 100]) frame(ms);
  expect(told).toEqual(['done before@1000', 'clean-up@1000']);
});
