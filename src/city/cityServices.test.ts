/*
 * Covers what a city offers a band: its facilities, the healer, training and the tavern. Cities,
 * parties, members and contracts come from makers with defaults, and each case overrides only what
 * it is about. The tests often pair a function that tells a price or a refusal with the one that
 * acts, and check that both agree. Refusals are expected as thrown texts, and successes as a
 * changed copy of the party or the world.
 */
import { describe, expect, it } from 'vitest';
import { blueprintItems, equipmentTemplatesById } from '../data/items/catalogue';
import { makeMercenary, makeParty } from '../people/testPeople';
import { rollCityFacilities } from '../world/gen/facilities';
import { makeCity, makeQuest } from '../world/testWorld';
import type { World } from '../world/sim/world';
import type { Party, Quest } from '../world/types';
import { listFacilities, repairCityFacilities } from './facilities';
import { getTreatmentQuote, healMember } from './healer';
import { canHandInHere, getContractQuote, handInMessage, listContracts, takeContract } from './tavern';
import { getTrainingRefusal, startTraining } from './training';

describe('facilities', () => {
  const village = { id: 'city-5', name: '青石', x: 15, y: 7, type: 'VILLAGE' } as const;
  it('are always the same for the same city', () => {
    // Pins the outcome for this one city. A change in how facilities are rolled shows up here, and
    // it would also give the same cities other facilities than before.
    expect(rollCityFacilities(village)).toEqual(['MARKET', 'RECRUIT', 'TAVERN', 'TRAINING', 'TEMPLE']);
  });

  // FORGE is dropped as unknown. MARKET and RECRUIT step in only when nothing known is left, so
  // the first row keeps MARKET alone. GEM_WORKSHOP brings SMITHY with it.
  it.each([
    [['MARKET', 'FORGE'], ['MARKET']],
    [['FORGE'], ['MARKET', 'RECRUIT']],
    [
      ['TAVERN', 'GEM_WORKSHOP'],
      ['TAVERN', 'SMITHY', 'GEM_WORKSHOP'],
    ],
    [[], ['MARKET', 'RECRUIT']],
  ])('of an old save %j become %j', (stored, facilities) => {
    const repaired = repairCityFacilities({ ...makeCity(village), facilities: stored });
    expect(repaired.facilities).toEqual(facilities);
    // Listing follows the order of the city screen, so this also shows that the repaired list is
    // stored in that order.
    expect(listFacilities(repaired).map(({ id }) => id)).toEqual(facilities);
  });
});

describe('the healer', () => {
  const wound = { instanceId: 'i', templateId: 'temp_cracked_ribs', initialRecoveryDays: 9, remainingRecoveryDays: 4.5 };
  // The broken arm is a trait and not a temporary injury, which is why treatment must leave it
  // alone.
  const hurt = makeMercenary({ hp: 50, temporaryInjuries: [{ ...wound, inflictedDay: 1 }], traits: ['injury_broken_arm'] });

  it('heals wounds and temporary injuries for the price shown, but no lasting injury', () => {
    const { cost } = getTreatmentQuote(makeParty(), hurt);
    // The band owns exactly the quoted price, so that 0 gold afterwards proves that quote and
    // payment agree.
    const { nextParty } = healMember(makeParty({ gold: cost, mercenaries: [hurt] }), 'm1');
    expect(cost).toBeGreaterThan(30);
    expect(nextParty).toMatchObject({ gold: 0, mercenaries: [{ hp: 60, temporaryInjuries: [], traits: hurt.traits }] });
    // With wounds and temporary injuries gone there is nothing left to treat, although the trait
    // remains.
    expect(() => healMember(nextParty, 'm1')).toThrow('无须治疗');
    expect(() => healMember(makeParty({ gold: cost - 1, mercenaries: [hurt] }), 'm1')).toThrow('金币不足！');
  });
});

describe('training', () => {
  const veteran = makeMercenary({ id: 'old', name: '廉颇', level: 5 });
  // The pupil keeps the default name, which the message below begins with.
  const party = makeParty({ gold: 5000, day: 10.7, mercenaries: [veteran, makeMercenary({ id: 'new', level: 2 })] });
  const city = makeCity({ facilities: ['TRAINING'] });

  it('tells what came of the lesson, and why there is no second one', () => {
    const { nextParty, message } = startTraining(city, party, 'old', 'new');
    expect(message).toMatch(/^石勇 获得 150 训练经验/);
    expect(nextParty.gold).toBe(5000 - 1420);
    // Asks with the party that the lesson returned, because the mentor's cooldown is stored there.
    // The earlier `party` is unchanged and serves the next checks.
    expect(getTrainingRefusal(city, nextParty, 'old', 'new')).toBe('廉颇 正在训练冷却中');
    expect(getTrainingRefusal(makeCity(), party, 'old', 'new')).toBe('当前城市没有训练场');
    expect(() => startTraining(city, party, 'old', 'old')).toThrow('导师和学员不能为同一人');
  });
});

describe('the tavern', () => {
  // A base of 300 becomes 375 at reputation 250, a quarter more, and EXPERT leaves 225, which is
  // 0.6 of that. With 199 against the required 200, a single point locks the contract.
  it.each<[Partial<Party>, Partial<Quest>, object]>([
    [{ reputation: 250 }, {}, { rewardGold: 375, canAccept: true, label: '接受委托' }],
    [{ reputation: 250, difficulty: 'EXPERT' }, {}, { rewardGold: 225 }],
    [{ reputation: 199 }, { requiredReputation: 200 }, { isLocked: true, label: '声望不足（需 200）' }],
    [{ activeQuest: makeQuest() }, {}, { canAccept: false, reason: '已有在身契约！需先完成。' }],
  ])('offers to %j with %j', (band, own, quote) => {
    expect(getContractQuote(makeParty(band), makeQuest({ rewardGold: 300, ...own }))).toMatchObject(quote);
  });

  // The finale has the highest difficulty and would come last by that rule, so its group must
  // outweigh it. The other two differ only in pay.
  it('lists the finale first, then the easier and the better paid contracts', () => {
    const quests = [
      makeQuest({ id: 'poor' }),
      makeQuest({ id: 'rich', rewardGold: 900 }),
      makeQuest({ id: 'finale', difficulty: 3, questGroup: 'FINALE' }),
    ];
    expect(listContracts(makeCity({ quests })).map(({ id }) => id)).toEqual(['finale', 'rich', 'poor']);
  });

  it('keeps a contract that the world refuses', () => {
    const city = makeCity({
      quests: [makeQuest({ id: 'camp', targetCampId: 'gone' }), makeQuest({ id: 'goods', type: 'DELIVERY' })],
    });
    // Holds just a few fields of a World, hence the cast.
    const world = {
      party: makeParty(),
      cities: [city, makeCity({ id: 'next' })],
      camps: [],
      entities: [],
      tiles: [],
    } as unknown as World;
    // The camp that this contract aims at isn't in the world, so taking it throws before anything
    // changes.
    expect(() => takeContract(world, city, 'camp')).toThrow('目标营地已被清除');
    const { world: changed } = takeContract(world, city, 'goods');
    // The delivery names no target here, and `next` is the only other city that it can go to.
    expect(changed.party.activeQuest).toMatchObject({ id: 'goods', targetCityId: 'next' });
    // Only the contract taken leaves the city's list; the refused one is still on offer.
    expect(changed.cities[0]!.quests.map(({ id }) => id)).toEqual(['camp']);
  });

  // A hunt is paid where it was given, and only once completed. A delivery isn't paid at its
  // source. The escort is due although its target id is another one, so the id alone doesn't
  // decide.
  it.each<[Partial<Quest>, boolean]>([
    [{ type: 'HUNT', sourceCityId: 'city-1' }, true],
    [{ type: 'HUNT', sourceCityId: 'city-1', isCompleted: false }, false],
    [{ type: 'ESCORT', targetCityId: 'other', targetCityName: '安邑' }, true],
    [{ type: 'DELIVERY', sourceCityId: 'city-1', targetCityId: 'other' }, false],
  ])('pays here for %j: %s', (own, isDue) => {
    expect(canHandInHere(makeParty({ activeQuest: makeQuest({ isCompleted: true, ...own }) }), makeCity())).toBe(isDue);
  });

  it('names the reward items, except a blueprint that the band knows', () => {
    const [rewardItem] = blueprintItems;
    const rewardAccessory = [...equipmentTemplatesById.values()].find(({ type }) => type === 'ACCESSORY');
    const quest = makeQuest({ rewardItem, rewardAccessory });
    const start = '契约完成！获得 200 金币，声望 +5，并得到 ';
    expect(handInMessage(makeParty(), quest)).toBe(`${start}${rewardItem!.name}、${rewardAccessory!.name}`);
    // A blueprint that is already unlocked isn't named, while the accessory still is.
    expect(handInMessage(makeParty({ unlockedBlueprintIds: [rewardItem!.id] }), quest)).toBe(start + rewardAccessory!.name);
  });
});
