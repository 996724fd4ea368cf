import type { Camp, WorldEntity, WorldTile } from '../../world/types';
import { day, every, list, needed, nullable, or, record, text } from './fields';
import { party, type SavedParty } from './party';
import { camp, city, entity, tile, type SavedCity } from './world';

/** The sound part of a save of any version. */
export interface SavedGame {
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly SavedCity[];
  readonly entities: readonly WorldEntity[];
  readonly camps: readonly Camp[];
  readonly party: SavedParty;
  readonly day: number;
  readonly currentCityId: string | null;
  readonly view: string;
  readonly appVersion?: string;
}

/** `undefined` when the land, a city or the band is lost. Set the size of the map before: coordinates are clamped to it. */
export const readSave = record<SavedGame>({
  tiles: needed(every(tile)),
  cities: needed(every(city)),
  entities: or(list(entity), []),
  camps: or(list(camp), []),
  party: needed(party),
  day: or(day, 1),
  currentCityId: or(nullable(text), null),
  view: or(text, 'WORLD_MAP'),
  appVersion: text,
});
