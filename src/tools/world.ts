/*
 * Builds one preview world from the command-line options and prints it in three parts: a map in
 * letters, the nations with their cities, and the offers of a single city. The map is drawn from
 * blocks of tiles, each reduced to one character, and the nation list uses the same letters, so it
 * serves as the map's key. Everything runs top to bottom on load, and nothing is written but
 * console text.
 */
import { biomesById } from '../data/biomes';
import { stackCount } from '../data/items/stacks';
import type { ItemInstance } from '../data/items/types';
import { stringSeededRandom } from '../data/random';
import { choice, number, optionalText } from '../data/table/schema';
import { cityFacilitiesById } from '../world/gen/facilities';
import { generatePreviewWorld, worldLayouts } from '../world/gen/worldLayouts';
import { nationList } from '../world/sim/nations';
import type { City, WorldTile } from '../world/types';
import { readOptions } from './options';

const layouts = worldLayouts.map(({ id }) => id);

const given = readOptions(
  `
Prints a new world as text: the map, its nations, and what one city has to offer.

npm run world -- --seed 1 --layout RANDOM --city 咸阳

--layout   ${layouts.join(' ')}
`,
  { seed: number(1), layout: choice(layouts, 'CLASSIC'), city: optionalText() },
);

const { tiles, cities, size } = generatePreviewWorld(given.layout, {
  seed: given.seed,
  rng: stringSeededRandom(`world ${given.seed}`),
});

/** A letter for each nation, great for its capital. */
function cityMark(city: City): string {
  // Index 0 gives a, index 1 gives b. A faction outside the list has index -1 and gives a
  // backtick, which has no upper case.
  const letter = String.fromCharCode(97 + nationList.findIndex(({ id }) => id === city.faction));
  return city.isNationCapital ? letter.toUpperCase() : letter;
}

const landMarks: Readonly<Record<string, string>> = {
  PLAINS: '.',
  FOREST: '%',
  MOUNTAIN: '^',
  SWAMP: '~',
  SNOW: '*',
  DESERT: ':',
  ROAD: '+',
};

/** Tiles under one letter, which is twice as high as wide. */
const WIDTH = 2;
const HEIGHT = 4;

/**
 * A city beats a road, and a road beats the commonest land, so thin things survive the shrinking.
 * Five PLAINS and three FOREST give a dot, but a single ROAD among them gives a plus. On a tie the
 * type met first wins, as the sort is stable.
 */
function blockMark(block: readonly WorldTile[]): string {
  const city = cities.find(({ x, y }) => block.some((tile) => tile.x === x && tile.y === y));
  if (city) return cityMark(city);
  const countOf = (type: string) => block.filter((tile) => tile.type === type).length;
  const [commonest] = block.map(({ type }) => type).toSorted((a, b) => countOf(b) - countOf(a));
  return landMarks[countOf('ROAD') > 0 ? 'ROAD' : commonest!] ?? '?';
}

for (let top = 0; top < size; top += HEIGHT) {
  // Counts on tiles lying row after row, `size` to a row. With size 10 and top 8 the slice asks
  // for 80 to 120 and gets the last two rows.
  const band = tiles.slice(top * size, (top + HEIGHT) * size);
  const line = Array.from({ length: Math.ceil(size / WIDTH) }, (_, column) =>
    blockMark(band.filter(({ x }) => Math.floor(x / WIDTH) === column)),
  );
  console.log(line.join(''));
}

console.log(
  `\n${Object.entries(landMarks)
    .map(([type, mark]) => `${mark} ${type}`)
    .join('  ')}`,
);
// Each nation needs at least one city here, since its mark comes from the first.
for (const { id, name } of nationList) {
  const own = cities.filter(({ faction }) => faction === id);
  console.log(`${cityMark(own[0]!)} ${name}  ${own.map((city) => `${city.name}(${city.x},${city.y})`).join(' ')}`);
}
const roadCount = tiles.filter(({ type }) => type === 'ROAD').length;
console.log(`${cities.length} cities, ${roadCount} tiles of road, seed ${given.seed}`);

const shown = given.city ? cities.find(({ name }) => name === given.city) : cities[0];
if (!shown) throw new Error(`There is no ${given.city} in this world.`);
const facilities = shown.facilities.map((id) => cityFacilitiesById.get(id)!.label);
console.log(`\n${shown.name}  ${shown.type}, ${biomesById.get(shown.biome)!.name}, prices ×${shown.priceModifier}`);
console.log(`has     ${facilities.join(' ')}`);

/**
 * Stacks with the same label are added up, so 3 and 2 of one thing print as ×5. The map keeps the
 * market's order.
 */
const counted = new Map<string, number>();
const label = ({ name, rarity }: ItemInstance) => (rarity && rarity !== 'COMMON' ? `${name}·${rarity}` : name);
for (const item of shown.market) counted.set(label(item), (counted.get(label(item)) ?? 0) + stackCount(item));
console.log(`sells   ${[...counted].map(([name, count]) => (count > 1 ? `${name}×${count}` : name)).join(' ')}`);
for (const { name, background, hireCost } of shown.recruits) console.log(`for hire  ${name}, ${background}, ${hireCost}`);
for (const quest of shown.quests) {
  const { type, difficulty, title, description, rewardGold, daysLeft, rewardItem, rewardAccessory } = quest;
  // An absent reward becomes an empty array, which `flatMap` drops.
  const extras = [rewardItem, rewardAccessory].flatMap((item) => item?.name ?? []).join(' ');
  console.log(`${type} ${difficulty}  ${title}: ${description} ${rewardGold} in ${daysLeft} days ${extras}`);
}
