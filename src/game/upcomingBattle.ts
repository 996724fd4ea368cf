import type { CombatStartOptions, Realm, StartedCombat } from '../combat/result/handOver';
import { getCombatRefusal, startCombat } from '../combat/result/startCombat';
import type { CombatState } from '../combat/types';
import type { Party, WorldEntity } from '../world/types';
import { gameStore, type Game } from './gameStore';
import { isTutorialBattle, tutorialBattleOptions } from './tutorialBattle';

/* Sets up a battle of the running game when it begins, or while the player still decides whether to fight. */

interface ForeseenBattle {
  readonly realm: Realm;
  readonly started: StartedCombat;
}

const foreseen = new WeakMap<WorldEntity, ForeseenBattle>();

/** The battle that begins if the player attacks this enemy now. The game doesn't change. Null when nobody can fight. */
export function foreseeBattle(entity: WorldEntity): CombatState | null {
  const game = gameStore.getState();
  if (getCombatRefusal(game.party)) return null;
  const started = build(game, entity);
  foreseen.set(entity, { realm: game, started });
  return started.combatState;
}

/** The foreseen battle if it still holds, else a new one. */
export const battleAgainst = (game: Game, entity: WorldEntity, options?: CombatStartOptions, band?: Party): StartedCombat =>
  (!options && takeForeseen(game, entity)) || build(game, entity, options, band);

const build = (game: Game, entity: WorldEntity, options?: CombatStartOptions, band?: Party): StartedCombat =>
  startCombat(game, entity, isTutorialBattle(entity, game) ? { ...options, ...tutorialBattleOptions } : options, band);

/** The foreseen battle, unless band or world have changed since. It serves once: a battle that is repeated is another one. */
function takeForeseen(now: Realm, entity: WorldEntity): StartedCombat | undefined {
  const battle = foreseen.get(entity);
  foreseen.delete(entity);
  return battle && isSame(battle.realm, now) ? battle.started : undefined;
}

const isSame = (a: Realm, b: Realm): boolean =>
  a.party === b.party && a.tiles === b.tiles && a.cities === b.cities && a.camps === b.camps && a.entities === b.entities;
