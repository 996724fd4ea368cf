/*
 * Defines how single abilities depart from a plain attack, as a table of optional hooks looked up
 * by ability id. The attack sequence calls them at fixed points: landing and refusal before
 * payment, replacement after it, stun and `afterHit` before the damage is applied, wound, kill and
 * `finish` after it. The hooks receive the Attack record, whose units are as they were at the
 * start, so they write through `battle.changeUnit` and read the present unit inside its callback.
 * Hooks that stand in for the roll or for the hit must also show the blow and call for the
 * riposte.
 */
import { reduceMaxDurability } from '../../crafting/sockets';
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, getCreatureConfig } from '../../data/creatures';
import type { ItemInstance } from '../../data/items/types';
import { setEquipmentAdjustFatigue } from '../../people/mercenary';
import type { DamageOptions, DamageResult } from '../damage/calculateDamage';
import { regainPoints } from '../damage/killRewards';
import { computeSplitShieldDamage } from '../damage/splitShield';
import { floatingText } from '../engine/events';
import { rollDetailText } from '../engine/texts';
import { canLandOn, findFreeHexBehind, hexAwayFrom } from '../move/pushes';
import { isActiveUnit } from '../rules/footprint';
import { hexDistance, sameHex } from '../rules/hex';
import { rollPercentHit } from '../rules/hitRoll';
import { pullDestination } from '../rules/pulls';
import { canBeStunned, getMaceStunChance } from '../rules/statuses';
import type { CombatUnit, Hex } from '../types';
import type { Attack } from './attack';
import { shotColors, tellBlocked, tellShot } from './blows';
import { answerAttack } from './riposte';
import { beastSweepAttack, gainReach, knockBackIntoGap, splashOnto, sweepSwordArc, sweepTwoHanded } from './sweeps';

/** What single abilities add to an attack, or put in its place, by ability id. */
export interface SpecialAttack {
  /** Counts only for attacks of the player's units. */
  readonly isTrick?: boolean;
  /** True when the attack can't be made. Runs before anything is paid, and tells the player by itself. */
  readonly refuses?: (attack: Attack) => boolean;
  /** Where the target will be moved to. */
  readonly findLanding?: (attack: Attack) => Hex | null;
  /** The whole attack, in place of the roll. */
  readonly replace?: (attack: Attack) => void;
  /** Fails as a whole without a landing. */
  readonly needsLanding?: boolean;
  /** What a hit does instead of wounding. */
  readonly replaceHit?: (attack: Attack, details: string) => void;
  /** Only for leaps: the word for it in the log. */
  readonly leap?: string;
  /** Options for the calculation of damage. */
  readonly damage?: (attack: Attack) => DamageOptions;
  /**
   * Called only for a hit that a living target should survive. Null means that no stun was tried
   * and nothing is logged; a failed try still returns its details.
   */
  readonly rollStun?: (attack: Attack) => Stun | null;
  /** Runs after a hit that the target survives, before the damage is applied. */
  readonly afterHit?: (attack: Attack, result: DamageResult) => void;
  /** Runs after the damage is applied, if the target is alive. */
  readonly afterWound?: (attack: Attack, result: DamageResult) => void;
  /** True when the target was pushed away, out of reach for a riposte. */
  readonly hasPushedTarget?: (attack: Attack) => boolean;
  /**
   * Not called for structures. Runs before `finish`.
   */
  readonly afterKill?: (attack: Attack) => void;
  /** Runs last, whether the target is alive or not. */
  readonly finish?: (attack: Attack) => void;
}

export interface Stun {
  readonly isStunned: boolean;
  readonly details: string;
}

/**
 * Draws under a name made of the policy's label, "stun" and the given label, so each source of
 * stuns has its own named draw. The roll text is filled in for success and failure alike.
 */
function rollStun({ battle, policy }: Attack, chance: number, label: string): Stun {
  const { isHit, roll } = rollPercentHit(chance, () => battle.random(`${policy.label}.stun.${label}`));
  return { isStunned: isHit, details: rollDetailText('击晕率', chance, roll) };
}

// Shields

function splitShield(attack: Attack): void {
  const { battle, attacker, target, ability, weaponName } = attack;
  // Relies on lacksShield having run first as `refuses`: with the same two records it has already
  // made sure that there is a result. There is no hit roll, so a split that gets this far strikes
  // the shield.
  const split = computeSplitShieldDamage(attacker, target)!;
  const { shieldDestroyed, shieldDamageDealt, axeMasteryDamageBonus, shieldExpertDamageReduction } = split;
  battle.changeUnit(target.id, (unit) => {
    const shield = unit.equipment.offHand;
    // Checks the unit as it is now; without a shield in the off hand it stays unchanged.
    if (shield?.type !== 'SHIELD') return unit;
    const offHand = shieldDestroyed ? null : { ...shield, durability: split.newShieldDurability };
    const rearmed = setEquipmentAdjustFatigue(unit, { ...unit.equipment, offHand });
    // A broken shield leaves the hand empty, and the shield wall has to end with it.
    return shieldDestroyed ? { ...rearmed, isShieldWall: false } : rearmed;
  });
  const [sign, color, size] = shieldDestroyed ? (['🛡💥', '#f59e0b', 'md'] as const) : (['🛡', '#38bdf8', 'sm'] as const);
  const look = { color, size, type: 'damage', resource: 'shield' } as const;
  battle.tell(
    { type: 'shieldImpact', target, isAudible: true },
    { type: 'hit', unitId: target.id },
    { type: 'shake', strength: shieldDestroyed ? 'heavy' : 'light' },
    { type: 'texts', texts: [floatingText(`${sign}-${shieldDamageDealt}`, target.combatPos, look)] },
  );
  tellShot(battle, attack, shotColors.pushed);
  const parts = [
    `盾耐久 -${shieldDamageDealt}`,
    ...(axeMasteryDamageBonus > 0 ? [`斧钺精通 +${axeMasteryDamageBonus}`] : []),
    ...(shieldExpertDamageReduction > 0 ? [`盾法精通减免 ${shieldExpertDamageReduction}`] : []),
  ].join('，');
  // Read from the record at the start, so the name is still there after the shield has been
  // destroyed.
  const shieldName = target.equipment.offHand?.name ?? '盾牌';
  const broken = shieldDestroyed ? '，盾牌破碎、盾墙失效' : '';
  battle.log(
    `${attacker.name} 使用 ${weaponName}施展${ability.name}，砍中 ${target.name} 的${shieldName}，${parts}${broken}`,
    'attack',
  );
  answerAttack(attack);
}

/**
 * Used as `refuses`, so it tells the player itself and returns true to stop the attack before
 * payment. No riposte follows either.
 */
function lacksShield(attack: Attack): boolean {
  const { battle, attacker, target } = attack;
  if (computeSplitShieldDamage(attacker, target)) return false;
  battle.tell({ type: 'miss', target, volume: 0.7 });
  tellBlocked(battle, 'NO SHIELD', target.combatPos);
  tellShot(battle, attack, shotColors.missed);
  battle.log(`${attacker.name} 试图破盾，但 ${target.name} 没有可破坏的盾牌。`);
  return true;
}

// Pushes, hooks and throws

function tellPush({ battle }: Attack, word: string, hex: Hex, size: 'sm' | 'md'): void {
  battle.tell({ type: 'texts', texts: [floatingText(word, hex, { color: '#f59e0b', type: 'block', size })] });
}

/**
 * A hit that moves the target instead of wounding it. If the hex behind is taken, the target stays
 * put without harm and the blow sounds like a miss. The riposte is asked for in both cases; after
 * a successful push, tryRiposte finds the distance between the units by their new positions.
 */
function pushBack(attack: Attack, details: string): void {
  const { battle, attacker, target } = attack;
  const landing = findFreeHexBehind(attacker.combatPos, target, battle.view);
  if (landing) {
    battle.changeUnit(target.id, (unit) => ({ ...unit, combatPos: landing, hasUsedFreeAttack: true }));
    tellPush(attack, 'PUSH', target.combatPos, 'md');
    battle.log(`👊 ${attacker.name} 推撞命中 ${target.name}，将其击退一格！${details}`, 'skill');
  } else {
    tellBlocked(battle, 'BLOCKED', target.combatPos);
    battle.log(`👊 ${attacker.name} 推撞命中 ${target.name}，但反方向没有可用空格。${details}`);
  }
  const [id, volume] = landing ? ['attack_hit', 0.9] : ['attack_miss', 0.7];
  battle.tell(
    { type: 'hit', unitId: target.id },
    { type: 'sound', id: id as string, volume: volume as number, contact: target.combatPos },
  );
  tellShot(battle, attack, shotColors.pushed);
  answerAttack(attack);
}

/**
 * Builds an `afterWound` hook, so targets that die and structures are not dragged. Without a
 * landing it does nothing: XIANGYU_CAPTURE has no `needsLanding` and may wound without moving the
 * target, while HOOK_PULL fails before the roll in that case.
 */
const dragTo =
  (word: string, line: (attacker: string, target: string) => string) =>
  (attack: Attack): void => {
    const { battle, attacker, target, landing } = attack;
    if (!landing) return;
    battle.changeUnit(target.id, (unit) => ({ ...unit, combatPos: landing }));
    tellPush(attack, word, landing, 'sm');
    battle.log(line(attacker.name, target.name), 'skill');
  };

/**
 * A landing already present in the attack is taken as it is; only without one is a destination
 * worked out from the ability and the positions. Null means that there is nowhere to pull to.
 */
const findPullLanding =
  (allowsBoss = false) =>
  ({ battle: { view }, attacker, target, ability, landing }: Attack): Hex | null =>
    landing ??
    pullDestination(ability.id, attacker.combatPos, target, view.units, (hex) => canLandOn(view, target, hex), allowsBoss);

/**
 * Runs as `afterHit`, so the target is moved before the damage is applied. A blocked hex behind
 * stops only the push; the damage and any stun remain.
 */
function throwRock(attack: Attack): void {
  const { battle, attacker, target } = attack;
  const behind = hexAwayFrom(attacker.combatPos, target.combatPos);
  if (!canLandOn(battle.now, target, behind)) {
    return battle.log(`🪨 ${attacker.name} 投石命中 ${target.name}，但后方受阻未能击退。`);
  }
  battle.changeUnit(target.id, (unit) => ({ ...unit, combatPos: behind, hasUsedFreeAttack: true }));
  battle.log(`🪨 ${attacker.name} 投石击退 ${target.name} 一格！`, 'skill');
}

// Leaps

const leapDamage = ({ attacker }: Attack): DamageOptions => ({ damageMult: getAiBehaviorConfig(attacker)?.leapDamageMult });

/** The charge of a boar may push the target back one hex. */
function breakLine({ battle, attacker, target }: Attack): void {
  const chance = getCreatureConfig(attacker)?.pushChance ?? 0;
  // With no chance configured, the test ends before the draw, so such creatures use up no random
  // number.
  if (chance <= 0 || !rollPercentHit(chance, () => battle.random('ai.charge.push')).isHit) return;
  const landing = findFreeHexBehind(attacker.combatPos, target, battle.now);
  // A successful roll with no free hex behind has no effect and no message.
  if (!landing) return;
  battle.changeUnit(target.id, (unit) => ({ ...unit, combatPos: landing }));
  battle.log(`💢 ${target.name} 被撞退一格，阵线被撕开！`, 'skill');
}

/**
 * Compares the present position with the one at the start of the attack, which works because the
 * record's target is not updated. If true, the riposte is judged with a distance one greater.
 */
const hasMoved = ({ battle, target }: Attack): boolean => !sameHex(battle.unit(target.id)!.combatPos, target.combatPos);

// Armour

const struckSlot = ({ hitLocation }: DamageResult) => (hitLocation === 'HEAD' ? 'helmet' : 'armor');

const wornPiece = (unit: CombatUnit, result: DamageResult): ItemInstance | null => {
  const piece = unit.equipment[struckSlot(result)];
  // An empty slot or a piece with no maximum durability counts as nothing worn, so there is
  // nothing to shatter.
  return piece && piece.maxDurability > 0 ? piece : null;
};

function shatterArmor({ battle, target }: Attack, result: DamageResult): void {
  battle.changeUnit(target.id, (unit) => {
    // Looks the piece up in the present unit, because this runs after the damage and must not
    // bring back an older state of the armour.
    const piece = wornPiece(unit, result);
    if (!piece) return unit;
    // Rounded down, but at least 1, so that weak pieces lose something too. With a share of 0.25,
    // a maximum of 90 loses 22, and a maximum of 3 loses 1 instead of 0.
    const loss = Math.max(1, Math.floor(piece.maxDurability * combatConstants.jingangShatterArmorMaxDurabilityLoss));
    return { ...unit, equipment: { ...unit.equipment, [struckSlot(result)]: reduceMaxDurability(piece, loss) } };
  });
}

// Rewards and splashes

function recoverAfterSweepKill({ battle, attacker }: Attack): void {
  const ap = combatConstants.bawangSweepKillApRecover;
  battle.changeUnit(attacker.id, (unit) => regainPoints(unit, ap));
  battle.log(`⚡ 所向披靡！${attacker.name} 击杀后回复${ap}点行动点！`, 'skill');
}

/**
 * Builds a `finish` hook that hits one more enemy next to the target's hex, even if the target has
 * died. It takes the first match in the order of the unit list, not the nearest or weakest, and
 * does nothing if there is none. The reward needs a kill, and structures do not count.
 */
const splashBeside =
  (damageMult: number, opening: string, death: string, reward?: (attack: Attack) => void) =>
  (attack: Attack): void => {
    const { battle, attacker, target } = attack;
    const victim = battle.view.units.find(
      (unit) =>
        unit.id !== target.id &&
        unit.team !== attacker.team &&
        isActiveUnit(unit) &&
        hexDistance(unit.combatPos, target.combatPos) === 1,
    );
    if (!victim) return;
    const hasKilled = splashOnto(attack, victim.id, {
      damage: { damageMult, rng: battle.random },
      mark: '',
      line: (name, damage) => `💥 ${opening}波及 ${name}，造成 ${damage} 点伤害！`,
      killLine: (name) => `💀 ${name} 被${death}击杀！`,
    });
    // Comes on top of the gain from the main hit, so a splash that finds a victim counts once
    // more.
    gainReach(attack, 1);
    if (hasKilled && !victim.isCombatStructure) reward?.(attack);
  };

const twoHandedSweep: SpecialAttack = { replace: sweepTwoHanded };

/**
 * Entries marked `isTrick` are ignored under a policy without tricks, and those attacks then
 * resolve as plain ones. The others work under any policy. A new entry needs only the hooks that
 * differ from a plain attack.
 */
export const specialAttacks: Readonly<Record<string, SpecialAttack>> = {
  TWO_HANDED_AXE_SWEEP: twoHandedSweep,
  TWO_HANDED_HAMMER_SHATTER: twoHandedSweep,
  TWO_HANDED_FLAIL_SWEEP: twoHandedSweep,
  TAIE_SWEEP: { isTrick: true, replace: sweepSwordArc },
  SPLIT_SHIELD: { isTrick: true, refuses: lacksShield, replace: splitShield },
  KNOCK_BACK: { isTrick: true, replaceHit: pushBack },
  HOOK_PULL: {
    isTrick: true,
    needsLanding: true,
    findLanding: findPullLanding(),
    afterWound: dragTo('🪝 拉回', (attacker, target) => `🪝 ${attacker} 用戟刃勾住 ${target}，将其拖到身前！`),
  },
  XIANGYU_CAPTURE: {
    findLanding: findPullLanding(combatConstants.xiangyuCaptureBossThrowEnabled > 0),
    // Wrapped in a function because the log line depends on the policy, which is known only once
    // there is an attack.
    afterWound: (attack) =>
      dragTo('💢 擒将', (attacker, target) =>
        attack.policy.hasTricks
          ? `💢 ${attacker} 刺中 ${target}，将其挑过自身摔入阵后，可配合队友围杀！`
          : `💢 ${attacker} 刺中 ${target}，将其挑过自身摔入阵后！`,
      )(attack),
  },
  KNOCK_OUT: {
    // A target that can't be stunned gives null, so no number is drawn and no failed roll appears
    // in the log.
    rollStun: (attack) => (canBeStunned(attack.target) ? rollStun(attack, getMaceStunChance(attack.attacker), 'mace') : null),
  },
  LEIGONG_THUNDER: { rollStun: () => ({ isStunned: true, details: '' }) },
  ROCK_THROW: {
    rollStun: (attack) => rollStun(attack, combatConstants.rockThrowStunChance, 'rock'),
    afterHit: throwRock,
  },
  GRAB_SLAM: { afterHit: knockBackIntoGap },
  BEAST_SWEEP: { finish: beastSweepAttack },
  QIONGQI_POUNCE: { leap: '飞扑', damage: leapDamage },
  BEAST_POUNCE: { leap: '飞扑', damage: leapDamage },
  BEAST_CHARGE: { leap: '冲锋', damage: leapDamage, afterWound: breakLine, hasPushedTarget: hasMoved },
  JINGANG_SHATTER: {
    isTrick: true,
    // Only announces the loss, judging by the armour worn at the start; shatterArmor carries it
    // out after the damage. The percentage is written into the text and does not follow the
    // constant used there, so change both together.
    afterHit: ({ battle, target }, result) => {
      if (!wornPiece(target, result)) return;
      const part = result.hitLocation === 'HEAD' ? '头盔' : '护甲';
      battle.log(`🔨 金刚碎！${target.name} 的${part}最大耐久被永久破坏25%！`, 'skill');
    },
    afterWound: shatterArmor,
  },
  PANGU_CLEAVE: {
    isTrick: true,
    finish: splashBeside(combatConstants.panguCleaveSplashDamageMult, '开天辟地！溅射', '溅射'),
  },
  BAWANG_SWEEP: {
    isTrick: true,
    afterKill: recoverAfterSweepKill,
    finish: splashBeside(combatConstants.bawangSweepSplashDamageMult, '横扫千军！', '横扫', recoverAfterSweepKill),
  },
};
