/*
 * Places the objects of a siege map and reports how well each compound came out. Fixed objects
 * claim their hexes first; then the compounds settle one after another, each choosing the best
 * order of its supports and checking its hexes against what already stands. The maps of occupied
 * hexes, placed objects and settled compounds are shared by these steps, so the order of settling
 * matters. A broken rule throws, and no partial result is returned.
 */
import { compareTexts } from '../../data/texts';
import { hexDistance, hexKey } from '../rules/hex';
import type { Hex } from '../types';
import type { BattleLayoutObject, SiegeCompoundLayout } from './siegeLayouts';

/*
 * Groups of objects inside a besieged city. The core stands where the table says; the others are assigned to the places around it
 * so that each suits its place and both sides look balanced. A map that breaks its own rules throws an error with the reason.
 */

export interface CompoundPlacementReport {
  readonly compoundId: string;
  readonly score: number;
  readonly profileMatches: number;
  readonly supportCount: number;
  readonly visualBalanceDelta: number;
  readonly occupiedKeys: readonly string[];
}

interface SupportScore {
  readonly score: number;
  readonly profileMatches: number;
  readonly visualBalanceDelta: number;
}

const footprintOf = ({ anchorQ, anchorR, footprintOffsets }: BattleLayoutObject): Hex[] =>
  footprintOffsets.map(({ q, r }) => ({ q: anchorQ + q, r: anchorR + r }));

/**
 * Builds all orders of the items, n! of them, so it suits short lists only: 3 items give 6 orders,
 * 6 give 720. The empty list has one order, the empty one; without it the recursion would end in
 * no orders at all.
 */
const orderings = <T>(items: readonly T[]): T[][] =>
  items.length === 0 ? [[]] : items.flatMap((first, i) => orderings(items.toSpliced(i, 1)).map((rest) => [first, ...rest]));

function scoreSupportAssignment(
  supports: readonly BattleLayoutObject[],
  compound: SiegeCompoundLayout,
  core: BattleLayoutObject,
): SupportScore {
  const { profileMatchWeight, orderWeight, balanceWeight, supportSlotProfiles, supportSlotOffsets, anchorQ } = compound;
  // The mean column of the core's hexes once it stands at the compound's anchor. With anchorQ 10
  // and offsets 0 and 1 it is 10.5.
  const middle = anchorQ + core.footprintOffsets.reduce((sum, { q }) => sum + q, 0) / core.footprintOffsets.length;
  let [score, profileMatches, eastward] = [0, 0, 0];
  supports.forEach((support, i) => {
    const profile = supportSlotProfiles[i] ?? 'ANY';
    const isMatch = profile === 'ANY' || profile === support.visualClass;
    profileMatches += Number(isMatch);
    // A mismatch costs twice what a match earns. With weights of 100 for profiles and 1 for order,
    // a matching support with placementOrder 3 in the first place gets 100 - 2 = 98, a mismatched
    // one -200 - 2 = -202.
    score += isMatch ? profileMatchWeight : -2 * profileMatchWeight;
    score -= Math.abs(support.placementOrder - (i + 1)) * orderWeight;
    // Mass east of the middle counts as positive, west as negative, and in the middle column as
    // nothing. Mass 3 to the east and 2 to the west leave a difference of 1; the distance plays no
    // part.
    eastward += Math.sign(anchorQ + supportSlotOffsets[i]!.q - middle) * support.visualMass;
  });
  const visualBalanceDelta = Math.abs(eastward);
  return { score: score - visualBalanceDelta * balanceWeight, profileMatches, visualBalanceDelta };
}

function bestAssignment(supports: readonly BattleLayoutObject[], compound: SiegeCompoundLayout, core: BattleLayoutObject) {
  const names = (assignment: readonly BattleLayoutObject[]) => assignment.map(({ objectId }) => objectId).join('|');
  // Equal scores are settled by the joined object ids, so the result doesn't depend on the order
  // of trial. A compound without supports still has one empty assignment, which keeps reduce from
  // failing on an empty list.
  return orderings(supports)
    .map((assignment) => ({ assignment, ...scoreSupportAssignment(assignment, compound, core) }))
    .reduce((best, next) =>
      next.score > best.score || (next.score === best.score && names(next.assignment) < names(best.assignment)) ? next : best,
    );
}

function assertCompoundConnected(compoundId: string, hexes: readonly Hex[], maxGap: number): void {
  const [first, ...others] = hexes;
  if (!first) throw new Error(`${compoundId}: compound has no occupied hexes`);
  let apart = others;
  const joined = [first];
  // The loop also runs over the hexes that it appends, so the group grows until nothing more is
  // near enough. With a gap of 1, columns 0, 1 and 2 of one row join up, while column 4 stays
  // apart and throws. The push must come before apart is narrowed, or the new hexes would be lost.
  for (const hex of joined) {
    joined.push(...apart.filter((other) => hexDistance(hex, other) <= maxGap));
    apart = apart.filter((other) => hexDistance(hex, other) > maxGap);
  }
  if (apart.length > 0) throw new Error(`${compoundId}: formation exceeds configured internal spacing`);
}

interface PlacedCompound {
  readonly compound: SiegeCompoundLayout;
  readonly hexes: readonly Hex[];
}

/** `slots`: where defenders will stand. */
export function solveSiegeCompounds(
  objects: readonly BattleLayoutObject[],
  compounds: readonly SiegeCompoundLayout[],
  slots: readonly Hex[],
): { readonly objects: readonly BattleLayoutObject[]; readonly compounds: readonly CompoundPlacementReport[] } {
  const slotKeys = new Set(slots.map(hexKey));
  const occupied = new Set<string>();
  const placed = new Map<string, BattleLayoutObject>();
  const settled: PlacedCompound[] = [];

  for (const object of objects) {
    if (object.placementMode !== 'FIXED') continue;
    for (const key of footprintOf(object).map(hexKey)) {
      // City walls may cover a defender's slot; other fixed objects may not.
      if (object.logicType !== 'CITY_WALL' && slotKeys.has(key))
        throw new Error(`${object.objectId}: fixed object overlaps a defender slot at ${key}`);
      if (occupied.has(key)) throw new Error(`${object.objectId}: fixed object overlaps another object at ${key}`);
      occupied.add(key);
    }
    placed.set(object.objectId, object);
  }

  // Sorting a copy leaves the caller's array alone, and the full tie-break makes the result
  // independent of the table's order. The reports come back in this order too.
  const reports = [...compounds]
    .sort((a, b) => a.anchorR - b.anchorR || a.anchorQ - b.anchorQ || compareTexts(a.compoundId, b.compoundId))
    .map(settle);
  // Catches objects that no step has placed, such as one whose compoundId has no row or whose role
  // is neither CORE nor SUPPORT.
  const unresolved = objects.filter(({ objectId }) => !placed.has(objectId)).map(({ objectId }) => objectId);
  if (unresolved.length > 0) throw new Error(`unresolved siege objects: ${unresolved.join(', ')}`);
  return { objects: objects.map(({ objectId }) => placed.get(objectId)!), compounds: reports };

  function settle(compound: SiegeCompoundLayout): CompoundPlacementReport {
    const { compoundId, coreObjectId, anchorQ, anchorR, supportSlotOffsets, supportSlotProfiles } = compound;
    const members = objects.filter((object) => object.placementMode === 'COMPOUND' && object.compoundId === compoundId);
    const core = members.find(({ objectId, placementRole }) => objectId === coreObjectId && placementRole === 'CORE');
    if (!core) throw new Error(`${compoundId}: missing configured core ${coreObjectId}`);
    const supports = members
      .filter(({ placementRole }) => placementRole === 'SUPPORT')
      .sort((a, b) => a.placementOrder - b.placementOrder || compareTexts(a.objectId, b.objectId));
    if (supports.length !== supportSlotOffsets.length || supports.length !== supportSlotProfiles.length)
      throw new Error(`${compoundId}: support assets, slots and profiles must have equal counts`);

    const { assignment, ...score } = bestAssignment(supports, compound, core);
    // The check is on the winner by score, so one unmatched profile in it is enough to refuse the
    // compound.
    if (score.profileMatches < supports.length)
      throw new Error(`${compoundId}: no support assignment satisfies every visual profile`);
    const standing = [
      { ...core, anchorQ, anchorR },
      ...assignment.map((support, i) => ({
        ...support,
        anchorQ: anchorQ + supportSlotOffsets[i]!.q,
        anchorR: anchorR + supportSlotOffsets[i]!.r,
      })),
    ];
    const hexes = standing.flatMap(footprintOf);
    const keys = hexes.map(hexKey);
    hexes.forEach((hex, i) => {
      // The compound's own hexes are not in occupied yet, so an overlap between its members shows
      // only as a key that came earlier in the list.
      const trouble = findTrouble(compound, hex, keys.indexOf(keys[i]!) < i);
      if (trouble) throw new Error(`${compoundId}: ${keys[i]} ${trouble}`);
    });
    assertCompoundConnected(compoundId, hexes, compound.maxInternalGap);
    for (const other of settled) {
      const gap = Math.min(...hexes.flatMap((hex) => other.hexes.map((far) => hexDistance(hex, far))));
      // The stricter of the two compounds decides: with 2 and 4, a gap of 3 is refused.
      const required = Math.max(compound.minOtherCompoundGap, other.compound.minOtherCompoundGap);
      if (gap < required) throw new Error(`${compoundId}: compound gap ${gap} is below ${required}`);
    }

    // Recorded only after all checks have passed; later compounds are measured against these
    // entries.
    for (const object of standing) placed.set(object.objectId, object);
    for (const key of keys) occupied.add(key);
    settled.push({ compound, hexes });
    return { compoundId, ...score, supportCount: supports.length, occupiedKeys: keys.toSorted(compareTexts) };
  }

  function findTrouble(compound: SiegeCompoundLayout, hex: Hex, isRepeated: boolean): string | undefined {
    const { q, r } = hex;
    const key = hexKey(hex);
    if (q < compound.qMin || q > compound.qMax) return 'leaves the configured city band';
    if (q + r > compound.visibleMaxAxialSum) return 'leaves the entry visible band';
    if (r >= compound.roadRMin && r <= compound.roadRMax) return 'enters the main road band';
    if (slotKeys.has(key)) return 'overlaps a defender slot';
    return occupied.has(key) || isRepeated ? 'overlaps another object' : undefined;
  }
}
