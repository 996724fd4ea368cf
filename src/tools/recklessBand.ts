import type { Battle, Command } from '../combat/engine/battle';
import { commandEndAll, commandWaitAll, handleEndTurn, handleWait, orderGeneralRetreat } from '../combat/engine/commands';
import { activeUnit } from '../combat/engine/units';
import { moveActiveUnit } from '../combat/move/move';
import { hexDistance } from '../combat/rules/hex';
import { getUnitAbilities } from '../combat/rules/unitAbilities';
import { isSelfAbility, useAbility } from '../combat/skills/dispatch';
import type { CombatUnit, Hex } from '../combat/types';
import { accessoryTemplates, weaponTemplates } from '../data/items/catalogue';
import type { ItemTemplate } from '../data/items/types';
import { pickWeighted, pickWithRng, randomIntWithRng, type RandomSource } from '../data/random';

/*
 * A band that does anything its orders allow. Players do what no mind of the computer's would, and get into battles without an end that
 * way. The battle's own dice choose: the same seed plays the same battle.
 */

type Order = (battle: Battle, unit: CombatUnit, rng: RandomSource) => void;

/** Somebody's place near by, friend or foe, or any other. */
function anyHex({ view }: Battle, { combatPos: { q, r } }: CombatUnit, rng: RandomSource): Hex {
  const near = view.units.map(({ combatPos }) => combatPos).filter((hex) => hexDistance(hex, { q, r }) <= 4);
  const step = () => randomIntWithRng(-6, 6, rng);
  return rng() < 0.5 ? pickWithRng(near, rng)! : { q: q + step(), r: r + step() };
}

const walk: Order = (battle, unit, rng) => moveActiveUnit(anyHex(battle, unit, rng))(battle);

/** Among the abilities is a change of weapons. */
const useAnything: Order = (battle, unit, rng) => {
  const ability = pickWithRng(getUnitAbilities(unit), rng)!;
  const aim = (heldTargetId?: string) =>
    useAbility({ ability, hex: isSelfAbility(ability) ? undefined : anyHex(battle, unit, rng), heldTargetId })(battle);
  const { hold } = aim();
  if (hold) aim(hold.targetId);
};

const orders: readonly (readonly [order: Order, weight: number])[] = [
  [useAnything, 60],
  [walk, 30],
  [handleEndTurn, 10],
  [handleWait, 4],
  [commandWaitAll, 1],
  [commandEndAll, 1],
  [orderGeneralRetreat, 0.02],
];

const latestRetreat = 60;

export const recklessOrder: Command = (battle) => {
  const rng = () => battle.random('reckless');
  const unit = activeUnit(battle.view)!;
  if (!unit.equipment.accessory) return arm(battle, unit, rng);
  const order = battle.view.round < latestRetreat ? pickWeighted(orders, ([, weight]) => weight, rng)![0] : orderGeneralRetreat;
  order(battle, unit, rng);
};

const gifted = (templates: readonly ItemTemplate[]) =>
  templates.filter(({ grantedAbilities = [] }) => grantedAbilities.length > 0);

/** Everybody gets two pieces with abilities of their own, which a band rarely has. */
function arm(battle: Battle, { id }: CombatUnit, rng: RandomSource): void {
  const [accessory, weapon] = [accessoryTemplates, weaponTemplates].map((all) => pickWithRng(gifted(all), rng)!);
  battle.changeUnit(id, (unit) => ({
    ...unit,
    equipment: { ...unit.equipment, accessory: accessory! },
    bag: [weapon!, ...unit.bag.slice(1)],
  }));
}
