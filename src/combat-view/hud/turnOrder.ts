import { activeUnit, findUnit, isUnitInPlay } from '../../combat/engine/units';
import { isActiveUnit } from '../../combat/rules/footprint';
import type { CombatState, CombatUnit } from '../../combat/types';
import { ownName } from './unitFacts';

/** One of the coming turns. */
export interface TurnBarEntry {
  readonly unit: CombatUnit;
  /** How many places behind the active unit; places of the fallen count. */
  readonly orderNum: number;
  /** For a row of many; namesakes on one side are numbered. */
  readonly shortName: string;
}

/** In place of the player's orders: what happens while he can't give any. */
export function whoActs(state: CombatState): string {
  if (state.outcome) return '胜负已分';
  if (state.routChoicePending) return '敌军已溃';
  const unit = activeUnit(state);
  if (unit?.team !== 'PLAYER') return '敌军行动';
  if (unit.isAiControlled) return '友军行动';
  return state.retreatAllActive ? '我军撤退' : '无法听令';
}

/** From the active unit around to those who have acted in this round. */
export function turnBarEntries(state: Pick<CombatState, 'units' | 'turnOrder' | 'currentUnitIndex'>): TurnBarEntry[] {
  const { turnOrder, currentUnitIndex, units } = state;
  const names = shortNames(units.filter(isActiveUnit));
  return turnOrder.flatMap((_, orderNum) => {
    const unit = findUnit(state, turnOrder[(currentUnitIndex + orderNum) % turnOrder.length]);
    return isUnitInPlay(unit) ? [{ unit, orderNum, shortName: names.get(unit.id) ?? unit.name }] : [];
  });
}

/** The name and the number at its end. */
function partsOfName(unit: CombatUnit): { readonly letters: readonly string[]; readonly number: string } {
  const [, letters = '', number = ''] = /(.*?)(\d*)$/.exec(ownName(unit)) ?? [];
  return { letters: [...letters], number };
}

/**
 * The first three characters. When another name on the same side begins alike, two characters, and a number if there are still namesakes.
 * Of a name with four characters these are the last two: its second word tells what the unit is.
 */
function shortNames(units: readonly CombatUnit[]): ReadonlyMap<string, string> {
  const people = units.map((unit) => ({ ...partsOfName(unit), id: unit.id, team: unit.team }));
  const named = people.map((person) => {
    const start = person.letters.slice(0, 3).join('');
    const isCrowded = people.some(
      (other) => other !== person && other.team === person.team && other.letters.join('').startsWith(start),
    );
    const word = person.letters.length === 4 ? person.letters.slice(2) : person.letters.slice(0, 2);
    return { ...person, text: isCrowded || person.number ? word.join('') : start };
  });
  return new Map(
    named.map((person) => {
      const namesakes = named.filter(({ team, text }) => team === person.team && text === person.text);
      const number = person.number || (namesakes.length > 1 ? namesakes.indexOf(person) + 1 : '');
      return [person.id, person.text + number];
    }),
  );
}
