/*
 * Fills a draft with the objects of a profile. A budget is drawn from the size of the field;
 * fences are laid first, then large trees, and other types share the rest one at a time. The order
 * matters, since each placed object takes room from the next.
 */
import { placeLayoutFences } from './fences';
import type { FieldDraft } from './fieldDraft';
import { hashCell, seededIntInRange } from './fieldHash';
import { placesWhere } from './hexDisc';
import { canBeShownAsObject, canPlaceTerrainObject, placeTerrainObject, type ObjectSite } from './objects';
import type { BattleLayoutShape, BattleTerrainProfile } from './profiles';

/** Takes the hexes with the lowest hashes; returns how many found room. */
function placeObjectsOfType(draft: FieldDraft, objectType: string, count: number, site: ObjectSite, salt: number): number {
  if (count <= 0) return 0;
  const { q, r } = draft.disc;
  const rooms = placesWhere(draft.disc, (place) => canPlaceTerrainObject(draft, place, objectType, site)).map((place) => ({
    place,
    hash: hashCell(q[place]! * 7 + salt, r[place]! * 11 - salt, site.seed),
  }));
  // Most objects are placed one by one, which needs no sorting.
  const chosen =
    count === 1 && rooms.length > 0
      ? [rooms.reduce((lowest, room) => (room.hash < lowest.hash ? room : lowest))]
      : rooms.sort((a, b) => a.hash - b.hash).slice(0, count);
  // The salt grows with each object, so that neighbours in the list don't share one draw for their
  // picture.
  chosen.forEach(({ place }, placed) => placeTerrainObject(draft, place, objectType, site.seed, salt + placed));
  return chosen.length;
}

/** Fences, trees and whatever else the profile names, within its budget. */
export function placeProfileObjects(
  draft: FieldDraft,
  profile: BattleTerrainProfile,
  layout: BattleLayoutShape | undefined,
  site: ObjectSite,
): void {
  const { count } = draft.disc;
  const { seed } = site;
  // Turns shares into a number of hexes: 0.05 to 0.1 of 200 gives a range from 10 to 20.
  const share = (min: number, max: number, salt: number) =>
    seededIntInRange(Math.round(count * min), Math.round(count * max), seed, salt);
  const budget = share(profile.objectMinPct, profile.objectMaxPct, 8100);
  const fences = placeLayoutFences(draft, layout, site);

  const types = profile.objectTypes.filter((type) => type !== 'FENCE' && canBeShownAsObject(type));
  if (types.length === 0) return;
  const trees = types.includes('LARGE_TREE') ? share(profile.largeTreeMinPct, profile.largeTreeMaxPct, 8200) : 0;
  // May fall below zero when fences and trees use up the budget; the loop is then skipped.
  let left = budget - fences - placeObjectsOfType(draft, 'LARGE_TREE', trees, site, 8300);

  const others = types.filter((type) => type !== 'LARGE_TREE');
  // Large trees join the loop only if the profile has no other type to offer.
  const pool = others.length > 0 ? others : types;
  // The cap on attempts ends the loop on a field without room. A type that finds no place costs
  // nothing, and the next attempt draws anew.
  for (let attempt = 1; left > 0 && attempt <= budget * 4; attempt++) {
    const type = pool[Math.floor(hashCell(attempt + 17, left + 23, seed) * pool.length)] ?? pool[0]!;
    left -= placeObjectsOfType(draft, type, 1, site, 8400 + attempt);
  }
}
