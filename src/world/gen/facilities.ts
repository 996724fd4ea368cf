import { hashStringFnv1a } from '../../data/random';
import { indexById, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { City } from '../types';

/* The facilities of cities, such as market, tavern and smithy. */

const facilitySchema = {
  id: text(),
  /** The path of a picture, or a character to write. */
  icon: text(),
  label: text(),
  desc: text(),
  sortOrder: number(),
};

export type CityFacility = RecordOf<typeof facilitySchema>;

export const cityFacilities: readonly CityFacility[] = readTable('city_facilities', facilitySchema, [
  'id',
  'icon',
  'label',
]).toSorted((a, b) => a.sortOrder - b.sortOrder);

export const cityFacilitiesById = indexById(cityFacilities);

export const linkedFacilityPairs = readTable('linked_facilities', { facilityA: text(), facilityB: text() }).filter(
  ({ facilityA, facilityB }) => facilityA !== facilityB && cityFacilitiesById.has(facilityA) && cityFacilitiesById.has(facilityB),
);

const chance = number(0, { min: 0, max: 1 });
const chanceColumns = { cityType: text(), chance };

type Chances = ReadonlyMap<string, number>;
const byCityType = (rows: readonly { readonly cityType: string; readonly chance: number }[]): Chances =>
  new Map(rows.map((row) => [row.cityType, row.chance]));

const facilityChances = readTable('facility_chances', { facilityId: text(), ...chanceColumns });

export const facilityChanceByCityType: ReadonlyMap<string, Chances> = new Map(
  cityFacilities.map(({ id }) => [id, byCityType(facilityChances.filter(({ facilityId }) => facilityId === id))]),
);
export const trainingFacilityChance = byCityType(readTable('training_ground_chances', chanceColumns));
export const smithyFacilityChance = byCityType(readTable('smithy_facility_chances', chanceColumns));

/** As much of a city as its facilities depend on. */
export type CitySite = Pick<City, 'id' | 'name' | 'type' | 'x' | 'y'>;

/** One number for all facilities, from fields of the city that never change: a loaded game gets the same one again. */
const facilityRoll = ({ id, name, type, x, y }: CitySite): number =>
  (hashStringFnv1a([id, name, type, x, y].join('|')) % 10000) / 10000;

const grants = (city: CitySite, chances?: ReadonlyMap<string, number>): boolean =>
  facilityRoll(city) < (chances?.get(city.type) ?? 0);

export const cityRollsFacility = (city: CitySite, facilityId: string): boolean =>
  grants(city, facilityChanceByCityType.get(facilityId));

const orderOf = (id: string): number => cityFacilitiesById.get(id)?.sortOrder ?? 0;

/** Adds what `linked_facilities` ties to those that are there. */
export function withLinkedFacilities(facilities: readonly string[]): string[] {
  const all = new Set(facilities);
  for (let known = -1; known < all.size;) {
    known = all.size;
    for (const { facilityA, facilityB } of linkedFacilityPairs) {
      if (all.has(facilityA)) all.add(facilityB);
      if (all.has(facilityB)) all.add(facilityA);
    }
  }
  return [...all].sort((a, b) => orderOf(a) - orderOf(b));
}

export function rollCityFacilities(city: CitySite): string[] {
  const rolled = ['GROOMING', 'TAVERN', 'STABLE', 'TEMPLE'].filter((id) => cityRollsFacility(city, id));
  const training = grants(city, trainingFacilityChance) ? ['TRAINING'] : [];
  const smithy = grants(city, smithyFacilityChance) ? ['SMITHY'] : [];
  return withLinkedFacilities(['MARKET', 'RECRUIT', ...rolled, ...training, ...smithy]);
}

/** Cities of saves from before there were stables get theirs, where a new world would have one. */
export const ensureStableFacility = (city: City): City =>
  city.facilities.includes('STABLE') || !cityRollsFacility(city, 'STABLE')
    ? city
    : { ...city, facilities: withLinkedFacilities([...city.facilities, 'STABLE']) };
