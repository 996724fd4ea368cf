/*
 * Checks how wounds arise, pile up, weaken a unit, heal and cost money, and which permanent
 * injuries a survivor may get. Random sources are replaced by constant functions, so each outcome
 * follows from the data tables and the rules. The expected ids and numbers therefore depend on
 * those tables as well as on the code: a changed weight, threshold or multiplier can fail a test
 * although the logic is intact.
 */
import { describe, expect, it } from 'vitest';
import { traitsById } from '../../data/traits';
import { setEquipmentAdjustFatigue } from '../../people/mercenary';
import type { TemporaryInjury } from '../../people/types';
import { fighter, foe, gear } from '../testBattle';
import {
  addTemporaryInjury,
  applyDailyHealing,
  applyInjuryStats,
  getInjuryRecoveryPerHalfDay,
  getTreatmentCost,
  permanentInjuryTraits,
  rollPermanentInjuryTrait,
  rollTemporaryInjury,
  temporaryInjuryTemplatesById,
} from './injuries';

/**
 * The remaining days come first and the initial days second, the reverse of the record's own
 * order. The instance id equals the template id, so tests can name a wound by its kind.
 */
const wound = (templateId: string, remainingRecoveryDays = 6, initialRecoveryDays = 6): TemporaryInjury => ({
  instanceId: templateId,
  templateId,
  initialRecoveryDays,
  remainingRecoveryDays,
  inflictedDay: 1,
});

/**
 * The same draw serves the choice of the injury and its duration. An undefined result means that
 * the blow left no injury.
 */
const rolled = (share: number, weapon: string, perks: string[] = [], draw = 0.5) =>
  rollTemporaryInjury(fighter({ perks, equipment: { mainHand: gear(weapon) } }), foe(), 'BODY', share, {
    rng: () => draw,
    day: 4,
  })?.template.id;

describe('a wound', () => {
  it('needs a blow that is heavy enough, less so with the perk crippling_strikes', () => {
    // Each pair brackets a threshold from both sides: 14 is too little and 15 enough. With the
    // perk the limit lies between 10 and 11, because the needed share of HP is multiplied by the
    // perk's factor.
    expect([14, 15].map((share) => rolled(share, 'w_sword_1'))).toEqual([undefined, 'temp_flesh_wound']);
    expect([10, 11].map((share) => rolled(share, 'w_sword_1', ['crippling_strikes']))).toEqual([undefined, 'temp_flesh_wound']);
  });

  it('is the gravest that fits the weapon', () => {
    // The three results share one severity, so only the draw and the weights decide between them.
    // The mace then shows that the damage type narrows the choice before severity does.
    const draws = [0, 0.4, 0.99].map((draw) => rolled(40, 'w_sword_1', [], draw));
    expect(draws).toEqual(['temp_arm_trauma', 'temp_leg_trauma', 'temp_deep_cut']);
    expect(rolled(40, 'w_mace_1')).toBe('temp_cracked_ribs');
  });

  it('heals in whole half days', () => {
    // The raw duration is rounded up to the next half day, so here it lay above 4 and at most at
    // 4.5.
    const roll = rollTemporaryInjury(fighter(), foe(), 'HEAD', 15, { rng: () => 0.7, day: 4 });
    expect(roll?.instance).toMatchObject({ initialRecoveryDays: 4.5, remainingRecoveryDays: 4.5, inflictedDay: 4 });
  });

  it('never befalls the undead, nor a head under the unique mask', () => {
    const masked = foe({ equipment: { helmet: gear('h_unique_lacquer_face') } });
    const prevented: string[] = [];
    const options = { rng: () => 0, day: 1, onPrevented: ({ effectId }: { effectId: string }) => prevented.push(effectId) };
    expect(rollTemporaryInjury(fighter(), masked, 'HEAD', 50, options)).toBeNull();
    // Checked before the calls below, so the one entry belongs to the head blow. The body blow
    // with the same mask must still add a wound.
    expect(prevented).toEqual(['lacquer_face_prevent_head_injury']);
    expect(rollTemporaryInjury(fighter(), masked, 'BODY', 50, options)?.outcome).toBe('ADDED');
    expect(rollTemporaryInjury(fighter(), foe({ unitType: 'UNDEAD' }), 'BODY', 50, options)).toBeNull();
  });
});

describe('three wounds at most', () => {
  const battered = fighter({ temporaryInjuries: ['temp_arm_trauma', 'temp_leg_trauma', 'temp_deep_cut'].map((id) => wound(id)) });
  // The id 'new' tells the added wound from the old ones, whose ids are their template ids. That
  // matters for a refresh, where both are of one kind.
  const add = (templateId: string) =>
    addTemporaryInjury(battered, { ...wound(templateId), instanceId: 'new' }, temporaryInjuryTemplatesById.get(templateId)!);

  it.each([
    ['temp_flesh_wound', undefined, undefined],
    ['temp_leg_trauma', 'REFRESHED', 1],
    ['temp_cracked_ribs', 'REPLACED', 0],
  ])('%s on top of them: %s', (templateId, outcome, place) => {
    // A refused wound gives null, so both the outcome and the place become undefined. The three
    // old wounds are equally severe, which is why the graver one takes place 0, the first of the
    // lightest.
    const added = add(templateId);
    const newPlace = added?.unit.temporaryInjuries.findIndex(({ instanceId }) => instanceId === 'new');
    expect([added?.outcome, newPlace]).toEqual([outcome, place]);
  });
});

describe('the penalties of injuries', () => {
  it('are multiplied, and end while a medic numbs the injury', () => {
    const cut = fighter({
      stats: { meleeDefense: 20 },
      temporaryInjuries: [wound('temp_flesh_wound'), wound('temp_deep_cut'), wound('of an old save')],
    });
    // The wound with an unknown template counts for nothing, so the drop from 20 to 15 comes from
    // the other two alone.
    const weakened = applyInjuryStats(cut);
    expect(weakened.stats.meleeDefense).toBe(15);
    // The unit passed in already has a defense of 15, but it also carries the 20 from before its
    // injuries. The 18 is worked out from that 20, with only the flesh wound still felt.
    const numbed = applyInjuryStats({ ...weakened, backgroundMedicalSuppressedInjuryId: 'temp_deep_cut' });
    expect(numbed.stats.meleeDefense).toBe(18);
  });

  it('are calculated without the fatigue cost of a shield dropped since', () => {
    const shield = gear('s_round', { fatigueCost: 8 });
    const hurt = applyInjuryStats(fighter({ equipment: { offHand: shield }, temporaryInjuries: [wound('temp_dazed')] }));
    // Dropping the shield has to give its 8 fatigue back to the stored maximum from before the
    // injuries too. Otherwise the next injury would be reckoned from 100 and not from 108.
    const bare = setEquipmentAdjustFatigue(hurt, { ...hurt.equipment, offHand: null });
    const worse = addTemporaryInjury(bare, wound('temp_cracked_ribs'), temporaryInjuryTemplatesById.get('temp_cracked_ribs')!);
    // 0.8 is the fatigue factor of both injuries together: 108 * 0.8 = 86.4, so 86.
    expect(worse?.unit.maxFatigue).toBe(Math.round(108 * 0.8));
  });
});

describe('half a day of healing', () => {
  const hurt = (id: string, hp: number, ...injuries: string[]) =>
    fighter({ id, hp, temporaryInjuries: injuries.map((templateId) => wound(templateId)) });

  it('spends medicine on the worst off, as far as it goes', () => {
    const band = [hurt('scratched', 90), hurt('bruised', 100, 'temp_dazed'), hurt('broken', 100, 'temp_cracked_ribs')];
    // Two treatments use up 10 of the 12 medicine, and the 2 left over buy no third. The scratched
    // one still regains 1 HP unaided, and the order of the ids shows who came first.
    const { caredMercenaryIds, medicineRemaining, mercenaries } = applyDailyHealing(band, 12, { rng: () => 0 });
    expect(caredMercenaryIds).toEqual(['broken', 'bruised']);
    expect(medicineRemaining).toBe(2);
    expect(mercenaries[0]?.hp).toBe(91);
    expect(mercenaries[2]?.temporaryInjuries[0]?.remainingRecoveryDays).toBe(6 - 0.625);
  });

  it('is faster with the stronghold’s bonus and medicine, up to a limit', () => {
    // 99 is far more than the limits let through, so the result is the cap itself.
    expect(getInjuryRecoveryPerHalfDay(99, true)).toBeCloseTo(0.7);
  });

  it('costs HP without food, but never kills', () => {
    const { mercenaries, medicineRemaining } = applyDailyHealing([hurt('thin', 3), hurt('fat', 100)], 50, {
      isStarving: true,
      rng: () => 0.9,
    });
    // The second loses 4 HP. The same loss would take the first from 3 to below zero, so it stops
    // at 1.
    expect(mercenaries.map(({ hp }) => hp)).toEqual([1, 96]);
    expect(medicineRemaining).toBe(50);
  });

  it('leaves the healthy as they are', () => {
    const well = fighter();
    // Compares identity, not content: an untouched member must come back as the same object.
    expect(applyDailyHealing([well], 10).mercenaries[0]).toBe(well);
  });
});

it('the healer’s price counts missing HP and what is left of an injury', () => {
  // Ten HP are missing and 3 of the 4 days of the injury remain.
  expect(getTreatmentCost(fighter({ hp: 90, temporaryInjuries: [wound('temp_dazed', 3, 4)] }))).toBe(98);
  expect(getTreatmentCost(fighter())).toBe(0);
});

it('every permanent injury is a trait', () => {
  // Lists the ids that have no trait, so a failure names them.
  expect(permanentInjuryTraits.filter(({ traitId }) => !traitsById.has(traitId))).toEqual([]);
});

it('a deadly blow survived leaves a permanent injury that fits it and is new to the member', () => {
  const crushed = { hitLocation: 'HEAD', damageTag: 'BLUNT' } as const;
  // A draw of 0 takes the first fitting injury and 0.99 the last. The one already owned is left
  // out of the second draw.
  expect(rollPermanentInjuryTrait([], crushed, () => 0)).toBe('injury_skull_crack');
  expect(rollPermanentInjuryTrait(['injury_skull_crack'], crushed, () => 0.99)).toBe('injury_shell_shocked');
  const all = [
    'skull_crack',
    'missing_eye',
    'shell_shocked',
    'broken_arm',
    'broken_leg',
    'deep_scar',
    'crushed_ribs',
    'weak_spot',
  ];
  // With every scar taken nothing is left to draw, so no fixed random source is needed.
  expect(
    rollPermanentInjuryTrait(
      all.map((scar) => `injury_${scar}`),
      crushed,
    ),
  ).toBeNull();
});
