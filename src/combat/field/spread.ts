import type { HexDisc } from './hexDisc';

interface Spread {
  /** The hexes reached, first to last. */
  readonly order: readonly number[];
  /** From a start hex to the first goal found; undefined when none can be reached. */
  readonly way: readonly number[] | undefined;
}

const START = -2;
const UNSEEN = -1;

/** Breadth-first search over the neighbours that `mayEnter` allows, until it finds a goal. */
export function spread(
  { count, neighbors }: HexDisc,
  starts: readonly number[],
  mayEnter: (place: number, from: number) => boolean,
  isGoal: (place: number) => boolean = () => false,
): Spread {
  const cameFrom = new Int16Array(count).fill(UNSEEN);
  const order = [...starts];
  for (const place of starts) cameFrom[place] = START;
  for (let taken = 0; taken < order.length; taken++) {
    const place = order[taken]!;
    if (isGoal(place)) return { order, way: trace(cameFrom, place) };
    for (let i = place * 6; i < place * 6 + 6; i++) {
      const next = neighbors[i]!;
      if (next < 0 || cameFrom[next] !== UNSEEN || !mayEnter(next, place)) continue;
      cameFrom[next] = place;
      order.push(next);
    }
  }
  return { order, way: undefined };
}

function trace(cameFrom: Int16Array, goal: number): number[] {
  const way: number[] = [];
  for (let place = goal; place >= 0; place = cameFrom[place]!) way.push(place);
  return way.reverse();
}
