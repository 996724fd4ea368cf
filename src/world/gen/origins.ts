import { indexById, list, number, optionalNumber, readRecord, text, type Field, type RecordOf } from '../../data/table/schema';
import { rawRows } from '../../data/table/tables';

/* The origins among which a new band chooses: its people, supplies, rules and story. */

/** Absent means 1, or 0 for the morale. */
const modifierSchema = {
  battleXpMultiplier: optionalNumber(),
  recruitCostMultiplier: optionalNumber(),
  marketBuyPriceMultiplier: optionalNumber(),
  marketSellPriceMultiplier: optionalNumber(),
  worldMoveSpeedMultiplier: optionalNumber(),
  dailyFoodConsumptionMultiplier: optionalNumber(),
  moraleGainMultiplier: optionalNumber(),
  initialMoraleModifier: optionalNumber(),
};

/** Only the word "true" sets the flag: a mistaken `protagonistDeath` would end campaigns. */
const exactlyTrue: Field<true | undefined> = { read: (cell) => (cell === 'true' ? true : undefined) };

const originSchema = {
  id: text(),
  name: text(),
  subtitle: text(),
  description: text(),
  /** Where the band may start; anywhere when empty. */
  startBiomePool: list(),
  gold: number(),
  food: number(),
  bonusSummary: text(),
  restrictionSummary: text(),
  /** The first member is the protagonist, whose death ends the campaign. */
  protagonistDeath: exactlyTrue,
  maxRosterSize: optionalNumber(),
  maxDeploySize: optionalNumber(),
  maxRecruitTier: optionalNumber(),
  startLevel: optionalNumber(),
  startPerks: list(),
  /** Markets show how good each price is. */
  tradePriceIntel: exactlyTrue,
  mercenaries: { read: (cell) => parseOriginMercenaries(cell) } satisfies Field<readonly OriginMemberSpec[]>,
  introStory: { read: (cell) => (cell ? cell.split(';;') : []) } satisfies Field<readonly string[]>,
};

type OriginSlot = 'mainHand' | 'offHand' | 'armor' | 'helmet';

export interface OriginMemberSpec {
  readonly name?: string;
  readonly bg: string;
  readonly formationIndex: number;
  /** For each slot the kinds of which one is drawn. A slot that isn't named stays empty. */
  readonly equipment?: Readonly<Partial<Record<OriginSlot, readonly string[]>>>;
}

export type Origin = RecordOf<typeof originSchema> & { readonly modifiers: RecordOf<typeof modifierSchema> };

/** name:background:formation:mainHand:offHand:armor:helmet, members parted by ";". */
export const parseOriginMercenaries = (cell: string | undefined): OriginMemberSpec[] =>
  (cell ?? '').split(';').filter(Boolean).map(parseMember);

function parseMember(spec: string): OriginMemberSpec {
  const [name, bg = '', formationIndex, mainHand, offHand, armor, helmet] = spec.split(':');
  const slots = Object.entries({ mainHand, offHand, armor, helmet }).filter(([, ids]) => ids);
  const equipment = Object.fromEntries(slots.map(([slot, ids]) => [slot, ids!.split(',')]));
  return {
    ...(name && { name }),
    bg,
    formationIndex: Number(formationIndex),
    ...(slots.length > 0 && { equipment }),
  };
}

export const origins: readonly Origin[] = rawRows('starting_origins').map((row) => ({
  ...readRecord(originSchema, row),
  modifiers: readRecord(modifierSchema, row),
}));

export const originsById = indexById(origins);

/** In the order in which they are offered: the plainest first. */
export const originChoices: readonly Origin[] = origins.toSorted(
  (a, b) => Number(b.id === 'BLANK_SLATE') - Number(a.id === 'BLANK_SLATE'),
);
