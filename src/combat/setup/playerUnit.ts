/*
 * Turns a member of the band into a combat unit by adding the bonuses of affixes, accessories,
 * gems and one labour perk to his own figures. Hit points come first, because wounds must survive
 * the change of maximum; morale and the formation hex are worked out by helpers. The finished unit
 * then passes through two perk steps and the injuries. The member himself is not written to.
 */
import { getGemEffect } from '../../crafting/gems';
import { getPerkEffectValue } from '../../data/perks';
import { equipmentFatiguePenalty, getAccessoryStatBonus } from '../../people/mercenary';
import type { Mercenary, MoraleState } from '../../people/types';
import { bannerFlagsOf, getUnitAffixTotals } from '../rules/equipmentEffects';
import { applyInjuryStats } from '../rules/injuries';
import { applyBrawny, applyFortifiedMind, hasPerk } from '../rules/perkEffects';
import type { AiType, CombatUnit, Hex } from '../types';

/** Makes a unit of a member, with everything that his gear and perks add. */
export function buildPlayerCombatUnit(member: Mercenary, partyMorale: MoraleState, aiType?: AiType): CombatUnit {
  const { stats } = member;
  const affixes = getUnitAffixTotals(member);
  const accessory = getAccessoryStatBonus(member);
  const gem = (effect: string) => getGemEffect(member, effect);
  // Counts as 0 for a member without the perk, so the sums below need no case of their own.
  const labour = (effect: string) => (hasPerk(member, 'bg_labor_body') ? getPerkEffectValue('bg_labor_body', effect) : 0);

  const gearHp = Math.floor((member.maxHp * affixes.hpBonusPct) / 100) + gem('maxHp') + accessory.maxHp;
  const labourHp = labour('hpBonus');
  const maxHp = member.maxHp + gearHp + labourHp;
  // Gear raises current and maximum hit points alike, so a wound keeps its size: 50 of 80 with 10
  // from gear is 60 of 90. Labour hit points raise the maximum only, unless he is unhurt: with 15
  // more, the wounded man has 60 of 105, a whole one 105 of 105.
  const hp = Math.min(member.maxHp + gearHp, member.hp + gearHp);
  const isWhole = hp === member.maxHp + gearHp;

  const unit: CombatUnit = {
    ...member,
    maxHp,
    hp: isWhole ? maxHp : hp,
    maxFatigue: Math.max(
      0,
      member.maxFatigue -
        equipmentFatiguePenalty(member.equipment) +
        gem('maxFatigue') +
        accessory.maxFatigue +
        labour('fatigueBonus'),
    ),
    morale: openingMorale(member, partyMorale, affixes.moraleBonusFlat),
    stats: {
      meleeSkill: stats.meleeSkill + gem('meleeSkill') + accessory.meleeSkill,
      rangedSkill: stats.rangedSkill + gem('rangedSkill') + accessory.rangedSkill,
      meleeDefense: stats.meleeDefense + gem('meleeDefense'),
      rangedDefense: stats.rangedDefense + gem('rangedDefense'),
      resolve: stats.resolve + gem('resolve') + accessory.resolve,
      initiative: stats.initiative + affixes.initBonusFlat + gem('initiative') + accessory.initiative,
    },
    team: 'PLAYER',
    combatPos: formationHex(member.formationIndex ?? 0),
    currentAP: startingAp,
    crossbowLoaded: true,
    aiType,
    ...bannerFlagsOf(member.equipment),
  };
  // The innermost call runs first: injuries act on the figures that the perks have already
  // changed.
  return applyInjuryStats(applyBrawny(applyFortifiedMind(unit)));
}

const startingAp = 9;
const formationColumnSize = 9;

/** Nine stand in a column, the first two hexes west of the middle. */
export function formationHex(formationIndex: number): Hex {
  // The last term evens out the slant of the hex axes. Index 0 stands at (-2, -3), index 8 at (-2,
  // 5), and index 9 opens the next column at (-3, -2).
  const q = -2 - Math.floor(formationIndex / formationColumnSize);
  return { q, r: (formationIndex % formationColumnSize) - 4 - Math.floor(q / 2) };
}

/** Some gear raises the morale at the start by a step, and a perk prevents wavering. */
function openingMorale(member: Mercenary, partyMorale: MoraleState, lift: number): MoraleState {
  // Only the sign of the lift counts, not its size. The perk matters solely for a wavering party.
  if (partyMorale !== 'WAVERING') return lift > 0 ? 'CONFIDENT' : partyMorale;
  return lift > 0 || hasPerk(member, 'bg_command_self') ? 'STEADY' : 'WAVERING';
}
