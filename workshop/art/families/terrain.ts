import { C } from '../kit';
import { family, type PictureTable } from '../pictures';
import { filled, patch } from '../standIns';

/** Mean colours that, tinted by the table, give each kind of ground its colour: base, _02, _03, _04. */
const means = {
  HILLS: ['#726249', '#8a6c59', '#93825d', '#766842'],
  FOREST: ['#998e51', '#90974c', '#a5954c', '#8e8948'],
  MOUNTAIN: ['#71624a', '#615642', '#7f7056', '#676462'],
  SWAMP: ['#4e4436', '#40473d', '#5c5134', '#483e33'],
  DESERT: ['#766348', '#766c56', '#907c56', '#6e5f41'],
};
const size = [256, 256] as const;

const grounds: PictureTable = Object.fromEntries(
  Object.entries(means).flatMap(([kind, colours]) =>
    colours.map((hex, i) => {
      const path = `assets/maps/combat-ground-warring-v1/ground_256/${kind}${i ? `_0${i + 1}` : ''}.png`;
      return [path, { shows: `${kind.toLowerCase()}, mean colour ${hex}`, size, standIn: filled(hex) }];
    }),
  ),
);
const base = (hex: string) => ({ shows: `mean colour ${hex}`, standIn: filled(hex) });
const flat = { size, standIn: patch(C.earth, false) };
const tuft = { size, standIn: patch(C.ochre, true) };

export const pictures = {
  ...grounds,
  ...family(
    'assets/maps/combat-plains-layered-v4/base_256',
    { size, standIn: filled('#4a6b30') },
    {
      PLAINS_BASE_01: base('#4a6b30'),
      PLAINS_BASE_02: base('#4a6b30'),
      PLAINS_BASE_03: base('#4a6b30'),
      PLAINS_BASE_04: base('#4a6b30'),
    },
  ),
  ...family(
    'assets/maps/combat-snow-layered-v1/base_256',
    { size, standIn: filled('#d5dee3') },
    {
      SNOW_BASE_01: base('#d5dee3'),
      SNOW_BASE_02: base('#d7e0e5'),
      SNOW_BASE_03: base('#dbe2e4'),
      SNOW_BASE_04: base('#d0dce5'),
    },
  ),
  ...family(
    'assets/maps/combat-siege-ground-v1',
    { size, standIn: filled(C.ash) },
    {
      SIEGE_MUD: { shows: 'cart tracks, sparse grass', standIn: filled('#89844f') },
      SIEGE_WALL_FOUNDATION: { shows: 'rubble', standIn: filled('#776f65') },
      CITY_STREET: { shows: 'flagstones', standIn: filled('#83796c') },
      WALL_WALK: { shows: 'old paving', standIn: filled('#9c8663') },
      SIEGE_GARRISON_COURTYARD_V1: { shows: 'rammed earth', standIn: filled('#9a7b4d') },
      SIEGE_GARRISON_COURTYARD_V2: { shows: 'rammed earth', standIn: filled('#806756') },
    },
  ),
  ...family(
    'assets/maps/combat-cliff-earth-v1',
    { size: [512, 256], standIn: filled('#9c7f5f') },
    {
      EARTH_BANK: 'earth cliff, repeats left to right, top edge lighter, foot darker, mean colour #9c7f5f',
    },
  ),
  ...family('assets/maps/combat-plains-layered-v4/decor_256', tuft, {
    DRY_GRASS_A: 'upright tuft of dry grass, side view',
    DRY_GRASS_B: 'another',
    LOW_WEEDS_A: 'low weeds, side view',
    STUBBLE_A: 'stubble, side view',
  }),
  ...family('assets/maps/combat-plains-layered-v4/decor_256', flat, {
    TRAMPLED_PATCH_A: 'trampled patch, from above',
    PEBBLES_A: 'pebbles, from above',
    PEBBLES_B: 'other pebbles',
    DRY_CRACKS_A: 'cracks in dry earth',
    GRASS_PATCH_A: 'patch of grass, from above',
    GRASS_BAND_B: 'band of grass, from above',
    WHEEL_RUT_A: 'two parallel ruts from lower left to upper right at 57 degrees, fading out at both ends; also marks roads',
    CHURNED_EARTH_A: 'churned earth',
    GRAVEL_BAND_A: 'band of gravel',
    DEAD_BRANCH_A: 'dead branch lying',
  }),
  ...family(
    'assets/maps/combat-snow-layered-v1/decor_256',
    { size, standIn: patch(C.bone, true) },
    {
      SNOW_DRIFT_01: 'snow drift, side view',
      SNOW_DRIFT_02: 'another',
      SNOW_GRASS_01: 'grass in snow, side view',
      SNOW_STUMP_01: 'stump in snow, side view',
    },
  ),
  ...family('assets/maps/combat-snow-layered-v1/decor_256', flat, {
    SNOW_THAW_PATCH_01: 'thawed patch, from above',
    SNOW_THAW_PATCH_02: 'another',
  }),
  ...family(
    'assets/combat-blood/v1',
    { size, standIn: patch('#6e1712', false) },
    {
      blood_drops_01: 'scattered drops, 80 % of the side',
      blood_drops_02: 'the same, other drops',
      blood_drops_03: 'the same, other drops',
      blood_splash_01: 'spray towards the right, starting at 22 % of the width; also the burst',
      blood_splash_02: 'another spray',
      blood_splash_03: 'another spray',
      blood_pool_01: 'round pool filling 90 %',
      blood_pool_02: 'another pool',
    },
  ),
};
