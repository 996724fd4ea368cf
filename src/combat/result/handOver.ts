import type { Mercenary } from '../../people/types';
import type { Camp, City, Party, WorldEntity, WorldTile } from '../../world/types';
import type { CombatAutomation } from '../engine/automation';
import type { CombatState, EncounterOptions } from '../types';

/** What a battle reads of the running game. */
export interface Realm {
  readonly party: Party;
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly camps: readonly Camp[];
  readonly entities: readonly WorldEntity[];
}

/** The options of a battle, passed on unchanged from where it is requested to where it is built. */
export interface CombatStartOptions extends EncounterOptions {
  /** The enemy stays on the map, and no contract on him is fulfilled. */
  readonly keepWorldEntity?: boolean;
  /** A trial: band and world stay as they were, the dead included. */
  readonly preserveParty?: boolean;
  readonly terrainDebugMode?: boolean;
  readonly automation?: CombatAutomation;
}

/** What the end of a battle must know of its beginning. Never saved. */
export interface BattleHandOver {
  readonly enemyName: string;
  /** The enemy on the map; null when the battle was set up by hand. */
  readonly entity: WorldEntity | null;
  /** Empty when the enemy stays on the map. */
  readonly defeatedEntityId: string;
  readonly bossLootIds: readonly string[];
  readonly bossCampId: string;
  readonly bossId: string;
  readonly preBattleRoster: readonly Mercenary[];
  readonly preserveParty: boolean;
  readonly automation?: CombatAutomation;
  readonly terrainDebug: boolean;
  /** A line for the result screen: how the attack on a nation's caravan or patrol has changed relations. */
  readonly raidConsequence?: string;
}

/** A battle about to begin, and what its beginning has changed in the game. */
export interface StartedCombat extends Pick<Realm, 'party' | 'camps' | 'entities'> {
  readonly combatState: CombatState;
  readonly battleHandOver: BattleHandOver;
}
