/*
 * Turns the outcome of a blow into events for the screen and the sound: floating texts, the flight
 * of the shot, the dodge, the shake. Nothing here rolls dice or changes a unit; callers settle the
 * result first and pass it in with the battle. A hit goes through tellHit, which builds its texts
 * with hitTexts unless the caller brings others. A miss goes through tellMiss, after which the
 * caller adds the shot.
 */
import type { Ability } from '../../data/abilities';
import { uiConfig } from '../../data/uiConfig';
import type { DamageResult } from '../damage/calculateDamage';
import type { Battle } from '../engine/battle';
import { type FloatingTextRequest, floatingText } from '../engine/events';
import type { CombatUnit, Hex } from '../types';

/* How blows look and sound, whoever strikes. */

export const shotColors = {
  missed: '#475569',
  parried: '#38bdf8',
  covered: '#64748b',
  deflected: '#f97316',
  pushed: '#f59e0b',
} as const;

export interface Shot {
  readonly attacker: CombatUnit;
  readonly target: CombatUnit;
  readonly ability?: Ability;
}

export function tellShot(battle: Battle, { attacker, target, ability }: Shot, color: string, result?: DamageResult): void {
  battle.tell({
    type: 'shot',
    from: attacker.combatPos,
    to: target.combatPos,
    color,
    attacker,
    target,
    ability,
    result,
  });
}

interface HitLook {
  readonly mark: string;
  readonly type: 'damage' | 'intercept';
  readonly color: string;
}

const plainHit: HitLook = { mark: '', type: 'damage', color: '#ef4444' };

/** What the armour lost, then what the body lost; of a blow that the armour stopped only the first. */
export function hitTexts(at: Hex, result: DamageResult, { mark, type, color }: HitLook = plainHit): FloatingTextRequest[] {
  const texts: FloatingTextRequest[] = [];
  if (result.armorDamageDealt > 0) {
    const [sign, armorColor] = result.armorDestroyed ? ['🛡💥', '#f59e0b'] : ['🛡', '#38bdf8'];
    texts.push(floatingText(`${mark}${sign}-${result.armorDamageDealt}`, at, { color: armorColor!, type, size: 'sm' }));
  }
  // Armour that loses 12 and stops the blow gives "🛡-12" alone. If neither armour nor body lost
  // anything, the list is still empty and "-0" is shown, so no blow passes without a text.
  if (result.hpDamageDealt === 0 && texts.length > 0) return texts;
  // A critical hit keeps the caller's mark but has its own colour, type and size, so it looks the
  // same whoever strikes.
  texts.push(
    result.isCritical
      ? floatingText(`${mark}💥-${result.hpDamageDealt}`, at, { color: '#ff6b35', type: 'critical', size: 'lg' })
      : floatingText(`${mark}-${result.hpDamageDealt}`, at, { color, type, size: 'md' }),
  );
  return texts;
}

export function tellHit(
  battle: Battle,
  shot: Shot,
  result: DamageResult,
  color: string,
  texts: readonly FloatingTextRequest[] = hitTexts(shot.target.combatPos, result),
): void {
  // The order impact, texts, hit, shot, shake is what listeners get and is checked by the tests.
  battle.tell({ type: 'impact', target: shot.target, result }, { type: 'texts', texts }, { type: 'hit', unitId: shot.target.id });
  tellShot(battle, shot, color, result);
  battle.tell({ type: 'shake', strength: result.isCritical || result.willKill ? 'heavy' : 'light' });
}

/** The sound, sidestep and floating text of a miss. The caller tells the shot itself, because a shield may change its colour. */
export function tellMiss(battle: Battle, shot: Shot): void {
  battle.tell({ type: 'miss', target: shot.target });
  tellSidestep(battle, shot);
}

/**
 * Tells no miss event, so a caller with a sound of its own can use it without a second one being
 * heard.
 */
export function tellSidestep(battle: Battle, { attacker, target }: Shot): void {
  const [from, to] = [attacker.combatPos, target.combatPos];
  battle.tell(
    { type: 'dodge', unitId: target.id, from, to },
    {
      type: 'texts',
      texts: [floatingText(uiConfig.combatMissFloatingText, to, { color: '#94a3b8', type: 'miss', size: 'md' })],
    },
  );
}

export function tellBlocked(battle: Battle, word: 'BLOCKED' | 'COVER' | 'NO SHIELD', hex: Hex): void {
  battle.tell({ type: 'texts', texts: [floatingText(word, hex, { color: '#94a3b8', type: 'block', size: 'sm' })] });
}
