/*
 * Decides where cities stand, what they are called and which type they get. For nations, the
 * buildable land is first divided by weighted distance to their anchors; then each capital takes
 * the tile nearest its anchor, and towns fill the rest at random. The other way knows no nations
 * and draws random cells within each biome's band. Both keep cities apart by the same spacing
 * test, but the first throws when cities are missing, while the second settles for fewer.
 */
import { biomesById } from '../../data/biomes';
import { shuffled, type RandomSource } from '../../data/random';
import { worldEnvironmentConfig } from '../../data/tileEnvironment';
import { getNationRule as rule, nationList, type Nation } from '../sim/nationTable';
import type { City, CityType, WorldLayoutId, WorldTile } from '../types';
import { biomeAt, getWorldConfigNumber, tileAtCell } from './tiles';

/** Where cities are founded, and by whom. */
export interface CityPlacement extends Pick<City, 'x' | 'y' | 'name' | 'type' | 'biome'> {
  readonly nationId?: string;
}

type Tiles = readonly WorldTile[];
type Place = Pick<City, 'x' | 'y'>;

export const squaredDistance = (a: Place, b: Place): number => (a.x - b.x) ** 2 + (a.y - b.y) ** 2;
/**
 * Compares squares to avoid roots. A city exactly at the spacing is still allowed.
 */
const isFree = (place: Place, taken: readonly Place[], spacing: number): boolean =>
  taken.every((other) => squaredDistance(place, other) >= spacing ** 2);

const isBuildable = ({ type }: WorldTile): boolean => type !== 'MOUNTAIN' && type !== 'SWAMP';

interface Homeland {
  readonly nation: Nation;
  readonly anchor: Place;
  /** Row by row, where a city may stand. */
  readonly land: WorldTile[];
}

/** A nation with more cities claims more of the land between it and its neighbours. */
function divideLand(tiles: Tiles, size: number, layout: WorldLayoutId, random: RandomSource): Homeland[] {
  const places = nationList.map(({ anchorX, anchorY }) => ({ x: anchorX, y: anchorY }));
  // Shuffling only swaps which nation gets which anchor; the set of anchors stays the same.
  const anchors = layout === 'RANDOM' ? shuffled(places, random) : places;
  const nearest = Math.min(...anchors.flatMap((a, i) => anchors.slice(i + 1).map((b) => squaredDistance(a, b))));
  const mostCities = Math.max(...nationList.map(({ cityCount }) => cityCount));
  // Subtracted from squared distances below, so the units match. With nearest 0.04, weight 0.5 and
  // at most 10 cities, a nation of 10 gets 0.02 and one of 5 gets 0.01. A tile at 0.05 from the
  // first and 0.045 from the second then goes to the first, 0.03 against 0.035. A weight of up to
  // 1 leaves each anchor in its own homeland.
  const reach = nationList.map(({ cityCount }) => (nearest * rule('territory_weight') * cityCount) / mostCities);
  const homelands = nationList.map((nation, index): Homeland => ({ nation, anchor: anchors[index]!, land: [] }));

  // The cap of a quarter of the map leaves at least half of each side usable on small maps.
  const margin = Math.min(rule('city_margin'), Math.floor(size / 4));
  const isInside = (value: number): boolean => value >= margin && value < size - margin;
  for (const tile of tiles) {
    if (!isInside(tile.x) || !isInside(tile.y) || !isBuildable(tile)) continue;
    const place = { x: tile.x / size, y: tile.y / size };
    const claims = anchors.map((anchor, index) => squaredDistance(place, anchor) - reach[index]!);
    // On a tie, indexOf gives the tile to the nation listed first.
    homelands[claims.indexOf(Math.min(...claims))]!.land.push(tile);
  }
  return homelands;
}

interface Site extends Place {
  readonly name: string;
  readonly nationId: string;
}

/** The seven capitals, then the other cities nation by nation. */
export function placeNationCities(tiles: Tiles, size: number, layout: WorldLayoutId, random: RandomSource): CityPlacement[] {
  const homelands = divideLand(tiles, size, layout, random);
  const sites = homelands.map((homeland) => placeCapital(homeland, size));
  // All capitals must be in the list before the first town is placed, so that towns keep their
  // distance from foreign capitals too. Each nation also sees the towns of those before it.
  for (const homeland of homelands) sites.push(...placeTowns(homeland, sites, random));
  return sites.map((site, index) => ({
    ...site,
    type: index < homelands.length ? 'CAPITAL' : townOrVillage(index),
    biome: biomeAt(tiles, site.x, site.y, size),
  }));
}

/**
 * Counts over the whole list, capitals included: with a rule of 3, indices 9 and 12 become towns.
 */
const townOrVillage = (index: number): CityType => (index % rule('city_town_every') === 0 ? 'TOWN' : 'VILLAGE');

function placeCapital({ nation, anchor, land }: Homeland, size: number): Site {
  const heart = { x: anchor.x * size, y: anchor.y * size };
  const [first] = land;
  if (!first) throw new Error(`无法为${nation.name}生成都城`);
  const { x, y } = land.reduce(
    (best, tile) => (squaredDistance(tile, heart) < squaredDistance(best, heart) ? tile : best),
    first,
  );
  return { x, y, name: nation.capital, nationId: nation.id };
}

/** Begins with the widest spacing, and lessens it only while cities are missing. */
function placeTowns({ nation, land }: Homeland, others: readonly Site[], random: RandomSource): Site[] {
  // One draw per tile, made before sorting, gives an order that every spacing pass reuses.
  const inRandomOrder = land.map((tile) => ({ tile, key: random() })).sort((a, b) => a.key - b.key);
  const wanted = nation.cityCount - 1;
  const towns: Site[] = [];
  // From 12 down to 10, say, the land is searched up to three times. Towns found at a wider
  // spacing stay.
  for (let spacing = rule('city_spacing'); spacing >= rule('minimum_city_spacing'); spacing--) {
    for (const { tile } of inRandomOrder) {
      if (towns.length >= wanted) return towns;
      if (!isFree(tile, others, spacing) || !isFree(tile, towns, spacing)) continue;
      const name = nation.cityNames[towns.length] ?? `${nation.name}边邑${towns.length + 1}`;
      towns.push({ x: tile.x, y: tile.y, name, nationId: nation.id });
    }
  }
  // Reached also when the very last tile completed the number, hence the comparison.
  if (towns.length < wanted) throw new Error(`${nation.name}城池不足，请重试地图生成`);
  return towns;
}

/** Maps too small for nations have so many cities in each biome. */
const cityCountsByBiome = [
  ['NORTHERN_TUNDRA', 'northern_tundra_city_count', 2],
  ['CENTRAL_PLAINS', 'central_plains_city_count', 5],
  ['SOUTHERN_WETLANDS', 'southern_wetlands_city_count', 3],
  ['FAR_SOUTH_DESERT', 'far_south_desert_city_count', 2],
] as const;

const wholeSetting = (key: string, fallback: number, least = 0): number =>
  Math.max(least, Math.floor(getWorldConfigNumber(key, fallback)));

export function placeLegacyCities(
  tiles: Tiles,
  size: number,
  cityNames: readonly string[],
  random: RandomSource,
): CityPlacement[] {
  // At least one attempt is made, even if the setting is zero or negative.
  const attempts = wholeSetting('city_placement_attempts', 100, 1);
  const cities: CityPlacement[] = [];
  for (const [biome, countKey, fallback] of cityCountsByBiome) {
    for (let wanted = wholeSetting(countKey, fallback); wanted > 0; wanted--) {
      const place = findPlaceInBiome(tiles, size, biome, cities, attempts, random);
      if (!place) continue;
      const isHarsh = biome === 'NORTHERN_TUNDRA' || biome === 'FAR_SOUTH_DESERT';
      // The first city actually founded is the capital, even in a harsh biome; a failed search
      // doesn't use up the role.
      const type = cities.length === 0 ? 'CAPITAL' : isHarsh ? 'VILLAGE' : 'TOWN';
      // Names repeat once the list runs out, and an empty list gives empty names.
      cities.push({ ...place, name: cityNames[cities.length % cityNames.length] ?? '', type, biome });
    }
  }
  return cities;
}

function findPlaceInBiome(
  tiles: Tiles,
  size: number,
  biome: string,
  taken: readonly Place[],
  attempts: number,
  random: RandomSource,
): Place | null {
  const { yRangeMin, yRangeMax } = biomesById.get(biome)!;
  const wave = worldEnvironmentConfig('biome_boundary_warp_ratio');
  // The band is widened by the wave of the biome's border, so a cell drawn from it may belong to a
  // neighbour; the biome check below rejects those.
  const top = Math.max(0, Math.floor((yRangeMin - wave) * size));
  const bottom = Math.min(size, Math.ceil((yRangeMax + wave) * size));
  const margin = wholeSetting('city_min_margin', 5);
  const yMargin = wholeSetting('city_y_margin', 2);
  const spacing = getWorldConfigNumber('city_min_distance', 14);
  for (let attempt = 0; attempt < attempts; attempt++) {
    // With size 40 and margin 5 this gives 5 to 34. On maps smaller than both margins the range
    // shrinks to one column, and the outer minimum keeps it on the map.
    const x = Math.min(size - 1, Math.floor(random() * Math.max(1, size - 2 * margin)) + margin);
    const y = Math.min(size - 1, top + Math.floor(random() * Math.max(1, bottom - top - 2 * yMargin)) + yMargin);
    const tile = tileAtCell(tiles, x, y, size);
    if (tile && isBuildable(tile) && isFree(tile, taken, spacing) && biomeAt(tiles, x, y, size) === biome) return { x, y };
  }
  return null;
}
