/*
 * Fills a city's hiring pool with ordinary mercenaries and legendary heroes. A refresh gathers the
 * heroes whom the band already employs, then rolls the size of the pool and its people one place
 * after another. The same rng is handed down to each step, so a seeded source repeats a pool only
 * while the order of draws stays the same.
 */
import { backgroundIdsWithinTier, isBackgroundWithinTier } from '../../data/backgrounds';
import { createRecruitId } from '../../data/ids';
import { getLegendaryHeroId, rollLegendaryHero } from '../../data/names';
import type { RandomSource } from '../../data/random';
import { generateLegendaryRecruit, generateMercenary } from '../../people/generation';
import { rollRecruitPoolSize } from '../../people/recruits';
import type { Mercenary } from '../../people/types';
import type { City, Party } from '../types';

/* The people whom a band can hire in a city. */

/** As much of a city as its people depend on. */
export type RecruitSite = Pick<City, 'type' | 'biome' | 'facilities'>;

interface Muster {
  readonly idOf: (index: number) => string;
  /** Legendary heroes who are in the band or in another city already. */
  readonly takenHeroIds: readonly string[];
  /** Absent: every background may appear. */
  readonly maxRecruitTier?: number;
  readonly rng: RandomSource;
}

export function musterRecruits(site: RecruitSite, { idOf, takenHeroIds, maxRecruitTier, rng }: Muster): Mercenary[] {
  const { type: cityType, biome, facilities } = site;
  const allowedBackgroundIds = backgroundIdsWithinTier(maxRecruitTier);
  // A copy, since heroes who turn up below are added to it: the next roll then knows them as
  // taken, and the caller's list stays unchanged.
  const heroIds = [...takenHeroIds];
  return Array.from({ length: rollRecruitPoolSize(cityType, rng) }, (_, index) => {
    const hero = rollLegendaryHero(heroIds, rng);
    // A hero above the tier limit is dropped and an ordinary mercenary takes the place, so the
    // pool keeps its rolled size.
    if (hero && isBackgroundWithinTier(hero.bgKey, maxRecruitTier)) {
      heroIds.push(hero.id);
      return generateLegendaryRecruit(idOf(index), hero, rng);
    }
    return generateMercenary(idOf(index), { allowedBackgroundIds, recruitContext: { cityType, biome, facilities }, rng });
  });
}

type Employer = Pick<Party, 'mercenaries' | 'maxRecruitTier'>;

export const generateCityRecruits = (
  city: City,
  day: number,
  { mercenaries, maxRecruitTier }: Employer,
  rng: RandomSource = Math.random,
): Mercenary[] =>
  musterRecruits(city, {
    idOf: (index) => createRecruitId(city.id, day, index, { rng }),
    takenHeroIds: mercenaries.flatMap((member) => getLegendaryHeroId(member) ?? []),
    maxRecruitTier,
    rng,
  });

/**
 * Replaces the old recruits instead of adding to them, and leaves the given city object as it was.
 */
export const refreshCityRecruits = (city: City, day: number, party: Employer, rng?: RandomSource): City => ({
  ...city,
  recruits: generateCityRecruits(city, day, party, rng),
  lastRecruitRefreshDay: day,
});
