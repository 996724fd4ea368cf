/** Whether something stands in the way, and how the player is told. */
export type Refusal = readonly [stands: boolean, reason: string];

/** The first thing that stands in the way, in the order of the ladder; undefined when the way is free. */
export const firstRefusal = (ladder: readonly Refusal[]): string | undefined => ladder.find(([stands]) => stands)?.[1];

/** For deeds: the reason that the quote showed is the one that they are refused with. */
export function refuse(reason: string | undefined): void {
  if (reason !== undefined) throw new Error(reason);
}
