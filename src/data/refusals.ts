/** Whether something stands in the way, and how the player is told. */
export type Refusal<Reason = string> = readonly [stands: boolean, reason: Reason];

/** The first thing that stands in the way, in the order of the ladder; undefined when the way is free. */
export const firstRefusal = <Reason = string>(ladder: readonly Refusal<Reason>[]): Reason | undefined =>
  ladder.find(([stands]) => stands)?.[1];

/** For deeds: the reason that the quote showed is the one that they are refused with. */
export function refuse(reason: string | undefined): void {
  if (reason !== undefined) throw new Error(reason);
}
