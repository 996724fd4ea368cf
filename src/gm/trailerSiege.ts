/*
 * Finds a tile where a whole ring of hostile armies fits and builds those armies, already marching
 * on its middle. planTrailerSiegeRing takes the slots of one preset, lets findSiegeRingCenter
 * search the map with them, and builds entities only once a center is found. The search and the
 * entities both use placeOf, so the ways tested against cities begin exactly where the armies are
 * put. The result is only a plan: the tiles and cities passed in stay as they are.
 */
import { getCityLayouts, isPointInBounds, segmentEntersBounds, type CityLayout } from '../world/cityFootprints';
import { distanceBetween, pointAt, standingAt } from '../world/sim/places';
import type { City, MapPoint, WorldEntity, WorldTile } from '../world/types';
import { gmTrailerSiegeRingSlots, type GmTrailerSiegePreset, type GmTrailerSiegeRingSlot } from './trailers';

/* Armies all around a stronghold, for a film. */

type Slots = readonly GmTrailerSiegeRingSlot[];

/**
 * Small against the full weight of the distance to the band, so it mainly decides between tiles
 * about equally near the band, in favour of the one closer to the middle of the map.
 */
const centralPull = 0.08;

/**
 * The slot's angle is in degrees and turns from the east towards the south, because y grows
 * southwards: 90 degrees and radius 4.15 around (7, 7) give (7, 11.15).
 */
const placeOf = ({ angleDeg, radius }: GmTrailerSiegeRingSlot, center: MapPoint): MapPoint =>
  pointAt(center, (angleDeg * Math.PI) / 180, radius);

/** Armies go around cities: where one lies on their way, they would come late. */
function isWayFree(slots: Slots, center: MapPoint, layouts: readonly CityLayout[]): boolean {
  const reach = Math.max(...slots.map(({ radius }) => radius));
  // No army walks farther than the longest radius, so cities beyond that reach can't be crossed
  // and are dropped before the test for each slot.
  const near = layouts.filter(({ bounds }) => isPointInBounds(bounds, center, reach));
  // A null means that the straight way never enters the city's bounds; a single blocked army rules
  // out the center.
  return slots.every((slot) => near.every(({ bounds }) => segmentEntersBounds(placeOf(slot, center), center, bounds) === null));
}

/** As near to the band as the whole ring has room. */
export function findSiegeRingCenter(
  preset: GmTrailerSiegePreset,
  slots: Slots,
  tiles: readonly WorldTile[],
  cities: readonly City[],
  preferred: MapPoint,
): MapPoint | null {
  // Takes the map to be square: 900 tiles give a last coordinate of 29.
  const last = Math.sqrt(tiles.length) - 1;
  const margin = Math.max(...slots.map(({ radius }) => radius)) + preset.edgePadding;
  const layouts = getCityLayouts(cities);
  const isInside = (coordinate: number): boolean => coordinate >= margin && coordinate <= last - margin;
  const isSuitable = (tile: WorldTile): boolean =>
    preset.preferredTerrainTypes.includes(tile.type) &&
    isInside(tile.x) &&
    isInside(tile.y) &&
    cities.every((city) => distanceBetween(city, tile) >= preset.minCityDistance) &&
    isWayFree(slots, tile, layouts);
  const middle = { x: last / 2, y: last / 2 };
  const costOf = (tile: MapPoint): number => distanceBetween(tile, preferred) + centralPull * distanceBetween(tile, middle);

  let cheapest: { readonly tile: WorldTile; readonly cost: number } | null = null;
  for (const tile of tiles) {
    const cost = costOf(tile);
    // The cost is compared first, so the costlier suitability test runs only for tiles that would
    // win. The strict comparison keeps the earliest of equally cheap tiles, which makes the result
    // depend on tile order alone.
    if ((!cheapest || cost < cheapest.cost) && isSuitable(tile)) cheapest = { tile, cost };
  }
  return cheapest && { x: cheapest.tile.x, y: cheapest.tile.y };
}

/**
 * The id is made of preset and slot index, so slot indexes must differ within a preset, and
 * planning the same preset again gives the same ids.
 */
const besiege = (presetId: string, slot: GmTrailerSiegeRingSlot, center: MapPoint): WorldEntity => {
  const { slotIndex, type, name, worldAIType, speed, alertRadius, chaseRadius } = slot;
  return {
    id: `gm-trailer-siege-${presetId}-${slotIndex}`,
    name,
    type,
    faction: 'HOSTILE',
    ...standingAt(placeOf(slot, center)),
    targetX: center.x,
    targetY: center.y,
    speed,
    aiState: 'CHASE',
    worldAIType,
    alertRadius,
    chaseRadius: Math.max(chaseRadius, alertRadius),
    lastSeenPlayerPos: center,
    isGmTrailerSiegeEnemy: true,
    hideWorldMapLabel: !slot.showLabel,
  };
};

export interface TrailerSiegeRing {
  readonly center: MapPoint;
  readonly entities: readonly WorldEntity[];
}

/** Null where the map has no room for it. */
export function planTrailerSiegeRing(
  preset: GmTrailerSiegePreset,
  { tiles, cities }: { readonly tiles: readonly WorldTile[]; readonly cities: readonly City[] },
  preferred: MapPoint,
): TrailerSiegeRing | null {
  const slots = gmTrailerSiegeRingSlots.filter(({ presetId }) => presetId === preset.id);
  const center = findSiegeRingCenter(preset, slots, tiles, cities, preferred);
  return center && { center, entities: slots.map((slot) => besiege(preset.id, slot, center)) };
}
