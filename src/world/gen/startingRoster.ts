/*
 * Turns an origin's list of members into people who are ready to play. Each one is generated with
 * the origin's name and background, then equipped, then raised to the starting level. The member
 * at index 0 is the leader throughout: only that one takes the typed name and can be marked as
 * protagonist. Renaming later works on the finished roster and rolls nothing again.
 */
import { instanceFromTemplate } from '../../crafting/itemInstances';
import { armorTemplates, helmetTemplates, shieldTemplates, weaponTemplates } from '../../data/items/catalogue';
import type { ItemInstance, ItemTemplate } from '../../data/items/types';
import { pickWithRng, type RandomSource } from '../../data/random';
import { generateMercenary, type PersonWishes } from '../../people/generation';
import { raiseLevel } from '../../people/levels';
import type { Mercenary } from '../../people/types';
import type { Origin, OriginMemberSpec } from './origins';

/* The first members of a new band, and the name of its leader. */

export const longestLeaderName = 8;

/**
 * A name of nothing but spaces counts as not typed, so the origin's own first name is used.
 */
export const leaderNameOrDefault = ({ mercenaries }: Origin, typedName: string): string =>
  typedName.trim() || mercenaries[0]?.name || '无名';

/** Rolls new people at every call. */
export const buildStartingRosterPreview = (origin: Origin, typedName: string, wishes: PersonWishes = {}): Mercenary[] =>
  origin.mercenaries.map((spec, index) => {
    const isLeader = index === 0;
    // The wishes are spread first, so that they can't override the name, background or place in
    // the formation that the origin sets.
    const member = generateMercenary(String(index + 1), {
      ...wishes,
      name: isLeader ? leaderNameOrDefault(origin, typedName) : spec.name,
      backgroundId: spec.bg,
      formationIndex: spec.formationIndex,
    });
    // Only the missing levels are added: a member generated at level 1 gets two for a start at 3,
    // and one already above the start level gets none.
    const seasoned = raiseLevel(equip(member, spec, wishes.rng), Math.max(0, startLevelOf(origin) - member.level));
    return isLeader && origin.protagonistDeath ? { ...seasoned, isProtagonist: true } : seasoned;
  });

/**
 * Rounded down, then at least 1: 2.7 gives 2, and 0 gives 1.
 */
export const startLevelOf = ({ startLevel = 1 }: Origin): number => Math.max(1, Math.floor(startLevel));

/** Gear that the origin names replaces all of a member's weapons and armour: slots that it doesn't name become empty. */
function equip(member: Mercenary, { equipment: pools }: OriginMemberSpec, rng: RandomSource = Math.random): Mercenary {
  if (!pools) return member;
  const equipment = {
    ...member.equipment,
    mainHand: pickStartingItem(pools.mainHand, weaponTemplates, rng),
    offHand: pickStartingItem(pools.offHand, shieldTemplates, rng),
    armor: pickStartingItem(pools.armor, armorTemplates, rng),
    helmet: pickStartingItem(pools.helmet, helmetTemplates, rng),
  };
  return { ...member, equipment };
}

export function pickStartingItem(
  pool: readonly string[] = [],
  templates: readonly ItemTemplate[],
  rng: RandomSource,
): ItemInstance | null {
  // An empty pool draws no random number, so it doesn't shift the later rolls of a seeded source.
  const id = pool.length > 0 ? pickWithRng(pool, rng) : undefined;
  const template = templates.find((candidate) => candidate.id === id);
  // Null both for an empty pool and for an id that the templates don't have.
  return template ? instanceFromTemplate(template, template.id) : null;
}

/**
 * Returns the same array when the roster is empty or the name is unchanged, so callers can compare
 * by identity.
 */
export const renameLeader = (roster: readonly Mercenary[], name: string): readonly Mercenary[] =>
  roster[0] && roster[0].name !== name ? [{ ...roster[0], name }, ...roster.slice(1)] : roster;
