/*
 * Lets a member try on faces and hair, and stores the choice for a fee. resolveAppearance supplies
 * a complete look to start from, and stepping or drawing returns changed copies of it without
 * touching the party. Only changeAppearance takes gold, after getAppearanceEditBlocker has found
 * no reason against it, so the same function can tell beforehand what would be thrown. The table
 * groomingModes ties each mode to its field, its options and its refusal.
 */
import { hairPartPool, headNeckPartPool, type PawnPart } from '../data/pawnParts';
import { pickWithRng, type RandomSource } from '../data/random';
import { firstRefusal, refuse } from '../data/refusals';
import { from, integer } from '../data/table/schema';
import { readSettings } from '../data/table/settings';
import { rollAppearance } from '../people/generation';
import { replaceMember, requireMember } from '../people/members';
import type { Appearance, Mercenary } from '../people/types';
import type { Party } from '../world/types';

/* A new face or another haircut, for a fee. Trying looks on costs nothing. */

export const { fee: appearanceEditCost } = readSettings('grooming_costs', { fee: from('edit_cost', integer(0, { min: 0 })) });

export type GroomingMode = 'headNeck' | 'hair';

interface Fitting {
  readonly label: string;
  /**
   * The field of the look that holds the partId of the chosen option.
   */
  readonly field: 'headNeckId' | 'hairId';
  readonly options: readonly PawnPart[];
  readonly invalid: string;
}

export const groomingModes: Readonly<Record<GroomingMode, Fitting>> = {
  headNeck: { label: '脸部', field: 'headNeckId', options: headNeckPartPool, invalid: '无效的脸部部件' },
  hair: { label: '发型', field: 'hairId', options: hairPartPool, invalid: '无效的发型部件' },
};

/**
 * Face before hair, which is also the order of their refusals and random draws.
 */
const fittings = Object.values(groomingModes);

/**
 * Gives -1 for a part that isn't offered; the callers rely on that.
 */
const positionOf = (look: Appearance, { field, options }: Fitting): number =>
  options.findIndex(({ partId }) => partId === look[field]);

/** People from old saves lack parts of their look. These are drawn from id and name, so that they stay the same. */
export function resolveAppearance({ id, name, appearance }: Mercenary): Appearance {
  // Seeded by id and name, so another name would give other parts wherever none is stored.
  const born = rollAppearance(`${id}:${name}`);
  const stored: Partial<Appearance> = appearance ?? {};
  // The four parts are set again after the spreads, because a stored field that is present but
  // undefined would otherwise overwrite the drawn one.
  return {
    ...born,
    ...stored,
    bodyId: stored.bodyId || born.bodyId,
    bodyBaseId: stored.bodyBaseId ?? born.bodyBaseId,
    headNeckId: stored.headNeckId || born.headNeckId,
    hairId: stored.hairId || born.hairId,
  };
}

/** The next or the previous option, around in a ring. From a part that isn't offered, the first or the last one. */
export function stepAppearance(look: Appearance, mode: GroomingMode, step: 1 | -1): Appearance {
  const fitting = groomingModes[mode];
  const { field, options } = fitting;
  const position = positionOf(look, fitting);
  // The length is added because % keeps the sign in JavaScript: among 37 options a step back from
  // 0 gives (0 - 1 + 37) % 37 = 36, the last one.
  const next = position < 0 ? options.at(step > 0 ? 0 : -1) : options[(position + step + options.length) % options.length];
  // Without any options there is no next part, and the look comes back as it is.
  return next ? { ...look, [field]: next.partId } : look;
}

/**
 * Draws once for each fitting and may hit the part already worn. An empty pool leaves its field
 * alone.
 */
export const randomAppearance = (look: Appearance, rng: RandomSource = Math.random): Appearance =>
  fittings.reduce((now, { field, options }) => ({ ...now, [field]: pickWithRng(options, rng)?.partId ?? now[field] }), look);

/** "脸部 3/37". */
export function describeAppearanceOption(look: Appearance, mode: GroomingMode): string {
  const { label, options } = groomingModes[mode];
  // A part that isn't offered is shown as the first. With no options the minimum below makes it
  // 0/0.
  const position = Math.max(0, positionOf(look, groomingModes[mode])) + 1;
  return `${label} ${Math.min(position, options.length)}/${options.length}`;
}

export function getAppearanceEditBlocker(party: Party, member: Mercenary, look: Appearance): string | undefined {
  // Compares with the completed look, not the stored one, so parts filled in for an old save don't
  // count as a change.
  const current = resolveAppearance(member);
  // The first condition that holds gives the reason, so an invalid part is reported before an
  // unchanged look, and lack of gold last.
  return firstRefusal([
    ...fittings.map((fitting) => [positionOf(look, fitting) < 0, fitting.invalid] as const),
    [fittings.every(({ field }) => look[field] === current[field]), '外观未变化'],
    [party.gold < appearanceEditCost, '金币不足'],
  ]);
}

export interface GroomingResult {
  readonly nextParty: Party;
  readonly message: string;
}

/** Throws the refusal. Nothing but face and hair changes. */
export function changeAppearance(party: Party, memberId: string, look: Appearance): GroomingResult {
  const member = requireMember(party, memberId);
  // Must come before the fee is taken: past this point the gold suffices and both parts are on
  // offer.
  refuse(getAppearanceEditBlocker(party, member, look));
  const { headNeckId, hairId } = look;
  // Takes two fields from `look` and the rest from the member, and so also stores parts that were
  // missing until now.
  const groomed = { ...member, appearance: { ...resolveAppearance(member), headNeckId, hairId } };
  const nextParty = replaceMember({ ...party, gold: party.gold - appearanceEditCost }, groomed);
  return { nextParty, message: `${member.name} 已整理仪容（-${appearanceEditCost} 金）` };
}
