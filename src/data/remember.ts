/**
 * A fact about a record, worked out once for it and forgotten with it. Records are never edited in place,
 * so the same record always has the same facts. `derive` must not return undefined.
 */
export function remembered<K extends object, V>(derive: (record: K) => V): (record: K) => V {
  const known = new WeakMap<K, V>();
  return (record) => {
    let fact = known.get(record);
    if (fact === undefined) known.set(record, (fact = derive(record)));
    return fact;
  };
}
