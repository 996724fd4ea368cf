import { startDevBattle } from '../combat-view/devBattle';
import { startDevWorld } from '../world-view/devWorld';
import { startDevCamp } from './camp/devCamp';
import { startDevCampaign } from './campaign/devCampaign';
import { startDevCity } from './city/devCity';
import { startDevEvent } from './event/devEvent';
import { startDevStronghold } from './stronghold/devStronghold';

/** Opens the place that the address names, if any. Only in development builds. */
export function openDevScene(): void {
  startDevBattle();
  startDevCity();
  startDevCamp();
  startDevEvent();
  startDevCampaign();
  startDevStronghold();
  startDevWorld();
}
