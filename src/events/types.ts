import type { StatKey } from '../people/types';
import type { EventCondition } from './conditions';

/** Where a story may begin. */
export type EventTrigger = 'WORLD_TRAVEL' | 'CITY_ENTER' | 'POST_BATTLE' | 'CAMP';

export type EventCategory = 'WORLD' | 'CITY' | 'CAMP' | 'CONTRACT' | 'CRISIS' | 'GREAT_POWER';

/** A story as it was written. */
export interface EventTemplate {
  readonly id: string;
  readonly category: EventCategory;
  readonly trigger: EventTrigger;
  readonly title: string;
  readonly description: string;
  readonly weight: number;
  readonly cooldownDays: number;
  /** Told once in a game. */
  readonly oneShot: boolean;
  /** All must hold. */
  readonly conditions: readonly EventCondition[];
  readonly participants: readonly EventSlot[];
  /** As the player reads them. */
  readonly choices: readonly EventChoice[];
  /** Stories that become possible whatever is chosen. */
  readonly followups: readonly string[];
}

/** A part to be played by a member of the band. */
export interface EventSlot {
  readonly slotId: string;
  /** Without somebody for it the story isn't told. */
  readonly required: boolean;
  readonly strategy: string;
  readonly conditions: EventSlotConditions;
  /** Whoever plays one of these can't play this one, too. */
  readonly excludeSlots: readonly string[];
}

/** One of each list is enough; an absent list asks for nothing. */
export interface EventSlotConditions {
  readonly requiresTraits?: readonly string[];
  readonly forbidsTraits?: readonly string[];
  readonly requiresBackgrounds?: readonly string[];
  readonly requiresInjuries?: readonly string[];
}

export interface EventChoice {
  readonly id: string;
  readonly order: number;
  readonly text: string;
  readonly consequenceText: string;
  readonly successText?: string;
  readonly failText?: string;
  readonly check?: EventCheck;
  /** The story that becomes possible by this choice. */
  readonly nextEventId?: string;
  readonly effects: readonly EventEffect[];
  readonly onSuccessEffects: readonly EventEffect[];
  readonly onFailEffects: readonly EventEffect[];
}

/** A member's number against a difficulty. */
export interface EventCheck {
  readonly stat: StatKey;
  readonly difficulty: number;
  readonly participantSlot?: string;
  /** "highest": whoever is best at it. */
  readonly target?: string;
  readonly bonusTraitIds: readonly string[];
  /** For whoever has one of these traits. */
  readonly bonus?: number;
}

/** One thing that changes. What the plain fields hold depends on the type. */
export interface EventEffect {
  /** Whom it is about: a slot, "check_target", "party" or "world". */
  readonly scope: string;
  readonly type: string;
  readonly amount?: number;
  readonly statKey?: string;
  readonly textValue?: string;
  readonly textValue2?: string;
  readonly textValue3?: string;
  readonly textValue4?: string;
  readonly numValue2?: number;
  readonly numValue3?: number;
}

/** A member as he was when the story began. */
export interface EventParticipant {
  readonly slotId: string;
  readonly characterId: string;
  readonly name: string;
  readonly background: string;
  readonly backgroundName: string;
  readonly icon: string;
  readonly traits: readonly string[];
}

/** The story that is being told. */
export interface EventInstance extends Pick<EventTemplate, 'id' | 'title' | 'description' | 'category' | 'trigger' | 'choices'> {
  readonly participants: readonly EventParticipant[];
}

/** What the band remembers of its stories. */
export interface EventState {
  /** With its fraction; far in the past when there was none. */
  readonly lastEventDay: number;
  readonly cooldownUntilDay: number;
  readonly seenIds: readonly string[];
  /** By story: the day of its last end. */
  readonly lastSeenById: Readonly<Record<string, number>>;
  readonly chainFlags: readonly string[];
  readonly activeEvent: EventInstance | null;
}
