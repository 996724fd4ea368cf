import type { BattleEvent, BattleEventOf } from '../../combat/engine/events';
import { sameHex } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';

/*
 * Finds the blow that an event belongs to. In the engine's list, a hit, its numbers and its recoil come before the blow itself, and its
 * consequences after it.
 */

export type ShotEvent = BattleEventOf<'shot'>;

const isShot = (event: BattleEvent): event is ShotEvent => event.type === 'shot';

/** The last blow told before this event. */
export const blowBefore = (events: readonly BattleEvent[], place: number): ShotEvent | undefined =>
  events.slice(0, place).findLast(isShot);

/**
 * The blow whose contact shows the event at this place of a command's events: the next one when it is aimed at the event's hex, else
 * the last one aimed there, else the last one of all, else the next.
 */
export function blowOf(events: readonly BattleEvent[], place: number, hex?: Hex): ShotEvent | undefined {
  const { delayMs } = events[place]!;
  const next = events.slice(place + 1).find((event): event is ShotEvent => isShot(event) && event.delayMs === delayMs);
  if (hex && next && sameHex(next.to, hex)) return next;
  const before = events.slice(0, place).filter(isShot);
  return (hex && before.findLast(({ to }) => sameHex(to, hex))) ?? before.at(-1) ?? next;
}

/** The blow that this one answers, if it is a riposte. */
export function blowAnswered(events: readonly BattleEvent[], riposte: ShotEvent): ShotEvent | undefined {
  const { attacker, target } = riposte;
  return events
    .slice(0, events.indexOf(riposte))
    .filter(isShot)
    .findLast((blow) => target !== undefined && blow.attacker.id === target.id && blow.target?.id === attacker.id);
}
