import { naturalSlotOf } from '../camp/equip';
import { getHireQuote } from '../city/hiring';
import { getPurchaseQuote } from '../city/trade';
import { isOwnUnit } from '../combat/engine/turnOrder';
import { isRangedEngagementBlocked } from '../combat/rules/zoneOfControl';
import type { CombatUnit } from '../combat/types';
import { isRangedWeapon } from '../data/items/labels';
import { isEquipmentItem } from '../data/items/locks';
import { findMember } from '../people/members';
import type { Quest } from '../world/types';
import type { Game } from './gameStore';
import { secondRow, tutorialArcherId, tutorialCityId } from './tutorialConfig';
import type { TutorialEvent } from './tutorialEvents';
import { tutorialSteps, type TutorialStep } from './tutorialSteps';

/* The step that the player is at. It follows from the game: some steps can't be done any more, or not yet. */

type Conditions = Partial<Record<TutorialEvent, (game: Game) => boolean>>;

/** Any hunt from the tutorial's city is used for its battle. */
export const isTutorialHunt = (quest: Quest | null): quest is Quest =>
  quest?.type === 'HUNT' && quest.sourceCityId === tutorialCityId;

const weaponsOf = ({ equipment, bag }: CombatUnit) => [equipment.mainHand, ...bag.filter((item) => item?.type === 'WEAPON')];
const canShoot = (unit: CombatUnit): boolean => weaponsOf(unit).some(isRangedWeapon);
/** Bare hands count, too. */
const canStrike = (unit: CombatUnit): boolean => !weaponsOf(unit).every(isRangedWeapon);

const ownUnits = ({ tutorial }: Game): readonly CombatUnit[] => tutorial?.battle?.units.filter(isOwnUnit) ?? [];
const isInBattle = (game: Game): boolean => ownUnits(game).length > 0;

/** Steps that are skipped: they are done already, or nobody is left who could do them. */
const isPointless: Conditions = {
  MARKET_BUY_EQUIPMENT: ({ party, cities }) =>
    cities.every((city) => city.market.every((item) => !isEquipmentItem(item) || !getPurchaseQuote(party, city, item).canTrade)),
  RECRUIT_SUCCESS: ({ party, cities }) =>
    cities.every(({ recruits }) => recruits.every((recruit) => !getHireQuote(party, recruit).canHire)),
  QUEST_ACCEPT: ({ party }) => isTutorialHunt(party.activeQuest),
  EQUIP_ITEM: ({ party }) => !party.inventory.some(naturalSlotOf),
  FORMATION_CHANGE: ({ party }) => (findMember(party, tutorialArcherId)?.formationIndex ?? secondRow) >= secondRow,
  COMBAT_RANGED_ATTACK: (game) => isInBattle(game) && !ownUnits(game).some(canShoot),
  COMBAT_MELEE_ATTACK: (game) => isInBattle(game) && !ownUnits(game).some(canStrike),
};

/** Steps that need something else first. Their `firstHint` says what. */
const isBlocked: Conditions = {
  COMBAT_START: ({ party }) => !isTutorialHunt(party.activeQuest),
  COMBAT_RANGED_ATTACK: (game) =>
    isInBattle(game) &&
    ownUnits(game)
      .filter(canShoot)
      .every((unit) => isRangedEngagementBlocked(unit, { id: 'SHOOT', type: 'ATTACK' }, game.tutorial!.battle!)),
  QUEST_TURN_IN: ({ party }) => !party.activeQuest?.isCompleted,
};

const holds = (conditions: Conditions, { completeOn }: TutorialStep, game: Game): boolean =>
  conditions[completeOn]?.(game) ?? false;

/** The index of the current step. The number of steps when none is left. */
export function currentPlace(game: Game): number {
  const { place = 0 } = game.tutorial ?? {};
  const ahead = tutorialSteps.slice(place).findIndex((step) => !holds(isPointless, step, game));
  return ahead < 0 ? tutorialSteps.length : place + ahead;
}

export const currentTutorialStep = (game: Game): TutorialStep | undefined =>
  game.tutorial ? tutorialSteps[currentPlace(game)] : undefined;

export function isTutorialStepBlocked(game: Game): boolean {
  const step = currentTutorialStep(game);
  return step !== undefined && holds(isBlocked, step, game);
}
