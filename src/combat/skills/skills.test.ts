import { describe, expect, it } from 'vitest';
import type { BattleServices } from '../engine/battle';
import { getUnitAbilities } from '../rules/unitAbilities';
import { battleOf, enact, fighter, foe, gear, servicesFor } from '../testBattle';
import type { CombatState, CombatUnit, Hex } from '../types';
import { findSkill } from './findSkill';
import { beginUse, enactSkill } from './skill';

const hexAt = (q: number, r = 0): Hex => ({ q, r });

/** The first unit uses what it can do; `said` is the refusal or the first line of the log. */
function use(state: CombatState, abilityId: string, hex?: Hex, services: BattleServices = servicesFor()) {
  const unit = state.units[0]!;
  const ability = getUnitAbilities(unit).find(({ id }) => id === abilityId)!;
  let refusal: string | null = null;
  const after = enact(state, services, (battle) => {
    refusal = enactSkill(findSkill(ability)!, beginUse(battle, unit, ability, hex ?? unit.combatPos));
  });
  const find = (id: string) => after.state.units.find((other) => other.id === id)!;
  const line = after.events.find((event) => event.type === 'log')?.text;
  return { ...after, refusal, said: refusal ?? line, actor: after.state.units[0]!, find };
}

const armed = (weapon: string, given: Parameters<typeof fighter>[0] = {}): CombatUnit =>
  fighter({ ...given, equipment: { mainHand: gear(weapon), ...given.equipment } });

describe('stances', () => {
  it('cost what the bar shows', () => {
    const { actor, said } = use(battleOf([armed('w_sword_3')]), 'RIPOSTE');
    expect(actor).toMatchObject({ isRiposte: true, currentAP: 5, fatigue: 20 });
    expect(said).toBe('🔄 fighter 进入反击姿态：受到近战攻击时将自动反击！');
  });

  it('are refused without action points, beside an enemy, and when taken already', () => {
    const spearman = armed('w_spear_2');
    expect(use(battleOf([spearman, foe({ combatPos: hexAt(1) })]), 'SPEARWALL').said).toBe('附近有敌人，无法架起矛墙！');
    expect(use(battleOf([{ ...spearman, currentAP: 3 }]), 'SPEARWALL').said).toBe('行动点不足！矛墙 需要 6 点，当前仅 3 点。');
    const shielded = fighter({ isShieldWall: true, equipment: { offHand: gear('s_round') } });
    const refused = use(battleOf([shielded]), 'SHIELDWALL');
    expect(refused.refusal).toBe('fighter 已处于盾墙状态。');
    expect(refused.actor).toBe(shielded);
  });
});

describe('skills for the unit itself', () => {
  it('clear half the fatigue, a little more far from enemies', () => {
    const tired = (...perks: string[]) => fighter({ fatigue: 37, perks: ['recover', ...perks] });
    expect(use(battleOf([tired()]), 'RECOVER_SKILL').actor.fatigue).toBe(19);
    expect(use(battleOf([tired('bg_wild_breathe')]), 'RECOVER_SKILL').actor.fatigue).toBe(15);
    const watched = battleOf([tired('bg_wild_breathe'), foe({ combatPos: hexAt(1) })]);
    expect(use(watched, 'RECOVER_SKILL').actor.fatigue).toBe(19);
  });

  it('can be borrowed from an ally, for one use', () => {
    const pupil = fighter({ perks: ['bg_study_practice'], combatPos: hexAt(0) });
    const master = fighter({ id: 'master', perks: ['adrenaline'], combatPos: hexAt(5) });
    const studied = use(battleOf([pupil, master]), 'BG_STUDY', hexAt(5));
    expect(studied.actor).toMatchObject({ backgroundBorrowedPerkId: 'adrenaline', currentAP: 9 });
    const spent = use(studied.state, 'ADRENALINE_SKILL').actor;
    expect(spent).toMatchObject({ adrenalineActive: true, backgroundStudyUsed: true, backgroundBorrowedPerkId: undefined });
  });
});

it('a rally raises the morale of allies in range, and breaking morale higher', () => {
  const hearers = [
    fighter({ id: 'broken', morale: 'BREAKING', combatPos: hexAt(4) }),
    fighter({ id: 'far', morale: 'BREAKING', combatPos: hexAt(5) }),
    fighter({ id: 'shaken', morale: 'WAVERING', combatPos: hexAt(1) }),
  ];
  const { find } = use(battleOf([fighter({ perks: ['rally'] }), ...hearers]), 'RALLY_SKILL');
  expect(['broken', 'far', 'shaken'].map((id) => find(id).morale)).toEqual(['STEADY', 'BREAKING', 'STEADY']);
});

describe('changing weapons', () => {
  const bow = gear('w_bow_1');
  const shield = gear('s_round', { fatigueCost: 8 });
  const packed = (...bag: CombatUnit['bag']) =>
    armed('w_sword_1', { isShieldWall: true, maxFatigue: 92, bag, equipment: { offHand: shield } });

  it('puts the shield away when both hands are needed', () => {
    const { actor, said } = use(battleOf([packed(bow, gear('a_cloth'), null, null)]), 'SWAP_WEAPONS_0');
    expect(actor.equipment).toMatchObject({ mainHand: bow, offHand: null });
    expect(actor.bag.map((item) => item?.templateId)).toEqual(['w_sword_1', 'a_cloth', 's_round', undefined]);
    expect(actor).toMatchObject({ maxFatigue: 100, currentAP: 5, fatigue: 15, isShieldWall: false });
    expect(said).toBe('🔀 fighter 切换到「猎弓」！（4行动点）');
  });

  it('is refused before anything is paid when the bag has no room for the shield', () => {
    const full = packed(bow, gear('a_cloth'), gear('a_cloth'), gear('a_cloth'));
    expect(use(battleOf([full]), 'SWAP_WEAPONS_0')).toMatchObject({
      refusal: '🔀 fighter 的背包已满，放不下副手装备。',
      actor: full,
    });
    const emptyHanded = { ...full, equipment: { ...full.equipment, mainHand: null } };
    expect(use(battleOf([emptyHanded]), 'SWAP_WEAPONS_0').actor.bag[0]?.templateId).toBe('s_round');
  });

  it('ends the banner’s aura, and starts it again', () => {
    const bannerman = armed('w_banner_warflag', { isBannerman: true, bannerAuraActive: true, bag: [bow, null, null, null] });
    const lowered = use(battleOf([bannerman]), 'SWAP_WEAPONS_0');
    expect(lowered.actor).toMatchObject({ isBannerman: false, bannerAuraActive: false });
    expect(use(lowered.state, 'SWAP_WEAPONS_0').actor).toMatchObject({ isBannerman: true, bannerAuraActive: true });
  });

  it('is free once a round for quick hands', () => {
    const quick = fighter({ perks: ['quick_hands'], bag: [bow, gear('w_axe_1'), null, null] });
    const first = use(battleOf([quick]), 'SWAP_WEAPONS_0');
    expect(first.said).toContain('利手·免费');
    expect(first.actor).toMatchObject({ currentAP: 9, fatigue: 0, freeSwapUsed: true });
    expect(use(first.state, 'SWAP_WEAPONS_1').actor.currentAP).toBe(5);
  });
});

describe('nets', () => {
  const hunter = (...perks: string[]) => fighter({ perks, equipment: { offHand: gear('n_plain') } });

  it('reach three hexes, four with the perk, and are used up', () => {
    const far = (q: number, ...perks: string[]) =>
      use(battleOf([hunter(...perks), foe({ combatPos: hexAt(q) })]), 'BG_THROW_NET', hexAt(q));
    expect([far(3), far(4), far(4, 'bg_hunt_net')].map(({ refusal }) => refusal === null)).toEqual([true, false, true]);
    const thrown = far(3);
    expect(thrown.find('foe').nettedTurns).toBe(1);
    expect(thrown.actor.equipment.offHand).toBeNull();
    expect(thrown.actor).toMatchObject({ currentAP: 5, fatigue: 25, maxFatigue: 102 });
  });

  it('are escaped by attempts, with an ally’s help or without', () => {
    const netted = fighter({ nettedTurns: 1, combatPos: hexAt(1), id: 'netted' });
    const stuck = use(battleOf([netted]), 'BG_ESCAPE_NET', undefined, servicesFor(0.9));
    expect(stuck).toMatchObject({
      said: 'netted 尝试挣脱网具，失败。〔解网40%·骰90〕',
      actor: { netEscapeAttempts: 1, currentAP: 5, fatigue: 15 },
    });
    const freed = use(battleOf([fighter(), netted]), 'BG_FREE_ALLY', hexAt(1), servicesFor(0.1));
    expect(freed.find('netted').nettedTurns).toBe(0);
    expect(freed.actor.currentAP).toBe(5);
  });
});

describe('skills that help', () => {
  it('stop bleeding, cheaper by a medic', () => {
    const bleeding = [{ sourceUnitId: 'foe', damagePerTurn: 5, remainingTurns: 1 }];
    const patient = fighter({ id: 'patient', combatPos: hexAt(1), bleedingEffects: bleeding });
    const medic = fighter({ perks: ['bg_medic_bandage'] });
    const helped = use(battleOf([medic, patient]), 'BG_BANDAGE', hexAt(1));
    expect(helped.find('patient').bleedingEffects).toEqual([]);
    expect(helped.actor.currentAP).toBe(6);
    expect(use(battleOf([{ ...medic, currentAP: 2 }, patient]), 'BG_BANDAGE', hexAt(1)).refusal).toContain('需要 3 点');
  });

  it('send an ally ahead, but not one who is next anyway', () => {
    const captain = fighter({ perks: ['bg_command_order'] });
    const [next, later] = ['next', 'later'].map((id, i) => fighter({ id, combatPos: hexAt(i + 1) }));
    const state = battleOf([captain, next!, later!]);
    expect(use(state, 'BG_COMMAND_ORDER', hexAt(2)).state.turnOrder).toEqual(['fighter', 'later', 'next']);
    expect(use(state, 'BG_COMMAND_ORDER', hexAt(1))).toMatchObject({ refusal: 'next 接下来就会行动，无需号令。', state });
  });

  it('repair armour once a battle, if the party has the supplies', () => {
    const smith = fighter({ perks: ['bg_craft_field'], equipment: { armor: gear('a_leather', { durability: 80 }) } });
    const mended = use(battleOf([smith]), 'BG_FIELD_REPAIR');
    expect(mended.actor.equipment.armor?.durability).toBe(90);
    expect(mended.actor).toMatchObject({ currentAP: 4, backgroundFieldRepairUsed: true });
    expect(use(mended.state, 'BG_FIELD_REPAIR').refusal).toBe('战地修甲需要邻近受损身甲，每场限一次。');
    const poor = use(battleOf([smith]), 'BG_FIELD_REPAIR', undefined, servicesFor(0, { spend: () => false }));
    expect(poor).toMatchObject({ refusal: '修甲材料不足。', actor: smith });
  });

  it('end the penalty of one injury', () => {
    const wound = {
      instanceId: 'w',
      templateId: 'temp_arm_trauma',
      initialRecoveryDays: 6,
      remainingRecoveryDays: 6,
      inflictedDay: 1,
    };
    const medic = fighter({ perks: ['bg_medic_field'] });
    const hurt = fighter({
      id: 'hurt',
      combatPos: hexAt(1),
      temporaryInjuries: [wound],
      injuryBaseStats: fighter().stats,
      stats: { meleeSkill: 43 },
    });
    expect(use(battleOf([medic, hurt]), 'BG_FIELD_MEDIC', hexAt(1)).find('hurt').stats.meleeSkill).toBe(50);
  });
});

describe('leaps', () => {
  it('with the wings reach four hexes, once a battle', () => {
    const winged = fighter({ equipment: { accessory: gear('a_qiongqi_wing_talisman') } });
    const landed = use(battleOf([winged, foe({ combatPos: hexAt(1) })]), 'QIONGQI_LEAP', hexAt(4));
    expect(landed.actor).toMatchObject({ combatPos: hexAt(4), qiongqiWingMomentumTurns: 1 });
    expect(use(landed.state, 'QIONGQI_LEAP', hexAt(2)).refusal).toBe('凶翼跃每场战斗只能使用一次！');
    expect(use(battleOf([winged]), 'QIONGQI_LEAP', hexAt(5)).refusal).toBe('凶翼跃只能跳跃1至4格内的空地！');
  });

  it('never end on a rock from which no way leads down', () => {
    const winged = fighter({ equipment: { accessory: gear('a_qiongqi_wing_talisman') } });
    const leapOnto = (height: number) => {
      const rock = { type: 'PLAINS', height, groundType: 'PLAINS', groundHeight: height };
      return use(battleOf([winged], { terrainGrid: new Map([['3,0', rock]]) }), 'QIONGQI_LEAP', hexAt(3)).refusal;
    };
    expect([leapOnto(1), leapOnto(9)]).toEqual([null, '目标位置不可到达！']);
  });

  it('cost less fatigue once, after an emergency', () => {
    const hunted = fighter({ perks: ['footwork'], backgroundEmergencyFootwork: true });
    const { actor } = use(battleOf([hunted]), 'FOOTWORK_SKILL', hexAt(1));
    expect(actor).toMatchObject({ fatigue: 10, backgroundEmergencyFootwork: false, combatPos: hexAt(1) });
    const taken = battleOf([hunted, foe({ combatPos: hexAt(1) })]);
    expect(use(taken, 'FOOTWORK_SKILL', hexAt(1)).refusal).toBe('目标位置已被占用！');
  });

  it('swap two friends', () => {
    const ally = fighter({ id: 'ally', combatPos: hexAt(1) });
    const swapped = use(battleOf([fighter({ perks: ['rotation'] }), ally]), 'ROTATION_SKILL', hexAt(1));
    expect(swapped.state.units.map(({ combatPos }) => combatPos)).toEqual([hexAt(1), hexAt(0)]);
  });
});

it('a taunt marks one enemy with the unit that taunted him', () => {
  const taunted = use(battleOf([fighter({ perks: ['taunt'] }), foe({ combatPos: hexAt(3) })]), 'TAUNT_SKILL', hexAt(3));
  expect(taunted.find('foe').tauntedById).toBe('fighter');
  expect(taunted.actor).toMatchObject({ currentAP: 6, fatigue: 15 });
});
