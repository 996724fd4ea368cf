/** For some the line is narrow: what the player will see comes before what he would hear. */
const underWay = new Set<Promise<unknown>>();

export function loadFirst<T>(load: Promise<T>): Promise<T> {
  const settled: Promise<unknown> = load.then(
    () => underWay.delete(settled),
    () => underWay.delete(settled),
  );
  underWay.add(settled);
  return load;
}

export async function lineIsFree(): Promise<void> {
  while (underWay.size > 0) await Promise.all(underWay);
}
