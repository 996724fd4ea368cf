import { borrowablePerkIds, getPerkEffectValue, perksById } from '../../data/perks';
import { findNextInPlay, moveUnitNextInTurnOrder } from '../engine/turnOrder';
import { unitFootprintDistance } from '../rules/footprint';
import { applyInjuryStats, getActiveInjuries } from '../rules/injuries';
import { hasPerk } from '../rules/perkEffects';
import type { CombatUnit } from '../types';
import { apShortage, comradeAt, payAnd, type Skill, type SkillUse, teammateAt } from './skill';

/* Abilities from background perks that help allies, or learn from them. */

const isBeside = (unit: CombatUnit, other: CombatUnit): boolean => unitFootprintDistance(unit, other) <= 1;

const besideAt = (use: SkillUse): CombatUnit | undefined => {
  const teammate = teammateAt(use);
  return teammate && isBeside(use.unit, teammate) ? teammate : undefined;
};

const perkToBorrow = ({ perks }: CombatUnit, partner: CombatUnit): string | undefined =>
  borrowablePerkIds.find((perkId) => hasPerk(partner, perkId) && !perks.includes(perkId));

const study: Skill = {
  refusal: (use) => {
    const partner = comradeAt(use);
    const canLearn = partner && !use.unit.backgroundStudyUsed && perkToBorrow(use.unit, partner);
    return canLearn ? apShortage(use) : '请选择学过可借用公共技巧的友军。';
  },
  perform: (use) => {
    const partner = comradeAt(use)!;
    const perkId = perkToBorrow(use.unit, partner)!;
    payAnd(use, (unit) => ({ ...unit, backgroundBorrowedPerkId: perkId }));
    use.battle.log(`${use.unit.name} 向 ${partner.name} 研习了 ${perksById.get(perkId)?.name ?? perkId}。`, 'skill');
  },
};

const isBleeding = ({ bleedingEffects = [] }: CombatUnit): boolean =>
  bleedingEffects.some(({ remainingTurns }) => remainingTurns > 0);

const bandage: Skill = {
  refusal: (use) => {
    const patient = besideAt(use);
    return patient && isBleeding(patient) ? apShortage(use) : '包扎需要选择自己或邻近的流血同伴。';
  },
  perform: (use) => {
    const patient = besideAt(use)!;
    use.battle.changeUnit(patient.id, (current) => ({ ...current, bleedingEffects: [] }));
    payAnd(use);
    use.battle.log(`${use.unit.name} 为 ${patient.name} 止血。`, 'skill');
  },
};

const commandOrder: Skill = {
  refusal: (use) => {
    const { battle, unit, ability } = use;
    const { turnOrder, currentUnitIndex } = battle.view;
    const ally = comradeAt(use);
    const canHurry =
      ally && unitFootprintDistance(unit, ally) <= ability.range[1] && turnOrder.indexOf(ally.id) > currentUnitIndex;
    if (!canHurry) return '号令只能选择本轮尚未行动的范围内友军。';
    const next = findNextInPlay(battle.view, turnOrder, currentUnitIndex + 1);
    return turnOrder[next.index] === ally.id ? `${ally.name} 接下来就会行动，无需号令。` : apShortage(use);
  },
  perform: (use) => {
    const ally = comradeAt(use)!;
    use.battle.change((state) => moveUnitNextInTurnOrder(state, use.unit.id, ally.id));
    payAnd(use);
    use.battle.log(`${use.unit.name} 号令 ${ally.name} 提前行动。`, 'skill');
  },
};

const fieldRepair: Skill = {
  refusal: (use) => {
    const armor = besideAt(use)?.equipment.armor;
    const canMend = armor && armor.durability < armor.maxDurability && !use.unit.backgroundFieldRepairUsed;
    return canMend ? apShortage(use) : '战地修甲需要邻近受损身甲，每场限一次。';
  },
  supplies: {
    resource: 'repairSupplies',
    amount: getPerkEffectValue('bg_craft_field', 'supplyCost'),
    shortage: '修甲材料不足。',
  },
  perform: (use) => {
    const wearer = besideAt(use)!;
    use.battle.changeUnit(wearer.id, mendArmor);
    payAnd(use, (unit) => ({ ...unit, backgroundFieldRepairUsed: true }));
    use.battle.log(`${use.unit.name} 为 ${wearer.name} 修复身甲。`, 'skill');
  },
};

function mendArmor(wearer: CombatUnit): CombatUnit {
  const { armor } = wearer.equipment;
  if (!armor) return wearer;
  const durability = Math.min(armor.maxDurability, armor.durability + getPerkEffectValue('bg_craft_field', 'armorRepair'));
  return { ...wearer, equipment: { ...wearer.equipment, armor: { ...armor, durability } } };
}

/** The first injury that is not numbed yet. */
const woundToNumb = (patient: CombatUnit): string | undefined =>
  getActiveInjuries(patient).find(({ instance }) => instance.instanceId !== patient.backgroundMedicalSuppressedInjuryId)?.instance
    .instanceId;

const fieldMedic: Skill = {
  refusal: (use) => {
    const patient = besideAt(use);
    const canHelp = patient && woundToNumb(patient) !== undefined && !use.unit.backgroundFieldMedicalUsed;
    return canHelp ? apShortage(use) : '战地处置需要邻近伤者，每场限一次。';
  },
  supplies: { resource: 'medicine', amount: getPerkEffectValue('bg_medic_field', 'medicineCost'), shortage: '药品不足。' },
  perform: (use) => {
    const patient = besideAt(use)!;
    const backgroundMedicalSuppressedInjuryId = woundToNumb(patient);
    use.battle.changeUnit(patient.id, (current) => applyInjuryStats({ ...current, backgroundMedicalSuppressedInjuryId }));
    payAnd(use, (unit) => ({ ...unit, backgroundFieldMedicalUsed: true }));
    use.battle.log(`${use.unit.name} 暂缓了 ${patient.name} 的一项伤势影响。`, 'skill');
  },
};

export const helpingSkills: Readonly<Record<string, Skill>> = {
  BG_STUDY: study,
  BG_BANDAGE: bandage,
  BG_COMMAND_ORDER: commandOrder,
  BG_FIELD_REPAIR: fieldRepair,
  BG_FIELD_MEDIC: fieldMedic,
};
