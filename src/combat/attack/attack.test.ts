/*
 * Plays single attacks through resolveAttack on small made-up battles and checks what they cost,
 * whom they hurt, which events they tell and which dice they draw. Nearly every case goes through
 * strike, which runs the command, records each label drawn and hands back the units as they stand
 * afterwards. Chance is fixed by label: dice answers every draw, so a case changes one outcome by
 * naming its label. The last case checks the hexes offered as targets. The shared units are plain
 * values and are varied by spreading, so cases do not disturb one another.
 */
import { describe, expect, it } from 'vitest';
import { abilitiesById, type Ability } from '../../data/abilities';
import { getUnitAbilities } from '../rules/unitAbilities';
import { battleOf, enact, fighter, foe, gear, servicesFor } from '../testBattle';
import type { BattleRandom, CombatState, CombatTerrainCell, CombatUnit, Hex } from '../types';
import { aiAttack, playerAttack, type AttackPolicy } from './attack';
import { getAttackableHexes } from './attackable';
import { resolveAttack } from './resolveAttack';

/**
 * With r left at 0 the hexes lie in one row from the attacker's place at the origin, so at(3) is
 * three steps away.
 */
const at = (q: number, r = 0): Hex => ({ q, r });

/** Hits, in the body, with the lowest damage; a label given otherwise draws that. */
const dice =
  (given: Readonly<Record<string, number>> = {}): BattleRandom =>
  (label) =>
    given[label] ?? (label.endsWith('hitLocation') ? 0.9 : label.endsWith('affixCrit') ? 0.99 : 0);
/**
 * Turns a hit into a miss by replacing two draws of the hit roll. Both labels carry the player's
 * prefix, so blows under the ai policy and ripostes still hit unless their own labels are given.
 */
const missing = { 'player.attack.hit': 0.999, 'player.attack.hit.prd.initial': 0 };

/**
 * Looks among the unit's own abilities first, so a version fitted to its weapon wins; otherwise it
 * takes the general entry. An id known to neither passes the type check but is undefined when run.
 */
const abilityOf = (unit: CombatUnit, id: string): Ability =>
  getUnitAbilities(unit).find((ability) => ability.id === id) ?? abilitiesById.get(id)!;

interface Given {
  readonly random?: BattleRandom;
  readonly policy?: AttackPolicy;
  readonly battle?: Partial<CombatState>;
}

/** The first unit strikes the second. */
function strike(units: readonly CombatUnit[], abilityId: string, { random = dice(), policy = playerAttack, battle }: Given = {}) {
  const [attacker, target] = units as [CombatUnit, CombatUnit];
  const labels: string[] = [];
  // Notes the label before passing the draw on, so labels holds each draw in the order it was
  // made. An empty list proves that no die was thrown.
  const listen: BattleRandom = (label) => (labels.push(label), random(label));
  let reason: string | undefined;
  // The units handed to resolveAttack are the ones the battle was built from, while the state
  // returned by enact holds the outcome. Comparing the two shows what the attack changed.
  const { state, events } = enact(battleOf(units, battle), servicesFor(0, { random: listen }), (battle) => {
    const { refusal } = resolveAttack(battle, attacker, target, abilityOf(attacker, abilityId), policy);
    // The refusal has to be told inside the command, or its log line would not be among the events
    // that enact returns.
    refusal?.tell();
    reason = refusal?.reason;
  });
  const lines = events.flatMap((event) => (event.type === 'log' ? [event.text] : []));
  const find = (id: string) => state.units.find((unit) => unit.id === id)!;
  // Attacker and target are read by their place in the list, the others by id through find. This
  // relies on the resulting state keeping the units in the order given.
  return { state, events, lines, labels, reason, find, attacker: state.units[0]!, target: state.units[1]! };
}

/**
 * Stats are set after the spread, so any stats in given are replaced by the two skills of 90.
 * Equipment merges the other way: given.equipment comes last and may even replace the weapon.
 */
const armed = (weapon: string, given: Parameters<typeof fighter>[0] = {}) =>
  fighter({ ...given, stats: { meleeSkill: 90, rangedSkill: 90 }, equipment: { mainHand: gear(weapon), ...given.equipment } });
/**
 * Enough health to outlive the blows struck here, so a loss can be read as 500 minus what is left.
 */
const tough = { hp: 500, maxHp: 500 };
const beside = foe({ ...tough, combatPos: at(1) });
/**
 * A grid with a single high mountain, keyed as "q,r". At 2,0 it stands between an archer and a foe
 * at 4,0 and blocks sight; at 1,0 it lies under the neighbouring foe and makes the height too
 * great for a sword.
 */
const wall = (hex: string): CombatState['terrainGrid'] =>
  new Map([[hex, { type: 'MOUNTAIN', height: 3, groundType: 'MOUNTAIN', groundHeight: 3 } as CombatTerrainCell]]);

describe('an attack is refused before it costs anything', () => {
  const archer = armed('w_bow_1');
  // Each row gives a title, the internal reason, the units, the ability, the text told to the
  // player and, where needed, changes to the battle. Reasons carry their numbers: "2/1-1" is a
  // distance of 2 against a reach from 1 to 1, and "3/4" is 3 action points where 4 are needed.
  it.each<[string, string, readonly CombatUnit[], string, string, Partial<CombatState>?]>([
    ['out of reach', 'attack range 2/1-1', [armed('w_sword_3'), { ...beside, combatPos: at(2) }], 'SLASH', ''],
    [
      'without strength',
      'attack AP 3/4',
      [armed('w_sword_3', { currentAP: 3 }), beside],
      'SLASH',
      '行动点不足！劈砍 需要 4 点，当前仅 3 点。',
    ],
    [
      'behind a mountain',
      'line of sight blocked to foe',
      [archer, { ...beside, combatPos: at(4) }],
      'SHOOT',
      '👁 fighter 无法射击 foe：视线被山地阻挡。',
      { terrainGrid: wall('2,0') },
    ],
    [
      'with an empty crossbow',
      'crossbow not loaded',
      [armed('w_xbow_2', { crossbowLoaded: false }), { ...beside, combatPos: at(3) }],
      'SHOOT',
      'fighter 的弩尚未装填，无法射击。',
    ],
    [
      'up a cliff',
      'attack height blocked to foe',
      [armed('w_sword_3'), beside],
      'SLASH',
      'fighter 与 foe 高差过大，无法发动近战攻击。',
      { terrainGrid: wall('1,0') },
    ],
  ])('%s', (_, reason, units, ability, text, battle) => {
    const refused = strike(units, ability, { battle });
    expect(refused.reason).toBe(reason);
    expect(refused.lines.join()).toBe(text);
    // The attacker must equal the unit that went in, so no points or fatigue were taken, and no
    // label may have been drawn. A check placed after the payment or after the first roll would
    // fail here.
    expect([refused.attacker, refused.labels]).toEqual([units[0], []]);
  });
});

describe('a blow', () => {
  it('tells its events in order', () => {
    const { events, attacker, target } = strike([armed('w_sword_3'), beside], 'SLASH');
    // The sword's cut costs 4, so 9 action points become 5.
    expect([attacker.currentAP, target.hp < 500]).toEqual([5, true]);
    // Log lines, tips and tutorials are left out so that the order of what is seen and heard can
    // be compared exactly. Everything after attackStart comes from tellHit.
    const order = events.map((event) => event.type).filter((type) => type !== 'log' && type !== 'tip' && type !== 'tutorial');
    expect(order).toEqual(['attackStart', 'impact', 'texts', 'hit', 'shot', 'shake']);
  });

  it('that the armour stops tells only what the armour lost', () => {
    const armored = foe({ ...tough, combatPos: at(1), equipment: { armor: gear('a_scale', { durability: 900 }) } });
    const { events, target } = strike([armed('w_sword_1'), armored], 'SLASH');
    const texts = events.flatMap((event) => (event.type === 'texts' ? event.texts.map(({ text }) => text) : []));
    // Exactly one floating text may appear. A second one reading "-0" would mean that hitTexts did
    // not stop after the armour.
    expect([target.hp, texts]).toEqual([500, [`🛡-${900 - target.equipment.armor!.durability}`]]);
  });

  it('that misses adds a stack of fast_adaptation, and a hit ends the stacks', () => {
    const learner = armed('w_sword_3', { perks: ['fast_adaptation'], fastAdaptationStacks: 1 });
    const missed = strike([learner, beside], 'SLASH', { random: dice(missing) });
    // The learner starts with one stack, the miss makes it two, and the log shows them as +20%.
    // The hit below starts again from the same learner and must bring the count to 0.
    expect([missed.attacker.fastAdaptationStacks, missed.lines[0]]).toEqual([2, expect.stringMatching(/未命中！.*临机\+20%$/)]);
    expect(strike([learner, beside], 'SLASH').attacker.fastAdaptationStacks).toBe(0);
  });

  // Both strikes deal the same blow to a foe with 1 health; the perk nine_lives is the one
  // difference. With a kill the attacker pays 4 of 9 points and berserk gives 4 back, so he ends
  // at 9. Without it he stays at 5, gets no frenzy, and the survivor, who is ready to riposte,
  // rolls for it.
  it('that is survived with nine_lives is no kill: no reward, and a riposte', () => {
    const berserker = armed('w_sword_3', { perks: ['berserk', 'killing_frenzy'] });
    const victim = foe({ hp: 1, maxHp: 100, isRiposte: true, combatPos: at(1) });
    const killed = strike([berserker, victim], 'SLASH');
    expect(killed.attacker).toMatchObject({ currentAP: 9, killingFrenzyTurns: 2 });
    expect(killed.lines.at(-1)).toMatch(/杀意激发/);
    const spared = strike([berserker, { ...victim, perks: ['nine_lives'] }], 'SLASH');
    expect([spared.attacker.currentAP, spared.attacker.killingFrenzyTurns]).toEqual([5, undefined]);
    // Neither of the words for a kill may appear in the log, since the victim is still alive.
    expect(spared.lines.join()).not.toMatch(/击杀|阵亡/);
    expect(spared.labels).toContain('riposte.hit');
  });

  it('by the computer draws under its own labels', () => {
    expect(strike([armed('w_sword_3'), beside], 'SLASH', { policy: aiAttack }).labels).toContain('ai.attack.hit');
  });
});

describe('a kill by a riposte', () => {
  const attacker = foe({ hp: 1, equipment: { mainHand: gear('w_sword_3') } });
  // Starts with 2 action points, so the 4 from berserk show as 6 and their absence as 2. The
  // attacker has 1 health, which makes the riposte deadly, while the avenger's 500 let him live
  // through the first blow.
  const avenger = fighter({ ...tough, isRiposte: true, combatPos: at(1), currentAP: 2, perks: ['berserk', 'killing_frenzy'] });

  it.each([
    ['gives action points to a unit that has waited', { waitCount: 1 }, { currentAP: 6, berserkTriggeredThisRound: true }],
    ['gives none to a unit whose turn is still to come', {}, { currentAP: 2 }],
  ])('%s', (_, given, then) => {
    const { target } = strike([attacker, { ...avenger, ...given }], 'SLASH', { policy: aiAttack });
    expect(target).toMatchObject({ killingFrenzyTurns: 2, ...then });
    // The second row's expected object does not mention the flag, and toMatchObject ignores what
    // is not mentioned. This line therefore checks that berserk stays unused for a unit that has
    // not waited.
    expect(Boolean(target.berserkTriggeredThisRound)).toBe('waitCount' in given);
  });
});

describe('a riposte', () => {
  const ready = (given = {}) => ({ ...beside, isRiposte: true, ...given });

  it('answers a push from where the pushed one stood', () => {
    // The push moves the foe from 1,0 to 2,0, yet he still ripostes. Distance must be taken before
    // the move, because a distance of 2 counts as too far for a riposte, as the halberd case below
    // shows.
    const pushed = strike([armed('w_sword_3'), ready()], 'KNOCK_BACK');
    expect(pushed.target.combatPos).toEqual(at(2));
    expect(pushed.labels).toContain('riposte.hit');
  });

  it.each([
    ['an arrow', 'w_bow_1', 'SHOOT', at(3), '🔄 foe 未反击：远程攻击不会触发反击。'],
    ['a long halberd', 'w_pole_4', 'IMPALE', at(2), '🔄 foe 未反击：本次攻击距离为 2，不属于贴身攻击。'],
  ])('is no answer to %s', (_, weapon, ability, combatPos, line) => {
    expect(strike([armed(weapon), ready({ combatPos })], ability).lines).toContain(line);
  });

  // The default dice place a blow in the body, which readies the head hunter's next one for the
  // head. When the flag is already set, the riposte goes to the head and uses it up, so it ends
  // false. The attacker is tough here so that he outlives the riposte.
  it.each([
    ['body', { headHunterActive: false }, true],
    ['head', { headHunterActive: true }, false],
  ])('of a head hunter to the %s decides where the next blow goes', (_, given, next) => {
    const { target } = strike([armed('w_sword_3', tough), ready({ ...given, perks: ['head_hunter'] })], 'SLASH');
    expect(target.headHunterActive).toBe(next);
  });

  it('that misses is heard once', () => {
    const { events } = strike([armed('w_sword_3'), ready()], 'SLASH', {
      random: dice({ 'riposte.hit': 0.999, 'riposte.hit.prd.initial': 0 }),
    });
    // The miss event counts as a sound, so it is gathered along with the sound events. If the
    // riposte told both intercept_miss and miss, the list would have three entries.
    const sounds = events.flatMap((event) => (event.type === 'sound' ? [event.id] : event.type === 'miss' ? ['miss'] : []));
    expect(sounds).toEqual(['attack_melee', 'intercept_miss']);
  });

  it('is not given by the stunned', () => {
    expect(strike([armed('w_mace_2'), ready()], 'KNOCK_OUT').labels).not.toContain('riposte.hit');
  });
});

describe('a sweep', () => {
  // The three foes touch the attacker and stand side by side, with the first target in the middle.
  // The changes in given reach just the two at the sides, which is why later cases replace the
  // first one by hand and take the rest with slice(1).
  const ring = (given: Partial<CombatUnit> = {}) => [
    beside,
    foe({ id: 'left', combatPos: at(1, -1), ...tough, ...given }),
    foe({ id: 'right', combatPos: at(0, 1), ...tough, ...given }),
  ];

  it('rolls for each in its arc, the first at full strength', () => {
    const { labels, find } = strike([armed('w_axe_2'), ...ring()], 'TWO_HANDED_AXE_SWEEP');
    const prefix = 'player.twoHandedSweep.TWO_HANDED_AXE_SWEEP';
    // Each victim's roll has its place in the sweep within the label, from 0 to 2, so the dice of
    // one can be set apart from those of the others.
    expect(labels.filter((label) => label.endsWith('.hit'))).toEqual([0, 1, 2].map((place) => `${prefix}.${place}.hit`));
    const loss = (id: string) => 500 - find(id).hp;
    expect(loss('left')).toBeLessThan(loss('foe'));
    // Both side victims get the same draws and have the same gear, so equal losses show that they
    // share one reduced strength.
    expect(loss('left')).toBe(loss('right'));
  });

  it('that kills is rewarded like any kill, once', () => {
    const reaper = armed('w_axe_2', { perks: ['berserk', 'killing_frenzy'] });
    const { attacker, lines } = strike([reaper, { ...beside, hp: 1 }, ...ring({ hp: 1 }).slice(1)], 'TWO_HANDED_AXE_SWEEP');
    // Three foes die, but berserk pays its 4 points once: 9, less 6 for the sweep, plus 4 makes 7.
    expect(attacker).toMatchObject({ currentAP: 7, killingFrenzyTurns: 2 });
    expect(lines.filter((line) => line.includes('杀意激发'))).toHaveLength(1);
  });

  it('ends when the attacker dies of a riposte', () => {
    const frail = armed('w_axe_2', { hp: 1 });
    const { lines, find, labels } = strike(
      [frail, { ...beside, isRiposte: true }, ...ring({ isRiposte: true }).slice(1)],
      'TWO_HANDED_AXE_SWEEP',
    );
    // All three foes are ready to riposte, and the first answer kills the attacker, who has 1
    // health. One riposte roll and an unhurt left foe show that the sweep stopped there and did
    // not go on with a dead attacker.
    expect(labels.filter((label) => label === 'riposte.hit')).toHaveLength(1);
    expect(find('left').hp).toBe(500);
    expect(lines.filter((line) => line.includes('被反击击杀'))).toHaveLength(1);
  });
});

describe('special blows', () => {
  it.each([
    ['BEAST_CHARGE', '「徒手」冲锋 → foe，未命中！'],
    ['BEAST_POUNCE', '「徒手」飞扑 → foe，未命中！'],
  ])('a leap that misses has its own word in the log: %s', (id, line) => {
    // A copy of the ability with a reach of exactly 1, so that the beast can leap at the foe
    // beside it. strike looks abilities up by id and would find the unchanged one, so this case
    // calls resolveAttack itself.
    const leap = { ...abilitiesById.get(id)!, range: [1, 1] } as Ability;
    const beast = fighter({ stats: { meleeSkill: 90 } });
    const luck = dice({ 'ai.attack.hit': 0.999, 'ai.attack.hit.prd.initial': 0 });
    const { events } = enact(battleOf([beast, beside]), servicesFor(0, { random: luck }), (battle) => {
      resolveAttack(battle, beast, beside, leap, aiAttack);
    });
    expect(events.find((event) => event.type === 'log')).toMatchObject({ text: expect.stringContaining(line) });
  });

  it('split a shield, which costs nothing where there is none', () => {
    const axe = armed('w_axe_1');
    // A shield with 1 durability breaks at the first split. The shield wall must end with it,
    // while the 500 health stay untouched because the blow goes to the shield alone.
    const shielded = {
      ...beside,
      isShieldWall: true,
      maxFatigue: 90,
      equipment: { ...beside.equipment, offHand: gear('s_round', { durability: 1 }) },
    };
    const split = strike([axe, shielded], 'SPLIT_SHIELD');
    expect(split.target).toMatchObject({ isShieldWall: false, equipment: { offHand: null }, hp: 500 });
    expect(split.lines[0]).toMatch(/盾耐久 -1.*盾牌破碎、盾墙失效$/);
    // A foe without a shield leaves the attacker with all 9 action points.
    expect(strike([axe, beside], 'SPLIT_SHIELD').attacker.currentAP).toBe(9);
  });

  it('throw nobody into a rock', () => {
    const giant = armed('w_sword_3', { aiConfig: ['BOSS_SHANKUI'] });
    const slam = (battle: Partial<CombatState>) => strike([giant, beside], 'GRAB_SLAM', { battle });
    // On open ground the victim lands on 2,0 and the attacker moves up to 1,0, the hex just left.
    // With a mountain on 2,0 the victim stays at 1,0.
    expect([slam({}).target.combatPos, slam({}).attacker.combatPos]).toEqual([at(2), at(1)]);
    expect([slam({ terrainGrid: wall('2,0') }).target.combatPos, slam({}).target.staggeredUntilRound]).toEqual([at(1), 2]);
  });

  it('lower the maximum durability of armour, after their damage to it', () => {
    const dressed = {
      ...beside,
      equipment: { ...beside.equipment, armor: gear('a_leather', { durability: 40, maxDurability: 40 }) },
    };
    const { target } = strike([armed('w_mace_2'), dressed], 'JINGANG_SHATTER', { random: dice({ 'damage.base': 0 }) });
    expect(target.equipment.armor?.maxDurability).toBe(30);
    // The maximum falls from 40 to 30, and what is left of the armour may not exceed the new
    // maximum.
    expect(target.equipment.armor?.durability).toBeLessThanOrEqual(30);
  });

  it('splash onto a neighbour, and reward each kill of a great sweep', () => {
    const hero = armed('w_sword_3', { currentAP: 7 });
    // The second foe stands at 2,0, right behind the first, and is struck although it was not the
    // target. The hero has no berserk perk, yet rises from 7 points to 8, so the two kills give
    // back more than the sweep costs.
    const [first, second] = [{ ...beside, hp: 1 }, foe({ id: 'second', hp: 1, combatPos: at(2) })];
    const { attacker, find } = strike([hero, first, second], 'BAWANG_SWEEP');
    expect([find('foe').isDead, find('second').isDead]).toEqual([true, true]);
    expect(attacker.currentAP).toBe(8);
  });
});

describe('a stray arrow', () => {
  const archer = armed('w_bow_1');
  const target = foe({ ...tough, combatPos: at(4) });
  const neighbour = foe({ ...tough, id: 'neighbour', combatPos: at(5) });

  it('may hit a unit beside the target', () => {
    // The shot at the target misses, and every other draw is 0: the arrow flies on, picks the
    // neighbour and hits him. The target must keep his full health.
    const scattered = strike([archer, target, neighbour], 'SHOOT', { random: dice(missing) });
    expect(scattered.lines[0]).toMatch(/^散射：fighter 使用 .*命中neighbour/);
    expect([scattered.target.hp, scattered.find('neighbour').hp < 500]).toEqual([500, true]);
  });

  it('is caught by a unit in its way', () => {
    // At 3,0 the same foe stands in front of the target instead of behind him. A draw of 0 lets
    // him catch the arrow before any roll against the target.
    const screen = { ...neighbour, combatPos: at(3) };
    const caught = strike([archer, target, screen], 'SHOOT');
    expect(caught.lines[0]).toBe('⚠️ fighter 射向 foe，火线被 neighbour 遮挡，箭矢偏向遮挡者。');
    expect([caught.target.hp, caught.find('neighbour').hp < 500]).toEqual([500, true]);
  });
});

it('only enemies that can be struck now are shown as targets', () => {
  const spearman = armed('w_spear_2');
  const state = battleOf([
    spearman,
    beside,
    foe({ id: 'far', combatPos: at(0, 4) }),
    fighter({ id: 'friend', combatPos: at(0, 1) }),
  ]);
  const thrust = abilityOf(spearman, 'THRUST');
  // The foe at 0,4 is too far and the friend beside the spearman is no enemy, which leaves one
  // hex.
  expect([...getAttackableHexes(state, thrust)]).toEqual(['1,0']);
  // Compares identity, not content: asking twice about the same state must give the same set.
  expect(getAttackableHexes(state, thrust)).toBe(getAttackableHexes(state, thrust));
  // With index 1 the foe is the active unit, so nothing is offered. The spread makes a new state
  // object, which keeps the remembered answer from being used.
  expect(getAttackableHexes({ ...state, currentUnitIndex: 1 }, thrust).size).toBe(0);
});
