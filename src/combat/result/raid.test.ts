/*
 * Checks which travelling entities count as raid targets and what raiding them yields. The
 * entities are built from one plain trader of a nation with a few fields overridden, so a changed
 * outcome can be traced to those fields. No random source is faked, because both the profile and
 * the cargo follow from the entity itself.
 */
import { describe, expect, it } from 'vitest';
import { getWorldRaidProfile } from '../../data/raidProfiles';
import type { WorldEntity } from '../../world/types';
import { foe, gear } from '../testBattle';
import { findRaidRewardRow, markGuaranteedRaidLoot, rollRaidCargo } from './raid';

const onTheRoad = (own: Partial<WorldEntity> = {}): WorldEntity => ({
  id: 'caravan-1',
  name: '商队',
  type: 'TRADER',
  nationId: 'ZHAO',
  x: 0,
  y: 0,
  ...own,
});

const patrol = onTheRoad({ id: 'patrol-1', type: 'ARMY' });

describe('who can be raided', () => {
  it('is a nation’s caravan or patrol on its daily business', () => {
    expect(getWorldRaidProfile(patrol)?.id).toBe('PATROL');
    expect(getWorldRaidProfile(onTheRoad({ worldRaidProfileId: 'VALUABLES' }))?.id).toBe('VALUABLES');
    // Each override is applied alone to a trader that would otherwise qualify, so every one of
    // them must be enough to rule out a raid.
    const others = [
      { nationId: undefined },
      { isQuestTarget: true },
      { campId: 'c' },
      { combatEncounterKind: 'SIEGE' },
      { type: 'BANDIT' },
    ];
    expect(others.map((own) => getWorldRaidProfile(onTheRoad(own)))).toEqual([null, null, null, null, null]);
  });

  it('carries grain more often than medicine, and silk most rarely', () => {
    // Only the id differs between these caravans, so the spread of cargoes has to come from it.
    // Dividing the counts by 1000 turns 9000 caravans into expected shares of 4, 3 and 2.
    const cargoes = Array.from({ length: 9000 }, (_, i) => getWorldRaidProfile(onTheRoad({ id: `t-${i}` }))!.id);
    const shares = ['GRAIN', 'MEDICINE', 'VALUABLES'].map((id) => cargoes.filter((cargo) => cargo === id).length / 1000);
    // With zero digits `toBeCloseTo` accepts a difference below 0.5, so between 3500 and 4500
    // grain caravans pass.
    shares.forEach((share, i) => expect(share).toBeCloseTo([4, 3, 2][i]!, 0));
  });
});

describe('the spoils of a raid', () => {
  it('follow from the caravan, not from chance', () => {
    const caravan = onTheRoad({ worldRaidProfileId: 'VALUABLES' });
    const cargo = rollRaidCargo(caravan, true, false, 150)!;
    // The day is not part of the seed. It counts only through the tier whose row it selects.
    expect(rollRaidCargo(caravan, true, false, 199)).toEqual(cargo);
    expect(cargo.goldMode).toBe('REPLACE');
    expect(cargo.goldReward).toBeGreaterThanOrEqual(110);
    expect(cargo.goldReward).toBeLessThanOrEqual(170);
    expect(cargo.lootItems.length).toBeGreaterThanOrEqual(2);
    expect(
      cargo.lootItems.every(({ type, templateId }) => type === 'TRADE_GOOD' && /^tg_(shu_brocade|spice)$/.test(templateId!)),
    ).toBe(true);
  });

  it('are for the victor alone, and only where there was something to take', () => {
    // In order: a defeat, a retreat even with victory set, a trader without a nation, and no
    // entity at all.
    expect([
      rollRaidCargo(patrol, false, false, 1),
      rollRaidCargo(patrol, true, true, 1),
      rollRaidCargo(onTheRoad({ nationId: undefined }), true, false, 1),
      findRaidRewardRow(null, 1),
    ]).toEqual([null, null, null, null]);
  });

  it('include a patrol’s best piece', () => {
    const soldiers = [foe({ isDead: true, equipment: { armor: gear('a_leather') } })];
    const isPromised = (entity: WorldEntity) =>
      markGuaranteedRaidLoot(entity, 150, soldiers)[0]!.equipment.armor!.guaranteedEquipmentLoot;
    expect([isPromised(patrol), isPromised(onTheRoad())]).toEqual([true, undefined]);
  });
});
