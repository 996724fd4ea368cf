import { pickWithRng, type RandomSource } from './random';
import { list, number, optionalNumber, optionalText, readTable, text } from './table/schema';

const names = readTable('names', { category: text(), name: text() }, ['name']);
const namesOf = (wanted: string): string[] => names.filter(({ category }) => category === wanted).map(({ name }) => name);

export const cityNamePool: readonly string[] = namesOf('CITY');
const surnames = namesOf('SURNAME');
const givenNames = namesOf('MALE_NAME');
const singleNames = givenNames.filter((name) => name.length === 1);
const compoundNames = givenNames.filter((name) => name.length > 1);

/** A surname, then a name of two characters that belong together, or of one or two that don't. */
export function randomPersonName(rng: RandomSource = Math.random): string {
  const pick = (pool: readonly string[]) => pickWithRng(pool, rng) ?? '';
  const surname = pick(surnames);
  if (rng() < 0.35) return surname + pick(compoundNames);
  const first = pick(singleNames);
  return surname + first + (rng() < 0.45 ? '' : pickOther(first, pick));
}

/** Tries four times for a second character unlike the first; then it may be the same, as in some real names. */
function pickOther(first: string, pick: (pool: readonly string[]) => string): string {
  let second = pick(singleNames);
  for (let tries = 0; second === first && tries < 4; tries++) second = pick(singleNames);
  return second;
}

const starSchema = {
  meleeSkill: number(),
  rangedSkill: number(),
  meleeDefense: number(),
  rangedDefense: number(),
  resolve: number(),
  initiative: number(),
  hp: number(),
  fatigue: number(),
};

const legendSchema = {
  id: text(),
  name: text(),
  bgKey: text(),
  traits: list(),
  story: text(),
  fixedHp: optionalNumber(),
  fixedResolve: optionalNumber(),
  startingWeaponId: optionalText(),
  fatigueBonus: optionalNumber(),
  meleeDefenseBonus: optionalNumber(),
  rangedDefenseBonus: optionalNumber(),
};

const legends = readTable('legendary_recruits', { ...starSchema, ...legendSchema }).map(
  ({ meleeSkill, rangedSkill, meleeDefense, rangedDefense, resolve, initiative, hp, fatigue, ...legend }) => ({
    ...legend,
    stars: { meleeSkill, rangedSkill, meleeDefense, rangedDefense, resolve, initiative, hp, fatigue },
  }),
);

/** A historical figure, who may appear once in a world among a city's recruits. */
export type LegendaryRecruit = Readonly<(typeof legends)[number]>;

export const legendaryHeroes: readonly LegendaryRecruit[] = legends;

const legendaryRecruitChance = 0.05;

export function rollLegendaryHero(excludedIds: readonly string[] = [], rng: RandomSource = Math.random): LegendaryRecruit | null {
  if (rng() >= legendaryRecruitChance) return null;
  const free = legendaryHeroes.filter(({ id }) => !excludedIds.includes(id));
  return free.length > 0 ? pickWithRng(free, rng)! : null;
}

interface PossibleLegend {
  readonly isLegendary?: boolean;
  readonly legendaryHeroId?: string;
  readonly name: string;
  readonly backgroundStory: string;
}

/** Legends of older saves are known only by their story or their name. */
export function getLegendaryHeroId(member: PossibleLegend): string | null {
  if (!member.isLegendary) return null;
  const legend = () => legendaryHeroes.find(({ story, name }) => story === member.backgroundStory || name === member.name);
  return member.legendaryHeroId ?? legend()?.id ?? null;
}
