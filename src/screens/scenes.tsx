import type { ComponentType } from 'react';
import CombatScene from '../combat-view/CombatScene';
import type { GameView } from '../game/gameStore';
import BattleResultScene from './battle-result/BattleResultScene';
import CampaignPanel from './campaign/CampaignPanel';
import SquadScreen from './camp/SquadScreen';
import CityScreen from './city/CityScreen';
import EventScene from './event/EventScene';
import NewGameScene from './new-game/NewGameScene';
import IntroStoryScene from './prologue/IntroStoryScene';
import StrongholdScreen from './stronghold/StrongholdScreen';

/** Which screen shows which scene. A screen takes no properties: it reads the game with `useGame` and changes it with `update`. */
export const scenes: Partial<Record<GameView, ComponentType>> = {
  CITY: CityScreen,
  CAMP: SquadScreen,
  EVENT: EventScene,
  CAMPAIGN: CampaignPanel,
  STRONGHOLD: StrongholdScreen,
  COMBAT: CombatScene,
  BATTLE_RESULT: BattleResultScene,
  ORIGIN_SELECT: NewGameScene,
  INTRO_STORY: IntroStoryScene,
};
