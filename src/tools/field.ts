/*
 * Generates a battlefield from the options and draws it as text, with a legend below. The land
 * gives an environment whose traits single options can replace, and posts says where both sides
 * stand. These places serve twice: the generator gets them as units, and drawField gets them as
 * marks. The drawing looks cells and marks up by the same hex key, so both must use one format.
 */
import { type BattlefieldOptions } from '../combat/field/buildField';
import {
  buildStandaloneEnvironment,
  climates,
  formatCombatEnvironmentLabel,
  reliefs,
  standaloneTerrainTypes,
  vegetations,
} from '../combat/field/environment';
import { describeBattlefieldLayout, generateBattlefield } from '../combat/field/generateBattlefield';
import { getBattlefieldRadius, hexKey } from '../combat/rules/hex';
import { formationHex } from '../combat/setup/playerUnit';
import { siegeDeploymentSlots } from '../combat/setup/siegeSlots';
import { getSiegeTier } from '../combat/setup/siegeTiers';
import type { CombatTerrainCell, EncounterKind, Hex, Team, TerrainGrid } from '../combat/types';
import { optionalChoice } from '../data/items/fields';
import { choice, number, optionalText } from '../data/table/schema';
import { readOptions } from './options';

const kinds: readonly EncounterKind[] = ['ROAMING', 'CAMP', 'BOSS_CAMP', 'SIEGE'];

const given = readOptions(
  `
Prints a battlefield as text.

npm run field -- --seed 1 --land FOREST_SNOW --relief HILLS --kind CAMP --camp BANDIT
npm run field -- --kind SIEGE --tier 2

--land         ${standaloneTerrainTypes.join(' ')}; the next three change it:
--climate      ${climates.join(' ')}
--vegetation   ${vegetations.join(' ')}
--relief       ${reliefs.join(' ')}
--road         the road runs across it
--kind         ${kinds.join(' ')}
--people 12    how many stand on each side
`,
  {
    seed: number(1),
    land: choice(standaloneTerrainTypes, 'PLAINS'),
    climate: optionalChoice(climates),
    vegetation: optionalChoice(vegetations),
    relief: optionalChoice(reliefs),
    kind: choice(kinds, 'ROAMING'),
    camp: optionalText(),
    tier: number(1),
    people: number(12),
  },
  ['road'],
);

const { kind } = given;
const isSiege = kind === 'SIEGE';
const standalone = buildStandaloneEnvironment(given.land);
/**
 * An option left out is undefined, so climate, vegetation and relief then stay as the land has
 * them.
 */
const environment = {
  ...standalone,
  climate: given.climate ?? standalone.climate,
  vegetation: given.vegetation ?? standalone.vegetation,
  relief: given.relief ?? standalone.relief,
  onRoad: given.road ?? standalone.onRoad,
};

interface Post {
  readonly hex: Hex;
  readonly mark: string;
  readonly team: Team;
}

/**
 * Any role not listed here counts as the enemy's, so a new role on the attackers' side has to be
 * added.
 */
const isAttacker = (role: string): boolean => ['PLAYER', 'ALLY', 'RAM', 'ENGINEER'].includes(role);

function posts(): readonly Post[] {
  // In a siege the places come from the slots of the tier's layout, and the number of people has
  // no effect.
  if (isSiege) {
    const { layoutId } = getSiegeTier(given.tier);
    return siegeDeploymentSlots
      .filter((slot) => slot.layoutId === layoutId)
      .map(({ q, r, role }) => ({ hex: { q, r }, mark: role[0]!, team: isAttacker(role) ? 'PLAYER' : 'ENEMY' }));
  }
  // Outside a siege the enemies form a column at q 5, two hexes up from the middle: 12 of them
  // stand from r -8 to r 3.
  const people = Array.from({ length: given.people }, (_, i) => i);
  return [
    ...people.map((i): Post => ({ hex: formationHex(i), mark: 'P', team: 'PLAYER' })),
    ...people.map((i): Post => ({ hex: { q: 5, r: i - Math.floor(people.length / 2) - 2 }, mark: 'E', team: 'ENEMY' })),
  ];
}

const grounds: Readonly<Record<string, string>> = {
  PLAINS: '.',
  FOREST: 'f',
  HILLS: ':',
  SWAMP: '~',
  SNOW: '*',
  DESERT: ',',
  SIEGE_MUD: 'm',
  SIEGE_WALL_FOUNDATION: ';',
  CITY_STREET: '_',
  WALL_WALK: '#',
  CITY_STAIRS: '/',
};
const objects: Readonly<Record<string, string>> = {
  LARGE_TREE: 'T',
  COLD_TREE: 'T',
  BOULDER: 'o',
  RUINS_WALL: 'n',
  FENCE: 'H',
  CITY_WALL: '',
  CITY_STAIRS: '',
  SIEGE_BOUNDARY_WALL: 'W',
};

function groundMark({ groundType, groundLogicType = groundType }: CombatTerrainCell): string {
  // Comes before the table, so that every type beginning with ROAD shares one mark.
  if (groundLogicType.startsWith('ROAD')) return '=';
  // A type that the table lacks, such as FOREST_SNOW, still gets its f by the prefix; all others
  // fall back to an apostrophe.
  return grounds[groundLogicType] ?? (groundLogicType.startsWith('FOREST') ? 'f' : "'");
}

/** Ground, height (blank for 0), and the fighter or object on it. */
function hexText(cell: CombatTerrainCell, post: Post | undefined): string {
  // An object type without an entry shows as x, so new ones are visible before they have a mark.
  const object = cell.objectType ? (objects[cell.objectType] ?? 'x') : '';
  // A fighter hides the object on his hex. The text must be three characters wide to keep the
  // columns straight, which holds for heights of a single digit.
  return `${groundMark(cell)}${cell.groundHeight || ' '}${post?.mark ?? (object || ' ')}`;
}

/** Columns of hexes side by side, each next one half a hex lower. */
function drawField(grid: TerrainGrid, radius: number, marks: ReadonlyMap<string, Post>): string {
  const lines: string[] = [];
  // A line is half a hex high and equals 2r + q. With a radius of 2, lines run from -4 to 4.
  for (let line = -2 * radius; line <= 2 * radius; line++) {
    let text = '';
    for (let q = -radius; q <= radius; q++) {
      const key = `${q},${(line - q) / 2}`;
      const cell = grid.get(key);
      // The blanks are as wide as the text of a hex.
      text += cell ? hexText(cell, marks.get(key)) : '   ';
    }
    lines.push(text.trimEnd());
  }
  return lines.join('\n');
}

const places = posts();
const options: BattlefieldOptions = {
  terrainType: given.land,
  environment,
  encounterKind: kind,
  campEntityType: given.camp,
  units: places.map(({ hex, team }) => ({ combatPos: hex, team })),
  seed: given.seed,
  siegeTier: given.tier,
  gridRange: getBattlefieldRadius(isSiege ? { siege: getSiegeTier(given.tier) } : {}),
};
const grid = generateBattlefield(options);
/**
 * The same options that made the grid describe it. summary is taken out so that it can be printed
 * after the rest.
 */
const { summary, ...layout } = describeBattlefieldLayout(options, grid);
// If two posts share a hex, the later one's mark is shown, as a Map keeps the last value of a key.
// A post outside the grid isn't drawn.
console.log(drawField(grid, options.gridRange!, new Map(places.map((post) => [hexKey(post.hex), post]))));
console.log(`\n${formatCombatEnvironmentLabel(environment)}\n`, layout, summary);
console.log(
  '\n. grass  f woods  : gravel  ~ marsh  * snow  , sand  = road  m mud  _ street  # wall walk  / stairs;  then its height;' +
    '\nT tree  o boulder  n ruin  H fence  W wall  x other object;  P band  E enemy  (siege: A archer or ally  M melee  C commander  R ram)',
);
