/*
 * Finds sites for the buildings that belong to a city's facilities but stand outside it. The
 * tables are read, sorted and checked on import, so placement can rely on them. For each city,
 * placeCityAttachments tries the kinds in order of priority, has placeAt work out a site for each
 * preferred side, and takes the first that clears the cities, the gate, earlier buildings and the
 * terrain.
 */
import { list, number, readTable, text, type RecordOf } from '../data/table/schema';
import { findWorldTileAt } from '../data/tileEnvironment';
import {
  boundsAround,
  boundsOverlap,
  growBounds,
  isPointInBounds,
  worldCitySettings,
  type Bounds,
  type CityLayout,
} from './cityFootprints';
import type { MapPoint, WorldTile } from './types';

/* Workshop, stable and training ground stand outside their city's walls, where the land has room for them. */

const kindSchema = {
  id: text(),
  facility: text(),
  label: text(),
  assetPath: text(),
  drawWidthTiles: number(),
  depthTiles: number(),
  /** Best first. */
  preferredSlots: list(),
  priority: number(),
};

export type CityAttachmentKind = RecordOf<typeof kindSchema>;

/** The sides of a city on which a building can stand: x and y are shares of half the city's size, from its middle. */
export const cityAttachmentSlots: ReadonlyMap<string, MapPoint> = new Map(
  readTable('city_attachment_slots', { id: text(), x: number(), y: number() }).map(({ id, x, y }) => [id, { x, y }]),
);

/**
 * Lowest number first. The order matters because earlier kinds take the free sides and use up the
 * city's limited count.
 */
export const cityAttachmentKinds: readonly CityAttachmentKind[] = readTable('city_attachments', kindSchema).sort(
  (a, b) => a.priority - b.priority,
);

const isSound = ({ id, assetPath, drawWidthTiles, depthTiles, preferredSlots }: CityAttachmentKind): boolean =>
  Boolean(id && assetPath) &&
  drawWidthTiles > 0 &&
  depthTiles > 0 &&
  preferredSlots.every((slot) => cityAttachmentSlots.has(slot));

// Stops the import on a bad row. This check is what allows placeAt to look up a slot without
// handling a missing one.
if (!cityAttachmentKinds.every(isSound)) throw new Error('Invalid city attachment');

export interface CityAttachment {
  readonly cityId: string;
  readonly config: CityAttachmentKind;
  /** Its middle. */
  readonly point: MapPoint;
  readonly bounds: Bounds;
}

function placeAt({ city, config }: CityLayout, kind: CityAttachmentKind, slotId: string): CityAttachment {
  const slot = cityAttachmentSlots.get(slotId)!;
  const { attachmentGap } = worldCitySettings;
  // With a city 4 tiles wide, a gap of 0.5 and a building 2 wide, a slot x of 1 puts the middle 2
  // + 0.5 + 1 = 3.5 tiles from the city's, which leaves the gap between their edges. A share of 0
  // keeps the two in line.
  const point = {
    x: city.x + slot.x * (config.widthTiles / 2 + attachmentGap + kind.drawWidthTiles / 2),
    y: city.y + slot.y * (config.depthTiles / 2 + attachmentGap + kind.depthTiles / 2),
  };
  return { cityId: city.id, config: kind, point, bounds: boundsAround(point, kind.drawWidthTiles, kind.depthTiles) };
}

const unbuildable = new Set(['MOUNTAIN', 'CITY', 'RUINS']);

function isGroundFree(bounds: Bounds, tiles: readonly WorldTile[], mapSize: number): boolean {
  const { left, right, top, bottom } = bounds;
  if (left < 0 || top < 0 || right > mapSize - 1 || bottom > mapSize - 1) return false;
  // Rounds outwards to include tiles that are only partly covered: a top of 2.3 and a bottom of
  // 4.1 check rows 2 to 5.
  for (let y = Math.floor(top); y <= Math.ceil(bottom); y++) {
    for (let x = Math.floor(left); x <= Math.ceil(right); x++) {
      const type = findWorldTileAt(tiles, x, y, mapSize)?.type;
      // A tile that can't be found counts as blocked.
      if (type === undefined || unbuildable.has(type)) return false;
      // A road tile in the rounded margin doesn't spoil the site by itself; its point must also
      // pass the bounds test with the road clearance.
      if (type === 'ROAD' && isPointInBounds(bounds, { x, y }, worldCitySettings.attachmentRoadClearance)) return false;
    }
  }
  return true;
}

/** Places each building on the first of its preferred sides where the ground is free, and leaves it out where none is. */
export function placeCityAttachments(
  layouts: readonly CityLayout[],
  tiles: readonly WorldTile[],
  mapSize: number,
): CityAttachment[] {
  // Shared by the whole run, so buildings of earlier cities limit later ones, and the order of the
  // layouts affects the result.
  const placed: CityAttachment[] = [];
  const fits = ({ bounds }: CityAttachment, { gate }: CityLayout): boolean => {
    // Only the distance to cities, buildings and the gate uses the grown bounds; the ground is
    // checked under the building's real size.
    const grown = growBounds(bounds, worldCitySettings.attachmentSeparation);
    return (
      [...layouts, ...placed].every((other) => !boundsOverlap(grown, other.bounds)) &&
      !isPointInBounds(grown, gate) &&
      isGroundFree(bounds, tiles, mapSize)
    );
  };
  for (const layout of layouts) {
    // Counted afresh for each city. A kind that the city lacks, or that fits nowhere, uses none of
    // it, so the next kind still gets its chance.
    let room = worldCitySettings.attachmentMaxCount;
    for (const kind of cityAttachmentKinds) {
      if (room <= 0 || !layout.city.facilities.includes(kind.facility)) continue;
      const sites = kind.preferredSlots.map((slot) => placeAt(layout, kind, slot));
      const site = sites.find((candidate) => fits(candidate, layout));
      if (!site) continue;
      placed.push(site);
      room--;
    }
  }
  return placed;
}
