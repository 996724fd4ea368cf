/*
 * Turns the options of a battle into a plan, and a plan into the draft of a battlefield.
 * `planBattlefield` settles everything that the builders share: the hexes, profile, layout,
 * landscape, lanes and reserved places. One of three builders then lays the ground and passes a
 * single draft through its steps, which change it in place. Their order matters, since later steps
 * work on what earlier ones put down.
 */
import { combatConstants } from '../../data/combatConstants';
import { getSiegeTier } from '../setup/siegeTiers';
import type { CombatEnvironment, CombatUnit, EncounterKind } from '../types';
import { pickCombatLandscape, type CombatLandscape } from './climate';
import { placeLayoutFences } from './fences';
import type { FieldDraft } from './fieldDraft';
import { hexDisc } from './hexDisc';
import { carveAssaultLanes, clearAssaultLanes, plainLaneDemand, type LaneDemand } from './lanes';
import { buildEnvironmentTerrain } from './naturalField';
import { canPlaceTerrainObject, collectReservedHexes, placeTerrainObject, type ObjectSite } from './objects';
import { assignSiegeProfileGround, buildNaturalTerrainCells } from './profileGround';
import { placeProfileObjects } from './profileObjects';
import { pickBattleLayoutShape, selectBattleTerrainProfile } from './profiles';
import { getTerrainReliefProfile } from './relief';
import {
  applySiegeBoundaryWalls,
  applySiegeMapLayout,
  buildLegacySiegeWall,
  recolorSiegeExterior,
  siegeExteriorLimit,
} from './siegeMap';

/**
 * Everything may be left out. The kind then becomes `ROAMING`, the seed 1 and the range that of
 * the combat constants.
 */
export interface BattlefieldOptions {
  readonly terrainType?: string;
  readonly environment?: CombatEnvironment;
  readonly encounterKind?: EncounterKind;
  readonly campEntityType?: string;
  readonly factionTactics?: string;
  readonly units?: readonly Pick<CombatUnit, 'combatPos' | 'team' | 'isDead' | 'hasEscaped'>[];
  readonly gridRange?: number;
  readonly seed?: number;
  readonly siegeTier?: number;
  readonly siegeLayoutId?: string;
}

/** A camp's layout and the landscape may both demand lanes. The stricter demand counts. */
const strictestDemand = (demand: LaneDemand, landscape: CombatLandscape | undefined): LaneDemand => ({
  assaultTargetQ: demand.assaultTargetQ,
  assaultMaxAbsR: demand.assaultMaxAbsR,
  minAssaultLanes: Math.max(demand.minAssaultLanes, landscape?.minAssaultLanes ?? 1),
  minLaneSeparation: Math.max(demand.minLaneSeparation, landscape?.minLaneSeparation ?? 0),
});

/** What follows from the options alone, before the field is built. */
export function planBattlefield(options: BattlefieldOptions) {
  // The defaults stand in only for undefined, so a seed of 0 stays 0.
  const { terrainType, environment, encounterKind: kind = 'ROAMING', campEntityType, seed = 1 } = options;
  const disc = hexDisc(options.gridRange ?? combatConstants.gridRange);
  const profile = selectBattleTerrainProfile(terrainType, kind, campEntityType, options.factionTactics);
  const layout = pickBattleLayoutShape(profile.profileId, kind, campEntityType, seed);
  // A siege gets no landscape even when its environment is known. Lane demands then come from the
  // layout alone; otherwise a layout asking for 1 lane and a landscape asking for 2 make 2.
  const landscape = environment && kind !== 'SIEGE' ? pickCombatLandscape(environment, seed) : undefined;
  return {
    disc,
    seed,
    kind,
    terrainType,
    environment,
    campEntityType,
    profile,
    layout,
    landscape,
    lanes: strictestDemand(layout ?? plainLaneDemand, landscape),
    siegeTier: getSiegeTier(options.siegeTier),
    siegeLayoutId: options.siegeLayoutId,
    site: { kind, seed, reserved: collectReservedHexes(disc, options.units ?? [], kind) } satisfies ObjectSite,
  };
}

/**
 * Taken from the return value, so a field added to the plan reaches the builders without a second
 * declaration.
 */
export type FieldPlan = ReturnType<typeof planBattlefield>;

/**
 * The environment and landscape are separate parameters because both may be undefined in the plan,
 * and this builder can't do without them.
 */
export function buildNaturalField(plan: FieldPlan, environment: CombatEnvironment, landscape: CombatLandscape): FieldDraft {
  const { disc, seed, kind, layout, lanes, site } = plan;
  const { draft, candidates } = buildEnvironmentTerrain(disc, environment, landscape, seed, kind);
  placeLayoutFences(draft, layout, site);
  // Candidates are tested against the draft as it stands, with the fences and the objects placed
  // so far. The index `i` counts refused candidates too, so a refusal doesn't shift the number
  // given to later ones.
  candidates.forEach(({ place, objectType, extraGrounds }, i) => {
    if (canPlaceTerrainObject(draft, place, objectType, site, extraGrounds))
      placeTerrainObject(draft, place, objectType, seed, i);
  });
  // Lanes come last; an object placed after the carving could block one again.
  carveAssaultLanes(draft, lanes);
  return draft;
}

/**
 * Needs no environment: the ground follows from the profile and the relief of the terrain type.
 */
export function buildProfileField({ disc, seed, terrainType, profile, layout, lanes, site }: FieldPlan): FieldDraft {
  const draft = buildNaturalTerrainCells(disc, profile, getTerrainReliefProfile(terrainType), seed);
  placeProfileObjects(draft, profile, layout, site);
  carveAssaultLanes(draft, lanes);
  return draft;
}

/** Generated ground with the city's fixed map laid over it. Only the older layout without a map needs its lanes cleared. */
export function buildSiegeField(plan: FieldPlan): FieldDraft {
  const { disc, seed, kind, profile, layout, lanes, site, siegeTier, environment } = plan;
  // A layout named in the options goes before that of the tier. Spaces and case don't matter, so "
  // siege_border " also finds the map.
  const layoutId = (plan.siegeLayoutId ?? siegeTier.layoutId).trim().toUpperCase();
  const hasMap = layoutId === 'SIEGE_BORDER';
  const draft = assignSiegeProfileGround(disc, profile, seed);
  placeProfileObjects(draft, profile, layout, site);
  // Map or wall is laid after the profile's objects, so it has the last word where they meet.
  if (hasMap) {
    applySiegeMapLayout(draft, layoutId);
    applySiegeBoundaryWalls(draft, kind, plan.campEntityType);
  } else buildLegacySiegeWall(draft, siegeTier);
  // The limit of the exterior depends on the layout as well as the tier, so the id worked out
  // above must be passed on here.
  if (environment) recolorSiegeExterior(draft, environment, siegeExteriorLimit(layoutId, siegeTier));
  if (!hasMap) clearAssaultLanes(draft, lanes, seed);
  return draft;
}
