/*
 * Checks the game master's tools mostly against the real data tables, so a wrong id or an enemy
 * without units in those tables fails here. The battle tests take a battle from one of the
 * builders, run it through `start` and look at the resulting units and hand-over. The others call
 * the key sequence, the number parsing, the rich band and the campaign summary directly.
 */
import { describe, expect, it, test } from 'vitest';
import { prepareCombatState } from '../combat/field/prepareCombatState';
import { startCombat } from '../combat/result/startCombat';
import { gmOpeningSlots } from '../combat/setup/openings';
import type { CombatUnit } from '../combat/types';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { gmBattlePresets, gmRosterPresetMembers, type GmBattlePreset } from '../data/presets';
import { makeMercenary, makeParty } from '../people/testPeople';
import { createCampaignState } from '../world/campaign/campaignState';
import { gmForceFinale, gmTriggerMajorEvent } from '../world/campaign/gmCampaign';
import { gmBossCamps, gmBossCompositions, gmEliteTargets, gmEnemyTypes } from './battleChoices';
import { bossBattle, customBattle, legendaryCampBattle, type GmBattle } from './battles';
import { campaignStatus, routeStandings } from './campaignOverview';
import { buildIsolatedPreviewCombat } from './corpsePreview';
import { matchGmKeySequence } from './keySequence';
import { getDeployableMembers } from '../people/roster';
import { makeHold, makeLord } from '../world/stronghold/testStronghold';
import { applyGmRichPreset } from './richBand';
import { applyGmRosterPreset } from './rosterPresets';
import { buildRosterTest, getRosterTestRefusal, pawnArtDemo, weaponMechanicsTest } from './rosterTests';
import { findGmCatalogueItem, gmShowcaseGearSlots } from './showcase';
import { parseNumberOr, parseWholeNumber } from './typedNumber';

/**
 * Shared by the battle tests; the preset test also compares against this very object to see
 * whether a roster replaced the band.
 */
const band = applyGmRichPreset(makeParty());

/** Starts a battle as the game does it from the menu, without a world. */
function start({ entity, options }: GmBattle, fighters = band) {
  // The world lists stay empty because the enemy is handed over directly. The realm keeps the
  // usual band even when other fighters are sent in.
  const realm = { party: band, tiles: [], cities: [], camps: [], entities: [] };
  // `PLAINS` is only a default: the battle's own options are spread after it and win.
  const { combatState, battleHandOver } = startCombat(realm, entity, { terrainTypeOverride: 'PLAINS', ...options }, fighters);
  // A constant in place of chance makes the preparation of the field repeatable.
  return { ...battleHandOver, state: prepareCombatState(combatState, () => 0.5) };
}

const sizeOf = (units: readonly CombatUnit[], team: string): number => units.filter((unit) => unit.team === team).length;

describe('the key sequence', () => {
  // Feeds the keys one by one, carrying the matched length along, and stops at the first completed
  // match.
  const typed = (keys: string): boolean => {
    let match = { matchedLength: 0, completed: false };
    return keys.split(' ').some((key) => (match = matchGmKeySequence('KTRW', match.matchedLength, key)).completed);
  };

  // In `k t k t r w` the second k breaks a match of length 2 but restarts it at 1, so t, r and w
  // complete it. An x resets it to 0, and so does Shift, whose name is longer than one character.
  test.each([
    ['k t r w', true],
    ['k k t r w', true],
    ['k t k t r w', true],
    ['k t x r w', false],
    ['k t Shift r w', false],
    ['k t r', false],
  ])('%s: %s', (keys, opens) => expect(typed(keys)).toBe(opens));
});

test('typed numbers', () => {
  // Blank text counts as 0, as `Number` reads it; the fallback 7 appears only for text that is no
  // number at all.
  expect(['', ' ', '0', '1e3', '0x10', '12abc'].map((text) => parseNumberOr(text, 7))).toEqual([0, 0, 0, 1000, 16, 7]);
  // 7.9 is held to the upper bound 3 and -1 to the lower bound 0. Empty text ends at the lower
  // bound 1, not at the fallback 5.
  expect([parseWholeNumber('7.9', 0, 0, 3), parseWholeNumber('-1', 0, 0, 3), parseWholeNumber('', 5, 1)]).toEqual([3, 0, 1]);
});

describe('battles that need no world', () => {
  const fought = gmBattlePresets.filter(({ isolatedPreview }) => !isolatedPreview);

  it.each(fought.map((preset): [string, GmBattlePreset] => [preset.id, preset]))(
    '%s opens with everyone in his place',
    (_, preset) => {
      const { enemyType, tier, options, playerRosterPresetId } = preset;
      // A preset without a roster of its own is fought by the shared band.
      const fighters = playerRosterPresetId ? applyGmRosterPreset(band, playerRosterPresetId)! : band;
      const { state, preserveParty } = start(customBattle(band, enemyType, tier, options), fighters);
      const slots = gmOpeningSlots.filter(({ openingMode }) => openingMode === options.openingMode);
      // Each enemy slot of the opening has to be filled, so a preset whose table yields fewer or
      // more units than its opening fails.
      expect(sizeOf(state.units, 'ENEMY')).toBe(slots.filter(({ team }) => team === 'ENEMY').length);
      expect(sizeOf(state.units, 'PLAYER')).toBe(fighters.mercenaries.length);
      // Two units on one hex would make the set of positions smaller than the list of units.
      expect(new Set(state.units.map(({ combatPos: { q, r } }) => `${q},${r}`)).size).toBe(state.units.length);
      // The party is preserved exactly when a preset roster fought in place of the band.
      expect(preserveParty).toBe(fighters !== band);
    },
  );

  it('can be fought against every enemy on offer', () => {
    const battles = [
      ...gmEnemyTypes.map(({ id }) => customBattle(band, id, 1)),
      ...gmEliteTargets.map(({ enemyType, tier, variantId }) =>
        customBattle(band, enemyType, tier, { forcedVariantId: variantId }),
      ),
      ...gmBossCamps.map(({ id }) => legendaryCampBattle(band, id, 2)!),
      ...gmBossCompositions.map(({ id }) => bossBattle(band, id, 2)!),
    ];
    // Collecting the failures before comparing makes the report show which battles had no enemy,
    // instead of stopping at the first.
    const empty = battles.filter((battle) => sizeOf(start(battle).state.units, 'ENEMY') === 0);
    expect(empty).toEqual([]);
  });

  it('leave the camp on the map as it is and still drop its treasure', () => {
    // The ids that would tie the result to a camp, a boss or a world entity come back empty, while
    // the loot ids are still handed over.
    const { bossCampId, bossId, bossLootIds, defeatedEntityId } = start(legendaryCampBattle(band, 'boss_forge', 2)!);
    expect({ bossCampId, bossId, defeatedEntityId }).toEqual({ bossCampId: '', bossId: '', defeatedEntityId: '' });
    expect(bossLootIds).toEqual(['w_unique_ganjiang', 'w_unique_moye']);
  });

  it('fall back to bandits for a type without a party in the table', () => {
    // The name is made after the type has been replaced, so it speaks of 匪徒 and not of the type
    // asked for.
    expect(customBattle(band, 'NOBODY', 1).entity).toMatchObject({ type: 'BANDIT', name: 'GM-自定义-匪徒-阶段1' });
  });

  it('show the six dead of the preview, and give turns only to the two alive', () => {
    // The preset is found by its flag and not by its id; both assertions fail loudly if none is
    // marked or the builder returns null.
    const preview = buildIsolatedPreviewCombat(gmBattlePresets.find(({ isolatedPreview }) => isolatedPreview)!)!;
    expect(preview.units.filter(({ isDead }) => isDead)).toHaveLength(6);
    expect(preview.turnOrder).toHaveLength(2);
  });

  it('have the same people in every run of a roster test', () => {
    // A refusal of null means that the test may be started.
    expect([pawnArtDemo, weaponMechanicsTest].map(getRosterTestRefusal)).toEqual([null, null]);
    const { units } = buildRosterTest(weaponMechanicsTest, 'PLAINS');
    // Building the same test twice must give equal units, ids included, so nothing in them may
    // depend on chance or the clock.
    expect(units).toEqual(buildRosterTest(weaponMechanicsTest, 'PLAINS').units);
    expect(units.find(({ id }) => id.endsWith('player_execute'))).toMatchObject({ maxHp: 130, hp: 45 });
  });
});

test('every piece that a preset names exists', () => {
  const named = [
    ...gmRosterPresetMembers.flatMap((row) => [row.mainHandId, row.offHandId, row.armorId, row.helmetId]),
    ...gmBattlePresets.map(({ options }) => options.forcedEnemyWeaponId),
  ];
  // Empty and absent ids mean an empty slot and are skipped; whatever remains is a name that the
  // catalogue does not know.
  expect(named.filter((id) => id && !equipmentTemplatesById.has(id))).toEqual([]);
  // Reads each column whose name ends in `Id` as an item id, so a column added with that ending is
  // checked without a change here.
  const shown = gmShowcaseGearSlots.flatMap((row) =>
    Object.entries(row).flatMap(([column, id]) => (column.endsWith('Id') ? [String(id)] : [])),
  );
  expect(shown.filter((id) => id !== '' && !findGmCatalogueItem(id))).toEqual([]);
});

describe('the band at its best', () => {
  it('has twelve people, keeps larger stores and adds no gem twice', () => {
    // Fifteen people are three more than the band keeps: the first twelve stay, in order, and take
    // the places 0 to 11.
    const members = Array.from({ length: 15 }, (_, i) => makeMercenary({ id: `m${i}` }));
    const rich = applyGmRichPreset(makeParty({ mercenaries: members, gold: 80000, food: 10 }));
    expect(rich.mercenaries.map(({ id, formationIndex }) => [id, formationIndex])).toEqual(
      members.slice(0, 12).map(({ id }, slot) => [id, slot]),
    );
    // Stores are only ever raised: 80000 gold stays as it was, while 10 food becomes 1500.
    expect(rich).toMatchObject({ gold: 80000, food: 1500 });
    expect(rich.mercenaries[0]!.equipment.mainHand!.templateId).toBe(gmShowcaseGearSlots[0]!.mainHandId);
    // Applying the preset a second time has to leave the gems unchanged.
    expect(applyGmRichPreset(rich).gemInventory).toEqual(rich.gemInventory);
  });

  it('calls back who was resting or guarding a stronghold, also those whom it has no place for', () => {
    const away = { unavailableUntilDay: 9, unavailableReason: '休战', stationedStrongholdId: 's' };
    // Thirteen are away, one more than there are places, so the last one shows what happens to
    // somebody who is left out.
    const mercenaries = Array.from({ length: 13 }, (_, i) => makeMercenary({ id: `m${i}`, ...away }));
    const { mercenaries: shown, campaignState } = applyGmRichPreset(makeLord([makeHold({ garrison: 13 })], { mercenaries }));
    // On day 1 all twelve can fight, although they were unavailable until day 9.
    expect(getDeployableMembers(shown, 1)).toHaveLength(12);
    // The garrison falls from 13 to 0, not to 1: the one without a place is counted out as well.
    expect(campaignState.stronghold!.garrison).toBe(0);
  });
});

describe('the war at a glance', () => {
  const shares = (QIN: number, FEUDATORY: number, SELF: number) =>
    routeStandings({ ...createCampaignState(), routeInfluence: { QIN, FEUDATORY, SELF } }).map(({ share }) => Math.round(share));

  it('divides all influence among the routes', () => {
    // A negative influence counts as 0, so 60 and 20 are shares of 80, giving 75 and 25. With no
    // influence at all the routes share equally, and rounding turns each third into 33.
    expect([shares(60, 20, -5), shares(0, 0, 0)]).toEqual([
      [75, 25, 0],
      [33, 33, 33],
    ]);
  });

  it('speaks of the finale before the events', () => {
    // Each state is built from the one before, so the finale is forced on a campaign in which an
    // event was already triggered.
    const quiet = createCampaignState();
    const event = gmTriggerMajorEvent(quiet, 'BORDER_COLLAPSE', 3).campaignState;
    const finale = gmForceFinale(event, 'QIN', 3).campaignState;
    expect([quiet, event, finale].map(campaignStatus)).toEqual([
      '常规行军，等待下一轮天下大事',
      expect.stringMatching(/^天下大事「.+」，剩余 \d+ 天$/),
      '秦廷终局第 1 章',
    ]);
  });
});
