import type { ShieldSplitResult } from '../../combat/damage/splitShield';
import { getCellGroundType } from '../../combat/field/logicSurfaces';
import type { HitChanceBreakdown } from '../../combat/rules/hitChance';
import type { CombatTerrainCell } from '../../combat/types';
import { signedNumber as signed } from '../../data/numbers';
import { type CombatTerrainType, combatTerrainTypes } from '../../data/terrainTypes';
import { hitBreakdownRows } from './hitBreakdown';

/* What both tooltips say of a hex and of a blow, in words. */

export interface HexTerrain {
  readonly name: string;
  readonly objectName: string | undefined;
  /** The rules for ground and object together. */
  readonly terrain: CombatTerrainType;
}

/** Null for a cell whose type isn't in the table. */
export function describeCell(cell: CombatTerrainCell): HexTerrain | null {
  const terrain = combatTerrainTypes.get(cell.type);
  if (!terrain) return null;
  const ground = combatTerrainTypes.get(cell.groundLogicType ?? getCellGroundType(cell));
  return { name: (ground ?? terrain).name, objectName: combatTerrainTypes.get(cell.objectType ?? '')?.name, terrain };
}

export function shieldSplitText(shield: ShieldSplitResult): string {
  const { shieldDamageDealt, newShieldDurability, oldShieldDurability } = shield;
  const { axeMasteryDamageBonus: mastery, shieldExpertDamageReduction: spared } = shield;
  return [
    `盾耐久 -${shieldDamageDealt}（${newShieldDurability}/${oldShieldDurability}）`,
    mastery > 0 && `，斧钺精通 +${mastery}`,
    spared > 0 && `，盾法精通减免 ${spared}`,
  ]
    .filter(Boolean)
    .join('');
}

/** Terms that aren't taken from `hitBreakdownRows`: the formula has texts of its own for them. The last two are shown on lines below it. */
const ownWords = new Set([
  'baseSkill',
  'targetDefense',
  'weaponMod',
  'abilityHitBonus',
  'difficultyMod',
  'moraleMod',
  'shieldDef',
  'shieldWallDef',
  'heightMod',
  'terrainMod',
  'surroundBonus',
  'beastPackAuraBonus',
]);

/** The chance as a sum, term by term: with the lines below it, it adds up. */
export function hitFormula(breakdown: HitChanceBreakdown): string[] {
  const { baseSkill, targetDefense, difficultyMod, abilityHitBonus } = breakdown;
  const terms: readonly (readonly [value: number, text: string])[] = [
    [breakdown.weaponMod, `+ 武器 ${signed(breakdown.weaponMod)}`],
    [abilityHitBonus, `+ 技能加成 +${abilityHitBonus}`],
    [difficultyMod, `${difficultyMod > 0 ? '+' : '-'} 难度 ${Math.abs(difficultyMod)}`],
    [breakdown.moraleMod, `+ 士气 ${signed(breakdown.moraleMod)}`],
    [breakdown.shieldDef, `- 盾牌 ${breakdown.shieldDef}`],
    [breakdown.shieldWallDef, `- 盾墙 ${breakdown.shieldWallDef}`],
    [breakdown.heightMod, `+ 高地 ${signed(breakdown.heightMod)}`],
    [breakdown.terrainMod, `+ 地形 ${signed(breakdown.terrainMod)}`],
  ];
  const others = hitBreakdownRows(breakdown)
    .filter(({ key }) => !ownWords.has(key))
    .map(({ label, value }) => `${value > 0 ? '+' : '-'} ${label} ${Math.abs(value)}`);
  const named = terms.filter(([value]) => value !== 0).map(([, text]) => text);
  return [`技能 ${baseSkill}`, `- 防御 ${targetDefense}`, ...named, ...others];
}
