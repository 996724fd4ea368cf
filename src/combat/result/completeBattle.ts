import type { ItemInstance } from '../../data/items/types';
import { collectDiscoveredAffixIds } from '../../people/discoveredAffixes';
import { addItemToParty, addLootToInventory } from '../../people/inventory';
import { gainExperience } from '../../people/levels';
import { addTrait } from '../../people/traitChanges';
import type { Mercenary } from '../../people/types';
import type { Party } from '../../world/types';
import { getCheatedDeathRestDays } from '../rules/injuries';
import { applyStudentXp } from '../rules/perkEffects';
import { returnedEquipment } from './battleResult';
import { addGemMaterials } from './materialDrops';
import type { BattleResult, BattleSurvivor } from './types';

/** The loot that the player chose on the result screen, and the band's bonus to experience. */
export interface Completion {
  readonly loot: readonly ItemInstance[];
  /** The share that strongholds add to everybody's experience. */
  readonly xpBonus?: number;
}

export interface CompletedBattle {
  readonly party: Party;
  /** Chosen, but there was no room for it. */
  readonly leftBehind: readonly ItemInstance[];
}

/** The day from which a member who cheated death may fight again. */
export const restDayAfter = ({ day }: Pick<Party, 'day'>): number => day + getCheatedDeathRestDays();

/** When the player closes the result: survivors get experience, the dead are removed, their gear is stored, then the loot. */
export function completeBattle(party: Party, result: BattleResult, { loot, xpBonus = 0 }: Completion): CompletedBattle {
  if (result.isTrial) return { party, leftBehind: [] };
  const dead = new Set(result.casualties.map(({ id }) => id));
  const survivors = new Map(result.survivors.map((survivor) => [survivor.id, survivor]));
  const mercenaries = party.mercenaries
    .filter(({ id }) => !dead.has(id))
    .map((member) => {
      const survivor = survivors.get(member.id);
      return survivor ? welcomeBack(member, survivor, xpBonus, restDayAfter(party)) : member;
    });

  const home = addGemMaterials(
    addLootToInventory({ ...party, mercenaries, gold: party.gold + result.goldReward }, returnedEquipment(result)),
    result.gemMaterialRewards,
  );
  const { party: loaded, leftBehind } = takeLoot(home, loot);
  return { party: { ...loaded, discoveredAffixIds: collectDiscoveredAffixIds(loaded) }, leftBehind };
}

function welcomeBack(member: Mercenary, survivor: BattleSurvivor, xpBonus: number, restDay: number): Mercenary {
  const xp = Math.floor(applyStudentXp(survivor.xpGained, member.perks) * (1 + xpBonus));
  const { char: grown } = gainExperience(member, Math.max(0, xp));
  if (!survivor.cheatedDeath && !survivor.revivedByAd) return grown;
  const wounded = { ...grown, temporaryInjuries: survivor.temporaryInjuries };
  return {
    ...addTrait(wounded, survivor.injuryTraitId),
    hp: 1,
    fatigue: 0,
    formationIndex: null,
    unavailableUntilDay: restDay,
    unavailableReason: '休战',
  };
}

function takeLoot(party: Party, loot: readonly ItemInstance[]): CompletedBattle {
  const leftBehind: ItemInstance[] = [];
  const loaded = loot.reduce((now, item) => {
    const { party: next, failureReason } = addItemToParty(now, item);
    if (failureReason === 'inventory_full') leftBehind.push(item);
    return next;
  }, party);
  return { party: loaded, leftBehind };
}

/** The lone protagonist, whose death ends the campaign, if there is one. */
function loneProtagonistId({ protagonistId, protagonistDeath, originId, mercenaries }: Party): string | undefined {
  if (!protagonistDeath && originId !== 'LONE_WOLF') return undefined;
  return protagonistId ?? (mercenaries.find(({ isProtagonist }) => isProtagonist) ?? mercenaries[0])?.id;
}

export const isCampaignLostWithProtagonist = (party: Party, { casualties, isTrial }: BattleResult): boolean => {
  const protagonist = loneProtagonistId(party);
  return !isTrial && protagonist !== undefined && casualties.some(({ id }) => id === protagonist);
};

/** Why this member can't be revived, or null. */
export function getReviveRefusal({ mercenaries }: Party, result: BattleResult, memberId: string): string | null {
  if (result.victory || result.isRetreat || result.isTrial) return '当前无法使用绝境求生';
  if (result.adRevivedIds.length > 0) return '本场战斗已经救回过一名成员';
  const isAmong = (people: readonly { readonly id: string }[]): boolean => people.some(({ id }) => id === memberId);
  return isAmong(result.casualties) && isAmong(mercenaries) ? null : '目标成员不存在';
}

/** Turns one of the casualties into a survivor. He keeps his gear; the rest follows when the result is closed. */
export function reviveAfterDefeat(party: Party, result: BattleResult, memberId: string): BattleResult {
  const casualty = result.casualties.find(({ id }) => id === memberId);
  const member = party.mercenaries.find(({ id }) => id === memberId);
  if (!casualty || !member) return result;
  const survivor: BattleSurvivor = {
    ...casualty,
    name: member.name,
    hpBefore: 0,
    hpAfter: 1,
    maxHp: member.maxHp,
    xpGained: 0,
    revivedByAd: true,
  };
  return {
    ...result,
    adRevivedIds: [...result.adRevivedIds, memberId],
    casualties: result.casualties.filter((other) => other !== casualty),
    survivors: [...result.survivors, survivor],
  };
}
