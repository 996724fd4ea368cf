import { getBossComposition } from '../combat/setup/bossCompositions';
import { buildCombatState } from '../combat/setup/buildCombatState';
import { roamingBossesById } from '../combat/setup/roamingBosses';
import type { CombatUnit } from '../combat/types';
import type { DifficultyId } from '../data/difficulty';
import { perksById } from '../data/perks';
import { stringSeededRandom } from '../data/random';
import { defaultParty } from '../game/defaultParty';
import type { Camp, Party, SiegeOrder, WorldEntity } from '../world/types';
import type { FoeWishes } from './foes';

/** The table as text: Chinese characters are two columns wide. */
const widthOf = (text: string): number => [...text].reduce((width, char) => width + (char > '\u2000' ? 2 : 1), 0);

function layOut(rows: readonly (readonly string[])[]): string {
  const widths = rows[0]!.map((_, column) => Math.max(...rows.map((row) => widthOf(row[column]!))));
  return rows
    .map((row) =>
      row
        .map((cell, column) => cell + ' '.repeat(widths[column]! - widthOf(cell)))
        .join('  ')
        .trimEnd(),
    )
    .join('\n');
}

const header = ['name', 'kind', 'life', 'melee', 'ranged', 'def', 'first', 'heart', 'place', 'hands', 'armour', 'perks, bag'];

function describeUnit(unit: CombatUnit): string[] {
  const { stats, equipment, combatPos, perks, bag } = unit;
  const names = (items: readonly ({ readonly name: string } | null | undefined)[]) =>
    items.flatMap((item) => item?.name ?? []).join(' + ');
  return [
    `${unit.name}${unit.isChampion ? '★' : ''}`,
    [unit.aiType, unit.background, unit.combatRole?.replace('SIEGE_', '')].filter(Boolean).join(' '),
    String(unit.maxHp),
    String(stats.meleeSkill),
    String(stats.rangedSkill),
    `${stats.meleeDefense}/${stats.rangedDefense}`,
    String(stats.initiative),
    `${stats.resolve}${unit.morale === 'CONFIDENT' ? '!' : ''}`,
    `${combatPos.q},${combatPos.r}`,
    names([equipment.mainHand, equipment.offHand]),
    names([equipment.armor, equipment.helmet]),
    names([...perks.map((id) => perksById.get(id)), ...bag]),
  ];
}

export function describeFoes(wishes: FoeWishes): string {
  const { type, tier, siege } = wishes;
  const isBossCamp = getBossComposition(type) !== undefined;
  const isBossEntity = isBossCamp || (siege === undefined && roamingBossesById.has(type));
  const camp: Camp = { id: 'camp', x: 0, y: 0, entityType: type, isBoss: isBossCamp, bossCompositionKey: type };
  const standsGuard = isBossCamp || wishes.camp;
  const entity: WorldEntity = {
    id: 'foes',
    name: type,
    type,
    x: 1,
    y: 0,
    ...(standsGuard ? { campId: 'camp', isCampGuard: true, speed: 0, worldAIType: 'BOSS_CAMP' } : {}),
    ...(isBossEntity ? { isBossEntity, bossId: type, bossCompositionKey: type } : {}),
  };
  const party: Party = { ...defaultParty, day: Number(wishes.day), difficulty: wishes.difficulty as DifficultyId };
  const siegeQuest: SiegeOrder = {
    id: 'siege',
    type: 'SIEGE',
    siegeTier: Number(siege),
    questGroup: wishes.finale ? 'FINALE' : undefined,
  };
  const { combatState, tier: actualTier } = buildCombatState(party, [], standsGuard ? [camp] : [], entity, {
    rng: stringSeededRandom(wishes.seed),
    terrainTypeOverride: 'PLAINS',
    forcedVariantId: wishes.variant,
    questDifficulty: wishes.contract === undefined ? undefined : Number(wishes.contract),
    ...(tier === undefined ? {} : { disableScaling: true, forcedTier: Number(tier) }),
    ...(siege === undefined ? {} : { siegeQuest, encounterKindOverride: 'SIEGE' }),
  });
  const foes = combatState.units.map(describeUnit);
  return `${combatState.combatLog[0]}  T${actualTier}, ${combatState.encounterKind}, ${foes.length}\n\n${layOut([header, ...foes])}`;
}
