/** Whether something stands in the way, and how the player is told. */
export type Refusal<Reason = string> = readonly [stands: boolean, reason: Reason];

/** The first thing that stands in the way, in the order of the ladder; undefined when the way is free. */
export const firstRefusal = <Reason = string>(ladder: readonly Refusal<Reason>[]): Reason | undefined =>
  ladder.find(([stands]) => stands)?.[1];

/** Throws the reason, if there is one: what the player does is refused with the same words that its quote showed. */
export function refuse(reason: string | undefined): void {
  if (reason !== undefined) throw new Error(reason);
}
