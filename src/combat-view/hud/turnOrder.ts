import { activeUnit, findUnit, isUnitInPlay } from '../../combat/engine/units';
import { isActiveUnit } from '../../combat/rules/footprint';
import type { CombatState, CombatUnit } from '../../combat/types';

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

/** Three letters, or for namesakes two and a number; where others on his side begin alike, those of his own name or the last ones. */
function shortNames(units: readonly CombatUnit[]): ReadonlyMap<string, string> {
  const shorten = ({ team, name }: CombatUnit): readonly [text: string, isShared: boolean] => {
    const side = units.filter((unit) => unit.team === team);
    const isShared = side.filter((unit) => unit.name === name).length > 1;
    const letters = [...name];
    const length = isShared ? 2 : 3;
    const start = letters.slice(0, length).join('');
    const isAmbiguous = side.some((other) => other.name !== name && other.name.startsWith(start));
    const ownName = name.split('·')[1];
    const end = ownName === undefined ? letters.slice(-length) : [...ownName].slice(0, length);
    return [isAmbiguous ? end.join('') : start, isShared];
  };
  const counts = new Map<string, number>();
  return new Map(
    units.map((unit) => {
      const [text, isShared] = shorten(unit);
      const key = `${unit.team} ${text}`;
      const count = (counts.get(key) ?? 0) + 1;
      counts.set(key, count);
      return [unit.id, isShared || count > 1 ? `${text}${count}` : text];
    }),
  );
}
