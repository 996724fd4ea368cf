import { itemsOfParty } from '../data/items/ownedItems';
import type { Party } from '../world/types';

/* The small language in which the table says when a goal is open and when it is reached. */

const heavyDurability = 230;
const fineValue = 400;

export const countHeavyArmor = (party: Party): number =>
  itemsOfParty(party).filter(({ type, maxDurability }) => ['ARMOR', 'HELMET'].includes(type) && maxDurability >= heavyDurability)
    .length;

export const countQualityWeapons = (party: Party): number =>
  itemsOfParty(party).filter(({ type, value }) => type === 'WEAPON' && value >= fineValue).length;

export const maxMercLevel = ({ mercenaries }: Party): number => Math.max(0, ...mercenaries.map(({ level }) => level));

export const allMercsArmed = ({ mercenaries }: Party): boolean =>
  mercenaries.length > 0 && mercenaries.every(({ equipment }) => equipment.mainHand !== null);

type Measure = (party: Party) => number;

const measures: Readonly<Record<string, Measure>> = {
  gold: ({ gold }) => gold,
  reputation: ({ reputation }) => reputation,
  day: ({ day }) => day,
  mercenaries: ({ mercenaries }) => mercenaries.length,
  maxMercLevel,
  allMercsArmed: (party) => Number(allMercsArmed(party)),
  heavyArmor: countHeavyArmor,
  qualityWeapons: countQualityWeapons,
  battlesWon: (party) => party.ambitionState.battlesWon,
  citiesVisited: (party) => party.ambitionState.citiesVisited.length,
  totalCompleted: (party) => party.ambitionState.totalCompleted,
  contractsCompleted: (party) => party.ambitionState.contractsCompleted,
  campsDestroyed: (party) => party.ambitionState.campsDestroyed,
};

const comparisons: Readonly<Record<string, (value: number, limit: number) => boolean>> = {
  ge: (value, limit) => value >= limit,
  lt: (value, limit) => value < limit,
  eq: (value, limit) => value === limit,
};

type Test = (party: Party) => boolean;

/** "gold_ge_500", "completed_first_victory"; undefined for anything else. */
function parseTest(text: string): Test | undefined {
  const [subject = '', comparison = '', limit = ''] = text.split('_');
  if (subject === 'completed') return (party) => party.ambitionState.completedIds.includes(text.slice(subject.length + 1));
  const [measure, compare] = [measures[subject], comparisons[comparison]];
  return measure && compare && ((party) => compare(measure(party), Number.parseInt(limit, 10)));
}

/** Parts joined by "_and_" must all hold; one without a subject ("lt_5") has that of the first part. */
function parseCondition(text: string, passesUnread: boolean): Test {
  const [subject] = text.split('_');
  const tests = text.split('_and_').map((part) => {
    const [word = ''] = part.split('_');
    return parseTest(word in comparisons ? `${subject}_${part}` : part);
  });
  return (party) => tests.every((test) => test?.(party) ?? passesUnread);
}

/** A goal that can't be read is never reached. */
export const parseAmbitionCompleteCondition = (text: string): Test => parseCondition(text, false);

/** Without a condition that can be read a goal is open to everybody. */
export const parseAmbitionAvailableCondition = (text: string): Test => parseCondition(text, true);

/** These are shown no higher than their goal, however far the band has come. */
const cappedMeasures = ['battlesWon', 'maxMercLevel', 'contractsCompleted', 'totalCompleted', 'campsDestroyed'];

/** "day/30天" → "12/30天"; undefined where there is no progress to show. */
export function parseAmbitionProgressFormat(text: string): ((party: Party) => string) | undefined {
  const [subject = '', target = ''] = text.split('/');
  const measure = measures[subject];
  if (!measure || target === '') return undefined;
  const cap = cappedMeasures.includes(subject) ? Number.parseInt(target, 10) : Infinity;
  return (party) => `${Math.min(Math.floor(measure(party)), cap)}/${target}`;
}
