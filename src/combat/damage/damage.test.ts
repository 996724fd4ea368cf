/*
 * Pins down the damage rules on two levels. The first tests call the calculators directly, with
 * dice that answer by label, so exact numbers can be expected. The later ones send blows through
 * `applyDamage` inside a real battle command and look at the resulting units and log lines.
 * Results from the first level can be handed to the second as a blow's `result`, which is how
 * armour wear and perk effects are tested there.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, enact, fighter, foe, gear, servicesFor } from '../testBattle';
import type { BattleRandom, CombatUnit } from '../types';
import { applyDamage, type Blow } from './applyDamage';
import { calculateDamage, type DamageOptions, type DamageResult } from './calculateDamage';
import { computeSplitShieldDamage } from './splitShield';

/** Rolls `damage` with a plain one-handed blade; `location` above 0.25 is the body. */
const blade = (damage: number, given = {}) =>
  gear('w_sword_3', { damage: [damage, damage], armorPen: 0.3, armorDmg: 0.8, twoHanded: false, ...given });
/**
 * Every draw that doesn't ask for the hit location gets `luck`. The default location of 0.9 is
 * above 0.25, so a plain `dice()` strikes the body.
 */
const dice =
  (location = 0.9, luck = 0.99): BattleRandom =>
  (label) =>
    label === 'damage.hitLocation' ? location : luck;
/**
 * A location of 0 lies below 0.25, so these dice strike the head.
 */
const head = dice(0);

/**
 * The blade is put in after `given` is spread, so an `equipment` inside `given` would be lost.
 */
const armed = (damage: number, given: Partial<CombatUnit> = {}) =>
  fighter({ ...given, equipment: { ...fighter().equipment, mainHand: blade(damage) } });
/**
 * A durability of 0 leaves the slot empty; it does not make a broken piece. `inArmor(0)` is
 * therefore a bare target.
 */
const inArmor = (armor: number, helmet = 0) =>
  foe({
    equipment: {
      armor: armor ? gear('a_leather', { durability: armor, maxDurability: armor }) : null,
      helmet: helmet ? gear('h_straw_reinforced', { durability: helmet, maxDurability: helmet }) : null,
    },
  });

/**
 * Only calculates. No battle is involved, so a result can be compared on its own or passed on to
 * `suffer`.
 */
const strike = (damage: number, target: CombatUnit, rng = dice(), options: DamageOptions = {}) =>
  calculateDamage(armed(damage), target, { rng, ...options });

describe('a blow', () => {
  // The strikes in the table run while the tests are being collected, so an exception in one of
  // them breaks the whole suite and not just its row. The numbers hang together: 34 off 100 leaves
  // 66, and 34 + 6 gives the total of 40. The helmet's 68 is twice that 34, and the bare head's 64
  // is one and a half times 43, rounded down.
  it.each<[string, DamageResult, Partial<DamageResult>]>([
    [
      'wears the armour, goes through in part, and is softened by what is left',
      strike(35, inArmor(100)),
      {
        baseDamage: 43,
        armorDamageDealt: 34,
        newArmorDurability: 66,
        hpDamageDealt: 6,
        armorDirectDamageMitigated: 6,
        totalEffectiveDamage: 40,
      },
    ],
    [
      'passes what broken armour can’t stop',
      strike(16, inArmor(3)),
      { armorDestroyed: true, armorDamageDealt: 3, hpDamageDealt: 17 },
    ],
    [
      'to a helmet is critical for the helmet, not for the head',
      strike(35, inArmor(0, 100), head),
      { isCritical: true, armorDamageDealt: 68, hpDamageDealt: 9 },
    ],
    ['to a bare head deals half as much again', strike(35, inArmor(100), head), { hpDamageDealt: 64, armorType: null }],
    [
      'by PUNCTURE ignores the armour',
      strike(35, inArmor(100), dice(), { abilityId: 'PUNCTURE' }),
      { hpDamageDealt: 43, armorDamageDealt: 0, newArmorDurability: 100, armorType: null },
    ],
    ['by DESTROY_ARMOR costs few HP', strike(90, inArmor(0), head, { abilityId: 'DESTROY_ARMOR' }), { hpDamageDealt: 10 }],
    [
      'costs a gate 1 HP at least',
      strike(4, foe({ combatRole: 'SIEGE_GATE' })),
      { hpDamageDealt: 1, isStructureDamage: true, hitLocation: 'BODY' },
    ],
    [
      'never strikes the head of a ram',
      strike(35, foe({ combatRole: 'SIEGE_RAM', isCombatStructure: true }), head),
      { hitLocation: 'BODY', isCritical: false },
    ],
  ])('%s', (_, result, expected) => {
    // Compares only the fields named in the row; the rest of the result may be anything.
    expect(result).toMatchObject(expected);
  });

  it('is no kill when the target will live', () => {
    // A blow of 90 is far more than 5 HP, so only the perk or the hex can turn the answer to
    // false. A perk already used up no longer helps.
    const kills = (given: Partial<CombatUnit>) => strike(90, foe({ hp: 5, ...given })).willKill;
    expect([kills({}), kills({ perks: ['nine_lives'] }), kills({ perks: ['nine_lives'], nineLivesUsed: true })]).toEqual([
      true,
      false,
      true,
    ]);
    // No unit called `hexed` exists here: the id on the target alone decides, since the
    // calculation sees just attacker and target.
    expect(kills({ qingqiuHexTargetId: 'hexed' })).toBe(false);
  });

  // A recorded battle is replayed draw by draw, so an added, dropped or moved draw would shift all
  // that follow it.
  it('draws its dice in one order', () => {
    const labels: string[] = [];
    // The comma expression notes the label and then answers 0.5 to every draw.
    strike(10, foe(), (label) => (labels.push(label), 0.5));
    expect(labels).toEqual(['damage.base', 'damage.hitLocation', 'damage.affixCrit']);
  });
});

it('splitting a shield needs a shield and a fit weapon, and the shield perk halves the damage', () => {
  // Shield damage of 7 against a durability of 6 shows the cap: 6 is dealt and the shield is gone.
  const axe = fighter({ equipment: { mainHand: blade(9, { shieldDamage: 7 }) } });
  const behind = (durability: number, perks: string[] = []) =>
    foe({ perks, equipment: { offHand: gear('s_round', { durability }) } });
  expect(computeSplitShieldDamage(axe, behind(6))).toMatchObject({ shieldDamageDealt: 6, shieldDestroyed: true });
  // Half of 7 is rounded down to 3 for the shield, and the reduction is the remaining 4.
  expect(computeSplitShieldDamage(axe, behind(20, ['shield_expert']))).toMatchObject({
    shieldDamageDealt: 3,
    shieldExpertDamageReduction: 4,
  });
  // A shield worn down to 0 counts as no shield at all. In the next case the shield is sound, and
  // it is the default fighter's gear that can't harm it.
  expect(computeSplitShieldDamage(axe, behind(0))).toBeNull();
  expect(computeSplitShieldDamage(fighter(), behind(20))).toBeNull();
});

describe('damage', () => {
  const source = fighter({ id: 'source', combatPos: { q: 1, r: 0 }, equipment: { mainHand: blade(10) } });

  // Runs all blows in a single command, so each one meets what the earlier ones did.
  function suffer(units: readonly CombatUnit[], blows: readonly Blow[], luck = 0.5) {
    const { state, events } = enact(battleOf([source, ...units]), servicesFor(luck), (battle) => {
      // The blow is spread last, so it can name a source of its own in place of `source`.
      blows.forEach((blow) => applyDamage(battle, { sourceId: 'source', ...blow }));
    });
    const lines = events.flatMap((event) => (event.type === 'log' ? [event.text] : []));
    // `source` takes index 0 in the battle, so `target` is the first of the units passed in.
    return { state, lines, target: state.units[1]!, find: (id: string) => state.units.find((unit) => unit.id === id)! };
  }
  const blow = (damage: number, given: Partial<Blow> = {}): Blow => ({ targetId: 'foe', damage, ...given });

  it('of two blows in one command adds up on the armour', () => {
    const target = inArmor(90);
    // Both strikes are calculated against the untouched armour, so neither `newArmorDurability`
    // knows of the other blow. Storing the second one as it is would undo the first; the
    // durability must fall by both amounts.
    const [first, second] = [strike(48, target), strike(17, target)];
    const { target: worn } = suffer([target], [blow(1, { result: first }), blow(1, { result: second })]);
    expect(worn.equipment.armor?.durability).toBe(90 - first.armorDamageDealt - second.armorDamageDealt);
  });

  it('kills once: another blow changes neither morale nor the killer', () => {
    const friend = foe({ id: 'friend', combatPos: { q: 2, r: 0 }, stats: { resolve: 0 } });
    // A fixed line makes it possible to count how often the death is announced.
    const killLine = '死了';
    const { target, lines, find } = suffer(
      [foe(), friend],
      [blow(200, { killLine }), blow(50, { sourceId: 'friend', killLine })],
      0.3,
    );
    // The second blow comes from `friend`, so a changed `killedBy` would show that the dead unit
    // was struck down again.
    expect(target).toMatchObject({ isDead: true, hp: 0, killedBy: 'source' });
    expect(lines.filter((line) => line === killLine)).toHaveLength(1);
    expect(find('friend').morale).not.toBe('STEADY');
    expect(find('source').morale).toBe('CONFIDENT');
  });

  it.each([
    ['of an enemy, by bleeding too, raises morale and is rewarded', foe(), { morale: 'CONFIDENT', killingFrenzyTurns: 2 }],
    ['of a comrade, by a stray arrow, does not', fighter({ id: 'foe' }), { morale: 'STEADY' }],
    ['of a structure does not', foe({ isCombatStructure: true }), { morale: 'STEADY' }],
  ])('a kill %s', (_, victim, expected) => {
    const reaper = fighter({ id: 'reaper', perks: ['killing_frenzy'] });
    const { morale, killingFrenzyTurns } = suffer([victim, reaper], [blow(200, { sourceId: 'reaper' })]).find('reaper');
    // Rows that don't name `killingFrenzyTurns` expect it to be undefined, so they also prove that
    // no reward was given.
    expect({ morale, killingFrenzyTurns }).toEqual({ killingFrenzyTurns: undefined, ...expected });
  });

  it('that would kill is survived once with the perk nine_lives', () => {
    const cat = foe({
      hp: 12,
      perks: ['nine_lives'],
      bleedingEffects: [{ sourceUnitId: 'source', damagePerTurn: 5, remainingTurns: 2 }],
    });
    // 30 damage against 12 HP would kill; the cat is left with 1 HP, and its bleeding is cleared
    // as well.
    expect(suffer([cat], [blow(30)]).target).toMatchObject({ hp: 1, nineLivesUsed: true, bleedingEffects: [] });
    // The second blow falls in the same command. The perk is already spent, so losing the last 1
    // HP is death.
    expect(suffer([cat], [blow(30), blow(1)]).target.isDead).toBe(true);
  });

  it('to the nine-tailed boss is taken by the unit bound to it', () => {
    const fox = foe({ aiConfig: ['BOSS_NINE_TAIL'], qingqiuHexTargetId: 'hexed' });
    // The bond is recorded on both sides: the fox names its target, and the hexed unit names its
    // source and the turns left.
    const hexed = fighter({ id: 'hexed', qingqiuHexSourceId: 'foe', qingqiuHexTurns: 2, combatPos: { q: 5, r: 0 } });
    const { target, find, lines } = suffer([fox, hexed], [blow(30)]);
    // The fox keeps its 100 HP, and the bound unit pays the full 30.
    expect([target.hp, find('hexed').hp]).toEqual([100, 70]);
    expect(lines).toEqual(['🔗 foe 的尾契将 30 点生命伤害转移给 hexed！']);
  });

  it.each([
    ['that leaves less than half of HP causes a morale check', 50, 1, 1],
    ['that leaves more causes none', 60, 5, 0],
  ])('%s', (_, hp, damage, checks) => {
    // With such a low resolve a check leaves a line in the log, so counting lines counts checks.
    // 50 - 1 = 49 is below half of 100, while 60 - 5 = 55 is not.
    const timid = foe({ hp, stats: { resolve: -100 } });
    expect(suffer([timid], [blow(damage)]).lines).toHaveLength(checks);
  });

  it('with the perk fearsome causes one morale check for each hit that costs HP', () => {
    const fearsome = { ...source, id: 'fearsome', perks: ['fearsome'] };
    const timid = foe({ stats: { resolve: -100 } });
    // From full health a loss of 1 HP stays well above half, so the drop in morale can come only
    // from the perk. With 0 damage the same `result` causes no check.
    const hit = (damage: number) =>
      suffer([timid, fearsome], [blow(damage, { sourceId: 'fearsome', result: strike(5, timid) })]).target.morale;
    expect([hit(0), hit(1)]).toEqual(['STEADY', 'BREAKING']);
  });
});
