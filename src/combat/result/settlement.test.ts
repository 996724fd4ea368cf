/*
 * Follows a small band through the whole end of a battle: settling, an optional revival, and
 * closing the result. The shared fixtures describe one fight in which the veteran comes back
 * wounded and the recruit falls, and the tests vary the hand-over or the outcome. Settling and
 * closing are called separately, because several expectations concern what may change in the first
 * step and what must wait for the second.
 */
import { describe, expect, it } from 'vitest';
import { makeMercenary, makeParty } from '../../people/testPeople';
import type { CombatHandOver } from '../engine/outcome';
import { fighter, foe, gear } from '../testBattle';
import { completeBattle, getReviveRefusal, isCampaignLostWithProtagonist, reviveAfterDefeat } from './completeBattle';
import type { BattleHandOver } from './handOver';
import { settleBattle } from './settleBattle';

const sword = gear('w_sword_1', { id: 'own-sword', durability: 50 });
/**
 * Built from the sword's template on purpose of the data: both pieces share a `templateId`, so a
 * net matched by template would wrongly survive through the sword. Only its own id may count.
 */
const net = { ...gear('w_sword_1'), id: 'own-net', type: 'NET' as const };
const veteran = makeMercenary({ id: 'veteran', formationIndex: 0, perks: ['student'], bag: [sword, net, null, null] });
const recruit = makeMercenary({
  id: 'recruit',
  formationIndex: 1,
  equipment: { ...veteran.equipment, mainHand: gear('w_axe_1') },
});
const party = makeParty({ mercenaries: [veteran, recruit], gold: 100, medicine: 5 });

const handOver = (own: Partial<BattleHandOver> = {}): BattleHandOver => ({
  enemyName: '山贼',
  entity: null,
  defeatedEntityId: '',
  bossLootIds: [],
  bossCampId: '',
  bossId: '',
  preBattleRoster: party.mercenaries,
  preserveParty: false,
  terrainDebug: false,
  ...own,
});

/**
 * The veteran after the fight: his sword has gone from 50 to 31 and the net's slot is empty, as
 * after a throw.
 */
const worn = fighter({ ...veteran, hp: 12, fatigue: 80, bag: [{ ...sword, durability: 31 }, null, null, null] });
const fallen = fighter({ ...recruit, hp: 0, isDead: true });

/**
 * The foe carries the veteran as its killer, so there is a kill to credit.
 */
const ended = (own: Partial<CombatHandOver> = {}): CombatHandOver => ({
  victory: true,
  isRetreat: false,
  playerUnits: [worn, fallen],
  enemyUnits: [foe({ isDead: true, killedBy: 'veteran' })],
  rounds: 5,
  ...own,
});
/** Nobody cheats death, nothing rare is found. */
const plainLuck = () => 0.99;

describe('the end of a battle', () => {
  it('brings wounds and wear home, and removes the dead only when the result is closed', () => {
    // With no entity there is no cargo or stockpile, and a luck of 0.99 lies above the chance of
    // spare supplies, so the rewards stay plain.
    const { party: home, battleResult } = settleBattle({ party, camps: [] }, handOver(), ended(), plainLuck);
    expect(home.mercenaries[0]).toMatchObject({
      hp: 12,
      fatigue: 0,
      bag: [{ id: 'own-sword', durability: 31 }, null, null, null],
    });
    // `toBe` asks for the same object: settling must not touch a fallen member, not even by
    // copying him.
    expect(home.mercenaries[1]).toBe(recruit);

    const { party: done } = completeBattle(home, battleResult, { loot: [] });
    expect(done.mercenaries.map(({ id }) => id)).toEqual(['veteran']);
    // The result holds the gain before the factor of 1.2, which is applied and rounded down on
    // closing. A gain of 53 would add 63.
    expect(done.mercenaries[0]!.xp).toBe(Math.floor(battleResult.survivors[0]!.xpGained * 1.2));
    expect(done.gold).toBe(100 + battleResult.goldReward);
    // The recruit's axe moves to the inventory although no loot was chosen.
    expect(done.inventory.map(({ templateId }) => templateId)).toEqual(['w_axe_1']);
  });

  it('leaves a band on trial as it was, the dead included', () => {
    const { party: home, battleResult } = settleBattle(
      { party, camps: [] },
      handOver({ preserveParty: true }),
      ended(),
      plainLuck,
    );
    // The report of a trial still lists the fallen, while the party below must come back as the
    // same object even with loot handed in.
    expect(battleResult.casualties).toHaveLength(1);
    expect(completeBattle(home, battleResult, { loot: battleResult.lootItems }).party).toBe(party);
  });

  it('tells what found no room after the gear of the dead', () => {
    // 200 pieces leave no room for chosen loot.
    const full = { ...party, inventory: Array.from({ length: 200 }, (_, i) => gear('w_sword_1', { id: `s${i}` })) };
    const { battleResult } = settleBattle({ party: full, camps: [] }, handOver(), ended(), plainLuck);
    const chosen = gear('w_axe_1', { id: 'spoil' });
    const { party: done, leftBehind } = completeBattle(full, battleResult, { loot: [chosen] });
    expect(leftBehind).toEqual([chosen]);
    // The axe of the dead recruit is taken in beyond the limit, which makes 201, and the chosen
    // spoil is left behind.
    expect(done.inventory).toHaveLength(201);
  });
});

describe('bringing back one of the fallen', () => {
  const lost = settleBattle({ party, camps: [] }, handOver(), ended({ victory: false }), plainLuck).battleResult;

  it('costs him a rest and nothing else, and works once', () => {
    // Revival gives a new result and leaves the party as it is. The change reaches the recruit
    // only when that result is closed.
    const revived = reviveAfterDefeat(party, lost, 'recruit');
    expect(getReviveRefusal(party, revived, 'recruit')).toBe('本场战斗已经救回过一名成员');
    const { mercenaries, inventory } = completeBattle(party, revived, { loot: [] }).party;
    // He keeps his gear, so nothing is recovered into the inventory, but he loses his place in the
    // formation.
    expect(mercenaries[1]).toMatchObject({ hp: 1, formationIndex: null, unavailableUntilDay: 4, equipment: recruit.equipment });
    expect(inventory).toEqual([]);
  });

  it('is refused after a victory and for the living', () => {
    expect(getReviveRefusal(party, { ...lost, victory: true }, 'recruit')).toBe('当前无法使用绝境求生');
    // The veteran survived, so he is not among the casualties and counts as an unknown target.
    expect(getReviveRefusal(party, lost, 'veteran')).toBe('目标成员不存在');
  });
});

it('ends the campaign with its lone protagonist, and only with him', () => {
  const { battleResult } = settleBattle({ party, camps: [] }, handOver(), ended(), plainLuck);
  // The recruit is the one who fell. The campaign ends when he is the protagonist and
  // `protagonistDeath` is set. Below, neither the lone origin with the recruit as a mere companion
  // nor a fallen protagonist without such a rule is enough.
  expect(isCampaignLostWithProtagonist({ ...party, protagonistDeath: true, protagonistId: 'recruit' }, battleResult)).toBe(true);
  expect(isCampaignLostWithProtagonist({ ...party, originId: 'LONE_WOLF' }, battleResult)).toBe(false);
  expect(isCampaignLostWithProtagonist({ ...party, protagonistId: 'recruit' }, battleResult)).toBe(false);
});
