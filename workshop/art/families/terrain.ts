import { C, type Painting } from '../kit';
import { bloodDrops, bloodPool, bloodSplash } from '../land/blood';
import { earthBank } from '../land/cliff';
import { bareRock, bog, drifts, dunes, grass, litter, scree, settle, type NaturalGround } from '../land/grounds';
import { flagstones, rammedYard, rubble, setts, trackedMud } from '../land/paving';
import {
  churnedEarth,
  deadBranch,
  dryCracks,
  dryGrass,
  grassBand,
  grassPatch,
  gravelBand,
  longSnowDrift,
  lowWeeds,
  pebbles,
  scatteredPebbles,
  snowDrift,
  snowGrass,
  snowStump,
  stubble,
  tallDryGrass,
  thawBand,
  thawPatch,
  trampledPatch,
  wheelRuts,
} from '../land/scatter';
import { family, type PictureTable } from '../pictures';
import { filled, patch } from '../standIns';

/**
 * `as const` keeps this a pair. As a plain `number[]` it would not fit `pageFor`, which takes
 * exactly a width and a height.
 */
const size = [256, 256] as const;

/** Four pictures of one ground. Each mean colour, tinted by the table, gives the colour of that kind of ground. */
function ground(folder: string, names: readonly string[], colours: readonly string[], paint: NaturalGround): PictureTable {
  // The keys are whole paths under `public/`, extension included, because `paintFile` and `strays`
  // look pictures up by that path.
  return Object.fromEntries(
    names.map((name, variant) => {
      // Colours repeat when there are fewer than names: with the one colour of the plains,
      // variants 0 to 3 all get index 0. The list needs at least one colour, since a remainder by
      // 0 is NaN and finds nothing.
      const hex = colours[variant % colours.length];
      const shows = `natural ground, mean colour ${hex}`;
      // `variant` is passed on, counted from 0, so that a painter can tell the four pictures apart
      // even when they share a colour.
      return [`${folder}/${name}.png`, { shows, size, standIn: filled(hex), paint: (page) => paint(page, hex, variant) }];
    }),
  );
}
/**
 * The first picture has no suffix: `HILLS` gives HILLS, HILLS_02, HILLS_03 and HILLS_04. The
 * colours follow that order.
 */
const warring = (kind: string, colours: readonly string[], paint: NaturalGround): PictureTable =>
  ground(
    'assets/maps/combat-ground-warring-v1/ground_256',
    ['', '_02', '_03', '_04'].map((variant) => kind + variant),
    colours,
    paint,
  );
/**
 * Here the first picture is numbered too: PLAINS_BASE_01 to PLAINS_BASE_04. The 0 is fixed text,
 * so this form is for single digits.
 */
const numbered = (name: string): string[] => [1, 2, 3, 4].map((variant) => `${name}_0${variant}`);

/**
 * The position in a colour list picks the picture: SNOW_BASE_02 is painted in the second colour,
 * `#d7e0e5`. Reordering a list recolours files that exist under the same names.
 */
const grounds: PictureTable = {
  ...ground('assets/maps/combat-plains-layered-v4/base_256', numbered('PLAINS_BASE'), ['#4a6b30'], grass),
  ...ground(
    'assets/maps/combat-snow-layered-v1/base_256',
    numbered('SNOW_BASE'),
    ['#d5dee3', '#d7e0e5', '#dbe2e4', '#d0dce5'],
    drifts,
  ),
  ...warring('HILLS', ['#726249', '#8a6c59', '#93825d', '#766842'], scree),
  ...warring('FOREST', ['#998e51', '#90974c', '#a5954c', '#8e8948'], litter),
  ...warring('MOUNTAIN', ['#71624a', '#615642', '#7f7056', '#676462'], bareRock),
  ...warring('SWAMP', ['#4e4436', '#40473d', '#5c5134', '#483e33'], bog),
  ...warring('DESERT', ['#9b7f58', '#9b8b68', '#bea068', '#917a4f'], dunes),
};
/** Ground made by men. The table doesn't tint it: it shows the mean colour that it is painted in. */
const paved = (shows: string, hex: string, paint: (page: Painting, hex: string) => void) => ({
  shows,
  standIn: filled(hex),
  // Binds the colour, because `paintPage` calls a painter with the page alone. That is how
  // `rammedYard` can serve both courtyards, told apart by their colours.
  paint: (page: Painting) => paint(page, hex),
});
/**
 * Shared by the decor of plains and snow that is seen from above, which is why each of those
 * folders is split over two `family` calls.
 */
const flat = { size, standIn: patch(C.earth, false) };
/**
 * For tufts in side view. The `true` goes with upright things, as it does for the snow's drifts
 * and stump below; the decor seen from above passes `false`.
 */
const tuft = { size, standIn: patch(C.ochre, true) };

/**
 * Several families share a folder, so their names must differ, or the later spread replaces the
 * earlier entry. Blood pictures of one kind share a painter that is told no number: what differs
 * between `blood_drops_01` and `blood_drops_02` is the path that `pageFor` gives to the page.
 */
export const pictures = {
  ...grounds,
  ...family(
    'assets/maps/combat-siege-ground-v1',
    { size, standIn: filled(C.ash) },
    {
      SIEGE_MUD: paved('cart tracks, sparse grass', '#89844f', trackedMud),
      SIEGE_WALL_FOUNDATION: paved('rubble', '#776f65', rubble),
      CITY_STREET: paved('flagstones', '#83796c', flagstones),
      WALL_WALK: paved('old paving', '#9c8663', setts),
      SIEGE_GARRISON_COURTYARD_V1: paved('rammed earth, sandy', '#9a7b4d', rammedYard),
      SIEGE_GARRISON_COURTYARD_V2: paved('rammed earth', '#806756', rammedYard),
    },
  ),
  ...family(
    'assets/maps/combat-cliff-earth-v1',
    { size: [512, 256], standIn: filled('#9c7f5f') },
    {
      EARTH_BANK: {
        shows: 'earth cliff, repeats left to right, top edge lighter, foot darker, mean colour #9c7f5f',
        paint: (page) => (earthBank(page), settle(page, '#9c7f5f', 0)),
      },
    },
  ),
  ...family('assets/maps/combat-plains-layered-v4/decor_256', tuft, {
    DRY_GRASS_A: { shows: 'upright tuft of dry grass, side view', paint: dryGrass },
    DRY_GRASS_B: { shows: 'another', paint: tallDryGrass },
    LOW_WEEDS_A: { shows: 'low weeds, side view', paint: lowWeeds },
    STUBBLE_A: { shows: 'stubble, side view', paint: stubble },
  }),
  ...family('assets/maps/combat-plains-layered-v4/decor_256', flat, {
    TRAMPLED_PATCH_A: { shows: 'trampled patch, from above', paint: trampledPatch },
    PEBBLES_A: { shows: 'pebbles, from above', paint: pebbles },
    PEBBLES_B: { shows: 'other pebbles', paint: scatteredPebbles },
    DRY_CRACKS_A: { shows: 'cracks in dry earth', paint: dryCracks },
    GRASS_PATCH_A: { shows: 'patch of grass, from above', paint: grassPatch },
    GRASS_BAND_B: { shows: 'band of grass, from above', paint: grassBand },
    WHEEL_RUT_A: {
      shows: 'two parallel ruts from lower left to upper right at 57 degrees, fading out at both ends; also marks roads',
      paint: wheelRuts,
    },
    CHURNED_EARTH_A: { shows: 'churned earth', paint: churnedEarth },
    GRAVEL_BAND_A: { shows: 'band of gravel', paint: gravelBand },
    DEAD_BRANCH_A: { shows: 'dead branch lying', paint: deadBranch },
  }),
  ...family(
    'assets/maps/combat-snow-layered-v1/decor_256',
    { size, standIn: patch(C.bone, true) },
    {
      SNOW_DRIFT_01: { shows: 'snow drift, side view', paint: snowDrift },
      SNOW_DRIFT_02: { shows: 'another', paint: longSnowDrift },
      SNOW_GRASS_01: { shows: 'grass in snow, side view', paint: snowGrass },
      SNOW_STUMP_01: { shows: 'stump in snow, side view', paint: snowStump },
    },
  ),
  ...family('assets/maps/combat-snow-layered-v1/decor_256', flat, {
    SNOW_THAW_PATCH_01: { shows: 'thawed patch, from above', paint: thawPatch },
    SNOW_THAW_PATCH_02: { shows: 'another', paint: thawBand },
  }),
  ...family(
    'assets/combat-blood/v1',
    { size, standIn: patch('#6e1712', false) },
    {
      blood_drops_01: { shows: 'scattered drops, 80 % of the side', paint: bloodDrops },
      blood_drops_02: { shows: 'the same, other drops', paint: bloodDrops },
      blood_drops_03: { shows: 'the same, other drops', paint: bloodDrops },
      blood_splash_01: { shows: 'spray towards the right, starting at 22 % of the width; also the burst', paint: bloodSplash },
      blood_splash_02: { shows: 'another spray', paint: bloodSplash },
      blood_splash_03: { shows: 'another spray', paint: bloodSplash },
      blood_pool_01: { shows: 'round pool filling 90 %', paint: bloodPool },
      blood_pool_02: { shows: 'another pool', paint: bloodPool },
    },
  ),
};
