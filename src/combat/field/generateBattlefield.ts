/*
 * Turns battle options into a finished terrain grid and can measure the result. A plan made from
 * the options selects one of three builders, which returns a draft that the later steps change in
 * place. Objects that belong to a ground are added first, then paths are opened between the units,
 * and only then is the draft turned into a grid with text keys. The description plans again from
 * the same options and reads its figures from the grid, not from the draft.
 */
import { combatTerrainVisuals } from '../../data/terrainVisuals';
import type { TerrainGrid } from '../types';
import {
  buildNaturalField,
  buildProfileField,
  buildSiegeField,
  planBattlefield,
  type BattlefieldOptions,
  type FieldPlan,
} from './buildField';
import { getClimateProfile } from './climate';
import { draftOfGrid, gridOfDraft, openPlaces, type FieldDraft } from './fieldDraft';
import { placesWhere } from './hexDisc';
import { countIndependentLanes, edges, hasWestEastCrossing } from './lanes';
import { isInEastDeploymentZone, isInWestDeploymentZone, placeTerrainObject } from './objects';
import { carveTerrainRoute, connectDeploymentCells } from './routes';

/** The same options and seed give the same field, on every device. */
export function generateBattlefield(options: BattlefieldOptions = {}): TerrainGrid {
  const plan = planBattlefield(options);
  const draft = buildField(plan);
  // Has to come before the joining, since an object laid afterwards could block a way that was
  // just opened.
  applyGroundAutoOverlays(draft);
  // A siege field keeps the ways that its own builder gave it.
  if (plan.kind !== 'SIEGE') joinField(draft, plan.site.reserved);
  return gridOfDraft(draft);
}

function buildField(plan: FieldPlan): FieldDraft {
  const { kind, environment, landscape } = plan;
  if (kind === 'SIEGE') return buildSiegeField(plan);
  // The natural builder needs both the environment and the landscape. If either is missing, the
  // profile decides.
  return environment && landscape ? buildNaturalField(plan, environment, landscape) : buildProfileField(plan);
}

/**
 * If two visuals name the same ground, the later one in the table wins.
 */
const overlayByGround = new Map(
  combatTerrainVisuals
    .filter(({ role, autoOverlayForGround }) => role === 'OBJECT' && autoOverlayForGround !== '')
    .map((visual) => [visual.autoOverlayForGround, visual]),
);

/** Some grounds always get a certain object on hexes without one. */
function applyGroundAutoOverlays(draft: FieldDraft): void {
  if (overlayByGround.size === 0) return;
  draft.cells.forEach((cell, place) => {
    const overlay = overlayByGround.get(cell.groundType);
    // Hexes with a logic type on top of their ground, such as roads, are passed over too, not just
    // those that already hold an object.
    if (overlay && !cell.objectType && !cell.groundLogicType) placeTerrainObject(draft, place, overlay.id, 1, 9100);
  });
}

/** Makes sure that all units can walk to each other. */
function joinField(draft: FieldDraft, reserved: ReadonlySet<number>): void {
  // `isOpen` is the draft's live array, so the filter at the end also sees hexes that were opened
  // in the meantime.
  const { disc, isOpen } = draft;
  if (!hasWestEastCrossing(draft)) {
    // Starts must be open already, whereas targets are taken by position alone and may still be
    // blocked.
    carveTerrainRoute(draft, {
      starts: openPlaces(draft, -disc.radius, edges.westMaxQ, edges.westMaxAbsR),
      targets: placesWhere(disc, (place) => disc.q[place]! >= edges.eastMinQ && Math.abs(disc.r[place]!) <= edges.eastMaxAbsR),
    });
  }
  // Stands in for the reserved places when the plan has none. Closed hexes of the zones are then
  // left out and need no connection.
  const isDeployment = (place: number) => isInWestDeploymentZone(disc, place) || isInEastDeploymentZone(disc, place);
  connectDeploymentCells(
    draft,
    reserved.size > 0 ? reserved : placesWhere(disc, (place) => isDeployment(place) && isOpen[place] === 1),
  );
}

/** Figures about a field, for tuning the tables. */
export interface BattlefieldSummary {
  readonly seed: number;
  readonly profileId: string;
  readonly layoutId: string;
  readonly layoutDescription: string;
  /**
   * Counted on the finished grid and capped at 4, the most that the count looks for.
   */
  readonly independentAssaultLanes: number;
  readonly requiredAssaultLanes: number;
  readonly assaultTargetQ: number;
  readonly summary: TerrainSummary;
}

export interface TerrainSummary {
  readonly totalCells: number;
  readonly objectCells: number;
  /**
   * Counts forest as plain ground and as any logic type that begins with FOREST, such as
   * FOREST_SNOW.
   */
  readonly forestGroundCells: number;
  readonly largeTreeCells: number;
  readonly fenceCells: number;
  /**
   * A share from 0 to 1: 80 objects on 721 cells give about 0.11.
   */
  readonly objectPct: number;
  readonly forestGroundPct: number;
  readonly largeTreePct: number;
}

function summarizeTerrainGrid(grid: TerrainGrid): TerrainSummary {
  const cells = [...grid.values()];
  const count = (holds: (cell: (typeof cells)[number]) => boolean) => cells.filter(holds).length;
  const objectCells = count(({ objectType }) => objectType !== undefined);
  const forestGroundCells = count(
    ({ groundType, groundLogicType }) => groundType === 'FOREST' || groundLogicType?.startsWith('FOREST') === true,
  );
  const largeTreeCells = count(({ objectType }) => objectType === 'LARGE_TREE' || objectType === 'COLD_TREE');
  // An empty grid gives 0 here, where the division would give NaN.
  const share = (part: number) => (cells.length > 0 ? part / cells.length : 0);
  return {
    totalCells: cells.length,
    objectCells,
    forestGroundCells,
    largeTreeCells,
    fenceCells: count(({ objectType }) => objectType === 'FENCE'),
    objectPct: share(objectCells),
    forestGroundPct: share(forestGroundCells),
    largeTreePct: share(largeTreeCells),
  };
}

/**
 * A grid passed in must belong to the same options, because the disc and the lane demand are
 * planned from them. Hexes that the grid lacks count as impassable.
 */
export function describeBattlefieldLayout(
  options: BattlefieldOptions = {},
  grid: TerrainGrid = generateBattlefield(options),
): BattlefieldSummary {
  const { disc, seed, environment, profile, layout, landscape, lanes } = planBattlefield(options);
  return {
    seed,
    profileId: environment ? getClimateProfile(environment).id : profile.profileId,
    layoutId: layout?.layoutId ?? landscape?.id ?? 'NONE',
    layoutDescription: layout?.description ?? '野战随机地貌',
    independentAssaultLanes: countIndependentLanes(draftOfGrid(disc, grid), lanes),
    requiredAssaultLanes: lanes.minAssaultLanes,
    assaultTargetQ: lanes.assaultTargetQ,
    summary: summarizeTerrainGrid(grid),
  };
}
