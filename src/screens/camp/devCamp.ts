/*
 * Builds a ready-made game from the address parameters and starts it directly on the camp or on
 * the map with the choice of an ambition. A world is founded first, then its party gets a
 * generated band and, unless asked otherwise, a filled wagon. Each member's place in the band
 * decides his condition and his slot, so a band of a few members already shows the different
 * cases. One random source runs through these steps in order, and an extra draw in an early step
 * shifts the results of the later ones.
 */
import type { CombatUnit } from '../../combat/types';
import { createGenerationContext } from '../../data/ids';
import { stringSeededRandom, type RandomSource } from '../../data/random';
import { beginGame, update } from '../../game/gameStore';
import { applyGmRichPreset } from '../../gm/richBand';
import { buildCaptiveItem } from '../../people/captives';
import { generateMercenary } from '../../people/generation';
import { rollLevelUpGains } from '../../people/levels';
import type { Mercenary } from '../../people/types';
import { raiseBand } from '../../tools/band';
import { foundWorld } from '../../tools/livingWorld';
import { clockAtDay } from '../../world/sim/world';
import type { Party } from '../../world/types';

/**
 * For work on the camp: `/?camp=1&seed=1` opens one without the menu, with worn gear, wounds, level-ups to spend, gems and captives.
 * Further parameters: `band=27` (the number of members), `stash=empty`, `names=long`, `ambition=1` (the choice of an ambition).
 * Development builds only.
 */
export function startDevCamp(): void {
  const asked = new URLSearchParams(location.search);
  // in the address of a battle, `camp` names the camp that is attacked
  if (asked.has('battle') || (!asked.has('camp') && !asked.has('ambition'))) return;
  const seed = asked.get('seed') ?? '1';
  const rng = stringSeededRandom(`camp ${seed}`);
  const world = foundWorld({ seed }, rng);
  // The party's day is set here, and `clockAtDay` below derives the world's clock from it, so the
  // two agree.
  const band = { ...world.party, mercenaries: gatherBand(Number(asked.get('band') ?? 6), rng), day: 12.3 };
  // An empty stash skips the whole wagon, so gems and captives are missing as well.
  const party = asked.get('stash') === 'empty' ? band : fillWagon(band, rng);
  const isLong = asked.get('names') === 'long';
  const mercenaries = party.mercenaries.map((member) => (isLong ? { ...member, name: '公孙无忌司马相如' } : member));
  const ambitionChoiceOpen = asked.has('ambition');
  update(() => ({ privacyConsented: true }));
  beginGame({
    ...world,
    ...clockAtDay(party.day),
    party: { ...party, mercenaries },
    timeScale: 0,
    view: ambitionChoiceOpen ? 'WORLD_MAP' : 'CAMP',
    ambitionChoiceOpen,
  });
}

const deployed = 9;

/**
 * At most 12 members come from `raiseBand`, and generated newcomers fill the rest: with 12
 * veterans, a band of 27 gets 15 of them. Places 0 to 8 stand in the slot of the same number,
 * except 4, which leaves a gap in the line and a member in the reserve. A band of 6 therefore has
 * five in the line.
 */
function gatherBand(size: number, rng: RandomSource): Mercenary[] {
  const veterans = raiseBand(40, rng, Math.min(size, 12)).members;
  const others = Array.from({ length: size - veterans.length }, (_, n) => generateMercenary(`newcomer-${n}`, { rng }));
  return [...veterans, ...others].map((member, place) => ({
    ...giveNeeds(member, place, rng),
    formationIndex: place < deployed && place !== 4 ? place : null,
  }));
}

/** By turns the members have wounds and worn gear, level-ups to spend, or a post in a stronghold. */
function giveNeeds(member: Mercenary, place: number, rng: RandomSource): Mercenary {
  // Places 1, 4, 7 and so on. The number of rolled gains matches `pendingLevelUps`, so change both
  // together.
  if (place % 3 === 1) {
    const pendingLevelUpRolls = [rollLevelUpGains(member.stars, rng), rollLevelUpGains(member.stars, rng)];
    return { ...member, pendingLevelUps: 2, pendingLevelUpRolls, perkPoints: 3, rosterMarkId: 'melee' };
  }
  // Of the places 2, 5, 8 and so on, only 5 gets a post. The others just get a mark.
  if (place % 3 === 2) return { ...member, stationedStrongholdId: place === 5 ? 'dev' : undefined, rosterMarkId: 'tank' };
  const { armor } = member.equipment;
  const wound = { instanceId: `dev-${place}`, templateId: 'temp_deep_cut', initialRecoveryDays: 9, remainingRecoveryDays: 4.3 };
  // Places 0, 3, 6 and so on. Rounding up turns 60% of 62 hit points into 38, and keeps a small
  // positive value from falling to 0. Without armor the slot stays as it was.
  return {
    ...member,
    hp: Math.ceil(member.maxHp * 0.6),
    perkPoints: 2,
    temporaryInjuries: [{ ...wound, inflictedDay: 10 }],
    equipment: { ...member.equipment, armor: armor && { ...armor, durability: Math.ceil(armor.maxDurability * 0.4) } },
  };
}

/**
 * Takes only the items, gems and gem materials from the preset; whatever else it changes in the
 * party is dropped.
 */
function fillWagon(band: Party, rng: RandomSource): Party {
  const { inventory, gemInventory, gemMaterialCounts } = applyGmRichPreset(band);
  const context = createGenerationContext({ rng, now: () => 0 });
  const captives = [0, 1].map((n) =>
    buildCaptiveItem({ ...generateMercenary(`foe-${n}`, { rng }), unitType: 'BANDIT' } as CombatUnit, context),
  );
  // Items at places 0, 4, 8 and so on are worn down to 30%, rounded up, so a maximum of 55 leaves
  // 17. Those with a maximum of 1 or less stay untouched.
  const worn = inventory.map((item, place) =>
    place % 4 === 0 && item.maxDurability > 1 ? { ...item, durability: Math.ceil(item.maxDurability * 0.3) } : item,
  );
  return { ...band, inventory: [...worn, ...captives], gemInventory, gemMaterialCounts };
}
