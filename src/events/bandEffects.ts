/*
 * Turns a story effect into a change of the band: its supplies, morale, people, traits or
 * inventory. A handler takes the present world and the parsed effect and returns a new world with
 * the line to tell the player, or null when nothing happened. `applyEventEffects` finds the
 * handler by the effect's type and hands its world on to the next effect, so a handler must read
 * the party from the world it is given. Effects on one person go through `findTarget`, which looks
 * for that person among the present members.
 */
import { statLabels } from '../camp/statSources';
import { settleItem } from '../crafting/itemInstances';
import { backgroundIdsWithinTier, isBackgroundWithinTier } from '../data/backgrounds';
import { createId } from '../data/ids';
import { consumableTemplates, equipmentTemplatesById } from '../data/items/catalogue';
import { signedNumber } from '../data/numbers';
import { firstRefusal } from '../data/refusals';
import { isInjuryTrait, traitsById } from '../data/traits';
import { enlist } from '../people/enlist';
import { generateMercenary } from '../people/generation';
import { receiveItem } from '../people/inventory';
import { findMember, replaceMember } from '../people/members';
import { shiftStat } from '../people/mercenary';
import { isRosterFull } from '../people/roster';
import { addTrait, removeTrait } from '../people/traitChanges';
import type { Mercenary, ValuationKey } from '../people/types';
import type { ResourceId } from '../ui/resources';
import { changeParty } from '../world/sim/world';
import { removeMember } from '../world/stronghold/garrison';
import type { Party } from '../world/types';
import type { EffectKind, EffectOutcome, EventScene } from './effects';
import { fillEventText } from './texts';
import type { EventEffect } from './types';

/* What a story does to the band and its people, by type of effect. */

/** A loss stops at 0, and the player is told only what was really lost. */
const change =
  (resourceId: ResourceId): EffectKind =>
  (world, { amount: wanted = 0 }) => {
    const { party } = world;
    // The greatest loss is the whole part of the stock. With 100.7 in stock and -150 wanted, the
    // larger of -150 and -100 is -100, and 0.7 remains.
    const amount = Math.max(wanted, -Math.floor(party[resourceId]));
    // A loss from a stock between 0 and 1 comes out as 0 and gets no line in the summary; so does
    // a missing amount.
    if (amount === 0) return null;
    return { world: changeParty(world, { ...party, [resourceId]: party[resourceId] + amount }), line: { resourceId, amount } };
  };

/**
 * Unlike a resource, the modifier has no floor: -12 applied to 0 gives -12.
 */
const changeMorale: EffectKind = (world, { amount }) => {
  if (!amount) return null;
  const { party } = world;
  const moraleModifier = party.moraleModifier + amount;
  return { world: changeParty(world, { ...party, moraleModifier }), line: `士气修正 ${signedNumber(amount)}` };
};

// People

function findTarget({ mercenaries }: Party, { scope }: EventEffect, { event, checkMemberId }: EventScene) {
  // The participant gives only an id. The person is looked up in the present party, so changes by
  // earlier effects are kept.
  const player = event.participants.find(({ slotId }) => slotId === scope);
  return findMember({ mercenaries }, scope === 'check_target' ? checkMemberId : player?.characterId);
}

/**
 * The news is the rest of a sentence: `onMember` puts the member's name before it.
 */
type Changed = readonly [member: Mercenary, news: string];

/** Has no effect when the member has left the band. */
const onMember =
  (alter: (member: Mercenary, effect: EventEffect) => Changed | null): EffectKind =>
  (world, effect, scene) => {
    const { party } = world;
    const member = findTarget(party, effect, scene);
    // A missing member and a null from `alter` both end in the empty list, so `altered` is
    // undefined and the effect gives null.
    const [altered, news] = (member && alter(member, effect)) ?? [];
    return altered ? { world: changeParty(world, replaceMember(party, altered)), line: `${altered.name} ${news}` } : null;
  };

/**
 * An id that isn't in the catalogue is shown as it stands.
 */
const traitName = (traitId: string): string => traitsById.get(traitId)?.name ?? traitId;

/**
 * A trait already held is neither added twice nor announced again.
 */
const gainTrait = (news: string): EffectKind =>
  onMember((member, { textValue: traitId }) =>
    !traitId || member.traits.includes(traitId) ? null : [addTrait(member, traitId), `${news}：${traitName(traitId)}`],
  );

/**
 * `usual` picks the trait when the effect names none: `removeInjuryTrait` takes the first injury
 * in the member's list. A trait that is named but not held isn't replaced by the usual one;
 * nothing happens.
 */
const loseTrait = (news: string, usual: (member: Mercenary) => string | undefined = () => undefined): EffectKind =>
  onMember((member, { textValue: traitId = usual(member) }) =>
    traitId && member.traits.includes(traitId) ? [removeTrait(member, traitId), `${news}：${traitName(traitId)}`] : null,
  );

/**
 * Stories shift the limits of health and fatigue, not the current values, so these two labels are
 * taken out and return below as labels of the limits.
 */
const { hp, fatigue, ...ownStats } = statLabels;
const eventStatLabels: Readonly<Record<ValuationKey, string>> = {
  ...ownStats,
  maxHp: `${hp}上限`,
  maxFatigue: `${fatigue}上限`,
};

const changeStat = onMember((member, { statKey = '', amount }) => {
  // The key comes unchecked from a table cell. One without a label, such as `luck`, stops here and
  // never reaches `shiftStat`.
  const label = eventStatLabels[statKey as ValuationKey];
  return label && amount ? [shiftStat(member, statKey as ValuationKey, amount), `${label} ${signedNumber(amount)}`] : null;
});

/**
 * Can't be built on `onMember`, which puts the altered member back into the party.
 */
const dismiss: EffectKind = (world, effect, scene) => {
  const { party } = world;
  const member = findTarget(party, effect, scene);
  if (!member) return null;
  return { world: changeParty(world, removeMember(party, member)), line: `${member.name} 离开了战团` };
};

/** The new member starts in the reserve. */
const recruit: EffectKind = (world, { textValue: backgroundId, textValue2: name = '' }, { event, rng }) => {
  const { party } = world;
  const { mercenaries, maxRosterSize, maxRecruitTier } = party;
  // A refusal gives a line with the unchanged world, not null, so the player learns why nobody
  // came. Without a background id there is no tier to test; generation gets the allowed
  // backgrounds instead.
  const refusal = firstRefusal([
    [isRosterFull(mercenaries, maxRosterSize), '随行人数已满，未能加入新人'],
    [!!backgroundId && !isBackgroundWithinTier(backgroundId, maxRecruitTier), '对方出身过高，不愿加入这支战团'],
  ]);
  if (refusal) return { world, line: refusal };
  const person = generateMercenary(createId('evt-merc', { rng }), {
    name: fillEventText(name, event.participants),
    backgroundId,
    allowedBackgroundIds: backgroundIdsWithinTier(maxRecruitTier),
    rng,
  });
  const joined = enlist(party, person);
  // Done after `enlist`, so that it overrides whatever place in the formation the newcomer was
  // given.
  const resting = replaceMember(joined.party, { ...joined.member, formationIndex: null });
  return { world: changeParty(world, resting), line: `新成员加入：${person.name}` };
};

// Things

const supplies: readonly string[] = ['food', 'medicine', 'repairSupplies'] satisfies ResourceId[];

const findItem = (itemId: string | undefined) =>
  equipmentTemplatesById.get(itemId ?? '') ?? consumableTemplates.find(({ id }) => id === itemId);

const gainItem: EffectKind = (world, { textValue: itemId }, { rng }) => {
  const item = findItem(itemId);
  if (!item) return null;
  // `target` tells where the thing went. `c_food2` ends up in the food supply, so its line carries
  // the resource and the amount 30; a spear is told by its name alone.
  const { party, target, amount } = receiveItem(world.party, settleItem(item, rng));
  const tell = (line: EffectOutcome['line']): EffectOutcome => ({ world: changeParty(world, party), line });
  if (!supplies.includes(target)) return tell(`获得物品：${item.name}`);
  return tell({ resourceId: target as ResourceId, amount, prefix: `获得补给：${item.name}` });
};

const loseItem: EffectKind = (world, { textValue: itemId }) => {
  const { party } = world;
  const item = party.inventory.find(({ id }) => id === itemId);
  if (!item) return null;
  // The item's id must leave the repair queue too, or the queue would go on naming something the
  // band no longer has.
  const without: Party = {
    ...party,
    inventory: party.inventory.filter((other) => other !== item),
    inventoryRepairQueueItemIds: party.inventoryRepairQueueItemIds?.filter((id) => id !== itemId),
  };
  return { world: changeParty(world, without), line: `失去物品：${item.name}` };
};

/**
 * The keys are the words after `type=` in the event tables. An effect whose type has no entry is
 * passed over silently, so a key and the tables must be renamed together.
 */
export const bandEffects: Readonly<Record<string, EffectKind>> = {
  gold: change('gold'),
  food: change('food'),
  medicine: change('medicine'),
  repairSupplies: change('repairSupplies'),
  reputation: change('reputation'),
  moraleModifier: changeMorale,
  addTrait: gainTrait('获得特质'),
  removeTrait: loseTrait('失去特质'),
  addInjuryTrait: gainTrait('伤残'),
  removeInjuryTrait: loseTrait('恢复旧伤', ({ traits }) => traits.find(isInjuryTrait)),
  statDelta: changeStat,
  dismissMerc: dismiss,
  recruitMerc: recruit,
  addItemId: gainItem,
  removeItemId: loseItem,
};
