/*
 * Builds a complete level 1 person from a few settled wishes and a source of random numbers.
 * Background comes first because traits, stats, stars, gear and price are derived from it; traits
 * then shape the stats, and traits and gear the price. A legendary recruit takes the same path,
 * with his table entry translated into wishes. The look can also be rolled alone, from a seed
 * string instead of a generator.
 */
import { getBackgroundsBySource, type Background, type BackgroundSource } from '../data/backgrounds';
import { randomPersonName, type LegendaryRecruit } from '../data/names';
import { bodyBasePartPool, bodyPartPool, hairPartPool, headNeckPartPool, type PawnPart } from '../data/pawnParts';
import { hashStringFnv1a, pickWeighted, pickWithRng, type RandomSource } from '../data/random';
import { rollStars, rollStats, rollTraits, type StatWishes } from './nature';
import { backgroundPerkVersion } from './perkMigration';
import { pickRecruitBackground, type RecruitContext } from './recruits';
import { putOn, rollStartingGear } from './startingGear';
import type { Appearance, Mercenary } from './types';
import { computeHireCost } from './wages';

/** What is settled about a new person. Everything else is drawn from `rng`, in a fixed order: same seed, same person. */
export interface PersonWishes extends StatWishes {
  /**
   * An empty name counts as missing, and one is drawn.
   */
  readonly name?: string;
  /**
   * Wins over the other background wishes if the source has it; an unknown id is ignored.
   */
  readonly backgroundId?: string;
  readonly backgroundSource?: BackgroundSource;
  /** Only for the player's side; ids that don't exist are passed over. */
  readonly allowedBackgroundIds?: readonly string[];
  readonly recruitContext?: RecruitContext;
  /** An empty list means: none. */
  readonly traits?: readonly string[];
  readonly stars?: Mercenary['stars'];
  readonly forcedStartingWeaponId?: string;
  /**
   * Left out, it is stored as null.
   */
  readonly formationIndex?: number | null;

  /** Makes the person legendary, and replaces the description of the background. */
  readonly story?: string;
  /**
   * Takes effect only together with a story.
   */
  readonly legendaryHeroId?: string;

  readonly rng?: RandomSource;
}

/**
 * The order of the draws is part of the result: moving a line that uses `rng`, or adding a draw
 * between two others, changes the people that existing seeds give. A settled wish such as a name
 * skips its own draw, so the later draws shift as well.
 */
export function generateMercenary(id: string, wishes: PersonWishes = {}): Mercenary {
  const { backgroundSource: source = 'PLAYER', rng = Math.random, story } = wishes;
  const background = chooseBackground(source, wishes, rng);
  const name = wishes.name || randomPersonName(rng);
  const traits = wishes.traits ?? rollTraits(background, rng);
  const { maxHp, maxFatigue, ...stats } = rollStats(background, traits, source, wishes, rng);
  const stars = wishes.stars ?? rollStars(background, rng);
  const gear = rollStartingGear(background, source, wishes.forcedStartingWeaponId, rng);
  // Must follow the gear, whose pieces enter the price.
  const price = computeHireCost(background.salaryMult, traits, Object.values(gear), rng);
  // The generator is passed on, so here the look follows from its draws and not from the id.
  const appearance = rollAppearance(id, rng);

  return {
    id,
    name,
    backgroundId: background.id,
    background: background.name,
    backgroundStory: story || background.desc,
    appearance,
    ...(story ? { isLegendary: true, legendaryHeroId: wishes.legendaryHeroId } : {}),
    level: 1,
    xp: 0,
    hp: maxHp,
    maxHp,
    fatigue: 0,
    maxFatigue,
    morale: 'STEADY',
    stats,
    stars,
    traits,
    perks: [],
    perkPoints: 0,
    ...(source === 'PLAYER' ? { paidPerkIds: [], backgroundPerkVersion } : {}),
    pendingLevelUps: 0,
    pendingLevelUpRolls: [],
    levelUpAllocations: [],
    temporaryInjuries: [],
    ...putOn(id, gear),
    ...price,
    formationIndex: wishes.formationIndex ?? null,
  };
}

/**
 * The table's own keys are carried over to the names that wishes use. An undefined `rng` falls
 * back to Math.random through the default in the destructuring.
 */
export const generateLegendaryRecruit = (id: string, legend: LegendaryRecruit, rng?: RandomSource): Mercenary =>
  generateMercenary(id, {
    ...legend,
    backgroundId: legend.bgKey,
    legendaryHeroId: legend.id,
    forcedStartingWeaponId: legend.startingWeaponId,
    rng,
  });

/**
 * Tries the given id first, then draws. If no allowed id exists in the source, the whole table is
 * open: a list of unknown ids restricts nothing.
 */
function chooseBackground(source: BackgroundSource, wishes: PersonWishes, rng: RandomSource): Background {
  const backgrounds = getBackgroundsBySource(source);
  const given = backgrounds.get(wishes.backgroundId ?? '');
  if (given) return given;
  if (source === 'ENEMY') return pickWithRng([...backgrounds.values()], rng)!;
  const allowed = (wishes.allowedBackgroundIds ?? []).filter((id) => backgrounds.has(id));
  const candidateIds = allowed.length > 0 ? allowed : backgrounds.keys();
  return backgrounds.get(pickRecruitBackground(backgrounds, candidateIds, rng, wishes.recruitContext))!;
}

/** Without a generator the look follows from the seed alone, and stays. */
export function rollAppearance(seed: string, rng?: RandomSource): Appearance {
  // Without a generator, the last five digits of the hash become the fraction: a hash of 1234567
  // gives 0.34567. The suffixes in the seeds let the parts vary independently of each other.
  const pick = (pool: readonly PawnPart[], partSeed: string): string | undefined =>
    pickWeighted(pool, ({ weight }) => weight, rng ?? (() => (hashStringFnv1a(partSeed) % 100000) / 100000))?.partId;
  const bodyBaseId = pick(bodyBasePartPool, `${seed}:body_base`);
  const headNeckId = pick(headNeckPartPool, `${seed}:head_neck`);
  const hairId = pick(hairPartPool, `${seed}:hair`);
  // A whole body is drawn only when no base was found, so a base saves a draw; `bodyId` is then
  // 'body_01'.
  const bodyId = bodyBaseId ? undefined : pick(bodyPartPool, seed);
  return { bodyId: bodyId ?? 'body_01', bodyBaseId, headNeckId, hairId };
}
