import { getIncomeMultiplier } from '../data/difficulty';
import { itemDisplayName } from '../data/items/labels';
import type { ItemInstance } from '../data/items/types';
import type { RandomSource } from '../data/random';
import { firstRefusal, refuse } from '../data/refusals';
import { acceptContract } from '../world/sim/acceptContract';
import { withCurrentRewards, questRewardSummary } from '../world/sim/contractRewards';
import { findHandInCity } from '../world/sim/contracts';
import type { World } from '../world/sim/world';
import type { City, Party, Quest } from '../world/types';
import { isKnownBlueprint } from './trade';

/* The contracts that a city offers, and how the band's reputation raises their pay. */

const groupOrder: Readonly<Record<string, number>> = { FINALE: 0, MAJOR_EVENT: 1, STRONGHOLD: 1 };
const orderOf = ({ questGroup = 'STANDARD' }: Quest): number => groupOrder[questGroup] ?? 2;

/** The finale first, then major events and the defence of strongholds; of each the easier and the better paid first. */
export const listContracts = ({ quests }: City): Quest[] =>
  quests.toSorted((a, b) => orderOf(a) - orderOf(b) || a.difficulty - b.difficulty || b.rewardGold - a.rewardGold);

export const reputationPriceMultiplier = (reputation: number): number => 1 + reputation / 1000;

export interface ContractQuote {
  /** As it will be paid. */
  readonly rewardGold: number;
  /** The band's reputation is too low, so the screen hides what the contract is about. */
  readonly isLocked: boolean;
  readonly canAccept: boolean;
  readonly reason?: string;
  /** What the button says. */
  readonly label: string;
}

export function getContractQuote({ reputation, difficulty, activeQuest }: Party, quest: Quest): ContractQuote {
  const { requiredReputation = 0 } = quest;
  const isLocked = reputation < requiredReputation;
  const tooUnknown = `声望不足（需 ${requiredReputation}）`;
  const refusal = firstRefusal([
    [isLocked, { reason: tooUnknown, label: tooUnknown }],
    [activeQuest !== null, { reason: '已有在身契约！需先完成。', label: '无法接受' }],
  ]);
  const rewardGold = Math.floor(quest.rewardGold * reputationPriceMultiplier(reputation) * getIncomeMultiplier(difficulty));
  return { rewardGold, isLocked, canAccept: !refusal, ...(refusal ?? { label: '接受委托' }) };
}

export interface ContractTaken {
  readonly world: World;
  readonly message: string;
}

/** The contract leaves the board only when the band has it. Throws the refusal of the quote, or what the world says against it. */
export function takeContract(world: World, city: City, questId: string, rng?: RandomSource): ContractTaken {
  const quest = city.quests.find(({ id }) => id === questId);
  if (!quest) throw new Error('此委托已被他人接走');
  const { rewardGold, reason } = getContractQuote(world.party, quest);
  refuse(reason);
  const { world: changed, refusal } = acceptContract(world, { ...quest, rewardGold }, city, { rng });
  refuse(refusal ?? undefined);
  const board = city.quests.filter((other) => other !== quest);
  const cities = changed.cities.map((other) => (other.id === city.id ? { ...other, quests: board } : other));
  return { world: { ...changed, cities }, message: '接受契约！' };
}

export const canHandInHere = ({ activeQuest: quest }: Party, city: City): boolean =>
  quest?.isCompleted === true && findHandInCity(quest, [city]) === city;

/** The items that come on top of the gold, without a blueprint that the band knows already. */
export function getQuestRewardItems(party: Party, { rewardItem, rewardAccessory }: Quest): ItemInstance[] {
  return [
    ...(rewardItem && !isKnownBlueprint(party, rewardItem) ? [rewardItem] : []),
    ...(rewardAccessory?.type === 'ACCESSORY' ? [rewardAccessory] : []),
  ];
}

/** To be made before the reward is taken: afterwards the band knows the blueprint. */
export function handInMessage(party: Party, quest: Quest): string {
  const names = getQuestRewardItems(party, quest).map(itemDisplayName);
  return [
    `契约完成！获得 ${questRewardSummary(withCurrentRewards(quest, party))}`,
    ...(names.length > 0 ? [`并得到 ${names.join('、')}`] : []),
  ].join('，');
}
