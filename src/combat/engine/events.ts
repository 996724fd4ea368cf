import type { Ability } from '../../data/abilities';
import type { DamageResult } from '../damage/calculateDamage';
import type { CombatUnit, Hex } from '../types';

/**
 * What a command has to tell. Nothing here decides anything: the battle is already as it will be when an event is played.
 *
 * The presentation gets the events of one command in one batch, in order, while the board still shows the battle from before it:
 * so a fallen unit can be kept in sight until the blow lands. `delayMs` delays only how an event is shown (the second of three
 * strikes at a passing unit, for example). A battle without a view drops them all; the printed log reads `log`.
 */
export type BattleEvent = { readonly delayMs?: number } & (
  | { readonly type: 'log'; readonly text: string; readonly kind: LogKind }

  // An attack
  /** Which ability the attacker's next shot belongs to: it chooses the motion and the sound of its release. */
  | { readonly type: 'attackStart'; readonly attacker: CombatUnit; readonly ability: Ability }
  /** The blow or missile itself. Hits, dodges, texts and impact sounds of the same batch wait for its contact with their hex. */
  | {
      readonly type: 'shot';
      readonly from: Hex;
      readonly to: Hex;
      readonly color: string;
      readonly attacker: CombatUnit;
      readonly target?: CombatUnit;
      readonly ability?: Ability;
      readonly result?: DamageResult;
    }
  /** A hit with its sounds: material, critical accent, breaking armour, death. */
  | { readonly type: 'impact'; readonly target: CombatUnit; readonly result: DamageResult }
  /** A shield took the blow: what follows on this hex recoils and sounds like a shield. Its own sound only when `isAudible`. */
  | { readonly type: 'shieldImpact'; readonly target: CombatUnit; readonly isAudible?: boolean }
  /** The sound of a miss, or of the shield where one took the blow. Without a volume, the usual one. */
  | { readonly type: 'miss'; readonly target: CombatUnit; readonly volume?: number }
  /** The struck unit recoils. */
  | { readonly type: 'hit'; readonly unitId: string }
  | { readonly type: 'dodge'; readonly unitId: string; readonly from: Hex; readonly to: Hex }
  | { readonly type: 'death'; readonly hex: Hex }
  | { readonly type: 'texts'; readonly texts: readonly FloatingTextRequest[] }
  /** A sound by its event id; with `contact`, when the shot at that hex lands, else at once. */
  | { readonly type: 'sound'; readonly id: string; readonly volume?: number; readonly contact?: Hex }
  | { readonly type: 'shake'; readonly strength: ShakeStrength }

  /** Throwing, tearing or cutting a net. The presentation is busy until it has ended, and automatic turns wait for it. */
  | {
      readonly type: 'net';
      readonly action: 'throw' | 'escape' | 'free';
      readonly actor: CombatUnit;
      readonly target: CombatUnit;
      readonly success: boolean;
    }
  // The course of the battle
  | { readonly type: 'turn'; readonly unitId: string }
  | { readonly type: 'round'; readonly round: number }
  | { readonly type: 'rout' }
  | { readonly type: 'end'; readonly victory: boolean; readonly isRetreat: boolean }

  /** For the shell: a tip to show once, a step of the tutorial. */
  | { readonly type: 'tip'; readonly id: string }
  | { readonly type: 'tutorial'; readonly id: string }
);

export type BattleEventOf<Type extends BattleEvent['type']> = Extract<BattleEvent, { readonly type: Type }>;

export type LogKind = 'attack' | 'move' | 'morale' | 'kill' | 'skill' | 'intercept' | 'info' | 'flee';
export type ShakeStrength = 'light' | 'heavy';

/** A word or number that rises over a hex: `x` is q, `y` is r. */
export interface FloatingTextRequest {
  readonly text: string;
  readonly x: number;
  readonly y: number;
  readonly color: string;
  readonly type: 'damage' | 'critical' | 'miss' | 'block' | 'morale' | 'heal' | 'intercept';
  readonly size: 'sm' | 'md' | 'lg';
  readonly resource?: 'shield';
}

type TextLook = Pick<FloatingTextRequest, 'color' | 'type' | 'size' | 'resource'>;

export const floatingText = (text: string, { q, r }: Hex, look: TextLook): FloatingTextRequest => ({
  text,
  x: q,
  y: r,
  ...look,
});
