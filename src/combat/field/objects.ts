/*
 * Decides where objects may stand and writes them into the draft. Callers collect the reserved
 * hexes once, pass them along in the site, ask whether a hex admits an object, and then place it.
 * Placing repeats none of these checks, so the question has to come first. The terrain visuals
 * supply both the placement limits and the pictures among which a hash chooses.
 */
import { isPassableTerrain } from '../../data/terrainTypes';
import { combatTerrainVisuals, combatTerrainVisualsById, type TerrainVisual } from '../../data/terrainVisuals';
import { isActiveUnit } from '../rules/footprint';
import type { CombatUnit, EncounterKind } from '../types';
import { layCell, terrainHeight, type FieldDraft } from './fieldDraft';
import { hashCell } from './fieldHash';
import { placeAt, type HexDisc } from './hexDisc';

/** What placing an object depends on: the kind of battle, its seed, and the hexes that must stay free. */
export interface ObjectSite {
  readonly kind: EncounterKind;
  readonly seed: number;
  /**
   * Holds places, that is indexes into the disc's arrays.
   */
  readonly reserved: ReadonlySet<number>;
}

/** Hexes without objects: those of all units, and in camps and sieges also those beside enemies. */
export function collectReservedHexes(
  disc: HexDisc,
  units: readonly Pick<CombatUnit, 'combatPos' | 'team' | 'isDead' | 'hasEscaped'>[],
  kind: EncounterKind,
): ReadonlySet<number> {
  const reserved = new Set<number>();
  for (const unit of units.filter(isActiveUnit)) {
    const place = placeAt(disc, unit.combatPos.q, unit.combatPos.r);
    // A negative place means that the unit stands outside the disc.
    if (place < 0) continue;
    reserved.add(place);
    if (kind === 'ROAMING' || unit.team !== 'ENEMY') continue;
    // Each place owns six consecutive entries in `neighbors`; negative ones stand for sides
    // without a hex.
    for (const next of disc.neighbors.subarray(place * 6, place * 6 + 6)) if (next >= 0) reserved.add(next);
  }
  return reserved;
}

/**
 * Both ends are inclusive, and a limit left undefined is no limit.
 */
const isWithin = (value: number, min = -Infinity, max = Infinity): boolean => value >= min && value <= max;

/**
 * Visuals with another role count as unknown, which keeps plain grounds from being placed as
 * objects.
 */
const objectVisual = (objectType: string): TerrainVisual | undefined => {
  const visual = combatTerrainVisualsById.get(objectType);
  return visual?.role === 'OBJECT' ? visual : undefined;
};
export const canBeShownAsObject = (objectType: string): boolean => objectVisual(objectType) !== undefined;

export function isInWestDeploymentZone({ q, r }: HexDisc, place: number): boolean {
  return isWithin(q[place]!, -7, 0) && Math.abs(r[place]!) <= 5;
}
export function isInEastDeploymentZone({ q, r }: HexDisc, place: number): boolean {
  return isWithin(q[place]!, 3, 8) && Math.abs(r[place]!) <= 5;
}

/**
 * An empty list of grounds admits every ground, just like "*". Large trees also accept any ground
 * whose logic type starts with FOREST.
 */
const suitsGround = (
  visual: TerrainVisual,
  { groundType, groundLogicType }: FieldDraft['cells'][number],
  extraGrounds: readonly string[],
): boolean =>
  visual.placementGrounds.length === 0 ||
  visual.placementGrounds.includes('*') ||
  visual.placementGrounds.includes(groundType) ||
  extraGrounds.includes(groundType) ||
  (visual.id === 'LARGE_TREE' && groundLogicType?.startsWith('FOREST') === true);

export function canPlaceTerrainObject(
  draft: FieldDraft,
  place: number,
  objectType: string,
  { kind, reserved }: ObjectSite,
  extraGrounds: readonly string[] = [],
): boolean {
  const { disc } = draft;
  const cell = draft.cells[place]!;
  const visual = objectVisual(objectType);
  // One object per hex: a cell that already has one refuses the next.
  if (!visual || cell.objectType || reserved.has(place) || !isPassableTerrain(cell.groundType)) return false;
  if (!suitsGround(visual, cell, extraGrounds)) return false;
  if (!isWithin(disc.q[place]!, visual.placementMinQ, visual.placementMaxQ)) return false;
  if (!isWithin(Math.abs(disc.r[place]!), visual.placementMinAbsR, visual.placementMaxAbsR)) return false;
  // Passable objects may stand in the deployment zones. Impassable ones stay out of the western
  // zone in every battle and out of the eastern one in roaming battles.
  if (isPassableTerrain(visual.logicType)) return true;
  return !isInWestDeploymentZone(disc, place) && !(kind === 'ROAMING' && isInEastDeploymentZone(disc, place));
}

/**
 * Ids by the logic type they can represent. An id equal to its logic type is left out, so a type
 * without further pictures falls back to its own name.
 */
const variantsByLogicType = new Map<string, string[]>();
for (const { id, role, logicType, assetPath, presentationOnly } of combatTerrainVisuals) {
  if (role !== 'OBJECT' || presentationOnly || !assetPath || id === logicType) continue;
  variantsByLogicType.set(logicType, [...(variantsByLogicType.get(logicType) ?? []), id]);
}

/** The same kind of tree or rock looks different from hex to hex. */
function pickObjectVisual({ q, r }: HexDisc, place: number, objectType: string, seed: number, salt: number): string {
  const variants = variantsByLogicType.get(objectVisual(objectType)?.logicType ?? objectType) ?? [objectType];
  if (variants.length === 1) return variants[0]!;
  const draw = hashCell(q[place]! + 3100 + salt, r[place]! - 1700 - salt, seed);
  // A draw of 0.5 among three variants gives index 1; the minimum keeps a draw of 1 inside the
  // list.
  return variants[Math.min(variants.length - 1, Math.floor(draw * variants.length))]!;
}

/**
 * The object's logic type takes over `type`, while the ground fields stay. The height never sinks
 * below the ground: ground at 2 with an object of height 1 stays at 2.
 */
export function placeTerrainObject(draft: FieldDraft, place: number, objectType: string, seed: number, salt: number): void {
  const cell = draft.cells[place]!;
  const logicType = objectVisual(objectType)?.logicType ?? objectType;
  layCell(draft, place, {
    ...cell,
    type: logicType,
    objectType: logicType,
    objectLayerId: pickObjectVisual(draft.disc, place, objectType, seed, salt),
    height: Math.max(cell.groundHeight, terrainHeight(logicType)),
  });
}
