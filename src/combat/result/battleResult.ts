import { backgroundsById } from '../../data/backgrounds';
import { equipmentSlotKeys } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { randomIntWithRng, type RandomSource } from '../../data/random';
import { integer, readTable, text } from '../../data/table/schema';
import { traitsById } from '../../data/traits';
import { takeCaptives } from '../../people/captives';
import type { Mercenary } from '../../people/types';
import { getUnitAffixTotals } from '../rules/equipmentEffects';
import { getActiveInjuries, getCheatedDeathChance, getInjuryDescription, rollPermanentInjuryTrait } from '../rules/injuries';
import type { CombatUnit } from '../types';
import { rollBossCampLoot, rollEquipmentDrops } from './equipmentDrops';
import { battleXpPoolFactor, mentorXpFactor, protagonistXpFactor, splitBattleXp } from './experience';
import { hasFallen, isRouted } from './fates';
import { createLootId } from './lootIds';
import { rollEnemyMaterialDrops, rollGemMaterialRewards, rollMaterialDropByAiType } from './materialDrops';
import type { BattleCasualty, BattleResult, BattleSurvivor, EndedBattle, NewInjury, RecoveredEquipment } from './types';

export type * from './types';

interface Fallen {
  readonly member: Mercenary;
  readonly unit: CombatUnit;
}

type Scarred = Fallen & { readonly traitId: string };

const createBattleId = (): string => `battle-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8)}`;

export function buildBattleResult(battle: EndedBattle): BattleResult {
  const { victory, playerUnits, enemyUnits, roster, rng = Math.random } = battle;
  const gemMaterialRewards = victory ? rollGemMaterialRewards(enemyUnits, rng) : {};
  const fallen = findFallen(roster, playerUnits);
  const scarred = battle.isTrial ? [] : rollCheatedDeaths(fallen, rng);
  const dead = fallen.filter(({ member }) => !scarred.some((lucky) => lucky.member === member));
  const survivors = [...reportSurvivors(battle), ...scarred.map(reportScarred)];
  const recoveredItems = recoverEquipment(dead, rng);

  return {
    resultId: createBattleId(),
    victory,
    isRetreat: battle.isRetreat === true,
    isTrial: battle.isTrial === true,
    roundsTotal: battle.rounds,
    enemyName: battle.enemyName || '未知敌人',
    casualties: dead.map(reportFallen),
    survivors,
    enemiesKilled: enemyUnits.filter(({ isDead }) => isDead).length,
    enemiesRouted: enemyUnits.filter(isRouted).length,
    recoveredItems,
    lootItems: victory ? collectLoot(battle, rng) : [],
    gemMaterialRewards,
    goldReward: victory ? rollGold(enemyUnits, rng) : 0,
    adRevivedIds: [],
  };
}

function findFallen(roster: readonly Mercenary[], playerUnits: readonly CombatUnit[]): Fallen[] {
  const fallenUnits = new Map(playerUnits.filter(hasFallen).map((unit) => [unit.id, unit]));
  return roster.flatMap((member) => {
    const unit = fallenUnits.get(member.id);
    return unit ? [{ member, unit }] : [];
  });
}

/** Some of the fallen survive with a permanent injury. One who has all of them already can't. */
const rollCheatedDeaths = (fallen: readonly Fallen[], rng: RandomSource): Scarred[] =>
  fallen.flatMap((one) => {
    if (rng() >= getCheatedDeathChance()) return [];
    const traitId = rollPermanentInjuryTrait(one.member.traits, one.unit.fatalInjuryContext, rng);
    return traitId ? [{ ...one, traitId }] : [];
  });

const backgroundName = ({ backgroundId }: Mercenary): string => backgroundsById.get(backgroundId)?.name ?? backgroundId;

const reportFallen = ({ member, unit }: Fallen): BattleCasualty => ({
  id: member.id,
  name: member.name,
  background: backgroundName(member),
  temporaryInjuries: unit.temporaryInjuries ?? member.temporaryInjuries ?? [],
});

const reportScarred = (scarred: Scarred): BattleSurvivor => ({
  ...reportFallen(scarred),
  hpBefore: scarred.member.hp,
  hpAfter: 1,
  maxHp: scarred.member.maxHp,
  xpGained: 0,
  cheatedDeath: true,
  injuryTraitId: scarred.traitId,
  injuryTraitName: traitsById.get(scarred.traitId)?.name ?? '永久战伤',
});

function reportSurvivors(battle: EndedBattle): BattleSurvivor[] {
  const { playerUnits, enemyUnits, roster, rounds, battleXpMultiplier: multiplier, protagonistId } = battle;
  const survivors = playerUnits.filter((unit) => !hasFallen(unit));
  const poolFactor = battle.victory ? battleXpPoolFactor(multiplier, protagonistId) : 0;
  const shares = splitBattleXp(survivors, enemyUnits, rounds, poolFactor);
  const xpOf = (unit: CombatUnit): number =>
    Math.floor(
      shares.get(unit.id)! *
        protagonistXpFactor(multiplier, protagonistId, unit.id) *
        mentorXpFactor(unit, playerUnits) *
        (1 + getUnitAffixTotals(unit).xpBonusPct / 100),
    );
  return survivors.map((unit) => {
    const before = roster.find(({ id }) => id === unit.id);
    return {
      id: unit.id,
      name: unit.name,
      background: backgroundName(unit),
      hpBefore: before?.hp ?? unit.maxHp,
      hpAfter: unit.hp,
      maxHp: unit.maxHp,
      xpGained: xpOf(unit),
      temporaryInjuries: unit.temporaryInjuries ?? [],
      newTemporaryInjuries: findNewInjuries(unit, before),
    };
  });
}

function findNewInjuries(unit: CombatUnit, before: Mercenary | undefined): NewInjury[] {
  const known = new Set(before?.temporaryInjuries?.map(({ instanceId }) => instanceId));
  return getActiveInjuries(unit)
    .filter(({ instance }) => !known.has(instance.instanceId))
    .map(({ instance, template }) => ({
      templateId: template.id,
      name: template.name,
      effectText: getInjuryDescription(template.id),
      recoveryDays: instance.remainingRecoveryDays,
    }));
}

const recoverEquipment = (dead: readonly Fallen[], rng: RandomSource): RecoveredEquipment[] =>
  dead.flatMap(({ member }) => {
    const items = [...equipmentSlotKeys.map((slot) => member.equipment[slot]), ...member.bag]
      .filter((item): item is ItemInstance => item !== null && item.value > 0)
      .map((item) => recoverItem(member, item, rng));
    return items.length > 0 ? [{ ownerId: member.id, ownerName: member.name, items }] : [];
  });

/** The gear of the dead is recovered with 10 to 30 % less durability. */
function recoverItem(owner: Mercenary, item: ItemInstance, rng: RandomSource): ItemInstance {
  const recovered = { ...item, id: createLootId(`recovered-${owner.id}-${item.id}`, rng) };
  if (item.maxDurability <= 1) return recovered;
  const wear = 0.1 + rng() * 0.2;
  return { ...recovered, durability: Math.max(1, Math.floor((item.durability ?? item.maxDurability) * (1 - wear))) };
}

/** The gear of the dead that returns to the band. It is stored before any loot, so the loot screen has to count its room. */
export const returnedEquipment = ({ recoveredItems, adRevivedIds }: BattleResult): ItemInstance[] =>
  recoveredItems.filter(({ ownerId }) => !adRevivedIds.includes(ownerId)).flatMap(({ items }) => items);

function collectLoot({ enemyUnits, bossLootIds = [], originId }: EndedBattle, rng: RandomSource): ItemInstance[] {
  const dead = enemyUnits.filter(({ isDead }) => isDead);
  const bossConfigIds = new Set(dead.filter(({ isBossUnit }) => isBossUnit).flatMap(({ aiConfig = [] }) => aiConfig));
  return [
    ...dead.flatMap(({ aiType }) => rollMaterialDropByAiType(aiType, rng) ?? []),
    ...rollEquipmentDrops(enemyUnits, rng),
    ...[rollBossCampLoot(bossLootIds, rng) ?? []].flat(),
    ...(bossConfigIds.size > 0 ? rollEnemyMaterialDrops(bossConfigIds, rng) : []),
    ...takeCaptives(enemyUnits, originId, rng),
  ];
}

const goldDrops = new Map(
  readTable('gold_drop_by_ai_types', { aiType: text(), goldMin: integer(), goldMax: integer() }).map((row) => [row.aiType, row]),
);
const commonGold = goldDrops.get('BANDIT');
if (!commonGold) throw new Error('gold_drop_by_ai_types.csv: missing BANDIT');
const defaultGold = commonGold;

/** All enemies count, not only the dead. */
const rollGold = (enemies: readonly CombatUnit[], rng: RandomSource): number =>
  enemies.reduce((sum, { aiType = 'BANDIT' }) => {
    const { goldMin, goldMax } = goldDrops.get(aiType) ?? defaultGold;
    return sum + randomIntWithRng(goldMin, goldMax - 1, rng);
  }, 0);
