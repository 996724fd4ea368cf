/*
 * Turns the siege tables, or the numbers of a siege tier, into cells of a field draft. A table
 * layout is laid from the ground up, and its objects come either from the map editor's rows or
 * from the compound solver. Further passes close the hexes under the outer wall, build the older
 * straight wall, or give the land outside its climate's ground. All of them write through layCell
 * and start from the cell that is there, so a pass sees what earlier ones have laid.
 */
import { siegeDeploymentSlots } from '../setup/siegeSlots';
import type { SiegeTier } from '../setup/siegeTiers';
import type { CombatEnvironment, EncounterKind } from '../types';
import { getClimateProfile } from './climate';
import { bareGround, layCell, terrainHeight, type FieldDraft } from './fieldDraft';
import { placeAt, placesWhere } from './hexDisc';
import {
  compoundLayouts,
  layoutCells,
  layoutInstances,
  layoutObjects,
  layoutRegions,
  type BattleLayoutInstance,
  type BattleLayoutObject,
} from './siegeLayouts';
import { solveSiegeCompounds } from './siegeCompounds';
import { blockingHexes, getSiegeWallArtPlacements } from './siegeWallArt';

/**
 * The fields that both kinds of rows share, plus those that only one kind has. The latter are
 * optional, and layObject fills in a default where they are absent.
 */
type MapObject = Pick<BattleLayoutObject, keyof BattleLayoutObject & keyof BattleLayoutInstance> &
  Partial<Pick<BattleLayoutObject, 'heightOverrides'>> &
  Partial<Pick<BattleLayoutInstance, 'scaleMultiplier' | 'offsetXPx' | 'offsetYPx' | 'rotationDeg'>>;

/** The other hexes of a large object: they belong to it and draw nothing. */
const hiddenLayers: Readonly<Record<string, string>> = {
  CITY_WALL: 'CITY_WALL_HIDDEN',
  CITY_STAIRS: 'CITY_STAIRS_HIDDEN',
  CITY_LOW_WALL: 'CITY_LOW_WALL_HIDDEN',
};
const hiddenLayerForLogicType = (logicType: string): string => hiddenLayers[logicType] ?? 'CITY_BUILDING_HIDDEN';

/** Regions, then single hexes, then objects. Later ones replace earlier ones. */
export function applySiegeMapLayout(draft: FieldDraft, layoutId: string): void {
  const { disc } = draft;
  // The rows are sorted by rising priority, so where regions overlap the higher one is laid last
  // and stays. Both ends of the q and r ranges belong to the region.
  for (const region of layoutRegions) {
    if (region.layoutId !== layoutId) continue;
    const isInRegion = (place: number) => {
      const [q, r] = [disc.q[place]!, disc.r[place]!];
      return q >= region.qMin && q <= region.qMax && r >= region.rMin && r <= region.rMax;
    };
    for (const place of placesWhere(disc, isInRegion)) layCell(draft, place, bareGround(region.groundType, region.height));
  }
  for (const { layoutId: id, q, r, groundType } of layoutCells) {
    const place = placeAt(disc, q, r);
    // A negative place means that the hex lies outside the disc. Such rows are skipped, so a
    // layout may be larger than the field.
    if (id === layoutId && place >= 0) layCell(draft, place, bareGround(groundType, terrainHeight(groundType)));
  }
  // Objects come last because they take over the ground that they find in the cell.
  for (const object of objectsOfLayout(layoutId)) layObject(draft, object);
}

function objectsOfLayout(layoutId: string): readonly MapObject[] {
  const isOfLayout = (row: { readonly layoutId: string }) => row.layoutId === layoutId;
  // Boundary walls don't count here, since applySiegeBoundaryWalls handles them. If a layout has
  // any other row from the editor, those rows are used as they are; the solver runs only when
  // there are none.
  const instances = layoutInstances.filter((row) => isOfLayout(row) && row.logicType !== 'SIEGE_BOUNDARY_WALL');
  if (instances.length > 0) return instances;
  return solveSiegeCompounds(
    layoutObjects.filter(isOfLayout),
    compoundLayouts.filter(isOfLayout),
    siegeDeploymentSlots.filter(isOfLayout),
  ).objects;
}

function layObject(draft: FieldDraft, object: MapObject): void {
  const { surfaceType, logicType, anchorQ, anchorR, footprintOffsets } = object;
  footprintOffsets.forEach((offset, i) => {
    const place = placeAt(draft.disc, anchorQ + offset.q, anchorR + offset.r);
    if (place < 0) return;
    const { groundType, groundHeight } = draft.cells[place]!;
    // The overrides run parallel to the footprint: the third height belongs to the third offset.
    // An override of 0 counts, and only an absent one falls back to the surface's height.
    const height = object.heightOverrides?.[i] ?? terrainHeight(surfaceType);
    // The cell is written anew rather than spread, so nothing of an earlier object on this hex
    // remains but the ground below it.
    layCell(draft, place, {
      type: surfaceType,
      height,
      groundType,
      // Stairs raise the ground itself; all other objects stand on it.
      groundHeight: surfaceType === 'CITY_STAIRS' ? height : groundHeight,
      objectType: logicType,
      objectLayerId: i === 0 ? object.visualLayerId : hiddenLayerForLogicType(logicType),
      multiHexObjectId: object.objectId,
      objectScaleMultiplier: object.scaleMultiplier ?? 1,
      objectOffsetXPx: object.offsetXPx ?? 0,
      objectOffsetYPx: object.offsetYPx ?? 0,
      objectRotationDeg: object.rotationDeg ?? 0,
    });
  });
}

/** The city's outer wall is one long picture. This makes the hexes under it impassable. */
export function applySiegeBoundaryWalls(draft: FieldDraft, kind: EncounterKind, campEntityType?: string): void {
  for (const placement of getSiegeWallArtPlacements(kind, campEntityType)) {
    if (!placement.blocksMovement) continue;
    for (const { q, r } of blockingHexes(placement)) {
      const place = placeAt(draft.disc, q, r);
      if (place < 0) continue;
      const cell = draft.cells[place]!;
      // The order of the fields matters. Those before the spread give way to an object that
      // already stands here, while the type and height after it win, so the hex is closed and no
      // higher object is lowered.
      layCell(draft, place, {
        objectType: 'SIEGE_BOUNDARY_WALL',
        objectLayerId: 'CITY_WALL_HIDDEN',
        multiHexObjectId: `SIEGE_BOUNDARY_${placement.slotId}`,
        ...cell,
        type: 'CITY_WALL',
        height: Math.max(cell.height, terrainHeight('CITY_WALL')),
      });
    }
  }
}

/** A straight wall with a gate in its middle and high ground behind it. */
export function buildLegacySiegeWall(draft: FieldDraft, { wallQ, wallHalfSpan }: SiegeTier): void {
  const { disc } = draft;
  // The picture of each half of the wall sits near its middle: a half span of 6 gives ceil(7 / 2)
  // = 4, so r -4 and 4 carry it and the other wall hexes stay hidden.
  const towerR = Math.max(2, Math.ceil((wallHalfSpan + 1) / 2));
  const hillHeight = terrainHeight('HILLS');
  for (const place of placesWhere(disc, (place) => disc.q[place]! > wallQ && disc.q[place]! <= wallQ + 5)) {
    const cell = draft.cells[place]!;
    const raised = { ...cell, groundType: 'HILLS', groundHeight: hillHeight };
    // Under an object only the ground changes, and the cell becomes at least as high as the hill.
    // An open hex turns into a hill altogether.
    layCell(
      draft,
      place,
      cell.objectType
        ? { ...raised, height: Math.max(cell.height, hillHeight) }
        : { ...raised, type: 'HILLS', height: hillHeight },
    );
  }
  for (let r = -wallHalfSpan; r <= wallHalfSpan; r++) {
    const place = placeAt(disc, wallQ, r);
    // Row 0 stays free as the gate.
    if (r === 0 || place < 0) continue;
    layCell(draft, place, {
      ...draft.cells[place]!,
      type: 'CITY_WALL',
      height: terrainHeight('CITY_WALL'),
      objectType: 'CITY_WALL',
      objectLayerId: Math.abs(r) === towerR ? 'CITY_WALL_SPAN_V2' : 'CITY_WALL_HIDDEN',
    });
  }
}

/** How far east the open field before the city reaches. */
export const siegeExteriorLimit = (layoutId: string, { wallQ }: SiegeTier): number =>
  layoutRegions.find((region) => region.layoutId === layoutId && region.regionId === 'EXTERIOR_FIELD')?.qMax ?? wallQ - 1;

/** Replaces the mud outside the walls by the ground of the surrounding land. */
export function recolorSiegeExterior(draft: FieldDraft, environment: CombatEnvironment, limitQ: number): void {
  const { disc } = draft;
  const { siegeGroundTypes, clearingGround, clearingLogic } = getClimateProfile(environment);
  for (const place of placesWhere(disc, (place) => disc.q[place]! <= limitQ)) {
    const cell = draft.cells[place]!;
    // Only the ground types listed in the climate profile are replaced, so streets or other ground
    // up to the limit can stay as they are.
    if (!siegeGroundTypes.includes(cell.groundType)) continue;
    // The heights are kept. A hex with an object also keeps its type, because that comes from the
    // object and not from the ground.
    layCell(draft, place, {
      ...cell,
      groundType: clearingGround,
      groundLogicType: clearingLogic,
      type: cell.objectType ? cell.type : clearingLogic,
    });
  }
}
