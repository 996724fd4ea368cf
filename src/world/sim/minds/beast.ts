import { distanceToBand } from '../foes';
import { distanceBetween, homeOf } from '../places';
import { isBeforeTown } from '../towns';
import { alertOf, chaseOf, headFor, wander, type Mind } from './mind';

const usualTerritory = 8;
const homeReach = 2;
const restBetweenWalks = [3, 8] as const;

/** Keeps to its territory, and chases a band that enters it. Near a town it does so only as the target of a contract. */
export const beastMind: Mind = (entity, around) => {
  const { party, cities } = around;
  const home = homeOf(entity);
  const territory = entity.territoryRadius || usualTerritory;
  const toBand = distanceToBand(entity, party);
  const isShy = !entity.isQuestTarget && isBeforeTown(party, cities);
  const isTrespassing = distanceBetween(party, home) <= territory && !isShy;
  const fromHome = distanceBetween(entity, home);

  if (isTrespassing && toBand <= alertOf(entity, around)) return headFor(entity, 'CHASE', party);
  if (entity.aiState === 'CHASE') {
    if (fromHome > 1.2 * territory) return headFor(entity, 'RETURN', home);
    if (isTrespassing && toBand <= chaseOf(entity, around)) return headFor(entity, 'CHASE', party);
  }
  if (entity.aiState === 'RETURN' && fromHome > homeReach) return headFor(entity, 'RETURN', home);
  return wander(entity, around, 0.7 * territory, restBetweenWalks);
};
